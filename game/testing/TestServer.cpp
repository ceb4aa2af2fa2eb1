#include "game/testing/TestServer.h"

#include <httplib.h>

#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/base/TestPaths.h"
#include "engine/base/fields/Json.h"

namespace {

struct ReplyToGive {
    std::string Type, Text;
};

// The whole answer. A reply that says nothing of its number has that of the request, as the real server's would.
std::string AnswerTo(std::string_view request, const ReplyToGive& reply) {
    std::string text = reply.Text;
    constexpr std::string_view key = R"({"PID":)";
    if (request.starts_with(key) && text.starts_with("{") && !text.contains(R"("PID")")) {
        const std::string_view numbered = request.substr(0, request.find_first_of(",}"));
        text = std::string(numbered) + (text == "{}" ? "" : ",") + text.substr(1);
    }
    return R"({"ptype":")" + reply.Type + R"(","param1":)" + Json(Json::Kind::Text, text).Write() + "}";
}

}  // namespace

struct TestServer::State {
    httplib::Server Http;
    std::thread Listens;
    int Port = 0;
    std::mutex Mutex;  // for what follows
    std::map<std::string, ReplyToGive> Replies;
    std::map<std::string, std::vector<std::string>> Bodies;
    std::vector<std::string> Asked;
};

TestServer::TestServer() : _state(std::make_unique<State>()) {
    State& it = *_state;
    it.Http.Post("/api/(.*)", [&it](const httplib::Request& request, httplib::Response& reply) {
        const std::lock_guard lock(it.Mutex);
        const std::string path = request.matches[1];
        it.Asked.push_back(path);
        it.Bodies[path].push_back(request.body);
        reply.set_content(AnswerTo(request.body, it.Replies[path]), "application/json");
    });
    it.Http.set_pre_routing_handler([this](const httplib::Request&, httplib::Response&) {
        while (Holds) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return httplib::Server::HandlerResponse::Unhandled;
    });
    it.Http.set_mount_point("/content", SourceDir() / "build/content/remote");
    it.Http.set_keep_alive_max_count(1);  // an idle connection would hold up its end
    it.Port = it.Http.bind_to_any_port("127.0.0.1");
    it.Listens = std::thread([&it] { it.Http.listen_after_bind(); });
    while (!it.Http.is_running()) std::this_thread::yield();  // or it would miss being stopped
}

TestServer::~TestServer() {
    Holds = false;
    _state->Http.stop();
    _state->Listens.join();
}

std::string TestServer::Address() const { return "http://127.0.0.1:" + std::to_string(_state->Port) + "/"; }

void TestServer::Answer(const std::string& path, const std::string& type, const std::string& reply) {
    const std::lock_guard lock(_state->Mutex);
    _state->Replies[path] = {type, reply};
}

std::vector<std::string> TestServer::Asked() {
    const std::lock_guard lock(_state->Mutex);
    return std::exchange(_state->Asked, {});
}

std::vector<std::string> TestServer::Bodies(const std::string& path) const {
    const std::lock_guard lock(_state->Mutex);
    return _state->Bodies[path];
}
