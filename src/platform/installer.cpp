/*
 * Streams an answer straight into a file and keeps that file only if everything went well. The
 * transfer writes to a descriptor opened here, and Close settles the outcome: it closes the
 * descriptor and deletes the file if there is an error. Both the polling and the destructor end
 * there, and a second call does nothing.
 */
#include "platform/installer.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <climits>
#include <cstring>
#include <filesystem>

#include "engine/log.h"
#include "platform/device.h"
#include "platform/http.h"
#include "platform/transfer.h"

namespace platform {

std::unique_ptr<DownloadToFile> DownloadToFile::download(std::string_view url, const std::string& path) {
  std::unique_ptr<DownloadToFile> download(new DownloadToFile);
  HttpOptions options;
  // The getter reports received bytes as an int, so the limit keeps that count within its range.
  options.maxBytes = INT_MAX;
  auto transfer = std::make_unique<Transfer>(url, options);
  transfer->file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (transfer->file < 0) {
    transfer->Fail(engine::Concat("can't write ", path, ": ", std::strerror(errno)));
  } else {
    download->path_ = path;
    transfer->Start();
  }
  download->transfer_ = std::move(transfer);
  return download;
}

DownloadToFile::~DownloadToFile() {
  // The error makes Close delete the partial file.
  if (!transfer_->HasEnded()) transfer_->error = "abandoned";
  Close();
}

void DownloadToFile::Close() {
  if (transfer_->file < 0) return;
  // Closing can reveal a late write error. It counts as a failure, but does not replace an earlier
  // reason.
  if (close(transfer_->file) != 0 && transfer_->error.empty()) {
    transfer_->error = engine::Concat("can't write ", path_, ": ", std::strerror(errno));
  }
  transfer_->file = -1;
  if (!transfer_->error.empty()) unlink(path_.c_str());
}

bool DownloadToFile::isDone() {
  if (!transfer_->IsDone()) return false;
  // Closed before the caller hears of the end, so getError already includes a failed close.
  Close();
  return true;
}

int DownloadToFile::getTotalBytes() const {
  return int(transfer_->total);
}

int DownloadToFile::getDownloadedBytes() const {
  return int(transfer_->received);
}

float DownloadToFile::getProgress() const {
  return transfer_->GetProgress();
}

const std::string& DownloadToFile::getError() const {
  return transfer_->error;
}

void InstallApk::install(const std::string& path) {
  engine::LogInfo("the new client lies at ", path);
  Device::Instance().open(std::filesystem::path(path).parent_path().string());
}

}  // namespace platform
