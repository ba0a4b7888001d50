/*
 * Turns numbers into resource paths and loads what lies there through Res2. The sprite loaders
 * share Icon; fight backgrounds and 怪兽 fall back to a common number when their own gives nothing.
 */
#include "res/icons.h"

#include "res/res2.h"

namespace game {
namespace {

template <class Id>
Ref<Sprite> Icon(const char* folder, const Id& id) {
  // The id comes twice: GemIcon with 5 gives UI/GemIcon/5.png.5.
  return Res2::Load<Sprite>(Concat("UI/", folder, "/", id, ".png.", id));
}

std::string MonsterPath(int id) {
  return Concat("Monsters/", id, ".prefab");
}

}  // namespace

Ref<Sprite> ResLoad::LoadGiftStuffIcon(int id) {
  return Icon("GiftStuffIcon", id);
}
Ref<Sprite> ResLoad::LoadGemIcon(int id) {
  return Icon("GemIcon", id);
}
Ref<Sprite> ResLoad::LoadFightBg(int id) {
  constexpr int kCommon = 321;
  Ref<Sprite> found = Icon("FightBgs", id);
  // The common one isn't tried twice: if 321 itself is missing, the answer is none.
  return found || id == kCommon ? found : Icon("FightBgs", kCommon);
}
Ref<Sprite> ResLoad::LoadRolsSkillIcon(int id) {
  return Icon("RoleSkillIcon", id);
}
Ref<Sprite> ResLoad::LoadGiftIcon(int colour, const String& type) {
  // At least two digits: colour 3 with type x gives 03x.
  return Icon("GiftIcon", Concat(colour < 10 ? "0" : "", colour, type));
}
Ref<Sprite> ResLoad::LoadBuildingIcon(int id) {
  return Icon("BuildingIcon", id);
}
Ref<Sprite> ResLoad::LoadPetIcon(int id) {
  return Icon("PetIcon", id);
}

Ref<Template> ResLoad::Load贸易站气球(int id) {
  return Res2::Load<Template>(Concat("UI/Trade/", id, "a.prefab"));
}
Ref<Template> ResLoad::Load夫妻宝宝(int id) {
  return Res2::Load<Template>(Concat("CouplePets/", id, ".prefab"));
}
Ref<Template> ResLoad::Load怪兽(int id) {
  constexpr int kCommon = 10101;
  Ref<Template> found = Res2::Load<Template>(MonsterPath(id));
  return found || id == kCommon ? found : Res2::Load<Template>(MonsterPath(kCommon));
}

void ResLoad::Load怪兽Async(int id, std::function<void(Ref<Template>)> callback) {
  // No common figure here. A failed load calls back too, with obj still empty.
  Res2::LoadAsync<Template>(MonsterPath(id))->onComplete = [callback](LoadProgress& done) {
    callback(static_cast<LoadProgressOf<Ref<Template>>&>(done).obj);
  };
}

}  // namespace game
