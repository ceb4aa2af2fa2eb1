#include "game/core/SoundController.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"

SoundController::SoundController(Mixer& mixer, Assets& assets, LocalSettingsController& settings)
    : _mixer(mixer),
      _assets(assets),
      _settings(settings),
      _bgmVolumn(settings.GetValue(eLocalSettingType::BgmVolumn, 0.5f)),
      _sfxVolumn(settings.GetValue(eLocalSettingType::SfxVolumn, 0.5f)) {
    _mixer.SetLevel(eSoundGroup::Bgm, _bgmVolumn);
    SetSfxLevel();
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
    if (address.empty()) return;
    _mixer.PlayEffect(address, pitch, group);
    if (_effects.try_emplace(address).second) _life.Start(KeepAsync(address));
}

// An effect comes late once at most: the first time, when it has to be read.
Task<> SoundController::KeepAsync(std::string address) {
    auto clip = co_await _assets.LoadAsync<const SoundClip>(address, _life);
    if (clip)
        _effects[address] = std::move(clip);
    else
        _effects.erase(address);  // it may not have been downloaded yet
}

void SFX::Play(const std::string& address) { Service<SoundController>().PlaySfx(address); }
