/*
 * Opens a text bubble beside a point of the screen, fits it to its text and takes it away after a
 * delay. Show needs its order of steps: AdjustPos works from the bubble's final size, so the text
 * is set and measured before it. The pending delay is kept in auto_, so that an early Hide can
 * cancel it.
 */
#include "ui/boxes/tooltip.h"

#include "core/game_util.h"
#include "core/root/logic_screen.h"
#include "engine/draw/text.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(Tooltip, "Tooltip")

constexpr float kMargins = 16;  // of the text, both sides together
constexpr float kGap = 12;      // for the arrow

Tooltip* Tooltip::Show(const String& text, Vec2 anchor, PosStyle posStyle, float widthMax, float showTime) {
  Node* panel = UIManager::AddUI(UI_PATH, UIManager::PopHideViewType::Alpha变换, 0.2f);
  if (!panel) return nullptr;
  auto* tooltip = panel->Get<Tooltip>();
  Node* bubble = tooltip->bubble ? tooltip->bubble.Get() : panel;
  // The text is measured in the widest bubble, which then shrinks: with widthMax 260, a text 100
  // wide gives 116, and one 300 wide stays at 260.
  bubble->SetSize({widthMax, bubble->Size().y});
  tooltip->tip->SetText(text);
  bubble->SetSize({std::min(widthMax, tooltip->tip->PreferredWidth() + kMargins),
                   tooltip->tip->PreferredHeight() + kMargins});
  tooltip->AdjustPos(bubble, anchor, posStyle);
  tooltip->AutoHide(showTime);
  return tooltip;
}

void Tooltip::AutoHide(float showTime) {
  Ptr<Tooltip> self = this;
  auto_ = GameUtil::RunDelay(showTime, [self] {
    if (!self) return;
    // Emptied first, so that Hide does not cancel the delay that is just running.
    self->auto_ = {};
    self->Hide();
  });
}

void Tooltip::Hide() {
  if (auto_) GameUtil::CancelRunDelay(std::exchange(auto_, {}));
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

void Tooltip::AdjustPos(Node* rt, Vec2 anchor, PosStyle style) {
  Vec2 size = rt->Size(), half = {LogicScreen::width() / 2.f, LogicScreen::height() / 2.f};
  // The side changes once at most. With half.x 400, a bubble 100 wide to the left of -350 would
  // reach -462, so it goes to the right.
  if (style == PosStyle::Left && anchor.x - (size.x + kGap) < -half.x)
    style = PosStyle::Right;
  else if (style == PosStyle::Right && anchor.x + size.x + kGap > half.x)
    style = PosStyle::Left;
  else if (style == PosStyle::Top && anchor.y + size.y + kGap > half.y)
    style = PosStyle::Bottom;
  else if (style == PosStyle::Bottom && anchor.y - (size.y + kGap) < -half.y)
    style = PosStyle::Top;

  Vec2 centre = anchor;
  Ptr<Node> arrow;
  switch (style) {
    case PosStyle::Left:
      centre.x -= kGap + size.x / 2, arrow = r;
      break;
    case PosStyle::Right:
      centre.x += kGap + size.x / 2, arrow = l;
      break;
    case PosStyle::Top:
      centre.y += kGap + size.y / 2, arrow = b;
      break;
    case PosStyle::Bottom:
      centre.y -= kGap + size.y / 2, arrow = t;
      break;
  }
  // Moves a centre back until the bubble's edge meets the screen's: 380 with extent 50 and limit
  // 400 becomes 350.
  auto keep = [](float at, float extent, float limit) {
    if (at + extent > limit) return limit - extent;
    return at - extent < -limit ? extent - limit : at;
  };
  Vec2 kept = centre;
  if (style == PosStyle::Left || style == PosStyle::Right)
    kept.y = keep(centre.y, size.y / 2, half.y);
  else
    kept.x = keep(centre.x, size.x / 2, half.x);
  rt->SetPosition(kept);
  if (!arrow) return;
  arrow->SetActive(true);
  arrow->SetPosition(arrow->Position() + centre - kept);  // it still points at the anchor
}

}  // namespace game
