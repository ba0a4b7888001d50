// One gem. In the gem hunt it can be picked up or dissolved; elsewhere it is only looked at.
#pragma once

#include <functional>

#include "pets/gear/gem_rows.h"

namespace game {

class FindGem;

class FindGemInfoBox : public Component {
  TYPE(FindGemInfoBox, Component)
  using Callback = std::function<void()>;
  FIELD(宝石信息, Ptr<GemInfoUI>);
  FIELD(提示, Ptr<Text>);
  FIELD(拾取, Ptr<Node>);
  FIELD(溶解, Ptr<Node>);
  FIELD(确定, Ptr<Node>);

  static void Show(FindGem* findGem, const Ref<GemItem>& gemItem, Callback onClosed);
  static void Show(const Ref<TD_Gem>& gem, Callback onClosed);
  void SetData(FindGem* findGem, const Ref<GemItem>& gemItem, Callback onClosed);
  void Refresh();
  ACTION(Button_拾取_Clicked);
  ACTION(Button_溶解_Clicked);
  ACTION(Close);

 private:
  Callback Closing();
  Ptr<FindGem> findGem;
  Ref<GemItem> gemItem;
  Callback onClosed;
};

}  // namespace game
