/*
 * Reads one small catalog text as it stands, then with single faults, then with random damage.
 * Text() builds the sound sample that the tests share, and they look things up in it or spoil a
 * copy. A refused text gives a null catalog, and for the listed faults a message in error as well.
 */
#include "engine/assets/Catalog.h"

#include <gtest/gtest.h>

#include <random>

namespace engine::assets {
namespace {

// The first bundle is filled to its last byte: its assets cover 0 to 10, 10 to 15 and 15 to 30 of
// a size of 30. The faults below depend on this and on the exact spelling and spacing.
std::string Text() {
  const std::string hash(64, 'a');
  return R"({"bundles": [
    {"name": "item", "file": "item-1.bundle", "size": 30, "hash": ")" +
         hash + R"(",
     "assets": [["item_1001", "png", 0, 10], ["figure", "png", 10, 5], ["figure", "xml", 15, 15]]},
    {"name": "bgm", "file": "bgm-1.bundle", "size": 0, "hash": ")" +
         hash + R"(", "assets": []}],
    "labels": {"item": ["item"], "all": ["item", "bgm"], "empty": []}})";
}

TEST(CatalogTest, FindsAssetsByAddressAndKind) {
  std::string error;
  const std::shared_ptr<const Catalog> catalog = Catalog::Read(Text(), error);
  ASSERT_TRUE(catalog) << error;
  EXPECT_EQ(catalog->FindLabel("all")->size(), 2u);
  EXPECT_TRUE(catalog->FindLabel("empty")->empty());
  EXPECT_FALSE(catalog->FindLabel("unknown"));
  EXPECT_EQ(catalog->Find("figure", {"png"})->offset, 10);
  // No figure is stored as csv, so the search goes on to xml and finds the second entry of that
  // name.
  EXPECT_EQ(catalog->Find("figure", {"csv", "xml"})->offset, 15);
  EXPECT_FALSE(catalog->Find("item_1001", {"xml"}));
  EXPECT_TRUE(catalog->Find("item_1001", {"xml", ""}));
  EXPECT_FALSE(catalog->Find("", {""}));
}

TEST(CatalogTest, RefusesWhatWouldLeaveTheCacheOrTheBundle) {
  const std::pair<const char*, const char*> faults[] = {
      {"\"name\": \"item\"", "\"name\": \"../item\""},
      {"\"name\": \"item\"", "\"name\": \"..\""},
      {"\"name\": \"item\"", "\"name\": \"\""},
      {"\"name\": \"item\"", "\"name\": \"bgm\""},
      {"15, 15]", "15, 16]"},
      {"15, 15]", "-1, 15]"},
      {"15, 15]", "9223372036854775807, 15]"},
      {"aaaa\"", "../a\""},
      {"\"item\", \"bgm\"", "\"item\", \"lost\""},
      {"\"size\": 30", "\"size\": \"30\""},
  };
  for (const auto& [good, bad] : faults) {
    std::string text = Text(), error;
    // Only the first match changes. A pattern that no longer occurs makes replace throw, as find
    // then gives npos, so no fault drops out unnoticed. With "15, 16]" the asset would end at 31,
    // one past its bundle.
    text.replace(text.find(good), std::string_view(good).size(), bad);
    EXPECT_FALSE(Catalog::Read(text, error)) << bad;
    EXPECT_FALSE(error.empty());
  }
}

// Under the address sanitizer: whatever the text has become, reading it ends and every place lies in its
// bundle.
TEST(CatalogTest, SurvivesDamage) {
  std::mt19937 chance(7);
  for (int round = 0; round < 3000; ++round) {
    std::string text = Text(), error;
    for (unsigned i = 0, count = 1 + chance() % 4; i < count; ++i) {
      const std::size_t place = chance() % text.size();
      switch (chance() % 4) {
        case 0:
          text[place] = static_cast<char>(chance());
          break;
        case 1:
          text.erase(place, 1 + chance() % 20);
          break;
        case 2:
          text.insert(place, text.substr(chance() % text.size(), chance() % 40));
          break;
        case 3:
          text[place] = "[]{}\",:0-e."[chance() % 11];
          break;
      }
      // This leaves the damage loop, because the next place would be taken modulo zero.
      if (text.empty()) break;
    }
    const std::shared_ptr<const Catalog> catalog = Catalog::Read(text, error);
    const CatalogAsset* asset = catalog ? catalog->Find("figure", {""}) : nullptr;
    if (asset) EXPECT_LE(asset->offset + asset->size, catalog->Bundles()[asset->bundle].size);
  }
  std::string error;
  // Deep nesting has to end in a refusal, not in an exhausted stack.
  EXPECT_FALSE(Catalog::Read(std::string(1'000'000, '['), error));
}

}  // namespace
}  // namespace engine::assets
