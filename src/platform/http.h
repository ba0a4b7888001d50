// Requests to web servers. The caller looks at its request once a frame and never waits: looking is what
// moves the transfers on. Main thread only.
//
//   HttpRequest request = HttpRequest::Post(url, {{"m", "manor"}, {"a", "index"}});
//   while (!request.IsDone()) co_await NextFrame();
//   if (request.GetError().empty()) Read(request.GetBytes());
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

struct Transfer;

using HttpForm = std::vector<std::pair<std::string, std::string>>;  // sent in this order

std::string UrlEncode(std::string_view text);
std::string UrlEncode(const HttpForm& form);  // also for the query of a Get

struct HttpOptions {
  bool files = false;                // also "file://" and a path, which is taken as it stands
  size_t maxBytes = 256ull << 20;    // a longer answer is an error
  std::vector<std::string> headers;  // such as "Content-Type: audio/amr"
};

// Destroying or replacing the handle abandons the request.
class HttpRequest {
 public:
  static HttpRequest Get(std::string_view url, const HttpOptions& options = {});
  static HttpRequest Post(std::string_view url, const HttpForm& form, const HttpOptions& options = {});
  // The bytes as they are; a header should say what they are.
  static HttpRequest PostBytes(std::string_view url, std::string bytes, const HttpOptions& options);

  // For tests, whose frames take no time: waits until all requests have ended, and says whether they did.
  static bool AwaitAll(double seconds);
  // For tests: no request is done before that is over.
  static void HoldAnswers(bool hold);

  HttpRequest();  // none: done, with an error
  HttpRequest(HttpRequest&&) noexcept;
  HttpRequest& operator=(HttpRequest&&) noexcept;
  ~HttpRequest();

  bool IsDone();
  // 0 to 1. It changes whenever bytes arrive, even while the total is unknown.
  float GetProgress() const;
  // Empty while all is well. A status of 400 or more is an error, too.
  const std::string& GetError() const;
  // The server has no such thing, or won't give it out: trying again is useless. Any other failure may pass.
  bool IsRefused() const;
  const std::vector<uint8_t>& GetBytes() const;
  std::vector<uint8_t> TakeBytes();

 private:
  std::unique_ptr<Transfer> transfer_;
};

}  // namespace platform
