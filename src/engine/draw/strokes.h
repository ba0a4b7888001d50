// What a frame puts on the screen, one stroke after the other. Two frames' strokes tell which parts of the
// screen have changed, so that only those are painted.
#pragma once

#include <SDL.h>

#include <vector>

namespace engine {

struct Stroke {
  enum Kind : uint8_t { Copy, Turned, Fill, Triangles } kind = Copy;
  // Pixel by pixel: a part of it looks the same painted alone. Stretched and turned ones are painted whole.
  bool divides = true;
  SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
  SDL_Color colour{255, 255, 255, 255};
  SDL_Texture* texture = nullptr;
  uint64_t picture = 0;  // tells textures apart that had the same address one after the other
  SDL_Rect clip{}, from{}, to{};
  SDL_FRect place{};  // of a turned one
  double angle = 0;
  int firstVertex = 0, vertices = 0, firstIndex = 0, indices = 0;
  SDL_Rect bounds{};  // no pixel outside changes
};

class Strokes {
 public:
  void Clear();
  void Add(Stroke stroke);  // dropped when nothing of it could be seen
  void AddTriangles(Stroke stroke, const std::vector<SDL_Vertex>& vertices, const std::vector<int>& indices);

  // The separate rectangles that cover all differences.
  std::vector<SDL_Rect> ChangesSince(const Strokes& before) const;
  // All that touches the rectangle, painted inside it only.
  void Paint(SDL_Renderer* renderer, const SDL_Rect& part) const;

 private:
  bool IsSame(const Stroke& mine, const Strokes& other, const Stroke& its) const;
  void PaintOne(SDL_Renderer* renderer, const Stroke& stroke) const;

  std::vector<Stroke> all_;
  std::vector<SDL_Vertex> vertices_;
  std::vector<int> indices_;
};

}  // namespace engine
