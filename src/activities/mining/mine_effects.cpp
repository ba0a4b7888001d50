/*
 * Shows the shovel, the rising ore and the sprite animations on a cell of the mine, and sends the
 * single dig to the server. Each Show puts a copy of a template under the view's effect root, adds
 * its component and keeps the callback, which End runs before it destroys the node. The shovel
 * carries the dig itself: Send books the ore and the new map at once, the answer confirms them or
 * takes them back, and Frame waits for it. MineWorldView::instance must exist, and curGrid must be
 * the cell being dug, because the map text is written from it.
 */
#include "activities/mining/mine_effects.h"

#include "activities/mining/mine_manager.h"
#include "activities/mining/mine_menu.h"
#include "activities/mining/mine_view.h"
#include "battle/figures/qv_sprite.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "engine/draw/image.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "res/icons.h"
#include "res/res2.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(MineEffect_SendExcavateInstruction, "MineEffect_SendExcavateInstruction")
REGISTER(MineEffect_ShowMine, "MineEffect_ShowMine")
REGISTER(MineEffect_SpriteAnimation, "MineEffect_SpriteAnimation")

// A copy of a template of the mine on a cell.
static Node* Put(const char* name, const MineMapGrid& cell, float scale) {
  Ref<Template> seed = Res2::Load<Template>(Concat("UI/Mine/Prefab/", name, ".prefab"));
  Node* node = seed->Copy(MineWorldView::instance->trsEffectRoot.Get());
  node->SetPosition(MineWorldView::GridToWorld(cell.gridX, cell.gridY));
  node->SetScale(scale);
  return node;
}

// The callback is moved out first, so it runs once and does not depend on the effect staying
// alive. It may destroy the node itself, which is why the node is looked at again afterwards.
static void End(Component& effect, std::function<void()>& callback) {
  Ptr<Node> node = &effect.Owner();
  if (auto removed = std::exchange(callback, {})) removed();
  if (node) node->DestroyNow();
}

// --- the shovel ---

void MineEffect_SendExcavateInstruction::Show(std::function<void()> callback, const Ref<MineMapGrid>& grid) {
  Node* node = Put("Effect_Chanzi", *grid, 2);
  auto* effect = node->Add<MineEffect_SendExcavateInstruction>();
  effect->callback_removed = std::move(callback);
  effect->grid = grid;
  // Comes after grid is set, since Send looks up the ore by it.
  effect->Send();
  Part<QVSprite>(*node).SetCurAnimate(0, true);
}

// What comes to light is the next ore in order, which writing the map has brought here.
void MineEffect_SendExcavateInstruction::Send() {
  GD_Role& player = *MainData::role;
  MineMapData& map = *MineWorldView::instance->mapData;
  // MakeFile trades the ores, so it must run before the lookup in the next line. The other way
  // round, the player would be given what lay here before the trade.
  String before = player.myMine->file, file = map.MakeFile(MineMapData::kDugHere);
  Ref<SD_MineItem> ore = map.GetMineSeedByGpos(grid->gridX, grid->gridY);
  // An ore with num 5 on a doubled map gives 10. An id of 0 stands for an empty cell from here on,
  // in the answer as well as in the request.
  int mineId = ore ? ore->mineId : 0, count = ore ? ore->num * (player.myMine->isDouble ? 2 : 1) : 0;
  if (ore) player.GainStuff(mineId, count);
  player.myMine->file = file;
  // Holds Frame back until the answer is in, however long that takes.
  DataManager_Mine::instance()->is正在发送挖掘指令 = true;
  Ptr<MineEffect_SendExcavateInstruction> self = this;
  auto answered = [self, mineId, count, before](GameCmdContext& ctx) {
    DataManager_Mine& mine = *DataManager_Mine::instance();
    mine.is正在发送挖掘指令 = false;
    if (ctx.code != 0) {
      // The ore was put into the bag before the request, so a refusal takes the same count out
      // again and restores the old map text.
      if (mineId != 0) MainData::role->AddStuff(mineId, -count);
      MainData::role->myMine->file = before;
      // The effect may be gone when the answer comes. The bag, the map text and the counters are
      // settled all the same; only the effect's own end depends on it.
      if (self) self->GiveUp();
      return;
    }
    mine.Add本图已挖矿次数(1);
    if (mineId != 0) mine.Add本图已获得矿种个数();
  };
  Ask(New<UL_villagecp_mine_mine>(DataManager_Mine::编码(file), MainData::ServerTimeInt(),
                                  mineId != 0 ? 1 : 0),
      answered, {.on = On::AnyReply, .modal = false});
}

// The cell stays as it was.
void MineEffect_SendExcavateInstruction::GiveUp() {
  // Without the callback the cell is not marked as dug. That callback would also have let the
  // player act again, so the next line does it instead.
  callback_removed = nullptr;
  MineWorldView::instance->menuView->禁止操作->SetActive(false);
  Owner().Destroy();
}

void MineEffect_SendExcavateInstruction::Frame() {
  constexpr int kFrames = 30;
  // The timer is raised after the test, so with a quick answer the 32nd call ends the effect, when
  // the timer stands at 31. A later answer ends it on the next frame. Nothing may touch the effect
  // after End, which destroys its node.
  if (!DataManager_Mine::instance()->is正在发送挖掘指令 && timer > kFrames)
    return End(*this, callback_removed);
  ++timer;
}

// --- the ore ---

void MineEffect_ShowMine::Show(int MineID, const Ref<MineMapGrid>& grid, std::function<void()> callback) {
  Node* node = Put("Stone", *grid, 0.5f);
  auto* effect = node->Add<MineEffect_ShowMine>();
  effect->callback_removed = std::move(callback);
  auto* icon = node->GetBelow<Image>();
  icon->SetPicture(ResLoad::LoadGiftStuffIcon(MineID));
  // Starts invisible and at half size; Rise fades it in and brings it to full size.
  icon->colour.a = 0;
  effect->Rise();
}

void MineEffect_ShowMine::Rise() {
  Ptr<Image> icon = Owner().GetBelow<Image>();
  Tween(&Owner(), 0.2f)
      .Position({0, 40}, Tween::By)
      .Scale(1)
      .Step([icon](float part) {
        if (icon) icon->colour.a = part;
      })
      .Then(Handler<>(this, &MineEffect_ShowMine::FlyAway))
      .Start();
}

void MineEffect_ShowMine::FlyAway() {
  // World positions are counted from the middle of the screen, so this is a point 50 units in from
  // a corner: on a screen of 800 by 600 it is (-350, -250).
  const Vec2 bag = Vec2{50, 50} - Stage::ScreenSize() * 0.5f;
  Ptr<MineEffect_ShowMine> self = this;
  Tween(&Owner(), 0.4f)
      .Delay(0.5f)
      .WorldPosition(bag)
      .Scale(0.5f)
      .Then([self] {
        // The callback runs only on arrival, so the ore stays in the map's list for the whole
        // flight.
        if (self) End(*self, self->callback_removed);
      })
      .Start();
}

// --- an animation ---

void MineEffect_SpriteAnimation::Show(std::function<void()> callback, int animationIndex,
                                      const Ref<MineMapGrid>& grid) {
  // The light and the shovel have templates of their own and play animation 0 there. Other indices
  // choose an animation of the common tile: 6 plays number 6 of Mine_Tile, while 7 plays number 0
  // of Effect_Light.
  bool isLight = animationIndex == MINEWORLD_SPRITE_ANI_现宝闪光,
       isShovel = animationIndex == MINEWORLD_SPRITE_ANI_铲子;
  Node* node = Put(isLight ? "Effect_Light" : isShovel ? "Effect_Chanzi" : "Mine_Tile", *grid, 2);
  auto* effect = node->Add<MineEffect_SpriteAnimation>();
  effect->callback_removed = std::move(callback);
  auto* sprite = node->GetBelow<QVSprite>();
  // Connected before the animation starts, so that its end is sure to be heard.
  sprite->AnimeDone.Add({effect, &MineEffect_SpriteAnimation::Finish});
  sprite->SetCurAnimate(isLight || isShovel ? 0 : animationIndex, false);
}

void MineEffect_SpriteAnimation::Finish() {
  End(*this, callback_removed);
}

}  // namespace game
