/*
 * Pins down how String tells none from empty, measures length and joins numbers.
 */
#include <gtest/gtest.h>

#include "engine/object/string.h"

using engine::Concat;
using engine::String;

TEST(String, NoneDiffersFromEmpty) {
  EXPECT_FALSE(String() == String(""));
  EXPECT_FALSE(String() == "");
  EXPECT_TRUE(String() == nullptr);
  EXPECT_TRUE(String("").IsEmpty());
}

TEST(String, CountsSixteenBitUnits) {
  // One for a, two for 怪兽 and two for 🐉, a surrogate pair.
  EXPECT_EQ(String("a怪兽🐉").Length(), 5);
}

TEST(String, ConcatWritesNumbersShortly) {
  EXPECT_EQ(Concat("a", 1, ' ', 0.1f, ' ', 2.0, String("怪")), "a1 0.1 2怪");
}
