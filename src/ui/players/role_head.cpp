/*
 * Shows players by a numbered head picture and a summary. Avatar text goes through SetUrl, which
 * turns it into a number, to ShowPicture, which picks the file; RefreshHead takes the same path
 * again when the signed-in player's head changes. RoleInfoUI writes a player's fields once and
 * does not follow later changes.
 */
#include "ui/players/role_head.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/gps_manager.h"
#include "data/player/role.h"
#include "res/res2.h"
#include "ui/players/shown_name.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(RoleHeadUI, "RoleHeadUI")
REGISTER(RoleInfoUI, "RoleInfoUI")

void RoleHeadUI::Created() {
  if (!head) head = Get<Image>();
  ShowPicture(0);
}

void RoleHeadUI::Destroyed() {
  if (MainData::role) MainData::role->onHeadChanged().Remove({this, &RoleHeadUI::RefreshHead});
}

void RoleHeadUI::ShowPicture(int number) {
  if (!head) return;
  String name = number < 1 ? String("default") : String(Concat(number));
  std::string path = Concat("UI/RoleHead/", name, ".png");
  // A number without a picture file falls back to the default one.
  head->SetPicture(Res2::Load<Sprite>(HasResource(path) ? path : "UI/RoleHead/default.png"));
}

void RoleHeadUI::SetUrl(const String& avatar) {
  url = avatar;
  // Text "7" shows 7.png; no text, or text that is no number, gives 0 and so the default.
  ShowPicture(avatar.IsNone() ? 0 : ParseInt(avatar).value_or(0));
}

void RoleHeadUI::RefreshHead() {
  SetUrl(_role ? _role->uAvatar : url);
}

void RoleHeadUI::SetRole(const Ref<GD_Role>& player) {
  if (!_role && player && player == MainData::role)
    player->onHeadChanged().Add({this, &RoleHeadUI::RefreshHead});
  _role = player;
  SetUrl(player ? player->uAvatar : nullptr);
}

String LastLoginText(int lastLogin) {
  // Whole days passed, not calendar days: 30 hours ago gives 1, and 23 hours ago still counts as
  // today.
  int days = int((MainData::ServerTime() - lastLogin) / kDay);
  return days < 1 ? Lng::GetText("UI.今天") : Replace(Lng::GetText("Main.N天前登录"), "$0", days);
}

void RoleInfoUI::SetRole(const Ref<GD_Role>& player) {
  if (!player) return;
  if (头像) 头像->SetUrl(player->uAvatar);
  ShowImage(性别, int(player->sex));
  Write(昵称, ShownName(player->uName));
  Write(等级, player->level);
  Write(服务器, LastLoginText(player->lastLogin));
  if (!MainData::role) return;
  const GD_Role& me = *MainData::role;
  float metres = GPSManager::GetDistance(player->lat, player->lng, me.lat, me.lng);
  Write(距离, Concat(int(metres), "m"));
}

}  // namespace game
