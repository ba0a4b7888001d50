/*
 * Lets the player raise a habitat's gold capacity for expansion stones, or for stones and diamonds
 * with a better range of gains. The card has no building of its own but reads the one in mainForm,
 * which must be set before Show. Do扩容 checks what the player has and sends the request; the answer
 * announces the gain and redraws both this card and the main form.
 */
#include "village/forms/habitat_expansion.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "data/seeds/pets.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"

namespace game {

REGISTER(HabitatNewExtForm, "HabitatNewExtForm")

void HabitatNewExtForm::Show() {
  mainForm->ShowCard(Owner());
  RefreshView();
}

void HabitatNewExtForm::Hide() {
  if (Owner().IsActiveSelf()) UIManager::HideView(&Owner(), UIManager::PopHideViewType::上下浮动);
}

// Runs again after each expansion, so the old model is destroyed before a new one is made.
void HabitatNewExtForm::RefreshView() {
  const TD_Building& build = *mainForm->building;
  while (rect建筑->ChildCount() > 0) rect建筑->Child(0)->DestroyNow();
  Node* model = BuildingLogic::CreateModel(build, rect建筑.Get());
  model->SetScale(2);
  if (Node* skin = model->FindDeep("skin")) skin->SetScale(0.5f);
  const SD_ExStone& rule = *MainData::sd_allseeds()->exStone();
  int stones = MainData::role->exStone, unit = rule.outputAdd;
  金币容量->SetText(Concat(Lng::GetText("UI.金币容量_"), build.outputMoneyFull()));
  // The cost comes first, then what the player has: with 3 stones at a cost of 5 it reads "5 / 3",
  // in red.
  String cost = Concat(build.exCost, " / ", stones);
  扩容花费->SetText(stones < build.exCost ? String(Concat("<color=#ff0000>", cost, "</color>")) : cost);
  // With a unit of 100, the plain way reads "100-300" and the other "200-500".
  auto range = [unit](const char* key, int from, int to) {
    return Replace(Lng::GetText(key), "$0", String(Concat(from * unit, "-", to * unit)));
  };
  普通扩容有几率增加->SetText(range("Habitat.普通扩容", 1, 3));
  精工扩容有几率增加->SetText(range("Habitat.精工扩容", 2, 5));
  钻石花费->SetText(Concat(rule.FBMoney));
}

// The server draws by chance how much it gains.
static String GainText(int times) {
  int gain = MainData::sd_allseeds()->exStone()->outputAdd * times;
  String number = Concat(gain);
  if (times != 1) {
    // Three times the unit takes colour 2. The clamp keeps the index within 0 to 5 for whatever
    // number the server sends.
    Colour colour = SD_Color::rareColors[size_t(std::clamp(times - 1, 0, 5))];
    number = Concat("<color=#", GameUtil::ToHex(colour), ">", gain, "</color>");
  }
  return Replace(Lng::GetText("Building.巢穴金币容量上限增加"), "$0", number);
}

void HabitatNewExtForm::Do扩容(bool withDiamonds) {
  // A double tap would otherwise send, and pay for, two expansions.
  if (Input::IsDoubleTap()) return;
  Ref<TD_Building> build = mainForm->building;
  if (withDiamonds && !MessageBox::Show满足钻石(MainData::sd_allseeds()->exStone()->FBMoney)) return;
  // Stones are needed in both cases; diamonds come on top of them.
  if (MainData::role->exStone < build->exCost) {
    InfoBox::Notice(Lng::GetText("Building.扩容石不足"));
    return;
  }
  Ptr<HabitatNewExtForm> self = this;
  Ask(New<UL_villagecp_building_expand>(build->mybId, withDiamonds ? 1 : 0),
      [self, build](GameCmdContext& ctx) {
        if (ctx.response.Contains("BJTimes")) InfoBox::Notice(GainText(ctx.response.GetInt("BJTimes")));
        // The form may be gone when the answer comes. The gain is announced all the same, since
        // that doesn't need the form.
        if (!self) return;
        self->RefreshView();
        self->mainForm->RefreshView();
      });
}

}  // namespace game
