// Prints the days of a simulated life, to judge the numbers of the design tables by. See player.h.
#include <cstdio>
#include <cstdlib>

#include "core/random.h"
#include "life/player.h"

int main(int count, char** arguments) {
  if (count < 2) return std::fprintf(stderr, "usage: life folder-of-the-server [days] [luck]\n"), 2;
  int days = count > 2 ? std::atoi(arguments[2]) : 30;
  game::Random::Seed(uint32_t(count > 3 ? std::atoi(arguments[3]) : 1));
  life::Player player(arguments[1]);
  std::printf(" day level  stages won     gold  diamonds  white to orange   power  new\n");
  for (int day = 1; day <= days; ++day) {
    std::printf("%4d %s\n", day, player.Live().c_str());
    std::fflush(stdout);
  }
}
