/*
 * Runs the window in which a guest is picked for the selected quest. Buttons and rows only note a
 * request in m_MainExec; Drive takes it up once a frame, lets ExecStep carry it out and clears it,
 * until a request to close or select ends the loop. CreateScroll gathers the guests and hands them
 * to the scroll view, which calls FillNode for the rows it shows. Meanwhile OnAfterFrame lets the
 * numbers of all rows fade in step, measured from one shared start time.
 */
#include "game/friend/SupportUserList.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/card/CardIcon.h"
#include "game/card/data/MAssistCard.h"
#include "game/card/list/CardDetail.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/player/LocalSave.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/ui/IconBonusValue.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonSwitchButton.h"
#include "game/util/Clocks.h"
#include "game/util/Maths.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// In eight seconds a number gives way to its bonus and comes back.
float NumberAlpha(double seconds) {
  constexpr float ROUND = 8, LEAVES = 0.5f, GONE = 0.6f, RETURNS = 0.9f, SPEED = 10 * Util::PI;
  // The share of the round that has passed, from 0 up to 1. With 8 seconds a round, the number
  // stands alone until 4.0, fades until 4.8, is gone until 7.2 and is back at 8.0.
  const float t = static_cast<float>(std::fmod(seconds, ROUND)) / ROUND;
  if (t < LEAVES) return 1;
  if (t >= GONE && t < RETURNS) return 0;
  // Each fade lasts a tenth of the round, which the speed of 10 pi stretches to half a cosine
  // wave. At 4.4 seconds t is 0.55, the angle is pi/2 and the alpha 0.5. The return is measured
  // back from 1, so it runs from -pi to 0 and joins the next round without a jump.
  return (std::cos((t - (t < GONE ? LEAVES : 1)) * SPEED) + 1) * 0.5f;
}

}  // namespace

ENGINE_COMPONENT(SupportUserList);

void SupportUserList::SetUp() {
  RaiseCameras();
  m_WindowAnim = Need<Animator>("UICanvas/SafeArea/Window");
  m_HeaderAnim = Need<Animator>("UICanvas/SafeArea/TopLeft/TitleBase");
  // Puts the title into its outside position, from which Drive plays it in.
  m_HeaderAnim->Play("CommonTitleOutDefault", 0);
  m_EventBonusOrderButton = m_WindowAnim->Need<UIOCommonSwitchButton>("Special");
  m_EventBonusOrderButton->SetOnClick([this] { m_MainExec = MainExec::RECCOMEND_EVENT; });
  BindButton(GetNode(), "UICanvas/SafeArea/TopLeft/BackButton", m_MainExec, MainExec::CLOSE);
  BindButton(m_WindowAnim->GetNode(), "UpdateButton", m_MainExec, MainExec::UPDATE);
}

Step SupportUserList::Drive() {
  const UserData& user = *UserData::Get();
  // The selected quest leads to its area row and that to the stage. Without either the window
  // never opens, and m_Result stays CANCEL. Everything below, CreateScroll and HasBonusOrder
  // included, relies on both rows.
  m_MainQuestArea = Nodes().Get(user.m_SelectQuest);
  m_MainQuest = m_MainQuestArea ? Stages().Get(m_MainQuestArea->stage_id) : nullptr;
  if (!m_MainQuest) co_return;

  // Kept to find out at the end whether the setting differs. Switching it on and off again writes
  // nothing.
  const bool wasByBonus = user.config.guest_recommend_event;
  m_StartTime = clock::GameSeconds();
  CreateScroll();
  m_EventBonusOrderButton->GetNode()->SetActive(HasBonusOrder());
  m_EventBonusOrderButton->setSwitchFlag(wasByBonus, false);
  m_HeaderAnim->Play("In", 0);
  PlaySe(Se::OPEN);
  co_await UIHelper::WaitAnimation(m_WindowAnim, "In");

  while (true) {
    TakeCommonRequest(m_MainExec);
    // Decided before the step runs, because buttons can write m_MainExec again while the step is
    // waiting.
    const bool leaves = m_MainExec == MainExec::CLOSE || m_MainExec == MainExec::SELECT;
    co_await ExecStep();
    if (leaves) break;
    if (m_CommonStatus > 0) co_return;
    m_MainExec = MainExec::NONE;
    co_await NextFrame();
  }
  m_HeaderAnim->Play("Out", 0);
  co_await UIHelper::WaitAnimation(m_WindowAnim, "Out");
  if (user.config.guest_recommend_event != wasByBonus) LocalSave::SaveConfig();
}

Step SupportUserList::ExecStep() {
  TemporaryData& run = *TemporaryData::Get();
  // A reference into the player's config, so flipping it below changes the setting itself. Drive
  // saves it once the window has closed.
  bool& byBonus = UserData::Get()->config.guest_recommend_event;
  switch (m_MainExec) {
    case MainExec::NONE:
      break;
    case MainExec::CLOSE:
      PlaySe(Se::CLOSE);
      break;
    case MainExec::SELECT:
      PlaySe(Se::DECISION);
      run.ChoiceSupportUser(m_SelectSupportUserID);
      // The window closes after a selection in any case. The caller learns of a guest only if the
      // chosen id is in the dictionary; otherwise the result remains CANCEL.
      if (run.m_SupportUserDict.Contains(m_SelectSupportUserID)) m_Result = Result::SELECT;
      break;
    case MainExec::HOLD:
      co_await CardDetailStep();
      break;
    case MainExec::UPDATE:
      PlaySe(Se::CATEGORY_OK);
      // The rows are rebuilt only after the new supporters have been set. The clock starts again
      // too, so that the fresh list begins with plain numbers and not in the middle of a fade.
      co_await run.SetQuestSupporters(m_MainQuestArea->quest_id, {});
      m_StartTime = clock::GameSeconds();
      CreateScroll();
      break;
    case MainExec::ADD_DIA:
      co_await BuyDialog();
      break;
    case MainExec::HEAL_STAMINA:
      co_await HealStaminaStep();
      break;
    case MainExec::RECCOMEND_EVENT:
      byBonus = !byBonus;
      m_EventBonusOrderButton->setSwitchFlag(byBonus, false);
      CreateScroll();
      break;
  }
}

Step SupportUserList::CardDetailStep() {
  PlaySe(Se::CHOICE);
  // Uses the temporary choice, so looking at a card does not select its owner for the quest.
  TemporaryData::Get()->ChoiceTempSupportUser(m_SelectSupportUserID);
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  detail->SetSupport(TemporaryData::Get()->m_TempSelectSupportUser);
  co_await FollowSubScene(detail);
}

// While the stage's event or its campaign runs.
bool SupportUserList::HasBonusOrder() const {
  // The selected event run counts only if it belongs to this stage's event and is open at the
  // present Japanese time. Failing that, a campaign of the stage can still offer the order.
  const auto schedule = TemporaryData::Get()->SelectedEventRun();
  if (schedule && schedule->event_id == m_MainQuest->event_id && schedule->IsOpen(Util::JapaneseDate()))
    return true;
  const auto campaign = MasterData::Find(&MasterData::mCampaign, m_MainQuest->campaign_id);
  return campaign && !Tutorial::SealCampaignBonus() && campaign->IsNowWithinLoginDate();
}

// --- The list ---

void SupportUserList::CreateScroll() {
  const TemporaryData& run = *TemporaryData::Get();
  const MMainQuest::One& stage = *m_MainQuest;
  // The conditions must be set before the list is asked for and the rows are filled: the list
  // takes attribute and boost from them, and FillNode takes the campaign's powerups.
  m_Conditions.SetMusic(MasterData::Find(&MasterData::mMainQuestBgm, m_MainQuestArea->bgm));
  m_Conditions.powerups = MasterData::Get()->GetCardPowerupCampaign(run.m_DeckEditDate, stage.type);
  m_Users.clear();
  for (const auto& [id, user] :
       run.RecommendSupportUserList(m_RecommendType, m_Conditions.attr, m_Conditions.boost, stage.event_id,
                                    stage.type, stage.stage_id, stage.campaign_id))
    m_Users.push_back(user);
  m_SupportUserScrollView.Show(
      m_WindowAnim->Need("ScrollWindow/ScrollV"), m_SupportUserNode, m_Users.size(),
      [this](SupportUserScrollNode& node, int item) { FillNode(node, m_Users[item]); });
}

SupportUserList::Value::Value(const Node& node)
    : number(node.Need<Label>("Value")), plusText(node.Need<Label>("PlusValue")) {}

void SupportUserList::Value::Set(int own, int plus) {
  bonus = plus;
  // The number already contains the bonus: 1200 with 300 added shows 1500, and "+300" when its
  // turn comes. With nothing added the second text is switched off.
  number->SetText(Util::CammaText(own + plus));
  plusText->SetText("+" + Util::CammaText(plus));
  plusText->GetNode()->SetActive(plus > 0);
}

void SupportUserList::Value::Fade(float alpha) const {
  // A value without a bonus stays fully visible, as there is nothing to take its place. Otherwise
  // the two alphas add up to 1.
  number->SetAlpha(bonus > 0 ? alpha : 1);
  plusText->SetAlpha(1 - alpha);
}

SupportUserList::SupportUserScrollNode::SupportUserScrollNode(Node& node) : m_Obj(node.Need("Button")) {
  node.Get<UIOCommonButton>()->SetDragDistance(true);
  // FillNode addresses these by index, so the order of melody, rhythm, harmony and total is fixed.
  for (const char* path : {"status/Melody", "status/Rhythm", "status/Harmony", "Total"})
    m_Values.emplace_back(*m_Obj->Need(path));
}

void SupportUserList::FillNode(SupportUserScrollNode& node, const std::shared_ptr<SupportUser>& user) {
  // Stores the new guest and compares with the former one in a single step. A row that already
  // shows the same object is left alone, which saves loading its pictures again.
  if (std::exchange(node.m_User, user) == user) return;
  // The id is copied into the handler, so a click still names the right guest after the row's data
  // has moved on. The id is stored before the request that makes use of it.
  const auto ask = [this, id = user->m_ShowID](MainExec exec) {
    return [this, id, exec] {
      m_SelectSupportUserID = id;
      m_MainExec = exec;
    };
  };
  const Node& face = *node.m_Obj;
  face.Parent()->Get<UIOCommonButton>()->SetOnClick(ask(MainExec::SELECT)).SetOnHold(ask(MainExec::HOLD));
  face.Need<Label>("Lv")->SetText(Format(STR_TABLE::SYS_FMT_LEVEL(), user->m_CardLv));
  face.Need<Label>("RankValue")->SetText(Format("{0}", user->m_PlayerRank));
  face.Need<Label>("UserName")->SetText(user->m_UserName);
  face.Need<Label>("FpText")->SetText(Format("{0}", user->m_Fp));
  face.Need("Friend")->SetActive(user->m_Type == SupportUser::Type::FRIEND);
  FillPictures(face, *user);
  FillBadge(face, *user);

  const CardValues own{user->m_Melody, user->m_Rhythm, user->m_Harmony};
  // The campaign gives back the raised values, so the card's own are subtracted to leave the gain:
  // 1000 raised to 1100 counts as 100. Assist and practice values are gains already and are simply
  // added.
  const CardValues plus = m_Conditions.CardPowerupByCampaign(user->m_CardID, own) - own +
                          AssistValues(*user) + PracticeValues(*user);
  node.m_Values[0].Set(own.melody, plus.melody);
  node.m_Values[1].Set(own.rhythm, plus.rhythm);
  node.m_Values[2].Set(own.harmony, plus.harmony);
  node.m_Values[3].Set(user->m_CardTotal, plus.Total());
}

void SupportUserList::FillPictures(const Node& node, const SupportUser& user) {
  constexpr int NO_ASSIST_FRAME = 4;
  const AssetLoader& loader = Root::Get()->m_QuestSvrAssetMgr;
  node.Need<CardIcon>("Icon")->Show(loader, user.m_CardID, user.m_ImageNo);
  // The layout decides how many titles appear. Places past the end of the guest's list are cleared
  // and left empty.
  for (std::size_t place = 0; const Ref<Node>& title : node.Need("Achievements")->Children()) {
    const int id = place < user.m_Achievements.size() ? user.m_Achievements[place] : 0;
    ClearPicture(title->Get<RawImage>());
    if (id > 0) LoadAddressableAchievement(loader, title->Get<RawImage>(), id);
    ++place;
  }

  const Ref<Node> assist = node.Need("AssistCard");
  assist->SetActive(!Tutorial::SealAssistCard());
  assist->Need<ImageControl>("icon_waku")
      ->Change(user.m_AssistCardOne ? user.m_AssistCardOne->rarity - 1 : NO_ASSIST_FRAME);
  ClearPicture(assist->Need<RawImage>("icon_card"));
  if (user.m_AssistCardOne)
    LoadAddressableAssistCardIcon(loader, assist->Need<RawImage>("icon_card"), user.m_AssistCardID);
}

void SupportUserList::FillBadge(const Node& node, const SupportUser& user) const {
  using enum IconBonusValue::BonusType;
  IconBonusValue& badge = *node.Need<IconBonusValue>("IconBonusValue");
  // Rows are reused, so a guest of type NPC must wipe the badge that the previous guest left
  // there.
  if (user.m_Type == SupportUser::Type::NPC) return badge.ResetBonus();
  const UserData& player = *UserData::Get();
  const MMainQuest::One& stage = *m_MainQuest;
  badge.SetValue(SpecialAttack, SpecialAttackOf(user, stage));
  badge.SetValue(DropPlus,
                 player.GetGeneralCampaignDropPlusDict(stage.type).Get(user.m_CardID).Get(stage.stage_id));
  badge.SetValue(CoinUp,
                 player.GetGeneralCampaignCoinUpRateDict(stage.type).Get(user.m_CardID).Get(stage.stage_id));
}

void SupportUserList::OnAfterFrame() {
  SubScene::OnAfterFrame();
  // One alpha for all rows, worked out once a frame, so that rows scrolled into view later fade
  // together with the others.
  const float alpha = NumberAlpha(clock::GameSeconds() - m_StartTime);
  for (const SupportUserScrollNode& node : m_SupportUserNode) {
    for (const Value& value : node.m_Values) value.Fade(alpha);
  }
}

}  // namespace game
