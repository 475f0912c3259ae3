/*
 * Shows rank, maximum LP and maximum friends before and after a rank up, side by side, then waits
 * for OK. SetPlayerRank has to come before Drive, which fills both columns before the dialog
 * opens.
 */
#include "game/present/PlayerRankUpDialog.h"

#include "game/card/data/MExp.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/ui/WaitForOk.h"

namespace game {

ENGINE_COMPONENT(PlayerRankUpDialog);

void PlayerRankUpDialog::SetUp() {
  DialogScene::SetUp();
  Need<Camera>("Camera/EffectCamera")->SetDepth(m_UICamera->Depth() + 1);
  m_AnimCtrl = Need<Animator>("UICanvas/RankUP_Dialog");
}

// Without this call the dialog shows the defaults, ranks 1 and 2.
void PlayerRankUpDialog::SetPlayerRank(int beforePlayerRank, int afterPlayerRank) {
  m_BeforePlayerRank = beforePlayerRank;
  m_AfterPlayerRank = afterPlayerRank;
}

// Fills one column in the three lines; both limits are derived from the rank through the MExp
// table.
void PlayerRankUpDialog::ShowRank(int rank, std::string_view column) {
  const MExp& ranks = OrEmpty(MasterData::Get()->mExp);
  const std::pair<const char*, int> lines[] = {{"PlayerRank", rank},
                                               {"MaxLP", ranks.MaxLp(rank, MasterData::Texts().lp_base())},
                                               {"Friend", ranks.MaxFriend(rank)}};
  for (const auto& [line, number] : lines)
    m_AnimCtrl->Need(line)->Need<Label>(column)->SetText(std::to_string(number));
}

Step PlayerRankUpDialog::EffectStep() {
  constexpr float DELAY = 0.2f;
  co_await Seconds(DELAY);
  Need("Effect/ef_player_rankup")->SetActive(true);
  Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::PLAYER_RANKUP, false);
}

Step PlayerRankUpDialog::Drive() {
  ShowRank(m_BeforePlayerRank, "txt_Num_1");
  ShowRank(m_AfterPlayerRank, "txt_Num_2");
  // Started but not awaited, so the effect and its sound come 0.2 seconds into the opening
  // animation and do not hold it up.
  StartRoutine(EffectStep());
  co_await Open(m_AnimCtrl);
  co_await WaitForOk(m_AnimCtrl->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
  PlaySe(Se::CHOICE);
  co_await Close(m_AnimCtrl);
}

}  // namespace game
