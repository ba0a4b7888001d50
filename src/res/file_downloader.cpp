/*
 * Works through a queue of downloads, one at a time, on the main loop. Download answers at once if
 * the texture is still alive, and otherwise queues a context; each update starts a Send when none
 * is busy. Send looks for a living texture, then a copy on disk, then asks the network, and hands
 * the result to Deliver. Deliver clears the busy flag, without which the queue would stand still,
 * so every way out of Send must pass through it.
 */
#include "res/file_downloader.h"

#include <filesystem>

#include "core/codec/base64.h"
#include "core/codec/md5.h"
#include "core/save/expire_cache.h"
#include "core/updater.h"
#include "engine/draw/sprite.h"
#include "engine/draw/texture.h"
#include "engine/log.h"
#include "platform/files.h"
#include "platform/http.h"

namespace game {
namespace {

namespace fs = std::filesystem;

platform::HttpRequest Request(const String& url) {
  platform::HttpOptions options;
  options.files = true;
  return platform::HttpRequest::Get(url, options);
}

// A cache that fails must not cost the download, nor hold up those behind it.
bool FindCopy(const String& key, String& path, bool& isToday) {
  bool found = false;
  Guard(key, [&] { found = !key.IsNone() && ExpireCache::TryGetPath(key, path, isToday); });
  return found;
}

void SaveCopy(const String& key, const Bytes& body) {
  if (!key.IsNone()) Guard(key, [&] { ExpireCache::Save(key, body); });
}

fs::path InCacheFolder(const String& path) {
  return fs::path(platform::CacheFolder()) / path.str();  // an absolute path stays as it is
}

}  // namespace

void FileDownloader::Download(const String& url, FileDownloadType type, FileDownloadCallback callback,
                              const String& cachePath, int retry) {
  // Created at the first download and hooked into the updater. OnDestroy drops it, so a later
  // download creates and hooks a new one.
  if (!downloader) {
    downloader = New<FileDownloader>();
    Updater::Instance()->OnPreUpdate.Add({downloader.Get(), &FileDownloader::OnUpdate});
    Updater::Instance()->OnPostDestroy.Add({downloader.Get(), &FileDownloader::OnDestroy});
  }
  auto context = New<FileDownloadContext>();
  context->url = url;
  context->cachePath = cachePath;
  context->type = type;
  context->retry = retry;
  context->callback = std::move(callback);
  if (CheckCache(*context)) {
    // Here the callback runs before Download returns, so whatever it uses must be ready before the
    // call.
    if (context->callback) context->callback(*context);
  } else {
    downloader->sendQueue.push_back(context);
  }
}

String FileDownloader::GetCacheKey(const String& url, const String& cachePath) {
  // For the path "icons" the key is "icons/" followed by the MD5 of the address, so any address
  // gives a usable file name.
  return Concat(cachePath, "/", MD5::CalcMD5(url));
}

void FileDownloader::DeleteCache(const String& url, const String& cachePath) {
  std::error_code ignored;
  fs::path file = InCacheFolder(GetCacheKey(url, cachePath));
  if (fs::is_regular_file(file, ignored)) fs::remove(file, ignored);
  // Otherwise the next Download could still hand out the old texture from memory.
  textures.erase(url);
}

void FileDownloader::ClearCache(const String& cachePath) {
  std::error_code ignored;
  // An empty path would name the cache folder itself and delete everything in it.
  if (!cachePath.IsEmpty()) fs::remove_all(InCacheFolder(cachePath), ignored);
}

bool FileDownloader::CheckCache(FileDownloadContext& context) {
  auto known = textures.find(context.url);
  // An entry remains after its texture is gone, so the pointer has to be tested as well. Binary
  // downloads are not answered from here.
  if (context.type != FileDownloadType::Texture || known == textures.end() || !known->second) return false;
  context.texture = known->second.Get();
  return true;
}

// False when it should be a picture and isn't.
bool FileDownloader::Take(FileDownloadContext& context, const Bytes& body) {
  if (context.type == FileDownloadType::Binary) {
    context.bytes = body;
    return true;
  }
  Ref<Sprite> picture = Sprite::Decode(AsText(body));
  if (!picture) return false;
  context.texture = picture->texture;
  textures[context.url] = context.texture.Get();
  return true;
}

void FileDownloader::Deliver(FileDownloadContext& context) {
  if (context.callback) Guard(context.url, [&] { context.callback(context); });
  // Cleared after the callback, so downloads requested inside it wait in the queue for a later
  // update.
  busy = false;
}

void FileDownloader::OnUpdate() {
  if (!busy && !sendQueue.empty()) Updater::Instance()->proxy->StartRoutine(Send(this));
}

void FileDownloader::OnDestroy() {
  Updater::Instance()->OnPreUpdate.Remove({this, &FileDownloader::OnUpdate});
  Updater::Instance()->OnPostDestroy.Remove({this, &FileDownloader::OnDestroy});
  // Comes last, because it may release the last reference to this object.
  downloader = nullptr;
}

// The Ref is kept in the coroutine's frame, so the downloader outlives OnDestroy while a request
// is pending.
Routine FileDownloader::Send(Ref<FileDownloader> self) {
  self->busy = true;
  Ref<FileDownloadContext> context = self->sendQueue.front();
  self->sendQueue.pop_front();
  LogInfo("下载: ", context->url);
  // Checked again because an earlier entry in the queue may have loaded the same address since
  // Download looked.
  if (CheckCache(*context)) {
    self->Deliver(*context);
    co_return;
  }
  String key, path;
  bool isToday = false;
  if (!context->cachePath.IsNone()) key = GetCacheKey(context->url, context->cachePath);
  if (FindCopy(key, path, isToday)) {
    platform::HttpRequest request = Request(Concat("file://", path));
    while (!request.IsDone()) co_await NextFrame();
    Bytes body = request.TakeBytes();
    // A copy that can't be read or decoded is no failure yet: the code goes on to the network.
    if (request.GetError().empty() && Take(*context, body)) {
      self->Deliver(*context);
      if (!isToday) SaveCopy(key, body);  // so that it lives on
      co_return;
    }
  }
  // The first attempt is not counted as a retry: retry 2 allows three attempts, with 2, 1 and 0,
  // and retry 0 allows one.
  for (; context->retry >= 0; --context->retry) {
    platform::HttpRequest request = Request(context->url);
    while (!request.IsDone()) co_await NextFrame();
    if (request.GetError().empty()) {
      Bytes body = request.TakeBytes();
      if (Take(*context, body)) SaveCopy(key, body);
      // A complete answer ends the attempts even if it is no picture. Such a body is not saved,
      // and the callback finds no texture.
      break;
    }
    context->error = request.GetError();
    LogError("下载: ", context->url, " Err:", context->error);
  }
  // Reached after success and after the last failure alike, so the callback hears of both.
  self->Deliver(*context);
}

}  // namespace game
