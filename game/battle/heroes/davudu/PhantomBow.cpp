#include "game/battle/heroes/davudu/PhantomBow.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/reactions/LauncherExpressOption.h"

namespace {

// Looks where its owner does, and at the first target while it draws. The shots are the tree's.
class DavuduPhantomBowLauncherOption final : public LauncherExpressOption {
public:
    Ref<Animator> MainAnimator;
    Ref<SceneObject> FirePosition;
    std::string AnimationName = "Attack";
    FIELDS(MainAnimator, FirePosition, AnimationName)
    bool NeedsItsParts() const override { return true; }

    Task<bool> FireAsync(TreeRun run) override {
        if (run.Record.Targets.empty()) co_return false;
        MirrorIf(run.Record.Targets.front().Target.Position().X < FirePosition->Position().X,
                 MainAnimator->Object());
        MainAnimator->Object().SetActive(true);
        co_return co_await MainAnimator->PlayAsync(AnimationName, run.Tree.Life()) != eClipEnd::Missing;
    }

private:
    void Setup(LauncherExpress& tree) override {
        Object().SetActive(true);
        const auto face = [this, &tree] {
            if (!tree.IsLaunching()) MirrorIf(tree.Context.Owner->IsLeftDirection, MainAnimator->Object());
        };
        EachFrame(Phase::Update, face, tree.Life());
    }
};

}  // namespace

void AddPhantomBowKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<DavuduPhantomBowLauncherOption>("DavuduPhantomBowLauncherOption")};
    AddComponentKinds(kinds);
}
