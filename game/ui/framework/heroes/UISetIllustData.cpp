/*
 * Puts an illustration's flat picture, moving figure and background into a screen's objects, at
 * the places its data gives for that screen. An address can come from the template, handled in
 * WhenCreated, or from a call to Show; both load within _loads, where a newer request cancels the
 * older. The Setup methods take data that is already loaded and do nothing when it is null.
 * DIllustData is the small form: it gives one picture to the image on its own object.
 */
#include "game/ui/framework/heroes/UISetIllustData.h"

#include "engine/animation/Animator.h"

namespace {

// An image without a sprite is disabled, so that it draws no blank area, though its object is
// active.
void Put(UIImage& image, SpriteRef sprite, const ActorIllustData::Place& place) {
    image.Sprite = std::move(sprite);
    image.SetEnabled(bool(image.Sprite));
    image.Object().SetLocalScale(place.Scale);
    image.Object().SetLocalPosition(place.Position);
    image.Object().SetActive(true);
}

void Hide(UIImage* image) {
    if (!image) return;
    image->Sprite = nullptr;
    image->Object().SetActive(false);
}

}  // namespace

void UISetIllustData::WhenCreated() {
    if (Address.empty()) return;
    Scope& loads = _loads.Renew(Life());
    loads.Start(SetupAsync(loads));
}

// Setup ends _loads, the scope in which this runs, so it has to be the last step, with nothing
// awaited after it.
Task<> UISetIllustData::SetupAsync(Scope& scope) {
    const Guard coming = Await();
    Setup(co_await LoadIllustAsync(Address, scope));
}

void UISetIllustData::Show(std::string address) {
    Scope& loads = _loads.Renew(Life());
    loads.Start(ShowAsync(std::move(address), loads));
}

// The old picture stays until the load is over. HideAll is used because Clear would end the scope
// in which this runs. If the load gave nothing, the place is left empty.
Task<> UISetIllustData::ShowAsync(std::string address, Scope& scope) {
    const Guard coming = Await();
    const IllustRef data = co_await LoadIllustAsync(std::move(address), scope);
    HideAll();
    SetupActor(data);
    if (IsApplyBg) SetupBg(data);
}

void UISetIllustData::Setup(const IllustRef& data) {
    Clear();
    if (IsApplyActorNormalImage) SetupActorNormalImage(data);
    if (IsApplyActorSkeletonAnm) SetupActorSkeletonAnm(data);
    if (IsApplyBg) SetupBg(data);
}

void UISetIllustData::Clear() {
    _loads.End();  // what the screen asks for wins over what the template named
    HideAll();
}

void UISetIllustData::HideAll() {
    ClearFigure();
    Hide(Actor.Get());
    Hide(Bg.Get());
    // The layers are children of the background and aren't covered by hiding its sprite.
    if (Bg) Bg->Object().DestroyChildren();
}

void UISetIllustData::ClearFigure() {
    if (_figure) _figure->Destroy();
    if (SkeletonActorRoot) SkeletonActorRoot->SetActive(false);
}

// Shows one form and removes the other. The flat picture is also used when there is a moving
// figure but no root to put it under.
void UISetIllustData::SetupActor(const IllustRef& data, ActorPlace place) {
    if (!data) return;
    if (data->SkeletonActor && SkeletonActorRoot) {
        Hide(Actor.Get());
        SetupActorSkeletonAnm(data, place);
    } else {
        ClearFigure();
        SetupActorNormalImage(data, place);
    }
}

void UISetIllustData::SetupActorNormalImage(const IllustRef& data, ActorPlace place) {
    if (!data || !Actor) return;
    Put(*Actor, data->Actor, data->PlaceOf(place.value_or(ActorIllustPositionType)));
    Object().SetActive(true);
}

void UISetIllustData::SetupActorSkeletonAnm(const IllustRef& data, ActorPlace place) {
    if (!data || !SkeletonActorRoot) return;
    // Comes before the next check, so that data without a moving figure still removes the previous
    // one.
    ClearFigure();
    if (!data->SkeletonActor) return;
    const auto [position, scale] = data->PlaceOf(place.value_or(ActorIllustPositionType));
    SceneObject& figure = data->SkeletonActor->Root().Copy(SkeletonActorRoot.Get());
    figure.SetLayerBelow(SkeletonActorRoot->Layer);
    figure.SetLocalScale(figure.LocalScale() * data->SkeletonActorScale * scale);
    // The offset is scaled along with the place, so that the figure covers the flat picture at any
    // size. On one axis, place 100 with scale 2 and offset 30 give 100 + 30 * 2 = 160. The scales
    // multiply: 1 * 0.5 * 2 = 1.
    figure.SetLocalPosition(position + data->SkeletonActorPosition * scale);
    if (auto* moves = figure.GetBelow<Animator>()) moves->RealTime = true;
    _figure = figure;
    SkeletonActorRoot->SetActive(true);
    Object().SetActive(true);
}

void UISetIllustData::SetupBg(const IllustRef& data, std::optional<eBgIllustPositionType> place) {
    if (!data || !Bg) return;
    SceneObject& back = Bg->Object();
    // Layers of the previous illustration would otherwise pile up under the new ones.
    back.DestroyChildren();
    for (const SpriteRef& sprite : data->BackgroundLayers) {
        // Added in the list's order, so later layers lie over earlier ones. As children they
        // follow the position and scale that Put gives the background below. A layer's sprite must
        // not be null, since its name is read.
        SceneObject& layer = back.AddChild(sprite->Name);
        layer.Layer = back.Layer;
        UIImage& image = layer.Add<UIImage>();
        image.Sprite = sprite;
        // The layers would otherwise catch taps meant for something else.
        image.TakesTaps = false;
    }
    Put(*Bg, data->Background, data->PlaceOf(place.value_or(BgIllustPositionType)));
    Object().SetActive(true);
}

// False without a moving figure or an animator in it, or when the clip can't be played.
bool UISetIllustData::PlayTouch() {
    Animator* moves = _figure ? _figure->GetBelow<Animator>() : nullptr;
    return moves && moves->Play("Touch");
}

// Does nothing unless there is an image on the same object, an address, and at least one of the
// two flags.
void DIllustData::WhenCreated() {
    UIImage* image = Get<UIImage>();
    if (!image || IllustDataAssetName.empty() || !(IsApplyBg || IsApplyCharacter)) return;
    Scope& loads = _loads.Renew(Life());
    loads.Start(LoadAsync(*image, loads));
}

Task<> DIllustData::LoadAsync(UIImage& image, Scope& scope) {
    const Guard coming = Await();
    // Off while loading, so that no empty image is seen; it stays off if the load fails or the
    // chosen picture is missing.
    image.SetEnabled(false);
    const IllustRef data = co_await LoadIllustAsync(IllustDataAssetName, scope);
    // With both flags set the character wins over the background.
    if (data) image.Sprite = IsApplyCharacter ? data->Actor : data->Background;
    image.SetEnabled(data && image.Sprite);
}
