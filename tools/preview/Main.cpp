#include <cstdio>
#include <thread>

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Window.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/UIComponents.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIStyle.h"
#include "engine/world/SceneView.h"
#include "engine/world/WorldComponents.h"

namespace {

struct Wish {
    std::string Template, Picture;
    Vec2 Size;
};

template <class T>
Task<> LoadInto(std::string address, std::shared_ptr<T>& to, bool& done, Scope& scope) {
    to = co_await Service<Assets>().LoadAsync<T>(std::move(address), scope);
    done = true;
}
template <class T>
std::shared_ptr<T> Load(FrameLoop& loop, const std::string& address, Scope& scope) {
    std::shared_ptr<T> loaded;
    bool done = false;
    scope.Start(LoadInto(address, loaded, done, scope));
    while (!done) {
        loop.Frame(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return loaded;
}

bool Draw(const Wish& wish, const std::string& content) {
    FrameLoop loop;
    const auto device = Device::Make();
    App app(*device);
    Window window(app, "", int(wish.Size.X), int(wish.Size.Y), Window::Show::Offscreen);
    Services services;
    Stage stage;
    SceneView view(app);
    Canvases canvases(view);
    Assets assets(content + "/package", content + "/preview-cache", "");
    services.AddExisting(assets);
    services.AddExisting(app);
    TeachGraphicAssets(assets);
    TeachTemplates(assets);

    Scope life;
    std::vector<std::string> faults;
    const auto style = Load<const AssetFile>(loop, "style", life);
    UIStyle::Current().Read("style", {reinterpret_cast<const char*>(style->Bytes.data()), style->Bytes.size()},
                            faults);
    UIStyle::Current().Font = Load<Font>(loop, "BuiltIn", life);
    const auto read = Load<const Template>(loop, wish.Template, life);
    for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
    if (!read || !faults.empty()) return false;

    SceneObject& eye = stage.Scene().AddChild("Camera");
    eye.Add<Camera>().Layers = eCameraLayers::UI;
    SceneObject* under = &stage.Scene();
    if (!read->Root().Get<Canvas>()) {
        // A piece by itself: on paper, in the middle.
        under = &stage.Scene().AddChild("Sheet");
        under->Add<Canvas>();
        under->Add<UIImage>().Tint = *FindColor("Paper");
    }
    read->Root().Copy(under);
    for (int i = 0; i < 30; i++) loop.Frame(0.05);
    return view.Picture().WritePng(wish.Picture);
}

}  // namespace

// template-preview <template> <picture.png> [width height [content]]: shows a template as it looks on a screen.
int main(int count, char** arguments) {
    if (count < 3) {
        std::fprintf(stderr, "template-preview <template> <picture.png> [width height [content]]\n");
        return 2;
    }
    AddWorldComponents();
    AddUIComponents();
    Wish wish{arguments[1], arguments[2], {720, 1280}};
    if (count > 4) wish.Size = {std::stof(arguments[3]), std::stof(arguments[4])};
    return Draw(wish, count > 5 ? arguments[5] : "build/content") ? 0 : 1;
}
