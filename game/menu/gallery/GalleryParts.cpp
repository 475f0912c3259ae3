/*
 * Binds the nodes of the gallery's prefabs to typed members and changes how they look on request.
 * Each window, row or dialog must be bound before its other methods are used, as these work on the
 * nodes found then. The windows share one base for their list, filter and sort buttons, and add
 * their own counters, tabs or sections. Pictures are laid out by adding a heading and then rows of
 * cells, which the caller fills. Only the notice dialog waits for the player; the rest return at
 * once.
 */
#include "game/menu/gallery/GalleryParts.h"

#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game::gallery {
namespace {

// Tints the pictures of a card on top of the grey material, so that it is darker as well.
constexpr Color MISSING_COLOR{0.4f, 0.4f, 0.4f, 1};

std::string Rate(int count, int total) {
  return Format(STR_TABLE::SYS_FMT_RATE(), count, total);
}

Ref<UIOCommonButton> BindTab(const Node& tabs, std::string_view path, const std::string& text) {
  const Ref<Node> tab = tabs.Need(path);
  // The three looks of the button have a label each, so the text is set on all of them, or it
  // would change when the button is pressed or disabled.
  for (const char* look : {"Normal", "Press", "Disable"})
    tab->Need<Label>(Format("Button/{0}/Text", look))->SetText(text);
  return tab->Get<UIOCommonButton>();
}

}  // namespace

// --- Rows ---

NodeCardOne::NodeCardOne(Node& node)
    : Tf(&node),
      icon_new(node.Need("icon_new")),
      icon_released(node.Need("icon_release")),
      icon_lock(node.Need("icon_lock")),
      icon_chara(node.Need<RawImage>("icon_chara")),
      icon_frame(node.Need<ImageControl>("icon_frame")),
      icon_property(node.Need<ImageControl>("icon_property")),
      icon_property_assist(node.Need<ImageControl>("icon_property_assist")),
      Button(node.Need<ButtonHoldDC>("icon_chara")) {}

// Cards have two icons in which only one is shown at a time. The index is applied to the visible
// one alone, as the two have separate sets of pictures.
void NodeCardOne::SetProperty(int index, bool isAssist) {
  icon_property->GetNode()->SetActive(!isAssist);
  icon_property_assist->GetNode()->SetActive(isAssist);
  (isAssist ? icon_property_assist : icon_property)->Change(index);
}

// An empty material also brings back white, so a cell that is used again for an owned card loses
// the tint of a missing one.
void NodeCardOne::SetGray(const MaterialPtr& gray) {
  const auto paint = [&](auto picture) {
    picture->SetMaterial(gray);
    picture->SetColor(gray ? MISSING_COLOR : UIHelper::WHITE_COLOR);
  };
  paint(icon_chara);
  // Both property icons are painted, even the hidden one, so it does not matter whether
  // SetProperty comes before or after.
  for (const Ref<ImageControl>& part : {icon_frame, icon_property, icon_property_assist})
    paint(part->GetNode()->Get<Image>());
}

Node_gallery_card::Node_gallery_card(Node& row) {
  // The nodes are numbered from 1 but stored from 0: Node_gallery_card_1 is nodes[0] and
  // Node_gallery_card_7 is nodes[6].
  for (int cell = 1; cell <= NODE_NUM; ++cell)
    nodes.emplace_back(*row.Need(Format("Node_gallery_card_{0}", cell)));
}

NodeStillOne::NodeStillOne(Node& node)
    : icon_lock(node.Need("UIOButton/Button/icon_lock")),
      icon_play(node.Need("UIOButton/Button/icon_play")),
      icon_still(node.Need<RawImage>("UIOButton/Button/icon_still")),
      Button(node.Need<UIOCommonButton>("UIOButton")) {
  Button->SetDragDistance(true);
}

// Button has to stay the first member declared, because the others are found through it while they
// are initialised. Ground and Name are listed in the order of State, whose values SetInfo uses as
// indexes.
Node_gallery_music::Node_gallery_music(Node& row)
    : Button(row.Need<UIOCommonButton>("titleButton/window_013_a")),
      PlayImg(Button->Need("playButton/play")),
      Ground{Button->Need("Ground/Open"), Button->Need("Ground/Play"), Button->Need("Ground/Lock")},
      Name{Button->Need<Label>("Title/txt_Melody"), Button->Need<Label>("Title/txt_Melody_play"),
           Button->Need<Label>("Title/txt_Melody_none")} {
  Button->SetDragDistance(true);
  // The label for locked pieces has one fixed text. It is set once here, and SetInfo leaves it
  // alone so that the title is not given away.
  Name.back()->SetText(STR_TABLE::SYS_TXT_MIKAIHOU());
}

void Node_gallery_music::SetInfo(const std::string& title, State state) {
  // Fitted once against the label of the open state, and the result is used for the playing state
  // too.
  const std::string shown = FittingMusicTitle(*Name.front(), title);
  // Exactly one ground and one label end up visible. For PLAY, which is 1, Ground[1] and Name[1]
  // are switched on and those at 0 and 2 off.
  for (const State look : {State::OPEN, State::PLAY, State::LOCK}) {
    Label& name = *Name[static_cast<std::size_t>(look)];
    if (look != State::LOCK) name.SetText(shown);
    name.GetNode()->SetActive(look == state);
    Ground[static_cast<std::size_t>(look)]->SetActive(look == state);
  }
  PlayImg->SetActive(state != State::LOCK);
}

// --- The windows of the tabs ---

void GalleryObject::Bind(Node& window, Node& list) {
  Tf = &window;
  Anim = window.Get<Animator>();
  // These paths start from `list`: the window itself for cards and pictures, its "Right" part for
  // music.
  FilterButton = list.Need<UIOCommonButton>("Buttons/Btn_Filter");
  FilterName = FilterButton->Need<Label>("Button/txt_Filter");
  StoLButton = list.Need<UIOCommonButton>("Buttons/Btn_StoL");
  LtoSButton = list.Need<UIOCommonButton>("Buttons/Btn_LtoS");
  ScrollObj = list.Need("ScrollV/ScrollV");
  ScrollRect_ = ScrollObj->Need<ScrollArea>("Scroll");
}

// Only one of the two is visible, according to the present order. BindListButtons gives both the
// same command, so what a tap does not depend on which one it was.
void GalleryObject::SetSortButton(bool isUp) {
  StoLButton->GetNode()->SetActive(isUp);
  LtoSButton->GetNode()->SetActive(!isUp);
}

void GalleryCard::Bind(Node& window) {
  GalleryObject::Bind(window, window);
  Num = window.Need<Label>("cardNum/txt_cardNum");
  NoCard = window.Need<Label>("txt_noCard");
  const Ref<Node> tabs = window.Need("tab_1");
  // The row of tabs is hidden while the tutorial keeps assist cards sealed. Its buttons are bound
  // all the same, so SetTab works either way.
  tabs->SetActive(!Tutorial::SealAssistCard());
  CharaTab = BindTab(*tabs, "Btn_Chara/tab_002_inactive", MasterData::Texts().chara());
  AssistTab = BindTab(*tabs, "Btn_Assist/tab_004_inactive", MasterData::Texts().assist());
}

void GalleryCard::SetTab(CardTab tab) {
  // Set before the buttons, since IsAssist reads it. The button of the chosen kind goes inactive
  // and the other becomes active.
  m_CardTab = tab;
  CharaTab->SetActive(IsAssist());
  AssistTab->SetActive(!IsAssist());
}

void GalleryCard::SetNum(int owned, int listed) {
  const MUtility& texts = MasterData::Texts();
  Num->SetText(Rate(owned, listed));
  // The text depends on the tab, so SetTab must come before this. With nothing listed, the counter
  // shows 0 of 0 and the message appears.
  NoCard->SetText(IsAssist() ? texts.not_exist_sort_assist_card() : texts.not_exist_sort_card());
  NoCard->GetNode()->SetActive(listed == 0);
}

void GallerySections::Bind(Node& window) {
  GalleryObject::Bind(window, window);
  // Needs ScrollRect_, which the base has just found.
  Content = ScrollRect_->Need("Content");
}

void GallerySections::Clear() {
  // Goes through a copy of the children, because destroying them may change the list that is being
  // walked.
  for (const Ref<Node>& child : std::vector(Content->Children())) Destroy(child);
}

void GallerySections::AddLabel(const std::string& title, int count, int total) {
  // Added at the end of Content, so the order of the calls is the order on the screen: a heading
  // first, then its cells.
  const Ref<Node> label =
      Instantiate(LoadTemplate("uioTool/Prefab/gallery/gallery_still_list_label"), Content);
  label->Need<Label>("label/txt_Title")->SetText(title);
  label->Need<Label>("label/txt_stillNum")->SetText(Rate(count, total));
}

void GallerySections::AddCharaLabel(const std::string& name, int count, int total) {
  const Ref<Node> label =
      Instantiate(LoadTemplate("uioTool/Prefab/gallery/gallery_still_list_label_chara"), Content);
  label->Need<Label>("label_chara/txt_Title_CharaName")->SetText(name);
  label->Need<Label>("label_chara/txt_stillCharaNum")->SetText(Rate(count, total));
}

// Adds whole rows until there are enough cells. For 5 pictures that makes two rows: four cells,
// then one, with the last three hidden. Only the visible cells are returned, so the result has
// exactly `count` entries, and a count of 0 adds no row.
std::vector<NodeStillOne> GallerySections::AddCells(int count) {
  std::vector<NodeStillOne> cells;
  while (std::ssize(cells) < count) {
    const Ref<Node> row = Instantiate(LoadTemplate("uioTool/Prefab/gallery/gallery_still_list"), Content);
    for (int place = 1; place <= NODE_NUM; ++place) {
      const Ref<Node> cell = row->Need(Format("Node_gallery_still_{0}", place));
      // Tested before the cell is added. After the next line the size has changed, and the last
      // picture would be hidden.
      cell->SetActive(std::ssize(cells) < count);
      if (std::ssize(cells) < count) cells.emplace_back(*cell);
    }
  }
  return cells;
}

void GalleryMusic::Bind(Node& window) {
  GalleryObject::Bind(window, *window.Need("Right"));
  Introduction.Bind(*window.Need("Left"));
  Num = window.Need<Label>("Right/MusicNum/txt_MusicNum");
}

// --- In front of them ---

void GalleryZoom::Bind(Node& zoom, Node& background) {
  Zoom = &zoom;
  BGZoom = &background;
  Anim = zoom.Get<Animator>();
  BgImage = background.Need<RawImage>("Bg");
  CardImage = zoom.Need<RawImage>("Card");
  FrontImage = zoom.Need<RawImage>("Front");
  EffectImage = zoom.Need<RawImage>("Effect");
  BackButton = zoom.Need<UIOCommonButton>("Button");
}

// The picture's layers lie under two nodes, one for the ground and one for the rest, which have to
// appear and vanish together.
void GalleryZoom::SetActive(bool isActive) {
  Zoom->SetActive(isActive);
  BGZoom->SetActive(isActive);
}

void NoticeDialog::Bind(Node& dialog) {
  Tf = &dialog;
  Anim = dialog.Need<Animator>("window_029");
  // The button only sets the flag; Show looks at it once a frame.
  BindButton(&dialog, "window_029/Btn_OK", isOk, true);
}

void NoticeDialog::SetText(std::string_view path, const std::string& text) {
  // The path starts at window_029, where the animator sits, and not at the dialog's root.
  Anim->Need<Label>(path)->SetText(text);
}

Step NoticeDialog::Show() {
  // Cleared on each showing, or the OK of the last one would close the dialog at once. A press
  // while it is still opening is kept and closes it as soon as the opening is over.
  isOk = false;
  Tf->SetActive(true);
  co_await UIHelper::WaitAnimation(Anim, "In");
  while (!isOk && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::DECISION);
  co_await UIHelper::WaitAnimation(Anim, "Out");
  // Hidden only after the closing animation, which would otherwise not be seen.
  Tf->SetActive(false);
}

}  // namespace game::gallery
