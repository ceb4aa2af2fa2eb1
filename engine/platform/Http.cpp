/*
 * Sends requests with libcurl on one worker thread and brings the replies back to the frame loop
 * of the sender. SendAsync wraps a request in a Transfer and queues it with the Worker, which
 * begins it, lets curl call back as data arrive, and finishes it by posting the reply to the loop,
 * where Answer wakes the waiting task. When the scope ends, Abort sets a flag that the body and
 * progress callbacks and Finish read under the mutex of the transfer.
 */
#include "engine/platform/Http.h"

#include <algorithm>
#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include <curl/curl.h>

#include "engine/base/Frame.h"
#include "engine/base/Text.h"

namespace {

// Seconds to connect when a request sets no SilenceLimit: with a SilenceLimit of 5 curl gets 5000
// ms, with 0 it gets 20000.
constexpr double ConnectLimit = 20;
constexpr long MostRedirections = 10;  // some networks lead in a circle until somebody has signed in
std::atomic<int> underWay = 0;

bool SameName(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char x, char y) { return std::tolower(x) == std::tolower(y); });
}

// One request on its way. The worker touches it until it is answered; ending it waits for a piece that is just
// being received, so that nothing is received afterwards.
class Transfer {
public:
    explicit Transfer(HttpRequest request) : _request(std::move(request)) {}
    ~Transfer() {
        // Both calls accept null, which is what a transfer that was never begun still holds.
        curl_slist_free_all(_headers);
        curl_easy_cleanup(_curl);
    }

    CURL* Begin();
    void Finish(CURLcode result, const std::shared_ptr<Transfer>& self);
    void Abort() {
        std::lock_guard lock(_mutex);
        _aborted = true;
    }

    Signal<HttpReply> Answer;

private:
    static size_t WhenHeader(char* text, size_t, size_t size, Transfer* transfer);
    static size_t WhenBody(char* bytes, size_t, size_t size, Transfer* transfer);
    // Anything but 0 makes curl end the transfer. Curl calls this even while no data arrive, so a
    // silent request can be aborted too.
    static int WhenProgress(Transfer* transfer, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
        std::lock_guard lock(transfer->_mutex);
        return transfer->_aborted;
    }
    int Status() const {
        long status = 0;
        curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &status);
        return int(status);
    }

    HttpRequest _request;
    HttpReply _reply;
    // Taken where SendAsync creates the transfer, not on the worker, so that the reply goes back
    // to the sender's loop.
    FrameLoop& _loop = FrameLoop::Current();
    CURL* _curl = nullptr;
    curl_slist* _headers = nullptr;
    std::mutex _mutex;
    bool _aborted = false;
};

// Runs on the worker. Curl copies the URL, but only points to the body and the header list, so
// _request and _headers must stay unchanged until the transfer is over.
CURL* Transfer::Begin() {
    _curl = curl_easy_init();
    // curl_easy_setopt is variadic and converts nothing: a number must already be a long or a
    // curl_off_t, as the option demands. Hence 1L and the casts.
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_curl, option, value); };
    set(CURLOPT_URL, _request.Url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, MostRedirections);
    set(CURLOPT_NOSIGNAL, 1L);
    if (_request.Url.starts_with("http://127.0.0.1:")) set(CURLOPT_PROXY, "");  // no proxy can reach this machine
    set(CURLOPT_TIMEOUT_MS, long(_request.Limit * 1000));
    set(CURLOPT_CONNECTTIMEOUT_MS,
        long((_request.SilenceLimit > 0 ? _request.SilenceLimit : ConnectLimit) * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, long(SlowestTransfer));
    set(CURLOPT_LOW_SPEED_TIME, long(_request.SilenceLimit));
    for (const auto& [name, value] : _request.Headers)
        _headers = curl_slist_append(_headers, (name + ": " + value).c_str());
    if (_request.Body) {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDS, _request.Body->data());
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_request.Body->size()));
        _headers = curl_slist_append(_headers, "Expect:");  // don't ask first whether a large body is welcome
    }
    set(CURLOPT_HTTPHEADER, _headers);
    set(CURLOPT_HEADERFUNCTION, &WhenHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &WhenBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &WhenProgress);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_PRIVATE, this);
    return _curl;
}

size_t Transfer::WhenHeader(char* text, size_t, size_t size, Transfer* transfer) {
    std::string_view line(text, size);
    auto& headers = transfer->_reply.Headers;
    if (line.starts_with("HTTP/")) headers.clear();  // those before belong to a redirection
    const size_t colon = line.find(':');
    // The status line and the empty line at the end have no colon. They still return their full
    // size, as any other count makes curl end the transfer.
    if (colon == std::string_view::npos) return size;
    headers.push_back({std::string(Trim(line.substr(0, colon))), std::string(Trim(line.substr(colon + 1)))});
    return size;
}

size_t Transfer::WhenBody(char* bytes, size_t, size_t size, Transfer* transfer) {
    // Held while Receive runs, which is what makes Abort wait for it. Receive must therefore not
    // abort its own transfer: the mutex can't be locked twice by one thread.
    std::lock_guard lock(transfer->_mutex);
    if (transfer->_aborted) return 0;
    if (transfer->_request.Receive)
        return transfer->_request.Receive(transfer->Status(), {bytes, size}) ? size : 0;
    std::string& body = transfer->_reply.Body;
    // Exactly LargestReply bytes still fit. One more drops the body, and the 0 makes curl report a
    // write error, after which Finish leaves TooLong as it is.
    if (body.size() + size > LargestReply) {
        body.clear();
        transfer->_reply.Outcome = eHttp::TooLong;
        return 0;
    }
    body.append(bytes, size);
    return size;
}

// Outcome starts as NoConnection and stays so for any curl error but the one from a body that is
// too long. A 404 that arrives whole is CURLE_OK and becomes ErrorStatus.
void Transfer::Finish(CURLcode result, const std::shared_ptr<Transfer>& self) {
    _reply.Status = Status();
    _reply.TimedOut = result == CURLE_OPERATION_TIMEDOUT;
    if (result == CURLE_OK) _reply.Outcome = _reply.Status >= 400 ? eHttp::ErrorStatus : eHttp::Delivered;
    _reply.Reason = _reply.Outcome == eHttp::TooLong ? "it is too long"
                    : result != CURLE_OK             ? curl_easy_strerror(result)
                                                     : "status " + std::to_string(_reply.Status);
    std::lock_guard lock(_mutex);
    // Posting under the lock means that once Abort has returned, nothing more is posted. The copy
    // of `self` keeps the transfer alive until the loop has run this.
    if (!_aborted) _loop.Post([self] { self->Answer.Set(std::move(self->_reply)); });
}

// Moves all transfers on one thread.
class Worker {
public:
    static Worker& Get() {
        static Worker worker;
        return worker;
    }

    void Add(std::shared_ptr<Transfer> transfer) {
        // Counted before it is queued, or the worker could finish it and count down first.
        underWay++;
        {
            std::lock_guard lock(_mutex);
            _coming.push_back(std::move(transfer));
        }
        Wake();
    }
    // May be called from any thread; it cuts short the poll in Run.
    void Wake() { curl_multi_wakeup(_multi); }

private:
    Worker() : _thread([this](std::stop_token stop) { Run(stop); }) {}
    ~Worker() {
        // The thread must be gone before _running and _multi are touched here. Curl wants the
        // handles removed from the multi handle before they are cleaned up, and the multi handle
        // to go last.
        _thread.request_stop();
        Wake();
        _thread.join();
        for (const auto& [curl, transfer] : _running) curl_multi_remove_handle(_multi, curl);
        _running.clear();
        curl_multi_cleanup(_multi);
    }

    void Run(std::stop_token stop) {
        while (!stop.stop_requested()) {
            BeginNew();
            int running = 0;
            curl_multi_perform(_multi, &running);
            int left = 0;
            // Finish removes the handle, which makes the message invalid, so handle and result are
            // passed by value.
            while (const CURLMsg* message = curl_multi_info_read(_multi, &left))
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            // A wake-up that comes before the poll begins makes it return at once, so a request
            // added since BeginNew doesn't wait out the second.
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
    }
    void BeginNew() {
        std::vector<std::shared_ptr<Transfer>> coming;
        {
            std::lock_guard lock(_mutex);
            // Swapped out, so that senders aren't held up while curl sets up the transfers.
            coming.swap(_coming);
        }
        for (auto& transfer : coming) {
            CURL* curl = transfer->Begin();
            curl_multi_add_handle(_multi, curl);
            _running.emplace(curl, std::move(transfer));
        }
    }
    void Finish(CURL* curl, CURLcode result) {
        curl_multi_remove_handle(_multi, curl);
        const auto transfer = std::move(_running.extract(curl).mapped());
        transfer->Finish(result, transfer);
        // Only after the reply was posted, as RequestsUnderWay promises.
        underWay--;
    }

    // The global setup has to come before any other use of curl.
    CURLM* _multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    std::mutex _mutex;
    std::vector<std::shared_ptr<Transfer>> _coming;
    std::map<CURL*, std::shared_ptr<Transfer>> _running;
    std::jthread _thread;  // last: it uses all of the above
};

}  // namespace

// The first of several with the same name wins. The view points into this reply and must not
// outlive it.
std::string_view HttpReply::Header(std::string_view name) const {
    const auto found =
        std::ranges::find_if(Headers, [&](const HttpHeader& it) { return SameName(it.Name, name); });
    return found == Headers.end() ? std::string_view() : found->Value;
}

int RequestsUnderWay() { return underWay; }

Task<HttpReply> SendAsync(HttpRequest request, Scope& scope) {
    const auto transfer = std::make_shared<Transfer>(std::move(request));
    Scope sending(scope);  // ends at once with the outer one, not only when this task gets its next turn
    sending.WhenEnds([transfer] {
        transfer->Abort();
        // Without this the worker might sleep on in its poll for up to a second before curl asks
        // WhenProgress.
        Worker::Get().Wake();
    });
    Worker::Get().Add(transfer);
    co_return co_await transfer->Answer.Wait(scope);
}
