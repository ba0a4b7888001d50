// A gem, owned or as a kind. A template holds the parts that it wants.
#pragma once

#include "data/player/gem.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/bars.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class GemInfoUI : public Component {
  TYPE(GemInfoUI, Component)
  FIELD_SET(等级前缀, "L", String);  // not empty: "3级" in place of "3"
  FIELD(底板, Ptr<ImageGroupUI>);    // by quality
  FIELD(特效, Ptr<Node>);            // for the best ones
  FIELD(图标, Ptr<Image>);
  FIELD(名称, Ptr<Text>);
  FIELD(等级, Ptr<Text>);
  FIELD(经验条, Ptr<ScrollBarUI>);
  FIELD(经验值, Ptr<Text>);
  FIELD(效果列表, Ptr<ListView>);
  FIELD(需求等级, Ptr<Text>);  // of the jewellery shop, for making one

  void SetData(const Ref<SD_GemItem>& kind);  // none blanks it, here and below
  void SetGem(const Ref<TD_Gem>& gem);

 private:
  void WriteNeededLevel(const Ref<TD_Gem>& gem);
};

class GemFunctionInfoUI : public Component {
  TYPE(GemFunctionInfoUI, Component)
  FIELD(名称, Ptr<Text>);
  FIELD(当前值, Ptr<Text>);
  FIELD(下级值, Ptr<Text>);
  void SetData(const GemFunctionItem& line);
};

class GemFunctionListItem : public ListRow<GemFunctionItem> {
  TYPE(GemFunctionListItem, ListViewItem)
  FIELD(gemFunctionInfoUI, Ptr<GemFunctionInfoUI>);
  void Refresh() override { gemFunctionInfoUI->SetData(*data); }
};

}  // namespace game
