/*
 * Walks a draw list and turns what each graphic draws into strokes in device pixels. For each item
 * the matrix, tint, shade and clip are set first, then the graphic calls back into the drawing
 * methods, which read that state. Upright pictures become whole-pixel copies or tiles, turned ones
 * a single rotated stroke, and meshes and turned rectangles triangles. All of them end in
 * `strokes_`, in the order they were drawn.
 */
#include "engine/draw/painter.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/log.h"

namespace engine {
namespace {

uint8_t ToByte(float part) {
  return uint8_t(std::lround(Clamp(part, 0, 1) * 255));
}
// Halves go up on both sides of zero: -2.5 gives -2, where std::lround gives -3. The spacing of
// edges thus doesn't change where they cross zero.
int Round(float value) {
  return int(std::floor(value + 0.5f));
}
// Turns by whole half-circles leave rounding errors.
bool IsUpright(const Matrix& m) {
  return std::abs(m.b) < 1e-4f && std::abs(m.c) < 1e-4f;
}

}  // namespace

void Painter::Paint(const DrawList& list) {
  clip_ = {};
  for (int i = 0; i < list.Count(); ++i) {
    const DrawItem& item = list.At(i);
    if (item.state.tint.a <= 0) continue;
    Begin(item);
    Guard(item.graphic->GetType().Name(), [&] { item.graphic->Draw(*this); });
  }
}

// `node_` keeps the item's own matrix while `matrix_` may be moved by the graphic. The clip is
// converted to pixels only when it differs from the previous item's.
void Painter::Begin(const DrawItem& item) {
  node_ = matrix_ = item.state.matrix;
  box_ = item.graphic->Owner().LocalRect();
  tint_ = item.state.tint * item.graphic->tint;
  shade_ = item.graphic->shade;
  if (!(item.state.clip == clip_)) Clip(item.state.clip);
}

// Starts from `node_`, not from the last position, so calls don't add up. The position holds until
// the next call or the next item.
void Painter::MoveTo(Vec2 local, float angle, Vec2 scale) {
  matrix_ = node_ * Matrix::Make(local, angle, scale);
}

// World 0,0 is the middle of the screen with y upwards; device 0,0 is the upper left corner with y
// downwards. With a screen of 800 by 600 units and 2 pixels a unit, {-400, 300} becomes {0, 0} and
// {0, 0} becomes {800, 600}.
Vec2 Painter::ToDevice(Vec2 world) const {
  return Vec2{world.x + screen_.x / 2, screen_.y / 2 - world.y} * pixelsPerUnit_;
}

void Painter::Clip(const Rect& world) {
  clip_ = world;
  // The world's top edge has the smaller device y. Each edge is rounded by itself and the size is
  // their difference, so clips that share an edge meet without gap or overlap.
  Vec2 low = ToDevice({world.x, world.Top()}), high = ToDevice({world.Right(), world.y});
  deviceClip_ = {Round(low.x), Round(low.y), Round(high.x) - Round(low.x), Round(high.y) - Round(low.y)};
}

static SDL_Color ToBytes(Colour colour) {
  return {ToByte(colour.r), ToByte(colour.g), ToByte(colour.b), ToByte(colour.a)};
}

Stroke Painter::Prepare(Texture& texture, Colour colour, bool upright) {
  Stroke stroke;
  stroke.clip = deviceClip_;
  stroke.texture = texture.InRenderer();
  stroke.picture = texture.Number();
  stroke.colour = ToBytes(colour);
  // Blending can be left out only if every pixel is replaced: a turned picture has slanted edges,
  // and a tint or the texture itself may let the background through.
  bool covers = upright && stroke.colour.a == 255 && texture.IsOpaque();
  stroke.blend = shade_ == Shade::Glow ? SDL_BLENDMODE_ADD
                 : covers              ? SDL_BLENDMODE_NONE
                                       : SDL_BLENDMODE_BLEND;
  return stroke;
}

// The pixels of a part of a placed picture. `exact` is where it lies, `whole` what that was rounded to, and
// `part` counts from the upper left corner, 0 to 1. A part ends where its own edge lies, whatever the whole
// was rounded to.
static SDL_Rect PixelsOf(const Rect& part, const Rect& exact, const SDL_Rect& whole) {
  // Both sides of a part go through the same rounding, so neighbouring parts share their edge.
  // With start 10.4, length 5.4 and `at` 0.5 the edge is Round(13.1) - Round(10.4) = 3. The outer
  // ends are taken from the whole, so a full part leaves no pixel over.
  auto edge = [](float at, float start, float length, int rounded) {
    if (at <= 0 || at >= 1) return at <= 0 ? 0 : rounded;
    return std::clamp(Round(start + at * length) - Round(start), 0, rounded);
  };
  int left = edge(part.x, exact.x, exact.w, whole.w), right = edge(part.Right(), exact.x, exact.w, whole.w);
  int top = edge(part.y, exact.y, exact.h, whole.h), bottom = edge(part.Top(), exact.y, exact.h, whole.h);
  return {whole.x + left, whole.y + top, right - left, bottom - top};
}

void Painter::Draw(Texture& texture, const Rect& place, Colour colour, const Rect& part) {
  colour = colour * tint_;
  if (ToByte(colour.a) == 0 || part.w <= 0 || part.h <= 0 || !Shows(place)) return;
  if (!IsUpright(matrix_)) return DrawTurned(texture, place, colour, part);

  Vec2 size = Vec2{std::abs(matrix_.a) * place.w, std::abs(matrix_.d) * place.h} * pixelsPerUnit_;
  Vec2 corner = ToDevice(matrix_.Apply(place.Centre())) - size / 2;
  // The size is rounded apart from the corner. A width of 10.4 stays 10 wherever the picture
  // glides; rounding both edges would give 11 at x = 0.3, and another sized texture with it.
  SDL_Rect whole{Round(corner.x), Round(corner.y), Round(size.x), Round(size.y)}, shown = whole;
  if (whole.w <= 0 || whole.h <= 0) return;
  int change = shade_ == Shade::Grey ? Texture::Grey : Texture::None;
  if (matrix_.a < 0) change |= Texture::MirrorX;
  if (matrix_.d < 0) change |= Texture::MirrorY;
  if (!(part == kAll)) {
    // Mirroring is already in the texture, so the part must move to the other side: the left
    // quarter, x = 0 and w = 0.25, starts at 0.75 when mirrored. Vertically the plain case is the
    // one that flips, as parts count from below and pixels from above.
    float left = matrix_.a < 0 ? 1 - part.Right() : part.x;
    float top = matrix_.d < 0 ? part.y : 1 - part.Top();
    shown = PixelsOf({left, top, part.w, part.h}, {corner.x, corner.y, size.x, size.y}, whole);
  }
  Vec2 screen = screen_ * pixelsPerUnit_;
  // Only tiles in sight are made for a picture with more pixels than the screen, instead of one
  // huge sized texture.
  if (size.x * size.y > screen.x * screen.y && texture.CanBeCut())
    AddTiles(texture, change, whole, shown, colour);
  else
    AddCopy(texture.Sized(whole.w, whole.h, change), whole, shown, colour);
}

void Painter::AddCopy(Texture& texture, const SDL_Rect& whole, const SDL_Rect& shown, Colour colour) {
  Stroke stroke = Prepare(texture, colour, true);
  if (!stroke.texture || !SDL_IntersectRect(&whole, &shown, &stroke.to)) return;
  int width = texture.Width(), height = texture.Height();
  // Scales the visible pixels back to the texture's own: with 50 texture pixels over 100 on the
  // screen, 20 to 60 reads from 10, 20 wide. A sliver may come out as 0 wide and is dropped below.
  stroke.from = {(stroke.to.x - whole.x) * width / whole.w, (stroke.to.y - whole.y) * height / whole.h,
                 stroke.to.w * width / whole.w, stroke.to.h * height / whole.h};
  if (stroke.from.w <= 0 || stroke.from.h <= 0) return;
  stroke.bounds = stroke.to;
  stroke.divides = width == whole.w && height == whole.h;
  strokes_.Add(stroke);
}

void Painter::AddTiles(Texture& texture, int change, const SDL_Rect& whole, const SDL_Rect& shown,
                       Colour colour) {
  constexpr int kTile = Texture::kTile;
  SDL_Rect seen;
  if (!SDL_IntersectRect(&shown, &deviceClip_, &seen)) return;
  // From here on `seen` counts from the picture's corner, as the tiles do. `shown` must lie within
  // `whole`, or the first row or column would be negative.
  seen.x -= whole.x, seen.y -= whole.y;
  for (int row = seen.y / kTile; row * kTile < seen.y + seen.h; ++row) {
    for (int column = seen.x / kTile; column * kTile < seen.x + seen.w; ++column) {
      Texture& tile = texture.Tile(whole.w, whole.h, change, column, row);
      // The place takes the tile's own size, so tiles are copied pixel for pixel, smaller ones
      // included.
      SDL_Rect place{whole.x + column * kTile, whole.y + row * kTile, tile.Width(), tile.Height()};
      AddCopy(tile, place, shown, colour);
    }
  }
}

void Painter::DrawTurned(Texture& texture, const Rect& place, Colour colour, const Rect& part) {
  const Matrix& m = matrix_;
  // A negative determinant means one axis is mirrored. It is always treated as a mirrored x; a
  // mirrored y is the same with another half-turn, which the angle then contains. The sign takes
  // the mirroring out of the x axis before its angle is measured.
  bool mirrored = m.a * m.d - m.b * m.c < 0;
  float sign = mirrored ? -1.f : 1.f;
  float angle = std::atan2(m.b * sign, m.a * sign) * 180 / 3.14159265f;
  Vec2 scale = Vec2{std::hypot(m.a, m.b), std::hypot(m.c, m.d)} * pixelsPerUnit_;
  int change = (shade_ == Shade::Grey ? Texture::Grey : 0) | (mirrored ? Texture::MirrorX : 0);
  Texture& sized = texture.Sized(Round(place.w * scale.x), Round(place.h * scale.y), change);
  Stroke stroke = Prepare(sized, colour, false);
  if (!stroke.texture) return;
  Rect shown{place.x + part.x * place.w, place.y + part.y * place.h, part.w * place.w, part.h * place.h};
  Vec2 centre = ToDevice(m.Apply(shown.Centre()));
  Vec2 size = shown.Size() * scale;
  stroke.kind = Stroke::Turned;
  stroke.divides = false;
  stroke.place = {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
  // SDL turns clockwise for positive angles, the world the other way.
  stroke.angle = double(-angle);
  // Half the diagonal, with spare pixels for rounding: 30 by 40 gives 25 + 3 = 28, a square of 56.
  int reach = int(size.Length() / 2) + 3;  // however it is turned
  stroke.bounds = {Round(centre.x) - reach, Round(centre.y) - reach, 2 * reach, 2 * reach};
  float left = mirrored ? 1 - part.Right() : part.x;
  stroke.from = {Round(left * float(sized.Width())), Round((1 - part.Top()) * float(sized.Height())),
                 Round(part.w * float(sized.Width())), Round(part.h * float(sized.Height()))};
  strokes_.Add(stroke);
}

void Painter::Draw(const Sprite& picture, const Rect& place, Colour colour, const Rect& part) {
  if (!picture.texture) return;
  Rect whole = picture.WithOverhang(place);
  Texture* texture = picture.texture.Get();
  if (picture.HasMargins()) {
    // The size given here leaves out the matrix; its scale is applied to the stretched texture by
    // the other Draw.
    texture = &texture->Stretch(Round(whole.w * pixelsPerUnit_), Round(whole.h * pixelsPerUnit_),
                                picture.margins, pixelsPerUnit_ / picture.scale);
  }
  Rect shown = part;
  if (!(part == kAll)) {  // `part` refers to the inner part; at the ends the shadow belongs to it
    // Converts from parts of `place` to parts of `whole`. With 100 units inside and 10 of shadow
    // on both sides, 0.25 to 0.75 becomes 35/120 to 85/120, while an end at 1 stays 1 rather than
    // 110/120.
    auto widen = [](float& from, float& length, float low, float inner, float all) {
      float end = from + length;
      from = from <= 0 ? 0 : (low + from * inner) / all;
      length = (end >= 1 ? 1 : (low + end * inner) / all) - from;
    };
    widen(shown.x, shown.w, place.x - whole.x, place.w, whole.w);
    widen(shown.y, shown.h, place.y - whole.y, place.h, whole.h);
  }
  Draw(*texture, whole, colour, shown);
}

void Painter::Fill(const Rect& place, Colour colour) {
  if (!IsUpright(matrix_)) {
    // Shared between calls, so only one thread may paint. The colour is handed on untinted,
    // because Triangles applies the tint itself.
    static std::vector<Vertex> corners(4);
    static const std::vector<int> halves{0, 1, 2, 0, 2, 3};
    corners[0].at = {place.x, place.y};
    corners[1].at = {place.Right(), place.y};
    corners[2].at = {place.Right(), place.Top()};
    corners[3].at = {place.x, place.Top()};
    return Triangles(nullptr, corners, halves, colour);
  }
  colour = colour * tint_;
  uint8_t alpha = ToByte(colour.a);
  if (alpha == 0) return;
  // Two opposite corners are enough while upright. Mirroring and the flipped y can swap them,
  // hence the minimum and maximum below.
  Vec2 a = ToDevice(matrix_.Apply({place.x, place.y}));
  Vec2 b = ToDevice(matrix_.Apply({place.Right(), place.Top()}));
  int left = Round(std::min(a.x, b.x)), top = Round(std::min(a.y, b.y));
  Stroke stroke;
  stroke.kind = Stroke::Fill;
  stroke.clip = deviceClip_;
  stroke.to = stroke.bounds = {left, top, Round(std::max(a.x, b.x)) - left, Round(std::max(a.y, b.y)) - top};
  stroke.colour = ToBytes(colour);
  stroke.blend = shade_ == Shade::Glow ? SDL_BLENDMODE_ADD
                 : alpha == 255        ? SDL_BLENDMODE_NONE
                                       : SDL_BLENDMODE_BLEND;
  strokes_.Add(stroke);
}

void Painter::Triangles(const Sprite* picture, const std::vector<Vertex>& vertices,
                        const std::vector<int>& indices, Colour colour) {
  static std::vector<SDL_Vertex> made;
  colour = colour * tint_;
  if (ToByte(colour.a) == 0) return;
  made.clear();
  // A vertex names a point of the picture's inner part; the texture holds the shadow around it too.
  Rect inner{0, 0, 1, 1};
  if (picture && picture->texture) {
    const Borders& out = picture->overhang;
    float width = float(picture->texture->Width()), height = float(picture->texture->Height());
    // With a texture 100 wide and 10 of overhang on both sides, `inner` starts at 0.1 and is 0.8
    // wide, so a vertex at 0 reads 0.1 and one at 1 reads 0.9.
    inner = {float(out.left) / width, float(out.top) / height, 1 - float(out.left + out.right) / width,
             1 - float(out.top + out.bottom) / height};
  }
  Vec2 low{1e6f, 1e6f}, high{-1e6f, -1e6f};
  for (const Vertex& vertex : vertices) {
    Vec2 at = ToDevice(matrix_.Apply(vertex.at));
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    Colour c = vertex.colour * colour;
    made.push_back({{at.x, at.y},
                    {ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(c.a)},
                    {inner.x + vertex.picture.x * inner.w, inner.y + (1 - vertex.picture.y) * inner.h}});
  }
  if (made.empty()) return;
  Stroke stroke;
  stroke.blend = shade_ == Shade::Glow ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
  if (picture && picture->texture) {
    Texture& texture = *picture->texture;
    bool grey = shade_ == Shade::Grey;
    // Replaces the whole stroke, so kind and clip must be set after it. The vertices already carry
    // colour and tint, so the stroke gets the default colour. The grey copy keeps the texture's
    // size.
    stroke = Prepare(grey ? texture.Sized(texture.Width(), texture.Height(), Texture::Grey) : texture,
                     Colour{}, false);
  }
  stroke.kind = Stroke::Triangles;
  stroke.divides = false;
  stroke.clip = deviceClip_;
  // Clamped first, since converting a float beyond int's range is undefined. The bounds keep a
  // spare pixel on each side: 2.3 to 5.7 gives 1 to 6.
  auto pixel = [](float at) { return int(std::floor(Clamp(at, -1e5f, 1e5f))); };
  stroke.bounds = {pixel(low.x) - 1, pixel(low.y) - 1, pixel(high.x) - pixel(low.x) + 3,
                   pixel(high.y) - pixel(low.y) + 3};
  strokes_.AddTriangles(stroke, made, indices);
}

}  // namespace engine
