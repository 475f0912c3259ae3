// What the home screen shows: up to five cards, a background and a piece of music. The player works on
// copies; leaving the window saves them, always.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/frame/SubScene.h"
#include "game/home/data/MMypageBg.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/menu/gallery/MusicFilterDialog.h"
#include "game/menu/gallery/MusicParts.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// Holds the state of all three tabs at once, so a choice made in one survives a look at the
// others. Input and work are kept apart: callbacks call Request, and the coroutine behind Drive
// does the work. Work that waits for a dialog or the server is a Step, which has to be awaited or
// returned to run to its end in the loop.
class MyPageSettingWindow : public SubScene {
 public:
  using Node = engine::Node;
  using Label = engine::Label;

  // The three tab commands must stay in a row and in the order of TabID, because InitTab and
  // StepChangeList convert between them by adding and subtracting TAB_TOP.
  enum class MainExec {
    NONE = 0,
    // Ends the loop of MainStep; ExecStep has nothing to do for it.
    CLOSE = 1,
    SELECT_CARD = 2,
    SELECT_BG = 3,
    SELECT_MUSIC = 4,
    INIT_MUSIC = 5,
    FILTER_MUSIC = 6,
    SORT_MUSIC = 7,
    TAB_TOP = 8,  // the command of a tab is this one and its number
    CARD_TAB = 8,
    BG_TAB = 9,
    MUSIC_TAB = 10,
    ERROR_BG = 11,
    ERROR_MUSIC = 12
  };
  // The numbers index TabButtons and the button paths in InitTab, so a new tab needs an entry
  // there, a higher NUM and a command of its own. INIT equals CARD, the tab that MainStep opens
  // with.
  struct TabID {
    static constexpr int CARD = 0, BACKGROUND = 1, MUSIC = 2, NUM = 3, INIT = 0;
  };
  static constexpr int NODE_NUM = 10;      // nodes of each list
  static constexpr int INVALID_SLOT = -1;  // an empty place

  // --- MyPageSettingCards.cpp ---

  struct NodeCard {
    // The array in CardWindow is built together with the window, before any node is known, hence a
    // constructor without arguments.
    NodeCard() = default;
    explicit NodeCard(Node& node);
    Ref<UIOCommonButton> Button;
    Ref<Node> ThumbnailObj;
    Ref<engine::RawImage> ThumbnailImg;
    Ref<ImageControl> ThumbnailFrame;  // by rarity
    Ref<ImageControl> Attribute;       // this and the level belong to the frame
    Ref<Label> Level;
    Ref<Node> ThumbnailChangeObj;  // the card has a second picture
    Ref<Node> NoneObj;
  };
  struct CardWindow {
    static constexpr int CARD_NUM = 5;
    Ref<Node> WindowObj;
    std::array<NodeCard, CARD_NUM> Nodes;
    // May hold INVALID_SLOT for a place without a card; SaveData takes those out of its copy.
    std::vector<int> Items;  // slots of owned cards, by place
  };

  // --- MyPageSettingBackgrounds.cpp ---

  struct NodeBackground {
    // One node of the list carries four wallpapers, so ten nodes have room for forty.
    static constexpr int PROF_NUM = 4;
    struct Wallpaper {
      // Needed for the array in NodeBackground, whose elements exist before they are bound.
      Wallpaper() = default;
      Wallpaper(Node& node, engine::ScrollArea* list);
      Ref<Node> WindowObj;
      Ref<UIOCommonButton> Button;
      Ref<Node> SettingIcon, LockIcon;
      Ref<engine::RawImage> ThumbnailImg;
    };
    // There is no empty state here: a vector grows by nodes that are already there.
    NodeBackground(Node& node, engine::ScrollArea* list);
    std::array<Wallpaper, PROF_NUM> Wallpapers;
  };
  struct BackgroundWindow {
    Ref<Node> WindowObj, ScrollObj;
    UIOScrollViewWrapper ScrollView;
    Ref<engine::ScrollArea> ScrollRect;
    std::vector<NodeBackground> Nodes;
    std::vector<Row<MMypageBg::One>> Items;
  };

  // --- MyPageSettingMusic.cpp ---

  struct NodeMusic {
    NodeMusic(Node& node, engine::ScrollArea* list);
    void SetName(const std::string& name);
    Ref<UIOCommonButton> Button;
    Ref<Node> SettingIcon, PlayIcon;
    Ref<Label> NormalTxt, PressTxt, DisableTxt;
  };
  struct MusicWindow {
    // A new window starts with the songs by name, ascending, under the initial filter.
    bool bAscendingOrder = true;
    int Sort = MusicFilterDialog::SORT::SONG_NAME;
    int Filter = MusicFilterDialog::FILTER::INIT;
    Ref<Node> WindowObj;
    Ref<Node> ScrollObj;
    UIOScrollViewWrapper ScrollView;
    Ref<engine::ScrollArea> ScrollRect;
    std::vector<NodeMusic> Nodes;
    std::vector<Row<MGalleryMusic::One>> Items;
    MusicIntroduction Introduction;
    Ref<UIOCommonButton> InitButton, FilterButton, StoLButton, LtoSButton;
    Ref<Label> FilterNmae;
  };

  // Comes to its end after MainStep has played the way out and saved.
  Step Drive() override { return MainStep(); }
  bool IsCommonHeaderActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  // --- MyPageSettingWindow.cpp ---

  void Request(MainExec exec);  // ignored while another one is served
  // NONE means free as well as nothing to do, so a command counts as running until MainStep writes
  // NONE again.
  bool IsWaiting() const { return m_MainExec == MainExec::NONE; }
  Step MainStep();
  Step ExecStep(MainExec exec);
  void InitMain();
  void InitTab(Node& window);
  void UpdateState(int tab);
  void HidePanes();
  void DisableTab(int tab);  // the one on show
  // Moves the buttons and both tab numbers but shows no pane; that takes UpdateState.
  void SetTab(int tab);
  Step StepChangeList(MainExec exec);
  // The reason is taken by value because the coroutine outlives the call in StepChangeList: a
  // reference to a temporary would dangle while the dialog is open.
  Step RefuseTab(std::string reason);
  Step SaveData();

  void InitCard(Node& window);
  void UpdateCard();
  void ShowCard(int place);
  Step StepSelectCard();
  Step CardSelect(int place);

  void InitBackground(Node& window);
  bool IsListed(const MMypageBg::One& background) const;
  bool IsUnlocked(const MMypageBg::One& background) const;
  bool IsExistAnyBG() const;
  void UpdateBackground();
  void OnInitialize_BG(int count);
  void OonNodeInitialize_BG(int baseID, Node& obj);
  void OnNodeUpdate_BG(int baseID, int nodeID);
  void StepSelectBG();
  Step StepErrorBG();

  void InitMusic(Node& window);
  bool IsListed(const MGalleryMusic::One& music) const;
  bool IsExistAnyMusic() const;
  // UpdateState ignores the result; StepChangeList has already asked IsExistAnyMusic before it
  // opens the tab.
  bool UpdateMusic();  // false, with the list as it was, when there is nothing to list
  void UpdateMusicSort(bool ascending);
  void PlayMusic(int id);
  void OnInitialize_Music(int count);
  void OonNodeInitialize_Music(int baseID, Node& obj);
  void OnNodeUpdate_Music(int baseID, int nodeID);
  void StepSelectMusic();
  void StepInitMusic();
  void StepSortMusic();
  Step StepFilterMusic() { return MusicFilterDlg(); }
  Step MusicFilterDlg();
  Step StepErrorMusic();

  Ref<engine::Camera> BlurCamera, UICamera;
  AssetLoader SvrAssetMgr;
  MainExec m_MainExec = MainExec::NONE;
  Ref<engine::Animator> FadeAnimator;
  std::array<Ref<UIOCommonButton>, TabID::NUM> TabButtons;
  // Both start at the tab that MainStep shows first. m_OldTab is the way back when a tab is
  // refused.
  int m_NowTab = TabID::INIT, m_OldTab = TabID::INIT;

  int SelectCardIndex = 0;
  CardWindow CardWin;
  std::vector<Row<MMypageBg::One>> BackgroundList;
  // SaveData stores and sends this number as it is, 0 included, and does the same with
  // SelectMusicID.
  int SelectBackgroundID = 0;  // 0: none chosen
  BackgroundWindow BackgroundWin;
  int SelectMusicID = 0;  // 0: the home screen's own
  std::vector<Row<MGalleryMusic::One>> MusicList;
  MusicWindow MusicWin;
};

}  // namespace game
