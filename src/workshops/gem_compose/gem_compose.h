// The gem workshop: a new gem from others, by formulas.
#pragma once

#include <functional>

#include "data/seeds/gems.h"
#include "engine/widgets/button.h"
#include "pets/gear/gem_info.h"

namespace game {

// The name is enough here, as OnComposed takes it by reference.
class GameCmdContext;

class GemCompose : public Component {
  TYPE(GemCompose, Component)
  FIELD(text_Title, Ptr<Text>);
  FIELD(配方列表, Ptr<ListView>);
  FIELD(成果, Ptr<Node>);
  FIELD(gemInfoUI, Ptr<GemInfoUI>);
  FIELD(需求等级, Ptr<Text>);
  FIELD(素材A, Ptr<Node>);
  FIELD(gemInfoUI素材A, Ptr<GemInfoUI>);
  FIELD(需求数量A, Ptr<Text>);
  FIELD(素材B, Ptr<Node>);
  FIELD(gemInfoUI素材B, Ptr<GemInfoUI>);
  FIELD(需求数量B, Ptr<Text>);
  FIELD(Btn_合成, Ptr<Button>);
  // None until Refresh picks the first of the list, and still none when there are no formulas.
  Ref<SD_GemComposeFormula> curGemComposeFormula;
  std::function<void()> onComplete;  // when the panel is closed

  static void Show(std::function<void()> onComplete);
  static List<Ref<SD_GemComposeFormula>> GetDataSource配方();  // in the order of the list
  void Refresh();
  void Item_Clicked(const Ref<SD_GemComposeFormula>& formula);
  ACTION(Btn_关闭);
  ACTION(Button_宝石奇域_Clicked);
  ACTION(Button_合成_Clicked);
  // Counts the gems again when the panel comes back, as they may have changed meanwhile.
  void Enabled() override { Refresh(); }

 private:
  // index is 0 for A and 1 for B, and the three views passed must belong to the same one.
  bool ShowMaterial(int index, const Ptr<Node>& group, const Ptr<GemInfoUI>& view, const Ptr<Text>& count);
  void Compose();
  void OnComposed(GameCmdContext& ctx, const SD_GemComposeFormula& formula);
};

// A row only reports its click. The panel stores the choice and refreshes the list, which moves
// the mark.
class GemComposeFormulaListItem : public ListRow<SD_GemComposeFormula> {
  TYPE(GemComposeFormulaListItem, ListViewItem)
  FIELD(gemCompose, Ptr<GemCompose>);
  FIELD(gemInfoUI, Ptr<GemInfoUI>);
  FIELD(obj, Ptr<Node>);  // marks the chosen one
  void Refresh() override;
  ACTION(Clicked) { gemCompose->Item_Clicked(data); }
};

}  // namespace game
