/*
 * Gives each test a working account without a server. The constructor fills the game's tables with
 * a few rows, the body may add or replace some through Table, and Login and Reply then hand packet
 * text to Player just as an answer would arrive. Tables come first because replies are read
 * against them. At sets the server's time, while Clock.Now stays where the test put it.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Services.h"
#include "engine/base/TestFolder.h"
#include "engine/platform/App.h"
#include "engine/platform/TestDevice.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TableExtension.h"
#include "game/data/base/BaseTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/Packets.h"
#include "game/player/PlayerDataManager.h"

// A small game for tests: tables as they are written (with | between the cells), and an account that changes by
// replies, as in the game.
class TestPlayer : public testing::Test {
protected:
    TestPlayer() {
        // Each table must be registered in Game before Table can look it up there and load rows
        // into it.
        for (const TableEntry& entry : AllTables()) entry.AddTo(Game);
        // The store is backed by a file, so it is emptied before a test can see settings that
        // another one left.
        Store.DeleteAll();
        // Rows may stop early: 1|Gold gives no Value1.
        Table("Item", R"(Index|ItemType|Value1
            1|Gold
            90|Dia
            2|Stamina
            10|Actor
            11|Card
            12|EquipLinker
            13|Gem
            14|GemDuplication
            15|GemLevelUp
            16|ActorTitle
            17|GoldExDefine
            18|InventorySize
            19|ActorPortrait|7
            20|AcademyPoint
            21|SwordMasteryMaterial
            22|Equip
            30|EventDavuduMaterial)");
        Table("Actor", R"(Index|Group|Level|Title
            101|100|1|1
            106|100|6|1
            201|200|1)");
        Table("ActorExp", R"(Index|PreExp|Exp
            1|0|0
            2|0|100
            3|100|300)");
        Table("Equip", R"(Index|EquipPart|Grade|SpecialActorGroup
            1|Weapon|Normal|100
            2|Weapon|Normal|0
            3|Helmet|Normal|0)");
        Table("Card", R"(Index|Group
            501|50
            601|60)");
        Table("Gem", "Index\n70\n71");
        Table("Stage", "Index\n4\n6\n8\n10\n11\n21");
        Table("AcademyExp", R"(Index|PreExp|Exp|GradeText
            1|0|100|E
            2|100|200|D
            3|200|300|C
            4|300|400|B)");
    }

    void Table(std::string_view name, std::string_view source) {
        // The loader gets tabs between cells. The indentation of the raw strings goes one space
        // per line at a time, hence the loop.
        std::string text = ReplaceText(std::string(source), "|", "\t");
        while (text.find("\n ") != std::string::npos) text = ReplaceText(text, "\n ", "\n");
        const auto entry = std::ranges::find(AllTables(), name, &TableEntry::Name);
        // ASSERT leaves Table at once, so entry is never used when the name is unknown.
        ASSERT_NE(entry, AllTables().end()) << name;
        const auto faults = entry->In(Game).LoadSource(name, text);
        EXPECT_TRUE(faults.empty()) << faults.front();
        BuildTableDatas();
    }

    // As if the server had answered.
    void Reply(ePacketType type, std::string_view text) {
        std::string fault;
        EXPECT_TRUE(Player.Take(type, text, Clock.Now, fault)) << fault;
    }
    void Login(std::string_view account) { Reply(ePacketType::Login, account); }
    void At(DateTime utc) {
        // Request and answer carry the same clock reading, so no travel time lies between them.
        Player.SetupRequestServerTime(Clock.Now);
        Player.SetupServerTime(double(utc.Milliseconds));
    }

    // The order matters: members are built from top to bottom, and Player needs Settings, which
    // needs Store, which needs Program and Clock. Life goes first at the end.
    Services Game;
    FrameLoop Loop;
    TestDevice Clock;
    App Program{Clock};
    SettingsStore Store{TestFolder() / "settings.json", Program};
    LocalSettingsController Settings{Store};
    PlayerDataManager Player{Clock, Settings};
    Scope Life;
};
