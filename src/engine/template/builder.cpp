/*
 * Builds node trees from parsed template lines. Each line becomes a node with its components,
 * properties and children, depth first; a kind that is no component names a piece, a file of its
 * own whose single node takes the line's place after its parameters are filled in. References and
 * events may name nodes that come later, so they wait in later_ until the trees stand, and pointer
 * fields that no template set are bound to nodes by name. slot_ and file_ describe the piece being
 * built, so they are saved and restored around a nested one. Errors are logged and building goes
 * on.
 */
#include "engine/template/builder.h"

#include <algorithm>
#include <charconv>
#include <deque>

#include "engine/draw/image.h"
#include "engine/log.h"
#include "engine/resource/resource.h"

namespace engine {
namespace {

constexpr int kDeepest = 60;  // a piece that uses itself ends there

bool IsComponent(const Type* type) {
  return type && type->traits & Component::kIsComponent;
}

// The result tells whether the text was readable; the switch itself goes into on, which an
// unreadable text leaves as it was.
bool ParseSwitch(std::string_view text, bool& on) {
  if (text == "on" || text == "true" || text == "1") return on = true, true;
  if (text == "off" || text == "false" || text == "0") return on = false, true;
  return false;
}

bool IsNothing(std::string_view text) {
  return text.empty() || text == "none" || text == "off";
}

// The whole text has to be a number that fits: "12px" is refused, and so is 300 for a uint8_t. The
// plus sign is removed because from_chars doesn't take one. The value is written only on success,
// and the caller has to make sure that it points to a Number.
template <class Number>
bool ParseNumber(std::string_view text, void* value) {
  if (text.starts_with('+')) text.remove_prefix(1);
  Number number{};
  auto result = std::from_chars(text.data(), text.data() + text.size(), number);
  if (result.ec != std::errc() || result.ptr != text.data() + text.size()) return false;
  *static_cast<Number*>(value) = number;
  return true;
}

// The parts are views into the text, which has to outlive them. "a||b" gives three parts with an
// empty one in the middle, "a|" gives just "a", and an empty text gives none.
std::vector<std::string_view> SplitList(std::string_view text) {
  std::vector<std::string_view> parts;
  while (!text.empty()) {
    size_t end = std::min(text.find('|'), text.size());
    parts.push_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return parts;
}

// "topleft" and the like: the anchor point, which is the pivot too.
bool ParseAnchor(std::string_view text, Vec2& point) {
  point = {0.5f, 0.5f};
  if (text == "centre") return true;
  if (text.starts_with("top"))
    point.y = 1, text.remove_prefix(3);
  else if (text.starts_with("bottom"))
    point.y = 0, text.remove_prefix(6);
  // What is left after the vertical word is the horizontal one: "topleft" is (0, 1), "top" is
  // (0.5, 1) and "left" is (0, 0.5). With nothing left, a vertical word must have been there, so
  // an empty text is refused.
  if (text == "left")
    point.x = 0;
  else if (text == "right")
    point.x = 1;
  else
    return text.empty() && point.y != 0.5f;
  return true;
}

std::string PathOf(const Node* node) {
  std::string path;
  for (; node; node = node->Parent())
    path = path.empty() ? node->Name().str() : Concat(node->Name(), "/", path);
  return path;
}

struct Piece {
  std::vector<TemplateProperty> parameters;  // with their defaults
  TemplateLine root;
};

// Pieces are read each time a template that uses them is built; templates are built once.
bool ReadPiece(const std::string& name, Piece& piece, std::string& error) {
  std::string text;
  if (!ReadResource(Concat("UI/Pieces/", name, ".piece"), text)) {
    error = Concat("\"", name, "\" is neither a component nor a piece");
    return false;
  }
  // Only top lines are counted below, since deeper ones are children of theirs: the first brings
  // the parameters, the second the node.
  TemplateSource source = ReadTemplateSource(text);
  if (!source.errors.empty())
    error = Concat("piece ", name, " ", source.errors[0]);
  else if (source.lines.size() != 2 || source.lines[0].name != "piece") {
    error = Concat("piece ", name, ": one line \"piece: parameters\" and one node");
  }
  // The text doubles as the sign of failure, so error has to be empty when this is called.
  if (!error.empty()) return false;
  piece.parameters = std::move(source.lines[0].properties);
  piece.root = std::move(source.lines[1]);
  return true;
}

}  // namespace

// SetOnNode and BindField have no line at hand and pass 0; the node's path then has to tell the
// place.
void TemplateBuilder::Error(int line, const Node* node, std::string_view text) {
  LogError(file_, " line ", line, ", ", node ? PathOf(node) : std::string(), ": ", text);
}

std::vector<Node*> TemplateBuilder::Build(const std::vector<TemplateLine>& lines) {
  std::vector<Node*> roots;
  for (const TemplateLine& line : lines) {
    if (line.refersToExisting || line.name == "+")
      Error(line.number, nullptr, "a top line names a node");
    else if (Node* root = MakeNode(line, nullptr, 0))
      roots.push_back(root);
  }
  // Fields that a template names are in set_ by now and are skipped here, though those that refer
  // to nodes get their value only in the loop below.
  for (Node* root : roots) BindByName(root);
  for (const Setting& setting : later_) {
    // Put back to where the setting was written, so that an error names the piece it stands in.
    file_ = setting.file;
    if (setting.field)
      SetReference(setting);
    else
      BindEvent(setting);
  }
  return roots;
}

Node* TemplateBuilder::MakeNode(const TemplateLine& line, Node* parent, int depth) {
  // Such a line is left out with its whole subtree, without an error.
  if (auto* condition = line.Find("if"); condition && IsNothing(*condition)) return nullptr;
  if (depth > kDeepest) {
    Error(line.number, parent, "nested too deeply; does a piece use itself?");
    return nullptr;
  }
  Node* node = nullptr;
  Node* slot = nullptr;
  // A copy, because MakePiece takes out what it uses as parameters; the remainder is set on the
  // finished node.
  std::vector<TemplateProperty> properties = line.properties;
  // The piece has to come first, since it makes the node to which the second loop adds the
  // components. When its file can't be read, node stays null and a plain node takes its place, so
  // that the line's children still have a parent.
  for (const std::string& kind : line.kinds) {
    if (IsComponent(Type::Find(kind))) continue;
    if (node) {
      Error(line.number, node, Concat("a second piece, \"", kind, "\""));
      continue;
    }
    node = MakePiece(kind, line, parent, depth, slot, properties);
  }
  if (!node) {
    node = new Node;
    node->parent_ = parent;
    if (parent) parent->children_.push_back(node);
  }
  // The name in the using template replaces the one in the piece.
  node->name_ = line.name;
  if (!slot) slot = node;
  for (const std::string& kind : line.kinds) {
    const Type* type = Type::Find(kind);
    if (IsComponent(type)) node->NewComponent(*type);
  }
  // Comes after the components, whose fields are searched, and after the piece's own properties,
  // which these override.
  SetProperties(line, properties, node, nullptr);
  Node::Placement& place = node->placement_;
  // A node without a size takes that of its picture. A written size=0,0 is kept, and so is the
  // zero of a stretched node, which is what anchor=fill sets.
  if (place.size == Vec2{} && place.anchorMin == place.anchorMax && !line.Find("size")) {
    if (auto* image = node->Get<Image>()) place.size = image->PreferredSize();
  }
  AddChildren(line, node, slot, depth);
  // Set last, because making the children overwrites it; MakePiece reads it right after its call
  // of MakeNode.
  madeSlot_ = slot;
  return node;
}

Node* TemplateBuilder::MakePiece(const std::string& kind, const TemplateLine& use, Node* parent, int depth,
                                 Node*& slot, std::vector<TemplateProperty>& properties) {
  Piece piece;
  std::string error;
  if (!ReadPiece(kind, piece, error)) {
    Error(use.number, parent, Concat(use.name, ": ", error));
    return nullptr;
  }
  // A value given at the use replaces the default and is removed from the properties, or it would
  // be set on the node as well. With a parameter width=100 and a use that says width=40, the piece
  // is filled with 40 and the node sees no width.
  for (TemplateProperty& parameter : piece.parameters) {
    auto given = std::find_if(properties.begin(), properties.end(),
                              [&](auto& property) { return property.key == parameter.key; });
    if (given == properties.end()) continue;
    parameter.value = given->value;
    properties.erase(given);
  }
  FillParameters(piece.root, piece.parameters);
  // Cleared so that only a slot marked inside this piece counts, and restored below so that it
  // doesn't become the slot of an outer piece.
  Node* outerSlot = std::exchange(slot_, nullptr);
  // The names nest: inside "main" a piece a that uses b gives "piece b in piece a in main".
  std::string outerFile = std::exchange(file_, Concat("piece ", kind, " in ", file_));
  Node* node = MakeNode(piece.root, parent, depth + 1);
  file_ = outerFile;
  // Where no node is marked, children go where those of the piece's root would; if that root is
  // itself a piece, this is the inner piece's slot.
  slot = slot_ ? slot_ : madeSlot_;
  slot_ = outerSlot;
  return node;
}

// New children go into the slot, but changes and added components start from node, so that they
// can reach all of a piece and not only what lies below its slot.
void TemplateBuilder::AddChildren(const TemplateLine& line, Node* node, Node* slot, int depth) {
  for (const TemplateLine& child : line.children) {
    if (child.refersToExisting)
      ChangeExisting(child, node, depth);
    else if (child.name == "+")
      AddComponents(child, node);
    else
      MakeNode(child, slot, depth + 1);
  }
}

// Lines are worked through in order, so this finds only nodes that are already built, such as
// those inside a piece or from an earlier line. Components are added to those the node has; a
// piece can't be named, as it would make a node of its own.
void TemplateBuilder::ChangeExisting(const TemplateLine& line, Node* below, int depth) {
  Node* node = below->Find(line.name);
  if (!node) node = below->FindDeep(line.name);
  if (!node) return Error(line.number, below, Concat("nothing is called \"", line.name, "\" here"));
  for (const std::string& kind : line.kinds) {
    const Type* type = Type::Find(kind);
    if (IsComponent(type))
      node->NewComponent(*type);
    else
      Error(line.number, node, Concat("\"", kind, "\" is no component"));
  }
  SetProperties(line, line.properties, node, nullptr);
  AddChildren(line, node, node, depth);
}

void TemplateBuilder::AddComponents(const TemplateLine& line, Node* node) {
  if (auto* condition = line.Find("if"); condition && IsNothing(*condition)) return;
  Component* last = nullptr;
  for (const std::string& kind : line.kinds) {
    const Type* type = Type::Find(kind);
    if (IsComponent(type))
      last = node->NewComponent(*type);
    else
      Error(line.number, node, Concat("\"", kind, "\" is no component"));
  }
  // With a single kind the properties belong to the new component alone, which makes it possible
  // to set one of two components of the same class. With several kinds they are handed out as on
  // an ordinary line.
  if (last) SetProperties(line, line.properties, node, line.kinds.size() == 1 ? last : nullptr);
}

// --- properties ---

void TemplateBuilder::SetProperties(const TemplateLine& line, const std::vector<TemplateProperty>& properties,
                                    Node* node, Component* only) {
  // The anchors come first: they give `at`, `size` and `margin` their meaning.
  for (const TemplateProperty& property : properties) {
    if (!only && property.key == "anchor") SetOnNode(node, property);
  }
  for (const TemplateProperty& property : properties) {
    if (property.key == "if" || (!only && property.key == "anchor")) continue;
    // The node's own keys win over fields of the same name. A class in front gets around that:
    // "Image.size" is no key of the node, so it is looked up in the Image.
    if (!only && SetOnNode(node, property)) continue;
    std::string_view className, name = property.key;
    if (size_t dot = name.find('.'); dot != std::string_view::npos) {
      className = name.substr(0, dot);
      name.remove_prefix(dot + 1);
    }
    Component* owner = nullptr;
    const Field* field = nullptr;
    // The first component that has the field takes the value; a class name or only narrows the
    // choice.
    for (Component* component : node->components_) {
      if (only && component != only) continue;
      if (!className.empty() && component->GetType().Name() != className) continue;
      if ((field = component->GetType().FindField(name))) {
        owner = component;
        break;
      }
    }
    if (field) {
      SetField(owner, *field, property, line.number);
    } else if (name == "enabled" && (only || !className.empty())) {
      // With a class name this reaches every component of that class, not just the first as with a
      // field.
      for (Component* component : node->components_) {
        if (component == only || component->GetType().Name() == className)
          component->enabled_ =
              !IsNothing(property.value);  // NOLINT(clang-analyzer-core.NullDereference): there are none
      }
    } else if (name.size() > 2 && name.starts_with("on") && name[2] >= 'A' && name[2] <= 'Z') {
      // "onClick" becomes the event "click". Binding waits, because the component with the action
      // may be added, or a node named by the argument built, further down the template.
      std::string event(name.substr(2));
      event[0] = char(event[0] + 32);
      later_.push_back({nullptr, node, nullptr, event, property.value, line.number, file_});
    } else {
      Error(line.number, node, Concat("nothing here takes \"", property.key, "\""));
    }
  }
}

// Tells whether the key is one of the node's own. An unreadable value is logged and still gives
// true, so that the key isn't offered to the components too.
bool TemplateBuilder::SetOnNode(Node* node, const TemplateProperty& property) {
  const std::string& key = property.key;
  const std::string& value = property.value;
  Node::Placement& place = node->placement_;
  bool sound = true, on = false;
  auto number = [&](float& out) { return ParseNumber<float>(value, &out); };
  if (key == "at")
    sound = ParseValue(place.position, value);
  else if (key == "size")
    sound = ParseValue(place.size, value);
  else if (key == "pivot")
    sound = ParseValue(place.pivot, value);
  else if (key == "angle")
    sound = number(place.angle);
  else if (key == "z")
    sound = number(place.z);
  else if (key == "scale") {
    // One number without a comma scales both ways: "2" gives 2, 2.
    sound = ParseValue(place.scale, value) || number(place.scale.x);
    if (value.find(',') == std::string::npos) place.scale.y = place.scale.x;
  } else if (key == "anchor") {
    Rect r;
    Vec2 point;
    // An axis that is filled gets the anchors 0 and 1 and loses its size and position, so that it
    // spans the parent; "fillx" leaves y as it was. A named point moves the pivot along with the
    // anchors. In a rect, w and h are the far corner and not a size, and the pivot stays.
    bool fillX = value == "fill" || value == "fillx", fillY = value == "fill" || value == "filly";
    if (fillX) place.anchorMin.x = 0, place.anchorMax.x = 1, place.size.x = place.position.x = 0;
    if (fillY) place.anchorMin.y = 0, place.anchorMax.y = 1, place.size.y = place.position.y = 0;
    if (fillX || fillY)
      return true;
    else if (ParseAnchor(value, point))
      place.anchorMin = place.anchorMax = place.pivot = point;
    else if (ParseValue(r, value))
      place.anchorMin = {r.x, r.y}, place.anchorMax = {r.w, r.h};
    else
      sound = false;
  } else if (key == "margin") {
    Rect r;
    sound = ParseValue(r, value);
    // Margins count inwards while offsets run one way, so the far sides change their sign: x=10,
    // y=20, w=30, h=40 gives low (10, 20) and high (-30, -40).
    Vec2 low{r.x, r.y}, high{-r.w, -r.h};
    Node::Placement old = place;
    node->SetOffsets(low, high);
    // On an axis whose anchors coincide the margin has no meaning, so its old position and size
    // come back. After anchor=fillx only x follows the margin.
    if (old.anchorMin.x == old.anchorMax.x) place.position.x = old.position.x, place.size.x = old.size.x;
    if (old.anchorMin.y == old.anchorMax.y) place.position.y = old.position.y, place.size.y = old.size.y;
  } else if (key == "active") {
    sound = ParseSwitch(value, node->activeSelf_);
  } else if (key == "tag") {
    node->tag_ = value;
  } else if (key == "layer") {
    sound = ParseNumber<int>(value, &node->layer_);
  } else if (key == "order") {
    sound = ParseNumber<int>(value, &node->order_);
  } else if (key == "field") {
    sound = ParseSwitch(value, node->field_);
  } else if (key == "slot") {
    sound = ParseSwitch(value, on);
    // The last node marked within a piece wins.
    if (on) slot_ = node;
  } else {
    return false;
  }
  if (!sound) Error(0, node, Concat("can't read ", key, "=", value));
  return true;
}

void TemplateBuilder::SetField(Component* component, const Field& field, const TemplateProperty& property,
                               int line) {
  // Noted even when the value is "none" or can't be read, so that BindByName leaves the field
  // alone.
  set_.push_back({component, &field});
  const ValueType& type = *field.type;
  // Pointers, and lists of them, name nodes that may not be built yet.
  if (type.kind == Kind::Ptr || (type.kind == Kind::List && type.element->kind == Kind::Ptr)) {
    later_.push_back({component, &component->Owner(), &field, property.key, property.value, line, file_});
  } else if (!SetPlainValue(type, field.At(*component), property.value)) {
    Error(line, &component->Owner(), Concat("can't read ", property.key, "=", property.value));
  }
}

bool TemplateBuilder::SetPlainValue(const ValueType& type, void* value, std::string_view text) {
  // A type's own parser goes before the general rules for its kind.
  if (type.parse) return type.parse(value, text);
  switch (type.kind) {
    case Kind::Bool:
      return ParseSwitch(text, *static_cast<bool*>(value));
    case Kind::Int32:
    case Kind::Enum:
      // The number is written straight into the field's memory, so its width has to match: 4 bytes
      // or 1, and other sizes are refused.
      return type.size == 4 ? ParseNumber<int>(text, value)
                            : type.size == 1 && ParseNumber<uint8_t>(text, value);
    case Kind::Int64:
      return ParseNumber<int64_t>(text, value);
    case Kind::Float:
      return ParseNumber<float>(text, value);
    case Kind::Double:
      return ParseNumber<double>(text, value);
    case Kind::String:
      *static_cast<String*>(value) = text;
      return true;
    case Kind::Ref: {
      if (IsNothing(text)) return true;
      const Type* target = *type.target;
      if (!target || !CanLoad(*target)) return false;
      type.set(value, LoadOrStandIn(*target, text).Get());
      return true;  // a missing file has its own log line
    }
    // The field gets the new list only after each part was read; one unreadable part leaves the
    // old value in place.
    case Kind::List: {
      Ref<Object> made = type.create();
      auto* list = static_cast<ListBase*>(made.Get());
      for (std::string_view part : SplitList(text)) {
        if (!SetPlainValue(*type.element, list->AppendNew(), part)) return false;
      }
      type.set(value, list);
      return true;
    }
    default:
      return false;
  }
}

// --- references and events ---

// What a reference of this type takes from a node: the node itself, or its component of that class.
Object* TemplateBuilder::Target(Node* node, const ValueType& type) {
  const Type* wanted = *type.target;
  if (!node || !wanted) return nullptr;
  if (wanted == &TypeOf<Node>()) return node;
  for (Component* component : node->components_) {
    // A derived class will do, and the first match in the node's order wins.
    if (component->GetType().IsA(*wanted)) return component;
  }
  return nullptr;
}

// Each leading ".." goes one parent up, then the remainder is searched below: "../icon" looks for
// icon under the parent, "../.." is the grandparent, and "." or an empty path is the node itself.
// Climbing past the root gives null.
static Node* Follow(Node* from, std::string_view path) {
  while (from && path.starts_with("..")) {
    from = from->Parent();
    path.remove_prefix(2);
    if (path.starts_with('/')) path.remove_prefix(1);
  }
  if (!from || path.empty() || path == ".") return from;
  return from->FindDeep(path);
}

void TemplateBuilder::SetReference(const Setting& setting) {
  const ValueType& type = *setting.field->type;
  void* value = setting.field->At(*setting.component);
  if (IsNothing(setting.value)) return;
  auto find = [&](std::string_view path, const ValueType& wanted) {
    Object* found = Target(Follow(setting.node, path), wanted);
    if (!found)
      Error(setting.line, setting.node, Concat(setting.key, ": no such node or component \"", path, "\""));
    return found;
  };
  // A target that isn't found is logged and sets the field to null.
  if (type.kind == Kind::Ptr) return type.set(value, find(setting.value, type));
  Ref<Object> made = type.create();
  auto* list = static_cast<ListBase*>(made.Get());
  for (std::string_view path : SplitList(setting.value)) {
    // A part that isn't found still takes its place as null, so that the others keep their
    // positions: "a|x|b" without an x gives three entries.
    type.element->set(list->AppendNew(), find(path, *type.element));
  }
  type.set(value, list);
}

// Visits the whole tree, insides of pieces included, and tries each pointer field, or list of
// pointers, that no template has set.
void TemplateBuilder::BindByName(Node* node) {
  for (Component* component : node->components_) {
    for (const Field& field : component->GetType().Fields()) {
      bool list = field.type->kind == Kind::List && field.type->element->kind == Kind::Ptr;
      if (field.type->kind != Kind::Ptr && !list) continue;
      if (std::find(set_.begin(), set_.end(), std::pair{component, &field}) != set_.end()) continue;
      BindField(component, field);
    }
  }
  for (Node* child : node->children_) BindByName(child);
}

void TemplateBuilder::BindField(Component* component, const Field& field) {
  const ValueType& type = *field.type;
  void* value = field.At(*component);
  Node* owner = &component->Owner();
  bool list = type.kind == Kind::List;
  // Level by level, so that the nearest comes first; a second one on its level makes the name ambiguous.
  std::vector<Node*> level(owner->children_), next;
  while (!level.empty()) {
    Node* found = nullptr;
    next.clear();
    for (Node* node : level) {
      next.insert(next.end(), node->children_.begin(), node->children_.end());
      // For a single reference, a node of the right name but without a fitting component doesn't
      // count and can't make the name ambiguous. For a list the name is enough, since the items
      // are the node's children.
      if (!(node->name_ == field.name) || (!list && !Target(node, type))) continue;
      if (found) return Error(0, owner, Concat("two nodes for the field \"", field.name, "\""));
      found = node;
    }
    if (found && !list) return type.set(value, Target(found, type));
    if (found) {
      Ref<Object> made = type.create();
      // The fitting children become the items, in their order; others are passed over.
      for (Node* child : found->children_) {
        if (Object* item = Target(child, *type.element)) {
          type.element->set(static_cast<ListBase*>(made.Get())->AppendNew(), item);
        }
      }
      return type.set(value, made.Get());
    }
    level.swap(next);
  }
  // How a part finds its screen. Plain widgets are never found this way.
  if (list || !*type.target || (*type.target)->IsEngine()) return;
  // Starts above the owner's node and takes the nearest match. If there is none, the field stays
  // as it was, without an error.
  for (Node* above = owner->parent_; above; above = above->parent_) {
    if (Object* found = Target(above, type)) return type.set(value, found);
  }
}

void TemplateBuilder::BindEvent(const Setting& setting) {
  std::string_view text = setting.value, argument, className;
  // "Shop.Buy(3)" is split into class "Shop", action "Buy" and argument "3". The argument goes
  // first, so that a dot inside it, as in "Show(1.5)", isn't taken for the end of a class name.
  if (size_t open = text.find('('); open != std::string_view::npos && text.ends_with(')')) {
    argument = text.substr(open + 1, text.size() - open - 2);
    text = text.substr(0, open);
  }
  if (size_t dot = text.find('.'); dot != std::string_view::npos) {
    className = text.substr(0, dot);
    text.remove_prefix(dot + 1);
  }
  EventBinding binding;
  binding.event = setting.key;
  // The nearest component that has the action wins, from the event's own node upwards. The inner
  // break leaves target at the component whose action was found, and the outer condition then ends
  // the climb.
  for (Node* node = setting.node; node && !binding.action; node = node->parent_) {
    for (Component* component : node->components_) {
      if (!className.empty() && component->GetType().Name() != className) continue;
      binding.action = component->GetType().FindAction(text);
      binding.target = component;
      if (binding.action) break;
    }
  }
  if (!binding.action)
    return Error(setting.line, setting.node, Concat("no component here has ", setting.value));
  int number;
  // Constant holds for the last three cases below: a node after "@", a whole number, or any other
  // text, so "1.5" is passed as text. "Buy" and "Buy()" both have no argument.
  binding.source = EventBinding::Constant;
  if (argument.empty())
    binding.source = EventBinding::None;
  else if (argument == "value")
    binding.source = EventBinding::Value;
  else if (argument == "self")
    binding.source = EventBinding::Self;
  else if (argument == "row")
    binding.source = EventBinding::Row;
  else if (argument.starts_with('@')) {
    // Searched from what Top gives and not from the event's node.
    Node* node = Follow(setting.node->Top(), argument.substr(1));
    if (!node) return Error(setting.line, setting.node, Concat("nothing is called ", argument));
    binding.argument = Argument(node);
  } else if (ParseNumber<int>(argument, &number))
    binding.argument = Argument(number);
  else
    binding.argument = Argument(String(argument));
  setting.node->bindings_.push_back(std::move(binding));  // NOLINT(clang-analyzer-core.CallAndMessage)
}

}  // namespace engine
