/*
 * Loads a scene at once or over several frames and puts it on the stage. Both loaders put its
 * Template into a SceneLoad and leave the swap to AllowActivation, which has ShowScene run later
 * through RunNextFrame. The routine's handle in loadingLevel bars a second asynchronous load until
 * the first has ended.
 */
#include "core/game_util.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "res/res2.h"

namespace game {

void SceneLoad::AllowActivation() {
  // A second call changes nothing, so the scene is placed once. The captured Ref keeps the load
  // alive until ShowScene runs.
  if (allowed_) return;
  allowed_ = true;
  GameUtil::RunNextFrame(1, [load = Ref<SceneLoad>(this)] { Res2::ShowScene(*load); });
}

void Res2::ShowScene(SceneLoad& load) {
  if (!load.additive_) {
    Stage::ClearScene();
    ClearPanels();
  }
  for (Node* root : load.scene_->Roots()) Stage::Place(root->Copy());
  load.active_ = true;
}

bool Res2::LoadLevel(const String& scene, bool additive, bool unloadRes) {
  const PakInfo* pak = FindPackage(scene);
  if (pak) {
    if (unloadRes) UnloadOthers(*pak);
    InitAssetBundle(*pak);  // without it the client's own folder still has the way back to the start
  }
  auto load = New<SceneLoad>();
  load->scene_ = Load<Template>(scene);
  load->additive_ = additive;
  if (load->scene_) load->AllowActivation();
  return bool(load->scene_);
}

Ref<LoadProgressOf<Ref<SceneLoad>>> Res2::LoadLevelAsync(const String& scene, bool additive, bool autoActive,
                                                         bool unloadRes) {
  auto progress = New<LoadProgressOf<Ref<SceneLoad>>>();
  if (IsRunning(loadingLevel)) {
    LogError("不允许同时异步加载多个场景", scene);
    progress->SetDone("error");
    return progress;
  }
  auto load = New<SceneLoad>();
  load->additive_ = additive;
  loadingLevel = Run(_LoadLevelAsync(scene, autoActive, unloadRes, load, progress));
  return progress;
}

Routine Res2::_LoadLevelAsync(String scene, bool autoActive, bool unloadRes, Ref<SceneLoad> load,
                              Ref<LoadProgressOf<Ref<SceneLoad>>> progress) {
  // After this wait LoadLevelAsync has stored the handle, so the resets of loadingLevel below
  // cannot be overwritten by it.
  co_await NextFrame();
  String error;
  if (const PakInfo* pak = FindPackage(scene)) {
    if (unloadRes) UnloadOthers(*pak);
    PackageProgress package = InitAssetBundleAsync(pak->name);
    while (!package->IsDone()) {
      // Fetching the package fills the first 0.8 of the bar: a half-fetched one shows as 0.4.
      progress->SetProgress(package->Progress() * 0.8f);
      co_await NextFrame();
    }
    error = package->Error();
  }
  if (error.IsNone()) {
    load->scene_ = Load<Template>(scene);
    if (!load->scene_) error = "场景不存在";
  }
  if (!error.IsNone()) {
    loadingLevel = {};  // whoever hears of the end may load the next one
    progress->SetDone(error);
    co_return;
  }
  if (autoActive) load->AllowActivation();
  progress->obj = load;
  progress->SetProgress(1);
  co_await NextFrame();
  loadingLevel = {};
  progress->SetDone();
}

Ref<LoadInfo> Res2::GetLoadLevelInfo(const String& scene) {
  auto info = New<LoadInfo>();
  if (const PakInfo* pak = FindPackage(scene)) {
    std::vector<String> names = pak->allDependences;
    names.insert(names.begin(), pak->name);
    std::erase_if(names, [](const String& name) {
      // The root index must list the package and all it depends on, as the result of Find is
      // dereferenced.
      const PakInfo& needed = *root->Find(name);
      return rootInner->HasSame(needed) || CheckCache(needed);
    });
    info->paks.Data() = names;
  }
  // With nothing left to fetch this is 1, not 0, so a share of it can still be computed.
  info->totalSize = std::max(1, root->SizeOf(info->paks.Data()));
  return info;
}

void GameUtil::LoadScene(const String& path) {
  currentSceneFullPath = path;
  LogInfo("加载场景:", path);
  Res2::LoadLevel("Scenes/LoadScene.scene");
}

}  // namespace game
