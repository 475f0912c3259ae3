/*
 * Plays what the last reply holds, for one spin or for many: the wheel, the prize, the stamps and
 * the completed lines. Nothing is decided here; m_RouletteResult, m_BeforeLines and m_AfterLines
 * must be filled first, and the windows of the sheet must still look as they did before the spin.
 * A stretch that may be hurried lies between OfferSkip and EndSkip. A tap does not abort it but
 * shortens its waits, so most of the steps are still walked through and the screen ends in the
 * same state.
 */
#include "engine/base/Clock.h"
#include "game/assets/Sound.h"
#include "game/event/bingo/BingoPlayScene.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/bag/RouletteAutoResult.h"
#include "game/master/StrTable.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/UIHelper.h"
#include "game/ui/WaitForOk.h"

namespace game {
namespace {

constexpr float FULL_TURN = 360;
constexpr const char* m_BingoLineAnim[] = {"spi_X1", "spi_X2", "spi_X3", "spi_Y1",
                                           "spi_Y2", "spi_Y3", "spi_L",  "spi_R"};

// Cells count from 0 and the effect nodes from 1: cell 0 uses "BingoItemEffect/1".
std::string CellEffect(int cell) {
  return Format("BingoItemEffect/{0}", cell + 1);
}

}  // namespace

// --- Hurrying ---

void BingoPlayScene::OfferSkip() {
  // EndSkip has to follow. Otherwise m_Fore stays active, or a tap already made would cut the
  // waits of the next stretch too.
  m_Fore->SetActive(true);
}

void BingoPlayScene::EndSkip() {
  m_Fore->SetActive(false);
  m_IsSkipResult = false;
  // Forgotten, so that a later tap does not reach for an effect of an earlier stretch.
  m_SkipSpine = nullptr;
}

void BingoPlayScene::OnUpdate() {
  // Repeats each frame while the flag stands, so an effect or sound started after the tap is cut
  // short as well.
  if (m_IsSkipResult) ExecuteSkip();
}

void BingoPlayScene::ExecuteSkip() {
  // Restarts the current state at its end, which leaves the effect in its final picture.
  if (m_SkipSpine) m_SkipSpine->Play(std::string(m_SkipSpine->State()), 1);
  SDCharaPlayMotion_Default();
  Sound::Get()->StopVoice();
  Sound::Get()->StopSe();
}

Step BingoPlayScene::WaitForSeconds(float seconds) {
  // At least one frame passes, even after a tap or with no seconds to wait. A hurried show
  // therefore moves on one frame for each wait.
  do {
    co_await NextFrame();
    seconds -= clock::FrameSeconds();
  } while (seconds > 0 && !m_IsSkipResult);
}

void BingoPlayScene::Ring(std::string_view effect) const {
  if (!m_IsSkipResult) PlaySe(effect);
}

void BingoPlayScene::PlayEffect(const char* name, const std::string& state) {
  // The newest effect is the one a tap can finish; the one before it is no longer reached.
  m_SkipSpine = m_Effects->Need<Animator>(name);
  m_SkipSpine->GetNode()->SetActive(true);
  m_SkipSpine->Play(state, 0);
}

void BingoPlayScene::HideEffects() {
  for (const char* name : {"GetItem", "BingoLightSpine", "BingoSpine", "BingoCompleteSpine"})
    m_Effects->Need(name)->SetActive(false);
  for (int cell = 0; cell < bingo::CELLS; ++cell) m_Effects->Need(CellEffect(cell))->SetActive(false);
}

void BingoPlayScene::PlayButtonSkip(bool offersSkip) {
  m_PlayButton->GetNode()->SetActive(!offersSkip);
  m_PlayButton->SetDisable(false);
  m_SkipButton->GetNode()->SetActive(offersSkip);
}

// --- One spin ---

Step BingoPlayScene::RewardSingleStep() {
  // A single spin is expected here, and ReadSpins has made sure that the list is not empty.
  const int prize = m_RouletteResult.back().m_GetPrize;
  UpdateCounts();
  SDCharaPlayMotion_Roulette();
  co_await TurnWheel(prize);
  co_await GetItemStep(prize);
  if (m_AfterLines.size() <= m_BeforeLines.size()) co_return;
  co_await PlayBingoSpineStep();
  // Rewards are ordered by the number of complete lines. Going from 1 line to 3 hands out rows 1
  // and 2, which are the second and third rewards.
  for (std::size_t lines = m_BeforeLines.size(); lines < m_AfterLines.size(); ++lines)
    co_await GetRouletteDropStep(m_BingoDrops[lines], false);
  HideEffects();
  if (m_AfterLines.size() == bingo::LINES) co_await PlayBingoCompleteSpineStep();
}

void BingoPlayScene::SetWheel(float angle) {
  // Folds the angle into one turn: 725 becomes 5.
  m_Angle = std::fmod(angle, FULL_TURN);
  m_Wheel->SetLocalAngles({0, 0, m_Angle});
}

Step BingoPlayScene::Accelerate(float to, float seconds) {
  for (; m_Speed < to && !m_IsWheelSkipped; co_await NextFrame()) {
    // The step is measured from a standstill, so a running wheel arrives sooner: from 5 to 15 with
    // 0.2 seconds given takes about 0.13.
    m_Speed = std::min(m_Speed + to * clock::FrameSeconds() / seconds, to);
    SetWheel(m_Angle + m_Speed);
  }
}

Step BingoPlayScene::TurnWheel(int prize) {
  constexpr float m_RotateSpeedMax1 = 5, m_RotateSpeedMax2 = 15, m_RotateSpeedMax = 30;
  constexpr float m_RotateMaxMinite1 = 0.5f, m_RotateMaxMinite2 = 0.2f, AT_FULL_SPEED = 1;  // seconds
  const Ref<Animator> arrow = m_UI->Need<Animator>("Roulette/Arrow");
  m_Speed = 0;
  // Cleared before the skip button appears, so a press from the last spin does not count for this
  // one.
  m_IsWheelSkipped = false;
  arrow->Play("Play", 0);
  Sound::Get()->PlaySe(Se::BINGO_ROULETTE_PLAY, true);
  co_await Accelerate(m_RotateSpeedMax1, m_RotateMaxMinite1);
  co_await Accelerate(m_RotateSpeedMax2, m_RotateMaxMinite2);
  // The first two stages cannot be skipped, as the button for it comes up here.
  PlayButtonSkip(true);
  co_await Accelerate(m_RotateSpeedMax, m_RotateMaxMinite2);
  for (float left = AT_FULL_SPEED; left > 0 && !m_IsWheelSkipped; left -= clock::FrameSeconds()) {
    SetWheel(m_Angle + m_RotateSpeedMax);
    co_await NextFrame();
  }
  const float stop = bingo::StopAngle(prize, m_Angle);
  // The loop keeps an angle of its own, which may run past 360. SetWheel folds m_Angle, and a
  // folded value could fall back below the stop and turn for another round.
  for (float angle = m_Angle; (angle = bingo::SlowedAngle(angle, stop)) < stop && !m_IsWheelSkipped;) {
    SetWheel(angle);
    co_await NextFrame();
  }
  Sound::Get()->StopSe(Se::BINGO_ROULETTE_PLAY);
  // Set outright, so the wheel rests on the drawn prize whether it slowed down or was skipped.
  SetWheel(stop);
  arrow->Play("Default", 0);
  PlayButtonSkip(false);
  // Has to follow PlayButtonSkip, which enables the button. It stays disabled until
  // RoulettePlayStep or ShowSheet calls that method again after the show.
  m_PlayButton->SetDisable(true);
}

// The prize must lie between 1 and bingo::PRIZES, as ReadSpins has checked, because it is used
// less one as an index three times over.
Step BingoPlayScene::GetItemStep(int prize) {
  const BingoRouletteOne& part = m_Parts[prize - 1];
  const Ref<RawImage> icon = m_Effects->Need<RawImage>("GetItem/Icon");
  ClearPicture(icon);
  LoadAddressableRewardIcon(OwnLoader(), icon, *m_RouletteDrops[prize - 1]);
  OfferSkip();
  co_await WaitForSeconds(0.2f);
  part.SetActiveIcon(false);
  part.IsGet(true);
  PlayEffect("GetItem", "Play");
  co_await WaitForSeconds(0.5f);
  if (!m_IsSkipResult) SDCharaPlayMotion_GetItem();
  Ring(Se::PLAYER_RANKUP);
  co_await WaitForSeconds(1);
  // m_IsGet still tells how the window looked before this spin. A prize already won gets no second
  // stamp, and the show is shorter.
  if (!m_Cells[prize - 1].m_IsGet) {
    co_await WaitForSeconds(1);
    co_await PlayGetStamp(prize - 1);
    Ring(Se::GET_ITEM);
    co_await WaitForSeconds(0.5f);
  }
  co_await WaitForSeconds(0.5f);
  // Ends the hurrying before the reward window, which waits for the player in any case and needs
  // the taps for its own buttons.
  EndSkip();
  co_await GetRouletteDropStep(m_RouletteDrops[prize - 1], true);
  HideEffects();
  part.SetActiveIcon(true);
}

Step BingoPlayScene::PlayGetStamp(int cell) {
  BingoSheetOne& window = m_Cells[cell];
  // Goes to the end among its siblings. Other code is not upset by the new order, since m_Cells
  // holds the nodes themselves and not their places.
  window.m_Obj->SetIndex(window.m_Obj->Parent()->ChildCount());
  window.m_Obj->Need("GetStamp")->SetActive(true);
  co_await WaitForSeconds(0.5f);
  window.IsGet(true);
  window.BingoAnim(true);
}

Step BingoPlayScene::GetRouletteDropStep(Row<RewardBase> reward, bool isRoulette) {
  const Ref<Node> veil = Need("Reward");
  const Ref<Animator> window = veil->Need<Animator>("Canvas/SystemEventreward");
  veil->SetActive(true);
  window->Need<Label>("label/txt_Title")
      ->SetText(isRoulette ? STR_TABLE::EVENT_BINGO_REWARD_ROULETTE()
                           : STR_TABLE::EVENT_BINGO_REWARD_BINGO());
  window->Need<Label>("txt_Info")->SetText(STR_TABLE::EVENT_REWARED_PRESENT_BOX());
  window->Need<RewardIcon>("Icon")->Show(OwnLoader(), *reward);
  PlaySe(Se::OPEN);
  co_await UIHelper::WaitAnimation(window, "In");

  // Shared with the buttons, because their handlers outlive this step and would otherwise write to
  // a variable that is gone.
  const auto isClosed = std::make_shared<bool>(false);
  for (const char* button : {"Canvas/SystemEventreward/Btn_OK", "Canvas/BackButton"})
    veil->Need<UIOCommonButton>(button)->SetOnClick([isClosed] { *isClosed = true; });
  while (!*isClosed && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::CATEGORY_OK);
  co_await UIHelper::WaitAnimation(window, "Out");
  veil->SetActive(false);
}

// --- Lines ---

Step BingoPlayScene::PlayBingoSpineStep() {
  // Callers make sure that there are new lines; the sizes are unsigned, so fewer lines after than
  // before would give a huge number.
  const std::size_t lines = m_AfterLines.size() - m_BeforeLines.size();
  OfferSkip();
  co_await BingoLightStep();
  if (!m_IsSkipResult) SDCharaPlayMotion_Bingo();
  Ring(lines == 1 ? Se::BINGO_1LINE : lines == 2 ? Se::BINGO_2LINE : Se::BINGO_3LINE);
  // Two and three lines have a picture of their own, such as "spi_2BINGO". One line, or more than
  // three, falls back to the plain one.
  PlayEffect("BingoSpine", lines == 2 || lines == 3 ? Format("spi_{0}BINGO", lines) : "spi_BINGO");
  co_await WaitForSeconds(2);
  EndSkip();
}

Step BingoPlayScene::BingoLightStep() {
  const std::vector<int> lines = bingo::NewLines(m_BeforeLines, m_AfterLines);
  co_await WaitForSeconds(0.2f);
  // All new lines light up together, first their first windows, then the second and the third.
  // After that each line gets its own stroke, so two lines take about 2.5 seconds in all.
  for (int place = 0; place < 3; ++place) {
    Ring(Se::GET_ITEM);
    for (const int line : lines) {
      const int cell = bingo::m_BingoLineHits[line - 1][place];
      m_Cells[cell].BingoAnim(!m_IsSkipResult);
      m_Effects->Need(CellEffect(cell))->SetActive(true);
    }
    co_await WaitForSeconds(0.05f);
  }
  co_await WaitForSeconds(0.5f);
  for (const int line : lines) {
    PlayEffect("BingoLightSpine", m_BingoLineAnim[line - 1]);
    co_await WaitForSeconds(0.6f);
    // Hidden and forgotten together, so that a tap in the pause does not play an effect that is
    // switched off.
    std::exchange(m_SkipSpine, nullptr)->GetNode()->SetActive(false);
    co_await WaitForSeconds(0.2f);
  }
}

Step BingoPlayScene::PlayBingoCompleteSpineStep() {
  OfferSkip();
  PlaySe(Se::BINGO_COMPLETE);
  SDCharaPlayMotion_Complete();
  for (int cell = 0; cell < bingo::CELLS; ++cell) m_Effects->Need(CellEffect(cell))->SetActive(true);
  PlayEffect("BingoCompleteSpine", "spi_start");
  while (!m_SkipSpine->HasEnded() && !m_IsSkipResult) co_await NextFrame();
  for (const auto& [state, seconds] : {std::pair("spi_loop", 2.0f), {"spi_end", 1.0f}}) {
    // A tap during the opening drops both remaining parts, and one during the loop drops the end.
    if (m_IsSkipResult) break;
    m_SkipSpine->Play(state, 0);
    co_await WaitForSeconds(seconds);
  }
  HideEffects();
  EndSkip();
}

// --- Many spins ---

Step BingoPlayScene::RouletteAutoStep() {
  std::vector<RouletteAutoResult::Spin> spins;
  for (const RouletteResult& spin : m_RouletteResult)
    spins.push_back({spin.m_GetPrize, spin.m_BeforeLine, spin.m_AfterLine});
  const Ref<RouletteAutoResult> list = CreateSubScene<RouletteAutoResult>();
  // The sheet number comes from the reply, since the player's record may already name the next
  // sheet.
  list->SetReward(m_SpinSheetNum, std::move(spins), m_SDCharaID, m_SDID);
  co_await DriveSubScene(list);
}

Step BingoPlayScene::RewardAutoStep() {
  co_await RouletteAutoStep();
  UpdateCounts();
  OfferSkip();
  std::set<int> fresh;
  for (const RouletteResult& spin : m_RouletteResult) {
    const int cell = spin.m_GetPrize - 1;
    m_Parts[cell].IsGet(true);
    // The stamps run side by side and set m_IsGet half a second later, so the set has to catch
    // repeats: prizes 3, 3 and 5 start two stamps.
    if (!m_Cells[cell].m_IsGet && fresh.insert(cell).second) StartRoutine(PlayGetStamp(cell));
  }
  if (!fresh.empty()) {
    co_await WaitForSeconds(0.5f);
    Ring(Se::GET_ITEM);
    co_await WaitForSeconds(0.5f);
  }
  // A full sheet has its own show in place of the one for lines. A tap during the stamps leaves
  // out either.
  if (!m_IsSkipResult && m_AfterLines.size() == bingo::LINES) {
    co_await PlayBingoCompleteSpineStep();
  } else if (!m_IsSkipResult && m_AfterLines.size() > m_BeforeLines.size()) {
    co_await PlayBingoSpineStep();
    HideEffects();
  }
  EndSkip();
}

}  // namespace game
