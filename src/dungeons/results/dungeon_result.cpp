/*
 * Fills the window shown after a dungeon battle. SetData splits on the outcome: a loss shows a tip
 * picked by ChooseHint, a win shows the stars and, if there is a record, what ShowDrops makes of
 * it. ShowDrops turns the record into a list of fixed length, and each DunFightResultDropItemUI
 * draws one entry or an empty place.
 */
#include "dungeons/results/dungeon_result.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/text_util.h"
#include "data/player/dungeon.h"
#include "data/player/enable.h"
#include "data/player/guide_mission.h"
#include "data/player/role.h"
#include "engine/widgets/selectable.h"
#include "net/request.h"
#include "res/icons.h"

namespace game {

REGISTER(DunFightResultDropItemData, "DunFightResultDropItemData")
REGISTER(DunFightResultDropItemUI, "DunFightResultDropItemUI")
REGISTER(DunFightResultUI, "DunFightResultUI")

// A hint for those who follow the guide, else one of what is open to the player.
static const char* ChooseHint() {
  // These guide steps decide the hint alone; any other value goes on to the random choice below.
  switch (GetCurGuideMID()) {
    case 50001:
    case 51005:
    case 60035:
      return "Fight.宝石增强战斗力";
    case 51002:
    case 60023:
      return "Fight.天赋增强战斗力";
    case 51004:
    case 60026:
      return "Fight.孵化增强实力";
    case 60017:
      return "Fight.喂养怪兽增强实力";
  }
  constexpr int kMorePets = 9;
  const GD_Role& me = *MainData::role;
  const Enable& features = *MainData::role->Enable();
  const std::pair<bool, const char*> hints[] = {{features.寻宝()->Enabled(), "Fight.宝石增强战斗力"},
                                                {features.天赋()->Enabled(), "Fight.天赋增强战斗力"},
                                                {features.培养()->Enabled(), "Fight.培养增强战斗力"},
                                                {features.奇术()->Enabled(), "Fight.秘法增强实力"},
                                                {features.繁殖()->Enabled(), "Fight.孵化增强实力"},
                                                {true, "Fight.喂养怪兽增强实力"},
                                                {me.level >= kMorePets, "Fight.阵型增强实力"}};
  // The entry that is true for everybody keeps this list from being empty, so there is always
  // something to pick.
  std::vector<const char*> open;
  for (auto [isOpen, hint] : hints) {
    if (isOpen) open.push_back(hint);
  }
  return Random::Pick(open);
}

void DunFightResultUI::SetData(const Ref<FightConfig>& config, Step replay, Step close) {
  FightResultUI::SetData(config, std::move(replay), std::move(close));
  if (!data->IsWin()) {
    String hint = Lng::GetText(ChooseHint());
    return failedTip->SetText(Replace(Lng::GetText("Fight.小提示"), "{0}", hint));
  }
  // Children are lit from the left by index: a score of 2 lights children 0 and 1 and turns off
  // the rest.
  for (int i = 0; i < stars->ChildCount(); ++i)
    stars->Child(i)->Get<Selectable>()->interactable = i < data->report->score;
  if (data->record) ShowDrops(*data->record);
}

void DunFightResultUI::ShowDrops(const TD_DunFightRecord& record) {
  using Drop = DunFightResultDropItemData;
  constexpr int kPlaces = 4;
  auto drops = List<Ref<Drop>>::NewEmpty();
  if (record.YueLi > 0) drops.Add(New<Drop>(Drop::DropType::魔晶, 0, record.YueLi));
  for (auto [id, count] : record.giftStuff) {
    // Crystals were added first and take one of the four places, which leaves three for gifts.
    // Gifts beyond that get no icon here.
    if (drops.Count() < kPlaces) drops.Add(New<Drop>(Drop::DropType::材料, id, count));
  }
  // Fills the list up with null entries, which the item's SetData shows as empty places. Two drops
  // thus still give four items.
  drops.Data().resize(kPlaces);
  drops1->SetDataSource(drops);
  drops2->SetText(record.GetTextSimple(false));
}

void DunFightResultDropItemUI::SetData(Object* value) {
  constexpr int kCrystals = 800;
  data = As<DunFightResultDropItemData>(value);
  // Items can be given new data, so the root is switched both ways. The return keeps the lines
  // below from reading a null entry.
  dataRoot->SetActive(bool(data));
  if (!data) return;
  bool isStuff = data->dropType == DunFightResultDropItemData::DropType::材料;
  // ShowDrops gives crystals the id 0, so their icon and name can't be looked up by id and are
  // chosen here.
  icon->SetPicture(ResLoad::LoadGiftStuffIcon(isStuff ? data->id : kCrystals));
  iName->SetText(isStuff ? MainData::GetIdentifyName(data->id) : Lng::GetText("Main.魔晶"));
  num->SetText(Concat(data->num));
}

}  // namespace game
