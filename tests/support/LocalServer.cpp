/*
 * A small HTTP server for tests on the loopback interface. One thread accepts connections and
 * gives each a thread of its own, which reads one request, asks the handler, sends the reply and
 * closes. The handler may therefore run on several threads at once. Waits for input are cut into
 * 20 ms slices, so that the destructor can set the ending flag and join all threads.
 */
#include "tests/support/LocalServer.h"

#include <arpa/inet.h>
#include <cstdlib>
#include <poll.h>
#include <string_view>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// False when nothing comes any more, or the server ends.
bool receive(int connection, std::string& text, const std::atomic<bool>& isEnding) {
    pollfd news{connection, POLLIN, 0};
    while (poll(&news, 1, 20) == 0) {
        if (isEnding) return false;
    }
    char chunk[4096];
    // Zero means that the other side has closed, a negative number an error; both end the reading.
    const ssize_t got = recv(connection, chunk, sizeof chunk, 0);
    if (got > 0) text.append(chunk, size_t(got));
    return got > 0;
}

void sendAll(int connection, std::string_view text) {
    while (!text.empty()) {
        // One call may take only part of the text. MSG_NOSIGNAL keeps a client that has hung up
        // from killing the process with SIGPIPE.
        const ssize_t sent = send(connection, text.data(), text.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        text.remove_prefix(size_t(sent));
    }
}

// Without the header the body counts as empty. 16 is the length of the searched text.
size_t lengthOfBody(const std::string& head) {
    const size_t at = head.find("Content-Length: ");
    return at == head.npos ? 0 : std::strtoul(head.c_str() + at + 16, nullptr, 10);
}

}   // namespace

LocalServer::LocalServer(Handler handler) : _handler(std::move(handler)) {
    // Keeps HTTP clients that heed this variable from sending local requests to a proxy.
    setenv("no_proxy", "127.0.0.1", 1);
    _socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // The port stays 0, so the system picks a free one, which getsockname() then tells.
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof place;
    if (bind(_socket, reinterpret_cast<sockaddr*>(&place), length) != 0 || listen(_socket, 64) != 0) std::abort();
    getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &length);
    _port = ntohs(place.sin_port);
    _accepting = std::thread([this] {
        pollfd news{_socket, POLLIN, 0};
        while (!_isEnding) {
            if (poll(&news, 1, 20) <= 0) continue;
            const int connection = accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC);
            if (connection >= 0) _connections.emplace_back([this, connection] { serve(connection); });
        }
    });
}

LocalServer::~LocalServer() {
    _isEnding = true;
    // Only the accepting thread adds connections, so once it has ended the list can be walked
    // without a lock.
    _accepting.join();
    for (std::thread& connection : _connections) connection.join();
    close(_socket);
}

std::string LocalServer::address(const std::string& target) const {
    return "http://127.0.0.1:" + std::to_string(_port) + target;
}

void LocalServer::serve(int connection) {
    std::string text;
    size_t end = 0;
    while ((end = text.find("\r\n\r\n")) == text.npos && receive(connection, text, _isEnding)) {
    }
    if (end != text.npos) {
        Request request;
        // Keeps the line end of the last header but not the blank line.
        request.head = text.substr(0, end + 2);
        while (text.size() < end + 4 + lengthOfBody(request.head) && receive(connection, text, _isEnding)) {
        }
        request.body = text.substr(end + 4);
        request.method = request.head.substr(0, request.head.find(' '));
        // For "GET /a HTTP/1.1" the target starts at 4 and ends before the next space, giving
        // "/a".
        const size_t target = request.method.size() + 1;
        request.target = request.head.substr(target, request.head.find(' ', target) - target);
        ++_requests;
        const Reply reply = _handler(request);
        std::string head = "HTTP/1.1 " + std::to_string(reply.code) + " Reply\r\nConnection: close\r\n" + reply.headers;
        if (reply.tellsLength) head += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
        sendAll(connection, head + "\r\n");
        // The announced length remains that of the whole body, so stopping early looks like a
        // broken transfer.
        sendAll(connection, std::string_view(reply.body).substr(0, reply.stopAfter));
        // Holds the connection open until the client leaves or the server ends.
        while (reply.hangs && receive(connection, text, _isEnding)) {
        }
    }
    shutdown(connection, SHUT_RDWR);
    close(connection);
}
