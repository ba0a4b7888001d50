// What a tapped building of the guild offers: a small menu, and the panel where members pay for its growth.
#pragma once

#include <functional>

#include "data/player/guild.h"
#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "ui/widgets/small_widgets.h"

namespace game {

int HallLevel(const TD_Guild& guild);
bool IsOpen(const TD_Guild& guild, const TD_GuildBuilding& building);  // the hall is high enough for it

class GuildBuildingPopMenuUI : public Component {
  TYPE(GuildBuildingPopMenuUI, Component)
  FIELD(ui, Ptr<CanvasGroup>);
  FIELD(btns, Ptr<CanvasGroup>);
  std::function<void(const String& button)> onBtnClick;
  ACTION(OnBtnClick, Node* button);
  ACTION(OnClose);
  void Started() override;
};

class GuildBuildingUpUI : public Component {
  TYPE(GuildBuildingUpUI, Component)
  FIELD(t名称, Ptr<Text>);
  FIELD(t消耗, Ptr<Text>);
  FIELD(t描述, Ptr<Text>);
  FIELD(t建设度, Ptr<Text>);
  FIELD(go建设, Ptr<Node>);
  FIELD(cs建筑, Ptr<ContentSwitcherUI>);
  FIELD(rt建设Mask, Ptr<Node>);
  Ref<TD_Guild> guild;
  Ref<TD_GuildBuilding> build;
  std::function<void()> refreshCallback;
  void RefreshExp();
  ACTION(On建设);
  ACTION(OnClose);
  void Started() override;

 private:
  void WriteName();
  void Build(bool useFB);
};

}  // namespace game
