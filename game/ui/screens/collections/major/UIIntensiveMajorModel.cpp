/*
 * Runs the main screen of the intensive major, which has two pages: the list of weapons, and the
 * slots of one weapon. The weapon in MajorCell decides which page is open, and ShowPage alone sets
 * it, so taps, the back button, escape and ShowAccount all go through there. Claiming and
 * researching send a request and show what the reply brought; they don't touch the rows, which
 * ShowAccount rebuilds from the account.
 */
#include "game/ui/screens/collections/major/UIIntensiveMajorModel.h"

#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProgress.h"
#include "game/services/PushMessageService.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorEnchantResultModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorSelectTeacherModel.h"

// The first visit starts the study.
Task<> UIIntensiveMajorModel::WhenOpenView(Showing& it) {
    if (const IntensiveMajorInfo& study = _player.Data.IntensiveMajor;
        study.Teacher == 0 && study.StartTime == 0) {
        // Stays false while the server is asked. If the start fails, the screen closes and it is
        // never set back to true.
        it.IsCompleteLoading = false;
        if (!co_await RequestAsync(it, _server, CS_IntensiveMajorStart())) co_return it.Close();
        _push.BuildLocalNotificationIntensiveMajor();
        it.IsCompleteLoading = true;
    }
    it.MainSlotCellInfos.WhenTapped = [this, &it](const MainSlotCellInfo& cell) {
        // The locked cell at the end of the list carries no weapon, so a tap on it does nothing.
        if (cell.WeaponType != eWeaponType::None) ShowPage(it, cell.WeaponType);
    };
    EachFrame(Phase::Update, [this, &it] { it.Time = StudyTimeOf(_player); }, it.Life);
}

void UIIntensiveMajorModel::ShowAccount(Showing& it) {
    it.Teacher = Service<TeacherTable>().Find(_player.Data.IntensiveMajor.Teacher);
    it.Time = StudyTimeOf(_player);
    // Keeps the player on the open page: Weapon gives None on the main page and the weapon
    // otherwise. Refreshed sets this apart from turning to a page, which uses New.
    ShowPage(it, it.Weapon(), eRows::Refreshed);
}

void UIIntensiveMajorModel::ShowPage(Showing& it, eWeaponType weapon, eRows how) {
    if (weapon == eWeaponType::None) {
        // A default cell has the weapon None, which is the mark of the main page. The slot rows of
        // the last weapon stay as they were.
        it.MajorCell = MajorCellInfo();
        it.MainSlotCellInfos.Set(MainCells(), how);
        return;
    }
    const int32_t material = PlayerProgress::GetIntensiveMajorEnchantMaterialItemIndex(weapon);
    it.MajorCell = MajorCellInfo{weapon, _player.Data.IntensiveMajor.GetWeaponTotalLevel(weapon),
                                 Service<ItemTable>().Find(material), _player.Items->GetItemCount(material),
                                 _player.Progress->IsIntensiveMajorMaxLevel(weapon)};
    it.MajorSlotCellInfos.Set(SlotsOf(weapon), how);
}

std::vector<UIIntensiveMajorModel::MainSlotCellInfo> UIIntensiveMajorModel::MainCells() const {
    std::vector<MainSlotCellInfo> cells;
    for (const eWeaponType weapon : IntensiveMajorInfo::Weapons)
        cells.push_back({weapon, _player.Data.IntensiveMajor.GetWeaponTotalLevel(weapon),
                         _player.Progress->IsIntensiveMajorMaxLevel(weapon),
                         _marks.IsRedDotIntensiveMajorEnchant(weapon)});
    // The locked cell, known by its weapon None.
    cells.emplace_back();
    return cells;
}

std::vector<UIIntensiveMajorModel::MajorSlotCellInfo> UIIntensiveMajorModel::SlotsOf(eWeaponType weapon) const {
    std::vector<MajorSlotCellInfo> slots;
    for (const IntensiveMajorData* slot : PlayerProgress::GetIntensiveMajorDatas(weapon)) {
        const int32_t level = _player.Data.IntensiveMajor.GetLevel(weapon, slot->SaveIndex);
        slots.push_back({weapon, Format("Lv.{0}/{1}", level, slot->MaxLevel), ExplainSlot(*slot, level)});
    }
    // Fills the list up with locked cells whose weapon stays None. If SlotCount were 5, a weapon
    // with 3 slots would get 2 of them.
    slots.resize(IntensiveMajorInfo::SlotCount,
                 {.TextLevel = "Lv.0/100", .TextExplain = TextTable::Get("UI_EquipView_Card_Option_Lock")});
    return slots;
}

Task<> UIIntensiveMajorModel::On(Showing& it, eEventType event) {
    switch (event) {
    case eEventType::None: break;
    case eEventType::Button_BackToMain: ShowPage(it, eWeaponType::None); break;
    case eEventType::Button_GetReward: co_await OnClickGetReward(it); break;
    case eEventType::Button_Enchant: co_await EnchantAsync(it); break;
    case eEventType::Button_SelectTeacher: _ui.Open<UIIntensiveMajorSelectTeacherModel>(); break;
    }
}

bool UIIntensiveMajorModel::OnEscape(Showing& it) {
    // False means that escape wasn't used up here. On a weapon's page it leads back to the main
    // page instead, and the screen stays open.
    if (it.Weapon() == eWeaponType::None) return false;
    ShowPage(it, eWeaponType::None);
    return true;
}

Task<> UIIntensiveMajorModel::OnClickGetReward(Showing& it) {
    // Works out the time anew instead of trusting the last value shown. When it is too early, the
    // player gets a message and no request is sent.
    if (!StudyTimeOf(_player).IsCanGetReward)
        co_return _boxes.Tell("UI_Major_Research_Title", "UI_Major_Research_Content");
    const auto reply = co_await RequestAsync(it, _server, CS_IntensiveMajorGetReward());
    if (!reply) co_return;
    // Renewed as soon as the claim has succeeded, before the wait for the rewards popup.
    _push.BuildLocalNotificationIntensiveMajor();
    co_await ShowRewardsAsync(_ui, Merge(_player.Items->ToRewardInfos(reply->RewardInfos)), it.Life);
}

Task<> UIIntensiveMajorModel::EnchantAsync(Showing& it) {
    const auto reply = co_await RequestAsync(it, _server, CS_IntensiveMajorEnchant{.Weapon = it.Weapon()});
    if (!reply) co_return;
    // The weapon is taken from the reply and not from the page, since the player may have turned
    // to another page during the wait.
    _ui.Open<UIIntensiveMajorEnchantResultModel>(eWeaponType(reply->Weapon), reply->Try, reply->Success);
}
