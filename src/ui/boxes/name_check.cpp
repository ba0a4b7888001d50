// Names of players, with a notice that says what is wrong with one.
#include "core/lng.h"
#include "core/text_util.h"
#include "ui/boxes/info_box.h"

namespace game::GameUtil {

// Shows the notice itself, so callers need only the result. Code 0 accepts the name; a code other
// than 0, -1, -2 and -3 is reported as an empty name.
bool isValidity(const String& text) {
  String problem;
  switch (UserTextValidityCheck(text, LENGTH_用户名最小长度, LENGTH_用户名最大长度)) {
    case 0:
      return true;
    case -1:
      problem = Lng::GetText("User.昵称中文字母数字");
      break;
    case -2:
      problem = Replace(Lng::GetText("User.昵称长度超限"), "$0", LENGTH_用户名最大长度);
      break;
    case -3:
      problem = Replace(Lng::GetText("User.昵称长度超下限"), "$0", LENGTH_用户名最小长度);
      break;
    default:
      problem = Lng::GetText("User.昵称不能为空");
  }
  InfoBox::Notice(problem);
  return false;
}

bool Is合法用户名(const String& name) {
  if (!isValidity(name)) return false;
  // Reached only by names that passed the first check, so a player sees one notice at most.
  if (!CheckTextIsNum(name)) return true;
  InfoBox::Notice(Lng::GetText("User.昵称不能为纯数字"));
  return false;
}

}  // namespace game::GameUtil
