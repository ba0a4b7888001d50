// The week's two games, 怪兽抓抓乐 and 宝藏挖挖乐.
#pragma once

namespace game::EventRules {

constexpr int kStages = 9;

}  // namespace game::EventRules
