// Fetching a newer client, and handing it over to whoever installs programs here.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace platform {

struct Transfer;

// Writes what an address answers into a file while the caller looks at it once a frame. The file is gone
// again when that fails or the handle is destroyed before the end.
class DownloadToFile {
 public:
  static std::unique_ptr<DownloadToFile> download(std::string_view url, const std::string& path);
  ~DownloadToFile();

  bool isDone();              // with or without an error
  int getTotalBytes() const;  // 0 while unknown
  int getDownloadedBytes() const;
  float getProgress() const;
  const std::string& getError() const;  // empty while all is well

 private:
  DownloadToFile() = default;
  void Close();

  std::unique_ptr<Transfer> transfer_;
  std::string path_;
};

// A desktop installs no packages of phones: it shows the folder with the file, and never runs it.
class InstallApk {
 public:
  static void install(const std::string& path);
};

}  // namespace platform
