/*
 * Answers requests about the account itself: sign-in, name, portrait, birthday, linking, deletion
 * and mail. Login opens a session and, like Get, stamps the server's time and replies with a
 * snapshot of the account. The other handlers check what is asked and write it straight into the
 * account, except deletion, which only leaves a mark on the Change. Opening one mail or many goes
 * through the same TakeMail, so both follow the same rules.
 */
#include "game/net/requests/AccountRequests.h"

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
void Create(Change& change, const CS_AccountCreate&, SC_AccountCreate&) {
    // The count stays 0 until Login raises it, so this may be repeated before the first sign-in
    // but not after.
    Change::Require(change.Account.SignIns == 0);
}

void Login(Change& change, const CS_Login& request, SC_Login& reply) {
    Account& account = change.Account;
    account.Device = Sha256::Of(request.DUID);
    // Each sign-in draws new random bytes, so the session of the one before is replaced.
    account.Session = Sha256::Of(SecureRandomBytes(32));
    // Only the first sign-in decides about the guest. Later ones leave it alone, or they could
    // undo what ChangeAccountType has done.
    if (account.SignIns++ == 0) account.Guest = request.AccountType == Guest;
    account.PID = 0;
    account.ServerTime = change.Now;
    // Copies the snapshot part alone, and comes last so that the reply holds the values set above.
    static_cast<AccountSnapshot&>(reply) = account;
}

void Get(Change& change, const CS_AccountGet&, SC_AccountGet& reply) {
    change.Account.ServerTime = change.Now;
    static_cast<AccountSnapshot&>(reply) = change.Account;
}

void Delete(Change& change, const CS_AccountDelete&, SC_AccountDelete&) {
    Change::Require(!change.IsOvertaken);
    change.DeletesAccount = true;
}

void TellTime(Change& change, const CS_GetTime&, SC_GetTime& reply) { reply.Time = change.Now; }

void BirthDay(Change& change, const CS_AccountBirthDay& request, SC_AccountBirthDay&) {
    // The day is stored as the text that was sent, so it has to be a real date before it gets
    // there.
    Change::Require(GetDateFromyyyyMMdd(request.Day).IsReal());
    change.Account.BirthDay = request.Day;
}

void ChangeNickName(Change& change, const CS_ChangeNickName& request, SC_ChangeNickName&) {
    Change::Require(FaultOfNickName(request.NickName) == eNickNameFault::None);
    change.Account.NickName = request.NickName;
}

void ChangePortrait(Change& change, const CS_ChangePortrait& request, SC_ChangePortrait&) {
    const int32_t item = request.ItemIndex;
    if (item != 0) {  // the one that everybody has
        Change::Require(Change::Need(Service<ItemTable>().Find(item)).ItemType == eItemType::TeacherPortrait);
        Change::Require(change.CountOf(item) > 0);
    }
    change.Account.Portrait = item;
}

// The player has linked a guest account with a real one and is thanked for it.
void ChangeAccountType(Change& change, const CS_ChangeAccountType&, SC_ChangeAccountType&) {
    // The flag is cleared with the first reward, so a second request finds no guest and pays
    // nothing.
    Change::Require(change.Account.Guest);
    change.Account.Guest = false;
    change.Grant(ItemTable::DIA_INDEX, LinkReward);
}

void MailGetList(Change& change, const CS_MailGetList&, SC_MailGetList& reply) {
    reply.MailInfos = change.Account.MailInfos;
}

// False for one that is gone or has run out.
bool TakeMail(Change& change, int32_t index) {
    const auto mail = change.Account.MailInfos.find(index);
    if (mail == change.Account.MailInfos.end() || double(change.Now) >= mail->second.ExpireTime) return false;
    for (const ItemServerFullInfo& item : mail->second.ItemInfos)
        change.Grant(item.DataIndex, item.Count, item.Value1);
    // Has to follow the loop, which still reads the items from this entry.
    change.Account.MailInfos.erase(mail);
    return true;
}

void MailOpen(Change& change, const CS_MailOpen& request, SC_MailOpen& reply) {
    reply.DeleteMailIndex = request.MailIndex;
    Change::Require(TakeMail(change, reply.DeleteMailIndex));
}

// One that is gone or has run out doesn't keep the others from being taken.
void MailOpens(Change& change, const CS_MailOpens& request, SC_MailOpens& reply) {
    // An index that is listed twice is gone the second time, so it is granted and reported once.
    for (const int32_t mail : request.MailIndexs)
        if (TakeMail(change, mail)) reply.DeleteMailIndexs.push_back(mail);
    // If not one could be taken, the whole request is refused.
    Change::Require(!reply.DeleteMailIndexs.empty());
}

}  // namespace

const RequestTable& AccountRequests() {
    static const RequestTable table = {
        On<Create>(),         On<Login>(),          On<Get>(),
        On<Delete>(),         On<TellTime>(),       On<BirthDay>(),
        On<ChangeNickName>(), On<ChangePortrait>(), On<ChangeAccountType>(),
        On<MailGetList>(),    On<MailOpen>(),       On<MailOpens>(),
    };
    return table;
}
