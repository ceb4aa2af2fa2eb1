/*
 * Draws a monster as a flip-book and fits a shared template to the monster's own row. Setup hands
 * the row to TakeRow, which stores the page range and lets UpdateSR cut _pages out of AllSprites,
 * then places collider, extra points and shadow. Update turns the pages by game time and rests
 * while the unit is held. _pages is a view into AllSprites, so that vector must not change without
 * another UpdateSR.
 */
#include "game/battle/view/units/UnitSpriteSimpleView.h"

#include "engine/base/math/Numbers.h"
#include "engine/base/math/Random.h"
#include "game/battle/core/units/BattleUnitInfo.h"
#include "game/data/ActorTables.h"

void UnitSpriteSimpleView::SetupInner() {
    UnitBodyView::SetupInner();
    // An FPS1 of zero marks a row without figure data; the template then keeps its own sizes and
    // no pages begin here.
    if (const MonsterExtraData2& row = UnitInfo->Data->MonsterExtraData2; row.FPS1 != 0) TakeRow(row);
}

void UnitSpriteSimpleView::TakeRow(const MonsterExtraData2& row) {
    AnmFrameInfo = {row.FrameInfoX, row.FrameInfoY, row.FrameInfoZ, row.FrameInfoW};
    // Needs AnmFrameInfo from the line before, since it reads the first page and the count from
    // there.
    UpdateSR();
    AttackedShakeAmount = row.ShakeAmount;
    BodyScale->SetLocalScale({row.Scale, row.Scale, 1});
    MainCollider->Offset = {row.ColOffsetX, row.ColOffsetY};
    MainCollider->Radius = row.ColRadius;
    for (const auto& [name, place] : row.ExtraObjectInfos)
        if (SceneObject* point = GetExtraObject(name)) point->SetLocalPosition(place);
    // A zero width means that the row says nothing of a shadow, and the template's stays as it is.
    if (row.ShadowScaleX == 0 || !ShadowSR) return;
    ShadowSR->Object().SetLocalPosition({row.ShadowLocalPosX, row.ShadowLocalPosY, row.ShadowLocalPosZ});
    ShadowSR->Object().SetLocalScale({row.ShadowScaleX, row.ShadowScaleY, row.ShadowScaleZ});
}

void UnitSpriteSimpleView::UpdateSR() {
    // Both numbers are cut to what the book has: of 3 sprites, a row with first 1 and count 9 gets
    // pages 1 and 2.
    const int32_t all = int32_t(AllSprites.size()), first = std::clamp(ToWhole(AnmFrameInfo[2]), 0, all);
    const int32_t count = std::clamp(ToWhole(AnmFrameInfo[3]), 0, all - first);
    _pages = std::span(AllSprites).subspan(size_t(first), size_t(count));
    // Pages per second become seconds per page, 10 giving 0.1; the floor of 1 keeps a zero out of
    // the division.
    _pageSeconds = 1 / float(std::max(1, LooksRandom.Range(MaterialFPS1, std::max(MaterialFPS1, MaterialFPS2))));
    _elapsed = 0;
    if (_pages.empty()) return;
    _page = size_t(LooksRandom.Range(0, count));
    MainRenderer->Sprite = _pages[_page];
}

void UnitSpriteSimpleView::Update() {
    UnitBodyView::Update();
    if (_pages.empty() || (UnitInfo && UnitInfo->IsCantMove.Value())) return;
    _elapsed += float(FrameLoop::Current().Delta(Clock::Game));
    if (_elapsed < _pageSeconds) return;
    // Subtracting rather than zeroing carries the surplus over, so the pace holds on average; a
    // long frame still turns just one page.
    _elapsed -= _pageSeconds;
    _page = (_page + 1) % _pages.size();
    MainRenderer->Sprite = _pages[_page];
}

void UnitSpriteSimpleView::ShowFlash(float share) {
    UnitBodyView::ShowFlash(share);
    // Only what is drawn shakes. The whole body would take along where its shots begin, and so change the battle.
    if (share >= 1)
        BodyScale->SetLocalPosition({});
    else if (FrameLoop::Current().TimeScale > 0)
        BodyScale->SetLocalPosition({LooksRandom.Range(-AttackedShakeAmount, AttackedShakeAmount), 0});
}
