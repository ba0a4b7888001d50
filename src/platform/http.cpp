/*
 * Carries out each request through one Transfer, which the handle owns; the factory functions
 * create it, add a body if there is one and start it. From then on progress depends on the caller,
 * because asking whether a request is done is what drives libcurl. An empty handle answers every
 * question with a fixed value, so no caller has to test for it first.
 */
#include "platform/http.h"

#include "platform/transfer.h"

namespace platform {

std::string UrlEncode(std::string_view text) {
  std::string out;
  for (char c : text) {
    bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                 std::string_view("-._~").find(c) != std::string_view::npos;
    if (plain) {
      out += c;
    } else {
      out += '%';
      // The cast matters where char is signed: byte 0xE4 would otherwise shift to a negative
      // index. With it, the digits are 14 and 4, giving "%E4".
      out += "0123456789ABCDEF"[uint8_t(c) >> 4];
      out += "0123456789ABCDEF"[c & 15];
    }
  }
  return out;
}

std::string UrlEncode(const HttpForm& form) {
  std::string out;
  for (const auto& [name, value] : form) {
    if (!out.empty()) out += '&';
    out += UrlEncode(name) + '=' + UrlEncode(value);
  }
  return out;
}

HttpRequest::HttpRequest() = default;
HttpRequest::HttpRequest(HttpRequest&&) noexcept = default;
HttpRequest& HttpRequest::operator=(HttpRequest&&) noexcept = default;
HttpRequest::~HttpRequest() = default;

HttpRequest HttpRequest::Get(std::string_view url, const HttpOptions& options) {
  HttpRequest request;
  request.transfer_ = std::make_unique<Transfer>(url, options);
  request.transfer_->Start();
  return request;
}

HttpRequest HttpRequest::Post(std::string_view url, const HttpForm& form, const HttpOptions& options) {
  return PostBytes(url, UrlEncode(form), options);
}

HttpRequest HttpRequest::PostBytes(std::string_view url, std::string bytes, const HttpOptions& options) {
  HttpRequest request;
  request.transfer_ = std::make_unique<Transfer>(url, options);
  // The body must be set before Start hands the transfer to libcurl.
  request.transfer_->Post(bytes);
  request.transfer_->Start();
  return request;
}

bool HttpRequest::AwaitAll(double seconds) {
  return Transfer::AwaitAll(seconds);
}

static bool isHeld = false;

void HttpRequest::HoldAnswers(bool hold) {
  isHeld = hold;
}

bool HttpRequest::IsDone() {
  // An empty handle is done even while answers are held, so a waiting loop ends.
  return !transfer_ || (!isHeld && transfer_->IsDone());
}

float HttpRequest::GetProgress() const {
  return transfer_ ? transfer_->GetProgress() : 0;
}

const std::string& HttpRequest::GetError() const {
  static const std::string none = "no request";
  return transfer_ ? transfer_->error : none;
}

bool HttpRequest::IsRefused() const {
  constexpr int kTooSlow = 408, kTooOften = 429;
  // Without a whole answer the status is 0, which counts as a failure that may pass. So 404 is
  // refused, but 429 and 503 are not.
  int status = transfer_ ? transfer_->status : 0;
  return status >= 400 && status < 500 && status != kTooSlow && status != kTooOften;
}

const std::vector<uint8_t>& HttpRequest::GetBytes() const {
  static const std::vector<uint8_t> none;
  return transfer_ ? transfer_->bytes : none;
}

std::vector<uint8_t> HttpRequest::TakeBytes() {
  // Moving leaves the transfer's own vector empty, so a later GetBytes finds nothing.
  return transfer_ ? std::move(transfer_->bytes) : std::vector<uint8_t>();
}

}  // namespace platform
