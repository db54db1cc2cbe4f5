#pragma once

#include "engine/base/Bytes.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct HttpRequest {
    std::string address;
    bool post = false;
    std::string body;                   // form data unless a header says otherwise
    std::vector<std::string> headers;   // "Name: value"
    int tag = 0;                        // the caller's own
    size_t limit = size_t(64) << 20;    // a longer reply is none
};

struct HttpResponse {
    bool ok = false;   // a reply came, with a code from 200 to 299
    int code = 0;      // 0: no reply
    Bytes body;
    std::string error;
    HttpRequest request;

    std::string text() const { return std::string(asText(body)); }
};

// Asks servers. 15 s to connect, 60 s in all; redirects are followed and certificates checked.
// Bytes that an address must not hold are percent-encoded; "%", "+", "&", "[" and "]" are never touched.
class Http {
public:
    using Answer = std::function<void(const HttpResponse& response)>;

    Http();
    ~Http();

    // `answer` runs exactly once, in a later frame.
    void send(HttpRequest request, Answer answer);

    static std::string encodeAddress(const std::string& address);

private:
    struct State;
    std::unique_ptr<State> _state;
};

Http& http();

}   // namespace engine
