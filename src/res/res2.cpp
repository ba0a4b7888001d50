#include "res/res2.h"

#include <filesystem>

#include "core/main_data.h"
#include "core/updater.h"
#include "engine/log.h"
#include "net/urls.h"
#include "platform/device.h"
#include "platform/files.h"
#include "res/package.h"

namespace game {

std::unordered_map<String, std::unique_ptr<Package>> Res2::loadedBundle;

void Res2::SetQuality(bool high) {
  const char* suffix = high ? "" : "_1x";
  IDX_INNER = Concat("file", suffix);
  PAK_PATH = Concat(platform::PersistentFolder(), "/paks", suffix, "/");
  RES_URL = Concat(Urls::ContentRoot(), platform::Device::kVersion, "/Android", suffix, "/");
  RES_INNER = Concat("assets/paks", suffix, "/");
}

void Res2::Init() {
  Updater::Instance();
  static const bool added = [] {
    AddResourceSource(&Res2::ReadFromPackages);
    return true;
  }();
  (void)added;
  auto index = std::make_shared<PakRoot>();
  try {
    std::string bytes;
    if (!ReadResource(Concat("builtin/", IDX_INNER, ".bytes"), bytes))
      throw std::runtime_error("no such file");
    auto* data = reinterpret_cast<const uint8_t*>(bytes.data());
    index = std::make_shared<PakRoot>(BonDocument::FromBonBytes(data, bytes.size()));
    index->isTrusted = true;
#ifndef __OPTIMIZE__
    skip = true;  // a debug build plays with what it was built with
#endif
  } catch (const std::exception& error) {
    LogWarning("未能加载内部资源列表文件 ", error.what());
  }
  root = rootInner = index;
  ForgetResources();
}

std::string Res2::PakNameToFilename(const String& hash) {
  return Concat(PAK_PATH, hash.view().substr(0, 2), "/", hash);
}

bool Res2::CheckCache(const PakInfo& pak) {
  std::string file = PakNameToFilename(pak.hash);
  std::error_code ignored;
  return std::filesystem::exists(file + ".done", ignored) && std::filesystem::exists(file, ignored);
}

// For when packages can still be fetched: one that was cut off, or found damaged, is deleted.
bool Res2::IsWhole(const PakInfo& pak) {
  if (!CheckCache(pak)) return false;
  std::string file = PakNameToFilename(pak.hash);
  if (!IsDamaged(file) && (loadedBundle.contains(pak.name) || Package::Open(file))) return true;
  LogWarning("a damaged package goes: ", pak.name);
  loadedBundle.erase(pak.name);
  DeletePackage(file);
  return false;
}

const PakInfo* Res2::FindPackage(std::string_view path) {
  return root->FindByResource(Concat("assets/res/", ResourceKey(path)));
}

bool Res2::IsTrusted(std::string_view path) {
  const PakInfo* pak = FindPackage(path);
  return !pak || (IsSha256(pak->hash) && (root->isTrusted || rootInner->HasSame(*pak)));
}

// Only the client's own folder says whom to trust; where passwords go, trusted packages may say, too.
bool Res2::MayHold(std::string_view key) {
  return !key.starts_with("builtin/") && (!key.starts_with("settings/") || IsTrusted(key));
}

bool Res2::ReadFromPackages(std::string_view key, std::string& bytes) {
  const PakInfo* pak = FindPackage(key);
  if (!pak || !MayHold(key)) return false;
  // Until the start-up has filled the cache, the client's own folder has what is needed.
  if (pak->isStatic && !loadedBundle.contains(pak->name) && !CheckCache(*pak)) return false;
  if (!InitAssetBundle(*pak)) return false;
  if (loadedBundle[pak->name]->Read(key, bytes)) return true;
  // The rest of the package stays in use; the next start fetches all of it again.
  if (IsSha256(pak->hash)) MarkIfDamaged(PakNameToFilename(pak->hash), pak->hash);
  return false;
}

std::vector<const PakInfo*> Res2::GetPaksNeedInit(const PakInfo& pak) {
  std::vector<const PakInfo*> needed;
  for (auto name = pak.allDependences.rbegin(); name != pak.allDependences.rend(); ++name) {
    if (!loadedBundle.contains(*name) && *name != pak.name) needed.push_back(root->Find(*name));
  }
  if (!loadedBundle.contains(pak.name)) needed.push_back(&pak);
  return needed;
}

// A file that can't be opened is deleted, so that it is fetched again.
bool Res2::OpenPackage(const PakInfo& pak) {
  std::string file = PakNameToFilename(pak.hash);
  auto package = Package::Open(file);
  if (package) {
    loadedBundle[pak.name] = std::move(package);
  } else {
    DeletePackage(file);
  }
  return loadedBundle.contains(pak.name);
}

bool Res2::InitAssetBundle(const PakInfo& pak) {
  if (loadedBundle.contains(pak.name)) return true;
  if (!pak.isStatic) {
    LogError(pak.name, "是动态包，不能使用同步加载");
    return false;
  }
  auto needed = GetPaksNeedInit(pak);
  for (auto next = needed.rbegin(); next != needed.rend(); ++next) {
    if (OpenPackage(**next)) continue;
    LogError("InitAssetBundle加载AB:", (*next)->name, "失败");
    return false;
  }
  return true;
}

void Res2::UnloadAll() {
  loadedBundle.clear();
  ForgetResources();
}

void Res2::UnloadOthers(const PakInfo& pak) {
  std::erase_if(loadedBundle, [&](const auto& loaded) {
    const auto& needed = pak.allDependences;
    return loaded.first != pak.name && std::find(needed.begin(), needed.end(), loaded.first) == needed.end();
  });
}

void Res2::GC() {
  ForgetResources();
}

RoutineHandle Res2::Run(Routine routine) {
  return Updater::Instance()->proxy->StartRoutine(std::move(routine));
}

}  // namespace game
