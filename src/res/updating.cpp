// The start-up's work: what must be fetched, fetching it, and clearing away what nobody needs.
#include <filesystem>
#include <unordered_set>

#include "core/codec/base64.h"
#include "core/codec/compression.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/text/split.h"
#include "core/time_util.h"
#include "core/workers.h"
#include "engine/log.h"
#include "platform/http.h"
#include "platform/preferences.h"
#include "res/package.h"
#include "res/res2.h"
#include "res/signature.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// Counts the checks: the cleaner of an older one must not judge by its old list.
std::atomic<int> checks = 0;

// Makes the address change as time passes, so that no cache on the way answers with an old copy.
String Now() {
  return Concat("?r=", TimeUtil::UnixTimestampNow());
}

// 16 x 16 = 256 folders, "00/" to "ff/", put straight after the root, which must end in its own
// slash if they are to lie inside it.
std::vector<std::string> Folders(const String& root) {
  std::vector<std::string> folders;
  for (const char* digits = "0123456789abcdef"; char high : std::string_view(digits)) {
    for (char low : std::string_view(digits)) folders.push_back(Concat(root, high, low, '/'));
  }
  return folders;
}

// Deletes each file that no listed hash stands for. It runs on a worker with its own copies and
// shares only the atomic counter. A folder that cannot be opened yields no entries.
void Clean(const std::vector<std::string>& folders, const std::unordered_set<std::string>& hashes,
           int check) {
  for (const std::string& folder : folders) {
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(folder, ignored)) {
      if (checks != check) return;
      // "ab.x" is kept when either "ab" or "ab.x" is listed.
      if (hashes.contains(entry.path().stem().string()) || hashes.contains(entry.path().filename().string()))
        continue;
      LogInfo("清除无效包：", entry.path().string());
      fs::remove(entry.path(), ignored);
    }
  }
}

// Gives the text of the first error, or a null String when every folder is there. A folder that
// exists already is no error, so this can run at each start.
String MakeFolders(const String& root) {
  std::error_code error;
  for (const std::string& folder : Folders(root)) {
    fs::create_directories(folder, error);
    if (!error) continue;
    LogWarning("no folder for packages: ", folder, ": ", error.message());
    return error.message();
  }
  return nullptr;
}

// "20260131120000", or "1.10.2".
std::vector<int64_t> Numbers(const String& version) {
  // "1.10.2" becomes {1, 10, 2}, which ranks above {1, 9}, as it would not when compared as text.
  // The long stamp becomes one number, too big for 32 bits.
  std::vector<int64_t> numbers;
  for (std::string_view part : Split(version, '.')) {
    numbers.push_back(std::strtoll(std::string(part).c_str(), nullptr, 10));
  }
  return numbers;
}

// A signature stays good for ever, and so whoever kept an old index could bring old code back with it.
bool IsNewest(const String& version, const String& own) {
  constexpr const char* kNewest = "newestResources";
  auto& preferences = platform::Preferences::Instance();
  String newest = preferences.GetText(kNewest, "");
  // Vectors compare from the left, part by part. The floor is the higher of the newest version
  // accepted so far and the client's own; an equal version passes, so the same index can be loaded
  // at every start.
  if (Numbers(version) < std::max(Numbers(newest), Numbers(own))) {
    LogWarning("the signed index ", version, " is older than ", newest, " or ", own);
    return false;
  }
  if (version != newest) {
    preferences.SetText(kNewest, version);
    preferences.Save();
  }
  return true;
}

}  // namespace

String Res2::PackageUrl(const PakInfo& pak) {
  return Concat(RES_URL, root->ver, "/", pak.name, Now());
}

// Some time later, so that it does not slow down the start.
void Res2::StartCleaner() {
  // The worker gets a copy of the hashes, since root may be replaced before it is done. Raising
  // the counter makes a cleaner that still waits or runs give up.
  std::unordered_set<std::string> hashes;
  for (const PakInfo& pak : root->paks) hashes.insert(pak.hash.str());
  int check = ++checks;
  GameUtil::RunDelay(5, [folders = Folders(PAK_PATH), hashes = std::move(hashes), check] {
    RunInWorker([folders, hashes, check] { Clean(folders, hashes, check); });
  });
}

// Gathers the static packages and what they depend on, each name once, and keeps those that
// neither match the built-in index nor pass IsWhole. Every dependence must itself be listed in
// root, as the result of Find is used at once.
Ref<LoadInfo> Res2::MissingPackages() {
  std::vector<String> names;
  std::unordered_set<String> seen;
  auto add = [&](const String& name) {
    if (!seen.insert(name).second) return;
    const PakInfo& pak = *root->Find(name);
    if (!rootInner->HasSame(pak) && !IsWhole(pak)) names.push_back(name);
  };
  for (auto pak = root->paks.rbegin(); pak != root->paks.rend(); ++pak) {
    if (!pak->isStatic) continue;
    add(pak->name);
    for (const String& needed : pak->allDependences) add(needed);
  }
  auto info = New<LoadInfo>();
  info->paks.Data() = names;
  // At least 1 even when nothing is missing, so that a share of the total can be reckoned.
  info->totalSize = std::max(1, root->SizeOf(names));
  return info;
}

Ref<LoadProgressOf<Ref<LoadInfo>>> Res2::CheckUpgradeAsync() {
  auto progress = New<LoadProgressOf<Ref<LoadInfo>>>();
  Run(_CheckUpgradeAsyns(progress));
  return progress;
}

// Folders come first, then the index, then its signature; only then is root replaced. An index
// that cannot be fetched or parsed leaves the old root in force and ends in SetDone with a text.
Routine Res2::_CheckUpgradeAsyns(Ref<LoadProgressOf<Ref<LoadInfo>>> progress) {
  co_await NextFrame();
  if (String error = MakeFolders(PAK_PATH); !error.IsNone()) {
    progress->SetDone(error);
    co_return;
  }
  if (skip) {
    StartCleaner();
    progress->obj = New<LoadInfo>();
    progress->SetDone();
    co_return;
  }
  platform::HttpRequest request = platform::HttpRequest::Get(Concat(RES_URL, "file.bin", Now()));
  while (!request.IsDone()) {
    progress->SetProgress(request.GetProgress() * 0.9f);
    co_await NextFrame();
  }
  if (!request.GetError().empty()) {
    LogWarning("下载更新列表出错", request.GetError());
    progress->SetDone(request.GetError());
    co_return;
  }
  // Not every server signs, but a lost answer doesn't prove that this one doesn't.
  Bytes signature;
  std::string lost = "?";
  // The "?" lets the first round run. A refusal counts as an answer: it ends the loop and the
  // index goes on as unsigned. Any other error brings one more try, and after that the check
  // fails.
  for (int tries = 2; tries > 0 && !lost.empty(); --tries) {
    platform::HttpRequest asked = platform::HttpRequest::Get(Concat(RES_URL, "file.bin.sig", Now()));
    while (!asked.IsDone()) co_await NextFrame();
    lost = asked.IsRefused() ? "" : asked.GetError();
    if (asked.GetError().empty()) signature = asked.TakeBytes();
  }
  if (!lost.empty()) {
    LogWarning("下载更新列表出错", lost);
    progress->SetDone(lost);
    co_return;
  }
  try {
    Bytes bytes = request.TakeBytes();
    // The signature covers the file as it was sent, still compressed, so this has to come before
    // the bytes are moved into Decompress.
    bool isSigned = IsSigned(AsText(bytes), AsText(signature));
    auto index = std::make_shared<PakRoot>(BonDocument::FromBonBytes(Lzma::Decompress(std::move(bytes))));
    // IsNewest is asked only about a signed index: it stores the version it accepts, and an
    // unsigned one could raise the floor above every real index.
    index->isTrusted = isSigned && IsNewest(index->ver, rootInner->ver);
    root = index;
    UnloadAll();  // the same names may stand for other packages now
  } catch (const std::exception& error) {
    LogWarning("未能加载网络资源列表文件 ", error.what());
    progress->SetDone(Lng::GetText("未能加载网络资源列表文件"));
    co_return;
  }
  Ref<LoadInfo> info = MissingPackages();
  progress->SetProgress(0.9f);
  co_await NextFrame();
  StartCleaner();
  progress->obj = info;
  progress->SetProgress(1);
  co_await NextFrame();
  progress->SetDone();
}

Ref<LoadProgress> Res2::UpgradeAsync(Ref<LoadInfo> upInfo) {
  auto progress = New<LoadProgress>();
  Run(Fetch(upInfo->paks.Data(), progress));
  return progress;
}

}  // namespace game
