/*
 * Writes what UserData knows onto the home screen: the counts of waiting presents, missions, news
 * and birthday events, and the player's name, rank and progress. The counts go through
 * Badge::Show, which needs the nodes that Bind has looked up.
 */
#include "game/home/Mypage.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"

namespace game {

// --- What waits ---

void Mypage::Badge::Bind(const Node& button) {
  m_Count = button.Need("badge_count");
  m_New = button.Need("badge_new");
  m_Text = m_Count->Need<Label>("Label");
  Show(0);
}

void Mypage::Badge::Show(int count) {
  constexpr int MOST = 99;
  m_Count->SetActive(count > 0);
  m_New->SetActive(count > 0);
  // 99 is still written as a number, 100 becomes the fixed text. At 0 the label keeps its old
  // text, for it is hidden.
  if (count > 0) m_Text->SetText(count > MOST ? STR_TABLE::HOME_TXT_REWARD_MAX() : std::to_string(count));
}

void Mypage::setNewMarkuio() {
  const UserData& user = *UserData::Get();
  m_ui_badge_present.Show(static_cast<int>(user.giftItem.Count()));
  m_ui_badge_mission.Show(user.missionCount);
  m_ui_badge_news.Show(user.newsNotReadCount);
  UpdateBDBadge();
}

void Mypage::UpdateBDBadge() {
  if (IsCheckBirthday()) m_ui_badge_birth.Show(CountNoReadBDEvent());
}

// Who was born on 29 February celebrates on 1 March in common years.
bool Mypage::IsCheckBirthday() {
  constexpr int LEAP_DAY = 229, DAY_AFTER = 301;
  const Date now = Util::JapaneseDate();
  // Month and day make one number, so 1 March is 301, and UserData keeps the birthday in the same
  // form.
  const int today = now.Month() * 100 + now.Day(), birthday = UserData::Get()->birthday;
  if (birthday == today) return true;
  return birthday == LEAP_DAY && today == DAY_AFTER && !Util::IsLeapYear(now.Year());
}

int Mypage::CountNoReadBDEvent() {
  UserData& user = *UserData::Get();
  if (user.player_bd.list.empty()) LocalSave::LoadPlayerBirthdayInfo();
  const std::shared_ptr<MChara> characters = MasterData::Get()->mChara;
  return static_cast<int>(std::ranges::count_if(user.player_bd.list, [&](const auto& event) {
    const Row<MChara::One> character = characters->Get(event.id);
    // The character is tested for null before use, since the master data may lack the event's id.
    return !event.mark && user.GetCharaStartus(event.id) && character && character->IsImplementation();
  }));
}

// --- The rank ---

void Mypage::UpdateCommon() {
  constexpr int MOST = 99;  // also when the next rank is reached
  const UserData& user = *UserData::Get();
  const int next = user.PlayerNextFullExp();
  // Without points to reach, the bar stays empty and nothing is divided by zero. With 150 of 600
  // the share is 0.25, shown as 25%.
  const float share =
      next < 1 ? 0 : std::clamp(static_cast<float>(user.playerExp) / static_cast<float>(next), 0.0f, 1.0f);
  TextExtensions::SetScaledText(*m_txt_name, user.user_name);
  m_txt_rank->SetText(std::to_string(user.playerLv));
  m_txt_rank_next->SetText(Format("{0}%", std::min(ToInt(share * 100), MOST)));
  m_ui_rank_gage_bar->SetFillAmount(share);
}

}  // namespace game
