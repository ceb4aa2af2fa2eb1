/*
 * Runs the controller against a small package of templates that is written anew for each test,
 * with plain models and views as screens. The fixture builds assets, pool, controller and models;
 * the tests then open, close and press back, and compare sorting orders or the letters that calls
 * leave in one shared string. The last test mixes random steps with slow and failing loads and
 * checks what must hold after every step and at the end.
 */
#include "game/ui/framework/UIController.h"

#include "engine/assets/Assets.h"
#include "engine/base/Random.h"
#include "engine/base/TestFolder.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Files.h"
#include "engine/ui/TestCanvas.h"
#include "game/core/AssetPool.h"
#include "game/ui/framework/UIModel.h"
#include "game/ui/framework/UIView.h"

namespace {

// One letter for each call, in the order in which they came. It is global and outlives a test, so
// SetUp clears it.
std::string heard;

struct UITooltipView final : UIView {
    void Initialize(CallUIEvent&) override { heard += 'i'; }
};

struct UITooltipModel : ScreenModel<UITooltipModel> {
    static constexpr ScreenInfo Screen{.Id = ScreenId::UITooltip, .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Choose, Close)
    struct Showing : CallUIEvent {
        explicit Showing(int start = 0) : Answer(start) {}
        // What the opener gets back: the start value, unless Choose makes it 7.
        int Answer;
    };
    explicit UITooltipModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing&) { heard += 'o'; }
    void WhenCloseView(Showing&) { heard += 'c'; }
    // Whatever event arrives closes the screen; one other than Choose leaves Answer as it was.
    void On(Showing& it, eEventType event) {
        if (event == eEventType::Choose) it.Answer = 7;
        it.Close();
    }
};

// A screen without behaviour of its own, made only of the rules under test. A Fixed one doesn't
// dim, so the lobby never moves the dim layer.
template <ScreenId Id, eBackKey Back, eOrderFrom From = eOrderFrom::Top, eRepeat Repeat = eRepeat::Many>
struct Plain : ScreenModel<Plain<Id, Back, From, Repeat>> {
    static constexpr ScreenInfo Screen{
        .Id = Id, .From = From, .Dim = From != eOrderFrom::Fixed, .Back = Back, .Repeat = Repeat};
    using Showing = CallUIEvent;
    explicit Plain(UIController& ui) : ScreenModel<Plain>(ui) {}
};
using Lobby = Plain<ScreenId::UILobby, eBackKey::Pass, eOrderFrom::Fixed>;
using Mail = Plain<ScreenId::UIMail, eBackKey::Close, eOrderFrom::Top, eRepeat::Single>;
using Guide = Plain<ScreenId::UIGuide, eBackKey::Ignore, eOrderFrom::Guide>;
using Box = Plain<ScreenId::UIMessageBox, eBackKey::Answer, eOrderFrom::Boxes>;

struct PlainView final : UIView {
    void Initialize(CallUIEvent&) override {}
};

// Loads that take a while and sometimes fail.
Random chance(5);
// Only the random test turns this on, so that the others don't depend on chance; SetUp turns it
// off again.
bool moody = false;

Task<std::shared_ptr<const Template>> DecodeMoodily(AssetFile file, Scope& scope) {
    if (moody) co_await Frames(chance.Range(0, 20), scope);
    if (moody && chance.Range(0, 4) == 0) throw BadData("not today");
    std::vector<std::string> faults;
    co_return Template::Read(file.Address, std::string(file.Bytes.begin(), file.Bytes.end()), {}, faults);
}

struct Screens : TestCanvas {
    const std::filesystem::path Folder = TestFolder();
    // Built in this order, since pool, controller and models each take a reference to the one
    // before; TearDown goes the other way.
    std::unique_ptr<Assets> Content;
    std::unique_ptr<AssetPool> Pool;
    std::unique_ptr<UIController> Ui;
    std::vector<std::unique_ptr<UIModel>> Models;
    Scope Life;

    void SetUp() override {
        static constexpr ComponentKind kinds[] = {KindOf<UITooltipView>("UITooltipView"),
                                                  KindOf<PlainView>("PlainView")};
        // The templates name these kinds, so they are made known before one is read.
        AddComponentKinds(kinds);
        WritePackage({"UITooltipView", "UILobbyView", "UIMailView", "UIGuideView", "UIMessageBoxView"});
        moody = false;
        Content = std::make_unique<Assets>(Folder, Folder / "cache", "http://127.0.0.1:1/");
        Content->Teach<const Template>("template", &DecodeMoodily);
        Pool = std::make_unique<AssetPool>(*Content);
        Ui = std::make_unique<UIController>(*Pool, Screen.Program);
        // Making a model is what makes its screen known to the controller; nothing else here does
        // it.
        Models.push_back(std::make_unique<UITooltipModel>(*Ui));
        Models.push_back(std::make_unique<Lobby>(*Ui));
        Models.push_back(std::make_unique<Mail>(*Ui));
        Models.push_back(std::make_unique<Guide>(*Ui));
        Models.push_back(std::make_unique<Box>(*Ui));
        heard.clear();
    }
    void TearDown() override {
        // Openings must end while models, controller and pool still exist, since End uses all
        // three.
        Ui->CloseAll();
        Run();
        Models.clear();
        Ui.reset(), Pool.reset(), Content.reset();
    }

    // Writes one bundle with the texts of the templates end to end, and a catalogue that tells
    // where each begins and how long it is.
    void WritePackage(const std::vector<std::string>& views) {
        AssetCatalogue catalogue;
        auto& bundle = catalogue.Bundles.emplace_back();
        std::string bytes;
        for (const std::string& view : views) {
            const std::string text = R"({"Canvas": {}, ")" +
                                     std::string(view == "UITooltipView" ? view : "PlainView") +
                                     R"(": {"MainCanvas": "."}, "children": [{"name": "Blocker"}]})";
            // Entered before the text is added, so bytes.size() is its beginning: 0 for the first,
            // the length of the first for the second.
            bundle.Assets.push_back({view, "template", int64_t(bytes.size()), int64_t(text.size())});
            bytes += text;
        }
        bundle.Label = "Package", bundle.File = "views.bundle";
        // Both cover the whole bundle, so they wait until the last text is in.
        bundle.Hash = Sha256::Of(bytes), bundle.Size = int64_t(bytes.size());
        ReplaceFile(Folder / bundle.File, bytes);
        ReplaceFile(Folder / AssetCatalogue::FileName, ToJson(catalogue).Write());
    }
    // Fills the pool ahead, so that a later Open finds its view ready and binds it within the
    // call.
    void Warm(const std::string& address) {
        Life.Start(WarmAsync(address));
        while (!Pool->IsEnoughPool(address)) Run();
    }
    Task<> WarmAsync(std::string address) { co_await Pool->GetOrCreatePoolAsync(address, 1, Life); }
    // The number is added only once the screen has ended, so it stands behind the letters of its
    // closing.
    Task<> Ask(int start) { heard += std::to_string(co_await Ui->OpenAsync<UITooltipModel>(Life, start)); }
    void Back() {
        Screen.Program.Input.PressBack();
        Run();
    }
};

}  // namespace

TEST_F(Screens, AViewFromThePoolIsThereAtOnceAndTheCloseIsOrderly) {
    Warm("UITooltipView");
    Life.Start(Ask(3));
    // With a view in the pool everything happens inside Start: the model hears of the opening
    // first, then the view is initialized.
    EXPECT_EQ(heard, "oi");
    auto* view = Ui->GetView<UITooltipView>(ScreenId::UITooltip);
    ASSERT_TRUE(view && view->Active());
    Ui->WhenClose.Subscribe([](CallUIEvent*) { heard += 'w'; }, Life);
    // Neither a name that the model doesn't know nor, further down, a tap while busy changes
    // anything.
    view->OnClickEvent("Nonsense");
    const Guard busy = view->Showing()->Busy("Test");
    EXPECT_TRUE(view->Blocker->ActiveSelf());
    view->OnClickEvent("Choose");
    EXPECT_EQ(heard, "oi");
    // Puts an empty set of reasons in place while the guard still exists, so that taps count
    // again.
    view->Showing()->BlockReasons = Reasons();
    view->OnClickEvent("Choose");
    Run();
    // WhenClose is heard before the model's own closing, and the opener comes last, with 7 in
    // place of the 3 it started with.
    EXPECT_EQ(heard, "oiwc7");
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), std::nullopt);
}

TEST_F(Screens, OrdersAndTheDimLayerFollowTheStack) {
    Ui->Open<Lobby>();
    const auto mail = Ui->Open<Mail>();
    const auto guide = Ui->Open<Guide>();
    const auto tip = Ui->Open<UITooltipModel>();
    EXPECT_EQ(mail->SortOrder, 50);
    EXPECT_EQ(tip->SortOrder, 100);
    // The guide dims and is sorted above the tooltip, so the layer lies right beneath it.
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), guide->SortOrder - 5);
    Ui->Close(ScreenId::UIGuide);
    // Now the tooltip is the highest that dims: 100 - 5.
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), 95);
    const auto box = Ui->Open<Box>();
    // The box is sorted higher but isn't a screen, so the maximum stays with the tooltip.
    EXPECT_EQ(Ui->GetMaxSortOrder(), 100);
    EXPECT_EQ(Ui->Open<Mail>()->Closed(), true);  // a second one is refused
    {
        const Guard hidden = Ui->HideBeneath(*box);
        // The box dims too, so it has to go before the layer can be empty; the guard outlasts it
        // and keeps mail and tooltip hidden.
        Ui->Close(*box);
        EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), std::nullopt);  // hidden screens dim nothing
    }
    // The guard is gone, so the tooltip at 100 counts again.
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), 95);
    Ui->CloseAll();
    EXPECT_EQ(Ui->GetMaxSortOrder(), 0);
}

TEST_F(Screens, TheBackKeyReachesExactlyOneScreen) {
    // The back key passes over openings without a view, so all views must be there at once.
    for (const char* view : {"UILobbyView", "UIMailView", "UIGuideView", "UIMessageBoxView", "UITooltipView"})
        Warm(view);
    Ui->Open<Lobby>();
    const auto mail = Ui->Open<Mail>();
    const auto guide = Ui->Open<Guide>();
    const auto box = Ui->Open<Box>();
    Back();
    EXPECT_TRUE(box->Closed() && !mail->Closed());
    Back();
    EXPECT_FALSE(mail->Closed());  // the guide swallows it
    guide->Close();
    // Covers the lobby and the mail, which are open by now; the tooltip opened below gets a later
    // number and still hears the key.
    Guard lobbyReason = Ui->BlockEscape(UIController::eBlock::OpenBefore);
    Back();
    EXPECT_FALSE(mail->Closed());
    const auto talk = Ui->Open<UITooltipModel>();
    Back();
    EXPECT_TRUE(talk->Closed() && !mail->Closed());  // opened inside the busy flow
    lobbyReason.Drop();
    {
        const Guard busy = mail->Busy("Mail");
        Back();
        // The mail's rule is Close, so while busy it swallows the press and doesn't hand it to the
        // lobby.
        EXPECT_FALSE(mail->Closed());
    }
    Back();
    EXPECT_TRUE(mail->Closed());
    Back();
    // With the rule Pass the lobby lets the press go by, and nobody is left to take it.
    EXPECT_TRUE(Ui->IsOpen(ScreenId::UILobby));
}

// Whatever happens in whatever order: every opening ends, every opener is answered once, nothing dims without a
// screen.
TEST_F(Screens, KeepTheirPromisesThroughAHundredThousandSteps) {
    moody = true;
    int opened = 0, answered = 0;
    struct Opener {
        // A static function and not a lambda with captures: a coroutine keeps its parameters,
        // while captures die with the lambda object.
        static Task<> Wait(std::shared_ptr<CallUIEvent> it, int& answered, Scope& life) {
            co_await it->WhenEnded(life);
            answered++;
        }
    };
    const auto open = [&](std::shared_ptr<CallUIEvent> it) {
        opened++;
        Life.Start(Opener::Wait(std::move(it), answered, Life));
    };
    for (int step = 0; step < 100'000; step++) {
        switch (chance.Range(0, 12)) {
        case 0: open(Ui->Open<UITooltipModel>(step)); break;
        case 1: open(Ui->Open<Mail>()); break;
        case 2: open(Ui->Open<Box>()); break;
        case 3: open(Ui->Open(ScreenId::UIGuide)); break;
        case 4: Ui->Close(ScreenId::UITooltip); break;
        case 5: Ui->Close(ScreenId::UIGuide); break;
        case 6: Ui->Escape(); break;
        case 7:
            if (chance.Range(0, 10) == 0) Ui->CloseAll();
            break;
        case 8:
            // Bound views hang under Lasting and not in the scene that is replaced here.
            if (chance.Range(0, 50) == 0) Stage.NewScene("next");
            break;
        case 9:
            if (chance.Range(0, 50) == 0) Pool->Release("UITooltipView");
            break;
        default: Screen.Frames.Frame(0.02);
        }
        // Nothing is ever hidden in this test, so the layer must be there exactly when some
        // opening dims.
        bool dims = false;
        for (const auto& it : Ui->AllEvents()) dims |= it->Info().Dim;
        ASSERT_EQ(Ui->BlackBoardSortOrder.Value().has_value(), dims) << step;
        // Boxes and guides may be open many times, so without a limit they could pile up.
        if (Ui->AllEvents().size() > 30) Ui->CloseAll();
    }
    Ui->CloseAll();
    // Gives loads still under way and closed openings time to finish before the answers are
    // counted.
    for (int i = 0; i < 50; i++) Run();
    EXPECT_EQ(answered, opened);
    EXPECT_TRUE(Ui->AllEvents().empty());
    // A view left here would be one that never went back to the pool.
    for (const SceneObject& left : Stage.Lasting().Children()) EXPECT_EQ(left.Name(), "ObjectPool");
}
