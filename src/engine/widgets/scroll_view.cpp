/*
 * Moves a content node behind a viewport and keeps up to two bars in step with it. Drags and the
 * wheel set the content's position directly. LateFrame lets it glide or spring back while no
 * finger drags, measures its speed while one does, then updates the bars and raises "change" if
 * the content has moved. Beyond is the common measure of how far the content must come back to
 * cover the view. A dragged bar calls back into SetScrolledPart.
 */
#include "engine/widgets/scroll_view.h"

#include <cmath>

#include "engine/tree/stage.h"
#include "engine/widgets/slider.h"

namespace engine {

REGISTER(Scrollbar, "Scrollbar")
REGISTER(ScrollView, "ScrollView")

bool ParseValue(Movement& out, std::string_view text) {
  if (text == "free")
    out = Movement::Free;
  else if (text == "elastic")
    out = Movement::Elastic;
  else if (text == "clamped")
    out = Movement::Clamped;
  else
    return false;
  return true;
}

// --- the bar ---

void Scrollbar::SetValue(float wanted) {
  wanted = Clamp(wanted, 0, 1);
  if (wanted == value || std::isnan(wanted)) return;
  value = wanted;
  ShowValue();
  Ptr<Scrollbar> alive(this);
  Owner().RaiseBound("change", wanted);
  if (alive) onChange(wanted);
}

float Scrollbar::Length() const {
  constexpr float kLeast = 24;  // it stays easy to see and to hold
  Vec2 way = handle && handle->Parent() ? handle->Parent()->Size() : Vec2{};
  float along = vertical ? way.y : way.x;
  // On a track of 240 the handle is never shorter than 0.1; on one shorter than 24 it fills the
  // track.
  return Clamp(along > 0 ? std::max(shownPart, kLeast / along) : shownPart, 0, 1);
}

void Scrollbar::ShowValue() {
  if (!handle) return;
  // The handle's start has only 1 - length to travel: value 0.5 and length 0.2 show it from 0.4 to
  // 0.6.
  float length = Length(), start = value * (1 - length);
  Stretch(handle.Get(), vertical, start, start + length);
}

void Scrollbar::LateFrame() {
  Selectable::LateFrame();
  ShowValue();
}

void Scrollbar::OnPointerDown(PointerEvent* event) {
  Selectable::OnPointerDown(event);
  if (!handle || !IsInteractable()) return;
  float length = Length();
  grip_ = PartAt(handle->Parent(), event->World(), vertical) - value * (1 - length);
  // A press on the handle keeps the finger's distance from its start, so nothing jumps. A press
  // beside it takes the handle by its middle and moves it at once: with length 0.2 a press at 0.7
  // gives (0.7 - 0.1) / 0.8 = 0.75.
  if (grip_ >= 0 && grip_ <= length) return;
  grip_ = length / 2;
  OnDrag(event);
}

void Scrollbar::OnDrag(PointerEvent* event) {
  float way = 1 - Length();
  if (!handle || way <= 0 || !IsInteractable()) return;
  SetValue((PartAt(handle->Parent(), event->World(), vertical) - grip_) / way);
}

// --- the view ---

void ScrollView::Created() {
  if (!viewport) viewport = &Owner();
  // Fingers must meet something between the rows too.
  auto* graphic = Get<Graphic>();
  if (!graphic) graphic = Owner().Add<Graphic>();
  graphic->touchable = true;
}

void ScrollView::Enabled() {
  if (horizontalBar) horizontalBar->onChange.Add({this, &ScrollView::OnHorizontalBar});
  if (verticalBar) verticalBar->onChange.Add({this, &ScrollView::OnVerticalBar});
  // Otherwise the first frame could take the content's place for a move and raise "change".
  if (content) last_ = content->Position();
}

void ScrollView::Disabled() {
  if (horizontalBar) horizontalBar->onChange.Remove({this, &ScrollView::OnHorizontalBar});
  if (verticalBar) verticalBar->onChange.Remove({this, &ScrollView::OnVerticalBar});
  // OnBeginDrag turns fingers away while this is set, so a drag cut short must not leave it
  // behind.
  dragging_ = false;
  velocity = {};
}

Rect ScrollView::ViewRect() const {
  return viewport->LocalRect();
}

// At least as large as the view: content that fits stands at the side that its pivot names.
Rect ScrollView::ContentRect() const {
  Rect world = content->WorldRect();
  Vec2 low = viewport->ToLocal({world.x, world.y}), high = viewport->ToLocal({world.Right(), world.Top()});
  Rect rect{low.x, low.y, high.x - low.x, high.y - low.y}, view = ViewRect();
  Vec2 pivot = content->Pivot();
  // Content of 60 in a view of 100 with pivot 0.5 lacks 40: the rectangle begins 20 further left
  // and is 100 wide.
  if (float missing = view.w - rect.w; missing > 0) rect.x -= missing * pivot.x, rect.w = view.w;
  if (float missing = view.h - rect.h; missing > 0) rect.y -= missing * pivot.y, rect.h = view.h;
  return rect;
}

bool ScrollView::HasRoom(Vec2 way) const {
  if (!content || !viewport) return false;
  Vec2 room = ContentRect().Size() - ViewRect().Size();
  return std::abs(way.x) > std::abs(way.y) ? horizontal && room.x > 0.5f : vertical && room.y > 0.5f;
}

Vec2 ScrollView::WayBack(Vec2 move) const {
  return movement == Movement::Free ? Vec2{} : Beyond(move);
}

Vec2 ScrollView::Beyond(Vec2 move) const {
  Rect view = ViewRect(), all = ContentRect();
  all.x += move.x, all.y += move.y;
  Vec2 back;
  // A gap at the low side gives a negative way, one at the high side a positive: in a view from 0
  // to 100, content from 10 to 210 gives -10, from -130 to 70 gives 30. ContentRect is never
  // smaller than the view, so there is one gap at most.
  if (horizontal) back.x = all.x > view.x ? view.x - all.x : std::max(0.f, view.Right() - all.Right());
  if (vertical) back.y = all.y > view.y ? view.y - all.y : std::max(0.f, view.Top() - all.Top());
  return back;
}

Vec2 ScrollView::ScrolledPart() const {
  if (!content || !viewport) return {0, 1};
  Rect view = ViewRect(), all = ContentRect();
  return {all.w > view.w ? (view.x - all.x) / (all.w - view.w) : 0,
          all.h > view.h ? (view.y - all.y) / (all.h - view.h) : 1};
}

void ScrollView::SetScrolledPart(Vec2 part) {
  if (!content || !viewport) return;
  Rect view = ViewRect(), all = ContentRect();
  // Solves ScrolledPart for the position: with 200 to scroll and 50 scrolled, part 0.5 moves the
  // content by 50 - 100 = -50.
  Vec2 move = Vec2{view.x - all.x, view.y - all.y} - part * (all.Size() - view.Size());
  content->SetPosition(content->Position() + move);
}

void ScrollView::OnDragReady(PointerEvent* event) {
  velocity = {};
}

void ScrollView::OnBeginDrag(PointerEvent* event) {
  if (!content || !viewport || dragging_) return;
  dragging_ = true;
  finger_ = event->id;
  grip_ = viewport->ToLocal(event->World());
  contentAtGrip_ = content->Position();
}

// Gives way less and less, up to the view's own length.
static float Stretched(float beyond, float length) {
  if (beyond == 0 || length <= 0) return 0;
  // Pulling 100 too far in a view of 100 shows about 35, and however far the pull, it does not
  // pass 100.
  return (1 - 1 / (std::abs(beyond) * 0.55f / length + 1)) * length * (beyond < 0 ? -1.f : 1.f);
}

void ScrollView::OnDrag(PointerEvent* event) {
  if (!dragging_ || IsHeldByOther(event) || !content || !viewport) return;
  Vec2 move = viewport->ToLocal(event->World()) - grip_;
  if (!horizontal) move.x = 0;
  if (!vertical) move.y = 0;
  Vec2 wanted = contentAtGrip_ + move;
  Vec2 back = WayBack(wanted - content->Position());
  wanted += back;
  if (movement == Movement::Elastic) {
    Vec2 view = ViewRect().Size();
    // By now `wanted` is back at the limit. `back` points inwards, so taking away its stretched
    // length goes outwards again.
    wanted -= {Stretched(back.x, view.x), Stretched(back.y, view.y)};
  }
  content->SetPosition(wanted);
}

void ScrollView::OnEndDrag(PointerEvent* event) {
  if (!IsHeldByOther(event)) dragging_ = false;
}

void ScrollView::OnScroll(PointerEvent* event) {
  if (!content || !viewport) return;
  Vec2 notches = event->wheel;
  if (!vertical || (HasRoom({1, 0}) && !HasRoom({0, 1})))
    notches = {notches.x != 0 ? notches.x : -notches.y, 0};
  if (!horizontal) notches.x = 0;
  Vec2 move = notches * -wheelStep;
  velocity = {};
  // Beyond instead of WayBack: the wheel stops at the limits even when the movement is free or
  // elastic.
  content->SetPosition(content->Position() + move + Beyond(move));
}

// Towards a goal like a spring that never swings over it.
static float Spring(float from, float way, float& speed, float smoothTime, float seconds) {
  float omega = 2 / std::max(0.0001f, smoothTime), x = omega * seconds;
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  float change = -way, pull = (speed + omega * change) * seconds;
  speed = (speed - omega * pull) * decay;
  float at = from + way + (change + pull) * decay;
  if ((way > 0) == (at > from + way)) {
    speed = 0;
    return from + way;
  }
  return at;
}

void ScrollView::Glide(float seconds) {
  Vec2 back = WayBack({}), at = content->Position(), start = at;
  auto axis = [&](float& place, float& speed, float way, bool on) {
    if (movement == Movement::Elastic && way != 0) {
      place = Spring(place, way, speed, elasticity, seconds);
      if (std::abs(speed) < 1) speed = 0;
      if (speed == 0) place = std::abs(way) < 1 ? place + way : place;
    } else if (inertia && on) {
      // A power of the time makes the slowdown independent of the frame rate: at 0.135 a second,
      // half a second leaves about 0.37.
      speed *= std::pow(deceleration, seconds);
      if (std::abs(speed) < 1) speed = 0;
      place += speed * seconds;
    } else {
      speed = 0;
    }
  };
  axis(at.x, velocity.x, back.x, horizontal);
  axis(at.y, velocity.y, back.y, vertical);
  if (movement == Movement::Clamped) at += WayBack(at - start);
  if (!(at == start)) content->SetPosition(at);
}

void ScrollView::LateFrame() {
  if (!content || !viewport) return;
  float seconds = Clock::RealDelta();
  if (!dragging_) {
    Glide(seconds);
  } else if (inertia && seconds > 0) {
    Vec2 now = (content->Position() - last_) / seconds;
    // Smoothed over frames: at 0.02 seconds the speed goes a fifth of the way to the latest one. A
    // finger that rests before it lifts lets the speed die away, so the content is not thrown.
    velocity = Lerp(velocity, now, std::min(1.f, seconds * 10));
  }
  ShowBars();
  if (content->Position() == last_) return;
  last_ = content->Position();
  Owner().RaiseBound("change", Argument(&Owner()));
  onChange(ScrolledPart());
}

void ScrollView::ShowBars() {
  if (!horizontalBar && !verticalBar) return;
  Vec2 part = ScrolledPart(), view = ViewRect().Size(), all = ContentRect().Size();
  // SetValue calls the hooked OnHorizontalBar and OnVerticalBar straight away. Without this flag
  // the bar's value, clamped to 0 and 1, would be written back and undo an elastic pull.
  showing_ = true;
  if (horizontalBar) {
    horizontalBar->shownPart = all.x > 0 ? view.x / all.x : 1;
    horizontalBar->SetValue(part.x);
  }
  if (verticalBar) {
    verticalBar->shownPart = all.y > 0 ? view.y / all.y : 1;
    verticalBar->SetValue(part.y);
  }
  showing_ = false;
}

void ScrollView::OnHorizontalBar(float value) {
  if (!showing_) SetScrolledPart({value, ScrolledPart().y});
}
void ScrollView::OnVerticalBar(float value) {
  if (!showing_) SetScrolledPart({ScrolledPart().x, value});
}

}  // namespace engine
