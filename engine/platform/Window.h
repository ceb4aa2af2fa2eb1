#pragma once

#include <memory>
#include <string>

class App;
class FrameLoop;
struct SDL_Window;

// The picture on the device, with an OpenGL ES 3 context that is current while it lives. One at a time.
class Window {
public:
    // Offscreen: the software renderer, no display needed. Unwatched: the same once it is opened, and until then
    // nothing may draw. Loading that renderer is half of a start.
    enum class Show { OnScreen, Offscreen, Unwatched };

    Window(App& app, const std::string& title, int width, int height, Show show);
    Window(const Window&) = delete;
    ~Window();
    void Open();  // if it isn't

    // Feeds the app with what the player and the device did since the last call.
    void Poll();
    void Present();

    // Frames at the app's rate until it quits.
    void Run(FrameLoop& loop);

private:
    struct Events;
    App& _app;
    const std::string _title;
    int _width, _height;
    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    std::unique_ptr<Events> _events;
};
