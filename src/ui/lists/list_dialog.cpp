#include "ui/lists/list_dialog.h"

#include "engine/widgets/scroll_view.h"

namespace game {

REGISTER(ListViewDialog, "ListViewDialog")

constexpr float kNearBottom = -10;

void ListViewDialog::ShowTips(bool shown) {
  if (obj_Tips) obj_Tips->SetActive(shown);
}

void ListViewDialog::ShowBottom(float seconds) {
  time = seconds;
  if (seconds == 0) ShowTips(false);
}

void ListViewDialog::DestroyShowItemGoTween() {
  Tween::Stop(std::exchange(showItemGoTween, {}));
}
void ListViewDialog::OnPointerDown(PointerEvent*) {
  DestroyShowItemGoTween();
}

// --- rows ---

static Object* Shown(const Node* node) {
  auto* row = node->Get<ListViewItem>();
  return row ? row->Data() : nullptr;
}

// A full chat drops its oldest line with each new one: that line's row serves the new one, and all others
// keep what they show.
void ListViewDialog::ReuseOldestRows() {
  if (dataSource.Count() == 0) return;
  int rows = content->ChildCount(), dropped = 0;
  while (dropped < rows && Shown(content->Child(dropped)) != dataSource[0]) ++dropped;
  if (dropped == rows) return;
  for (; dropped > 0; --dropped) content->Child(0)->MoveToFront();
}

float ListViewDialog::BindRows() {
  float middle = Owner().WorldPosition().y, half = Owner().Size().y / 2, sum = 0;
  for (int i = 0; i < content->ChildCount(); ++i) {
    Node* node = content->Child(i);
    auto* row = node->Get<ListViewItem>();
    if (row && row->content) {
      float y = row->content->WorldPosition().y, around = 2 * row->content->Size().y;
      row->content->SetActive(y <= middle + half + around && y >= middle - half - around);
    }
    if (row) RebindRow(row, i < dataSource.Count() ? dataSource[i] : nullptr);
    sum += node->Size().y;
  }
  return sum;
}

void ListViewDialog::LateFrame() {
  if (!content || !itemSeed || !ListViewRect) return;
  if (dataSource.IsNone()) return DestroyRows(content.Get(), 0);
  int count = dataSource.Count();
  ReuseOldestRows();
  DestroyRows(content.Get(), count);
  while (content->ChildCount() < count) {
    Node* row = itemSeed->Copy();
    row->SetParent(content.Get(), Node::Keep::World);
    row->SetActive(true);
  }
  float rows = BindRows(), seen = ListViewRect->Size().y;
  if (content->ChildCount() != count) return;  // some are on their way out
  if (rows < seen) {
    content->SetSize({content->Size().x, seen});
    content->SetPosition({0, 0});
    首次超出范围 = true;
  } else {
    content->SetSize({content->Size().x, rows});
    if (std::exchange(首次超出范围, false)) ShowBottom(0);
  }
  if (rows >= seen) {
    if (time >= 0) {
      GoToBottom();
    } else if (底部对话加载模式切换) {
      bool near = content->Position().y >= kNearBottom;
      if (near && !保持底部) ShowTips(false);
      保持底部 = near;
    }
  }
  if (底部对话加载模式切换) Track();
}

void ListViewDialog::GoToBottom() {
  if (auto* scroll = Get<ScrollView>()) scroll->StopMovement();  // it may still coast upwards
  if (content->Position().y != 0 && time > 0) {
    DestroyShowItemGoTween();
    showItemGoTween = Tween(content.Get(), time).Position({0, 0}).Easing(Ease::QuintOut).Start();
  } else if (content->Position().y != 0) {
    保持底部 = true;
    content->SetPosition({0, 0});
  }
  time = -1;
}

// --- reading older messages ---

float ListViewDialog::HeightBelow(int row) const {
  float below = 0;
  for (int i = content->ChildCount() - 1; i > row; --i) below += content->Child(i)->Size().y;
  return below;
}

// A finger that drags puts the content where it was when the drag began: what has grown since goes on top.
void ListViewDialog::MakeRoomBelow(float grown) {
  auto* scroll = Get<ScrollView>();
  if (!scroll || !scroll->IsDragging())
    grownInDrag = 0;
  else if (!(content->Position() == place))
    content->SetPosition(content->Position() - Vec2{0, grownInDrag});
  grownInDrag += grown;
  place = content->Position() - Vec2{0, grown};
  content->SetPosition(place);
}

// What is read stays in its place, whatever comes and grows below it.
void ListViewDialog::Track() {
  if (保持底部) {
    reading = nullptr;
    grownInDrag = 0;
    return;
  }
  int row = reading ? dataSource.IndexOf(reading.Get()) : -1;
  float grown = row >= 0 ? HeightBelow(row) - belowReading : 0;
  MakeRoomBelow(grown);
  if (grown > 0) ShowTips(true);
  // The lowest line in view is the last one that a full chat drops.
  row = content->ChildCount() - 1;
  float top = content->Position().y;
  while (row > 0 && (top += content->Child(row)->Size().y) <= 0) --row;
  reading = dataSource[row];
  belowReading = HeightBelow(row);
}

}  // namespace game
