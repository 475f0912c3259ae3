/*
 * Looks up the trained card and draws the prices and item counts that the panels share. The slot
 * in Pupil is the common state: it is resolved on each call, so callers must expect null when it
 * holds no card.
 */
#include "game/card/growth/ObjBase.h"

#include "game/master/StrTable.h"
#include "game/player/TemporaryData.h"
#include "game/ui/TextExtensions.h"

namespace game::growth {

std::shared_ptr<HaveCard> Pupil::Card() {
  return UserData::Get()->GetHave(selectCard);
}

int Pupil::CoinRate(CardMode mode) {
  constexpr int FULL = 100;
  const std::shared_ptr<HaveCard> card = Card();
  // Without a card the full price applies, so callers can multiply by the rate in any case.
  if (!card) return FULL;
  // Modes and kinds of training share their numbers.
  return TemporaryData::Get()->m_TrainingCoinDownRate(static_cast<records::TRAINING_TYPE>(mode),
                                                      card->chara_id(), card->card_id);
}

void ObjBase::Slide(std::string_view state) {
  if (SlideAnim) SlideAnim->Play(state, 0);
}

void ObjBase::LoadAndPlaySe(std::string_view name) const {
  if (svrAssetManager) Sound::Get()->LoadAndPlaySe(svrAssetManager, name, false);
}

CoinCost::CoinCost(const Node& plate)
    : m_Number(plate.Need<Label>("txt_NeedBpNum")), m_Mark(plate.Need("parts_txt_cphangen02")) {}

void CoinCost::Show(int cost) const {
  // Having exactly the price is enough; only less turns it red.
  const bool isShort = UserData::Get()->money < cost;
  m_Number->SetOutline(isShort ? 3 : 0,
                       m_Number->OutlineColor());  // red alone is hard to read on the night plate
  TextExtensions::SetScaledText(*m_Number, Format("<color={0}>{1}</color>", isShort ? "#C40300" : "#FFFFF9",
                                                  Format(STR_TABLE::SYS_FMT_DIGIT(), cost)));
}

void ShowHeld(Label& held, Label& left, int count, int needed) {
  // Holding 3 with 5 needed shows 3 and a red -2. Only the upper end is capped: 12000 held with 5
  // needed shows 9999 twice.
  const int rest = count - needed;
  TextExtensions::SetScaledText(held, std::to_string(std::min(MOST_SHOWN, count)));
  left.SetOutline(rest < 0 ? 3 : 0, left.OutlineColor());
  TextExtensions::SetScaledText(left, Format("<color={0}>{1}</color>", rest < 0 ? "#C40300FF" : "#FFFFF959",
                                             std::min(MOST_SHOWN, rest)));
}

}  // namespace game::growth
