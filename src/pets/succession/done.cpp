// What a succession has changed, as the reply tells it.
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/skills.h"
#include "pets/succession/succession.h"

namespace game {

// A key the reply lacks leaves the value as it was, instead of setting it to zero.
static void Take(const BonDocument& reply, const char* key, int& value) {
  if (reply.Contains(key)) value = reply.GetInt(key);
}

static void TakeContract(const BonDocument& reply, const TD_Pet& heir) {
  GD_Role& player = *MainData::role;
  // A reference into the map, so assigning a new contract below also stores it there. A new one
  // begins at the first step unless the reply names another.
  Ref<TD_Contract>& contract = player.myContract.Ensure()[heir.mypId];
  if (!contract) {
    contract = New<TD_Contract>();
    contract->mypId = heir.mypId;
    contract->uId = player.uId;
    const List<Ref<SD_Contract>>& steps = MainData::sd_allseeds()->Contract();
    if (steps.Count() > 0) contract->contractId = steps[0]->contractId;
  }
  Take(reply, "ContractId_B", contract->contractId);
}

void SuccessionUI::Done(const BonDocument& reply) {
  SetPetA(nullptr);
  GD_Role& player = *MainData::role;
  Ref<TD_Pet> from = player.mypets.Get(reply.GetInt("mypId_A")),
              heir = player.mypets.Get(reply.GetInt("mypId_B"));
  if (!heir) return;
  if (from) {
    // The pets are found by mypId but linked by pId.
    from->Succession = heir->pId;
    heir->Inherit = from->pId;
  } else {
    heir->Inherit = 1;  // from one that is gone
  }
  Take(reply, "pLevel_B", heir->pLevel);
  Take(reply, "pLevelExp_B", heir->pLevelExp);
  // The result replaces the local `heir`, so the lines below write to the object that ToObj
  // returns.
  if (reply.Contains("petGift_B")) heir = BonUtil::ToObj(reply["petGift_B"], heir);
  Take(reply, "WuLi_B", heir->WuLi);
  Take(reply, "JueJi_B", heir->JueJi);
  Take(reply, "FaShu_B", heir->FaShu);
  TakeContract(reply, *heir);
  // The reply tells the amounts spent, not the new balances, unlike the levels above: with 500
  // money and an Amt of 120, 380 remain.
  player.money -= reply.GetInt("Amt");
  player.YueLi -= reply.GetInt("YueLi");
  player.TaskManager()->Progress_Crystal();
  player.FBMoney -= reply.GetInt("FBAmt");
}

}  // namespace game
