/*
 * Handles the host figure at the wheel: picks one, brings it in and gives it a motion for each
 * turn of the game. Every motion goes through SDCharaPlayMotion, which stops the idle routine so
 * that no fidget cuts in; SDCharaPlayMotion_Default starts it again.
 */
#include "game/event/bingo/BingoPlayScene.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/util/Maths.h"

namespace game {

namespace Body = SpineMotion::Body;
namespace Face = SpineMotion::Face;

void BingoPlayScene::CreateMainSDChara() {
  ReleaseMainSDChara();
  // A sheet may name no host. m_MainChara then stays null, and the methods below check for that.
  if (m_BingoGroup->bingosheet_chara.IsEmpty()) return;
  m_BingoGroup->GetRandomBingoSheetChara(m_SDCharaID, m_SDID);
  m_MainChara = globe::HiddenFigure(m_UI->Need("Roulette/Host"), m_SDCharaID, m_SDID, Vec3(0));
  m_MainChara->m_Spine->SetShadowActive(false);
}

void BingoPlayScene::ReleaseMainSDChara() {
  // Stopped before the pointer is cleared, because the routine dereferences it.
  m_AloneSDCharaMotion.Stop();
  m_MainChara = nullptr;
}

Step BingoPlayScene::WaitSDChara() {
  if (!m_MainChara) co_return;
  globe::Enter(nullptr, m_MainChara);
  do co_await NextFrame();
  while (!globe::IsAtRest(m_MainChara));
  SDCharaPlayMotion_Default();
  bingo::PlaySystemVoice(OwnLoader(), bingo::Voices().GetRoulette(m_SDCharaID));
}

void BingoPlayScene::SDCharaPlayMotion(std::string_view body, std::string_view face, bool isLoop) {
  m_AloneSDCharaMotion.Stop();
  if (!m_MainChara) return;
  m_MainChara->m_Spine->Play(body, isLoop, globe::MIX).SetFace(face).SetEyeAnim(true, false);
  m_MainChara->m_Spine->SetShadowActive(false);
}

void BingoPlayScene::SDCharaPlayMotion_Default() {
  SDCharaPlayMotion(Body::idle, Face::f_default, true);
  // Has to follow the motion, which stops this very routine.
  if (m_MainChara) m_AloneSDCharaMotion = StartRoutine(AloneSDCharaWait());
}

// The host plays while the wheel turns.
void BingoPlayScene::SDCharaPlayMotion_Roulette() {
  const Row<MChara::One> host = MasterData::Find(&MasterData::mChara, m_SDCharaID);
  // Instruments count from 1: 1 takes InstrumentsList[0]. For 0 or a number beyond the list the
  // host keeps its present motion.
  if (!host || host->instruments < 1 || host->instruments > std::ssize(Body::InstrumentsList)) return;
  SDCharaPlayMotion(Body::InstrumentsList[host->instruments - 1][0], Face::f_default, true);
}

void BingoPlayScene::SDCharaPlayMotion_GetItem() {
  // Plays once without going back to idle; that takes a call of SDCharaPlayMotion_Default.
  SDCharaPlayMotion(Util::RandInt(0, 1) ? Body::surpris_01 : Body::happy_02, Face::egao, false);
  bingo::PlaySystemVoice(OwnLoader(), bingo::Voices().GetItem(m_SDCharaID));
}

void BingoPlayScene::SDCharaPlayMotion_Bingo() {
  constexpr int GIRL = 19;
  SDCharaPlayMotion(m_SDCharaID == GIRL ? Body::happy_girl : Body::happy_02, Face::egao, false);
  bingo::PlaySystemVoice(OwnLoader(), bingo::Voices().GetItem(m_SDCharaID));
}

void BingoPlayScene::SDCharaPlayMotion_Complete() {
  // Loops until another motion replaces it.
  SDCharaPlayMotion(Body::clap, Face::egao, true);
  bingo::PlaySystemVoice(OwnLoader(), bingo::Voices().GetComplete(m_SDCharaID));
}

Step BingoPlayScene::AloneSDCharaWait() {
  // A round lasts 45 + 0.5 + 2.5 = 48 seconds, the last part being the fidget.
  for (;;) {
    co_await Seconds(bingo::BOREDOM);
    co_await WaitForSeconds(0.5f);
    co_await bingo::Fidget(m_MainChara->m_Spine, Util::RandInt(0, 1) ? Body::dis_02 : Body::drink);
  }
}

}  // namespace game
