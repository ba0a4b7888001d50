// What a dungeon brings for certain, and what it may drop.
#pragma once

#include "core/game.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/widgets/scroll_view.h"

namespace game {

// A thing and how many of it. A template may leave out its name and the count.
class Buzhen_DunInfoGiftStuff : public Component {
  TYPE(Buzhen_DunInfoGiftStuff, Component)
  FIELD(图标, Ptr<Image>);
  FIELD(名称, Ptr<Text>);
  FIELD(数量, Ptr<Text>);
  FIELD_SET(SetNativeSize, true, bool);
  void SetData(int id, int num);
};

class Buzhen_DunInfo : public Component {
  TYPE(Buzhen_DunInfo, Component)
  FIELD(整体框, Ptr<Node>);
  FIELD(scrollRect, Ptr<ScrollView>);
  FIELD(itemSeed, Ptr<Node>);
  FIELD(itemParent, Ptr<Node>);  // as high as its rows, three in a line
  FIELD(金币图标, Ref<Sprite>);
  FIELD(魔晶图标, Ref<Sprite>);
  FIELD(经验图标, Ref<Sprite>);
  FIELD(粮食图标, Ref<Sprite>);

  static void Show(int dunId, int diff);
  void SetData(int dunId, int diff);
  ACTION(Btn_关闭);

 private:
  Buzhen_DunInfoGiftStuff* AddRow();
  void MakeRoom();
};

}  // namespace game
