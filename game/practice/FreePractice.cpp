/*
 * Runs the practice screen as a loop of commands. One command at a time waits in _mainExec;
 * MainStep executes it, and a step names its successor in _nextMainExec. InitStep asks the server
 * how things stand and leads to the menu, the running practice or its end. StartStep and
 * FinishStep send their request first and then pass the reply to both _freePracticeData and
 * UserData. ChangeViewStep exchanges _view, and work that should wait for the new view is left in
 * _updateUserDataOnViewChange.
 */
#include "game/practice/FreePractice.h"

#include "game/battle/stage/ParadeParticle.h"
#include "game/frame/Common.h"
#include "game/master/MUtility.h"
#include "game/practice/views/EditView.h"
#include "game/practice/views/ProcessView.h"
#include "game/practice/views/ResultView.h"
#include "game/practice/views/SelectView.h"
#include "game/server/DBConnect.h"
#include "game/util/Clocks.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Today.h"

namespace game {

ENGINE_COMPONENT(FreePractice);

FreePractice::FreePractice() = default;
FreePractice::~FreePractice() = default;

void FreePractice::Describe(Description& description) {
  description.Field("attr1Effect", &FreePractice::FinaleAttackAttr1BaseObj);
  description.Field("attr2Effect", &FreePractice::FinaleAttackAttr2BaseObj);
  description.Field("attr3Effect", &FreePractice::FinaleAttackAttr3BaseObj);
  description.Field("glitterEffect", &FreePractice::GlitterEffectBaseObj);
}

void FreePractice::SetUp() {
  _freePracticeData = FreePracticeData::Get();
  RaiseCameras();
  _uiCamera = Need<Camera>("Camera/UICamera");
  _3DCamera = Need<Camera>("Camera/3DCamera");
  _attrEffectCamera = Need<Camera>("Camera/AttrEffectCamera");
  _glitterEffectCamera = Need<Camera>("Camera/GlitterEffectCamera");
  // These two cameras start switched off, unlike the UI and 3D cameras.
  for (const Ref<Camera>& camera : {_attrEffectCamera, _glitterEffectCamera})
    camera->GetNode()->SetActive(false);
  _separateBg.emplace(Need("SeparateBg"));
  _charaLayer = Need("Chara");
  _effectLayer = Need("UIEffect");
  _bandTextRectTf = Need("BandTextCanvas/BandText");

  _selectView = std::make_unique<SelectView>(*this, *Need("UICanvas/FreePracticeSelect"));
  _editView = std::make_unique<EditView>(*this, *Need("UICanvas/FreePracticeEdit"));
  _processView = std::make_unique<ProcessView>(*this, *Need("UICanvas/FreePracticeProcess"));
  _endView = std::make_unique<EndView>(*this, *Need("UICanvas/FreePracticeEnd"));
  _resultView = std::make_unique<ResultView>(*this, *Need("UICanvas/FreePracticeResult"));
}

void FreePractice::OnActivated() {
  // The handle is kept so that OnDeactivated can stop the routine; each activation starts it
  // afresh.
  _effectCoroutine = StartRoutine(PlayRandomEffect());
}

void FreePractice::OnDeactivated() {
  _effectCoroutine.Stop();
}

void FreePractice::OnAfterFrame() {
  SubScene::OnAfterFrame();
  // There is no view before the first ChangeViewStep, nor after the one to None.
  if (_view) _view->Update();
}

void FreePractice::SetActiveThisScene(bool isActive) {
  _separateBg->SetActive(isActive);
}

void FreePractice::Release() {
  SubScene::Release();
  ReleaseSpineArea();
  _harmonyMake = nullptr;
  // An update still waiting is run here, as closing the scene leads to no further view that would
  // run it. The exchange empties the member first, so it cannot run twice.
  if (const auto update = std::exchange(_updateUserDataOnViewChange, nullptr)) update();
}

// --- Commands ---

Step FreePractice::Drive() {
  return MainStep();
}

// InitStep only fills _nextMainExec, so the first round usually has nothing to execute and moves
// that command into _mainExec for the second. The loop ends on Close or once m_CommonStatus is 1
// or more, and both ways pass through CloseStep.
Step FreePractice::MainStep() {
  co_await ReserveWait();
  co_await InitStep();
  for (;;) {
    // A tap on yesterday's menus shows those of today.
    if (_viewType == ViewType::Select && _mainExec != MainExec::None && !Util::IsOfToday(_menuDate))
      _mainExec = MainExec::Init;
    // Comes after the date check, so going back from an outdated menu still closes the scene
    // instead of loading the menus again.
    CommonStep();
    if (_mainExec == MainExec::Close) break;
    co_await ExecStep(_mainExec);
    if (m_CommonStatus >= 1) break;
    // Taking the successor also empties _nextMainExec; otherwise the same command would be
    // executed in every round.
    _mainExec = std::exchange(_nextMainExec, MainExec::None);
    co_await NextFrame();
  }
  co_await CloseStep();
}

void FreePractice::CommonStep() {
  // A command that already waits goes first; header requests and the escape key are looked at only
  // in an idle round.
  if (_mainExec != MainExec::None) return;
  TakeCommonRequest(_mainExec, MainExec::Close, MainExec::JewelShop, MainExec::StaminaHeal);
  // Close means one step back while m_CommonStatus is below 1. From 1 on it stays Close and ends
  // the loop.
  const bool goesBack = (_mainExec == MainExec::Close && m_CommonStatus < 1) || Util::IsPressEscape();
  if (!goesBack) return;
  m_Common->InitPushState();
  // Leaving the edit view this way does not pass through CloseStep, so the decks have to be stored
  // here.
  if (_viewType == ViewType::Edit) _editView->StoreDecks();
  _mainExec = GetBackMainExec();
}

// Without a view, as while InitStep loads, going back does nothing. The result leads to Init,
// which asks the server again, since the practice it belongs to is finished.
FreePractice::MainExec FreePractice::GetBackMainExec() const {
  if (_viewType == ViewType::None) return MainExec::None;
  if (_viewType == ViewType::Edit) return MainExec::Select;
  return _viewType == ViewType::Result ? MainExec::Init : MainExec::Close;
}

// Commands for paging by click and by swipe share a method and differ only in the sound. A command
// without a case gets the empty step at the end.
Step FreePractice::ExecStep(MainExec exec) {
  using enum MainExec;
  const MUtility& texts = MasterData::Texts();
  // clang-format off
  switch (exec) {
    case None: case Close:       return {};
    case JewelShop:              return BuyDialog();
    case StaminaHeal:            return HealStaminaStep();
    case Init:                   return InitStep();
    case Start:                  return StartStep();
    case Finish:                 return FinishStep();
    case ReduceTime:             return ReduceTimeStep();
    case Cancel:                 return CancelStep();
    case Select:                 return SelectStep();
    case SelectSortFilter:       return SelectSortFilterStep();
    case Edit:                   return EditStep();
    case EditHeroineAvatar:      return EditHeroineAvatarStep();
    case EditMemberAvatar:       return EditMemberAvatarStep();
    case EditAutomaticBuild:     return EditAutomaticBuildStep();
    case EditPagePrevClick:      return _editView->SetSpinePrevPage(Se::TAB);
    case EditPageNextClick:      return _editView->SetSpineNextPage(Se::TAB);
    case EditPagePrevSwipe:      return _editView->SetSpinePrevPage(Se::COUNT);
    case EditPageNextSwipe:      return _editView->SetSpineNextPage(Se::COUNT);
    case Process:                return StageStep(ViewType::Process);
    case ProcessInfo:            return HowToPlayStep(texts.free_practice25());
    case ProcessConfirm:         return ProcessConfirmStep();
    case ProcessSkip:            return ProcessSkipStep();
    case End:                    return StageStep(ViewType::End);
    case Result:                 return ChangeViewStep(ViewType::Result);
    case ResultPagePrevClick:    return _resultView->SetDropItemListPrevPage(Se::TAB);
    case ResultPageNextClick:    return _resultView->SetDropItemListNextPage(Se::TAB);
    case ResultPagePrevSwipe:    return _resultView->SetDropItemListPrevPage(Se::COUNT);
    case ResultPageNextSwipe:    return _resultView->SetDropItemListNextPage(Se::COUNT);
    case ErrorPremiseNotCleared: return ErrorPremiseNotClearedStep();
    case ErrorMemberNotEnough:   return DriveSimpleDialog(texts.free_practice7(), texts.free_practice8());
    case ErrorMinusDisabled:     return Tell(texts.DISABLE_MINUS_BUTTON());
    case ErrorPlusDisabled:      return Tell(texts.DISABLE_PLUS_BUTTON());
    case ErrorItemNotSelected:   return Tell(texts.PRACTICE_CONTENT_ERROR1());
    case ErrorMenuOver:          return ErrorMenuOverStep();
  }
  // clang-format on
  return {};
}

// --- Views and the header ---

FreePractice::BaseView* FreePractice::ViewOf(ViewType type) const {
  // The order must match the values of ViewType, which serve as the index; None gives null.
  BaseView* const views[] = {nullptr,        _selectView.get(), _editView.get(), _processView.get(),
                             _endView.get(), _resultView.get()};
  return views[static_cast<int>(type)];
}

void FreePractice::SetSceneName() {
  const bool namesMenu = _viewType == ViewType::Process || _viewType == ViewType::End;
  // Only a running or ended practice has a menu to name. In other views, or when the menu is not
  // found, the general title stands in.
  const Row<MFreePracticeMenu::One> menu = namesMenu ? MenuOf(_freePracticeData->MenuID) : nullptr;
  m_Common->SetSceneName(menu ? menu->Name : MasterData::Texts().title_voluntary_practice_command0(), true);
  m_Common->HeaderLeftAnimIN();
}

void FreePractice::ResetCommonActive() {
  m_Common->SetActiveTitle(false);
  m_Common->SetActiveTitleLabel(false);
  m_Common->SetActiveHeader(false);
  m_Common->SetActiveFooter(false);
}

void FreePractice::InitCommon() {
  ResetCommonActive();
  SetCommonActive();
}

Step FreePractice::ChangeViewStep(ViewType next) {
  Root* root = Root::Get();
  // Compared before _viewType changes, because IsFullScreen has to speak of the view that is
  // leaving.
  const bool headerChanges = IsFullScreen() != IsFullScreenViewType(next);
  if (headerChanges) m_Common->HeaderLeftAnimOUT();
  if (_view) co_await _view->FadeOut();
  if (next == ViewType::None) co_await root->FadeOut();
  co_await SetLiveBg();

  // Behind a faded screen the header is put outside at once, ready for SetSceneName to slide it
  // in.
  if (root->IsFade()) m_Common->HeaderLeftAnimDefaultOUT();
  if (headerChanges) ResetCommonActive();
  _viewType = next;
  _view = ViewOf(next);
  SetCommonActive();
  // Relies on the order of ViewType: Process, End and Result show the figures, the views before
  // them hide them.
  SetSpineAlpha(next >= ViewType::Process ? 1 : 0);
  while (_harmonyMake && !_harmonyMake->m_IsLoaded) co_await NextFrame();
  if (!_view) co_return;

  if (root->IsFade()) co_await root->FadeIn();
  // Set only while the new view fades in, so other code can tell that it is not fully there yet.
  _isViewComingIn = true;
  co_await _view->FadeIn();
  _isViewComingIn = false;
  SetSceneName();
  // Runs once the view is in and not on a change to None, which has returned above; Release takes
  // care of that case.
  if (const auto update = std::exchange(_updateUserDataOnViewChange, nullptr)) update();
}

// --- The server ---

Step FreePractice::InitStep() {
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  // Clearing _viewType makes going back do nothing during the requests. _view stays, so that
  // ChangeViewStep can still fade it out.
  _mainExec = MainExec::None;
  _viewType = ViewType::None;
  if (!user->m_IsLoadBgmList)
    user->LoadBattleBgmDB(co_await Checked(Connecting(connect->Quest_GetQuestBgmList())));
  _freePracticeData->LoadFreePracticeDB(co_await Checked(Connecting(connect->GetFreePractice())));
  // MainStep compares this day with today to notice menus that have become outdated.
  _menuDate = Util::JapaneseDate();
  if (user->m_IsNeedLoadAvatarDB()) co_await Connecting(GetAvatarList());
  // IsEnded is asked first, so it wins should both hold.
  _nextMainExec = _freePracticeData->IsEnded()     ? MainExec::End
                  : _freePracticeData->IsWorking() ? MainExec::Process
                                                   : MainExec::Select;
}

// Waits until the edit view has sent its deck, so that the practice does not start ahead of it.
Step FreePractice::StartStep() {
  while (_editView->IsSendingDeck) co_await NextFrame();
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->StartFreePractice(_selectedMenuID));
  // This result gets its own message about the menu being over, so it must be sorted out before
  // the general error dialog.
  if (connect->m_ResultCode == DBConnect::ResultCode::NotMatchSellTimeCondition)
    co_return co_await ErrorMenuOverStep();
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);
  const JSON2Object reply = connect->m_ResponseJson;
  _freePracticeData->Start(_selectedMenuID, reply);
  UserData::Get()->LoadStartFreePracticeResponse(reply);
  _nextMainExec = MainExec::Process;
}

Step FreePractice::FinishStep() {
  ResetCommonActive();
  const JSON2Object reply = co_await Checked(Connecting(DBConnect::Get()->FinishFreePractice()));
  _snapshot = _freePracticeData->Finish(reply);
  UserData::Get()->LoadFinishFreePracticeResponse(reply);
  // An update left from before is run now, as the next line would overwrite it.
  if (_updateUserDataOnViewChange) _updateUserDataOnViewChange();
  // Held back until the result view has faded in. The reply is captured by value, because this
  // step is over by then.
  _updateUserDataOnViewChange = [this, reply] { SendAchievement(reply, false); };
  _nextMainExec = MainExec::Result;
}

Step FreePractice::ReduceTimeStep() {
  const JSON2Object reply =
      co_await Checked(Connecting(DBConnect::Get()->ReduceTimeFreePractice(_processView->GetUseItem())));
  _freePracticeData->ReduceTime(reply);
  UserData::Get()->LoadReduceTimeFreePracticeResponse(reply);
  // The chosen items went out with the request, so the choice is emptied. No successor is set, and
  // the process view stays.
  _processView->InitUseItem();
  co_await Tell(MasterData::Texts().free_practice14());
}

Step FreePractice::CancelStep() {
  co_await Checked(Connecting(DBConnect::Get()->CancelFreePractice()));
  _freePracticeData->Cancel();
  co_await Tell(MasterData::Texts().free_practice11());
  co_await StopHarmonyMake();
  // Init asks the server anew instead of going straight to the menu.
  _nextMainExec = MainExec::Init;
}

Step FreePractice::CloseStep() {
  // Storing comes before the view changes, while _viewType still says Edit. The wait below lets a
  // deck that is being sent arrive before the scene ends.
  if (_viewType == ViewType::Edit) _editView->StoreDecks();
  co_await ChangeViewStep(ViewType::None);
  while (_editView->IsSendingDeck) co_await NextFrame();
  if (_harmonyMake) co_await FadeOutHarmonyMake();
}

}  // namespace game
