// The tree: named nodes with a rectangle, ordered children and components.
//
// Child order is drawing order, and often data. Hold nodes as Ptr<Node>; raw pointers are for use within a
// call.
//
//   Node* row = seed->Copy(list);                      // a copy of any live node or loaded template
//   row->Find("名字/底")->Get<Text>()->SetText(...)    // by path
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"
#include "engine/object/collections.h"
#include "engine/tree/component.h"

namespace engine {

// A widget's event that calls an operation of a component, as the template says.
struct EventBinding {
  String event;  // "click", "change", ...
  Ptr<Component> target;
  const Action* action = nullptr;
  Argument argument;  // when `source` is Constant
  enum Source : uint8_t {
    None,
    Constant,
    Value,
    Self,
    Row
  } source = None;  // Value: what the event brings;
                    // Self: the widget's node; Row: the nearest list row above it
};

class Node final : public Object {
  TYPE(Node, Object)

  // A new node below `parent`; without one it is loose: it exists, but is neither drawn nor stepped until
  // SetParent or Stage::Place puts it somewhere.
  static Node* Make(const String& name, Node* parent = nullptr);

  const String& Name() const { return name_; }
  void SetName(const String& name) { name_ = name; }
  const String& Tag() const { return tag_; }
  int Layer() const { return layer_; }
  void SetLayer(int layer) { layer_ = layer; }  // of this node alone

  // Its own switch; IsActive needs all nodes above to be on, and a place on the stage.
  bool IsActiveSelf() const { return activeSelf_; }
  bool IsActive() const { return active_; }
  void SetActive(bool active);

  // --- family ---
  Node* Parent() const;  // none for a top node and a loose one
  bool IsTop() const;
  Node* Top();  // the highest node above this one, or itself
  int ChildCount() const { return int(children_.size()); }
  Node* Child(int index) const;
  const std::vector<Node*>& Children() const { return children_; }  // do not add or remove while walking it
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // beyond the end: last
  void MoveToFront() { SetSiblingIndex(INT32_MAX); }
  void MoveToBack() { SetSiblingIndex(0); }
  // Keeps where it is drawn, or keeps its numbers relative to the parent. None makes it a top node.
  enum class Keep { Local, World };
  void SetParent(Node* parent, Keep keep = Keep::Local);
  bool IsBelow(const Node* ancestor) const;  // itself counts

  // "a/b/c", inactive nodes too; "(Clone)" at the end of a name is ignored. None when missing.
  Node* Find(std::string_view path) const;
  // The child or path first, then the first node of that name below, depth first.
  Node* FindDeep(std::string_view name) const;

  // --- components ---
  template <class T>
  T* Add() {
    return static_cast<T*>(AddComponent(TypeOf<T>()));
  }
  Component* AddComponent(const Type& type);
  const std::vector<Component*>& Components() const { return components_; }
  // By class or any class derived from it; interfaces that aren't Objects work, too.
  template <class T>
  T* Get() const {
    for (Component* component : components_) {
      if (T* found = Cast<T>(component)) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  T* GetAbove(bool self = true) const {  // nearest, upwards
    for (const Node* node = self ? this : Parent(); node; node = node->Parent()) {
      if (T* found = node->Get<T>()) return found;
    }
    return nullptr;
  }
  enum class Which { Active, All };
  template <class T>
  T* GetBelow(Which which = Which::Active) const {  // itself first, then depth first in child order
    if (which == Which::Active && !activeSelf_) return nullptr;
    if (T* found = Get<T>()) return found;
    for (Node* child : children_) {
      if (T* found = child->GetBelow<T>(which)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllBelow(Which which = Which::Active) const {
    std::vector<T*> found;
    CollectBelow(which, found);
    return found;
  }

  // --- placement ---
  // The anchors name a rectangle inside the parent's, from 0,0 (lower left) to 1,1; `size` is added to it;
  // `position` leads from the anchors' pivot point to the node's pivot. All is right whenever it is read.
  struct Placement {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 position, size, scale{1, 1};
    float angle = 0;
    float z = 0;
  };
  const Placement& Place() const { return placement_; }
  void SetPlace(const Placement& placement) { placement_ = placement; }
  Vec2 Position() const { return placement_.position; }
  void SetPosition(Vec2 position) { placement_.position = position; }
  Vec2 Pivot() const { return placement_.pivot; }
  void SetPivot(Vec2 pivot) { placement_.pivot = pivot; }  // the rectangle moves
  void SetAnchors(Vec2 min, Vec2 max) { placement_.anchorMin = min, placement_.anchorMax = max; }
  void SetSizeDelta(Vec2 size) { placement_.size = size; }
  // Distances of the lower left and upper right corners from the anchors'.
  Vec2 OffsetMin() const;
  Vec2 OffsetMax() const;
  void SetOffsets(Vec2 min, Vec2 max);
  Vec2 Scale() const { return placement_.scale; }
  void SetScale(Vec2 scale) { placement_.scale = scale; }
  void SetScale(float scale) { placement_.scale = {scale, scale}; }
  float Angle() const { return placement_.angle; }
  void SetAngle(float degrees) { placement_.angle = degrees; }
  float Z() const { return placement_.z; }
  void SetZ(float z) { placement_.z = z; }

  Vec2 Size() const;           // of the rectangle, unscaled
  void SetSize(Vec2 size);     // whatever the anchors are
  Rect LocalRect() const;      // around the pivot at 0,0
  Vec2 LocalPosition() const;  // of the pivot, from the parent's pivot
  void SetLocalPosition(Vec2 position);
  Matrix LocalMatrix() const;
  Matrix WorldMatrix() const;
  Vec2 WorldPosition() const;
  void SetWorldPosition(Vec2 position);
  Vec2 WorldScale() const;  // lengths of the world matrix's axes, negative x when mirrored
  Vec2 ToWorld(Vec2 local) const { return WorldMatrix().Apply(local); }
  Vec2 ToLocal(Vec2 world) const { return WorldMatrix().Inverse().Apply(world); }
  Rect WorldRect() const;  // the upright rectangle around it
  bool ContainsWorld(Vec2 world) const { return LocalRect().Contains(ToLocal(world)); }

  // --- birth and death ---
  // A deep copy with everything a template can set; references into the copied subtree point into the copy,
  // others stay. Components are created, then the copy is placed below `parent` (none: it stays loose).
  Node* Copy(Node* parent = nullptr) const;
  // Gets no more steps, but exists and counts as a child until the end of the frame's work.
  void Destroy();
  // Gone at once: handles to it and everything below are none. Its memory lasts until the frame has ended.
  void DestroyNow();
  bool IsDoomed() const { return doomed_; }

  std::vector<EventBinding>& Bindings() { return bindings_; }
  // Calls what the template binds to an event of this node; true if anything was bound.
  bool RaiseBound(std::string_view event, const Argument& value = {});

  // Marks of the drawing walk: what lies below is drawn by sorting order, then z (smaller is nearer), not by
  // tree order; see draw/.
  bool IsField() const { return field_; }
  void SetField(bool field) { field_ = field; }
  int Order() const { return order_; }
  void SetOrder(int order) { order_ = order; }

 private:
  friend class Stage;
  friend class Steps;
  friend class Graveyard;
  friend class Component;
  friend class Template;
  friend class TemplateBuilder;

  Node() = default;
  ~Node() override;
  template <class T>
  static T* Cast(Component* component) {
    if constexpr (std::is_base_of_v<Object, T>)
      return As<T>(component);
    else
      return dynamic_cast<T*>(component);
  }
  template <class T>
  void CollectBelow(Which which, std::vector<T*>& found) const {
    if (which == Which::Active && !activeSelf_) return;
    for (Component* component : components_) {
      if (T* match = Cast<T>(component)) found.push_back(match);
    }
    for (Node* child : children_) child->CollectBelow(which, found);
  }
  // activity
  void UpdateActive(bool parentActive);  // raises Enabled and Disabled
  void UpdateComponent(Component* component);
  void Detach();
  void PlaceInWorld(const Matrix& world);
  // birth
  Component* NewComponent(const Type& type);
  void CreateComponents();  // raises Created below, once each
  Node* CopyTree() const;   // sets the twins
  void CopyFields() const;  // reads them
  void ForgetTwins() const;
  static Object* TwinOf(Object* target);
  static void CopyValue(const ValueType& type, void* to, const void* from);
  // death
  void MarkDoomed();
  void RaiseDestroyed();
  void RemoveComponent(Component* component);
  Component* RowAbove() const;

  String name_;
  String tag_;
  Placement placement_;
  Node* parent_ = nullptr;
  std::vector<Node*> children_;
  std::vector<Component*> components_;
  std::vector<EventBinding> bindings_;
  int layer_ = 0;
  int order_ = 0;
  mutable Node* twin_ = nullptr;  // its copy, while a copy is being made
  bool activeSelf_ = true;
  bool active_ = false;
  bool live_ = false;  // its components were created: no mere template
  bool doomed_ = false;
  bool removed_ = false;
  bool field_ = false;
};

template <class T>
T* Component::Get() const {
  return Owner().Get<T>();
}

}  // namespace engine
