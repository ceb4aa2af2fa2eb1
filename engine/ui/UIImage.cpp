/*
 * Finds or loads an icon by atlas and name, reports the outcome, and paints the image. Ask settles
 * a request at once if the sprite can be drawn already; otherwise it starts LoadAsync, which hands
 * its result to Take. Both ways end in Tell, which empties the list of waiting answers, so each is
 * called once. A newer request or destruction answers those still waiting with Overtaken.
 */
#include "engine/ui/UIImage.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"

// --- Icons ---

void UIImage::ShowIcon(std::string_view atlas, std::string_view sprite, Answer answer) {
    // Undoes what Take does when an icon is missing; otherwise an object hidden by one failed
    // request would stay hidden for the next.
    if (!sprite.empty()) Object().SetActive(true);
    _switchesObject = true;
    Ask(atlas, sprite, std::move(answer));
}

void UIImage::ShowIconIgnoreActive(std::string_view atlas, std::string_view sprite, Answer answer) {
    _switchesObject = false;
    Ask(atlas, sprite, std::move(answer));
}

void UIImage::Ask(std::string_view atlas, std::string_view sprite, Answer answer) {
    const bool same = atlas == _atlas && sprite == _name && !_name.empty();
    if (same && _coming) {
        if (answer) _answers.push_back(std::move(answer));
        return;
    }
    // Before the new answer joins the list, or it would be told Overtaken as well.
    if (_coming) Tell(eIcon::Overtaken);
    if (answer) _answers.push_back(std::move(answer));
    if (same && Sprite && Sprite->Name == _name) {
        SetEnabled(true);
        return Tell(eIcon::Found);
    }
    Changes();
    _atlas = atlas;
    _name = sprite;
    // A name would not do to tell loads apart: after asking for A, B and A again, the first load
    // of A still carries 1 while 3 is awaited, and is ignored.
    _request++;
    const auto loaded = _name.empty() ? nullptr : Service<Assets>().Get<const Atlas>(_atlas);
    const SpriteRef found = loaded ? loaded->Find(_name) : nullptr;
    if (loaded && (!found || found->Sheet->IsThere())) return Take(found);
    // What is seen stays until the next can be drawn, when only its sheet has to come.
    if (!found || !Sprite || !Rectangle().IsInSight()) SetEnabled(false);
    // An empty name clears the image but leaves its object active, as it does not go through Take.
    if (_name.empty()) return Tell(eIcon::Missing);
    _coming = Await();
    Life().Start(LoadAsync(*this, _atlas, _name, _request, Life()));
}

Task<> UIImage::LoadAsync(Ref<UIImage> image, std::string atlas, std::string sprite, int request, Scope& scope) {
    const SpriteRef found =
        co_await LoadSpriteAsync(Service<Assets>(), std::move(atlas), std::move(sprite), scope);
    if (image && image->_coming && image->_request == request) image->Take(found);
}

void UIImage::Take(SpriteRef found) {
    const eIcon result = found ? eIcon::Found : eIcon::Missing;
    if (found) Sprite = std::move(found);
    SetEnabled(result == eIcon::Found);
    if (result == eIcon::Missing && _switchesObject) Object().SetActive(false);
    Tell(result);
}

void UIImage::Tell(eIcon result) {
    _coming.Drop();
    if (_answers.empty()) return;
    // The list is emptied first, so an answer may ask for another icon without its new answer
    // being mixed into this round.
    for (const Answer& answer : std::exchange(_answers, {})) answer(result);
}

void UIImage::WhenDestroyed() { Tell(eIcon::Overtaken); }

// --- On the canvas ---

void UIImage::Paint(Painter& painter, const Rect& area) {
    const Look look{.Tint = Tint,
                    .Grey = Grey,
                    .Light = Light,
                    .Reveal = Reveal,
                    .Masked = Masked,
                    .Gradient = Colors ? &*Colors : nullptr};
    if (Hole && HoleAt) {
        // The hole's corners go through the world into this image's own space, in which the area
        // is given.
        const Matrix here = Object().World().Inverse();
        const Rect& hole = HoleAt->Placed();
        const Vec2 low = here.Point(HoleAt->Object().ToWorld(hole.Min())).XY();
        const Vec2 high = here.Point(HoleAt->Object().ToWorld(hole.Max())).XY();
        return painter.FillAround(area, *Hole, {low.X, low.Y, high.X - low.X, high.Y - low.Y}, look);
    }
    if (!Sprite) {
        if (Tint.A > 0) painter.Fill(area, look);
        return;
    }

    Rect shown = area;
    if (Fit != eFit::Stretch && Sprite->Size.X > 0 && Sprite->Size.Y > 0) {
        const float wide = area.Width / Sprite->Size.X, high = area.Height / Sprite->Size.Y;
        // In an area of 200 by 100, a sprite of 50 by 50 could grow 4 or 2 times. Inside takes 2
        // and fits whole; the other takes 4 and reaches beyond the area above and below.
        const Vec2 size = Sprite->Size * (Fit == eFit::Inside ? std::min(wide, high) : std::max(wide, high));
        shown = Rect::Around(area.Center(), size);
    }
    const SpriteShape shape{.Mode = Mode, .FlipX = FlipX, .FlipY = FlipY, .From = FillFrom, .Share = Fill};
    painter.Draw(*Sprite, shown, shape, look);
}

Vec2 UIImage::WantedSize(float) { return Sprite ? Sprite->Size : Vec2{}; }

bool UIImage::Touched(Vec2 point, const Rect& area) const {
    return TakesTaps && TapMargin.Inside(area).Contains(point);
}
