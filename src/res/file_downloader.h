// Fetches single files by address, one after the other, as bytes or as a picture.
//
//   FileDownloader::Download(url, FileDownloadType::Texture, [](FileDownloadContext& done) {
//     if (done.texture) …                      // else done.error says why, when the network failed
//   }, "icons", 2);
//
// With a cache path it keeps a copy for some days (ExpireCache) and asks the network only without one. A
// texture that is still in use somewhere is handed out again inside Download.
#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <unordered_map>

#include "core/game.h"
#include "engine/object/string.h"
#include "engine/object/value_type.h"
#include "engine/tree/routine.h"

namespace engine {
class Texture;
}

namespace game {

enum class FileDownloadType { Binary = 0, Texture = 1 };

struct FileDownloadContext;
using FileDownloadCallback = std::function<void(FileDownloadContext&)>;

struct FileDownloadContext : Object {
  String url;
  String cachePath;  // none: no copy is kept
  FileDownloadType type = FileDownloadType::Binary;
  int retry = 0;  // further attempts at the network; counts down
  String error;   // of the last attempt that failed
  std::optional<Bytes> bytes;
  Ref<Texture> texture;
  FileDownloadCallback callback;  // once, whatever happened
};

class FileDownloader : public Object {
 public:
  static void Download(const String& url, FileDownloadType type, FileDownloadCallback callback,
                       const String& cachePath = nullptr, int retry = 0);
  static String GetCacheKey(const String& url, const String& cachePath);

  // For callers that keep files of their own at these paths; a relative one lies in the cache folder. Copies
  // kept by Download expire by themselves.
  static void DeleteCache(const String& url, const String& cachePath);
  static void ClearCache(const String& cachePath);

 private:
  static bool CheckCache(FileDownloadContext& context);
  static bool Take(FileDownloadContext& context, const Bytes& body);
  static Routine Send(Ref<FileDownloader> self);
  void OnUpdate();
  void OnDestroy();
  void Deliver(FileDownloadContext& context);

  static inline Ref<FileDownloader> downloader;
  static inline std::unordered_map<String, Ptr<Texture>> textures;  // by address, while somebody uses them

  std::deque<Ref<FileDownloadContext>> sendQueue;
  bool busy = false;
};

}  // namespace game
