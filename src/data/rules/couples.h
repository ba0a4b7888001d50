// Couples, their weddings and their pets.
#pragma once

namespace game::CoupleRules {

constexpr int kFirstWedding = 9, kLastWedding = 20;  // begin at these hours, and at each between them
constexpr int kWeddingGift = 10000;                  // gold, from each guest
constexpr int kForgotten = 5;                        // days without the partner after which a divorce is free

// Feeding a pet.
constexpr int kBreakfast = 9, kDinner = 15;  // hours
constexpr int kFull = 100;
constexpr int kFirstMeal = 1, kBothMeals = 5;  // intimacy for the first partner who feeds it, and the second

}  // namespace game::CoupleRules
