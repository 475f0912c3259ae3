// The gauges of the result: the player's rank, how well the piece is known, and the members' levels.
#include "engine/base/Clock.h"
#include "game/card/data/MExp.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/practice/views/ResultView.h"
#include "game/ui/Gauge.h"
#include "game/util/Maths.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using PracticeRules::Standing;

// A channel other than that of the counting sound, which ResultView.cpp plays on channel 0.
void PlayLevelUpSound() {
  constexpr int CHANNEL = 1;
  Sound::Get()->PlaySeChannel(Se::LVUP, CHANNEL, false);
}

const MFreePracticeLv& Levels() {
  return OrEmpty(MasterData::Get()->mFreePracticeLv);
}

int NeedOfRank(int rank) {
  return OrEmpty(MasterData::Get()->mExp).Next(rank);
}

// Experience becomes a float because the gauges pass through fractions while they count.
Standing StandingOf(int level, int exp) {
  return {level, static_cast<float>(exp)};
}

Standing StandingOf(const FreePracticeCharaStatus& status) {
  return StandingOf(status.Level, status.Exp);
}

}  // namespace

void FreePractice::ResultView::InitLevels() {
  const MUtility& texts = MasterData::Texts();
  SetPlayerLevel(StandingOf(_snapshot.BeforePlayerLevel, _snapshot.BeforePlayerExp), false);

  const Row<MMainQuestBgm::One> music = MusicOf(Practice.MenuID);
  SetText("Music/Music/Title", texts.completeness2());
  SetText("Music/Music/Name", music ? music->Name14() : "");
  // A piece that was already at its maximum shows so from the start, without sound, as no
  // animation is playing yet.
  SetBgmLevel(static_cast<float>(_snapshot.BeforeBgmExp), music && _snapshot.BeforeBgmExp == music->max_exp);

  SetText("Lv/Lv/Title", texts.free_practice9());
  const std::vector<int> deck = Parent.DisplayingActiveDeck();
  // Deck slot and figure share one index, so the deck must not be longer than _spineUnitList.
  for (std::size_t slot = 0; slot < deck.size(); ++slot) {
    ResultSpineUnit& unit = _spineUnitList[slot];
    unit.Init(deck[slot]);
    // CharaID is read only after Init has created this slot's figure.
    const FreePracticeCharaStatus before = _snapshot.m_BeforeCharaStatus.Get(unit.CharaID);
    unit.Update(StandingOf(before), before.MaxLevel, false);
  }
}

// --- What a gauge shows ---

void FreePractice::ResultView::SetPlayerLevel(Standing standing, bool isLevelUp) {
  constexpr int PERCENT = 100;
  const float share = Util::NormalizeValue(standing.exp, static_cast<float>(NeedOfRank(standing.level)));
  for (const char* path : {"Player/Player/Lv", "Player/Player/LvUp/Lv"})
    SetText(path, std::to_string(standing.level));
  // Rounded down, so 100 does not appear early: 150 of 400 is a share of 0.375 and reads 37.
  SetText("Player/Player/Percent",
          Format(MasterData::Texts().SYS_FMT_PERCENT(), Util::Floor(PERCENT * share)));
  Transform->Need<Gauge>("Player/Player/Gauge")->SetValue(share);
  if (!isLevelUp) return;
  PlayLevelUpSound();
  // After a skip the effect is put straight to its end.
  Transform->Need<Animator>("Player/Player/LvUp")->Play("Play", _isSkip ? 1 : 0);
}

void FreePractice::ResultView::SetBgmLevel(float exp, bool isMax) {
  const Row<MMainQuestBgm::One> music = MusicOf(Practice.MenuID);
  SetText("Music/Music/Count", std::to_string(Util::Floor(exp)));
  Transform->Need<Gauge>("Music/Music/Gauge")
      ->SetValue(music ? Util::NormalizeValue(exp, static_cast<float>(music->max_exp)) : 0);
  // Init calls this too, but with _isPlayingAnimation false, so only a maximum reached during the
  // presentation gets the sound and the special effect.
  const bool hasJustMastered = isMax && _isPlayingAnimation;
  if (hasJustMastered) PlayLevelUpSound();
  Transform->Need<Animator>("Music/Music/Max")
      ->Play(hasJustMastered ? "LvupMax"
             : isMax         ? "Max"
                             : "Default",
             _isSkip ? 1 : 0);
}

void FreePractice::ResultView::ResultSpineUnit::Init(int avatar_id) {
  constexpr float SCALE = 11.5f, OFFSET_Y = -25;
  // A slot without an avatar is hidden.
  root->SetActive(avatar_id > 0);
  Create(avatar_id);
  SpineCtrl->m_Spine->Play(SpineMotion::Body::idle, true, 0);
  SpineCtrl->m_Transform->SetLocalPosition({0, OFFSET_Y, 0});
  SpineCtrl->m_Transform->SetLocalScale(SCALE);
}

void FreePractice::ResultView::ResultSpineUnit::Update(Standing standing, int maxLevel,
                                                       bool isLevelUp) const {
  const MUtility& texts = MasterData::Texts();
  // At the highest level there is nothing left to need. The 0 also makes the gauge full below and
  // avoids a share of nothing.
  const int need = standing.level == maxLevel ? 0 : Levels().GetNeedExp(CharaID, standing.level);
  root->Need<Label>("LvText")->SetText(texts.lv_name() + " " +
                                       Format(texts.SYS_FMT_RATE(), standing.level, maxLevel));
  // What is still missing, with the gained part rounded down: 500 needed and 120.7 gained shows
  // 380.
  root->Need<Label>("LvNextText")
      ->SetText(texts.SYS_TXT_ATO() + " " + Util::CommaString(need - Util::Floor(standing.exp)));
  root->Need<Gauge>("LvGauge/Bar")
      ->SetValue(need == 0 ? 1 : Util::NormalizeValue(standing.exp, static_cast<float>(need)));
  if (!isLevelUp) return;
  PlayLevelUpSound();
  root->Need<Animator>("LvGauge")->Play("Play", 0);
}

// --- Counting up ---

Step FreePractice::ResultView::CountUp(std::function<void(float share)> show) {
  constexpr float SECONDS = 1;
  // Update plays the counting sound while this is above zero, and the members' animation waits for
  // it to fall back to zero.
  ++_runningCountUps;
  // Time advances before show, so an undisturbed run ends with a share of exactly 1. A skip leaves
  // the loop without that call, so callers set the final value themselves.
  for (float time = 0; time < SECONDS && !_isSkip; co_await NextFrame()) {
    time += clock::FrameSeconds();
    show(std::min(1.f, time / SECONDS));
  }
  --_runningCountUps;
}

// The arguments are taken by value and live in the coroutine, which may run on after the caller
// has moved to the next member.
Step FreePractice::ResultView::CountLevels(Standing before, Standing after, int gain,
                                           std::function<int(int)> needOf, ShowLevel show) {
  int shown = before.level;
  co_await CountUp([&](float share) {
    // The whole gain is spread over the starting level, and StepLevels carries the surplus
    // upwards. From level 3 with 80, a gain of 200 and 100 needed per level, half way is 180:
    // level 4 with 80.
    const Standing now =
        PracticeRules::StepLevels({before.level, before.exp + share * static_cast<float>(gain)}, needOf);
    // The exchange stores the new level and yields the old one, so the effect fires just in the
    // frame where the level changes, once even if several are passed together.
    show(now, std::exchange(shown, now.level) != now.level);
  });
  // Ends on the recorded values, free of rounding, and still reports a rise that a skip jumped
  // over.
  show(after, after.level != shown);
}

Step FreePractice::ResultView::PlayPlayerLevelAnimation() {
  return CountLevels(StandingOf(_snapshot.BeforePlayerLevel, _snapshot.BeforePlayerExp),
                     StandingOf(_snapshot.AfterPlayerLevel, _snapshot.AfterPlayerExp),
                     _snapshot.RewardPlayerExp, NeedOfRank,
                     [this](Standing standing, bool isLevelUp) { SetPlayerLevel(standing, isLevelUp); });
}

Step FreePractice::ResultView::PlayBgmLevelAnimation() {
  const Row<MMainQuestBgm::One> music = MusicOf(Practice.MenuID);
  const auto before = static_cast<float>(_snapshot.BeforeBgmExp),
             after = static_cast<float>(_snapshot.AfterBgmExp);
  // Never reported as the maximum while counting, so the effect comes once, from the call below.
  co_await CountUp([&](float share) { SetBgmLevel(std::lerp(before, after, share), false); });
  SetBgmLevel(after, music && _snapshot.AfterBgmExp == music->max_exp);
}

Step FreePractice::ResultView::PlayCharaLevelAnimation() {
  constexpr float INTERVAL = 0.2f;  // seconds from one member to the next
  for (const ResultSpineUnit& unit : _spineUnitList) {
    const int chara_id = unit.CharaID;
    const FreePracticeCharaStatus before = _snapshot.m_BeforeCharaStatus.Get(chara_id),
                                  after = _snapshot.m_AfterCharaStatus.Get(chara_id);
    // Pairs compare level first and experience second, so level 5 with 10 is more than level 4
    // with 90. Whoever gained nothing takes up no time.
    if (std::pair(after.Level, after.Exp) <= std::pair(before.Level, before.Exp)) continue;
    // The unit stays in the view's list and may be referenced; the status belongs to this turn of
    // the loop and has to be copied.
    const ShowLevel show = [&unit, before](Standing standing, bool isLevelUp) {
      unit.Update(standing, before.MaxLevel, isLevelUp);
    };
    // The remaining members get their final numbers without the level-up effect, so the sounds do
    // not all burst out together.
    if (_isSkip) {
      show(StandingOf(after), false);
      continue;
    }
    // Experience starts again at each level, so the gain is measured on running totals: 300 + 80
    // before and 500 + 80 after make 200.
    const auto total = [=](const FreePracticeCharaStatus& status) {
      return Levels().GetTotalNeedExp(chara_id, status.Level) + status.Exp;
    };
    // Started and not awaited, so the gauges overlap: three members begin at 0, 0.2 and 0.4 s and,
    // at one second each, are done after about 1.4 s.
    Parent.StartRoutine(CountLevels(
        StandingOf(before), StandingOf(after), total(after) - total(before),
        [=](int level) { return Levels().GetNeedExp(chara_id, level); }, show));
    co_await Seconds(INTERVAL);
  }
  while (_runningCountUps > 0) co_await NextFrame();
}

}  // namespace game
