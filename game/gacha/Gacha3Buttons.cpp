/*
 * Fills the buttons and counters for the case on show and turns a tap into a command. A tap only
 * notes the button's index and sets gachaSelectExec_, which the main loop acts on later.
 * TakeSelection then copies the case and goods into selectGachaID_ and selectGachaGoodsID_ for the
 * command to work with.
 */
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"

namespace game {

using namespace recruit;

void Gacha3::UpdateGachaGoodsButtonGachaGoodsIDs() {
  UpdateCounters();
  gachaGoodsButtonGachaGoodsIDs_ = PlaceOnButtons(gachaGoodsIDs_.Get(CaseOnShow()));
  std::vector<Labels*> labels;
  for (int i = 0; i < NUM_OF_GACHA_GOODS_BUTTONS; ++i) {
    GachaButton& button = gachaButton[i];
    const Row<Goods> goods = FindGoods(gachaGoodsButtonGachaGoodsIDs_[i]);
    button.SetActive(goods != nullptr);
    if (!button.IsActive()) continue;
    button.SetGachaBtnIcon(*goods, isTutorialGachaMode_);
    labels.push_back(&button.LabelAnimNames);
  }
  // The label lists of the visible buttons are handed over together, once all are filled; the
  // labels restart only after that.
  DropEmptyTurns(labels);
  for (GachaButton& button : gachaButton) button.RestartLabels();
}

void Gacha3::UpdateCounters() {
  const UserData& user = *UserData::Get();
  const MGachaCase& cases = *MasterData::Get()->mGachaCase;
  const int gacha_id = CaseOnShow();
  // Points take precedence over friend points: where a case has a point gauge, the friend point
  // counter stays hidden even if some goods cost friend points.
  const bool hasPoints = cases.CheckPointGage(gacha_id);
  PtExchangeObj->tf->SetActive(hasPoints);
  PtExchangeObj->SetAmout(HeldPoints(gacha_id), cases.GetPointGage(gacha_id, TopRarity(gacha_id)));

  const Row<MGachaCase::One> row = FindCase(gacha_id);
  const bool isBirthday = row && IsBirthdayType(row->type);
  BirthdayExchangeObj->tf->SetActive(isBirthday);
  if (isBirthday) {
    BirthdayExchangeObj->SetData(user.HaveItemNum(row->bd_item_id));
    BirthdayExchangeObj->ItemIcon.Show(Pictures(), row->bd_item_id, row->bd_item_big_size,
                                       row->bd_item_big_offset_x);
  }

  // Both stand in one place.
  FriendPtObj->tf->SetActive(!hasPoints &&
                             std::ranges::any_of(gachaGoodsIDs_.Get(gacha_id), [&](int goods_id) {
                               return FindGoods(goods_id)->IsFP(user.Purse());
                             }));
  FriendPtObj->SetText(user.friendPoint);
}

void Gacha3::OnSelectGachaGoodsButton(int selectedIdx) {
  selectedGahcaGoodsIDIndex_ = selectedIdx;
  const Row<Goods> goods = FindGoods(gachaGoodsButtonGachaGoodsIDs_[selectedIdx]);
  // An empty place gives only a sound and leaves gachaSelectExec_ as it was.
  if (!goods) return PlaySe(Se::CHECK);
  // Whether a ticket pays is settled at the tap, from what the player holds at that moment.
  gachaSelectExec_ =
      goods->IsTicket(UserData::Get()->Purse()) ? GachaSelectExec::PLAY_TICKET : GachaSelectExec::PLAY;
}

// With the sound of the tap. The banners may glide on while the command runs.
void Gacha3::TakeSelection() {
  PlaySe(Se::CHOICE);
  selectGachaID_ = CaseOnShow();
  selectGachaGoodsID_ = gachaGoodsButtonGachaGoodsIDs_[selectedGahcaGoodsIDIndex_];
}

}  // namespace game
