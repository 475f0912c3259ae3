// The windows, rows and dialogs of the gallery. They show what they are told; GalleryScene decides.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/menu/data/MusicChoice.h"
#include "game/menu/gallery/MusicParts.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game::gallery {

using engine::Animator;
using engine::Label;
using engine::Node;
using engine::RawImage;
using engine::Ref;

// --- Rows ---

struct NodeCardOne {
  explicit NodeCardOne(Node& node);
  void SetProperty(int index, bool isAssist);     // the attribute, or the type of instruments
  void SetGray(const engine::MaterialPtr& gray);  // none for its own colours

  Ref<Node> Tf, icon_new, icon_released, icon_lock;
  Ref<RawImage> icon_chara;
  Ref<ImageControl> icon_frame, icon_property, icon_property_assist;
  Ref<ButtonHoldDC> Button;
};
struct Node_gallery_card {
  static constexpr int NODE_NUM = 7;
  explicit Node_gallery_card(Node& row);
  std::vector<NodeCardOne> nodes;
};

// A still or a film. It begins locked.
struct NodeStillOne {
  explicit NodeStillOne(Node& node);
  Ref<Node> icon_lock, icon_play;
  Ref<RawImage> icon_still;
  Ref<UIOCommonButton> Button;
};

struct Node_gallery_music {
  enum class State { OPEN = 0, PLAY = 1, LOCK = 2 };
  explicit Node_gallery_music(Node& row);
  void SetInfo(const std::string& title, State state);

  Ref<UIOCommonButton> Button;
  Ref<Node> PlayImg;
  std::array<Ref<Node>, 3> Ground;  // by state, like the next
  std::array<Ref<Label>, 3> Name;
};

// --- The windows of the tabs ---

struct GalleryObject {
  // `list` is the part of the window that holds the list and its buttons.
  void Bind(Node& window, Node& list);
  void SetActive(bool isActive) { Tf->SetActive(isActive); }
  void Apper() { Anim->Play("Appear", 0); }
  void SetSortButton(bool isUp);

  Ref<Node> Tf, ScrollObj;
  Ref<Animator> Anim;
  Ref<UIOCommonButton> FilterButton, StoLButton, LtoSButton;
  Ref<Label> FilterName;
  Ref<engine::ScrollArea> ScrollRect_;
  UIOScrollViewWrapper Scroll;
};

struct GalleryCard : GalleryObject {
  enum class CardTab { CHARA = 0, ASSIST = 1 };
  static constexpr int NEW_DAY = 14;  // for so long a card is new, unless it is looked at

  void Bind(Node& window);
  bool IsAssist() const { return m_CardTab == CardTab::ASSIST; }
  void SetTab(CardTab tab);
  void SetNum(int owned, int listed);  // and says so when nothing is listed

  CardTab m_CardTab = CardTab::CHARA;
  Ref<UIOCommonButton> CharaTab, AssistTab;
  Ref<Label> Num, NoCard;
};

// Headings and rows of small pictures, one below the other.
struct GallerySections : GalleryObject {
  static constexpr int NODE_NUM = 4;  // pictures in a row

  void Bind(Node& window);
  void Clear();
  void AddLabel(const std::string& title, int count, int total);
  void AddCharaLabel(const std::string& name, int count, int total);
  std::vector<NodeStillOne> AddCells(int count);
  void ScrollToTop() { ScrollRect_->SetVerticalPosition(1); }

  Ref<Node> Content;
};

struct GalleryMusic : GalleryObject {
  void Bind(Node& window);

  int Sort = MusicChoice::SORT::INIT, Filter = MusicChoice::FILTER::INIT;
  std::vector<Row<MGalleryMusic::One>> Items;
  Ref<Label> Num;
  MusicIntroduction Introduction;
};

// --- In front of them ---

// One picture over the whole screen, in up to four layers. A tap anywhere is its back button.
struct GalleryZoom {
  void Bind(Node& zoom, Node& background);
  void SetActive(bool isActive);

  Ref<Node> Zoom, BGZoom;
  Ref<Animator> Anim;
  Ref<RawImage> BgImage, CardImage, FrontImage, EffectImage;
  Ref<UIOCommonButton> BackButton;
};

// Tells something and waits for its OK or the back key.
struct NoticeDialog {
  void Bind(Node& dialog);
  void SetText(std::string_view path, const std::string& text);  // below its window
  engine::Step Show();

  Ref<Node> Tf;
  Ref<Animator> Anim;
  bool isOk = false;
};

}  // namespace game::gallery
