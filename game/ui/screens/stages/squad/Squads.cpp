/*
 * Keeps slots, bench and total power of the two squad screens in step with the decks being edited.
 * Edit comes first in an opening: it copies the account's decks and hooks up taps, buttons, drops
 * and the edit mode. Handlers that change a deck or a setting build the rows anew rather than
 * patch them. When the opening has DummyInfo, the slots come from it, the bench is empty, and
 * swapping slots or turning to another deck is refused. SaveAsync sends only the decks that differ
 * from the account's.
 */
#include "game/ui/screens/stages/squad/Squads.h"


#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpModel.h"

void SortBench(std::vector<SquadRow>& bench, std::optional<eSortType> order) {
    // false sorts before true, so !IsFavorite puts the favourites in front whatever the key says.
    // Without an order every key is 0, and the stable sort keeps the given sequence within both
    // groups.
    const auto keyOf = [order](const SquadRow& row) {
        return order ? OrderKeyOf(BenchOrders[int(*order)], row.Info.get(), row.BattlePoint) : 0;
    };
    StableSort(bench, [&keyOf](const SquadRow& row) { return std::pair(!row.IsFavorite, keyOf(row)); });
}

void Squads::Edit(SquadShowing& it, int32_t key) {
    // Edits that an earlier opening didn't save are dropped here, as the copies are taken from the
    // account again.
    it.Decks = DeckEditor(DeckEditor::DecksOf(_player.Data), key);

    const auto press = [this, &it](const SquadRow& row, std::string_view button) { Press(it, row, button); };
    it.DeckCellInfos.WhenPressed = it.ActorCellInfos.WhenPressed = press;
    it.ActorCellInfos.WhenTapped = [this, &it](const SquadRow& row) {
        // A bench hero isn't in the shown deck, so with an existing deck Add fails only for want
        // of an empty slot.
        if (it.Decks.Add(row.Info->Data->Group))
            Refresh(it);
        else
            _boxes.Tell("UI_Deck_Full", "UI_Deck_Full_Explain");
    };
    it.SwapSlotCell.Subscribe(
        [this, &it](size_t slot, size_t other) {
            if (!it.DummyInfo && it.Decks.Swap(slot, other)) Refresh(it);
        },
        it.Life);
    it.IsEditMode.Subscribe([this, &it](bool) { Refresh(it); }, it.Life);
}

void Squads::ShowDeck(SquadShowing& it, int32_t key) {
    if (!it.DummyInfo && it.Decks.Show(key)) Refresh(it);
}

void Squads::Refresh(SquadShowing& it, eRows how) {
    it.CurrentDeckIndex = it.Decks.Key();
    it.DeckCellInfos.Set(SlotsOf(it), how);
    it.ActorCellInfos.Set(BenchOf(it), how);
    // The total is summed from the rows just set, so it covers lent heroes too: 1200, an empty
    // slot with 0 and 900 give 2100.
    int32_t power = 0;
    for (const SquadRow& slot : it.DeckCellInfos) power += slot.BattlePoint;
    it.BattlePoint = power;
}

SquadRow Squads::RowOf(std::shared_ptr<CharacterInfo> hero) const {
    SquadRow row{hero};
    if (!hero) return row;
    // Compares the record itself, not the group: a lent hero counts as lent even when the player
    // owns one of the same group.
    row.IsDummy = hero != _player.Heroes->GetCharacterInfoByGroup(hero->Data->Group);
    // A lent hero's power is taken from a hero created for the purpose. Costumes, start skill and
    // favourite keep their defaults, so nothing of the player's own shows on it.
    if (row.IsDummy) {
        row.BattlePoint = _lobby.CreateHeroExternal(hero)->GetBattlePoint();
        return row;
    }
    row.BattlePoint = _lobby.GetBattlePoint(*hero);
    for (const uint32_t worn : {hero->Cos1, hero->Cos2})
        if (const auto costume = _player.Items->GetCostumeInfo(worn)) row.CostumeDatas.push_back(costume->Data);
    row.StartSkillData =
        Service<SkillTable>().OfLevel(hero->StartSkill, _player.Heroes->GetSkillLevel(hero->StartSkill));
    row.IsFavorite = _settings.GetValue({eLocalSettingType::ActorFavorite, hero->Data->Group}, false);
    return row;
}

std::vector<SquadRow> Squads::SlotsOf(const SquadShowing& it) const {
    std::vector<SquadRow> slots;
    for (const int32_t group : it.Decks.Shown()) {
        // The size before the push is the position of this slot, starting at 0. With DummyInfo
        // only that position counts, and the group from the deck is ignored.
        const auto slot = int32_t(slots.size());
        slots.push_back(RowOf(it.DummyInfo ? it.DummyInfo->GetCharacterInfo(slot)
                                           : _player.Heroes->GetCharacterInfoByGroup(group)));
        slots.back().IsRemovable = it.IsEditMode;
    }
    return slots;
}

std::vector<SquadRow> Squads::BenchOf(const SquadShowing& it) const {
    std::vector<SquadRow> bench;
    if (it.DummyInfo) return bench;
    for (const int32_t group : _player.Heroes->GetHaveCharacterGroups())
        if (!it.Decks.Holds(group)) bench.push_back(RowOf(_player.Heroes->GetCharacterInfoByGroup(group)));
    SortBench(bench, it.SortType);
    return bench;
}

// With a copy of the row, which a refresh replaces.
void Squads::Press(SquadShowing& it, SquadRow row, std::string_view button) {
    if (!row.Info) return;
    const int32_t group = row.Info->Data->Group;
    if (button == "Remove") {
        if (it.Decks.Remove(group)) Refresh(it);
    } else if (button == "Favorite") {
        // The row still holds the state from before the press, so its opposite is saved. Only the
        // bench is built again, to move the hero to or from the front; slots and power don't
        // depend on it.
        _settings.Save({eLocalSettingType::ActorFavorite, group}, !row.IsFavorite);
        it.ActorCellInfos = BenchOf(it);
    } else if (button == "Info") {
        it.Life.Start(ShowHeroAsync(it, group));
    } else if (button == "StartSkill" && row.StartSkillData) {
        ShowStartSkill(row);
    }
}

// The hero's screen turns its pages in the order of slots and bench.
Task<> Squads::ShowHeroAsync(SquadShowing& it, int32_t group) {
    std::vector<int32_t> order;
    for (Rows<SquadRow>* rows : {&it.DeckCellInfos, &it.ActorCellInfos})
        for (const SquadRow& row : *rows)
            if (row.Info) order.push_back(row.Info->Data->Group);
    _player.Heroes->SetCharacterCircularList(order);
    co_await _ui.OpenAsync<UICharacterInfoModel>(it.Life, group);
    // The hero may come back stronger or dressed differently, so rows and power are worked out
    // again once the hero's screen is done.
    Refresh(it, eRows::Refreshed);
}

void Squads::ShowStartSkill(const SquadRow& row) {
    _ui.Open<UICharacterSkillLevelUpModel>(SkillToShow{.ActorGroup = row.Info->Data->Group,
                                                       .SkillGroup = row.StartSkillData->Group,
                                                       .Header = TextTable::Get("UI_SkillType_BaseSkill_Content"),
                                                       .DummyLevel = row.StartSkillData->Level});
}

Task<bool> Squads::SaveAsync(SquadShowing& it) {
    // Compared with the account as it is now, not as it was at Edit. Without a difference this
    // succeeds with no request, so callers may save on every way out.
    auto changes = it.Decks.ChangesFrom(DeckEditor::DecksOf(_player.Data));
    if (changes.empty()) co_return true;
    if (!co_await RequestAsync(it, _server, CS_DeckSetMulti{.Decks = std::move(changes)}, {.IsInFlow = true}))
        co_return false;
    // Reached only when a changed deck was accepted, so neither a failed save nor an unchanged
    // deck counts for the achievement.
    _player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeChangeDeckInfo);
    co_return true;
}
