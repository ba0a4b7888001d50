#include "ui/lists/list_dialog.h"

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
  if (content->Position().y != 0 && time > 0) {
    DestroyShowItemGoTween();
    showItemGoTween = Tween(content.Get(), time).Position({0, 0}).Easing(Ease::QuintOut).Start();
  } else if (content->Position().y != 0) {
    保持底部 = true;
    content->SetPosition({0, 0});
  }
  time = -1;
}

void ListViewDialog::Track() {
  float height = content->Size().y;
  if (!保持底部 && height != oldHeight) {
    content->SetPosition(content->Position() - Vec2{0, height - oldHeight});
    ShowTips(true);
  }
  oldHeight = height;
}

}  // namespace game
