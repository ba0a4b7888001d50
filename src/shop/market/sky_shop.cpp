/*
 * Lists the goods on sale for orange diamonds, sells them and renews the list for diamonds. The
 * shop's state lives in MainData::role->myDragonShop: the server's answers are stored there first,
 * and UpdateDragonShop then rebuilds the offers and the renewal price from it. Loading and
 * renewing replace that state as a whole, whereas a purchase changes two of its fields. A row
 * draws one offer and, after a purchase, has the whole panel updated.
 */
#include "shop/market/sky_shop.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/dragons.h"
#include "engine/input/input.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "res/icons.h"
#include "res/res2.h"
#include "shop/bag/bag.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(SkyShop, "SkyShop")
REGISTER(SkyShopListItem, "SkyShopListItem")
SCREEN(SkyShop, [](const Argument&) { SkyShop::Show(); })

// --- opening ---

void SkyShop::Show() {
  UIManager::AddUI("UI/Sky/SkyShop", UIManager::PopHideViewType::上下浮动);
}

void SkyShop::OnClose() {
  // The tip is an object of its own, so it is hidden before the panel goes.
  if (last) last->Hide();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void SkyShop::Help() {
  MessageBox::Show(Lng::GetText("Sky.2天界商店"), Lng::GetText("Sky.天界商店帮助"), MessageBox::Callback());
}

void SkyShop::Btn_背包() {
  BagUI::Show(true, true);
}

void SkyShop::Btn_ToolTips(Node* widget) {
  // Hiding the previous tip first keeps repeated presses from stacking them.
  if (last) last->Hide();
  Rect shown = widget->WorldRect();
  last = Tooltip::Show(Concat(Lng::GetText("Main.橙钻"), " ", MainData::role->Orange),
                       {shown.Centre().x, shown.y}, Tooltip::PosStyle::Bottom, 1000, 3);
}

// --- goods ---

static Ref<TD_DragonShop> ShopIn(GameCmdContext& reply) {
  return BonUtil::ToObj<Ref<TD_DragonShop>>(reply.response["myDragonShop"]);
}

void SkyShop::Started() {
  Load();
  // A new day loads the shop again while the panel is open.
  newDay.Add({this, &SkyShop::Load});
}

void SkyShop::Load() {
  auto loaded = [this](GameCmdContext& ctx) {
    MainData::role->myDragonShop = ShopIn(ctx);
    // The offers are built before the list view is given them.
    UpdateDragonShop();
    customAreaView->SetDataSource(skyShopItems);
  };
  Ask(this, New<UL_villagecp_dragon_getShopInfo>(), loaded);
}

int SkyShop::needFBMoney() const {
  const SD_DragonOther& rule = *MainData::sd_allseeds()->dragonOther();
  const Ref<TD_DragonShop>& shop = MainData::role->myDragonShop;
  // The price grows with the renewals already made: with a base of 20 and a step of 10, the fourth
  // costs 50 after three. Without shop data the base alone is shown.
  return rule.ShopRefreshFB + rule.ShopRefreshAddFB * (shop ? shop->refreshTimes : 0);
}

void SkyShop::UpdateDragonShop() {
  text_橙钻->SetText(Concat(MainData::role->Orange));
  // The same list is emptied and refilled, not exchanged for a new one, since Load is the one
  // place that passes it to the view.
  skyShopItems.Clear();
  if (const Ref<TD_DragonShop>& shop = MainData::role->myDragonShop) {
    // A missing text becomes an empty one, so that the search in the loop has something to look
    // through.
    if (shop->itemsHad.IsNone()) shop->itemsHad = "";
    for (std::string_view entry : Split(shop->items.view(), '|')) {
      auto offer = New<SkyShopInfoItemData>(entry);
      offer->had = shop->itemsHad.view().find(entry) != std::string_view::npos;
      skyShopItems.Add(offer);
    }
  }
  刷新花费->SetText(Concat(needFBMoney()));
}

void SkyShop::Btn_刷新商品() {
  // A quick second tap would otherwise ask for, and pay for, another renewal.
  if (Input::IsDoubleTap()) return;
  if (!MessageBox::Show满足钻石(needFBMoney())) return;
  Ptr<SkyShop> self = this;
  auto renewed = [self](GameCmdContext& ctx) {
    // The new list is stored even if the panel has been closed; self is tested just for the
    // redraw.
    MainData::role->myDragonShop = ShopIn(ctx);
    if (self) self->UpdateDragonShop();
  };
  Ask(New<UL_villagecp_dragon_refreshShop>(), renewed);
}

String SkyShop::Get购买提示语(const SkyShopInfoItemData& offer) {
  const GD_Role& player = *MainData::role;
  if (player.Orange < offer.price) return Lng::GetText("Sky.橙钻不足");
  // The bag matters for things with a numeric type alone; pets, gems and currencies skip this
  // test. A lack of orange diamonds is reported first.
  if (offer.isProp() && player.IsStuffFullExceptIds({ParseInt(offer.type.view()).value_or(0)}, false))
    return Lng::GetText("Bag.背包已满");
  return nullptr;
}

// --- a row ---

static Ref<Sprite> PictureOf(const SkyShopInfoItemData& offer) {
  constexpr struct {
    std::string_view type;
    const char* picture;
  } kPictures[] = {{"gold", "UI/Common/gold.png"},     {"mana", "UI/Common/stamina.png"},
                   {"food", "UI/Common/food.png"},     {"diamond", "UI/Common/diamond.png"},
                   {"yueli", "UI/Common/crystal.png"}, {"monball", "UI/Common/ball.png"},
                   {"soul", "UI/Shop/soul.png"},       {"reputation", "UI/Gift/reputation.png"}};
  // Pets and gems have pictures by id and the word types come from the table. What is left is
  // taken as the id of a thing, or 0 if it is no number.
  if (offer.isPet()) return ResLoad::LoadPetIcon(ParseInt(offer.pid.view()).value_or(0));
  if (offer.isGem()) return ResLoad::LoadGemIcon(ParseInt(offer.gid.view()).value_or(0));
  for (auto& [type, picture] : kPictures) {
    if (ToLower(offer.type.view()) == type) return Res2::Load<Sprite>(picture);
  }
  return ResLoad::LoadGiftStuffIcon(ParseInt(offer.type.view()).value_or(0));
}

void SkyShopListItem::Refresh() {
  Ref<Sprite> picture = PictureOf(*data);
  // Without a picture the image is switched off, so that a reused row doesn't keep showing an
  // empty frame.
  image_Icon->Owner().SetActive(bool(picture));
  image_Icon->SetPicture(picture);
  text_名称数量->SetText(data->GetText());
  text_花费->SetText(Concat(data->price));
  // An offer already bought stays in the list, but its button is dead.
  btn_兑换->interactable = !data->had;
  text_按钮文字->SetText(Lng::GetText(data->had ? "UI.已兑换" : "UI.兑换"));
}

void SkyShopListItem::Btn_兑换() {
  // Checked on the press and not when the row is drawn, because the orange diamonds and the bag
  // may have changed since.
  if (String refusal = SkyShop::Get购买提示语(*data); !refusal.IsEmpty()) {
    InfoBox::Notice(refusal);
    return;
  }
  // The lambda holds the offer itself, as the update rebuilds the list and the row may then show
  // another one or be gone before the notice is made.
  auto bought = [shop = parent, offer = data](GameCmdContext& ctx) {
    GD_Role& player = *MainData::role;
    // In giftStuff the name of an element is the id of a thing and its value is the amount gained.
    for (const BonElement& stuff : ctx.response["giftStuff"].AsBonDocument())
      player.GainStuff(ParseInt(stuff.name.view()).value_or(0), stuff.value.AsInt());
    if (Ref<TD_DragonShop> changed = ShopIn(ctx); changed && player.myDragonShop) {
      // Just the bought entries and the reset time are taken over; the goods and the number of
      // renewals stay as they were. This must come before the update, which reads itemsHad to mark
      // the row as bought.
      player.myDragonShop->itemsHad = changed->itemsHad;
      player.myDragonShop->resetDateline = changed->resetDateline;
    }
    if (shop) shop->UpdateDragonShop();
    InfoBox::Notice(offer->GetText());
  };
  Ask(New<UL_villagecp_dragon_buyShop>(Concat(data->type, ":", data->num)), bought);
}

}  // namespace game
