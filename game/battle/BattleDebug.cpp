/*
 * Runs the debug panel of a battle, whose buttons either act at once or leave a command in
 * m_Phase1Exec for the battle to pick up. InitDebug binds the buttons and has CreateEffectTest
 * fill a list with the big effects. A row stores its command together with m_DebugNumber, a
 * character id or a number of skills. DebugEffectStep then hides the panel, plays the effect
 * through the battle's own steps and brings the panel back.
 */
#include "engine/assets/Resources.h"
#include "game/battle/Battle.h"
#include "game/master/data/MChara.h"
#include "game/util/ConstData.h"

namespace game {

namespace {

constexpr int FINALE_POINTS = 100, LINK_SKILL_TESTS = 4;

// Cut-ins that lie beside the application while they are being made, for characters whom no table knows yet.
std::set<int> UnlistedCutins() {
  // A set, so the rows come in ascending order and two folders that parse to the same id give one
  // row.
  std::set<int> ids;
  for (const std::string& folder : resources::Folders("AARes/spine/finale_cutin")) {
    const int id = Util::ParseInt(folder);
    // Characters in the table are left out here, because CreateEffectTest already makes a row for
    // each of them.
    if (id > 0 && !MasterData::Find(&MasterData::mChara, id)) ids.insert(id);
  }
  return ids;
}

}  // namespace

// --- The panel ---

void Battle::InitDebug() {
  m_DebugObj->SetActive(ConstData::AppMode_DebugOn());
  // Outside debug mode the buttons stay unbound and the effect list is not built.
  if (!m_DebugObj->Active()) return;
  const auto bind = [this](const char* path, SimpleFunc onClick) {
    m_DebugObj->Need<UIOCommonButton>(path)->SetOnClick(std::move(onClick));
  };
  bind("HideButton", [this] {
    const bool opens = !m_DebugObj->Need("All")->Active();
    m_DebugObj->Need("All")->SetActive(opens);
    // Just the inner picture is switched; the HideButton node itself stays, so that the panel can
    // be opened again.
    m_DebugObj->Need("HideButton/Button")->SetActive(opens);
  });
  bind("All/MFFullButton", [this] { AddTp(FINALE_POINTS, true); });
  bind("All/FeverButton", [this] { m_GetFever = m_GreatFever; });
  bind("All/UIHideButton", [this] { HideForPictures(true); });
  bind("ScreenButton", [this] { HideForPictures(false); });
  bind("All/ParamButton", [this] { ToggleDebugParam(); });
  // This leaves a command instead of acting, and replaces one that has not been picked up yet.
  bind("All/ChangeButton", [this] { m_Phase1Exec = Phase1Exec::DEBUG_CARD_SHUFFLE; });
  bind("All/EffectButton", [this] { m_DebugObj->Need("EffectTest")->SetActive(true); });
  bind("EffectTest/BackButton", [this] { m_DebugObj->Need("EffectTest")->SetActive(false); });
  CreateEffectTest();
}

void Battle::HideForPictures(bool isHidden) {
  m_DebugObj->Need("All")->SetActive(!isHidden);
  // Appears exactly while the rest is hidden, since this button is the way back.
  m_DebugObj->Need("ScreenButton")->SetActive(isHidden);
  m_CoverCanvas->SetEnabled(!isHidden);
  m_UICanvasGroup->SetAlpha(isHidden ? 0 : 1);
  m_FrontCanvasGroup->SetAlpha(isHidden ? 0 : 1);
  m_AutoSkipCanvasGroup->GetNode()->SetActive(!isHidden);
}

void Battle::ToggleDebugParam() {
  m_DebugParam = !m_DebugParam;
  // Reaches the gauges that exist now; later ones take the flag from m_DebugParam in AddMob.
  for (HpBar& bar : m_EnemyHpBar) bar.DebugMode(m_DebugParam);
  ShowCardStatus();
  m_DebugFeverObj->SetActive(m_DebugParam);
  m_DebugAttractObj->SetActive(m_DebugParam);
}

void Battle::UpdateDebugTexts() {
  if (!m_DebugParam) return;
  m_DebugFeverObj->Need<Label>("FeverText")->SetText(Format("{0}/{1}", m_TempGetFever(), m_ClearFever));
  // Shows the progress since the last full step: 250 at a rate of 100 reads "50/100" with 250
  // below. A rate of zero would divide by zero, so the whole amount is shown instead.
  const int towardsNext = m_AttractRate > 0 ? m_Attract % m_AttractRate : m_Attract;
  m_DebugAttractObj->Need<Label>("Attract")->SetText(
      Format("{0}/{1}\n{2}", towardsNext, m_AttractRate, m_Attract));
}

// --- Every big effect on demand ---

Battle::DebugNode::DebugNode(Node& row)
    : m_Text(row.Need<Label>("Button/Text")), m_Button(row.Need<UIOCommonButton>("Button")) {}

void Battle::CreateEffectTest() {
  using enum Phase1Exec;
  // Rows refer to this list by index, also when clicked, so its order must not change once the
  // rows are shown.
  m_DebugActions = {{"Style Bonus：旋律", DEBUG_MELODY},
                    {"Style Bonus：節奏", DEBUG_RHYTHM},
                    {"Style Bonus：和聲", DEBUG_HARMONY},
                    {"Style Bonus：獨奏", DEBUG_SOLO},
                    {"街頭表演失敗", DEBUG_FAILED},
                    {"街頭表演成功", DEBUG_SUCCESS},
                    {"街頭表演大成功", DEBUG_SUCCESS_MAX},
                    {"最終樂章開始", DEBUG_FINALE},
                    {"最終樂章cut in？ : 主角", DEBUG_FINALE_CUTIN}};
  for (const auto& [id, chara] : MasterData::Get()->mChara->GetAll())
    m_DebugActions.push_back({Format("最終樂章cut in{0} : {1}", id, chara->name), DEBUG_FINALE_CUTIN, id});
  for (const int id : UnlistedCutins())
    m_DebugActions.push_back({Format("最終樂章cut in{0}", id), DEBUG_FINALE_CUTIN, id});
  for (int count = 1; count <= LINK_SKILL_TESTS; ++count)
    m_DebugActions.push_back({Format("合奏技能{0}", count), DEBUG_LINK_SKILL, count});

  const Ref<Node> test = m_DebugObj->Need("EffectTest");
  // The window is active while the list is filled, and is then hidden until EffectButton opens it.
  test->SetActive(true);
  m_DebugList.Show(test->Need("ListWindow/ScrollV"), m_DebugNodes, m_DebugActions.size(),
                   [this](DebugNode& row, int item) {
                     row.m_Text->SetText(m_DebugActions[item].m_Text);
                     row.m_Button->SetDragDistance(true).SetOnClick([this, item] {
                       // DebugFinaleCutin reads this as a character id, DebugLinkSkillEffect as
                       // the number of skills to show.
                       m_DebugNumber = m_DebugActions[item].m_Number;
                       m_Phase1Exec = m_DebugActions[item].m_Exec;
                     });
                   });
  test->SetActive(false);
}

Step Battle::DebugEffectStep(Phase1Exec command) {
  const auto showPanel = [this](bool isShown) {
    const Ref<CanvasGroup> panel = m_DebugObj->Get<CanvasGroup>();
    panel->SetAlpha(isShown ? 1 : 0);
    // An alpha of 0 alone hides the panel but does not stop touches, so a further command could be
    // chosen during the effect.
    panel->SetCatchesTouches(isShown);
    m_MFPreGaugeImage->SetEnabled(isShown);
  };
  showPanel(false);
  // The command order fades out before the effect and has to be brought back by CommandOrderApper
  // afterwards.
  co_await CommandOrderUIFadeOut();
  co_await DebugEffect(command);
  co_await CommandOrderApper(false);
  showPanel(true);
}

// No coroutine itself: it hands back the chosen step, which DebugEffectStep awaits.
Step Battle::DebugEffect(Phase1Exec command) {
  switch (command) {
    case Phase1Exec::DEBUG_MELODY:
      return DebugCommandRoleEffect(StyleBonus::Melody);
    case Phase1Exec::DEBUG_RHYTHM:
      return DebugCommandRoleEffect(StyleBonus::Rhythm);
    case Phase1Exec::DEBUG_HARMONY:
      return DebugCommandRoleEffect(StyleBonus::Harmony);
    case Phase1Exec::DEBUG_SOLO:
      return DebugCommandRoleEffect(StyleBonus::Solo);
    case Phase1Exec::DEBUG_FAILED:
      return QuestEffect(r_QuestFailedBaseObj, FAILED_DELAY_TIME);
    case Phase1Exec::DEBUG_SUCCESS:
      return QuestEffect(r_QuestSuccessBaseObj, SUCCESS_DELAY_TIME);
    case Phase1Exec::DEBUG_SUCCESS_MAX:
      return QuestEffect(r_QuestSuccessMaxBaseObj, SUCCESS_MAX_DELAY_TIME);
    case Phase1Exec::DEBUG_FINALE:
      return Phase2Start();
    case Phase1Exec::DEBUG_FINALE_CUTIN:
      return DebugFinaleCutin();
    default:
      // Takes whatever has no case above, not just DEBUG_LINK_SKILL, so a new command needs a case
      // of its own.
      return DebugLinkSkillEffect(m_DebugNumber);
  }
}

Step Battle::DebugCommandRoleEffect(int bonus) {
  // Takes the first cards in order, and no more than there are: with two cards Melody gets members
  // 0 and 1, Solo just 0. This keeps the indices valid for m_Cards in StyleBonusCutin.
  std::vector<int> members(
      std::min<std::size_t>(bonus == StyleBonus::Solo ? 1 : StyleOrder::SLOTS, m_Cards.size()));
  std::iota(members.begin(), members.end(), 0);
  return CommandRoleEffect(ShowOf(bonus, LeaderCharaID()), std::move(members));
}

Step Battle::DebugFinaleCutin() {
  LoadFinaleCutin(m_DebugNumber);
  co_await WaitLoads();
  // Leaves before the blur is switched on, so an id without a cut-in does not leave the picture
  // blurred.
  if (!m_CutinObj) co_return;
  m_FrontCameraBlur->SetEnabled(true);
  co_await PlayFinaleCutin();
  co_await FadeOutFinaleCutin();
  m_FrontCameraBlur->SetEnabled(false);
}

Step Battle::DebugLinkSkillEffect(int skillNum) {
  LinkSkills skills = MasterData::Get()->mLinkSkill->Rows();
  std::ranges::stable_sort(skills, {}, &MLinkSkill::One::id);
  // After sorting, the skills with the lowest ids remain. Asking for 4 when the table has 3 shows
  // those 3, since the minimum keeps resize from adding empty rows.
  skills.resize(std::min<std::size_t>(skills.size(), skillNum));
  return LinkSkillEffect(std::move(skills));
}

}  // namespace game
