/*
 * Runs the screen as a loop that carries out one command at a time. Buttons, swipes and keys only
 * write m_MainExec; Drive reads it once a frame, awaits the step that ExecStep picks and sets it
 * back to NONE. SetUp must have bound the parts before that, and EnterStep loads the first member
 * behind the closed curtain. ChangeCharacterData swaps members inside the loop. The loop ends on
 * CLOSE or once a step leaves a positive status, and LeaveStep chooses the way out by those
 * statuses.
 */
#include "game/character/profile/CharaListTest.h"

#include "engine/render/Camera.h"
#include "engine/ui/Controls.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/card/growth/CardTopSub.h"
#include "game/card/list/CardDetail.h"
#include "game/card/list/CardList.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MSchoolTable.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(CharaListTest);

namespace {

constexpr int LOUNGE = 430000;  // the place behind the member
constexpr float GUIDE_WAIT = 0.5f;

// Some pictures do not have their person in the middle.
float OffsetOf(int chara_id) {
  constexpr std::pair<int, float> CharaWUOffsets[] = {{23, -3}, {24, -72}};
  // Member 24 is moved by -72, a member without an entry by 0. The value is in the space of the
  // figure's centre node, as LoadFigure passes it through ToWorld.
  const auto* offset = std::ranges::find(CharaWUOffsets, chara_id, &std::pair<int, float>::first);
  return offset == std::end(CharaWUOffsets) ? 0 : offset->second;
}

}  // namespace

// --- The parts ---

void CharaListTest::SetUp() {
  RaiseCameras();
  const Ref<Node> top = Need("UICanvas/SafeArea/ProfileTop");
  // Both holders are built alike, since a change of member shows two people at once.
  for (const auto& [figure, number] : {std::pair(&Character00, "00"), {&Character01, "01"}}) {
    figure->anim = Need<Animator>(Format("CharaCanvas/Chara{0}", number));
    figure->chara.SetGameObject(OwnLoader(), figure->anim->Need("NewStoryChara"));
    figure->center = top->Need(Format("Chara/CharaCenter{0}", number));
  }
  TabAnim = top->Need<Animator>("tab_1");
  for (const char* path :
       {"Btn_Bond/tab_002_inactive", "Btn_Voice/tab_003_inactive", "Btn_Profile/tab_004_inactive"}) {
    // Taken before the push, so the three paths get 0, 1 and 2, which are TRUST, VOICE and PROF.
    // Reordering the paths would open the wrong pages.
    const auto page = static_cast<TabMode>(Tab.size());
    Tab.push_back(TabAnim->Need<UIOCommonButton>(path));
    Tab.back()->SetOnClick([this, page] {
      // A command already waiting wins. The requested page must not change either, or another
      // command that calls ChangeWindow would go there.
      if (m_MainExec != MainExec::NONE) return;
      ProfileTabModeNext = page;
      m_MainExec = MainExec::MOVE_TAB;
    });
  }
  LeftButtonAnim = top->Need<Animator>("Send/LeftButton");
  BindButton(LeftButtonAnim->GetNode(), "Btn_Prev/button_004_normal", m_MainExec, MainExec::LEFT_TAP_CHARA);
  BindButton(LeftButtonAnim->GetNode(), "Btn_Next/button_003_normal", m_MainExec, MainExec::RIGHT_TAP_CHARA);

  for (const auto& [page, name] : {std::pair(TabMode::TRUST, "RewardWindow"),
                                   {TabMode::VOICE, "VoiceWindow"},
                                   {TabMode::PROF, "ProfileWindow"}}) {
    GetWindow(page).tf = top->Need(name);
    GetWindow(page).anim = GetWindow(page).tf->Need<Animator>("Window/Anim");
  }
  // The dialog lies outside ProfileTop; with "Front" as its root, hiding the page hides the whole
  // dialog.
  GetWindow(TabMode::REWARD).tf = Need("Front");
  GetWindow(TabMode::REWARD).anim = Need<Animator>("Front/DLGCanvas/RewardList");
  BindButton(&Parts(TabMode::REWARD), "Btn_OK/button_036_normal", m_MainExec, MainExec::REWARD_CLOSE);
  // These come last because they use what was found above: the trust page here, LeftButtonAnim in
  // BindSwipe.
  BindTrustWindow();
  BindSwipe();
  BindSidePanel();
}

void CharaListTest::BindSwipe() {
  const Ref<EventTrigger> area =
      UIHelper::CreateEventTrigger(Need("UICanvas/SafeArea/ProfileTop/Chara/CharaArea"));
  area->Add(PointerKind::DOWN, [this](PointerEvent&) { CharaSlideArea.TouchStart(); });
  for (const PointerKind end : {PointerKind::UP, PointerKind::END_DRAG})
    area->Add(end, [this](PointerEvent&) { CharaSlideArea.Reset(); });
  area->Add(PointerKind::DRAG, [this](PointerEvent&) {
    CharaSlideArea.TouchMove();
    if (!CharaSlideArea.SlideLeft() && !CharaSlideArea.SlideRight()) return;
    // The finger pulls the row of members along: sliding left brings in the next one, sliding
    // right the previous.
    m_MainExec = CharaSlideArea.SlideLeft() ? MainExec::RIGHT_MOVE_CHARA : MainExec::LEFT_MOVE_CHARA;
    // The gesture ends as soon as it has counted, without waiting for the finger to lift.
    CharaSlideArea.Reset();
  });
  for (const char* arrow : {"Btn_Prev/button_004_normal", "Btn_Next/button_003_normal"})
    LeftButtonAnim->Need<UIOCommonButton>(arrow)->SetParentEventTrigger(area).SetDragDistance(true);
}

void CharaListTest::BindSidePanel() {
  const Ref<Node> panel = Need("SlideCanvas/Slide/CardTab");
  SlideMenuBar.emplace(panel);
  SlideMenuBar->InitButton();
  const auto bind = [&](int number, MainExec exec) {
    const Ref<UIOCommonButton> button = panel->Need<UIOCommonButton>(
        Format("SlideObj/Slide3/slide_001_normal/slideButton{0}/button_036_normal", number));
    // The click comes long after bind has returned, so exec is copied into the handler.
    button->SetOnClick([this, exec] { ButtonDriveSet([&] { m_MainExec = exec; }); });
    return button;
  };
  const Ref<UIOCommonButton> road = bind(1, MainExec::SIDE_SKILL_LORD);
  bind(2, MainExec::SIDE_PRACTICE);
  bind(3, MainExec::SIDE_BLOOMING);
  road->SetDisable(Tutorial::SealSkillRoad());
  // While sealed, the button still answers, with a message in place of the card list.
  road->SetOnDisableClick([this] { ButtonDriveSet([&] { m_MainExec = MainExec::ERROR_SKILL_LORD; }); });
}

void CharaListTest::Release() {
  // The figures were given this scene's loader in SetUp, so they go before the base class releases
  // the scene.
  profSpineChara = nullptr;
  Character00.chara.Release();
  Character01.chara.Release();
  ParallelScene::Release();
}

void CharaListTest::OnUpdate() {
  Character00.chara.Update();
  // Only the shown figure is updated and tied to the voice; the one who leaves is just a picture
  // on its way out.
  Character00.chara.SetVoice(Sound::Get()->GetVoiceAudioSource(0));
  // The figure takes its alpha from the page's group at every update, so that it fades with the
  // page. There is none until the profile page has first been filled.
  if (profSpineChara) profSpineChara->m_Spine->SetAlpha(Parts(TabMode::PROF).Get<CanvasGroup>()->Alpha());
}

// --- From member to member ---

// False when there is nobody to show.
bool CharaListTest::ListCharacters() {
  const MasterData& tables = *MasterData::Get();
  // Members are ordered by school and then within it. One whose school is not in the table, whose
  // id is above the limit or who has no detail yet is left out.
  for (const auto& school : tables.mSchoolTable->GetSortIDList()) {
    for (const auto& chara : tables.mChara->GetSortIDList()) {
      if (chara->school_id != school->id || chara->chara_id > MasterData::Texts().main_chara_id_limit())
        continue;
      if (chara->IsDetailImplementation()) DisplayedCharaList.push_back(chara->chara_id);
    }
  }
  if (DisplayedCharaList.empty()) return false;
  const auto place = std::ranges::find(DisplayedCharaList, DisplayedCharaID);
  // A member who is not in the list gives way to the first one, so the index and the id agree from
  // here on.
  IdxDisplayedCharaID =
      place == DisplayedCharaList.end() ? 0 : static_cast<int>(place - DisplayedCharaList.begin());
  DisplayedCharaID = DisplayedCharaList[IdxDisplayedCharaID];
  return true;
}

Step CharaListTest::LoadFigure(Figure* figure, int chara_id) {
  // Hidden first, so nobody sees the picture change or jump. The position can only be set after
  // loading, when there is an object to move.
  figure->anim->Play("Hidden", 0);
  co_await figure->chara.LoadWU(StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, chara_id, 0, 0, 0));
  figure->chara.GetObject()->SetX(figure->center->ToWorld({OffsetOf(chara_id), 0, 0}).x);
}

Step CharaListTest::ChangeCharacterData(int way) {
  Sound::Get()->StopVoice();
  // DisplayedCharaID still names the old member here. The second holder takes over that picture in
  // place, which frees the first one for the newcomer.
  co_await LoadFigure(&Character01, DisplayedCharaID);
  Character01.anim->Play("Default", 0);
  const int count = static_cast<int>(DisplayedCharaList.size());
  // Adding count keeps the sum from going below 0. With 5 members, index 0 and way -1 give 4 % 5 =
  // 4; index 4 and way 1 give 10 % 5 = 0.
  IdxDisplayedCharaID = (IdxDisplayedCharaID + count + way) % count;
  DisplayedCharaID = DisplayedCharaList[IdxDisplayedCharaID];
  co_await LoadFigure(&Character00, DisplayedCharaID);
  // The page goes with its member: the server may take long to tell of the next one.
  m_Ladder = {};
  // Without a card of this member there is only the profile page, so the tabs go too. When a later
  // member has cards the tabs return, but the page stays the profile until a tab is tapped.
  if (!UserData::Get()->IsHaveCard_CharaID(DisplayedCharaID)) {
    TabAnim->GetNode()->SetActive(false);
    ProfileTabModeNext = TabMode::PROF;
    co_await ChangeWindow(false);
  } else if (!TabAnim->GetNode()->Active()) {
    TabAnim->GetNode()->SetActive(true);
    TabAnim->Play("Appear", 0);
  }
  // Fills the page for the new member while the ladder is still empty; the parts that need the
  // server follow below.
  InitWindow(ProfileTabModeNow);
  Parts(TabMode::VOICE).Need("txt_noVoice")->SetActive(false);  // it isn't known yet
  ShowNextReward(std::nullopt);
  // Started without waiting, so that one figure leaves while the other comes in.
  Character01.anim->Play("Change", 0);
  co_await UIHelper::WaitAnimation(Character00.anim, "In");
  Character01.chara.SetUnuse();

  co_await UpdateRewardData();
  co_await CollectPracticeReward(false);
  // The profile shows nothing from the server, and filling it again would only build its figure a
  // second time.
  if (ProfileTabModeNow != TabMode::PROF) InitWindow(ProfileTabModeNow);
}

// --- Its life ---

Step CharaListTest::Drive() {
  if (!ListCharacters()) {
    m_CommonLocalState = Common::LocalState::BACK;
    co_return;
  }
  co_await EnterStep();
  // Setting NONE here drops whatever was tapped during the entrance, as the reset after ExecStep
  // drops taps made during a step.
  for (m_MainExec = MainExec::NONE;; co_await NextFrame()) {
    TakeInput();
    if (m_MainExec == MainExec::CLOSE) break;
    if (SlideMenuBar->PlayFlag()) co_await SlideMenuBar->PlayWindow();
    const bool isVoiceOver = m_MainExec != MainExec::NONE || !Sound::Get()->IsPlayingVoice();
    // The mark on a voice row goes when its voice has ended or another command comes. PLAY_VOICE
    // is excepted because it still needs the selected row.
    if (SlectRewardID >= 0 && m_MainExec != MainExec::PLAY_VOICE && isVoiceOver) {
      SlectRewardID = -1;
      GetWindow(TabMode::VOICE).ScrollView.Repaint();
    }
    co_await ExecStep();
    m_MainExec = MainExec::NONE;
    if (m_Slide_Status > 0 || m_CommonStatus > 0) break;
  }
  co_await LeaveStep();
  SaveCharaVoiceReward();
}

Step CharaListTest::EnterStep() {
  UserData* user = UserData::Get();
  Sound::Get()->PlayBgm(Sound::Address::MYPAGE);
  m_Common->SetActiveHeader(false);
  m_Common->InitSelect();
  LoadAddressableTexture(OwnLoader(), Need<RawImage>("BgCanvas/BgImg"), Address::StoryBG(LOUNGE));
  const Ref<Camera> slideCamera = Need<Camera>("Camera/SlideCamera");
  // Put level with the front camera first, as SetSide is then given this camera.
  slideCamera->SetDepth(Util::LargestCameraDepth());
  SlideMenuBar->SetSide(*slideCamera);
  user->CreateCharaVoiceRewardList();
  LocalSave::LoadCharaVoiceReward();

  co_await LoadFigure(&Character00, DisplayedCharaID);
  // Both lists must be there before InitWindow, which reads the ladder and the practice level. All
  // of it happens before the fade in, so the wait is not seen on the page.
  co_await UpdateRewardData();
  co_await CollectPracticeReward(true);
  const bool hasCards = user->IsHaveCard_CharaID(DisplayedCharaID);
  TabAnim->GetNode()->SetActive(hasCards);
  ProfileTabModeNow = ProfileTabModeNext = hasCards ? TabMode::TRUST : TabMode::PROF;
  UpdateTabButton(ProfileTabModeNow);
  InitWindow(ProfileTabModeNow);
  co_await Root::Get()->FadeIn();
  m_Common->HeaderLeftAnimIN();
  co_await UIFade("In");

  int& guide = user->m_OneTimeMemberListStep;
  // The guide is shown only at its first step and only when transitions are not sealed. The
  // reference reads the player's own counter.
  if (Tutorial::SealTransition() || guide != Tutorial::OneTimeStep::START) co_return;
  co_await Seconds(GUIDE_WAIT);
  co_await HowToPlayStep(Tutorial::HowTo::MEMBER_LIST);
  co_await SetTutorialStep(Tutorial::MEMBER_LIST, UserData::CheckOneTimeTutorialNext(guide));
}

void CharaListTest::TakeInput() {
  // Under the dialog only the back key counts; common requests are not taken until it is closed.
  if (ProfileTabModeNow == TabMode::REWARD) {
    if (Util::IsPressEscape()) m_MainExec = MainExec::REWARD_CLOSE;
  } else if (!SlideMenuBar->TakeBackKey()) {
    TakeCommonRequest(m_MainExec);
  }
}

Step CharaListTest::LeaveStep() {
  // Here the canvases are switched off and the curtain stays open. The other ways out close it,
  // and only a plain exit, without a growth page chosen, restores the back button and fades the
  // parts first.
  if (m_CommonStatus > 0) {
    co_await UIFade("Out");
    Need("UICanvas")->SetActive(false);
    Need("SlideCanvas")->SetActive(false);
    co_return;
  }
  if (m_Slide_Status < 1) {
    m_Common->InitSelect();
    if (m_IF_Select) m_IF_Select->SetBackButton();
    co_await UIFade("Out");
  }
  co_await Root::Get()->FadeOut();
}

Step CharaListTest::ExecStep() {
  // The steps are handed back for Drive to await. Commands that finish at once break out and
  // return an empty step.
  switch (m_MainExec) {
    case MainExec::REWARD:
      return OpenRewardDialog();
    case MainExec::REWARD_CLOSE:
      return CloseRewardDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::TRUST_SORT:
      TrustWindowSort();
      break;
    case MainExec::TRUST_FILTER:
      return TrustFilterDialog();
    case MainExec::DETAIL_CARD:
      return CardDetailStep();
    case MainExec::MOVE_TAB:
      Sound::Get()->StopVoice();
      PlaySe(Se::TAB);
      return ChangeWindow(false);
    case MainExec::PLAY_VOICE:
      return PlayCharaVoice();
    case MainExec::LEFT_TAP_CHARA:
    case MainExec::RIGHT_TAP_CHARA:
      PlaySe(Se::TAB);
      // Arrow and swipe differ only in their sound; left is -1 in the list and right is 1.
      return ChangeCharacterData(m_MainExec == MainExec::LEFT_TAP_CHARA ? -1 : 1);
    case MainExec::LEFT_MOVE_CHARA:
    case MainExec::RIGHT_MOVE_CHARA:
      PlaySe(Se::COUNT);
      return ChangeCharacterData(m_MainExec == MainExec::LEFT_MOVE_CHARA ? -1 : 1);
    case MainExec::SIDE_PRACTICE:
      return SideStep(CardTopSub::SlideTypePractice);
    case MainExec::SIDE_SKILL_LORD:
      return SideStep(CardTopSub::SlideTypeSkillRoad);
    case MainExec::SIDE_BLOOMING:
      return SideStep(CardTopSub::SlideTypeBlooming);
    case MainExec::ERROR_SKILL_LORD:
      PlaySe(Se::CANCEL);
      return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR0());
    case MainExec::NONE:
    case MainExec::CLOSE:
      break;
  }
  return {};
}

// The screen ends with that page of the growth hub, once one of the member's cards is chosen for it.
Step CharaListTest::SideStep(int slideType) {
  PlaySe(Se::CHOICE);
  // Clears the former choice, so that leaving the list without picking a card cannot pass for one.
  SetSelectPracticeCardSlot_(-1, false);
  const Ref<CardList> list = CreateSubScene<CardList>();
  list->draw_chara_id = DisplayedCharaID;
  list->AddDeckRangeAllDecks().SetSelectFunc([this](int slot) {
    if (slot > 0) SetSelectPracticeCardSlot_(slot, false);
  });
  co_await DriveSubScene(list);
  // With no card chosen, -1 keeps the loop in Drive running and the screen stays.
  m_Slide_Status = selectPracticeCardSlot_ > 0 ? slideType : -1;
}

Step CharaListTest::CardDetailStep() {
  PlaySe(Se::CHOICE);
  // Slots in use start at 1; FillCard stores the tapped one before it sets the command.
  if (selectPracticeCardSlot_ < 1) co_return;
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  detail->SetCardSlot(selectPracticeCardSlot_);
  co_await FollowSubScene(detail);
  // The card may have changed in its detail view, so the visible rows are filled again.
  GetWindow(TabMode::TRUST).ScrollView.Repaint();
}

}  // namespace game
