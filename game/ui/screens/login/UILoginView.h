#pragma once

#include "engine/ui/TextInput.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/login/UILoginModel.h"

class UIImage;

// Shows one step of the login at a time, over the picture of UILoginBackView.
class UILoginView final : public UIViewOf<UILoginModel::Showing> {
public:
    Ref<SceneObject> TermRoot, RectCreateAccountRoot, RectCreateLoginRoot;  // one for each step
    Ref<UIState> StateTerm1, StateTerm3, StateTerm4, StateTermAll;
    Ref<Button> RowTerm4, ButtonTermGameStart;
    Ref<SceneObject> ButtonTermView;
    Ref<UIText> TextTermPage;
    Ref<SceneObject> RectTEmailRoot;
    Ref<TextInput> InputEmail, InputEmailPassword;
    Ref<SceneObject> GRAC15;  // the age mark that Korea asks for
    Ref<UIText> TextBottomInfo, TextUserId, TextAppVersion;
    Ref<SceneObject> BottomInfoTextRoot, SliderBottom;
    Ref<UIImage> Fill;  // of the slider
    Ref<SceneObject> RectTLogoutRoot, ParticleStart, ParticleClose;
    FIELDS_OF(UIView, TermRoot, RectCreateAccountRoot, RectCreateLoginRoot, StateTerm1, StateTerm3, StateTerm4,
              StateTermAll, RowTerm4, ButtonTermGameStart, ButtonTermView, TextTermPage, RectTEmailRoot,
              InputEmail, InputEmailPassword, GRAC15, TextBottomInfo, TextUserId, TextAppVersion,
              BottomInfoTextRoot, SliderBottom, Fill, RectTLogoutRoot, ParticleStart, ParticleClose)

private:
    void Initialize(UILoginModel::Showing& it) override;
    void ShowTerms(const UILoginModel::Showing& it);
};
