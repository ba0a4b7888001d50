// The text side of the toolbox: count and level texts, colour marks, large numbers, names of players. It also
// picks by weight and interpolates along a line.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/object/collections.h"

namespace game {

// Every occurrence of the placeholder gets the value's text.
String Replace(const String& text, std::string_view placeholder, const String& value);
inline String Replace(const String& text, std::string_view placeholder, int64_t value) {
  return Replace(text, placeholder, String(Concat(value)));
}

namespace GameUtil {

inline constexpr const char* rareColors[] = {"472B0AFF", "088C0EFF", "0154A1FF",
                                             "C10088FF", "F75108FF", "EC920CFF"};
inline constexpr int LENGTH_用户名最小长度 = 4;
inline constexpr int LENGTH_用户名最大长度 = 20;

String 多语言替换X级(const String& number);
String 多语言替换级别X(const String& number);
String 多语言替换X只(const String& number);
String 多语言替换X个(const String& number);
String 多语言替换X张(const String& number);
String 替换回车(const String& text);  // "|" becomes a line break

// The older colour marks are "`c" with RRGGBB, and "`C"; texts of tables and servers still hold them.
String GetColorName(int id, const String& colour);
String GetStringWithColor(const String& text, int rare);
String AdjustOldTextWithColor(const String& text);

String BigNumberToString(int64_t number);  // "12万", or "123K" in other languages
String BigNumberToText(int number);        // for picture digits: ":;" stands for 万, ":<" for 亿
Colour Argb2Color(int argb);
String ToHex(const Colour& colour);  // "RRGGBBAA", for the marks of texts
int LinearEquations(int x, int x1, int y1, int x2, int y2);
float LinearEquations(float x, float x1, float y1, float x2, float y2);

int getTextLength(const String& text);  // width: 2 for every character above U+007F
bool CheckTextIsNum(const String& text);
// 0: fine; -1: a character that is not allowed; -2 too long; -3 too short; -4 none.
int UserTextValidityCheck(const String& text, int minWidth, int maxWidth);
// These two also tell the player what is wrong.
bool isValidity(const String& text);
bool Is合法用户名(const String& name);

// A weighted pick: the index, -1 of none; or the key, keys taken in their natural order.
int HitRates(const List<int>& weights);
int HitRates(const std::vector<double>& weights, double random);
template <class K>
K HitRates(const Map<K, int>& weights) {
  std::vector<K> keys;
  for (auto [key, weight] : weights) keys.push_back(key);
  std::sort(keys.begin(), keys.end());
  List<int> ordered = List<int>::NewEmpty();
  for (const K& key : keys) ordered.Add(weights.Get(key));
  int index = HitRates(ordered);
  return index < 0 ? K{} : keys[size_t(index)];
}

// As platforms number them; 40 is Simplified Chinese.
enum class SystemLanguage { English = 10, Chinese = 6, ChineseSimplified = 40, ChineseTraditional = 41 };
SystemLanguage GetSystemLanguage();
bool 中国内地();

}  // namespace GameUtil
}  // namespace game
