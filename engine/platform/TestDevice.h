#pragma once

#include <atomic>

#include "engine/platform/Device.h"

// One that hands on nothing, and whose clock a test sets.
struct TestDevice : Device {
    TestDevice() = default;
    explicit TestDevice(const std::filesystem::path& folder) : Device(*Make(folder)) {}

    double Seconds() const override { return Now; }
    void SetClipboard(const std::string&) override {}
    void OpenLink(const std::string&) override {}
    void ShowToast(const std::string&, eToast) override {}

    std::atomic<double> Now = 1000;
};
