#include "game/debug/menu/DebugMenu.h"

#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/UserData.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(DebugMenu);

namespace {

struct CommandRow {
  static constexpr int WIDTH = 5;

  explicit CommandRow(Node& node) {
    for (int i = 0; i < WIDTH; ++i) {
      buttons[i] = node.Need<UIOCommonButton>(Format("Button{0}", i + 1));
      texts[i] = buttons[i]->Need<Label>("Text");
    }
  }

  std::array<Ref<UIOCommonButton>, WIDTH> buttons;
  std::array<Ref<Label>, WIDTH> texts;
};

void Flip(DebugFlag::Type flag) {
  DebugFlag::Reverse(flag);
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

void DebugMenu::SetActiveThisScene(bool isActive) {
  Need("UICanvas")->SetActive(isActive);
}

void DebugMenu::OnAfterFrame() {
  SubScene::OnAfterFrame();
  UpdateTime();
}

void DebugMenu::UpdateTime() {
  if (!m_TimeText) return;
  const std::string now = Util::JapaneseDate().ToFormattedString();
  m_TimeText->SetText(Util::IsLocalTime() ? Format("<size=\"28\">サーバー日時 {0}\nローカル日時 {1}</size>",
                                                   Util::SvrJapaneseDate().ToFormattedString(), now)
                                          : now);
}

void DebugMenu::InitTopMenu() {
  topScrollExec_ = ListDebugCommands();
  const auto bind = [this](CommandRow& row, int item) {
    const std::vector<DebugExecPair>& commands = topScrollExec_[item];
    for (std::size_t i = 0; i < row.buttons.size(); ++i) {
      row.buttons[i]->GetNode()->SetActive(i < commands.size());
      if (i >= commands.size()) continue;
      row.buttons[i]->SetOnClick([this, exec = commands[i].exec] { topMenuExec_ = exec; });
    }
  };
  const auto label = [this](CommandRow& row, int item) {
    const std::vector<DebugExecPair>& commands = topScrollExec_[item];
    for (std::size_t i = 0; i < commands.size(); ++i) row.texts[i]->SetText(commands[i].Caption());
  };
  topManuLayer_->Need<EditList>("Window")->Show<CommandRow>("Prefab/DebugMenu/TopMenuScrollOne",
                                                            topScrollExec_.size(), bind, label);
  BindButton(topManuLayer_, "BackButton", topMenuExec_, TopMenuExec::BACK);
}

Step DebugMenu::Drive() {
  InitTopMenu();
  co_await Root::Get()->FadeIn();
  while (topMenuExec_ != TopMenuExec::BACK) {
    if (!IsIdle()) co_await RunCommand(topMenuExec_);
    topMenuExec_ = TopMenuExec::NONE;
    co_await NextFrame();
  }
  co_await Root::Get()->TitleFadeOut();
}

Step DebugMenu::RunCommand(TopMenuExec exec) {
  for (const auto& row : topScrollExec_) {
    const auto button = std::ranges::find(row, exec, &DebugExecPair::exec);
    if (button == row.end()) continue;
    if (button->flag) Flip(*button->flag);
    if (button->tool) co_await DriveSubScene(button->tool);
  }
}

}  // namespace game
