// The small windows that lie ready in the draw screen's template. Whoever uses one shows it, awaits it and
// hides it again.
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "game/gacha/parts/GachaPanels.h"

namespace game::recruit {

using engine::Step;

class gachaDialogBase {
 public:
  enum class DialogScene { NONE = -1, OK, OK_OK_SE, CANCEL, SHOP, TOKUSHO };

  explicit gachaDialogBase(Node& tf, std::string_view windowStr = "window_011");  // hides it
  gachaDialogBase(const gachaDialogBase&) = delete;  // its buttons know where it is
  virtual ~gachaDialogBase() = default;

  void SetActive(bool isActive) { Obj->SetActive(isActive); }
  bool IsActive() const { return Obj->ActiveInTree(); }
  Step In();
  Step Out();

 protected:
  void Write(std::string_view path, std::string_view text);  // below the window
  Ref<UIOCommonButton> ButtonAt(std::string_view path) { return anim->Need<UIOCommonButton>(path); }

  Ref<Node> Obj;
  Ref<engine::Animator> anim;
};

// --- Two buttons, and an amount before and after ---

class NormalDialog : public gachaDialogBase {
 public:
  // What the two buttons answer.
  NormalDialog(Node& tf, DialogScene left, std::string_view rightPath, DialogScene right);
  void SetMoney(int Before, int AfterNum, bool isFriend = false);
  // The back key closes it without any of these.
  Step Update(SimpleFunc funcOk, SimpleFunc funcCancel = {}, SimpleFunc funcShop = {});
  // Lets a further button show the legal notice, after which the window waits on.
  void SetTokusho(std::string_view path, engine::Callable<Step()> notice);

 private:
  engine::Callable<Step()> EnumeratorTokusho;
  DialogScene dialogScene = DialogScene::NONE;
};

struct GachaLackJewel : NormalDialog {
  explicit GachaLackJewel(Node& tf);
  engine::StepOf<bool> OfferShop(int Before, int AfterNum);  // whether the player wants to go there
};

struct GachaSpendJewelCheck : NormalDialog {
  explicit GachaSpendJewelCheck(Node& tf);
  void SetText(int Dia, int Cnt);
};

struct GachaSpendPaidJewelCheck : NormalDialog {
  explicit GachaSpendPaidJewelCheck(Node& tf);
  void SetText(int Dia, int Cnt);
};

struct GachaSpendFriendPtCheck : NormalDialog {
  explicit GachaSpendFriendPtCheck(Node& tf);
  void SetFriendPt(int price, int Cnt);
};

struct GachaSpendTicketCheck : NormalDialog {
  explicit GachaSpendTicketCheck(Node& tf);
  // wanted: a line that names the card for which the player has sent.
  void SetText(const std::string& ticketName, int num, int Cnt, const std::string& wanted);

  Ref<RawImage> icon;
};

// --- Windows whose answer the screen waits for by itself ---

class ChoiceDialog : public gachaDialogBase {
 public:
  enum class Answer { NONE, OK, CANCEL, REFUSED };  // refused: a tap on a button that is out of use

  explicit ChoiceDialog(Node& tf);
  void Init() { ButtonRes = Answer::NONE; }
  Step WaitForAnswer();  // the back key cancels

  Answer ButtonRes = Answer::NONE;
  int ScoutCnt = 1;  // how many draws the button stands for that said OK

 protected:
  Ref<UIOCommonButton> BindOk(std::string_view path, int count = 1);
};

class GachaSpendCountTicketCheck : public ChoiceDialog {
 public:
  explicit GachaSpendCountTicketCheck(Node& tf);
  void SetText(bool hidesWarning);
  void SetItemNum(int Before);
  void SetOkActive(bool isActive) { Right_1->SetDisable(!isActive); }

  Ref<RawImage> icon;

 private:
  Ref<UIOCommonButton> Right_1;
};

class GachaPointSelectCheck : public ChoiceDialog {
 public:
  explicit GachaPointSelectCheck(Node& tf);
  void SetPoint(int cost);
  void SetOkActive(bool isActive) { Right->SetDisable(!isActive); }
  Ref<Node> icon;  // a Widget/CardIcon

 private:
  Ref<UIOCommonButton> Right;
};

// Tells that the points of a case that has ended have become money.
class GachaPointExchangeDialog : public gachaDialogBase {
 public:
  explicit GachaPointExchangeDialog(Node& tf);
  Step Update(int beforeNum, int afterNum);

 private:
  bool m_IsOk = false;
};

}  // namespace game::recruit
