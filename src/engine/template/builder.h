// Makes nodes from a template's lines. Used by template.cpp only.
#pragma once

#include <string>
#include <vector>

#include "engine/template/source.h"
#include "engine/tree/node.h"

namespace engine {

class TemplateBuilder {
 public:
  explicit TemplateBuilder(std::string file) : file_(std::move(file)) {}
  std::vector<Node*> Build(const std::vector<TemplateLine>& lines);

 private:
  struct Setting {  // a field or event that needs the whole tree
    Component* component;
    Node* node;
    const Field* field;
    std::string key, value;
    int line;
    std::string file;
  };

  Node* MakeNode(const TemplateLine& line, Node* parent, int depth);
  Node* MakePiece(const std::string& kind, const TemplateLine& use, Node* parent, int depth, Node*& slot,
                  std::vector<TemplateProperty>& properties);
  // What stands below the line; new nodes go into the slot.
  void AddChildren(const TemplateLine& line, Node* node, Node* slot, int depth);
  void ChangeExisting(const TemplateLine& line, Node* below, int depth);
  void AddComponents(const TemplateLine& line, Node* node);
  void SetProperties(const TemplateLine& line, const std::vector<TemplateProperty>& properties, Node* node,
                     Component* only);
  bool SetOnNode(Node* node, const TemplateProperty& property);
  void SetField(Component* component, const Field& field, const TemplateProperty& property, int line);
  bool SetPlainValue(const ValueType& type, void* value, std::string_view text);

  void BindByName(Node* node);
  void BindField(Component* component, const Field& field);
  void SetReference(const Setting& setting);
  void BindEvent(const Setting& setting);
  static Object* Target(Node* node, const ValueType& type);

  void Error(int line, const Node* node, std::string_view text);

  std::string file_;
  std::vector<Setting> later_;
  std::vector<std::pair<Component*, const Field*>> set_;  // fields that the text names
  Node* slot_ = nullptr;                                  // named by the piece that is being made
  Node* madeSlot_ = nullptr;                              // where the children of the node made last would go
};

}  // namespace engine
