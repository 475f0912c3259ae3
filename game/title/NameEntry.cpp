/*
 * Lets a new player enter three names and a birthday and sends them to the server. MainStep puts
 * defaults into UserData, ties the input fields directly to it and then watches the buttons and
 * the month drum frame by frame. OK leads to Decide, which checks the names, works out the
 * birthday and calls NameEntryConnect; only a completed request sets the result to CHANGE and
 * closes the window. Cancel closes it with NO_CHANGE, but names typed so far stay in UserData.
 */
#include "game/title/NameEntry.h"

#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/NumberScroll.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// A birthday is stored as month times 100 plus day, both from 1, while the drums count from 0.
// Adding 101 makes up for both offsets at once.
constexpr int MONTH_UNIT = 100, FIRST_BIRTHDAY = 101;  // the first of January

}  // namespace

ENGINE_COMPONENT(NameEntry);

void NameEntry::SetUp() {
  DialogScene::SetUp();
  m_Anim = Need<Animator>("UICanvas/NameChange/window_011");
  m_UserNameInput = m_Anim->Need<InputField>("Name/username/label_033_normal/normal/InputField");
  m_FamilyNameInput = m_Anim->Need<InputField>("Name/charalastname/label_033_normal/normal/InputField");
  m_FirstNameInput = m_Anim->Need<InputField>("Name/charafirstname/label_033_normal/normal/InputField");
  m_OkButton = m_Anim->Need<UIOCommonButton>("btn_OK/button_036_normal");
  m_CancelButton = m_Anim->Need<UIOCommonButton>("Btn_Cancel/button_038_normal");
  const Ref<Node> drums = m_Anim->Need("Birthday/userbirthday/DrumRoll");
  m_MonthScroll = drums->Need<NumberScroll>("NumberScroll/Parent");
  m_DayScroll = drums->Need<NumberScroll>("NumberScroll_2/Parent");
  m_Number30 = drums->Need("NumberScroll_2/Mask/Scroll/Contents/Number30");
  m_Number31 = drums->Need("NumberScroll_2/Mask/Scroll/Contents/Number31");
}

// The field may hold anything while the player types; what remains is the name.
void NameEntry::BindInput(InputField& field, std::string& name, int limit) {
  field.SetKeyboard(InputField::Keyboard::DEFAULT);
  field.SetLimit(0);
  field.SetText(name);
  // The callback keeps references to field and name, so both must live as long as it can be
  // called.
  field.SetOnEnd([&field, &name, limit](const std::string& typed) {
    name = UIHelper::InputField_OnEndEdit(typed, limit, false);
    // Written back so that the player sees the name as it was stored, after limit and clean-up.
    field.SetText(name);
  });
}

// --- The birthday ---

void NameEntry::SetDayScrollMax(int month) {
  switch (month) {
    case APRIL:
    case JUNE:
    case SEPTEMBER:
    case NOVEMBER:
      return SetScrollPos(true, false, DayMax::THIRTY);
    // February always offers 29 days, since no year is asked for.
    case FEBRUARY:
      return SetScrollPos(false, false, DayMax::FEBRUARY);
    default:
      return SetScrollPos(true, true, DayMax::THIRTYONE);
  }
}

void NameEntry::SetScrollPos(bool isActive30, bool isActive31, DayMax max) {
  m_Number30->SetActive(isActive30);
  m_Number31->SetActive(isActive31);
  const int last = static_cast<int>(max);
  m_DayScroll->max = static_cast<float>(last);
  // A day the new month lacks moves to its last one: with the 31st chosen (30), April allows 29 at
  // most, which is the 30th.
  m_DayScroll->Num = std::min(m_DayScroll->Num, last);
  m_DayScroll->SetDayPos(m_DayScroll->Num);
}

// What the drums show counts, even while they still turn.
void NameEntry::RestDrums() {
  // The month is settled before the day limit is set, because the limit depends on it.
  m_MonthScroll->SetOkButton();
  m_DayScroll->SetOkButton();
  SetDayScrollMax(m_MonthScroll->Num);
}

// --- The window ---

Step NameEntry::Drive() {
  return MainStep();
}

Step NameEntry::MainStep() {
  UserData* user = UserData::Get();
  user->user_name = STR_TABLE::NAMEENT_DEF_USER();
  user->heroine_surname = STR_TABLE::NAMEENT_DEF_HRN_LAST();
  user->heroine_name = STR_TABLE::NAMEENT_DEF_HRN_FIRST();
  user->birthday = FIRST_BIRTHDAY;
  BindInput(*m_UserNameInput, user->user_name, ConstData::USER_NAME_LIMIT);
  BindInput(*m_FamilyNameInput, user->heroine_surname, ConstData::HEROINE_FAMILY_NAME_LIMIT);
  BindInput(*m_FirstNameInput, user->heroine_name, ConstData::HEROINE_FIRST_NAME_LIMIT);
  co_await Open(m_Anim);

  bool push = false, cancel = false;
  m_OkButton->SetOnClick([&push] { push = true; });
  m_CancelButton->SetOnClick([&cancel] { cancel = true; });
  // Starts at January so that the day drum is adjusted only once the month differs from it.
  int pre_month = JANUARY;
  for (;; co_await NextFrame()) {
    cancel = cancel || Util::IsPressEscape();
    // The exchange stores the new month while comparing it with the old, so the days are adjusted
    // only in the frame of a change.
    if (const int month = m_MonthScroll->Num; month != std::exchange(pre_month, month))
      SetDayScrollMax(month);
    // OK is looked at before cancel, so it wins when both come in the same frame.
    if (push) {
      co_await Decide();
      if (m_Result == Result::CHANGE) break;
      push = false;  // with whatever was touched meanwhile
    } else if (cancel) {
      PlaySe(Se::CANCEL);
      break;
    }
  }
  // The callbacks refer to local flags of this routine, so they are removed before those flags go.
  m_OkButton->SetOnClick(nullptr);
  m_CancelButton->SetOnClick(nullptr);
  co_await Close(m_Anim);
}

bool NameEntry::AreNamesAllowed() const {
  const UserData& user = *UserData::Get();
  return CheckNGLetter(user.user_name) && CheckNGLetter(user.heroine_name) &&
         CheckNGLetter(user.heroine_surname);
}

Step NameEntry::Decide() {
  UserData* user = UserData::Get();
  // A name made of blanks alone counts as empty.
  const auto isBlank = [](const std::string& name) { return TrimBlanks(name).empty(); };
  if (isBlank(user->user_name) || isBlank(user->heroine_name) || isBlank(user->heroine_surname)) {
    co_await SimpleDialogStep(ConstText::NameEmpty());
    co_return;
  }
  // Names are checked here first, so one that is refused costs no request; the server may still
  // refuse others.
  if (!AreNamesAllowed()) {
    co_await NGLetterErrorDialogStep();
    co_return;
  }
  PlaySe(Se::DECISION);
  co_await NextFrame();
  // Has to come before the birthday is worked out, as it may still move the day to fit the month.
  RestDrums();
  // The third of May is month 4 and day 2 on the drums: 2 + 400 + 101 = 503.
  user->birthday = m_DayScroll->Num + m_MonthScroll->Num * MONTH_UNIT + FIRST_BIRTHDAY;
  const bool isTaken = co_await NameEntryConnect();
  // The window does not close, or take another OK, until the sound effects have ended.
  co_await Until([] { return !Sound::Get()->IsPlayingSe(); });
  if (isTaken) m_Result = Result::CHANGE;
}

StepOf<bool> NameEntry::NameEntryConnect() {
  using Code = DBConnect::ResultCode;
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  Root::Get()->SetConnectingEffect(true);
  // The birthday is split up again for the server: 503 gives month 5 and day 3.
  co_await connect->TutorialSetUserHeroineName(user->user_name, user->heroine_surname, user->heroine_name,
                                               user->birthday / MONTH_UNIT, user->birthday % MONTH_UNIT,
                                               Tutorial::CHANNEL_MAIN, user->CheckTutorialNext());
  // A reply can arrive and still refuse the names, so the result code is consulted only if there
  // was one; failures without a reply go to the general connection dialog.
  const bool hasReply = connect->m_Status == DBConnect::Status::SUCCESSED;
  if (connect->IsCompleted()) {
    // The local tutorial step moves on only after the server has completed the request, so a
    // failed try can be repeated from the same step.
    user->TutorialNext();
  } else if (hasReply && connect->m_ResultCode == Code::IncludeNgWord) {
    co_await NGWordErrorDialogStep();
  } else if (hasReply && connect->m_ResultCode == Code::InvalidInputParameter) {
    co_await NGLetterErrorDialogStep();
  } else {
    co_await ConnectErrorDialogStep(connect);
  }
  Root::Get()->SetConnectingEffect(false);
  co_return connect->IsCompleted();
}

}  // namespace game
