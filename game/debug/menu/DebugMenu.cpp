/*
 * Runs the debug menu as a coroutine that serves one command at a time. The grid's buttons only
 * store a command in topMenuExec_; Drive looks at it once a frame and passes it to RunCommand,
 * which flips the flag, opens the tool or awaits the routine that belongs to it. The field goes
 * back to NONE only after the command has ended, and IsIdle relies on this.
 */
#include "game/debug/menu/DebugMenu.h"

#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(DebugMenu);

namespace {

struct CommandRow {
  explicit CommandRow(Node& node) {
    // The template counts its buttons from 1, so index 0 is Button1 and index 4 is Button5.
    for (std::size_t i = 0; i < DEBUG_ROW; ++i) {
      buttons[i] = node.Need<UIOCommonButton>(Format("Button{0}", i + 1));
      texts[i] = buttons[i]->Need<Label>("Text");
    }
  }

  std::array<Ref<UIOCommonButton>, DEBUG_ROW> buttons;
  std::array<Ref<Label>, DEBUG_ROW> texts;
};

// An empty step for commands without a routine, so that RunCommand can await whatever it gets.
Step Nothing() {
  co_return;
}

void Flip(DebugFlag::Type flag) {
  DebugFlag::Reverse(flag);
  // Root is told the value after the flip, as it switches these two displays itself. For other
  // flags, the stored value is all that changes here.
  if (flag == DebugFlag::Type::FPS) Root::Get()->FpsActive(DebugFlag::Value(flag));
  if (flag == DebugFlag::Type::SOUND_LIST) Root::Get()->SoundListActive(DebugFlag::Value(flag));
}

}  // namespace

void DebugMenu::SetUp() {
  RaiseCameras();
  topManuLayer_ = Need("UICanvas/RectMask/TopMenu");
  m_TimeText = topManuLayer_->Need<Label>("TimeText");
  topManuLayer_->Need<Label>("ShowIDText")->SetText(Format("ID : {0}", UserData::Get()->m_ShowID));
  topManuLayer_->Need<Label>("VersionText")
      ->SetText(std::string(ConstData::Revision) + "\n" + ConstData::m_ServerHost);
  topManuLayer_->Need<UIOCommonButton>("ShowIDCopyButton")->SetOnClick([] {
    Util::CopyString(UserData::Get()->m_ShowID);
  });
  UpdateTime();
}

// Switches the canvas alone and leaves the menu's own node as it is.
void DebugMenu::SetActiveThisScene(bool isActive) {
  Need("UICanvas")->SetActive(isActive);
}

void DebugMenu::OnAfterFrame() {
  SubScene::OnAfterFrame();
  UpdateTime();
}

void DebugMenu::UpdateTime() {
  // Until SetUp has found the label there is nothing to write to.
  if (!m_TimeText) return;
  const std::string now = Util::JapaneseDate().ToFormattedString();
  m_TimeText->SetText(Util::IsLocalTime() ? Format("<size=\"28\">サーバー日時 {0}\nローカル日時 {1}</size>",
                                                   Util::SvrJapaneseDate().ToFormattedString(), now)
                                          : now);
}

void DebugMenu::InitTopMenu() {
  // Filled before the list is shown, because both callbacks below look their row up in it by item
  // index.
  topScrollExec_ = ListDebugCommands();
  const auto bind = [this](CommandRow& row, int item) {
    const std::vector<DebugExecPair>& commands = topScrollExec_[item];
    for (std::size_t i = 0; i < row.buttons.size(); ++i) {
      // A reused row may have shown more commands before, so buttons are switched on as well as
      // off. A row of 2 commands hides Button3 to Button5.
      row.buttons[i]->GetNode()->SetActive(i < commands.size());
      if (i >= commands.size()) continue;
      // The command is captured by value, and the tap does no work itself: Drive picks it up.
      row.buttons[i]->SetOnClick([this, exec = commands[i].exec] { topMenuExec_ = exec; });
    }
  };
  // Passed as the refresh callback, so a switch shows its new ON or OFF without the list being
  // built again. No row is longer than DEBUG_ROW, which keeps the index within `texts`.
  const auto label = [this](CommandRow& row, int item) {
    const std::vector<DebugExecPair>& commands = topScrollExec_[item];
    for (std::size_t i = 0; i < commands.size(); ++i) row.texts[i]->SetText(commands[i].Caption());
  };
  topManuLayer_->Need<EditList>("Window")->Show<CommandRow>("Prefab/DebugMenu/TopMenuScrollOne",
                                                            topScrollExec_.size(), bind, label);
  // Going back uses the same field as the commands, and this value ends the loop in Drive.
  BindButton(topManuLayer_, "BackButton", topMenuExec_, TopMenuExec::BACK);
}

Step DebugMenu::Drive() {
  InitTopMenu();
  co_await Root::Get()->FadeIn();
  while (topMenuExec_ != TopMenuExec::BACK) {
    // Works on a copy, since a tap may overwrite the field while the command is running.
    if (const TopMenuExec exec = topMenuExec_; exec != TopMenuExec::NONE) {
      co_await RunCommand(exec);
      // Leaves at once, without the fade at the end of the loop.
      if (exec == TopMenuExec::DEBUG_BINGO_EVENT_TEST && m_CommonStatus >= 1) co_return;
    }
    // Drops whatever was tapped during the command, BACK included. It stands before the wait, so a
    // tap made during the wait survives until the next check.
    topMenuExec_ = TopMenuExec::NONE;
    co_await NextFrame();
  }
  co_await Root::Get()->TitleFadeOut();
}

Step DebugMenu::RunCommand(TopMenuExec exec) {
  // The search goes on after a match, so a command listed twice would flip its flag twice and end
  // up unchanged.
  for (const auto& row : topScrollExec_) {
    const auto button = std::ranges::find(row, exec, &DebugExecPair::exec);
    if (button == row.end()) continue;
    if (button->flag) Flip(*button->flag);
    if (button->tool) co_await DriveSubScene(button->tool);
  }
  // Awaited for tools and switches too; without a case of their own they get the empty step.
  co_await RunOwnCommand(exec);
  // Closing here spares each routine from doing it on every path by which it returns.
  ClosePanel();
}

// Not a coroutine itself: it picks a routine and returns its Step, which RunCommand awaits.
Step DebugMenu::RunOwnCommand(TopMenuExec exec) {
  DBConnect& connect = *DBConnect::Get();
  // clang-format off
  switch (exec) {
    using enum TopMenuExec;
    case MONEY_EDIT: return MoneyEditStep();
    case FM_EDIT: return DiaEditStep(false);
    case RM_EDIT: return DiaEditStep(true);
    case FP_EDIT: return FpEditStep();
    case LP_EDIT: return LpEditStep();
    case PLAYER_EXP_EDIT: return PlayerExpEditStep();
    case USE_ITEM_EDIT: return UseItemEditStep();
    case SKILL_ITEM_EDIT: return SkillItemEditStep();
    case All_ITEM_GET: return UseItemAllStep();
    case All_ITEM_DISCARD: return UseItemDiscardStep();
    case CEILINGPT_GET: return CeilingPtGetStep();
    case DEBUG_EDIT_BGMLV: return BgmExpEditStep();
    case EVENT_ADDUP_EDIT: return EventAddUpEditStep();
    case QUEST_EDIT: return QuestEditStep();
    case EVEQUE_EDIT: return EveQueEditStep();
    case QUEST_TEST: return QuestCountStep();
    case STORY_TEST: return DebugStoryStep();
    case READ_MAIN_STORY: return ReadMainStoryStep();
    case ALL_CARD_GET: return DebugAllCardGet();
    case DEBUG_ALL_HAVECARD_GROW_MAX: return DebugAllHaveCardGrow(true);
    case DEBUG_ALL_HAVECARD_GROW_RESET: return DebugAllHaveCardGrow(false);
    // The server call's Step is handed to ResetStep, together with the name of what is reset.
    case DEBUG_LOGIN_RESET: return ResetStep(connect.DebugResetLoginBonus(), "登入獎勵");
    case DEBUG_DAILY_GACHA_RESET: return ResetStep(connect.DebugResetDailyGacha(), "1日1次的轉蛋");
    case DEBUG_RESET_SHOP_GOODS_COUNT: return ResetStep(connect.DebugResetShopGoodsCount(), "商店的商品數");
    case DEBUG_RESET_TRADED_GOODS_COUNT: return DebugResetTradedGoodsCount();
    case DEBUG_RESET_SHOP_CHECK_FLAG: return DebugResetShopCheckFlag();
    case BIGBANNER_RESET: return BigbannerResetStep();
    case DEBUG_RECEIVE_FRIEND_INCENTIVE: return DebugReceiveFriendIncentive();
    case CACHE_TEST: return SetAssetBundle();
    case GOOGLEPLAYGAME_LINK: return GooglePlayGameLinkStep();
    case GOOGLEPLAYGAME_SIGNOUT: return GooglePlayGameSignoutStep();
    case GAMECENTER_LINK: return GameCenterLinkStep();
    case STORE_REVIEW: return StoreReviewStep();
    case CONCERT_TEST: return ConcertTestStep();
    case WALK_TEST: return WalkStep();
    case DEBUG_BINGO_EVENT_TEST: return BingoEventTestStep();
    case DEBUG_BINGO_RESET: return BingoResetStep();
    default: return Nothing();
  }
  // clang-format on
}

}  // namespace game
