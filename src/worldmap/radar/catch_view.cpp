/*
 * Shows one wild pet close up and sends the attempt to catch it, with a ball or by hand. Show
 * fills the view and flies the picture from the given point to its home; Catch asks the server,
 * and GetPet sorts the answer into a catch or a miss. Both results end in Close, which counts the
 * attempt and runs the callback, while 放弃捕捉 hides the view without either. The same view serves
 * one pet after another, so Show has to reset what the last one left.
 */
#include "worldmap/radar/catch_view.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "engine/input/input.h"
#include "engine/tween/tween.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "pets/getting/gacha_pet.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "worldmap/map_screen.h"
#include "worldmap/radar/radar.h"

namespace game {

REGISTER(PetInfoView, "PetInfoView")

constexpr auto kFade = UIManager::PopHideViewType::Alpha变换;

int PetInfoView::Get距离(const TD_CatchSearchPet& each) {
  // The distance follows from the chance alone: a rate of 100 gives 1, 50 gives 500 and 0 gives
  // 1000. The clamp holds rates outside 0 to 100 to these ends.
  return int(1 + 999 * std::clamp(float(100 - each.catchRate) / 100, 0.f, 1.f));
}

static bool HasSpecies(int pId) {
  // Compares species, so owning one pet of the same kind is enough to hide the mark for a new one.
  for (auto [id, pet] : MainData::role->mypets) {
    if (pet->pId == pId) return true;
  }
  return false;
}

void PetInfoView::Show(const Ref<TD_CatchSearchPet>& pet, Vec2 pointPosition,
                       std::function<void()> onClosed) {
  constexpr float kFlight = 0.2f;
  callback_Closed = std::move(onClosed);
  data = pet;
  // The details stay hidden until the picture has landed; the end of the flight brings them up.
  信息面板->SetActive(false);
  UIManager::PopView(&Owner(), kFade);
  petInfoUI->CatchSearchPet(*data);
  // Home is read once, before the picture is first moved. Reading it on a later Show could pick up
  // a place in the middle of a flight.
  if (!std::exchange(hasHome, true)) home = 怪兽父节点->Position();
  怪兽父节点->SetActive(true);
  怪兽父节点->SetWorldPosition(pointPosition);
  怪兽父节点->SetScale(0.05f);
  Ptr<PetInfoView> self = this;
  Tween(怪兽父节点.Get(), kFlight)
      .Position(home)
      .Scale(1)
      .Easing(Ease::QuintIn)
      .Then([self] {
        if (self) UIManager::PopView(self->信息面板.Get(), kFade);
      })
      .Start();
  text距离->SetText(Concat(Get距离(*data), Lng::GetText("UI.米")));
  text捕捉几率->SetText(Concat(data->catchRate, "%"));
  petShower2->SetPetSeedId(data->pId, "stand");
  trsNew->SetActive(!HasSpecies(data->pId));
  // Brings the ball count up to date for this pet by a direct call, without relying on the view
  // being enabled anew.
  Enabled();
}

void PetInfoView::Enabled() {
  if (MainData::role) textBallNum->SetText(GameUtil::多语言替换X个(Concat(MainData::role->monBallNum)));
}

void PetInfoView::Btn_购买精灵球() {
  constexpr int kBalls = 1;  // the shop's page
  OpenScreen("ShopUI", kBalls);
}

void PetInfoView::精灵球捕捉() {
  // Without a ball the shop opens and no request is sent.
  if (MainData::role->monBallNum < 1)
    Btn_购买精灵球();
  else
    Catch(true);
}

void PetInfoView::徒手捕捉() {
  Catch(false);
}

void PetInfoView::Catch(bool withBall) {
  if (Input::IsDoubleTap(0.5f)) return;  // the first one chose the pet; a miss would lose it
  // Sends the same distance that the view displays.
  Ask(this, New<UL_villagecp_catch2_catch>(data->Id, withBall, Get距离(*data)),
      [this](GameCmdContext& ctx) { GetPet(ctx); });
}

void PetInfoView::GetPet(GameCmdContext& gct) {
  BonValue caught = gct.response["newPets"];
  // A missing field and an empty array both mean a miss. A field of another type is neither: the
  // method returns and the view stays open.
  bool isMiss =
      !gct.response.Contains("newPets") || (caught.IsBonArray() && caught.AsBonArray().Count() == 0);
  if (isMiss) return 捕捉失败();
  if (!caught.IsBonArray()) return;
  // Progress, sound and closing depend on GachaPet::Show returning true.
  if (!GachaPet::Show(gct, [] { InfoBox::Notice(Lng::GetText("Map.捕捉成功")); })) return;
  MainData::role->TaskManager()->Progress_NewPetOnce();
  if (sound_抓到怪) GameUtil::PlaySound(sound_抓到怪);
  Close();
}

void PetInfoView::捕捉成功() {
  if (sound_抓到怪) GameUtil::PlaySound(sound_抓到怪);
  UIManager::HideView(信息面板.Get(), UIManager::PopHideViewType::上下浮动,
                      Handler<>(this, &PetInfoView::FlyIntoBag));
}

void PetInfoView::FlyIntoBag() {
  constexpr float kGrowth = 1.2f, kRise = 50, kAway = 0.05f;
  Node* picture = 怪兽父节点.Get();
  // Kept before the tweens change them and put back at the end, so the picture is in place for the
  // next pet.
  Vec2 place = picture->Position(), scale = picture->Scale();
  // Needs an open radar with its map screen, since the bag's place is read from there.
  Vec2 bag = RadarLogic::instance->subScreen_Map->怪兽背包Trs->WorldRect().Centre();
  // Built first but run second: the rise below takes 0.4 s and then starts this part, which waits
  // 0.2 s and flies for 0.2 s.
  Tween away(picture, 0.2f);
  away.Delay(0.2f)
      .WorldPosition(bag)
      .Scale(kAway)
      .Easing(Ease::QuintOut)
      .Then([self = Ptr(this), place, scale] {
        self->怪兽父节点->SetActive(false);
        self->怪兽父节点->SetPosition(place);
        self->怪兽父节点->SetScale(scale);
        InfoBox::Notice(Lng::GetText("Map.捕捉成功"));
        self->Close();
      });
  Tween(picture, 0.4f)
      .WorldPosition(Owner().WorldPosition() + Vec2{0, kRise})
      .Scale(scale * kGrowth)
      .Then(away)
      .Start();
}

void PetInfoView::捕捉失败() {
  if (sound_放弃或失败) GameUtil::PlaySound(sound_放弃或失败);
  InfoBox::Notice(Lng::GetText("Map.捕捉失败"));
  Close();
}

void PetInfoView::Close() {
  // The callback is copied, so a Show for another pet during the fade cannot replace the one that
  // belongs to this attempt.
  UIManager::HideView(&Owner(), kFade, [done = callback_Closed] {
    // A miss counts as well, because 捕捉失败 also ends in Close.
    MainData::role->UpdateDailyTaget("catchPet", 1);
    if (done) done();
  });
}

void PetInfoView::放弃捕捉() {
  // The callback is not run, so the pet's marker stays on the radar and can be chosen again.
  UIManager::HideView(&Owner(), kFade);
}

}  // namespace game
