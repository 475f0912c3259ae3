/*
 * Brings the listeners and the critic onto the stage, keeps their gauges and lets them react to
 * hits. Figures load in the background: a request goes into m_Reserve, and on arrival CreateFigure
 * builds the node and AddMob enters it with its gauge. UpdateMob then follows each listener's
 * points and sends off a ticket when a gauge is done, which pays in its fans on landing. For the
 * critic, BossEncountCheck has to choose m_BossEnemy before BossArrival loads and introduces it;
 * BossWonOver says goodbye.
 */
#include "engine/host/Screen.h"
#include "game/assets/data/Address.h"
#include "game/battle/Battle.h"
#include "game/master/StrTable.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/ui/BandText.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

namespace {

using Mode = LiveMob::Mode;
using Motion = LiveMob::Motion;

constexpr float LISTENER_SCALE = 0.15f;
constexpr Vec3 CRITIC_PLACE(0, 0, -5);
constexpr float BALLOON_FADE = 3, BALLOON_SECONDS = 3;

}  // namespace

// --- Who comes ---

void Battle::CreatePhase1MobFisrt() {
  // These stand waiting from the start, whereas those who come later begin in APPER, the mode
  // WaitAppearMob waits out.
  for (const MMainQuestArea::Enemy& entry : m_MainQuestArea->enemy) {
    for (int count = 0; count < entry.cnt; ++count) CreatePhase1Mob(entry, Mode::WAIT);
  }
}

void Battle::CreatePhase1MobAtract() {
  const std::vector<MMainQuestArea::Enemy>& kinds = m_MainQuestArea->enemy;
  // Without kinds the remainder below would divide by zero.
  if (kinds.empty()) return;
  // The kinds take turns by the running count. With 3 kinds and m_MobCount at 7 this takes kind 1;
  // the call raises the count to 8, so the next takes kind 2.
  CreatePhase1Mob(kinds[m_MobCount % kinds.size()], Mode::APPER);
  ++m_AttractMobCount;
  PlaySe(Se::FAN_GAUGE);
}

void Battle::CreatePhase1MobSkill(bool playSe) {
  const std::vector<MMainQuestArea::Enemy>& kinds = m_MainQuestArea->enemy;
  if (kinds.empty()) return;
  // Here the kind is drawn by chance, and m_AttractMobCount stays as it is.
  CreatePhase1Mob(kinds[m_Chance() % kinds.size()], Mode::APPER);
  if (playSe) PlaySe(Se::FAN_GAUGE);
}

// The listener counts at once, and stands there when the figure has come and a place is free.
void Battle::CreatePhase1Mob(const MMainQuestArea::Enemy& entry, Mode mode) {
  const Row<MEnemy::One> enemy = MasterData::Find(&MasterData::mEnemy, entry.enemy_id);
  if (!enemy) return;
  // Level and number are captured by value, as the figure may arrive after the caller has
  // returned. The number is taken at the request, so the order of loading does not change a
  // listener's group.
  const auto arrive = [this, enemy, mode, lv = entry.lv, index = m_MobCount++](const Template& figure) {
    const std::optional<MobPosition> place = m_MobPositionSlot.NextPosition(index % MobPositionSlot::GROUPS);
    const Vec3 spread(AudienceSpread(), 1, 1);
    const Ref<Node> obj =
        place ? CreateFigure(figure, Format("Mob{0}", enemy->enemy_id), place->m_Position * spread) : nullptr;
    if (obj) AddMob(std::make_shared<Phase1Mob>(obj, index, *enemy, lv, mode, m_MainQuestArea->target_style));
  };
  m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(Address::SpineLiveMob(enemy->sd), arrive));
}

// On a narrow screen the rows draw together, so that nobody stands half outside.
float Battle::AudienceSpread() const {
  constexpr float HALF_LISTENER = 0.55f;
  // Half the visible width: a half height of 5 at 16:9 gives 8.89, and 8.34 remain once half a
  // listener is taken off. Capping the result at 1 keeps a wide screen from pulling the rows
  // apart.
  const float edge = m_3DCamera->HalfHeight() * screen::Size().x / screen::Size().y;
  return std::min((edge - HALF_LISTENER) / m_MobLayer->LocalScale().x / MobPositionSlot::FARTHEST, 1.f);
}

// Everybody looks towards the middle. None when it is no figure.
Ref<Node> Battle::CreateFigure(const Template& figure, std::string name, Vec3 position) {
  const Ref<Node> obj = Instantiate(figure, m_MobLayer);
  if (!obj || !obj->Need<SkeletonFigure>("Spine")) {
    Util::DestroyGameObject(obj);
    return nullptr;
  }
  obj->SetName(std::move(name));
  obj->SetLocalScale(LISTENER_SCALE);
  Util::SetLayer(*obj, m_MobLayer->Layer());
  // The middle counts as the left side, so the critic at x = 0 faces the same way as the listeners
  // there.
  Place(*obj, position, position.x <= 0);
  return obj;
}

void Battle::AddMob(std::shared_ptr<LiveMob> mob) {
  // Gauge and listener must be added together: UpdateMob pairs m_EnemyHpBar and m_MobObj by index.
  m_EnemyHpBar.emplace_back(Instantiate(r_HpBarBase, m_HpRect), mob->m_Index, mob->m_MaxHp())
      .DebugMode(m_DebugParam);
  // A newcomer starts with a time scale of 1 and has to be brought to the battle's present pace.
  mob->TimeScale(Pace());
  m_Listeners.push_back(mob);
  m_MobObj.push_back(std::move(mob));
}

Step Battle::WaitAppearMob() {
  // Both conditions are needed: a figure still loading is not in m_MobObj yet, and a loaded one
  // may still be walking.
  const auto walks = [](const std::shared_ptr<LiveMob>& mob) { return mob->m_Mode == Mode::APPER; };
  while (m_Reserve.Any() || std::ranges::any_of(m_MobObj, walks)) co_await NextFrame();
}

// --- How they listen ---

void Battle::SetAudienceIdle() {
  for (const std::shared_ptr<LiveMob>& mob : m_MobObj) mob->SetAnimation(Motion::IDLE, true, false);
}

void Battle::UpdateMob(float deltaTime, float speed, bool updateAnim) {
  // The two alphas multiply, as one fades within the other: 0.5 and 0.8 darken the listeners by
  // 0.4. A disabled canvas counts as no cover.
  const float cover = m_CoverCanvas->Enabled()
                          ? m_CommandOrderCoverCanvasGroup->Alpha() * m_CommandOrderCoverImg->Alpha()
                          : 0;
  for (std::size_t index = 0; index < m_MobObj.size(); ++index) {
    LiveMob& mob = *m_MobObj[index];
    mob.Update(deltaTime, speed, updateAnim);
    mob.SetCoverColor(cover);

    HpBar& bar = m_EnemyHpBar[index];
    bar.Hp(mob.m_Hp);
    if (!bar.Update(ToCanvas(mob.GaugePosition()), 2 * deltaTime))
      continue;  // follows a hit in half a second
    bar.Hide();
    CreateGetFanEffect(mob, mob.GetFan());
  }
}

void Battle::MobDamage(LiveMob& mob, int damage, bool critical, int style) {
  CreateNumber(mob.TextPosition(0), damage, critical);
  // The gauge is not touched here; UpdateMob reads the new points on its next pass.
  mob.SubHpAttract(static_cast<float>(damage));
  if (style == CommandType::MELODY) mob.SetAnimation(Motion::MELODY, true, true);
  if (style == CommandType::RHYTHM) mob.SetAnimation(Motion::RHYTHM, true, true);
  if (style == CommandType::HARMONY) mob.SetAnimation(Motion::HARMONY, true, true);
}

void Battle::CreateGetFanEffect(const LiveMob& mob, int fans) {
  const Ref<Node> ticket = Instantiate(r_MoveGetFanBaseObj, m_DropRect);
  ticket->SetAnchoredPosition(ToCanvas(mob.GaugePosition()));
  ticket->Need<ImageControl>("Tile")->Change(mob.m_SDType);
  // The fans are counted when the ticket arrives, not when it sets off. Their number is captured
  // by value, so the landing does not depend on the listener.
  m_MoveTicketObj.push_back(
      std::make_shared<MoveTicket>(ticket, m_GetFanTargetPos, [this, fans] { AddFan(fans); }));
}

void Battle::AddFan(int fans) {
  if (!AddFans(fans)) return;
  PlaySe(Se::FAN_GAUGE);
  m_FanAnim->Play("Add", 0);
}

// --- The critic ---

void Battle::BossEncountCheck() {
  TemporaryData& run = *TemporaryData::Get();
  // An early return leaves m_BossEnemy as it was.
  if (Tutorial::SealBoss() || run.m_EncountBossID <= 0) return;
  m_BossLv = run.m_EncountBossLv;
  m_BossEnemy = MasterData::Get()->mBossEnemy->Get(run.m_EncountBossID, m_BossLv);
  // The encounter is used up here, after its id and level have been read.
  run.ResetBoss();
}

void Battle::CreatePhase1Boss() {
  m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(
      Address::SpineLiveReviewer(m_BossEnemy->sd), [this](const Template& figure) {
        const Ref<Node> obj = CreateFigure(
            figure, Format("Reviewer{0}_Lv{1}", m_BossEnemy->boss_enemy_id, m_BossEnemy->lv), CRITIC_PLACE);
        if (!obj) return;
        // Unlike a listener, the critic takes its number on arrival. As it joins m_MobObj too,
        // PerformStep hits it along with the rest.
        m_BossObj = std::make_shared<Phase1Boss>(obj, m_MobCount++, *m_BossEnemy);
        AddMob(m_BossObj);
      }));
}

Step Battle::BossArrival() {
  co_await SetBandText(STR_TABLE::QUEST_REVIEW_START(), 1);
  CreatePhase1Boss();
  co_await WaitLoads();
  // Without a figure there is nobody to introduce, and BossBalloonStep needs m_BossObj.
  if (!m_BossObj) co_return;
  while (m_BossObj->m_Mode != Mode::WAIT) co_await NextFrame();
  co_await BossBalloonStep(m_BossEnemy->name, m_BossEnemy->start_text);
  co_await BossGuide();
}

Step Battle::BossGuide() {
  UserData& user = *UserData::Get();
  const bool isEvent = m_MainQuest && m_MainQuest->type == QuestType::Event;
  // A reference, so the check and the next step below use the same counter. Without a main quest
  // the ordinary critic's counter applies.
  int& seen = isEvent ? user.m_OneTimeEventReviewerStep : user.m_OneTimeReviewerStep;
  if (seen != Tutorial::OneTimeStep::START) co_return;
  co_await HowToPlayStep(isEvent ? Tutorial::HowTo::EVENT_REVIEWER : Tutorial::HowTo::REVIEWER);
  co_await SetTutorialStep(isEvent ? Tutorial::EVENT_REVIEWER : Tutorial::REVIEWER,
                           UserData::CheckOneTimeTutorialNext(seen));
}

Step Battle::BossWonOver() {
  co_await BossBalloonStep(m_BossEnemy->name, m_BossEnemy->win_text);
  // Set once the balloon has closed, before the band text begins.
  m_BossDead = true;
  co_await SetBandText(STR_TABLE::QUEST_REVIEW_CLEAR(), 3);
}

Step Battle::BossBalloonStep(std::string name, std::string text) {
  const Ref<Node> balloon = Instantiate(r_BossBalloonBaseObj, m_BalloonRect);
  balloon->Need<Label>("NameFrame/Name")->SetText(name);
  // A bar in the text stands for a line break: "Hello|there" fills two lines.
  balloon->Need<Label>("Text")->SetText(ReplaceAll(std::move(text), "|", "\n"));
  m_BossObj->SetReviewerAnimation(Motion::IDLE_FRONT, 0);
  co_await UIHelper::CanvasGroupFadeIn(balloon->Get<CanvasGroup>(), BALLOON_FADE);
  co_await WaitForSeconds(BALLOON_SECONDS);
  co_await UIHelper::CanvasGroupFadeOut(balloon->Get<CanvasGroup>(), BALLOON_FADE);
  m_BossObj->SetReviewerAnimation(Motion::IDLE_BACK, 0);
  Util::DestroyGameObject(balloon);
}

// The band keeps its own pace, so the battle's speed does not shorten these waits.
Step Battle::SetBandText(std::string text, float wait) {
  co_await Seconds(0.5f);
  BandText::CreatePlay(m_FrontCanvasRect, text);
  co_await Seconds(wait);
}

}  // namespace game
