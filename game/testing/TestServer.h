#pragma once

#include <httplib.h>

#include <atomic>
#include <map>
#include <mutex>
#include <thread>

#include "engine/base/Json.h"

// A game server that says what it is told to, by the path of the request.
class TestServer {
public:
    TestServer() {
        _http.Post("/api/(.*)", [this](const httplib::Request& request, httplib::Response& reply) {
            while (Holds) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            const std::lock_guard lock(_mutex);
            _asked.push_back(request.matches[1]);
            reply.set_content(_answers[request.matches[1]], "application/json");
        });
        _http.set_keep_alive_max_count(1);  // an idle connection would hold up its end
        _port = _http.bind_to_any_port("127.0.0.1");
        _listens = std::thread([this] { _http.listen_after_bind(); });
        while (!_http.is_running()) std::this_thread::yield();  // or it would miss being stopped
    }
    ~TestServer() {
        Holds = false;
        _http.stop();
        _listens.join();
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(_port) + "/"; }
    void Answer(const std::string& path, const std::string& type, const std::string& reply) {
        const std::lock_guard lock(_mutex);
        _answers[path] = R"({"ptype":")" + type + R"(","param1":)" + Json(Json::Kind::Text, reply).Write() + "}";
    }
    // The paths since the last call.
    std::vector<std::string> Asked() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_asked, {});
    }
    std::atomic<bool> Holds = false;  // its answers back

private:
    httplib::Server _http;
    std::thread _listens;
    int _port = 0;
    std::mutex _mutex;
    std::map<std::string, std::string> _answers;
    std::vector<std::string> _asked;
};
