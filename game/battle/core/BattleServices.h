#pragma once

class ActorTable;
class AssetPool;
class Assets;
class EffectTable;
class ItemTable;
class LocalSettingsController;
class PlayerDataManager;
class SkillTable;
class SkillWrapTable;
class SoundController;
class TimeController;

// All that a battle and its skills use of the game around them.
struct BattleServices {
    ActorTable& Actors;
    SkillTable& Skills;
    SkillWrapTable& SkillWraps;
    EffectTable& Effects;
    ItemTable& Items;
    TimeController& Time;
    SoundController& Sound;
    PlayerDataManager& Player;
    LocalSettingsController& Settings;
    Assets& Content;
    AssetPool& Pool;
};
