#include "game/ui/screens/costumes/UICostumeResultModel.h"

Task<> EndWithResultAsync(CallUIEvent& it, const CostumeData* before, OwnedCostume costume, std::string titleKey) {
    UIController& ui = it.Model().UI();
    const Guard busy = it.Busy("Result");
    co_await ui.OpenAsync<UICostumeResultAnmModel>(it.Life, before);
    ui.Open<UICostumeResultModel>(std::move(costume), std::move(titleKey));
    it.Close();
}
