// A bitmap, its copy in the renderer, and copies of it in the sizes in which it is drawn.
//
// Plain copies without stretching are by far the fastest on a machine without a graphics chip, and the
// sharpest everywhere. So a picture that stands still gets a copy in its size on the screen, made once. One
// that grows or shrinks is stretched from frame to frame until it rests. Of one that is larger than the
// screen only the tiles that are seen are ever made.
#pragma once

#include <vector>

#include "engine/draw/bitmap.h"
#include "engine/object/object.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Texture : public Object {
 public:
  explicit Texture(Bitmap bitmap);
  ~Texture() override;

  int Width() const { return width_; }
  int Height() const { return height_; }
  bool IsOpaque() const { return opaque_; }
  const Bitmap& Pixels() const { return bitmap_; }

  enum Change : uint8_t { None = 0, Grey = 1, MirrorX = 2, MirrorY = 4, Stretched = 8 };
  // A copy of that size, or this one while it would not pay to make one.
  Texture& Sized(int width, int height, int change = None);
  // One square of a copy of that size; those at the right and lower edge may be narrower. Not possible once
  // only the renderer has the bitmap.
  bool CanBeCut() const { return !bitmap_.argb.empty(); }
  static constexpr int kTile = 256;
  Texture& Tile(int width, int height, int change, int column, int row);
  // The borders keep their size, times `scale`.
  Texture& Stretch(int width, int height, const Borders& borders, float scale);

  // Made when it is first drawn, and again after the renderer was lost. None when that fails.
  SDL_Texture* InRenderer();
  uint64_t Number() const { return number_; }  // of what InRenderer made last; never the same for two

  // A new renderer; textures of the one before went with it.
  static void SetRenderer(SDL_Renderer* renderer);
  // Once a frame: lets go of copies that nobody draws any more.
  static void CleanUp();
  static void DropCopies();  // after a change of the screen's size

 private:
  struct Copy {
    int width, height, change;
    int tile;         // its number, -1 for the whole
    int asked, used;  // frames
    Ref<Texture> texture;
  };
  Copy& Find(int width, int height, int change, int tile = -1);
  static Ref<Texture> NewCopy(Bitmap bitmap);
  // Only for the renderer.
  Ref<Texture> Cut(int width, int height, int change, Area part) const;
  bool WasDrawnBefore();
  void DropCopies(int unusedSince);
  static void DropAllCopies(int unusedSince);
  size_t Bytes() const { return size_t(width_) * size_t(height_) * 4; }

  Bitmap bitmap_;
  int width_, height_;
  bool opaque_;
  bool isCopy_ = false;
  bool dropsBitmap_ = false;  // once the renderer has it
  SDL_Texture* texture_ = nullptr;
  uint64_t number_ = 0;
  int renderer_ = 0;                         // which one holds texture_
  int drawn_ = -1000, drawnBefore_ = -1000;  // the last two frames that drew it
  std::vector<Copy> copies_;
};

}  // namespace engine
