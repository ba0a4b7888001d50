// Pictures and figures by the number of what they show.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/draw/sprite.h"
#include "engine/template/template.h"

namespace game {

struct ResLoad {
  static Ref<Sprite> LoadGiftStuffIcon(int id);
  static Ref<Sprite> LoadGemIcon(int id);
  static Ref<Sprite> LoadFightBg(int id);  // a common one when there is none
  static Ref<Sprite> LoadRolsSkillIcon(int id);
  static Ref<Sprite> LoadGiftIcon(int colour, const String& type);
  static Ref<Sprite> LoadBuildingIcon(int id);
  static Ref<Sprite> LoadPetIcon(int id);

  // Templates whose root carries the figure.
  static Ref<Template> Load贸易站气球(int id);
  static Ref<Template> Load夫妻宝宝(int id);
  static Ref<Template> Load怪兽(int id);  // a common one when there is none
  static void Load怪兽Async(int id, std::function<void(Ref<Template>)> callback);  // none if missing
};

}  // namespace game
