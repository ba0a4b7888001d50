// The statue on the island: it shows how far it is on its way to the next level.
#include "core/main_data.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "social/worship/worship.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

class CustomWorshipLogic : public Component {
  TYPE(CustomWorshipLogic, Component)
  FIELD(shenXiang, Ptr<神像>);
  FIELD(ps, Ptr<Particles>);
  void Frame() override {
    const Ref<TD_Worship>& statue = FarmWorldView::curRole()->myWorship;
    const Ref<SD_Worship>& rules = MainData::sd_allseeds()->Worship();
    if (!statue || !rules) return;
    if (std::exchange(oldLevel, statue->wLevel) != statue->wLevel) {
      oldExp = -1;
      if (statue->wLevel >= rules->Items.Count()) ps->Play();
    }
    if (std::exchange(oldExp, statue->wLevelExp) == statue->wLevelExp) return;
    int needed = statue->LvSeed()->upLevelExp;
    shenXiang->Show(statue->wLevel, needed > 0 ? float(statue->wLevelExp) / float(needed) : 1);
  }

 private:
  int oldExp = -1, oldLevel = -1;
};

REGISTER(CustomWorshipLogic, "CustomWorshipLogic")

}  // namespace
}  // namespace game
