#pragma once

#include <atomic>
#include <functional>
#include <list>
#include <string>
#include <thread>

// A small HTTP server on 127.0.0.1, one thread for each connection, for tests of what talks to servers.
class LocalServer {
public:
    struct Request {
        std::string method, target, head, body;   // head: all lines, the first one too
    };
    struct Reply {
        int code = 200;
        std::string body;
        std::string headers;                    // whole lines, each with "\r\n"
        bool tellsLength = true;                // else the connection's end is the body's
        size_t stopAfter = std::string::npos;   // bytes of the body; then nothing more comes
        bool hangs = false;                     // after stopping, keeps the connection open
    };
    using Handler = std::function<Reply(const Request& request)>;   // on the connection's thread

    explicit LocalServer(Handler handler);
    ~LocalServer();

    std::string address(const std::string& target = "/") const;   // "http://127.0.0.1:PORT/…"
    int countRequests() const { return _requests; }

private:
    void serve(int connection);

    Handler _handler;
    int _socket = -1, _port = 0;
    std::atomic<int> _requests{0};
    std::atomic<bool> _isEnding{false};
    std::list<std::thread> _connections;   // of the accepting thread, then of the destructor
    std::thread _accepting;
};
