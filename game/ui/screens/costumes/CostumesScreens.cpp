/*
 * Bundles what the costume screens need to be known to the game: their component kinds, their
 * models and a list of samples. CostumesScreens hands out the three functions, and nothing is
 * registered until they are called. The samples open real screens on costumes looked up in the
 * player's account, so the account has to be loaded before one is run.
 */
#include "game/ui/screens/costumes/CostumesScreens.h"

#include "engine/base/Services.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/OnceFilled.h"
#include "game/ui/screens/costumes/UICostumeChangeOptionView.h"
#include "game/ui/screens/costumes/UICostumeGradeUpView.h"
#include "game/ui/screens/costumes/UICostumeListView.h"
#include "game/ui/screens/costumes/UICostumeMergeView.h"
#include "game/ui/screens/costumes/UICostumePreviewView.h"
#include "game/ui/screens/costumes/UICostumeResultView.h"
#include "game/ui/screens/costumes/UICostumeView.h"
#include "game/ui/screens/lobby/UILobbyModel.h"

namespace {

void AddCostumeComponents() {
    // The strings are the names the kinds are registered under. A new view or cell of this family
    // needs its row here, and a new screen also its model in AddCostumeModels.
    static constexpr ComponentKind kinds[] = {
        KindOf<UICostumeGrade>("UICostumeGrade"),
        KindOf<UICostumeType>("UICostumeType"),
        KindOf<UIMarkedCostume>("UIMarkedCostume"),
        KindOf<UICostumeSheet>("UICostumeSheet"),
        KindOf<UICostumeView>("UICostumeView"),
        KindOf<UICostumeMergeView>("UICostumeMergeView"),
        KindOf<UICostumeMergeSlotCell>("UICostumeMergeSlotCell"),
        KindOf<UICostumeGradeUpView>("UICostumeGradeUpView"),
        KindOf<UICostumeChangeOptionView>("UICostumeChangeOptionView"),
        KindOf<UICostumeResultAnmView>("UICostumeResultAnmView"),
        KindOf<UICostumeResultView>("UICostumeResultView"),
        KindOf<UICostumePreviewView>("UICostumePreviewView"),
        KindOf<UICostumeListView>("UICostumeListView"),
        KindOf<UICostumeListSlotCell>("UICostumeListSlotCell"),
    };
    AddComponentKinds(kinds);
}

// The result animation has a model here like the rest, though no sample opens it directly.
void AddCostumeModels(Services& services) {
    services.Add<UICostumeModel>();
    services.Add<UICostumeMergeModel>();
    services.Add<UICostumeGradeUpModel>();
    services.Add<UICostumeChangeOptionModel>();
    services.Add<UICostumeResultAnmModel>();
    services.Add<UICostumeResultModel>();
    services.Add<UICostumePreviewModel>();
    services.Add<UICostumeListModel>();
}

// The account of the samples has one of each row.
OwnedCostume SampleCostume(int32_t row) {
    // A linear search by table row, not by unique index. It gives null when the account has no
    // such costume; the samples pass the result on unchecked, so the rows they name must be owned.
    for (const auto& [uniqueIndex, costume] : Service<PlayerDataManager>().Items->GetAllCostumeInfos())
        if (costume->DataIndex == row) return costume;
    return nullptr;
}

void OpenSampleMergeChoice(UIController& ui, const OwnedCostume& base) {
    // The work waits in a callback because it taps a row, and the rows exist only after
    // ShowAccount has filled them.
    OnceFilled(ui.Open<UICostumeMergeModel>(base), [](UICostumeMergeModel::Showing& it) {
        // Sets the step directly, as Button_Material would, and then selects the first material
        // without confirming it. The base therefore needs at least one unworn costume of its own
        // place and grade.
        it.Step = UICostumeMergeModel::eStep::ChooseMaterial;
        it.CellInfos.Tap(it.CellInfos[0]);
    });
}

std::vector<ScreenSample> CostumeSamples(UIController& ui) {
    // Static constants, so the lambdas can use them without capturing. The numbers 22 and 53 are
    // rows of the costume table, while 10001 is the hero for whom the costume screen opens.
    static constexpr int32_t hero = 10001, rareHat = 22, epicHalo = 53;
    // clang-format off
    return {
        {"Costume", "Of a set", [&ui] { ui.Open<UICostumeModel>(hero, SampleCostume(rareHat)); }},
        {"Costume", "Epic", [&ui] { ui.Open<UICostumeModel>(hero, SampleCostume(epicHalo)); }},
        {"Costume", "Merge", [&ui] { ui.Open<UICostumeMergeModel>(SampleCostume(rareHat)); }},
        {"Costume", "Material", [&ui] { OpenSampleMergeChoice(ui, SampleCostume(rareHat)); }},
        {"Costume", "Grade", [&ui] { ui.Open<UICostumeGradeUpModel>(SampleCostume(rareHat)); }},
        {"Costume", "Option", [&ui] { ui.Open<UICostumeChangeOptionModel>(SampleCostume(epicHalo)); }},
        {"Costume", "Result", [&ui] { ui.Open<UICostumeResultModel>(SampleCostume(epicHalo), "UI_CostumeView_Result_Combine"); }},
        {"Costume", "Preview", [&ui] { ui.Open<UICostumePreviewModel>(SampleCostume(epicHalo)->Data); }},
        {"Costume", "Catalogue", [&ui] { ui.Open<UICostumeListModel>(); }},
    };
    // clang-format on
}

}  // namespace

ScreenFamily CostumesScreens() {
    return {.AddComponents = AddCostumeComponents, .AddModels = AddCostumeModels, .Samples = CostumeSamples};
}
