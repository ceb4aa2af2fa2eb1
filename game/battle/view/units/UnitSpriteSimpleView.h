#pragma once

#include <array>

#include "game/battle/view/units/UnitBodyView.h"

struct MonsterExtraData2;

// An ordinary monster: one sprite that turns the pages of a flip-book. Several monsters share a template; the row
// of each says which pages are its own, and how large it is.
class UnitSpriteSimpleView final : public UnitBodyView {
public:
    Ref<SpriteRenderer> MainRenderer, ShadowSR;
    Ref<SceneObject> BodyScale;
    std::vector<SpriteRef> AllSprites;
    int32_t MaterialFPS1 = 10, MaterialFPS2 = 10;  // each monster draws its pace; the upper end is excluded
    std::array<float, 4> AnmFrameInfo{};           // the last two: its first page, and how many it has
    float AttackedShakeAmount = 0.05f;
    FIELDS_OF(UnitBodyView, MainRenderer, ShadowSR, BodyScale, AllSprites, MaterialFPS1, MaterialFPS2,
              AnmFrameInfo, AttackedShakeAmount)

    // Begins its pages, as far as the book has them; with any of them, so that a wave doesn't hop in step.
    void UpdateSR();

protected:
    void SetupInner() override;
    void Update() override;
    bool Flashes(const SpriteRenderer& part) const override { return &part == MainRenderer.Get(); }
    void ShowFlash(float share) override;

private:
    void TakeRow(const MonsterExtraData2& row);

    std::span<const SpriteRef> _pages;
    size_t _page = 0;
    float _pageSeconds = 0, _elapsed = 0;
};
