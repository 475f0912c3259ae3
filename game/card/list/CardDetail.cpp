// Which card it is, its numbers, and its small figure.
#include "game/card/list/CardDetail.h"

#include "engine/base/Number.h"
#include "game/assets/data/SpineMotion.h"
#include "game/card/CardIcon.h"
#include "game/card/data/MCardPowerup.h"
#include "game/figure/SpineControl.h"
#include "game/figure/VeldSpine.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/UserData.h"
#include "game/ui/ImageControl.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(CardDetail);

void CardDetail::SetUp() {
  BindWindow("UICanvas/Window", "Tab/StatusButton", "Status");
  m_SDCamera = Need<Camera>("Camera/SDCamera");
  m_SDCamera->SetView(Util::ScreenViewPort());
}

void CardDetail::Release() {
  CardDetailBase::Release();
  m_SpineChara = nullptr;
  m_EquipSkillScrollView.Release();
}

// The camera comes on only if the status tab is also the current one; otherwise returning to the
// skill tab would switch it on there. SetTab keeps the same rule when the tab changes.
void CardDetail::SetActiveThisScene(bool isActive) {
  CardDetailBase::SetActiveThisScene(isActive);
  Need("Chara")->SetActive(isActive);
  m_SDCamera->SetEnabled(isActive && m_StatusType == DrawStatusType::STATUS);
}

// --- Which card

void CardDetail::SetCardSlot(int slot, DrawStatusType type) {
  m_DetailMode = DetailMode::CARD_SLOT;
  m_SelectCardSlot = slot;
  m_StatusType = type;
}

// Slots of owned cards start at 1. Slot 7 shows the player's own card with its growth; a result
// below 1 falls back to a plain card made from the id.
void CardDetail::SetOwnedOrPlain(int card_id) {
  const int slot = UserData::Get()->GetHaveSlotId(card_id);
  slot >= 1 ? SetCardSlot(slot) : SetCardID(card_id);
}

void CardDetail::SetCardID(int card_id) {
  m_DetailMode = DetailMode::CARD_ID;
  m_SelectCardID = card_id;
}

// Differs from SetCardID in what ShowLevels prints: a drawn card gets its level caps, a card shown
// by id doesn't.
void CardDetail::SetGachaCardId(int card_id) {
  m_DetailMode = DetailMode::GACHA;
  m_SelectCardID = card_id;
}

void CardDetail::SetTutoGachaCardId(int card_id, int bloomingNum) {
  m_DetailMode = DetailMode::TUTORIAL;
  m_SelectCardID = card_id;
  m_BloomingNum = bloomingNum;
}

void CardDetail::SetSupport(std::shared_ptr<const SupportUser> user) {
  m_DetailMode = DetailMode::SUPPORT;
  m_SupportUser = std::move(user);
}

// Settles the card id first, then the master rows of the card and its character, and last the card
// object. Each step needs the one before it. A missing slot or row is reported with its number and
// gives false, and Drive then ends without showing anything.
bool CardDetail::FindCard() {
  const auto missing = [](const char* what, int number) {
    Util::Err(Format("NOT EXIST {0} : {1}", what, number));
    return false;
  };
  if (m_DetailMode == DetailMode::CARD_SLOT) {
    m_Card = UserData::Get()->GetHave(m_SelectCardSlot);
    if (!m_Card) return missing("CARD SLOT", m_SelectCardSlot);
    m_SelectCardID = m_Card->card_id;
    m_CardImageChange = m_Card->imageChange();
  } else if (m_DetailMode == DetailMode::SUPPORT && m_SupportUser) {
    m_SelectCardID = m_SupportUser->m_CardID;
    // Picture 1 is the first one, so a guest's number 2 counts as changed and 1 doesn't.
    m_CardImageChange = m_SupportUser->m_ImageNo > 1;
  }
  m_CardMaster = MasterData::Get()->mCard->Get(m_SelectCardID);
  if (!m_CardMaster) return missing("CARD ID", m_SelectCardID);
  m_CharaMaster = MasterData::Get()->mChara->Get(m_CardMaster->chara_id);
  if (!m_CharaMaster) return missing("CHARA ID", m_CardMaster->chara_id);
  // Whatever isn't a slot or a guest gets a new card here, so m_Card is empty only for a guest.
  // The limit values are brought up to date only when a blooming number was given.
  if (!m_Card && m_DetailMode != DetailMode::SUPPORT) {
    m_Card = std::make_shared<HaveCard>(m_SelectCardID, 0, 1, m_BloomingNum);
    if (m_BloomingNum > 0) m_Card->UpdateLimitParam();
  }
  return true;
}

// In battle only the skills are shown: the tab is set and the tab bar hidden before MainStep
// starts, and OnOpened leaves out the figure.
Step CardDetail::Drive() {
  if (!FindCard()) co_return;
  if (m_BattleDetail) {
    m_StatusType = DrawStatusType::SKILL;
    m_Window->Need("Tab")->SetActive(false);
  }
  UpdateCardIcon();
  co_await MainStep();
}

void CardDetail::SetTab() {
  CardDetailBase::SetTab();
  m_SDCamera->SetEnabled(m_StatusType == DrawStatusType::STATUS);
}

// The two special cases are taken out first; what remains is a change of thumbnail, with true for
// the later picture and false for the other.
Step CardDetail::ServeOwn(MainExec exec) {
  if (exec == MainExec::EQUIP_SKILL_CHANGE) return EquipSkillStep();
  if (exec == MainExec::ERROR_IMAGE_AFTER) return LockedPictureStep();
  return ChangeThumbnail(exec == MainExec::IMAGE_AFTER);
}

// --- Numbers

void CardDetail::UpdateCardStatus() {
  const MCardOne& card = *m_CardMaster;
  // A card object takes precedence: the guest is read only when m_Card is empty. The values below
  // are given as base first, then total.
  const SupportUser* guest = m_Card ? nullptr : m_SupportUser.get();
  const CardValues values = guest
                                ? CardValues{{guest->m_MelodyBase, guest->m_RhythmBase, guest->m_HarmonyBase},
                                             {guest->m_Melody, guest->m_Rhythm, guest->m_Harmony}}
                                : ValuesOf(*m_Card);
  ShowValues(values);
  ShowPowerups(values);
  ShowLevels();
  ShowCardStars(*m_Window->Need("Card/Mask/Limitover"), guest ? guest->m_LimitOver : m_Card->limitOver);
  m_Window->Need<ImageControl>("Title/Attr")->Change(card.attr);
  m_Window->Need<ImageControl>("Title/Rarity")->Change(card.rarity);
  m_Window->Need<Label>("Title/CardNameText")->SetText(Format("【{0}】", card.Name()));
  m_Window->Need<Label>("Title/CharaNameText")->SetText(m_CharaMaster->name);
  for (std::size_t i = 0; i < card.command_skill.size(); ++i)
    m_Window->Need<ImageControl>(Format("Status/Window/Style/Style{0}", i + 1))
        ->Change(card.command_skill[i]);
  m_Window->Need("CharacterDesign")->SetActive(m_CharaMaster->legend);
}

void CardDetail::ShowLevels() {
  const UserData& user = *UserData::Get();
  // Caps are left out for a guest, for a card shown by id and for characters marked sort_other.
  // Such a card at level 40 shows a plain 40.
  const bool showsCaps = m_Card && m_DetailMode != DetailMode::CARD_ID && !m_CharaMaster->sort_other;
  const auto show = [&](const char* path, int level, int cap) {
    m_Window->Need<Label>(path)->SetText(showsCaps ? WithCap(level, cap) : std::to_string(level));
  };
  // The cap of 0 for a guest never reaches the screen, because showsCaps is false without m_Card.
  show("Title/Lv/Text", m_Card ? m_Card->Level : m_SupportUser->m_CardLv, m_Card ? m_Card->MaxLevel() : 0);
  show("Title/Trust/Text", user.GetCardStatusTrustLv(m_SelectCardID),
       user.GetCardStatusMaxTrustLv(m_SelectCardID));
}

void CardDetail::ShowPowerups(const CardValues& values) {
  constexpr int ANY_QUEST = 0;
  const PowerupOne campaign =
      MasterData::Get()->GetCardPowerupCampaign(Util::JapaneseDate(), ANY_QUEST, m_SelectCardID);
  // Must keep the order of VALUE_PARTS and of values.total, since one index runs through all
  // three.
  const float rates[] = {campaign.melody_rate, campaign.rhythm_rate, campaign.harmony_rate};
  for (std::size_t i = 0; i < VALUE_PARTS.size(); ++i) {
    const Ref<Animator> part = m_Window->Need<Animator>(VALUE_PARTS[i]);
    const auto total = static_cast<float>(values.total[i]);
    // The rate is a percentage on top of the total, rounded down: 1250 at a rate of 15 gives 1250
    // + 187.5, shown as 1437. At a rate of 0 the total stands unchanged and the part plays its
    // default animation.
    part->Need<Label>("PowerupText")->SetText(Util::CammaText(FloorToInt(total + rates[i] * total / 100)));
    part->Play(rates[i] > 0 ? "Play" : "Default", 0);
  }
}

// --- The figure

void CardDetail::OnOpened() {
  if (!m_BattleDetail) LoadSDChara();
}

void CardDetail::OnClosing() {
  m_SpineChara = nullptr;
}

void CardDetail::LoadSDChara() {
  constexpr int COSTUMES = 10000;
  constexpr Vec3 PLACE{5.6f, -2.8f, 0};
  constexpr float SCALE = 0.25f, BLEND_SECONDS = 0.2f;
  const MCardOne& card = *m_CardMaster;
  // Character and costume packed into one number: character 12 with costume 3 gives 120003. This
  // tells them apart as long as costume numbers stay below 10000.
  const int id = card.sd_id + card.chara_id * COSTUMES;
  // Notes the new number and compares the former one in a single step, so a repeated call for the
  // same costume doesn't build a second figure.
  if (std::exchange(m_LoadSpineID, id) == id) return;
  m_SpineChara = SpineControl::CreateCostume(Need("Chara"), card.chara_id, card.sd_id);
  // Creation can yield nothing; the screen then goes on without a figure.
  if (!m_SpineChara) return;
  m_SpineChara->m_Transform->SetLocalPosition(PLACE);
  m_SpineChara->m_Transform->SetLocalScale(SCALE);
  Util::SetLayer(*m_SpineChara->m_Transform, ConstData::profileLayerName);
  // Instruments count from 1 in the master data and from 0 in the idle motions, so instrument 5
  // plays motion 4.
  m_SpineChara->m_Spine
      ->Play(SpineMotion::Body::InstrumentsIdle(card.instruments - 1, 0), true, BLEND_SECONDS)
      .SetFace(SpineMotion::Face::f_default)
      .SetEyeAnim(true, false)
      .SetShadowActive(false);
}

}  // namespace game
