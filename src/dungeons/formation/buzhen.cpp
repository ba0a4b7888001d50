/*
 * Opens the formation window, keeps what it shows current and closes it again. The stored text is
 * read into the places first, because the idle list is then made of the owned pets that do not
 * stand there. Without a dungeon `sd` stays null, which decides the title and leaves the sweep
 * controls alone. Leaving and fighting both save first and go on in a callback; flags tell whether
 * the player still wants that when the answer comes, and StayOpen clears them.
 */
#include "dungeons/formation/buzhen.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/pet_order.h"
#include "dungeons/formation/pet_boxes.h"
#include "engine/draw/groups.h"
#include "hud/menu_view.h"
#include "shop/window/shop_ui.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/effects/tweens.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(Buzhen, "Buzhen")

// Without a choice the player edits who defends the island.
SCREEN(Buzhen, [](const Argument& what) {
  auto* choice = As<FormationChoice>(what.AsObject());
  if (choice)
    Buzhen::ShowAsync(choice->fight, choice->scene, choice->canSwitch);
  else
    Buzhen::ShowAsync({}, GD_Role::SceneType::要塞场景, true);
})

constexpr const char* kPath = "UI/BuZhen/Buzhen";

// --- opening ---

void Buzhen::ShowAsync(StartFight fightAction, GD_Role::SceneType type, bool need切换阵型) {
  // The defence kind is chosen before the window exists, since the window later asks for its
  // formation and kind by scene alone.
  if (type == GD_Role::SceneType::要塞场景) SetSceneType(Kind::防守阵型);
  FullWindowManager::Instence()->CreateAsync(
      kPath, [=](Node* window) { window->Get<Buzhen>()->Init布阵界面(fightAction, type, need切换阵型); });
}

void Buzhen::ShowAsync(const DungeonChoice& choice) {
  FullWindowManager::Instence()->CreateAsync(
      kPath, [choice](Node* window) { window->Get<Buzhen>()->Init扫荡界面(choice); });
}

void Buzhen::Init布阵界面(StartFight fight, GD_Role::SceneType type, bool need切换阵型) {
  // Scene and fight are set first: 刷新阵型界面 reads the scene, and the attack controls appear only if
  // a fight was given.
  curSceneType = type;
  fightAction = std::move(fight);
  布阵->SetActive(true);
  副本->SetActive(false);
  Buzhen进攻组->SetActive(bool(fightAction));
  obj_切换阵型->SetActive(need切换阵型);
  刷新阵型界面();
}

void Buzhen::Started() {
  FollowLevel();
  obj_魔法学院->SetActive(MainData::role->Enable()->驯兽师技能()->Enabled());
}

// A sweep may bring a new level, which may open a place.
void Buzhen::FollowLevel() {
  int now = MainData::role->level;
  // Goes on only when the level has changed. `level` starts at 0, so the first call fills in the
  // text too.
  if (std::exchange(level, now) == now) return;
  可上阵个数 = MainData::role->可上阵个数();
  text_可上阵->SetText(Replace(Lng::GetText("UI.可上阵_只怪兽"), "$0", 可上阵个数));
  for (Ref<BuzhenItem>& slot : buzhenItems) {
    // A place for level 10 opens when the player goes from 9 to 10. No pet is lost by the new
    // item, as a locked place holds none.
    if (slot->isLocked && now >= slot->level) slot = New<BuzhenItem>(false, nullptr, slot->level);
  }
}

// Reading and writing again brings a text to one form, so that two can be compared. With nine
// places and both pets owned, "12,12,7" becomes "12,,7,,,,,,".
static String WithItsPets(const String& formation) {
  Slots slots = Slots::NewEmpty();
  ReadFormation(formation, slots);
  return WriteFormation(slots);
}

// Pets may have changed in the window that covered this one, and so may the formation.
void Buzhen::Enabled() {
  // Back from the fight: the window closes instead of refreshing, and the exchange clears the flag
  // so this happens once.
  if (std::exchange(战斗过后关闭布阵界面, false)) return FullWindowManager::Instence()->BackImmediately();
  if (!std::exchange(切换过全屏界面, false)) return;
  SetSceneType(curFormationType);
  String now = MainData::role->GetFormation(curSceneType);
  bool isSame = WithItsPets(now) == WithItsPets(stored);
  stored = now;
  // If the kept formation is the same, the player's unsaved arrangement stays and only pets that
  // are gone drop out. Otherwise the kept one replaces it, and the idle pets must be gathered
  // anew.
  ReadFormation(isSame ? WriteFormation(buzhenItems) : now, buzhenItems);
  if (!isSame) 刷新数据源_闲怪();
}

// However the window is closed, even below another one, the formation is kept.
void Buzhen::Destroyed() {
  if (!MainData::role || stored.IsNone()) return;
  String arranged = WithItsPets(WriteFormation(buzhenItems));
  if (arranged == WithItsPets(stored)) return;
  SetSceneType(curFormationType);
  if (!(MainData::role->GetFormation(curSceneType) == stored)) return;  // another window has saved since
  // Saving writes the places, so they are read again first, without the pets that are gone.
  ReadFormation(arranged, buzhenItems);
  保存当前阵形数据({});
}

// --- what is shown ---

void Buzhen::刷新阵型界面() {
  stored = MainData::role->GetFormation(curSceneType);
  ReadFormation(stored, buzhenItems);
  刷新数据源_闲怪();
  // The views get the lists themselves. Later changes are made inside these lists, which are not
  // replaced by new ones.
  customAreaView_Main->SetDataSource(buzhenItems);
  gridPageView_Main->SetDataSource(idleMonsters);
  bool isFortress = curSceneType == GD_Role::SceneType::要塞场景;
  标题->SetText(sd ? sd->Name_EX() : Lng::GetText(isFortress ? "UI.要塞" : "UI.进攻阵型"));
  curFormationType = MainData::role->GetFormationTypeBySceneType(curSceneType);
  ShowKind();
}

void Buzhen::刷新数据源_闲怪() {
  idleMonsters.Clear();
  for (auto [id, pet] : MainData::role->mypets) {
    if (pet->pStatusTemp != 0 || IsIn阵形(pet)) continue;
    pet->SetDirty(true);
    idleMonsters.Add(pet);
  }
  GameUtil::SortPets(idleMonsters, true);
}

void Buzhen::ShowKind() {
  for (int i = 0; i < toggles.Count(); ++i) toggles[i]->SetOn(i == int(curFormationType));
  bool defends = curFormationType == Kind::防守阵型;
  // A kind beyond 阵型3 that is not the defence leaves name and number as they were; only the
  // toggles follow it.
  if (!defends && curFormationType > Kind::阵型3) return;
  阵型名称->SetText(Lng::GetText(defends ? "UI.防守阵型" : "UI.进攻阵型"));
  进攻阵型编号->Owner().Parent()->SetActive(!defends);
  进攻阵型编号->SetText(Concat(int(curFormationType)));
}

void Buzhen::FixedStep() {
  if (!MainData::role) return;
  FollowLevel();
  MenuView::GrowStamina();
  if (sd) OfferSweeps();
  体力->SetText(Concat(MainData::role->mana));
  魔晶->SetText(Concat(MainData::role->YueLi));
  // Starts the pulse again once there is room, for instance after a pet was taken off.
  if (!tween) Anim();
}

// Pulses the number of pets while more may be placed.
void Buzhen::Anim() {
  constexpr float dtime = 0.8f, delayTime = 0.2f;
  // Cleared before the check, so that FixedStep keeps asking while the formation is full. With 3
  // of 5 pets the pulse runs and each end starts the next; with 5 of 5 it stops.
  tween = {};
  if (已上阵个数() >= 可上阵个数) return;
  // A copy grows and fades, so the real text stays readable.
  Node* hint = text_可上阵->Owner().Copy(&Owner());
  hint->SetWorldPosition(text_可上阵->Owner().WorldPosition());
  Ptr<CanvasGroup> group = hint->GetOrAdd<CanvasGroup>();
  auto leapt = [self = Ptr<Buzhen>(this), hint = Ptr<Node>(hint)] {
    if (hint) hint->Destroy();
    if (self) self->Anim();
  };
  Tween leap(hint, dtime);
  tween = FadeGroup(leap, group, 0).Delay(delayTime).Scale(3).Then(leapt).Start();
}

// --- leaving ---

// The player may have gone elsewhere when the server answers.
void Buzhen::Leave() {
  // StayOpen calls off an awaited fight and has to come before the flag, which it would clear.
  StayOpen();
  isLeaving = true;
  保存当前阵形数据([self = Ptr<Buzhen>(this)] {
    if (self && self->IsActive() && self->isLeaving) self->GoBack();
  });
}

void Buzhen::GoBack() {
  StayOpen();  // once is enough
  FullWindowManager::Instence()->Back();
}

void Buzhen::Btn_关闭() {
  Leave();
}

void Buzhen::Btn_进攻其他场合() {
  if (!fightAction) return;
  if (已上阵个数() == 0) {
    InfoBox::Notice(Lng::GetText("Buzhen.阵型不能为空"));
    return;
  }
  // Once the fight is over this window closes by itself.
  auto close = [self = Ptr<Buzhen>(this)] {
    // If the window is still visible after this half second, it goes back here. If the fight has
    // covered it, the flag stays set and Enabled closes it on return.
    constexpr float kTillFightCovers = 0.5f;
    GameUtil::RunDelay(kTillFightCovers, [self] {
      if (self && self->IsActive() && self->战斗过后关闭布阵界面) self->GoBack();
    });
  };
  SaveAndFight([self = Ptr<Buzhen>(this), fight = fightAction, close] {
    if (self) self->战斗过后关闭布阵界面 = true;
    fight(close);
  });
}

// --- to other screens ---

void Buzhen::Btn_魔法学院() {
  // Like the other buttons below, this first calls off a pending leave or fight, or a late answer
  // would close the window or start the fight under the new screen.
  StayOpen();
  OpenScreen("RoleSkill", true);
}
void Buzhen::Btn_体力购买() {
  StayOpen();
  ShopUI::ShowAsync(ShopUI::ShopType::购买体力);
}
void Buzhen::Btn_帮助() {
  StayOpen();
  String help = Concat(Lng::GetText("UI.职业特性tips"), "\n", Lng::GetText("UI.种族相克tips"));
  MessageBox::Show(Lng::GetText("UI.帮助"), help, {});
}
void Buzhen::Btn_阵型说明() {
  StayOpen();
  Buzhen_Info::Show();
}

}  // namespace game
