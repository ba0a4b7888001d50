// Loads what the game names by path, out of packages: zip archives that an index describes.
//
// The start-up screen brings the static packages up to date in the cache; from then on Load has what they
// hold at once. What lies in the others is fetched when LoadAsync first asks for it.
//
// Before Init, and for whatever no package holds, resources come from the client's own folder.
#pragma once

#include <atomic>
#include <string_view>
#include <unordered_map>

#include "core/game.h"
#include "engine/resource/resource.h"
#include "engine/tree/routine.h"
#include "res/load_progress.h"
#include "res/package_index.h"

namespace engine {
class Template;
}

namespace game {

class Package;

// A scene that is loaded and may be held back.
class SceneLoad : public Object {
 public:
  void AllowActivation();  // at the end of this frame it takes the place of the old one
  bool IsActive() const { return active_; }

 private:
  friend class Res2;
  Ref<Template> scene_;
  bool additive_ = false, allowed_ = false, active_ = false;
};

class Res2 {
 public:
  // None when there is no such resource.
  template <class T>
  static Ref<T> Load(std::string_view path) {
    return engine::Load<T>(path);
  }
  template <class T>
  static Ref<LoadProgressOf<Ref<T>>> LoadAsync(const String& path) {
    auto progress = New<LoadProgressOf<Ref<T>>>();
    Run(_LoadAsync(path, TypeOf<T>(), progress,
                   [progress](Ref<Object> found) { progress->obj = static_cast<T*>(found.Get()); }));
    return progress;
  }

  // --- scenes ---
  // The scene takes the old one's place at the end of the frame. False when there is no such scene.
  static bool LoadLevel(const String& scene, bool additive = false, bool unloadRes = false);
  // One at a time.
  static Ref<LoadProgressOf<Ref<SceneLoad>>> LoadLevelAsync(const String& scene, bool additive = false,
                                                            bool autoActive = true, bool unloadRes = false);
  static Ref<LoadInfo> GetLoadLevelInfo(const String& scene);  // what must still be fetched for it

  // --- the start-up's work ---
  static void Init();                                             // reads the index that came with the client
  static Ref<LoadProgressOf<Ref<LoadInfo>>> CheckUpgradeAsync();  // takes the content server's index
  static Ref<LoadProgress> UpgradeAsync(Ref<LoadInfo> upInfo);
  static Ref<LoadInfo> GetDecompressInnerPaksInfo();  // packages that came with the client and are still good
  static Ref<LoadProgress> DecompressInnerPaks(Ref<LoadInfo> info);

  static void UnloadAll();
  static void GC();  // gives back what nobody uses

  static bool CheckCache(const PakInfo& pak);
  static std::string PakNameToFilename(const String& hash);
  // Whether code and settings from this resource count: it is part of the client, or signed by its makers.
  static bool IsTrusted(std::string_view path);

  // Settings, before Init. Paths end in a slash.
  static inline String IDX_INNER = "file";
  static inline String PAK_PATH;                    // the cache
  static inline String RES_URL;                     // on the content server
  static inline String RES_INNER = "assets/paks/";  // in the archive that came with the client
  static inline String dataPath;                    // that archive
  static inline bool skip = false;                  // asks the content server for nothing
  static void SetQuality(bool high);

  static inline PakRootPtr rootInner = std::make_shared<PakRoot>(), root = rootInner;

 private:
  friend class SceneLoad;
  using Store = std::function<void(Ref<Object>)>;
  using PackageProgress = Ref<LoadProgressOf<String>>;  // the package's name

  static RoutineHandle Run(Routine routine);
  static Routine _LoadAsync(String path, const Type& type, Ref<LoadProgress> progress, Store store);
  static Routine _LoadLevelAsync(String scene, bool autoActive, bool unloadRes, Ref<SceneLoad> load,
                                 Ref<LoadProgressOf<Ref<SceneLoad>>> progress);
  static Routine _CheckUpgradeAsyns(Ref<LoadProgressOf<Ref<LoadInfo>>> progress);
  static Routine _UpgradeAsync(Ref<LoadInfo> upInfo, Ref<LoadProgress> progress);
  static Routine _DecompressInnerPaks(Ref<LoadInfo> info, Ref<LoadProgress> progress);
  static Routine _InitAssetBundleAsync(String name, PackageProgress progress);
  static Routine Fetch(std::vector<String> names, Ref<LoadProgress> progress);

  static const PakInfo* FindPackage(std::string_view path);
  static bool MayHold(std::string_view key);
  static bool IsWhole(const PakInfo& pak);
  static bool InitAssetBundle(const PakInfo& pak);
  static bool OpenPackage(const PakInfo& pak);
  static PackageProgress InitAssetBundleAsync(const String& name);
  static std::vector<const PakInfo*> GetPaksNeedInit(const PakInfo& pak);
  static bool ReadFromPackages(std::string_view key, std::string& bytes);
  static void UnloadOthers(const PakInfo& pak);
  static String PackageUrl(const PakInfo& pak);
  static Ref<LoadInfo> MissingPackages();
  static void StartCleaner();
  static void ShowScene(SceneLoad& load);
  static void ClearPanels();  // defined in ui/

  static std::unordered_map<String, std::unique_ptr<Package>> loadedBundle;
  static inline RoutineHandle loadingLevel;
};

}  // namespace game
