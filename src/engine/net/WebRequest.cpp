/*
 * Takes a request from its start to its completion. Start hands a transfer to the network thread,
 * or goes to AnswerFalsely when a fake is set. Both ways end in Complete, which lets a subclass
 * examine the answer, stores it and then tells the listeners. Meanwhile the request is held by a
 * Ref that is tested after each wait, as it may have been dropped.
 */
#include "engine/net/WebRequest.h"

#include "base/Post.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "engine/assets/Texture.h"
#include "engine/net/WebThread.h"

namespace Engine {

static std::function<WebAnswer(const WebQuery&)> fake;
static std::function<double(const WebQuery&)> fakeDelay;

WebRequest::WebRequest(std::string method, std::string url)
{
    _query.method = std::move(method);
    _query.url = std::move(url);
}

WebRequest::~WebRequest()
{
    if (_transfer)
        WebThread::BreakOff(*_transfer);
}

void WebRequest::Start()
{
    // -1 means not started; the frame kept here also lets Deliver notice an answer within the same
    // frame.
    if (std::exchange(_startFrame, Time::Frame()) >= 0)
        throw std::logic_error("a web request is started once; each attempt needs its own");
    if (fake) {
        AnswerFalsely(this);
        return;
    }

    _transfer = std::make_shared<WebTransfer>(_query);
    // Set before the thread gets the transfer, which may finish at any moment after that.
    _transfer->done = [request = Ref(this)](WebAnswer answer) {
        Post([request, answer = std::move(answer)]() mutable { Deliver(request, std::move(answer)); });
    };
    WebThread::Start(_transfer);
}

Task<void> WebRequest::AnswerFalsely(Ref<WebRequest> request)
{
    co_await NextFrame();
    if (!request || !fake)
        co_return;
    WebAnswer answer;
    try {
        answer = fake(request->_query);
    } catch (const std::exception& error) { // else whoever asked would wait for ever
        answer = WebAnswer::Failed(WebResult::ConnectionError, error.what());
    }
    // With a delay of 90 and a timeout of 0 it waits 60 seconds and then fails; a delay of 5 gives
    // the fake's answer after 5.
    if (double delay = fakeDelay ? fakeDelay(request->_query) : 0; delay > 0) {
        double timeout = request->_query.timeout > 0 ? request->_query.timeout : 60;
        co_await RealSeconds(std::min(delay, timeout));
        if (!request)
            co_return;
        if (delay > timeout)
            answer = WebAnswer::Failed(WebResult::ConnectionError, "it took too long");
    }
    request->Complete(std::move(answer));
}

Task<void> WebRequest::Deliver(Ref<WebRequest> request, WebAnswer answer)
{
    if (request && request->_startFrame == Time::Frame())
        co_await NextFrame();
    if (request)
        request->Complete(std::move(answer));
}

// Examine comes first because it may still turn a success into an error. After Invoke no member
// may be touched, as the request can be gone.
void WebRequest::Complete(WebAnswer answer)
{
    Examine(answer);
    _answer = std::move(answer);
    auto completion = _completion; // a handler may drop the request
    COMPLETED.Invoke();
    completion.Set();
}

TextureRequest::TextureRequest(std::string url) : WebRequest("GET", std::move(url))
{
    _query.allowsFiles = true;
}

void TextureRequest::Examine(WebAnswer& answer)
{
    if (answer.result != WebResult::Success)
        return;
    if (auto texture = Texture::Decode(answer.body ? ByteView(*answer.body) : ByteView())) {
        _texture = std::make_shared<Texture>(std::move(*texture));
        return;
    }
    // Status and body stay, so a 200 without a picture keeps its 200 but ends as a data error.
    answer.result = WebResult::DataError;
    answer.error = "the answer is no picture";
}

void Web::TellGzipFailed()
{
    Post([] { GZIP_FAILED.Invoke(); });
}

void Web::Fake(
    std::function<WebAnswer(const WebQuery&)> handler, std::function<double(const WebQuery&)> getDelay)
{
    fake = std::move(handler);
    fakeDelay = std::move(getDelay);
}

void Web::Stop()
{
    // Reports that TellGzipFailed has already posted find none of the old handlers after this.
    GZIP_FAILED.Clear();
    fake = nullptr;
    WebThread::Stop();
}

}
