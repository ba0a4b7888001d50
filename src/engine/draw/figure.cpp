/*
 * Plays one of the moves in Moves() on a still picture. Play picks the move and sets the clock to
 * 0, Frame advances time_ and calls the listeners, and Draw asks the move for its pose at time_
 * and paints shadow and picture with it. time_ counts loops, not seconds, so 1 is the end of a
 * move of whatever length. An index_ of -1 means no move: Draw then uses the default pose.
 */
#include "engine/draw/figure.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/moves.h"
#include "engine/draw/painter.h"
#include "engine/tree/stage.h"

namespace engine {

REGISTER(Figure, "Figure")

int Figure::MoveCount() {
  return int(Moves().size());
}
String Figure::MoveName(int index) {
  return index >= 0 && index < MoveCount() ? String(Moves()[size_t(index)].name) : String();
}
int Figure::MoveIndex(std::string_view name) {
  for (int i = 0; i < MoveCount(); ++i) {
    if (name == Moves()[size_t(i)].name) return i;
  }
  return -1;
}

void Figure::Play(const String& name, bool loop) {
  playing_ = name;
  // An unknown name falls back to move 0, while playing_ keeps the name that was asked for.
  index_ = std::max(0, MoveIndex(name));
  loop_ = loop;
  running_ = true;
  time_ = 0;
  loops_ = 0;
  ++plays_;
}

void Figure::Play(int index, bool loop) {
  if (index >= 0 && index < MoveCount()) Play(MoveName(index), loop);
}

void Figure::Stop() {
  playing_ = nullptr;
  index_ = -1;
  running_ = false;
  // Counts like a new Play, so that a Frame that is calling listeners sees the change and leaves
  // off.
  ++plays_;
}

float Figure::Duration() const {
  return index_ < 0 ? 0 : Moves()[size_t(index_)].seconds;
}

void Figure::Created() {
  static int count = 0;
  // Spreads figures over 16 starting points: the first gets 1/16, the sixteenth 0 again.
  phase_ = float(++count % 16) / 16;
}

void Figure::Started() {
  if (index_ < 0 && !move.IsEmpty()) Play(move);
}

void Figure::Frame() {
  if (!running_) return;
  const Move& now = Moves()[size_t(index_)];
  float before = time_;
  time_ += Clock::Delta() * speed / now.seconds;
  int play = plays_;  // a listener may start another move
  // Runs once for each loop that ends within this frame. From 0.9 with a step of 1.3, time_ goes
  // to 2.2, 1.2 and 0.2, and finished is called twice.
  while (play == plays_) {
    for (const Move::Moment& moment : now.moments) {
      if (play == plays_ && moment.part > before && moment.part <= time_) named(moment.name);
    }
    if (play != plays_ || time_ < 1) return;
    ++loops_;
    // All state is settled before finished() is called, so a Play made by a listener isn't
    // overwritten. Without a loop time_ stays at 1, which holds the last pose.
    running_ = loop_;
    time_ = loop_ ? time_ - 1 : 1;
    before = 0;
    finished();
    if (!loop_) return;
  }
}

void Figure::SetNativeSize() {
  if (picture) Owner().SetSize(picture->size);
}
Vec2 Figure::PreferredSize() {
  return picture ? picture->size : Vec2{};
}

// The picture at rest: as large as fits, standing on the lower edge.
Rect Figure::Body() const {
  Rect box = Owner().LocalRect();
  Vec2 size = picture->size;
  // A picture of 400x200 in a box of 200x200 is halved to 200x100. The picture must be set; both
  // callers check it.
  if (box.w > 0 && box.h > 0 && size.x > 0 && size.y > 0) size *= std::min(box.w / size.x, box.h / size.y);
  return {box.Centre().x - size.x / 2, box.y, size.x, size.y};
}

Rect Figure::PaintedRect() {
  if (!picture) return {};
  Rect body = Body();
  // Leaves room for poses that lean, jump or grow: a body of 100x200 gets 120 more on each side.
  float reach = std::max(body.w, body.h) * 0.6f;
  return {body.x - reach, body.y - reach, body.w + 2 * reach, body.h + 2 * reach};
}

// A soft dark ellipse.
static Sprite& ShadowPicture() {
  static const Ref<Sprite>* shadow = [] {
    Bitmap bitmap(128, 40);
    for (int y = 0; y < bitmap.height; ++y) {
      for (int x = 0; x < bitmap.width; ++x) {
        float out = std::hypot((float(x) + 0.5f) / 64 - 1, (float(y) + 0.5f) / 20 - 1);
        // Full up to 0.6 of the radius, then a smooth fall to nothing at the edge. At 0.8 alpha is
        // 0.5, which gives 35 of the highest 70.
        float alpha = Clamp((1 - out) * 2.5f, 0, 1);
        bitmap.Row(y)[x] = uint32_t(alpha * alpha * (3 - 2 * alpha) * 70) << 24 | 0x1d2a10;
      }
    }
    return new Ref<Sprite>(Sprite::Make(std::move(bitmap)));
  }();
  return **shadow;
}

void Figure::Draw(Painter& painter) {
  if (!picture) return;
  Pose pose;
  if (index_ >= 0) {
    const Move& now = Moves()[size_t(index_)];
    pose = now.at(index_ == 0 ? std::fmod(time_ + phase_, 1.f) : time_);  // they do not breathe in step
  }
  Rect body = Body();
  float ahead = flip ? 1.f : -1.f;  // pictures look to the left
  Vec2 feet{body.x + body.w / 2, body.y};
  // Offsets are parts of the body's size, with positive x meaning forwards: 0.1 of a width of 100
  // moves it 10 to the left, or to the right when flipped.
  Vec2 offset = pose.offset * body.Size() * Vec2{ahead, 1};
  Colour shown = colour.WithAlpha(colour.a * pose.alpha);
  if (shadow) {
    // The shadow stays on the ground and shrinks as the body rises: for a width of 100 from 85
    // down to 34 at a height of 0.6 or more.
    float width = body.w * 0.85f * (1 - Clamp(pose.offset.y, 0, 0.6f));
    painter.MoveTo({feet.x + offset.x, feet.y + body.h * 0.04f});
    painter.Draw(ShadowPicture(), {-width / 2, -width * 0.14f, width, width * 0.28f},
                 Colour{}.WithAlpha(shown.a));
  }
  painter.MoveTo(feet + offset, -ahead * pose.angle, {flip ? -pose.scale.x : pose.scale.x, pose.scale.y});
  painter.Draw(*picture, {-body.w / 2, 0, body.w, body.h}, shown);
}

}  // namespace engine
