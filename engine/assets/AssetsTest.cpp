/*
 * Runs the asset store against a local web server whose replies can be cut, damaged, slowed or
 * refused, and checks what arrives, what is asked for again and what stays loaded. A test fills
 * the served files with a test bundle, sets counters for the faults to come, and then updates,
 * downloads and loads words. The log of requests shows whether a bundle was asked for whole or
 * from some point on. Starting the store anew on the same folders plays the part of the next run
 * of the program.
 */
#include "engine/assets/Assets.h"

#include <thread>

#include <gtest/gtest.h>

#include "engine/assets/TestPackage.h"
#include "engine/base/TestAwait.h"
#include "engine/base/TestFolder.h"
#include "engine/base/Text.h"
#include "engine/platform/Http.h"
#include "engine/platform/TestWebServer.h"
#include "engine/platform/Worker.h"

namespace {

struct Word {
    std::string Text;
    std::shared_ptr<const Word> Other;
};
// Counts decoder calls, failed ones included. It is global, so SetUp has to reset it for each
// test.
int decoded = 0;

// "hello >other": a word that names another.
Task<std::shared_ptr<const Word>> DecodeWord(AssetFile file, Scope& scope) {
    decoded++;
    // Waiting a frame keeps a load open long enough for a second call to join it.
    co_await NextFrame(scope);
    auto word = std::make_shared<Word>(std::string(file.Text()));
    FieldReader reader;
    // "first >b" looks up "b", which must be loaded by now: the lookup itself loads nothing.
    if (const size_t mark = word->Text.find('>'); mark != std::string::npos)
        word->Other = AssetFinder::Find<const Word>(word->Text.substr(mark + 1), reader);
    // A null result is how a decoder reports damaged content.
    if (word->Text == "broken") co_return nullptr;
    co_return word;
}

struct File {
    std::string Address, Content;
    std::vector<std::string> Needs;
};

struct AssetsLoad : testing::Test {
    const std::filesystem::path Folder = TestFolder();
    FrameLoop Loop;
    Scope Life;
    std::string Remote;
    std::map<std::string, std::string> Served;
    std::string Requests;  // one sign each: w whole, r the rest of it
    // How many of the next replies get each fault. Serve counts them down, so what comes after is
    // sound again.
    int Cuts = 0, Damages = 0, Purges = 0, Breaks = 0, Errors = 0;
    int ErrorStatus = 0;
    size_t LargestCut = SIZE_MAX;  // bytes that come before one
    int Speed = 0;                 // bytes a second; 0 = all at once
    bool KnowsRanges = true;
    std::unique_ptr<Assets> Content;
    // Declared last and so destroyed first, before the members that its handler uses.
    TestWebServer Server;

    void SetUp() override {
        decoded = 0;
        WriteTestPackage(Folder / "package", {{"built-in", "word", "old"}});
        Server.Get("/(.*)",
                   [this](const httplib::Request& request, httplib::Response& reply) { Serve(request, reply); });
        Remote = Server.Begin();
        Start();
    }
    void Start() {
        // The old store has to be gone before a new one opens the same folders.
        Content.reset();
        Content = std::make_unique<Assets>(Folder / "package", Folder / "cache", Remote);
        Content->Teach<const Word>("word", &DecodeWord);
    }

    // The faults are tried in a fixed order, and the first that ends the reply wins. Requests logs
    // bundles alone, and only those that get past the breaks, errors and slow replies.
    void Serve(const httplib::Request& request, httplib::Response& reply) {
        const auto found = Served.find(request.matches[1]);
        if (found == Served.end()) {
            reply.status = 404;
            return;
        }
        std::string bytes = found->second;
        // Promises one byte and gives none, which breaks the connection. The counter is lowered
        // only while it is above 0.
        if (Breaks > 0 && Breaks--)
            return reply.set_content_provider(1, "x/y", [](size_t, size_t, httplib::DataSink&) { return false; });
        if (Errors > 0 && Errors--) {
            reply.status = ErrorStatus;
            return reply.set_content("<html>Not now</html>", "text/html");
        }
        if (Speed) return ServeSlowly(std::move(bytes), reply);
        if (!request.path.ends_with(".bundle")) return reply.set_content(bytes, "x/y");
        // Without the parsed ranges the server sends the whole file, though the header was there
        // and the request is still logged as r.
        if (!KnowsRanges) const_cast<httplib::Ranges&>(request.ranges).clear();
        Requests += request.has_header("Range") ? 'r' : 'w';
        // Changes the last byte but not the length, so that only the hash can tell.
        if (Damages > 0 && Damages--) bytes[bytes.size() - 1]++;
        if (Purges > 0 && Purges--) remove_all(Folder / "cache");
        const bool cut = Cuts > 0 && Cuts--;
        const size_t size = bytes.size(), largestCut = LargestCut;
        // The provider runs after this method has returned, so it holds copies. For a cut it
        // writes at most half of what is asked, then reports failure, and the connection breaks.
        reply.set_content_provider(size, "x/y", [=](size_t offset, size_t length, httplib::DataSink& sink) {
            return sink.write(&bytes[offset], cut ? std::min(length / 2, largestCut) : length) && !cut;
        });
    }
    void ServeSlowly(std::string bytes, httplib::Response& reply) {
        // Sends a tenth of Speed every 100 milliseconds, but at least one byte: 2000 gives pieces
        // of 200 bytes, 10 gives single bytes.
        reply.set_content_provider(bytes.size(), "x/y",
                                   [bytes, piece = size_t(std::max(Speed / 10, 1))](size_t offset, size_t length,
                                                                                    httplib::DataSink& sink) {
                                       std::this_thread::sleep_for(std::chrono::milliseconds(100));
                                       return sink.write(&bytes[offset], std::min(length, piece));
                                   });
    }

    static std::map<std::string, std::string> Bundle(const std::string& label, const std::vector<File>& files) {
        std::vector<TestAsset> words;
        for (const File& file : files) words.push_back({file.Address, "word", file.Content, file.Needs});
        return TestBundle(label, words);
    }
    // Time passes, as a download pauses before it tries again.
    template <class T>
    static auto Await(Task<T> task) {
        return ::Await(std::move(task), 0.01);
    }
    // The three steps in the order a program would take at its start. A failed step throws and
    // skips the rest. The tests look at whether the awaited outcome succeeded, not at the value it
    // carries.
    Task<bool> Download(const std::string& label) {
        co_await Content->UpdateAsync(Life);
        co_await Content->DropDamagedAsync({label}, Life);
        co_await Content->DownloadAsync({label}, Life);
        co_return true;
    }
    // Reads the name from Served, so it must be called after that is filled and before it is
    // replaced.
    std::filesystem::path InCache(std::string_view ending = "") const {
        for (const auto& [name, bytes] : Served)
            if (name.ends_with(".bundle")) return Folder / "cache" / (name + std::string(ending));
        return {};
    }
    std::string Load(const std::string& address) {
        // A failed load is no failed task: it yields a null pointer, shown here as "(none)".
        const auto word = *Await(Content->LoadAsync<const Word>(address, Life)).Value;
        return word ? word->Text : "(none)";
    }
};

// A suite name of its own, by which a filter can leave out the tests that wait for slow
// connections.
struct LongAssetsLoad : AssetsLoad {};

}  // namespace

TEST_F(AssetsLoad, ADownloadGoesOnWhereItBrokeAndIsCheckedByHash) {
    const std::string large(300000, 'x');
    Served = Bundle("Words", {{"hello", "hi"}, {"large", large}, {"built-in", "new"}});
    EXPECT_EQ(Load("built-in"), "old");
    EXPECT_EQ(Load("hello"), "(none)");

    // The first request and the first continuation are cut and the second continuation comes
    // through, hence "wrr".
    Cuts = 2;
    EXPECT_TRUE(Await(Download("Words")));
    EXPECT_EQ(Requests, "wrr");
    EXPECT_EQ(Load("large"), large);
    EXPECT_EQ(Load("built-in"), "new");

    // The next start needs no network, and asks for nothing again.
    Server.stop();
    Start();
    // The update fails without a server, but the stored catalogue and bundle still serve the loads
    // below.
    EXPECT_FALSE(Await(Download("Words")));
    EXPECT_EQ(Content->SizeToLoad({"Words"}), 0);
    EXPECT_EQ(Load("hello"), "hi");
    Content->ClearCache("Words");
    // 2 + 300000 + 3 bytes for the three words; the unknown label adds nothing.
    EXPECT_EQ(Content->SizeToLoad({"Words", "None"}), 300005);
    EXPECT_EQ(Load("large"), "(none)");
}

TEST_F(AssetsLoad, DamagedAndMissingDownloadsFailWithAReasonAndCanBeTriedAgain) {
    Served = Bundle("Words", {{"hello", "hi"}});
    // One bad hash leads to a second fetch of the whole bundle; two in a row, as below, end in an
    // AssetError.
    Damages = 1;
    EXPECT_TRUE(Await(Download("Words")));
    EXPECT_EQ(Requests, "ww");

    const auto newer = Bundle("Words", {{"hello", "good day"}});
    Served = newer;
    Damages = 2;
    const auto damaged = Await(Download("Words"));
    EXPECT_THROW(std::rethrow_exception(damaged.Error), AssetError);
    // The catalogue stays and lists a bundle that the server no longer has.
    std::erase_if(Served, [](const auto& it) { return it.first.ends_with(".bundle"); });
    EXPECT_FALSE(Await(Download("Words")));
    EXPECT_EQ(Content->DownloadShare(), 1);

    Served = newer;
    EXPECT_TRUE(Await(Download("Words")));
    EXPECT_EQ(Load("hello"), "good day");
}

TEST_F(AssetsLoad, LoadsAreSharedHeldByTheirUsersAndBringWhatTheyNeed) {
    Served = Bundle("Words", {{"a", "first >b", {"b"}}, {"b", "second"}, {"c", "third"}, {"bad", "broken"}});
    ASSERT_TRUE(Await(Download("Words")));

    // Both calls are made before any frame runs, so the second must join the first and get the
    // same object. The two decodes counted are one of "a" and one of "b".
    auto one = Content->LoadAsync<const Word>("a", Life);
    auto two = Content->LoadAsync<const Word>("a", Life);
    auto first = *Await(std::move(one)).Value;
    EXPECT_EQ(*Await(std::move(two)).Value, first);
    EXPECT_EQ(first->Other->Text, "second");
    EXPECT_EQ(decoded, 2);

    Loop.Frame(0.01);
    EXPECT_TRUE(Content->Get<const Word>("a"));
    // Holds "b" on its own, so that it outlives "a", which brought it.
    const auto second = first->Other;
    first = nullptr;
    Loop.Frame(0.01);
    EXPECT_FALSE(Content->Get<const Word>("a"));
    EXPECT_TRUE(Content->Get<const Word>("b"));

    {
        Scope outer, inner;
        // "c" is loaded while outer is the newest and "a" while inner is, so the end of inner must
        // free "a" alone.
        Content->KeepFor(outer);
        Load("b");  // held already: not the outer one's
        Load("c");
        Content->KeepFor(inner);
        Load("a");
        inner.End();
        Loop.Frame(0.01);
        EXPECT_FALSE(Content->Get<const Word>("a"));
        EXPECT_TRUE(Content->Get<const Word>("c"));
    }
    // The block has ended outer, but its assets go at the end of a frame, so one has to run.
    Loop.Frame(0.01);
    EXPECT_FALSE(Content->Get<const Word>("c"));

    decoded = 0;
    EXPECT_EQ(Load("bad") + Load("bad"), "(none)(none)");
    // A failure is not remembered: the second call decodes again.
    EXPECT_EQ(decoded, 2);
}

TEST_F(AssetsLoad, ABundleThatWasNeverCheckedIsStillToLoad) {
    Served = Bundle("Words", {{"hello", "hi"}});
    ASSERT_TRUE(Await(Content->UpdateAsync(Life)));
    // Puts a complete bundle under the name of an unfinished one, as if the program had ended
    // before checking it.
    for (const auto& [name, bytes] : Served)
        if (name.ends_with(".bundle")) ReplaceFile(Folder / "cache" / (name + ".part"), bytes);
    Start();
    EXPECT_GT(Content->SizeToLoad({"Words"}), 0);
    EXPECT_TRUE(Await(Download("Words")));
    // The check needs no request, as the bytes are all there.
    EXPECT_EQ(Requests, "");
    EXPECT_EQ(Load("hello"), "hi");
}

TEST_F(AssetsLoad, ABundleThatWasDamagedOnTheDeviceIsFetchedAgain) {
    Served = Bundle("Words", {{"hello", "hi"}});
    ASSERT_TRUE(Await(Download("Words")));
    Start();
    ASSERT_TRUE(Await(Download("Words")));
    // The second start reads the bundle, finds its hash right and asks for nothing.
    EXPECT_EQ(Requests, "w");

    // Takes the first served name to be the bundle. "ho" is as long as "hi", so the size can't
    // give the damage away.
    ReplaceFile(Folder / "cache" / Served.begin()->first, "ho");
    Start();
    ASSERT_TRUE(Await(Download("Words")));
    EXPECT_EQ(Requests, "ww");
    EXPECT_EQ(Load("hello"), "hi");
}

TEST_F(AssetsLoad, ADownloadEndsAtTheListedSize) {
    Served = Bundle("Words", {{"hello", "hi"}});
    auto& [name, bytes] = *Served.begin();
    // The server sends a mebibyte more than the catalogue lists; the stored file must still end
    // after two bytes.
    bytes += std::string(1 << 20, 'x');
    ASSERT_TRUE(Await(Download("Words")));
    EXPECT_EQ(ReadFile(Folder / "cache" / name), "hi");
}

TEST_F(AssetsLoad, ACatalogueWithARingOrAFalseSizeIsRefused) {
    // "a" needs "b" and "b" needs "a": loading either would wait for itself.
    Served = Bundle("Words", {{"a", "", {"b"}}, {"b", "", {"built-in", "a"}}});
    EXPECT_FALSE(Await(Content->UpdateAsync(Life)));

    // The asset lies in a file of 2 bytes: -1 is no size, 3 reaches past the end, 2 just fits.
    for (const auto& [size, isTaken] : {std::pair{"-1", false}, {"3", false}, {"2", true}}) {
        const std::string text =
            R"({"Bundles": [{"File": "a.bundle", "Size": 2, "Assets": [{"Size": )" + std::string(size) + "}]}]}";
        // The hash is right in each round, so a refusal can only be due to the content.
        Served = {{AssetCatalogue::FileName, text}, {AssetCatalogue::HashName, Sha256::Of(text)}};
        EXPECT_EQ(bool(Await(Content->UpdateAsync(Life))), isTaken) << size;
    }
}

TEST_F(AssetsLoad, ACatalogueCannotReachOutOfTheCache) {
    Served = Bundle("../Words", {{"hello", "hi"}});
    EXPECT_FALSE(Await(Content->UpdateAsync(Life)));
    EXPECT_EQ(Content->SizeToLoad({"../Words"}), 0);
}

TEST_F(AssetsLoad, AServerThatBeginsAnewIsCountedFromTheStart) {
    const std::string large(300000, 'x');
    Served = Bundle("Words", {{"hello", "hi"}, {"large", large}});
    Cuts = 1;
    // The second request asks for the rest but is sent everything. Added to what was there, the
    // bytes would be wrong, so the count has to begin again at 0.
    KnowsRanges = false;
    EXPECT_TRUE(Await(Download("Words")));
    EXPECT_EQ(Requests, "wr");
    EXPECT_EQ(Load("hello") + Load("large"), "hi" + large);
}

TEST_F(AssetsLoad, ConnectionsThatBringNextToNothingAreGivenUpAtTheThirdInARow) {
    Served = Bundle("Words", {{"large", std::string(300000, 'x')}});
    Cuts = 1000;
    // Each connection brings 100 of 300000 bytes, too little to count as progress.
    LargestCut = 100;
    EXPECT_FALSE(Await(Download("Words")));
    EXPECT_EQ(Requests, "wrr");
    Cuts = 2;
    EXPECT_TRUE(Await(Download("Words")));
    // The new call goes on with the part that was kept and has its own three tries: two are cut
    // and the third comes through.
    EXPECT_EQ(Requests, "wrrrrr");
}

TEST_F(AssetsLoad, ACatalogueComesOverConnectionsOfWhichTwoInThreeBreak) {
    Served = Bundle("Words", {{"hello", "hi"}});
    // Breaks hit whichever files are asked for first. Two are survived by trying again, three are
    // not.
    Breaks = 2;
    EXPECT_TRUE(Await(Content->UpdateAsync(Life)));
    Served = Bundle("Words", {{"hello", "good day"}});
    Breaks = 3;
    EXPECT_FALSE(Await(Content->UpdateAsync(Life)));
}

TEST_F(AssetsLoad, AServerThatCanNotAnswerNowIsAskedAgainButNotOneThatRefuses) {
    const struct {
        int Status, Times;
        bool Comes;
    } cases[] = {{500, 2, true}, {503, 3, false}, {403, 1, false}};
    for (const auto& it : cases) {
        SCOPED_TRACE(Format("{0} times {1}", it.Times, it.Status));
        // Different content in each round, so that there is a new bundle to fetch.
        Served = Bundle("Words", {{"hello", Format("hi {0} {1}", it.Times, it.Status)}});
        ErrorStatus = it.Status;
        Errors = it.Times;
        EXPECT_EQ(bool(Await(Content->UpdateAsync(Life))), it.Comes);
        // Nothing left means that the server was asked at least as often as it had errors to give.
        // The exchange also clears the counter for the next step.
        EXPECT_EQ(std::exchange(Errors, 0), 0);
        ASSERT_TRUE(Await(Content->UpdateAsync(Life)));

        Errors = it.Times;
        EXPECT_EQ(bool(Await(Content->DownloadAsync({"Words"}, Life))), it.Comes);
        EXPECT_EQ(std::exchange(Errors, 0), 0);
        EXPECT_TRUE(Await(Download("Words")));
    }
}

TEST_F(LongAssetsLoad, ASlowConnectionWillDoButNoTrickle) {
    Served = Bundle("Words", {{"hello", "hi"}, {"large", std::string(300000, 'x')}});
    std::string& catalogue = Served[AssetCatalogue::FileName];
    // Trailing spaces make the text long without changing its meaning, but the hash has to be
    // taken anew. At 2000 bytes a second it takes 25 seconds.
    catalogue.resize(50000, ' ');
    Served[AssetCatalogue::HashName] = Sha256::Of(catalogue);
    Speed = 2000;
    EXPECT_TRUE(Await(Content->UpdateAsync(Life)));
    // At 10 bytes a second the bundle would take more than eight hours, so the download has to
    // give up.
    Speed = 10;
    EXPECT_FALSE(Await(Download("Words")));
}

TEST_F(LongAssetsLoad, ALineThatIsSilentWhileTheGameIsInTheBackgroundIsTriedAgain) {
    Served = Bundle("Words", {{"large", std::string(300000, 'x')}});
    ASSERT_TRUE(Await(Content->UpdateAsync(Life)));
    Speed = 10;
    // Begins the download; the loop below then waits without running frames until the request has
    // ended by itself.
    auto download = Content->DownloadAsync({"Words"}, Life);
    while (RequestsUnderWay() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(10));  // without frames
    // From now on replies come at once, so the next try, made when frames run again, succeeds.
    Speed = 0;
    EXPECT_TRUE(Await(std::move(download)));
}

TEST_F(AssetsLoad, WhatIsRemovedOrCutShortInPlayIsFetchedAgain) {
    Served = Bundle("Words", {{"hello", "hi"}, {"other", "ho"}, {"last", "bye"}});
    ASSERT_TRUE(Await(Download("Words")));
    EXPECT_EQ(Load("hello"), "hi");
    std::filesystem::remove_all(Folder / "cache");
    // 2 + 2 + 3 bytes: the size looks at the files as they are now, not as they were at the start.
    EXPECT_EQ(Content->SizeToLoad({"Words"}), 7);
    EXPECT_EQ(Load("other"), "ho");
    EXPECT_EQ(Requests, "ww");
    // Leaves 5 of 7 bytes. The bundle is then fetched whole, not continued.
    std::filesystem::resize_file(InCache(), 5);
    EXPECT_EQ(Load("last"), "bye");
    EXPECT_EQ(Requests, "www");
}

TEST_F(AssetsLoad, WhatIsRemovedJustBeforeItIsReadIsFetchedAgain) {
    Served = Bundle("Words", {{"hello", "hi"}});
    ASSERT_TRUE(Await(Download("Words")));
    const auto isRemoved = std::make_shared<std::atomic<bool>>(false);  // a worker may begin after the test's end
    // Keeps the workers busy, so that the read has to queue until the folder is gone. With a
    // thread to spare it could come before the removal and prove nothing.
    for (int worker = 0; worker < 5; worker++)
        Life.Start(OnWorker([isRemoved] { return isRemoved->wait(false), 0; }, Life));
    // Called while the file is still there, so that its absence is first noticed by the read.
    auto hello = Content->LoadAsync<const Word>("hello", Life);
    std::filesystem::remove_all(Folder / "cache");
    *isRemoved = true;
    isRemoved->notify_all();
    const auto word = *Await(std::move(hello)).Value;
    EXPECT_TRUE(word && word->Text == "hi");
}

TEST_F(AssetsLoad, WhatIsRemovedWhileItIsFetchedIsFetchedAnew) {
    Served = Bundle("Words", {{"hello", "hi"}});
    // The cache folder vanishes during each of the first two requests, and the download must still
    // succeed.
    Purges = 2;
    EXPECT_TRUE(Await(Download("Words")));
    EXPECT_EQ(Load("hello"), "hi");
}

TEST_F(AssetsLoad, ALackOfRoomIsNoBadConnection) {
    // True only when the download failed; the kind of the error is checked on the way.
    const auto failsForWantOfRoom = [this] {
        const auto outcome = Await(Download("Words"));
        if (outcome) return false;
        EXPECT_THROW(std::rethrow_exception(outcome.Error), WriteError);
        return true;
    };
    Served = Bundle("Words", {{"hello", "hi"}});
    const auto part = InCache(".part");
    // This Linux device can be opened, but each write to it fails for lack of space.
    std::filesystem::create_symlink("/dev/full", part);
    EXPECT_TRUE(failsForWantOfRoom());
    EXPECT_FALSE(is_symlink(part)) << "what was begun still takes room";
    EXPECT_TRUE(Await(Download("Words")));

    std::filesystem::remove_all(Folder / "cache");
    // A plain file in place of the folder makes it impossible to store anything.
    ReplaceFile(Folder / "cache", "where the folder should be");
    EXPECT_TRUE(failsForWantOfRoom());
    std::filesystem::remove(Folder / "cache");

    // More than any device has: it isn't even begun.
    std::string bundles;
    // 30000 bundles of nearly 2 GiB each make about 64 terabytes.
    for (int i = 0; i < 30000; i++)
        bundles +=
            Format(R"({0}{{"Label": "Words", "File": "{1}.bundle", "Size": {2}}})", i ? "," : "", i, INT32_MAX);
    const std::string text = R"({"Bundles": [)" + bundles + "]}";
    Served = {{AssetCatalogue::FileName, text}, {AssetCatalogue::HashName, Sha256::Of(text)}};
    EXPECT_TRUE(failsForWantOfRoom());
    EXPECT_FALSE(exists(Folder / "cache/0.bundle.part"));
}

TEST_F(AssetsLoad, ANewCatalogueMakesRoomForWhatItBrings) {
    Served = Bundle("Words", {{"hello", "hi"}});
    ASSERT_TRUE(Await(Download("Words")));
    // Taken before Served changes, as the path is read from there.
    const auto old = InCache();
    Served = Bundle("Words", {{"hello", "good day"}});
    ASSERT_TRUE(Await(Content->UpdateAsync(Life)));
    // The old bundle goes with the update itself, before the new one is downloaded.
    EXPECT_FALSE(exists(old));
}
