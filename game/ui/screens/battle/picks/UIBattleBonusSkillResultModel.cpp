/*
 * Shows the prizes of a bonus as cards that open their description, and closes by itself under
 * auto play.
 */
#include "game/ui/screens/battle/picks/UIBattleBonusSkillResultModel.h"

#include "game/core/SoundController.h"
#include "game/ui/screens/battle/PartySkills.h"

Task<> UIBattleBonusSkillResultModel::WhenOpenView(Showing& it) {
    SFX::Play(SFX::Gacha2);
    co_await Delay(DeafSeconds, Clock::Real, it.Life);
    // Set after the delay, so a tap meant for the race before opens nothing.
    it.Cards.WhenTapped = [this](SkillCard& card) { OpenSkillTooltip(_ui, *card.Choice.Data); };
    it.Cards.WhenPressed = [&it](SkillCard& card, std::string_view) { it.Cards.Tap(card); };
    if (!it.IsActiveAuto) co_return;
    // Reading a description covers the popup and starts these 2 seconds again.
    co_await QuietAsync(it, 2);
    it.Close();
}

void UIBattleBonusSkillResultView::Initialize(UIBattleBonusSkillResultModel::Showing& it) {
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", "Teacher_Ernest_01");
    ShowRows(it.Cards, *Container, it.Life);
}
