// The player's own guild: its members and what their ranks may do, applications, the notice.
#pragma once

#include "data/player/guild.h"
#include "engine/draw/text.h"
#include "engine/widgets/input_field.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/lists/list_view.h"

namespace game {

class Base_Upload;
class GuildApplyListItemUI;
class GuildPopMenu;

class GuildMainUI : public Component {
  TYPE(GuildMainUI, Component)
  static constexpr const char* UI_PATH = "UI/Guild/GuildMainUI";
  FIELD(txName, Ptr<Text>);
  FIELD(tx属性, Ptr<Text>);
  FIELD(tx排名, Ptr<Text>);
  FIELD(tx公告, Ptr<Text>);
  FIELD(go退出, Ptr<Node>);
  FIELD(go弹劾, Ptr<Node>);
  FIELD(go解散, Ptr<Node>);
  FIELD(go修改公告, Ptr<Node>);
  FIELD(go审核, Ptr<Node>);
  FIELD(ls成员, Ptr<ListView>);
  FIELD(ls申请, Ptr<ListViewNotFixed>);
  FIELD(if公告, Ptr<InputField>);
  FIELD(没有申请, Ptr<Node>);
  FIELD(审核界面, Ptr<Node>);
  FIELD(公告界面, Ptr<Node>);
  FIELD(obj按钮弹窗, Ptr<GuildPopMenu>);  // of the member that was tapped
  Ref<TD_Guild> data;
  List<Ref<TD_GuildJoinApply>> applys = List<Ref<TD_GuildJoinApply>>::NewEmpty();

  static GuildMainUI* Show(const Ref<TD_Guild>& guild);
  ACTION(Btn_关闭);
  ACTION(On公会小岛);  // the way to the buildings
  ACTION(On弹劾);
  ACTION(On退会);
  ACTION(On解散);
  // --- the notice ---
  ACTION(On修改公告Click);
  ACTION(On修改公告关闭);
  ACTION(On修改公告完成);
  // --- applications ---
  ACTION(Btn_审核);
  ACTION(Btn_关闭审核界面);
  ACTION(On通过, GuildApplyListItemUI* row);
  ACTION(On拒绝, GuildApplyListItemUI* row);
  ACTION(On访问申请空间, GuildApplyListItemUI* row);
  // --- the member whose menu is open ---
  ACTION(On提升职位);
  ACTION(On解除职位);
  ACTION(On公会转让);
  ACTION(On踢出公会);
  ACTION(On访问空间);
  ACTION(On拜访);
  void Started() override;
  void Frame() override;

 private:
  bool isOpen = true;
  struct Decision;
  void Decide(const Decision& decision);
  void Refresh();
  void RefreshMembers();
  void RedrawMembers();
  void Leave(const char* title, const char* text, Ref<Base_Upload> (*request)());
  void DropApplication(int uId);
};

}  // namespace game
