/*
 * Shows the notes on the pass and leads to the members' questions and back. SetUp writes the texts
 * and binds both buttons to scene, which Drive waits for. The window closes before the questions
 * open and opens again after them, so the way out is cancel or escape.
 */
#include "game/shop/pass/MonthlyPass_Attention.h"

#include "game/master/MUtility.h"
#include "game/shop/pass/MonthlyPassMemberDetailWindow.h"
#include "game/ui/Caption.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(MonthlyPass_Attention);

void MonthlyPass_Attention::SetUp() {
  DialogScene::SetUp();
  const MUtility& texts = MasterData::Texts();
  anim = Need<Animator>("UICanvas/MonthlyPass_Attention");
  BindButton(anim->GetNode(), "Btn_Cancel/button_038_normal", scene, Scene::END);
  BindButton(anim->GetNode(), "Btn_MemberDetail/button_036_normal", scene, Scene::HELP)
      ->Need<Caption>("")
      ->SetText(texts.subscription_check_button_2());
  const Ref<Node> notes = anim->Need("ScrollV/ScrollV/Scroll/Content");
  const auto write = [&](std::string_view part, std::string_view text) {
    notes->Need<Label>(part)->SetText(ReplaceAll(std::string(text), "|", "\n"));
  };
  write("txt_Title", texts.LirraPass_title_07());
  write("txt_Info_Android", texts.LirraPass_info_07_android());
  write("txt_Info_iOS", texts.LirraPass_info_07_ios());
}

Step MonthlyPass_Attention::Drive() {
  for (;;) {
    // If HELP stayed here after the questions, the window would lead straight back to them.
    scene = Scene::NONE;
    PlaySe(Se::OPEN);
    co_await Open(anim);
    co_await Until([this] { return scene != Scene::NONE || Util::IsPressEscape(); });
    // Kept before Close is awaited, so a button pressed during the closing cannot change the
    // decision. Escape leaves scene at NONE and counts as cancel.
    const bool isHelp = scene == Scene::HELP;
    PlaySe(isHelp ? Se::CATEGORY_OK : Se::CANCEL);
    co_await Close(anim);
    if (!isHelp) co_return;
    co_await DriveSubScene<MonthlyPassMemberDetailWindow>();
  }
}

}  // namespace game
