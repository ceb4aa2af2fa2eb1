/*
 * Runs the game server as a child process for as long as the object lives. The constructor returns
 * only once the server's address stands in its log, so Switch can be used at once; Switch posts
 * JSON to the server's test paths and throws on failure.
 */
#include "tools/tour/ServerProcess.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>
#include <thread>

#include <httplib.h>

#include "engine/base/fields/Json.h"
#include "engine/platform/Files.h"

namespace {

constexpr int LongestAnswer = 60;  // seconds

// Empty until the server has told it.
std::string AddressIn(const std::string& log) {
    const size_t begin = log.find("http://"), end = log.find('\n', begin);
    return end == log.npos ? "" : log.substr(begin, end - begin);
}

}  // namespace

ServerProcess::ServerProcess(const std::filesystem::path& folder) {
    // Whatever the folder held is lost. A log left from an earlier run would otherwise give a
    // stale address.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    const std::filesystem::path programs = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::filesystem::path program = programs / "galvorne-server", content = programs / "../content";
    const std::filesystem::path log = folder / "server.log", accounts = folder / "accounts.db";

    _process = fork();
    if (_process < 0) throw std::runtime_error("there is no process left for the game server");
    if (_process == 0) {
        // Linux then ends the server even if this process crashes. The signal is tied to the
        // thread that forked, so that thread has to live as long as the server is needed.
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        const int file = creat(log.c_str(), 0644);
        dup2(file, STDOUT_FILENO);
        dup2(file, STDERR_FILENO);
        execl(program.c_str(), program.c_str(), "--test", "--port", "0", "--content", content.c_str(),
              "--accounts", accounts.c_str(), nullptr);
        // Reached only when execl fails. _exit skips the exit handlers and buffers copied from the
        // parent, which notices the end through waitpid.
        _exit(1);
    }
    while ((_address = AddressIn(ReadFile(log).value_or(""))).empty()) {
        // With WNOHANG, 0 means that the child still runs. There is no time limit while it does.
        if (waitpid(_process, nullptr, WNOHANG) != 0)
            throw std::runtime_error(program.string() + " did not start. " + ReadFile(log).value_or(""));
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

ServerProcess::~ServerProcess() {
    kill(_process, SIGTERM);
    // Waiting leaves no zombie, and the server has finished with its files by the time this
    // returns.
    waitpid(_process, nullptr, 0);
}

void ServerProcess::Switch(const std::string& name, const Json& to) const {
    // Drops the last character of the address, as the path below brings its own slash.
    httplib::Client client(_address.substr(0, _address.size() - 1));
    client.set_read_timeout(LongestAnswer);
    client.set_tcp_nodelay(true);
    const auto reply = client.Post("/test/" + name, to.Write(), "application/json");
    if (!reply) throw std::runtime_error("the game server doesn't answer any more");
    if (reply->status != 200) throw std::runtime_error("the game server says: " + reply->body);
}
