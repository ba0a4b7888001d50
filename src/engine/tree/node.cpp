/*
 * Keeps the tree of nodes: who is active, who is whose child, which components a node has, and how
 * subtrees are searched, copied and destroyed. A node owns its components and children.
 * UpdateActive carries activity down the tree, and UpdateComponent turns it into Enabled and
 * Disabled. A copy is laid out first, then filled with values, then told Created, and becomes
 * active only when SetParent puts it below an active node. DestroyNow switches the subtree off,
 * raises Destroyed, detaches it and leaves the rest to the Graveyard.
 */
#include "engine/tree/node.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/tree/moments.h"
#include "engine/tree/stage.h"
#include "engine/tree/steps.h"

namespace engine {

REGISTER(Node, "Node")

Node* Node::Make(const String& name, Node* parent) {
  auto* node = new Node;
  node->name_ = name;
  node->live_ = true;
  if (parent) node->SetParent(parent);
  return node;
}

Node::~Node() {
  for (Component* component : components_) delete component;
  for (Node* child : children_) delete child;
}

// --- activity ---

void Node::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  UpdateActive(parent_ && parent_->active_);
}

void Node::UpdateActive(bool parentActive) {
  // A node that is not live, such as a template's, stays inactive whatever activeSelf_ and its
  // parent say.
  bool active = activeSelf_ && parentActive && live_;
  if (active == active_) return;
  active_ = active;
  // Callbacks may add, remove and switch: walk by position, and stop when this node turns again.
  for (size_t i = 0; i < components_.size() && active_ == active; ++i) {
    if (!active) components_[i]->StopAllRoutines();
    UpdateComponent(components_[i]);
  }
  for (size_t i = 0; i < children_.size() && active_ == active; ++i) children_[i]->UpdateActive(active);
}

void Node::UpdateComponent(Component* component) {
  // Asking for created_ keeps Enabled from coming before Created.
  bool active = active_ && component->enabled_ && component->created_;
  if (active == component->active_) return;
  // Stored before the callback: if that switches the component again, the nested call compares
  // with the new state, not the old one.
  component->active_ = active;
  if (active) {
    Steps::Enter(component);
    Guard(component->GetType().Name(), [&] { component->Enabled(); });
  } else {
    Steps::Leave(component);
    Guard(component->GetType().Name(), [&] { component->Disabled(); });
  }
}

// --- family ---

Node* Node::Parent() const {
  return parent_ == Stage::Root() ? nullptr : parent_;
}
bool Node::IsTop() const {
  return parent_ && parent_ == Stage::Root();
}

Node* Node::Top() {
  Node* node = this;
  while (Node* parent = node->Parent()) node = parent;
  return node;
}

Node* Node::Child(int index) const {
  if (index < 0 || index >= ChildCount()) ThrowIndex(index, ChildCount());
  return children_[size_t(index)];
}

int Node::SiblingIndex() const {
  if (!parent_) return 0;
  auto& all = parent_->children_;
  return int(std::find(all.begin(), all.end(), this) - all.begin());
}

void Node::SetSiblingIndex(int index) {
  if (!parent_) return;
  auto& all = parent_->children_;
  int from = SiblingIndex();
  int to = std::clamp(index, 0, int(all.size()) - 1);
  // With [a b c d], moving a to 2 gives [b c a d], and moving d to 1 gives [a d b c]. The others
  // keep their order.
  if (from < to) std::rotate(all.begin() + from, all.begin() + from + 1, all.begin() + to + 1);
  if (from > to) std::rotate(all.begin() + to, all.begin() + from, all.begin() + from + 1);
}

// A node counts as below itself; SetParent relies on that to refuse a node as its own parent.
bool Node::IsBelow(const Node* ancestor) const {
  for (const Node* node = this; node; node = node->parent_) {
    if (node == ancestor) return true;
  }
  return false;
}

void Node::Detach() {
  if (!parent_) return;
  std::erase(parent_->children_, this);
  parent_ = nullptr;
}

void Node::SetParent(Node* parent, Keep keep) {
  if (!parent) parent = Stage::Root();
  if (parent == parent_) return;
  if (parent->IsBelow(this)) throw Fault(Concat("node ", name_, " can't be moved below itself"));
  // Has to be read before the move, as the new parent changes it.
  Matrix world = keep == Keep::World ? WorldMatrix() : Matrix{};
  Moments::ParentChanges(this);
  Node* before = parent_;
  Detach();
  parent_ = parent;
  parent->children_.push_back(this);
  if (keep == Keep::World) PlaceInWorld(world);
  // Comes before the moments below, since they reach active components only: those that wake up
  // here are told too.
  UpdateActive(parent->active_);
  Moments::ParentChanged(this);
  Moments::ChildrenChanged(before);
  Moments::ChildrenChanged(parent);
}

static std::string_view BareName(std::string_view name) {
  constexpr std::string_view mark = "(Clone)";
  while (name.ends_with(mark)) name.remove_suffix(mark.size());
  return name;
}

Node* Node::Find(std::string_view path) const {
  auto slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  for (Node* child : children_) {
    // "Box" also finds "Box(Clone)", and the other way round. With a path, a fitting child that
    // lacks the rest is passed over for the next one that fits.
    if (child->name_ != first && BareName(child->name_.view()) != BareName(first)) continue;
    if (slash == std::string_view::npos) return child;
    if (Node* found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Node* Node::FindDeep(std::string_view name) const {
  if (Node* found = Find(name)) return found;
  for (Node* child : children_) {
    if (Node* found = child->FindDeep(name)) return found;
  }
  return nullptr;
}

// --- components ---

Component* Node::NewComponent(const Type& type) {
  if (!(type.traits & Component::kIsComponent)) throw Fault(Concat(type.FullName(), " is no component"));
  auto* component = static_cast<Component*>(type.Create());
  component->node_ = this;
  components_.push_back(component);
  return component;
}

Component* Node::AddComponent(const Type& type) {
  Component* component = NewComponent(type);
  // In a node that is not live, Created has to wait until CreateComponents makes the node live.
  if (live_) {
    component->created_ = true;
    Guard(type.Name(), [&] { component->Created(); });
    UpdateComponent(component);
  }
  return component;
}

void Node::RemoveComponent(Component* component) {
  // Switched off first, so that UpdateComponent raises Disabled before Destroyed. The component is
  // taken out of the node but not deleted here; the caller has to see to that.
  component->enabled_ = false;
  component->StopAllRoutines();
  UpdateComponent(component);
  if (component->created_) Guard(component->GetType().Name(), [&] { component->Destroyed(); });
  component->DropHandles();
  std::erase(components_, component);
  component->doomed_ = true;
}

// --- copying ---

// Without what was destroyed in this frame, unless the node itself was: its copy is whole.
Node* Node::CopyTree() const {
  auto* copy = new Node;
  // Leads from the original to its copy until ForgetTwins; TwinOf finds the counterparts by it.
  twin_ = copy;
  copy->name_ = name_;
  copy->tag_ = tag_;
  copy->placement_ = placement_;
  copy->layer_ = layer_;
  copy->order_ = order_;
  copy->field_ = field_;
  copy->activeSelf_ = activeSelf_;
  copy->components_.reserve(components_.size());
  for (Component* component : components_) {
    if (component->doomed_ && !doomed_) continue;
    component->twin_ = copy->NewComponent(component->GetType());
    component->twin_->enabled_ = component->enabled_;
  }
  copy->children_.reserve(children_.size());
  for (Node* child : children_) {
    if (child->doomed_ && !doomed_) continue;
    Node* twin = child->CopyTree();
    // Not through SetParent: that would raise moments and update activity in a half-made copy.
    twin->parent_ = copy;
    copy->children_.push_back(twin);
  }
  return copy;
}

// What a reference means in the copy: the copy of its target when that lies in the copied subtree.
Object* Node::TwinOf(Object* target) {
  if (!target) return nullptr;
  const Type& type = target->GetType();
  if (&type == &TypeOf<Node>()) {
    Node* twin = static_cast<Node*>(target)->twin_;
    return twin ? twin : target;
  }
  if (type.traits & Component::kIsComponent) {
    Component* twin = static_cast<Component*>(target)->twin_;
    return twin ? twin : target;
  }
  return target;
}

void Node::CopyValue(const ValueType& type, void* to, const void* from) {
  switch (type.kind) {
    case Kind::Ptr: {
      Object* target = type.get(from);
      type.set(to, TwinOf(target));
      break;
    }
    case Kind::List: {
      auto* list = static_cast<ListBase*>(type.get(from));
      if (!list) return type.set(to, nullptr);
      Ref<Object> made = type.create();
      auto* copy = static_cast<ListBase*>(made.Get());
      // The copy gets a list of its own, and each item goes through CopyValue again, so a list of
      // nodes in the subtree becomes a list of their copies.
      for (int i = 0; i < list->Count(); ++i) CopyValue(*type.element, copy->AppendNew(), list->ItemAt(i));
      type.set(to, copy);
      break;
    }
    case Kind::Map: {
      auto* map = static_cast<MapBase*>(type.get(from));
      if (!map) return type.set(to, nullptr);
      Ref<Object> made = type.create();
      auto* copy = static_cast<MapBase*>(made.Get());
      for (int i = 0; i < map->Count(); ++i) {
        CopyValue(*type.element, copy->EnsureValue(map->KeyAt(i)), map->ValueAt(i));
      }
      type.set(to, copy);
      break;
    }
    default:
      type.copy(to, from);
  }
}

void Node::CopyFields() const {
  for (const EventBinding& binding : bindings_) {
    EventBinding copy = binding;
    // An event whose target lies in the copied subtree thus calls the copy's component, not the
    // original's.
    copy.target = static_cast<Component*>(TwinOf(binding.target.Get()));
    if (Object* named = binding.argument.AsObject()) copy.argument = Argument(TwinOf(named));
    twin_->bindings_.push_back(std::move(copy));
  }
  for (Component* component : components_) {
    if (!component->twin_) continue;
    for (const Field& field : component->GetType().Fields()) {
      CopyValue(*field.type, field.At(*component->twin_), field.At(static_cast<const Object&>(*component)));
    }
    // Copies of a template skip this, as its nodes are not live.
    if (live_) component->twin_->CopiedFrom(*component);
  }
  for (Node* child : children_) {
    if (child->twin_) child->CopyFields();
  }
}

void Node::ForgetTwins() const {
  twin_ = nullptr;
  for (Component* component : components_) component->twin_ = nullptr;
  for (Node* child : children_) child->ForgetTwins();
}

// The order matters. All twins must exist before fields are copied, as a field may point to a node
// further on. They are forgotten before Created runs, or a copy made in there could follow stale
// ones. Created comes before SetParent, which raises Enabled if the parent is active.
Node* Node::Copy(Node* parent) const {
  Node* copy = CopyTree();
  CopyFields();
  ForgetTwins();
  copy->CreateComponents();
  if (parent) copy->SetParent(parent);
  return copy;
}

void Node::CreateComponents() {
  // Set first: a component that a callback adds here gets its Created within AddComponent, and
  // created_ makes this loop skip it.
  live_ = true;
  for (size_t i = 0; i < components_.size(); ++i) {
    Component* component = components_[i];
    if (component->created_) continue;
    component->created_ = true;
    Guard(component->GetType().Name(), [&] { component->Created(); });
  }
  for (size_t i = 0; i < children_.size(); ++i) {
    if (!children_[i]->live_) children_[i]->CreateComponents();
  }
}

// --- destruction ---

void Node::MarkDoomed() {
  // Marks the whole subtree at once, so that a copy of a node above it, made before it is gone,
  // leaves it out.
  doomed_ = true;
  for (Component* component : components_) component->doomed_ = true;
  for (Node* child : children_) child->MarkDoomed();
}

void Node::Destroy() {
  if (doomed_) return;
  MarkDoomed();
  Graveyard::Doom(this);
}

void Node::DestroyNow() {
  // Asks removed_, not doomed_: a node that Destroy has only marked can still be destroyed here,
  // while a repeated call from its own callbacks ends.
  if (removed_) return;
  removed_ = true;
  MarkDoomed();
  UpdateActive(false);
  RaiseDestroyed();
  // Read after the callbacks, which may have moved the node, and before Detach clears it.
  Node* parent = parent_;
  Detach();
  Moments::ChildrenChanged(parent);
  Graveyard::Bury(this);
}

void Node::RaiseDestroyed() {
  for (size_t i = 0; i < components_.size(); ++i) {
    Component* component = components_[i];
    if (component->created_) Guard(component->GetType().Name(), [&] { component->Destroyed(); });
  }
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->RaiseDestroyed();
  // Only after the children's callbacks, so that handles to this node and its components are not
  // yet dropped while those run.
  for (Component* component : components_) component->DropHandles();
  DropHandles();
  // Matters for the children, on which DestroyNow was not called: a later call there does nothing.
  removed_ = true;
}

// --- events ---

bool Node::RaiseBound(std::string_view event, const Argument& value) {
  bool called = false;
  for (size_t i = 0; i < bindings_.size(); ++i) {
    EventBinding binding = bindings_[i];  // the callback may end this node
    // A binding without a target neither runs nor counts as a call in the result.
    if (!(binding.event == event) || !binding.target) continue;
    called = true;
    Argument argument;
    if (binding.source == EventBinding::Constant) argument = binding.argument;
    if (binding.source == EventBinding::Value) argument = value;
    if (binding.source == EventBinding::Self) argument = Argument(this);
    if (binding.source == EventBinding::Row) argument = Argument(RowAbove());
    Guard(Concat(name_, " ", event), [&] { binding.action->call(*binding.target, argument); });
    if (removed_) break;
  }
  return called;
}

// Begins with this node itself, so events of the row's own node get that row; null when there is
// none up to the root.
Component* Node::RowAbove() const {
  for (const Node* node = this; node; node = node->parent_) {
    for (Component* component : node->components_) {
      if (component->GetType().traits & Component::kIsRow) return component;
    }
  }
  return nullptr;
}

}  // namespace engine
