// Prints the days of a simulated life, to judge the numbers of the design tables by. See player.h.
#include <cstdio>
#include <cstdlib>

#include "core/random.h"
#include "life/player.h"

int main(int count, char** arguments) {
  // Minutes count from midnight, so 310 is 5:10 and 730 is 12:10.
  const life::Habits players[] = {{{0, 10, 300, 310, 720, 730}, true},
                                  {{0, 10, 720, 730}, true},
                                  {{10, 300}, false},
                                  {{0, 10, 720, 730}, true, true},
                                  {{720, 730, 740}, true}};
  auto number = [&](int i, int otherwise) { return count > i ? std::atoi(arguments[i]) : otherwise; };
  int days = number(2, 30), luck = number(3, 1), who = number(4, 1);
  // This must come before players[who - 1] is read. Text that is no number becomes 0 in atoi, so
  // as a player it ends here too.
  if (count < 2 || who < 1 || who > 5)
    return std::fprintf(stderr, "usage: life folder-of-the-server [days] [luck] [player 1 to 5]\n"), 2;
  // Seeded before the player is made, so that the whole life runs after the seed.
  game::Random::Seed(uint32_t(luck));
  life::Player player(arguments[1], players[who - 1]);
  std::printf(
      " day level  stages won     gold  diamonds  white to orange   power   cups  lost/of   武道大会     "
      "新人王大赛   new\n");
  for (int day = 1; day <= days; ++day) {
    std::printf("%4d %s\n", day, player.Live().c_str());
    // Shows each day at once, even through a pipe.
    std::fflush(stdout);
  }
}
