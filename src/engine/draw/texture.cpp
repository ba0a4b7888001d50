#include "engine/draw/texture.h"

#include <SDL.h>

#include <algorithm>
#include <unordered_set>

#include "engine/log.h"
#include "engine/tree/stage.h"

namespace engine {
namespace {

constexpr size_t kRoomForCopies = 96u << 20;  // bytes; beyond it the unused ones go
constexpr int kLargestCopy = 8 << 20;         // pixels; larger ones are stretched when drawn

SDL_Renderer* renderer = nullptr;
int rendererNumber = 0;
size_t copiedBytes = 0;
// Those that have copies. Never destroyed: pictures may outlive every other static object.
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

Texture::Copy& Texture::Find(int width, int height, int change) {
  int frame = Clock::FrameCount();
  for (Copy& copy : copies_) {
    if (copy.width != width || copy.height != height || copy.change != change) continue;
    copy.used = frame;
    return copy;
  }
  if (copies_.empty()) Copied().insert(this);
  copies_.push_back({width, height, change, frame, frame, {}});
  return copies_.back();
}

Texture& Texture::Sized(int width, int height, int change) {
  if (width == width_ && height == height_ && change == None) return *this;
  if (width <= 0 || height <= 0 || bitmap_.argb.empty()) return *this;
  int frame = Clock::FrameCount();
  bool large = width > kLargestCopy / height;
  if (large) width = width_, height = height_;
  if (large && change == None) return *this;
  Copy& copy = Find(width, height, change);
  if (copy.texture) return *copy.texture;
  // A size that differs from frame to frame is not worth a copy, unless it comes back.
  if (copy.asked == frame && (width != width_ || height != height_)) {
    bool moving = lastNew_ != frame && frame - lastNew_ <= 3;
    lastNew_ = frame;
    if (moving) return Sized(width_, height_, change);
  }
  Bitmap made = width == width_ && height == height_ ? bitmap_ : Resize(bitmap_, width, height);
  if (change & Grey) TurnGrey(made);
  if (change & (MirrorX | MirrorY)) Mirror(made, change & MirrorX, change & MirrorY);
  copy.texture = NewCopy(std::move(made));
  copy.texture->dropsBitmap_ = true;
  return *copy.texture;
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
