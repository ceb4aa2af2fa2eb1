/*
 * Opens and fills two ranking screens, one for a lesson's stage and one for an Olympiad season.
 * Both fetch the board only if the player's progress has none yet, then open and read it from
 * there. RankingRows numbers the entries and recognises the player's own; a missing or empty board
 * leads to a message and closes the screen. Lesson boards first get the player's current best
 * score, while Olympiad boards are shown in the order they came.
 */
#include "game/ui/screens/account/rankings/UIRankingModel.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/StageTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/services/AuthService.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/account/profile/PlayerFace.h"

namespace {

// Makes rows of a board's entries, as one player sees them.
class RankingRows {
public:
    // Keeps references to both, so it is meant to live no longer than the call that fills a
    // screen.
    RankingRows(const PlayerDataManager& player, const AuthService& auth) : _player(player), _auth(auth) {}

    // Entries have to be added in the order of the board, as rank is simply the position: the
    // first gets 1, the next 2, and equal scores get different ranks. The returned reference holds
    // only until the next Add, which may move the rows.
    RankingRow& Add(const LeaderboardInfo& entry) {
        const AuthUser* user = _auth.GetUserInfo();
        // An entry without a name gets one made from its user ID.
        const std::string name =
            entry.NickName.empty() ? PlayerProgress::GetNickName(entry.UserId) : entry.NickName;
        // The player's own entry lends only its score; name and portrait come from the local data,
        // which may be newer than the board.
        RankingRow row = user && user->Id == entry.UserId
                             ? OwnRow(entry.Score)
                             : RankingRow{0, name, entry.Score, PortraitSprite(entry.Portrait)};
        row.Rank = int32_t(All.size()) + 1;
        return All.emplace_back(std::move(row));
    }
    // The player's among them, else one without a place.
    std::vector<RankingRow> Mine(uint32_t scoreWithoutPlace) const {
        // Without a signed-in user there is no own row at all.
        if (!_auth.GetUserInfo()) return {};
        const auto listed = std::ranges::find_if(All, &RankingRow::IsMine);
        return {listed != All.end() ? *listed : OwnRow(scoreWithoutPlace)};
    }

    std::vector<RankingRow> All;

private:
    // Leaves the rank unset; Add fills it in for listed rows.
    RankingRow OwnRow(uint32_t score) const {
        return {.NickName = _player.Progress->GetNickName(_auth),
                .Score = score,
                .Portrait = PortraitSprite(_player.Data.Portrait),
                .IsMine = true};
    }

    const PlayerDataManager& _player;
    const AuthService& _auth;
};

// Waits for the box before closing, because the box is tied to the Life of the screen.
Task<> TellNoBoardAsync(CallUIEvent& it, UIMessageBoxModel& boxes) {
    it.IsCompleteLoading = false;
    co_await boxes.AskAsync(
        {TextTable::Get("UI_Stage_Ranking_Title"), TextTable::Get("UI_Stage_Ranking_Counting_Fail")}, it.Life);
    it.Close();
}

std::string OlympiadSeasonText(int32_t season) {
    const OlympiadData* row = Service<OlympiadTable>().Find(season);
    if (!row) return "";
    // EndTime is the first day after the season, so the text shows the day before: an end on the
    // 8th reads as the 7th.
    const DateTime first = GetDateFromyyyyMMdd(row->StartTime), last = GetDateFromyyyyMMdd(row->EndTime) + -OneDay;
    return Format(TextTable::Get("UI_Olympiad_Ranking_Season"), season, first.Text("yyyy.MM.dd"),
                  last.Text("yyyy.MM.dd"));
}

// Without those whom the tables don't know.
std::vector<const ActorSkinData*> SquadOf(const OlympiadLeaderboardInfo& entry) {
    std::vector<const ActorSkinData*> skins;
    for (const auto& [slot, member] : entry.DeckCharacterInfos) {
        const ActorData* hero = Service<ActorTable>().Find(member.DataIndex);
        const ActorSkinData* usual = hero ? hero->DefaultSkinData : nullptr;
        // A skin number of 0 means the hero's default skin. A number that the skin table lacks is
        // left out rather than replaced by the default.
        if (const auto* skin = member.Skin ? Service<ActorSkinTable>().Find(member.Skin) : usual)
            skins.push_back(skin);
    }
    return skins;
}

}  // namespace

// --- Lessons ---

Task<> UIRankingModel::FetchAndOpenAsync(CallUIEvent& from, int32_t stage) {
    if (from.BlockReasons.Any()) co_return;
    // A board already at hand opens the screen without a request; otherwise it opens only if the
    // request succeeds.
    if (_player.Progress->GetLeaderboardInfo(stage) ||
        co_await RequestAsync(from, _server, CS_GetLeaderBoard{.Index = stage}))
        _ui.Open<UIRankingModel>(stage);
}

Task<> UIRankingModel::WhenOpenView(Showing& it) {
    // Set before the board is checked, so opening the view counts even if there is nothing to
    // show.
    _player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeOpenStageRankingView);
    const auto* board = _player.Progress->GetLeaderboardInfo(it.Stage);
    if (!board || board->empty()) co_return co_await TellNoBoardAsync(it, _boxes);

    if (const StageData* stage = Service<StageTable>().Find(it.Stage)) it.StageName = stage->Name;
    RankingRows rows(_player, _auth);
    for (const LeaderboardInfo& entry : BuildLeaderboardInfo(*board, it.Stage)) rows.Add(entry);
    // Must come before the move below, which takes the rows that Mine searches. The 0 is used only
    // if the player is not listed.
    it.MyCellInfo = rows.Mine(0);
    it.CellInfos = std::move(rows.All);
}

// The board may be an hour old. Among equal scores who was there first stays first.
std::vector<LeaderboardInfo> UIRankingModel::BuildLeaderboardInfo(std::vector<LeaderboardInfo> board,
                                                                  int32_t stage) const {
    const AuthUser* user = _auth.GetUserInfo();
    const auto progress = _player.Progress->GetStageInfo(stage);
    // Without a user or a record of this stage there is no score to put in, so the board is
    // returned unchanged.
    if (!user || !progress) return board;
    const auto listed = std::ranges::find(board, user->Id, &LeaderboardInfo::UserId);
    // A player who isn't listed is appended at the end. The board was passed by value, so the
    // stored one keeps its entries.
    LeaderboardInfo& own = listed != board.end() ? *listed : board.emplace_back(user->Id);
    own.Score = progress->BestScore;
    // Sorted after the new score is in. With scores 900 and 700 and an own score of 700 behind
    // them, the player stays third; with 800 he becomes second.
    StableSort(board, &LeaderboardInfo::Score, std::greater());
    return board;
}

// --- Olympiad ---

Task<> UIRanking2Model::FetchAndOpenAsync(CallUIEvent& from) {
    const OlympiadData* running = _player.Progress->GetActiveOlympiadData();
    if (from.BlockReasons.Any() || !running) co_return;
    // Shows the season before the running one: while 5 is running, the board of 4 is fetched.
    const int32_t season = running->Index - 1;
    if (_player.Progress->GetLeaderboardOlympiadInfo(season) ||
        co_await RequestAsync(from, _server, CS_GetLeaderBoardOlympiad{.Index = season}))
        _ui.Open<UIRanking2Model>(season);
}

Task<> UIRanking2Model::WhenOpenView(Showing& it) {
    const auto* board = _player.Progress->GetLeaderboardOlympiadInfo(it.Season);
    // Also guarantees a first row for front() and begin() + 1 below.
    if (!board || board->Infos.empty()) co_return co_await TellNoBoardAsync(it, _boxes);

    it.SeasonText = OlympiadSeasonText(it.Season);
    RankingRows rows(_player, _auth);
    for (const OlympiadLeaderboardInfo& entry : board->Infos) rows.Add(entry).DeckCharacterInfos = SquadOf(entry);
    // The owner's score counts only if the player has no entry on the board; without OwnerInfo it
    // is 0.
    it.MyCellInfo = rows.Mine(board->OwnerInfo ? board->OwnerInfo->Score : 0);
    it.FirstCellInfo = rows.All.front();
    // The winner has a place of his own, so the list starts at rank 2 and is empty if the board
    // has one entry.
    it.CellInfos = std::vector(rows.All.begin() + 1, rows.All.end());
}
