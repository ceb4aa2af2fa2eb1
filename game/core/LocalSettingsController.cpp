#include "game/core/LocalSettingsController.h"

#include "engine/base/Text.h"

namespace {

constexpr int KeyVersion = 1;

// These are the same for all accounts of a device.
bool IsGlobal(eLocalSettingType type) {
    using enum eLocalSettingType;
    switch (type) {
    case None:
    case ActorPortrait:
    case Talk:
    case ClientTutorial:
    case ActorFavorite:
    case Notice:
    case StoryStagePassVisit:
    case AcademyRankPassVisit: return false;
    default: break;
    }
    return type < CharacterFilterProperty || type >= LastEventVaviTalk;
}

}  // namespace

std::string LocalSettingsController::GetKey(LocalSetting setting) const {
    if (setting.Type == eLocalSettingType::LoginHandle) return "LoginHandle";
    std::string key = EnumName(setting.Type) + "_" + std::to_string(KeyVersion);
    if (setting.IsMember) return key + "_" + std::to_string(setting.Member);
    return IsGlobal(setting.Type) ? key : _store.Get("LoginHandle", std::string()) + key;
}

int64_t LocalSettingsController::Long(const std::string& key, int64_t otherwise) const {
    return ParseNumber<int64_t>(_store.Get(key, std::string())).value_or(otherwise);
}
