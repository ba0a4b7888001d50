// A column of buttons beside a control; each runs its action and closes the group.
#pragma once

#include <functional>

#include "core/game.h"
#include "ui/lists/list_view_item.h"

namespace engine {
class Text;
}

namespace game {

class ListView;

class PopButtonGroupItem : public Object {
  TYPE(PopButtonGroupItem, Object)
  PopButtonGroupItem() = default;
  PopButtonGroupItem(const String& caption, std::function<void()> action)
      : text(caption), onDo(std::move(action)) {}
  const String& Text() const { return text; }
  void OnDo() const {
    if (onDo) onDo();
  }

 private:
  String text;
  std::function<void()> onDo;
};

class PopButtonGroup : public Component {
  TYPE(PopButtonGroup, Component)
  FIELD(显示区, Ptr<Node>);
  FIELD(按钮列表, Ptr<ListView>);
  FIELD(上, Ptr<Node>);  // the arrows on the display area's edges
  FIELD(下, Ptr<Node>);
  FIELD(左, Ptr<Node>);
  FIELD(右, Ptr<Node>);

  // Left or right of the control when horizontal, else above or below it.
  static PopButtonGroup* Show(bool isHorizontal, Node* control, const List<Ref<PopButtonGroupItem>>& items,
                              std::function<void()> onClosed = {});
  void SetData(bool isHorizontal, Node* control, const List<Ref<PopButtonGroupItem>>& items,
               std::function<void()> onClosed);
  void ItemClicked(PopButtonGroupItem* item);
  ACTION(Close);

 private:
  std::function<void()> onClosed;
};

class PopButtonGroupListItem : public ListRow<PopButtonGroupItem> {
  TYPE(PopButtonGroupListItem, ListViewItem)
  FIELD(popButtonGroup, Ptr<PopButtonGroup>);
  FIELD(text, Ptr<engine::Text>);
  void Refresh() override;
  ACTION(Clicked);
};

// A notice that floats away when it is touched, and then calls back.
class PopDlgTouch : public Component {
  TYPE(PopDlgTouch, Component)
  static constexpr const char* UIPATH = "UI/Common/PopDlgTouch";
  void Init(const String& msg, std::function<void()> act);
};

}  // namespace game
