/*
 * Checks that the tutorial's dark cover can take a part of the screen out of its list, hold it
 * above the dark and put it back. Until SetCardDeckMenuObj has found the cover, the calls must do
 * nothing.
 */
#include "game/title/TutorialBlack.h"

#include <gtest/gtest.h>

#include "engine/scene/Scenes.h"
#include "game/util/Objects.h"

namespace game {
namespace {

TEST(TutorialBlack, LiftsOnePartAboveTheDark) {
  const Ref<Node> screen = Node::Create("Screen", nullptr);
  const Ref<Node> list = Node::Create("List", screen);
  const Ref<Node> card = Node::Create("Card", list);
  TutorialBlack cover;
  cover.SetActive(true);  // harmless before it has its parts
  cover.SetPushButtonPos({}, {});
  cover.setParentObject(card);
  EXPECT_EQ(card->Parent(), list);

  const Ref<Node> black = Util::InstantiateGameObject("Prefab/Tutorial/Tutorial_black");
  black->SetParent(screen, Keep::PLACE);
  cover.SetCardDeckMenuObj(*screen);
  cover.SetActive(true);
  EXPECT_TRUE(black->ActiveInTree());
  cover.setParentObject(card);
  EXPECT_EQ(card->Parent(), black);
  // Later children are drawn over earlier ones, so the part comes first and the mark second.
  EXPECT_EQ(black->Child(0), card);
  cover.SetPushButtonPos({0, 0, 90}, {12, 34});
  EXPECT_EQ(black->Child(1), cover.push);  // the mark lies over the part
  EXPECT_EQ(cover.push->AnchoredPosition(), Vec2(12, 34));
  cover.resetParentObject(card);
  EXPECT_EQ(card->Parent(), list);
  cover.SetActive(false);
  EXPECT_FALSE(black->ActiveInTree());
  // The nodes belong to no fixture that would clear them away for the next test.
  scenes::End();
}

}  // namespace
}  // namespace game
