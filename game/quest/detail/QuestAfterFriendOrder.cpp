#include "game/quest/detail/QuestAfterFriendOrder.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/card/CardIcon.h"
#include "game/frame/ScreenParts.h"
#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"
#include "game/server/DBConnect.h"
#include "game/ui/UIHelper.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(QuestAfterFriendOrder);

bool QuestAfterFriendOrder::IsDue() {
  const TemporaryData& run = *TemporaryData::Get();
  const std::shared_ptr<SupportUser>& guest = run.m_SelectSupportUser;
  return guest && guest->m_Type == SupportUser::Type::OTHER && !guest->m_IsOrderingFriend &&
         run.m_IsOrderableFriend && run.m_FrinedCnt < run.m_FrinedMax;
}

void QuestAfterFriendOrder::InitMain(const Node& window, const SupportUser& guest) {
  const TemporaryData& run = *TemporaryData::Get();
  const auto write = [&](const char* path, const std::string& text) {
    window.Need<Label>(path)->SetText(text);
  };
  window.Need<CardIcon>("card_icon")->Show(OwnLoader(), guest.m_CardID, guest.m_ImageNo);
  write("txt_CardLv", Format("Lv{0}", guest.m_CardLv));
  write("txt_UserName", guest.m_UserName);
  write("Values/Melody/Value", Util::CommaString(guest.m_Melody));
  write("Values/Rhythm/Value", Util::CommaString(guest.m_Rhythm));
  write("Values/Harmony/Value", Util::CommaString(guest.m_Harmony));
  write("txt_Total_Num", Util::CommaString(guest.m_Total()));
  write("txt_PlayerRank_Num", Util::CommaString(guest.m_PlayerRank));
  write("txt_LatestLogin_time", Date::DifferenceTime(guest.m_LastLogin, Util::SvrDate()));
  write("txt_Info_friend_Num", Format("{0}/{1}人", run.m_FrinedCnt, run.m_FrinedMax));
  BindButton(&window, "Btn_OK", m_MainExec, MainExec::OK);
  BindButton(&window, "Btn_Cancel", m_MainExec, MainExec::NG);
}

Step QuestAfterFriendOrder::Drive() {
  const TemporaryData& run = *TemporaryData::Get();
  const std::shared_ptr<SupportUser> guest = run.m_SelectSupportUser;
  if (!guest || guest->m_Type != SupportUser::Type::OTHER || run.m_FrinedCnt >= run.m_FrinedMax) co_return;
  const Ref<Animator> window = Need<Animator>("UICanvas/FriendApplicationDialog");
  InitMain(*window->GetNode(), *guest);
  PlaySe(Se::OPEN);
  co_await Open(window);

  while (m_MainExec == MainExec::NONE) {
    co_await NextFrame();
    if (Util::IsPressEscape()) m_MainExec = MainExec::NG;
  }
  if (m_MainExec == MainExec::NG) {
    PlaySe(Se::CANCEL);
    co_await Close(window);
    co_return;
  }

  PlaySe(Se::CHOICE);
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->SendOrderFriends(guest->m_ShowID));
  if (connect->m_Status != DBConnect::Status::SUCCESSED) co_await ConnectErrorDialogStep(connect);
  const int code = connect->m_ResultCode;
  co_await UIHelper::WaitAnimation(window, "Out");
  window->GetNode()->SetActive(false);
  co_await ResultStep(code, guest->m_UserName);
}

Step QuestAfterFriendOrder::ResultStep(int code, std::string name) {
  using Code = DBConnect::FRIEND_RESULT;
  name = Util::PlainName(std::move(name));
  std::string text = Format("無法申請。({0})", code);
  if (code == Code::NORMAL_TERMINATION)
    text = Format(R"(已向 <color="#feffba">{0}</color> 發送好友邀請。)", name);
  if (code == Code::TARGET_FRIEND_COUNT_OVER)
    text = Format("<color=\"#feffba\">{0}</color> 的好友數已達上限\n無法發送好友申請。", name);
  if (code == Code::OWN_FRIEND_COUNT_OVER) text = "您的好友已經坐滿了，\n無法發送好友申請。";

  const Ref<Animator> window = Need<Animator>("UICanvas/Result");
  window->Need<Label>("Plate/Text")->SetText(text);
  window->GetNode()->SetActive(true);
  PlaySe(Se::OPEN);
  co_await UIHelper::WaitAnimation(window, "In");
  co_await WaitForOk(window->Need<UIOCommonButton>("Btn_OK"));
  PlaySe(Se::DECISION);
  co_await Close(window);
}

}  // namespace game
