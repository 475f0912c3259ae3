/*
 * Runs the entrance of the event from loading to leaving. Drive loads the event and its sheet,
 * then MainStep builds the screen, plays the opening and loops: buttons write a wish into
 * m_MainExec, and the loop carries out one a round. Before the wheel or the duet opens, figures
 * and globe are stopped, and HubBack sets them going again. An m_CommonStatus above 0 ends the
 * loop, and once the quests are over only the wheel remains.
 */
#include "game/event/bingo/BingoEventTop.h"

#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/event/bingo/BingoPlayScene.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/mission/data/MMission.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"

namespace game {

ENGINE_COMPONENT(BingoEventTop);

namespace {

// Asked at several points, since a player sent here by a mission goes to the wheel without seeing
// the buttons first.
bool IsSentToTheWheel() {
  return JumpData::MissionPoint() == MMission::Transition::BINGO_ROULETTE;
}

}  // namespace

// --- Its parts ---

void BingoEventTop::SetUp() {
  RaiseCameras();
  m_Sky = Need<CanvasGroup>("BackCanvas/Sky");
  m_Sphere = Need<CanvasGroup>("SphereCanvas/quest_sphere");
  m_UI = Need<CanvasGroup>("UICanvas/SafeArea");
  m_Balloon = Need<CanvasGroup>("UICanvas/Balloon");
  // All start invisible: FadeInStage brings up sky and globe, InitUIFadeIn the interface, and
  // WaitSDChara the balloon.
  for (const Ref<CanvasGroup>& group : {m_Sky, m_Sphere, m_UI, m_Balloon}) group->SetAlpha(0);
  m_Cover = Need("UICanvas/Cover");
  m_Top = m_UI->Need("SystemEventTop");
  m_Campaigns.emplace(m_Top->Need("AreaScrollWindow/QuestCampaign"));

  // A tap only stores exec in m_MainExec; the loop in MainStep acts on it. The caption is returned
  // for the buttons whose text is set here.
  const auto bind = [this](const char* path, MainExec exec) {
    return BindButton(m_Top, path, m_MainExec, exec)->Get<Caption>();
  };
  bind("Btn_HowtoPlay", MainExec::HOW_TO_PLAY)->SetText(STR_TABLE::BUTTON_HOW_TO_PLAY());
  bind("Btn_RewardCard", MainExec::REWARD_CARD)->SetText(MasterData::Texts().event_card_btn());
  bind("Btn_Bingo", MainExec::BINGO);
  bind("Btn_Item", MainExec::ITEM);
  bingo::LabelPoints(*m_Top->Need("Point"));
  BindButton(m_Top, "Point/Btn_RewardList", m_MainExec, MainExec::REWARD);
}

void BingoEventTop::Release() {
  EventHub::Release();
  HubAway();
}

StepOf<bool> BingoEventTop::InitEventData() {
  if (!FindEvent()) co_return false;
  // Keeps the stage with the lowest id, whatever the order: 12, 10, 11 ends with 10. Without any
  // stage m_MainQuest stays null and the area list stays empty.
  for (const Row<MMainQuest::One>& stage : m_EventListOne->GetEventQuestStages(Stages())) {
    if (!m_MainQuest || stage->stage_id < m_MainQuest->stage_id) m_MainQuest = stage;
  }
  if (m_MainQuest) m_Music = m_MainQuest->bgm;
  auto& state = UserData::Get()->m_BingoEventState;
  // Has to be loaded before FindSheet, which needs the player's sheet number from it.
  state.LoadDB(
      co_await Checked(Connecting(DBConnect::Get()->GetBingoSheetState(m_EventSchedule->schedule_id))));
  co_return FindSheet(m_EventListOne->event_id, state.sheetnum);
}

// Looks the rows up again by the current sheet number, which can have moved on at the wheel.
void BingoEventTop::UpdateEvent() {
  FindSheet(m_EventListOne->event_id, UserData::Get()->m_BingoEventState.sheetnum);
}

void BingoEventTop::InitUILoad() {
  const MEventList::One& event = *m_EventListOne;
  const Date& end = m_EventSchedule->event_end;
  LoadAddressableTexture(OwnLoader(), m_Top->Need<RawImage>("window_049/logo"),
                         Address::BannerSc(event.banner_id));
  m_Top->Need<Label>("window_049/txt_EventDay")
      ->SetText(end < Util::JapaneseDate() ? "活動結束" : Format("到{0}", end.ToMDhmString()));
  // m_BingoGroup can be used unchecked, as Drive comes this far only when FindSheet has succeeded.
  m_Top->Need<Label>("AreaScrollWindow/Title/StageName")->SetText(m_BingoGroup->place);
  LoadAddressableItemIcon(OwnLoader(), m_Top->Need<RawImage>("Point/icon_point"), event.happiness_id);
  m_Top->Need("Btn_HowtoPlay")->SetActive(event.howto_id > 0);
  m_Top->Need("Btn_RewardCard")->SetActive(event.reward_card > 0);
  m_Top->Need("Btn_Item")->SetActive(event.duet_icon >= 1);
  if (event.duet_icon >= 1) {
    LoadAddressableTexture(OwnLoader(), m_Top->Need<RawImage>("Btn_Item/Button"),
                           Address::Label::DuetButton(event.duet_icon));
  }
  UpdateItemNum();
}

void BingoEventTop::UpdateItemNum() {
  bingo::ShowPoints(*m_Top->Need("Point"), m_EventListOne->happiness_id);
  // back() on an empty list would be undefined, so without drops the icon is left alone.
  if (!m_BingoDrops.empty())
    m_Top->Need<RewardIcon>("Btn_Bingo/Button/Reward")->Show(OwnLoader(), *m_BingoDrops.back());
}

Step BingoEventTop::InitMain() {
  InitUILoad();
  // If a start story is due, the music is not changed here, and OpeningStep plays the story first.
  if (!CheckStartStory() && !m_Music.empty()) StartRoutine(Sound::Get()->ChangeFadeOutBgm(m_Music));
  LoadAddressableTexture(OwnLoader(), m_Sphere->Need<RawImage>("GroundBg"),
                         Address::EventQuestSphere(m_EventListOne->sphere_id));
  StartMoveGround();
  CreateAreaScroll();
  UpdateCampaign();
  // Gives the new interface a frame before its anchors are read and the list is scrolled.
  co_await NextFrame();
  if (m_UI->GetNode()->AnchorMin().y > 0) LowerPanels();
  InitScrollPosition();
}

// Above a home bar the safe area leaves more room over the footer than elsewhere.
void BingoEventTop::LowerPanels() {
  constexpr float BY = 20;
  for (const char* panel : {"Point", "Btn_Bingo"}) {
    const Ref<Node> node = m_Top->Need(panel);
    // Relative to where the panel stands, so a second call would lower it by another 20. InitMain
    // runs once for each Drive.
    node->SetAnchoredY(node->AnchoredPosition().y - BY);
  }
}

// --- Its life ---

Step BingoEventTop::Drive() {
  m_Common->ChangeHeaderNormal();
  if (co_await InitEventData()) {
    co_await MainStep();
  } else {
    // MainStep would have lifted the fade; on this path it has to be done here, or the dialog
    // would open behind it.
    co_await Root::Get()->FadeIn();
    co_await SimpleDialogStep(EventOverText());
  }
}

Step BingoEventTop::MainStep() {
  co_await InitMain();
  co_await UpdateConnect();
  // Not awaited, so the opening proceeds while the screen lights up.
  if (Root::Get()->IsFade()) StartRoutine(Root::Get()->FadeIn());
  // The quests were over on arrival: the opening is skipped and the player goes directly to the
  // wheel.
  if (AreQuestsOver()) {
    SetTitle();
    FadeInStage();
    co_return co_await EventEndQuestStep();
  }
  co_await OpeningStep();

  for (; m_CommonStatus < 1; co_await NextFrame()) {
    TakeCommonRequest(m_MainExec);
    if (m_MainExec == MainExec::CLOSE) co_return co_await CloseStep();
    if (m_MainExec == MainExec::QUEST) {
      // On a retry nobody has tapped, so there is no sound.
      if (!m_IsRetry) PlaySe(Se::DECISION);
      if (co_await QuestStep()) {
        // The interface is about to go, and CanvasGroupFadeOut must not fade it a second time.
        m_IsTopUIApper = false;
        co_await InitUIFadeOut();
        co_return co_await EventEndQuestStep();
      }
    } else if (m_MainExec != MainExec::NONE) {
      co_await ExecStep();
      UpdateCampaign();
    }
    // Takes the follow-up and empties it, so that it runs once. This also drops a wish that a
    // button stored while the step was running; one made during the following NextFrame is kept.
    m_MainExec = std::exchange(m_NextMainExec, MainExec::NONE);
    if (m_CommonStatus < 1 && UserData::Get()->m_NeedUpdateGeneralCampaign()) {
      co_await Connecting(GetGeneralCampaignList());
      UpdateCampaign();
    }
  }
}

Step BingoEventTop::OpeningStep() {
  UserData* user = UserData::Get();
  co_await StartStoryStep();
  CreateSDCharas();
  FadeInStage();
  // For a player sent to the wheel the interface stays invisible and the entrance is left out;
  // HubBack does both on the return.
  m_MainExec = IsSentToTheWheel() ? MainExec::BINGO : MainExec::NONE;
  if (m_MainExec == MainExec::BINGO) {
    SetTitle();
  } else {
    co_await InitUIFadeIn(true);
    StartEntrance();
  }
  co_await EventHowToStep();
  if (user->m_OneTimeBingoEventTopStep != Tutorial::OneTimeStep::END) {
    co_await HowToPlayStep(m_EventListOne->HowToID_BingoEventTop());
    co_await SetTutorialStep(Tutorial::BINGO_EVENT_TOP,
                             UserData::CheckOneTimeTutorialNext(user->m_OneTimeBingoEventTopStep));
  }
  // The cover goes only after the how-to, the tutorial and the stories, and m_IsTopUIApper is set
  // last, so that the fade for the home screen does nothing during the opening.
  co_await CheckOpenStory();
  m_Cover->SetActive(false);
  m_Common->ResetLocalState();
  m_IsTopUIApper = true;
}

// Hands the chosen step back for the caller to await. NONE, CLOSE and QUEST must be dealt with
// before, because whatever is not named here ends at the how-to. BingoPlayStep decides about its
// own sound and so comes before PlaySe.
Step BingoEventTop::ExecStep() {
  if (m_MainExec == MainExec::ADD_DIA) return BuyDialog();
  if (m_MainExec == MainExec::HEAL_STAMINA) return HealStaminaStep();
  if (m_MainExec == MainExec::BINGO) return BingoPlayStep();
  PlaySe(Se::CATEGORY_OK);
  if (m_MainExec == MainExec::REWARD) return RewardStep();
  if (m_MainExec == MainExec::REWARD_CARD) return RewardCardStep();
  if (m_MainExec == MainExec::ITEM) return GiveItemStep();
  return HowToPlayStep(m_EventListOne->howto_id);
}

// The home screen takes the picture away itself.
Step BingoEventTop::CloseStep() {
  if (m_bFromHome) co_return;
  m_Common->HeaderLeftAnimOUT();
  co_await InitUIFadeOut();
  if (m_CommonStatus >= 1) co_await Root::Get()->FadeOut();
}

Step BingoEventTop::CheckOpenStory() {
  const UserData& user = *UserData::Get();
  const MStorySubEventData& stories = *MasterData::Get()->mStorySubEventData;
  // Collected first and played afterwards, so that no story is awaited in the middle of walking
  // m_AreaList.
  std::vector<std::int64_t> due;
  const auto collect = [&](const auto& opened) {
    for (const auto& story : opened) {
      if (!user.IsReadStory(story->SubEventTypeAndID())) due.push_back(story->SubEventTypeAndID());
    }
  };
  // Back to front, so the stories of the first area come first. For each quest those for clearing
  // precede those for a full fan rate, which also require the clear.
  for (auto area = m_AreaList.rbegin(); area != m_AreaList.rend(); ++area) {
    const int quest = (*area)->quest_id;
    if (!user.IsClearMap(quest)) continue;
    collect(stories.GetQuestClearOpenStory(quest));
    if (user.GetQuestFanCompleteRate(quest) >= 1) collect(stories.GetQuestClearOpenFanStory(quest));
  }
  for (const std::int64_t story : due) co_await DueStoryStep(story);
}

// --- The screens behind it ---

Step BingoEventTop::BingoPlayStep() {
  // When sent by a mission the interface has not been faded in, so there is nothing to fade out.
  if (!IsSentToTheWheel()) {
    PlaySe(Se::CATEGORY_OK);
    co_await InitUIFadeOut();
  }
  HubAway();
  const Ref<BingoPlayScene> wheel = CreateSubScene<BingoPlayScene>();
  // A jump to the wheel is left in place while the wheel runs. Any other is put aside and taken up
  // again afterwards, unless the player is leaving altogether.
  const JumpData::Mission jump = IsSentToTheWheel() ? JumpData::Mission() : JumpData::PutAside();
  co_await wheel->Drive();
  m_CommonStatus = wheel->m_CommonStatus;
  if (m_CommonStatus < 1) JumpData::TakeUp(jump);
  ReleaseSubScene(wheel);
  co_await HubBack();
}

Step BingoEventTop::GiveItemStep() {
  co_await InitUIFadeOut();
  HubAway();
  co_await DuetStep();
  co_await HubBack();
}

// UpdateEvent precedes UpdateItemNum, which draws the prize from the rows just found, and the
// figures have to exist before StartEntrance.
Step BingoEventTop::HubBack() {
  if (m_CommonStatus > 0) co_return;
  StartMoveGround();
  UpdateEvent();
  UpdateItemNum();
  CreateSDCharas();
  StartEntrance();
  co_await InitUIFadeIn(false);
}

// Only the wheel is left, and the way back from it leads out.
Step BingoEventTop::EventEndQuestStep() {
  HubAway();
  const Ref<BingoPlayScene> wheel = CreateSubScene<BingoPlayScene>();
  // The globe fades while the wheel closes. The callback may hold this, as the scene is still
  // waiting in FollowSubScene.
  wheel->SetCloseFunc([this] {
    StartRoutine(UIHelper::CanvasGroupFadeOut(m_Sphere, FADE_RATE));
    m_Common->HeaderLeftAnimOUT();
  });
  co_await FollowSubScene(wheel);
}

// --- Fades ---

void BingoEventTop::PlayTop(const char* way) {
  // Picks the animation by the buttons on show, the duet before the reward card. For "In" that
  // gives EventTop_AllAnim_In3 with a duet, EventTop_AllAnim_In with only a reward card and
  // EventTop_AllAnim_In2 with neither.
  const char* buttons = m_EventListOne->duet_icon >= 1 ? "3" : m_EventListOne->reward_card > 0 ? "" : "2";
  m_Top->Get<Animator>()->Play(Format("EventTop_AllAnim_{0}{1}", way, buttons), 0);
}

Step BingoEventTop::InitUIFadeIn(bool isSetTile) {
  co_await NextFrame();
  if (isSetTile) SetTitle();
  PlayTop("In");
  co_await UIHelper::CanvasGroupFadeIn(m_UI, FADE_RATE);
  m_FadeCompleteFunc();
}

// Not a coroutine: balloon and animation react at the call itself, and only the fade is left for
// the caller to await or start.
Step BingoEventTop::InitUIFadeOut() {
  m_Balloon->SetAlpha(0);
  PlayTop("Out");
  return UIHelper::CanvasGroupFadeOut(m_UI, FADE_RATE);
}

Step BingoEventTop::CanvasGroupFadeOut() {
  // Nothing to fade before the opening has finished or after the interface has gone for good.
  if (!m_IsTopUIApper) co_return;
  ReleaseSDCharas();
  m_Common->HeaderLeftAnimOUT();
  StartRoutine(InitUIFadeOut());
  StartRoutine(UIHelper::CanvasGroupFadeOut(m_Sky, FADE_RATE));
  // Lets the globe fade from full, even if its fade-in was not complete. The other fades run
  // alongside, and only this one is awaited.
  m_Sphere->SetAlpha(1);
  co_await UIHelper::CanvasGroupFadeOut(m_Sphere, FADE_RATE);
}

}  // namespace game
