#pragma once

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/AwaitedPart.h"

class UIHeroView;
struct CostumeData;

// A place for one figure, which stands on its pivot and moves on real time: a hero, or any template. Of several
// calls the latest wins. (For pictures UIImage::ShowIcon does the same, for illustrations UISetIllustData::Show.)
class FigureSlot final : public Component, public AwaitedPart {
public:
    FIELDS(_figure)

    // The figure stays, and with it its pictures, until the scope ends. Asked for again with the same scope it
    // isn't disturbed, and another one takes its place once loaded; with another scope the place is empty until
    // then.
    void Show(std::string address, Scope& scope);
    // False when there is no such template, or when another one was asked for meanwhile.
    Task<bool> ShowAsync(std::string address, Scope& scope);
    void Clear();

    // These hold for the figures to come, too.
    void SetIdle() { SetRun(false); }
    void SetRun(bool run = true);
    void SetMirrored(bool mirrored);
    void Wear(std::vector<const CostumeData*> costumes);  // and nothing else; empty places are passed over

    SceneObject* Figure() const { return _figure.Get(); }
    UIHeroView* Hero() const;

private:
    void WhenCreated() override;
    void Pose();
    void Dress();
    Task<> PutOnAsync(const CostumeData& costume, Scope& worn);

    std::string _address;
    const Scope* _scope = nullptr;  // that it is shown for
    Ref<SceneObject> _figure;       // a field, so that a copy of the slot can get rid of its copy
    bool _runs = false, _mirrored = false;
    std::vector<const CostumeData*> _costumes;
    ScopeSlot _loads, _shown, _worn;
};
