#include "engine/net/Http.h"

#include "engine/app/Services.h"
#include "engine/net/Transfers.h"
#include "engine/threads/Tasks.h"

namespace engine {

namespace {

constexpr size_t kParallel = 16;
constexpr long kConnectSeconds = 15, kSeconds = 60;

class Exchange : public Transfer {
public:
    Exchange(HttpRequest request, Http::Answer answer) : Transfer(request.address), _answer(std::move(answer)) {
        curl_easy_setopt(_curl, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
        curl_easy_setopt(_curl, CURLOPT_TIMEOUT, kSeconds);
        _response.request = std::move(request);
        if (_response.request.post) {
            curl_easy_setopt(_curl, CURLOPT_POST, 1L);
            curl_easy_setopt(_curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_response.request.body.size()));
            curl_easy_setopt(_curl, CURLOPT_POSTFIELDS, _response.request.body.data());
            addHeader("Expect:");   // long bodies go at once, not after a second of waiting for leave
        }
        for (const std::string& header : _response.request.headers) addHeader(header);
        curl_easy_setopt(_curl, CURLOPT_HTTPHEADER, _headers);
    }
    ~Exchange() override { curl_slist_free_all(_headers); }

protected:
    bool receive(ByteSpan bytes) override {
        if (bytes.size() > _response.request.limit - _response.body.size()) return false;
        _response.body.insert(_response.body.end(), bytes.begin(), bytes.end());
        return true;
    }

    void finish(CURLcode result) override {
        long code = 0;
        curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &code);
        if (result == CURLE_OK) {
            _response.code = int(code);
            _response.ok = code >= 200 && code < 300;
        } else {
            _response.body.clear();   // a part of a reply is none
            _response.error = describe(result);
        }
        runOnEngineThread([response = std::move(_response), answer = std::move(_answer)] {
            if (answer) answer(response);
        });
    }

private:
    void addHeader(const std::string& line) { _headers = curl_slist_append(_headers, line.c_str()); }

    HttpResponse _response;
    Http::Answer _answer;
    curl_slist* _headers = nullptr;
};

}   // namespace

struct Http::State {
    Transfers transfers{kParallel};
};

Http::Http() : _state(std::make_unique<State>()) {}

Http::~Http() = default;

void Http::send(HttpRequest request, Answer answer) {
    _state->transfers.add(std::make_unique<Exchange>(std::move(request), std::move(answer)));
}

std::string Http::encodeAddress(const std::string& address) {
    static constexpr std::string_view kForbidden = " \"<>\\^`{|}", kDigits = "0123456789ABCDEF";
    std::string encoded;
    for (const char c : address) {
        const auto byte = uint8_t(c);
        if (byte >= 0x20 && byte < 0x7F && kForbidden.find(c) == kForbidden.npos) {
            encoded += c;
        } else {
            encoded += '%';
            encoded += kDigits[byte >> 4];
            encoded += kDigits[byte & 15];
        }
    }
    return encoded;
}

Http& http() {
    return *services()->http;
}

}   // namespace engine
