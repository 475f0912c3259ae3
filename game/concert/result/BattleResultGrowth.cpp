// The third page of a battle's result: the experience of the player and of the cards, and their trust.
#include "game/card/data/MExp.h"
#include "game/concert/result/BattleResult.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Each gauge is driven by a Growth: a counter that starts at the standing before the battle, the
// standing after it, and the amount added. InitPage3 fills in what stays fixed, ResetPage3 shows
// the starting values, and UpdatePlayer and UpdateCard then run the counts, passing each step to
// the Show methods and playing effects as levels are gained. A count ends by taking over the final
// standing, whatever it had reached by itself.
constexpr int FIRST_CARD_CHANNEL = 2;

const MExp& Ranks() {
  return OrEmpty(MasterData::Get()->mExp);
}

// True when the count had not come as far as the server.
bool Finish(LevelCounter& counter, LevelCounter::Standing after) {
  // Has to be read before Set, which moves the counter to the final standing. The answer is a
  // single yes even when several levels are left: a counter at 4 with 6 to reach gives one last
  // effect, not two.
  const bool wasBehind = counter.Level() < after.level;
  counter.Set(after);
  return wasBehind;
}

}  // namespace

BattleResult::CardExp::CardExp(Node& obj)
    : m_Obj(&obj),
      m_LvText(obj.Need<Label>("LvText")),
      m_LvNextText(obj.Need<Label>("LvNextText")),
      m_HeartLvText(obj.Need<Label>("HeartGauge/HeartLvText")),
      m_ExpGauge(obj.Need<Gauge>("LvGauge/Bar")),
      m_HeartGauge(obj.Need<Gauge>("HeartGauge/Bar")) {}

void BattleResult::CardExp::ShowExp(const LevelCounter& exp) const {
  m_LvText->SetText(Format("Lv {0}/{1}", exp.Level(), exp.MaxLevel()));
  m_LvNextText->SetText(Format("還有 {0}", Util::CommaString(exp.Missing())));
  m_ExpGauge->SetValue(exp.Share());
}

void BattleResult::CardExp::ShowTrust(const LevelCounter& trust) const {
  m_HeartLvText->SetText(Format("{0}/{1}", trust.Level(), trust.MaxLevel()));
  m_HeartGauge->SetValue(trust.Share());
}

// --- From where to where ---

BattleResult::Growth BattleResult::GrowthOf(Standing before, Standing after, int added, int firstLevel,
                                            int maxLevel, const LevelCounter::NeedOf& needOf) {
  // The real standings are dropped here. For the player the preview runs from level 1 to level 2
  // and adds Ranks().Next(1); for trust it runs from level 0 to level 1.
  if (IsResultCheck()) {  // a preview shows the first level-up
    before = {firstLevel, 0};
    after = {firstLevel + 1, 0};
    added = needOf(firstLevel);
  }
  // Rising needs both an amount added and a higher standing, so experience given to a card whose
  // standing could not change is not counted up.
  return {LevelCounter(before, maxLevel, needOf), after, added, added > 0 && after > before};
}

BattleResult::Growth BattleResult::PlayerGrowth() const {
  // The user data already holds the standing after the battle; m_Player keeps the one from before
  // it.
  const UserData& user = *UserData::Get();
  return GrowthOf(m_Player, {user.playerLv, user.playerExp}, m_Reward->m_PlayerExp, 1, Ranks().maxLv,
                  [](int level) { return Ranks().Next(level); });
}

BattleResult::Growth BattleResult::CardGrowth(int index) const {
  const std::shared_ptr<HaveCard> card = m_PartyStatus[index].m_Card;
  // The lambda shares ownership of the card, since the need of a level is still asked for after
  // this method has returned.
  return GrowthOf(m_PartyStatus[index].m_Exp, {card->Level, card->Exp}, m_Reward->m_CardExp, 1,
                  card->MaxLevel(), [card](int level) { return card->GetNextExp(level); });
}

BattleResult::Growth BattleResult::TrustGrowth(int index) const {
  const std::shared_ptr<HaveCard> card = m_PartyStatus[index].m_Card;
  // GetNextVal is cumulative, so the need of one level is the difference of two neighbours: with
  // 30 for level 2 and 50 for level 3, level 2 needs 20. Trust starts at level 0, not 1.
  return GrowthOf(m_PartyStatus[index].m_Trust, {card->TrustLv(), card->TrustThisLevel()},
                  m_Reward->m_CardTrust, 0, card->MaxTrustLevel(),
                  [card](int level) { return card->GetNextVal(level + 1) - card->GetNextVal(level); });
}

// --- Before the count ---

void BattleResult::InitPage3() {
  constexpr float EXP_LEFT = 121;
  // Capped by what NextMaxLv gives for the standing before the battle: a reward of 500 with 120
  // left shows 120.
  const int gained = std::min(m_Reward->m_PlayerExp, Ranks().NextMaxLv(m_Player.level, m_Player.exp));
  m_Page3Anim->Need<Label>("Player/Exp/Text")->SetText(std::to_string(gained));
  ShowBoostIcon(*m_Page3Anim->Need("Player/Exp/UpIcon"), gained, m_Reward->m_InfPlayerExp, EXP_LEFT);

  for (std::size_t i = 0; i < m_CardExp.size(); ++i) {
    Node& block = *m_CardExp[i].m_Obj;
    block.SetActive(i < m_PartyStatus.size());
    // The blocks are fixed while a party may be smaller, so this also keeps m_PartyStatus[i]
    // within range.
    if (!block.Active()) continue;
    const HaveCard& card = *m_PartyStatus[i].m_Card;
    LoadAddressableCard(OwnLoader(), block.Need<RawImage>("CardImage"), card.card_id, card.imageNo);
    // These values count from 1 and the pictures from 0, so rarity 1 takes picture 0.
    block.Need<ImageControl>("Rarity")->Change(card.master->rarity - 1);
    block.Need<ImageControl>("Attr")->Change(card.master->attr - 1);
    block.Need<ImageControl>("Inst")->Change(card.master->instruments - 1);
    const auto chara = MasterData::Find(&MasterData::mChara, card.chara_id());
    // The trust gauge is hidden for a character that is not found as well as for one marked
    // sort_other.
    block.Need("HeartGauge")->SetActive(chara && !chara->sort_other);
  }
  FindCampaignLink();
}

void BattleResult::ResetPage3() {
  // A fresh Growth has not counted yet, so its counter still shows the standing before the battle.
  ShowPlayer(PlayerGrowth().counter);
  for (int i = 0; i < std::ssize(m_PartyStatus); ++i) {
    m_CardExp[i].ShowExp(CardGrowth(i).counter);
    m_CardExp[i].ShowTrust(TrustGrowth(i).counter);
    // Both icons stay off until CardStepOne has finished the card's count.
    for (const char* icon : {"LvGauge/UpIcon", "HeartGauge/UpIcon"})
      m_CardExp[i].m_Obj->Need(icon)->SetActive(false);
  }
  m_Page3Anim->Need("EncoreButton")->SetActive(!Tutorial::SealRetry());
  Speak(m_Page3Voice);
}

// --- The player ---

void BattleResult::ShowPlayer(const LevelCounter& exp) {
  const Ref<Node> block = m_Page3Anim->Need("Player/PlayerLv");
  for (const char* text : {"LvText", "LvupText"})
    block->Need<Label>(text)->SetText(std::to_string(exp.Level()));
  block->Need<Label>("NextText")->SetText(Format("{0}%", exp.Percent()));
  // At the top level there is no next one to fill towards, so the bar is shown empty.
  block->Need<Gauge>("Bar")->SetValue(exp.IsTop() ? 0 : exp.Share());
}

void BattleResult::PlayerLvupEffect() {
  m_Page3Anim->Need<Animator>("Player/PlayerLv")->Play("Play", 0);
  Sound::Get()->PlaySeChannel(Se::LVUP, LVUP_CHANNEL, false);
}

Step BattleResult::UpdatePlayer() {
  constexpr float BEFORE_COUNT = 0.9f;
  Growth exp = PlayerGrowth();
  co_await WaitUnlessSkipped(BEFORE_COUNT);
  // The share is turned into an amount: half of 300 added counts to 150. The loop repeats for as
  // long as CountTo reports a level, so one step can play more than one effect. The locals may be
  // captured by reference because this coroutine waits for the count.
  co_await CountStep(OWN_GAUGE, exp.isRising, [&](float share) {
    while (exp.counter.CountTo(share * static_cast<float>(exp.added))) PlayerLvupEffect();
    ShowPlayer(exp.counter);
  });
  // Settles on the final standing, with one more effect if the count stopped a level or more
  // short.
  if (Finish(exp.counter, exp.after)) PlayerLvupEffect();
  ShowPlayer(exp.counter);
}

// --- The cards ---

Step BattleResult::AnimEffect(Template baseObj, Ref<Node> parent) {
  constexpr float LIFETIME = 1;
  // The parameters are taken by value because this runs as a routine of its own, after the caller
  // has gone on.
  const Ref<Node> obj = Instantiate(baseObj, parent);
  if (const auto spine = obj->Find<SkeletonGraphic>("Spine")) spine->Advance(0);
  co_await Seconds(LIFETIME);
  Destroy(obj);
}

void BattleResult::GaugeLvupEffect(int index, std::string_view gauge) {
  const Ref<Node> block = m_CardExp[index].m_Obj->Need(gauge);
  block->Get<Animator>()->Play("Play", 0);
  StartRoutine(AnimEffect(r_CardLvupObj, block));
  // A channel for each card, shared by its two gauges: the card at index 2 plays on channel 4.
  Sound::Get()->PlaySeChannel(Se::LVUP, FIRST_CARD_CHANNEL + index, false);
}

void BattleResult::CardLvupEffect(int index) {
  constexpr float CARD_WIDTH = 3.5f;  // for the effects' camera
  GaugeLvupEffect(index, "LvGauge");
  StartRoutine(AnimEffect(r_CardLvupSpine, m_CardExp[index].m_Obj->Need("CardImage/SpineTarget")));
  // Centred on the middle card: indices 0, 1 and 2 lie at -3.5, 0 and 3.5. The effects are
  // collected so that ServePage3 can stop and release them together.
  m_Page3Effect.Add(CreateEffect(r_CardLvup_Effect, {static_cast<float>(index - 1) * CARD_WIDTH, 0, 0}));
}

Step BattleResult::UpdateCard() {
  constexpr float BEFORE_COUNT = 0.5f, BETWEEN_CARDS = 0.2f;
  for (int i = 0; i < std::ssize(m_PartyStatus); ++i) {
    co_await WaitUnlessSkipped(i == 0 ? BEFORE_COUNT : BETWEEN_CARDS);
    // Started without waiting for it, so the counts overlap. Unless skipped, the first three cards
    // start after about 0.5, 0.7 and 0.9 seconds.
    StartRoutine(CardStepOne(i));
  }
}

Step BattleResult::CardStepOne(int index) {
  const CardExp& block = m_CardExp[index];
  Growth exp = CardGrowth(index), trust = TrustGrowth(index);
  // One count drives both gauges, so experience and trust finish together. It is treated as rising
  // if either of them rises.
  co_await CountStep(index, exp.isRising || trust.isRising, [&](float share) {
    while (exp.counter.CountTo(share * static_cast<float>(exp.added))) CardLvupEffect(index);
    while (trust.counter.CountTo(share * static_cast<float>(trust.added)))
      GaugeLvupEffect(index, "HeartGauge");
    block.ShowExp(exp.counter);
    block.ShowTrust(trust.counter);
  });
  if (Finish(exp.counter, exp.after)) CardLvupEffect(index);
  if (Finish(trust.counter, trust.after)) GaugeLvupEffect(index, "HeartGauge");
  block.ShowExp(exp.counter);
  block.ShowTrust(trust.counter);
  // The arrows tell of a bonus in the reward, not of a level gained, and appear only once the
  // final values are shown.
  block.m_Obj->Need("LvGauge/UpIcon")->SetActive(m_Reward->m_InfCardExp > 0);
  block.m_Obj->Need("HeartGauge/UpIcon")->SetActive(m_Reward->m_InfCardTrust > 0);
}

}  // namespace game
