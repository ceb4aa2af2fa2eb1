#pragma once

#include <gtest/gtest.h>

#include <thread>

#include "engine/graphics/TestScreen.h"
#include "engine/platform/Worker.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Fingers.h"
#include "engine/ui/UIComponents.h"
#include "engine/world/SceneView.h"
#include "engine/world/WorldComponents.h"

// A hidden screen of half a pixel a unit, with fingers to play on it.
struct TestCanvas : testing::Test {
    explicit TestCanvas(int width = 360, int height = 640) : Screen(width, height) {
        AddWorldComponents();
        AddUIComponents();
    }

    // One object of a template, on the scene or below another.
    SceneObject& Add(std::string_view json, SceneObject* parent = nullptr) {
        std::vector<std::string> faults;
        const auto read = Template::Read("Test", json, {}, faults);
        for (const std::string& fault : faults) ADD_FAILURE() << fault;
        return read->Root().Copy(parent ? parent : &Stage.Scene());
    }
    template <class T>
    T& Get(std::string_view name) {
        return *Stage.Find(name)->Get<T>();
    }
    // Time stands still while workers load, so a slow machine plays the same test as a quick one. A test that
    // holds them back must say so.
    void Run(double seconds = 0.01) {
        for (; seconds > 1e-9; seconds -= 0.01) {
            while (WorksUnderWay() > 0 && !HoldsWorkers())
                std::this_thread::sleep_for(std::chrono::microseconds(100));
            Screen.Frames.Frame(0.01);
        }
    }
    virtual bool HoldsWorkers() const { return false; }

    // In units from the middle of the canvas.
    Vec2 Pixels(Vec2 place) const { return place * 0.5f + View.ScreenSize() / 2; }
    void Finger(ePointer what, Vec2 place, int pointer = 0) {
        Screen.Program.Input.Feed(PointerEvent{what, pointer, Pixels(place)});
        Run();
    }
    void Tap(Vec2 place) {
        Finger(ePointer::Down, place);
        Finger(ePointer::Up, place);
    }
    void Drag(Vec2 from, Vec2 to, int steps = 10) {
        Finger(ePointer::Down, from);
        for (int i = 1; i <= steps; i++) Finger(ePointer::Move, from + (to - from) * (float(i) / float(steps)));
    }
    // And what it moves has come to rest.
    void Wheel(Vec2 place, Vec2 notches) {
        Screen.Program.Input.Feed(WheelEvent{Pixels(place), notches});
        Run(0.5);
    }

    TestScreen Screen;
    ::Stage Stage;
    SceneView View{Screen.Program};
    Canvases Sheets{View};
    Fingers Hand{Screen.Program, Sheets};
};
