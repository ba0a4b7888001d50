/*
 * Pins which pieces and numbers come out of separated text, including empty pieces, spaces and bad
 * digits.
 */
#include <gtest/gtest.h>

#include "core/text/split.h"

using namespace game;

TEST(CompactText, PiecesAndNumbers) {
  EXPECT_EQ(Split("", ',').size(), 1u);
  EXPECT_EQ(Split("a,,b,", ',').size(), 4u);
  EXPECT_EQ(SplitFilled(" a , ,b,", ','), (std::vector<std::string_view>{"a", "b"}));
  // 9999999999 overflows an int and is dropped like x.
  EXPECT_EQ(SplitInts("3,, 7 ,x,9999999999,-2", ','), (std::vector<int>{3, 7, -2}));
  EXPECT_FALSE(ParseInt("12a") || ParseInt("") || ParseInt("+-3") || ParseInt("--3"));
  EXPECT_TRUE(HasPiece("12, 3", ',', "3"));
  EXPECT_FALSE(HasPiece("12,3", ',', "1"));
}
