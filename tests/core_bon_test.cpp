/*
 * Checks BON documents, arrays and values against exact results, in memory and in their two
 * written forms, JSON text and bytes. The container tests rely on two rules: storing a key moves
 * it to the end, and a document taken out of another one shares its content. The reader and writer
 * tests mostly loop over tables that pair an input with its output or error message. Random
 * numbers come from a fixed seed, so a failure can be repeated.
 */
#include "core/bon/bon.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <ctime>

#include "core/bon/data_stream.h"
#include "engine/log.h"
#include "tests/mutate.h"

using namespace game;

static std::string KeysOf(const BonDocument& document) {
  std::string keys;
  for (auto [name, value] : document) keys += Concat(name, " ");
  return keys;
}

TEST(Bon, KeysKeepTheOrderOfLastStoring) {
  BonDocument doc{{"a", 1}, {"b", 2}};
  // Storing an existing key takes it out of its place and appends it, so b now comes before a.
  doc.Set("a", 3);
  EXPECT_EQ(doc.ToJsonString(), R"({"b":2,"a":3})");
  // A stored null counts as present: GetInt turns it into 0 and uses the fallback 7 only for the
  // absent key d.
  doc.Set("c", BonValue());
  EXPECT_TRUE(doc["c"].IsNull());
  EXPECT_EQ(doc.GetInt("c", 7), 0);
  EXPECT_EQ(doc.GetInt("d", 7), 7);
  doc.Set("b", 5);
  BonDocument made = doc.EnsureBonDocument("a");  // replaces the number
  // The handle shares its content with doc, so x shows up there without storing made again.
  made.Set("x", 1);
  EXPECT_EQ(doc.ToJsonString(), R"({"c":null,"b":5,"a":{"x":1}})");
  EXPECT_EQ(doc["a"]["x"].AsInt(), 1);
  EXPECT_EQ(doc["q"]["x"].AsInt(), 0);
  EXPECT_THROW(doc.At(3), Fault);
  // Changing a document during its own iteration is a Fault even for keys it already has, since
  // each store would move the key to the end.
  EXPECT_THROW(({
                 for (auto element : doc) doc.Set(element.name, 1);
               }),
               Fault);
}

TEST(Bon, ManyKeys) {
  BonDocument doc;
  std::vector<int> order;
  for (int i = 0; i < 200; ++i) doc.Set(Concat("k", i), i), order.push_back(i);
  // 7 and 200 have no common factor, so 1000 steps visit every key five times. A step divisible by
  // 3 removes its key, the others store it; 200 leaves 2 when divided by 3, so a key's treatment
  // changes between passes.
  for (int i = 0; i < 1000; ++i) {
    int key = i * 7 % 200;
    // The key leaves the model in both cases, because storing must append it. This also keeps
    // order free of duplicates, so the count below is 0 or 1.
    std::erase(order, key);
    if (i % 3)
      doc.Set(Concat("k", key), key), order.push_back(key);
    else
      doc.Remove(Concat("k", key));
  }
  std::string keys;
  for (int key : order) keys += Concat("k", key, " ");
  EXPECT_EQ(KeysOf(doc), keys);
  for (int key = 0; key < 200; ++key) {
    EXPECT_EQ(doc.GetInt(Concat("k", key), -1), std::count(order.begin(), order.end(), key) ? key : -1);
  }
}

TEST(Bon, KeysStoredAfterManyRemovalsAreFound) {
  BonDocument document;
  for (int i = 0; i < 9; ++i) document.Set(String(Concat("k", i)), i);
  for (int i = 0; i < 5; ++i) document.Remove(Concat("k", i));
  document.Set("new", 5);
  EXPECT_EQ(document.GetInt("new"), 5);
  document.Remove("new");
  EXPECT_EQ(document.Count(), 4);
}

TEST(Bon, ReadDocumentsShareTheirKeysButNotTheirChanges) {
  auto rows = BonArray::FromJsonString(R"([{"id":1,"n":"a"},{"id":2,"n":"b"},{"id":3},{"id":4,"n":"c"}])");
  // The row is a handle into rows, so both stores appear in the array's text, while the other rows
  // keep their keys and order.
  BonDocument second = rows[1].AsBonDocument();
  second.Set("id", 9);
  second.Set("more", true);
  EXPECT_EQ(rows.ToJsonString(),
            R"([{"id":1,"n":"a"},{"n":"b","id":9,"more":true},{"id":3},{"id":4,"n":"c"}])");
}

TEST(Bon, Arrays) {
  BonArray array;
  array.Set(2, "x");
  EXPECT_EQ(array.ToJsonString(), R"([null,null,"x"])");
  array.RemoveAt(0);
  EXPECT_THROW(array.RemoveRange(1, 2), Fault);
  EXPECT_THROW(array.At(-1), Fault);
  EXPECT_EQ(array.Count(), 2);
}

TEST(Bon, Conversions) {
  // The long 4294967297 is 2^32 + 1 and keeps its low 32 bits, giving 1, while 1e300 stops at
  // INT32_MAX and text beyond the int range gives 0. 99999999.5f is already 1e8, since floats lie
  // 8 apart there. Doubles print at most 15 significant digits, which turns 0.1 + 0.2 into 0.3.
  // "FALSE" is false, but a trailing space makes "false " true.
  struct {
    BonValue value;
    int asInt;
    double asDouble;
    bool asBoolean;
    String asString;
  } cases[] = {
      {nullptr, 0, 0, false, nullptr},
      {true, 1, 1, true, "true"},
      {4294967297, 1, 4294967297.0, true, "4294967297"},
      {-2.7, -2, -2.7, true, "-2.7"},
      {1e300, INT32_MAX, 1e300, true, "1E+300"},
      {NAN, 0, NAN, true, "NaN"},
      {123.45f, 123, double(123.45f), true, "123.45"},
      {1e7f, 10000000, 1e7, true, "1E+07"},
      {1e15, INT32_MAX, 1e15, true, "1E+15"},
      {0.00001, 0, 0.00001, true, "1E-05"},
      {0.0001234, 0, 0.0001234, true, "0.0001234"},
      {0.1 + 0.2, 0, 0.1 + 0.2, true, "0.3"},
      {1234567.891, 1234567, 1234567.891, true, "1234567.891"},
      {99999999.5f, 100000000, 1e8, true, "1E+08"},
      {8388608.5 / 16777216, 0, 8388608.5 / 16777216, true, "0.500000029802322"},
      {"12abc", 0, 0, true, "12abc"},
      {" +12\n", 12, 12, true, " +12\n"},
      {"1,234.5e1", 0, 12345, true, "1,234.5e1"},
      {"99999999999", 0, 99999999999.0, true, "99999999999"},
      {"FALSE", 0, 0, false, "FALSE"},
      {"false ", 0, 0, true, "false "},
      {"0", 0, 0, false, "0"},
      {"", 0, 0, false, ""},
      {BonArray{1, 2}, 0, 0, false, "[1,2]"},
      {Bytes{'a', 'b'}, 0, 0, false, "YWI="},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.asString.c_str());
    EXPECT_EQ(c.value.AsInt(), c.asInt);
    // NaN differs even from itself, so comparing it would fail for a correct result.
    if (!std::isnan(c.asDouble)) {
      EXPECT_EQ(c.value.AsDouble(), c.asDouble);
    }
    EXPECT_EQ(c.value.AsBoolean(), c.asBoolean);
    EXPECT_EQ(c.value.AsString(), c.asString);
  }
  EXPECT_EQ(BonBinary({1, 2, 3}).ToString(), "Binary: 3");
  EXPECT_EQ(BonValue("YWI=").AsBinary(), (Bytes{'a', 'b'}));
  EXPECT_EQ(BonElement("x", "y").ToString(), R"("x": "y")");
}

TEST(BonJson, Writes) {
  BonDocument doc{{"a", 1}, {"b", "x\ny\v\x7Fé中/\"\\"}, {"c", BonArray{true, nullptr}}, {"d", 2.5}};
  EXPECT_EQ(doc.ToJsonString(), R"({"a":1,"b":"x\ny\u000b\u007f\u00e9中/\"\\","c":[true,null],"d":2.5})");
  BonDocument small{{"a", 1}, {"b", BonArray{2, 3}}, {"c", BonDocument()}};
  EXPECT_EQ(small.ToJsonString(true), "{\n  \"a\":1,\n  \"b\":[\n    2,\n    3\n  ],\n  \"c\":{}\n}");
}

TEST(BonJson, KeysMayHoldAnything) {
  const char* keys[] = {"a\"b", "\\", "a\\", "x\ny", "", "é中", "\\\"", "a\\"};
  BonArray rows;  // later rows expect the keys of those before
  // The first key changes from row to row while b stays, so what a row expects from earlier ones
  // is sometimes right and sometimes wrong.
  for (const char* key : keys) rows.Add(BonDocument{{key, 1}, {"b", BonDocument{{key, key}}}});
  for (bool formated : {false, true}) {
    auto read = BonArray::FromJsonString(rows.ToJsonString(formated));
    ASSERT_EQ(read.Count(), rows.Count());
    for (int i = 0; i < rows.Count(); ++i) {
      EXPECT_EQ(read[i][keys[i]].AsInt(), 1) << keys[i];
      EXPECT_EQ(read[i]["b"][keys[i]].AsString(), keys[i]);
    }
  }
}

// A saved world has a hundred thousand lines, and is written after each tap.
TEST(BonJson, ManyLinesTakeAsLongAsTheirBytes) {
  BonDocument rows;
  for (int i = 0; i < 50000; ++i) rows.Set(Concat(i), BonDocument{{"a", i}, {"b", "x"}});
  auto cost = [&](bool formated) {
    auto begun = std::clock();  // of the processor: other programs may be busy
    EXPECT_GT(rows.ToJsonString(formated).size(), 1000000u);
    return double(std::clock() - begun);
  };
  // A ratio of two runs does not depend on the speed of the machine, as a limit in seconds would.
  EXPECT_LT(cost(true), 30 * cost(false));
}

TEST(BonJson, Reads) {
  // Signs, leading zeros, trailing commas and text after the array are accepted. Half of a
  // surrogate pair becomes U+FFFD, as does each byte that is not valid UTF-8. A document read as
  // an array gives none, whose text is null.
  struct {
    const char *text, *expected;  // null: no array
  } cases[] = {
      {"[ 1 , +5, -0,\t007 ] tail", "[1,5,0,7]"},
      {"[2147483648,-2147483648,1e3,.5,5.]", "[2147483648,-2147483648,1000,0.5,5]"},
      {"[1,2,]", "[1,2]"},
      {R"(["a\qb\/\u4e2D\ud83d\ude00\ud83dx\"\\"])", "[\"ab/中😀\uFFFDx\\\"\\\\\"]"},
      {"[{\"a\":1,\"b\":2,\"a\":3,}]", R"([{"b":2,"a":3}])"},
      {"[\"\xFF\xE4\xB8\"]", "[\"\uFFFD\uFFFD\uFFFD\"]"},
      {"[null,true,false,{},[]]", "[null,true,false,{},[]]"},
      {"{}", nullptr},
  };
  for (auto& c : cases) {
    BonArray read = BonArray::FromJsonString(c.text);
    EXPECT_EQ(read.AsString(), c.expected) << c.text;
  }
  auto kinds = BonArray::FromJsonString("[5,2147483648,5.0]");
  EXPECT_TRUE(kinds[0].IsInt() && kinds[1].IsLong() && kinds[2].IsDouble());
}

TEST(BonJson, ErrorsNameTheirPlace) {
  // The place counts UTF-16 units from 1: in the row with 中😀 the emoji takes two, which puts the
  // quote before b at 10. The last row is refused at its 513th bracket, long before 100000 levels
  // of nesting could use up the stack.
  struct {
    std::string text, error;
  } cases[] = {
      {"5", "bounds error at owner 1"},
      {"{\"a\"", "bounds error at owner 4"},
      {"[,1]", "Unkown Token at owner 2"},
      {"[nul]", "Cast null error at owner 1"},
      {"[1-2]", "Cast Int32 error at owner 4"},
      {"[12345678901234567890]", "Cast Int32 error at owner 21"},
      {"[1.2.3]", "Cast Double error at owner 6"},
      {"{\"a\" 1}", "Document error at owner 6"},
      {"{\"中😀\":1 \"b\":2}", "Document error token [\"b\":2}] at owner 10"},
      {"{\"a\":trueh}", "Document error token [h}] at owner 10"},
      {"[1 2]", "Array error at owner 4"},
      {std::string(100000, '['), "too deep at owner 513"},
  };
  for (auto& c : cases) {
    try {
      BonDocument::FromJsonString(c.text);
      ADD_FAILURE() << c.text;
    } catch (const BonException& error) {
      EXPECT_EQ(error.what(), c.error);
    }
  }
}

static Bytes Hex(std::string_view text) {
  Bytes bytes;
  // Each byte takes two digits and one space, hence the step of 3. The bound lets the last pair go
  // without a space: "03 00" has 5 characters and gives two bytes.
  for (size_t i = 0; i + 1 < text.size(); i += 3) {
    bytes.push_back(uint8_t(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
  }
  return bytes;
}

TEST(BonBinaryForm, Layout) {
  struct {
    BonValue value;
    const char* bytes;
  } cases[] = {
      {BonDocument{{"a", 1}, {"b", "x"}}, "03 02 01 61 10 00 00 00 01 01 62 02 01 78"},
      {BonDocument(), "03 00"},
      {BonArray(), "04 00"},
      {nullptr, "0A"},
      {true, "08 01"},
      {-2, "10 FF FF FF FE"},
      {BonLong(1), "12 00 00 00 00 00 00 00 01"},
      {1.0f, "20 3F 80 00 00"},
      {1.0, "01 3F F0 00 00 00 00 00 00"},
      {Bytes{7, 8}, "05 02 07 08"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(c.value.ToBonBytes(), Hex(c.bytes)) << c.bytes;
    BonArray held{c.value};
    EXPECT_EQ(BonArray::FromBonBytes(held.ToBonBytes()).ToBonBytes(), held.ToBonBytes());
  }
  // The length is written in groups of 7 bits, lowest first: 200 is 128 + 72, so 72 with the high
  // bit set gives C8 and then 01 follows.
  Bytes text = BonValue(std::string(200, 'a')).ToBonBytes();
  text.resize(4);
  EXPECT_EQ(text, Hex("02 C8 01 61"));
}

TEST(BonBinaryForm, Reads) {
  EXPECT_EQ(BonDocument::FromBonBytes(Hex("03 02 01 61 10 00 00 00 01 01 61 10 00 00 00 02")).ToJsonString(),
            R"({"a":2})");
  EXPECT_EQ(BonDocument::FromBonBytes(Hex("03 01 01 61 07")).ToJsonString(), R"({"a":null})");
  EXPECT_TRUE(BonDocument::FromBonBytes(Hex("04 00")).IsNone());
  // In the last row the count has all 32 bits set, but only one byte is left; it must end as an
  // error and not as a huge allocation or an empty array.
  struct {
    const char *bytes, *error;
  } cases[] = {
      {"10 00 00", "end of data at index 1"},
      {"04 01 03 01", "end of data at index 4 at index 4"},
      {"04 FF FF FF FF FF", "bad 7-bit integer at index 6"},
      {"04 FF FF FF FF 0F 0A", "end of data at index 6"},
  };
  for (auto& c : cases) {
    try {
      BonDocument::FromBonBytes(Hex(c.bytes));
      ADD_FAILURE() << c.bytes;
    } catch (const BonException& error) {
      EXPECT_STREQ(error.what(), c.error);
    }
  }
}

TEST(BonMutations, EveryReaderRefusesOrReads) {
  BonDocument doc{
      {"id", 1001}, {"name", "小火龙\n"}, {"big", 1LL << 40}, {"rate", 0.25}, {"bytes", Bytes{1, 2}}};
  BonArray rows{doc, BonDocument{{"id", 2}, {"in", doc}}, BonArray{1, 2, "three", nullptr, true}};
  BonDocument top{{"rows", rows}, {"one", doc}};
  ReadMutations({top.ToJsonString(), top.ToJsonString(true)},
                [](const std::string& bytes) { BonDocument::FromJsonString(bytes).ToJsonString(); });
  Bytes binary = top.ToBonBytes();
  ReadMutations({std::string(binary.begin(), binary.end())}, [](const std::string& bytes) {
    BonDocument::FromBonBytes(Bytes(bytes.begin(), bytes.end())).ToJsonString();
  });
}

// Short numbers take a shorter way; it must lead to the same place.
TEST(BonJson, ShortNumbersAreExact) {
  unsigned random = 7;
  // Unsigned overflow wraps and is wanted here. The division drops the low 16 bits, which repeat
  // after few steps in such a generator.
  auto next = [&](unsigned below) { return (random = random * 1103515245 + 12345) / 65536 % below; };
  for (int i = 0; i < 20000; ++i) {
    std::string text = next(2) ? "-" : "";
    // Odd rounds have 1 to 4 digits before the point, even ones up to 17. The fraction has its own
    // rhythm of 3, so short and long parts meet in all combinations.
    for (unsigned digits = 1 + next(i % 2 ? 4 : 17); digits > 0; --digits) text += char('0' + next(10));
    text += '.';
    for (unsigned digits = next(i % 3 ? 4 : 18); digits > 0; --digits) text += char('0' + next(10));
    double value = strtod(text.c_str(), nullptr);
    BonArray read = BonArray::FromJsonString("[" + text + "]");
    // Comparing the bits tells -0.0 from 0.0, which == would take as equal.
    ASSERT_EQ(std::bit_cast<uint64_t>(read[0].AsDouble()), std::bit_cast<uint64_t>(value)) << text;
    for (const BonValue& written : {BonValue(value), BonValue(float(value))}) {
      ASSERT_EQ(written.ToJsonString(), written.AsString()) << text;
    }
  }
}

// Rows of a table are expected to have the keys of the row before.
TEST(BonJson, RowsMayDifferFromTheRowBefore) {
  for (const char* text :
       {R"([{"a":1,"b":2},{"a":3,"b":4},{"a":5,"c":6},{"a":7},{"ab":8,"b":9},{},{"a":1,"b":2}])",
        R"([{"a":{"a":1,"b":{}},"b":[{"a":1}]},{"a":{"a":1,"b":{}},"b":[{"b":1}]}])",
        R"([{"":1,"a":2},{"":3,"a":4}])"}) {
    EXPECT_EQ(BonArray::FromJsonString(text).ToJsonString(), text);
  }
  // The third key is spelled with one backslash, which makes it a backspace. It must not pass for
  // the key of the rows before, whose two backslashes stand for one.
  BonArray escaped = BonArray::FromJsonString(R"([{"a\\b":1,"c\"d":2},{"a\\b":3,"c\"d":4},{"a\b":5}])");
  EXPECT_EQ(escaped[1]["a\\b"].AsInt(), 3);
  EXPECT_EQ(escaped[1]["c\"d"].AsInt(), 4);
  EXPECT_EQ(escaped[2]["a\b"].AsInt(), 5);
  // The second row lacks the backslash, so its key ends after c and the d is an error, even though
  // the raw letters resemble the key expected.
  EXPECT_THROW(BonArray::FromJsonString(R"([{"c\"d":1},{"c"d":2}])"), BonException);
}
