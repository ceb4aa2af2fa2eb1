#pragma once

#include "engine/ui/UIImage.h"
#include "game/ui/framework/heroes/ActorIllustData.h"

// Shows a hero's illustration where it belongs on this screen. The template "Illustration" has all its parts; one
// that is left out is not shown.
class UISetIllustData final : public Component, public AwaitedPart {
public:
    Ref<UIImage> Actor, Bg;
    Ref<SceneObject> SkeletonActorRoot;
    std::string Address;  // of an illustration that it shows by itself
    bool IsApplyActorNormalImage = false, IsApplyActorSkeletonAnm = false, IsApplyBg = false;
    eActorIllustPositionType ActorIllustPositionType = eActorIllustPositionType::ActorLobby;
    eBgIllustPositionType BgIllustPositionType = eBgIllustPositionType::BgLobby;
    FIELDS(Actor, Bg, SkeletonActorRoot, Address, IsApplyActorNormalImage, IsApplyActorSkeletonAnm, IsApplyBg,
           ActorIllustPositionType, BgIllustPositionType, _figure)

    // The parts that the template applies, in place of all that was shown.
    void Setup(const IllustRef& data);
    void Clear();
    // Loads one and shows its hero, with the background if that is applied, in place of all that is shown until
    // then. The latest call wins.
    void Show(std::string address);

    // One part each. Without data they do nothing; without a place they take that of the template.
    using ActorPlace = std::optional<eActorIllustPositionType>;
    void SetupActor(const IllustRef& data, ActorPlace place = {});  // moving if it can, else flat
    void SetupActorNormalImage(const IllustRef& data, ActorPlace place = {});
    void SetupActorSkeletonAnm(const IllustRef& data, ActorPlace place = {});
    void SetupBg(const IllustRef& data, std::optional<eBgIllustPositionType> place = {});

    // A moving figure answers a touch, then goes on as before. False when none is shown.
    bool PlayTouch();

private:
    void WhenCreated() override;
    Task<> SetupAsync(Scope& scope);
    Task<> ShowAsync(std::string address, Scope& scope);
    void HideAll();
    void ClearFigure();

    Ref<SceneObject> _figure;
    ScopeSlot _loads;
};

// Fills the image beside it with one picture of an illustration. Of both the hero is taken.
class DIllustData final : public Component, public AwaitedPart {
public:
    std::string IllustDataAssetName;
    bool IsApplyBg = false, IsApplyCharacter = false;
    FIELDS(IllustDataAssetName, IsApplyBg, IsApplyCharacter)

private:
    void WhenCreated() override;
    Task<> LoadAsync(UIImage& image, Scope& scope);
    ScopeSlot _loads;
};
