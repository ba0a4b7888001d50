/*
 * Turns the bytes of a picture into a sprite and measures it. ReadSprite, the loader, goes through
 * Sprite::Decode and Make to a texture, then looks its key up in pictures.txt, a resource of its
 * own, for scale, margins and overhang; a picture not listed there keeps its own size with scale
 * 1. Lengths in the list are logical pixels, while the sprite keeps margins and overhang in
 * texture pixels.
 */
#include "engine/draw/sprite.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <sstream>
#include <unordered_map>

#include "engine/draw/picture_check.h"
#include "engine/draw/texture.h"
#include "engine/log.h"

namespace engine {
namespace {

// The packer's list of pictures, one a line: key, width, height, then left, top, right and bottom of the
// margins and of the overhang.
class PictureIndex : public Resource {
  TYPE(PictureIndex, Resource)
  struct Entry {
    int width = 0, height = 0;
    Borders margins, overhang;
  };
  std::unordered_map<String, Entry> entries;
};
REGISTER(PictureIndex, "PictureIndex")
LOADER(PictureIndex, [](const String& key, std::string& bytes) -> Ref<Object> {
  auto index = New<PictureIndex>();
  std::istringstream lines(bytes);
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    std::istringstream parts(line);
    std::string name;
    PictureIndex::Entry entry;
    auto read = [&](Borders& b) { parts >> b.left >> b.top >> b.right >> b.bottom; };
    // Eleven fields parted by blanks, so a name can't hold one; a line with fewer, an empty one
    // too, is logged and passed over while the rest is still read.
    parts >> name >> entry.width >> entry.height;
    read(entry.margins);
    read(entry.overhang);
    if (!parts) {
      LogError(key, " line ", number, ": can't read \"", line, "\"");
      continue;
    }
    // Of two lines with the same name the later one counts.
    index->entries[name] = entry;
  }
  return index;
})

Bitmap DecodeBitmap(std::string_view bytes) {
  // The reason goes into SDL's error text, where ReadSprite finds it just as it does for a failure
  // in SDL itself.
  if (const char* why = nullptr; !IsSafePicture(bytes, why)) return SDL_SetError("%s", why), Bitmap();
  SDL_Surface* loaded = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
  if (!loaded) return {};
  // One format for all, so that a pixel is one uint32_t. The rows are copied one by one, since the
  // pitch may be wider than the pixels.
  SDL_Surface* surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_ARGB8888, 0);
  SDL_FreeSurface(loaded);
  if (!surface) return {};
  Bitmap bitmap(surface->w, surface->h);
  for (int y = 0; y < surface->h; ++y) {
    auto* row =
        reinterpret_cast<const uint32_t*>(static_cast<const char*>(surface->pixels) + y * surface->pitch);
    std::copy(row, row + surface->w, bitmap.Row(y));
  }
  SDL_FreeSurface(surface);
  return bitmap;
}

Ref<Object> ReadSprite(const String& key, std::string& bytes) {
  Ref<Sprite> sprite = Sprite::Decode(bytes);
  if (!sprite) {
    LogError(key, ": ", SDL_GetError());
    return nullptr;  // templates take the stand-in
  }
  auto index = Load<PictureIndex>("pictures.txt");
  if (!index) return sprite;
  if (auto found = index->entries.find(key); found != index->entries.end()) {
    const PictureIndex::Entry& entry = found->second;
    // A texture 200 wide that is listed with 100 has scale 2, so a listed margin of 10 becomes 20
    // texture pixels.
    if (entry.width > 0) sprite->scale = float(sprite->texture->Width()) / float(entry.width);
    auto scaled = [&](int length) { return int(std::lround(float(length) * sprite->scale)); };
    auto inPixels = [&](const Borders& b) {
      return Borders{scaled(b.left), scaled(b.top), scaled(b.right), scaled(b.bottom)};
    };
    sprite->margins = inPixels(entry.margins);
    sprite->overhang = inPixels(entry.overhang);
    sprite->size = {float(entry.width - entry.overhang.left - entry.overhang.right),
                    float(entry.height - entry.overhang.top - entry.overhang.bottom)};
  }
  return sprite;
}

}  // namespace

REGISTER(Sprite, "Sprite")
LOADER(Sprite, ReadSprite)
STAND_IN(Sprite, [] { return Ref<Object>(Sprite::Missing()); })

Sprite::Sprite() = default;
Sprite::~Sprite() = default;

Ref<Sprite> Sprite::Make(Bitmap bitmap) {
  auto sprite = New<Sprite>();
  // Taken before the bitmap is moved away.
  sprite->size = {float(bitmap.width), float(bitmap.height)};
  sprite->texture = New<Texture>(std::move(bitmap));
  return sprite;
}

Ref<Sprite> Sprite::Decode(std::string_view bytes) {
  Bitmap bitmap = DecodeBitmap(bytes);
  return bitmap.argb.empty() ? nullptr : Make(std::move(bitmap));
}

Ref<Sprite> Sprite::Missing() {
  constexpr const char* kPath = "UI/Common/missing.png";
  if (std::string bytes; ReadResource(kPath, bytes)) return Load<Sprite>(kPath);
  Bitmap plain(16, 16);
  std::fill(plain.argb.begin(), plain.argb.end(), 0xa0f3dfb8);
  return Make(std::move(plain));
}

Rect Sprite::WithOverhang(const Rect& inner) const {
  Rect whole = inner;
  if (overhang.left || overhang.top || overhang.right || overhang.bottom) {
    // The overhang keeps its size with stretched margins; else it grows with the picture.
    Vec2 grown{1 / scale, 1 / scale};
    // With size 100, scale 2 and a left overhang of 20, an inner part drawn 200 wide has 200 / 100
    // / 2 * 20 = 20 outside it; with margins it is 10 at any width.
    if (!HasMargins() && size.x > 0 && size.y > 0)
      grown = {inner.w / size.x / scale, inner.h / size.y / scale};
    whole.x -= float(overhang.left) * grown.x;
    // A rectangle's y is its lower edge, so the bottom overhang moves it.
    whole.y -= float(overhang.bottom) * grown.y;
    whole.w += float(overhang.left + overhang.right) * grown.x;
    whole.h += float(overhang.top + overhang.bottom) * grown.y;
  }
  return whole;
}

}  // namespace engine
