// A card as it is seen: one of five looks, by its state. Changing the card anywhere shows in the same frame.
#pragma once

#include "cards/fragment.h"
#include "engine/tree/node.h"
#include "ui/lists/list_view_item.h"

namespace game {

class BeastlordSkillFormFragmentListItem : public ListViewItem {
  TYPE(BeastlordSkillFormFragmentListItem, ListViewItem)
  static constexpr const char* UIPATH = "UI/RolSkill/Prefab/RolSkillFragmentItem.prefab";
  static constexpr float kWidth = 92, kHeight = 128;
  FIELD(trsFrame扣牌, Ptr<Node>);
  FIELD(trsFrame翻牌, Ptr<Node>);
  FIELD(trsFrame准备出牌, Ptr<Node>);
  FIELD(trsFrame三缺一, Ptr<Node>);
  FIELD(trsFrame高亮, Ptr<Node>);

  const Card& beastlordSkillFragmentData() const { return data; }
  Object* Data() const override { return data.Get(); }
  void SetData(Object* value) override;
  int State() const { return data ? data->state : -1; }
  void SetState(int state);
  ACTION(Callback_Btn);
  void LateFrame() override;

 private:
  void Redraw();
  Card data;
  struct Look {
    Card card;
    Ref<SD_RoleSkill> seed;
    int starLevel = 0, state = -1;
    friend bool operator==(const Look&, const Look&) = default;
  } drawn;
};

}  // namespace game
