// The story tab: five doors, behind each of them chapters, and in each chapter its episodes, which are read
// here and pay their rewards.
//
// The home scene keeps it beside the footer. Events open it on their own episodes:
//
//   Ref<StorySelect> screen = CreateSubScene<StorySelect>();
//   screen->JumpFromEvent(event_id);
//
// Buttons and rows leave what they ask for in a field of their list (mainExec_, storyChapterListExec_,
// storyListExec_); the routine that runs the list serves it.
//
// One class over many topics, with a source file in select/ for each, as the headings say.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/card/CardImg.h"
#include "game/frame/Common.h"
#include "game/frame/ParallelScene.h"
#include "game/master/ConstText.h"
#include "game/mission/data/MMission.h"
#include "game/player/data/Campaigns.h"
#include "game/story/select/StoryWindows.h"
#include "game/util/Kinds.h"
#include "game/util/Table.h"

namespace game {

class MovieSurveillance;
class ReleaseInquiryDialog;
class StoryBg;
class StoryCharacter;
struct MCardStoryOne;
struct MCharaStoryOne;
struct MItemOne;
struct MMainStoryOne;
struct MStorySubEventDataOne;

class StorySelect : public ParallelScene {
 public:
  enum class CommonTitleType {
    TITLE = 0,
    MAIN_STORY = 1,
    MAIN_STORY_EP = 2,
    CHARA_STORY = 3,
    CHARA_STORY_EP = 4,
    CARD_STORY = 5,
    CARD_STORY_SELECT = 6,
    CARD_STORY_EP = 7,
    EVENT_SELECT = 8,
    CANPAIGN_SELECT = 9,
  };
  enum class MainExec { NONE = 0, RETURN = 1, ADD_DIA = 2, HEAL_STAMINA = 3, CHAPTER_LIST = 4 };
  enum class StoryListExec { NONE = 0, RETURN = 1, SELECT = 2, ADD_DIA = 3, HEAL_STAMINA = 4 };
  using StoryChapterListExec = StoryListExec;

  StorySelect();
  ~StorySelect() override;

  // --- StorySelect.cpp: the screen's life, its parts, the story top ---

  Step StartDrive() override;
  Step Drive() override;
  bool IsCommonNotesActive() const override { return !IsFromEvent(); }
  Step EndDrive() override;
  void Release() override;
  void SetActiveThisScene(bool isActive) override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override;
  void OnUpdate() override;

  // --- StorySelectEvents.cpp: for event screens ---

  void JumpFromEvent(int event_id) { m_FromEventID = event_id; }
  bool IsFromEvent() const { return m_FromEventID > 0; }
  int m_FromEventID = 0;

 protected:
  void SetUp() override;

 private:
  // --- StorySelect.cpp ---

  void InitMain();
  void ShowTopMarks();
  Step TutoDialog(bool isTop);  // how-to pages, once for each kind of story
  void CreateCommon();
  static const char* CommonTitleString(CommonTitleType type);
  void SetCommonTitle(CommonTitleType stringType, bool isAnim);
  Step HideCommonTitle();
  void SetBackImg(engine::TexturePtr tex, bool isActive);  // without a picture it keeps the last one
  // Header and footer, for each list: true when the player leaves this screen.
  template <class Exec>
  bool TakeCommonRequest(Exec& exec) {
    using State = Common::LocalState;
    if (!ProcCommon()) return false;
    if (m_CommonStatus > 0) return true;
    if (m_CommonLocalState == State::BACK) {
      m_Common->InitPushState();
      exec = Exec::RETURN;
    }
    if (m_CommonLocalState == State::DIA_SHOP) exec = Exec::ADD_DIA;
    if (m_CommonLocalState == State::HEAL_STAMINA) exec = Exec::HEAL_STAMINA;
    return false;
  }

  Ref<engine::Camera> m_BGCamera, m_UICamera, m_BlurCamera, m_DLGCamera;
  Ref<engine::Node> m_UICanvas;
  Ref<engine::CanvasGroup> SceneCanvasGroup;
  Ref<engine::Node> fade_;
  Ref<engine::RawImage> BackImage1;
  Ref<StoryBg> m_StoryBg;
  engine::TexturePtr defaultTexture_;
  CardImg m_CardImg;
  std::shared_ptr<SvrAssetManager> m_SvrAssetMgr;  // films and places
  std::shared_ptr<SvrAssetManager> m_ThnumbnailAssetMgr;
  std::shared_ptr<SvrAssetManager> ShopCharaAsset;  // of the character
  std::unique_ptr<StoryCharacter> StoryCharacter_;  // beside the stories of a character
  StoryTop storyTop;
  MainStory_Chapter mainStory_Chapter, StoryEpisode;
  std::array<BackMovie, 2> backMovies;
  static constexpr int Movie1 = 0, Movie2 = 1;  // behind the top, behind the main chapters
  std::vector<std::unique_ptr<MovieSurveillance>> movieSurveillances;

  // --- StorySelectMain.cpp: from the top into each kind of story, and back ---

  Step MainStep();
  Step EventEntryStep();
  Step EnterTopStep();
  Step ExecStep(MainExec exec);
  Step ChapterListStep();
  Step EventChapterStep();  // events and extra stories
  Step MainChapterStep();
  Step BackToTopStep();
  void MovieStop();
  void MoviePlay();

  MainExec mainExec_ = MainExec::NONE;
  int selectStoryType_ = 0;     // StoryType
  int selectStorySubType_ = 0;  // of a row among events and extra stories
  int selectStoryChapter_ = 0;  // a main chapter, a character, a card, an event or a group of campaigns
  int selectStoryChara_ = 0;    // whose cards are looked at
  int selectStory_ = 0;
  int selectTempTypeStory_ = 0;                    // the kind of selectStory_; 0 for that of the list
  int m_MissionJump = MMission::Transition::NONE;  // where a mission leads during this visit
  int MainBackMovie_id = 0;
  int SubSceneBackButtonCheck = -1;  // 1: the back button has ended the last list

  // --- StorySelectChapters.cpp: the chapters of the main story ---

  void CreateChapterList(int kind);
  void CreateExtraChapterList();
  void CreateMainChapterList(int kind);
  bool IsNextChapterOpenEarly(int last) const;
  Step InitStoryChapterList();
  Step StoryChapterListStep();
  Step ChapterEpisodesStep();
  Step LockedChapterStep();
  bool CheckMainChapterOpen(int chapter) const;
  static Row<MMainStoryOne> LastRegularEpisode(int chapter);
  static Row<MMainStoryOne> FirstEpisode(int chapter);
  static std::string ChapterName(int chapter);
  // Until when a campaign keeps a story open, and what has to be read before it.
  static std::string CampaignReadingText(const records::GeneralCampaignList& campaign,
                                         const MMainStoryOne& previous);
  void onStoryInitialize();
  void onNodeStoryInitialize(Node& obj);
  void onNodeStoryChapterUpdate(int baseID, int nodeID);
  static void SetNodeFontSize(const Ref<engine::Label>& text, bool isTitle);
  void LoadAddressableIconTexture(int row, engine::RawImage* image, std::string_view address);
  void StoreScroll();

  std::vector<int> chapterList_;      // as selectStoryChapter_
  std::vector<int> chapterSubList_;   // the kind of each, for events and extra stories
  std::vector<int> lockChapterList_;  // open to campaigns, but not to the player yet
  std::vector<StoryNode> StoryNodes;
  StoryChapterListExec storyChapterListExec_ = StoryChapterListExec::NONE;
  static constexpr int MAINLISTVAL = 2;  // the main chapters' place among the stored positions

  // --- StorySelectMembers.cpp: stories of characters and cards ---

  Step CharaStoryStep();
  Step CharaEpisodesStep();
  Step CardStoryStep();
  Step CardEpisodesStep();
  Step MemberSelect(int storyType);
  Step SelectCard();
  Step CardStory(int story_id);  // why a card's story cannot be read, and the way to its skill road
  static int CheckSkillRoad(int card_id, int story_id);
  static std::string CardTitle(const MCardStoryOne& story);

  int SelectChara = 0;  // -1 while the list runs, 0 for none

  // --- StorySelectEpisodes.cpp: the episodes of a chapter ---

  void CreateStoryList(int kind, int chapter);
  void AddMainStories(int chapter);
  void AddCharaStories(int chara_id);
  void AddCardStories(int card_id);
  void AddEventStories(int event_id);
  void AddCampaignStories(int group_id);
  Step InitStoryList();
  void CreateEpScroll();
  int FirstUnread() const;
  void onNodeStoryEpInitialize(Node& obj);
  void onNodeStoryEpUpdate(int baseID, int nodeID);
  struct Words {
    std::string label, title;
    int dia = 0;     // what the first reading pays
    int number = 0;  // of the episode, if it has one
  };
  std::optional<Words> WordsOf(const StoryTypeClass& entry) const;
  Step StoryListStep(bool bHeaderLeftAnimOUT);
  int GetNextEpisodeId() const;  // -1 for none
  int NextMainEpisodeId(int episode) const;
  int SelectedKind() const { return selectTempTypeStory_ > 0 ? selectTempTypeStory_ : selectStoryType_; }

  std::vector<StoryTypeClass> storyList_;
  std::vector<StoryEpisodeNode> storyEpisodeNode;
  StoryListExec storyListExec_ = StoryListExec::NONE;
  bool m_IsListBroken = false;  // the list closes although nobody has gone back

  // --- StorySelectTaps.cpp: what a tap on an episode leads to ---

  Step SelectEpisodeStep();
  StepOf<bool> IsCharaWelcomeStep(int story_id);  // stories of people whom the main story has not met yet
  Step OpenEpisodeStep(int kind, int story_id);
  Step OpenCardStep(int story_id);
  Step OpenCharaStep(int story_id);
  Step PlayMainStep();
  Step LockedEpisodeStep(int kind, int story_id);
  Step LockedMainStep(int story_id);
  Step LockedCharaStep(int story_id);
  Step GiftOfferStep(std::string title, Row<MCharaStoryOne> story);
  Step LockedWalkStep(int story_id);
  Step LockedCardStep(int story_id);

  // --- StorySelectReading.cpp: reading a story, its rewards, the next one ---

  Step StoryStep(bool isPlayStartSe);  // selectStory_, and those after it that the reader wants
  Step ReadStoryStep(int kind, int story_id);
  Step DialogStep(DialogText text);
  Step spoilerCheckDialogStep(SimpleFunc func);

  // --- StorySelectRelease.cpp: opening a story of a past event with items ---

  void InitDialog();
  void TermDialog();
  Step ItemOpenStep(int story_id);
  Step StoryReleaseInquiryDialog(Row<MItemOne> item, Row<MStorySubEventDataOne> story, SimpleFunc TapOkFunc);

  Ref<engine::Node> Background;
  std::unique_ptr<ReleaseInquiryDialog> ReleaseInquiryDlg;

  // --- StorySelectEvents.cpp: the stories of events ---

  Step EventSelectStep();
  Step EventEpisodesStep();
  Step InitEventStoryChapterList();
  void onNodeStoryEventUpdate(int baseID, int nodeID);
  // A tap on an event's story: reads it, or tells what opens it. `loopBreak` closes the list of episodes when
  // the player wants to go back to the event.
  Step ProcEventStory(int story_id, SimpleFunc loopBreak);
  Step OpenEventStoryStep(Row<MStorySubEventDataOne> story);
  void GoToEvent(int event_id, const SimpleFunc& loopBreak);
  Step LoadStoryBg(int image_id, bool flag);  // a place behind the lists
};

}  // namespace game
