/*
 * Shows one artifact with its attributes now and after the next level, the chance and cost of
 * refining it, and what a failure does. Refresh redraws the whole box from the artifact, so it
 * runs after each change and when the box is enabled again. Opening an attribute and taking the
 * artifact apart each ask the player first and then send a request. Their callbacks hold a Ptr to
 * the box and test it, because the answer may come after it has closed.
 */
#include "pets/gear/refine_box.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/rules/pets.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/stuff_type.h"
#include "data/seeds/vip.h"
#include "login/security/security_forms.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(RefineBox, "RefineBox")

void RefineBox::Show(PetInfoPage_Artifact* page, const Ref<TD_Artifact>& shown, Callback closed) {
  Node* panel = UIManager::AddUI("UI/PetInfo/RefineBox", UIManager::PopHideViewType::上下浮动, 0.2f);
  if (panel) panel->Get<RefineBox>()->SetData(page, shown, std::move(closed));
}

void RefineBox::SetData(PetInfoPage_Artifact* page, const Ref<TD_Artifact>& shown, Callback closed) {
  petInfoPage_Artifact = page;
  artifact = shown;
  onClosed = std::move(closed);
  Refresh();
}

void RefineBox::Close() {
  // The loop is stopped first: a reply that comes later finds None in AutoRefine::休整 and starts no
  // further pass.
  autoRefine->state = AutoRefine::State::None;
  // The callback is taken out before it runs, so a second Close cannot run it again.
  if (auto closed = std::exchange(onClosed, {})) closed();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

void RefineBox::Enabled() {
  // Without an artifact SetData has not run yet, and Refresh would have nothing to read.
  if (artifact) Refresh();  // back from the shop
}

// --- what it shows ---

struct RefineBox::Row {
  Ptr<Text> name, now, next;
  Ptr<Node> nextPanel, nowPanel;
  Ptr<Button> unlock;
};

static String InColour(const SD_ArtifactLevel& row, int socket) {
  return Concat("<color=#", row.TextColor(), ">+", row.GetHoleValue(socket), "</color>");
}

void RefineBox::ShowRow(const Row& row, int socket) {
  const auto& rows = MainData::sd_allseeds()->artifactLevel_map();
  int level = artifact->artifactsLevel;
  // There is no next row at the highest level, which hides the preview below.
  Ref<SD_ArtifactLevel> now = rows.Get(level),
                        next = level < PetRules::kHighestArtifact ? rows.Get(level + 1) : nullptr;
  // A socket of 0 is an attribute not opened yet: it shows the unlock button in place of its
  // value.
  bool isOpen = socket != 0;
  ShowPart(row.unlock, !isOpen);
  ShowPart(row.nowPanel, isOpen);
  ShowPart(row.now, isOpen);
  ShowPart(row.nextPanel, isOpen && next);
  Write(row.name, isOpen ? MainData::GetIdentifyName(socket) : Lng::GetText("UI.未激活"));
  if (isOpen && now) Write(row.now, InColour(*now, socket));
  if (isOpen && next) Write(row.next, InColour(*next, socket));
}

static String Cost(int needed, int64_t held) {
  // Having exactly enough counts as enough: 20 needed and 20 held gives the first colour, 19 held
  // the second.
  const char* colour = held >= needed ? "046E0AFF" : "FF3300FF";
  return Concat("<color=#", colour, ">", needed, "/", GameUtil::BigNumberToString(held), "</color>");
}

void RefineBox::ShowCosts() {
  const GD_Role& player = *MainData::role;
  // The row of the present level holds the chance and the price of the step to the next one. At
  // the highest level there is no such step, so the costs are blanked and both refine buttons are
  // switched off.
  Ref<SD_ArtifactLevel> row = artifact->Seed();
  bool canRise = artifact->artifactsLevel < PetRules::kHighestArtifact;
  ShowPart(精炼成功率, canRise);
  ShowPart(花费, canRise);
  ShowPart(自动, canRise);
  Write(精炼成功率, Replace(Lng::GetText("Refine.精炼成功率M"), "$0", row->chances));
  Write(需要精炼石数量, canRise ? Cost(row->精炼石(), player.精炼石()) : String(""));
  Write(需要魔晶数量, canRise ? Cost(row->YueLi, player.YueLi) : String(""));
  Write(需要金币数量, canRise ? Cost(row->gold, player.money) : String(""));
  Ref<SD_VipPrivilege> vip = player.GetVipPrivilege();
  ShowPart(购买精炼石, vip && vip->buyRefineStone);
  ShowPart(高级精炼, vip && vip->artifactsProtect);
  精炼->interactable = 高级精炼->interactable = canRise;
}

static String Warning(const SD_ArtifactLevel& row, int level) {
  if (level >= PetRules::kHighestArtifact) return Lng::GetText("Refine.神器已顶级");
  // Here punish is the level that a failure leaves. At level 5, a punish of 5 gives no warning, 3
  // warns of a drop, and -1 warns that the artifact will vanish.
  if (row.punish == level) return "";
  return Concat(Lng::GetText("Refine.精炼失败神器"),
                row.punish < 0 ? Lng::GetText("Refine.将消失") : Lng::GetText("Refine.将降级"));
}

void RefineBox::Refresh() {
  int level = artifact->artifactsLevel;
  artifactInfoUI->SetData(artifact->myArtifactsId, -1);
  自动精炼等级->SetMax(PetRules::kHighestArtifact);
  // The loop's target has to lie above the present level: at level 4 the lowest choice is 5. At
  // the highest level the minimum stays as it was, since one more would pass the maximum.
  if (level < PetRules::kHighestArtifact) 自动精炼等级->min = level + 1;
  ShowCosts();
  ShowRow({属性名0, 属性0, 新属性0, 新属性板0, nullptr, nullptr}, artifact->AId);
  ShowRow({属性名1, 属性1, 新属性1, 新属性板1, 旧属性板1, 激活1}, artifact->BId);
  ShowRow({属性名2, 属性2, 新属性2, 新属性板2, 旧属性板2, 激活2}, artifact->CId);
  精炼说明->SetText(Warning(*artifact->Seed(), level));
}

// --- attributes, taking apart, stones ---

void RefineBox::Button_激活_Clicked() {
  int price = MainData::sd_allseeds()->Artifacts()->unlockFBPrice;
  // Id and price are copied, so the request does not need the box to be still open when the player
  // agrees.
  auto unlock = [self = Ptr<RefineBox>(this), id = artifact->myArtifactsId, price] {
    if (!MessageBox::Show满足钻石(price)) return;
    // The price is taken off before the reply. With 80 held and a price of 50, 30 remain at once;
    // a code above 0 brings back 80, unless the response carries its own FBMoney, to which a
    // refund must not be added.
    MainData::role->FBMoney -= price;
    auto done = [self, price](GameCmdContext& ctx) {
      bool hasBalance = ctx.response && ctx.response["user"].AsBonDocument().Contains("FBMoney");
      if (ctx.code > 0 && !hasBalance) MainData::role->FBMoney += price;
      if (ctx.code == 0 && self) self->Refresh();
    };
    Ask(New<UL_villagecp_artifacts2_unlock>(id), done, {.on = On::AnyReply});
  };
  MessageBox::Show(Lng::GetText("UI.激活"), Replace(Lng::GetText("Refine.花钻激活属性"), "$0", price), unlock,
                   {});
}

void RefineBox::Button_分解_Clicked() {
  if (!InputSecurityCodeForm::TryCheck()) return;
  const GD_Role& player = *MainData::role;
  // A full bag stops this only while the player holds no 精炼石 at all.
  if (player.精炼石() == 0 && player.isStuffFull()) {
    InfoBox::Notice(Lng::GetText("Bag.背包已满"));
    return;
  }
  int stones = artifact->Seed()->resolve;
  String text = Concat(Lng::GetText("Refine.分解神器"), artifact->Name(), "+", artifact->artifactsLevel);
  if (stones > 0)
    text = Concat(text, Lng::GetText("Refine.分解获得"), MainData::GetIdentifyName(Stuff_精炼石),
                  GameUtil::多语言替换X个(Concat(stones)));
  // The artifact and the page are held apart from the box, so the page still drops the artifact if
  // the box has closed before the reply.
  auto resolve = [self = Ptr<RefineBox>(this), artifact = artifact, page = petInfoPage_Artifact] {
    auto done = [self, artifact, page] {
      // Removed before Close, so onClosed runs when the page has already let the artifact go.
      if (page) page->RemoveArtifact(artifact);
      if (self) self->Close();
    };
    Ask(New<UL_villagecp_artifacts2_resolve>(artifact->myArtifactsId), done);
  };
  MessageBox::Show(Lng::GetText("Refine.分解title"), text, resolve, {});
}

void RefineBox::Button_购买精炼石_Clicked() {
  constexpr int kStones = 3;
  OpenScreen("ShopUI", kStones);
}

}  // namespace game
