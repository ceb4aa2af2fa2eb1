#pragma once

#include <string>
#include <thread>

#include <httplib.h>

// A web server on this machine. It ends with its object, which therefore comes after all that its answers use.
class TestWebServer : public httplib::Server {
public:
    // Once it knows its answers. Gives its address, with a slash at the end.
    std::string Begin() {
        set_keep_alive_max_count(1);  // or stopping would wait for idle connections
        const int port = bind_to_any_port("127.0.0.1");
        _serving = std::jthread([this] { listen_after_bind(); });
        while (!is_running()) std::this_thread::yield();  // before that it would not hear a stop
        return "http://127.0.0.1:" + std::to_string(port) + "/";
    }
    ~TestWebServer() override { stop(); }

private:
    std::jthread _serving;
};
