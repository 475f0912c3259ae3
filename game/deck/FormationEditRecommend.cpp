/*
 * Fills the deck on the player's behalf. RecommendStep opens a dialog whose switches write
 * straight into m_RecommnedType and m_RecommendsEvent, settles which event counts, and lets
 * Recommend pass the choice on to UserData. The attribute filter outlives a cancel, whereas the
 * event switch is read from the config again at each opening.
 */
#include "game/deck/FormationEdit.h"

#include "engine/animation/Animator.h"
#include "game/event/EventSelectDialog.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/ScreenParts.h"
#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/ui/UIOCommonSwitchButton.h"

namespace game {
namespace {

using Type = records::RecommendType;

constexpr std::pair<const char*, int> SWITCHES[] = {
    {"All", Type::All}, {"Sei", Type::Attr1}, {"Sai", Type::Attr2}, {"Syu", Type::Attr3}};

// No attribute at all is all of them.
int Toggled(int filter, int pressed) {
  // Attributes are bits: from All, pressing Attr1 gives Attr1 alone, Attr2 then gives both, Attr1
  // again leaves Attr2, and Attr2 again falls back to All.
  if (pressed == Type::All || filter == Type::All) return pressed;
  return filter == pressed ? Type::All : filter ^ pressed;
}

}  // namespace

Step FormationEdit::RecommendStep() {
  UserData::Config& config = UserData::Get()->config;
  // A campaign counts only with a quest, in line with Recommend, which passes its id only then.
  const bool hasEvent = m_OpendEvent > 0 || (m_DropCampaign > 0 && IsForQuest());
  const Ref<Animator> window =
      Need<Animator>(hasEvent ? "DialogCanvas/RecommendEvent" : "DialogCanvas/Recommend");
  m_RecommendsEvent = config.deck_recommend_event;
  BindRecommend(*window->GetNode());
  co_await OpenWindow(window);

  while (true) {
    if (co_await WaitAnswer() == Answer::CANCEL) {
      PlaySe(Se::CANCEL);
      break;
    }
    PlaySe(Se::DECISION);
    // Picking no event leads back to the open dialog instead of closing it.
    if (!co_await ChooseRecommendEvent()) continue;
    Recommend();
    // The exchange stores the new setting and returns the old one, so the save is written only
    // when the switch has changed.
    if (std::exchange(config.deck_recommend_event, m_RecommendsEvent) != m_RecommendsEvent)
      LocalSave::SaveConfig();
    break;
  }
  co_await CloseWindow(window);
}

void FormationEdit::BindRecommend(Node& window) {
  BindButton(&window, "Btn_Cancel", m_Answer, Answer::CANCEL);
  BindButton(&window, "Btn_OK", m_Answer, Answer::OK);
  for (const auto& [name, type] : SWITCHES) {
    window.Need<UIOCommonSwitchButton>(name)->SetOnClick([this, &window, type] {
      PlaySe(Se::CURSOR);
      m_RecommnedType = Toggled(m_RecommnedType, type);
      ShowRecommendSwitches(window);
    });
  }
  // The switch is optional, so a dialog without it is accepted.
  if (const Ref<UIOCommonSwitchButton> bonus = window.Find<UIOCommonSwitchButton>("Bonus")) {
    bonus->setSwitchFlag(m_RecommendsEvent, false);
    bonus->SetOnClick([this] {
      PlaySe(Se::CURSOR);
      m_RecommendsEvent = !m_RecommendsEvent;
    });
  }
  ShowRecommendSwitches(window);
}

void FormationEdit::ShowRecommendSwitches(Node& window) {
  for (const auto& [name, type] : SWITCHES) {
    // All lights alone; its bits are kept out of the mask test so that it never lights beside a
    // single attribute.
    const bool isOn =
        m_RecommnedType == Type::All ? type == Type::All : type != Type::All && (m_RecommnedType & type) != 0;
    window.Need<UIOCommonSwitchButton>(name)->setSwitchFlag(isOn, false);
  }
}

// Without a quest nothing says which of several events is meant. False when the player picks none.
StepOf<bool> FormationEdit::ChooseRecommendEvent() {
  const MEventSchedule& schedules = OrEmpty(MasterData::Get()->mEventSchedule);
  const auto open = schedules.GetOpendSchedule(TemporaryData::Get()->m_DeckEditDate);
  if (IsForQuest() || IsConcert() || open.size() < 2) co_return true;
  if (!m_RecommendsEvent) {
    // An earlier pick may have cut the list down to one event, so the pool of open events and
    // campaigns is built anew.
    m_EventBonusCard.clear();
    AddOpenBonuses();
    co_return true;
  }

  const Ref<EventSelectDialog> dialog = CreateSubScene<EventSelectDialog>();
  dialog->SetEvent(open);
  dialog->SetBlurActive(true);
  co_await dialog->Drive();
  // The choice is read from the dialog, so this must come before its release.
  const auto picked = schedules.Get(dialog->m_SelectEventSchedule);
  ReleaseSubScene(dialog);
  if (!picked) co_return false;
  m_OpendEvent = picked->event_id;
  const auto cards = OrEmpty(MasterData::Get()->mEventBonusCard).GetCardList(m_OpendEvent);
  // The rows of the picked event replace the pool, so the card bonuses shown follow the same event
  // as the recommendation.
  m_EventBonusCard.assign(cards.begin(), cards.end());
  co_return true;
}

void FormationEdit::Recommend() {
  UserData& user = *UserData::Get();
  // An id of 0 leaves the event or campaign out of the choice.
  const int event_id = m_RecommendsEvent ? m_OpendEvent : 0;
  const int campaign_id = m_RecommendsEvent && IsForQuest() ? m_DropCampaign : 0;
  const int attr = m_Conditions.attr;
  const float boost = m_Conditions.boost;
  if (IsConcert())
    return user.SetRecommendConcertDeck(m_LimitMember, m_RecommnedType, attr, boost, event_id, campaign_id);
  if (!IsForQuest()) return user.SetRecommendBattleDeck(m_RecommnedType, event_id, campaign_id);
  user.SetRecommendBattleDeckAttrBuff(m_RecommnedType, attr, boost, event_id, campaign_id);
  // The guest is not part of the player's own cards, so a quest needs this second call to choose
  // the support user by the same conditions.
  TemporaryData::Get()->RecommendSupportUser(m_RecommnedType, attr, boost, event_id, m_MainQuest->type,
                                             m_MainQuest->stage_id, campaign_id);
}

}  // namespace game
