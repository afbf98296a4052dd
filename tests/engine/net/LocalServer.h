/*
 * Accepts one connection after the other on its own thread, reads the request, picks a reply and
 * writes it, each connection serving a single request. A reply comes from the queue if one fits
 * the path, otherwise from the handler, or is empty, and it may carry a fault that loses, delays
 * or damages it. The test's thread fills the queue and reads the record of requests while the
 * server runs, so both sides share their data under one mutex. Late replies wait with their
 * sockets until the test releases them.
 */
#pragma once

#include "base/Text.h"
#include "engine/net/LocalSocket.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <random>
#include <thread>

namespace Engine {

// A small HTTP/1.1 server for tests: it keeps what it was asked and answers as it is told.
//
//     LocalServer server;
//     server.Answer({.status = 404});
//     ... ask server.Url("/shop") ...
//     EXPECT_EQ(server.Requests()[0].path, "/shop");
class LocalServer {
public:
    struct Request {
        std::string method;
        std::string path;                           // with the query
        std::map<std::string, std::string> headers; // names in lower case
        std::string body;
    };
    struct Reply {
        int status = 200;
        std::string body;
        std::vector<std::pair<std::string, std::string>> headers;
        // HangsUp writes nothing and lets the socket go; KeepsSilent sends only an interim status
        // and holds the socket; CutsOff announces one byte more than it sends; ComesLate waits for
        // Release.
        enum Fault { None, HangsUp, KeepsSilent, CutsOff, ComesLate } fault = None;
        std::string path = {}; // of the request that it is meant for; empty: of any
    };
    using Handler = std::function<Reply(const Request&)>;

    // Without a handler it says the answers that were given to it, then empty ones.
    explicit LocalServer(Handler handler = {}) : _handler(std::move(handler)), _thread([this] { Run(); }) {}
    ~LocalServer()
    {
        // Makes the waiting Accept return a socket that is not open, which ends Run; without it
        // the join would wait forever.
        _socket.ShutDown();
        _thread.join();
    }

    std::string Url(std::string_view path = "/") const
    {
        return fmt::format("http://127.0.0.1:{}{}", _socket.Port(), path);
    }

    void Answer(Reply reply)
    {
        std::lock_guard lock(_mutex);
        _replies.push_back(std::move(reply));
    }

    // From now on so many requests are refused, or they or their answers get lost.
    void Disturb(int32_t percent, uint32_t seed = 1)
    {
        std::lock_guard lock(_mutex);
        // Seeding anew makes the troubles repeatable: the same seed and the same order of requests
        // give the same losses.
        _chance.seed(seed);
        _disturbedPercent = percent;
    }

    // Sends the answers that come late. There is at least one.
    void Release()
    {
        std::unique_lock lock(_mutex);
        // Gives up the mutex while it waits, so that the server's thread can add the reply. It
        // blocks for good if no late reply ever comes.
        _cameLate.wait(lock, [&] { return !_late.empty(); });
        for (const auto& [client, reply] : _late)
            Write(client, reply);
        _late.clear();
    }

    std::vector<Request> Requests() const
    {
        std::lock_guard lock(_mutex);
        return _requests;
    }

    // False when the client leaves before it is through.
    static bool Read(const LocalSocket& client, Request& request)
    {
        std::string text;
        size_t headEnd;
        // The head may arrive in pieces, and Receive appends to the text, so the search is
        // repeated until the empty line is there.
        while ((headEnd = text.find("\r\n\r\n")) == text.npos) {
            if (!client.Receive(text))
                return false;
        }
        std::vector<std::string> lines = Split(text.substr(0, headEnd), "\r\n");
        std::vector<std::string> words = Split(lines[0], " ");
        request.method = words.at(0);
        request.path = words.at(1);
        for (size_t i = 1; i < lines.size(); ++i) {
            size_t colon = lines[i].find(':');
            request.headers[ToLower(lines[i].substr(0, colon))] =
                Trim(std::string_view(lines[i]).substr(colon + 1));
        }

        size_t size =
            request.headers.contains("content-length") ? std::stoul(request.headers["content-length"]) : 0;
        // The last read may have brought part of the body along. With a length of 10 and 4 bytes
        // already here, the loop waits for 6 more.
        request.body = text.substr(headEnd + 4);
        while (request.body.size() < size) {
            if (!client.Receive(request.body))
                return false;
        }
        return true;
    }

private:
    void Run()
    {
        // Holds the sockets of silent replies until the thread ends, so those clients see an open
        // connection and not a hang-up.
        std::vector<LocalSocket> silent;
        for (;;) {
            LocalSocket client = _socket.Accept();
            if (!client.IsOpen())
                return;
            Request request;
            if (!Read(client, request))
                continue;
            Reply reply = ReplyTo(request);
            if (reply.fault == Reply::ComesLate || reply.fault == Reply::KeepsSilent)
                client.Send("HTTP/1.1 102 Processing\r\n\r\n"); // the test's clock goes on
            if (reply.fault == Reply::ComesLate) {
                // The socket moves along with its reply, which keeps the connection open until
                // Release writes to it.
                std::lock_guard lock(_mutex);
                _late.emplace_back(std::move(client), std::move(reply));
                _cameLate.notify_one();
                continue;
            }
            Write(client, reply);
            if (reply.fault == Reply::KeepsSilent)
                silent.push_back(std::move(client));
        }
    }

    Reply ReplyTo(const Request& request)
    {
        bool losesAnswer = false;
        {
            std::lock_guard lock(_mutex);
            _requests.push_back(request);
            auto isMeant = [&](const Reply& reply) { return request.path.starts_with(reply.path); };
            // Takes the oldest reply whose path begins the requested one, and uses it up. Such
            // replies return before the dice are thrown, so Disturb does not touch them.
            if (auto found = std::ranges::find_if(_replies, isMeant); found != _replies.end()) {
                Reply reply = std::move(*found);
                _replies.erase(found);
                return reply;
            }
            // At 30 percent the values 0 to 29 mean trouble; at 0 no value is small enough.
            if (int32_t(_chance() % 100) < _disturbedPercent) {
                uint32_t trouble = _chance() % 3;
                if (trouble == 0)
                    return {.status = 503};
                if (trouble == 1)
                    return {.fault = Reply::HangsUp};
                // Unlike the other two troubles, this one still runs the handler: the request
                // takes effect, and only its answer is lost.
                losesAnswer = true;
            }
        }
        // Called without the mutex, so a handler may itself use Answer or Requests. It runs on the
        // server's thread and holds up the next client until it returns.
        Reply reply = _handler ? _handler(request) : Reply();
        if (losesAnswer)
            reply.fault = Reply::HangsUp;
        return reply;
    }

    static void Write(const LocalSocket& client, const Reply& reply)
    {
        if (reply.fault == Reply::HangsUp || reply.fault == Reply::KeepsSilent)
            return;
        std::string head = fmt::format("HTTP/1.1 {} Told\r\nConnection: close\r\n", reply.status);
        for (const auto& [name, value] : reply.headers)
            head += name + ": " + value + "\r\n";
        // HTTP allows no body with these two, so a body set in the reply is left out, and CutsOff
        // has no effect on them.
        bool hasBody = reply.status != 304 && reply.status != 204;
        // The comparison adds 1 for CutsOff: a body of 5 bytes is announced as 6, so the client
        // misses the last one.
        if (hasBody)
            head +=
                fmt::format("Content-Length: {}\r\n", reply.body.size() + (reply.fault == Reply::CutsOff));
        client.Send(head + "\r\n" + (hasBody ? reply.body : ""));
    }

    Handler _handler;
    LocalSocket _socket = LocalSocket::Bind(SOCK_STREAM);
    // Guards the queue, the requests, the late replies and the settings of Disturb, which both
    // threads touch.
    mutable std::mutex _mutex;
    std::deque<Reply> _replies;
    std::vector<Request> _requests;
    std::vector<std::pair<LocalSocket, Reply>> _late;
    std::condition_variable _cameLate;
    std::mt19937 _chance;
    int32_t _disturbedPercent = 0;
    std::thread _thread; // last: it uses all of the above
};

}
