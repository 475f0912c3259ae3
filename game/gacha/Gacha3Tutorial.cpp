/*
 * Runs the guided first draw: the ten-draw button is lifted onto a filter canvas, the cards are
 * drawn ahead from the master tables, and the player may keep them or refuse. BindTutorial has to
 * come first, since the methods that move the button use the nodes it stores. TutorialDrawStep
 * fills resultCards_, and TutorialChoiceStep has TutorialCommitStep send those cards once the
 * player has confirmed.
 */
#include "engine/base/Log.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/effect/GachaResultDialog.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/calls/TutorialCalls.h"

namespace game {

using namespace recruit;

namespace {

constexpr int TEN_DRAWS_BUTTON = 1;

int GuideStep() {
  return UserData::Get()->m_TutorialStep;
}

}  // namespace

void Gacha3::BindTutorial() {
  const bool isGuided = GuideStep() == Tutorial::Step::GACHA_2 || GuideStep() == Tutorial::Step::PRE_GACHA_2;
  TutoSafeImage = Need<Image>("UICanvas/RectMask/SideArea/Safe");
  TutoSafeImage->SetEnabled(isGuided);
  tutorialFilterCanvas_ = Need("TutorialCanvas");
  tutorialFilterCanvas_->SetActive(isGuided);
  tutorialGachaButtonObj_ = gachaButton[TEN_DRAWS_BUTTON].tf;
}

// The button for ten draws is lifted out of the dark.
void Gacha3::SetTutorialMode() {
  constexpr Vec3 BESIDE_IT(50, 50, 0);
  IsEnableBackButton = false;
  UpdateGachaGoodsButtonGachaGoodsIDs();
  // TutorialBeforePlayGacha hangs the button back under BtnArea, so a change of parent here needs
  // its counterpart there.
  tutorialGachaButtonObj_->SetParent(tutorialFilterCanvas_->Need("RectMask"), Keep::PLACE);
  const Ref<Node> arrow = tutorialFilterCanvas_->Need("Arrow");
  arrow->SetActive(true);
  // The arrow first takes the button's position and is then shifted by 50 and 50 in local units,
  // so the two calls cannot be swapped.
  arrow->SetPosition(tutorialGachaButtonObj_->Need("Btn_Gacha/button_050_normal")->Position());
  arrow->SetLocalPosition(arrow->LocalPosition() + BESIDE_IT);
  TutoSafeImage->SetEnabled(false);
}

void Gacha3::TutorialBeforePlayGacha() {
  if (GuideStep() != Tutorial::Step::GACHA_2) return;
  tutorialFilterCanvas_->Need("Arrow")->SetActive(false);
  tutorialFilterCanvas_->Need("TutorialFilter")->SetActive(false);
  tutorialGachaButtonObj_->SetParent(Need("UICanvas/RectMask/Gacha/GachaTop/BtnArea"), Keep::PLACE);
}

// Nothing of it reaches the server or the player's state until the player keeps it.
Step Gacha3::TutorialDrawStep() {
  // Without tutorial goods in the table, tuto_gacha_id keeps the value it had and FindGoods tries
  // that one.
  if (const Row<Goods> goods = MasterData::Get()->mGachaGoods->GetTutorial()) tuto_gacha_id = goods->goods_id;
  if (const Row<Goods> goods = FindGoods(tuto_gacha_id)) GetGachaLists = DrawFirstRun(goods->gacha_id);
  if (GetGachaLists.empty()) {
    LogError("The tables lack the goods, the rarities or the prizes of the first draw");
    co_await DownloadErrorDialogStep();
  }
  resultCards_ = ForeseeResultCards(GetGachaLists, start_blooming);
}

StepOf<bool> Gacha3::TutorialChoiceStep(Ref<GachaResultDialog> dialog) {
  dialog->isPushedInstantlyShowThumnails_ = false;
  gachaReplay_ = dialog->result == GachaResultDialog::Result::OK;
  // Any result but NG settles the choice at once. NG settles it only after a yes in the dialog,
  // and then the commit has finished before true is returned.
  if (dialog->result != GachaResultDialog::Result::NG) co_return true;
  bool keeps = false;
  co_await YesNoDialogStep(
      DialogText("確定招募", "團員確定了嗎？|新手教學的招募|可以再次進行。"), [&keeps] { keeps = true; },
      std::string("ＯＫ"), std::string("進行招募"));
  if (keeps) co_await TutorialCommitStep();
  dialog->isPushedInstantlyShowThumnails_ = !keeps;
  co_return keeps;
}

// The request carries the step from CheckTutorialNext, and TutorialNext moves the local step only
// after the reply has been awaited. The cards given are those listed in the reply, not the ones in
// resultCards_.
Step Gacha3::TutorialCommitStep() {
  UserData* user = UserData::Get();
  std::vector<int> prizes;
  for (const GachaCard& card : resultCards_) prizes.push_back(card.prize_id);
  const JSON2Object reply = co_await Checked(Connecting(DBConnect::Get()->TutorialRunGacha(
      tuto_gacha_id, prizes, user->CheckTutorialNext(), Tutorial::CHANNEL_MAIN)));
  user->TutorialNext();
  TakePurse(reply);
  const DBConnect::TutorialRunGachaList kept(reply);
  for (const auto& card : kept.tutoLimitOverList) GiveCard(card.slid, card.cdid, card.aflmov);
  TakeItems(reply);
}

void Gacha3::CheckTutorialQuitGacha() {
  if (GuideStep() == Tutorial::Step::SET_DEFAULT_DECK) m_CommonStatus = Common::Status::JUMP_QUEST;
}

}  // namespace game
