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

static Routine Check(String url, std::string file) {
  platform::HttpRequest signature = platform::HttpRequest::Get(Concat(url, ".sig"));
  while (!signature.IsDone()) co_await NextFrame();
  auto bytes = platform::ReadFile(file);
  if (bytes && signature.GetError().empty() && IsSigned(AsText(*bytes), AsText(signature.GetBytes()))) {
    platform::InstallApk::install(file);
    co_return;
  }
  LogWarning("the new version is not signed by its makers: ", url);
  std::error_code ignored;
  std::filesystem::remove(file, ignored);
}

void InstallChecked(const String& url, const std::string& file) {
  Updater::Instance()->proxy->StartRoutine(Check(url, file));
}

}  // namespace game
