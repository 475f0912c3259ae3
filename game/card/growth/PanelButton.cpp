/*
 * Dresses one panel of the skill road: it picks the pictures, the number, the colours and the
 * reason for a lock from the panel's data and state. SetPanelData has to come first, since it
 * loads all pictures, including those needed once the panel is opened. SelectPanel and Unlock then
 * only recolour nodes or switch them on and off. The free functions supply the same pictures and
 * words to other users of a panel.
 */
#include "game/card/growth/PanelButton.h"

#include "game/assets/data/Address.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/ui/PanelBlink.h"
#include "game/ui/TextExtensions.h"

namespace game::growth {
namespace {

using namespace road;

constexpr int UP_TEXTS = 4;
constexpr char UP_TEXT[] = "txt_UpNum_";
constexpr Color NORMAL_COLOR{1, 1, 1, 1}, UNLOCKABLE_COLOR{0.7f, 0.7f, 0.7f, 1};
constexpr Color NORMAL_TEXT{0.98f, 0.96f, 0.89f, 1}, UNLOCKABLE_TEXT{0.8f, 0.78f, 0.72f, 1},
    LOCK_TEXT{0.53f, 0.6f, 0.8f, 1};

bool ShowsOwner(PanelImage kind) {
  return kind == PANEL_IMG_PICT_CHANGE || kind == PANEL_IMG_MOVIE;
}

int FrameOf(PanelImage kind) {
  if (ShowsOwner(kind)) return 1;
  // The comparison relies on the kinds from live skill to skill slot standing together in the
  // enum; a kind inserted between them gets frame 2.
  return kind >= PANEL_IMG_LIVE_SKILL_UP && kind <= PANEL_IMG_SKILL_SLOT ? 2 : 3;
}

// What the card itself still lacks comes first.
std::string LockReason(const Panel& panel) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  // If both are lacking, only the blooming is named: a panel asking for 3 bloomings and level 50
  // tells a card with 2 bloomings at level 40 about the third blooming. Without a card only the
  // story can be the reason.
  if (card && panel.limit_break > card->limitOver)
    return Format(STR_TABLE::SKILOAD_FMT_NEED_LIMIT(), panel.limit_break);
  if (card && panel.level > card->Level) return Format(STR_TABLE::SKILOAD_FMT_NEED_LEVEL(), panel.level);
  return IsStory(panel) ? STR_TABLE::SKILOAD_FMT_NEED_STORY() : "";
}

}  // namespace

std::string PanelAddress(PanelImage kind, const Panel& panel, int chara_id, bool isOn) {
  // Pictures are numbered one above the enum, so kind 4 uses picture 5.
  const int number = kind + 1;
  if (!ShowsOwner(kind) && kind != PANEL_IMG_CHARA_TRUST_UP)
    return isOn ? Address::SkillRoadPanelOn(number) : Address::SkillRoadPanelOff(number);
  // Picture and movie panels show the card's own character, trust panels the partner; all other
  // kinds need no person in the address.
  const int person = ShowsOwner(kind) ? chara_id : panel.partner_chara_id;
  return isOn ? Address::SkillRoadPanelOn(number, person) : Address::SkillRoadPanelOff(number, person);
}

std::string GiftWords(const Panel& panel) {
  // The panel's own text wins, with "|" as its line break; after that come the skill it teaches
  // and the partner it concerns. A panel with none of these gives an empty string.
  if (!panel.InfoKey().empty()) return ReplaceAll(panel.info(MasterData::Texts()), "|", "\n");
  if (const auto skill = MasterData::Find(&MasterData::mPassiveSkill, panel.skill_id))
    return Format("學得「{0}」", skill->name);
  const auto partner = MasterData::Find(&MasterData::mChara, panel.partner_chara_id);
  return partner
             ? Format(panel.partner_chara_trust > 0 ? "和{0}的羈絆上限提升了" : "和{0}的對話", partner->name)
             : "";
}

void SetUpNum(const Node& sign, std::string_view prefix, int slot, const std::string& text) {
  // All four labels are written, so a number left from earlier data disappears. Slot 0 empties
  // them all.
  for (int n = 1; n <= UP_TEXTS; ++n)
    sign.Need<Label>(Format("{0}{1}", prefix, n))->SetText(n == slot ? text : "");
}

PanelButton::PanelButton(Node& node)
    : tf(&node),
      button(node.Need<UIOCommonButton>("PanelButton")),
      panelIconImgs{node.Need<RawImage>("PanelButton/Button/Normal"),
                    node.Need<RawImage>("PanelButton/Button/Press"),
                    node.Need<RawImage>("PanelButton/Button/Disable")},
      getIconImg(node.Need<RawImage>("GetIcon/Face")),
      unlcokImg(node.Need<RawImage>("GetIcon/Unlock")),
      m_Frame(node.Need<RawImage>("SelectImg")),
      lockTf(node.Need("Lock")),
      EffectObj(node.Need("ef_sy_011")) {}

void PanelButton::SetPanelData(ReserveFuncGroup& reserve, SvrAssetManager& mgr, RoadState state, int chara_id,
                               const Panel& panel, bool showsReason) {
  const bool isLocked = state == RoadState::LOCK, isOpened = state == RoadState::UNLOCK;
  lockTf->SetActive(isLocked);
  TextExtensions::SetScaledText(*lockTf->Need<Label>("txt_Lock"), showsReason ? LockReason(panel) : "");

  const Sign sign = SignOnBoard(panel);
  const std::string number = sign.slot > 0 ? Format(STR_TABLE::SYS_FMT_PLUS(), sign.value) : "";
  SetUpNum(*tf, UP_TEXT, sign.slot, number);
  getIconImg->Need<Label>("txt_UpNum")->SetText(number);
  // The opened face and the button exclude each other, so just one of them is visible in any
  // state.
  tf->Need("GetIcon")->SetActive(isOpened);
  tf->Need("PanelButton/Button")->SetActive(!isOpened);
  ShowUpNum(!isOpened);
  if (!isOpened) PanelColor(state);

  const int picture = sign.kind + 1;
  const bool showsOwner = ShowsOwner(sign.kind);
  // Normal, pressed and disabled share one picture; only a locked panel takes the "off" one.
  for (const Ref<RawImage>& image : panelIconImgs)
    mgr.LoadTexture(reserve, PanelAddress(sign.kind, panel, chara_id, !isLocked), image);
  mgr.LoadTexture(reserve, Address::SkillRoadPanelSelect(FrameOf(sign.kind)), m_Frame);
  // These two load the "on" pictures even for a locked panel, so that Unlock can show them at once
  // without loading.
  mgr.LoadTexture(
      reserve, showsOwner ? Address::SkillRoadPanelOn(picture, chara_id) : Address::SkillRoadPanelOn(picture),
      unlcokImg);
  mgr.LoadTexture(
      reserve,
      showsOwner ? Address::SkillRoadPanelOn2(picture, chara_id) : Address::SkillRoadPanelOn2(picture),
      getIconImg);
  EffectObj->SetActive(!isLocked && panel.master_road_flag);
}

void PanelButton::PanelColor(RoadState state) {
  const bool waits = state == RoadState::UNLOCKABLE;
  // Only a panel that could be opened is dimmed, to 0.7. A locked one keeps full colour, as its
  // "off" picture already sets it apart, and differs in the text colour.
  for (const Ref<RawImage>& image : panelIconImgs) image->SetColor(waits ? UNLOCKABLE_COLOR : NORMAL_COLOR);
  const Color text = state == RoadState::LOCK ? LOCK_TEXT : waits ? UNLOCKABLE_TEXT : NORMAL_TEXT;
  for (int n = 1; n <= UP_TEXTS; ++n) tf->Need<Label>(Format("{0}{1}", UP_TEXT, n))->SetColor(text);
}

void PanelButton::ShowUpNum(bool isShown) {
  for (int n = 1; n <= UP_TEXTS; ++n) tf->Need(Format("{0}{1}", UP_TEXT, n))->SetActive(isShown);
}

void PanelButton::SelectPanel(bool isSelected) {
  // Selection borrows the bright colours of an opened panel without changing its state. On
  // deselecting, the state is read back from the lock node, so that node must match what
  // SetPanelData was given.
  PanelColor(isSelected ? RoadState::UNLOCK : lockTf->Active() ? RoadState::LOCK : RoadState::UNLOCKABLE);
  m_Frame->Get<PanelBlink>()->SetActive(isSelected);
}

void PanelButton::Unlock() {
  ShowUpNum(false);
  tf->Need("PanelButton/Button")->SetActive(false);
  // The node is switched on before its animation is started. The end state matches what
  // SetPanelData shows for an opened panel; the panel's data is not touched.
  tf->Need("GetIcon")->SetActive(true);
  tf->Need<Animator>("GetIcon")->Play("Get", 0);
}

}  // namespace game::growth
