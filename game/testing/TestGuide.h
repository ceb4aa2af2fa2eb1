#pragma once

#include "engine/base/Services.h"
#include "game/ui/framework/guide/UIGuideModel.h"

// What the guide shows; nothing while it is closed.
inline std::shared_ptr<UIGuideModel::Step> GuideStep() {
    const auto* guide = Service<UIController>().Find<UIGuideModel>();
    return guide ? guide->Current.Value() : nullptr;
}

// Taps its line away, or its hole. False when it asks for nothing.
inline bool ObeyGuide() {
    using enum UIGuideModel::eEventType;
    const auto step = GuideStep();
    if (!step || step->Ended.IsSet()) return false;
    const bool isBox = std::holds_alternative<GuideBox>(step->Request);
    const bool isLine = std::holds_alternative<GuideMent>(step->Request);
    Service<UIGuideModel>().On(*Service<UIController>().Find<UIGuideModel>(), isBox    ? ButtonMaskBox
                                                                              : isLine ? ButtonMent
                                                                                       : ButtonMaskCircle);
    return true;
}
