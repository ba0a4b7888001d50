// The hatchery's eggs: unlocking their places, waiting, and who comes out.
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/rules/hatchery.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/time_price.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "pets/breeding/breed.h"
#include "pets/breeding/egg_effects.h"
#include "pets/getting/gacha_pet.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

REGISTER(BreedCellListItem, "BreedCellListItem")

using HatcheryRules::kFullBlessing;
constexpr Vec2 kEggPlace = {0, -20};  // where the egg hatches, in the world

void BreedCellListItem::Refresh() {
  Owner().SetName(Concat("egg", data->index));
  锁->SetActive(!data->opened);
  蛋->Owner().SetActive(data->hasEgg);
  if (data->hasEgg) return 蛋->SetImage(data->EggType());
  // Frame does nothing for a place without an egg, so what it showed last must be cleared here.
  信息->SetText("");
  提醒->SetActive(false);
  免费清除冷却时间提示->SetActive(false);
}

void BreedCellListItem::Frame() {
  if (!data || !data->hasEgg) return;
  int left = data->孵化剩余时间();
  信息->SetText(data->CanView() ? Lng::GetText("Breed.点击领养") : TimeUtil::GetTimeText_HHMMSS(left));
  提醒->SetActive(data->CanView());
  // The same limit by which BreedCell_Clicked decides between the free and the paid question, so
  // keep the two alike.
  免费清除冷却时间提示->SetActive(!data->CanView() && left <= MainData::sd_allseeds()->freeCDTime());
}

// --- taps ---

// Unless the reply brings the balance itself.
static void SetDiamonds(GameCmdContext& ctx, int left) {
  if (!ctx.response["user"]["FBMoney"]) MainData::role->FBMoney = left;
}

// Sorts out the states in order: locked, empty, ready to claim, guided, waiting. Each case
// returns, so the code from end onwards can count on an open place whose egg isn't ready.
void Breed::BreedCell_Clicked(BreedCellListItem* item) {
  Ref<BreedCellItem> cell = item->Cell();
  if (!cell) return;
  if (!cell->opened) return Unlock(cell->index);
  if (!cell->hasEgg) return;
  if (cell->CanView()) return 执行领养(item);
  if (is教学) return EndWait(cell->index, true, 0);
  // Runs when the question is answered, so it holds the index and checks self again. A free finish
  // skips the check of the balance.
  auto end = [self = Ptr<Breed>(this), index = cell->index](bool isFree, int price) {
    if (self && (isFree || MessageBox::Show满足钻石(price))) self->EndWait(index, isFree, price);
  };
  int left = cell->孵化剩余时间();
  // If the limit were 300 seconds, 301 left would cost diamonds and 300 would be free.
  if (left > MainData::sd_allseeds()->freeCDTime()) {
    int price = SD_TimeFBPrice::getBreedTimeCost(left);
    MessageBox::Show(Lng::GetText("Breed.立即孵化"), Replace(Lng::GetText("Breed.立即孵化询问"), "$0", price),
                     [end, price] { end(false, price); }, {});
  } else {
    MessageBox::Show(
        Lng::GetText("UI.清除冷却时间"), Lng::GetText("UI.免费清除冷却时间提示"), [end] { end(true, 0); }, {},
        Lng::GetText("UI.清除"), Lng::GetText("UI.取消"));
  }
}

// The price follows the number of open places, whichever is tapped.
void Breed::Unlock(int cell) {
  // With one place open, row 2 has the price. A missing row makes it 0.
  Ref<SD_BreedCellFBPrice> row =
      MainData::sd_allseeds()->breedCellFBPrice_map().Get(MainData::role->myBreed->CellOpenedCount() + 1);
  int price = row ? row->FBMoney : 0;
  auto pay = [self = Ptr<Breed>(this), cell, price] {
    if (!MessageBox::Show满足钻石(price)) return;
    // The balance is reckoned when the request goes out: 150 diamonds and a price of 50 make left
    // 100.
    auto opened = [self, cell, left = MainData::role->FBMoney - price](GameCmdContext& ctx) {
      MainData::role->myBreed->OpenCell(cell);
      SetDiamonds(ctx, left);
      if (self) self->Refresh(1);
    };
    Ask(New<UL_villagecp_breed_opencell>(cell + 1), opened);
  };
  MessageBox::Show(Lng::GetText("Breed.解锁"), Replace(Lng::GetText("Breed.解锁询问"), "$0", price), pay, {});
}

void Breed::EndWait(int cell, bool isFree, int price) {
  // is教学 is copied at sending, so a change of it before the reply doesn't matter.
  auto ended = [self = Ptr<Breed>(this), cell, isFree, isGuided = is教学,
                left = MainData::role->FBMoney - price](GameCmdContext& ctx) {
    if (!isFree) SetDiamonds(ctx, left);
    MainData::role->myBreed->ClearCD(cell);
    if (self) self->Refresh(1);
    if (isGuided) InfoBox::Notice(Concat("<color=#00FF00FF>", Lng::GetText("UI.免费加速成功"), "</color>"));
  };
  Ask(New<UL_villagecp_breed_clearcd>(cell + 1, isFree), ended);
}

// --- who comes out ---

void Breed::执行领养(BreedCellListItem* item) {
  // Puts out a glow that is still running and takes dtime back from the slow pulse of a full
  // blessing. The colour is set by hand because Frame writes it only while the two alphas differ.
  targetAlpha = oldAlpha = 0;
  dtime = 0.3f;
  image_祝福值光->colour = {1, 1, 1, 0};
  Ref<BreedCellItem> cell = item->Cell();
  // place and lastVal are taken before the request: by the time of the reply the blessing may have
  // changed, and OnClaimed must know whether it was full before.
  auto claimed = [self = Ptr<Breed>(this), cell, place = item->Owner().WorldPosition(),
                  lastVal = luckVal()](GameCmdContext& ctx) {
    MainData::role->UpdateDailyTaget("breedPet", 1);
    MainData::role->激活后代信息(ctx.response["pIdParent"].AsInt(), cell->petType);
    MainData::role->myBreed->置空Egg(cell->index);
    if (self) self->OnClaimed(ctx, *cell, place, lastVal);
  };
  // Settled before sending, since after the claim the species may already be among the player's.
  int isNew = GD_Role::IsNewPet(cell->petType) ? 1 : 0;
  Ask(New<UL_villagecp_breed_claim>(isNew, cell->index + 1, MainData::ServerTimeInt()), claimed);
}

// With newPets in the reply a pet came out and is presented once the egg cracks. Without it the
// egg was empty, and the effect flies from the egg to the blessing's bar instead.
void Breed::OnClaimed(GameCmdContext& ctx, const BreedCellItem& cell, Vec2 place, int lastVal) {
  Ptr<Breed> self = this;
  auto flash = Handler<>(this, &Breed::FlashBlessing);
  if (ctx.response["newPets"]) {
    MainData::role->TaskManager()->Progress_NewBreed();
    // The Ref keeps the reply alive until the egg is tapped and cracks, well after this method has
    // returned.
    auto greet = [reply = Ref<GameCmdContext>(&ctx), flash, lastVal] {
      GachaPet::Show(*reply, [flash, lastVal] {
        if (lastVal != kFullBlessing) flash();
      });
    };
    BreedAnim::Show(cell.EggType(), place, greet);
    // A blessing that was full flies from its bar to the egg, and the bar is renewed at once. At
    // any other value FlashBlessing renews it, after the pet was presented.
    if (lastVal == kFullBlessing) {
      Refresh祝福值();
      BreedLuckEffectAnim::Show(text_祝福值->Owner().WorldPosition(), kEggPlace, {});
    }
  } else {
    auto bless = [self, flash] {
      if (self) BreedLuckEffectAnim::Show(kEggPlace, self->trs_FlyEndPos->WorldPosition(), flash);
    };
    BreedAnim::Show(cell.EggType(), place, bless);
  }
  // 0 leaves the bar alone; otherwise it would show the new blessing before the effect gets there.
  Refresh(0);
}

void Breed::FlashBlessing() {
  // Frame does the fading. With dtime at 0.3 the bar changes after 0.3 seconds, when the glow is
  // about brightest, and the glow is gone after some 0.6.
  targetAlpha = 1;
  GameUtil::RunDelay(dtime, Handler<>(this, &Breed::Refresh祝福值));
}

}  // namespace game
