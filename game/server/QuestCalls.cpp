/*
 * Builds the requests around a quest: lists, supporters, start, finish, skip, walk rewards and
 * stamina recovery. Quests and concerts start through the same Prot value and differ in how their
 * decks are written. Normal and tutorial finishes share the writer made by Finish, which ends with
 * the supporter's keys from PutSupportUser; skipping uses PutSupportUser too. Key order matters in
 * these bodies, so shared parts run at fixed places.
 */
#include "game/card/data/MCard.h"
#include "game/player/SupportUser.h"
#include "game/player/Tutorial.h"
#include "game/server/RequestBodies.h"
#include "game/server/RequestDecks.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

// Who helped, so that the server can thank them and count what their skills have brought.
void PutSupportUser(JSON2Object& body, const SupportUser* user) {
  const SupportUser nobody;
  // Without a supporter the keys are still written, with the values of a default SupportUser, so
  // the body keeps its shape.
  if (!user) user = &nobody;
  body.putString("showID", user->m_ShowID);
  Numbers{{"cdid", user->m_CardID}, {"cdlmov", user->m_LimitOver}}(body);
  // While this holds, the body ends after cdlmov, and none of the passive skill keys below are
  // sent.
  if (Tutorial::SealPassiveExpUp()) return;
  // A supporter may have no card record, and then psvskid is 0. Only the first equipped skill is
  // known here; the other two places go out as 0.
  Numbers{{"psvskid", user->m_CardOne ? user->m_CardOne->passive_skill : 0},
          {"psvsklv", user->m_PassiveSkillLv},
          {"equpsvskid1", user->m_EquipSkill},
          {"equpsvskid2", 0},
          {"equpsvskid3", 0}}(body);
}

auto Finish(int quest_id, int key, bool is_clear, int star, int fan, int finale, bool boss_dead, int scrrnk,
            std::shared_ptr<SupportUser> support_user) {
  // The lambda holds its own shared_ptr, so the supporter stays alive for as long as the writer
  // does. A null pointer is allowed, as PutSupportUser handles it.
  return [=](JSON2Object& body) {
    // The stars are the three lowest bits of star: 5 is binary 101, so star1 is 1, star2 is 0 and
    // star3 is 1. Higher bits are dropped. The bools go out as 0 or 1.
    Numbers{{"quid", quest_id},       {"key", key},
            {"cl", is_clear},         {"star1", star & 1},
            {"star2", star >> 1 & 1}, {"star3", star >> 2 & 1},
            {"fancnt", fan},          {"finale", finale},
            {"clboss", boss_dead},    {"scrrnk", scrrnk}}(body);
    PutSupportUser(body, support_user.get());
  };
}

}  // namespace

Step DBConnect::GetQuestList() {
  return Call(Prot::Quest_GetQuestList);
}
Step DBConnect::Quest_GetQuestBgmList() {
  return Call(Prot::Quest_GetQuestBgmList);
}
Step DBConnect::GetQuestSupporters(int quid) {
  return Call(Prot::Quest_GetQuestSupporters, [=](JSON2Object& body) {
    body.putInt("quid", quid);
    // Servers up to this version get one more key, always 0; for newer ones quid is the whole
    // body.
    if (ConstData::ServerVersion <= ConstData::Version_1_12_00) body.putInt("dummy", 0);
  });
}

// --- From the start of a quest to its end ---

Step DBConnect::StartQuest(int quest_id, BattleDecks battleDecks, int activeDeck, bool forceBoss,
                           bool aloneMode) {
  return Call(Prot::Quest_StartQuest, [=](JSON2Object& body) {
    body.putInt("quid", quest_id);
    body.putJSON2Array("decks", WriteBattleDecks(battleDecks));
    // A battle always sends cctcnt as 1, while StartConcert lets its caller choose the number.
    Numbers{{"acdkid", activeDeck}, {"forceBoss", forceBoss}, {"aloneMode", aloneMode}, {"cctcnt", 1}}(body);
  });
}
Step DBConnect::StartConcert(int quest_id, ConcertDecks concertDecks, int activeDeck, int cctcnt,
                             bool aloneMode) {
  return Call(Prot::Quest_StartQuest, [=](JSON2Object& body) {
    body.putInt("quid", quest_id);
    // True marks a concert that begins, which decides how the costumes are written.
    body.putJSON2Array("decks", WriteConcertDecks(concertDecks, true));
    Numbers{{"acdkid", activeDeck}, {"forceBoss", 0}, {"aloneMode", aloneMode}, {"cctcnt", cctcnt}}(body);
  });
}

Step DBConnect::FinishQuest(int quest_id, int key, bool isClear, int star, int fan, int finale, bool bossDead,
                            int scrrnk, std::shared_ptr<SupportUser> supportUser) {
  return Call(Prot::Quest_FinishQuest,
              Finish(quest_id, key, isClear, star, fan, finale, bossDead, scrrnk, std::move(supportUser)));
}
Step DBConnect::TutorialFinishQuest(int quest_id, int key, bool isClear, int star, int fan, int finale,
                                    bool bossDead, int scrrnk, std::shared_ptr<SupportUser> supportUser,
                                    int tutchn, int tutstep) {
  return Call(Prot::Tutorial_FinishQuest, [=](JSON2Object& body) {
    // Finish returns a writer, which is run at once on this body. The tutorial keys must follow it
    // to come after the supporter's.
    Finish(quest_id, key, isClear, star, fan, finale, bossDead, scrrnk, supportUser)(body);
    Numbers{{"tutchn", tutchn}, {"tutstep", tutstep}}(body);
  });
}

Step DBConnect::Quest_SkipQuest(int quest_id, int skipCount, BattleDecks battleDecks, int activeDeck,
                                std::shared_ptr<SupportUser> supportUser) {
  return Call(Prot::Quest_SkipQuest, [=](JSON2Object& body) {
    Numbers{{"quid", quest_id}, {"cnt", skipCount}}(body);
    body.putJSON2Array("decks", WriteBattleDecks(battleDecks));
    body.putInt("acdkid", activeDeck);
    PutSupportUser(body, supportUser.get());
  });
}

Step DBConnect::Quest_ReceiveWalkReward(int wlkcrid, int force) {
  return Call(Prot::Quest_ReceiveWalkReward, Numbers{{"wlkcrid", wlkcrid}, {"force", force}});
}

// --- LP ---

Step DBConnect::RecoverStaminaWithDia() {
  // Recovery without an item is type 1 with every other number 0, sent through the same request as
  // the items.
  return RecoverStaminaWithItem(1, 0, 0, 0, 0);
}
Step DBConnect::RecoverStaminaWithItem(int type, int item_id, int item_qty, int gdsid, int bnfid) {
  return Call(
      Prot::Quest_RecoverStamina,
      Numbers{
          {"type", type}, {"itemID", item_id}, {"itemQty", item_qty}, {"gdsid", gdsid}, {"bnfid", bnfid}});
}

}  // namespace game
