/*
 * Sets up a battle before its first turn: the quest, the saved button settings, the scaling, the
 * background, the figures and the sounds. InitBattle runs the steps in a fixed order and gives
 * false for an unknown quest or a battle left without cards. Figures are created at once, while
 * pictures are merely requested through m_Reserve and arrive later by callback. InitSlot ties deck
 * and stage together by turning a slot into a stage card.
 */
#include "engine/host/Screen.h"
#include "game/assets/data/Address.h"
#include "game/battle/Battle.h"
#include "game/card/data/CardRarity.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

// Small figures are drawn looking to the right; this stage is laid out for ones that look to the left.
constexpr Vec3 PERFORMER_SCALE(-0.41f, 0.41f, 0.41f);
constexpr Vec3 HEROINE_PLACE(-4.65f, 0, 0.62f), IN_THE_WINGS(20, 0, -0.62f);
// Width divided by height. A 4:3 screen has about 1.33 and gets the smaller scale; a 3:2 screen
// has 1.5 and does not.
constexpr float SQUARE_ASPECT = 1.4f, SQUARE_SCALE = 0.86f;
constexpr int BLOOMED_PICTURE = 2;

}  // namespace

// The quest is checked before anything is built. An empty deck is noticed only after all the
// steps, so the stage is already up when false comes back.
bool Battle::InitBattle() {
  UserData& user = *UserData::Get();
  if (!MasterData::Find(&MasterData::mMainQuestArea, user.m_SelectQuest)) {
    LogError(Format("battle: no table knows the quest {0}", user.m_SelectQuest));
    return false;
  }
  InitQuest(user.m_SelectQuest, TemporaryData::Get()->m_SelectQuestBgm);
  // Unless the player lets the settings carry over, both buttons start off, whatever speed and
  // auto were saved.
  const bool inherits = user.config.auto_speed_inheriting;
  SetSkipButton(inherits && user.config.battle_speed >= 1);
  SetAutoButton(inherits && user.config.battle_auto);
  InitDebug();
  SetIPadScale();
  InitBg();
  InitPlayer();
  InitChara();
  LoadSe();
  if (m_Cards.empty()) LogError("battle: the deck has no card");
  return !m_Cards.empty();
}

void Battle::SetIPadScale() {
  const float aspect = screen::Size().x / screen::Size().y;
  m_IsIPad = aspect < SQUARE_ASPECT;
  if (m_IsIPad) {
    for (const Ref<Node>& layer : {m_CharaLayer, m_MobLayer, Need("SeparateBg/Podium")})
      layer->SetLocalScale(SQUARE_SCALE);
  }
  Util::SetObjectScaleScreenRaito(*m_StyleCutinLayer);
}

void Battle::InitBg() {
  const MMainQuestArea::One& area = *m_MainQuestArea;
  const auto load = [this](const std::string& sky, const std::string& top, const std::string& bot) {
    m_SeparateBg->LoadSky(OwnLoader(), m_Reserve, sky);
    m_SeparateBg->LoadLiveTop(OwnLoader(), m_Reserve, top);
    m_SeparateBg->LoadLiveBot(OwnLoader(), m_Reserve, bot);
  };
  // A negative live_bg means that the area names its own sky, top and bottom. From zero up it is
  // looked up among the talk backgrounds, and if no row is found nothing is requested.
  if (area.live_bg < 0) {
    load(Address::LiveBgSky(area.live_bg_sky, area.season, area.time_zone),
         Address::LiveBgTop(m_MainQuest ? m_MainQuest->asset_id : "", area.live_bg_top, area.season,
                            area.time_zone),
         Address::LiveBgBot(area.live_bg_bot, area.time_zone));
  } else if (const auto place =
                 MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, area.live_bg)) {
    load(place->sky_, place->top_, place->bot_);
  }
}

// The figure takes the camera's angles so that it stands flat to the view. One that faces right is
// turned half round, which reverses the tilt: (20, 0, 0) becomes (-20, 180, 0). The angles are
// read once, so a camera that turns later is not followed.
void Battle::Place(Node& figure, Vec3 position, bool facesRight) {
  const Vec3 camera = m_3DCamera->GetNode()->Angles();
  figure.SetLocalPosition(position);
  figure.SetLocalAngles(facesRight ? Vec3(-camera.x, 180 - camera.y, -camera.z) : camera);
}

void Battle::InitPlayer() {
  m_PlayerObj = std::make_unique<SpinePlayer>(
      SpineControl::CreateCostume(m_CharaLayer, 0, UserData::Get()->EquipPlayerAvatarSD()));
  m_PlayerObj->m_Obj->SetName("Player");
  m_PlayerObj->m_Obj->SetLocalScale(PERFORMER_SCALE);
  // The heroine has the same mirrored scale as the cards, so the half turn is what makes her look
  // the other way, towards them.
  Place(*m_PlayerObj->m_Obj, HEROINE_PLACE, true);
  m_PlayerObj->Loop(SpineMotion::Body::idle);
}

void Battle::InitChara() {
  for (int position = 0; position < BattleDeck::SLOT_MAX; ++position) InitSlot(position);
  for (const Row<MLinkSkill::One>& skill : LinkSkillsOf(*UserData::Get()->GetBattleDeck()))
    Preload(Address::SkillIconID(skill->icon));
  AddMusicAndCampaignBuffs();
}

void Battle::InitSlot(int position) {
  const UserData& user = *UserData::Get();
  const BattleDeck::One& slot = user.GetBattleDeck()->m_CardSlot[position];
  const std::shared_ptr<HaveCard> card = slot.IsValid() ? user.GetHaveCard_Slot(slot.m_SlotID) : nullptr;
  const std::shared_ptr<SupportUser> guest =
      slot.IsSupporter() ? TemporaryData::Get()->m_SelectSupportUser : nullptr;
  // Counts the cards on stage, not the slots. With slots 0 and 2 filled, the second card has index
  // 1 and position 2. The index must match the card's place in m_CharaObj, where ActiveSkillStep
  // looks it up.
  const int index = static_cast<int>(m_CharaObj.size());

  std::shared_ptr<SpineChara> chara;
  if (card) {
    chara = std::make_shared<SpineChara>(
        SpineControl::CreateCostume(m_CharaLayer, card->chara_id(), slot.GetSDID()), index, position, card,
        user.GetHaveAssistCardFromSlotId(slot.m_AssistSlotID));
  } else if (guest && guest->m_CardOne) {
    const MCard::One& row = *guest->m_CardOne;
    chara = std::make_shared<SpineChara>(SpineControl::CreateCostume(m_CharaLayer, row.chara_id, row.sd_id),
                                         index, position, guest);
  } else {
    return;
  }
  chara->m_Obj->SetName(Format("Chara_{0}", guest ? BattleDeck::SLOT_MAX : position + 1));
  chara->m_Obj->SetLocalScale(PERFORMER_SCALE);
  Place(*chara->m_Obj, IN_THE_WINGS, false);
  chara->Loop(SpineMotion::Body::idle);
  LoadCutinPictures(*chara);
  // The list and AddCard share one object. The pointer is copied here first because the move below
  // empties it.
  m_CharaObj.push_back(chara);
  AddCard(std::move(chara));
}

// A layer that the card lacks, or that does not come, stays empty.
void Battle::LoadCutinPictures(const StageCard& chara) {
  const MCard::One& card = *chara.m_Card;
  const int id = card.card_id, image = chara.m_ImageNo;
  const auto load = [&](Pictures& layer, const std::string& address) {
    // The picture comes later, so the index is copied, but the layer is held by reference and must
    // outlive the request; the layers passed below are members of the battle.
    m_Reserve.Add(OwnLoader()->ReserveLoadSprite(
        address, [&layer, index = chara.m_Index](const PicturePtr& picture) { layer.Set(index, picture); }));
  };
  if (card.IsKakudai(image)) return load(m_BonusCutinChara, Address::CardKakudai(id, image));
  if (card.IsOneLayer(image)) return load(m_BonusCutinChara, Address::CardStillBg(id, image));

  const bool isBloomed = image == BLOOMED_PICTURE;
  load(m_BonusCutinChara, Address::CardStillChara(id, image));
  // Below SSR the background comes from the card's row and no front layer is requested.
  if (card.rarity < CardRarity::SSR)
    return load(m_BonusCutinCharaBg, Address::CardBg(isBloomed ? card.bg_image_after : card.bg_image));
  load(m_BonusCutinCharaBg, Address::CardStillBg(id, image));
  if (card.IsLayerFront(isBloomed)) load(m_BonusCutinCharaFront, Address::CardStillFront(id, image));
}

void Battle::Preload(const std::string& address) {
  // The callback ignores the texture: the request is there to have it loaded ahead of use.
  m_Reserve.Add(OwnLoader()->ReserveLoadTexture(address, [](const TexturePtr&) {}));
}

// So that no card is dealt blank.
void Battle::ReserveTurnPictures() {
  const bool hasLinks =
      !Tutorial::SealLinkSkill() && !LinkSkillsOf(*UserData::Get()->GetBattleDeck()).empty();
  for (const std::shared_ptr<StageCard>& card : m_Cards) {
    Preload(Address::CardMiddle(card->m_Card->card_id, card->m_ImageNo));
    if (hasLinks && card->m_HaveCard) Preload(Address::CardIcon(card->m_Card->card_id, card->m_ImageNo));
    const Row<MActiveSkill::One> skill = MasterData::Find(&MasterData::mActiveSkill, card->ActiveSkill());
    if (!skill) continue;
    for (const int icon : {skill->icon, skill->icon_2, skill->icon_3}) {
      if (icon > 0) Preload(Address::SkillIconID(icon));
    }
  }
}

void Battle::LoadSe() {
  for (const char* effect : {Se::SELECT_STYLE, Se::RELEASE_STYLE, Se::SKILL, Se::STYLE_BONUS,
                             Se::FINALE_START, Se::DAMAGE, Se::DAMAGE_CRT, Se::FAN_GAUGE, Se::FINALE_GAUGE,
                             Se::LINK_SKILL, Se::ATTACK, Se::BRAVO_M, Se::BRAVO_L})
    Sound::Get()->LoadSe(OwnLoader(), effect);
}

}  // namespace game
