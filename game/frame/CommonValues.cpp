/*
 * Writes the player's sums, stamina and marks into the header and footer, and fills the panel of
 * draw screens. UpdateUserData leads: sums and footer badges are rewritten only after isUpdateFlag
 * was raised, while stamina and the visit and practice marks are gone through on each call. The
 * sums come first because they choose commonHeaderMemberBaseTf, the member header's layout,
 * through which the stamina code then writes. GachaPoint stands apart: it looks up its labels
 * once, when built, and shows what its owner hands it.
 */
#include "engine/ui/Label.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Common.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/FreePracticeData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuest.h"
#include "game/ui/Gauge.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

std::string Capped(int value) {
  return Util::CammaText(std::min(value, Common::MAX_VALUE));
}

// An event that begins with a story, whichever way one comes to it.
bool HasOpeningStory(const MEventList::One& event) {
  if (event.start_story > 0) return true;
  const auto stages = event.GetEventQuestStages(*MasterData::Get()->mMainQuest);
  return std::ranges::any_of(stages, [](const auto& stage) { return stage->start_event_story > 0; });
}

bool IsEventStoryOpen() {
  const MasterData& master = *MasterData::Get();
  if (!master.mEventSchedule || !master.mEventList) return false;
  return std::ranges::any_of(master.mEventSchedule->GetOpendSchedule(Util::JapaneseDate()),
                             [&](const auto& schedule) {
                               // A schedule may name an event that the list lacks; the empty row
                               // then counts as no story.
                               const Row<MEventList::One> event = master.mEventList->Get(schedule->event_id);
                               return event && HasOpeningStory(*event);
                             });
}

}  // namespace

void Common::UpdateUserData() {
  const UserData* user = UserData::Get();
  // Reading the flag also lowers it, so one raise gives one rewrite and not one for each call.
  if (std::exchange(isUpdateFlag, false) && user) {
    const std::string coin = Capped(user->coin());
    commonHeaderNormalRect_->Need<Label>("HeaderBase/Dia")->SetText(coin);
    UpdateBadges();
    if (commonHeaderDiaShopRect_->Active()) {
      m_DiaShopCoinText->SetText(coin);
      m_DiaShopPaymentText->SetText(Capped(user->payment));
      m_DiaShopMcText->SetText(Capped(user->mc));
    }
    if (commonHeaderMemberRect_->Active()) {
      const Ref<Node> narrow = commonHeaderMemberRect_->Need("HeaderBase");
      const Ref<Node> wide = commonHeaderMemberRect_->Need("HeaderBase_1");  // for large sums of money
      // A sum equal to MAX_VALUE still goes to the narrow layout. Money is written in full, unlike
      // the capped sums, and so gets the wide one beyond that.
      commonHeaderMemberBaseTf = user->money > MAX_VALUE ? wide : narrow;
      narrow->SetActive(commonHeaderMemberBaseTf == narrow);
      wide->SetActive(commonHeaderMemberBaseTf == wide);
      commonHeaderMemberBaseTf->Need<Label>("Dia")->SetText(coin);
      TextExtensions::SetScaledText(*commonHeaderMemberBaseTf->Need<Label>("Bp"),
                                    Util::CammaText(user->money));
    }
  }
  UpdateStamina();
  UpdateVisitIcon();
  UpdatePracticeIcon();
}

void Common::SetFooterBadge(std::string_view name, bool isOn) {
  if (isOn) {
    SetFooterBadgeOn(name);
  } else {
    SetFooterBadgeOff(name);
  }
}

void Common::UpdateBadges() {
  // Takes the user for granted; UpdateUserData has checked for one before it calls.
  const UserData& user = *UserData::Get();
  // The tutorial's seal counts only on servers below 1.13.00; from that version on it no longer
  // holds the quest badge back.
  const bool eventsClosed = Tutorial::SealEvent() && ConstData::ServerVersion < ConstData::Version_1_13_00;
  SetFooterBadge(FooterName::STORY, user.GetNewReadAllStory() >= 1);
  // IsEventStoryOpen comes last, as it walks the open schedules and their events; the simpler
  // tests can spare that walk.
  SetFooterBadge(FooterName::QUEST, !eventsClosed && !user.isReadEventStory && IsEventStoryOpen());
  SetFooterBadge(FooterName::GACHA, user.AnyNewScouts());
  SetFooterBadge(FooterName::MENU,
                 user.isNewFriend() || user.isNewAchievement() || user.isDisplayLuckyBagBadge());
  SetFooterBadge(FooterName::SHOP, user.AnyNewShopGoods());
}

// --- LP ---

void Common::UpdateStamina() {
  UserData* user = UserData::Get();
  if (user && user->staminaMax > 0) {
    user->StaminaPastTime();
    std::int64_t seconds = 0;
    if (user->stamina < user->staminaMax) {
      seconds = user->NextUpdateStaminaSec();
      // Below the maximum, each call thus redraws the gauge further down.
      GageUpdateFlag = true;
    }
    // 125 seconds read 02:05, since 125 / 60 % 60 is 2 and 125 % 60 is 5. At full stamina seconds
    // stays 0 and the clock reads 00:00.
    const std::string time = Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60);
    commonHeaderNormalRect_->Need<Label>("HeaderBase/StaminaTime")->SetText(time);
    if (commonHeaderMemberRect_->Active() && commonHeaderMemberBaseTf) {
      commonHeaderMemberBaseTf->Need<Label>("StaminaTime")->SetText(time);
    }
  }
  if (!std::exchange(GageUpdateFlag, false) || !user) return;
  // The cast keeps the fraction: 30 of 120 gives 0.25, where whole numbers would give 0. A maximum
  // below 1 yields 0 instead of a division by zero.
  const float share = user->staminaMax < 1 ? 0 : static_cast<float>(user->stamina) / user->staminaMax;
  ShowStamina(Format("{0}/{1}", user->stamina, user->staminaMax), share);
}

void Common::ShowStamina(const std::string& amount, float share) {
  const auto show = [&](const Node& header) {
    header.Need<Label>("Stamina")->SetText(amount);
    header.Need<Gauge>("StaminaGauge")->SetValue(share);
  };
  show(*commonHeaderNormalRect_->Need("HeaderBase"));
  // A layout is chosen only when the sums are rewritten with this header on, hence the second
  // test.
  if (commonHeaderMemberRect_->Active() && commonHeaderMemberBaseTf) show(*commonHeaderMemberBaseTf);
  if (commonHeaderPracticeRect_->Active()) {
    commonHeaderPracticeRect_->Need<Label>("HeaderBasePractice/Stamina")->SetText(amount);
  }
}

// --- Marks that stand on a tab ---

void Common::UpdateVisitIcon() {
  if (UserData* user = UserData::Get()) user->SetEventServiceTimeObj(0, m_VisitObj, nullptr);
  // Comes after the call above, which is handed the same node, so that a mark switched off ends up
  // hidden whatever that call did to it.
  if (!m_IsActiveVisitIcon) m_VisitObj->SetActive(false);
}

void Common::UpdatePracticeIcon() {
  const FreePracticeData* practice = FreePracticeData::Get();
  const bool shows = practice && (practice->IsWorking() || practice->IsEnded());
  m_PracticeObj->SetActive(shows && m_IsActivePracticeIcon);
  if (!shows) return;
  const MUtility& texts = MasterData::Texts();
  const std::string state = practice->IsWorking()
                                ? texts.left_text() + Util::SecondToHMM(practice->LeftTime())
                                : texts.common_completion();
  m_PracticeText->SetText(texts.title_voluntary_practice_command0() + state);
}

// --- The panel of draw screens ---

Common::GachaPoint::GachaPoint(Node* panel)
    : diaObj(panel->Need("icon_001_Dia")),
      TiketObj(panel->Need("Tiket")),
      DiaButtonObj(panel->Find("AddDiaButton")),
      dia(panel->Need<Label>("Dia")),
      Classification(panel->Need<Label>("Classification")),
      fp(panel->Need<Label>("fp")),
      Tiket(panel->Need<Label>("Tiket/Text")),
      DiaButton(panel->Find<UIOCommonButton>("AddDiaButton")) {}

void Common::GachaPoint::SetDraw(int Coin, int Mc, int payment, int friendPoints) {
  // Unlike the header, this panel shows its sums uncapped: 1234567 reads 1,234,567, and zero still
  // reads 0.
  dia->SetText(Format("{0:#,0}", Coin));
  Classification->SetText(Format("（免費 {0:#,0}/付費 {1:#,0}）", Mc, payment));
  fp->SetText(Format("友情點數 {0:#,0} pt", friendPoints));
}

void Common::GachaPoint::SetTiketDraw(int tickets) {
  Tiket->SetText(Format("{0:#,0} 張", tickets));
}

void Common::GachaPoint::SetGachaDiaButton(SimpleFunc func) {
  // An empty func leaves the button's present action in place, and a panel without the button is
  // passed over.
  if (func && DiaButton) DiaButton->SetOnClick(std::move(func));
}

void Common::GachaPoint::SetGachaDiaButtonActive(bool isActive) {
  if (DiaButtonObj) DiaButtonObj->SetActive(isActive);
}

void Common::GachaPoint::SetDiaGacha(bool isDia) {
  // The button was looked up with Find and may be missing, hence the test. The friend points below
  // show just when these parts do not.
  for (const Ref<Node>& part : {diaObj, dia->GetNode(), Classification->GetNode(), DiaButtonObj}) {
    if (part) part->SetActive(isDia);
  }
  fp->GetNode()->SetActive(!isDia);
}

void Common::GachaPoint::TiketDrawFlag(bool isActive) {
  TiketObj->SetActive(isActive);
}

}  // namespace game
