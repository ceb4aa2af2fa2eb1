#pragma once

#include "engine/base/Text.h"
#include "engine/graphics/TextBlock.h"
#include "engine/scene/SceneObject.h"

// A number that stands over a unit for a moment, fades and destroys itself. There are a hundred a second, so it is
// one object that draws itself, from the glyph atlas alone: numbers cost no draw call. In a crowd of them each
// looks for a free spot, and the older ones that it still covers make room.
class WUIDamageView final : public Component {
public:
    // Half the size of the area over which they spread. In a crowd it grows, but not down to the HP bar.
    Vec2 RandomPosition;
    TextStyle TextNormal, TextSPPlus, TextHPPlus, TextCritical, TextAttacked;
    FIELDS(RandomPosition, TextNormal, TextSPPlus, TextHPPlus, TextCritical, TextAttacked)

    void Setup(Vec3 position, int64_t damage, bool isCritical);
    void SetupAttacked(Vec3 position, int64_t damage);  // a hero's
    void SetupRecovery(Vec3 position, int64_t recovery);
    void SetupMana(Vec3 position, std::string_view text);

    // 999, 1.0K, 12.3K, 1.2M: cut, not rounded.
    static std::string TransformNumber(int64_t number);

    const std::string& Text() const { return _text; }
    const TextStyle* Style() const { return _style; }
    float Alpha() const;
    void MakeRoom();  // for a newer one: it is gone in a moment
    void Draw(Painter& painter) override;

protected:
    void Update() override;

private:
    void Show(Vec3 position, std::string text, const TextStyle& style);
    Rect Area() const;

    std::string _text;
    const TextStyle* _style = nullptr;
    TextBlock _block;
    float _age = 0;
};
