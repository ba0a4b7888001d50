/*
 * Shows a pet's three trained attributes with the prices and the waiting offer, and turns the
 * buttons into rolls, saves and abandons. The offers live in the parent's trainInfos, shared by
 * whatever pet is shown: the first SetPet asks the server for them, and later ones find them
 * there. Whether an offer waits for the pet decides which buttons can be seen. The requests
 * themselves are in rolls.cpp, which calls Refresh when an answer has changed something.
 */
#include "pets/training/train_page.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/vip.h"
#include "engine/widgets/toggle.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "pets/training/auto_train.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetInfoPage_Train, "PetInfoPage_Train")

static int TablePrice(int row) {
  const List<Ref<SD_Train>>& rows = MainData::sd_allseeds()->Train();
  // Rows count from 0 and modes from 1, so mode 2 has its price in row 1. A row past the end shows
  // 0.
  return row < rows.Count() ? rows[row]->FBPrice : 0;
}

// --- what is shown ---

void PetInfoPage_Train::SetPet(const Ref<TD_Pet>& shown) {
  pet = shown;
  Refresh基本信息();
  if (parent->trainInfos) return Refresh培养信息();
  // The exchange returns the old value, so a second pet shown before the answer sends no second
  // request.
  if (std::exchange(isAsking, true)) return;
  // Any reply has to come through, even a refusal: isAsking would otherwise stay set and the
  // offers could never be asked for again.
  Ask(this, New<UL_villagecp_pettrain2_getInfo>(),
      [this](GameCmdContext& ctx) {
        isAsking = false;
        if (ctx.code == 0) TakeOffers(ctx.response["mypetsTrain"].AsBonArray());
      },
      {.on = On::AnyReply});
}

void PetInfoPage_Train::TakeOffers(const BonArray& offers) {
  // Made even when the list is empty. From then on the page knows that nothing waits, which isn't
  // the same as not having asked.
  auto& infos = parent->trainInfos.emplace();
  for (const BonValue& offer : offers) {
    int id = offer["mypId"].AsInt();
    // An offer for a pet that the role doesn't have is dropped.
    if (!MainData::role->mypets.Has(id)) continue;
    infos[id] = {offer["WuLi2"].AsInt(), offer["JueJi2"].AsInt(), offer["FaShu2"].AsInt()};
  }
  Refresh培养信息();
}

// Points into the map, so it holds only until the pet's entry is erased or the map replaced. Null
// means either that nothing waits or that the server hasn't told yet.
const TD_TrainInfo* PetInfoPage_Train::TrainInfo() const {
  if (!parent->trainInfos) return nullptr;
  auto found = parent->trainInfos->find(pet->mypId);
  return found == parent->trainInfos->end() ? nullptr : &found->second;
}

void PetInfoPage_Train::Set是教学(bool isGuided) {
  ShowPart(至尊花费, !isGuided);
  ShowPart(教学提示, isGuided);
}

void PetInfoPage_Train::Refresh() {
  Refresh基本信息();
  Refresh培养信息();
}

void PetInfoPage_Train::Refresh基本信息() {
  ShowValues();
  int most = pet->TrainMax();
  auto show = [most](const Ptr<Image>& bar, const Ptr<Text>& text, int value) {
    // A value of 30 with a limit of 120 fills a quarter of the bar and reads 30/120. The lower
    // bound of 1 keeps a limit of 0 from dividing by zero.
    bar->fillAmount = float(value) / float(std::max(1, most));
    text->SetText(Concat(value, "/", most));
  };
  show(经验条_武力, 武力, pet->WuLi);
  show(经验条_绝技, 绝技, pet->JueJi);
  show(经验条_法术, 法术, pet->FaShu);
  // The gold price depends on the pet; the other four come from the table and are the same for
  // each pet.
  金币培养数->SetText(Concat(pet->TrainGold()));
  加强培养数->SetText(Concat(TablePrice(1)));
  白金培养数->SetText(Concat(TablePrice(2)));
  钻石培养数->SetText(Concat(TablePrice(3)));
  至尊培养数->SetText(Concat(TablePrice(4)));
}

// Green for a gain, red for a loss. Only the plus has to be added, as a negative number brings its
// own sign: 5 gives +5, -3 gives -3, and 0 stays 0.
static void ShowGain(const Ptr<Text>& text, int gain) {
  text->colour = gain > 0 ? Colour{0, 1, 0} : gain < 0 ? Colour{1, 0, 0} : Colour{};
  text->SetText(Concat(gain > 0 ? "+" : "", gain));
}

void PetInfoPage_Train::Refresh培养信息() {
  const TD_TrainInfo* offer = TrainInfo();
  // While the automatic panel is on, both pairs of buttons are hidden. Otherwise a waiting offer
  // shows save and abandon, and none shows the two ways to train.
  bool isManual = !page自动培养->IsActiveSelf();
  for (const Ptr<Node>& button : {培养, 自动培养}) button->SetActive(!offer && isManual);
  for (const Ptr<Node>& button : {保存, 放弃}) button->SetActive(offer && isManual);
  if (!offer) {
    for (const Ptr<Text>& text : {武力增加, 绝技增加, 法术增加}) text->SetText("");
    return;
  }
  ShowGain(武力增加, offer->新武力 - pet->WuLi);
  ShowGain(绝技增加, offer->新绝技 - pet->JueJi);
  ShowGain(法术增加, offer->新法术 - pet->FaShu);
}

// --- modes ---

bool PetInfoPage_Train::Allows(int mode) const {
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  // Modes 1 and 2 are open to everyone. 3, 4 and 5 need train1, train2 and train3, and stay closed
  // when there is no VIP row.
  return mode < 3 || (vip && (mode == 3 ? vip->train1 : mode == 4 ? vip->train2 : vip->train3));
}

void PetInfoPage_Train::Set培养类型(int num) {
  if (Allows(num))
    培养类型 = num;
  else
    InfoBox::Notice(Lng::GetText("Main.VIP等级不够"));
  // Runs after a refusal too, to put the mark back on the mode still in force. With mode 2 kept,
  // that is toggle 1.
  toggles_培养类型[培养类型 - 1]->SetOn(true);
}

// --- buttons ---

void PetInfoPage_Train::Button_培养_Clicked() {
  一次培养(true, {});
}

void PetInfoPage_Train::Button_保存_Clicked() {
  const TD_TrainInfo* offer = TrainInfo();
  if (!offer) return;
  // Saved at once when no attribute would fall; a single loss is enough to ask first.
  if (offer->新武力 >= pet->WuLi && offer->新绝技 >= pet->JueJi && offer->新法术 >= pet->FaShu)
    return 保存培养(true, {});
  MessageBox::Show(
      Lng::GetText("Train.确认保存"), Lng::GetText("Train.新属性低于原属性"),
      [self = Ptr<PetInfoPage_Train>(this)] {
        // The box may stay open for a while, so the page and its offer are looked up again on the
        // answer.
        if (self && self->HasTrainInfo()) self->保存培养(true, {});
      },
      [] {});
}

void PetInfoPage_Train::Button_自动培养_Clicked() {
  if (全部满级()) return;
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  if (vip && vip->允许自动培养())
    AutoTrainSettingBox::Show(this);
  else if (vip)
    InfoBox::Notice(vip->允许自动培养_未开启到提示());
}

void PetInfoPage_Train::Btn_帮助() {
  String text = Lng::GetText("UI.培养帮助");
  // $0 to $3 become the prices of modes 2 to 5.
  for (int i = 0; i < 4; ++i) text = Replace(text, Concat("$", i), TablePrice(i + 1));
  const auto& rows = MainData::sd_allseeds()->VipPrivilege_map();
  int place = 4;
  for (bool SD_VipPrivilege::* right : {&SD_VipPrivilege::autoTrain, &SD_VipPrivilege::train1,
                                        &SD_VipPrivilege::train2, &SD_VipPrivilege::train3}) {
    // $4 to $7 become the lowest VIP level that grants each right, in the order of the list above.
    // Levels without a row are passed over.
    for (int level = 0; level < rows.Count(); ++level) {
      Ref<SD_VipPrivilege> row = rows.Get(level);
      if (!row || !((*row).*right)) continue;
      text = Replace(text, Concat("$", place), level);
      break;
    }
    ++place;
  }
  MessageBox::Show(Lng::GetText("UI.帮助"), text, MessageBox::Callback());
}

}  // namespace game
