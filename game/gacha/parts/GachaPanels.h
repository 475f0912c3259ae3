// The parts of the draw screen that stand around its buttons.
#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/UIOCommonButton.h"

namespace game::recruit {

using engine::Label;
using engine::Node;
using engine::RawImage;
using engine::Ref;

// Blanks the image and has the picture at the address put there; an empty address only blanks it.
using ShowPicture = engine::Callable<void(RawImage* image, const std::string& address)>;

struct GachaBanner {
  GachaBanner(Node& root, int gacha_id);
  void SetChosen(bool isChosen);
  void SetDaily(bool isUp);

  Ref<Node> obj, m_Node, DailyFree, m_Chosen;
  Ref<RawImage> banner;
  Ref<UIOCommonButton> button;
  bool isDailyFlag = false;
  int gachaID = 0;
};

// What is said of the case on show.
class MainArea {
 public:
  explicit MainArea(Node& root);
  void ButtonActive(bool isActive) { Btn_Detail->GetNode()->SetActive(isActive); }
  void StilActive(bool isActive) { Stil->GetNode()->SetActive(isActive); }
  void NoticeActive(bool isActive) { Notice->SetActive(isActive); }
  void SetInfoText(const std::string& text);
  void SetLimitTime(std::string_view text);
  void SetBonusButtonActive(bool isActive);  // the other parts make room for it

  Ref<RawImage> Stil;
  Ref<UIOCommonButton> Btn_Detail, Btn_Bonus;
  Ref<ButtonHoldDC> Btn_Stil;

 private:
  Ref<Label> Txtlimit, Info;
  Ref<Node> label_005, Btn_Detail_Rect, Notice;
  engine::Vec3 label_005_DefaltPos, Btn_Detail_DefaltPos, Txtlimit_DefaltPos;
};

// The icon of a birthday's item, whose size and place the case's row may adjust.
class BirthdayIcon {
 public:
  explicit BirthdayIcon(Ref<RawImage> icon);
  void Show(const ShowPicture& show, int item_id, int size, int offsetX);

 private:
  Ref<RawImage> m_Icon;
  engine::Vec2 m_DefaultSize;
  float m_DefaultPosX;
};

struct FriendPt {
  explicit FriendPt(Node& root) : tf(&root), txt_FPNum(root.Need<Label>("txt_FPNum")) {}
  void SetText(int points);

  Ref<Node> tf;
  Ref<Label> txt_FPNum;
};

struct PtExchange {
  explicit PtExchange(Node& root);
  void SetAmout(int now, int max);

  Ref<Node> tf;
  Ref<engine::Image> Gage;
  Ref<Label> txt_PtExchangNum;
};

struct BirthdayExchange {
  explicit BirthdayExchange(Node& root);
  void SetData(int count) { PtExchangNumTxt->SetText(std::to_string(count)); }

  Ref<Node> tf;
  BirthdayIcon ItemIcon;
  Ref<Label> PtExchangNumTxt;
};

}  // namespace game::recruit
