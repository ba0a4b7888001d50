/*
 * Fills in a thing's picture, name and count from its id, leaving out the picture when the
 * template has no place for it.
 */
#include "shop/bag/stuff_info.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "res/icons.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(StuffInfoUI, "StuffInfoUI")

void StuffInfoUI::SetData(int id) {
  if (图标) {
    图标->SetPicture(ResLoad::LoadGiftStuffIcon(id));
    if (SetNativeSize) 图标->SetNativeSize();
  }
  Write(名称, MainData::GetIdentifyName(id));
  Write(数量, MainData::role->GetStuffCount(id));
}

}  // namespace game
