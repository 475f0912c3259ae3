/*
 * Fills the pages for a member's cards and voices and handles what is tapped there. The card page
 * goes from the player's stored filter and order to a list of slots, and from that to rows of five
 * seats. The voice page shows the voices in m_Ladder, opened by trust level. Row buttons only note
 * a slot or a number and set a command, which Drive carries out later. Played voices are marked at
 * once but saved together, when the page changes or the screen ends.
 */
#include "game/character/profile/CharaListTest.h"

#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/card/CardIcon.h"
#include "game/card/sort/CardSortWindow.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/Caption.h"
#include "game/ui/Gauge.h"
#include "game/ui/ImageControl.h"
#include "game/util/Maths.h"

namespace game {

namespace {

constexpr int CARD_NUM_PROF = 5;  // in a row
constexpr int WIDE_LEVEL = 100;   // from here on the level has no room for its word
constexpr float HOLD_SECONDS = 1;
constexpr std::size_t DETAIL_LENGTH = 18;

// All cards here are of one character, and no event is about.
constexpr CardSortLimits LIMITS{.hidesChara = true};

float TrustFill(const HaveCard& card) {
  const int level = card.TrustLv();
  // At its maximum a card has no next level to measure against, so the gauge is simply full and
  // NextTrust is not asked.
  if (level >= card.MaxTrustLevel()) return level == card.MaxTrustLevel() ? 1 : 0;
  return Util::NormalizeValue(static_cast<float>(card.TrustExp()), static_cast<float>(card.NextTrust(level)));
}

}  // namespace

// --- The cards ---

void CharaListTest::BindTrustWindow() {
  // Comes first because InitTrustWindow reads the stored filter and order.
  UserData::Get()->LoadCardSort();

  const Node* page = &Parts(TabMode::TRUST);
  page->Need<Label>("txt_noCard")->SetText(MasterData::Texts().not_exist_sort_card());
  BindButton(page, "Btn_Filter", m_MainExec, MainExec::TRUST_FILTER);
  // Both buttons give the same command: only the one for the present order is visible, and a tap
  // on it turns the order round.
  BindButton(page, "Btn_StoL", m_MainExec, MainExec::TRUST_SORT);
  BindButton(page, "Btn_LtoS", m_MainExec, MainExec::TRUST_SORT);
  for (const auto& [path, mode] : {std::pair("Btn_TrustRewardList", RewardMode::TRUST),
                                   {"Btn_PracticeRewardList", RewardMode::PRACTICE}}) {
    page->Need<UIOCommonButton>(path)->SetOnClick([this, mode] {
      // The mode has to be stored with the command, since the dialog learns only from it which
      // list to show.
      m_RewardMode = mode;
      m_MainExec = MainExec::REWARD;
    });
  }
}

void CharaListTest::PickCardListSlots() {
  const UserData* user = UserData::Get();
  // The limits go into the page's own filter; the player's stored one is not assigned to.
  SortFilter = LIMITS.ForList(*user->cardSortFilter);
  m_CardListSlots = HaveCard::GetSortHaveCard(SortFilter, user->haveCard, {});
  // The sort runs over the cards of all members, so the others are taken out afterwards, which
  // keeps the order.
  std::erase_if(m_CardListSlots,
                [&](int slot) { return user->GetHave(slot)->chara_id() != DisplayedCharaID; });
  // The list stays as sorted when cardSortOrder is set and is turned round when it is not.
  if (!user->cardSortOrder) std::ranges::reverse(m_CardListSlots);
}

void CharaListTest::InitTrustWindow() {
  const UserData* user = UserData::Get();
  // Everything below reads m_CardListSlots, so it must be picked anew first.
  PickCardListSlots();
  const Node& page = Parts(TabMode::TRUST);
  page.Need<Caption>("Btn_Filter")->SetText(CardSortWindow::SortName(SortFilter));
  page.Need("Btn_StoL")->SetActive(user->cardSortOrder);
  page.Need("Btn_LtoS")->SetActive(!user->cardSortOrder);
  page.Need("txt_noCard")->SetActive(m_CardListSlots.empty());
  // The sums cover only the cards that pass the filter. Cards at 3 of 10 and 5 of 20 give 8 and
  // 30; with no cards both are 0.
  int trust = 0, most = 0;
  for (const int slot : m_CardListSlots) {
    trust += user->GetHave(slot)->TrustLv();
    most += user->GetHave(slot)->MaxTrustLevel();
  }
  page.Need<Label>("label_Num/txt_Num")->SetText(Format(STR_TABLE::SYS_FMT_RATE(), trust, most));
  ShowPracticeBonus();

  Page& window = GetWindow(TabMode::TRUST);
  // Rounds up: 11 cards give 15 / 5 = 3 rows, 10 give 14 / 5 = 2, and none give 4 / 5 = 0.
  const std::size_t rows = (m_CardListSlots.size() + CARD_NUM_PROF - 1) / CARD_NUM_PROF;
  window.ScrollView.Show(page.Need("ScrollV/ScrollV"), window.Nodes, rows, [this](RowNode& row, int number) {
    for (int seat = 0; seat < CARD_NUM_PROF; ++seat) {
      // With 11 cards, row 2 seat 0 is place 10, the last card. Seat 1 is place 11, past the end,
      // and gets null so that it is emptied.
      const std::size_t place = number * CARD_NUM_PROF + seat;
      FillCard(*row.node->Child(seat),
               place < m_CardListSlots.size() ? UserData::Get()->GetHave(m_CardListSlots[place]) : nullptr);
    }
  });
}

void CharaListTest::FillCard(Node& seat, const std::shared_ptr<HaveCard>& card) {
  const Ref<Node> obj = seat.Need("CardThum_Pos");
  // Rows are reused, so an empty seat must be hidden explicitly, or an earlier card would remain
  // in it.
  obj->SetActive(card != nullptr);
  if (!card) return;
  obj->Need<CardIcon>("Card")->Show(OwnLoader(), *card);
  obj->Need("parts_Change")->SetActive(card->enableImageChange());
  const std::string level =
      card->Level >= WIDE_LEVEL ? STR_TABLE::MMBRPRF_FMT_LEVEL_100() : STR_TABLE::MMBRPRF_FMT_LEVEL();
  obj->Need<Label>("txt_level")->SetText(Format(level, card->Level, card->MaxLevel()));
  obj->Need<Label>("Bond_heart_gauge/txt_BondNumber")
      ->SetText(Format("{0}/{1}", card->TrustLv(), card->MaxTrustLevel()));
  obj->Need<Gauge>("Bond_heart_gauge/gauge_Bond")->SetValue(TrustFill(*card));

  // Holds the slot number and not the card. Tap and long press both lead to the detail view, which
  // reads the slot stored here.
  const auto open = [this, slot = card->slot_] {
    SetSelectPracticeCardSlot_(slot, false);
    m_MainExec = MainExec::DETAIL_CARD;
  };
  // The seat is filled many times; fetching an existing component keeps it from gaining another at
  // each filling.
  const Ref<ButtonHoldDC> button = obj->GetOrAdd<ButtonHoldDC>();
  button->SetScrollRect(seat.GetAbove<ScrollArea>());
  button->SetOnClick(open);
  button->SetOnHold(open, HOLD_SECONDS, true);
}

void CharaListTest::TrustWindowSort() {
  PlaySe(Se::START);
  UserData* user = UserData::Get();
  // PickCardListSlots reads this flag, so it is turned before the page is filled again.
  user->cardSortOrder = !user->cardSortOrder;
  user->SaveCardSort();
  InitTrustWindow();
}

Step CharaListTest::TrustFilterDialog() {
  PlaySe(Se::START);
  const Ref<CardSortWindow> window = CreateSubScene<CardSortWindow>();
  co_await window->EditPlayersFilter(LIMITS);
  // A dialog closed without a change leaves the page as it is. The result is read before the
  // window is released.
  if (window->isUpdate_) InitTrustWindow();
  ReleaseSubScene(window);
}

// --- The voices ---

std::string CharaListTest::VoiceDetail(const std::string& words) {
  // The text is cut first and the marks are taken out afterwards, so the result can be shorter
  // than 18. Of 20 units with one "|" among the first 18, 17 remain, followed by "...". Exactly 18
  // units get no dots.
  const std::string start = ReplaceAll(UnitSubstring(words, 0, DETAIL_LENGTH), "|", "");
  return UnitCount(words) > DETAIL_LENGTH ? start + "..." : start;
}

void CharaListTest::InitVoiceWindow() {
  Page& window = GetWindow(TabMode::VOICE);
  // An empty ladder may also mean that the answer is still on its way; ChangeCharacterData hides
  // this text again for that time.
  window.anim->Need("txt_noVoice")->SetActive(m_Ladder.voices.empty());
  window.ScrollView.Show(window.anim->Need("ScrollV/ScrollV"), window.Nodes, m_Ladder.voices.size(),
                         [this](RowNode& row, int number) { FillVoice(*row.node, number); });
}

void CharaListTest::FillVoice(Node& row, int number) {
  if (number >= static_cast<int>(m_Ladder.voices.size())) return;  // the next member's have just come
  const records::VoiceRewardList& voice = m_Ladder.voices[number];
  // Reaching the level itself is enough: a voice with Param_a 10 opens at trust level 10.
  const bool isOpen = TrustLv() >= voice.Param_a;
  const Ref<Node> face = row.Need("window_013_a/Button");
  // The row is marked only while the sound runs, so a Repaint after its end is enough to clear it.
  face->Get<ImageControl>()->Change(number == SlectRewardID && Sound::Get()->IsPlayingVoice());
  face->Need("Open")->SetActive(isOpen);
  face->Need("Locked")->SetActive(!isOpen);
  face->Need<Label>("Open/txt_VoiceTitle")->SetText(voice.Title);
  face->Need<Label>("Open/txt_VoiceInfo")->SetText(VoiceDetail(voice.Words));
  face->Need<Label>("Locked/txt_NotOpenTitle")->SetText(Format("羈絆Lv.{0}解放", voice.Param_a));
  row.Need<UIOCommonButton>("window_013_a")->SetDragDistance(true).SetOnClick([this, number, isOpen] {
    if (m_MainExec != MainExec::NONE) return;
    SlectRewardID = number;
    // A locked row is selected too but sets no command, so nothing plays, and Drive drops the
    // selection once no voice is playing.
    if (isOpen) m_MainExec = MainExec::PLAY_VOICE;
  });
}

Step CharaListTest::PlayCharaVoice() {
  if (SlectRewardID < 0) co_return;
  const records::VoiceRewardList entry = m_Ladder.voices[SlectRewardID];
  // The voice stops being new by being tapped, even if the table has no sound for it. The flag
  // leaves the writing to SaveCharaVoiceReward.
  UserData::Get()->SetVoiceNew(entry.CharaId, entry.Id, entry.Voice_id, entry.Category, false);
  bSaveReward = true;
  const auto voice = MasterData::Get()->mSystemVoice->Get(entry.Voice_id);
  if (!voice) co_return;
  // The exchange stores the new address and compares the former one, so hearing the same voice
  // again skips the loading.
  if (std::exchange(m_PlayedVoice, voice->address()) != voice->address())
    co_await Sound::Get()->LoadVoiceWait(OwnLoader(), m_PlayedVoice);
  Sound::Get()->StopSe();
  Sound::Get()->PlayVoice(m_PlayedVoice);
  // Comes after PlayVoice because FillVoice asks whether a voice is playing before it marks the
  // row.
  GetWindow(TabMode::VOICE).ScrollView.Repaint();
}

void CharaListTest::SaveCharaVoiceReward() {
  // Reading the flag also clears it, so calls with nothing new write nothing, and several played
  // voices cost one save.
  if (std::exchange(bSaveReward, false)) LocalSave::SaveCharaVoiceReward();
}

}  // namespace game
