/*
 * Runs the smithy's panel, where an artifact is paid for with gold and materials, or with diamonds
 * in place of missing materials. A row passes its seed to ClickedArtifact, which keeps it as
 * curForgeSeed, redraws the details and works out forgeOk and resNumNeed. Both forging buttons
 * check level and gold through CheckArtifactsBag, use those two values, and end in Make. The reply
 * redraws the same seed, with the stock then held. A separate panel at the end presents one
 * artifact.
 */
#include "workshops/forge/forge.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/artifact.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(Forge, "Forge")
REGISTER(ForgeListItem, "ForgeListItem")
REGISTER(Forge_ArtifactAnim, "Forge_ArtifactAnim")
SCREEN(Forge, [](const Argument& opener) { Forge::Show(ReportTo(opener)); })

static const SD_Artifact& Rules() {
  return *MainData::sd_allseeds()->Artifacts();
}

static int SmithyLevel() {
  // Without a smithy the level is 0, too low for a seed that asks for 1 or more.
  Ref<TD_Building> smithy = BuildingManager::GetOwnFirstByBid(Building_铁匠铺);
  return smithy ? smithy->bLevel : 0;
}

static String Coloured(bool isMet, const String& text) {
  return Concat(isMet ? "<color=#245000>" : "<color=#ff1800>", text, "</color>");
}

int Forge::NeedLevel(int idx) {
  return Rules().GetNeedRoleLevel(idx);
}

int Forge::Get无主神器个数() {
  int count = 0;
  for (auto [id, artifact] : MainData::role->myArtifacts) count += artifact->mypId == 0;
  return count;
}

void Forge::Show(std::function<void()> action) {
  Node* panel = UIManager::AddUI("UI/Forge/Forge", UIManager::PopHideViewType::上下浮动);
  if (panel) panel->Get<Forge>()->action = std::move(action);
}

void Forge::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void Forge::Started() {
  constexpr int kRowsInView = 6;
  text_Title->SetText(
      Concat(Lng::GetText("UI.锻造工坊"), " ", GameUtil::多语言替换X级(Concat(SmithyLevel()))));
  for (const Ref<SD_ArtifactForge>& seed : Rules().Forge) {
    Node* row = obj_forgeListItemSeed->Copy(trs_itemParent.Get());
    row->Get<ForgeListItem>()->SetData(seed);
    row->SetActive(true);
    // The first row becomes the choice. curForgeSeed is set before the toggle goes on, so if that
    // calls Clicked, ClickedArtifact meets the same seed and returns at once.
    if (!curForgeSeed) {
      ClickedArtifact(seed);
      row->Get<Toggle>()->SetOn(true);
    }
  }
  scrollRect->vertical = Rules().Forge.Count() > kRowsInView;
}

// --- the list ---

void ForgeListItem::SetData(const Ref<SD_ArtifactForge>& seed) {
  data = seed;
  textEx_名字->SetText(MainData::GetIdentifyName(seed->id));
  imageGroupUI->SetImage(seed->id);
}

void ForgeListItem::Clicked() {
  if (data && Get<Toggle>()->IsOn()) _parent->ClickedArtifact(data);
}

// --- what it takes ---

// "gold|500;811|3;801|2"
static std::vector<std::pair<int, int>> Costs(const SD_ArtifactForge& seed) {
  // Gold is known by its place, not by its word: the sample gives {0, 500}, {811, 3}, {801, 2},
  // since "gold" is no number and falls back to 0. A part without '|' gets the amount 0.
  std::vector<std::pair<int, int>> costs;
  for (std::string_view part : SplitFilled(seed.stuff, ';')) {
    auto fields = Split(part, '|');
    int what = ParseInt(fields[0]).value_or(0);
    costs.emplace_back(what, fields.size() > 1 ? ParseInt(fields[1]).value_or(0) : 0);
  }
  return costs;
}

int Forge::GoldFor(const SD_ArtifactForge& seed) {
  auto costs = Costs(seed);
  return costs.empty() ? 0 : costs[0].second;
}

void Forge::ClickedArtifact(const Ref<SD_ArtifactForge>& seed) {
  // Null redraws the current seed, which is how Enabled and Make bring in changed gold and
  // materials. The same seed again, or null before a choice, does nothing.
  if (seed == curForgeSeed || (!seed && !curForgeSeed)) return;
  if (seed) curForgeSeed = seed;
  const GD_Role& me = *MainData::role;
  textEx_名字->SetText(MainData::GetIdentifyName(curForgeSeed->id));
  imageGroupUI->SetImage(curForgeSeed->id);
  String level = Concat(Lng::GetText("UI.建筑等级_"), curForgeSeed->bLv);
  textEx_锻造等级->SetText(Coloured(SmithyLevel() >= curForgeSeed->bLv, level));
  textEx_消耗金币->SetText(Concat(Coloured(me.money >= NeedGold(), Lng::GetText("UI.金币_")), NeedGold()));
  // Both start afresh, because SetItem can only add to resNumNeed and only clear forgeOk.
  forgeOk = true;
  resNumNeed = 0;
  auto costs = Costs(*curForgeSeed);
  for (size_t slot = 0; slot < size_t(stuffInfoUIs.Count()); ++slot) {
    // costs[0] is the gold, so slot 0 shows costs[1]. With three costs, slots 0 and 1 are used and
    // a third would be hidden.
    bool isUsed = slot + 1 < costs.size();
    stuffInfoUIs[int(slot)]->Owner().Parent()->SetActive(isUsed);
    if (isUsed) SetItem(slot, costs[slot + 1].first, costs[slot + 1].second);
  }
  button_立即锻造->interactable = !forgeOk;
  Ref<SD_VipPrivilege> vip = me.GetVipPrivilege();
  switcher->SetIdx(vip && vip->quickforge ? 1 : 0);
}

void Forge::SetItem(size_t slot, int stuff, int needed) {
  stuffInfoUIs[int(slot)]->SetData(stuff);
  // Capped, so that a surplus of one material can't make up for another: 1 of 3 and 5 of 2 show "1
  // / 3" and "2 / 2", and resNumNeed becomes 2.
  int held = std::min(MainData::role->GetStuffCount(stuff), needed);
  textEx_材料数量[int(slot)]->SetText(Coloured(held == needed, Concat(held, " / ", needed)));
  resNumNeed += needed - held;
  if (held < needed) forgeOk = false;
}

// --- making it ---

bool Forge::CheckArtifactsBag() const {
  // Must come first, as NeedGold dereferences curForgeSeed.
  if (!curForgeSeed) return false;
  if (SmithyLevel() >= curForgeSeed->bLv) return MessageBox::Show满足金币(NeedGold());
  InfoBox::Notice(Lng::GetText("UI.建筑等级不足"));
  return false;
}

void Forge::Btn_锻造() {
  if (!CheckArtifactsBag()) return;
  if (forgeOk)
    Make(false);
  else
    InfoBox::Notice(Lng::GetText("Main.材料不够"));
}

void Forge::Btn_立即锻造() {
  if (!CheckArtifactsBag()) return;
  // A missing piece costs the same whatever the material is. The price is copied into pay, so the
  // diamonds are checked against the amount the player was shown.
  int price = resNumNeed * Rules().StuffFBPrice;
  auto pay = [self = Ptr<Forge>(this), price] {
    // The answer comes later, when the panel may be gone.
    if (self && MessageBox::Show满足钻石(price)) self->Make(true);
  };
  MessageBox::Show(Lng::GetText("Forge.立即锻造"), Replace(Lng::GetText("Forge.花M钻锻造"), "$0", price), pay,
                   {});
}

void Forge::Make(bool withDiamonds) {
  // Copied, so that the notice names the artifact asked for even if another row is chosen before
  // the reply.
  int id = curForgeSeed->id;
  Ask(this, New<UL_villagecp_artifacts2_forge>(id, withDiamonds ? 1 : 0), [this, id](GameCmdContext&) {
    InfoBox::Notice(Replace(Lng::GetText("Forge.获得神器"), "$0", MainData::GetIdentifyName(id)));
    ClickedArtifact(nullptr);
    if (action) action();
  });
}

// --- the presentation ---

void Forge_ArtifactAnim::Show(int artId, std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/Forge/Forge_ArtifactAnim", UIManager::PopHideViewType::Alpha变换, 0.6f);
  if (!panel) return;
  auto* shown = panel->Get<Forge_ArtifactAnim>();
  shown->imgaeGroupUI->SetImage(artId);
  shown->text_Name->SetText(MainData::GetIdentifyName(artId));
  shown->onComplete = std::move(onComplete);
}

void Forge_ArtifactAnim::Btn_关闭() {
  // Runs before the removal, as onComplete belongs to the component being removed.
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

}  // namespace game
