/*
 * Keeps a frame's strokes in painting order and finds the rectangles in which two frames differ. A
 * frame is filled by Clear and then Add or AddTriangles; ChangesSince compares it with the frame
 * before through IsSame and gathers the bounds of unequal strokes in a Region, and Paint repaints
 * what touches one rectangle. The triangles of all strokes lie in two shared lists, of which a
 * stroke holds its ranges.
 */
#include "engine/draw/strokes.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// Bounds the cost for each stroke; an equal one farther on isn't found, which only makes more to
// paint.
constexpr int kFarthest = 64;      // strokes that are looked through for the same one
constexpr size_t kMostParts = 24;  // rectangles

bool Contains(const SDL_Rect& outer, const SDL_Rect& inner) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.w <= outer.x + outer.w &&
         inner.y + inner.h <= outer.y + outer.h;
}
int64_t Area(const SDL_Rect& rect) {
  return int64_t(rect.w) * rect.h;
}

// Keeps its rectangles apart: what is painted twice would shine through twice.
class Region {
 public:
  std::vector<SDL_Rect> parts;

  void Add(SDL_Rect rect) {
    if (rect.w <= 0 || rect.h <= 0) return;
    for (size_t i = 0; i < parts.size();) {
      SDL_Rect both;
      SDL_UnionRect(&rect, &parts[i], &both);
      // Two squares of 10 side by side span 200, no more than their sum, and are joined; with a
      // gap of 1 they span 210 and stay apart. Overlapping ones are joined at whatever cost.
      bool near = Area(both) <= Area(rect) + Area(parts[i]);
      if (!near && !SDL_HasIntersection(&rect, &parts[i])) {
        ++i;
        continue;
      }
      rect = both;
      parts.erase(parts.begin() + ptrdiff_t(i));
      // The larger rectangle may now touch parts already passed, so all are looked at again; each
      // join takes one part away, which ends the loop.
      i = 0;
    }
    parts.push_back(rect);
    if (parts.size() <= kMostParts) return;
    // Over the limit the last two are joined, even far apart: more is painted, but the list stays
    // short.
    SDL_Rect last = parts.back(), other = parts[parts.size() - 2], both;
    parts.resize(parts.size() - 2);
    SDL_UnionRect(&last, &other, &both);
    Add(both);
  }
};

bool SameRect(const SDL_Rect& a, const SDL_Rect& b) {
  return a.x == b.x && a.y == b.y && a.w == b.w && a.h == b.h;
}

}  // namespace

void Strokes::Clear() {
  all_.clear();
  vertices_.clear();
  indices_.clear();
}

void Strokes::Add(Stroke stroke) {
  if (SDL_IntersectRect(&stroke.bounds, &stroke.clip, &stroke.bounds)) all_.push_back(stroke);
}

void Strokes::AddTriangles(Stroke stroke, const std::vector<SDL_Vertex>& vertices,
                           const std::vector<int>& indices) {
  // The indices count from the stroke's own first vertex, as PaintOne hands over the list from
  // there.
  stroke.firstVertex = int(vertices_.size()), stroke.vertices = int(vertices.size());
  stroke.firstIndex = int(indices_.size()), stroke.indices = int(indices.size());
  vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
  indices_.insert(indices_.end(), indices.begin(), indices.end());
  Add(stroke);
}

bool Strokes::IsSame(const Stroke& a, const Strokes& other, const Stroke& b) const {
  // Compared by content, since the ranges shift when an earlier stroke comes or goes. With a count
  // of 0, `first` may be the list's end and mustn't be read.
  auto isSame = [](const auto& mine, int first, const auto& its, int itsFirst, int count) {
    return count == 0 ||
           std::memcmp(&mine[size_t(first)], &its[size_t(itsFirst)], size_t(count) * sizeof(mine[0])) == 0;
  };
  return a.kind == b.kind && a.picture == b.picture && a.blend == b.blend &&
         std::memcmp(&a.colour, &b.colour, sizeof a.colour) == 0 && SameRect(a.bounds, b.bounds) &&
         SameRect(a.clip, b.clip) && SameRect(a.from, b.from) && SameRect(a.to, b.to) &&
         std::memcmp(&a.place, &b.place, sizeof a.place) == 0 && a.angle == b.angle &&
         a.vertices == b.vertices && a.indices == b.indices &&
         isSame(vertices_, a.firstVertex, other.vertices_, b.firstVertex, a.vertices) &&
         isSame(indices_, a.firstIndex, other.indices_, b.firstIndex, a.indices);
}

// Pairs off equal strokes in their order. A pixel that lies in none of the others is painted by the same
// strokes in the same order as before.
std::vector<SDL_Rect> Strokes::ChangesSince(const Strokes& before) const {
  Region changed;
  size_t i = 0, k = 0, mine = all_.size(), its = before.all_.size();
  auto find = [&](size_t at, size_t from) -> int {  // how far behind `from` the old frame has this one
    for (size_t way = 0; way < kFarthest && from + way < its; ++way) {
      if (IsSame(all_[at], before, before.all_[from + way])) return int(way);
    }
    return -1;
  };
  while (i < mine) {
    // Old A B C, new A C D: A pairs with A, C is found one farther, so B's bounds have changed,
    // and D, found nowhere, adds its own.
    int way = find(i, k);
    if (way < 0) {
      changed.Add(all_[i++].bounds);
      continue;
    }
    for (; way > 0; --way) changed.Add(before.all_[k++].bounds);
    ++i, ++k;
  }
  for (; k < its; ++k) changed.Add(before.all_[k].bounds);

  // A stroke that can't be painted in part is taken in whole once a changed part cuts it. That may
  // cut another one, so it goes on until a round adds nothing.
  for (bool grown = !changed.parts.empty(); grown;) {
    grown = false;
    for (const Stroke& stroke : all_) {
      if (stroke.divides) continue;
      bool cut = std::any_of(changed.parts.begin(), changed.parts.end(), [&](const SDL_Rect& part) {
        return SDL_HasIntersection(&part, &stroke.bounds) && !Contains(part, stroke.bounds);
      });
      if (cut) changed.Add(stroke.bounds), grown = true;
    }
  }
  return changed.parts;
}

void Strokes::Paint(SDL_Renderer* renderer, const SDL_Rect& part) const {
  // What lies below a picture that covers everything needs no painting.
  size_t first = all_.size();
  while (first > 0) {
    const Stroke& stroke = all_[--first];
    // Relies on the order of Kind: up to Fill leaves out Triangles. Without a covering stroke the
    // loop ends with `first` at 0 and nothing is left out.
    bool covers = stroke.kind <= Stroke::Fill && stroke.kind != Stroke::Turned &&
                  stroke.blend == SDL_BLENDMODE_NONE && Contains(stroke.bounds, part);
    if (covers) break;
  }
  for (size_t i = first; i < all_.size(); ++i) {
    const Stroke& stroke = all_[i];
    SDL_Rect clip;
    if (!SDL_HasIntersection(&stroke.bounds, &part) || !SDL_IntersectRect(&stroke.clip, &part, &clip))
      continue;
    SDL_RenderSetClipRect(renderer, &clip);
    PaintOne(renderer, stroke);
  }
  SDL_RenderSetClipRect(renderer, nullptr);
}

void Strokes::PaintOne(SDL_Renderer* renderer, const Stroke& stroke) const {
  const SDL_Color& c = stroke.colour;
  if (stroke.texture) {
    // A texture keeps these between draws, and strokes may share one, so they are set each time.
    SDL_SetTextureColorMod(stroke.texture, c.r, c.g, c.b);
    SDL_SetTextureAlphaMod(stroke.texture, c.a);
    SDL_SetTextureBlendMode(stroke.texture, stroke.blend);
  } else {
    SDL_SetRenderDrawBlendMode(renderer, stroke.blend);
    SDL_SetRenderDrawColor(renderer, c.r, c.g, c.b, c.a);
  }
  switch (stroke.kind) {
    case Stroke::Copy:
      SDL_RenderCopy(renderer, stroke.texture, &stroke.from, &stroke.to);
      break;
    case Stroke::Turned:
      SDL_RenderCopyExF(renderer, stroke.texture, &stroke.from, &stroke.place, stroke.angle, nullptr,
                        SDL_FLIP_NONE);
      break;
    case Stroke::Fill:
      SDL_RenderFillRect(renderer, &stroke.to);
      break;
    case Stroke::Triangles:
      SDL_RenderGeometry(renderer, stroke.texture, &vertices_[size_t(stroke.firstVertex)], stroke.vertices,
                         stroke.indices ? &indices_[size_t(stroke.firstIndex)] : nullptr, stroke.indices);
  }
}

}  // namespace engine
