/*
 * Shows a list of captioned actions beside a control. SetData fills the list, fits the display
 * area to it and places it on the side that faces the middle of the screen. A click on a row goes
 * through ItemClicked to the item's action and then to Close, which calls onClosed and removes the
 * panel. PopDlgTouch works apart from this, with a tween and a callback of its own.
 */
#include "ui/boxes/pop_button_group.h"

#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "engine/input/input.h"
#include "engine/tween/tween.h"
#include "engine/widgets/button.h"
#include "ui/effects/tweens.h"
#include "ui/lists/list_view.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(PopButtonGroupItem, "PopButtonGroupItem")
REGISTER(PopButtonGroup, "PopButtonGroup")
REGISTER(PopButtonGroupListItem, "PopButtonGroupListItem")
REGISTER(PopDlgTouch, "PopDlgTouch")

PopButtonGroup* PopButtonGroup::Show(bool isHorizontal, Node* control,
                                     const List<Ref<PopButtonGroupItem>>& items,
                                     std::function<void()> onClosed) {
  Node* panel =
      UIManager::AddUI("UI/PopButtonGroup/PopButtonGroup", UIManager::PopHideViewType::Alpha变换, 0.2f);
  if (!panel) return nullptr;
  auto* group = panel->Get<PopButtonGroup>();
  group->SetData(isHorizontal, control, items, std::move(onClosed));
  return group;
}

void PopButtonGroup::SetData(bool isHorizontal, Node* control, const List<Ref<PopButtonGroupItem>>& items,
                             std::function<void()> closed) {
  onClosed = std::move(closed);
  按钮列表->SetDataSource(items);
  Vec2 area = 显示区->Size(), screen = Owner().Size();
  // The area grows or shrinks with the list: if the rows need 450 and the list is 300 high, it
  // gains 150.
  area.y += 按钮列表->GetSize(items.Count()) - 按钮列表->Owner().Size().y;
  显示区->SetSize(area);

  Vec2 size = control->Size();
  // The lower left corner, whatever the pivot: a control at 100, 40 wide, with pivot 0.5 begins at
  // 80.
  Vec2 corner = control->WorldPosition() - size * control->Pivot();
  Vec2 middle = corner + size / 2;
  // The screen's centre is 0, so a width of 1000 runs from -500 to 500. A length of 100 starting
  // at 450 is moved to 400, and a start at -600 to -500.
  auto keep = [](float low, float length, float whole) {
    if (low + length > whole / 2) return whole / 2 - length;
    return std::max(low, -whole / 2);
  };
  Vec2 at;
  Ptr<Node> arrow;
  if (isHorizontal) {
    // A control in the right half gets the area on its left, with the arrow on the area's right
    // edge.
    bool left = middle.x > 0;
    at = {left ? corner.x - area.x : corner.x + size.x, middle.y - area.y / 2};
    arrow = left ? 右 : 左;
  } else {
    bool below = middle.y > 0;
    at = {middle.x - area.x / 2, below ? corner.y - area.y : corner.y + size.y};
    arrow = below ? 上 : 下;
  }
  at = {keep(at.x, area.x, screen.x), keep(at.y, area.y, screen.y)};
  显示区->SetWorldPosition(at + area * 显示区->Pivot());
  if (!arrow) return;
  arrow->SetActive(true);
  // Read after the area has been placed. The arrow moves only along its edge, so it stays level
  // with the control even if keep has shifted the area.
  Vec2 place = arrow->WorldPosition();
  arrow->SetWorldPosition(isHorizontal ? Vec2{place.x, middle.y} : Vec2{middle.x, place.y});
}

// A null item just closes the group. The action runs first and may take the group away, hence
// self.
void PopButtonGroup::ItemClicked(PopButtonGroupItem* item) {
  Ptr<PopButtonGroup> self = this;
  if (item) item->OnDo();
  if (self) self->Close();
}

void PopButtonGroup::Close() {
  Ptr<PopButtonGroup> self = this;
  // Emptied before the call, so that a callback that closes the group again isn't run twice.
  if (auto closed = std::exchange(onClosed, {})) closed();
  if (self) UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

void PopButtonGroupListItem::Refresh() {
  text->SetText(data->Text());
}
void PopButtonGroupListItem::Clicked() {
  if (!Input::IsDoubleTap(0.5f)) popButtonGroup->ItemClicked(data.Get());  // not by the second opening tap
}

void PopDlgTouch::Init(const String& msg, std::function<void()> act) {
  if (auto* text = Owner().GetBelow<Text>(Node::Which::All)) text->SetText(msg);
  Ptr<CanvasGroup> cg = Owner().GetOrAdd<CanvasGroup>();
  Ptr<Node> panel = &Owner();
  auto* button = Owner().GetBelow<Button>(Node::Which::All);
  if (!button) return;
  button->onClick.Add([panel, cg, act] {
    // A touch while the panel moves is ignored, so a second one during the flight doesn't call
    // back again.
    if (Tween::IsTargetMoving(panel.Get())) return;
    Tween away(panel.Get(), 0.2f);
    FadeGroup(away.WorldPosition(panel->WorldPosition() + Vec2{0, 100}), cg, 0)
        .Then([panel, act] {
          if (act) act();
          if (panel) panel->Destroy();
        })
        .Start();
  });
}

}  // namespace game
