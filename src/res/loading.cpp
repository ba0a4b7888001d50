// Loading from packages that may have to be fetched first.
#include "core/updater.h"
#include "core/workers.h"
#include "engine/log.h"
#include "platform/http.h"
#include "res/fetching.h"
#include "res/package.h"
#include "res/res2.h"

namespace game {
namespace {

// By name, so that two loads never fetch the same package. Main thread only.
std::unordered_map<String, std::shared_ptr<UnpackJob>> jobs;

// Finished jobs stay in the map, so the state decides.
bool IsBusy(const String& pak) {
  auto job = jobs.find(pak);
  return job != jobs.end() && job->second->state == UnpackJob::Running;
}

void StartUnpacking(std::shared_ptr<UnpackJob> job, const PakInfo& pak, std::string path, Bytes bytes) {
  // Name and hash are copied, since the worker may outlive the index that pak lies in. mutable
  // lets the bytes move on into the stream.
  RunInWorker([job, name = pak.name, hash = pak.hash, path, bytes = std::move(bytes)]() mutable {
    try {
      MemoryStream body(std::move(bytes));
      UnpackPackage(body, hash, path);
      // Comes last, when file and mark are written: whoever sees Done can go on to open the
      // package.
      job->state = UnpackJob::Done;
    } catch (const std::exception& error) {
      LogWarning("_UpgradeAsync解压展开AB:", name, "失败\n", error.what());
      job->state = UnpackJob::Failed;
    }
  });
}

}  // namespace

Routine Res2::Fetch(std::vector<String> names, Ref<LoadProgress> progress) {
  // Held for the whole routine: the pak references below point into it, even if root changes
  // during a wait.
  PakRootPtr index = root;
  co_await NextFrame();
  if (names.empty()) {
    progress->SetDone();
    co_return;
  }
  float total = float(std::max(1, index->SizeOf(names))), fetched = 0;
  std::vector<std::shared_ptr<UnpackJob>> mine;
  // Downloads go one after another, while unpacking runs beside them in workers. From the back,
  // because _InitAssetBundleAsync lists the wanted package last, and so it is fetched first.
  for (auto name = names.rbegin(); name != names.rend(); ++name) {
    while (IsBusy(*name)) co_await NextFrame();
    const PakInfo& pak = *index->Find(*name);
    // Asked after the wait, because another load may have brought it; if that one failed, this one
    // tries for itself.
    if (!CheckCache(pak)) {
      auto job = std::make_shared<UnpackJob>();
      // Entered before the download's first wait, so that another Fetch of this package finds the
      // job.
      jobs[pak.name] = job;
      mine.push_back(job);
      String error = "";
      for (int retry = 1; retry >= 0; --retry) {
        platform::HttpRequest request = platform::HttpRequest::Get(PackageUrl(pak));
        while (!request.IsDone()) {
          // With sizes 30 and 10, the first done and the second half way, this is 35 / 40 = 0.875.
          progress->SetProgress((fetched + float(pak.size) * request.GetProgress()) / total);
          co_await NextFrame();
        }
        error = request.GetError();
        if (error.IsEmpty()) {
          StartUnpacking(job, pak, PakNameToFilename(pak.hash), request.TakeBytes());
          break;
        }
        progress->SetProgress(fetched / total);
      }
      if (!error.IsEmpty()) {
        // Releases other loads that wait on IsBusy; without it they would wait for ever.
        job->state = UnpackJob::Failed;
        progress->SetDone(error);
        co_return;
      }
    }
    fetched += float(pak.size);
    progress->SetProgress(fetched / total);
  }
  for (auto& job : mine) {
    while (job->state == UnpackJob::Running) co_await NextFrame();
    if (job->state == UnpackJob::Failed) {
      progress->SetDone("error");
      co_return;
    }
  }
  ForgetResources();
  progress->SetProgress(1);
  co_await NextFrame();
  progress->SetDone();
}

Res2::PackageProgress Res2::InitAssetBundleAsync(const String& name) {
  auto progress = New<LoadProgressOf<String>>();
  Run(_InitAssetBundleAsync(name, progress));
  return progress;
}

Routine Res2::_InitAssetBundleAsync(String name, PackageProgress progress) {
  constexpr float kFetching = 0.8f;  // its share of the bar, when all must be fetched
  PakRootPtr index = root;           // another start may bring a new one meanwhile
  const PakInfo* pak = index->Find(name);
  co_await NextFrame();
  if (root != index) {
    progress->SetDone("error");
    co_return;
  }
  std::vector<String> missing;
  // all starts at 1, so it can't be a zero divisor. With 99 needed and 50 of it missing, fetching
  // ends at 0.8 * 50 / 100 = 0.4.
  float all = 1, toFetch = 0;
  for (const PakInfo* needed : GetPaksNeedInit(*pak)) {
    all += float(needed->size);
    if (CheckCache(*needed)) continue;
    toFetch += float(needed->size);
    missing.push_back(needed->name);
  }
  if (!missing.empty()) {
    auto fetching = New<LoadProgress>();
    Run(Fetch(missing, fetching));
    while (!fetching->IsDone()) {
      progress->SetProgress(fetching->Progress() * kFetching * toFetch / all);
      co_await NextFrame();
    }
    // GetPaksNeedInit looks names up in root, which must still be the index that pak came from.
    if (fetching->IsError() || root != index) {
      progress->SetDone(fetching->IsError() ? fetching->Error() : String("error"));
      co_return;
    }
  }
  // Others may have opened some of them meanwhile.
  for (const PakInfo* needed : GetPaksNeedInit(*pak)) {
    if (OpenPackage(*needed)) continue;
    LogWarning("_InitAssetBundleAsync加载AB:", needed->name, "失败。", PakNameToFilename(needed->hash));
    progress->SetDone("error");
    co_return;
  }
  ForgetMissingResources();
  progress->obj = name;
  progress->SetProgress(1);
  co_await NextFrame();
  progress->SetDone();
}

// type is kept by reference over the waits and must outlive the routine; path is a copy.
Routine Res2::_LoadAsync(String path, const Type& type, Ref<LoadProgress> progress, Store store) {
  co_await NextFrame();
  if (const PakInfo* pak = FindPackage(path)) {
    PackageProgress package = InitAssetBundleAsync(pak->name);
    while (!package->IsDone()) {
      progress->SetProgress(package->Progress() * 0.9f);
      co_await NextFrame();
    }
    if (package->IsError()) {
      progress->SetDone(package->Error());
      co_return;
    }
  } else if (!HasResource(path)) {
    progress->SetDone(Concat("未找到资源", path));
    co_return;
  }
  // Stored before SetDone, so that onComplete finds the object.
  store(LoadResource(type, path));
  progress->SetProgress(1);
  co_await NextFrame();
  progress->SetDone();
}

}  // namespace game
