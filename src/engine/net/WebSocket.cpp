#include "base/Precompiled.h" // first: this source is compiled without the header that the others begin with

#include "engine/net/WebSocket.h"

#include "base/Post.h"

#include <thread>

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

namespace Engine {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::awaitable;
using asio::use_awaitable;
using boost::system::system_error;

// The part of a socket that lives on the network's thread.
class SocketConnection {
public:
    virtual ~SocketConnection() = default;

    virtual awaitable<void> Open() = 0;
    virtual awaitable<void> Write(std::string text) = 0;
    virtual awaitable<std::string> Read() = 0;
    virtual awaitable<void> Close() = 0;

    std::atomic<bool> isDropped = false; // the main thread wants to hear no more
};

namespace {

using TcpStream = beast::tcp_stream;
using TlsStream = beast::ssl_stream<TcpStream>;

// All connections share one thread. It sleeps while there are none and ends with the program, whatever they
// still wait for.
class NetworkThread {
public:
    NetworkThread()
    {
        OPENSSL_init_ssl(0, nullptr); // first, so that it is cleaned up when this thread has ended
        _thread = std::thread([this] {
            auto work = asio::make_work_guard(context);
            context.run();
        });
    }
    ~NetworkThread()
    {
        context.stop();
        _thread.join();
    }

    asio::io_context& context =
        *new asio::io_context(1); // for ever: connections may end later than the thread

private:
    std::thread _thread;
};

asio::io_context& Network()
{
    static NetworkThread thread;
    return thread.context;
}

asio::ssl::context& Certificates()
{
    static asio::ssl::context* const certificates = [] {
        auto* context = new asio::ssl::context(asio::ssl::context::tls_client);
        context->set_default_verify_paths();
        context->set_verify_mode(asio::ssl::verify_peer);
        return context;
    }();
    return *certificates;
}

template <class Stream> class ConnectionOver final : public SocketConnection {
public:
    template <class... Args>
    ConnectionOver(const Url& url, WebHeaders headers, Args&... args)
        : _url(url),
          _headers(std::move(headers)),
          _stream(Network(), args...)
    {}

    awaitable<void> Open() override
    {
        asio::ip::tcp::resolver resolver(Network());
        std::string port = std::to_string(_url.port);
        auto addresses = co_await resolver.async_resolve(_url.host, port, use_awaitable);
        if (isDropped)
            throw system_error(asio::error::operation_aborted); // connecting would open it again

        TcpStream& tcp = beast::get_lowest_layer(_stream);
        tcp.expires_after(patience);
        co_await tcp.async_connect(addresses, use_awaitable);
        if constexpr (std::same_as<Stream, TlsStream>)
            co_await Secure();
        tcp.expires_never(); // from here on the stream itself watches the time

        _stream.set_option(websocket::stream_base::timeout{patience, patience, true});
        _stream.set_option(websocket::stream_base::decorator([this](websocket::request_type& request) {
            for (const auto& [name, value] : _headers)
                request.set(name, value);
        }));
        co_await _stream.async_handshake(_url.host + ":" + port, _url.target, use_awaitable);
    }

    // Sends the texts one after the other, in order of the calls.
    awaitable<void> Write(std::string text) override
    {
        for (uint32_t ticket = _lastTicket++; ticket != _servedTicket;)
            co_await _served.async_wait(asio::as_tuple(use_awaitable));

        auto [error, size] = co_await _stream.async_write(asio::buffer(text), asio::as_tuple(use_awaitable));
        ++_servedTicket;
        _served.cancel(); // wakes all who wait
        if (error)
            throw system_error(error);
    }

    awaitable<std::string> Read() override
    {
        std::string text;
        auto buffer = asio::dynamic_buffer(text);
        co_await _stream.async_read(buffer, use_awaitable);
        co_return text;
    }

    awaitable<void> Close() override
    {
        if (_stream.is_open())
            co_await _stream.async_close(websocket::close_code::normal, use_awaitable);
        else
            beast::get_lowest_layer(_stream).close();
    }

private:
    static constexpr std::chrono::seconds patience{30};

    awaitable<void> Secure()
    {
        TlsStream& stream = _stream.next_layer();
        if (!SSL_set_tlsext_host_name(stream.native_handle(), _url.host.c_str()))
            throw system_error(asio::error::invalid_argument);
        stream.set_verify_callback(asio::ssl::host_name_verification(_url.host));
        co_await stream.async_handshake(asio::ssl::stream_base::client, use_awaitable);
    }

    Url _url;
    WebHeaders _headers;
    websocket::stream<Stream, false> _stream; // without compression
    uint32_t _lastTicket = 0;
    uint32_t _servedTicket = 0;
    asio::steady_timer _served{Network(), asio::steady_timer::time_point::max()};
};

std::shared_ptr<SocketConnection> MakeConnection(const Url& url, WebHeaders headers)
{
    if (url.scheme == "wss" || url.scheme == "https")
        return std::make_shared<ConnectionOver<TlsStream>>(url, std::move(headers), Certificates());
    return std::make_shared<ConnectionOver<TcpStream>>(url, std::move(headers));
}

template <class Result, class... Args>
awaitable<void> Complete(Completion<Result> completion, std::shared_ptr<SocketConnection> connection,
    awaitable<Result> (SocketConnection::*operation)(Args...), Args... args)
{
    try {
        if constexpr (std::is_void_v<Result>) {
            co_await ((*connection).*operation)(std::move(args)...);
            completion.Set();
        } else {
            completion.Set(co_await ((*connection).*operation)(std::move(args)...));
        }
    } catch (const system_error& error) {
        // Only the main thread knows whether the socket is still there; else the task is called off.
        Post([completion, connection, reason = error.code().message()] {
            if (!connection->isDropped)
                completion.Fail(WebSocketError(reason));
        });
    }
}

// Starts an operation on the network's thread; the task is for the main one.
template <class Result, class... Args>
Task<Result> Run(std::shared_ptr<SocketConnection> connection,
    awaitable<Result> (SocketConnection::*operation)(Args...), Args... args)
{
    Completion<Result> completion;
    asio::co_spawn(
        Network(), Complete(completion, connection, operation, std::move(args)...), asio::detached);
    return completion.GetTask();
}

}

WebSocket::WebSocket(const Url& url, WebHeaders headers)
    : _connection(MakeConnection(url, std::move(headers)))
{}

WebSocket::~WebSocket()
{
    _connection->isDropped = true;
    Run(_connection, &SocketConnection::Close);
}

Task<void> WebSocket::Open()
{
    return Run(_connection, &SocketConnection::Open);
}

Task<void> WebSocket::Send(std::string text)
{
    return Run(_connection, &SocketConnection::Write, std::move(text));
}

Task<std::string> WebSocket::Receive()
{
    return Run(_connection, &SocketConnection::Read);
}

}
