// A chat: the newest message is at the bottom, and the list stays there while the player is there. In the
// tracking mode it holds its place while the player reads older ones, and shows a tip for new ones.
//
// The content's pivot lies on its bottom edge; its own layout places the rows.
#pragma once

#include "ui/lists/data_view.h"

namespace game {

class ListViewDialog : public DataView, public HandlesPress {
  TYPE(ListViewDialog, DataView)
  FIELD(content, Ptr<Node>);
  FIELD(ListViewRect, Ptr<Node>);
  FIELD(底部对话加载模式切换, bool);  // the tracking mode
  FIELD(obj_Tips, Ptr<Node>);

  ListViewItem* GetItemByData(const Object* data) const { return FindRow(data); }
  ACTION(ShowBottom, float seconds);  // 0: at once
  void DestroyShowItemGoTween();

  void LateFrame() override;
  void OnPointerDown(PointerEvent* event) override;

 private:
  void ReuseOldestRows();
  float BindRows();  // their height together
  float HeightBelow(int row) const;
  void GoToBottom();
  void MakeRoomBelow(float grown);
  void Track();
  void ShowTips(bool shown);

  bool 首次超出范围 = true, 保持底部 = true;
  Ref<Object> reading;  // the lowest line that a reader of older ones has in view
  float belowReading = 0, grownInDrag = 0;
  Vec2 place;  // where this list has left the content
  TweenHandle showItemGoTween;
  float time = -1;  // of a requested move to the bottom; below 0: none
};

}  // namespace game
