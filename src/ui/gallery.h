// Shows the shared pieces and boxes together, for whoever builds a screen or changes the look.
// build/debug/src/client --scene Scenes/Gallery.scene opens it.
#pragma once

#include "core/game.h"
#include "ui/lists/list_view.h"
#include "ui/lists/list_view_item.h"

namespace engine {
class Text;
}

namespace game {

class GridPageView;
class SliderExp;
class ScrollBarUI;

class GalleryItem : public Object {
  TYPE(GalleryItem, Object)
  FIELD(number, int);
  FIELD(name, String);
};

class GalleryRow : public ListRow<GalleryItem> {
  TYPE(GalleryRow, ListViewItem)
  FIELD(名字, Ptr<Text>);
  void Refresh() override;
};

class Gallery : public Component {
  TYPE(Gallery, Component)
  FIELD(列表, Ptr<ListView>);
  FIELD(分页, Ptr<GridPageView>);
  FIELD(经验, Ptr<SliderExp>);
  FIELD(opens, String);  // what it shows at the start, by the name of an operation below
  ACTION(消息框);
  ACTION(长消息框);
  ACTION(确认框);
  ACTION(信息条);
  ACTION(提示, Node* at);
  ACTION(按钮组, Node* at);
  ACTION(等待);
  ACTION(整屏窗口);
  ACTION(涨经验);
  void Started() override;
};

}  // namespace game
