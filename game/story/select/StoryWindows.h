// What the story selection consists of: its top, its lists with their rows, and the films behind them.
#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/video/VideoPlayer.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class SvrAssetManager;
class UIOCommonButton;

// Something that comes and goes as a whole.
class StoryBase : public engine::Living {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Node = engine::Node;
  using Step = engine::Step;

  Ref<Node> tf;
  Ref<engine::Animator> anim;

  void SetActive(bool isActive);
  Step SetWindowInAnim() { return SetWindowAnim("In"); }
  Step SetWindowOutAnim() { return SetWindowAnim("Out"); }

 private:
  Step SetWindowAnim(std::string name);
};

// A door to each kind of story, in this order: main, character, card, extra, event.
class StoryTop : public StoryBase {
 public:
  static constexpr int MAIN = 0, CHARA = 1, CARD = 2, EXTRA = 3, EVENT = 4, COUNT = 5;
  struct Door {
    Ref<UIOCommonButton> btn;
    Ref<Node> Unread, Campaign;
    Ref<engine::Animator> anim;
  };
  std::array<Door, COUNT> doors;

  void Bind(Node& top);
  // `timeval` is how far a door has come when the next one follows.
  Step ButtonInAnim(float timeval = QUICK) { return ButtonSlideAnim("In", timeval); }
  Step ButtonOutAnim(float timeval = QUICK) { return ButtonSlideAnim("Out", timeval); }

 private:
  static constexpr float QUICK = 0.1f;
  Step ButtonSlideAnim(std::string name, float timeval);
};

// A window with a list: of chapters or of episodes.
class MainStory_Chapter : public StoryBase {
 public:
  static constexpr int SV_TAB_IMPLEMENTATION_ID = 220926;  // from then on events have a layout of their own

  Ref<Node> TabObj;  // may be missing
  Ref<Node> ScrollObj;
  std::unique_ptr<UIOScrollViewWrapper> ScrollV;  // none before the first CreateScroll
  Ref<engine::ScrollArea> ScrollRect_;

  void Bind(Node& window, engine::Animator* animator);
  void SwitchIsEvent(bool isEvent);
  void CreateScroll(UIOScrollViewWrapper::OnNodeUpdate update, UIOScrollViewWrapper::OnInitialize init,
                    UIOScrollViewWrapper::OnNodeInitialize nodeInit, int count, int nodeCount, int startNode);
  void SetScrollSpacing(float spacing);  // before CreateScroll
};

// A row of the chapters.
struct StoryNode {
  explicit StoryNode(engine::Node& row);
  void SetClosed(bool isClosed) const;
  void SetNameFirst() const;  // of an event or a campaign, which is never closed

  engine::Ref<ButtonHoldDC> NodeButton;
  engine::Ref<engine::Label> txt_ChapterTitle, txt_Chapter;
  engine::Ref<engine::RawImage> iConStill;
  engine::Ref<engine::Node> icon_Unread;
  engine::Ref<engine::Node> campaign, lockObj;  // may be missing
};

// A row of the episodes.
struct StoryEpisodeNode {
  struct RewardItem {
    explicit RewardItem(engine::Ref<engine::Node> item);
    void SetActive(bool isActive);

    engine::Ref<engine::Node> tf;
    engine::Ref<engine::Node> icon_get_obj;  // the reader has it
    engine::Ref<engine::Label> txt_ItemNum;  // may be missing
  };
  explicit StoryEpisodeNode(engine::Node& row);
  void SetClosed(bool isClosed) const;

  engine::Ref<ButtonHoldDC> NodeButton;
  engine::Ref<engine::Label> txt_Episode, txt_EpisodeTitle, txt_Number;
  engine::Ref<engine::Node> icon_Unread, glay, icon_001_lock;
  RewardItem jewels;
};

// One story in a list of episodes.
struct StoryTypeClass {
  int story_id = 0;
  int story_type = 0;
  int sort_id = 0;  // of the main story its episode, else 0
};

// A film that runs behind the lists, over and over.
class BackMovie : public engine::Living {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Step = engine::Step;

  bool m_IsLoadMovie = false;  // there is one
  bool isNext = false;         // it has faded in

  void Bind(engine::Component& screen, engine::Node& movie);
  // Shows it as soon as it can play, fetched first when it is missing. Nobody waits for it.
  void Show(std::shared_ptr<SvrAssetManager> mgr);
  Step Leave();
  Step MovieIn();
  Step MovieOut();
  void Play();
  void Stop();
  void SetActive(bool isActive);
  void ReleaseMoviePlay();
  Ref<engine::VideoPlayer> Player() const { return bgVideoPlayer_; }

 private:
  Step SetBgMovie(std::shared_ptr<SvrAssetManager> mgr);
  Step MoviePlayStart();
  Step Fade(float from, float speed);

  Ref<engine::Component> m_Screen;  // which runs its routines
  Ref<engine::Node> tf;
  Ref<engine::VideoPlayer> bgVideoPlayer_;
  Ref<engine::RawImage> bgVideoTexture_;
  engine::Routine m_Fetch, moviePlayStart_;
  bool m_IsWanted = false;  // behind what the player sees now
};

}  // namespace game
