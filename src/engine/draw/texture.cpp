#include "engine/draw/texture.h"

#include <SDL.h>

#include <algorithm>
#include <unordered_set>
#include <utility>

#include "engine/log.h"
#include "engine/tree/stage.h"

namespace engine {
namespace {

constexpr size_t kRoomForCopies = 96u << 20;  // bytes; beyond it the unused ones go
constexpr int kLargestCopy = 8 << 20;         // pixels; larger ones are stretched when drawn
// Pixels to read and write in one frame; pictures that come to rest after that wait for the next.
constexpr int kWorkPerFrame = 1 << 20;

SDL_Renderer* renderer = nullptr;
int rendererNumber = 0;
size_t copiedBytes = 0;
int64_t workDone = 0;  // in this frame
// The textures that have copies. Never destroyed: pictures may outlive every other static object.
std::unordered_set<Texture*>& Copied() {
  static auto* set = new std::unordered_set<Texture*>;
  return *set;
}

}  // namespace

Texture::Texture(Bitmap bitmap)
    : bitmap_(std::move(bitmap)),
      width_(bitmap_.width),
      height_(bitmap_.height),
      opaque_(engine::IsOpaque(bitmap_)) {}

Texture::~Texture() {
  DropCopies(INT32_MAX);
  if (isCopy_) copiedBytes -= Bytes();
  if (texture_ && renderer_ == rendererNumber) SDL_DestroyTexture(texture_);
}

SDL_Texture* Texture::InRenderer() {
  if (texture_ && renderer_ == rendererNumber) return texture_;
  texture_ = nullptr;
  if (!renderer || width_ <= 0 || height_ <= 0 || bitmap_.argb.empty()) return nullptr;
  texture_ = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width_, height_);
  if (!texture_) {
    LogError("texture of ", width_, " x ", height_, ": ", SDL_GetError());
    return nullptr;
  }
  renderer_ = rendererNumber;
  static uint64_t made = 0;
  number_ = ++made;
  SDL_UpdateTexture(texture_, nullptr, bitmap_.argb.data(), width_ * 4);
  SDL_SetTextureScaleMode(texture_, SDL_ScaleModeLinear);
  if (dropsBitmap_) bitmap_.argb = {};
  return texture_;
}

Ref<Texture> Texture::NewCopy(Bitmap bitmap) {
  auto made = New<Texture>(std::move(bitmap));
  made->isCopy_ = true;
  copiedBytes += made->Bytes();
  return made;
}

Ref<Texture> Texture::Cut(int width, int height, int change, Area part) const {
  if (change & MirrorX) part.x = width - part.x - part.w;
  if (change & MirrorY) part.y = height - part.y - part.h;
  Bitmap made = ResizePart(bitmap_, width, height, part);
  if (change & Grey) TurnGrey(made);
  if (change & (MirrorX | MirrorY)) Mirror(made, change & MirrorX, change & MirrorY);
  Ref<Texture> texture = NewCopy(std::move(made));
  texture->dropsBitmap_ = true;
  return texture;
}

Texture::Copy& Texture::Find(int width, int height, int change, int tile) {
  int frame = Clock::FrameCount();
  for (Copy& copy : copies_) {
    if (copy.width != width || copy.height != height || copy.change != change || copy.tile != tile) continue;
    copy.used = frame;
    return copy;
  }
  if (copies_.empty()) Copied().insert(this);
  copies_.push_back({width, height, change, tile, frame, frame, {}});
  return copies_.back();
}

bool Texture::WasDrawnBefore() {
  int frame = Clock::FrameCount();
  if (drawn_ != frame) drawnBefore_ = std::exchange(drawn_, frame);
  return drawnBefore_ == frame - 1;
}

Texture& Texture::Sized(int width, int height, int change) {
  bool wasThere = WasDrawnBefore();
  if (width == width_ && height == height_ && change == None) return *this;
  if (width <= 0 || height <= 0 || bitmap_.argb.empty()) return *this;
  bool large = width > kLargestCopy / height;
  if (large) width = width_, height = height_;
  if (large && change == None) return *this;
  Copy& copy = Find(width, height, change);
  if (copy.texture) return *copy.texture;
  if (width != width_ || height != height_) {
    // A size that differs from frame to frame is not worth a copy, unless it comes back.
    bool isNew = copy.asked == Clock::FrameCount();
    if (isNew ? wasThere : workDone > kWorkPerFrame) return Sized(width_, height_, change);
  }
  workDone += int64_t(width_) * height_ + int64_t(width) * height;
  copy.texture = Cut(width, height, change, {0, 0, width, height});
  return *copy.texture;
}

Texture& Texture::Tile(int width, int height, int change, int column, int row) {
  Copy& copy = Find(width, height, change, row * (width / kTile + 1) + column);
  if (copy.texture) return *copy.texture;
  Area part{column * kTile, row * kTile, 0, 0};
  part.w = std::min(kTile, width - part.x), part.h = std::min(kTile, height - part.y);
  Ref<Texture> made = copy.texture = Cut(width, height, change, part);
  // While it grows or shrinks, each frame leaves a screen full of them behind.
  std::erase_if(copies_, [&, before = Clock::FrameCount() - 1](const Copy& old) {
    return old.tile >= 0 && (old.width != width || old.height != height) && old.used < before;
  });
  return *made;
}

Texture& Texture::Stretch(int width, int height, const Borders& borders, float scale) {
  if (width <= 0 || height <= 0 || width > kLargestCopy / height) return *this;
  Copy& copy = Find(width, height, Stretched);
  if (!copy.texture) {
    // It keeps its bitmap: greyed and shrunk copies are made of it.
    copy.texture = NewCopy(StretchBetween(bitmap_, borders, scale, width, height));
  }
  return *copy.texture;
}

void Texture::DropCopies(int unusedSince) {
  std::erase_if(copies_, [&](const Copy& copy) { return copy.used < unusedSince; });
  if (copies_.empty()) Copied().erase(this);
}

void Texture::DropAllCopies(int unusedSince) {
  static std::vector<Texture*> all;
  all.assign(Copied().begin(), Copied().end());
  for (Texture* texture : all) {
    if (Copied().contains(texture))
      texture->DropCopies(unusedSince);  // it may have gone with another's copies
  }
}

void Texture::DropCopies() {
  DropAllCopies(INT32_MAX);
}

void Texture::CleanUp() {
  workDone = 0;
  int frame = Clock::FrameCount();
  if (copiedBytes > kRoomForCopies)
    DropAllCopies(frame - 30);
  else if (frame % 256 == 0)
    DropAllCopies(frame - 1800);
}

void Texture::SetRenderer(SDL_Renderer* next) {
  DropCopies();  // they can't be uploaded again
  renderer = next;
  ++rendererNumber;
}

}  // namespace engine
