/*
 * Leads through the stories of characters and cards: pick a member, for cards also a card, then
 * read from the list of stories. CharaStoryStep and CardStoryStep are the loops, and the picking
 * steps run sub-scenes whose results are copied into SelectChara, selectStoryChapter_ and
 * m_CommonStatus. SubSceneBackButtonCheck is 1 when the back button ended a list, which sends the
 * loops one level back instead of out. CardStory answers a tap on a card's locked story and can
 * send the player to the skill road.
 */
#include "game/assets/Sound.h"
#include "game/card/CardSelectScene.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/character/MemberList.h"
#include "game/frame/Root.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MSchoolTable.h"
#include "game/player/HaveCard.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/story/data/MCardStory.h"
#include "game/story/select/StorySelect.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/UIHelper.h"

namespace game {
namespace {

// What CheckSkillRoad finds.
constexpr int NO_CARD = -1, NOT_OWNED = -2, NO_ROAD = -3, PANEL_OPEN = 1, PANEL_CLOSED = 2, NO_PANEL = 3;

}  // namespace

// --- Characters: members, then the stories of one ---

Step StorySelect::CharaStoryStep() {
  // A mission came here without showing the top, so there are no buttons to slide out.
  if (m_MissionJump != MMission::Transition::CHARA_STORY) co_await storyTop.ButtonOutAnim();
  do {
    co_await MemberSelect(StoryType::CHARA);
    // MemberSelect leaves 0 when nobody was picked, which ends the loop.
    if (SelectChara < 1) break;
    co_await CharaEpisodesStep();
  } while (SubSceneBackButtonCheck == 1);
  Sound::Get()->PlayBgm(Sound::Address::MENU);
  MoviePlay();
  co_await backMovies[Movie1].MovieIn();
  if (m_CommonStatus < 1) SetCommonTitle(CommonTitleType::TITLE, true);
}

Step StorySelect::CharaEpisodesStep() {
  constexpr int BACKGROUND = 1;
  storyTop.SetActive(false);
  // For this type the chapter is the character's id.
  selectStoryChapter_ = SelectChara;
  // Loaded before the canvas plays "In", or it would slide in without the figure.
  co_await StoryCharacter_->LoadWU(
      StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, SelectChara, 0, 0, 0));
  SetBackImg(m_CardImg.GetStoryListBack(BACKGROUND), true);
  Need<Animator>("WUCanvas")->Play("In", 0);
  co_await backMovies[Movie1].MovieOut();
  MovieStop();
  // Reset before the list runs, so that a 1 afterwards can come only from this visit.
  SubSceneBackButtonCheck = 0;
  Sound::Get()->PlayBgm(Sound::Address::MENU);
  SetCommonTitle(CommonTitleType::CHARA_STORY_EP, true);
  const JumpData::Mission jump = JumpData::PutAside();
  co_await StoryListStep(false);
  if (m_CommonStatus < 1) JumpData::TakeUp(jump);
  m_Common->InitPushState();
  // Waits for the figure to leave before it is released below. When a jump was asked for, it is
  // released without the animation.
  if (m_CommonStatus < 1) co_await UIHelper::WaitAnimation(Need<Animator>("WUCanvas"), "Out");
  StoryCharacter_->Release();
}

// --- Cards: members, then the cards of one, then the stories of one card ---

Step StorySelect::CardStoryStep() {
  enum class Next { MEMBERS, CARDS, EPISODES, TOP };
  Next next = Next::MEMBERS;
  // A mission's slot may hold no card; the player then starts at the members as if coming by hand.
  const std::shared_ptr<HaveCard> card = m_MissionJump == MMission::Transition::CARD_STORY_CARD
                                             ? UserData::Get()->GetHave(JumpData::MissionSlotID())
                                             : nullptr;
  if (card) {
    next = Next::EPISODES;
    // SelectChara is set too, because going back from the episodes enters CARDS, which reads the
    // character from it.
    SelectChara = selectStoryChara_ = card->chara_id();
    selectStoryChapter_ = card->card_id;
  } else {
    co_await storyTop.ButtonOutAnim();
  }
  while (next != Next::TOP && m_CommonStatus < 1) {
    if (next == Next::MEMBERS) {
      co_await MemberSelect(StoryType::CARD);
      next = SelectChara < 1 ? Next::TOP : Next::CARDS;
    } else if (next == Next::CARDS) {
      selectStoryChara_ = SelectChara;
      co_await SelectCard();
      const bool isBack = SubSceneBackButtonCheck == 1;
      // A picked card goes on to its episodes. With none picked, the back button returns to the
      // members and any other ending leads to the top.
      next = selectStoryChapter_ > 0 ? Next::EPISODES : isBack ? Next::MEMBERS : Next::TOP;
    } else if (MasterData::Get()->mCardStory->GetList(selectStoryChapter_).empty()) {
      const MUtility& texts = MasterData::Texts();
      co_await SimpleDialogStep({texts.common_confirmation(), texts.not_exist_card_story()},
                                DialogType::NORMAL);
      next = Next::CARDS;
    } else {
      co_await CardEpisodesStep();
      next = SubSceneBackButtonCheck == 1 ? Next::CARDS : Next::TOP;
    }
    co_await NextFrame();
  }
  if (m_CommonStatus < 1) {
    Sound::Get()->PlayBgm(Sound::Address::MENU);
    SetCommonTitle(CommonTitleType::TITLE, true);
  }
  // Runs on every way out, since the card steps may have switched the movies off.
  MoviePlay();
  co_await backMovies[Movie1].MovieIn();
}

// Before the school of the card's character.
Step StorySelect::CardEpisodesStep() {
  storyTop.SetActive(false);
  Sound::Get()->PlayBgm(Sound::Address::MENU);
  const auto chara = MasterData::Find(&MasterData::mChara, selectStoryChara_);
  const auto school = chara ? MasterData::Find(&MasterData::mSchoolTable, chara->school_id) : nullptr;
  // A missing character or school row passes 0, and LoadStoryBg uses the plain background if that
  // id has no key.
  co_await LoadStoryBg(school ? school->bg_id : 0, true);
  StoryCharacter_->Release();
  co_await backMovies[Movie1].MovieOut();
  MovieStop();
  SubSceneBackButtonCheck = 0;
  SetCommonTitle(CommonTitleType::CARD_STORY_EP, true);
  // A mission with a valid slot stays in place for the list; any other is put aside until the list
  // ends.
  const JumpData::Mission jump =
      JumpData::IsValidMissionSlotID() ? JumpData::Mission() : JumpData::PutAside();
  co_await StoryListStep(true);
  if (m_CommonStatus < 1) JumpData::TakeUp(jump);
  m_Common->InitPushState();
  // The place is taken down only after the back button, when the cards are shown again.
  if (m_CommonStatus > 0 || SubSceneBackButtonCheck != 1) co_return;
  MoviePlay();
  co_await backMovies[Movie1].MovieIn();
  // The place is switched off after its "Out" has finished, then the default background returns.
  co_await UIHelper::WaitAnimation(m_StoryBg->GetNode()->Get<Animator>(), "Out");
  m_StoryBg->GetNode()->SetActive(false);
  SetBackImg(defaultTexture_, false);
}

// --- Picking ---

// A list that the player has left for another screen goes with this one.
Step StorySelect::MemberSelect(int storyType) {
  m_Common->SetPushState();
  co_await m_Common->HeaderLeftAnimOUT2();
  m_Common->InitSelect();
  // Cleared so that the pick of an earlier visit can't be taken for a new one.
  SelectChara = -1;
  Ref<MemberList> list = CreateSubScene<MemberList>();
  list->StoryType_ = storyType;
  list->IsStoryMode = storyType == StoryType::CARD;
  co_await list->Drive();
  // Handing the list's status on is what makes the calling loops end on a jump.
  m_CommonStatus = list->StatusValue;
  // Turns a negative id into 0, so callers can test for less than 1.
  SelectChara = std::max(list->selectedCharaID, 0);
  if (m_CommonStatus < 1) {
    co_await list->Uncover();
    ReleaseSubScene(list);
  } else if (m_CommonStatus == Common::Status::JUMP_MISSION) {
    co_await Root::Get()->FadeOut();
  }
  // Needed on every way out, as the list ran with its own header in place of this screen's.
  CreateCommon();
}

Step StorySelect::SelectCard() {
  SubSceneBackButtonCheck = 0;
  // Zero stands for no card picked; CardStoryStep relies on it.
  selectStoryChapter_ = 0;
  Ref<CardSelectScene> picker = CreateSubScene<CardSelectScene>();
  picker->TitleName = CommonTitleString(CommonTitleType::CARD_STORY_SELECT);
  picker->storyType = StoryType::CARD;
  picker->bHideCharaSort = picker->bCommonAction = picker->BackDrawFlag = true;
  picker->draw_chara_id = selectStoryChara_;
  const JumpData::Mission jump = JumpData::PutAside();
  co_await picker->Drive();
  m_CommonStatus = picker->m_CommonStatus;
  if (m_CommonStatus < 1) JumpData::TakeUp(jump);
  // Passes on how the picker ended: 1 is the back button.
  SubSceneBackButtonCheck = picker->m_CommonLocalState;
  // The picker reports a slot, while the stories are listed by card id. A slot without a card
  // leaves the chapter at 0.
  if (const auto card = UserData::Get()->GetHave(picker->selectPracticeCardSlot_))
    selectStoryChapter_ = card->card_id;
  if (m_CommonStatus == Common::Status::JUMP_MISSION) co_await Root::Get()->FadeOut();
  // Comes after the last read of the picker's fields and after the fade, so the picker covers the
  // screen until it is dark.
  ReleaseSubScene(picker);
}

// --- What a card's story waits for ---

Step StorySelect::CardStory(int story_id) {
  constexpr int JUMP_SKILL_ROAD = 17;
  const MasterData& master = *MasterData::Get();
  const Row<MCardStory::One> story = master.mCardStory->Get(story_id);
  if (!story) co_return;
  const int card_id = story->card_id;
  const Row<MCardStory::One> parent = master.mCardStory->Get(story->parent_id);
  const std::string title = CardTitle(*story);
  const bool isOpen = UserData::Get()->IsOpenStory(StoryType::CARD, story_id);  // a mission needs no road
  // Here the card side is settled and only the earlier story is missing, so the dialog names it.
  // Otherwise the player is offered the way to the skill road.
  if (parent && (isOpen || CheckSkillRoad(card_id, story_id) == PANEL_OPEN)) {
    co_await OpenDialogStep({title, Lines{"要解放此故事需要", " " + parent->storySubTitle, "需要先閱讀。"}});
    co_return;
  }
  bool isAsked = false;
  const bool isSealed = Tutorial::SealSkillRoad();
  co_await ReleaseDialogStep(
      {title, STR_TABLE::STORY_STORY_RELEASE()}, isSealed, [&isAsked] { isAsked = true; },
      MasterData::Texts().to_card_story());
  if (!isAsked) co_return;
  // During the sealed part of the tutorial, agreeing brings a notice instead of the jump.
  if (isSealed) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR0());
    co_return;
  }
  // The status ends the loops; the parameters carry the screen to open and the card it is for.
  m_CommonStatus = Common::Status::JUMP_CARD;
  JumpData::Get()->banner_jump_param = JUMP_SKILL_ROAD;
  JumpData::Get()->banner_jump_param_str = std::to_string(card_id);
}

// Missing card or character rows leave blanks in the title instead of failing.
std::string StorySelect::CardTitle(const MCardStoryOne& story) {
  const auto card = MasterData::Find(&MasterData::mCard, story.card_id);
  const auto chara = card ? MasterData::Find(&MasterData::mChara, card->chara_id) : nullptr;
  return Format(STR_TABLE::STORY_FMT_STORY_NAME(), card ? card->name : "", chara ? chara->name : "",
                story.storySubTitle);
}

// Tells how far a story's panel is, checking tables before ownership: a story without a panel
// gives NO_PANEL even for a card the player lacks. For an owned card with panels 3 and 5 unlocked,
// a story on panel 5 gives PANEL_OPEN and one on panel 4 PANEL_CLOSED.
int StorySelect::CheckSkillRoad(int card_id, int story_id) {
  const MasterData& master = *MasterData::Get();
  if (!master.mCard->Get(card_id)) return NO_CARD;
  const Row<MSkillRoad> road = master.mSkillRoad->Get(card_id);
  if (!road) return NO_ROAD;
  const Row<MSkillRoad::One> panel = road->GetOneStoryId(story_id);
  if (!panel) return NO_PANEL;
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHaveCard_id(card_id);
  if (!card) return NOT_OWNED;
  const std::vector<int>& opened = card->unLockSkillRoad;
  return std::ranges::find(opened, panel->panel_id) != opened.end() ? PANEL_OPEN : PANEL_CLOSED;
}

}  // namespace game
