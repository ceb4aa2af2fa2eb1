#pragma once

#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

class DropDown;
class MainServerHandler;
class PlayerDataManager;
class UIMessageBoxModel;

// Asks for the day of birth where the law sets limits to purchases by age.
class UIConfirmAgeModel final : public ScreenModel<UIConfirmAgeModel> {
public:
    static constexpr ScreenInfo Screen{.Id = ScreenId::UIConfirmAge, .Dim = true, .Back = eBackKey::Ignore};
    ENUM_IN_CLASS(eEventType, int32_t, None, Close, ButtonConfirm)
    struct Showing : CallUIEvent {
        int Year = 2000, Month = 1, Day = 1;
    };

    UIConfirmAgeModel(UIController& ui, UIMessageBoxModel& boxes, MainServerHandler& server,
                      PlayerDataManager& player)
        : ScreenModel(ui),
          _boxes(boxes),
          _server(server),
          _player(player) {}

    Task<> On(Showing& it, eEventType event);

private:
    UIMessageBoxModel& _boxes;
    MainServerHandler& _server;
    PlayerDataManager& _player;
};

class UIConfirmAgeView final : public UIViewOf<UIConfirmAgeModel::Showing> {
public:
    Ref<DropDown> Dropdownyyyy, DropdownMM, Dropdowndd;
    FIELDS_OF(UIView, Dropdownyyyy, DropdownMM, Dropdowndd)

private:
    void Initialize(UIConfirmAgeModel::Showing& it) override;
};
