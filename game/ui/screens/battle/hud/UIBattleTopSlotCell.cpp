/*
 * Draws the party's hero cells, their skills and the offers to take the lead. Show binds a cell to
 * one hero and then follows it at the end of each frame, because HP, mana and cooldowns are read
 * from the hero directly. Only the change of leader comes by subscription. Two motions work on
 * separate objects, RectTRoot for shaking and RectTBody for rising, so they can overlap.
 */
#include "game/ui/screens/battle/hud/UIBattleTopSlotCell.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/ui/screens/battle/HeroPictures.h"

namespace {

// Negative once the time has passed.
float SecondsUntil(double time) { return float(time - FrameLoop::Current().Now(Clock::Game)); }

}  // namespace

void UIBattleControlSkillSlotCell::Setup(const SkillData& skill, const SkillLauncher* launcher) {
    // Setup runs every frame, so the icon is looked up again only when the cell gets another
    // skill.
    if (std::exchange(_skill, &skill) != &skill) ImageSkillIcon->ShowIcon("SkillIconAtlas", skill.IconSprite);
    // Cooldown counts up to 1: at 0.25 three quarters are dark. Without a value, or without a
    // launcher, nothing is.
    ImageCoolTime->Fill = launcher ? 1 - launcher->Cooldown().value_or(1) : 0;
}

void UIBattleTopSlotCell::Show(UIBattleControlModel::HeroRow& row) {
    _hero = row.Hero;
    ShowSubIllust(*ImagePortrait, *_hero);
    RectTDummy->SetActive(row.IsDummy);
    // Called without a check, since the cell may still carry the state of the hero it showed
    // before.
    ShowQTE(_hero->IsQTEOpen());
    _hero->IsMainHero.Subscribe([this](bool isMainHero) { ShowLead(isMainHero); }, Shown());
    const auto follow = [this] {
        // The active state of the effect tells what was shown last. Without this comparison the
        // shake would start anew each frame.
        if (_hero->IsQTEOpen() != RectTSpriteFxQTE->ActiveSelf()) ShowQTE(_hero->IsQTEOpen());
        ShowGauges();
        ShowCoolTime();
        ShowSkills();
    };
    follow();
    EachFrame(Phase::End, follow, Shown());
}

void UIBattleTopSlotCell::ShowLead(bool isMainHero) {
    const eEase ease = isMainHero ? eEase::OutBounce : eEase::InBounce;
    const float scale = isMainHero ? 1.15f : 1;
    _rises = Sequence()
                 .Append(TweenTo(FieldOf(*RectTBody, &UIRect::At), {0, isMainHero ? 25.f : 0}, 0.2f).Ease(ease))
                 .Join(TweenTo(ScaleOf(RectTBody->Object()), {scale, scale, 1}, 0.2f).Ease(ease))
                 .Play(Clock::Game, Shown());
    RectTIconMain->SetActive(isMainHero);
    RectTIconSub->SetActive(!isMainHero);
}

void UIBattleTopSlotCell::ShowGauges() {
    // Without a maximum, HP counts as full and mana as empty, which also avoids a division by
    // zero.
    SliderBlue->Fill = _hero->MaxHp > 0 ? float(double(_hero->Hp) / double(_hero->MaxHp)) : 1;
    const int32_t maxMana = _hero->MaxMana();
    SliderYellow->Fill = maxMana > 0 ? float(std::min<int32_t>(_hero->Mana, maxMana)) / float(maxMana) : 0;
    const bool isFull = SliderYellow->Fill >= 1;
    RectTFullMana->SetActive(isFull);
    RectTPOutlineSelect->SetActive(isFull);
    RectTPOutlineNormal->SetActive(!isFull);
}

// An offer to take the lead hides the count, which runs on behind it.
void UIBattleTopSlotCell::ShowCoolTime() {
    const float left = SecondsUntil(_hero->ChangeOnOffCoolTime), whole = _hero->ChangeOnOffCoolTimeMax;
    const bool isShown = left > 0 && !_hero->IsQTEOpen();
    ImageCooltime->Object().SetActive(isShown);
    TextCoolTime->Object().SetActive(isShown);
    if (!isShown) return;
    ImageCooltime->Fill = whole > 0 ? left / whole : 0;
    // The text is set only when the shown tenth changes: 3.24 and 3.21 seconds both give 32, so
    // the second leaves it alone.
    if (const auto tenths = int(std::lround(left * 10)); tenths != std::exchange(_shownTenths, tenths))
        TextCoolTime->Set(Format("{0:0.0}", left));
}

void UIBattleTopSlotCell::ShowQTE(bool isOpen) {
    RectTSpriteFxQTE->SetActive(isOpen);
    // A shake broken off midway would leave the cell beside its place.
    RectTRoot->At = {};
    _shakes = isOpen ? Shaking().Loop(0).Play(Clock::Real, Shown()) : Tween();
}

void UIBattleTopSlotCell::Refuse(const BattleHeroInfo& hero) {
    // During an offer the slot holds the looping shake, which a refusal must not replace.
    if (&hero == _hero && !hero.IsQTEOpen()) _shakes = Shaking().Play(Clock::Game, Shown());
}

Tween UIBattleTopSlotCell::Shaking() {
    return Shake(FieldOf(*RectTRoot, &UIRect::At), Strength, ShakeDuration).From({});
}

// One for each group; of two skills in a group, the later. They stay when their launchers go, as in a defeat.
void UIBattleTopSlotCell::ShowSkills() {
    struct Entry {
        const SkillData* Skill;
        const SkillLauncher* Launcher;
    };
    SmallList<Entry, 8> shown;
    for (const auto& [skill, launcher] : _hero->SkillLaunchers) {
        if (!skill->IsAttackSkill || skill->BattleLevel == 0) continue;
        // A later skill of the same group overwrites the entry where it stands, so the order of
        // the cells follows the first of each group.
        const auto same = std::ranges::find(shown, skill->Group, [](const Entry& it) { return it.Skill->Group; });
        const Entry entry{skill, launcher ? launcher.Get() : nullptr};
        if (same == shown.end())
            shown.push_back(entry);
        else
            *same = entry;
    }
    BindCells<UIBattleControlSkillSlotCell>(
        shown, *RectTSkillContainer, [](auto& cell, const Entry& it) { cell.Setup(*it.Skill, it.Launcher); });
}

void UIBattleControlQTESlotCell::Show(UIBattleControlModel::HeroRow& row) {
    ShowSubIllust(*ImagePortrait, *row.Hero);
    // Keeps the hero's pointer by value, because row is a reference that this callback outlives.
    const auto follow = [this, hero = row.Hero] {
        // The same callback hides the cell and brings it back, so it has to go on running while
        // the cell is inactive.
        Object().SetActive(hero->IsQTEOpen());
        ImageActiveGage->Fill = SecondsUntil(hero->QTEActiveTime) / CommonBattleController::QTEActiveTime;
    };
    follow();
    EachFrame(Phase::End, follow, Shown());
}
