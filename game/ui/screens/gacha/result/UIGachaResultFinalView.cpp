/*
 * Draws the prizes of a draw as cards that fly in one after another. Each cell picks a layout by
 * the kind of prize, fills in pictures and texts, and then starts its own delayed flight. The view
 * fits the grid to the number of prizes and treats a single one apart, with a larger scale and a
 * name.
 */
#include "game/ui/screens/gacha/result/UIGachaResultFinalView.h"

#include "engine/animation/ObjectTweens.h"
#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"

void UIGachaResultFinalSlotCell::Show(UIGachaResultFinalModel::CellInfo& cell) {
    const DrawnReward& reward = cell.Reward;
    ShowLayout(reward);
    RectTNew->SetActive(reward.IsNew);

    // An own weapon borrows its hero's picture and still shows its icon; a hero hides the icon,
    // and other prizes hide the picture.
    const ActorData* hero = reward.Hero() ? reward.Hero() : reward.SpecialActor();
    ImageActorIllust->Object().SetActive(hero);
    if (hero) ImageActorIllust->ShowIcon("ActorDotIllustAtlas", hero->GetDotIllustName());
    ImageIcon->Object().SetActive(!reward.Hero());
    if (!reward.Hero()) ShowIconOf(reward.What, *ImageIcon);

    const auto* weapon = reward.What.As<EquipData>();
    const std::string sign = weapon ? GetIconAddress(weapon->WeaponType) : "";
    ImageWeaponTypeIcon->Object().SetActive(!sign.empty());
    if (!sign.empty()) ImageWeaponTypeIcon->ShowIcon("EquipIconAtlas", sign);
    const auto* item = dynamic_cast<const ItemInfo*>(reward.Info.get());
    // Depends on ShowLayout having run, as it asks whether the item layout is the active one. In
    // the other layouts the count is blank.
    TextItemCount->Set(item && RectTItem->ActiveSelf() ? Format("x{0:N0}", item->Count) : "");
    FlyIn(cell.RootPosition);
}

void UIGachaResultFinalSlotCell::ShowLayout(const DrawnReward& reward) {
    // The order matters: an own weapon is EquipData too, so it must be tested before plain
    // equipment. The result refers to the member itself, which lets the loop below find it by
    // address.
    const Ref<SceneObject>& chosen = reward.Hero()                 ? RectTActor
                                     : reward.SpecialActor()       ? RectTEquipSpecial
                                     : reward.What.As<EquipData>() ? RectTEquip
                                     : reward.What.As<CardData>()  ? RectTCard
                                                                   : RectTItem;
    for (const auto* layout : {&RectTActor, &RectTEquipSpecial, &RectTEquip, &RectTCard, &RectTItem})
        (*layout)->SetActive(layout == &chosen);
}

void UIGachaResultFinalSlotCell::FlyIn(Vec2 to) {
    // Transparent and at the origin until its turn comes, so a waiting card isn't seen.
    RectTRoot->At = {};
    MainCanvasGroup->Alpha = 0;
    const auto fly = [this, to] {
        SFX::Play(SFX::CommonReward);
        TweenTo(FieldOf(*RectTRoot, &UIRect::At), to, 0.3f).Play(Clock::Real, Shown());
        TweenTo(AlphaOf(*MainCanvasGroup), 1.f, 0.5f).Play(Clock::Real, Shown());
    };
    // Cards start a tenth of a second apart: the first at once, the tenth after 0.9 seconds, fully
    // opaque at 1.4.
    After(0.1 * double(Index()), Clock::Real, fly, Shown());
}

void UIGachaResultFinalView::Initialize(UIGachaResultFinalModel::Showing& it) {
    // The layout's own Columns is the upper limit. With 5, three prizes take 3 columns, ten take
    // 5, and none still leaves 1.
    Container->Columns = std::clamp(int(it.CellInfos.size()), 1, Container->Columns);
    ShowRows(it.CellInfos, Container->Object(), it.Life);
    if (it.CellInfos.size() != 1) return;
    Container->Object().SetLocalScale({SingleScale, SingleScale, 1});
    TextName->Set(ExplainGetter::GetName(*it.CellInfos[0].Reward.Info));
}
