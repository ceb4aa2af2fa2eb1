/*
 * Runs a hero's report card: a list of growth missions on one tab and the hero's pass on the
 * other. Refresh rebuilds the standing, missions, tracks and red dots from the player's data, and
 * closes the screen if the player lacks the hero. Claiming gathers all claimable missions into one
 * request, refreshes, and announces a new level if the claim brought one.
 */
#include "game/ui/screens/passes/UICharacterTotalTestModel.h"

#include "game/data/ActorTables.h"
#include "game/data/CommonTable.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/PassRequests.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/passes/LevelUpPanels.h"

namespace {

// The order here is the order of the sections in the list; the second value is the text key of the
// heading.
constexpr std::pair<eAchievementMissionType, const char*> KindsOfGrowth[] = {
    {eAchievementMissionType::CharacterLevel, "UI_TotalValuation_Level"},
    {eAchievementMissionType::CharacterEnchant, "UI_TotalValuation_Advance"},
    {eAchievementMissionType::CharacterSkillLevelUp, "UI_TotalValuation_SkillLevel"},
    {eAchievementMissionType::CharacterBattleCount, "UI_TotalValuation_Battle"},
    {eAchievementMissionType::CharacterSpecialWeaponLv, "UI_TotalValuation_Weapon"}};

}  // namespace

UICharacterTotalTestModel::UICharacterTotalTestModel(ScreenServices& services, LobbyNavigation& navigation)
    : GameScreen(services) {
    // A link tells its caller whether the screen stayed open. Without a place the group is 0, and
    // a group whose hero the player lacks closes at once, which gives false.
    navigation.OpenWith(Screen.Id, [&ui = _ui](ContentLink link) -> Task<bool> {
        co_return !ui.Open<UICharacterTotalTestModel>(link.Place.value_or(0))->Closed();
    });
}

void UICharacterTotalTestModel::WhenOpenView(Showing& it) {
    // The order must match eTab, because Refresh and the view index the tabs by it.
    it.TabCellInfos = {{"UI_Actorpass_Tab_Mission", true}, {"UI_Actorpass_Tab_Reward"}};
    it.TabCellInfos.WhenTapped = [&it](TabRow& tab) { it.TabCellInfos.Select(tab); };
    // The tapped row merely triggers the claim; all claimable missions go along with it.
    it.Missions.WhenTapped = [this, &it](PassMissionRow& row) {
        if (row.IsGetable()) it.Life.Start(ClaimMissionsAsync(it));
    };
    it.Tracks.Setup(
        it, [this, &it] { return ClaimAsync(it, _server, CS_CharacterPassGetAllReward{.Group = it.ActorGroup}); });
    Refresh(it, eRows::New);
}

void UICharacterTotalTestModel::Refresh(Showing& it, eRows what) {
    it.Hero = _player.Heroes->GetCharacterInfoByGroup(it.ActorGroup);
    // Leaves before anything below reads the hero.
    if (!it.Hero) return it.Close();
    const int32_t exp = _player.Missions->GetCharacterPassExp(*it.Hero),
                  perLevel = CommonTable::Data().ActorPassExp;
    // The remainder is the progress within the level: 250 points at 100 a level show 50. The check
    // keeps a per-level value of 0 from dividing by zero.
    it.Report = Standing{_player.Missions->GetCharacterPassLevel(*it.Hero),
                         _player.Missions->GetCharacterTotalTestGrade(*it.Hero),
                         perLevel > 0 ? exp % perLevel : exp, perLevel};
    it.Missions.Replace(MissionsOf(it.ActorGroup));
    const Pass pass = PassOf(*it.Hero);
    it.Tracks.Show(pass, what);
    // Reads the list replaced above, so the missions must come first.
    it.TabCellInfos[Tab_Mission].IsRedDot = std::ranges::any_of(it.Missions, &PassMissionRow::IsGetable);
    it.TabCellInfos[Tab_Reward].IsRedDot = pass.HasReward();
    it.TabCellInfos.Refresh();
}

std::vector<PassMissionRow> UICharacterTotalTestModel::MissionsOf(int32_t actorGroup) const {
    std::vector<PassMissionRow> rows;
    for (const auto& [kind, heading] : KindsOfGrowth) {
        // The heading goes in even when no mission of its kind follows.
        rows.push_back({{.Explain = TextTable::Get(heading)}});
        for (const AchievementData& mission : Service<AchievementTable>())
            if (mission.MissionType == kind && mission.TypeValue == actorGroup && mission.Score > 0)
                rows.push_back(PassMissionOf(mission, mission.Score, _player));
    }
    return rows;
}

Pass UICharacterTotalTestModel::PassOf(const CharacterInfo& hero) const {
    const int32_t group = hero.Data->Group;
    Pass pass{.Claims = {hero.Pass1Geted, hero.Pass2Geted},
              .Product = Service<ShopTable>().FindSelling(ItemTable::BUYACTORPASSDEFINE_INDEX, group),
              .OfferTitle = Format(TextTable::Get("UI_ActorPass_Purchase_Title"), TextTable::Get(hero.Data->Name)),
              .SuccessText = "UI_Actorpass_Reward_Purchase_Complete",
              .FigureAddress = hero.GetAddressUI()};
    const ActorPassData* row = Service<ActorPassTable>().Find(group);
    const int32_t level = _player.Missions->GetCharacterPassLevel(hero);
    // Rows count from 0 and levels from 1: at level 3, rows 0 to 2 are reached and labelled 1 to
    // 3. Without a table row there are no steps, and a shorter second track leaves its later
    // rewards null.
    for (size_t i = 0; row && i < row->Reward1Infos.size(); i++)
        pass.Rows.push_back({.Label = std::to_string(i + 1),
                             .Reward1 = &row->Reward1Infos[i],
                             .Reward2 = i < row->Reward2Infos.size() ? &row->Reward2Infos[i] : nullptr,
                             .IsReached = level > int32_t(i)});
    return pass;
}

Task<> UICharacterTotalTestModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_BuyPass) it.Tracks.Offer();
    if (event == eEventType::Button_GetAllMission) co_await ClaimMissionsAsync(it);
}

Task<> UICharacterTotalTestModel::ClaimMissionsAsync(Showing& it) {
    std::vector<int> groups;
    // Missions can share a group, so each group is sent once.
    for (const PassMissionRow& row : it.Missions)
        if (row.IsGetable() && !std::ranges::count(groups, row.Data->Group)) groups.push_back(row.Data->Group);
    // Must be read before the request, since the new account changes the report.
    const int32_t before = it.Report.Value().Level;
    if (groups.empty() || !co_await RequestAsync(it, _server, CS_AchievementGetAll{.Groups = groups})) co_return;
    // Brings the report up to date before the levels are compared.
    ShowAccount(it);
    if (const int32_t level = it.Report.Value().Level; level != before)
        _ui.Open<UICharacterPassLevelUpResultModel>(std::to_string(level));
}
