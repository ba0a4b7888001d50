// One transfer of libcurl, for the files of this folder.
#pragma once

#include <curl/curl.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct HttpOptions;

struct Transfer {
  Transfer(std::string_view url, const HttpOptions& options);
  ~Transfer();
  Transfer(const Transfer&) = delete;

  void Post(const std::string& form);
  void Start();
  bool IsDone();  // moves all transfers on
  static bool AwaitAll(double seconds);
  bool HasEnded() const { return done_; }
  void Fail(std::string why) { error = std::move(why), done_ = true; }  // instead of Start
  float GetProgress() const;

  std::vector<uint8_t> bytes;
  int file = -1;  // takes the bytes instead when open
  int64_t received = 0;
  int64_t total = 0;  // 0 while unknown
  std::string error;
  int status = 0;  // 0 without a whole answer

 private:
  static size_t Write(char* data, size_t size, size_t count, void* transfer) noexcept;
  static int MoveAll();  // how many are left
  bool Take(const char* data, size_t count);
  void Finish(CURLcode result);

  CURL* easy_;
  curl_slist* headers_ = nullptr;
  size_t maxBytes_;
  char reason_[CURL_ERROR_SIZE] = "";
  bool started_ = false, done_ = false;
};

}  // namespace platform
