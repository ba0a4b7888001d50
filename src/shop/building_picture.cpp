#include "shop/building_picture.h"

#include "engine/template/template.h"
#include "res/res2.h"

namespace game {

Node* ShowBuildingPicture(Node* holder, const String& skin) {
  if (!holder) return nullptr;  // the template has no place for it
  while (holder->ChildCount() > 0) holder->Child(holder->ChildCount() - 1)->DestroyNow();
  for (const char* look : {"", "_1"}) {  // its first level, when each has a look of its own
    auto seed = Res2::Load<Template>(Concat("Village/Building/Icon/", skin, look, ".prefab"));
    if (!seed) continue;
    Node* picture = seed->Copy(holder);
    picture->SetPosition({});
    picture->SetActive(true);
    return picture;
  }
  return nullptr;
}

}  // namespace game
