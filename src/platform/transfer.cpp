/*
 * Runs all transfers on one shared libcurl multi handle, without threads of its own. Start adds a
 * transfer, and any look at an unfinished one may move all of them on. While they move, libcurl
 * hands arriving bytes to Write and Take, which store them in memory or in the open file; at the
 * end Finish removes the transfer and settles its error and status. Since libcurl keeps pointers
 * into the object, a Transfer must stay at its address.
 */
#include "platform/transfer.h"

#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <cstring>

#include "engine/log.h"
#include "platform/http.h"

namespace platform {
namespace {

using Clock = std::chrono::steady_clock;
// Shared by all transfers: the time of the last MoveAll, or zero after a Start, so that the next
// look isn't skipped.
Clock::time_point lastMove;

// Never destroyed: a request may outlive every static object.
CURLM* Multi() {
  static CURLM* multi = [] {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return curl_multi_init();
  }();
  return multi;
}

// The option call is variadic and reads the value as the type that the option expects. Callers
// must therefore pass 1L or a curl_off_t, not a plain int.
template <class Value>
void Set(CURL* easy, CURLoption option, Value value) {
  CURLcode result = curl_easy_setopt(easy, option, value);
  if (result != CURLE_OK) throw engine::Fault(engine::Concat("libcurl refuses option ", int(option)));
}

// Servers on this machine are never behind a proxy.
std::string WithoutProxy() {
  const char* others = std::getenv("no_proxy");
  // Setting the option overrides the environment variable, so its entries are added here.
  return engine::Concat("localhost,127.0.0.1,::1,", others ? others : "");
}

// A path may hold any character, an address may not.
std::string FileUrl(std::string_view path) {
  std::string url = "file://";
  while (!path.empty()) {
    size_t end = std::min(path.find('/'), path.size());
    url += UrlEncode(path.substr(0, end));
    if (end < path.size()) url += path[end++];
    path.remove_prefix(end);
  }
  return url;
}

}  // namespace

Transfer::Transfer(std::string_view url, const HttpOptions& options)
    : easy_(curl_easy_init()), maxBytes_(options.maxBytes) {
  constexpr std::string_view kFile = "file://";
  bool isFile = options.files && url.starts_with(kFile);
  std::string address = isFile ? FileUrl(url.substr(kFile.size())) : std::string(url);
  Set(easy_, CURLOPT_URL, address.c_str());
  Set(easy_, CURLOPT_PROTOCOLS_STR, isFile ? "file" : "http,https");
  // A redirect can't lead to a local file, nor from an https address to plain http.
  Set(easy_, CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("https:") ? "https" : "http,https");
  Set(easy_, CURLOPT_FOLLOWLOCATION, 1L);
  Set(easy_, CURLOPT_MAXREDIRS, 5L);
  Set(easy_, CURLOPT_NOPROXY, WithoutProxy().c_str());
  Set(easy_, CURLOPT_NOSIGNAL, 1L);
  Set(easy_, CURLOPT_CONNECTTIMEOUT, 30L);
  Set(easy_, CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes a second, for a minute
  Set(easy_, CURLOPT_LOW_SPEED_TIME, 60L);
  Set(easy_, CURLOPT_ERRORBUFFER, reason_);
  Set(easy_, CURLOPT_WRITEFUNCTION, Write);
  Set(easy_, CURLOPT_WRITEDATA, this);
  Set(easy_, CURLOPT_PRIVATE, this);
  for (const std::string& header : options.headers) headers_ = curl_slist_append(headers_, header.c_str());
  headers_ = curl_slist_append(headers_, "Expect:");  // no second's pause before a long form
  Set(easy_, CURLOPT_HTTPHEADER, headers_);
}

Transfer::~Transfer() {
  // Finish has already removed a transfer that is done, and one that failed before Start was never
  // added. A running one must leave the multi handle before its cleanup.
  if (started_ && !done_) curl_multi_remove_handle(Multi(), easy_);
  curl_easy_cleanup(easy_);
  curl_slist_free_all(headers_);
}

void Transfer::Post(const std::string& form) {
  // The size must come first: libcurl copies the body in the next call, and without a size it
  // would stop at the first zero byte.
  Set(easy_, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(form.size()));
  Set(easy_, CURLOPT_COPYPOSTFIELDS, form.c_str());
}

void Transfer::Start() {
  curl_multi_add_handle(Multi(), easy_);
  started_ = true;
  lastMove = {};  // the next look sends it
}

bool Transfer::IsDone() {
  // However many requests are looked at in one frame, the work is done once.
  if (!done_ && Clock::now() - lastMove >= std::chrono::milliseconds(1)) MoveAll();
  return done_;
}

bool Transfer::AwaitAll(double seconds) {
  auto end = Clock::now() + std::chrono::duration<double>(seconds);
  // Moves at least once, even with no time left. The poll sleeps until a socket is ready or 50 ms
  // pass, so the deadline may be overrun by about that much.
  while (MoveAll() > 0) {
    if (Clock::now() > end) return false;
    constexpr int kMostMilliseconds = 50;
    curl_multi_poll(Multi(), nullptr, 0, kMostMilliseconds, nullptr);
  }
  return true;
}

int Transfer::MoveAll() {
  int running, left;
  curl_multi_perform(Multi(), &running);
  while (CURLMsg* message = curl_multi_info_read(Multi(), &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    Transfer* transfer;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    // Finish removes the handle, which invalidates the message; its result is therefore passed by
    // value.
    transfer->Finish(message->data.result);
  }
  lastMove = Clock::now();
  return running;
}

void Transfer::Finish(CURLcode result) {
  curl_multi_remove_handle(Multi(), easy_);
  done_ = true;
  if (!error.empty()) return;  // said by Take
  if (result != CURLE_OK) {
    error = reason_[0] ? reason_ : curl_easy_strerror(result);
    return;
  }
  long code = 0;
  curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &code);
  status = int(code);
  if (status >= 400) error = engine::Concat("HTTP status ", status);
}

// Any return value other than the number of bytes offered makes libcurl abort the transfer.
size_t Transfer::Write(char* data, size_t size, size_t count, void* transfer) noexcept {
  return static_cast<Transfer*>(transfer)->Take(data, size * count) ? size * count : CURL_WRITEFUNC_ERROR;
}

bool Transfer::Take(const char* data, size_t count) {
  if (received == 0) {
    curl_off_t length = 0;
    // Headers are in by the first bytes of the body. An unknown length is reported as -1 and kept
    // as 0.
    curl_easy_getinfo(easy_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    total = length > 0 ? length : 0;
  }
  // An announced length over the limit fails at the first piece; otherwise the sum decides. With a
  // limit of 100 and 90 received, a piece of 20 is refused before any of it is stored.
  if (size_t(received) + count > maxBytes_ || size_t(total) > maxBytes_) {
    error = engine::Concat("the answer is longer than ", maxBytes_, " bytes");
    return false;
  }
  received += int64_t(count);
  if (file < 0) {
    bytes.insert(bytes.end(), data, data + count);
    return true;
  }
  // write may accept less than it is offered: of 16384 bytes it might take 10000, and the next
  // round offers the remaining 6384.
  while (count > 0) {
    ssize_t written = write(file, data, count);
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) {
      error = engine::Concat("can't write the file: ", std::strerror(errno));
      return false;
    }
    data += written;
    count -= size_t(written);
  }
  return true;
}

// A finished transfer reports 1 even if it failed. With an unknown total, 1 MiB gives 0.5 and 3
// MiB give 0.75.
float Transfer::GetProgress() const {
  if (done_) return 1;
  if (total > 0) return float(double(received) / double(total));
  // Without a known length it comes ever closer to 1, in steps that a float can tell apart.
  return float(double(received) / (double(received) + (1 << 20)));
}

}  // namespace platform
