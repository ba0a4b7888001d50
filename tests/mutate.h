// Broken bytes for readers: each must answer with a value or its own error, never a crash or endless work.
#pragma once

#include <gtest/gtest.h>

#include <random>
#include <stdexcept>
#include <string>

// Calls read(bytes) with some thousand seeded mutations of the samples. Only runtime errors may come out:
// anything else is a fault of the reader.
template <class Read>
void ReadMutations(const std::vector<std::string>& samples, Read&& read, int rounds = 4000) {
  std::mt19937 random(12345);
  auto below = [&](size_t limit) { return limit ? size_t(random() % limit) : 0; };
  int read_well = 0;
  for (int round = 0; round < rounds; ++round) {
    std::string bytes = samples[below(samples.size())];
    for (size_t change = 1 + below(4); change > 0; --change) {
      size_t at = below(bytes.size());
      switch (below(6)) {
        case 0:
          bytes.resize(at);
          break;
        case 1:
          bytes.insert(at, 1, char(random()));
          break;
        case 2:
          bytes.erase(at, 1 + below(4));
          break;
        case 3:
          bytes.insert(at, bytes.substr(below(bytes.size()), below(40)));
          break;
        case 4:
          if (at < bytes.size()) bytes[at] = char(1 << below(8) ^ bytes[at]);
          break;
        default:
          if (at < bytes.size()) bytes[at] = "\xFF\x7F\x80\0"[below(4)];
      }
    }
    SCOPED_TRACE(round);
    try {
      read(bytes);
      ++read_well;
    } catch (const std::runtime_error&) {
    }
  }
  EXPECT_LT(read_well, rounds) << "no mutation was refused";
}
