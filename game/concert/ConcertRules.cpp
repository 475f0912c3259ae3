#include "game/concert/ConcertRules.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "game/card/data/MCardPowerup.h"
#include "game/player/ConcertDeck.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/util/Maths.h"

namespace game::ConcertRules {
namespace {

bool Reaches(const MConcertSkill::One& skill, const StageCard& owner, const StageCard& card) {
  switch (skill.target) {
    case SkillTarget::SELF:
      return &card == &owner;
    case SkillTarget::ALL:
      return true;
    case SkillTarget::ATTR:
      return card.m_Attr == skill.target_type;
    case SkillTarget::SCHOOL:
      return card.m_School == skill.target_type;
    case SkillTarget::INST:
      return card.m_Instruments + 1 == skill.target_type;  // the table of concert skills counts one higher
    default:
      return false;
  }
}

void AddPassiveBuffs(const Cards& cards, int memberLimit) {
  const std::shared_ptr<ConcertDeck> deck = UserData::Get()->GetConcertDeck();
  for (StageCard* card : cards) {
    const PassiveSkillParam passive = deck->GetPassiveSkill(card->m_DeckIndex, memberLimit);
    for (const auto& [skill, level] : passive.m_SkillList)
      card->AddSatatusBuff(BuffType::Passive,
                           StatusBuff::Passive(skill->factor, level, StatusBuff::WHOLE_BATTLE));
  }
}

void AddMusicBuffs(const Cards& cards, int bgm_id) {
  const auto music = MasterData::Find(&MasterData::mMainQuestBgm, bgm_id);
  if (!music) return;
  const float rate = music->BuffRate(UserData::Get()->GetBattleBgm(bgm_id)->m_Exp);
  for (StageCard* card : cards) {
    if (card->m_Attr == music->attr) card->AddSatatusBuff(BuffType::Music, StatusBuff::Buff(rate));
  }
}

void AddSkillBuffs(const Cards& cards) {
  for (std::size_t i = 0; i < cards.size() && i < SKILL_MEMBERS; ++i) {
    const auto skill = SkillOf(*cards[i]);
    if (!skill) continue;
    for (StageCard* card : CheckConcertSkillTarget(cards, *cards[i], *skill))
      card->AddSatatusBuff(BuffType::Active,
                           StatusBuff::Buff(skill->factor, cards[i]->ConcertSkillLv(), 1, 0));
  }
}

void AddCampaignBuffs(const Cards& cards, int questType) {
  const auto powerups =
      MasterData::Get()->GetCardPowerupCampaign(TemporaryData::Get()->m_DeckEditDate, questType);
  for (StageCard* card : cards) {
    if (const PowerupOne* powerup = powerups.Find(card->m_Card->card_id))
      card->AddSatatusBuff(BuffType::Powerup, StatusBuff::Buff(*powerup));
  }
}

bool IsAchieved(const MMainQuestMission::One& mission, const ConcertScore& score) {
  switch (mission.mission_type) {
    case QuestMissionType::TOTAL_RANK:
      return score.m_TotalRank >= mission.IntValue();
    case QuestMissionType::CONCERT_MUSIC:
      return score.m_Music.m_Total >= mission.IntValue();
    case QuestMissionType::CONCERT_FAN_RATE:
      return score.m_FanRate.m_Total >= mission.IntValue();
    default:
      return false;
  }
}

}  // namespace

Row<MConcertSkill::One> SkillOf(const StageCard& card) {
  const auto skill = MasterData::Find(&MasterData::mConcertSkill, card.ConcertSkill());
  return skill && skill->factor ? skill : nullptr;
}

Cards CheckConcertSkillTarget(const Cards& cards, StageCard& baseChara, const MConcertSkill::One& skill) {
  Cards reached = cards;
  std::erase_if(reached, [&](const StageCard* card) { return !Reaches(skill, baseChara, *card); });
  return reached;
}

void AddBuffs(const Cards& cards, const MMainQuestAreaOne& node, int questType, int memberLimit) {
  AddPassiveBuffs(cards, memberLimit);
  AddMusicBuffs(cards, node.bgm);
  AddSkillBuffs(cards);
  AddCampaignBuffs(cards, questType);
}

ConcertScore Rate(const Cards& cards, int quest_id, int fanRate) {
  UserData& user = *UserData::Get();
  int total = 0;
  for (const StageCard* card : cards) total += card->m_Total();
  return {.m_Total = {user.ConcertDeckRank(quest_id, total), total},
          .m_Music = {user.ConcertMusicRank(quest_id), Util::Floor(user.ConcertMusicExpRate(quest_id) * 100)},
          .m_FanRate = {user.ConcertFanRank(quest_id), fanRate},
          .m_TotalRank = user.ConcertTotalRank(quest_id, total)};
}

int JudgeMissions(const MMainQuestAreaOne& node, const ConcertScore& score) {
  int bits = 0;
  for (std::size_t i = 0; i < node.mission.size(); ++i) {
    const auto mission = MasterData::Find(&MasterData::mMainQuestMission, node.mission[i]);
    if (mission && IsAchieved(*mission, score)) bits |= 1 << i;
  }
  return bits;
}

std::vector<int> ChooseCutinCards(std::vector<Row<MCard::One>> deck, const std::vector<int>& bonusCardIDs) {
  if (deck.size() > SKILL_MEMBERS) deck.resize(SKILL_MEMBERS);
  engine::random::Shuffle(deck);
  const auto others = std::ranges::stable_partition(
      deck, [&](const auto& card) { return std::ranges::count(bonusCardIDs, card->card_id) > 0; });
  std::ranges::sort(deck.begin(), others.begin(), {},
                    [](const auto& card) { return std::pair(-card->rarity, card->card_id); });
  std::vector<int> chosen;
  for (std::size_t i = 0; i < deck.size() && i < CUTIN_CARDS; ++i) chosen.push_back(deck[i]->card_id);
  return chosen;
}

std::vector<std::string> CommentsToShow(std::vector<std::string> comments, int totalRank,
                                        const std::string& critic) {
  comments.resize(totalRank >= ScoreRank::S ? COMMENTS : totalRank >= ScoreRank::B ? 3 : 2);
  if (critic.empty()) return comments;
  if (comments.size() < COMMENTS) {
    comments.push_back(critic);
  } else {
    comments[Util::RandInt(0, static_cast<int>(COMMENTS) - 1)] = critic;
  }
  return comments;
}

std::string BreakAtPause(const std::string& comment, std::size_t signsOfLine) {
  constexpr std::u16string_view PAUSES = u"，。！？…";
  const std::u16string signs = engine::ToUnits(comment);
  if (signs.size() <= signsOfLine || signs.find(u'\n') != signs.npos) return comment;
  const auto isPause = [&](std::size_t place) { return PAUSES.find(signs[place]) != PAUSES.npos; };
  std::size_t best = 0, longest = signsOfLine + 1;
  for (std::size_t end = 1; end < signs.size(); ++end) {
    const std::size_t longer = std::max(end, signs.size() - end);
    if (!isPause(end - 1) || isPause(end) || longer >= longest) continue;
    best = end;
    longest = longer;
  }
  return best == 0 ? comment : engine::FromUnits(signs.substr(0, best) + u'\n' + signs.substr(best));
}

}  // namespace game::ConcertRules
