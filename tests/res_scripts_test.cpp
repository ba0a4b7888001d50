/*
 * Runs small Lua modules through the script host and checks them by the lines they log and the
 * errors that come. Use() puts a module's text in place of the packed one, ScriptProxy nodes make
 * objects of its classes, and the fixture's log listener gathers what these say until Said() takes
 * it. Use() also drops the script environment, so it has to come before a test opens its nodes.
 */
#include "engine/resource/resource.h"
#include "kit/kit.h"
#include "res/scripts/script_host.h"
#include "res/scripts/script_proxy.h"

namespace game {
namespace {

class ScriptTest : public kit::ScreenTest {
 protected:
  // In place of the packed module while the text is not empty.
  static inline std::string module;
  std::vector<std::string> said;
  LogListener before;

  ScriptTest() {
    // The source is added once for the whole process and outlives each fixture, so it captures
    // nothing and reads the static text.
    static const bool added = [] {
      AddResourceSource([](std::string_view key, std::string& bytes) {
        // With an empty module the source declines, which leaves the key to the packed one.
        // Otherwise the other hotfix. keys get an empty text, so that nothing packed mixes with
        // the test's module.
        if (!key.starts_with("hotfix.") || module.empty()) return false;
        bytes = key == "hotfix.dll.bytes" ? module : "";
        return true;
      });
      return true;
    }();
    (void)added;
    before = SetLogListener([this](LogLevel level, std::string_view text) {
      said.emplace_back(text);
      if (before) before(level, text);
    });
  }
  // The order counts: scripts may still log while the stage is cleared, the listener holds this
  // and has to go before said does, and the empty text gives the packed module back to the next
  // test.
  ~ScriptTest() override {
    Stage::Clear();
    SetLogListener(before);
    Use("");
  }
  void Use(const std::string& text) {
    module = text;
    ForgetResources();
    ScriptHost::Forget();
  }
  // What the scripts said since the last look.
  std::string Said() {
    std::string all;
    for (const std::string& line : std::exchange(said, {})) all += line + "; ";
    return all;
  }
};

TEST_F(ScriptTest, MomentsReachTheMethodsThatAClassDeclares) {
  Use(R"(
    local Counter = class "Counter"
    function Counter:New() self.frames = 0; Log("new") end
    function Counter:Created() Log("created") end
    function Counter:Started() Log("started") end
    function Counter:Frame() self.frames = self.frames + 1; Log("frame " .. self.frames) end
    function Counter:Destroyed() Log("gone after " .. self.frames) end
    Counter.abc = method("int, string", function(self, abc, def) Log(abc .. "[" .. def .. "]") end)
    Counter.Enabled = method("int", function() Log("never: it takes no int") end))");
  // The line "1[]" comes from abc, called with 1 and an empty string between Started and the first
  // Frame. Enabled is declared with an int, so its signature doesn't match and it stays silent.
  Node* node = OpenText("a: ScriptProxy scriptName=Counter");
  Frames();
  EXPECT_EQ(Said(), "new; created; started; 1[]; frame 1; frame 2; ");
  Node* twin = node->Copy(ui);  // an object of its own
  EXPECT_EQ(Said(), "new; created; ");
  Frames();
  EXPECT_EQ(Said(), "started; 1[]; frame 3; frame 1; ");
  twin->DestroyNow();
  EXPECT_EQ(Said(), "gone after 1; ");
}

// Created loops inside a pcall that would swallow an ordinary error, so the stop has to get past
// it. Started wants 1000000000 bytes at once while Enabled gathers them by the million, so the
// limit must hold for the sum as well; each gives one of the two memory errors.
TEST_F(ScriptTest, AScriptThatNeverEndsOrNeverHasEnoughIsStopped) {
  Use(R"(
    local Greedy = class "Greedy"
    function Greedy:New() end
    function Greedy:Created() while true do pcall(function() while true do end end) end end
    function Greedy:Started() self.text = ("x"):rep(1000000000) end
    function Greedy:Enabled() local all = {}; while true do all[#all + 1] = ("x"):rep(1000000) .. #all end end
    function Greedy:Frame() Log("well") end)");
  ExpectError("runs too long");
  ExpectError("not enough memory");
  ExpectError("not enough memory");
  OpenText("a: ScriptProxy scriptName=Greedy");
  Said();
  Frames();
  EXPECT_EQ(Said(), "well; ") << "the others go on";
}

TEST_F(ScriptTest, ChangesAroundTheNodeAreHeardToo) {
  Use(R"(
    local Ear = class "Ear"
    function Ear:New() end
    function Ear:ApplicationQuits() Log("quits") end
    Ear.ApplicationPaused = method("bool", function(self, on) Log("paused " .. tostring(on)) end)
    Ear.ApplicationFocused = method("bool", function(self, on) Log("focused " .. tostring(on)) end)
    function Ear:ParentChanges() Log("leaves") end
    function Ear:ParentChanged() Log("moved") end
    function Ear:ChildrenChanged() Log("children") end
    function Ear:SizeChanged() Log("size") end
    function Ear:BecameVisible() Log("visible") end
    function Ear:BecameInvisible() Log("invisible") end)");
  OpenText(
      "a: size=10,10\n  b: size=10,10\n    ear: Image ScriptProxy scriptName=Ear size=10,10\n  c: "
      "size=10,10");
  Frames();
  EXPECT_EQ(Said(), "moved; visible; ");
  Moments::Pause(true);
  Moments::Focus(false);
  EXPECT_EQ(Said(), "paused true; focused false; ");
  // Only the node above ear moves, yet ear hears of it: a change further up counts, too.
  Find("b")->SetParent(Find("c"));
  EXPECT_EQ(Said(), "leaves; moved; ");
  Node* child = Node::Make("child", Find("ear"));
  EXPECT_EQ(Said(), "children; ");
  child->DestroyNow();
  EXPECT_EQ(Said(), "children; ");
  Find("ear")->SetSize({20, 20});
  Frames();
  EXPECT_EQ(Said(), "size; ");
  Find("c")->SetPosition({9999, 0});
  Frames();
  EXPECT_EQ(Said(), "invisible; ");
  Moments::Quit();
  EXPECT_EQ(Said(), "quits; ");
}

TEST_F(ScriptTest, ThePointerIsSeenAndLeftToOthers) {
  Use(R"(
    local Stone = class "Stone"
    for _, name in ipairs {"Enter", "Exit", "Down", "Up", "Click"} do
      Stone["Pointer" .. name] = function() Log(name) end
    end)");
  OpenText("a: Image Button size=100,100\n  b: Image ScriptProxy touchable=on size=80,80 scriptName=Stone");
  Frames();
  Said();
  Tap("b");
  Frames(2);
  std::string all = Said();
  for (const char* name : {"Enter", "Down", "Up", "Click", "Exit"})
    EXPECT_NE(all.find(name), all.npos) << all;
}

TEST_F(ScriptTest, WhatIsMissingIsSaidOnce) {
  Use(R"(local Needy = class "Needy"
    Needy.New = method("int", function() end)
    local Broken = class "Broken"
    function Broken:New() local none; none.x = 1 end)");
  ExpectError("未找到脚本类型: Nobody");
  OpenText("a: ScriptProxy scriptName=Nobody");
  ExpectError("未找到脚本类型的构造函数: Needy");
  OpenText("a: ScriptProxy scriptName=Needy");
  ExpectError("module:4: attempt to index a nil value (local 'none')");
  OpenText("a: ScriptProxy scriptName=Broken");
  Frames(3);
}

TEST_F(ScriptTest, AFaultyModuleIsReadOnce) {
  Use("local = 1");
  EXPECT_THROW(ScriptHost::Env(), std::runtime_error);
  // The second call gives an environment without types instead of throwing again, and the packed
  // module, which has this type, doesn't step in.
  EXPECT_FALSE(ScriptHost::Env().GetType("HoxFixCode.Abc"));
}

TEST_F(ScriptTest, ScriptsReachNothingOutside) {
  Use(R"(for _, name in ipairs {"io", "os", "package", "require", "debug", "load", "loadfile", "dofile"} do
           if _G[name] then Log_Error(name) end
         end)");
  ScriptHost::Env();
  EXPECT_EQ(Said(), "");
  Use("\x1bLua");  // byte code could break out
  EXPECT_THROW(ScriptHost::Env(), std::runtime_error);
}

TEST_F(ScriptTest, ThePackedModuleRuns) {
  ScriptEnvironment& env = ScriptHost::Env();
  // Methods are found by name and parameter types in their order: abc exists as "int,string", not
  // as "string,int".
  ScriptRef type = env.GetType("HoxFixCode.Abc");
  ASSERT_TRUE(type);
  EXPECT_FALSE(env.GetMethod(type, "abc", "string,int"));
  ScriptRef object = env.Invoke(ScriptHost::Context(), env.GetConstructor(type), nullptr);
  env.Invoke(ScriptHost::Context(), env.GetMethod(type, "abc", "int,string"), object, {5, String("x")});
  EXPECT_EQ(Said(), "11; ");
}

TEST_F(ScriptTest, FaultsNameTheFileThatTheyAreIn) {
  auto env = std::make_shared<ScriptEnvironment>(std::make_unique<ScriptHost::Logger>());
  try {
    env->LoadModule("do\n-- a\nend\ndo\n\nerror('oh')\nend", "2 a.lua\n5 pets/b.lua\n");
    FAIL();
  } catch (const std::runtime_error& fault) {
    EXPECT_STREQ(fault.what(), "pets/b.lua:2: oh");
  }
}

}  // namespace
}  // namespace game
