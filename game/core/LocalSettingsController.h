#pragma once

#include <concepts>
#include <string>
#include <type_traits>

#include "engine/base/Reactive.h"
#include "engine/base/fields/Enum.h"
#include "engine/platform/SettingsStore.h"

// What the game keeps on the device. The names are part of the stored keys, misspellings included; behind each
// stands the kind of its value. Dates are texts "yyyyMMdd" of the server's day. Those of the device's own missions
// stand in the order of eAchievementMissionType, with a place for each phase of the olympiad.
// clang-format off
ENUM(eLocalSettingType, int32_t, None, LoginHandle, BgmVolumn, SfxVolumn, Language, StageLevelControl, LastOpenStage,
    LastPlayStoryStage, LobbyActorGroup, StageAbilityTestCheckSeason, OlympiadOpen, ActorPortrait,
    FormationSortOption, InventorySortOptionWeapon, InventorySortOptionCard, InventorySortOptionGem,
    InventorySortOptionCostume, Talk, BattleAutoStory, BattleAutoFarming, BattleAutoCoordiHouse, ClientTutorial,
    BattleFailGuideDoNotShowTime, Farming1Level, Farming2Level, Farming3Level, ActorFavorite, AcceptTerm, AcceptPush,
    AcceptPushNight, ShowBattleDamage, SetHeroBattleEffectAlpha, CharacterStoryGroup, FirstPurchaseVisit, Notice,
    StoryStagePassVisit, AcademyRankPassVisit, FrameRate, CharacterFilterProperty, CharacterFilterAttackType,
    CharacterFilterGet, CharacterFilterClass, CharacterSortOption, RandomCardSelectFilterCardType,
    RandomCardSelectFilterGet, RandomCardSelectFilterFullGrade, LastEventVaviTalk, Client_OnTimeOpenStageRankingView,
    Client_OnTimeClearAllAbilityTest, Client_OnTimeChangeDeckInfo, Client_OnTimeChangeProfile, Client_OnTimeAnyEquip,
    Client_OnTimeChangeLobbyCharacter, Client_OnTimeClearLastAchievementDaily, Client_OnTimeClearOlympiadPhase1,
    Client_OnTimeClearOlympiadPhase2, Client_OnTimeClearOlympiadPhase3, Client_OnTimeClearOlympiadPhase4,
    Client_OnTimeOpenNoticeView)
// clang-format on

// One saved setting: a type, and for families (a talk, a hero, a pass ...) the number of the member.
struct LocalSetting {
    LocalSetting(eLocalSettingType type) : Type(type) {}  // NOLINT: a type is a setting
    LocalSetting(eLocalSettingType type, int member) : Type(type), Member(member), IsMember(true) {}
    eLocalSettingType Type;
    int Member = 0;
    bool IsMember = false;
};

// What a setting can be. Not a double, which the store would keep as something that no reader asks for.
template <class T>
concept SettingValue =
    std::is_enum_v<T> || std::same_as<T, bool> || std::same_as<T, int32_t> || std::same_as<T, uint32_t> ||
    std::same_as<T, int64_t> || std::same_as<T, float> || std::same_as<T, std::string>;

// Reads and writes them:
//
//     settings.Save(eLocalSettingType::FrameRate, 30);
//     settings.GetValue({eLocalSettingType::Talk, group}, false);
class LocalSettingsController {
public:
    explicit LocalSettingsController(SettingsStore& store) : _store(store) {}

    std::string GetKey(LocalSetting setting) const;
    bool HasKey(LocalSetting setting) const { return _store.Has(GetKey(setting)); }

    template <SettingValue T>
    T GetValue(LocalSetting setting, T otherwise) const {
        const std::string key = GetKey(setting);
        if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, float> || std::is_same_v<T, int32_t>)
            return _store.Get(key, otherwise);
        else if constexpr (std::is_same_v<T, bool>)
            return _store.Has(key) ? _store.Get(key, int32_t(otherwise)) > 0 : otherwise;
        else if constexpr (std::is_enum_v<T>)
            return T(_store.Get(key, int32_t(otherwise)));
        else
            return T(Long(key, int64_t(otherwise)));
    }
    template <SettingValue T>
    void Save(LocalSetting setting, T value) {
        _revision++;
        const std::string key = GetKey(setting);
        if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, float>)
            _store.Set(key, value);
        else if constexpr (std::is_enum_v<T> || std::is_same_v<T, bool> || std::is_same_v<T, int32_t>)
            _store.Set(key, int32_t(value));
        else
            _store.Set(key, std::to_string(value));  // beyond what the store's numbers hold
    }

    void Delete(LocalSetting setting) {
        _revision++;
        _store.Delete(GetKey(setting));
    }
    // Of whoever played here, the consents included.
    void DeleteAll() {
        _revision++;
        _store.DeleteAll();
        WhenDeletedAll.Execute();
    }
    ReactiveCommand<> WhenDeletedAll;

    // A higher one after every change, for who keeps answers.
    uint64_t Revision() const { return _revision; }

private:
    int64_t Long(const std::string& key, int64_t otherwise) const;
    SettingsStore& _store;
    uint64_t _revision = 0;
};
