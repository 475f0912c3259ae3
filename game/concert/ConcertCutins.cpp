// What a concert's script may call for: the cut-in of a card, and the maestro field.
#include "engine/particles/ParticleSystem.h"
#include "game/assets/data/Address.h"
#include "game/concert/Concert.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"

namespace game {
namespace {

CardCutin CutinOf(const HaveCard& card) {
  return {card.master, card.imageNo, CardCutin::KindOf(*card.master, card.isOneLayer())};
}

}  // namespace

// --- Which cards ---

void Concert::SetMotionGrapCard() {
  std::vector<Row<MCard::One>> deck;
  for (const auto& card : UserData::Get()->GetConcertDeck()->ToHaveCardList()) {
    if (card) deck.push_back(card->master);
  }
  const std::vector<int> bonus =
      OrEmpty(MasterData::Get()->mEventBonusCard).GetCardIDList(m_MainQuest->event_id);
  m_MotionGrapCardIDs = ConcertRules::ChooseCutinCards(deck, bonus);
}

void Concert::LoadMotionGrap() {
  for (const int card_id : m_MotionGrapCardIDs) {
    const std::shared_ptr<HaveCard> card = UserData::Get()->GetHaveCard_id(card_id);
    if (!card) continue;
    const CardCutin cutin = CutinOf(*card);
    if (m_MotionGrap[cutin.kind].empty()) m_MotionGrap[cutin.kind] = cutin.CreateFrames(m_MotionGraphicLayer);
    cutin.LoadPictures(*OwnLoader(), m_Reserve);
  }
}

// --- The cut-in ---

const char* Concert::DressCutin(const HaveCard& card) {
  const CardCutin cutin = CutinOf(card);
  SkeletonFigure& skeleton = *m_MotionGrap[cutin.kind].front();
  cutin.Dress(skeleton, *OwnLoader(), CardCutin::Missing::SHOWS_NOTHING);
  if (cutin.kind >= CardCutin::SSR) return cutin.Motion(false);
  if (card.MotionGrapPos() != 0) LiftPicture(skeleton, card.MotionGrapPos());
  return cutin.Motion(std::exchange(m_MotionGrapSide, 1 - m_MotionGrapSide) == 1);
}

void Concert::PlayMotionGrap(int card_id) {
  StopMotionGrap();
  if (std::ranges::count(m_MotionGrapCardIDs, card_id) > 0)
    m_MotionGrapCoroutine = StartRoutine(PlayMotionGrap_({card_id}));
}

void Concert::PlayMotionGrapAll() {
  StopMotionGrap();
  m_MotionGrapCoroutine = StartRoutine(PlayMotionGrap_(m_MotionGrapCardIDs));
}

Step Concert::PlayMotionGrap_(std::vector<int> card_ids) {
  for (const int card_id : card_ids) {
    const std::shared_ptr<HaveCard> card = UserData::Get()->GetHaveCard_id(card_id);
    const Skeletons skeletons = card ? m_MotionGrap[CutinOf(*card).kind] : Skeletons();
    if (skeletons.empty()) continue;
    CardCutin::Play(skeletons, DressCutin(*card));
    if (m_IsIPad) m_Cover2DObj->SetActive(true);
    co_await Seconds(CardCutin::SECONDS);
    for (const auto& skeleton : skeletons) skeleton->SetAlpha(0);
    DropLift();
    if (m_IsIPad) m_Cover2DObj->SetActive(false);
  }
}

void Concert::SkeletonBoneSet::Update() const {
  m_Bone->SetMode(SkeletonBone::Mode::FOLLOW);
  m_Skeleton->Advance(0);
  m_Bone->SetMode(SkeletonBone::Mode::DRIVE);
  m_Bone->GetNode()->SetLocalY(m_Bone->GetNode()->LocalPosition().y + m_AddY);
  m_Skeleton->Advance(0);
}

void Concert::LiftPicture(SkeletonFigure& skeleton, float addY) {
  m_LiftedBone = skeleton.Need<SkeletonBone>("SkeletonUtility-SkeletonRoot/root/all/chara_still");
  const SkeletonBoneSet lift{&skeleton, m_LiftedBone, addY};
  m_LiftFunc = m_UpdateFuncs.insert(m_UpdateFuncs.end(), [lift] { lift.Update(); });
}

void Concert::DropLift() {
  if (!m_LiftFunc) return;
  m_UpdateFuncs.erase(*std::exchange(m_LiftFunc, std::nullopt));
  m_LiftedBone->SetMode(SkeletonBone::Mode::FOLLOW);
}

void Concert::StopMotionGrap() {
  m_MotionGrapCoroutine.Stop();
  DropLift();
}

void Concert::ReleaseMotionGrap() {
  StopMotionGrap();
  for (Skeletons& list : m_MotionGrap) {
    for (const auto& skeleton : std::exchange(list, {})) Destroy(skeleton->GetNode()->Parent());
  }
  if (m_Cover2DObj) m_Cover2DObj->SetActive(false);
}

// --- The maestro field ---

void Concert::StartMF() {
  m_MFCoroutine.Stop();
  m_MFCoroutine = StartRoutine(MFStep(true));
}

void Concert::EndMF() {
  m_MFCoroutine.Stop();
  if (m_MFParticle) {
    for (const auto& particles : m_MFParticle->GetAllBelow<ParticleSystem>()) particles->Stop();
  }
  m_MFCoroutine = StartRoutine(MFStep(false));
}

void Concert::StopMF() {
  m_MFCoroutine.Stop();
  Destroy(m_MFParticle);
  if (m_BgEfSpriteRenderer) m_BgEfSpriteRenderer->SetColor({1, 1, 1, 0});
}

// Its picture fades in a second.
Step Concert::MFStep(bool isRising) {
  for (float done = 0; done < 1; done += DeltaTime(false)) {
    m_BgEfSpriteRenderer->SetColor({1, 1, 1, isRising ? done : 1 - done});
    co_await NextFrame();
  }
  m_BgEfSpriteRenderer->SetColor({1, 1, 1, isRising ? 1.0f : 0.0f});
  const TemplatePtr effect = OwnLoader()->GetGameObject(Address::ConcertEffect(m_ConcertMain->asset));
  if (!isRising || !effect) co_return;
  Destroy(m_MFParticle);
  m_MFParticle = Instantiate(effect, m_EffectLayer);
  m_MFParticle->SetPosition(Vec3(0));
}

}  // namespace game
