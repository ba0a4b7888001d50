// What every screen says to a rich player, what each of its buttons brings, and what it says while much is
// under way and after that has ended, stands in screens.txt:
//
//   Breed Breed: 繁殖中心 3级|可以繁殖的怪兽|…|(off: 上页)|1/9      the screen, its panels, their texts
//     |独角兽|60级|5                                                of a long one each row and part by itself
//     |铜矿石|!0 / !3                                               numbers in red
//     pictures > attack*3 nest*4                                    what it tells by these, and how often
//     右边/孵化/UI_按钮_绿l > InfoBox: 要先选两只怪兽               a button, and what wasn't there before
//
// A change that was meant is written there by
//
//   ISLAND_WRITE=1 scripts/run-tests build/release/tests/tests --gtest_filter='Screens/*'
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "core/random.h"
#include "data/player/enable.h"
#include "data/seeds/building_type.h"
#include "engine/draw/rich_text.h"
#include "kit/calls.h"
#include "kit/fits.h"
#include "kit/own_clock.h"
#include "kit/screens.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "places.h"
#include "server/competition/competition.h"
#include "server/marriage/marriage.h"
#include "server/village/island.h"
#include "server/workshops/gem_merchant.h"
#include "ui/lists/list_view_item.h"
#include "ui/panels/full_window.h"

using namespace game;
using server::BonDocument;

namespace {

// Nothing depends on how long a test takes, or on the seed of the run.
class SameDay : protected kit::OwnClock {
 protected:
  SameDay() { Random::Seed(1); }
};

// All but a few: the machine's wheel has another order each time, and the others tell what neighbours did a
// moment ago.
std::vector<std::string_view> Screens() {
  auto screens = kit::Screens();
  std::erase_if(screens, [](std::string_view name) {
    constexpr std::string_view kVary[] = {"GemMachine", "Guild", "GuildMain", "Message"};
    return std::ranges::count(kVary, name) > 0;
  });
  return screens;
}

class ScreensSaidTest : private SameDay,
                        public kit::ServerCallTest,
                        public testing::WithParamInterface<std::string_view> {
 protected:
  void BeforeFrame() override {
    GoOn(kFrame);
    ServerCallTest::BeforeFrame();
  }
  // In few frames.
  void Pass(float seconds) {
    constexpr float kLong = 0.1f;
    for (int frames = int(seconds / kLong + 0.5f); frames > 0; --frames) {
      GoOn(kLong);
      ServerCallTest::BeforeFrame();
      Stage::RunFrame(kLong);
      AfterFrame();
    }
  }

  // With everything open, and at all limits.
  void EnterAsTheRichOne() {
    constexpr int kPartner = 501;
    server.Misbehave("nothing", server::LocalServer::Fault::Empty);  // its refusals are written down, too
    FillLists();
    Build(Building_历练塔);
    Build(Building_鹊桥);
    WithPlayer([&](server::Call& call) {
      for (const auto& building : call.me["mybuildings"].AsBonDocument())
        server::Open(call, building.value.AsBonDocument());
      call.me.Set("myFurnace", BonDocument{{"doorId", 401},
                                           {"doorIdMax", 401},
                                           {"floorId", 40103},
                                           {"floorIdMax", 40103},
                                           {"lastDateline", server::Now()}});
      server::PreparedLadder(call).Set("times", 10);
      BonDocument missions = call.me.EnsureBonDocument("myMission");
      missions.Set("finished", Concat(missions["finished"].AsString(), "50014,"));  // the jeweller comes
      server::PrepareGemMachine(call);
      server::NewCouplePet(call.world, server::Unite(call.world, call.uId(), kPartner, 2), 20802);
    });
    EnterIsland();
    for (const auto& [id, feature] : Me().Enable()->enableInfos) feature->SetEnabled(true);
    Pass(1);
  }

  // --- reading ---

  struct Said {  // a text, or which button can't be used
    const Node* part;
    std::string text;
  };
  struct Panel {
    Ptr<Node> node;
    std::vector<Said> says;
  };
  using Shown = std::vector<Panel>;
  // The row that holds it, or else the part of its panel.
  static const Node* PartOf(const Node& node, const Node& panel) {
    const Node* part = &node;
    for (const Node* up = part; up != &panel; up = up->Parent()) {
      if (up->Get<ListViewItem>()) return up;
      if (up->Parent() != &panel && up->Parent()->Parent() == &panel) part = up;
    }
    return part;
  }
  // With "!" before each red number, such as what is missing for a price.
  static std::string WithRedMarked(const Text& text) {
    auto isDigit = [](const TextChar& sign) { return sign.code >= '0' && sign.code <= '9'; };
    std::string says = text.text.str();
    const auto [signs, styles] = ReadRichText(says, text.fontSize, text.bold, text.rich);
    for (size_t i = signs.size(); i-- > 0;) {
      if (!isDigit(signs[i]) || (i > 0 && isDigit(signs[i - 1]))) continue;
      const TextStyle& style = styles[signs[i].style];
      const Colour colour = style.coloured ? style.colour : text.colour;
      if (colour.r > 0.7f && std::max(colour.g, colour.b) < colour.r / 2) says.insert(signs[i].byte, "!");
    }
    return says;
  }
  static Shown Read() {
    Shown shown;
    for (Node* node : Panels()->Children()) {
      if (!node->IsActive() || node->Name() == "VillageUILoader") continue;
      Panel panel{node, {}};
      for (auto* part : node->GetAllBelow<Component>()) {
        auto* text = As<Text>(part);
        auto* button = As<Selectable>(part);
        if ((!text && !button) || !IsSeen(&part->Owner())) continue;
        if (button && !button->IsInteractable())
          panel.says.push_back({PartOf(part->Owner(), *node), "(off: " + part->Owner().Name().str() + ")"});
        if (text && !text->GetText().IsEmpty())
          panel.says.push_back({PartOf(part->Owner(), *node), kit::Plain({WithRedMarked(*text)})});
      }
      shown.push_back(panel);
    }
    return shown;
  }
  static const Panel* In(const Shown& shown, const Node* node) {
    auto found = std::ranges::find_if(shown, [&](const Panel& panel) { return panel.node.Get() == node; });
    return found == shown.end() ? nullptr : &*found;
  }
  static std::string Lines(const std::vector<Said>& says) {
    constexpr size_t kLong = 200;  // bytes
    std::string line, lines;
    for (size_t i = 0; i < says.size(); ++i) {
      line += (i == 0 ? "" : "|") + says[i].text;
      lines += (i == 0 ? "" : says[i].part == says[i - 1].part ? "|" : "\n    |") + says[i].text;
    }
    return line.size() > kLong ? lines : line;
  }
  // What it tells by pictures: heads, things, coins, stars. Frames and bars have margins.
  static std::string Pictures() {
    std::map<std::string, int> times;
    for (Node* panel : Panels()->Children()) {
      if (panel->Name() == "VillageUILoader") continue;
      for (auto* image : panel->GetAllBelow<Image>()) {
        if (!image->picture || image->picture->HasMargins() || !IsSeen(&image->Owner())) continue;
        ++times[std::filesystem::path(image->picture->path.str()).stem()];
      }
    }
    std::string line;
    for (const auto& [picture, count] : times)
      line += Concat(" ", picture, count > 1 ? String(Concat("*", count)) : "");
    return line.empty() ? "" : "  pictures >" + line + "\n";
  }
  // What wasn't there before.
  static std::string Since(const Shown& before) {
    std::string line;
    for (Panel& panel : Read()) {
      const Panel* old = In(before, panel.node.Get());
      for (const Said& said : old ? old->says : std::vector<Said>()) {
        auto same = std::ranges::find(panel.says, said.text, &Said::text);
        if (same != panel.says.end()) panel.says.erase(same);
      }
      if (!old || !panel.says.empty()) line += " " + panel.node->Name().str() + ": " + Lines(panel.says);
    }
    return line;
  }

  // --- tapping ---

  std::vector<std::pair<std::string, Node*>> Buttons() {
    std::vector<std::pair<std::string, Node*>> buttons;
    for (Node* panel : Panels()->Children()) {
      if (!panel->IsActive() || panel->Name() == "VillageUILoader") continue;
      for (const auto& button : ButtonsIn(panel)) {
        bool isKnown =
            std::ranges::any_of(buttons, [&](const auto& each) { return each.first == button.first; });
        if (!isKnown) buttons.push_back(button);
      }
    }
    return buttons;
  }
  using Way = std::vector<std::string>;  // buttons, one after the other
  // Opens the screen again and taps the way; returns what was there before the last tap, which changes
  // nothing at the server.
  Shown Go(const Way& way) {
    WaitForAnswer(kit::CloseAll);
    Pass(0.4f);
    server::FillDisk(false);
    Random::Replay luck(++opened);  // the client's, whatever was drawn on the way
    OpenScreen(GetParam());
    Pass(1.5f);
    if (TryFind("Dialogue")) ReadDialogue();
    Shown before;
    for (size_t i = 0; i < way.size(); ++i) {
      server::FillDisk(i + 1 == way.size());
      before = Read();
      for (const auto& [path, button] : Buttons()) {
        if (path != way[i]) continue;
        TapAt(OnScreen(button).Centre());
        break;
      }
      Pass(1);
    }
    fits.Look(*Panels());
    return before;
  }
  // What lies at the end of the way; from the screen and its pages each button is tried.
  std::string Tell(const Way& way = {}) {
    constexpr size_t kDeep = 2;
    constexpr std::string_view kLogOut = "窗口/listTrs/系统/出";
    Shown before = Go(way);
    std::string told = Since(before) + "\n";
    // The same panels, or a window that doesn't open by its name.
    bool isPage = std::ranges::all_of(Read(), [&](const Panel& panel) {
      Node* node = panel.node.Get();
      return In(before, node) ||
             (FullWindowManager::Instence()->Contains(node) && !HasScreen(node->Name().view()));
    });
    if (!way.empty() && (!isPage || told == "\n" || way.size() == kDeep)) return told;
    if (way.empty()) told += Pictures();
    std::vector<std::string> paths;
    for (const auto& [path, button] : Buttons()) {
      if (path != kLogOut && tried.insert(path).second) paths.push_back(path);
    }
    for (const std::string& path : paths) {
      Way next = way;
      next.push_back(path);
      std::string brought = Tell(next);
      if (brought != "\n") told += std::string(next.size() * 2, ' ') + path + " >" + brought;
    }
    return told;
  }
  std::set<std::string> tried;
  uint32_t opened = 0;  // number of screens opened
  kit::Fits fits;
  // The same while much is under way, and when that ends before the player's eyes.
  std::string TellClocks() {
    constexpr int kOld = 1, kOther = 4;  // pets
    Go({});
    std::string idle = Since({});
    for (const Ref<Base_Upload>& request : std::initializer_list<Ref<Base_Upload>>{
             New<UL_villagecp_trade_sendtrade>(), New<UL_villagecp_escort_escort>(0, 0),
             New<UL_villagecp_ladder_attack>(Me().myformation),
             New<UL_villagecp_breed_breed>(1, kOld, kOther, 0, 0),
             New<UL_villagecp_magicspace2_addExpByMagic>(kOld, 1, nullptr)}) {
      BonDocument reply = Answer(request);
      EXPECT_EQ(reply.GetInt("code"), 0) << request->GetType().Name() << reply["message"].AsString().str();
    }
    ChangePlayer([](BonDocument player) { Put(player, "myEscort/robDateline", server::Now() + kHour); });
    Reload();
    Go({});
    std::string busy = Since({});
    GoOn(8 * kHour);
    Pass(3);
    std::string done = Since({});
    return (busy == idle ? "" : "  busy >" + busy + "\n") + (done == busy ? "" : "  done >" + done + "\n");
  }

  // --- the file ---

  static constexpr const char* kFile = SOURCE_DIR "/tests/screens.txt";
  using Written = std::map<std::string, std::string, std::less<>>;
  static Written ReadFile() {
    Written written;
    std::ifstream file(kFile);
    std::string screen;
    for (std::string line; std::getline(file, line);) {
      if (!line.starts_with(' ')) screen = line.substr(0, line.find(' '));
      written[screen] += line + "\n";
    }
    return written;
  }
  static void Write(const std::string& told) {
    int lock = open(kFile, O_RDWR | O_CREAT, 0644);  // others write at the same time
    flock(lock, LOCK_EX);
    Written all = ReadFile();
    auto screens = Screens();
    std::erase_if(all, [&](const auto& each) { return std::ranges::count(screens, each.first) == 0; });
    all[std::string(GetParam())] = told;
    std::ofstream file(kFile);
    for (const auto& [screen, lines] : all) file << lines;
    file.close();
    close(lock);
  }
};

}  // namespace

TEST_P(ScreensSaidTest, IsWritten) {
  EnterAsTheRichOne();
  std::string told = std::string(GetParam()) + Tell();
  told += TellClocks();
  if (getenv("ISLAND_WRITE")) return Write(told);
  std::string difference =
      kit::Difference(GetParam(), ReadFile()[std::string(GetParam())], told, std::vector<kit::MayDiffer>());
  EXPECT_TRUE(difference.empty()) << difference << "\nIf that was meant, write tests/screens.txt anew:\n"
                                  << "ISLAND_WRITE=1 scripts/run-tests build/release/tests/tests "
                                     "--gtest_filter='Screens/*'";
}

INSTANTIATE_TEST_SUITE_P(Screens, ScreensSaidTest, testing::ValuesIn(Screens()),
                         [](const auto& screen) { return std::string(screen.param); });
