/*
 * Registers the component classes of the world, each under its own class name. A new one needs its
 * header and an entry in the table, which is kept in alphabetical order.
 */
#include "engine/world/WorldComponents.h"

#include "engine/world/AfterImage.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/ParticlePlayer.h"
#include "engine/world/RenderHelpers.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/TextMesh.h"
#include "engine/world/Volume.h"

void AddWorldComponents() {
    // Static, so that the table outlives the call and references to its entries stay valid.
    static constexpr ComponentKind kinds[] = {
        KindOf<Camera>("Camera"),
        KindOf<MeshRenderer>("MeshRenderer"),
        KindOf<OutlineFeature>("OutlineFeature"),
        KindOf<ParticlePlayer>("ParticlePlayer"),
        KindOf<SortingGroup>("SortingGroup"),
        KindOf<SpriteRenderer>("SpriteRenderer"),
        KindOf<SpriteRendererAfterImage>("SpriteRendererAfterImage"),
        KindOf<SpriteRendererGroup>("SpriteRendererGroup"),
        KindOf<SpriteRendererSizeFitter>("SpriteRendererSizeFitter"),
        KindOf<TextMesh>("TextMesh"),
        KindOf<Volume>("Volume"),
    };
    AddComponentKinds(kinds);
}
