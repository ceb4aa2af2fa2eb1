#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "game/app/Families.h"
#include "game/app/gallery/SampleAccount.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/SamplePopups.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

struct Sight {
    eSystemLanguage Language;
    int Width, Height;
    friend void PrintTo(const Sight& it, std::ostream* out) {
        *out << EnumName(it.Language) << it.Width << "x" << it.Height;
    }
};

// Those of one family, or the popups that all share. `--gtest_filter=*Gacha*` opens only the gacha's.
struct Shelf {
    std::string Name;
    std::vector<ScreenSample> (*Samples)(UIController&);
    friend void PrintTo(const Shelf& it, std::ostream* out) { *out << it.Name; }
};
std::vector<Shelf> Shelves() {
    std::vector<Shelf> shelves{{"Popups", SamplePopups}};
    for (const NamedFamily& family : AllFamilies())
        if (family.Samples) shelves.push_back({family.Name, family.Samples});
    return shelves;
}

using Samples = testing::TestWithParam<std::tuple<Shelf, Sight>>;
std::string NameOfCase(const testing::TestParamInfo<Samples::ParamType>& info) {
    return std::get<Shelf>(info.param).Name + testing::PrintToString(std::get<Sight>(info.param));
}

// The nearest component above that hears events is the one that has to know them.
const Component* HearerOf(const SceneObject& button) {
    const Component* hearer = nullptr;
    for (const SceneObject* at = &button; at && !hearer; at = at->Parent())
        at->EachComponent([&hearer](const Component& it) {
            if (!hearer && it.FindOperation("OnClickEvent")) hearer = &it;
        });
    return hearer;
}

void ExpectEventsKnown(const UIView& view) {
    for (const Button* button : view.Object().GetAllBelow<Button>())
        for (const Binding& click : button->OnClick) {
            if (click.Call != "OnClickEvent" || click.Target || HearerOf(button->Object()) != &view) continue;
            EXPECT_TRUE(view.Knows(click.With)) << button->Object().Path() << ": nobody knows " << click.With;
        }
}

}  // namespace

TEST_P(Samples, OpenAreReadableAndHaveNoDeadButton) {
    const auto [language, width, height] = std::get<Sight>(GetParam());
    TestGame game({width, height});
    game.Speak(language);
    LogInSampleAccount();
    Service<Assets>().KeepFor(game.Life);  // the next sample needs most of it again
    const int sink = AddLogSink([](const std::string& message, const std::string&, LogKind kind) {
        EXPECT_EQ(kind, LogKind::Log) << message;
    });
    const Guard heard([sink] { RemoveLogSink(sink); });

    for (const ScreenSample& sample : std::get<Shelf>(GetParam()).Samples(game.Ui())) {
        SCOPED_TRACE(Format("{0}: {1}", sample.Group, sample.Name));
        sample.Open();
        ASSERT_FALSE(game.Ui().AllEvents().empty());
        const auto opened = game.Ui().AllEvents();
        for (const auto& below : opened | std::views::take(opened.size() - 1)) game.Seen(*below);
        ASSERT_TRUE(game.WaitUntil([&opened] { return bool(opened.back()->IsCompleteLoading); }));
        const UIView& view = game.Seen(*opened.back());
        game.ExpectReadable(view);
        ExpectEventsKnown(view);
        game.Picture(Format("{0}-{1}-{2}", sample.Group, sample.Name, EnumName(language)));
        game.Ui().CloseAll();
    }
}
// The check goes on to larger shapes by itself, but there code fits nothing anew.
INSTANTIATE_TEST_SUITE_P(InEachLanguage, Samples,
                         testing::Combine(testing::ValuesIn(Shelves()),
                                          testing::Values(Sight{eSystemLanguage::English, 720, 1280},
                                                          Sight{eSystemLanguage::Korean, 720, 1280},
                                                          Sight{eSystemLanguage::Korean, 720, 1600},
                                                          Sight{eSystemLanguage::Japanese, 720, 1280},
                                                          Sight{eSystemLanguage::Japanese, 960, 1280},
                                                          Sight{eSystemLanguage::ChineseTraditional, 720, 1280})),
                         NameOfCase);
