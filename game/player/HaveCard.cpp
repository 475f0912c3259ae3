/*
 * Builds an owned card from a server record or from given figures, and derives its level limit,
 * panel counts, skill levels and passive effects from the master tables. Unlocked panels pass
 * through ReadSkillRoad into m_SkillRoadStatus, from there into the skill levels, and last into
 * the passive parameters. Loading from a record also updates the state that UserData keeps by card
 * and character.
 */
#include "game/player/HaveCard.h"

#include "game/card/data/CardInfo.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/CardStatus.h"
#include "game/player/UserData.h"

namespace game {
namespace {

const MChara& Characters() {
  // Static, because a reference to it is returned and has to outlive the call.
  static const MChara NONE;
  const std::shared_ptr<MChara>& table = MasterData::Get()->mChara;
  return table ? *table : NONE;
}

}  // namespace

HaveCard::HaveCard(const JSON2Object& json) {
  ReadRecord(json);
  master = MasterData::Find(&MasterData::mCard, card_id);
  if (!master) {
    LogWarning("No table knows card {0}", card_id);
    return;
  }
  is_lock = json.getInt("lock") > 0;
  imageCnt = json.getInt("thmcnt");
  imageNo = json.getInt("thmnum");
  UpdateLimitParam();
  // Trust lies in CardStatus, so the card is handed to UserData before its trust is set below.
  Remember();
  UserData::Get()->AddCharaStatus(chara_id(), true);
  UpdateTrustExp(json.getInt("tlv"), json.getInt("texp"));
  for (const char* key : {"eskid1", "eskid2"}) {
    // Both keys fill one field: 5 under the first and 0 under the second keeps 5, while two
    // positive ids leave the second.
    if (const int skill = json.getInt(key); skill > 0) m_EquipSkill = skill;
  }
  UpdateSkillRoadStatus();
}

HaveCard::HaveCard(int card_id, int slot, int lv, int limit) {
  slot_ = slot;
  this->card_id = card_id;
  master = MasterData::Find(&MasterData::mCard, card_id);
  Level = lv;
  limitOver = limit;
  m_MaxLevel = MaxLevel(0);
  // It may only stand for a card in a preview, so what was reached with the real one stays as it is.
  const std::shared_ptr<MSkillRoadGroup>& roads = MasterData::Get()->mSkillRoad;
  ReadSkillRoad(roads ? roads->Get(card_id) : nullptr);
}

void HaveCard::Remember() {
  UserData::Get()->UpdateCardStatus(*this);
}

bool HaveCard::Legend() const {
  const Row<MChara::One> character = Characters().Get(chara_id());
  return character && character->legend;
}

void HaveCardBase::UpdateFinishQuest(const JSON2Object& json) {
  SetLevel(json.getInt("lv"), json.getInt("exp"));
  UpdateTrustExp(json.getInt("tlv"), json.getInt("texp"));
}

// --- Level and blooming ---

Row<MCardLimitOverParam::One> HaveCardBase::FindLimitOver(int over) const {
  const std::shared_ptr<MCardLimitOverParam>& table = MasterData::Get()->mCardLimitOverParam;
  return master && table ? table->Get(master->limit_over_type, over) : nullptr;
}

int HaveCardBase::MaxLevel(int over) const {
  const Row<MCardLimitOverParam::One> row = FindLimitOver(over);
  // Without a blooming row the limit is 0, and panels that would raise it do not count.
  return row ? row->max_lv + m_SkillRoadStatus.LimitLv : 0;
}

int HaveCardBase::GetNextExp(int lv) const {
  const std::shared_ptr<CardInfo>& table = MasterData::Get()->mCardInfo;
  return master && table ? table->GetExp(master->rarity, lv == 0 ? Level : lv) : 0;
}

// --- Skill road and skills ---

void HaveCardBase::AddUnLockSkillRoad(int panel_id) {
  TrainingElemBase::AddUnLockSkillRoad(panel_id);
  // The panel is also noted in the status kept by card id, if there is one, besides the card's own
  // list.
  if (const auto status = UserData::Get()->GetCardStatus(card_id)) status->AddSkillRoadPanel(panel_id);
}

void HaveCardBase::UpdateSkillRoadStatus() {
  const std::shared_ptr<MSkillRoadGroup>& roads = MasterData::Get()->mSkillRoad;
  UpdateSkillRoadStatus(roads ? roads->Get(card_id) : nullptr);
}

void HaveCardBase::UpdateSkillRoadStatus(const Row<MSkillRoad>& road) {
  ReadSkillRoad(road);
  // This step reaches beyond the card into its shared trust status, which is why ReadSkillRoad
  // leaves it out and can serve the constructor for previews.
  OpenCardStatusTrustLvUpSkillRoad(m_SkillRoadStatus.LimitTrust);
}

void HaveCardBase::ReadSkillRoad(const Row<MSkillRoad>& road) {
  // Counts the panels on sheets up to the given number. It dereferences the road, so it may be
  // called only after a null check, as below.
  const auto panels = [&](int sheets) {
    return static_cast<int>(
        road->KeysWhere([=](const auto& panel) { return panel.sheet_id <= sheets; }).size());
  };
  m_SkillRoadStatus.Update(road, unLockSkillRoad);
  m_UnlockSkillPanelNum = static_cast<int>(unLockSkillRoad.size());
  m_AllSkillPanelNum = road ? static_cast<int>(road->GetAll().Count()) : 0;
  // Each blooming brings one more sheet into the count: a card bloomed twice counts sheets up to 3
  // now and up to 4 for the next step.
  m_NowSkillPanelNum = road ? panels(limitOver + 1) : 0;
  m_NextSkillPanelNum = road ? panels(limitOver + 2) : 0;
  m_LimitNumberOfImageChangePanel = road ? road->LimitNumberOfImageChangePanel() : 0;
  m_ActiveSkillLv = m_SkillRoadStatus.ActiveSkillLv;
  m_PassiveSkillLv = m_SkillRoadStatus.PassiveSkillLv;
  m_ConcertSkillLv = m_SkillRoadStatus.ConcertSkillLv;
  // Comes last because it reads m_PassiveSkillLv, set just above.
  UpdatePassiveStatus();
}

void HaveCardBase::UpdatePassiveStatus() {
  const auto skill = [](int id) {
    return id > 0 ? MasterData::Find(&MasterData::mPassiveSkill, id) : nullptr;
  };
  // Both parameters are rebuilt from nothing, so repeated calls do not add a skill twice.
  m_PassiveSkillParam.Reset();
  m_PassiveSkillParam.AddPassiveStatus(skill(master ? master->passive_skill : 0), m_PassiveSkillLv);
  m_EquipSkillParam.Reset();
  m_EquipSkillParam.AddPassiveStatus(skill(m_EquipSkill), 1);  // an equipped skill never grows
}

PassiveSkillParam HaveCardBase::DefaultPassiveParam() const {
  // A skill counts only if its row exists, its attr is 0 and this card is among its targets.
  const auto counts = [&](int id) {
    const Row<MPassiveSkill::One> skill = MasterData::Find(&MasterData::mPassiveSkill, id);
    return skill && skill->attr == 0 && CheckPassiveSkillTarget(skill);
  };
  PassiveSkillParam sum;
  // Adds the parameters as UpdatePassiveStatus last left them and does not work them out again.
  if (master && counts(master->passive_skill)) sum = sum + m_PassiveSkillParam;
  if (m_EquipSkill > 0 && counts(m_EquipSkill)) sum = sum + m_EquipSkillParam;
  return sum;
}

bool HaveCardBase::CheckPassiveSkillTarget(const Row<MPassiveSkill::One>& skill) const {
  return master && master->CheckPassiveSkillTarget(skill, true, Characters());
}
bool HaveCardBase::CheckPassiveSkillTarget(int skill_id) const {
  return CheckPassiveSkillTarget(MasterData::Find(&MasterData::mPassiveSkill, skill_id));
}

// --- What is shown ---

void HaveCardBase::ChangeImage(bool change) {
  // The count is only raised: going back to the first picture leaves the second one available.
  if (change) imageCnt = 2;
  imageNo = change ? 2 : 1;
}
bool HaveCardBase::isOneLayer() const {
  return master && master->IsOneLayerImage(imageNo == 2);
}
float HaveCardBase::MotionGrapPos() const {
  if (!master) return 0;
  // A number below 2 takes the first picture's position, in line with imageChange.
  return imageNo < 2 ? master->card_motion_grap_pos : master->card_motion_grap_pos_after;
}
bool HaveCardBase::Birthday() const {
  return master && master->Birthday(Characters());
}
std::string HaveCardBase::GetRarityString() const {
  // Rarities above SSR are shown as SSR.
  return master ? CardRarity::ToString(std::min(master->rarity, CardRarity::SSR)) : "";
}

}  // namespace game
