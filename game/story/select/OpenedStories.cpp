/*
 * Shows a list of opened stories and rewards and plays the story that is tapped. Buttons only
 * leave a request in m_MainExec; MainStep takes it up once a frame and hands the chosen story to
 * PlayStoryStep. That plays unread earlier stories first and reports each one through HasRead,
 * which shortens the list. SetUp has to run before MainStep, since the list and the animations
 * need the window.
 */
#include "game/story/select/OpenedStories.h"

#include "engine/ui/Image.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/UserData.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Kinds.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

using Type = records::UnlockData::TYPE;

constexpr int ROWS = 5;

// The kind of story that a row plays; 0 for what cannot be read.
int StoryTypeOf(Type type) {
  switch (type) {
    case Type::CARD_STORY:
      return StoryType::CARD;
    case Type::CHARA_STORY:
    case Type::TRUST_STORY:
      return StoryType::CHARA;
    case Type::CAMPAIGN_STORY:
      return StoryType::CANPAIGN;
    default:
      return 0;
  }
}

}  // namespace

void OpenedStories::SetUp() {
  DialogScene::SetUp();
  SvrAssetMgr = std::make_shared<SvrAssetManager>();
  m_Window = Need<Animator>("UICanvas/RectMask/OpenStoryDialog/window_011");
  m_Window->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] {
    m_MainExec = MainExec::CLOSE;
  });
}

void OpenedStories::Release() {
  DialogScene::Release();
  SvrAssetMgr->Release();
}

// --- The list ---

void OpenedStories::CreateScroll() {
  const int count = static_cast<int>(Items.size());
  const auto update = [this](int node, int row, Node& obj) { ShowRow(node, row, obj); };
  // The scroll view is set up once; later calls only fit it to the new number of rows.
  if (m_Scroll.mUIOScrollView) return m_Scroll.resize(count, update, ROWS);
  m_Scroll.mUIOScrollView = m_Window->Need<UIOScrollView>("ScrollV/ScrollV/Scroll");
  m_Scroll.Initialize(m_Window->Need("ScrollV/ScrollV"), count, update, {}, {}, ROWS);
}

void OpenedStories::ShowRow(int node, int row, Node& obj) {
  if (row < 0 || Items.empty()) return;
  const UnlockData& item = Items[static_cast<std::size_t>(row)];
  const bool isStory = StoryTypeOf(item.type) > 0, isVoice = item.type == Type::TRUST_VOICE,
             isJewel = item.type == Type::TRUST_DIA, isItem = isJewel || item.type == Type::TRUST_ITEM;
  // All three parts are switched each time, because a node may have shown another kind of row
  // before.
  obj.Need("Story")->SetActive(isStory);
  obj.Need("Voice")->SetActive(isVoice);
  obj.Need("Item")->SetActive(isItem);
  if (isStory) ShowStory(item, *obj.Need("Story/window_013_a"));
  if (isVoice) {
    obj.Need<Label>("Voice/window_005_a/txt_VoiceTitle")->SetText(item.name);
    obj.Need<Label>("Voice/window_005_a/txt_VoiceBody")->SetText(item.expl);
  }
  if (!isItem) return;
  obj.Need<Label>("Item/window_005_a/txt_ItemTitle")->SetText(item.name);
  obj.Need<Label>("Item/window_005_a/txt_ItemBody")->SetText(item.expl);
  obj.Need<Label>("Item/window_005_a/txt_ItemNum")->SetText(Format(STR_TABLE::SYS_FMT_PIECEL(), item.value));
  const Ref<RawImage> icon = obj.Need<RawImage>("Item/window_005_a/Icon/icon_000_present");
  icon->SetTexture(nullptr);
  const ReserveKey key = std::to_string(node + 1);  // the node's last picture must not arrive after this one
  if (isJewel)
    LoadAddressableDiaIcon(SvrAssetMgr, icon, key);
  else
    LoadAddressableItemIcon(SvrAssetMgr, icon, item.id, key);
}

void OpenedStories::ShowStory(const UnlockData& item, Node& face) {
  face.Need<Label>("txt_StoryTitle")->SetText(item.name);
  face.Need<Label>("txt_OpenStory")->SetText(item.expl);
  face.Need("Icon_Heart")->SetActive(item.type == Type::TRUST_STORY);
  const Ref<UIOCommonButton> button = face.Get<UIOCommonButton>();
  button->SetDragDistance(true);
  // The story is copied into the handler, so a tap does not depend on the row's place in Items,
  // which may change. A trust story is played as a character story.
  button->SetOnClick([this, story = Story(StoryTypeOf(item.type), item.id)] {
    m_Select = story;
    m_MainExec = MainExec::SELECT;
  });
}

// --- What the player does ---

void OpenedStories::Resume(Story story) {
  m_Select = story;
  m_IsResumed = true;
}

Step OpenedStories::MainStep() {
  CreateScroll();
  if (!m_IsResumed) {
    PlaySe(Se::OPEN);
    co_await Root::Get()->FadeIn();
  }
  co_await Open(m_Window);
  // The request is set after the window has opened, so it replaces a tap made meanwhile.
  // m_IsResumed stays true until PlayStoryStep takes it.
  if (m_IsResumed) m_MainExec = MainExec::SELECT;
  for (;; co_await NextFrame()) {
    if (Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
    // Taking the request out makes it count once. Escape has been checked just before, so it wins
    // over a tap in the same frame.
    const MainExec exec = std::exchange(m_MainExec, MainExec::NONE);
    if (exec == MainExec::CLOSE) {
      PlaySe(Se::CHOICE);
      co_await Close(m_Window);
      co_return;
    }
    if (exec == MainExec::NONE) continue;
    co_await PlayStoryStep(m_Select);
    // Requests made while the story ran are dropped, or they would close the dialog or start
    // another story now.
    m_MainExec = MainExec::NONE;
    if (m_IsKept) co_await Root::Get()->TitleFadeOut();
    if (m_IsKept || UnlockStoryPairs.empty()) co_return;
  }
}

// Climbs from the wanted story through its parents until one has been read or there is none. If 30
// follows 20, and 20 follows 10, with only 10 read, the answer is 20; once 20 is read, it is 30.
int OpenedStories::SearchReadbleStory(int type, int target) const {
  std::vector<int> way{target};
  for (;;) {
    const auto story = MasterData::Get()->mStorySubEventData->Get(type, way.back());
    const int parent = story ? story->parentEventID_ : 0;
    if (parent < 1 || UserData::Get()->IsReadStory(type, parent)) return way.back();
    if (parent == target) return target;
    // In a ring that leaves out the target, such as 5 to 6 to 7 and back to 6, the climb would
    // never end; here it stops at 7.
    if (std::ranges::count(way, parent) > 0) return way.back();  // they name one another
    way.push_back(parent);
  }
}

// An empty UnlockStoryPairs also tells MainStep to end.
void OpenedStories::HasRead(Story story) {
  std::erase(UnlockStoryPairs, story);
  if (!UnlockStoryPairs.empty()) return CreateScroll();
  // Nothing is left to choose, and the cover still lies over it.
  for (const Ref<Animator>& part : {m_Veil, m_Window}) part->Play("Out", 1);
}

Step OpenedStories::PlayStoryStep(Story wanted) {
  const auto [type, target] = wanted;
  const bool isResumed = std::exchange(m_IsResumed, false);
  int id = SearchReadbleStory(type, target);
  // The player is asked only when another story has to come first. A resumed story starts without
  // question or sound.
  if (!isResumed && id != target) {
    bool isSure = false;
    const Lines lines{STR_TABLE::STORYUNLOCK_CONTENT_00_0(), STR_TABLE::STORYUNLOCK_CONTENT_00_1()};
    co_await YesNoDialogStep2({STR_TABLE::SYS_HEADING_CHECK(), lines}, [&isSure] { isSure = true; });
    if (!isSure) co_return;
  } else if (!isResumed) {
    PlaySe(Se::START);
  }
  // This must be set on each run, since MainStep reads it afterwards. A resumed story is never
  // offered to Keeps, so it is played now.
  m_IsKept = !isResumed && Keeps(wanted);
  if (m_IsKept) co_return;

  // Only the first story of a resumed run starts under the cover; each later one has to fade out
  // by itself.
  for (bool isCovered = isResumed;; isCovered = false) {
    StoryStepParams param;
    param.isFadeOutAtStart = !isCovered;
    param.isFadeInAtEnd = true;
    param.endFunc = [this, story = Story(type, id)] { HasRead(story); };
    co_await StoryStepParam(type, id, std::move(param));
    UserData::Get()->SaveLocalUserData();
    if (id == target) co_return;
    bool goesOn = false;
    co_await YesNoDialogStep({"確認", Lines{"要繼續閱讀嗎？"}}, [&goesOn] { goesOn = true; });
    if (!goesOn) co_return;
    // The search starts again from the target, and moves on because the story just played now
    // counts as read.
    id = SearchReadbleStory(type, target);
  }
}

}  // namespace game
