/*
 * Turns an account into plain text, so that two states can be compared as strings. DigestOf brings
 * stamina forward to the given moment, then passes one stream through the helpers in a fixed
 * order; they append lines and change nothing in the player's data. The overloads of Add handle
 * the shapes that recur, picked by the argument's type. What means the same should read the same,
 * so zero counters and items, missing attendances and expired mail are left out. A field takes
 * part in the comparison only if it is written here or belongs to a record written as JSON.
 */
#include "game/player/AccountDigest.h"

#include <sstream>

#include "engine/base/fields/Fields.h"
#include "game/player/PlayerData.h"
#include "game/player/Stamina.h"

namespace {

// Counters at 0 are the same as none.
void Add(std::ostream& text, const char* name, const std::map<int32_t, uint32_t>& counters) {
    // With {3: 0, 7: 2} under "daily" this writes the single line "daily 7 x2". The template for
    // maps further down fits such a map too, but a non-template overload wins when both match
    // equally well.
    for (const auto& [mission, count] : counters)
        if (count) text << name << " " << mission << " x" << count << "\n";
}

void Add(std::ostream& text, const char* name, const EventInfo& event) {
    text << name << " " << event.Season << ToJson(event.Param).Write() << "\n";
}

template <class Info>
void Add(std::ostream& text, const char* name, const std::shared_ptr<Info>& attendance) {
    if (!attendance) return;
    text << name << " " << attendance->DataIndex << " day " << attendance->Geted << " next "
         << attendance->GetableTime;
    // Asks the compiler whether this kind of attendance has a Geted2 at all. Kinds without it skip
    // the statement, so one template serves both.
    if constexpr (requires { attendance->Geted2; }) text << " and " << attendance->Geted2;
    text << "\n";
}

// Records that are the same on both sides, by their key.
template <class Info>
void Add(std::ostream& text, const char* name, const std::map<int32_t, Info>& infos) {
    // A std::map goes through its keys in ascending order, so equal contents give equal lines
    // however they were inserted.
    for (const auto& [index, it] : infos) text << name << " " << index << " " << ToJson(it).Write() << "\n";
}

// The records are reached through pointers without a check, so the maps must not hold null.
void AddBelongings(std::ostream& text, const PlayerData& data) {
    // An item used up to 0 reads the same as one that was never owned. Cards below are different:
    // they are written even at x0, as the level still counts.
    for (const auto& [index, it] : data.ItemInfos)
        if (it->Count) text << "item " << index << " x" << it->Count << "\n";
    for (const auto& [index, it] : data.EquipInfos)
        text << "equip " << index << " " << it->DataIndex << " lv" << it->Level << " on " << it->EquipActorGroup
             << " gems " << it->Gems[0] << " " << it->Gems[1] << " " << it->Gems[2] << " skill "
             << it->RandomSkillGroup << (it->IsLock ? " locked" : "") << "\n";
    for (const auto& [index, it] : data.GemInfos)
        text << "gem " << index << " lv" << it->Level << " in " << it->EquipUniqueIndex << "\n";
    for (const auto& [group, it] : data.CardInfos)
        text << "card " << it->DataIndex << " lv" << it->Level << " x" << it->Count << "\n";
    for (const auto& [index, it] : data.CostumeInfos)
        text << "costume " << index << " " << it->DataIndex << " " << it->Option << "\n";
    text << "titles " << ToJson(data.TitleInfos).Write() << "\nskins " << ToJson(data.SkinInfos).Write()
         << "\ncollections " << ToJson(data.CollectionInfos).Write() << "\n";
}

void AddHeroes(std::ostream& text, const PlayerData& data) {
    for (const auto& [group, it] : data.CharacterInfos) {
        text << "hero " << it->DataIndex << " exp " << it->Exp << " title " << it->Title << " skin " << it->Skin
             << " x" << it->Count << " cards " << it->Cards[0] << " " << it->Cards[1] << " " << it->Cards[2]
             << " costumes " << it->Cos1 << " " << it->Cos2 << " pass " << it->Pass1Geted << " " << it->Pass2Geted
             << " story " << it->Story << " skill " << it->StartSkill << " battles " << it->BattleCount
             << " wears";
        // Pieces follow in the order of the map. A part whose entry is 0 adds nothing, so an
        // emptied part equals one that has no entry.
        for (const auto& [part, piece] : it->EquipInfos)
            if (piece) text << " " << piece;
        text << "\n";
    }
    for (const auto& [key, it] : data.DeckInfos)
        text << "deck " << key << ": " << it->ActorGroups[0] << " " << it->ActorGroups[1] << " "
             << it->ActorGroups[2] << "\n";
    for (const auto& [group, level] : data.SkillLevels) text << "skill " << group << " lv" << level << "\n";
}

void AddProgress(std::ostream& text, const PlayerData& data) {
    // The cast makes Fixed print as a number; a byte would go into the stream as a character. The
    // grades and the weapon below are cast likewise.
    for (const auto& [index, it] : data.StageInfos)
        text << "stage " << index << " x" << it->ClearCount << " best " << it->BestScore << " fixed "
             << int(it->Fixed) << " missions " << it->Mission << "\n";
    for (const auto& [index, it] : data.ClassInfos) text << "class " << index << " lv" << it->Level << "\n";
    for (const auto& [index, it] : data.CurriculumDataInfos)
        text << "curriculum " << index << " lv" << it->Level << "\n";
    for (const auto& [series, comic] : data.ComicsInfos) text << "comic " << series << " " << comic << "\n";
    for (const auto& [group, progress] : data.Achievement.Completed)
        text << "achievement " << group << " " << progress << "\n";
    Add(text, "daily", data.Achievement.DailyMissionInfos);
    Add(text, "weekly", data.Achievement.WeeklyMissionInfos);
    Add(text, "ever", data.Achievement.AggregateMissionInfos);

    const AbilityTestInfo& test = data.AbilityTestInfo;
    text << "ability test " << test.Season << " grade " << int(test.CurrentGrade) << " after "
         << int(test.LastSeasonGrade) << (test.IsLastSeasonGeted ? " rewarded" : "") << "\n";
    for (const auto& [index, it] : test.StageInfos)
        text << "ability test " << index << " best " << it->BestScore << (it->Geted ? " rewarded" : "") << "\n";
    text << "major " << data.IntensiveMajor.StartTime << " by " << data.IntensiveMajor.Teacher << "\n";
    for (const auto& [weapon, levels] : data.IntensiveMajor.Levels)
        text << "major " << int(weapon) << " " << ToJson(levels).Write() << "\n";
    text << "tutorials " << data.Tutorial << ToJson(data.Tutorial2).Write() << "\n";
}

void AddOffers(std::ostream& text, const PlayerData& data, DateTime at) {
    Add(text, "attendance of 28", data.Attendance28);
    Add(text, "attendance of 7", data.Attendance7);
    Add(text, "attendance of 5", data.Attendance5);
    // Without a pass there is no line. IsOpen2 and IsOpen3 stand side by side: 1 and 0 read
    // "bought 10".
    if (const auto& it = data.BattlePass)
        text << "battle pass " << it->Season << " exp " << it->Exp << " bought " << it->IsOpen2 << it->IsOpen3
             << " taken " << it->Getd1 << " " << it->Getd2 << " " << it->Getd3 << "\n";
    Add(text, "story pass", data.StoryStagePassInfos);
    Add(text, "academy pass", data.AcademyPasInfos);
    Add(text, "draw", data.Gachas);
    Add(text, "purchase", data.IAPShopPurchaseInfos);
    Add(text, "treasure", data.ShopTreasureInfos);
    for (const auto& [index, it] : data.RollingOfferInfos)
        text << "rolling offer " << index << " until " << it.EndTime << " taken " << it.Geted << "\n";
    text << "point shop " << ToJson(data.PointShop).Write() << "\nfirst bonus " << data.IsGetedFirstIAPBonus
         << "\n";
    // Mail counts only while its time lies after the given moment: with at 1000, an ExpireTime of
    // 1001 is written and one of 1000 is not. Both states must therefore be taken at the same
    // moment.
    for (const auto& [index, it] : data.MailInfos)
        if (it.ExpireTime > double(at.Milliseconds))
            text << "mail " << index << " until " << it.ExpireTime << " x" << it.ItemInfos.size() << " "
                 << it.Message << "\n";
}

void AddEvents(std::ostream& text, const PlayerData& data) {
    Add(text, "Davudu", data.GameEventDavudu);
    Add(text, "Vavi", data.GameEventVavi);
    Add(text, "Zozovu", data.GameEventZozovu);
    Add(text, "seven missions", data.GameEvent7);
    Add(text, "farming bonus", data.GameEventFarmingBonus);
    Add(text, "orientation", data.BaseEventOnBoarding);
    Add(text, "roulette", data.GameEventRoullet);
    Add(text, "event skin", data.GameEventSkin);
    text << "draw board " << ToJson(data.GameEventGachaBoard).Write() << "\nmarble "
         << ToJson(data.GameEventMarble).Write() << "\n";
}

}  // namespace

std::string DigestOf(const PlayerData& data, DateTime at) {
    // Copies, since the data is const and must stay as stored. RecoverStamina works on these two,
    // so the text shows stamina and its start time as of the given moment, not as last saved.
    int32_t stamina = data.Stamina;
    int64_t staminaSince = data.StaminaRecoveryStartTime;
    RecoverStamina(stamina, staminaSince, at.Milliseconds);
    std::ostringstream text;
    // Enough digits to tell any two doubles apart. With the default of six, the times
    // 1712345678901 and 1712345999000 would both read 1.71235e+12 and a change would go unseen. It
    // has to be set before the helpers write to this stream.
    text.precision(17);
    text << "name " << data.NickName << " portrait " << data.Portrait << " born " << data.BirthDay << " guest "
         << data.Guest << " ban " << data.Ban << "\nstamina " << stamina << " since " << staminaSince << "\n";
    AddBelongings(text, data);
    AddHeroes(text, data);
    AddProgress(text, data);
    AddOffers(text, data, at);
    AddEvents(text, data);
    // Fetched apart from the account, so it stands here only once that has happened.
    Add(text, "furniture", data.DormitoryItemInfos);
    Add(text, "furniture bought", data.DormitoryShopInfos);
    for (const DormitoryItemBatchInfo& it : data.DormitoryBatchInfos)
        text << "in the dormitory " << it.GetServerData() << "\n";
    // The last line has no line break, so whoever joins a digest with more text has to add one.
    text << "dormitory since " << data.DormitoryMainInfo.StartTime;
    return text.str();
}
