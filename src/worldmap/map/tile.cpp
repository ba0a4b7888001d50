/*
 * Fills one map tile with its picture, from the cache if it is there and otherwise over the
 * network. Set gives the tile a new place and Enabled starts the download, whichever of them comes
 * when the tile is both placed and active. Tiles are reused, so Set and Disabled first stop a
 * download that is still running.
 */
#include "core/codec/base64.h"
#include "core/codec/md5.h"
#include "core/save/expire_cache.h"
#include "core/workers.h"
#include "engine/draw/texture.h"
#include "platform/files.h"
#include "platform/http.h"
#include "worldmap/map/real_map.h"

namespace game {

REGISTER(RealMapTile, "RealMapTile")

void RealMapTile::Set(std::shared_ptr<RealMapProviderBase> from, int column, int row, int level) {
  // Without this, the picture of the old place could still arrive and be shown at the new one.
  Stop();
  provider = std::move(from);
  x = column, y = row, zoom = level;
  loaded = false;
  img->Owner().SetActive(false);
  if (Owner().IsActive()) Enabled();
}

void RealMapTile::Enabled() {
  // loaded means that loading has begun, not that a picture is there. A tile without a provider
  // leaves it false, so it can still start once Set has given it one.
  if (!provider || std::exchange(loaded, true)) return;
  download = StartRoutine(Download(this));
}

void RealMapTile::Disabled() {
  loaded = false;
  Stop();
}

void RealMapTile::Stop() {
  StopRoutine(std::exchange(download, {}));
}

String RealMapTile::CacheKey() const {
  // Provider and language are part of the path, since the same tile looks different for each.
  return Concat("map/", MD5::CalcMD5(Concat(provider->Name(), SystemLanguageName())), "/", zoom, "/", x, "/",
                y);
}

bool RealMapTile::Show(const std::vector<uint8_t>& bytes) {
  Ref<Sprite> picture = Sprite::Decode(AsText(bytes));
  if (!picture || picture->texture->Width() != kSize || picture->texture->Height() != kSize) return false;
  img->SetPicture(picture);
  img->Owner().SetActive(true);
  return true;
}

// Many come at once, and a frame must not wait for the disk.
static void Keep(std::string path, Bytes bytes) {
  RunInWorker([path = std::move(path), bytes = std::move(bytes)] { platform::WriteFile(path, bytes); });
}

Routine RealMapTile::Download(Ptr<RealMapTile> self) {
  constexpr int kAttempts = 3;
  Bytes kept;
  if (ExpireCache::TryLoad(self->CacheKey(), kept) && self->Show(kept)) co_return;
  for (int attempt = 0; attempt < kAttempts; ++attempt) {
    auto request = platform::HttpRequest::Get(self->provider->Url(self->x, self->y, self->zoom).view());
    while (!request.IsDone()) co_await NextFrame();
    if (!request.GetError().empty()) {
      co_await Seconds(0.5f);
      continue;
    }
    // An answer that is no tile uses up an attempt and is asked for again at once; a failed
    // request waits half a second first. What Show refuses is never written to the cache.
    if (!self->Show(request.GetBytes())) continue;
    Guard("map", [&] { Keep(ExpireCache::GetPath(self->CacheKey()).str(), request.TakeBytes()); });
    co_return;
  }
}

}  // namespace game
