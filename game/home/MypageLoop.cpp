/*
 * Runs the home screen from its opening to the moment the player leaves. MainStep first plays the
 * opening, with its guides and dialogs, then repeats PassStep once a frame until m_IsEnd. Buttons
 * and banners do not act by themselves: they leave a command in mypageExec_ or a jump in
 * mMyPageBannerMove, and a pass picks these up one at a time. Whatever leads to another screen
 * sets m_CommonStatus above 0, and that ends the loop.
 */
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/WebPages.h"
#include "game/home/Mypage.h"
#include "game/home/data/MypageBanner.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/ScreenPoints.h"

namespace game {

using Status = Common::Status;

// --- What comes before the player's turn ---

Step Mypage::MainStep() {
  m_IsEnd = false;
  // The opening may itself set m_IsEnd, and then the loop below does not run at all.
  co_await OpeningStep();
  while (!m_IsEnd) {
    co_await PassStep();
    // A pass with nothing to do waits for nothing, so this gives the frame back to the engine.
    if (!m_IsEnd) co_await NextFrame();
  }
  m_isButtonActive = false;
}

// Shows what is due one thing after another, and gives the buttons to the player at the very end.
// The quest guide leaves before that, so its buttons stay dead.
Step Mypage::OpeningStep() {
  UserData& user = *UserData::Get();
  // Asked anew before each dialog: once a step has left a command, the remaining dialogs are
  // skipped and the first pass carries the command out.
  const auto isFree = [this] { return !Tutorial::SealTransition() && mypageExec_ == MypageExec::NONE; };
  m_Common->isButtonActive = m_isButtonActive = false;
  if (IsMovieShown()) SetCenterBgImage(true);
  co_await UIFadeIn();
  co_await MovieFailedStep();
  if (JumpData::IsMissionMenu()) {  // who was sent from a mission comes back to the missions
    // Cleared at once, so that the next visit opens in the usual way.
    JumpData::MissionMenuJump(false);
    Root::Get()->FadeActive(false);
    if (!Tutorial::SealTransition()) co_await FriendBonusStep();
    m_IsMissionSilent = true;
    setHukidashiMessage(false);
    BottomLeftHukidashiAnim->Play("AlphaIn", 0);
    setScene(MypageExec::MOVE_MISSION);
    m_Common->isButtonActive = m_isButtonActive = true;
    // Guides and dialogs are passed over on this way, which is why the buttons had to be switched
    // on just above.
    co_return;
  }
  OpenBalloon();

  if (!Tutorial::SealTransition()) co_await FriendBonusStep();
  if (user.m_TutorialStep == Tutorial::Step::HOME_FIRST) {
    co_await Tutorial_NavigationQuest();
    m_IsEnd = true;
    co_return;
  }
  if (user.m_TutorialStep == Tutorial::Step::MISSION) co_await Tutorial_NavigationMission();
  if (user.m_TutorialStep == Tutorial::Step::GET_GIFT) co_await Tutorial_NavigationGift();
  // The seal on events holds these two back just for servers older than Version_1_13_00.
  if (!Tutorial::SealEvent() || ConstData::ServerVersion >= ConstData::Version_1_13_00) {
    co_await CheckEventEndStory();
    co_await EventRewardDialogStep();
  }
  if (!Tutorial::SealTransition()) co_await GachaPointDialogStep();
  if (isFree() && user.login.is_disp_monthly_recom) co_await MonthlyRecommendStep();
  if (isFree() && !user.isEndBigBanner) co_await BigBannerStep();
  if (isFree()) co_await StoryUnlockDialog(-1);
  // A type of 1 or more means a banner jump is already waiting. It goes first, in the first pass.
  if (isFree() && user.mMyPageBannerMove.type < 1) co_await OneTimeGuideStep();
  m_Common->isButtonActive = m_isButtonActive = true;
}

void Mypage::OpenBalloon() {
  if (rec_mypageExec_ == MypageExec::MESSAGE_CHANGE) resScene(MypageExec::NONE);  // she speaks now
  const CardPtr card = CenterCard();
  // The sparkle belongs to the still of a rare card. Under a film it stays off until MovieEndStep.
  if (!IsMovieShown() && card && IsRare(*card)) ShowSparkle(true);
  // During a film that plays once the balloon stays shut; MovieEndStep opens it.
  if (IsOneShotMovie()) return;
  setHukidashiMessage(UserData::Get()->m_TutorialStep != Tutorial::Step::HOME_FIRST);
  BottomLeftHukidashiAnim->Play("AlphaIn", 0);
}

// Shows each explanation once. The step is stored after the explanation has been shown, so a
// player who leaves in the middle gets it again.
Step Mypage::OneTimeGuideStep() {
  constexpr int DRAW_TOKEN = 12;  // a kind of item
  UserData& user = *UserData::Get();
  if (!Tutorial::SealAchievement() && user.m_OneTimeAchievementStep != Tutorial::OneTimeStep::END) {
    co_await HowToPlayStep(Tutorial::HowTo::ACHIEVEMENT, true);
    co_await SetTutorialStep(Tutorial::ACHIEVEMENT,
                             UserData::CheckOneTimeTutorialNext(user.m_OneTimeAchievementStep));
  }
  // An item counts if some are left and the master data knows it. An entry with num 0 does not
  // bring up the guide.
  const bool hasToken = std::ranges::any_of(user.GetHaveItems(), [](const auto& held) {
    const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, held->item_id);
    return held->num > 0 && item && item->item_type == DRAW_TOKEN;
  });
  if (hasToken && !Tutorial::SealItemGacha() && user.m_OneTimeItemGachaStep != Tutorial::OneTimeStep::END) {
    co_await HowToPlayStep(Tutorial::HowTo::ITEM_GACHA(), true);
    co_await SetTutorialStep(Tutorial::ITEM_GACHA,
                             UserData::CheckOneTimeTutorialNext(user.m_OneTimeItemGachaStep));
  }
}

// --- The player's turn ---

Step Mypage::PassStep() {
  // Takes a back press remembered by MoveStep, or one made in this frame. An active FilterCanvas
  // means full screen, where back brings the controls home and the pass goes on; otherwise it asks
  // whether to quit.
  if (std::exchange(m_IsBackPressed, false) || Util::IsPressEscape()) {
    if (!FilterCanvas->Active()) {
      co_await QuitStep();
      co_return;
    }
    setCommonDrawFlag(true);
  }
  co_await CommonStep();
  if (m_IsEnd) co_return;
  // BannerJumpStep either sets a status, which ends the screen here, or leaves a command that is
  // carried out further down in this same pass.
  if (UserData::Get()->mMyPageBannerMove.type > 0) {
    co_await NextFrame();
    co_await BannerJumpStep();
    if (m_CommonStatus > 0) {
      Sound::Get()->StopVoice();
      m_IsEnd = true;
      co_return;
    }
  }
  const std::int64_t now = Util::CurrentTimeSeconds();
  if (now - AutoBannerTime >= BannerTime) {
    // Set to now instead of moved on by BannerTime, so a long dialog is followed by one turn and
    // not by several in a row. The time restarts even when there is a single banner and nothing
    // turns.
    AutoBannerTime = now;
    if (BannerData.size() > 1) co_await MoveStep(TurnBannerStep(1));
  }
  // The player's end handler just raises a flag. The change itself happens here, where no other
  // step is running.
  if (m_isMovieEnd && IsMovieShown()) co_await MoveStep(MovieEndStep());
  if (m_hasMovieCome) co_await MoveStep(LateMovieStep());
  // If back was pressed during one of the movements above, the command stays where it is and the
  // next pass answers the key first.
  if (mypageExec_ != MypageExec::NONE && !m_IsBackPressed) {
    UserData::Get()->mMyPageBannerMove.Init();
    co_await ExecStep(mypageExec_);
    // Cleared after the command and not before it: the handlers made in BindButtons take a tap
    // only while this is NONE, so taps during a command are dropped.
    mypageExec_ = MypageExec::NONE;
    m_IsEnd = m_IsEnd || m_CommonStatus > 0;
    if (m_IsEnd) co_return;
  }
  co_await MovieFailedStep();
  // A command noted in rec_mypageExec_ moves up for the next pass once nothing else is waiting.
  if (mypageExec_ == MypageExec::NONE) mypageExec_ = std::exchange(rec_mypageExec_, MypageExec::NONE);
}

// Returns to the home screen when the player says no.
Step Mypage::QuitStep() {
  const auto quits = std::make_shared<bool>(false);
  co_await YesNoDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::SYS_CONTENT_APP_QUIT()},
                           [quits] { *quits = true; });
  if (!*quits) co_return;
  co_await Root::Get()->TitleFadeOut();
  Util::ApplicationQuit();
}

Step Mypage::CommonStep() {
  m_Common->UpdateUserData();
  if (ProcCommon()) UserData::Get()->mMyPageBannerMove.Init();  // of a banner tapped before
  if (m_CommonLocalState == Common::LocalState::DIA_SHOP) {
    co_await BuyDialog();
    setNewMarkuio();
  } else if (m_CommonLocalState == Common::LocalState::HEAL_STAMINA) {
    // Just asks for it. The command runs later in this pass, unless a status ends the screen
    // first.
    setScene(MypageExec::HEAL_STAMINA);
  }
  // Below 1 means the player stays here.
  if (m_CommonStatus < 1) co_return;
  PlayFooterVoice();
  m_IsEnd = true;
}

// What moves by itself for a moment. The back key counts when it is over.
Step Mypage::MoveStep(Step movement) {
  // Runs the movement as a routine of its own, so that this loop can look at the back key in each
  // frame. A press in the middle would be lost otherwise, as PassStep is not running its own check
  // then.
  const Routine moving = StartRoutine(std::move(movement));
  while (moving.IsRunning()) {
    co_await NextFrame();
    m_IsBackPressed = m_IsBackPressed || Util::IsPressEscape();
  }
}

// Direction 1 goes to the next banner, -1 to the one before: with 3 banners, -1 from index 0 gives
// (0 - 1 + 3) % 3 = 2. The list must not be empty, since its size is the divisor; the callers ask
// for more than one.
Step Mypage::TurnBannerStep(int direction) {
  const int count = static_cast<int>(BannerData.size());
  banner_idx = (banner_idx + direction + count) % count;
  UpdateBannerPageMarks();
  co_await UIHelper::WaitAnimation(m_DeckListBannerAnimator,
                                   direction > 0 ? "banner_anim_left" : "banner_anim_right");
  // The strip jumps back to its resting place and gets its new pictures with no frame between, so
  // the jump is not seen.
  m_DeckListBannerAnimator->Play("banner_anime_default", 1);
  upDateBannerBuckImg();
  co_await NextFrame();
}

Step Mypage::MovieEndStep() {
  // Lowered before the first wait, so the end of one film is answered once.
  m_isMovieEnd = m_isMovieLoop = false;
  co_await MovieWhiteOutIn();
  ShowSparkle(true);
  setHukidashiMessage(true);
  co_await openHukidashiMessage();
}

Step Mypage::MovieFailedStep() {
  // Takes the film out while reading it, so each failure is told one time.
  if (const auto film = std::exchange(m_FailedMovie, {})) co_await SimpleDialogStep(WhyMissing(*film));
}

// --- Commands ---

Step Mypage::ExecStep(MypageExec exec) {
  using Exec = MypageExec;
  Sound* sound = Sound::Get();
  // Carries out one command to its end. Screens that open over the home screen are awaited here; a
  // command that leaves it just sets m_CommonStatus, which PassStep checks afterwards.
  switch (exec) {
    case Exec::MOVE_BIRTHDAY:
      sound->PlaySe(Sound::Se::CATEGORY_OK);
      co_await PlayerBirthdayStep(false);
      UpdateBDBadge();
      break;
    case Exec::MOVE_MISSION:
      co_await MissionStep();
      break;
    case Exec::MOVE_PRESENTBOX:
      // The guide is over once the box opens: the tutorial moves on, and the front canvas that
      // SetUp put up for it goes away.
      if (UserData::Get()->m_TutorialStep == Tutorial::Step::GET_GIFT) {
        UserData::Get()->TutorialNext();
        FrontCanvas->SetActive(false);
      }
      co_await GiftStep();
      break;
    case Exec::MOVE_NEWS:
      co_await NewsStep();
      break;
    case Exec::MOVE_MYPAGESETTING:
      sound->PlaySe(Sound::Se::CATEGORY_OK);
      co_await MyPageSettings();
      break;
    case Exec::MOVE_PROFILE:
      sound->PlaySe(Sound::Se::CATEGORY_OK);
      co_await MyProfileStep();
      setNewMarkuio();
      break;
    case Exec::MOVE_DEBUG:
      m_CommonStatus = Status::JUMP_DEBUG;
      break;
    case Exec::LEFT_MOVE_BG_IMAGE:
    case Exec::RIGHT_MOVE_BG_IMAGE:
      sound->PlaySe(Sound::Se::COUNT);
      // The direction lies in the command itself. MoveStep around it keeps a back press made
      // during the slide.
      co_await MoveStep(ChangeBackground(exec));
      break;
    case Exec::LEFT_TAP_BG_IMAGE:
    case Exec::RIGHT_TAP_BG_IMAGE:
      sound->PlaySe(Sound::Se::TAB);
      co_await MoveStep(ChangeBackground(exec));
      break;
    case Exec::LEFT_MOVE_BANNER_IMAGE:
    case Exec::RIGHT_MOVE_BANNER_IMAGE:
      sound->PlaySe(Sound::Se::COUNT);
      // LEFT names the way the strip moves, so it brings the next banner, +1, and RIGHT the one
      // before.
      if (BannerData.size() > 1)
        co_await MoveStep(TurnBannerStep(exec == Exec::LEFT_MOVE_BANNER_IMAGE ? 1 : -1));
      break;
    case Exec::LEFT_TAP_BANNER_IMAGE:
    case Exec::RIGHT_TAP_BANNER_IMAGE:
      sound->PlaySe(Sound::Se::TAB);
      if (BannerData.size() > 1)
        co_await MoveStep(TurnBannerStep(exec == Exec::LEFT_TAP_BANNER_IMAGE ? 1 : -1));
      break;
    case Exec::MESSAGE_CHANGE:
      // While a film plays once she stays silent, as in OpenBalloon.
      if (!IsOneShotMovie()) setHukidashiMessage(true);
      break;
    case Exec::BUTTON_BASE_OPERATION_OPEN:
    case Exec::BUTTON_BASE_OPERATION_CLOSE:
      // Stored at once. InitMainStep loads it on the next visit.
      UserData::Get()->mypageBtnOpen_ = exec == Exec::BUTTON_BASE_OPERATION_OPEN;
      UserData::Get()->SaveBtnState();
      break;
    case Exec::DIA_SHOP:
      co_await BuyDialog();
      setNewMarkuio();
      break;
    case Exec::HEAL_STAMINA:
      co_await HealStaminaStep();
      setNewMarkuio();
      break;
    case Exec::FULL_SCREEN:
      // The way back is the button on FilterCanvas or the back key.
      setCommonDrawFlag(false);
      break;
    case Exec::EVENT_JUMP:
      co_await EventJumpStep();
      break;
    case Exec::MONTHLY_PASS_SHOP:
      co_await MonthlyPassStep();
      break;
    case Exec::SURVEY:
      co_await SurveyStep(m_SelectSurveyID);
      break;
    case Exec::NONE:
    case Exec::MOVE_USER:
    case Exec::IN:
    case Exec::OUT:
      break;
  }
}

// --- Where a tapped banner leads ---

// Draws and shop read the banner themselves: it stays for them.
Step Mypage::BannerJumpStep() {
  using Jump = MypageBanner::Jump;
  records::MyPageBannerMove& move = UserData::Get()->mMyPageBannerMove;
  const Row<MypageBanner::One> banner = MasterData::Find(&MasterData::mMypageBanner, move.MypageBannerId);
  const int kind = move.type;
  // Leaves the banner's kind, and its value if wanted, for the screen that opens next. Without a
  // banner row the value in JumpData stays as it was.
  const auto pass = [&banner, kind](bool withValue = true) {
    JumpData::Get()->banner_jump_param = kind;
    if (withValue && banner) JumpData::Get()->banner_jump_param_str = banner->val;
  };
  switch (kind) {
    case Jump::GACHA:
      m_CommonStatus = Status::JUMP_GACHA;
      // Returns instead of breaking, because the Init at the end would wipe the banner that the
      // next screen reads.
      co_return;
    case Jump::SHOP_TOP:
    case Jump::SHOP:
      m_CommonStatus = Status::JUMP_SHOPTOP;
      co_return;
    case Jump::EVENT:
      pass();
      setScene(MypageExec::EVENT_JUMP);
      break;
    case Jump::NOTICE:
      // Without its row there is no notice to open, so the tap ends in the reset below.
      if (!banner) break;
      pass();
      setScene(MypageExec::MOVE_NEWS);
      break;
    case Jump::MISSION:
      pass();
      // With no row to give a value, "1" is passed in its place.
      if (!banner) JumpData::Get()->banner_jump_param_str = "1";
      setScene(MypageExec::MOVE_MISSION);
      break;
    case Jump::QUEST_GOTOCHI_TOP:
    case Jump::QUEST_GOTOCHI:
      // While the seal holds, the player gets a message and no status is set, so the home screen
      // goes on.
      if (Tutorial::SealLocalQuest()) {
        co_await NormalDialogStep(STR_TABLE::MISN_HEADING_LOCK(), STR_TABLE::MISN_CONTENT_JUMP_ERROR0());
        break;
      }
      // The top page needs the kind alone; a certain quest needs the banner's value too.
      // QUEST_MAIN and CHANGE_CHAPTER below differ in the same way.
      pass(kind == Jump::QUEST_GOTOCHI);
      m_CommonStatus = Status::JUMP_QUEST;
      break;
    case Jump::DIA_TOP:
    case Jump::DIA:
      setScene(MypageExec::DIA_SHOP);
      break;
    case Jump::QUEST_TOP:
      m_CommonStatus = Status::JUMP_QUEST;
      break;
    case Jump::MEMBERTOP:
      m_CommonStatus = Status::JUMP_CARD;
      break;
    case Jump::QUEST_MAIN:
    case Jump::CHANGE_CHAPTER:
      pass(kind == Jump::QUEST_MAIN);
      m_CommonStatus = Status::JUMP_QUEST;
      break;
    case Jump::SKILLROAD:
      if (Tutorial::SealSkillRoad()) {
        co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR0());
        break;
      }
      pass();
      m_CommonStatus = Status::JUMP_CARD;
      break;
    case Jump::PRACTICE_MEMBER:
    case Jump::MEMBER_GIFT:
      pass(false);
      m_CommonStatus = Status::JUMP_CARD;
      break;
    case Jump::OPEN_LUCKY_BAG:
      pass(false);
      m_CommonStatus = Status::JUMP_MENU;
      break;
    default:
      break;
  }
  // A type left above 0 would start the same jump again, for instance after the message for a
  // sealed quest.
  move.Init();
}

}  // namespace game
