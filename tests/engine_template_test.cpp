/*
 * Builds node trees from template text and checks the nodes, component fields, bound events and
 * error messages that result. Open hands the text to a seed Template and copies it below top. The
 * fixture collects logged errors in a string and serves the piece behind TestBox from memory.
 */
#include <gtest/gtest.h>

#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"

using namespace engine;

namespace {

class Panel : public Component {
  TYPE(Panel, Component)
  FIELD(title, String);
  FIELD(count, int);
  FIELD(ok, Ptr<Node>);
  FIELD(rows, List<Ptr<Node>>);
  FIELD(other, Ptr<Node>);
  FIELD(colours, List<Colour>);
  int pressed = 0;
  ACTION(Press, int index) { pressed = index; }
};
REGISTER(Panel, "test.Panel")

class PanelRow : public Component {
  TYPE(PanelRow, Component)
  FIELD(panel, Ptr<Panel>);
};
REGISTER(PanelRow, "test.PanelRow")

struct TemplateTest : testing::Test {
  TemplateTest() {
    listener = SetLogListener([this](LogLevel level, std::string_view text) {
      if (level == LogLevel::Error) errors += Concat(text, "\n");
    });
    AddResourceSource([](std::string_view key, std::string& bytes) {
      if (key != "ui/pieces/testbox.piece") return false;
      bytes =
          "piece: text=nothing icon=none\nroot: size=10,20\n  label: PanelRow\n  icon: if=$icon\n"
          "  inside: slot=on tag=$text\n";
      return true;
    });
  }
  ~TemplateTest() override {
    // The listener refers to this fixture, so the former one must be back before the fixture is
    // gone.
    SetLogListener(listener);
    Stage::Clear();
  }
  Node* Open(std::string text) {
    seed->text = std::move(text);
    return seed->Copy(top);
  }
  LogListener listener;
  std::string errors;
  Ref<Template> seed = New<Template>();
  Node* top = [] {
    Node* node = Node::Make("top");
    Stage::Place(node);
    return node;
  }();
};

}  // namespace

TEST_F(TemplateTest, FieldsPiecesAndEvents) {
  Node* node = Open(
      "box: TestBox Panel text=hello size=30,40 title=\"a \\\"b\\\"\" count=3 other=inside/ok "
      "colours=#fff|#ff0000\n"
      "  ok: onClick=Press(7)\n"
      "  rows:\n"
      "    a:\n"
      "    b: anchor=topright at=-5,-5\n"
      "  @label: angle=5\n");
  EXPECT_EQ(errors, "");
  auto* panel = node->Get<Panel>();
  EXPECT_EQ(node->Size(), (Vec2{30, 40}));
  EXPECT_EQ(panel->title, "a \"b\"");
  EXPECT_EQ(panel->count, 3);
  Node* inside = node->Find("inside");
  EXPECT_EQ(inside->Tag(), "hello");
  // No word in the text sets this field: it is filled from the node of the same name, which went
  // into the slot inside the piece.
  EXPECT_EQ(panel->ok, inside->Find("ok"));
  EXPECT_EQ(panel->other, panel->ok);
  // A list takes the children of the node with its name, here a and b.
  EXPECT_EQ(panel->rows.Count(), 2);
  EXPECT_EQ(panel->colours[1], (Colour{1, 0, 0, 1}));
  EXPECT_EQ(node->Find("label")->Get<PanelRow>()->panel, panel);
  EXPECT_EQ(node->Find("label")->Angle(), 5);
  // The piece's default of none for icon makes its if fail, so the node is left out.
  EXPECT_EQ(node->Find("icon"), nullptr);
  panel->ok->RaiseBound("click");
  EXPECT_EQ(panel->pressed, 7);
}

TEST_F(TemplateTest, MistakesAreNamedAndSkipped) {
  Node* node = Open(
      "box: Panel Nonsense count=x missing=1\n"
      "  a: onClick=Nothing\n"
      "  ok:\n"
      "  ok:\n"
      "oops\n");
  ASSERT_TRUE(node);
  // These are a and both nodes called ok: a repeated name is reported but kept, while the broken
  // fifth line adds nothing.
  EXPECT_EQ(node->ChildCount(), 3);
  for (auto* part :
       {"line 1, : box: \"Nonsense\"", "count=x", "\"missing\"", "Nothing", "two nodes", "line 5: "}) {
    EXPECT_NE(errors.find(part), std::string::npos) << part << " in:\n" << errors;
  }
}
