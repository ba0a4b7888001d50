/*
 * Draws meditation beads through server requests and plays the outcome on the bead machine. A
 * button or the lever sends the request; the reply handler reads the beads from the player's
 * record, loads them into the machine and pulls its lever, and the machine's onComplete pops up
 * the result panel. From there beads can be turned, which keeps the good ideas in their slots, or
 * the draw confirmed, which empties the machine.
 */
#include "training/meditation/hall.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "pets/screen/pet_screen.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(Meditation, "Meditation")
SCREEN(Meditation, [](const Argument& pet) { Meditation::ShowAsync(As<TD_Pet>(pet.AsObject())); })
NEWS(Meditation, [] {
  const Ref<TD_Meditation>& record = MainData::role->myMeditation;
  return record && (record->usedCount() < record->meditationCountMax() || !record->IsNoIdea());
})

static TD_Meditation& Record() {
  // Needs an existing record; ShowAsync refuses to open the window without one.
  return *MainData::role->myMeditation;
}

void Meditation::ShowAsync(const Ref<TD_Pet>& pet) {
  if (!MainData::role->myMeditation) {
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
    return;
  }
  FullWindowManager::Instence()->CreateAsync("UI/Meditation/Meditation",
                                             [pet](Node* window) { window->Get<Meditation>()->pet = pet; });
}

// Empties the machine, then replays beads already in the record, so an unconfirmed draw shows up
// again when the window opens.
void Meditation::Started() {
  meditationAnim->ResetMachine(true);
  刷新转念珠动画();
}

void Meditation::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

// Without a pet the screen shows the player's first one.
void Meditation::Btn_怪兽空间() {
  FullWindowManager::Instence()->RemoveAll(TypeOf<PetInfo>());
  PetInfo::ShowAsync(pet, nullptr, PetInfo::PageType::契约);
}

// --- what is shown ---

void Meditation::ShowResult() {
  if (!结果面板->IsActiveSelf()) UIManager::PopView(结果面板.Get(), UIManager::PopHideViewType::上下浮动);
}
void Meditation::HideResult() {
  UIManager::HideView(结果面板.Get(), UIManager::PopHideViewType::上下浮动);
}

void Meditation::刷新转念珠动画() {
  List<int> beads = Record().Get冥想转念珠();
  // Fewer beads than slots count as no draw: with six slots, five beads leave the start button
  // showing and the machine at rest.
  bool hasBeads = beads.Count() >= meditationAnim->ballPosList.Count();
  button_冥想->SetActive(!hasBeads);
  if (!hasBeads) return;
  // Callback and beads must be set before the pull, since ShowBall decides what the next pull
  // brings.
  meditationAnim->onComplete = Handler<>(this, &Meditation::ShowResult);
  meditationAnim->ShowBall(beads);
  meditationAnim->Btn_拉杆();
}

void Meditation::Refresh() {
  constexpr const char* kLevels[] = {"Meditation.散位", "Meditation.散位", "Meditation.初住",
                                     "Meditation.凝神", "Meditation.入定", "Meditation.三昧",
                                     "Meditation.灵觉"};
  const TD_Meditation& record = Record();
  List<int> beads = record.Get冥想转念珠();
  for (int i = 0; i < std::min(beads.Count(), image_转念珠小.Count()); ++i) {
    if (beads[i] >= 0 && beads[i] < sprite_转念珠图标.Count())
      image_转念珠小[i]->SetPicture(sprite_转念珠图标[beads[i]]);
  }
  textEx_灵识->SetText(Concat(MainData::role->soul));
  String info = Replace(Lng::GetText("Meditation.InfoNew"), "$0",
                        std::max(0, record.meditationCountMax() - record.usedCount()));
  textEx_Info->SetText(Replace(info, "$1", record.GetFreeChangeCount()));
  // The number of good ideas is the index: 3 gives kLevels[3], 0 and 1 share a name, and a count
  // above 6 falls back to the first.
  int ideas = record.GetGoodIdearCount();
  textEx_结果名称->SetText(Lng::GetText(ideas < int(std::size(kLevels)) ? kLevels[ideas] : kLevels[0]));
  textEx_结果奖励->SetText(record.GetRewardShowText());
  RefreshTurning(record);
}

void Meditation::RefreshTurning(const TD_Meditation& record) {
  button_转念按钮->interactable = record.GetGoodIdearCount() < record.Get冥想转念珠().Count();
  int price = record.GetChangeDiamond();
  textEx_转念花费->SetText(Concat(price));
  textEx_转念文本1->SetActive(price == 0);
  textEx_转念文本2->SetActive(price > 0);
}

// --- meditating ---

void Meditation::Btn_冥想_Clicked() {
  if (Record().usedCount() >= Record().meditationCountMax()) {
    InfoBox::Notice(Lng::GetText("Meditation.契约次数用完"));
    return;
  }
  Ask(this, New<UL_villagecp_meditation2_meditation>(), [this](GameCmdContext&) {
    刷新转念珠动画();
    Refresh();
  });
}

void Meditation::Btn_转念_Clicked() {
  constexpr float kPause = 0.5f;
  if (!MessageBox::Show满足钻石(Record().GetChangeDiamond())) return;
  // Machine and panel are cleared before the reply comes, so a refusal leaves the window instead
  // of staying on a half-reset screen.
  meditationAnim->ResetMachine(false);
  HideResult();
  // Holds a Ptr and tests it twice, because the window may close before the reply or during the
  // pause. On::AnyReply brings refusals here too, hence the look at ctx.code.
  auto turned = [self = Ptr<Meditation>(this)](GameCmdContext& ctx) {
    if (!self) return;
    if (ctx.code != 0) return FullWindowManager::Instence()->Back();
    GameUtil::RunDelay(kPause, [self] {
      if (!self) return;
      self->刷新转念珠动画();
      self->Refresh();
    });
  };
  Ask(New<UL_villagecp_meditation2_change>(), turned, {.on = On::AnyReply});
}

// Before there are beads the lever brings the first ones.
void Meditation::Btn_拉杆转念() {
  if (结果面板->IsActiveSelf() || !meditationAnim->canClick) return;
  if (!Record().Get冥想转念珠()) return Btn_冥想_Clicked();
  if (!MessageBox::Show满足钻石(Record().GetChangeDiamond())) return;
  auto turned = [this] {
    刷新转念珠动画();
    Refresh();
  };
  Ask(this, New<UL_villagecp_meditation2_change>(), turned, {.on = On::AnyReply});
}

void Meditation::Btn_确定_Clicked() {
  Ask(this, New<UL_villagecp_meditation2_finishMeditation>(),
      [this, beads = Record().Get冥想转念珠()](GameCmdContext&) {
        // The good ideas must take off before the full reset, which clears them from their slots.
        // The beads were fetched when the button was pressed, before the request went out.
        meditationAnim->Add灵识(trs_FlyCenter->WorldPosition(), beads);
        meditationAnim->ResetMachine(true);
        button_冥想->SetActive(true);
        HideResult();
        Refresh();
      });
}

}  // namespace game
