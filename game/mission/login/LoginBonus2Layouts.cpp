// The layouts in which a character greets the player. Prizes for which one has no slot are not shown.
#include "game/assets/Sound.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/mission/login/LoginBonus2.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

// Stands in when a campaign has banner_id 0. AnivStep then also asks LoadEventTitleTexture for the
// other version of the title.
constexpr int LOGIN_DEFAULT_BANNER_ID = 1;
constexpr float AFTER_GREETING = 0.2f;  // seconds

// Shows the row that has so many slots, or else the longest, which comes last.
Ref<Node> ShowRow(const Node& layout, const char* pattern, std::initializer_list<int> lengths,
                  std::size_t count) {
  // Every length in the list must have a node, and the list must not be empty. With {1, 3, 5, 7},
  // 3 prizes show the row of 3, while 4 prizes, none at all or 9 show the row of 7. The caller
  // therefore has to hide the slots left over and skip the prizes beyond the row.
  const int wanted = static_cast<int>(count);
  const int shown = std::ranges::count(lengths, wanted) > 0 ? wanted : std::rbegin(lengths)[0];
  for (const int length : lengths) layout.Need(Format(pattern, length))->SetActive(length == shown);
  return layout.Need(Format(pattern, shown));
}

// The date and the name stand side by side, together in the middle of the window.
void SetCharaNameandBD(const Node& window, const std::string& name, int birthday) {
  const Ref<Label> dateText = window.Need<Label>("txt_charaBD"),
                   nameText = window.Need<Label>("txt_charaName");
  // The birthday packs month and day into one number: 1225 gives "12/25 " and 305 gives "3/5 ".
  // The space at the end parts the date from the name.
  dateText->SetText(Format("{0}/{1} ", birthday / 100, birthday % 100));
  nameText->SetText(name);
  const float middle = window.Need("window_036")->AnchoredPosition().x;
  // Each label moves aside by half the width of the other, so both texts must be set before this.
  // With a date 40 wide and a name 100 wide, the date's centre goes 50 to the left and the name's
  // 20 to the right: together they cover 70 on either side of the middle.
  dateText->GetNode()->SetAnchoredX(middle - nameText->PreferredWidth() / 2);
  nameText->GetNode()->SetAnchoredX(middle + dateText->PreferredWidth() / 2);
}

}  // namespace

// --- A few days ---

Step LoginBonus2::WUStep(LoginData data) {
  Begin(Layout::WU, data, *m_WU);
  const Prizes prizes = PrizesOfAllDays(data);
  const Slots slots = SlotsOf(*ShowRow(*m_WU, "Itemset_{0}", {1, 3, 5, 7}, prizes.size()), false);
  for (int i = 0; i < std::ssize(slots); ++i) {
    slots[i].m_obj->SetActive(i < std::ssize(prizes));
    if (i >= std::ssize(prizes)) continue;
    slots[i].SetDay(prizes[i].day);
    // Only earlier days are marked as received here. Today's slot gets a falling stamp instead,
    // and its shade once that has landed.
    slots[i].SetActiveGetIcon(prizes[i].day < data.day);
    ShowPrize(slots[i], prizes[i]);
  }
  co_await LoadSpeaker(GetCharaID(data), data, m_WU);
  ShowCharacter();
  SetTitleLabel(*m_WU, *data.campaign);

  // Days count from 1 and slots from 0. On day 8 of a row of 7 there is no slot for today, so
  // neither stamp nor shade is made.
  const LBonusOne* today =
      data.day <= std::min(std::ssize(slots), std::ssize(prizes)) ? &slots[data.day - 1] : nullptr;
  if (today) CreateStamp(*today);
  co_await AppearStep();
  PlayLoginVoice(GetCharaID(data), *data.prize);
  co_await LoginStampsAnimation(false);
  if (today) today->m_kage->SetActive(true);
  co_await CloseStep(data.day, prizes);
}

// --- A birthday ---

Step LoginBonus2::BirthDayStep(LoginData data) {
  Begin(Layout::BD, data, *m_BirthDay, "window_011/Btn_OK/button_036_normal");
  const Ref<Node> window = m_BirthDay->Need("window_011");
  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, data.campaign->chara_id);
  // Without a row for the character the card still runs, with birthday 0 and an empty name.
  const int birthday = chara ? chara->birthday : 0;
  m_BirthdayCard.SetActive(true);
  m_BirthdayCard.Rewind();
  m_BirthdayCard.SetDateImage(birthday);
  m_BirthdayEffects->SetActive(true);
  SetCharaNameandBD(*window, chara ? chara->name : "", birthday);
  const Prizes prizes(1, CreateLBInfo(data.day, *data.prize));
  const LBonusOne slot(*window->Need("LoginBonus_Itemset"), true);
  ShowPrize(slot, prizes.front());
  co_await LoadSpeaker(data.prize->chara_id1, data, m_BirthDay);

  co_await AppearStep();
  co_await BirthDayAnimation();
  co_await Seconds(AFTER_GREETING);
  // LoadBackGround has blurred the background for a birthday. From here the blur is taken over by
  // m_CharaBGBlur, just before the window and the character come in.
  m_CharaBGBlur->SetEnabled(true);
  SetBGBlur(false);
  m_BirthDay->SetActive(true);
  window->Get<Animator>()->Play("In", 0);
  ShowCharacter();
  co_await UIHelper::WaitAnimation(m_CharaTr->Parent()->Get<Animator>(), "In");

  // Made only after the wait, because CreateStamp reads the slot's position once: a stamp does not
  // follow a slot that is still moving.
  CreateStamp(slot);
  if (data.prize->chara_id1 > 0) PlayLoginVoice(data.prize->chara_id1, *data.prize);
  co_await LoginStampsAnimation(false);
  slot.m_kage->SetActive(true);
  co_await CloseStep(data.day, prizes);
}

Step LoginBonus2::BirthDayAnimation() {
  m_BirthdayCard.Play();
  Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::LOGIN_BIRTHDAY, false);
  co_await Seconds(BirthdayCard::BEFORE_DATE);
  co_await m_BirthdayCard.FadeInDate([] { return false; });
  // Cleared after the date has faded in, so a tap made during the fade does not cut the card
  // short.
  m_IsTapped = false;
  co_await Until([this] { return m_IsTapped || m_BirthdayCard.HasEnded(); });
  if (m_IsTapped) PlaySe(Se::CATEGORY_OK);
}

// --- An anniversary ---

Step LoginBonus2::AnivStep(LoginData data) {
  const MLoginBonus::One& campaign = *data.campaign;
  const Row<Prize> next = MasterData::Get()->mLoginBonusPrize->ItemOne(campaign.id, data.day + 1);
  // Tomorrow is promised only if the table has a prize for the next day and the campaign is still
  // running then. Otherwise the layout for the last day is used, which is not asked for a row of
  // tomorrow's prizes.
  const bool isExistNext = next && LoginClock{Util::JapaneseDate()}.GoesOnTomorrow(campaign.end_date);
  const Ref<Node> layout = isExistNext ? m_Aniv : m_AnivLast;
  Begin(Layout::Aniv, data, *layout);
  if (isExistNext) ShowTomorrow(*layout, CreateLBInfoList(data.day + 1, *next));

  const Prizes prizes = CreateLBInfoList(data.day, *data.prize);
  const Slots slots = SlotsOf(*ShowRow(*layout, "Itemset_{0}_Aniv", {1, 2, 3}, prizes.size()), true);
  for (std::size_t i = 0; i < slots.size(); ++i) {
    slots[i].m_obj->SetActive(i < prizes.size());
    if (i >= prizes.size()) continue;
    ShowPrize(slots[i], prizes[i]);
    CreateStamp(slots[i]);
  }
  co_await LoadSpeaker(GetCharaID(data), data, layout);
  ShowCharacter();
  const bool hasBanner = campaign.banner_id != 0;
  LoadEventTitleTexture(layout->Need<RawImage>("LogoImage"),
                        hasBanner ? campaign.banner_id : LOGIN_DEFAULT_BANNER_ID, !hasBanner);
  SetActivePeriod(*layout->Need<Label>("txt_date"), campaign);

  co_await AppearStep();
  PlayLoginVoice(GetCharaID(data), *data.prize);
  co_await LoginStampsAnimation(false);
  // Slots without a prize get the shade too, but it stays unseen inside their hidden node.
  for (const LBonusOne& slot : slots) slot.m_kage->SetActive(true);
  co_await CloseStep(data.day, prizes);
}

void LoginBonus2::ShowTomorrow(const Node& layout, const Prizes& prizes) {
  const Ref<Node> row = layout.Need("Itemset_Next");
  for (int i = 0; i < row->ChildCount(); ++i) {
    // The children are looked up by name, counted from 1, so a row of three needs the endings _1,
    // _2 and _3.
    const LBonusOneNext slot(*row->Need(Format("LoginBonus_Itemset_Aniv_{0}", i + 1)));
    slot.m_obj->SetActive(i < std::ssize(prizes));
    if (i < std::ssize(prizes)) ShowPrize(slot, prizes[i]);
  }
  if (const Ref<Animator> arrow = layout.Find<Animator>("NextLabel/Nexticon")) arrow->Play("Loop", 0);
}

}  // namespace game
