// The dice that falls as the player wants.
#pragma once

#include <functional>

#include "engine/draw/text.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// The data of one row: a face from 1 to 6.
class DiceFace : public Object {
  TYPE(DiceFace, Object)
  int face = 1;
};

class RemoteDiceForm : public Component {
  TYPE(RemoteDiceForm, Component)
  FIELD(listView, Ptr<ListView>);
  FIELD(textInfo, Ptr<Text>);
  FIELD(obj_免费按钮, Ptr<Node>);
  FIELD(obj_收费按钮, Ptr<Node>);
  FIELD(text_花费, Ptr<Text>);
  // One below the face; rows write it directly, and Show sets it back to 0.
  int selectedIndex = 0;
  void Show(std::function<void(int)> callback_Closed);
  ACTION(Callback_BtnOk);
  ACTION(Close);  // without a throw

 private:
  // As it stood when the form was shown.
  int leftTimes = 0;
  std::function<void(int)> callback_Closed;
};

class RemoteDiceItem : public ListRow<DiceFace> {
  TYPE(RemoteDiceItem, ListViewItem)
  FIELD(trsRect, Ptr<Node>);
  FIELD(imageGroupUI, Ptr<ImageGroupUI>);
  FIELD(form, Ptr<RemoteDiceForm>);
  ACTION(Callback_ItemCliced);
  // The images are counted from 0, the faces from 1.
  void Refresh() override { imageGroupUI->SetImage(data->face - 1); }
  void Frame() override;
};

}  // namespace game
