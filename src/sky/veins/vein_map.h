// The map of a dragon's vein: a row of nodes, each joined to the next by a line, that are unlocked in order.
#pragma once

#include "data/player/growth.h"
#include "data/player/pet.h"
#include "data/seeds/dragons.h"
#include "engine/draw/image.h"
#include "ui/lists/list_view.h"

namespace game {

class DragonVeinLineFrame;
class DragonVeinMap;

// The two veins, and the state of their nodes.
constexpr int kVein天罡 = 0, kVein地煞 = 1;
enum VeinNode { kActivated, kCurrent, kLocked };

bool IsOfVein(const SD_DragonVenation& row, int mapMode);
int NextNode(const TD_DragonVenation& vein, int mapMode);  // counted from 1

class DragonVenationMapBallItemData : public Object {
  TYPE(DragonVenationMapBallItemData, Object)
  Ref<SD_DragonVenation> seed;
  int ratioY = 0;  // its height, in ten-thousandths
  int nextY = 0;   // and the next node's; 0 for the last one
  int index = 0;
  Ref<TD_Pet> pet;
  int mapMode = 0;

  int Number() const { return index + 1; }
  bool IsBig() const { return Number() % 10 == 1; }
};

class DragonVeinMap : public Component {
  TYPE(DragonVeinMap, Component)
  FIELD(listView, Ptr<ListView>);
  Ref<TD_Pet> petInfo;
  int mapMode = 0;
  List<Ref<DragonVenationMapBallItemData>> dataSourceBall;
  bool fixPos = false;  // go to the node that comes next
  Ref<TD_DragonVenation> dragonVenationInfo;
  int idx = 0;

  void Show(const Ref<TD_Pet>& petInfo, int mapMode, bool fixPos);
  void Frame() override;
};

struct DragonVeinDrawLine {
  static Node* DrawLine(Node* parent, Node* seed, Vec2 from, Vec2 to, float width);
};

class DragonVeinBallListItem : public ListRow<DragonVenationMapBallItemData> {
  TYPE(DragonVeinBallListItem, ListViewItem)
  FIELD(sprite_黄大, Ref<Sprite>);
  FIELD(sprite_紫大, Ref<Sprite>);
  FIELD(sprite_绿, Ref<Sprite>);
  FIELD(sprite_蓝, Ref<Sprite>);
  FIELD(sprite_技能, Ref<Sprite>);
  FIELD(sprite_放大, Ref<Sprite>);
  FIELD(sprite_放小, Ref<Sprite>);
  FIELD(hlSprite_特效, Ptr<Node>);
  FIELD(image_龙珠, Ptr<Image>);
  FIELD(obj_龙珠, Ptr<Node>);
  FIELD(line, Ptr<Node>);
  FIELD_SET(width, 100, float);
  FIELD_SET(height, 404, float);
  FIELD(_parentF, Ptr<DragonVeinLineFrame>);
  FIELD(_parent, Ptr<DragonVeinMap>);
  Ptr<Node> cline;
  int tmpVid = 0;
  Ref<TD_DragonVenation> dragonVenationInfo;
  int buttonState = 0;

  void SetData(Object* value) override;
  void Refresh() override;
  float FixY(float r) const { return (height - 160) * (0.5f - r / 10000); }
  void Render();
  void Effect();
  ACTION(Btn_OnClicked);
  void 点击激活按钮();

 private:
  VeinNode State() const;
  const Ref<Sprite>& Picture(bool isSkill) const;
};

}  // namespace game
