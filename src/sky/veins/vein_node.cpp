// A column of the vein's map, with one node.
#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "data/seeds/stuff_type.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "sky/veins/line_frame.h"
#include "ui/boxes/info_box.h"

namespace game {

REGISTER(DragonVeinBallListItem, "DragonVeinBallListItem")

void DragonVeinBallListItem::SetData(Object* value) {
  // A column can be given another node, and the line of the former one would otherwise remain,
  // above all at the last node, which draws none.
  if (cline) cline->DestroyNow();
  ListRow::SetData(value);
}

// Columns are made as they come into view; each node covers the line that leads to it.
static void PutInOrder(Node& column) {
  const auto& columns = column.Parent()->Children();
  auto isBefore = [&](const Node* other) { return other->Position().x < column.Position().x; };
  // The index is the number of columns further left: among columns at 0, 100 and 200, the last
  // gets 2. Later siblings are drawn on top.
  column.SetSiblingIndex(int(std::count_if(columns.begin(), columns.end(), isBefore)));
}

void DragonVeinBallListItem::Refresh() {
  constexpr float kLine = 2;
  PutInOrder(Owner());
  // FixY turns the ratio upside down around the middle: with a height of 404, 5000 gives 0, and
  // the extremes lie close to 122 and -122.
  Vec2 place{0, FixY(float(data->ratioY))};
  obj_龙珠->SetPosition(place);
  if (data->nextY > 0) {
    // The next node is one column width to the right. Its height comes from this node's data, so
    // its column need not exist yet.
    Vec2 next{width, FixY(float(data->nextY))};
    cline = DragonVeinDrawLine::DrawLine(Owner().Child(0), line.Get(), place, next, kLine);
  }
  // Has to run before Effect, which asks State, and State compares with the tmpVid that is set
  // here.
  Render();
  Effect();
}

VeinNode DragonVeinBallListItem::State() const {
  // With tmpVid at 5, nodes 1 to 4 are activated, 5 is the current one and 6 onwards are locked.
  return data->Number() == tmpVid ? kCurrent : data->Number() < tmpVid ? kActivated : kLocked;
}

const Ref<Sprite>& DragonVeinBallListItem::Picture(bool isSkill) const {
  // A skill has one picture for both veins and all states. The other nodes differ by vein once
  // they are activated; the big ones are 1, 11, 21 and so on.
  if (isSkill) return sprite_技能;
  if (State() != kActivated) return data->IsBig() ? sprite_放大 : sprite_放小;
  if (data->mapMode == kVein天罡) return data->IsBig() ? sprite_黄大 : sprite_绿;
  return data->IsBig() ? sprite_紫大 : sprite_蓝;
}

void DragonVeinBallListItem::Render() {
  constexpr Colour kGrey{0.5f, 0.5f, 0.5f};
  dragonVenationInfo = MainData::role->Get我的龙脉(data->pet->mypId);
  tmpVid = NextNode(*dragonVenationInfo, data->mapMode);
  bool isSkill = data->seed->Is技能(data->pet->Seed()->ZhiYeId, data->pet);
  // As a skill's picture doesn't change, grey is what marks it as not yet activated.
  image_龙珠->colour = isSkill && State() != kActivated ? kGrey : Colour{};
  image_龙珠->SetPicture(Picture(isSkill));
  image_龙珠->SetNativeSize();
}

void DragonVeinBallListItem::Effect() {
  hlSprite_特效->SetActive(State() == kCurrent);
}

// --- touching it ---

void DragonVeinBallListItem::Btn_OnClicked() {
  constexpr float kAbove = 20, kSeconds = 3;
  buttonState = State();
  // Closes the bubble of another node while lastTool still points at it; the assignment below
  // would lose it.
  _parentF->Btn_收缩();
  Vec2 anchor = image_龙珠->Owner().WorldPosition() + Vec2{0, kAbove};
  _parentF->lastTool =
      DragonVeinTooltip::Show(data->seed->GetText(buttonState, data->pet), anchor, kSeconds, buttonState,
                              Handler<>(this, &DragonVeinBallListItem::点击激活按钮));
}

static String Lacks(int stuff) {
  return Replace(Lng::GetText("Sky.M不足"), "$0", MainData::GetIdentifyName(stuff));
}

void DragonVeinBallListItem::点击激活按钮() {
  const Ref<SD_DragonVenation>& row = data->seed;
  const Ref<TD_Pet>& dragon = data->pet;
  // The checks run in this order and stop at the first failure, so a player who lacks several
  // things is told of one at a time.
  String missing = !row->Is有足够的金币()           ? Lng::GetText("Main.金币不够")
                   : !row->Is有足够有龙血丹()       ? Lacks(Stuff_龙血丹)
                   : !row->Is有足够的龙血脉(dragon) ? Lacks(dragon->Seed()->Get血脉ID())
                                                    : String();
  if (!missing.IsNone()) {
    InfoBox::Notice(missing);
    return;
  }
  // The gain is looked up before the request, and the callback holds it and the frame instead of
  // this column, which may show another node when the answer comes.
  auto gain = row->Get职业对应的增值对像(dragon->Seed()->ZhiYeId, dragon);
  Ask(_parentF.Get(), New<UL_villagecp_dragon_upVenation>(dragon->mypId, data->mapMode),
      [frame = _parentF, gain](GameCmdContext&) {
        if (gain) InfoBox::Notice(gain->GetText());
        // Redraws with the new state without moving the map, and closes the bubble, whose button
        // state is now out of date.
        frame->UpdateView(false);
      });
}

}  // namespace game
