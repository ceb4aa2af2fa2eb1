#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class AuthService;
struct ActorSkinData;
struct LeaderboardInfo;

// One place of a ranking.
struct RankingRow {
    int32_t Rank = 0;  // 0: none
    std::string NickName;
    uint32_t Score = 0;
    std::string Portrait;  // a sprite of the teachers' atlas
    bool IsMine = false;
    std::vector<const ActorSkinData*> DeckCharacterInfos = {};  // in the olympiad
};

// What the openings of both rankings hold.
struct RankingShowing : CallUIEvent {
    Rows<RankingRow> CellInfos;
    Rows<RankingRow> MyCellInfo;  // one, or none while nobody is signed in
};

// The best scores of a lesson. The player's own is the present one, whatever the board says.
class UIRankingModel final : public GameScreen<UIRankingModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIRanking", .Dim = true, .Repeat = eRepeat::Single};
    struct Showing : RankingShowing {
        explicit Showing(int32_t stage) : Stage(stage) {}
        const int32_t Stage;
        std::string StageName;  // a key of the text table
    };

    UIRankingModel(ScreenServices& services, AuthService& auth) : GameScreen(services), _auth(auth) {}

    // For the button of another screen, which is busy while a board that is missing or old is fetched.
    Task<> FetchAndOpenAsync(CallUIEvent& from, int32_t stage);

    Task<> WhenOpenView(Showing& it);

private:
    std::vector<LeaderboardInfo> BuildLeaderboardInfo(std::vector<LeaderboardInfo> board, int32_t stage) const;
    AuthService& _auth;
};

// How a season of the olympiad has ended, with everybody's squad.
class UIRanking2Model final : public GameScreen<UIRanking2Model> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIRanking2", .Dim = true, .Repeat = eRepeat::Single};
    struct Showing : RankingShowing {
        explicit Showing(int32_t season) : Season(season) {}
        const int32_t Season;
        std::string SeasonText;
        std::optional<RankingRow> FirstCellInfo;  // the list begins with the second
    };

    UIRanking2Model(ScreenServices& services, AuthService& auth) : GameScreen(services), _auth(auth) {}

    // The same for the season before the running one. Between the seasons it does nothing.
    Task<> FetchAndOpenAsync(CallUIEvent& from);

    Task<> WhenOpenView(Showing& it);

private:
    AuthService& _auth;
};
