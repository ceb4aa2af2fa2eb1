#pragma once

#include "game/ui/framework/UIView.h"
#include "game/ui/framework/Widgets.h"
#include "game/ui/screens/login/UILoginModel.h"

class UIImage;
class UIText;

class UILoginView final : public UIViewOf<UILoginModel::Showing> {
public:
    Ref<SceneObject> TermRoot, RectCreateAccountRoot, RectCreateLoginRoot;  // one for each step
    Ref<UIState> StateTerm1, StateTerm3, StateTerm4, StateTermAll;
    Ref<Button> ButtonTermGameStart;
    Ref<SceneObject> GRAC15;  // the age mark that Korea asks for
    Ref<UIText> TextBottomInfo, TextUserId, TextAppVersion;
    Ref<SceneObject> SliderBottom;
    Ref<UIImage> Fill;  // of the slider
    Ref<SceneObject> TouchRoot, ParticleClose;
    FIELDS_OF(UIView, TermRoot, RectCreateAccountRoot, RectCreateLoginRoot, StateTerm1, StateTerm3, StateTerm4,
              StateTermAll, ButtonTermGameStart, GRAC15, TextBottomInfo, TextUserId, TextAppVersion, SliderBottom,
              Fill, TouchRoot, ParticleClose)

private:
    void Initialize(UILoginModel::Showing& it) override;
    void ShowTerms(const UILoginModel::Showing& it);
};
