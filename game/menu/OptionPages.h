// The pages of the option screen. They edit its OptionSettings; of those only the volumes act before they are
// saved.
#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Controls.h"
#include "game/menu/OptionMenu.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class OptionMenu::OptionPage {
 public:
  explicit OptionPage(engine::Node* root);
  virtual ~OptionPage() = default;

  virtual void InitState();  // shows the values
  void Apper() { m_Anim->Play("Appear"); }
  void SetActive(bool isActive) { m_Object->SetActive(isActive); }
  void BindTabs(MainExec& exec);
  void SetSelectedTabDisable(Tab tab) { m_Tab.SetButtonDisable(static_cast<int>(tab)); }

  Ref<engine::Animator> m_Anim;

 protected:
  // One button for each value, from 0 on. The chosen one is the one that cannot be pressed.
  struct ButtonNode {
    void SetButtonDisable(int index) const;
    std::vector<Ref<UIOCommonButton>> m_State;
  };
  using Paths = std::initializer_list<const char*>;

  template <class Value>
  void AddRow(const std::string& bar, Paths buttons, Value& value, SimpleFunc onChange = {}) {
    AddRow(
        FindButtons(bar, buttons), [&value] { return static_cast<int>(value); },
        [&value, onChange](int index) {
          value = static_cast<Value>(index);
          if (onChange) onChange();
        });
  }
  void SetText(const std::string& path, const std::string& text) const;  // of every label there

  Ref<engine::Node> m_Object, m_Window;

 private:
  struct Choice {
    ButtonNode buttons;
    std::function<int()> value;
  };

  ButtonNode FindButtons(const std::string& bar, Paths buttons) const;
  void AddRow(ButtonNode buttons, std::function<int()> value, std::function<void(int)> choose);

  ButtonNode m_Tab;
  std::vector<Choice> m_Rows;
};

class OptionMenu::OptionSystem : public OptionPage {
 public:
  OptionSystem(engine::Node* root, OptionSettings& settings);

  // For the screen to serve, and to clear.
  bool m_BatchFlag = false, m_LocalClearFlag = false, m_ChacheClearFlag = false;
};

class OptionMenu::OptionSound : public OptionPage {
 public:
  OptionSound(engine::Node* root, OptionSettings& settings);
  ~OptionSound() override;

  void InitState() override;
  void PlaySample() const;

 private:
  const std::string titleCall;
  bool m_HasSample = false;
};

class OptionMenu::OptionQuest : public OptionPage {
 public:
  OptionQuest(engine::Node* root, OptionSettings& settings);
};

class OptionMenu::OptionNotification : public OptionPage {
 public:
  OptionNotification(engine::Node* root, OptionSettings& settings);
};

}  // namespace game
