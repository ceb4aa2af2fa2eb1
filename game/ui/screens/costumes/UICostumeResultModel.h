#pragma once

#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/screens/costumes/CostumeRules.h"

// The scene in which a costume is sewn anew. It opens the result, and closes once that is seen.
class UICostumeResultAnmModel final : public ScreenModel<UICostumeResultAnmModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostumeResultAnm"};
    struct Showing : CallUIEvent {
        Showing(const CostumeData* before, std::function<void()> openResult)
            : Before(before),
              OpenResult(std::move(openResult)) {}
        const CostumeData* const Before;
        const std::function<void()> OpenResult;
    };

    explicit UICostumeResultAnmModel(UIController& ui) : ScreenModel(ui) {}
};

// What a costume has become.
class UICostumeResultModel final : public ScreenModel<UICostumeResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostumeResult", .Dim = true};
    struct Showing : CallUIEvent {
        Showing(OwnedCostume costume, std::string titleKey)
            : Info(std::move(costume)),
              TitleKey(std::move(titleKey)) {}
        const OwnedCostume Info;
        const std::string TitleKey;
    };

    explicit UICostumeResultModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it) { PlayAsResult(it); }
};

// Ends the opening in which a costume has changed: the scene plays, and the result takes its place.
Task<> EndWithResultAsync(CallUIEvent& it, const CostumeData* before, OwnedCostume costume, std::string titleKey);
