/*
 * Builds display texts and holds small helpers for numbers, colours, names and weighted picks.
 * Replace is the base of the count texts, of line breaks and of the colour conversion, which turns
 * the marks that GetColorName writes into tags like those of GetStringWithColor. The language of
 * the device decides how BigNumberToString shortens and what 中国内地 answers.
 */
#include "core/text_util.h"

#include <cstdio>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "platform/device.h"

namespace game {

String Replace(const String& text, std::string_view placeholder, const String& value) {
  // An empty placeholder would be found at 0 forever.
  if (placeholder.empty() || text.view().find(placeholder) == std::string_view::npos) return text;
  std::string out;
  std::string_view rest = text;
  for (size_t at; (at = rest.find(placeholder)) != std::string_view::npos;) {
    out.append(rest.substr(0, at)).append(value.view());
    // The search goes on behind the placeholder, so a value that contains it is not replaced
    // again.
    rest.remove_prefix(at + placeholder.size());
  }
  return out.append(rest);
}

namespace GameUtil {

static String Count(const char* key, const String& number) {
  return Replace(Lng::GetText(key), "$0", number);
}

String 多语言替换X级(const String& number) {
  return Count("Main.X级", number);
}
String 多语言替换级别X(const String& number) {
  return Count("Main.X级", number);
}
String 多语言替换X只(const String& number) {
  return Count("Main.X只", number);
}
String 多语言替换X个(const String& number) {
  return Count("Main.X个", number);
}
String 多语言替换X张(const String& number) {
  return Count("Main.X张", number);
}
String 替换回车(const String& text) {
  return Replace(text, "|", String("\r\n"));
}

// Pass the colour as six digits without alpha: AdjustOldTextWithColor reads exactly six and adds
// ff itself.
String GetColorName(int id, const String& colour) {
  return Concat("`c", colour, MainData::GetIdentifyName(id), "`C");
}

String GetStringWithColor(const String& text, int rare) {
  return Concat("<color=#", rareColors[std::clamp(rare, 0, 5)], ">", text, "</color>");
}

// Each piece runs from one head to just before the next. "`cFF0000Hi" becomes
// "<color=#FF0000ff>Hi</color>", the missing close being added.
String AdjustOldTextWithColor(const String& text) {
  constexpr std::string_view head = "`c", close = "`C";
  std::string_view rest = text;
  size_t at = rest.find(head);
  if (at == std::string_view::npos) return Replace(text, close, String("</color>"));
  std::string out(rest.substr(0, at));
  rest.remove_prefix(at);
  while (!rest.empty()) {  // rest begins with a head
    // Starts behind the head at the front, or it would find that one again; with no further head
    // the piece takes the rest.
    size_t next = std::min(rest.find(head, head.size()), rest.size());
    std::string_view piece = rest.substr(head.size(), next - head.size());
    rest.remove_prefix(next);
    bool whole = piece.size() >= 6 &&
                 piece.substr(0, 6).find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
    if (piece.empty() && rest.empty()) break;  // a mark that was cut off
    if (!whole) {                              // no colour follows: the text stays as it is
      out.append(head).append(piece);
      continue;
    }
    out.append("<color=#").append(piece.substr(0, 6)).append("ff>").append(piece.substr(6));
    if (piece.find(close) == std::string_view::npos) out.append(close);  // closed before the next one opens
  }
  return Replace(String(out), close, String("</color>"));
}

// Shortened values are cut, not rounded: 129999 becomes 12 with the text for 万 in Chinese, and
// 129K otherwise.
String BigNumberToString(int64_t n) {
  SystemLanguage language = GetSystemLanguage();
  bool chinese = language == SystemLanguage::Chinese || language == SystemLanguage::ChineseSimplified ||
                 language == SystemLanguage::ChineseTraditional;
  if (chinese) {
    if (n <= 99999) return Concat(n);
    if (n <= 99999999) return Concat(n / 10000, Lng::GetText("UI.万"));
    return Concat(n / 100000000, Lng::GetText("UI.亿"));
  }
  if (n <= 9999) return Concat(n);
  return n <= 9999999 ? Concat(n / 1000, "K") : Concat(n / 1000000, "M");
}

String BigNumberToText(int n) {
  if (n < 100000) return Concat(n);
  return n < 100000000 ? Concat(n / 10000, ":;") : Concat(n / 100000000, ":<");
}

String ToHex(const Colour& colour) {
  char text[9];
  // Clamped first, so each part fits two digits and the text its nine chars; 0.5 rounds to 128,
  // "80".
  auto part = [](float value) { return unsigned(Clamp(value, 0, 1) * 255 + 0.5f); };
  std::snprintf(text, sizeof text, "%02X%02X%02X%02X", part(colour.r), part(colour.g), part(colour.b),
                part(colour.a));
  return text;
}

Colour Argb2Color(int argb) {
  auto part = [&](int shift) { return float(uint32_t(argb) >> shift & 255) / 255; };
  return {part(16), part(8), part(0), part(24)};
}

int LinearEquations(int x, int x1, int y1, int x2, int y2) {
  if (x1 == x2) return y1;
  // Works in double and cuts towards zero: x 5 between (0, 0) and (10, 3) gives 1. Outside the two
  // points the line goes on.
  return int(y1 + double(x - x1) * (y1 - y2) / (x1 - x2));
}
float LinearEquations(float x, float x1, float y1, float x2, float y2) {
  return x1 == x2 ? y1 : y1 + (x - x1) * (y1 - y2) / (x1 - x2);
}

// Continuation bytes, 0x80 to 0xBF, add nothing, so "a万" is 3 wide.
int getTextLength(const String& text) {
  int width = 0;
  for (unsigned char byte : text.view()) {
    if (byte < 0x80)
      width += 1;
    else if (byte >= 0xF0)
      width += 4;  // two units of 16 bits
    else if (byte >= 0xC0)
      width += 2;
  }
  return width;
}

bool CheckTextIsNum(const String& text) {
  return text.view().find_first_not_of("0123456789") == std::string_view::npos;
}

// The first failing check wins: a text that is too short and also has a bad character gives -3.
// Spaces may stand only inside.
int UserTextValidityCheck(const String& text, int minWidth, int maxWidth) {
  if (text.IsNone()) return -4;
  int width = getTextLength(text);
  if (width < minWidth) return -3;
  if (width > maxWidth) return -2;
  std::string_view all = text;
  for (size_t i = 0; i < all.size(); ++i) {
    unsigned char c = (unsigned char)all[i];
    bool allowed = c >= 0x80 || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
                   (c == ' ' && i > 0 && i + 1 < all.size());
    if (!allowed) return -1;
  }
  return 0;
}

int HitRates(const std::vector<double>& weights, double random) {
  double total = 0, sum = 0;
  for (double weight : weights) total += weight;
  for (size_t i = 0; i < weights.size(); ++i) {
    sum += weights[i];
    // Strictly less, so a leading weight of 0 is passed over even at random 0; weights 1 and 3
    // with 0.25 give index 1.
    if (total * random < sum) return int(i);
  }
  // Reached when random is 1 or the weights are all 0: the last index, and -1 for an empty list.
  return int(weights.size()) - 1;
}

int HitRates(const List<int>& weights) {
  std::vector<double> plain;
  for (int weight : weights) plain.push_back(weight);
  return HitRates(plain, Random::Real(0.f, 1.f));
}

SystemLanguage GetSystemLanguage() {
  return SystemLanguage(platform::Device::Instance().language);
}

bool 中国内地() {
  SystemLanguage language = GetSystemLanguage();
  return language == SystemLanguage::Chinese || language == SystemLanguage::ChineseSimplified;
}

}  // namespace GameUtil
}  // namespace game
