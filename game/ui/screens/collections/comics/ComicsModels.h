#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

struct ActorData;
struct ActorPortraitData;
struct ClassData;
struct ComicsData;

// The shelf: it leads to the comics of the story and to those of the heroes.
class UIComicsMainModel final : public ScreenModel<UIComicsMainModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIComicsMain", .From = eOrderFrom::Lobby, .Order = 5, .Repeat = eRepeat::Single};
    // "Leave" is the player's way out, with a clip. Whoever else closes it doesn't wait for that.
    ENUM_IN_CLASS(eEventType, int32_t, None, Leave, Button_MainStory, Button_ActorStory)
    struct Showing : CallUIEvent {
        Guard Beneath;  // hidden between the two clips
    };

    explicit UIComicsMainModel(UIController& ui) : ScreenModel(ui) {}
    Task<> WhenOpenView(Showing& it);
    void WhenCloseView(Showing& it) { it.Beneath.Drop(); }
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    static Task<> ProcessClose(Showing& it);
};

// The comics that lessons open.
class UIComicsMainStoryModel final : public GameScreen<UIComicsMainStoryModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIComicsMainStory", .From = eOrderFrom::Host, .Repeat = eRepeat::Single};
    struct CellInfo {
        const ComicsData* Data = nullptr;
        bool IsBlock = false;
    };
    struct Showing : CallUIEvent {
        Rows<CellInfo> CellInfos;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
};

// The heroes, class by class.
class UIComicsActorStoryModel final : public ScreenModel<UIComicsActorStoryModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIComicsActorStory", .From = eOrderFrom::Host, .Repeat = eRepeat::Single};
    struct CellInfo {
        const ActorData* Data = nullptr;
        const ActorPortraitData* PortraitData = nullptr;  // may be none
        bool HasComics = false;
    };
    struct GroupCellInfo {
        const ClassData* Data = nullptr;
        std::vector<CellInfo> CellInfos;
        std::function<void(CellInfo&)> WhenTapped;
    };
    struct Showing : CallUIEvent {
        Rows<GroupCellInfo> Groups;
    };

    explicit UIComicsActorStoryModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);
};

// One hero's comics, which are bought in their order.
class UIComicsActorStoryListModel final : public GameScreen<UIComicsActorStoryListModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIComicsActorStoryList", .From = eOrderFrom::Host, .Repeat = eRepeat::Single};
    struct CellInfo {
        const ComicsData* Data = nullptr;
        bool IsBlock = false;     // not bought yet
        bool IsBlockPre = false;  // nor the one before it
        int32_t CurrentReqItemCount = 0;
    };
    struct Showing : CallUIEvent {
        explicit Showing(const ActorData* hero) : Hero(*hero) {}
        const ActorData& Hero;
        Rows<CellInfo> CellInfos;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);

private:
    std::vector<CellInfo> CellInfosOf(const ActorData& hero) const;
    bool IsBlockPre(const ComicsData& comic) const;
    Task<> OnClickButtonOpen(Showing& it, const ComicsData& comic);
};
