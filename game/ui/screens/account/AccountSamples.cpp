/*
 * Opens the account's screens in chosen states, among them the extremes: the widest names, a full
 * and an empty mail box, boards of a hundred places and of none. What a model reads from the
 * player's data is written there before the screen opens, while what lives only in a Showing is
 * changed through OnceFilled. Nothing here puts the player's data back, so a sample must set what
 * it depends on. The callbacks hold the UIController by reference, so it has to outlive the list.
 */
#include "game/ui/screens/account/AccountSamples.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/NoticeTable.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/OnceFilled.h"
#include "game/ui/screens/account/news/UIMailModel.h"
#include "game/ui/screens/account/news/UINoticeModel.h"
#include "game/ui/screens/account/options/UIOptionModel.h"
#include "game/ui/screens/account/profile/UIChangeLobbyModel.h"
#include "game/ui/screens/account/profile/UIChangeNickNameModel.h"
#include "game/ui/screens/account/profile/UIChangeProfileModel.h"
#include "game/ui/screens/account/profile/UIProfileModel.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"

namespace {

// Twelve signs, the longest name that is accepted, in a very broad letter.
constexpr const char* WidestName = "WWWWWWWWWWWW";
constexpr const char* SampleUserId = "0dd0c0ffee0dd0c0ffee0dd0c0ff";
constexpr const char* LongLetter =
    "Dear student, the dragon in the boiler room has been found, fed and forgiven. For the three cold days, the soot "
    "on your pillow and the lesson that was held on the roof, please accept all that the office could carry.";

// The end is counted from the server's present time, so the mail still runs whenever the sample is
// opened. The gifts are the first visible items of the table, fewer if it has not enough, and
// their count grows with the index: 300 of each in mail 1, 1800 in mail 6.
MailServerInfo SampleMail(int32_t index, const char* message, int64_t lasts, size_t gifts) {
    MailServerInfo mail{
        index, double(Service<PlayerDataManager>().GetCurrentServerUTCTimeMilliseconds() + lasts), {}, message};
    for (const ItemData& item : Service<ItemTable>())
        if (item.VisibleInventory && mail.ItemInfos.size() < gifts)
            mail.ItemInfos.push_back({.DataIndex = item.Index, .Count = index * 300});
    return mail;
}

// SetupMailInfo adds one mail at a time, so without the clearing the mails of an earlier sample
// would stay in the box. An empty list just empties it.
void FillMailBox(std::initializer_list<MailServerInfo> mails) {
    PlayerDataManager& player = Service<PlayerDataManager>();
    player.Data.MailInfos.clear();
    for (const MailServerInfo& mail : mails) player.Shop->SetupMailInfo({{mail.Index, mail}});
}

void OpenFullMailBox(UIController& ui) {
    FillMailBox({SampleMail(1, LongLetter, 100 * OneDay, 14), SampleMail(2, "M:1", OneHour, 1),
                 SampleMail(3, "M:2", 7 * OneDay, 2), SampleMail(4, "M:3", 2 * OneDay, 0),
                 SampleMail(5, "M:4", 30 * OneDay, 1), SampleMail(6, "M:1", OneDay, 3)});
    ui.Open<UIMailModel>();
}

void OpenSampleLetter(UIController& ui, const char* message, size_t gifts) {
    FillMailBox({SampleMail(1, message, 3 * OneDay, gifts)});
    // front() needs a listed mail. The one set up above runs for three days, so it has not
    // expired.
    ui.Open<UIMailInnerModel>(Service<UIMailModel>().List().front());
}

template <class Entry>
std::vector<Entry> SampleBoard(uint32_t places) {
    // Names that strain a row: broad, in other scripts, with markup in them, and empty, where the
    // row has to make up a name from the user id. They repeat after six places.
    constexpr const char* names[] = {WidestName,  "가나다라마바사아자차카타", "<i>Vavi</i>", "", "ねむねむ",
                                     "期末考加油"};
    std::vector<Entry> board(places);
    for (uint32_t i = 0; i < places; i++) {
        board[i].UserId = SampleUserId;
        board[i].NickName = names[i % std::size(names)];
        // Falls steeply, to show scores of many lengths: 98765432, 49382716, 10973936 and at place
        // 100 only 101. The added 1 keeps the first place from dividing by zero, and the cube fits
        // 32 bits up to i = 1625.
        board[i].Score = 98'765'432 / (i * i * i + 1);
    }
    return board;
}

void OpenSampleRanking(UIController& ui, uint32_t places) {
    constexpr int32_t stage = 5;
    // The board must be there before the screen opens. With no places it is still a board, only an
    // empty one.
    Service<PlayerDataManager>().Progress->SetupLeaderboard(stage, SampleBoard<LeaderboardServerInfo>(places));
    ui.Open<UIRankingModel>(stage);
}

void OpenSampleOlympiad(UIController& ui, uint32_t places, int32_t heroes) {
    constexpr int32_t season = 1;
    auto board = SampleBoard<LeaderboardOlympiadServerInfo>(places);
    // Every entry gets the same heroes. The slot counts up only while it is below the wanted
    // number, so the walk over the remaining heroes changes nothing.
    for (auto& entry : board)
        for (int32_t slot = 0;
             const auto& [group, hero] : Service<PlayerDataManager>().Heroes->GetAllCharacterInfos())
            if (slot < heroes) entry.DeckCharacterInfos[slot++] = {hero->Data->Index};
    Service<PlayerDataManager>().Progress->SetupLeaderboardOlympiad(season, board, {});
    ui.Open<UIRanking2Model>(season);
}

void AtItsFullest(UIProfileModel::Showing& it) {
    it.NickName = PlayerName{WidestName, false};
    it.RankExpRate = 1;
}

void WithALongName(UIChangeNickNameModel::Showing& it) {
    it.Written = "Wilhelmina the Third";
    // Set by hand, since nobody presses the button in a sample. The name above has 20 signs.
    it.Fault = eNickNameFault::TooLong;
}

void InAnotherScript(UIChangeNickNameModel::Showing& it) { it.Fault = eNickNameFault::OtherScript; }

void OpenSampleOptions(UIController& ui, const char* name, void (*change)(UIOptionModel::Showing&)) {
    // The name is in place before the options open, so the model finds it when it fills them.
    Service<PlayerDataManager>().Progress->SetupNickName(name);
    OnceFilled(ui.Open<UIOptionModel>(), change);
}

void AsAGuest(UIOptionModel::Showing& it) { it.IsGuestAccount = true; }
void JustLinked(UIOptionModel::Showing& it) { it.IsActiveGuestAccountReward = true; }

void WithoutNotices(UINoticeModel::Showing& it) { it.CellInfos = std::vector<UINoticeModel::NoticeRow>(); }
// Points at the table's own row, not at a copy, and needs a table with at least one.
void ReadingTheFirst(UINoticeModel::Showing& it) { it.SelectInfo = &*Service<NoticeTable>().begin(); }

}  // namespace

std::vector<ScreenSample> AccountSamples(UIController& ui) {
    return {
        {"Profile", "Card", [&ui] { OnceFilled(ui.Open<UIProfileModel>(), AtItsFullest); }},
        {"Profile", "Name", [&ui] { ui.Open<UIChangeNickNameModel>(); }},
        {"Profile", "TooLong", [&ui] { OnceFilled(ui.Open<UIChangeNickNameModel>(), WithALongName); }},
        {"Profile", "Script", [&ui] { OnceFilled(ui.Open<UIChangeNickNameModel>(), InAnotherScript); }},
        {"Profile", "Portrait", [&ui] { ui.Open<UIChangeProfileModel>(); }},
        {"Profile", "Hero", [&ui] { ui.Open<UIChangeLobbyModel>(); }},
        {"Options", "Guest", [&ui] { OpenSampleOptions(ui, "", AsAGuest); }},
        {"Options", "Linked", [&ui] { OpenSampleOptions(ui, WidestName, JustLinked); }},
        {"Options", "Credits", [&ui] { ui.Open<UISpecialThanksModel>(); }},
        {"Notices", "Board", [&ui] { ui.Open<UINoticeModel>(); }},
        {"Notices", "Bare", [&ui] { OnceFilled(ui.Open<UINoticeModel>(), WithoutNotices); }},
        {"Notices", "Page", [&ui] { OnceFilled(ui.Open<UINoticeModel>(), ReadingTheFirst); }},
        {"Mail", "Box", [&ui] { OpenFullMailBox(ui); }},
        {"Mail", "NoMail",
         [&ui] {
             FillMailBox({});
             ui.Open<UIMailModel>();
         }},
        {"Mail", "Letter", [&ui] { OpenSampleLetter(ui, "M:4", 2); }},
        {"Mail", "Parcel", [&ui] { OpenSampleLetter(ui, LongLetter, 14); }},
        {"Mail", "Words", [&ui] { OpenSampleLetter(ui, "M:3", 0); }},
        {"Rankings", "Lesson", [&ui] { OpenSampleRanking(ui, 100); }},
        {"Rankings", "Counting", [&ui] { OpenSampleRanking(ui, 0); }},
        {"Rankings", "Olympiad", [&ui] { OpenSampleOlympiad(ui, 100, 3); }},
        {"Rankings", "Alone", [&ui] { OpenSampleOlympiad(ui, 1, 1); }},
    };
}
