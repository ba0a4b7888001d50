/*
 * Runs three boxes that sell packs for diamonds. For horns and refining stones, a click checks the
 * diamonds, asks for confirmation, sends the request and redraws the box on the reply. For balls,
 * the whole check and question are handed to Action_GiveMeMoney, and the form notices the new
 * count by comparing it in each frame. In all three the server is told only the number of pieces,
 * which identifies the pack.
 */
#include "shop/quick/buy_boxes.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/social.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "shop/money_gate.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/small_widgets.h"

namespace game {

REGISTER(BuyHornBox, "BuyHornBox")
REGISTER(BuyHornListItem, "BuyHornListItem")
REGISTER(BuyRefineStoneBox, "BuyRefineStoneBox")
REGISTER(BuyRefineItem, "BuyRefineItem")
REGISTER(BuyRefineListItem, "BuyRefineListItem")
REGISTER(BuyMonballForm, "BuyMonballForm")
REGISTER(BuyMonballListItem, "BuyMonballListItem")

using Way = UIManager::PopHideViewType;

static String Question(const char* text, int price, int count) {
  // The text's $0 takes the price and $1 the count: a pack of 5 for 20 puts 20 at $0 and 5 at $1.
  return Replace(Replace(Lng::GetText(text), "$0", price), "$1", count);
}

// --- horns ---

void BuyHornBox::Show(std::function<void()> onClosed) {
  if (Node* panel = UIManager::AddUI("UI/Social/BuyHornBox", Way::Alpha变换))
    panel->Get<BuyHornBox>()->SetData(std::move(onClosed));
}

void BuyHornBox::SetData(std::function<void()> closed) {
  onClosed = std::move(closed);
  // Draws at once, without waiting for Started, which draws again.
  Refresh();
}

void BuyHornBox::Refresh() {
  Ref<SD_CsChat> seed = MainData::sd_allseeds()->cschat();
  // Without a seed the list gets a null source, and the hint below is still drawn.
  商品列表->SetDataSource(seed ? seed->hornPrices : nullptr);
  const Ref<TD_CsChat>& chat = MainData::role->mycschat;
  // A player without a chat record counts as having no horns.
  提示->SetText(Replace(Lng::GetText("ChatChannel.提示"), "$0", chat ? chat->hornCount : 0));
}

void BuyHornBox::购买(const Ref<SD_CsChatHornPrice>& pack) {
  // Too few diamonds end it here, before the question is put.
  if (!MessageBox::Show满足钻石(pack->FBmoney)) return;
  Ptr<BuyHornBox> self = this;
  // Runs only on confirmation. It holds the pack by Ref, so the number sent is the one the
  // question named.
  auto buy = [self, pack] {
    Ask(self.Get(), New<UL_villagecp_chat_buyHorn>(pack->num), [self] { self->Refresh(); });
  };
  MessageBox::Show(Lng::GetText("ChatChannel.购买小喇叭"),
                   Question("ChatChannel.花钻买小喇叭", pack->FBmoney, pack->num), buy, [] {});
}

void BuyHornBox::Close() {
  // Called before the box is removed, unlike in BuyMonballForm::Hide.
  if (onClosed) onClosed();
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

void BuyHornListItem::Refresh() {
  数量->SetText(GameUtil::多语言替换X个(Concat(data->num)));
  价格->SetText(Concat(data->FBmoney));
}

// --- refining stones ---

void BuyRefineStoneBox::Show(std::function<void()> onClosed) {
  if (Node* panel = UIManager::AddUI("UI/PetInfo/BuyRefineStoneBox", Way::Alpha变换))
    panel->Get<BuyRefineStoneBox>()->SetData(std::move(onClosed));
}

void BuyRefineStoneBox::SetData(std::function<void()> closed) {
  onClosed = std::move(closed);
  Refresh();
}

void BuyRefineStoneBox::Refresh() {
  auto packs = List<Ref<BuyRefineItem>>::NewEmpty();
  if (Ref<SD_Artifact> seed = MainData::sd_allseeds()->Artifacts()) {
    // Count() is read before the pack is added, so the packs get 0, 1, 2 and so on in the order of
    // the seed.
    for (const auto& pack : seed->_900FBPrice) packs.Add(New<BuyRefineItem>(packs.Count(), pack));
  }
  商品列表->SetDataSource(packs);
  提示->SetText(Replace(Lng::GetText("Refine.已有精炼石"), "$0", MainData::role->精炼石()));
}

void BuyRefineStoneBox::Close() {
  if (onClosed) onClosed();
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

void BuyRefineListItem::Refresh() {
  // The pack's position in the list chooses its picture, so the order of prices in the seed and of
  // images in the group must match.
  图标->SetImage(data->index);
  数量->SetText(Replace(Lng::GetText("Refine.商品"), "$0", data->artifact900FBPrice->num));
  价格->SetText(Concat(data->artifact900FBPrice->FBPrice));
}

void BuyRefineListItem::Clicked() {
  Ref<SD_Artifact900FBPrice> pack = data->artifact900FBPrice;
  if (!MessageBox::Show满足钻石(pack->FBPrice)) return;
  // Copies the box and the number instead of using the row, whose data can change before the
  // player confirms.
  auto buy = [box = buyRefineStoneBox, num = pack->num] {
    // With On::AnyReply the box is redrawn after a refusal too, so it shows the current count
    // either way.
    Ask(box.Get(), New<UL_villagecp_artifacts2_buyRefineStone>(num), [box] { box->Refresh(); },
        {.on = On::AnyReply});
  };
  MessageBox::Show(Lng::GetText("Refine.购买精炼石"),
                   Question("Refine.是否花钻买石", pack->FBPrice, pack->num), buy, [] {});
}

// --- balls ---

void BuyMonballForm::Show(std::function<void()> callback_Closed) {
  if (Node* panel = UIManager::AddUI("UI/MapUI/BuyMonballForm", Way::上下浮动))
    panel->Get<BuyMonballForm>()->Setting(std::move(callback_Closed));
}

void BuyMonballForm::Setting(std::function<void()> closed) {
  callback_Closed = std::move(closed);
  // The form is made active before its list is filled and its content animated.
  Owner().SetActive(true);
  商品列表->SetDataSource(MainData::sd_allseeds()->MonBall());
  InitUI();
  // A second animation, on the first child only; the panel as a whole already came in with AddUI's
  // own.
  UIManager::PopView(Owner().Child(0), Way::缩放变换小变大);
}

void BuyMonballForm::InitUI() {
  // Remembers the count on display, which Frame compares with the role's.
  monNumBackup = MainData::role->monBallNum;
  num->SetText(GameUtil::多语言替换X个(Concat(monNumBackup)));
}

void BuyMonballForm::Frame() {
  // Redraws only on a difference, so the text isn't rebuilt in each frame. The role is tested
  // first because it can be missing while the form is open.
  if (MainData::role && MainData::role->monBallNum != monNumBackup) InitUI();
}

void BuyMonballForm::Hide() {
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
  // Runs after removal has been asked for, so the callback can open something else in its place.
  if (callback_Closed) callback_Closed();
}

void BuyMonballListItem::Refresh() {
  TxtInfo->SetText(Concat("X", data->num));
  TxtPrice->SetText(Concat(data->FBPrice));
}

void BuyMonballListItem::Clicked() {
  // Nothing to do on the reply: Frame sees the changed count and redraws.
  auto buy = [num = data->num] { Ask(New<UL_villagecp_user_monBall>(num), [] {}); };
  // The price goes in twice, as the amount to check and inside the question, so both must come
  // from the same pack.
  Action_GiveMeMoney::NaQuHua(buy, {}, data->FBPrice, 0, true, Lng::GetText("BuyMonball.购买精灵球"),
                              Question("BuyMonball.购买精灵球询问", data->FBPrice, data->num));
}

}  // namespace game
