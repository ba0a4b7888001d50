// Players in panels: the head picture, and a summary.
#pragma once

#include "core/game.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class GD_Role;

// A player's head, which is a numbered picture. Bound to the signed-in player it follows changes.
class RoleHeadUI : public Component {
  TYPE(RoleHeadUI, Component)
  FIELD(head, Ptr<Image>);  // its own unless set
  void SetUrl(const String& avatar);
  void SetRole(const Ref<GD_Role>& player);
  void RefreshHead();
  void 重置各数据() { SetUrl(""); }
  void Created() override;
  void Destroyed() override;

 private:
  void ShowPicture(int number);  // below 1: the default one
  String url;
  Ref<GD_Role> _role;
};

class RoleInfoUI : public Component {
  TYPE(RoleInfoUI, Component)
  FIELD(头像, Ptr<RoleHeadUI>);
  FIELD(性别, Ptr<ImageGroupUI>);
  FIELD(昵称, Ptr<Text>);
  FIELD(等级, Ptr<Text>);
  FIELD(服务器, Ptr<Text>);  // when the player was here last
  FIELD(距离, Ptr<Text>);
  void SetRole(const Ref<GD_Role>& player);
};

String LastLoginText(int lastLogin);

}  // namespace game
