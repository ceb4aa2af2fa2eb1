/*
 * Runs two labels that appear over a unit in battle and remove themselves. Setup of the bubble
 * hangs it on a canvas layer, plays one of four voices, and starts a pop-in, a hold and a pop-out,
 * while Follow keeps it above the unit. The skill label takes its place once and rises from there
 * without following. In both, the end of the animation destroys the object.
 */
#include "game/battle/view/labels/WUIOnFieldMentView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "engine/base/math/Random.h"
#include "game/battle/core/units/BattleUnitInfo.h"
#include "game/battle/view/labels/WUIBattleWorldCanvas.h"
#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"
#include "game/data/SkillTables.h"

void WUIOnFieldMentView::Setup(BattleUnitInfo& unit, std::string_view ment, const WUIBattleWorldCanvas& canvas,
                               Clock clock, float duration) {
    Object().SetParent(canvas.Layer3.Get());
    static constexpr const char* Voices[] = {"SFX_HeroVoice1", "SFX_HeroVoice2", "SFX_HeroVoice3",
                                             "SFX_HeroVoice4"};
    SFX::Play(Voices[LooksRandom.Range(0, int(std::size(Voices)))]);
    TextMent->Set(ment);
    Root->SetLocalScale({});
    // The duration covers only the hold at full size: with 2, the bubble lasts 0.3 + 2 + 0.2 = 2.5
    // seconds on the given clock.
    Sequence()
        .Append(TweenTo(ScaleOf(*Root), {1, 1, 1}, 0.3f).Ease(eEase::OutBounce))
        .Interval(duration)
        .Append(TweenTo(ScaleOf(*Root), {}, 0.2f).Ease(eEase::InBounce))
        .WhenFinished([this] { Object().Destroy(); })
        .Play(clock, Life());
    EachFrame(Phase::LateUpdate, [this, &unit] { Follow(unit); }, Life());
    Object().SetActive(true);
    // Without this call the bubble would stay at its old place until the next LateUpdate.
    Follow(unit);
}

void WUIOnFieldMentView::Follow(const BattleUnitInfo& unit) {
    if (unit.IsDisposed()) return Object().Destroy();
    Object().SetPosition(unit.Position() + Vec2{0, unit.Data->Height + 0.2f});
}

void WUIGetSkillView::Setup(const BattleUnitInfo& unit, const SkillData& skill) {
    ImageIcon->ShowIcon("SkillIconAtlas", skill.IconSprite);
    TextName->SetKey(skill.Name);
    const Vec2 from = unit.Position() + Vec2{0, 1};
    Object().SetPosition(from);
    Object().SetActive(true);
    TweenTo(PositionOf(Object()), from + Vec2{0, 1}, 0.5f)
        .Ease(eEase::InSine)
        .WhenFinished([this] { Object().Destroy(); })
        .Play(Clock::Game, Life());
}
