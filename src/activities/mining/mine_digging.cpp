// Digging: one cell at a time, or all ores at once.
#include "activities/mining/mine_effects.h"
#include "activities/mining/mine_manager.h"
#include "activities/mining/mine_menu.h"
#include "activities/mining/mine_view.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "engine/log.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"

namespace game {

constexpr int kDug = MineMapGrid::DataManager_Mine_Grid_State_已挖掘空坑;

static void OpenBag() {
  OpenScreen("BagUI");
}

void MineWorldView::ShowMsg矿藏枯竭() {
  menuView->枯竭重置();
}

// The checks go from the map to the bag to the price, so nobody is asked for diamonds while the
// map is empty or the bag is full.
void MineWorldView::Dig() {
  DataManager_Mine& mine = *DataManager_Mine::instance();
  if (mapData->Get剩余矿格数() < 1) return ShowMsg矿藏枯竭();
  if (MainData::role->isStuffFull()) {
    MessageBox::Show(Lng::GetText("Mine.挖掘矿石"), Lng::GetText("Mine.挖掘矿石内容"), OpenBag, {});
    return;
  }
  // With 5 free digs, the fifth still passes (4 < 5). After it 5 < 5 fails, and the price of the
  // next dig is asked for.
  bool isFree = mine.Get_本图已挖矿次数() < mine.Get每图免费挖矿次数();
  if (isFree || MessageBox::Show满足钻石(mine.GetBuyMineTimesFBPrice())) 挖动画();
}

void MineWorldView::挖动画() {
  // Stays on while the shovel works. Callback_铲子动画播放完毕 takes it off after a dig that went through,
  // GiveUp after one that was refused; a new way to end the effect must do so too.
  menuView->禁止操作->SetActive(true);
  LogInfo("铲子动画播放");
  MineEffect_SendExcavateInstruction::Show(Handler<>(this, &MineWorldView::Callback_铲子动画播放完毕),
                                           mapData->curGrid);
}

void MineWorldView::ShowTip(const String& text, const MineMapGrid& cell, float up) {
  if (last) last->Hide();
  MineMapTile* tile = getBuildingItembyGpos(cell.gridX, cell.gridY);
  last = Tooltip::Show(text, tile->Owner().WorldPosition() + Vec2{0, up}, Tooltip::PosStyle::Top, 1000, 1);
}

// Reached only when the server has accepted the dig, since GiveUp drops this callback. The
// player's record already holds the dug map by then; here the map on the screen catches up.
void MineWorldView::Callback_铲子动画播放完毕() {
  menuView->禁止操作->SetActive(false);
  LogInfo("Callback_铲子动画播放完毕");
  Ref<MineMapGrid> cell = mapData->curGrid;
  if (cell->IsDug()) return;
  // MakeFile has already traded the ores when the dig was sent, so mineId here is the one that
  // went into the bag.
  Ref<MineInfo> ore = cell->HasOre() ? mapData->GetMineByGpos(cell->gridX, cell->gridY) : nullptr;
  if (!ore) {
    cell->d = mapData->GetDistance(cell->gridX, cell->gridY);
    ShowTip(mapData->Get与最近的宝箱的距离(cell->gridX, cell->gridY), *cell, 10);
  } else {
    ShowTip(mapData->Get获宝提示(cell->gridX, cell->gridY), *cell, 60);
    MineEffect_SpriteAnimation::Show({}, MineEffect_SpriteAnimation::MINEWORLD_SPRITE_ANI_现宝闪光, cell);
    Ptr<MineWorldView> self = this;
    MineEffect_ShowMine::Show(ore->mineId, cell, [self, cell, ore] {
      // The ore needs a moment to reach the bag. By then the view may be gone, or a new map may
      // have replaced the list, and then there is nothing to remove.
      if (!self || !self->mapData->mineList.Contains(ore)) return;
      self->mapData->RemoveInfo(cell->gridX, cell->gridY);
      if (self->mapData->Get剩余矿格数() == 0) self->ShowMsg矿藏枯竭();
    });
  }
  // Has to follow the HasOre() test above, which reads this type: set earlier, a cell with an ore
  // would be treated as an empty one.
  cell->type = kDug;
}

// --- all at once ---

void MineWorldView::Try自动挖矿(std::function<void()> onComplete) {
  constexpr int kMost = 10;
  int ores = Get自动挖矿需要空白背包格数();
  if (ores > kMost) {
    MessageBox::Show(Lng::GetText("Mine.挖掘矿石"), Replace(Lng::GetText("Mine.需要M个格子"), "$0", ores),
                     OpenBag);
    return;
  }
  DataManager_Mine& mine = *DataManager_Mine::instance();
  mine.is正在发送挖掘指令 = mine.is正在挖矿动画 = true;
  // The text is built as if all ores were dug, while the map in memory stays as it is until the
  // answer. The old text is kept so that a refusal can put it back.
  String before = MainData::role->myMine->file, file = mapData->MakeFile(MineMapData::kAllDug);
  MainData::role->myMine->file = file;
  Ptr<MineWorldView> self = this;
  auto answered = [self, ores, before, onComplete](GameCmdContext& ctx) {
    DataManager_Mine& manager = *DataManager_Mine::instance();
    manager.is正在发送挖掘指令 = false;
    if (ctx.code != 0) {
      manager.is正在挖矿动画 = false;
      MainData::role->myMine->file = before;
      return;
    }
    // The number of ores counts as that many digs: 4 ores raise the counter, and with it the next
    // price, by 4.
    manager.Add本图已挖矿次数(ores);
    manager.Set本图已获得矿种个数(manager.Get每图矿产种数());
    // is正在挖矿动画 stays set on this path; RaiseOre clears it when an ore has arrived.
    if (self) self->DigAll();
    if (onComplete) onComplete();
  };
  Ask(New<UL_villagecp_mine_quickMine>(DataManager_Mine::编码(file), MainData::ServerTimeInt()), answered,
      {.on = On::AnyReply});
}

void MineWorldView::DigAll() {
  std::string summary;
  // A copy, because RemoveInfo takes ores out of mineList while the effects are still running.
  std::vector<Ref<MineInfo>> ores = mapData->mineList.Data();
  std::reverse(ores.begin(), ores.end());
  for (const Ref<MineInfo>& ore : ores) {
    if (!ore->seed) continue;
    // A row with num 5 gives 10 on a doubled map. The bag is filled here, before an ore has moved,
    // so the effects that follow are only for show.
    int count = ore->seed->num * (MainData::role->myMine->isDouble ? 2 : 1);
    summary += Concat(summary.empty() ? "" : "|", MainData::GetIdentifyName(ore->mineId), " + ", count);
    MainData::role->GainStuff(ore->mineId, count);
  }
  // A second loop, because each callback keeps its own copy of the summary and needs it complete.
  for (const Ref<MineInfo>& ore : ores) RaiseOre(ore, summary);
}

// The player may have taken a new map before the ore has arrived.
void MineWorldView::RaiseOre(const Ref<MineInfo>& ore, const String& summary) {
  Ref<MineMapGrid> cell = mapData->GetGrid(ore->gx, ore->gy);
  cell->type = kDug;
  Ptr<MineWorldView> self = this;
  auto gone = [self, cell, ore, summary] {
    if (!self || !self->mapData->mineList.Contains(ore)) return;
    DataManager_Mine::instance()->is正在挖矿动画 = false;
    self->mapData->RemoveInfo(cell->gridX, cell->gridY);
    // Ores leave the list one by one as they arrive, so only the last one finds it empty and shows
    // the summary.
    if (self->mapData->Get剩余矿格数() == 0)
      MessageBox::Show(Lng::GetText("Mine.挖掘矿石"), GameUtil::替换回车(summary), {});
  };
  // Taken by value now, since RemoveInfo can swap the ids of ores that are still in the list.
  int mineId = ore->mineId;
  MineEffect_SpriteAnimation::Show([mineId, cell, gone] { MineEffect_ShowMine::Show(mineId, cell, gone); },
                                   MineEffect_SpriteAnimation::MINEWORLD_SPRITE_ANI_现宝闪光, cell);
}

}  // namespace game
