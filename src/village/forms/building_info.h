// What a building is, level by level; and, when it is to be upgraded, what the next level takes.
#pragma once

#include <functional>

#include "data/player/building.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class BuildingInfoUI : public Component {
  TYPE(BuildingInfoUI, Component)
  FIELD(text_Title, Ptr<Text>);
  FIELD(text_Info, Ptr<Text>);
  FIELD(trs_IconParent, Ptr<Node>);
  FIELD(text_NeedTips, Ptr<Text>);
  FIELD(obj_ItemSeed, Ptr<Node>);
  FIELD(trs_ItemParent, Ptr<Node>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);
  FIELD(窗口, Ptr<Node>);

  // `onComplete` runs when the player presses the upgrade button and has what it takes.
  static Node* Show(const Ref<TD_Building>& build, bool onlyShowMsg, std::function<void()> onComplete);
  void SetData(const Ref<TD_Building>& build, bool onlyShowMsg, std::function<void()> onComplete);
  std::vector<String> GetDescs(const String& desc) const;  // the first one is about all levels
  String GetTips() const;
  int NeedPlayerLevel() const;
  int NeedGold() const;
  ACTION(Btn_升级);
  ACTION(Btn_关闭);
  void Enabled() override;

 private:
  struct Need {
    int level = 0, gold = 0, nextLevel = 0;
  };
  std::optional<Need> NextLevel() const;
  String LevelDetail(int level) const;
  void ShowIcon();
  Ref<TD_Building> build;
  Ref<SD_Building> sdBuild;
  std::function<void()> onComplete;
};

}  // namespace game
