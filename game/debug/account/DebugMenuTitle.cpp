// The title's debug menu: the settings file, account files, and two of the tools.
#include "engine/assets/Assets.h"
#include "engine/device/Files.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/DigitPicker.h"
#include "game/debug/kit/EditList.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/player/Account.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/util/ConstData.h"
#include "game/util/GameFiles.h"

namespace game {

// Buttons write a command into m_MainExec, and ServeCommands has ExecStep turn it into a step. A
// new command needs a value in MainExec, a button in topScrollExec and a case in ExecStep.
class DebugMenuTitle : public DebugTool {
 public:
  bool IsFullScreen() const override { return true; }

 private:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    DELTE_CACHE = 2,
    DELTE_EIZOKU = 3,
    MOVE_CACHE = 4,
    ACCOUNT_RELOAD = 5,
    ORDER_FRIENDS = 6,
    LOCAL_TIME_CHANGE = 7,
    PROTOCOL_TEST = 8
  };
  struct DebugExecPair {
    const char* buttonName;
    MainExec exec;
  };

  void InitMain();
  void UpdateTopMenuScrollOne(Node& row, int count);
  Step MainStep() override;
  Step ExecStep();

  // The strings are taken by value because the step goes on after ExecStep has returned.
  Step ChangeSettingsFile(std::string title, std::string question, void (*change)(), std::string outcome);
  StepOf<bool> AccountReload(std::string fileName);  // whether that account is signed in now
  Step AccountReload();
  Step OrderFriends();
  Step FindOrderFriends(int showID);
  Step Tell(std::string text) { return SimpleDialogStep(DialogText("確認", std::string_view(text))); }

  // Each inner list is one row of the menu. A row has nodes for five buttons, so a sixth entry
  // would not appear.
  const std::vector<std::vector<DebugExecPair>> topScrollExec = {
      {{"刪除\n永續", MainExec::DELTE_EIZOKU},
       {"刪除\n快取", MainExec::DELTE_CACHE},
       {"移動\n永續->快取", MainExec::MOVE_CACHE},
       {"一次申請\n好友", MainExec::ORDER_FRIENDS},
       {"重新讀取帳號", MainExec::ACCOUNT_RELOAD}},
      {{"ローカル時間変更", MainExec::LOCAL_TIME_CHANGE}, {"プロトコル\nテスト", MainExec::PROTOCOL_TEST}}};
  MainExec m_MainExec = MainExec::NONE;
};

ENGINE_COMPONENT(DebugMenuTitle);

namespace {

constexpr int BUTTONS_IN_A_ROW = 5;
// Nine digits, which still fit an int.
constexpr int LARGEST_SHOW_ID = 999'999'999;

// Wraps the node of a row in a type that EditList can build from it and pass to the callback.
struct ButtonRow {
  explicit ButtonRow(Node& row) : node(&row) {}
  Ref<Node> node;
};

// The order keeps the settings: they are read into memory and written to the cache before the
// original is removed. Removing it first would leave nothing to load.
void MoveSettingsToCache() {
  LocalSave::LoadConfig();
  LocalSave::SaveCacheConfig();
  LocalSave::RemoveConfig();
}

}  // namespace

void DebugMenuTitle::InitMain() {
  const Ref<Node> menu = m_Canvas->Need("RectMask/TopMenu");
  BindButton(menu, "BackButton", m_MainExec, MainExec::CLOSE);
  menu->Need<Label>("Path/CachePathText")->SetText(assets::CacheFolder());
  menu->Need<Label>("Path/TemporaryPathText")->SetText(files::CacheFolder());
  menu->Need<Label>("Path/PersistentPathText")->SetText(files::PersistentFolder());
  // The callback receives the index of the row, which UpdateTopMenuScrollOne uses to look up
  // topScrollExec.
  menu->Need<EditList>("Window")->Show<ButtonRow>(
      "Prefab/DebugMenu/TopMenuScrollOne", topScrollExec.size(),
      [this](ButtonRow& row, int count) { UpdateTopMenuScrollOne(*row.node, count); });
}

void DebugMenuTitle::UpdateTopMenuScrollOne(Node& row, int count) {
  const std::vector<DebugExecPair>& pairs = topScrollExec[count];
  for (int i = 0; i < BUTTONS_IN_A_ROW; ++i) {
    const Ref<Node> button = row.Need(Format("Button{0}", i + 1));
    button->SetActive(i < std::ssize(pairs));
    // Guards the lookups below, since i lies beyond the list for a hidden button. The second row
    // has two entries, so its Button3 to Button5 are hidden and skipped.
    if (!button->Active()) continue;
    button->Need<Label>("Text")->SetText(pairs[i].buttonName);
    // The empty path binds the button node itself and not one below it.
    BindButton(button, "", m_MainExec, pairs[i].exec);
  }
}

Step DebugMenuTitle::MainStep() {
  // The menu is filled before the fade, so it does not come into view with empty labels.
  InitMain();
  co_await Root::Get()->FadeIn();
  co_await ServeCommands(m_MainExec, [this] { return ExecStep(); });
  PlaySe(Se::CANCEL);
  co_await Root::Get()->TitleFadeOut();
}

// Not a coroutine itself: it hands back the step of the chosen command for the caller to await.
// NONE and CLOSE are listed in place of a default, which lets a compiler warn about a command
// without a case.
Step DebugMenuTitle::ExecStep() {
  switch (m_MainExec) {
    case MainExec::DELTE_EIZOKU:
      return ChangeSettingsFile("刪除資料", "存在於永續資料夾|刪除環境設定檔案資料。",
                                LocalSave::RemoveConfig, "已刪除。");
    case MainExec::DELTE_CACHE:
      return ChangeSettingsFile("刪除資料", "存在於快取資料夾|刪除環境設定檔案資料。",
                                LocalSave::RemoveCacheConfig, "已刪除。");
    case MainExec::MOVE_CACHE:
      return ChangeSettingsFile("移動資料", "將環境設定檔案|從永續資料夾移動至快取資料夾。",
                                MoveSettingsToCache, "已移動。");
    case MainExec::ACCOUNT_RELOAD:
      return AccountReload();
    case MainExec::ORDER_FRIENDS:
      return OrderFriends();
    case MainExec::LOCAL_TIME_CHANGE:
      return DriveSubScene("DebugLocalTime");
    case MainExec::PROTOCOL_TEST:
      return DriveSubScene("DebugProtocolTest");
    case MainExec::NONE:
    case MainExec::CLOSE:
      break;
  }
  return {};
}

Step DebugMenuTitle::ChangeSettingsFile(std::string title, std::string question, void (*change)(),
                                        std::string outcome) {
  // Stays false unless the yes button is pressed, so any other way out of the dialog changes
  // nothing. The callback may refer to this local because the step is suspended here while the
  // dialog is open.
  bool isSure = false;
  question += "|是否同意？";
  co_await YesNoDialogStep(
      DialogText(title, std::string_view(question)), [&isSure] { isSure = true; }, "是", "否");
  if (!isSure) co_return;
  change();
  co_await Tell("|" + outcome);
}

// --- Accounts ---

StepOf<bool> DebugMenuTitle::AccountReload(std::string fileName) {
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  // The account is initialised before the file is tried, and a result of false does not bring the
  // earlier one back. Login takes its ID and key from the user data, so it has to come after
  // LoadAccount.
  user->InitAccount();
  if (!LoadAccount(fileName)) co_return false;
  co_await Connecting(connect->Login(user->m_UUID, user->m_CommonKey));
  if (connect->IsCompleted()) {
    user->SetLoginDB(connect->m_ResponseJson);
    co_return true;
  }
  // An unknown user is the one failure reported from here; for others the caller just gets false.
  if (connect->m_ResultCode == DBConnect::ResultCode::UserIsNotFound)
    co_await Tell(ConstData::AppMode_Release ? "使用者不存在" : "伺服器無使用者情報");
  co_return false;
}

// Reloads the regular account file and speaks up on success. A missing user has already been
// reported by the overload above.
Step DebugMenuTitle::AccountReload() {
  const bool isSignedIn = co_await AccountReload(Util::USER_REGIST_FILE);
  if (isSignedIn) co_await Tell("重新讀取成功");
}

Step DebugMenuTitle::OrderFriends() {
  // The panel has its own command variable, so its buttons leave m_MainExec alone.
  enum class Exec { NONE, CLOSE, DECISION } exec = Exec::NONE;
  const Ref<Node> panel = m_Canvas->Need("RectMask/OrderFriends");
  const Ref<DigitPicker> showID = panel->Need<DigitPicker>("Window/Value");
  const Ref<UIOCommonButton> decision = BindButton(panel, "Decision", exec, Exec::DECISION);
  const Ref<UIOCommonButton> back = BindButton(panel, "BackButton", exec, Exec::CLOSE);
  panel->SetActive(true);
  showID->Show(std::clamp(Util::ParseInt(UserData::Get()->m_ShowID), 0, LARGEST_SHOW_ID));
  showID->SetOnStep([showID](int value) {
    // The number stops at its limits and does not wrap: a step of 1 up from 999,999,999 or down
    // from 0 changes nothing. The sum is clamped in 64 bits and so cannot overflow an int first.
    showID->Show(std::clamp<std::int64_t>(showID->Value() + value, 0, LARGEST_SHOW_ID));
  });
  co_await ServeCommands(exec,
                         [this, showID] { return FindOrderFriends(static_cast<int>(showID->Value())); });
  // The click handlers write to exec, a local of this step. They are removed before it ends, or a
  // later press would write to a variable that no longer exists.
  decision->SetOnClick({});
  back->SetOnClick({});
  panel->SetActive(false);
}

// Every copy of an account file asks that player to be friends. The last one stays signed in.
Step DebugMenuTitle::FindOrderFriends(int showID) {
  for (const std::string& file : files::FilesIn(files::PersistentFolder(), "regist_*")) {
    // The request goes out in the name of whoever is signed in, so each file must be logged in
    // first. A file that fails is passed over and the loop carries on with the next.
    const bool isSignedIn = co_await AccountReload(file);
    if (isSignedIn) co_await Connecting(DBConnect::Get()->SendOrderFriends(std::to_string(showID)));
  }
  co_await Tell("一次概括申請朋友已完成");
}

}  // namespace game
