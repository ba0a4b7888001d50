/*
 * Writes one talent of a pet into the parts of a template: names, icon, grade, level, effects and
 * price, both present and next.
 */
#include "pets/talents/talent_info.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "res/icons.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(GiftInfoUI, "GiftInfoUI")

void GiftInfoUI::SetData(const TD_Pet& owner, TD_Pet::GiftType type) {
  giftType = type;
  Ref<TD_PetGift> gift = owner.GetGift(type);
  Write(名称, owner.GetGiftName(type));
  Write(名称2, owner.GetGiftName(type));
  ShowPart(能提升, owner.Gift是否能提升(type));
  // Without the talent the names and the mark above are still set; the rest keeps its content.
  if (!gift) return;
  if (图标) 图标->SetPicture(ResLoad::LoadGiftIcon(gift->Color, gift->type));
  String grade = gift->星级(), level = GameUtil::多语言替换X级(Concat(gift->Level));
  Write(星级, grade);
  Write(星级带等级, Concat(grade, level));
  int nextGrade = owner.GetGift下品效果(type);  // 0 when there is none
  Write(下品星级, nextGrade > 0 ? gift->下品星级() : String("---"));
  // The prefix acts as a switch here; its own text is not written.
  Write(等级, 等级前缀.IsEmpty() ? Concat(gift->Level) : level);
  Write(下一等级, gift->Level + 1);
  Write(效果, owner.GetGift效果(type));
  Write(下级效果, owner.GetGift下级效果(type));
  Write(下品效果, nextGrade > 0 ? String(Concat(nextGrade)) : String("---"));
  int price = owner.GetGift升级花费(type);
  // A price of 100 with 90 in money gets the first colour, with 100 the second.
  Write(升级花费,
        Concat("<color=#", MainData::role->money < price ? "FF0000FF" : "236716FF", ">", price, "</color>"));
}

}  // namespace game
