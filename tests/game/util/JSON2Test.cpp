/*
 * Checks a lenient JSON reader and writer in two styles, one for stored files and one for server
 * traffic. Texts are loaded into objects or arrays, asked for typed values and written again, so
 * most expectations compare the text after a round trip. Damaged input is not reported as an
 * error: what was read before the damage is kept, or an empty object results. The last test feeds
 * random damage and extreme nesting through both loaders.
 */
#include "game/util/JSON2.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"

namespace game {
namespace {

constexpr JSON2Style SERVER = JSON2Style::SERVER;

TEST(JSON2, ReadsWhatStoredFilesHold) {
  // In the file style true and false become strings, and a null drops its key. A repeated key
  // keeps its first place but takes the last value. Backslashes are plain characters here, so a
  // quote after one still ends the string.
  const struct {
    const char* text;
    const char* again;  // as it is written afterwards
  } CASES[] = {
      {"\uFEFF{ \"a\" : 1 ,\n \"b\":\"x\" }\n", R"({"a":1,"b":"x"})"},
      {R"({"a":true,"b":false})", R"({"a":"true","b":"false"})"},
      {R"({"a":null,"b":2})", R"({"b":2})"},
      {R"({"a":1,"b":3,"a":2})", R"({"a":2,"b":3})"},
      {R"({"a":1 "b"})", R"({"a":"b"})"},
      {R"({"a":1,"b"})", R"({"a":1})"},
      {R"({"a":1)", R"({"a":1})"},
      {R"({"a":1]"b":2})", R"({"a":1})"},
      {R"({"a":{"b":1},"c":[1,{"d":2},[]]})", R"({"a":{"b":1},"c":[1,{"d":2},[]]})"},
      // A nested value that breaks off ends everything; an array keeps the broken element, an object does
      // not.
      {R"({"a":{"b":1,2:3},"c":4})", "{}"},
      {R"({"a":[1,{"b":1,2:3}],"c":4})", "{}"},
      {R"({"a":-1.5e3,"b":1-2})", R"({"a":-1.5e3,"b":1-2})"},
      {R"({:5})", R"({"":5})"},
      {"{1:2}", "{}"},
      {"[1]", "{}"},
      {"5 {}", "{}"},
      {"", "{}"},
      {R"({"a":"cut o)", R"({"a":"cut "})"},
      {R"({"a":")", R"({"a":""})"},
      {R"({"a":"C:\dir\"})", R"({"a":"C:\dir\"})"},
  };
  for (const auto& one : CASES)
    EXPECT_EQ(JSON2Object::loadJSON2Object(one.text).ToString(), one.again) << one.text;
  EXPECT_EQ(JSON2Array::loadJSON2Array("[1 2,,3]").size(), 3);
  // The inner object breaks at the key 2, which has no quotes. The array keeps what was read of it
  // and stops, so the 4 is lost.
  EXPECT_EQ(JSON2Array::loadJSON2Array(R"([1,{"b":1,2:3},4])").ToString(), R"([1,{"b":1}])");
}

TEST(JSON2, ValuesConvertWhenAsked) {
  const auto o = JSON2Object::loadJSON2Object(
      R"({"n":"12","f":1.5,"s":" 7 ","w":"abc","l":99999999999,"o":{"x":1},"t":"TRUE","one":1})");
  EXPECT_EQ(o.getInt("n"), 12);
  // The default serves only for a missing key. A value that is present but does not convert gives
  // 0, as 1.5 and "abc" do for getInt.
  EXPECT_EQ(o.getInt("f", 9), 0);
  EXPECT_EQ(o.getFloat("f"), 1.5f);
  EXPECT_EQ(o.getString("f"), "1.5");
  EXPECT_EQ(o.getInt("s"), 7);
  EXPECT_EQ(o.getInt("w", 9), 0);
  // 99999999999 does not fit an int and reads as 0; getLong returns it whole.
  EXPECT_EQ(o.getInt("l"), 0);
  EXPECT_EQ(o.getLong("l"), 99999999999);
  EXPECT_TRUE(o.getBoolean("t"));
  EXPECT_FALSE(o.getBoolean("one", true));
  EXPECT_EQ(o.getInt("missing", 9), 9);
  EXPECT_EQ(o.getString("o", "fallback"), "");
  EXPECT_FALSE(o.getJSON2Array("o"));
  // A missing object comes back as an empty one, so calls can be chained without checking each
  // step.
  EXPECT_EQ(o.getJSON2Object("missing").getJSON2Object("too").getInt("x", 3), 3);
  EXPECT_EQ(o.getJSON2Object("o").getInt("x"), 1);
}

TEST(JSON2, WritesWhatWasPut) {
  JSON2Object body;
  JSON2Array list;
  body.putInt("cid", 3);
  // Putting a key that exists returns false and leaves the old value: the text below still shows
  // 3.
  EXPECT_FALSE(body.putInt("cid", 4));
  body.putBoolean("on", true);
  body.putFloat("r", 1.0f / 3);
  body.putFloat("e", 1e7f);
  EXPECT_TRUE(body.putJSON2Array("l", list));
  // It can be filled after it has been put.
  list.putInt(2);
  // With an index the number is inserted, not overwritten: [2] becomes [1,2]. An index past the
  // end, as in the next check, is refused.
  list.putInt(0, 1);
  EXPECT_FALSE(list.putInt(5, 1));
  JSON2Object child;
  list.putJSON2Object(child);
  // The child is already in the list; its name still appears in the text, so list and child share
  // their contents.
  child.putString("name", "音");
  const std::string text = R"({"cid":3,"on":"true","r":0.3333333,"e":1E+07,"l":[1,2,{"name":"音"}]})";
  EXPECT_EQ(body.ToString(), text);
  EXPECT_EQ(JSON2Object::loadJSON2Object(text).ToString(), text);
}

TEST(JSON2, LargeObjectsKeepOrderAndFindEveryKey) {
  std::string text = "{";
  for (int i = 0; i < 1000; ++i) text += "\"key" + std::to_string(i) + "\":" + std::to_string(i) + ",";
  JSON2Object read = JSON2Object::loadJSON2Object(text + "\"key5\":-5}");
  EXPECT_EQ(read.getInt("key999"), 999);
  EXPECT_EQ(read.getInt("key5"), -5);
  EXPECT_FALSE(read.putInt("key31", 1));
  EXPECT_TRUE(read.putInt("more", 7));
  EXPECT_EQ(read.getInt("more"), 7);
  // A thousand keys plus "more" make 1001. The repeated key5 changed its value in place and the
  // refused key31 added nothing.
  ASSERT_EQ(read.nodes().size(), 1001u);
  EXPECT_EQ(read.nodes()[5].first, "key5");
}

TEST(JSON2, NoNameBreaksServerTraffic) {
  // Written without escapes, this name would close its string and add a member "admin". It is used
  // both as a value and as a key, since both must be escaped.
  const std::string name = "\"},\"admin\":1,\\ \n 音\x01";
  JSON2Object body;
  body.putString("name", name);
  body.putString(name, "key");
  const std::string text = body.ToString(SERVER);
  const JSON2Object read = JSON2Object::loadJSON2Object(text, SERVER);
  EXPECT_EQ(read.nodes().size(), 2u);
  EXPECT_EQ(read.getString("name"), name);
  EXPECT_EQ(read.getString(name), "key");
  const char* const escaped = R"({"a":"\u4e2d\/\\\ud834\udd10","b":"\q","c":"end\)";
  const JSON2Object reply = JSON2Object::loadJSON2Object(escaped, SERVER);
  EXPECT_EQ(reply.getString("a"), "中/\\𝄐");
  EXPECT_EQ(reply.getString("b"), "\\q");
  EXPECT_EQ(reply.getString("c"), "end");
}

TEST(JSON2, DamagedTextsEndQuietly) {
  const std::string sound =
      R"({"a":[1,2.5,true,{"b":"x\u4e2d\"y","c":[[],{}]}],"d":null,"e":"text","f":{"g":{"h":-1e5}}})";
  random::Seed(1);
  // Nothing is compared here: a sound text is cut at a random place and up to four bytes are
  // replaced, and the test passes if reading and writing return. The fixed seed repeats the same
  // texts on each run.
  for (int i = 0; i < 5000; ++i) {
    std::string text = sound.substr(0, random::Between(0, static_cast<int>(sound.size())));
    for (int changes = random::Between(0, 4); changes > 0 && !text.empty(); --changes) {
      text[random::Between(0, static_cast<int>(text.size()) - 1)] =
          "{}[]:,\"\\e1tf\0\xE9"[random::Between(0, 13)];
    }
    for (const JSON2Style style : {JSON2Style::FILE, SERVER}) {
      JSON2Object::loadJSON2Object(text, style).ToString(style);
      JSON2Array::loadJSON2Array(text, style).ToString(style);
    }
  }
  // At 200,000 levels, code that called itself once per level without a limit would exhaust the
  // stack, in reading, writing or freeing.
  for (const char* opening : {"[", "{\"a\":"}) {
    std::string deep;
    for (int i = 0; i < 200'000; ++i) deep += opening;
    JSON2Object::loadJSON2Object(deep).ToString();
    JSON2Array::loadJSON2Array(deep).ToString();
  }
}

}  // namespace
}  // namespace game
