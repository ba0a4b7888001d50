/*
 * Fills a panel with the rewards of one dungeon at one difficulty. Show adds the panel and hands
 * both numbers to SetData, which looks up the dungeon and copies a template row for each reward:
 * first the four certain ones, then the possible drops. The frame is fitted last, because its size
 * depends on the number of rows.
 */
#include "dungeons/formation/dun_info.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/talents.h"
#include "res/icons.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(Buzhen_DunInfoGiftStuff, "Buzhen_DunInfoGiftStuff")
REGISTER(Buzhen_DunInfo, "Buzhen_DunInfo")

static constexpr auto kMove = UIManager::PopHideViewType::上下浮动;

void Buzhen_DunInfoGiftStuff::SetData(int id, int num) {
  if (!图标) return;
  图标->SetPicture(ResLoad::LoadGiftStuffIcon(id));
  // Comes after the picture, whose size it takes.
  if (SetNativeSize) 图标->SetNativeSize();
  Write(名称, MainData::GetIdentifyName(id));
  Write(数量, GameUtil::多语言替换X个(Concat(num)));
}

void Buzhen_DunInfo::Show(int dunId, int diff) {
  Node* panel = UIManager::AddUI("UI/BuZhen/Buzhen_DunInfo", kMove, 0.2f);
  if (panel) panel->Get<Buzhen_DunInfo>()->SetData(dunId, diff);
}
void Buzhen_DunInfo::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), kMove, 0.2f);
}

void Buzhen_DunInfo::SetData(int dunId, int diff) {
  Ref<SD_DunDungeon> dungeon = MainData::sd_allseeds()->dunDungeon_map(diff).Get(dunId);
  // These rows have their own icons and carry the amount in the name, so they do not go through
  // SetData. An amount of 0 gets a row too.
  const struct {
    const Ref<Sprite>& icon;
    const char* text;
    int amount;
  } certain[] = {{金币图标, "UI.金币_", dungeon->Money},
                 {魔晶图标, "UI.魔晶_", dungeon->YueLi},
                 {经验图标, "UI.经验_", dungeon->Exp},
                 {粮食图标, "Menu.食物", dungeon->Food}};
  for (const auto& [icon, text, amount] : certain) {
    Buzhen_DunInfoGiftStuff* row = AddRow();
    row->图标->SetPicture(icon);
    row->名称->SetText(Concat(Lng::GetText(text), amount));
  }
  for (const SD_DunDrop& drop : dungeon->DropDatas()) {
    if (Ref<SD_GiftStuff> stuff = MainData::sd_allseeds()->GiftStuff_map().Get(drop.sdId))
      AddRow()->SetData(stuff->giftStuffId, 0);
  }
  MakeRoom();
}

Buzhen_DunInfoGiftStuff* Buzhen_DunInfo::AddRow() {
  Node* row = itemSeed->Copy(itemParent.Get());
  row->SetActive(true);
  return row->Get<Buzhen_DunInfoGiftStuff>();
}

// For a third line; more of them scroll.
void Buzhen_DunInfo::MakeRoom() {
  constexpr int kInLine = 3, kLines = 2;
  // Rounds up: 6 children make 2 lines, 7 make 3 and 10 make 4. Three lines enlarge the frame by
  // one row, and four also scroll. A second call would enlarge it again.
  int lines = (itemParent->ChildCount() + kInLine - 1) / kInLine;
  if (lines > kLines) 整体框->SetSize(整体框->Size() + Vec2{0, itemSeed->Size().y});
  scrollRect->vertical = lines > kLines + 1;
}

}  // namespace game
