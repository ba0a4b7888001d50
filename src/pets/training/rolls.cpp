// Rolling, saving and abandoning on the training page.
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/rules/pets.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "pets/training/train_page.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

enum Mode { 金币 = 1, 加强, 白金, 钻石, 至尊 };
constexpr int kEnhancedTraining = 192;  // to the tasks

// The price comes from the rules' table by mode, and a mode outside 0 to 5 costs nothing.
static int Diamonds(int mode) {
  return mode < 0 || mode > 至尊 ? 0 : PetRules::kTrainingDiamonds[mode];
}

// Keeps the pet that was shown when the request went out, so that an answer that comes after the
// player has turned to another pet still changes the right one. If the page is gone by then,
// onRefused runs instead.
template <class Answered>
void PetInfoPage_Train::Request(Ref<Base_Upload> request, bool 模态指令, Callback onRefused,
                                Answered answered) {
  Ask(request,
      [self = Ptr<PetInfoPage_Train>(this), onRefused, answered, trained = pet](GameCmdContext& ctx) {
        if (self)
          answered(*self, *trained, ctx);
        else if (onRefused)
          onRefused();
      },
      {.modal = 模态指令, .otherwise = onRefused});
}

void PetInfoPage_Train::Forget(int mypId) {
  if (parent->trainInfos) parent->trainInfos->erase(mypId);
  Refresh();
}

// One attribute below the limit is enough for false. The notice appears only when all three have
// reached it, so callers just return.
bool PetInfoPage_Train::全部满级() {
  int most = pet->TrainMax();
  if (pet->WuLi < most || pet->JueJi < most || pet->FaShu < most) return false;
  InfoBox::Notice(Lng::GetText("UI.属性已达当前上限"));
  return true;
}

// Only checks, and takes nothing: the price comes off in 保存培养.
bool PetInfoPage_Train::CanPayRoll() const {
  return 培养类型 == 金币 ? MessageBox::Show满足金币(pet->TrainGold())
                          : MessageBox::Show满足钻石(Diamonds(培养类型));
}

bool PetInfoPage_Train::一次培养(bool 模态指令, Callback onFinished, Callback onRefused) {
  if (全部满级() || !CanPayRoll()) return false;
  // Copied, because the player may choose another mode before the answer comes.
  int mode = 培养类型;
  Request(New<UL_villagecp_pettrain2_train>(pet->mypId, mode), 模态指令, onRefused,
          [=](PetInfoPage_Train& page, TD_Pet& trained, GameCmdContext& ctx) {
            auto& infos = page.parent->trainInfos;
            if (!infos) infos.emplace();
            (*infos)[trained.mypId] = {ctx.response["WuLi2"].AsInt(), ctx.response["JueJi2"].AsInt(),
                                       ctx.response["FaShu2"].AsInt()};
            page.Refresh();
            if (onFinished) onFinished();
            if (mode == 加强) MainData::role->TaskManager()->Progress_Train(kEnhancedTraining, 1);
            MainData::role->UpdateDailyTaget("train", 1);
            // A modal roll in mode 5 is saved without asking the player. This comes after the
            // offer is stored, since saving reads it from there.
            if (mode == 至尊 && 模态指令) page.保存培养(true, {});
          });
  return true;
}

void PetInfoPage_Train::保存培养(bool 模态指令, Callback onFinished, Callback onRefused) {
  GD_Role& player = *MainData::role;
  if (培养类型 == 金币) player.money -= pet->TrainGold();
  player.FBMoney -= Diamonds(培养类型);
  Request(New<UL_villagecp_pettrain2_save>(pet->mypId, 培养类型), 模态指令, onRefused,
          [=](PetInfoPage_Train& page, TD_Pet& trained, GameCmdContext&) {
            const auto& infos = page.parent->trainInfos;
            // Without a stored offer the pet keeps its values.
            if (infos && infos->count(trained.mypId)) {
              const TD_TrainInfo& offer = infos->at(trained.mypId);
              trained.WuLi = offer.新武力;
              trained.JueJi = offer.新绝技;
              trained.FaShu = offer.新法术;
            }
            // Must come after the values are copied: it erases the entry that the offer refers to.
            page.Forget(trained.mypId);
            InfoBox::Notice(Lng::GetText("Train.保存成功"));
            if (onFinished) onFinished();
          });
}

// The pet's values stay as they are; only the waiting offer goes.
void PetInfoPage_Train::放弃培养(bool 模态指令, Callback onFinished, Callback onRefused) {
  Request(New<UL_villagecp_pettrain2_abandon>(pet->mypId), 模态指令, onRefused,
          [=](PetInfoPage_Train& page, TD_Pet& trained, GameCmdContext&) {
            page.Forget(trained.mypId);
            if (onFinished) onFinished();
          });
}

}  // namespace game
