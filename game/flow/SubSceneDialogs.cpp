/*
 * Gives sub scenes their dialogs, notices and small helper screens as steps that can be awaited.
 * The common dialogs differ in a function that prepares a SimpleDialog and one that takes its
 * result, and AskStep runs both around the dialog's life; ChildStep does the same for other screen
 * types. Answers come back through callbacks, through LastPressState or through m_CommonStatus.
 * Errors that lead to the title are passed to the current scene and do not return to the caller.
 */
#include "engine/base/Text.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/card/data/MLinkSkill.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/frame/WebPages.h"
#include "game/gacha/GachaLackJewelScene.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/HowToPlay2.h"
#include "game/player/StoreReview.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/present/LPRecoveryWindow.h"
#include "game/shop/ShopDiaBuyDialog.h"
#include "game/story/select/StoryUnlock.h"
#include "game/title/AgeCheckDialog.h"
#include "game/title/PhoneNumberSignInInputWindow.h"
#include "game/title/SelectLaw.h"
#include "game/ui/CheckDialog.h"
#include "game/ui/NormalDialog.h"
#include "game/ui/SimpleDialog.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using Type = SimpleDialog::DialogType;
using Result = SimpleDialog::Result;

// Builds the prepare function that most dialogs share. The text is held by value, because the
// function runs inside a step that may outlive the caller's arguments.
auto Says(ConstText::DialogText text, Type type) {
  return [text = std::move(text), type](SimpleDialog& dialog) {
    dialog.SetType(type);  // first, since it brings its own words for the buttons
    dialog.SetText(text);
  };
}

// Turns a plain callback into an answer function; results other than OK are dropped silently.
auto OnOk(SimpleFunc OkFunc) {
  return [OkFunc = std::move(OkFunc)](Result result) {
    if (result == Result::OK) OkFunc();
  };
}

std::string Or(std::string text, std::string otherwise) {
  return text.empty() ? std::move(otherwise) : std::move(text);
}

ConstText::DialogText Notice(std::vector<std::string> lines) {
  return {STR_TABLE::SYS_HEADING_CHECK(), std::move(lines)};
}

}  // namespace

// --- The common dialog ---

Step SubScene::AskStep(const char* effect, std::function<void(SimpleDialog&)> prepare,
                       std::function<void(Result)> answer) {
  // A null effect opens the dialog without a sound.
  if (effect) PlaySe(effect);
  Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  prepare(*dialog);
  // The order is fixed: prepare before the dialog is driven, answer after it has closed but before
  // it is released. A callback therefore runs while the dialog object still exists, and anything
  // slow that follows belongs after the awaited step.
  co_await dialog->Drive();
  if (answer) answer(dialog->result);
  ReleaseSubScene(dialog);
}

Step SubScene::SimpleDialogStep(DialogText dialogText, bool playSe) {
  return SimpleDialogStep(std::move(dialogText), Type::NORMAL, playSe);
}

Step SubScene::SimpleDialogStep(DialogText dialogText, DialogType type, bool playSe) {
  // This pair plays the MENU sound, where the other dialogs here play OPEN.
  return AskStep(playSe ? Sound::Se::MENU : nullptr, Says(std::move(dialogText), type));
}

Step SubScene::SimpleDialogStepOk(DialogText dialogText, std::string Oktext, bool playSe) {
  // No type is set, so the dialog keeps the one it was created with. An empty Oktext likewise
  // leaves the button's own words.
  const auto prepare = [dialogText, Oktext](SimpleDialog& dialog) {
    dialog.SetText(dialogText);
    if (!Oktext.empty()) dialog.SetOkBtnText(Oktext);
  };
  return AskStep(playSe ? Sound::Se::OPEN : nullptr, prepare);
}

Step SubScene::SimpleDialogStep(std::string Title, Lines str, std::string Oktext, SimpleFunc OkFunc,
                                bool playSe) {
  const auto prepare = [says = Says({Title, str}, Type::CHECK), Oktext](SimpleDialog& dialog) {
    // Must come before the button text, since setting the type brings its own words and would
    // overwrite Oktext.
    says(dialog);
    if (!Oktext.empty()) dialog.SetOkBtnText(Oktext);
  };
  return AskStep(playSe ? Sound::Se::OPEN : nullptr, prepare, OnOk(std::move(OkFunc)));
}

Step SubScene::SimpleDialogStep(std::string Title, Lines str, DialogType type, int hi, bool Important,
                                ButtonTexts buttons, bool playSe) {
  // Two or three buttons take all their words from the caller, or none.
  const std::string ok = STR_TABLE::SYS_TXT_OK(), cancel = STR_TABLE::SYS_TXT_CANCEL();
  // The last button a type has tells whether the caller gave any words. A CHECK dialog with "Go"
  // for ok and nothing for no counts as having none, so "Go" is dropped and both buttons get the
  // system's words. A COMMON dialog is judged by its third button instead. NORMAL has one button,
  // and just that one is filled in.
  const std::string& last = type == Type::COMMON ? buttons.common : buttons.no;
  if (type == Type::NORMAL) {
    buttons.ok = Or(buttons.ok, ok);
  } else if (last.empty()) {
    buttons = {ok, cancel, ""};
  }
  const auto prepare = [=, says = Says({Title, str}, type)](SimpleDialog& dialog) {
    says(dialog);
    dialog.SetWindowHi(hi);
    dialog.FedeType_ = Important ? SimpleDialog::FedeType::IN_IMPORTANT : SimpleDialog::FedeType::IN_NORMAL;
    dialog.SubTitleType_ = SimpleDialog::SubTitleType::SUBTITLE;
    // Only the buttons that the type has are given words.
    if (type == Type::NORMAL) dialog.SetOkBtnText(buttons.ok);
    if (type == Type::CHECK || type == Type::COMMON) dialog.SetYesNoBtnText(buttons.ok, buttons.no);
    if (type == Type::COMMON) dialog.SetCommonBtnText(buttons.common);
  };
  return AskStep(playSe ? Sound::Se::OPEN : nullptr, prepare);
}

Step SubScene::SimpleCardDialogStep(AssetLoader svrAsset, int card_id, int image_no, SimpleFunc OkFunc,
                                    bool playSe) {
  const auto prepare = [=](SimpleDialog& dialog) {
    dialog.SetType(Type::CARD_ICON);
    dialog.SetSvrAssetManager(svrAsset);
    dialog.SetCardId(card_id, image_no);
  };
  return AskStep(playSe ? Sound::Se::OPEN : nullptr, prepare, OnOk(std::move(OkFunc)));
}

Step SubScene::SimplePosterDialogStep(AssetLoader svrAsset, int poster_id, SimpleFunc OkFunc, bool playSe) {
  const auto prepare = [=](SimpleDialog& dialog) {
    dialog.SetType(Type::POSTER);
    dialog.SetSvrAssetManager(svrAsset);
    // A poster goes in through the card setter with image 0; the type set above is what tells the
    // two apart.
    dialog.SetCardId(poster_id, 0);
  };
  return AskStep(playSe ? Sound::Se::OPEN : nullptr, prepare, OnOk(std::move(OkFunc)));
}

// With bDisable set, the dialog can also end in DISABLE, which runs DsblFunc. OK runs OkFunc, and
// any other result runs neither.
Step SubScene::YesNoDialogStep(DialogText dialogText, SimpleFunc OkFunc, bool bDisable, SimpleFunc DsblFunc) {
  const auto prepare = [bDisable, says = Says(std::move(dialogText), Type::CHECK)](SimpleDialog& dialog) {
    says(dialog);
    dialog.bDisableButton = bDisable;
  };
  return AskStep(Sound::Se::OPEN, prepare, [=](Result result) {
    if (result == Result::DISABLE) DsblFunc();
    if (result == Result::OK) OkFunc();
  });
}

Step SubScene::YesNoDialogStep(DialogText dialogText, SimpleFunc OkFunc, std::string yesBtnText,
                               std::string noBtnText) {
  const auto prepare = [=, says = Says(std::move(dialogText), Type::CHECK)](SimpleDialog& dialog) {
    says(dialog);
    dialog.SetYesNoBtnText(yesBtnText, noBtnText);
  };
  return AskStep(Sound::Se::OPEN, prepare, OnOk(std::move(OkFunc)));
}

Step SubScene::YesNoDialogStep2(DialogText dialogText, SimpleFunc OkFunc) {
  return AskStep(Sound::Se::OPEN, Says(std::move(dialogText), Type::CHECK2), OnOk(std::move(OkFunc)));
}

Step SubScene::OpenDialogStep(DialogText dialogText, SimpleFunc OkFunc) {
  return AskStep(Sound::Se::OPEN, Says(std::move(dialogText), Type::NORMAL2), OnOk(std::move(OkFunc)));
}

Step SubScene::ReleaseDialogStep(DialogText dialogText, bool bDisable, SimpleFunc OkFunc,
                                 std::string releaseButtonText) {
  // The button text is applied even when it is empty, unlike the Oktext of the simple dialogs.
  const auto prepare = [=, says = Says(std::move(dialogText), Type::NORMAL4)](SimpleDialog& dialog) {
    says(dialog);
    dialog.bDisableButton = bDisable;
    dialog.SetOkBtnText(releaseButtonText);
  };
  return AskStep(Sound::Se::OPEN, prepare, [=](Result result) {
    // The same button reports DISABLE or OK depending on bDisable, and OkFunc runs for the one
    // that fits the mode. With bDisable true, a result of OK does nothing, and the reverse holds
    // when it is false.
    if (result == (bDisable ? Result::DISABLE : Result::OK)) OkFunc();
  });
}

Step SubScene::DownloadDialogStep(std::int64_t size, SimpleFunc OkFunc) {
  // A size exactly at the limit is already shown in GB.
  const bool large = size >= ConstData::G_BYTE_LOAD;
  const std::string amount =
      large ? Util::DownloadGigaSizeString(size) + " GB" : Util::DownloadSizeString(size) + " MB";
  const DialogText text("下載確認", Lines{Format("有 {0}的追加資料。", amount), "是否下載？", "",
                                          "<color=#B4531F>※請在穩定的環境下進行</color>"});
  // A refusal ends the step without a sign. Callers that must know set a flag in OkFunc and test
  // it after the await, as DownloadAsset does.
  return YesNoDialogStep(text, std::move(OkFunc), STR_TABLE::SYS_TXT_OK(), STR_TABLE::SYS_TXT_CANCEL());
}

// --- Notices ---

Step SubScene::NotEnoughMovieCapacityDialogStep() {
  return SimpleDialogStep(ConstText::NotEnoughMovieCapacityError());
}

Step SubScene::MaintenanceRestrictionDialog() {
  return SimpleDialogStep(ConstText::MaintenanceRestriction());
}

Step SubScene::NGWordErrorDialogStep() {
  // The notices below turn the connecting effect off first, so that it does not run on while the
  // player reads.
  Root::Get()->SetConnectingEffect(false);
  co_await SimpleDialogStep(ConstText::NGWordError());
}

Step SubScene::NGLetterErrorDialogStep() {
  Root::Get()->SetConnectingEffect(false);
  // The words come from the master tables, which may not be loaded yet. Without them the step ends
  // with no dialog.
  if (!MasterData::Get()->mUtility) co_return;
  const MUtility& texts = MasterData::Texts();
  co_await SimpleDialogStep(DialogText(texts.common_confirmation(), Lines{texts.profile_retype_1()}));
}

Step SubScene::EventEndErrorDialogStep() {
  Root::Get()->SetConnectingEffect(false);
  co_await SimpleDialogStep(Notice({STR_TABLE::EVENT_END_ERROR_0(), STR_TABLE::EVENT_END_ERROR_1()}));
}

Step SubScene::CampaignStatusChangeErrorStep() {
  Root::Get()->SetConnectingEffect(false);
  // While the tutorial seals the screens there is no other place to go, so the error leads to the
  // title. That step does not return, and the notice below is reached only when nothing is sealed.
  if (Tutorial::SealTransition()) co_await ConnectErrorDialogStep();
  co_await SimpleDialogStep(Notice({MasterData::Texts().error_campaign_quest()}));
}

Step SubScene::LinkSkillLvupDialog(int skill_id, int skill_lv) {
  const Row<MLinkSkill::One> skill = MasterData::Get()->mLinkSkill->Get(skill_id);
  // An unknown skill id shows nothing and is not treated as an error.
  if (!skill) co_return;
  co_await SimpleDialogStep(Notice({Format(STR_TABLE::LINKSKILL_LVUP_NAME(), skill->name),
                                    Format(STR_TABLE::LINKSKILL_LVUP_LV(), skill_lv)}));
}

// --- Back to the title ---

Step SubScene::ConnectErrorDialogStep(DBConnect* connect) {
  // The farewell is held by the scene, because this sub scene may be closed while the dialog is
  // still up. A current scene must exist, since the pointer is used without a check. Awaiting any
  // of these steps does not come back.
  return SceneBase::m_CurrentScene->ConnectErrorDialogStep(connect);
}

Step SubScene::ConnectErrorDialogStep() {
  return SceneBase::m_CurrentScene->ConnectErrorDialogStep();
}

Step SubScene::ConnectErrorDialogStep(DialogText constText) {
  return SceneBase::m_CurrentScene->TitleBackDialogStep(std::move(constText));
}

Step SubScene::ConnectTimeOutDialogStep() {
  return SceneBase::m_CurrentScene->ConnectTimeOutDialogStep();
}

Step SubScene::DownloadErrorDialogStep() {
  return ConnectErrorDialogStep(
      DialogText(STR_TABLE::CONNECT_ERROR_TITLE(),
                 Lines{STR_TABLE::DATA_DOWNLOAD_ERROR_1(), STR_TABLE::DATA_DOWNLOAD_ERROR_2(),
                       STR_TABLE::DATA_DOWNLOAD_ERROR_3(), STR_TABLE::DATA_DOWNLOAD_ERROR_4()}));
}

// --- Small screens ---

template <class T, class Prepare, class Answer>
Step SubScene::ChildStep(Prepare prepare, Answer answer) {
  // The counterpart of AskStep for any sub scene type. Both functions are taken by value, so they
  // live as long as the step does even when the caller has returned. The answer must copy what it
  // needs, as the child is released right after it.
  Ref<T> child = CreateSubScene<T>();
  prepare(*child);
  co_await child->Drive();
  answer(*child);
  ReleaseSubScene(child);
}

Step SubScene::NormalDialogStep(std::string Heading, std::string Content, NormalDialogKinds::TYPE Type) {
  const auto prepare = [=](NormalDialog& dialog) {
    dialog.DialogType = Type;
    dialog.Heading = Heading;
    dialog.Content = Content;
    // Cleared first, so that a press from an earlier dialog is not read as the answer to this one.
    // The value is shared and not kept per sub scene, so it should be read straight after the
    // await, before another dialog resets it.
    LastPressState = PRESS_STATE::NONE;
  };
  return ChildStep<NormalDialog>(prepare,
                                 [](NormalDialog& dialog) { LastPressState = dialog.LastPressState; });
}

Step SubScene::PhoneNumberSignInInputWindowStep(std::string heading, std::string content,
                                                std::string plcaeHolder,
                                                Callable<void(const std::string&)> OnConfirm,
                                                SimpleFunc OnCancel) {
  using Window = PhoneNumberSignInInputWindow;
  const auto prepare = [=](Window& window) {
    window.DialogType = NormalDialogKinds::TYPE::CHECK;
    window.Heading = heading;
    window.Content = content;
    window.Placeholder = plcaeHolder;
    // Both callbacks are handed to the window and are not run from here; the caller can also look
    // at LastPressState afterwards.
    window.OnConfirm = OnConfirm;
    window.OnCancel = OnCancel;
    LastPressState = PRESS_STATE::NONE;
  };
  return ChildStep<Window>(prepare, [](Window& window) { LastPressState = window.LastPressState; });
}

Step SubScene::CheckDialogStep(std::string title, std::string contents, std::string checkTxt,
                               SimpleFunc okFunc, std::string okBtnTxt, std::string cancelBtnTxt,
                               DialogText disableDlgTxt) {
  const auto prepare = [=](CheckDialog& dialog) {
    dialog.Heading = title;
    // Contents mark their line breaks with a bar, so "a|b" is shown on two lines.
    dialog.Content = ReplaceAll(contents, "|", "\n");
    dialog.CheckTextStr = checkTxt;
    dialog.OKButtonStr = okBtnTxt;
    dialog.CancelButtonStr = cancelBtnTxt;
    dialog.DisableDialogText = disableDlgTxt;
  };
  return ChildStep<CheckDialog>(prepare, [=](CheckDialog& dialog) {
    // Any result other than OK ends the step without a call.
    if (dialog.Result == CheckDialog::RESULT::OK) okFunc();
  });
}

Step SubScene::GachaLackJewelSceneDialog(int val1, int val2, bool isBulr, bool playSe) {
  if (playSe) PlaySe(Se::MENU);
  co_await ChildStep<GachaLackJewelScene>(
      [=](GachaLackJewelScene& window) { window.SetVal(val1, val2, isBulr); },
      [this](SubScene& window) { m_CommonStatus = window.m_CommonStatus; });
}

Step SubScene::HealStaminaStep() {
  return ChildStep<LPRecoveryWindow>([](SubScene&) {},
                                     [this](SubScene& window) { m_CommonStatus = window.m_CommonStatus; });
}

Step SubScene::BuyDialog() {
  // During purchase maintenance the shop is not opened, and m_CommonStatus keeps the value it had
  // before.
  if (TemporaryData::Get()->m_IsPurchaseMaintenance) return MaintenanceRestrictionDialog();
  return ChildStep<ShopDiaBuyDialog>([](SubScene&) {},
                                     [this](SubScene& window) { m_CommonStatus = window.m_CommonStatus; });
}

Step SubScene::StoryUnlockDialog(int keepStatus) {
  // The status belongs to the class and not to one screen, so it is set before the screen is
  // created.
  StoryUnlock::SetKeepStatus(StoryUnlock::KeepStatus{keepStatus});
  return ChildStep<StoryUnlock>([](SubScene&) {}, [](SubScene&) {});
}

Step SubScene::SelectLawStep(std::string Title) {
  return ChildStep<SelectLaw>([=](SelectLaw& screen) { screen.Title = Title; }, [](SubScene&) {});
}

Step SubScene::HowToPlayStep(int id, bool openSe) {
  if (openSe) PlaySe(Se::OPEN);
  co_await ChildStep<HowToPlay2>([=](HowToPlay2& screen) { screen.m_PatternID = id; }, [](SubScene&) {});
}

Step SubScene::AskForReviewAfterQuest() {
  // Players still in the tutorial are not asked.
  if (Tutorial::IsBefore(Tutorial::Step::END)) co_return;
  bool hasFailed = false;
  // The flag lives in this step and is captured by reference, so it is valid while the two
  // requests are awaited. The second request is made even if the first has failed, and the two
  // share one error dialog.
  const auto fail = [&hasFailed] { hasFailed = true; };
  co_await Util::RequestStoreReview(Util::StoreReviewType::COMEBACK_LOGIN, fail);
  co_await Util::RequestStoreReview(Util::StoreReviewType::AFTER_BATTLE, fail);
  if (hasFailed) co_await ConnectErrorDialogStep();
}

Step SubScene::ChackAge() {
  return ChildStep<AgeCheckDialog>([](SubScene&) {},
                                   [](AgeCheckDialog& dialog) {
                                     // Both parts are needed: a year of 1990 with a month of 0
                                     // leaves the stored birth date untouched.
                                     if (dialog.ResultYear <= 0 || dialog.ResultMon <= 0) return;
                                     UserData::Get()->bir_year = dialog.ResultYear;
                                     UserData::Get()->bir_mont = dialog.ResultMon;
                                   });
}

// --- Leaving the game ---

Step SubScene::AppExitDialogStep() {
  bool quits = false;
  // The callback only notes the answer. The dialog is thus closed and released before the screen
  // is covered and the game quits.
  co_await YesNoDialogStep(Notice({STR_TABLE::SYS_CONTENT_APP_QUIT()}), [&quits] { quits = true; });
  if (!quits) co_return;
  co_await Root::Get()->TitleFadeOut();
  Util::ApplicationQuit();
}

Step SubScene::AppExitDialogWaitWhileStep(BoolFunc TapFunc) {
  // TapFunc is asked once a frame and ends the loop by returning false. It is not asked while the
  // exit dialog is open, so a change in that time is noticed after the dialog closes.
  while (TapFunc()) {
    if (Util::IsPressEscape()) co_await AppExitDialogStep();
    // Gives the frame back on each pass; without it the loop would never let the game go on.
    co_await NextFrame();
  }
}

// --- Names ---

bool SubScene::CheckNGLetter(std::string_view str) {
  static constexpr std::pair<std::string_view, std::string_view> FORBIDDEN[] = {
      {"\"", "包含雙引號."}, {"\\", "包含反斜線."}, {"</", "包含（</）tag."}};
  // True means that none of the parts was found, so an empty text passes. The first hit decides
  // and later parts are not looked at: "a</b" fails on the third entry, while "a<b" passes.
  for (const auto& [part, message] : FORBIDDEN) {
    if (str.find(part) == std::string_view::npos) continue;
    Util::Err(message);
    return false;
  }
  return true;
}

}  // namespace game
