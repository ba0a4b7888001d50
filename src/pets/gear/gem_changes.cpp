// What the player does with gems: each change is asked of the server, and repeated here once it has agreed.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "login/security/security_forms.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "pets/gear/gem_page.h"
#include "pets/gear/gem_rows.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

// A player without a crystal record has none; AddCrystals makes the record when it is first
// needed.
static int Crystals() {
  const Ref<TD_GemFind>& find = MainData::role->myGemFind;
  return find ? find->exp : 0;
}
static void AddCrystals(int count) {
  Ref<TD_GemFind>& find = MainData::role->myGemFind;
  if (!find) find = New<TD_GemFind>();
  find->exp += count;
}

void PetInfoPage_Gem::Send(const Ref<Base_Upload>& request, std::function<void(GameCmdContext&)> change,
                           Callback onFinished) {
  // The change is applied even if the page has closed while the request was under way, since it
  // concerns the player's data. Only the refresh needs the page. The callback comes last and so
  // sees the new state.
  auto done = [self = Ptr<PetInfoPage_Gem>(this), change, onFinished](GameCmdContext& ctx) {
    change(ctx);
    if (self) self->Refresh();
    if (onFinished) onFinished();
  };
  Ask(request, done);
}

int PetInfoPage_Gem::FreeSlot() const {
  List<Ref<TD_Gem>> worn = pet->宝石With位置();
  for (int i = 0; i < worn.Count(); ++i) {
    // Slot i opens at pet level 10 * (i + 1): a pet of level 25 has slots 0 and 1, and slot 2
    // waits for level 30. The lowest empty one is taken.
    if (!worn[i] && pet->pLevel >= 10 * (i + 1)) return i;
  }
  return -1;
}

bool PetInfoPage_Gem::装配宝石(const Ref<TD_Gem>& gem, int index, Callback onFinished) {
  if (index < 0) index = FreeSlot();
  // The text is chosen before the test and shown only if one of the two conditions fails. A
  // missing slot takes precedence over a duplicate.
  const char* problem = index < 0 ? "Gem.怪兽没有空位" : "Gem.不能有相同宝石";
  if (index < 0 || pet->已有此类宝石(gem, nullptr)) {
    InfoBox::Notice(Lng::GetText(problem));
    return false;
  }
  // The pet's id is copied now, because the page may show another pet, or be gone, when the answer
  // arrives.
  auto change = [gem, index, mypId = pet->mypId](GameCmdContext&) {
    gem->index = index;
    gem->mypId = mypId;
  };
  Send(New<UL_villagecp_gem_rig>(gem->myGemId, index, pet->mypId), change, std::move(onFinished));
  return true;
}

void PetInfoPage_Gem::卸下宝石(const Ref<TD_Gem>& gem, Callback onFinished) {
  Send(
      New<UL_villagecp_gem_take>(gem->myGemId), [gem](GameCmdContext&) { gem->mypId = 0; },
      std::move(onFinished));
}

void PetInfoPage_Gem::怪兽宝石互换(const Ref<TD_Gem>& gemA, const Ref<TD_Gem>& gemB) {
  Send(New<UL_villagecp_gem_exchangeOnSamePet>(gemA->myGemId, gemB->myGemId),
       [gemA, gemB, a = gemA->index, b = gemB->index](GameCmdContext&) {
         gemA->index = b;
         gemB->index = a;
       },
       {});
}

bool PetInfoPage_Gem::背包宝石和怪兽宝石互换(const Ref<TD_Gem>& gem, const Ref<TD_Gem>& petGem) {
  // The gem about to leave is passed along as the exception, so a gem may replace one of its own
  // kind.
  if (pet->已有此类宝石(gem, petGem)) {
    InfoBox::Notice(Lng::GetText("Gem.不能有相同宝石"));
    return false;
  }
  // The free gem inherits slot and pet from the worn one, whose values are copied before its mypId
  // is cleared.
  auto change = [gem, petGem, index = petGem->index, mypId = petGem->mypId](GameCmdContext&) {
    gem->index = index;
    gem->mypId = mypId;
    petGem->mypId = 0;
  };
  Send(New<UL_villagecp_gem_exchange>(gem->myGemId, petGem->myGemId), change, {});
  return true;
}

bool PetInfoPage_Gem::宝石升级(const Ref<TD_Gem>& gem, Callback onFinished) {
  int needed = gem->升级经验值();
  if (gem->已满级() || Crystals() < needed) {
    InfoBox::Notice(gem->已满级() ? Lng::GetText("Gem.级别已经最高")
                                  : Replace(Lng::GetText("Gem.需要M宝石结晶"), "$0", needed));
    return false;
  }
  auto change = [gem](GameCmdContext& ctx) {
    // Level and remaining experience are taken from the answer, not worked out here. The crystal
    // change is added with its sign, so the stock falls only by a negative number.
    BonValue raised = ctx.response["myGems"];
    gem->gLevel = raised["gLevel"].AsInt();
    gem->exp = raised["exp"].AsInt();
    AddCrystals(ctx.response["myGemFind"]["changeExp"].AsInt());
  };
  // The caller's callback is optional, but the task progress has to be counted either way, so the
  // two are wrapped together.
  auto finish = [onFinished] {
    if (onFinished) onFinished();
    MainData::role->TaskManager()->Progress_NewGem();
  };
  Send(New<UL_villagecp_gem_upLvGem>(gem->myGemId), change, finish);
  return true;
}

bool PetInfoPage_Gem::宝石溶解(const Ref<TD_Gem>& gem, Callback onFinished) {
  if (!InputSecurityCodeForm::TryCheck()) return false;
  auto send = [self = Ptr<PetInfoPage_Gem>(this), gem, onFinished] {
    if (self) self->Dissolve(gem, onFinished);
  };
  MessageBox::Show(Lng::GetText("Gem.溶解宝石title"),
                   Replace(Lng::GetText("Gem.是否溶解宝石"), "$0", gem->溶解经验值()), send, {});
  // True means only that the question has been put to the player; the gem is still there.
  // onFinished runs after the server has agreed.
  return true;
}

void PetInfoPage_Gem::Dissolve(const Ref<TD_Gem>& gem, Callback onFinished) {
  auto change = [self = Ptr<PetInfoPage_Gem>(this), gem](GameCmdContext&) {
    int crystals = gem->溶解经验值();
    // The row is looked up while the lists still hold the gem, because Send refreshes the page
    // right after this change. Without the page or the row the effect is skipped, but the crystals
    // are still credited.
    ListViewItem* row = self ? self->RowOf(gem) : nullptr;
    if (row) self->Add特效_飞向宝石结晶(crystals, row->Owner());
    AddCrystals(crystals);
    MainData::role->myGems.Remove(gem->myGemId);
  };
  Send(New<UL_villagecp_gem_solution>(gem->myGemId), change, std::move(onFinished));
}

// Searches the pet's slots first, then the free gems, since either may be dissolved. The data
// entry is found by its gem and then used to ask the list for its row. Null when neither holds the
// gem.
ListViewItem* PetInfoPage_Gem::RowOf(const Ref<TD_Gem>& gem) {
  const DataSource& slots = 怪兽宝石列表->GetDataSource();
  for (int i = 0; i < slots.Count(); ++i) {
    auto* slot = As<PetGemItem>(slots[i]);
    if (slot && slot->gem == gem) return 怪兽宝石列表->GetItemByData(slot);
  }
  const DataSource& free = 宝石列表->GetDataSource();
  for (int i = 0; i < free.Count(); ++i) {
    auto* item = As<GemItem>(free[i]);
    if (item && item->gem == gem) return 宝石列表->GetItemByData(item);
  }
  return nullptr;
}

}  // namespace game
