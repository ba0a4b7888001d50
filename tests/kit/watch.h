// Watches over every test, even those without a screen: gives each the same moment and the same luck, keeps
// its log in memory, and shows the end of it only when the test failed. An error line that the test didn't
// announce fails it.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace kit {

constexpr double kBeginning = 1800446400;  // of every test: a Wednesday's noon, 2027-01-20; the clock goes on

void ExpectError(std::string_view part);  // a line with this text must come, and is no fault
void ExpectErrors();                      // any may come: the test feeds what is broken
uint32_t Seed();                          // of the test's luck
std::string FirstError();                 // of this test until now; empty when there was none

void Watch();  // once, before the tests run

}  // namespace kit
