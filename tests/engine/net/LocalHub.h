#pragma once

#include "base/ByteText.h"
#include "base/Hash.h"
#include "engine/net/LocalServer.h"

namespace Engine {

// A WebSocket server for tests that takes one client after the other and speaks the start of the JSON hub
// protocol.
class LocalHub {
public:
    ~LocalHub()
    {
        _socket.ShutDown();
        HangUp();
        _thread.join();
    }

    std::string Url(std::string_view path = "/") const
    {
        return fmt::format("http://127.0.0.1:{}{}", _socket.Port(), path);
    }

    // Sets the hub's answer to each greeting.
    void SetWelcome(std::string text)
    {
        std::lock_guard lock(_mutex);
        _welcome = std::move(text);
    }

    void Say(std::string_view text)
    {
        std::lock_guard lock(_mutex);
        SendFrame(textFrame, text);
    }

    void HangUp()
    {
        std::lock_guard lock(_mutex);
        _client.ShutDown();
    }

    // From its next words on nobody listens to the present client, whose connection stays open.
    void TurnDeaf() { _isDeaf = true; }

    // The header that turns a web request into a WebSocket.
    static std::string AnswerTo(const std::string& key)
    {
        return "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
               "Sec-WebSocket-Accept: " +
               ToBase64(Sha1(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")) + "\r\n\r\n";
    }

    // How each client introduced itself, and all that was said after the greetings.
    std::vector<LocalServer::Request> Clients() const
    {
        std::lock_guard lock(_mutex);
        return _clients;
    }
    std::vector<std::string> Heard() const
    {
        std::lock_guard lock(_mutex);
        return _heard;
    }

private:
    static constexpr int textFrame = 1, closeFrame = 8, pingFrame = 9, pongFrame = 10;

    void Run()
    {
        while (true) {
            LocalSocket client = _socket.Accept();
            if (!client.IsOpen())
                return;
            LocalServer::Request request;
            if (!LocalServer::Read(client, request))
                continue;
            int handle = client.Handle();
            Welcome(std::move(client), request);
            Listen(LocalSocket(dup(handle)));
        }
    }

    void Welcome(LocalSocket client, const LocalServer::Request& request)
    {
        std::lock_guard lock(_mutex);
        _clients.push_back(request);
        _client = std::move(client);
        _client.Send(AnswerTo(request.headers.at("sec-websocket-key")));
    }

    void Listen(const LocalSocket& client)
    {
        std::string bytes;
        for (bool isGreeted = false; client.Receive(bytes);) {
            if (_isDeaf.exchange(false))
                return;
            int kind;
            std::string text;
            while (TakeFrame(bytes, kind, text)) {
                std::lock_guard lock(_mutex);
                if (kind == closeFrame) {
                    SendFrame(closeFrame, text);
                    return client.ShutDown();
                }
                if (kind == pingFrame)
                    SendFrame(pongFrame, text);
                else if (kind == textFrame && !std::exchange(isGreeted, true))
                    SendFrame(textFrame, _welcome);
                else if (kind == textFrame)
                    _heard.push_back(text);
            }
        }
    }

    // Cuts a whole frame off the front. Clients mask what they send, and their texts here are short.
    static bool TakeFrame(std::string& bytes, int& kind, std::string& text)
    {
        if (bytes.size() < 2)
            return false;
        size_t size = bytes[1] & 127, start = 6;
        if (size == 126 && bytes.size() >= 4) {
            size = uint8_t(bytes[2]) << 8 | uint8_t(bytes[3]);
            start = 8;
        }
        if (bytes.size() < start + size)
            return false;
        kind = bytes[0] & 15;
        text = bytes.substr(start, size);
        for (size_t i = 0; i < size; ++i)
            text[i] ^= bytes[start - 4 + i % 4];
        bytes.erase(0, start + size);
        return true;
    }

    void SendFrame(int kind, std::string_view text)
    {
        std::string frame{char(128 | kind)};
        if (text.size() < 126)
            frame += char(text.size());
        else
            frame += {char(126), char(text.size() >> 8), char(text.size())};
        _client.Send(frame.append(text));
    }

    LocalSocket _socket = LocalSocket::Bind(SOCK_STREAM);
    mutable std::mutex _mutex;
    LocalSocket _client;
    std::string _welcome = "{}\x1E";
    std::vector<LocalServer::Request> _clients;
    std::vector<std::string> _heard;
    std::atomic<bool> _isDeaf = false;
    std::thread _thread{[this] { Run(); }}; // last: it uses all of the above
};

}
