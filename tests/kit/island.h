// Tests of a player at home: a new player of the local server, signed in, with the records and tables loaded.
//
//   TEST_F(FarmTest, Sows) {
//     ChangePlayer([](server::BonDocument player) { player.Set("money", 10); });   // before signing in
//     EnterIsland();
//     TapBuilding(4001);
//   }
#pragma once

#include "kit/server.h"
#include "ui/screens.h"

namespace game {
class BuildingLogic;
class FarmWorldView;
class FightUI;
class GD_Role;
struct EnterGame;
}  // namespace game

namespace kit {

class IslandTest : public ServerTest {
 public:
  static server::BonDocument Building(int mybId, int bId, const char* place);  // a record, for the player's

 protected:
  bool isNewcomer = false;  // set it to be taught by the guide; others have been, and their features are open
  void SignIn();            // no screen
  void EnterIsland();       // with the village on the screen; signs in if need be
  // At the server. After signing in, call Reload to have the client see it.
  void ChangePlayer(const std::function<void(server::BonDocument player)>& change);
  void Reload();
  // With the server's own functions, which take a call of the player's.
  void WithPlayer(const std::function<void(server::Call& call)>& act);
  // An island with nothing but these.
  void EnterWith(std::initializer_list<server::BonDocument> buildings);
  // One more at the server, with all that opens with it.
  void Build(int bId, int level = 1);

  // Opens a screen by its name, as OpenScreen does, and gives its panel.
  template <class T>
  T* OpenPanel(const char* screen, const game::Argument& argument = {},
               std::source_location where = std::source_location::current()) {
    if (!game::MainData::role) SignIn();
    game::OpenScreen(screen, argument);
    return AwaitPanel<T>(where);
  }
  // The panel with this component, once it has come and stands still.
  template <class T>
  T* AwaitPanel(std::source_location where = std::source_location::current()) {
    WaitForAnswer([] { return Panels()->GetBelow<T>(); }, 15, where);
    WaitForServer(where);
    Wait(0.8f);
    return Panels()->GetBelow<T>();
  }
  static engine::Node* Panels();  // where they all lie
  static bool IsSeen(engine::Node* node);
  // All that a finger can press in a panel, by its path there; of the rows of a list the first.
  static std::vector<std::pair<std::string, engine::Node*>> ButtonsIn(engine::Node* panel);

  game::FarmWorldView& View();
  game::GD_Role& Me();
  // How far a target of the day has come. What was done before the first call may not have been counted.
  int CountedToday(std::string_view target);
  game::BuildingLogic* Building(int bId);  // the first one of that kind; fails the test when there is none
  void TapBuilding(int bId);               // brings it to the middle first
  void TapMenu(const char* command);       // of the open menu, by its name
  void ReadDialogue();                     // waits for it, and taps until it is over
  // From the moment at which a battle was asked for; skips to its result, and leaves that on the screen.
  game::FightUI& WatchFight();
  void LeaveFight();  // by the result's own button
  void Attack();      // with the formation offered; does nothing where none is asked for
 private:
  void SkipLessons();
};

}  // namespace kit
