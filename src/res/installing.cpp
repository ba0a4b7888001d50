// Packages that came with the client go from its archive into the cache, on all cores.
#include "core/codec/compression.h"
#include "core/workers.h"
#include "engine/log.h"
#include "res/package.h"
#include "res/res2.h"

namespace game {
namespace {

// What the workers and the waiting routine share. The items are complete before the first worker
// starts; after that just the atomics change.
struct Run {
  struct Item {
    PakInfo pak;
    std::string entry, path;
    std::atomic<float> progress = 0;
  };
  std::string archive;
  std::vector<std::unique_ptr<Item>> items;
  std::atomic<size_t> next = 0;
  std::atomic<int> left = 0;
  std::atomic<bool> error = false;

  // Weighted by size: 30 at a half and 10 finished give 25 of 40, or 0.625.
  float Progress(float total) const {
    float sum = 0;
    for (auto& item : items) sum += float(item->pak.size) * item->progress;
    return sum / total;
  }
  void Work() {
    // next++ gives each index to one worker. After an error no further item is taken, but those
    // under way go on.
    for (size_t i; !error && (i = next++) < items.size();) Unpack(*items[i]);
  }

 private:
  void Unpack(Item& item) {
    try {
      ZipFileInputStream entry(archive, item.entry);
      UnpackPackage(entry, item.pak.hash, item.path, [&](float done) { item.progress = done; });
      item.progress = 1;
      // Not reached on a fault, so left stays above 0 and error has to end the wait.
      --left;
    } catch (const std::exception& fault) {
      LogWarning("_DecompressInnerPaks展开AB:", item.pak.name, "失败\n", fault.what());
      error = true;
    }
  }
};

}  // namespace

Ref<LoadInfo> Res2::GetDecompressInnerPaksInfo() {
  auto info = New<LoadInfo>();
  for (auto pak = rootInner->paks.rbegin(); pak != rootInner->paks.rend(); ++pak) {
    // Where the current index wants other content, the archive's copy is of no use. IsWhole also
    // deletes a damaged file, which is then unpacked anew.
    if (!root->HasSame(*pak) || IsWhole(*pak)) continue;
    info->paks.Add(pak->name);
    info->totalSize += pak->size;
  }
  return info;
}

Ref<LoadProgress> Res2::DecompressInnerPaks(Ref<LoadInfo> info) {
  auto progress = New<LoadProgress>();
  Run(_DecompressInnerPaks(info, progress));
  return progress;
}

Routine Res2::_DecompressInnerPaks(Ref<LoadInfo> info, Ref<LoadProgress> progress) {
  co_await NextFrame();
  if (info->paks.Count() == 0) {
    progress->SetDone();
    co_return;
  }
  // Res2 has a Run of its own, hence game::Run. It is shared, since workers may still be busy when
  // an error ends this routine.
  auto run = std::make_shared<game::Run>();
  run->archive = dataPath.str();
  run->left = info->paks.Count();
  for (const String& name : info->paks) {
    auto item = std::make_unique<game::Run::Item>();
    item->pak = *root->Find(name);
    item->entry = Concat(RES_INNER, item->pak.hash.view().substr(0, 2), "/", item->pak.hash);
    item->path = PakNameToFilename(item->pak.hash);
    run->items.push_back(std::move(item));
  }
  // With three packages and a WorkerCount of eight, three start.
  for (int i = std::min(int(run->items.size()), WorkerCount()); i > 0; --i) {
    RunInWorker([run] { run->Work(); });
  }
  while (run->left > 0 && !run->error) {
    progress->SetProgress(run->Progress(float(std::max(1, info->totalSize))));
    co_await NextFrame();
  }
  if (run->error) {
    progress->SetDone("error");
    co_return;
  }
  ForgetResources();
  progress->SetProgress(1);
  co_await NextFrame();
  progress->SetDone();
}

}  // namespace game
