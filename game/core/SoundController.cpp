#include "game/core/SoundController.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"

namespace {

// Effects stay in memory once they were heard, so that they never come late again. What is longer is music.
constexpr double LongestEffect = 10;

}  // namespace

SoundController::SoundController(Assets& assets, LocalSettingsController& settings, App& app)
    : _assets(assets),
      _settings(settings),
      _bgmVolumn(settings.GetValue(eLocalSettingType::BgmVolumn, 0.5f)),
      _sfxVolumn(settings.GetValue(eLocalSettingType::SfxVolumn, 0.5f)),
      _mixer([this](std::string address, Scope& scope) { return LoadAsync(std::move(address), scope); }) {
    _mixer.SetLevel(eSoundGroup::Bgm, _bgmVolumn);
    SetSfxLevel();
    app.WhenPaused.Subscribe([this] { _mixer.Pause(); }, _life);
    app.WhenResumed.Subscribe([this](double) { _mixer.Resume(); }, _life);
}

void SoundController::SetupBgmVolumn(float volume) {
    _bgmVolumn = volume;
    _mixer.SetLevel(eSoundGroup::Bgm, volume);
    _settings.Save(eLocalSettingType::BgmVolumn, volume);
}

void SoundController::SetupSfxVolumn(float volume) {
    _sfxVolumn = volume;
    SetSfxLevel();
    _settings.Save(eLocalSettingType::SfxVolumn, volume);
}

void SoundController::SetSfxLevel() {
    for (const auto group : {eSoundGroup::Sfx, eSoundGroup::Sfx2}) _mixer.SetLevel(group, _sfxVolumn);
}

void SoundController::PlayBgm(const std::string& address, MusicTransition how, float seconds, float pitch) {
    if (!address.empty()) _mixer.PlayMusic(address, how, seconds, pitch);
}

void SoundController::PlaySfx(const std::string& address, float pitch, eSoundGroup group) {
    if (!address.empty()) _mixer.PlayEffect(address, pitch, group);
}

Task<std::shared_ptr<const SoundClip>> SoundController::LoadAsync(std::string address, Scope& scope) {
    auto clip = co_await _assets.LoadAsync<const SoundClip>(address, scope);
    if (clip && clip->Seconds() <= LongestEffect) _effects[address] = clip;
    co_return clip;
}

void SFX::Play(const std::string& address) { Service<SoundController>().PlaySfx(address); }
