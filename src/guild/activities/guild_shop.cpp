/*
 * Lists the goods of the guild's shop and buys them for contribution points. Replies with the
 * shop's state go to GuildShopUI::Refresh(), which parses the entries, marks those already bought
 * and hands them to the list; a row then picks its icon and text by the kind of good. Buying sends
 * the entry's key and adds plain items to the player at once, taking them back if the server
 * refuses. Renewing the goods costs diamonds and is confirmed first.
 */
#include "guild/activities/guild_shop.h"

#include <map>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/social.h"
#include "guild/guilds.h"
#include "net/ask.h"
#include "res/icons.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(GuildShopListItemData, "GuildShopListItemData")
REGISTER(GuildShopUI, "GuildShopUI")
REGISTER(GuildShopListItemUI, "GuildShopListItemUI")

using Way = UIManager::PopHideViewType;

// --- an entry ---

GuildShopListItemData::GuildShopListItemData(const String& entry, bool bought) : got(bought) {
  // Both separators lead into one flat list: "1001:5,80" gives 1001, 5 and 80, so the price is 80
  // and the key "1001:5".
  for (std::string_view part : SplitFilled(entry.view(), ':')) {
    for (std::string_view piece : SplitFilled(part, ',')) args.emplace_back(piece);
  }
  price = args.empty() ? 0 : Number(args.size() - 1);
  key = args.size() < 2 ? entry : String(Concat(args[0], ":", args[1]));
}

int GuildShopListItemData::Number(size_t place) const {
  return place < args.size() ? ParseInt(args[place].view()).value_or(0) : 0;
}

// --- the screen ---

GuildShopUI* GuildShopUI::Show() {
  return UIManager::AddUI(UI_PATH, Way::上下浮动)->Get<GuildShopUI>();
}

void GuildShopUI::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

void GuildShopUI::ShowHelp() {
  MessageBox::Show(Lng::GetText("Guild.规则说明"), Lng::GetText("Guild.商店帮助"), [] {});
}

void GuildShopUI::Started() {
  if (!MainData::role) return;
  tx剩余帮贡->Owner().SetActive(false);
  tx刷新花费->SetText(Concat(MainData::sd_allseeds()->guild()->shop->FB));
  Ask(this, New<UL_villagecp_guild_actShopGetInfo>(), [this](GameCmdContext& ctx) { Refresh(ctx); });
}

void GuildShopUI::Refresh(GameCmdContext& ctx) {
  // Without the document the goods on screen stay as they are, and before the first one the
  // balance stays hidden.
  if (!ctx.response["myGuildShop"].IsBonDocument()) return;
  shop = BonUtil::ToObj<Ref<TD_GuildShop>>(ctx.response["myGuildShop"], shop);
  tx剩余帮贡->Owner().SetActive(true);
  tx剩余帮贡->SetText(Concat(shop->exp1));
  std::set<String> bought = shop->itemsHad_ex();
  auto goods = List<Ref<GuildShopListItemData>>::NewEmpty();
  for (const String& entry : shop->items_ex()) {
    auto good = New<GuildShopListItemData>(entry, false);
    // The key exists once the entry is parsed, so the mark is set afterwards.
    good->got = bought.contains(good->key);
    goods.Add(good);
  }
  list1->SetDataSource(goods);
}

void GuildShopUI::On兑换(GuildShopListItemUI* row) {
  const GuildShopListItemData& good = *row->Good();
  if (!shop || good.got) return;
  if (shop->exp1 < good.price) return void(InfoBox::Notice(Lng::GetText("Guild.帮贡不足")));
  // Read now, since the row may show another good when the reply comes.
  int stuff = row->isGiftStuff ? row->giftStuffId : 0, count = row->giftStuffNum;
  // Not tied to the screen, so a refused item can be taken back even after the shop was closed.
  Ask(New<UL_villagecp_guild_actShopBuy>(good.key),
      [self = Ptr<GuildShopUI>(this), stuff, count](GameCmdContext& reply) {
        if (reply.code == 0 && self) self->Refresh(reply);
        // Undoes the gain below: 5 items added on sending are taken off again when the code isn't
        // 0.
        if (reply.code != 0 && stuff != 0 && MainData::role) MainData::role->AddStuff(stuff, -count);
      },
      {.on = On::AnyReply});
  if (stuff != 0) MainData::role->GainStuff(stuff, count);  // the reply doesn't name it
}

void GuildShopUI::On刷新() {
  int price = MainData::sd_allseeds()->guild()->shop->FB;
  auto refresh = [self = Ptr<GuildShopUI>(this), price] {
    // The screen may be gone by the time the player agrees. The price is the one the question
    // named.
    if (!self || !MessageBox::Show满足钻石(price)) return;
    Ask(self.Get(), New<UL_villagecp_guild_actShopRefresh>(), [self](GameCmdContext& ctx) {
      self->Refresh(ctx);
      self->list1->SetPage(0, true);
    });
  };
  String text = Replace(Lng::GetText("Guild.询问刷新商店"), "$0", price);
  MessageBox::Show(Lng::GetText("Guild.刷新商店"), text, refresh, [] {});
}

// --- a good ---

void GuildShopListItemUI::Refresh() {
  static const std::map<std::string_view, const char*> kCounts = {
      {"Gold", "Main.金币"}, {"exStone", "Main.扩容石"}, {"reputation", "Main.声望"}, {"YueLi", "Main.魔晶"}};
  // Rows are reused: a Gold entry in a row that last showed an item would otherwise credit that
  // item when bought.
  isGiftStuff = false;
  cs已购买->SetIdx(data->got ? 1 : 0);
  tx价格->SetText(Concat(data->price));
  if (data->args.empty()) return;
  const String& kind = data->args[0];
  const Ref<SD_AllSeeds>& tables = MainData::sd_allseeds();
  if (auto count = kCounts.find(kind.view()); count != kCounts.end()) {
    String text = Concat(Lng::GetText(count->second), "+", data->Number(1));
    txName->SetText(kind == "Gold" ? String(Concat(text, Lng::GetText("Main.万"))) : text);
  } else if (kind == "gem") {
    gemIcon->SetData(tables->gem_map().Get(data->Number(1)));
    txName->SetText(MainData::GetIdentifyName(data->Number(1)));
  } else if (kind == "pet") {
    Ref<SD_Pet> species = tables->pet_map().Get(data->Number(1));
    petIcon->SetData(species, data->Number(2));
    txName->SetText(species ? species->Name() : String(""));
  } else {
    // Here the kind is an item's number, not a name the switcher is given, so the line below is
    // passed over.
    return ShowStuff();
  }
  cs类型->SetName(kind);
}

void GuildShopListItemUI::ShowStuff() {
  cs类型->SetName("item");
  isGiftStuff = true;
  giftStuffId = data->Number(0);
  giftStuffNum = data->Number(1);
  itemIcon->SetPicture(ResLoad::LoadGiftStuffIcon(giftStuffId));
  txName->SetText(Concat(MainData::GetIdentifyName(giftStuffId), "+", giftStuffNum));
}

}  // namespace game
