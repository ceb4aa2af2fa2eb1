#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <vector>

// A game server that says what it is told to, by the path of the request ("Mail/GetList").
class TestServer {
public:
    TestServer();
    ~TestServer();

    std::string Address() const;
    // From now on, with a reply of this ePacketType. It need not name its number.
    void Answer(const std::string& path, const std::string& type, const std::string& reply);
    // The paths since the last call.
    std::vector<std::string> Asked();
    // What has been sent there, ever.
    std::vector<std::string> Bodies(const std::string& path) const;

    std::atomic<bool> Holds = false;  // its answers back, and the content

private:
    struct State;
    std::unique_ptr<State> _state;
};
