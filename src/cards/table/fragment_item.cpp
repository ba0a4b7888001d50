/*
 * Draws a card by showing the one frame that belongs to its state, and passes clicks on to the
 * screen. Other code changes the shared card without telling this item, so the look last drawn is
 * remembered and compared late in the frame. SetData and SetState draw at once and renew that
 * memory.
 */
#include "cards/table/fragment_item.h"

#include "cards/manager.h"
#include "cards/table/screen.h"
#include "data/seeds/skills.h"
#include "engine/draw/image.h"
#include "res/icons.h"
#include "ui/widgets/small_widgets.h"

namespace game {

REGISTER(BeastlordSkillFormFragmentListItem, "BeastlordSkillFormFragmentListItem")

using Manager = DataManager_BeastlordSkill;

void BeastlordSkillFormFragmentListItem::SetData(Object* value) {
  data = As<BeastlordSkillFragmentData>(value);
  Redraw();
}

void BeastlordSkillFormFragmentListItem::SetState(int state) {
  if (!data || data->state == state) return;
  data->state = state;
  Redraw();
}

void BeastlordSkillFormFragmentListItem::Redraw() {
  // Without data the frames stay as they were.
  if (!data) return;
  drawn = {data, data->seed, data->starLevel, data->state};
  const std::pair<Node*, bool> frames[] = {
      {trsFrame扣牌.Get(), data->state == Manager::BeastlordSkill_碎片状态_扣牌},
      {trsFrame翻牌.Get(), data->state == Manager::BeastlordSkill_碎片状态_翻牌 ||
                               data->state == Manager::BeastlordSkill_碎片状态_打出去的牌},
      {trsFrame高亮.Get(), data->state == Manager::BeastlordSkill_碎片状态_亮了},
      {trsFrame准备出牌.Get(), data->state == Manager::BeastlordSkill_碎片状态_准备出牌},
      {trsFrame三缺一.Get(), data->state == Manager::BeastlordSkill_碎片状态_二缺一}};
  // A hidden card matches no frame, so nothing is drawn while the item itself stays active and
  // holds its place in the row. A card without a seed gets its frame but no new picture.
  for (auto [frame, isShown] : frames) {
    frame->SetActive(isShown);
    if (!isShown || !data->seed) continue;
    if (Node* icon = frame->Find("Icon"))
      icon->Get<Image>()->SetPicture(ResLoad::LoadRolsSkillIcon(data->seed->Id));
    if (Node* part = frame->Find("Lv")) part->Get<ImageGroupUI>()->SetImage(data->starLevel);
  }
}

void BeastlordSkillFormFragmentListItem::LateFrame() {
  if (data && !(drawn == Look{data, data->seed, data->starLevel, data->state})) Redraw();
}

void BeastlordSkillFormFragmentListItem::Callback_Btn() {
  SubScreen_RoleSkill::instance->Callback_FragmentItemClicked(&Owner());
}

}  // namespace game
