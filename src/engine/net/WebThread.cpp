#include "engine/net/WebThread.h"

#include "base/Text.h"
#include "base/Zip.h"
#include "engine/net/WebRequest.h"

#include <condition_variable>
#include <mutex>
#include <thread>

#include <curl/curl.h>

namespace Engine {

namespace {

template <auto Free> struct Freeing {
    template <class T> void operator()(T* object) const { Free(object); }
};

constexpr int maxHeaders = 1000; // a server that sends them without end must not hold up the other requests
constexpr int maxPerHost = 16;   // more would use up the files that a phone lets a program open

// Off for the rest of the run once something on the way has damaged a packed answer.
std::atomic<bool> wantsGzip = true;

// A transfer in the hands of the library.
class RunningTransfer {
public:
    explicit RunningTransfer(std::shared_ptr<WebTransfer> transfer);

    CURL* Handle() const { return _handle.get(); }
    bool IsWanted() const { return _transfer->isWanted; }
    bool IsDelayed() const { return _isDelayed; }
    const std::string& Host() const { return _transfer->host; }
    // False: the answer came packed and damaged, and the request has to be sent again.
    bool Finish(CURLcode code);
    const std::shared_ptr<WebTransfer>& Transfer() const { return _transfer; }

private:
    void Configure();
    void ConfigureMethod();
    void ConfigureHeaders();
    bool IsPacked() const;
    WebAnswer AnswerFor(CURLcode code);

    static int RefuseRepetition(void* self, char*, char*, int, int);
    static size_t TakeHeader(char* text, size_t, size_t size, void* self);
    static size_t TakeBody(char* bytes, size_t, size_t size, void* self);

    template <class Value> void Set(CURLoption option, Value value)
    {
        curl_easy_setopt(_handle.get(), option, value);
    }

    std::shared_ptr<WebTransfer> _transfer;
    std::unique_ptr<CURL, Freeing<&curl_easy_cleanup>> _handle{curl_easy_init()};
    std::unique_ptr<curl_slist, Freeing<&curl_slist_free_all>> _headerLines;
    WebHeaders _headers;
    int _headerCount = 0;
    std::vector<uint8_t> _body;
    const bool _wantsGzip = wantsGzip;
    bool _isDamaged = false;
    bool _isDelayed = false; // says its server
    bool _isTooLarge = false;
    long _bytesBefore = LONG_MAX; // sent before the present attempt; a proxy wants some before the first one
};

RunningTransfer::RunningTransfer(std::shared_ptr<WebTransfer> transfer) : _transfer(std::move(transfer))
{
    Configure();
    ConfigureMethod();
    ConfigureHeaders();
}

// Redirects are not followed and certificates are checked: both are the library's own defaults.
void RunningTransfer::Configure()
{
    const WebQuery& query = _transfer->query;
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_URL, query.url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, query.httpsOnly     ? "https"
                               : query.allowsFiles ? "http,https,file"
                                                   : "http,https");
    constexpr long longest = 1'000'000; // the library takes no larger number
    Set(CURLOPT_TIMEOUT, std::min(query.timeout > 0 ? long(query.timeout) : 60, longest));
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L); // a slow search for one host's address must not hold up the others
    if (_wantsGzip)
        Set(CURLOPT_ACCEPT_ENCODING, "gzip");
    Set(CURLOPT_HTTP_CONTENT_DECODING, 0L); // the library takes what was cut short for complete
    Set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    Set(CURLOPT_HEADERDATA, this);
    Set(CURLOPT_WRITEFUNCTION, &TakeBody);
    Set(CURLOPT_WRITEDATA, this);
}

void RunningTransfer::ConfigureMethod()
{
    const WebQuery& query = _transfer->query;
    if (query.method == "HEAD")
        Set(CURLOPT_NOBODY, 1L);
    else if (query.method == "POST" || !query.body.empty()) {
        Set(CURLOPT_POST, 1L);
        Set(CURLOPT_POSTFIELDS, query.body.empty() ? "" : reinterpret_cast<const char*>(query.body.data()));
        Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(query.body.size()));
        Set(CURLOPT_PREREQFUNCTION, &RefuseRepetition);
        Set(CURLOPT_PREREQDATA, this);
    }
    Set(CURLOPT_CUSTOMREQUEST, query.method.c_str());
}

void RunningTransfer::ConfigureHeaders()
{
    auto add = [&](const std::string& line) {
        curl_slist* lines = curl_slist_append(_headerLines.get(), line.c_str());
        _headerLines.release();
        _headerLines.reset(lines);
    };
    add("Expect:"); // without a value the library leaves its own header out
    if (!_transfer->query.headers.Find("Content-Type"))
        add("Content-Type:");
    for (const auto& [name, value] : _transfer->query.headers)
        add(value.empty() ? name + ";" : name + ": " + value);
    Set(CURLOPT_HTTPHEADER, _headerLines.get());
}

// The library asks again when a connection breaks that had served before. By then the server may have done
// what it was asked.
int RunningTransfer::RefuseRepetition(void* self, char*, char*, int, int)
{
    auto& transfer = *static_cast<RunningTransfer*>(self);
    long sentBytes = 0;
    curl_easy_getinfo(transfer.Handle(), CURLINFO_REQUEST_SIZE, &sentBytes);
    return sentBytes > std::exchange(transfer._bytesBefore, sentBytes) ? CURL_PREREQFUNC_ABORT
                                                                       : CURL_PREREQFUNC_OK;
}

size_t RunningTransfer::TakeHeader(char* text, size_t, size_t size, void* self)
{
    auto& transfer = *static_cast<RunningTransfer*>(self);
    transfer._isTooLarge = ++transfer._headerCount > maxHeaders;
    if (transfer._isTooLarge)
        return 0; // ends the transfer

    WebHeaders& headers = transfer._headers;
    std::string_view line(text, size);
    if (line.starts_with("HTTP/")) {
        headers = {}; // those so far belong to an interim answer
        transfer._isDelayed = line.find(" 102 ") != line.npos;
    } else if (size_t colon = line.find(':'); colon != line.npos)
        headers.Receive(line.substr(0, colon), Trim(line.substr(colon + 1)));
    return size;
}

size_t RunningTransfer::TakeBody(char* bytes, size_t, size_t size, void* self)
{
    auto& transfer = *static_cast<RunningTransfer*>(self);
    int64_t limit = transfer._transfer->query.maxBytes;
    if (transfer.IsPacked())
        limit += limit / 1000 + 100; // what can't get smaller, such as a picture, gets a little longer
    transfer._isTooLarge = int64_t(transfer._body.size() + size) > limit;
    if (transfer._isTooLarge)
        return 0; // ends the transfer
    transfer._body.insert(transfer._body.end(), bytes, bytes + size);
    return size;
}

bool RunningTransfer::IsPacked() const
{
    const std::string* packing = _headers.Find("Content-Encoding");
    return packing && !EqualsIgnoringCase(*packing, "identity");
}

WebAnswer RunningTransfer::AnswerFor(CURLcode code)
{
    const auto tooLarge = WebAnswer::Failed(WebResult::DataError, "the answer is larger than allowed");
    if (_isTooLarge)
        return tooLarge;
    if (code == CURLE_ABORTED_BY_CALLBACK)
        code = CURLE_GOT_NOTHING; // what the first attempt ended with
    if (code != CURLE_OK)
        return WebAnswer::Failed(WebResult::ConnectionError, curl_easy_strerror(code));

    if (IsPacked() && !_body.empty()) {
        auto unpacked = Decompress(_body, size_t(_transfer->query.maxBytes));
        _isDamaged =
            !unpacked && ByteView(_body).Text().starts_with("\x1F\x8B"); // else it isn't packed at all
        if (_isDamaged)
            return WebAnswer::Failed(WebResult::DataError, "the answer is damaged or larger than allowed");
        if (unpacked)
            _body = std::move(*unpacked);
        else if (std::ssize(_body) > _transfer->query.maxBytes)
            return tooLarge;
    }

    long status = 0;
    curl_easy_getinfo(_handle.get(), CURLINFO_RESPONSE_CODE, &status);
    return WebAnswer::Of(status ? status : 200, _body, std::move(_headers)); // files have none
}

bool RunningTransfer::Finish(CURLcode code)
{
    WebAnswer answer = AnswerFor(code);
    if (_isDamaged && _wantsGzip) {
        if (wantsGzip.exchange(false))
            Web::TellGzipFailed();
        return false;
    }
    _transfer->done(std::move(answer));
    return true;
}

class Thread {
public:
    Thread() : _thread([this] { Run(); }) {}
    ~Thread()
    {
        _isStopping = true;
        Wake();
        _thread.join();
    }

    void Add(std::shared_ptr<WebTransfer> transfer)
    {
        {
            std::lock_guard lock(_mutex);
            _coming.push_back(std::move(transfer));
            _isWaiting = true;
        }
        Wake();
    }

    void WaitForAnswers()
    {
        std::unique_lock lock(_mutex);
        _answered.wait(lock, [this] { return !_isWaiting; });
    }

    void Wake() { curl_multi_wakeup(_multi.get()); }

private:
    void Run()
    {
        while (!_isStopping) {
            int count = 0;
            curl_multi_perform(_multi.get(), &count);
            FinishDone();
            DropUnwanted();
            StartComing();
            curl_multi_poll(_multi.get(), nullptr, 0, 1000, nullptr);
        }
        while (!_running.empty())
            Remove(*_running.back());
    }

    // Whoever finds no room waits here and not in the library, where the time limit would run already.
    void StartComing()
    {
        std::lock_guard lock(_mutex);
        std::erase_if(_coming, [&](const auto& transfer) {
            if (!transfer->isWanted)
                return true;
            if (std::ranges::count(_running, transfer->host, &RunningTransfer::Host) == maxPerHost)
                return false;
            _running.push_back(std::make_unique<RunningTransfer>(transfer));
            curl_multi_add_handle(_multi.get(), _running.back()->Handle());
            return true;
        });
        _isWaiting = !std::ranges::all_of(_running, &RunningTransfer::IsDelayed);
        if (!_isWaiting)
            _answered.notify_all();
    }

    void DropUnwanted()
    {
        for (size_t i = _running.size(); i-- > 0;) {
            if (!_running[i]->IsWanted())
                Remove(*_running[i]);
        }
    }

    void FinishDone()
    {
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(_multi.get(), &left)) {
            CURLcode code = message->data.result;
            RunningTransfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            if (!transfer->Finish(code))
                Add(transfer->Transfer());
            Remove(*transfer);
        }
    }

    void Remove(RunningTransfer& transfer)
    {
        curl_multi_remove_handle(_multi.get(), transfer.Handle());
        std::erase_if(_running, [&](const auto& held) { return held.get() == &transfer; });
    }

    std::unique_ptr<CURLM, Freeing<&curl_multi_cleanup>> _multi{curl_multi_init()};
    std::vector<std::unique_ptr<RunningTransfer>> _running;
    std::mutex _mutex;
    std::vector<std::shared_ptr<WebTransfer>> _coming;
    bool _isWaiting = false; // for a server that hasn't said that it takes its time
    std::condition_variable _answered;
    std::atomic<bool> _isStopping = false;
    std::thread _thread; // last: it uses all of the above
};

std::unique_ptr<Thread> thread; // started, used and stopped by the main one

}

void WebThread::Start(std::shared_ptr<WebTransfer> transfer)
{
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (isReady != CURLE_OK)
        throw std::runtime_error("the network library does not start");
    if (!thread)
        thread = std::make_unique<Thread>();
    thread->Add(std::move(transfer));
}

void WebThread::BreakOff(WebTransfer& transfer)
{
    transfer.isWanted = false;
    if (thread)
        thread->Wake();
}

void WebThread::WaitForAnswers()
{
    if (thread)
        thread->WaitForAnswers();
}

void WebThread::Stop()
{
    thread.reset();
    wantsGzip = true;
}

}
