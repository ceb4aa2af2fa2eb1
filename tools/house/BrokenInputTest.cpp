/*
 * Damages tables, templates, catalogues and server replies, and feeds them to the same readers
 * that take the whole ones. Each test makes sound input first, lets Vandal break a copy of it, and
 * passes the outcome to Note, which wants either a result or a message, but not both. Input that
 * is taken is often used further, since odd values may do harm only later. The counts in the
 * fixture run over a whole test, and TearDown wants both outcomes to have occurred.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/TestFolder.h"
#include "engine/base/TestPaths.h"
#include "engine/base/math/Random.h"
#include "engine/platform/Files.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/world/Camera.h"
#include "game/data/TestSeason.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/testing/TestGame.h"
#include "server/PlayerView.h"
#include "server/Requests.h"

// What the game reads is changed at random. Each time it is either taken or refused with a message: no crash, no
// endless wait. With BROKEN_ROUNDS=100 in the environment the same goes on a hundred times as long.

namespace {

// OfJson parses these and OfTable pastes them into a cell as they are, so each has to be valid
// JSON and free of tabs and line breaks.
const std::vector<std::string> OddValues = {"0",   "-1",     "2147483647", "-2147483648", "1e28", "-1e28", "1e-30",
                                            "0.5", "99999",  "null",       "true",        "\"\"", "\"x\"", "[]",
                                            "{}",  "[null]", "[\"\"]",     "[1e28,1e28]", "[0,0]"};

class Vandal {
public:
    // Cut off, or with one byte changed.
    template <class Bytes>
    Bytes OfBytes(Bytes bytes) {
        // One place serves both changes: with ten bytes and place 3, a cut keeps the first three,
        // and otherwise the fourth is replaced. The new byte may equal the old one, so a round can
        // also leave the input whole.
        const size_t at = Place(bytes.size());
        if (_random.Chance(0.2f))
            bytes.resize(at);
        else if (!bytes.empty())
            bytes[at] = typename Bytes::value_type(_random.Range(0, 256));
        return bytes;
    }
    // With another value in one cell, or without the lines after it.
    std::string OfTable(std::string text) {
        // The victim is the cell behind the separator found here, so the very first cell of the
        // text is never changed. Without a separator after the place the text stays as it is.
        const size_t from = text.find_first_of("\t\n", Place(text.size()));
        if (from == text.npos) return text;
        // The line that the cut falls into stays complete. If from is itself a line break, the
        // text ends right there.
        if (_random.Chance(0.2f)) return text.substr(0, text.find('\n', from));
        // The last cell may have no separator behind it; then npos is brought down to the end of
        // the text.
        const size_t to = std::min(text.find_first_of("\t\n", from + 1), text.size());
        return text.replace(from + 1, to - from - 1, _random.GetRandom(OddValues));
    }
    // With one value left out, or replaced by an odd one or by another of the same text.
    std::string OfJson(const Json& whole) {
        // One time in ten the text itself is broken, which tests the parser. Otherwise the result
        // is still JSON, and the damage gets through to the code that reads the values.
        if (_random.Chance(0.1f)) return OfBytes(whole.Write());
        std::vector<const Json*> values;
        Collect(whole, values);
        // The victim is known by its address inside whole, so equal values elsewhere are left
        // alone. The root isn't among the values and can't be chosen.
        const Json* victim = _random.GetRandom(values);
        std::optional<Json> instead;
        // Of the victims, 0.7 get an odd value and 0.3 * 0.7 = 0.21 a copy of some value of the
        // text. For the remaining 0.09 instead stays empty, and Replaced leaves them out.
        if (_random.Chance(0.7f))
            instead = Json::Parse(_random.GetRandom(OddValues));
        else if (_random.Chance(0.7f))
            instead = *_random.GetRandom(values);
        return Replaced(whole, victim, instead).Write();
    }

private:
    size_t Place(size_t size) { return size_t(_random.Range(0, int32_t(size))); }
    static void Collect(const Json& json, std::vector<const Json*>& values) {
        for (const Json& item : json.Items()) {
            values.push_back(&item);
            Collect(item, values);
        }
    }
    // Copies the tree and swaps the victim on the way. What is put in is not searched again, so
    // even a value that contains the victim can take its place without endless recursion.
    static Json Replaced(const Json& json, const Json* victim, const std::optional<Json>& instead) {
        Json copy(json.Type(), json.Text());
        for (const Json& item : json.Items()) {
            if (&item != victim)
                copy.Add(item.Name(), Replaced(item, victim, instead));
            else if (instead)
                copy.Add(item.Name(), *instead);
        }
        return copy;
    }
    // The seed is fixed and each test has a fixture of its own, so a failure can be met again by
    // running the test again.
    Random _random{7};
};

struct BrokenInput : testing::Test {
    static int Rounds(int usually) {
        const char* times = std::getenv("BROKEN_ROUNDS");
        // With 100 in the environment, Rounds(4) is 400. Text that isn't a number counts as 0, and
        // then TearDown fails, as nothing was taken or refused.
        return usually * (times ? std::atoi(times) : 1);
    }
    static std::string SourceOf(const TableEntry& table) {
        std::vector<std::string> faults;
        return SeasonSourceOf(table, faults);
    }
    template <class T>
    static T Finish(Task<T> task) {
        // The limit is in real time, as the frames below advance the loop by 0 seconds. The short
        // sleep leaves time to other threads. Catalogues catches only AssetError, so this
        // logic_error gets past it and fails the test.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!task.Done()) {
            if (std::chrono::steady_clock::now() > end) throw std::logic_error("it waits without end");
            FrameLoop::Current().Frame(0);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return task.await_resume();
    }

    void Note(bool isTaken, bool hasMessage) {
        // Fails for input that is taken with a complaint as well as for input that is refused in
        // silence.
        EXPECT_NE(isTaken, hasMessage);
        (isTaken ? Taken : Refused)++;
    }
    // Else the changes would be too mild or too wild to find anything.
    void TearDown() override { EXPECT_TRUE(Taken > 0 && Refused > 0) << Taken << " taken, " << Refused; }

    Vandal Break;
    int Taken = 0, Refused = 0;
};

}  // namespace

TEST_F(BrokenInput, Tables) {
    Services tables;
    LoadSeason(tables);
    for (const TableEntry& entry : AllTables()) {
        SCOPED_TRACE(entry.Name);
        ITable& table = entry.In(tables);
        const std::string source = SourceOf(entry);
        // Kept from the sound table, both as the matter to break and to restore the table at the
        // end.
        const auto bytes = table.SaveBinaryData();
        for (int round = 0; round < Rounds(4); round++) {
            std::string reason;
            const bool isTaken = table.LoadDataFromByteArray(Break.OfBytes(bytes), &reason);
            Note(isTaken, !reason.empty());
            // What the builder passes, the game must read.
            if (table.LoadSource(entry.Name, Break.OfTable(source)).empty())
                EXPECT_TRUE(table.LoadDataFromByteArray(table.SaveBinaryData(), &reason)) << reason;
            // Runs after each round, whatever the table holds by then, and has to get through that
            // too.
            BuildTableDatas();
        }
        // The tables share one set of services, so the next one must not be tested beside a broken
        // neighbour.
        ASSERT_TRUE(table.LoadDataFromByteArray(bytes));
    }
}

TEST_F(BrokenInput, Templates) {
    TestGame game({.Width = 72, .Height = 128});
    Assets& assets = Service<Assets>();
    // A broken template may still name others. They are looked up among the loaded assets, which
    // is why the whole page is loaded with its needs before the rounds begin.
    const auto used = [&](const std::string& address) { return assets.Get<const Template>(address); };
    const auto play = [&](const Template& original) {
        Stage::Current().NewScene("Broken").AddChild("Camera").Add<Camera>();
        game.Place(original);
        game.Run(0.3, 0.1);
    };
    // Between them these have most of the engine's components.
    for (const std::string page : {"BodiesWorld", "CamerasWorld", "Carousel", "Effects", "Layouts", "List",
                                   "Masks", "MeshesWorld", "Particles", "Text", "Tweens", "Widgets"}) {
        const std::string address = "Gallery" + page;
        const auto withItsNeeds = Finish(assets.LoadAsync<const Template>(address, game.Life));
        ASSERT_TRUE(withItsNeeds) << address;
        const auto file = SourceDir() / "content/templates/gallery" / (address + ".json");
        const Json source = Json::Parse(ReadFile(file).value()).value();
        for (int round = 0; round < Rounds(20); round++) {
            std::vector<std::string> faults;
            const auto read = Template::Read(address, Break.OfJson(source), used, faults);
            Note(bool(read), !faults.empty());
            // Reading without a fault isn't enough: the odd values must also survive being placed
            // and run.
            if (read) play(*read);
        }
    }
}

TEST_F(BrokenInput, Catalogues) {
    // Three assets of 2 bytes fill the 6 bytes of the bundle. Swapped values can make circles: if
    // c gets the needs of a, it needs b, which needs c, and loading must still come to an end.
    const Json source =
        *Json::Parse(R"({"Bundles": [{"Label": "Package", "File": "a.bundle", "Size": 6, "Assets": [
        {"Address": "a", "Kind": "text", "Offset": 0, "Size": 2, "Needs": ["b", "c"]},
        {"Address": "b", "Kind": "text", "Offset": 2, "Size": 2, "Needs": ["c"]},
        {"Address": "c", "Kind": "text", "Offset": 4, "Size": 2, "Needs": []}]}]})");
    const auto decode = [](AssetFile file, Scope&) -> Task<std::shared_ptr<const std::string>> {
        co_return std::make_shared<std::string>(file.Text());
    };
    const auto folder = TestFolder();
    ReplaceFile(folder / "a.bundle", "aabbcc");
    FrameLoop loop;
    bool isLogged = false;
    // A load that fails returns nothing and leaves its message in the log, so the sink stands in
    // for a list of faults. The flag has to be reset in each round.
    const Guard hears = AddLogSink([&](auto&&...) { isLogged = true; });
    for (int round = 0; round < Rounds(300); round++) {
        // The temporary stream closes at the end of this statement, so the file is complete before
        // Assets reads it.
        std::ofstream(folder / AssetCatalogue::FileName) << Break.OfJson(source);
        isLogged = false;
        try {
            Assets assets(folder, folder / "cache", "");
            assets.Teach<const std::string>("text", decode);
            Scope life;
            const auto text = Finish(assets.LoadAsync<const std::string>("a", life));
            Note(bool(text), isLogged);
        } catch (const AssetError& error) {
            // A catalogue can also be refused by an exception. The first character of its text is
            // zero only if the message is empty.
            Note(false, *error.what());
        }
    }
}

TEST_F(BrokenInput, Replies) {
    Services tables;
    LoadSeason(tables);
    const int64_t now = DateTime::Of(2026, 3, 4, 12, 0).Milliseconds;
    Account account = NewAccount(now);
    const std::pair<const char*, const char*> requests[] = {
        {"Account/Login", R"({"DUID": "device", "AccountType": 1})"},
        {"Mail/GetList", "{}"},
        {"Stage/StageFinish", R"({"StageIndex":1,"DeckIndex":0,"Score":1,"Mission":0,"IsClear":true})"},
        {"Account/Get", "{}"},
    };
    // The requests change one account in turn, so their order matters, while each gets a new view
    // of the player.
    for (const auto& [path, body] : requests) {
        PlayerView player(account, now);
        Change change(account, now);
        const Answer answer = Carry(path, *Json::Parse(body), change);
        ASSERT_EQ(answer.Error, eErrorCode::None) << path;
        const auto apply = [&](ePacketType type) {
            std::string fault;
            // Replies taken in earlier rounds may have written to the player's data, so each one
            // starts from the same PID.
            player.Data.PID = 0;
            const auto reply = player.Take(type, Break.OfJson(answer.Reply), 0, fault);
            Note(bool(reply), !fault.empty());
        };
        for (int round = 0; round < Rounds(100); round++) apply(answer.Type);
        // Replies share their parts, so each kind finds something of its own in it.
        for (int round = 0; round < Rounds(1); round++)
            for (const auto& kind : EnumOf<ePacketType>().Entries()) apply(ePacketType(kind.Value));
    }
}
