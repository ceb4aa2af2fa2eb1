#pragma once

#include <sys/types.h>

#include <filesystem>
#include <string>

class Json;

// A game server with no accounts yet, as a process of its own on any free port. It ends with this one.
class ServerProcess {
public:
    // The folder is emptied and takes its accounts and its log. Throws std::runtime_error when it doesn't start.
    explicit ServerProcess(const std::filesystem::path& folder);
    ServerProcess(const ServerProcess&) = delete;
    ~ServerProcess();

    const std::string& Address() const { return _address; }  // ends with a slash

    // One of server/TestSwitches.h. It has been set when this returns; a refusal is a std::runtime_error.
    void Switch(const std::string& name, const Json& to) const;

private:
    pid_t _process = 0;
    std::string _address;
};
