#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "engine/net/WebAnswer.h"

namespace Engine {

class Texture;
struct WebTransfer;

// One attempt at one address. It follows no redirect: whoever asks sees the 302 and decides.
//
//     WebRequest request("POST", url);
//     request.SetHeader("Content-Type", "application/json");
//     request.SetBody(text);
//     request.Start();
//     co_await request;
//
// Dropping the request breaks it off, and nothing more is heard of it.
class WebRequest : public Tracked {
public:
    WebRequest(std::string method, std::string url);
    explicit WebRequest(WebQuery query) : _query(std::move(query)) {}
    WebRequest(const WebRequest&) = delete;
    ~WebRequest() override;

    void SetHeader(std::string_view name, std::string_view value) { _query.headers.Set(name, value); }
    const std::string* Header(std::string_view name) const { return _query.headers.Find(name); }
    void SetBody(ByteView body) { _query.body.assign(body.begin(), body.end()); }
    void SetTimeout(int32_t seconds) { _query.timeout = seconds; }
    void SetMaxBytes(int64_t count) { _query.maxBytes = count; }
    void SetHttpsOnly() { _query.httpsOnly = true; } // for addresses that other players chose

    void Start();

    // Once, on the main thread, in a later frame than the start.
    Event<> COMPLETED;
    Task<void> GetTask() const { return _completion.GetTask(); }

    const std::string& Url() const { return _query.url; }
    WebResult Result() const { return _answer.result; }
    int64_t Status() const { return _answer.status; }
    const std::string& Error() const { return _answer.error; }
    const std::optional<WebHeaders>& Headers() const { return _answer.headers; }
    const std::optional<std::vector<uint8_t>>& Body() const { return _answer.body; }
    const WebAnswer& Answer() const { return _answer; } // all of it

protected:
    virtual void Examine(WebAnswer& answer) {} // before anybody hears of it

    WebQuery _query;

private:
    static Task<void> AnswerFalsely(Ref<WebRequest> request);
    static Task<void> Deliver(Ref<WebRequest> request, WebAnswer answer);
    void Complete(WebAnswer answer);

    WebAnswer _answer{.result = WebResult::InProgress};
    Completion<> _completion;
    std::shared_ptr<WebTransfer> _transfer;
    int64_t _startFrame = -1; // before the start
};

// A picture from the web or from a file:// address. One that can't be read is a data error.
class TextureRequest : public WebRequest {
public:
    explicit TextureRequest(std::string url);

    std::shared_ptr<Texture> GetTexture() const { return _texture; } // none without success

private:
    void Examine(WebAnswer& answer) override;

    std::shared_ptr<Texture> _texture;
};

namespace Web {

// A packed answer came damaged. From now on, and for that request once more, answers are asked for unpacked.
inline Event<> GZIP_FAILED;
void TellGzipFailed(); // from any thread

// From now on every request is answered by this function, one frame after its start. None: the network again.
// The other one says how many seconds an answer takes.
void Fake(std::function<WebAnswer(const WebQuery&)> handler,
    std::function<double(const WebQuery&)> getDelay = nullptr);

// Breaks off all requests and ends the network thread. The next request starts another one.
void Stop();

}

}
