// What a concert's script may call for: the cut-in of a card, and the maestro field.
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Material.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/concert/Concert.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/util/Pictures.h"

namespace game {
namespace {

// By the kind of the cut-in: its folder, and its name among the materials.
struct CutinNames {
  const char* folder;
  const char* material;
};
constexpr CutinNames NAMES[] = {{"R", "R"}, {"SR", "SR"}, {"SSR", "SSR"}, {"SSR_ONE", "SSR_one"}};

// A picture of the card in a slot of its skeleton.
struct Layer {
  const char* slot;
  std::string address;   // empty: nothing shows
  const char* material;  // the end of its name
};

std::vector<Layer> LayersOf(const HaveCard& card) {
  const int id = card.card_id, image = card.imageNo;
  const std::string ground = Address::CardStillBg(id, image);
  const std::string picture = card.isOneLayer() ? ground : Address::CardStillChara(id, image);
  if (card.master->rarity < CardRarity::SSR) {
    return {{"putpos_chara_still_green", picture, "_Green"},
            {"putpos_chara_still_white", picture, "_White"},
            {"putpos_chara_still_white_g", picture, "_White_G"},
            {"putpos_chara_still", picture, ""}};
  }
  if (card.isOneLayer()) return {{"card_0023000_bg", picture, ""}};
  const bool isBloomed = card.imageChange();
  return {{"putpos_chara_still_white", picture, "_White"},
          {"putpos_chara_still", picture, ""},
          {"card_0023000_bg", ground, ""},
          {"card_0023000_front",
           card.master->IsLayerFront(isBloomed) ? Address::CardStillFront(id, image) : "", ""},
          {"putpos_chara_still_eff",
           card.master->IsLayerEffect(isBloomed) ? Address::CardStillEffect(id, image) : "", ""}};
}

}  // namespace

// --- Which cards ---

Concert::CutinKind Concert::KindOf(const HaveCard& card) {
  if (card.master->rarity >= CardRarity::SSR) return card.isOneLayer() ? SSR_ONE : SSR;
  return card.master->rarity == CardRarity::SR ? SR : R;
}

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
    const CutinKind kind = KindOf(*card);
    if (m_MotionGrap[kind].empty()) {
      LoadConcertSpine(NAMES[kind].folder, m_MotionGrap[kind]);
      LoadConcertSpine(Format("{0}_U", NAMES[kind].folder), m_MotionGrap[kind]);
    }
    for (const Layer& layer : LayersOf(*card)) {
      if (!layer.address.empty())
        m_Reserve.Add(OwnLoader()->ReserveLoadSprite(layer.address, [](const PicturePtr&) {}));
    }
  }
}

void Concert::LoadConcertSpine(std::string_view rarityPath, Skeletons& list) {
  const Ref<Node> obj =
      Instantiate(LoadTemplate(Format("ConcertSpine/{0}", rarityPath)), m_MotionGraphicLayer);
  list.push_back(obj->Need<SkeletonFigure>("Spine"));
  list.back()->SetAlpha(0);
}

// --- The cut-in ---

void Concert::SetSpineTexture(SkeletonFigure& skeleton, std::string_view slotName, const std::string& address,
                              std::string_view baseMaterial) {
  PicturePtr sprite = OwnLoader()->GetSprite(address);
  if (!sprite) sprite = Util::LoadDefaultSprite();
  const MaterialPtr material = LoadMaterial(baseMaterial)->Copy();
  material->Set("_MainTex", sprite->texture);
  const int slot = skeleton.FindSlot(slotName);
  skeleton.SetSlotMaterial(slot, material);
  skeleton.SetSlotPicture(slot, sprite);
}

const char* Concert::DressCutin(const HaveCard& card) {
  const CutinKind kind = KindOf(card);
  SkeletonFigure& skeleton = *m_MotionGrap[kind].front();
  for (const Layer& layer : LayersOf(card)) {
    SetSpineTexture(skeleton, layer.slot, layer.address,
                    Format("ConcertSpine/{0}/spi_51_concert_fullscreen_{1}_Material{2}", NAMES[kind].folder,
                           NAMES[kind].material, layer.material));
  }
  if (kind >= SSR) return "spi_start";
  if (card.MotionGrapPos() != 0) LiftPicture(skeleton, card.MotionGrapPos());
  const bool isRight = std::exchange(m_MotionGrapSide, 1 - m_MotionGrapSide) == 1;
  if (kind == SR) return isRight ? "spi_start_R" : "spi_start_L";
  return isRight ? "spi_start_R_R" : "spi_start_R_L";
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
  constexpr float LENGTH = 10.5f;
  for (const int card_id : card_ids) {
    const std::shared_ptr<HaveCard> card = UserData::Get()->GetHaveCard_id(card_id);
    const Skeletons skeletons = card ? m_MotionGrap[KindOf(*card)] : Skeletons();
    if (skeletons.empty()) continue;
    const char* motion = DressCutin(*card);
    for (const auto& skeleton : skeletons) {
      skeleton->Set(0, motion, false);
      skeleton->SetAlpha(1);
      skeleton->Advance(0);
    }
    if (m_IsIPad) m_Cover2DObj->SetActive(true);
    co_await Seconds(LENGTH);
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
