/*
 * Runs a local web server that answers the game's requests with prepared replies and serves the
 * built content. Each call to the API is noted by path and body before its reply is wrapped up.
 * Handlers run on the server's threads while the test calls from its own, so the shared records
 * are touched only under the mutex, and Holds is atomic.
 */
#include "game/testing/TestServer.h"

#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/base/TestPaths.h"
#include "engine/base/fields/Json.h"
#include "engine/platform/TestWebServer.h"

namespace {

struct ReplyToGive {
    std::string Type, Text;
};

// The whole answer. A reply that says nothing of its number has that of the request, as the real server's would.
std::string AnswerTo(std::string_view request, const ReplyToGive& reply) {
    std::string text = reply.Text;
    constexpr std::string_view key = R"({"PID":)";
    // A request {"PID":7,"A":1} with the reply {"B":2} gives {"PID":7,"B":2}, and with {} it gives
    // {"PID":7}.
    if (request.starts_with(key) && text.starts_with("{") && !text.contains(R"("PID")")) {
        const std::string_view numbered = request.substr(0, request.find_first_of(",}"));
        text = std::string(numbered) + (text == "{}" ? "" : ",") + text.substr(1);
    }
    // The text goes in as a JSON string, with its quotes escaped, not as a nested object.
    return R"({"ptype":")" + reply.Type + R"(","param1":)" + Json(Json::Kind::Text, text).Write() + "}";
}

}  // namespace

struct TestServer::State {
    std::mutex Mutex;  // for the three that follow
    std::map<std::string, ReplyToGive> Replies;
    std::map<std::string, std::vector<std::string>> Bodies;
    std::vector<std::string> Asked;
    std::string Address;
    TestWebServer Http;
};

TestServer::TestServer() : _state(std::make_unique<State>()) {
    State& it = *_state;
    it.Http.Post("/api/(.*)", [&it](const httplib::Request& request, httplib::Response& reply) {
        const std::lock_guard lock(it.Mutex);
        const std::string path = request.matches[1];
        it.Asked.push_back(path);
        it.Bodies[path].push_back(request.body);
        // A path without a prepared reply gets one with an empty type and text.
        reply.set_content(AnswerTo(request.body, it.Replies[path]), "application/json");
    });
    // Comes before routing, so it holds back content as well as replies.
    it.Http.set_pre_routing_handler([this](const httplib::Request&, httplib::Response&) {
        while (Holds) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return httplib::Server::HandlerResponse::Unhandled;
    });
    it.Http.set_mount_point("/content", SourceDir() / "build/content/remote");
    it.Address = it.Http.Begin();
}

// Lets waiting handlers go before the web server is destroyed.
TestServer::~TestServer() { Holds = false; }

std::string TestServer::Address() const { return _state->Address; }

void TestServer::Answer(const std::string& path, const std::string& type, const std::string& reply) {
    const std::lock_guard lock(_state->Mutex);
    _state->Replies[path] = {type, reply};
}

std::vector<std::string> TestServer::Asked() {
    const std::lock_guard lock(_state->Mutex);
    // Hands the list over and leaves an empty one for the next call.
    return std::exchange(_state->Asked, {});
}

std::vector<std::string> TestServer::Bodies(const std::string& path) const {
    const std::lock_guard lock(_state->Mutex);
    return _state->Bodies[path];
}
