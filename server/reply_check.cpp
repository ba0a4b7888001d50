#include "server/reply_check.h"

#include <map>
#include <set>

#include "data/player/role.h"
#include "net/reply_shape.h"

namespace server {
namespace {

using engine::Kind;
using engine::Type;
using engine::ValueType;

// What replies hold beside the records' own fields, for the screen that asked.
const std::set<std::string_view> kNotes = {"expDelta", "isNew",     "deltaNum", "tempbuilding",
                                           "deltaMM",  "changeExp", "repDelta", "YueLiDelta"};
// What the server notes for itself inside a record.
const std::set<std::string_view> kOwn = {"found",           "day",      "periodId",  "periodNo",
                                         "EligibilityTime", "maxStage", "formation", "seconds"};

class Check {
 public:
  std::vector<std::string> faults;

  // Deeper records may hold more than the client reads: they are often whole ones of the server's.
  void Record(const std::string& where, const BonValue& value, const Type& type) {
    bool isDeep = where.find('.') != std::string::npos;
    if (value.IsNone() || value.IsNull()) return;
    if (!value.IsBonDocument()) return Fault(where, "is no document");
    for (const BonElement& element : value.AsBonDocument()) {
      const engine::Field* field = type.FindField(element.name.view());
      if (!field) field = type.FindField("_" + element.name.str());  // the times "1", "4End" ...
      if (field)
        Value(where + "." + element.name.str(), element.value, *field->type);
      else if (!isDeep && !kNotes.contains(element.name.view()) && !kOwn.contains(element.name.view()))
        Fault(where + "." + element.name.str(), "is no field of " + std::string(type.Name()));
    }
  }

  void Value(const std::string& where, const BonValue& value, const ValueType& type) {
    if (value.IsNull()) return;
    if (type.kind == Kind::List) {
      if (!value.IsBonArray()) return Fault(where, "is no list");
      for (const BonValue& item : value.AsBonArray()) Value(where, item, *type.element);
    } else if (type.kind == Kind::Map) {
      if (!value.IsBonDocument()) return Fault(where, "is no map");
      for (const BonElement& entry : value.AsBonDocument()) Value(where, entry.value, *type.element);
    } else if (type.kind == Kind::Ref) {
      if (*type.target) Record(where, value, **type.target);
    } else if (value.IsBonDocument() || value.IsBonArray()) {
      Fault(where, "should be a plain value");
    }
  }

  void Fault(const std::string& where, const std::string& what) { faults.push_back(where + " " + what); }
};

}  // namespace

std::vector<std::string> FaultsOfReply(const std::string& route, const BonDocument& reply) {
  const Type& player = engine::TypeOf<game::GD_Role>();
  Check check;
  for (const BonElement& element : reply) {
    std::string name = element.name.str();
    if (name == "user") {
      check.Record(name, element.value, player);
      continue;
    }
    const engine::Field* field = player.FindField(name);
    game::ReplyForm form = game::FormInReply(name);
    if (!field || form.how == game::ReplyForm::InUser) continue;
    if (form.how == game::ReplyForm::List && !field->type->element)
      continue;  // "friends" fills another field
    if (form.how == game::ReplyForm::Whole) {
      // These hold lists where their records have maps; the client reads them in ways of their own.
      if (name != "myDungeon" && name != "myGuild" && name != "myNameCard")
        check.Value(name, element.value, *field->type);
    } else if (!element.value.IsBonArray()) {
      if (route != "villagecp/gem/upLvGem") check.Fault(name, "is no list");  // its sender reads the one gem
    } else {
      for (const BonValue& entry : element.value.AsBonArray())
        check.Value(name, entry, *field->type->element);
    }
  }
  return check.faults;
}

}  // namespace server
