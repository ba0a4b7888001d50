// Masters and disciples.
#pragma once

namespace game::MentorshipRules {

constexpr int kDisciples = 3;     // that a master has at once
constexpr int kLessons = 3;       // that he gives in a day
constexpr int kCloseness = 10;    // at most
constexpr int kGraduatesAt = 60;  // the disciple's level

}  // namespace game::MentorshipRules
