/*
 * Opens an SDL window with an OpenGL ES 3 context, turns SDL's events into the app's input and
 * state, and paces the frames. Poll empties the queue into Events::Take, which hands window, key,
 * finger and mouse events to a helper for each. A phone's pause, resume and end come through an
 * event watch instead. Run polls, lets the loop make a frame, presents a new picture and sleeps
 * until the next frame is due. SDL counts y downwards and the app upwards, so positions are turned
 * over on the way.
 */
#include "engine/platform/Window.h"

#include <algorithm>
#include <chrono>
#include <map>
#include <optional>
#include <stdexcept>
#include <thread>

#include <SDL2/SDL.h>

#include "engine/base/Frame.h"
#include "engine/platform/App.h"

namespace {

constexpr int PausedPollMs = 100;

// SDL_GetError tells of the latest failure, so this has to be called before any other SDL call.
[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

// Phones want an answer inside the call, not at the next poll.
int WhenDeviceTells(void* app, SDL_Event* event) {
    switch (event->type) {
    case SDL_APP_WILLENTERBACKGROUND: static_cast<App*>(app)->Pause(); break;
    case SDL_APP_DIDENTERFOREGROUND: static_cast<App*>(app)->Resume(); break;
    case SDL_APP_TERMINATING: static_cast<App*>(app)->Quit(); break;
    default: break;
    }
    // SDL ignores what a watch returns. The event also goes into the queue, where Take passes over
    // it.
    return 0;
}

std::optional<eTextEdit> EditOf(SDL_Keycode key) {
    switch (key) {
    case SDLK_BACKSPACE: return eTextEdit::Erase;
    case SDLK_DELETE: return eTextEdit::EraseNext;
    case SDLK_LEFT: return eTextEdit::Left;
    case SDLK_RIGHT: return eTextEdit::Right;
    case SDLK_HOME: return eTextEdit::Home;
    case SDLK_END: return eTextEdit::End;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return eTextEdit::Confirmed;
    default: return std::nullopt;
    }
}

// Each key counts 0 or 1, so right alone gives x = 1 and left with right gives 0.
Vec2 ArrowsHeld() {
    const Uint8* keys = SDL_GetKeyboardState(nullptr);
    return {float(keys[SDL_SCANCODE_RIGHT] - keys[SDL_SCANCODE_LEFT]),
            float(keys[SDL_SCANCODE_UP] - keys[SDL_SCANCODE_DOWN])};
}

// Left, right, middle.
int MouseButton(Uint8 button) { return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : 2; }

}  // namespace

// Turns the device's events into the app's.
struct Window::Events {
    Events(App& app, SDL_Window* window) : To(app), From(window) {
        To.Input.EditsText.Subscribe([](bool edits) { edits ? SDL_StartTextInput() : SDL_StopTextInput(); }, Life);
    }

    void Take(const SDL_Event& event);
    void TakeWindow(Uint8 what);
    void TakeKey(const SDL_KeyboardEvent& key);
    void TakeFinger(const SDL_TouchFingerEvent& finger, ePointer what);
    void TakeMouse(ePointer what, int button, int x, int y);
    Vec2 PixelsAt(int x, int y) const;  // of the mouse
    void Measure() {
        int width, height;
        // This size is in pixels. On dense displays it is larger than the window's own size, which
        // the mouse uses.
        SDL_GL_GetDrawableSize(From, &width, &height);
        const Vec2 size{float(width), float(height)};
        if (To.ScreenSize.Value() != size) To.ScreenSize = size;
    }

    App& To;
    SDL_Window* From;
    std::map<SDL_FingerID, int> Fingers;  // to the smallest number that was free
    Scope Life;
};

void Window::Events::Take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: To.Quit(); break;
    case SDL_RENDER_DEVICE_RESET: To.WhenGraphicsLost.Execute(); break;
    case SDL_WINDOWEVENT: TakeWindow(event.window.event); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: TakeKey(event.key); break;
    case SDL_TEXTINPUT: To.Input.Feed(TextEvent{eTextEdit::Typed, event.text.text}); break;
    case SDL_TEXTEDITING: To.Input.Feed(TextEvent{eTextEdit::Composing, event.edit.text}); break;
    case SDL_FINGERDOWN: TakeFinger(event.tfinger, ePointer::Down); break;
    case SDL_FINGERMOTION: TakeFinger(event.tfinger, ePointer::Move); break;
    case SDL_FINGERUP: TakeFinger(event.tfinger, ePointer::Up); break;
    case SDL_MOUSEBUTTONDOWN:
        TakeMouse(ePointer::Down, MouseButton(event.button.button), event.button.x, event.button.y);
        break;
    case SDL_MOUSEBUTTONUP:
        TakeMouse(ePointer::Up, MouseButton(event.button.button), event.button.x, event.button.y);
        break;
    case SDL_MOUSEMOTION:
        // A move belongs to no single button, so each of the three pointers that stand for the
        // buttons gets it, pressed or not.
        for (const int button : {0, 1, 2}) TakeMouse(ePointer::Move, button, event.motion.x, event.motion.y);
        break;
    case SDL_MOUSEWHEEL:
        To.Input.Feed(WheelEvent{PixelsAt(event.wheel.mouseX, event.wheel.mouseY),
                                 {float(event.wheel.x), float(event.wheel.y)}});
        break;
    default: break;
    }
}

void Window::Events::TakeWindow(Uint8 what) {
    switch (what) {
    // This one also comes when the program itself changes the size, unlike
    // SDL_WINDOWEVENT_RESIZED.
    case SDL_WINDOWEVENT_SIZE_CHANGED: Measure(); break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: To.HasFocus = true; break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        // The release may now happen over another window and never arrive here, so what is pressed
        // ends now.
        To.Input.CancelPointers();
        To.HasFocus = false;
        break;
    case SDL_WINDOWEVENT_MINIMIZED: To.Pause(); break;
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_RESTORED: To.Resume(); break;
    default: break;
    }
}

void Window::Events::TakeKey(const SDL_KeyboardEvent& key) {
    const bool edits = To.Input.EditsText.Value();
    // Read afresh at each press and release, so letting go sets it back. While a text is edited
    // the arrow keys move in the text instead, through EditOf.
    To.Input.Arrows = edits ? Vec2{} : ArrowsHeld();
    if (key.type != SDL_KEYDOWN) return;

    const SDL_Keycode code = key.keysym.sym;
    // A held key sends repeats, but one press goes back only once.
    if ((code == SDLK_ESCAPE || code == SDLK_AC_BACK) && !key.repeat) To.Input.PressBack();
    if (!edits) return;
    if (const auto edit = EditOf(code)) To.Input.Feed(TextEvent{*edit, ""});
    // Pasting with Ctrl or the GUI key. The & binds tighter than &&, so the mask is applied first.
    if (code == SDLK_v && key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) {
        char* text = SDL_GetClipboardText();
        To.Input.Feed(TextEvent{eTextEdit::Typed, text});
        // SDL hands over a copy that the caller has to free, here only after Feed is done with it.
        SDL_free(text);
    }
}

void Window::Events::TakeFinger(const SDL_TouchFingerEvent& finger, ePointer what) {
    auto known = Fingers.find(finger.fingerId);
    if (known == Fingers.end()) {
        // With fingers 0 and 1 down, lifting 0 frees that number and the next finger gets 0 again,
        // while the other one stays 1.
        int number = 0;
        while (std::ranges::any_of(Fingers, [&](const auto& it) { return it.second == number; })) number++;
        known = Fingers.emplace(finger.fingerId, number).first;
    }
    // SDL gives fingers as parts of the window from 0 to 1. On a screen of 400 by 800, (0.25,
    // 0.25) becomes (100, 600).
    To.Input.Feed(PointerEvent{what, known->second, To.ScreenSize.Value() * Vec2{finger.x, 1 - finger.y}});
    // Comes after Feed, which still needs the number.
    if (what == ePointer::Up) Fingers.erase(known);
}

void Window::Events::TakeMouse(ePointer what, int button, int x, int y) {
    To.Input.Feed(PointerEvent{what, button, PixelsAt(x, y)});
}

Vec2 Window::Events::PixelsAt(int x, int y) const {
    int width, height;  // in the mouse's units, which are not always pixels
    SDL_GetWindowSize(From, &width, &height);
    // In a window of 360 by 640 with 720 by 1280 pixels, the mouse at (90, 160) gives (0.25, 0.75)
    // and so the pixel (180, 960).
    return To.ScreenSize.Value() * Vec2{float(x) / float(width), 1 - float(y) / float(height)};
}

Window::Window(App& app, const std::string& title, int width, int height, Show show)
    : _app(app),
      _title(title),
      _width(width),
      _height(height) {
    if (show != Show::OnScreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // SDL can make mouse events out of touches and touches out of mouse events. With either, one
    // press would arrive twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
    // Android's back button then arrives as the key SDLK_AC_BACK, which TakeKey passes to
    // PressBack.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("there is no picture to draw to");
    // Where no display can be opened, SDL takes this one by itself, and the game would run for ever unseen.
    if (show == Show::OnScreen && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
        throw std::runtime_error("the display can't be opened. Is it there, and may you use it?");

    // SDL reads these when it creates the window and its context, so they have to be set before
    // Open.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);

    SDL_Rect room;  // the whole window must fit on smaller desktops
    // With 800 usable rows the limit is 720, so a window of 720 by 1280 becomes 405 by 720 and
    // keeps its shape. The bounds are read only if SDL could fill them in.
    if (show == Show::OnScreen && SDL_GetDisplayUsableBounds(0, &room) == 0 && height > room.h * 9 / 10) {
        _width = width * (room.h * 9 / 10) / height;
        _height = room.h * 9 / 10;
    }
    if (show == Show::Unwatched) {  // it keeps this size, or another that it is given, when it is opened
        app.ScreenSize = Vec2{float(width), float(height)};
        return;
    }
    Open();
    // Open itself doesn't measure, so that a later Open of an unwatched window leaves ScreenSize
    // alone.
    _events->Measure();
}

void Window::Open() {
    if (_window) return;
    _window = SDL_CreateWindow(_title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, _width, _height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!_window) Fail("the window can't be opened");
    _context = SDL_GL_CreateContext(_window);
    if (!_context) Fail("OpenGL ES 3 is missing");
    SDL_GL_SetSwapInterval(0);  // Run keeps the pace
    SDL_AddEventWatch(&WhenDeviceTells, &_app);
    _events = std::make_unique<Events>(_app, _window);
}

Window::~Window() {
    // SDL finds the watch by function and pointer together, so both must be those given in Open.
    // It goes first, so that no event reaches the app through it during the rest; the context then
    // goes before its window.
    SDL_DelEventWatch(&WhenDeviceTells, &_app);
    if (_context) SDL_GL_DeleteContext(_context);
    if (_window) SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Poll() {
    SDL_Event event;
    // Empties the queue even when no window is open yet, and drops those events.
    while (SDL_PollEvent(&event))
        if (_events) _events->Take(event);
}

void Window::Present() { SDL_GL_SwapWindow(_window); }

// A clock of our own drifts against the display, which then shows a frame twice now and then. 0: the rate of the
// display is unknown, or no multiple of ours.
static int RefreshesPerFrame(SDL_Window* window, int frameRate) {
    SDL_DisplayMode mode;
    if (SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) != 0) return 0;
    // At 60 frames, a display of 120 gives 2, and 59 gives 1. 144 also divides to 2 but leaves 24
    // over, so the answer is 0. An unknown rate, which SDL reports as 0, gives 0 too.
    const int refreshes = (mode.refresh_rate + 1) / frameRate;  // 59 stands for 59.94
    return mode.refresh_rate - refreshes * frameRate <= 1 ? refreshes : 0;
}

void Window::Run(FrameLoop& loop) {
    using Time = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    auto last = Time::now();
    auto next = last;
    int refreshes = 0;
    while (!_app.Quits()) {
        Poll();
        if (_app.Paused()) {
            // Without a place to put it, the event stays in the queue for the next Poll. The limit
            // on the wait lets the loop look at Quits and Paused again even if no event comes.
            SDL_WaitEventTimeout(nullptr, PausedPollMs);
            // Otherwise the first frame after a pause would be told that the whole pause had
            // passed.
            last = next = Time::now();
            continue;
        }
        const auto now = Time::now();
        loop.Frame(Seconds(now - last).count());
        last = now;
        // Asked in every frame, as the window may move to another display or the rate may change,
        // but the interval is set only when the answer differs. The first value, 0, matches what
        // Open has set.
        if (const int wanted = RefreshesPerFrame(_window, _app.FrameRate);
            std::exchange(refreshes, wanted) != wanted)
            SDL_GL_SetSwapInterval(wanted);
        if (std::exchange(_app.HasNewPicture, false)) Present();
        // When the display keeps the pace, the clock is only a limit, for a driver that doesn't wait.
        const Seconds length((SDL_GL_GetSwapInterval() > 0 ? 0.9 : 1.0) / _app.FrameRate);
        // A late frame's delay is dropped, not made up for. At 60 frames the step is about 16.7
        // ms, so after a frame of 50 ms the next one starts at once and a full step is counted
        // from there.
        next = std::max(next + std::chrono::duration_cast<Time::duration>(length), Time::now());
        std::this_thread::sleep_until(next);
    }
}
