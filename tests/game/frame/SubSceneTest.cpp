/*
 * Checks how screens stack on a stage and how they share its header and footer. Pages and windows
 * are opened from one another, and the tests ask which of them are still shown, what depth the
 * header takes and what a tap on a shared button tells the page. The page learns of a tap when it
 * asks, so taps can pile up before that, and the tests settle which one counts.
 */
#include "engine/base/Log.h"
#include "tests/game/frame/Screens.h"

namespace game {
namespace {

using SubSceneTest = ScreensTest;

TEST_F(SubSceneTest, WindowsShowWhatLiesBehindThem) {
  const Ref<Page> first = stage->Open<Page>();
  const Ref<Window> window = first->Open<Window>();
  EXPECT_TRUE(first->isShown);

  const Ref<Page> second = window->Open<Page>();
  EXPECT_FALSE(window->isShown);
  EXPECT_FALSE(first->isShown);
  const Ref<Window> last = second->Open<Window>();
  EXPECT_TRUE(second->isShown);

  second->Close(last);
  // The second page still covers everything, so only its own closing may bring back the window and
  // the page below.
  EXPECT_FALSE(first->isShown) << "a window that closes uncovers nothing";
  window->Close(second);
  EXPECT_TRUE(window->isShown);
  EXPECT_TRUE(first->isShown);
}

TEST_F(SubSceneTest, HeaderStandsBeforeTheScreenThatGovernsIt) {
  const Ref<Page> first = stage->Open<Page>();
  const float before = stage->m_CommonDepth();
  EXPECT_GT(before, first->Need<Camera>("Camera")->Depth());

  const Ref<Window> window = first->Open<Window>();
  EXPECT_EQ(stage->m_CommonDepth(), before) << "it lies behind windows";
  const Ref<Page> second = window->Open<Page>();
  EXPECT_GT(stage->m_CommonDepth(), second->Need<Camera>("Camera")->Depth());
  window->Close(second);
  EXPECT_EQ(stage->m_CommonDepth(), before);
}

TEST_F(SubSceneTest, WhatTheFooterAsksHoldsUntilItIsServed) {
  using Status = Common::Status;
  const Ref<Page> page = stage->Open<Page>();
  EXPECT_FALSE(page->Asks());

  journey.Tap("CardButton");
  journey.Tap("GachaButton");
  journey.Tap("BackButton");
  // Asking does not use the request up: the answer stays the same until InitFooter, and the later
  // taps, back included, change nothing.
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(page->Asks());
    EXPECT_EQ(page->m_CommonStatus, Status::JUMP_CARD) << "the first tap counts";
    EXPECT_EQ(page->m_CommonLocalState, Common::LocalState::DEFAULT);
  }
  stage->Parts().InitFooter();
  EXPECT_FALSE(page->Asks());

  stage->Parts().SetFooterFilterOn(Common::FooterName::GACHA);
  journey.Tap("GachaButton");
  EXPECT_FALSE(page->Asks()) << "a closed tab leads nowhere";
  // The card tab is not closed by the filter above; here the target itself is skipped, with the
  // same result.
  stage->Parts().setSkipScenes(Status::JUMP_CARD);
  journey.Tap("CardButton");
  EXPECT_FALSE(page->Asks());
}

TEST_F(SubSceneTest, WhatTheHeaderAsksCountsOnce) {
  using LocalState = Common::LocalState;
  const Ref<Page> page = stage->Open<Page>();
  const std::string header = "HeaderBaseObj/HeaderBase/";
  const auto asked = [&] { return page->Asks() ? page->m_CommonLocalState : LocalState::DEFAULT; };

  journey.Tap(header + "AddDiaButton");
  EXPECT_EQ(asked(), LocalState::DIA_SHOP);
  EXPECT_EQ(asked(), LocalState::DEFAULT);
  journey.Tap(header + "AddStaminaButton");
  // Unlike after a tap on the footer, back wins here although it came second, and the wish for
  // stamina is dropped.
  journey.Tap("BackButton");
  EXPECT_EQ(asked(), LocalState::BACK) << "who wants to leave takes back the rest";
  EXPECT_EQ(asked(), LocalState::DEFAULT);
}

TEST_F(SubSceneTest, ADamagedTemplateIsAFailureThatNamesTheScreen) {
  // The text breaks off in the middle of a tag. The fixture provides the templates anew for each
  // test, so the damage does not outlast this one.
  ProvideTemplate("Prefab/SubScene/Window", "<node name='Wind");
  EXPECT_THAT([&] { stage->Open<Window>(); },
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("Window")));
}

}  // namespace
}  // namespace game
