// The bubble above a node of the vein's map.
#include "core/game_util.h"
#include "core/root/logic_screen.h"
#include "engine/draw/text.h"
#include "sky/veins/line_frame.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(DragonVeinTooltip, "DragonVeinTooltip")

constexpr auto kFade = UIManager::PopHideViewType::Alpha变换;

// Returns null if the panel can't be added. An activated node gets no button, the current one a
// button that works, and a locked one a button that can't be pressed.
DragonVeinTooltip* DragonVeinTooltip::Show(const String& text, Vec2 anchor, float showTime, int buttonState,
                                           std::function<void()> onClicked) {
  constexpr float kNarrowest = 180, kWidest = 1000, kSides = 32, kMargins = 16, kButton = 78;
  Node* panel = UIManager::AddUI(UI_PATH, kFade);
  if (!panel) return nullptr;
  auto* tooltip = panel->Get<DragonVeinTooltip>();
  tooltip->onClicked = std::move(onClicked);
  tooltip->buttonState = buttonState;
  Node& bubble = *tooltip->bubble;
  // Both text measurements below are taken while the bubble is at its widest.
  bubble.SetSize({kWidest, bubble.Size().y});
  tooltip->tip->SetText(text);
  // A text 100 wide would need 132 with its sides, and is raised to 180.
  float width = Clamp(tooltip->tip->PreferredWidth() + kSides, kNarrowest, kWidest);
  // A text 40 high gives 40 + 16 + 78 = 134 with a button and 56 without.
  bubble.SetSize(
      {width, tooltip->tip->PreferredHeight() + kMargins + (buttonState != kActivated ? kButton : 0)});
  // Placing uses half the bubble's size, so the final size must be set before.
  tooltip->AdjustPos(anchor);
  tooltip->button->Owner().SetActive(buttonState != kActivated);
  tooltip->button->interactable = buttonState == kCurrent;
  tooltip->auto_ = GameUtil::RunDelay(showTime, [self = Ptr<DragonVeinTooltip>(tooltip)] {
    if (!self) return;
    // Cleared before Hide, so that Hide doesn't try to cancel the delay that is just running.
    self->auto_ = {};
    self->Hide();
  });
  return tooltip;
}

void DragonVeinTooltip::AdjustPos(Vec2 anchor) {
  constexpr float kGap = 12;
  Vec2 half = bubble->Size() * 0.5f, centre = anchor + Vec2{0, half.y + kGap};
  // Keeps the bubble within the screen's width. On a screen 1200 wide, a bubble 200 wide has room
  // up to 500, so a centre at 560 moves to 500.
  float room = float(LogicScreen::width()) / 2 - half.x, x = Clamp(centre.x, -room, room);
  bubble->SetPosition({x, centre.y});
  b->SetActive(true);
  // The arrow moves back by what the bubble was pushed, 60 in that case, and still points at the
  // node. The shift is added to its present place, so this may run just once for each bubble.
  b->SetPosition(b->Position() + Vec2{centre.x - x, 0});
}

void DragonVeinTooltip::Hide() {
  if (auto_) GameUtil::CancelRunDelay(std::exchange(auto_, {}));
  UIManager::RemoveUI(&Owner(), kFade);
}

void DragonVeinTooltip::Btn_Clicked() {
  // The bubble stays open here; it goes when its time is up or when the frame folds.
  if (onClicked) onClicked();
}

}  // namespace game
