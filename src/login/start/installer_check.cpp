/*
 * Fetches the signature that belongs to a downloaded file and hands the file to the installer only
 * if the two match. The work runs as a routine on the updater's proxy, and the caller learns the
 * result through onEnd.
 */
#include "login/start/installer_check.h"

#include <filesystem>

#include "core/codec/base64.h"
#include "core/updater.h"
#include "engine/log.h"
#include "platform/files.h"
#include "platform/http.h"
#include "platform/installer.h"
#include "res/signature.h"

namespace game {

// Before the query, if there is one.
static std::string SignatureOf(std::string url) {
  // Without a '?' find gives npos, which min turns into the end of the text: "a.apk?v=2" becomes
  // "a.apk.sig?v=2", and "a.apk" becomes "a.apk.sig".
  return url.insert(std::min(url.find('?'), url.size()), ".sig");
}

// The parameters are taken by value because the routine goes on over several frames, after the
// caller's own variables may be gone.
static Routine Check(String url, std::string file, std::function<void(bool)> onEnd) {
  platform::HttpRequest signature = platform::HttpRequest::Get(SignatureOf(url.str()));
  while (!signature.IsDone()) co_await NextFrame();
  auto bytes = platform::ReadFile(file);
  // An unreadable file, a failed request and a signature that does not match all end the same way:
  // the file is deleted and onEnd gets false.
  if (bytes && signature.GetError().empty() && IsSigned(AsText(*bytes), AsText(signature.GetBytes()))) {
    platform::InstallApk::install(file);
    onEnd(true);
    co_return;
  }
  LogWarning("the new version is not signed by its makers: ", url);
  std::error_code ignored;
  std::filesystem::remove(file, ignored);
  onEnd(false);
}

void InstallChecked(const String& url, const std::string& file, std::function<void(bool isGood)> onEnd) {
  Updater::Instance()->proxy->StartRoutine(Check(url, file, std::move(onEnd)));
}

}  // namespace game
