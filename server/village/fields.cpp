// Sowing and harvesting.
#include "core/text/split.h"
#include "net/requests/village_a_to_f.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// The island shows at once what is sown and harvested: a refusal says how the fields stand.
BonDocument FieldOf(Call& call, int id) {
  BonDocument field = BuildingOf(call, id);
  if (!call.evenRefused.Contains("mybuildings")) call.evenRefused.Set("mybuildings", BonArray());
  // A deep copy, taken before the caller changes anything. The field itself is a handle into the
  // player's record and would show the new crop even after a refusal.
  call.evenRefused["mybuildings"].AsBonArray().Add(CopyOf(field));
  return field;
}

// Charges for all fields in one payment before it sows: three fields of a crop priced 50 cost 150
// gold. Callers check first that each field is empty, since an old crop would simply be
// overwritten here.
void Sow(Call& call, int cId, const std::vector<BonDocument>& fields) {
  BonDocument crop = call.world.Row("crops", "cId", cId);
  Need(!crop.IsNone() && call.me.GetInt("level") >= crop.GetInt("level"), "这种种子还不能种");
  int count = int(fields.size());
  Pay(call, {.gold = count * crop.GetInt("price"), .diamonds = count * crop.GetInt("FBPrice")});
  for (BonDocument field : fields) {
    field.Set("inputcId", cId);
    // For a field this is the moment of ripeness, which the harvest compares with Now(): sown at
    // 1000 with a cycle of 600, it is ripe from 1600 on.
    field.Set("settlementDate", Now() + crop.GetInt("growthCycle"));
  }
  GainExperience(call, count * crop.GetInt("experience"));
}

ROUTE([](Call& call, const UL_villagecp_building_plant& asked) {
  std::vector<BonDocument> fields;
  for (int id : SplitInts(asked.mybId.view(), ',')) {
    fields.push_back(FieldOf(call, id));
    Need(fields.back().GetInt("inputcId") < 1, "这里已经种了东西");
  }
  Sow(call, asked.cId, fields);
})

ROUTE([](Call& call, const UL_villagecp_building_fastPlant& asked) {
  std::vector<BonDocument> fields;
  for (const BonElement& element : call.me["mybuildings"].AsBonDocument()) {
    BonDocument building = element.value.AsBonDocument();
    bool isEmpty = building.GetInt("isConfirm") == 1 && building.GetInt("inputcId") < 1;
    if (isEmpty && BuildingRow(call.world, building.GetInt("bId")).GetInt("bType") == kField)
      fields.push_back(FieldOf(call, building.GetInt("mybId")));
  }
  Sow(call, asked.cId, fields);
})

int Yield(Call& call, const BonDocument& field) {
  BonDocument crop = call.world.Row("crops", "cId", field.GetInt("inputcId"));
  int food = ParseInt(crop.GetString("outputGoods", "").view()).value_or(0), level = field.GetInt("bLevel");
  if (level < 2) return food;
  // The step that led into the present level, so a field of level 3 reads upLevel3. With 200 food
  // and 150 at kStepCap the yield is 300.
  auto step = StepNumbers(BuildingRow(call.world, field.GetInt("bId")), level - 1);
  return step.size() > kStepCap ? food * step[kStepCap] / 100 : food;
}

ROUTE([](Call& call, const UL_villagecp_building_maturing& asked) {
  for (int id : SplitInts(asked.mybIds.view(), ',')) {
    BonDocument field = FieldOf(call, id);
    Need(field.GetInt("inputcId") > 0 && field.GetInt("settlementDate") <= Now(), "还没有成熟");
    // Yield finds the crop by inputcId, so it must run before the field is emptied. An id listed
    // twice is refused at its second turn.
    Gain(call.me, "goodsNum", Yield(call, field));
    field.Set("inputcId", 0);
  }
})

}  // namespace
}  // namespace server
