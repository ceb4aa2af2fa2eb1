/*
 * Makes the picture of each frame. Draw lets layouts and starts finish, decides whether the last
 * picture stays, and then walks the stage once for each camera, the lowest first, and once more
 * for the canvases above them. Each walk fills the one painter, which Show turns into draw calls
 * before the next begins. PictureOn takes the same path on demand, but is never held back and does
 * not report a picture as shown.
 */
#include "engine/world/SceneView.h"

#include <cassert>
#include <utility>

#include "engine/graphics/GlyphAtlas.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/world/Camera.h"
#include "engine/world/DrawPass.h"
#include "engine/world/RenderHelpers.h"
#include "engine/world/Volume.h"

namespace {

constexpr double SecondsToHandOver = 0.004;  // of a frame, for pictures that have just been unpacked

SceneView* current = nullptr;

void DrawOutlines(Renderer& renderer, Painter& painter, const Camera& camera, uint32_t layers) {
    const View view = camera.Seen();
    for (OutlineFeature* outline : OutlineFeature::All()) {
        // Walks the target once more by itself, so fades and layers set by objects above it do not
        // apply. A Width of 5 becomes 10 pixels at a height of 2560.
        DrawPass(painter, &camera, layers).Show(outline->Target ? *outline->Target : outline->Object());
        renderer.Outline(painter, view, outline->Color, outline->Width * view.Pixels.Height / 1280);
    }
}

void DrawVolume(Renderer& renderer, const Volume& volume, const Rect& frame) {
    if (volume.DepthOfField) renderer.Blur(frame, volume.DepthOfField->Blur());
    if (volume.LensDistortion) renderer.Distort(frame, volume.LensDistortion->Intensity);
    // Last, so that the vignette is neither blurred nor bent by the other two.
    if (volume.Vignette) renderer.Vignette(frame, volume.Vignette->Intensity, volume.Vignette->Tint);
}

}  // namespace

SceneView::SceneView(App& app) : _app(app) {
    assert(!current && "one view at a time");
    current = this;
    const auto fetchAll = [] {
        WhenGraphicsLost();
        Texture::FetchLost();
    };
    app.WhenGraphicsLost.Subscribe(fetchAll, _life);
    EachFrame(Phase::Draw, [this] { Draw(); }, _life);
}

SceneView::~SceneView() {
    Texture::LetGoShown();
    current = nullptr;
}

SceneView& SceneView::Current() {
    assert(current && "no view");
    return *current;
}

Vec2 SceneView::ScreenSize() const { return _pretended.value_or(_app.ScreenSize.Value()); }

Rect SceneView::Frame() const {
    const Vec2 screen = ScreenSize();
    // A screen of 2400 by 1080 with a widest shape of 2 leaves 120 pixels on each side and a frame
    // of 2160. Narrower screens come out negative and get no sides.
    const float side = std::max(0.f, std::ceil((screen.X - screen.Y * WidestShape) / 2));
    return {side, 0, screen.X - 2 * side, screen.Y};
}

Guard SceneView::HoldPicture() {
    if (!current) return {};
    current->_holders++;
    return Guard([] {
        // Looks for the view again, as the guard may outlive it.
        if (current) current->_holders--;
    });
}

bool SceneView::HoldsPicture() const {
    constexpr double longest = 1.5;  // a page that is loaded, and then waits for its pictures
    // Counted from the last picture that nobody held, so holders that follow one another share the
    // 1.5 seconds. The far past in which _lastFree starts keeps holders from delaying the very
    // first picture.
    const bool holds = _holders > 0 && FrameLoop::Current().Now(Clock::Real) - _lastFree < longest;
    return (_keeps || holds) && !IsCovered;
}

Image SceneView::PictureOn(Color ground) {
    BeforePicture.Execute();
    // Switched on for this one drawing and then put back, so that there is a picture to read even
    // when frames are not fed to the driver.
    const bool feeds = std::exchange(FeedsDriver, true);
    Draw(ground);
    FeedsDriver = feeds;
    return Picture();
}

void SceneView::Clear(Color color, const Rect& pixels) {
    if (FeedsDriver) _renderer.Clear(color, pixels);
}

void SceneView::Show(const View& view) {
    if (FeedsDriver) return _renderer.Show(_painter, view);
    // Without the driver the batches are still gone through and counted, and the painter has to be
    // emptied here for the next view.
    for (const Painter::Batch& batch : _painter.Finish()) {
        batch.Show();
        _renderer.DrawCalls++;
    }
    _painter.Clear();
    GlyphAtlas::Current().MakeRoom();
}

void SceneView::Draw(std::optional<Color> ground) {
    Stage& stage = Stage::Current();
    BeforeDrawing.Execute();
    stage.RunStarts();  // of what the layouts have switched on
    Texture::HandOver(SecondsToHandOver);
    if (!ground) {
        // Cleared just before WhenLaidOut, whose listeners may set it again; KeepPicture thus has
        // to be called anew in each frame.
        _keeps = false;
        WhenLaidOut.Execute();
        if (HoldsPicture()) return;
        // A picture drawn after the limit, while someone still holds, does not count as free.
        // Otherwise the same hold would begin another 1.5 seconds.
        if (_holders == 0) _lastFree = FrameLoop::Current().Now(Clock::Real);
    }
    // Listeners are told even though nothing is painted, so that what waits for a picture goes on.
    if (!Paints) return WhenShown.Execute();
    Texture::NextPicture();

    _renderer.DrawCalls = 0;
    const Vec2 size = ScreenSize();
    const Rect screen{0, 0, size.X, size.Y}, frame = Frame();
    const auto& cameras = Camera::All();
    Clear(ground.value_or(cameras.empty() ? Color{0, 0, 0, 1} : cameras.front()->Background), screen);

    const auto show = [&](const Camera* camera, uint32_t layers, const View& view) {
        DrawPass pass(_painter, camera, layers);
        pass.AsItIs = ground.has_value();
        pass.Show(stage.Scene());
        pass.Show(stage.Lasting());
        Show(view);
    };
    constexpr uint32_t canvases = 1u << UILayer;
    for (const Camera* camera : cameras) {
        const bool world = camera->Layers == eCameraLayers::World;
        show(camera, world ? ~canvases : canvases, camera->Seen());
        if (!FeedsDriver) continue;
        // Blurs all that has been drawn so far, lower cameras included. Outlines come after it and
        // stay sharp.
        if (camera->Blurred()) _renderer.Blur(screen);
        if (!world) continue;
        DrawOutlines(_renderer, _painter, *camera, ~canvases);
        for (const Volume* volume : Volume::All()) DrawVolume(_renderer, *volume, frame);
    }
    // Starts with no layer at all: only components that switch layers on for their branch bring
    // anything into this walk. Half the screen as half size makes one unit one pixel.
    show(nullptr, 0, {.Center = screen.Center(), .HalfSize = size / 2, .Pixels = screen});
    // Painted last, to cover whatever reached beyond the frame.
    if (frame.X > 0)
        for (const float left : {0.f, frame.Max().X}) Clear(Sides, {left, 0, frame.X, size.Y});
    // While textures that are shown are still lacking, the picture does not count as new and
    // WhenShown waits, unless something covers the view.
    _app.HasNewPicture = IsCovered || !Texture::LacksShown();
    if (!ground && _app.HasNewPicture) WhenShown.Execute();
}
