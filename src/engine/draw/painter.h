// Turns pictures, rectangles and triangles into strokes on the screen, for one graphic at a time.
//
// Places are rectangles around the node's pivot at 0,0. The tint of the graphic and of all groups above it is
// added by the painter.
#pragma once

#include <vector>

#include "engine/draw/mesh.h"
#include "engine/draw/strokes.h"
#include "engine/draw/texture.h"
#include "engine/draw/walk_state.h"

namespace engine {

class Painter {
 public:
  static constexpr Rect kAll{0, 0, 1, 1};

  // The node's rectangle.
  const Rect& Box() const { return box_; }
  float PixelsPerUnit() const { return pixelsPerUnit_; }

  // Whether any of it could be seen.
  bool Shows(const Rect& place) const { return BoundsOf(matrix_, place).Overlaps(clip_); }

  // The picture's inner part fills `place`, its shadow lies around it; only `part` of it is drawn (0 to 1,
  // from the lower left corner).
  void Draw(const Sprite& picture, const Rect& place, Colour colour, const Rect& part = kAll);
  void Draw(Texture& texture, const Rect& place, Colour colour, const Rect& part = kAll);
  void Fill(const Rect& place, Colour colour);
  // For graphics of many parts: what follows is drawn around this point of the node, turned and stretched.
  void MoveTo(Vec2 local, float angle = 0, Vec2 scale = {1, 1});
  // Three indices a triangle; without any the vertices in their order.
  void Triangles(const Sprite* picture, const std::vector<Vertex>& vertices, const std::vector<int>& indices,
                 Colour colour);

  // --- for the window ---
  Painter(Strokes& strokes, float pixelsPerUnit, Vec2 screen)
      : strokes_(strokes), pixelsPerUnit_(pixelsPerUnit), screen_(screen) {}
  void Paint(const DrawList& list);

 private:
  void Begin(const DrawItem& item);
  void Clip(const Rect& world);
  Vec2 ToDevice(Vec2 world) const;
  void DrawTurned(Texture& texture, const Rect& place, Colour colour, const Rect& part);
  // A texture that lies at `whole`, and a picture that is larger than the screen; of both only what is shown.
  void AddCopy(Texture& texture, const SDL_Rect& whole, const SDL_Rect& shown, Colour colour);
  void AddTiles(Texture& texture, int change, const SDL_Rect& whole, const SDL_Rect& shown, Colour colour);
  // A stroke with this texture; without one in the renderer it has none.
  Stroke Prepare(Texture& texture, Colour colour, bool upright);

  Strokes& strokes_;
  SDL_Rect deviceClip_{};
  float pixelsPerUnit_;
  Vec2 screen_;
  Matrix node_;    // the node's
  Matrix matrix_;  // where things are drawn now
  Rect box_;
  Rect clip_;
  Colour tint_;
  Shade shade_ = Shade::Plain;
};

}  // namespace engine
