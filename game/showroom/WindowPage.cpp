/*
 * Links the controls of a page to the current showroom: one handler opens its entry 0, the other
 * shows a dialog from the described list. Without a showroom both do nothing.
 */
#include "engine/scene/Description.h"
#include "game/showroom/Showroom.h"

namespace game {

class WindowPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("dialogs", &WindowPage::m_Dialogs);
    description.Method("OnDialog", &WindowPage::OnDialog);
    description.Method("OnClose", &WindowPage::OnClose);
  }
  void OnClose() {
    if (const Ref<Showroom> showroom = Showroom::Current()) showroom->Open(0);
  }
  void OnDialog(int dialog) {
    // The number is used as an index unchecked, so it must be below the size of m_Dialogs.
    if (const Ref<Showroom> showroom = Showroom::Current())
      showroom->ShowDialog(m_Dialogs[static_cast<std::size_t>(dialog)]);
  }

 private:
  std::vector<TemplatePtr> m_Dialogs;
};
ENGINE_COMPONENT(WindowPage);

}  // namespace game
