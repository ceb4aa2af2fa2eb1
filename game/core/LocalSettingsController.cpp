#include "game/core/LocalSettingsController.h"

#include "engine/base/Text.h"

namespace {

constexpr int KeyVersion = 1;

// The filters and orders of heroes and cards. All else is the same for all accounts of a device.
bool IsOfAccount(eLocalSettingType type) {
    return type >= eLocalSettingType::CharacterFilterProperty && type < eLocalSettingType::LastEventVaviTalk;
}

}  // namespace

std::string LocalSettingsController::GetKey(LocalSetting setting) const {
    if (setting.Type == eLocalSettingType::LoginHandle) return "LoginHandle";
    std::string key = EnumName(setting.Type) + "_" + std::to_string(KeyVersion);
    if (setting.IsMember) return key + "_" + std::to_string(setting.Member);
    return IsOfAccount(setting.Type) ? _store.Get("LoginHandle", std::string()) + key : key;
}

int64_t LocalSettingsController::Long(const std::string& key, int64_t otherwise) const {
    return ParseNumber<int64_t>(_store.Get(key, std::string())).value_or(otherwise);
}
