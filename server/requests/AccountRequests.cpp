#include <algorithm>

#include "engine/base/Dates.h"
#include "engine/base/Services.h"
#include "engine/platform/Codec.h"
#include "game/data/ItemTable.h"
#include "game/player/NickName.h"
#include "server/Requests.h"

namespace {

constexpr int32_t Guest = 1;         // a kind of account, as sign-in numbers them
constexpr int32_t LinkReward = 300;  // diamonds

// The account itself is there before the first request of a player is carried out.
void Create(Change& change, const Body&, SC_AccountCreate&) { Change::Require(change.Account.SignIns == 0); }

void Login(Change& change, const Body& body, SC_Login& reply) {
    Account& account = change.Account;
    account.Device = Sha256::Of(body["DUID"].As<std::string>());
    if (account.SignIns++ == 0) account.Guest = int32_t(body["AccountType"]) == Guest;
    account.PID = 0;
    account.ServerTime = change.Now;
    static_cast<AccountSnapshot&>(reply) = account;
}

void Get(Change& change, const Body&, SC_AccountGet& reply) {
    change.Account.ServerTime = change.Now;
    static_cast<AccountSnapshot&>(reply) = change.Account;
}

void Delete(Change& change, const Body&, SC_AccountDelete&) { change.DeletesAccount = true; }

void TellTime(Change& change, const Body&, SC_GetTime& reply) { reply.Time = change.Now; }

void BirthDay(Change& change, const Body& body, SC_AccountBirthDay&) {
    const auto day = body["Day"].As<std::string>();
    Change::Require(GetDateFromyyyyMMdd(day).IsReal());
    change.Account.BirthDay = day;
}

void ChangeNickName(Change& change, const Body& body, SC_ChangeNickName&) {
    const auto name = body["NickName"].As<std::string>();
    Change::Require(FaultOfNickName(name) == eNickNameFault::None);
    change.Account.NickName = name;
}

void ChangePortrait(Change& change, const Body& body, SC_ChangePortrait&) {
    const int32_t item = body["ItemIndex"];
    if (item != 0) {  // the one that everybody has
        Change::Require(Change::Need(Service<ItemTable>().Find(item)).ItemType == eItemType::TeacherPortrait);
        Change::Require(change.CountOf(item) > 0);
    }
    change.Account.Portrait = item;
}

// The player has linked a guest account with a real one and is thanked for it.
void ChangeAccountType(Change& change, const Body&, SC_ChangeAccountType&) {
    Change::Require(change.Account.Guest);
    change.Account.Guest = false;
    change.Grant(ItemTable::DIA_INDEX, LinkReward);
}

void MailGetList(Change& change, const Body&, SC_MailGetList& reply) {
    reply.MailInfos = change.Account.MailInfos;
}

// False for one that is gone or has run out.
bool TakeMail(Change& change, int32_t index) {
    const auto mail = change.Account.MailInfos.find(index);
    if (mail == change.Account.MailInfos.end() || double(change.Now) >= mail->second.ExpireTime) return false;
    for (const ItemServerFullInfo& item : mail->second.ItemInfos)
        change.Grant(item.DataIndex, item.Count, item.Value1);
    change.Account.MailInfos.erase(mail);
    return true;
}

void MailOpen(Change& change, const Body& body, SC_MailOpen& reply) {
    reply.DeleteMailIndex = body["MailIndex"];
    Change::Require(TakeMail(change, reply.DeleteMailIndex));
}

// One that is gone or has run out doesn't keep the others from being taken.
void MailOpens(Change& change, const Body& body, SC_MailOpens& reply) {
    for (const int32_t mail : body["MailIndexs"].As<std::vector<int32_t>>())
        if (TakeMail(change, mail)) reply.DeleteMailIndexs.push_back(mail);
    Change::Require(!reply.DeleteMailIndexs.empty());
}

}  // namespace

const RequestTable& AccountRequests() {
    static const RequestTable table = {
        {"Account/Create", On<Create>()},
        {"Account/Login", On<Login>()},
        {"Account/Get", On<Get>()},
        {"Account/Delete", On<Delete>()},
        {"Account/GetTime", On<TellTime>()},
        {"Account/BirthDay", On<BirthDay>()},
        {"Account/ChangeNickName", On<ChangeNickName>()},
        {"Account/ChangePortrait", On<ChangePortrait>()},
        {"Account/ChangeAccountType", On<ChangeAccountType>()},
        {"Mail/GetList", On<MailGetList>()},
        {"Mail/Open", On<MailOpen>()},
        {"Mail/Opens", On<MailOpens>()},
    };
    return table;
}
