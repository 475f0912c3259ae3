/*
 * Moves the scenery: a drifting sky, a turning globe, the player's avatar and a partner drawn from
 * the talk table. CreateSDCharas has to come before StartEntrance, whose routine brings the
 * figures in, lets them greet and then fidgets until it is stopped.
 */
#include "game/event/bingo/BingoEventTop.h"
#include "game/event/bingo/BingoParts.h"
#include "game/event/data/MBingoMiniCharaVoice.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"

namespace game {

void BingoEventTop::OnAfterFrame() {
  constexpr float SKY_SPEED = 5, SKY_WIDTH = 1334;
  EventHub::OnAfterFrame();
  if (m_Sky) globe::Drift(m_Sky->GetNode(), SKY_SPEED, SKY_WIDTH);
}

void BingoEventTop::FadeInStage() {
  StartRoutine(UIHelper::CanvasGroupFadeIn(m_Sky, FADE_RATE));
  StartRoutine(UIHelper::CanvasGroupFadeIn(m_Sphere, FADE_RATE));
}

void BingoEventTop::StartMoveGround() {
  // A full turn takes 360 seconds.
  constexpr float SPEED = 1;  // degrees a second
  // Without this a second call would leave two routines turning the same node.
  m_UpdateGround.Stop();
  m_UpdateGround = StartRoutine(globe::Turn(m_Sphere->Need("GroundBg"), SPEED));
}

// Every time somebody else may be there.
void BingoEventTop::CreateSDCharas() {
  ReleaseSDCharas();
  const Ref<Node> ground = m_Sphere->Need("Ground");
  m_MainChara = globe::HiddenFigure(ground, 0, UserData::Get()->EquipPlayerAvatarSD(), {135, 190, 0});
  m_Talk = OrEmpty(MasterData::Get()->mMainQuestDailyTalk).GetRandomEvent(m_EventListOne->event_id);
  // Without a talk for this event m_SubChara stays null and the avatar is alone.
  if (m_Talk) m_SubChara = globe::HiddenFigure(ground, m_Talk->chara_id, m_Talk->sd_id, {320, 230, 1});
}

void BingoEventTop::ReleaseSDCharas() {
  // Has to come first: the routine uses m_SubChara and m_Talk, which are cleared below.
  m_AloneSDCharaMotion.Stop();
  m_MainChara = m_SubChara = nullptr;
  m_Talk = nullptr;
  if (m_Balloon) m_Balloon->SetAlpha(0);
}

void BingoEventTop::HubAway() {
  ReleaseSDCharas();
  m_UpdateGround.Stop();
}

void BingoEventTop::StartEntrance() {
  m_AloneSDCharaMotion.Stop();
  m_AloneSDCharaMotion = StartRoutine(WaitSDChara());
}

Step BingoEventTop::WaitSDChara() {
  globe::Enter(m_MainChara, m_SubChara);
  // Waits a frame before the first test, so that the entrance has begun.
  do co_await NextFrame();
  while (!globe::IsAtRest(m_MainChara) || !globe::IsAtRest(m_SubChara));
  // Everything below dereferences m_Talk and m_SubChara, which exist only together.
  if (!m_Talk) co_return;
  globe::Greet(*m_Talk, *m_Balloon->GetNode(), *m_MainChara, *m_SubChara);
  bingo::PlaySystemVoice(OwnLoader(), bingo::Voices().GetTop(m_Talk->chara_id));
  co_await UIHelper::CanvasGroupFadeIn(m_Balloon, FADE_RATE);
  co_await AloneSDCharaWait();
}

Step BingoEventTop::AloneSDCharaWait() {
  // Has no end of its own and runs until m_AloneSDCharaMotion is stopped. The balloon goes after
  // the first 45 seconds; later rounds find its alpha at 0 and skip the fade.
  for (;;) {
    co_await Seconds(bingo::BOREDOM);
    if (m_Balloon->Alpha() > 0) co_await UIHelper::CanvasGroupFadeOut(m_Balloon, FADE_RATE);
    co_await bingo::Fidget(m_SubChara->m_Spine, SpineMotion::Body::drink);
  }
}

}  // namespace game
