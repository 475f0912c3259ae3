// Who stands on a concert's stage, and what they do there.
#include "engine/audio/SoundOutput.h"
#include "engine/particles/ParticleSystem.h"
#include "game/assets/data/Address.h"
#include "game/assets/data/SpineMotion.h"
#include "game/concert/Concert.h"
#include "game/concert/data/MConcertBowChara.h"
#include "game/figure/Rounds.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/quest/data/MCampaign.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"

namespace game {
namespace {

// HEROINE is a character id, VIOLIN an index into the list of instrument motions. At the bow she
// takes place 1 and deck slot 0 takes place 2.
constexpr int HEROINE = 0, VIOLIN = 0;
constexpr int HEROINE_BOW_PLACE = 1, FIRST_MEMBER_BOW_PLACE = 2;

// A slot outside the deck, such as the -1 that stands for the heroine's place, gives a default
// entry instead of reading past the end.
ConcertDeck::One DeckSlot(int slot) {
  const auto& slots = UserData::Get()->GetConcertDeck()->m_Slots;
  return slot >= 0 && slot < std::ssize(slots) ? slots[slot] : ConcertDeck::One();
}

// Null means a gap in the deck, and callers test for it.
std::shared_ptr<HaveCard> CardIn(int slot) {
  return UserData::Get()->GetHaveCard_Slot(DeckSlot(slot).m_SlotID);
}

// Those further down the screen stand in front.
void Stand(Node& figure, float x, float y, float scale) {
  figure.SetLocalPosition({x, y, y});
  figure.SetLocalScale(scale);
}

// A figure exactly in the middle counts as standing on the left.
bool IsOnTheRight(const Node& figure) {
  return figure.Position().x > 0;
}

}  // namespace

ConcertChara::ConcertChara(SpineControl::Pointer figure, int chara_id, int instruments)
    : SpineUnit(std::move(figure)), m_CharaID(chara_id), m_Instruments(instruments) {
  Util::SetLayer(*m_Obj, ConstData::Layer_Staff());
}

// --- The two casts ---

// Everybody looks towards the middle.
SpineControl::Pointer Concert::PlaceFigure(int chara_id, int costume, float x, float y) {
  const SpineControl::Pointer figure = SpineControl::CreateCostume(m_CharaLayer, chara_id, costume);
  Stand(*figure->m_Transform, x, y, m_CharaScale);
  // Has to follow Stand, since the side is read from the position just set. Figures on the left
  // are turned by 180 degrees.
  figure->m_Transform->SetLocalAngles({0, IsOnTheRight(*figure->m_Transform) ? 0 : 180, 0});
  figure->m_Spine->SetEyeAnim(true, false);
  return figure;
}

SpineControl::Pointer Concert::PlaceForBow(int chara_id, int costume, int position) {
  const auto place = MasterData::Find(&MasterData::mConcertBowChara, position);
  // A place without a row puts the figure at the origin.
  return PlaceFigure(chara_id, costume, place ? place->x : 0, place ? place->y : 0);
}

// The deck slot leads to two things: its card and the assist card assigned to it. The new entry
// goes to the end, so callers add slots in rising order.
void Concert::AddDeckChara(SpineControl::Pointer figure, int slot) {
  const auto assist = UserData::Get()->GetHaveAssistCardFromSlotId(DeckSlot(slot).m_AssistSlotID);
  m_DeckCharaObj.push_back(std::make_unique<SpineChara>(std::move(figure), slot, slot, CardIn(slot), assist));
}

// The deck as it is, up to its first gap.
void Concert::CreateBowChara() {
  m_PlayerObj =
      std::make_unique<SpinePlayer>(PlaceForBow(HEROINE, CostumeOf(HEROINE, nullptr), HEROINE_BOW_PLACE));
  // With cards in slots 0, 1 and 3, only the first two bow, on places 2 and 3, even if
  // concert_member is 4.
  for (int slot = 0; slot < m_MainQuestArea->concert_member && CardIn(slot); ++slot) {
    const MCard::One& card = *CardIn(slot)->master;
    AddDeckChara(PlaceForBow(card.chara_id, card.sd_id, FIRST_MEMBER_BOW_PLACE + slot), slot);
  }
  SetAllCharaIdle();
}

void Concert::CreateConcertChara() {
  // The counter rises with every row, even when CreatePerformer leaves that place empty, so later
  // places keep their deck slots.
  int slot = -1;  // the first place is the heroine's
  for (const MConcertMainChara::Pos& pos : m_ConcertMain->pos) CreatePerformer(pos, slot++);
  // Comes after the performers, because it continues from the last card they put on the stage.
  if (m_IsEvent()) CreateUnseenCards();
  if (m_ConcertMain->exist_conductor > 0) CreateConductor();
  SetAllCharaIdle();
}

// Below 0 when there is nothing to take it from.
int Concert::CostumeOf(int chara_id, const HaveCard* card) const {
  const UserData& user = *UserData::Get();
  if (chara_id == HEROINE) return user.EquipPlayerAvatarSD();
  if (!card) return -1;
  // Only an event can change the dress, and only for a character whose avatar with that costume
  // the player owns. Otherwise the card's own costume is used. The heroine has been dealt with
  // above.
  const int festive = m_IsEvent() ? OrEmpty(MasterData::Get()->mCampaign).GetForceChangeAvatarSDId() : 0;
  if (festive > 0) {
    for (const auto& avatar : OrEmpty(MasterData::Get()->mNonplayerAvatar).GetListFromSDId(festive)) {
      if (avatar->chara_id == card->chara_id() && user.IsHaveAvatar(avatar->avatar_id)) return festive;
    }
  }
  return card->master->sd_id;
}

void Concert::CreatePerformer(const MConcertMainChara::Pos& pos, int slot) {
  const std::shared_ptr<HaveCard> card = CardIn(slot);
  // In an event the places after the first belong to the deck; elsewhere the deck only fills in
  // what a row leaves open.
  const bool isCard = m_IsEvent() && slot >= 0;
  // Past this line a null card is possible only if the row names both figure and instrument, which
  // is what lets the next two lines read the card.
  if (!card && (isCard || pos.spine_id < 0 || pos.instrument < 0)) return;
  const int chara_id = pos.spine_id < 0 ? card->chara_id() : pos.spine_id;
  // Cards count instruments from 1 and rows from 0, so a card's 3 becomes 2 here.
  const int instrument = pos.instrument < 0 ? card->master->instruments - 1 : pos.instrument;
  const int costume = pos.costume < 0 ? CostumeOf(chara_id, card.get()) : pos.costume;
  // No costume could be found, so the place stays empty.
  if (costume < 0) return;

  const SpineControl::Pointer figure = PlaceFigure(chara_id, costume, pos.x, pos.y);
  if (isCard) {
    // Three owners for three cases: deck cards, the heroine in an event, and the cast of an
    // ordinary concert. SetInstrumentMotion treats each in its own way.
    AddDeckChara(figure, slot);
  } else if (m_IsEvent()) {
    m_PlayerObj = std::make_unique<SpinePlayer>(figure);
  } else {
    m_ConcertCharaObj.push_back(std::make_unique<ConcertChara>(figure, pos.spine_id, instrument));
  }
}

// Cards for which the stage has no place count all the same.
void Concert::CreateUnseenCards() {
  // If the last card on the stage came from slot 2, the search starts at 3; with none on the stage
  // it starts at 0.
  for (int slot = m_DeckCharaObj.empty() ? 0 : m_DeckCharaObj.back()->m_DeckIndex + 1;
       slot < ConcertDeck::SLOT_MAX; ++slot) {
    if (!CardIn(slot)) continue;
    // A deck entry needs a figure, so it borrows the heroine's and shrinks it to nothing.
    const SpineControl::Pointer figure = SpineControl::CreateCostume(m_CharaLayer, HEROINE, 0);
    figure->m_Transform->SetLocalScale(0);
    AddDeckChara(figure, slot);
  }
}

void Concert::CreateConductor() {
  const MConcertMainChara::One& row = *m_ConcertMain;
  // The one who beats time arrives only when the load is done, so m_Conductor can still be null
  // after this method. MiniCharaChange waits for the loads before it lifts the cover.
  m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(
      Address::SpineConductor(row.exist_conductor), [this](const TemplatePtr& base) {
        const Ref<Node> obj = Instantiate(base, m_CharaLayer);
        if (!obj) return;
        Stand(*obj, m_ConcertMain->conductor_x, m_ConcertMain->conductor_y, m_CharaScale);
        Util::SetLayer(*obj, ConstData::Layer_Staff());
        m_Conductor = std::make_unique<SpineConductor>(obj);
        m_Conductor->Anim_Idle();
      }));
  const SpineControl::Pointer figure =
      PlaceFigure(row.conductor_spine_id, row.conductor_spine_costume, row.conductor_x, row.conductor_y);
  // Undoes the turn towards the middle that PlaceFigure may have given.
  figure->m_Transform->SetLocalAngles(Vec3(0));
  m_Conductor2 = std::make_unique<ConcertChara>(figure, 0, ConcertChara::CONDUCTOR);
}

// The two show one person, so one is hidden whenever the other is seen. The bowing one is hidden
// by alpha alone and stays among the Figures.
void Concert::ShowConductor(bool isConducting) {
  if (m_Conductor) m_Conductor->m_Obj->SetActive(isConducting);
  if (m_Conductor2) m_Conductor2->m_Spine->SetAlpha(isConducting ? 0 : 1);
}

void Concert::ReleaseAllChara() {
  // Must come before the owners are cleared, since Figures hands out plain pointers to what they
  // own.
  for (SpineUnit* figure : Figures()) figure->Release();
  if (m_Conductor) m_Conductor->Release();
  m_PlayerObj = nullptr;
  m_DeckCharaObj.clear();
  m_ConcertCharaObj.clear();
  m_Conductor = nullptr;
  m_Conductor2 = nullptr;
}

// The pointers are borrowed and end with ReleaseAllChara, so don't keep them. The conductor who
// beats time is not among them and has to be updated and released separately.
std::vector<SpineUnit*> Concert::Figures() const {
  std::vector<SpineUnit*> figures;
  if (m_PlayerObj) figures.push_back(m_PlayerObj.get());
  for (const auto& card : m_DeckCharaObj) figures.push_back(card.get());
  for (const auto& performer : m_ConcertCharaObj) figures.push_back(performer.get());
  if (m_Conductor2) figures.push_back(m_Conductor2.get());
  return figures;
}

// --- Motions ---

void Concert::SetAllCharaIdle() {
  for (SpineUnit* figure : Figures()) figure->Loop(SpineMotion::Body::idle);
}

// Playing goes by the music, whenever it is taken up.
void Concert::HoldInstrument(SpineUnit& figure, int instrument, int place, bool isPlaying) const {
  const auto& motions = SpineMotion::Body::InstrumentsList;
  // A card whose instrument is 0 arrives here as -1 and gets the violin, as does a number past the
  // list.
  if (instrument < 0 || instrument >= std::ssize(motions)) instrument = VIOLIN;
  // Each instrument has two motions: the first for the right side of the stage, the second for the
  // left.
  const std::string_view playing = motions[instrument][IsOnTheRight(*figure.m_Obj) ? 0 : 1];
  figure.Loop(isPlaying ? std::string(playing) : SpineMotion::Body::InstrumentsIdle(playing));
  figure.TimeScale(isPlaying ? m_ConcertMain->motion : 1);
  // Follows Loop, because it is the motion just set that gets moved to the music's present
  // position. Someone who starts late thus joins in time.
  if (isPlaying) PlayAlong(*figure.m_Spine, MusicMotion(), place);
}

void Concert::SetInstrumentMotion(bool isPlaying) {
  // One count runs through all three groups, so each figure passes a different place to PlayAlong.
  int place = 0;
  if (m_PlayerObj) HoldInstrument(*m_PlayerObj, VIOLIN, place++, isPlaying);
  for (const auto& card : m_DeckCharaObj) HoldInstrument(*card, card->m_Instruments - 1, place++, isPlaying);
  for (const auto& performer : m_ConcertCharaObj)
    HoldInstrument(*performer, performer->m_Instruments, place++, isPlaying);
}

void Concert::PlayMotion() {
  SetInstrumentMotion(true);
  Conduct();
}

void Concert::Conduct() {
  if (!m_Conductor) return;
  m_Conductor->TimeScale(m_ConcertMain->motion);
  m_Conductor->Anim_Play(MusicMotion());
}

// The seconds of motion since the music's first beat; below 0 before it.
float Concert::MusicMotion() const {
  // With a motion of 1.2, ten seconds of music make 12 seconds of motion. It reads the sound clock
  // and not the frames, so slow frames don't make the players drift.
  return m_ConcertMain->motion * static_cast<float>(sound::Now() - m_MusicStart);
}

// Also sets the time scale back to 1, as the idle motion doesn't follow the music.
void Concert::StopMotion() {
  SetInstrumentMotion(false);
  if (!m_Conductor) return;
  m_Conductor->TimeScale(1);
  m_Conductor->Anim_Idle();
}

// While the bus passes, the deck leaves the stage to the concert's own cast.
Step Concert::MiniCharaChange() {
  constexpr float HIDDEN = 0.5f;
  const Ref<Node> cover = Need("FrontCanvas/Cover");
  const Ref<Animator> wipe = Need<Animator>("FrontCanvas/Wipe");
  cover->SetActive(true);
  co_await UIHelper::WaitAnimation(wipe, "WipeIn");
  // The exchange happens behind the closed wipe. The old cast goes first, because creating the new
  // one fills the same members.
  ReleaseAllChara();
  CreateConcertChara();
  ShowConductor(true);
  // Not cut short by a skip, unlike the pause below, so the wipe never opens on a cast that is
  // still loading.
  co_await WaitLoads();
  if (!m_Skip) {
    co_await WaitUnlessSkipped(HIDDEN, true);
    SetInstrumentMotion(false);
  }
  co_await UIHelper::WaitAnimation(wipe, "WipeOut");
  wipe->Play("Default", 0);
  cover->SetActive(false);
}

Step Concert::AllCharaBow(bool clapFadeOut) {
  constexpr float BOW = 3;
  for (SpineUnit* figure : Figures())
    figure->SetBody(SpineMotion::Body::bow, false, SpineUnit::MIX)
        .SetFace(SpineMotion::Face::tojime)
        .SetEyeAnim(false);
  // Runs beside the bow: with its fade the applause takes about 7.2 seconds, while the bow ends
  // after 3.
  StartRoutine(Clap(clapFadeOut));
  co_await WaitUnlessSkipped(BOW, true);
  SetAllCharaIdle();
}

// In an event only those clap who have come.
Step Concert::Clap(bool clapFadeOut) {
  constexpr float BEFORE = 0.2f, FULL = 4, FADE = 3;
  co_await WaitUnlessSkipped(BEFORE, false);
  // A skip during the short delay means no applause at all.
  if (m_Skip) co_return;
  // Outside an event the applause is always the largest. In one, a rate of 81 gives the large
  // clap, 80 the middle one and 60 the small one.
  const char* applause = !m_IsEvent() || m_FanRate > 80 ? Se::CLAP_L
                         : m_FanRate > 60               ? Se::CLAP_M
                                                        : Se::CLAP_S;
  PlaySe(applause);
  // Without the fade the sound is left running, and Drive fades it at the end of an unrated
  // concert.
  if (!clapFadeOut) co_return;
  co_await WaitUnlessSkipped(FULL, false);
  // A skip shortens the full applause before this, but the fade still takes its time.
  co_await Sound::Get()->FadeOutSe(applause, FADE);
}

Step Concert::QuestFinishEffect(TemplatePtr baseObj) {
  constexpr float BEFORE_PARTICLES = 0.65f;
  const Ref<Node> obj = Instantiate(baseObj, m_EffectLayer);
  const Ref<SkeletonFigure> spine = obj->Need<SkeletonFigure>("Spine");
  const Ref<Node> effect = obj->Need("Effect");
  const SkeletonEntryPtr entry = spine->Set(0, "spi_start", false);
  spine->Reset();
  spine->Advance(0);
  effect->SetActive(false);
  // Runs with the frame's other updates, so the effect follows the speed scale; it goes on while
  // time is stopped. The list keeps this iterator valid while other entries come and go.
  const auto update = m_UpdateFuncs.insert(m_UpdateFuncs.end(), [this, spine, effect] {
    spine->SetTimeScale(m_SpeedScale);
    for (const auto& particles : effect->GetAllBelow<ParticleSystem>(false))
      particles->Advance(DeltaTime(false));
  });
  co_await WaitUnlessSkipped(BEFORE_PARTICLES, false);
  effect->SetActive(true);
  while (entry && !entry->HasEnded()) co_await NextFrame();
  // The update has to go before the node, because it still uses the node's spine and particles
  // each frame.
  m_UpdateFuncs.erase(update);
  Destroy(obj);
}

}  // namespace game
