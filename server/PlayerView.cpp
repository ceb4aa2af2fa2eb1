/*
 * Sets up the game's own player data from a server account, with a device that does nothing.
 */
#include "server/PlayerView.h"

#include "engine/platform/Device.h"
#include "game/core/LocalSettingsController.h"

namespace {

// Stands for the player's device, of which the server knows nothing.
struct NoDevice final : Device {
    double Seconds() const override { return 0; }
    void SetClipboard(const std::string&) override {}
    void OpenLink(const std::string&) override {}
    void ShowToast(const std::string&, eToast) override {}

    SettingsStore Store;
    LocalSettingsController Settings{Store};
};
// One device serves every view. It is static because the base constructor needs it before the
// view's own members exist.
NoDevice& TheDevice() {
    static NoDevice device;
    return device;
}

}  // namespace

PlayerView::PlayerView(const Account& account, int64_t now)
    : PlayerDataManager(TheDevice(), TheDevice().Settings) {
    // A copy, so stamping the time leaves the account unchanged.
    AccountSnapshot all = account;
    all.ServerTime = now;
    Setup(all);
}
