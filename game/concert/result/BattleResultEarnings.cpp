// The second page of a battle's result: money, fans, the piece that was played, and the missions.
#include "game/concert/result/BattleResult.h"
#include "game/master/MUtility.h"
#include "game/player/TemporaryData.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/ui/UIHelper.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Maths.h"

namespace game {
namespace {

int MusicID() {
  return TemporaryData::Get()->m_SelectQuestBgm;
}

Row<MMainQuestBgm::One> Music() {
  return MasterData::Find(&MasterData::mMainQuestBgm, MusicID());
}

}  // namespace

int BattleResult::MusicMax() const {
  // Without a row the maximum is 0. Any experience then counts as mastered, so the page shows
  // "Max" and plays no level-up.
  return Music() ? Music()->max_exp : 0;
}

void BattleResult::InitPage2() {
  m_MusicLvupAnim->Need<Label>("Window/Text")->SetText(Music() ? Music()->Name14() : "");
  InitMissions(*m_Page2Anim->Need("Mission"));
  // The check mode starts from nothing and, in UpdateMusic, counts to the maximum, so that the
  // whole gauge and its level-up can be seen.
  if (IsResultCheck()) m_MusicExp = 0;
}

void BattleResult::ResetPage2() {
  constexpr float MONEY_LEFT = 334;
  const auto write = [this](std::string_view path, const std::string& text) {
    m_Page2Anim->Need<Label>(path)->SetText(text);
  };
  // What exceeds the area's own money is the bonus: 1200 earned where the area gives 1000 shows
  // 200. At zero or below the bonus is hidden.
  const int bonus = m_Reward->m_Money - m_MainQuestArea->money;
  write("Money/TextGroup/Text", std::to_string(m_Reward->m_Money));
  write("Money/TextGroup/Bonus/Text", Format(MasterData::Texts().coin_up_extra(), bonus));
  m_Page2Anim->Need("Money/TextGroup/Bonus")->SetActive(bonus > 0);
  ShowBoostIcon(*m_Page2Anim->Need("Money/UpIcon"), m_Reward->m_Money, m_Reward->m_InfMoney, MONEY_LEFT);

  write("GetFan/Window/Text", Format("{0}人", m_Reward->m_Fan));
  write("GetFan/Window/AddText", Format("{0}人", m_Reward->m_AddFan));
  for (const char* part : {"GetFan/Window/AddLabel", "GetFan/Window/AddText"})
    m_Page2Anim->Need(part)->SetActive(m_Reward->m_AddFan > 0);
  // Rounded down, so that 99.6 shows as 99% and a full 100% is not announced early.
  write("GetFanRate/Text",
        Format("{0}%", Util::Floor(UserData::Get()->GetQuestFanCompleteRate(m_QuestID) * 100)));

  ShowMusicExp(static_cast<float>(m_MusicExp));
  m_MusicLvupAnim->Need("Window/UpIcon")->SetActive(false);
  m_MusicLvupAnim->Play(m_MusicExp < MusicMax() ? "Default" : "Max", 0);
  ResetStamps();
  Speak(m_Page2Voice);
}

Step BattleResult::Page2Step() {
  constexpr float BEFORE_STAMPS = 1.2f;
  // Must come before ResetPage2, which speaks this voice.
  if (m_Page2Voice) co_await LoadWUAsync(m_Page2Voice);
  ResetPage2();
  // A skip on the page before must not cut this one short, so the flag is cleared before the
  // routines start.
  m_ResultSkip = false;
  m_Page2Anim->Play("Play", 0);
  // Music and missions run beside the page's animation, each with its own delay.
  StartRoutine(UpdateMusic());
  StartRoutine(UpdateMission(BEFORE_STAMPS, m_Page2Anim));
  co_await PlayThrough({m_Page2Anim});

  co_await (IsGuided() ? Page2Guide() : WaitForOk(m_Page2Anim->Need<UIOCommonButton>("NextButton")));
  PlaySe(Se::DECISION);
  co_await UIHelper::WaitAnimation(m_Page2Anim, "End");
}

void BattleResult::ShowMusicExp(float value) {
  m_MusicLvupAnim->Need<Label>("Window/ExpText")->SetText(std::to_string(Util::Floor(value)));
  m_MusicLvupAnim->Need<Gauge>("Window/ExpGauge/Bar")
      ->SetValue(Util::NormalizeValue(value, static_cast<float>(MusicMax())));
}

Step BattleResult::UpdateMusic() {
  constexpr float BEFORE_COUNT = 0.8f;
  co_await WaitUnlessSkipped(BEFORE_COUNT);
  const int added = IsResultCheck() ? MusicMax() : m_Reward->m_BgmExp;
  const int after = IsResultCheck() ? MusicMax() : UserData::Get()->GetBattleBgm(MusicID())->m_Exp;
  bool isMastered = m_MusicExp >= MusicMax();
  const auto show = [&](float value) {
    ShowMusicExp(value);
    // The exchange is reached only at the maximum and lets the effect through once. Music that was
    // mastered from the start passes silently.
    if (value < static_cast<float>(MusicMax()) || std::exchange(isMastered, true)) return;
    m_MusicLvupAnim->Play("LvupMax", 0);
    Sound::Get()->PlaySeChannel(Se::LVUP, LVUP_CHANNEL, false);
  };
  // The lambdas refer to locals of this coroutine, which live on while it waits here for the
  // count.
  co_await CountStep(OWN_GAUGE, added > 0 && !isMastered, [&](float share) {
    show(share * static_cast<float>(added) + static_cast<float>(m_MusicExp));
  });
  // Shows the true end value, since the count stops short of it. From 80 with 20 added and a
  // maximum of 100, half the time shows 90, and this call reaches 100 and sets off the level-up,
  // after a skip as well.
  show(static_cast<float>(after));
  m_MusicLvupAnim->Need("Window/UpIcon")->SetActive(m_Reward->m_InfBgmExp > 0);
}

}  // namespace game
