/*
 * Gets the home screen ready: server calls run one after another, their replies go into the user
 * data, and banners, background and movie are then built from what arrived. Replies share one
 * object on the connection, so a reply is read before the next request goes out. Logging in adds a
 * chain of its own, with login bonuses, the birthday, campaign stories and benefits; the screens
 * in it come up through a common wrapper that puts the cover back if it was there before. The
 * survey check is also used later to refresh its button.
 */
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/home/Mypage.h"
#include "game/home/data/MPoster.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MSurveyManage.h"
#include "game/mission/login/LoginBonus2.h"
#include "game/player/FreePracticeData.h"
#include "game/player/LocalSave.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/ReviewCalls.h"
#include "game/server/calls/ShopCalls.h"
#include "game/shop/GemGoodsList.h"
#include "game/shop/data/MPaymentSubscription.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/title/PlayerBirthday.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Clocks.h"
#include "game/util/DebugFlag.h"

namespace game {
namespace {

UserData& User() {
  return *UserData::Get();
}
// A reference to the connection's one reply object, not a copy. What it holds must be taken out
// before the next call is awaited.
const JSON2Object& Reply() {
  return DBConnect::Get()->m_ResponseJson;
}

}  // namespace

// --- Before the screen comes in ---

Step Mypage::StartDrive() {
  DBConnect* connect = DBConnect::Get();
  SceneCanvasGroup->SetAlpha(Root::Get()->IsFade() ? 1 : 0);
  RankCamera->SetDepth(SceneBase::m_CurrentScene->m_CommonDepth() + 0.5f);  // before the header's shade
  m_Common->ChangeHeaderNormal();
  m_Common->HeaderLeftAnimDefaultOUT();
  LocalSave::LoadMemberListNumber();
  Root::Get()->SetConnectingEffect(true);

  co_await GetItemShopStep();
  co_await FetchGemLineUp();
  LoadMarks();
  if (!Tutorial::SealLoginBonus()) co_await LoginCheck();
  playMypageBgm();
  if (ConstData::ServerVersion >= ConstData::Version_1_06_00) co_await CheckSurveyConnect();
  co_await Checked(connect->SendCheckFriendIncentive());
  m_FriendReward = DBConnect::GetCheckFriendIncentiveReceive(Reply());
  if (m_FriendReward && m_FriendReward->affrpt > 0) User().SetFriendPoint(m_FriendReward->affrpt);
  co_await Checked(connect->GetHomeInfo());
  User().LoadHomeInfoDB(Reply());
  // From server version 1.13.00 on, the rewards are asked for even while the tutorial seals
  // events; EventJumpStep uses the same limit.
  if (!Tutorial::SealEvent() || ConstData::ServerVersion >= ConstData::Version_1_13_00) {
    co_await Checked(connect->CheckEventRankingReward());
    m_EventRewardList = User().CheckEventRewardDB(Reply());
  }
  if (!Tutorial::SealTransition() && !Tutorial::SealFreePractice()) co_await FreePracticeStep();

  m_Common->InitSelect();
  BannerTime = MasterData::Texts().banner_move();
  co_await GetGachaList({});
  SetBannerData();
  SetBigBannerData();
  m_obj_banner->SetActive(!BannerData.empty());
  BuildUpBannerPageMarks();
  UpdateBannerPageMarks();
  InitMainStep();
  co_await UpdateReadEventStory();
  InitEventBanner();
  co_await LoadCharacterMovie();
  co_await UpdateBackgroundImg();
  if (IsMovieShown()) SetCenterBgImage(false);

  if (!User().isEndLoginOutConnect) {
    co_await connect->LoginOut();
    User().isEndLoginOutConnect = connect->IsCompleted();  // else it is told at the next start
  }
  Root::Get()->SetConnectingEffect(false);
  co_await NextFrame();
  upDateBannerBuckImg();
  UpdateCommon();
  setNewMarkuio();
  if (!Tutorial::SealPoster()) {
    const Row<MPoster::One> poster = MasterData::Find(&MasterData::mPoster, User().PosterId);
    if (poster) Root::Get()->m_CardSvrAssetMgr->RequestTexture(Address::StoryStillThumb(poster->thumb_id));
  }
}

Step Mypage::GetItemShopStep() {
  return FetchGemGoodsList();
}

void Mypage::LoadMarks() {
  User().LoadShopCheckFlag();
  User().LoadScoutCheckFlag();
  User().LoadLuckyBagBadgeErasedFlag();
  User().LoadTempAvatarDeckInfo();
  User().LoadAvatarForceCancelFlags();
  User().LoadAvatarForceCancelFlagsInFreePracticeDeck();
}

Step Mypage::FreePracticeStep() {
  co_await Checked(DBConnect::Get()->GetFreePractice());
  FreePracticeData::Get()->LoadFreePracticeDB(Reply());
  co_await Checked(DBConnect::Get()->GetFreePracticeDeckList());
  FreePracticeData::Get()->LoadFreePracticeDeckDB(Reply());
}

// --- What the day brings. The server decides what is due ---

Step Mypage::LoginCheck() {
  UserData::Login_& login = User().login;
  LocalSave::LoadLogin();
  login.Clear();
  const Date now = Util::JapaneseDate(), before(login.pre_login_date);
  // Month and year both count: going from May to June sets the flag, and so does going from one
  // May to the next, while two logins in the same May do not. MonthlyRecommendStep clears it.
  if (before.Month() != now.Month() || before.Year() != now.Year()) login.is_disp_monthly_recom = true;
  login.pre_login_date = now.ToFormattedString();

  co_await LoginBonusCheckStep();
  // With last year stored the test can hold; this year is then written, and the next login finds
  // the two equal, so the birthday comes up once a calendar year at most.
  if (login.last_bthday_year < now.Year() && IsCheckBirthday()) {
    // Before its story, which may not be to be had: the way there leads to the title.
    login.last_bthday_year = now.Year();
    LocalSave::SaveLogin();
    co_await PlayerBirthdayStep(true);
  }
  co_await CampaignStoryStep();
  // Comes after the stories, so without a birthday this is the first save in this routine to hold
  // the new login date and the bonus hours.
  LocalSave::SaveLogin();
  co_await LoginBenefitStep();
}

Step Mypage::LoginBonusCheckStep() {
  co_await Checked(
      DBConnect::Get()->CheckLoginBonus(DebugFlag::Value(DebugFlag::Type::EVERYTIME_LOGINBONUS)));
  // Read once for the whole list, so that entries do not get different hours when the clock turns
  // during the loop.
  const Date now = Util::JapaneseDate();
  for (const JSON2Object& bonus : ReadObjects(Reply(), "loginBonusList")) {
    const int id = bonus.getInt("id");
    User().login.SetHour(id, now.Day(), now.Hour());
    User().AddLoginBonus(id, bonus.getInt("day"), true);
  }
  for (const JSON2Object& total : ReadObjects(Reply(), "itemaddups")) {
    User().SetTotalItem(total.getInt("id"), total.getInt("addup"));
  }
  SendAchievement(Reply(), false);
  User().UpdateLoginBonusDB(Reply());
  if (User().IsExistLoginBonus()) co_await InFrontStep(DriveSubScene<LoginBonus2>());
}

Step Mypage::PlayerBirthdayStep(bool isFirst) {
  Ref<PlayerBirthday> screen = CreateSubScene<PlayerBirthday>();
  screen->m_First = isFirst;
  co_await InFrontStep(screen->Drive());
  m_CommonStatus = screen->m_CommonStatus;
  ReleaseSubScene(screen);
}

Step Mypage::CampaignStoryStep() {
  const std::shared_ptr<MCampaign> campaigns = MasterData::Get()->mCampaign;
  if (!campaigns) co_return;
  for (const Row<MCampaign::One>& campaign : campaigns->GetCampaignType(MCampaign::CAMPAIGN_STORY)) {
    if (User().CheckCampaign(campaign->id) < 0 || User().IsReadStory(campaign->val1, campaign->val2))
      continue;
    if (!campaign->IsNowWithinRegistDate() || !campaign->IsNowWithinLoginDate()) continue;
    co_await Until([this] { return !m_IsChangeBgm; });
    // Type and id are packed into one number as type times DIGITS plus id. If DIGITS were 1000,
    // type 3 and id 12 would give 3012, so ids must stay below DIGITS.
    co_await InFrontStep(DueStoryStep(campaign->val1 * MStorySubEventData::DIGITS + campaign->val2));
  }
}

Step Mypage::LoginBenefitStep() {
  DBConnect* connect = DBConnect::Get();
  const std::vector<Row<MPaymentSubscription::One>> passes =
      MasterData::Get()->mPaymentSubscription->GetList();
  // Without any pass in the tables the subscription calls are left out. Otherwise just the first
  // pass is asked about, and its gifts are loaded before a further call can replace the reply.
  if (!passes.empty()) {
    co_await Checked(connect->CheckSubscriptionLoginBenefit(passes.front()->id));
    User().LoadAddGiftsDB(Reply());
    if (!User().nowSubscriptionList) User().nowSubscriptionList = std::make_shared<NowSubscriptionList>();
    co_await User().nowSubscriptionList->Connect();
  }
  co_await Checked(connect->CheckCardLoginBenefit());
  User().LoadAddGiftsDB(Reply());
}

// Screens before the home screen is ready take the cover away; it comes back for the rest.
Step Mypage::InFrontStep(Step screen) {
  // Remembered because the screen may lift the cover itself. If it was down before and is up
  // afterwards, it is lowered again; if the screen left it down, a second fade is spared.
  const bool wasCovered = Root::Get()->IsFade();
  Root::Get()->SetConnectingEffect(false);
  co_await std::move(screen);
  if (wasCovered && !Root::Get()->IsFade()) co_await FadeOut();
}

// --- Surveys ---

Step Mypage::CheckSurveyConnect() {
  DBConnect* connect = DBConnect::Get();
  co_await Checked(connect->GetSurveyList());
  connect->ReceiveSurvey(Reply());
  UpdateSurvey();
}

void Mypage::UpdateSurvey() {
  const auto& surveys = DBConnect::Get()->surveys;
  const std::shared_ptr<MSurveyManage> looks = MasterData::Get()->mSurveyManage;
  const bool isOpen = surveys && !surveys->empty() && looks;
  m_SurveyButton->GetNode()->SetActive(isOpen);
  if (!isOpen) return;
  // Just the first survey gets the button. The id is copied into the click handler, so a later
  // list cannot change what an existing handler opens.
  const int id = surveys->front().survey_id;
  m_SurveyButton->SetOnClick([this, id] {
    if (!m_isButtonActive || mypageExec_ != MypageExec::NONE) return;
    m_SelectSurveyID = id;
    setScene(MypageExec::SURVEY);
  });
  // The default picture goes in first, so the button does not keep an old banner until the new one
  // has loaded.
  m_SurveyImage->SetTexture(m_DefaultSprite->texture);
  LoadAddressableTexture(Root::Get()->m_HomeSvrAssetMgr, m_SurveyImage, looks->GetBannerName(id), "survey");
}

}  // namespace game
