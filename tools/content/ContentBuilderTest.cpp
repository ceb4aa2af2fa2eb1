/*
 * Writes small content trees, builds them and checks what comes out. The fixture lays down a tree
 * that builds without faults; the first three tests alter it, run the whole build and then load
 * the result through Assets or look for the faults they expect. Two more hand tables and template
 * texts straight to CheckLinks and compare the complete list of faults, and the last one cuts a
 * font down through FindFonts. Where templates use component kinds, the test registers those
 * before it builds.
 */
#include "tools/content/ContentBuilder.h"

#include <gtest/gtest.h>
#include <hb-ot.h>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/base/TestAwait.h"
#include "engine/base/TestFolder.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/graphics/Sprite.h"
#include "engine/platform/Files.h"
#include "engine/scene/Beside.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/UIComponents.h"
#include "engine/ui/UIRect.h"
#include "engine/world/WorldComponents.h"
#include "tools/content/Source.h"
#include "tools/content/TableLinks.h"

namespace {

// It is a rectangle, 40 by 20, and the comment ahead of the svg gives its slices. The first test
// expects both in the finished sprite: Size 40, 20 and Borders 1, 2, 3, 4.
constexpr const char* Circle =
    "<!-- slice 1 2 3 4 -->\n<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"40\" height=\"20\" "
    "viewBox=\"0 0 40 20\"><rect width=\"40\" height=\"20\" fill=\"red\"/></svg>";

struct ContentBuilder : testing::Test {
    const std::filesystem::path Folder = TestFolder();
    // Life is the scope handed to each load. Members are destroyed in reverse order, so it ends
    // before Loop does.
    FrameLoop Loop;
    Scope Life;

    void SetUp() override {
        // The last line fits what the two before it leave over: art/Big, sounds and style. Without
        // such a line a file is a fault, as the second test expects for style/Colors.json.
        Write("labels.txt", "# all of it\nPackage art/UI\nPackage templates/*\nMore *\n");
        Write("art/UI/Panel.svg", Circle);
        Write("art/UI/Wall.svg",
              R"(<svg width="400" height="400" viewBox="0 0 4 4"><rect width="4" height="4"/></svg>)");
        Write("art/Big/Dot.svg", Circle);
        Write("templates/Dialogs/Box.json", R"({"name": "Box", "position": [1, 2]})");
        // Page asks for Box without its folder Dialogs and names the copy Inner. It sets no
        // position itself, so Inner's position shows whether Box's fields came along.
        Write("templates/Page.json", R"({"children": [{"use": "Box", "name": "Inner"}]})");
        Write("sounds/SFX_Click.json", R"({"Voices": [{"Notes": "C5:0.1 E5+G5", "Wave": "Bell"}]})");
        Write("style/Colors.json", R"({"Ink": "#000000"})");
    }
    void Write(const std::string& name, const std::string& text) { ReplaceFile(Folder / "in" / name, text); }
    // The output folder is the same for each call, so a second build in one test meets what the
    // first one left.
    Faults Build() { return BuildContent(Folder / "in", Folder / "out"); }

    template <class T>
    std::shared_ptr<T> Load(Assets& assets, const std::string& address) {
        return *Await(assets.LoadAsync<T>(address, Life)).Value;
    }
};

// Stands for a component that can't work without its parts. They are looked for by field name
// among the template's objects: a child 'List' fills List, while a child 'Lsit' leaves it empty
// and has to be reported.
struct StrictView final : Component {
    // Hint is marked Optional below, so Right.json passes with a List and no Hint.
    Ref<SceneObject> List, Hint;
    FIELDS(List, Optional(Hint))
    bool NeedsItsParts() const override { return true; }
};
// Needs a Rect on the same object; one on a sibling doesn't count. In Held.json 'In' has both and
// passes, 'Out' has Held alone and is reported.
struct Held final : Component, Beside<UIRect> {};

}  // namespace

TEST_F(ContentBuilder, WhatItBuildsIsWhatTheGameLoads) {
    ASSERT_EQ(Build(), Faults());
    // The sources stay as they are and only the output is damaged. A build that compared nothing
    // but sources would keep the 9 bytes, and the loads below would fail.
    for (const auto& file : FilesIn(Folder / "out", ".bundle")) std::filesystem::resize_file(file, 9);
    ASSERT_EQ(Build(), Faults()) << "what was cut short is written again";
    Assets assets(Folder / "out/package", Folder / "out/remote", "");
    TeachGraphicAssets(assets);
    TeachTemplates(assets);

    const auto atlas = Load<const Atlas>(assets, "UI");
    const SpriteRef panel = atlas->Find("Panel");
    ASSERT_TRUE(panel);
    // Size is in the units of the svg, not in pixels of the sheet: Wall is 400 wide, and its sheet
    // below measures 600, one and a half times that.
    EXPECT_EQ(panel->Size, (Vec2{40, 20}));
    EXPECT_EQ(panel->Slices, (Borders{1, 2, 3, 4}));
    const SpriteRef wall = atlas->Find("Wall");
    EXPECT_NE(wall->Sheet, panel->Sheet) << "nobody unpacks a large picture for a small one";
    EXPECT_EQ(wall->Sheet->Size(), (Vec2{600, 600}));

    const auto page = Load<const Template>(assets, "Page");
    ASSERT_TRUE(page && page->Root().Find("Inner"));
    EXPECT_EQ(page->Root().Find("Inner")->LocalPosition().Y, 2);

    // Taken as a raw file to see its first bytes: OggS opens an Ogg stream, so the notes in the
    // json have become sound.
    const auto click = Load<const AssetFile>(assets, "SFX_Click");
    EXPECT_TRUE(click && click->Text().starts_with("OggS"));

    // A changed file is picked up, and what is no more there goes.
    Write("templates/Dialogs/Box.json", R"({"name": "Box", "position": [1, 7]})");
    std::filesystem::remove(Folder / "in/style/Colors.json");
    ASSERT_EQ(Build(), Faults());
    // A new store, so that nothing the first one has loaded can answer. Page.json itself was not
    // touched: the 7 arrives only if a change in Box also renews the templates that use it.
    Assets changed(Folder / "out/package", Folder / "out/remote", "");
    TeachTemplates(changed);
    EXPECT_EQ(Load<const Template>(changed, "Page")->Root().Find("Inner")->LocalPosition().Y, 7);
    EXPECT_FALSE(changed.Has("Colors"));
}

TEST_F(ContentBuilder, NamesEveryFaultAtOnceWithItsPlace) {
    // Replaces the labels of the fixture and leaves out the line that fits everything, so
    // style/Colors.json has none. 'Alone' is the fifth line and lacks a path, hence labels.txt:5
    // below.
    Write("labels.txt", "Package templates/*\nPackage art/UI\nRemote sounds/* \nRemote art/*\nAlone\n");
    Write("art/UI/Broken.svg", "<svg>");
    Write("art/UI/Twice.svg", R"(<svg width="4" height="4" viewBox="0 0 4 4"><use href="#a"/></svg>)");
    Write("art/UI/Dashes.svg",
          R"(<svg width="4" height="4" viewBox="0 0 4 4"><circle r="1" stroke-dashoffset="1"/></svg>)");
    Write("art/UI/Flat.svg",
          R"(<svg width="4" height="4" viewBox="0 0 4 4"><linearGradient id="a" y2="1"/></svg>)");
    Write("art/Big/Bad.svg", "<!-- slice 1 2 -->\n<svg/>");
    Write("art/Long/Hall.svg",
          R"(<svg width="5000" height="4" viewBox="0 0 4 4"><rect width="4" height="4"/></svg>)");
    // Two slips in one file, and both are expected: reading goes on after the first.
    Write("sounds/SFX_Click.json", R"({"Voices": [{"Notes": "C5 H4"}, {"Wave": "Trumpet"}]})");
    Write("sounds/SFX_Endless.json", R"({"Tempo": 0, "Voices": [{"Notes": "C5"}]})");
    Write("sounds/SFX_Cave.json", R"({"Echo": 1, "Voices": [{"Notes": "C5"}]})");
    Write("templates/Loop.json", R"({"children": [{"use": "Loop"}, {"sclae": 1}]})");
    Write("templates/Page.json", "{");
    // The folder art/Big already gives an atlas named Big, as art/UI gives UI, so this template
    // asks for a name that is taken.
    Write("templates/Big.json", "{}");
    Write("art/UI/Photo.png", "");
    Write("tables/Gem.tsv", "Indx\n");
    Write("physics/layers.json", R"({"OnlyMeets": {"Hreo": []}})");
    Write("cast/Imp.figure.json", R"({"clips": {"Idle": {"lenght": 1}}})");
    Write("templates/Worn.json", R"({"children": [{"name": "Part", "layer": "None"}]})");
    // Wearer is built on the faulty Worn but adds no slip of its own. The fault belongs to Worn,
    // and the check near the end makes sure that it isn't told a second time here.
    Write("templates/Wearer.json", R"({"use": "Worn", "change": {"Part": {}}})");
    AddWorldComponents();
    AddAnimationComponents();
    Faults faults = Build();
    std::string all;
    // Cuts off the input folder and the separator after it, so the expected texts can start at
    // labels.txt or art/. This relies on each fault beginning with that folder's path.
    for (const std::string& fault : faults) all += fault.substr((Folder / "in").string().size() + 1) + "\n";
    for (const char* expected :
         {"art/UI/Broken.svg: begin with <svg", "art/Big/Bad.svg:1: write <!-- slice left",
          "sounds/SFX_Click.json: Voices[0].Notes: 'H4' is no note", "sounds/SFX_Click.json: Voices[1].Wave: ",
          "sounds/SFX_Endless.json: it may last", "sounds/SFX_Cave.json: its Echo may be 0.9 at most",
          "templates/Loop.json: it needs itself", "templates/Loop.json: children[1].sclae: ",
          "templates/Page.json: ", "labels.txt:5: write a label and a path",
          "style/Colors.json: no line of labels.txt fits", "templates/Big.json: "})
        EXPECT_NE(all.find(expected), all.npos) << expected << "\n--- in:\n" << all;
    for (const char* expected :
         {"templates/Page.json: line 1, column 2: ", "art/UI/Photo.png: nothing reads this", "tables/Gem.tsv:1: ",
          "tables/Title.tsv: the game can't start", "physics/layers.json: OnlyMeets: there is no layer 'Hreo'",
          "cast/Imp.figure.json: clips.Idle: there is no field 'lenght'",
          "templates/Worn.json: children[0].layer: ", "art/UI/Twice.svg: <use>",
          "art/UI/Dashes.svg: stroke-dashoffset", "art/Long/Hall.svg: too large for a phone",
          "art/UI/Flat.svg: a <linearGradient>"})
        EXPECT_NE(all.find(expected), all.npos) << expected << "\n--- in:\n" << all;
    EXPECT_FALSE(all.contains("Wearer")) << all;
    // This was the first build into the folder, so there is no earlier output to keep, and a build
    // with faults must not leave a new one.
    EXPECT_FALSE(std::filesystem::exists(Folder / "out/package"));
}

TEST_F(ContentBuilder, FindsTheSlipsThatWouldShowOnlyInTheRunningGame) {
    static constexpr ComponentKind kinds[] = {KindOf<StrictView>("StrictView"), KindOf<Held>("Held")};
    AddComponentKinds(kinds);
    AddAnimationComponents();
    AddUIComponents();
    Write("tables/Text.tsv", "Index\ten\nUI_Mail\tMail\n");
    Write("animation/Wave.json", R"({"Idle": {"Keys": {"Arm": [{"Time": 0, "Angle": 9}]}}})");
    Write("templates/Right.json",
          R"({"StrictView": {}, "children": [{"name": "List", "Text": {"Key": "UI_Mail"}}]})");
    Write("templates/Part.json", R"({"StrictView": {}, "children": [{"name": "Lsit"}]})");
    Write("templates/Key.json", R"({"Text": {"Key": "UI_Mial"}})");
    Write("templates/Held.json",
          R"({"children": [{"name": "In", "Rect": {}, "Held": {}}, {"name": "Out", "Held": {}}]})");
    // The clip Idle in Wave.json moves 'Arm', but the child here is 'Amr'. Neither file is wrong
    // alone; the slip shows when the two are held together.
    Write("templates/Clip.json", R"({"Animator": {"Clips": "Wave"}, "children": [{"name": "Amr"}]})");
    std::string all;
    for (const std::string& fault : Build()) all += fault + "\n";
    for (const char* expected : {"needs a part 'List'", "Held.json: Held on 'Out' needs its Rect beside it",
                                 "Key.json: there is no text with the key 'UI_Mial'",
                                 "the clip Idle sets Arm/Angle, but there is no such object"})
        EXPECT_TRUE(all.contains(expected)) << expected << "\n--- in:\n" << all;
    // The counterpart to the list above: a strict check must not report a template that is right.
    EXPECT_FALSE(all.contains("Right.json")) << all;
}

TEST_F(ContentBuilder, FollowsWhatTablesAndTemplatesName) {
    Write("tables/Skill.tsv", "Index\tName\tIconSprite\tAddress\n1\tHop\tFrog\tLeap\n2\tHp\tFrg\tLep\n");
    Write("tables/Gem.tsv", "# The second has no such skill.\nIndex\tSkillGroup\n7\t1\n8\t3\n");
    Write("tables/Talk2.tsv", "Index\tParam\n1\t{\"Ment\": \"Hop\", \"Sprite\": \"Hert\"}\n");
    Write("tables/Actor.tsv", "Index\tGroup\n10101\t10001\n");
    // What a value refers to can depend on its neighbours: ExtraValues 4 is accepted beside Kill,
    // but beside AttackSkillFire it has to be an Actor.Group. In Banner the group 10001 exists and
    // 10002 doesn't.
    const std::map<std::string, std::string> templates = {
        {"Mind.json", R"({"AILauncherV3": {"Node": {"is": "AIStartNode", "Childs": [
            {"is": "AIStateAttack", "TargetSkillIndex": 2}, {"is": "AIStateAttack", "TargetSkillIndex": 3}]}}})"},
        {"Echo.json", R"({"Launcher": {"TriggerBattleEventUnit": [
            {"BattleEvent": "Kill", "ExtraValues": [4]}, {"BattleEvent": "AttackSkillFire", "ExtraValues": [4]}]}})"},
        {"Banner.json", R"({"children": [{"Button": {"OnClick": {"call": "OnClickHero", "with": "10001"}}},
                                         {"Button": {"OnClick": {"call": "OnClickHero", "with": "10002"}}}]})"}};
    Faults faults;
    // The table says just Frog; the check puts the atlas in front and looks for
    // SkillIconAtlas/Frog.
    CheckLinks(Folder / "in/tables", templates,
               {.Texts = {"Hop"}, .Assets = {"Leap"}, .Sprites = {"SkillIconAtlas/Frog"}}, faults);
    const std::string tables = Folder / "in/tables";
    EXPECT_EQ(faults,
              (Faults{tables + "/Gem.tsv:4: SkillGroup: there is no Skill.Index '3'",
                      tables + "/Skill.tsv:3: Name: there is no text 'Hp'",
                      tables + "/Skill.tsv:3: IconSprite: there is no sprite 'SkillIconAtlas/Frg'",
                      tables + "/Skill.tsv:3: Address: there is no asset 'Lep'",
                      tables + "/Talk2.tsv:2: there is no sprite 'StoryEmojiAtlas/Hert'",
                      "Banner.json: children[1].Button.OnClick.with: there is no Actor.Group '10002'",
                      "Echo.json: Launcher.TriggerBattleEventUnit[1].ExtraValues: there is no Actor.Group '4'",
                      "Mind.json: AILauncherV3.Node.Childs[1].TargetSkillIndex: there is no Skill.Index '3'"}));
}

TEST_F(ContentBuilder, FindsRowsThatWereCopiedAndOnlyHalfChanged) {
    Write("tables/Shop.tsv",
          "Index\tShopIndex\tProductId\tEndTime\tStoreType\n1\t201\tgems_1\t20260630\tGoogle\n"
          "2\t202\tgems_1\t20260631\tGoogle\n3\t202\t\t2026-06-30\tGoogle\n4\t\t\t\tGoogle\n"
          "5\t201\tgems_1\t\tApple\n");
    // Group 1 runs 1, 2, 2, so its third row should have had level 3. Group 4 runs 0, 1 without a
    // fault, so a group may begin at 0.
    Write("tables/Skill.tsv",
          "Index\tGroup\tLevel\tLauncherType\tAddress\n1\t1\t1\tFrostSpineLauncher\tLance\n"
          "2\t1\t2\tFrostCreviceLauncher\tLance\n3\t1\t2\tFrostSpineLauncher\tLance\n4\t4\t0\n5\t4\t1\n");
    Write("tables/Item.tsv", "Index\tItemType\n2\tGold\n704\tRandomBoxOpen\n");
    // Item 704 opens a box, and the last number says which. Box 2 gives box 3 and box 3 gives box
    // 2, so both are reported; box 1 merely leads into the circle and isn't.
    Write("tables/RandomBox.tsv",
          "Index\tGroup\tBoxItemInfo\n1\t1\t2:100\n2\t1\t704:1:2\n3\t2\t704:1:3\n4\t3\t704:1:2\n");
    Faults faults;
    CheckLinks(Folder / "in/tables", {{"Lance.json", R"({"FrostSpineLauncher": {}})"}}, {.Assets = {"Lance"}},
               faults);
    const std::string tables = Folder / "in/tables";
    const std::string shop = tables + "/Shop.tsv:";
    // The order counts as well: both days come before the repeated values, and the launcher, which
    // needs the templates, comes last.
    EXPECT_EQ(faults, (Faults{shop + "3: EndTime: '20260631' is no day; write 20260630",
                              shop + "4: EndTime: '2026-06-30' is no day; write 20260630",
                              shop + "3: ProductId: " + shop + "2 has 'gems_1' already",
                              shop + "4: ShopIndex: " + shop + "3 has '202' already",
                              tables + "/Skill.tsv:4: Level: in the group 1, 3 is the next one",
                              tables + "/RandomBox.tsv:4: the box 2 comes out of itself",
                              tables + "/RandomBox.tsv:5: the box 3 comes out of itself",
                              tables + "/Skill.tsv:3: LauncherType: Lance is a FrostSpineLauncher"}));
}

// Whoever hands a font on has to hand on the note of its licence.
TEST_F(ContentBuilder, AFontThatIsCutDownKeepsItsLicence) {
    Write("fonts/fonts.json", R"({"Body": {"From": "NotoSansCJK-Bold.ttc", "Signs": ["Latin"]}})");
    Faults faults;
    // FindFonts only prepares the source; the cutting happens in Build. The machine needs the
    // named font installed, or at(0) throws because there is no source.
    const std::string font = FindFonts(Folder / "in", faults).at(0).Build(faults);
    // The blob points into font without copying it, so font has to outlive the blob and the face.
    hb_blob_t* blob =
        hb_blob_create(font.data(), unsigned(font.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    // Without a buffer the call returns the length of the entry, and 0 means that the font has
    // none.
    for (const unsigned name : {HB_OT_NAME_ID_LICENSE, HB_OT_NAME_ID_LICENSE_URL})
        EXPECT_GT(hb_ot_name_get_utf8(face, name, HB_LANGUAGE_INVALID, nullptr, nullptr), 0u) << name;
    hb_face_destroy(face);
    hb_blob_destroy(blob);
}
