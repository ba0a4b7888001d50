/*
 * Finds the route that answers a request, fills the request's fields from the client's document,
 * and puts the changes of the player's record into the reply. Routes are collected while static
 * objects are initialised; the first FindRoute turns them into a map by address, so one added
 * after that is not found. When a route has run, TellChanges compares call.me with its state
 * before the call. TellAll goes the same way but compares with an empty record, so that whatever
 * the record holds counts as changed.
 */
#include "server/call.h"

#include <algorithm>
#include <map>

#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "net/reply_shape.h"

namespace server {

using game::ReplyForm;

// --- routes ---

namespace {

struct Route {
  const engine::Type* (*request)();
  Answer answer;
};

// Made on first use, so it exists whichever file's static registrations run first. It is never
// deleted.
std::vector<Route>& Registered() {
  static auto* routes = new std::vector<Route>;
  return *routes;
}

// The classes are known only once the program runs.
const std::map<std::string, Answer>& Routes() {
  static const auto* routes = [] {
    auto* all = new std::map<std::string, Answer>;
    // If two routes have the same address, the one registered later stays.
    for (const Route& route : Registered()) (*all)[AddressOf(*route.request())] = route.answer;
    return all;
  }();
  return *routes;
}

}  // namespace

void RouteRegistration::Add(const engine::Type* (*request)(), Answer answer) {
  Registered().push_back({request, std::move(answer)});
}

// The key is server, space and path, as AddressOf builds it. The pointer stays valid because the
// map is never destroyed or changed once built.
const Answer* FindRoute(const std::string& server, const std::string& route) {
  auto found = Routes().find(server + " " + route);
  return found == Routes().end() ? nullptr : &found->second;
}

// UL_villagecp_guild_join becomes "gs villagecp/guild/join". The server is "gs" unless the full
// name contains ".guc." or ".gw.".
std::string AddressOf(const engine::Type& request) {
  std::string server = "gs";
  for (const char* other : {"guc", "gw"}) {
    if (request.FullName().view().find(std::string(".") + other + ".") != std::string_view::npos)
      server = other;
  }
  auto parts = game::Split(request.Name(), '_');  // UL_, module, area and operation
  // at() throws if the class name has fewer than three parts; the fourth is optional.
  std::string address = server + " " + std::string(parts.at(1)) + "/" + std::string(parts.at(2));
  if (parts.size() > 3) address += "/" + std::string(parts[3]);
  return address;
}

// Fields that are objects or lists of objects are passed over. A field that the client did not
// send keeps the value it was constructed with.
void ReadRequest(const BonDocument& p, game::Base_Upload& asked) {
  for (const engine::Field& field : asked.GetType().Fields()) {
    bool isObject = field.type->kind == engine::Kind::Ref ||
                    (field.type->element && field.type->element->kind == engine::Kind::Ref);
    const BonValue* value = isObject ? nullptr : p.Find(field.name);
    if (value) game::BonUtil::Merge(*value, *field.type, field.At(asked));
  }
}

// --- what has changed ---

namespace {

// Compares by content at any depth. The order of names in a document does not matter, that of an
// array's entries does.
bool Same(const BonValue& a, const BonValue& b) {
  if (a.IsBonDocument() && b.IsBonDocument()) {
    BonDocument one = a.AsBonDocument(), other = b.AsBonDocument();
    if (one.Content() == other.Content()) return true;
    // With equal counts it is enough to look up the names of one side in the other: a name missing
    // on either side shows.
    if (one.Count() != other.Count()) return false;
    for (const BonElement& element : one) {
      const BonValue* found = other.Find(element.name.view());
      if (!found || !Same(element.value, *found)) return false;
    }
    return true;
  }
  if (a.IsBonArray() && b.IsBonArray()) {
    BonArray one = a.AsBonArray(), other = b.AsBonArray();
    if (one.Count() != other.Count()) return false;
    for (int i = 0; i < one.Count(); ++i) {
      if (!Same(one.At(i), other.At(i))) return false;
    }
    return true;
  }
  if (a.IsNone() || b.IsNone()) return a.IsNone() == b.IsNone();
  // Plain values are compared as text, so the number 5 equals the text "5". The kinds are compared
  // first, so that a document or array never equals a plain value.
  return a.IsBonDocument() == b.IsBonDocument() && a.IsBonArray() == b.IsBonArray() &&
         a.AsString() == b.AsString();
}

// Entries that differ, but for those that the route has put into the reply already.
BonArray ChangedEntries(const BonDocument& before, const BonDocument& now, const char* id, BonArray told) {
  // Starts from the route's own entries, which therefore win over the record's entries with the
  // same id.
  BonArray changed = told.IsNone() ? BonArray() : told;
  auto isTold = [&](const BonValue& entry) {
    for (const BonValue& other : changed) {
      if (other[id].AsString() == entry[id].AsString()) return true;
    }
    return false;
  };
  for (const BonElement& entry : now) {
    // Without an earlier book each entry is compared with nothing, so all that hold a value count
    // as changed.
    if (!Same(before.IsNone() ? BonValue() : before[entry.name.view()], entry.value) && !isTold(entry.value))
      changed.Add(entry.value);
  }
  return changed;
}

// The client keeps what a record does not name, so what went away is sent as null.
BonValue WithNulls(const BonValue& before, const BonValue& now) {
  // Builds a new document, so the nulls never get into the player's record. From {a: 1, b: 2} to
  // {a: 1} the client gets {a: 1, b: null}. Deeper levels are sent as they are.
  if (!before.IsBonDocument() || !now.IsBonDocument()) return now;
  BonDocument whole;
  for (const BonElement& element : now.AsBonDocument()) whole.Add(element);
  for (const BonElement& element : before.AsBonDocument()) {
    if (!whole.Contains(element.name.view())) whole.Set(element.name, nullptr);
  }
  return whole;
}

void TellSince(Call& call, const BonDocument& before) {
  // Continues the user part that the route may have begun; its fields are kept below.
  BonDocument user = call.reply["user"].AsBonDocument();
  if (user.IsNone()) user = BonDocument();
  for (const BonElement& element : call.me) {
    const auto& [name, value] = element;
    if (name == kPrivate || Same(before[name.view()], value)) continue;
    // Set before the client's own books are skipped: the record has changed even if the client
    // need not be told.
    call.hasChanged = true;
    if (std::ranges::find(call.clientBooks, name.str()) != call.clientBooks.end()) continue;
    ReplyForm form = game::FormInReply(name.view());
    if (form.how == ReplyForm::InUser) {
      if (!user.Contains(name.view())) user.Add(element);
    } else if (form.how == ReplyForm::List) {
      call.reply.Set(name, ChangedEntries(before[name.view()].AsBonDocument(), value.AsBonDocument(), form.id,
                                          call.reply[name.view()].AsBonArray()));
    } else if (!call.reply.Contains(name.view())) {
      call.reply.Set(name, WithNulls(before[name.view()], value));
    }
  }
  // Sent even if no field of the user's changed.
  if (call.experience > 0) user.Set("expDelta", call.experience);
  if (user.Count() > 0) call.reply.Set("user", user);
}

}  // namespace

// At the user centre there is no player, hence nothing to compare.
void TellChanges(Call& call) {
  if (!call.me.IsNone()) TellSince(call, call.world.Before(call.me));
}

void TellAll(Call& call) {
  TellSince(call, BonDocument());
}

}  // namespace server
