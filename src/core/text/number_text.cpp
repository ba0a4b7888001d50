/*
 * Writes numbers as text and parses them back without regard to the locale. Real numbers are first
 * split into decimal digits and an exponent, rounded if they have too many digits, and then laid
 * out in plain or exponent form. Parsing accepts a leading plus, demands that the whole text is
 * used, and changes the caller's value only on success.
 */
#include "core/text/number_text.h"

#include <charconv>
#include <cmath>
#include <cstring>

namespace game {
namespace {

// Significant digits without trailing zeros, and the exponent of the first.
struct Decimal {
  // Not ended by a null, so every use needs the count. Room is needed for 61 digits, the most that
  // AppendReal asks for.
  char digits[80];
  int count;
  int exponent;

  void Read(const char* text, const char* end) {  // d.dddde+xx
    count = 0;
    for (; text < end && *text != 'e'; ++text) {
      if (*text != '.') digits[count++] = *text;
    }
    ++text;
    // from_chars reads a minus but refuses a plus.
    if (*text == '+') ++text;
    std::from_chars(text, end, exponent);
  }
  // Halves away from zero.
  void Round(int precision) {
    if (count > precision) {
      bool up = digits[precision] >= '5';
      count = precision;
      while (up && count > 0 && digits[count - 1] == '9') --count;
      // Only nines were left: 9.995 at three digits loses them all, becomes the single digit 1,
      // and its exponent rises from 0 to 1, which makes 10.
      if (up && count == 0) digits[count++] = '0', ++exponent;
      if (up) ++digits[count - 1];
    }
    while (count > 1 && digits[count - 1] == '0') --count;
  }
};

void AppendReal(std::string& out, double value, int precision) {
  if (std::isnan(value)) {
    out += "NaN";
    return;
  }
  // Negative zero is written as "0", without a sign.
  if (std::signbit(value) && value != 0) out += '-';
  value = std::fabs(value);
  if (std::isinf(value)) {
    out += "Infinity";
    return;
  }
  if (value == 0) {
    out += '0';
    return;
  }

  char text[96];
  Decimal number;
  // The shortest text is the rounded one when it is short enough; else the exact value has to be rounded.
  auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific).ptr;
  number.Read(text, end);
  if (number.count > precision) {
    // Rounding the shortest text would round twice, and could turn a value just below a half
    // upwards. 0.1 + 0.2 has 17 digits in its shortest form and ends as "0.3" at 15.
    end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific, 60).ptr;
    number.Read(text, end);
    number.Round(precision);
  }

  const char* digits = number.digits;
  int count = number.count, exponent = number.exponent;
  // At 15 digits, 1e15 becomes "1E+15" and 0.00001 becomes "1E-05", while 0.0001 stays plain.
  if (exponent <= -5 || exponent >= precision) {
    out += digits[0];
    if (count > 1) out.append(".").append(digits + 1, size_t(count - 1));
    out += exponent < 0 ? "E-" : "E+";
    int size = std::abs(exponent);
    if (size < 10) out += '0';
    AppendNumberText(out, int64_t(size));
  } else if (exponent < 0) {
    // Digits "12" with exponent -3 get two zeros after the point: "0.0012".
    out.append("0.").append(size_t(-exponent - 1), '0').append(digits, size_t(count));
  } else {
    // Digits "12" with exponent 3 are filled up to "1200"; "125" with exponent 1 is divided into
    // "12.5".
    int whole = exponent + 1;
    out.append(digits, size_t(std::min(count, whole)));
    if (count < whole) out.append(size_t(whole - count), '0');
    if (count > whole) out.append(".").append(digits + whole, size_t(count - whole));
  }
}

std::string_view WithoutPlus(std::string_view text) {
  // "+-5" keeps its plus, so that from_chars refuses it instead of reading -5.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  return text;
}

template <class T>
bool ParseWhole(std::string_view text, T& value) {
  text = WithoutPlus(text);
  T read;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  value = read;
  return true;
}

template <class T>
bool ParseReal(std::string_view text, T& value) {
  text = WithoutPlus(text);
  for (char c : text) {
    // strchr also finds the null that ends its list, hence the second test.
    if (!std::strchr("0123456789+-.eE", c) || !c) return false;  // no "inf", no "nan"
  }
  T read = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
  if (end != text.data() + text.size() || error == std::errc::invalid_argument) return false;
  // Out of range leaves `read` unset by from_chars, so the text has to tell which side it was:
  // "1e-400" gives 0, "1e400" fails.
  if (error != std::errc()) {
    // Too small is zero, too large is no number.
    bool small = text.find("e-") != text.npos || text.find("E-") != text.npos ||
                 text.substr(0, text.find_first_of(".eE")).find_first_of("123456789") == text.npos;
    if (!small) return false;
    read = 0;
  }
  value = read;
  return true;
}

}  // namespace

void AppendNumberText(std::string& out, int64_t value) {
  char text[24];
  out.append(text, std::to_chars(text, text + sizeof text, value).ptr);
}
void AppendNumberText(std::string& out, double value) {
  AppendReal(out, value, 15);
}
void AppendNumberText(std::string& out, float value) {
  // The float is widened to double first: 0.1f is then 0.10000000149..., which seven digits bring
  // back to "0.1".
  AppendReal(out, value, 7);
}

bool ParseNumber(std::string_view text, int32_t& value) {
  return ParseWhole(text, value);
}
bool ParseNumber(std::string_view text, int64_t& value) {
  return ParseWhole(text, value);
}
bool ParseNumber(std::string_view text, double& value) {
  return ParseReal(text, value);
}
bool ParseNumber(std::string_view text, float& value) {
  return ParseReal(text, value);
}

}  // namespace game
