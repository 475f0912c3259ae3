/*
 * Checks that a page of HTML is cut into headings, text, items, rules and links, and that broken
 * markup is read through to the end.
 */
#include "game/frame/PageText.h"

#include <gmock/gmock.h>

namespace game {

// GoogleTest finds this by argument-dependent lookup, which passes over unnamed namespaces, so it
// stands outside the one below.
void PrintTo(const PagePart& part, std::ostream* stream) {
  *stream << static_cast<int>(part.kind) << " \"" << part.text << "\" " << part.address;
}

namespace {

using Kind = PagePart::Kind;

TEST(PageText, ReadsWhatAPersonWouldRead) {
  const auto parts =
      ReadPage(R"(<!DOCTYPE html><html><head><title>公告</title><style>p { color: red }</style></head>
    <body><!-- <p>draft</p> --><H1 class="a">夜間 <b>維護</b></H1>
    <p>下週三
       02:00 &amp; 04:00&nbsp;之間&#12290;</p><script>if (1 < 2) Hide();</script>
    <ul><li>伺服器<li>商店</ul><hr>查看<a href='https://a.example/?x=1&amp;y=2'>詳細 &lt;英文&gt;</a>。<p> </p>)");
  // The link splits its line in three, runs of white space shrink to one space while the no-break
  // space stays, and an item ends where the next begins.
  const std::vector<PagePart> expected{
      {Kind::HEADING, "夜間 維護", ""},
      {Kind::TEXT, "下週三 02:00 & 04:00\u00A0之間。", ""},
      {Kind::ITEM, "伺服器", ""},
      {Kind::ITEM, "商店", ""},
      {Kind::RULE, "", ""},
      {Kind::TEXT, "查看", ""},
      {Kind::LINK, "詳細 <英文>", "https://a.example/?x=1&y=2"},
      {Kind::TEXT, "。", ""},
  };
  EXPECT_THAT(parts, testing::ElementsAreArray(expected));
}

TEST(PageText, SurvivesBrokenPages) {
  for (const char* html :
       {"", "<", "<p", "a < b", "<a href=>x</a>", "<a href='x>y", "<script>", "<!--", "&#x110000;&#;&;"}) {
    ReadPage(html);
  }
  // Two bytes of a three-byte character still make one part.
  EXPECT_EQ(ReadPage("<p>\xE4\xB8").size(), 1U);
}

}  // namespace
}  // namespace game
