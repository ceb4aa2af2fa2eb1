/*
 * Keeps the volumes of music and effects the same in fields, mixer and settings, and thins out
 * effects that many ask for at once. Reading goes from the settings to the mixer; a setup call
 * changes the field, then the mixer, then the settings.
 */
#include "game/core/SoundController.h"

#include "engine/base/Services.h"

namespace {

constexpr double CrowdPause = 0.07;  // seconds
constexpr int MostInCrowd = 3;

}  // namespace

SoundController::SoundController(Mixer& mixer, LocalSettingsController& settings)
    : _mixer(mixer),
      _settings(settings) {
    ReadSettings();
}

void SoundController::ReadSettings() {
    _bgmVolumn = _settings.GetValue(eLocalSettingType::BgmVolumn, 0.5f);
    _sfxVolumn = _settings.GetValue(eLocalSettingType::SfxVolumn, 0.5f);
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
    // Crowd sounds play in Sfx2, so a level set for Sfx alone would leave them at the old volume.
    for (const auto group : {eSoundGroup::Sfx, eSoundGroup::Sfx2}) _mixer.SetLevel(group, _sfxVolumn);
}

void SoundController::PlayBgm(const std::string& address, MusicTransition how, float seconds, float pitch) {
    if (!address.empty()) _mixer.PlayMusic(address, how, seconds, pitch);
}

void SoundController::PlaySfxInCrowd(const std::string& address, float pitch) {
    const double now = FrameLoop::Current().Now(Clock::Real);
    double& next = _nextInCrowd[address];
    // A refused call leaves next as it is, so constant calls can't put the sound off forever:
    // after a start at 1.00 those before 1.07 are dropped.
    if (now < next || GetPlayingSfxCount(address) >= MostInCrowd) return;
    next = now + CrowdPause;
    _mixer.PlayEffect(address, pitch, eSoundGroup::Sfx2);
}

void SFX::Play(const std::string& address) { Service<SoundController>().PlaySfx(address); }
