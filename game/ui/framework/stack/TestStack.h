#pragma once

#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/TestFolder.h"
#include "engine/base/math/Random.h"
#include "engine/ui/TestCanvas.h"
#include "game/core/AssetPool.h"
#include "game/ui/framework/stack/TestTasks.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

// A screen that is nothing but its row.
template <ScreenId Id, eBackKey Back, eOrderFrom From = eOrderFrom::Top, eRepeat Repeat = eRepeat::Many>
struct BareModel : ScreenModel<BareModel<Id, Back, From, Repeat>> {
    static constexpr ScreenInfo Screen{
        .Id = Id, .From = From, .Dim = From != eOrderFrom::Fixed, .Back = Back, .Repeat = Repeat};
    using Showing = CallUIEvent;
    explicit BareModel(UIController& ui) : ScreenModel<BareModel>(ui) {}
};

// The stack alone, with screens of the test's own and without the season's content.
struct TestStack : TestCanvas {
    static constexpr auto BareView = R"({"Canvas": {}, "UIPlainView": {}, "children": [{"name": "Blocker"}]})";

    // How templates are loaded: some take their time and fail, or none comes at all.
    enum class eLoads { Well, Moodily, Never };
    static inline eLoads Loads = eLoads::Well;
    Random Chance{5};

    std::unique_ptr<Assets> Content;
    std::unique_ptr<AssetPool> Pool;
    std::unique_ptr<UIController> Ui;
    Scope Life;

    // Makes the models. Each has a bare view, unless its template is given by address.
    template <class... Model>
    void Install(std::map<std::string, std::string> views = {}) {
        static constexpr ComponentKind kinds[] = {KindOf<UIPlainView>("UIPlainView")};
        AddComponentKinds(kinds);
        (views.emplace(Model::Screen.Id.Name() + "View", BareView), ...);
        std::vector<TestAsset> package;
        for (const auto& [address, text] : views) package.push_back({address, "template", text});
        WriteTestPackage(_folder, package);
        Loads = eLoads::Well;
        Content = std::make_unique<Assets>(_folder, _folder / "cache", "http://127.0.0.1:1/");
        Content->Teach<const Template>("template", &DecodeAsync);
        Pool = std::make_unique<AssetPool>(*Content);
        Ui = std::make_unique<UIController>(*Pool, Screen.Program);
        (_models.push_back(std::make_unique<Model>(*Ui)), ...);
    }
    void TearDown() override {
        Loads = eLoads::Well;
        Ui->CloseAll();
        Run();
        _models.clear();
        Ui.reset();
        Pool.reset();
        Content.reset();
    }

    // From now on every view is there at once.
    void Warm() {
        for (const auto& model : _models) {
            const auto loads = Pool->GetOrCreatePoolAsync(model->ViewAddress(), 1, Life);
            while (!loads.Done()) Run();
        }
    }
    // What is on its way has been seen.
    void Arrive() { Run(0.05); }
    void Back() {
        Screen.Program.Input.PressBack();
        Run();
    }

private:
    static Task<std::shared_ptr<const Template>> DecodeAsync(AssetFile file, Scope& scope) {
        static Random chance(7);
        co_await Until([] { return Loads != eLoads::Never; }, scope);
        if (Loads == eLoads::Moodily) co_await Frames(chance.Range(0, 20), scope);
        if (Loads == eLoads::Moodily && chance.Range(0, 4) == 0) throw BadData("not today");
        std::vector<std::string> faults;
        auto read = Template::Read(file.Address, file.Text(), {}, faults);
        for (const std::string& fault : faults) ADD_FAILURE() << fault;
        co_return read;
    }

    const std::filesystem::path _folder = TestFolder();
    std::vector<std::unique_ptr<UIModel>> _models;
};
