/*
 * Tests SendAsync against a web server on this machine. SetUp gives the server a path for each way
 * a reply can behave: echoed, packed, late, trickling, large or redirected in a circle. Most tests
 * go through Send, which waits for the reply; the last one holds the task itself, so that it can
 * end the scope while the request is under way.
 */
#include "engine/platform/Http.h"

#include <chrono>
#include <thread>

#include <gtest/gtest.h>

#include "engine/base/TestAwait.h"
#include "engine/platform/Codec.h"
#include "engine/platform/TestWebServer.h"

namespace {

struct Http : testing::Test {
    FrameLoop Loop;
    Scope Life;
    std::string Base;
    TestWebServer Server;

    void SetUp() override {
        Server.Post("/echo", [](const httplib::Request& request, httplib::Response& reply) {
            // Puts b before a, whatever order they were sent in, so the headers 1 and 2 come back
            // as "21" before the body.
            reply.set_content(request.get_header_value("b") + request.get_header_value("a") + request.body, "x/y");
            reply.set_header("body-encoding", "gzip");
        });
        Server.Get("/packed", [](const httplib::Request&, httplib::Response& reply) {
            reply.set_header("Content-Encoding", "gzip");
            reply.set_content(Gzip("text"), "x/y");
        });
        Server.Get("/slow", [](const httplib::Request&, httplib::Response& reply) {
            std::this_thread::sleep_for(std::chrono::milliseconds(400));
            reply.set_content("late", "x/y");
        });
        // Ten bytes every tenth of a second, for a minute and a half.
        Server.Get("/trickling", [](const httplib::Request&, httplib::Response& reply) {
            // About 100 bytes a second, a tenth of SlowestTransfer: data keep coming, yet the
            // silence limit has to strike.
            reply.set_content_provider(9000, "x/y", [](size_t, size_t, httplib::DataSink& sink) {
                std::this_thread::sleep_for(std::chrono::milliseconds(100));
                return sink.write("0123456789", 10);
            });
        });
        Server.Get("/large", [](const httplib::Request& request, httplib::Response& reply) {
            reply.set_content(std::string(std::stoul(request.get_param_value("size")), 'x'), "x/y");
        });
        Server.Get("/circle",
                   [](const httplib::Request&, httplib::Response& reply) { reply.set_redirect("/circle"); });
        Base = Server.Begin();
    }
    HttpReply Send(HttpRequest request) { return *Await(SendAsync(std::move(request), Life)).Value; }
};

}  // namespace

TEST_F(Http, SendsRawBytesAndGivesThemBackAsTheyCame) {
    // The length is given because the text holds a zero byte: a, 0, 0xff, a space and z make five.
    const std::string body("a\0\xff z", 5);
    const HttpReply posted = Send({.Url = Base + "echo", .Headers = {{"a", "1"}, {"b", "2"}}, .Body = body});
    EXPECT_EQ(posted.Outcome, eHttp::Delivered);
    EXPECT_EQ(posted.Status, 200);
    EXPECT_EQ(posted.Body, "21" + body);
    EXPECT_EQ(posted.Header("Body-Encoding"), "gzip");
    EXPECT_EQ(posted.Header("none"), "");

    const HttpReply packed = Send({.Url = Base + "packed"});
    // The text has four bytes, so a limit of 4 just lets it through and 3 does not.
    EXPECT_EQ(Gunzip(packed.Body, 4), "text");
    EXPECT_EQ(Gunzip(packed.Body, 3), std::nullopt);
    // A gzip stream ends with eight bytes of checksum and length. Without the last three the text
    // can't be verified, though all of it is there.
    EXPECT_EQ(Gunzip(packed.Body.substr(0, packed.Body.size() - 3), 4), std::nullopt);
}

TEST_F(Http, TellsErrorStatusFromNoConnection) {
    const HttpReply missing = Send({.Url = Base + "missing"});
    EXPECT_EQ(missing.Outcome, eHttp::ErrorStatus);
    EXPECT_EQ(missing.Status, 404);
    // Nothing is expected to listen on port 1, so this is refused at once, while the other gives
    // up after 100 ms of the 400 the server takes. Only TimedOut tells the two apart.
    const HttpReply nobody = Send({.Url = "http://127.0.0.1:1/"}),
                    late = Send({.Url = Base + "slow", .Limit = 0.1});
    EXPECT_EQ(nobody.Outcome, eHttp::NoConnection);
    EXPECT_EQ(late.Outcome, eHttp::NoConnection);
    EXPECT_TRUE(late.TimedOut && !nobody.TimedOut);
    // An address that curl won't take gives a reply as well, not an exception.
    EXPECT_EQ(Send({.Url = "nonsense://"}).Outcome, eHttp::NoConnection);
}

TEST_F(Http, EndsWhatNobodyCanUse) {
    const auto start = std::chrono::steady_clock::now();
    // Without an overall limit only the silence limit can end this. Left alone it would take 90
    // seconds, so less than 60 shows that it was broken off.
    EXPECT_EQ(Send({.Url = Base + "trickling", .Limit = 0, .SilenceLimit = 1}).Outcome, eHttp::NoConnection);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(60));
    // Curl gives up with an error after MostRedirections, so the outcome is NoConnection although
    // the server did answer.
    EXPECT_EQ(Send({.Url = Base + "circle", .Limit = 0, .SilenceLimit = 20}).Outcome, eHttp::NoConnection);

    const std::string large = Base + "large?size=";
    EXPECT_EQ(Send({.Url = large + std::to_string(LargestReply)}).Body.size(), LargestReply);
    const HttpReply tooLarge = Send({.Url = large + std::to_string(LargestReply + 1)});
    EXPECT_EQ(tooLarge.Outcome, eHttp::TooLong);
    EXPECT_EQ(tooLarge.Body, "");
    size_t received = 0;
    const auto receive = [&](int, std::string_view piece) {
        received += piece.size();
        return true;
    };
    // The same size that was too long above passes whole, since LargestReply applies only to a
    // body kept in the reply.
    Send({.Url = large + std::to_string(LargestReply + 1), .Receive = receive});
    EXPECT_EQ(received, LargestReply + 1);  // nothing of it is held
}

TEST_F(Http, NothingIsReceivedAfterTheScopeHasEnded) {
    Scope opening;
    std::optional<HttpReply> reply;
    bool received = false;
    const auto receive = [&](int, std::string_view) { return received = true; };
    auto waiting = SendAsync({.Url = Base + "slow", .Receive = receive}, opening);
    opening.End();
    // Longer than the 400 ms of the server, so a transfer that was still alive would have received
    // its body by now.
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
    Loop.Frame(0.01);
    EXPECT_TRUE(waiting.Done());
    EXPECT_FALSE(received);
}
