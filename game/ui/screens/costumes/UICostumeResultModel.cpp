/*
 * Plays the change scene for an opening that is done, keeps that opening busy meanwhile, and then
 * closes it.
 */
#include "game/ui/screens/costumes/UICostumeResultModel.h"

Task<> EndWithResultAsync(CallUIEvent& it, const CostumeData* before, OwnedCostume costume, std::string titleKey) {
    UIController& ui = it.Model().UI();
    const Guard busy = it.Busy("Result");
    // The costume and the title are captured by copy, since the scene stores this function and
    // calls it later.
    const auto openResult = [&ui, costume, titleKey] { ui.Open<UICostumeResultModel>(costume, titleKey); };
    co_await ui.OpenAsync<UICostumeResultAnmModel>(it.Life, before, openResult);
    it.Close();
}
