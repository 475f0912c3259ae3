/*
 * Wraps the nodes around the draw buttons: case banners, the main area and the point displays.
 * Constructors look their nodes up by path once and keep references, and the setters only write
 * the values they are given, so what to show is decided by the caller. MainArea and BirthdayIcon
 * also record the layout's resting positions when built, so they must be created before anything
 * moves those nodes.
 */
#include "game/gacha/parts/GachaPanels.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/assets/data/Address.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/util/Texts.h"

namespace game::recruit {

GachaBanner::GachaBanner(Node& root, int gacha_id)
    : obj(&root),
      m_Node(root.Need("Node")),
      DailyFree(root.Need("Node/DailyFree")),
      m_Chosen(root.Need("Node/Chosen")),
      banner(root.Need<RawImage>("Node/button_050_normal/Button/Normal")),
      button(root.Need<UIOCommonButton>("Node/button_050_normal")),
      gachaID(gacha_id) {
  root.SetName(Format("Case_{0}", gacha_id));
}

// Only the inner node shifts, while the root stays where it was placed. Going back to 0 assumes
// that the inner node rests at x = 0.
void GachaBanner::SetChosen(bool isChosen) {
  constexpr float STANDS_OUT = 30;
  m_Node->SetLocalX(isChosen ? STANDS_OUT : 0);
  m_Chosen->SetActive(isChosen);
}

void GachaBanner::SetDaily(bool isUp) {
  isDailyFlag = isUp;
  DailyFree->SetActive(isUp);
}

// The three default positions are read through references declared above them in the class, so
// that order of declaration must be kept.
MainArea::MainArea(Node& root)
    : Stil(root.Need<RawImage>("movie")),
      Btn_Detail(root.Need<UIOCommonButton>("Btn_Detail/button_013_normal")),
      Btn_Bonus(root.Need<UIOCommonButton>("Btn_Omake/button_094_normal")),
      Btn_Stil(root.Need<ButtonHoldDC>("movie/Btn_movieplay")),
      Txtlimit(root.Need<Label>("label_005_normal/txt_limit")),
      Info(root.Need<Label>("Info/txt_Info")),
      label_005(root.Need("label_005_normal")),
      Btn_Detail_Rect(root.Need("Btn_Detail")),
      Notice(root.Need("Notice")),
      label_005_DefaltPos(label_005->LocalPosition()),
      Btn_Detail_DefaltPos(Btn_Detail_Rect->LocalPosition()),
      Txtlimit_DefaltPos(Txtlimit->GetNode()->LocalPosition()) {
  Btn_Bonus->Need<Label>("Button/Normal/txt_Omake")->SetText(MasterData::Texts().omake());
}

// Texts mark a line break with a bar: "a|b" is shown on two lines.
void MainArea::SetInfoText(const std::string& text) {
  Info->SetText(ReplaceAll(text, "|", "\n"));
}

void MainArea::SetLimitTime(std::string_view text) {
  Txtlimit->SetText(text);
  // The text lies beneath this label, so an empty text hides both.
  label_005->SetActive(!text.empty());
}

// Every coordinate is set outright, either to the bonus layout or to the recorded default, so
// repeated calls never add up.
void MainArea::SetBonusButtonActive(bool isActive) {
  constexpr float label_005_BonusPosX = 421, Btn_Detail_BonusPosX = 634, Btn_Detail_BonusPosY = 401,
                  Txtlimit_BonusPosX = 0;
  Btn_Bonus->GetNode()->SetActive(isActive);
  label_005->SetLocalX(isActive ? label_005_BonusPosX : label_005_DefaltPos.x);
  Btn_Detail_Rect->SetLocalX(isActive ? Btn_Detail_BonusPosX : Btn_Detail_DefaltPos.x);
  Btn_Detail_Rect->SetLocalY(isActive ? Btn_Detail_BonusPosY : Btn_Detail_DefaltPos.y);
  Txtlimit->GetNode()->SetLocalX(isActive ? Txtlimit_BonusPosX : Txtlimit_DefaltPos.x);
}

BirthdayIcon::BirthdayIcon(Ref<RawImage> icon)
    : m_Icon(icon),
      m_DefaultSize(icon->GetNode()->SizeDelta()),
      m_DefaultPosX(icon->GetNode()->AnchoredPosition().x) {}

void BirthdayIcon::Show(const ShowPicture& show, int item_id, int size, int offsetX) {
  m_Icon->GetNode()->SetSizeDelta(size < 1 ? m_DefaultSize : Vec2(static_cast<float>(size)));
  // The offset counts from the recorded place, not the current one: showing twice with offset 10
  // ends 10 to the side, not 20. A size below 1 likewise brings back the recorded size.
  m_Icon->GetNode()->SetAnchoredX(m_DefaultPosX + static_cast<float>(offsetX));
  show(m_Icon, Address::ItemIcon(item_id));
}

void FriendPt::SetText(int points) {
  txt_FPNum->SetText(Util::CommaString(points) + "Pt");
}

PtExchange::PtExchange(Node& root)
    : tf(&root),
      Gage(root.Need<Image>("gauge_Pt/gauge_008_bar")),
      txt_PtExchangNum(root.Need<Label>("txt_PtExchangNum")) {}

void PtExchange::SetAmout(int now, int max) {
  // A maximum of 0 shows an empty gauge instead of dividing by zero. The casts keep the fraction:
  // 150 of 200 gives 0.75, where whole numbers would give 0.
  Gage->SetFillAmount(max == 0 ? 0 : static_cast<float>(now) / static_cast<float>(max));
  txt_PtExchangNum->SetText(Format("{0}/{1}", now, max));
}

// ItemIcon is a BirthdayIcon, so the icon's present size and place become its defaults here.
BirthdayExchange::BirthdayExchange(Node& root)
    : tf(&root),
      ItemIcon(root.Need<RawImage>("Point/icon_point")),
      PtExchangNumTxt(root.Need<Label>("Point/txt_pointNum")) {}

}  // namespace game::recruit
