// The pages of law: those on paid items to choose from, or one page alone. Each opens on a panel of its own.
#pragma once

#include <string>

#include "game/shop/ShopDialogBase.h"
#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;

class SelectLaw : public DialogScene {
 public:
  enum class WEB_SCENE { NONE = 0, SELECT = 1, WEB = 2, PRIVACY = 3, GACHA_INFO = 4 };

  // The chooser.
  class WindowDialog : public ShopDialogBase {
   public:
    enum class SCENE { NONE = 0, TOKUTEI = 1, SHIKIN = 2 };

    WindowDialog() = default;
    explicit WindowDialog(const Ref<engine::Node>& part);
    Step Update();  // until the player chooses or leaves

    SCENE scene = SCENE::NONE;  // the notice pressed

   private:
    Ref<UIOCommonButton> Btn_Cancel, Btn_Tokutei, Btn_Shikin;
    bool isEnd = false;
  };

  // A page in its window.
  class WebDialog : public ShopDialogBase {
   public:
    // On transactions, on the settlement of funds, on privacy.
    enum class SCENE { NONE = 0, TOKUTEI = 1, SHIKIN = 2, PRIVACY = 3 };

    WebDialog() = default;
    explicit WebDialog(const Ref<engine::Node>& part);
    void SetTitle(std::string_view title);
    void SetUrl(std::string address) { url = std::move(address); }
    void SetScene(SCENE page) { scene = page; }
    Step Update();  // until the player closes it

   private:
    Ref<engine::Label> Title;
    Ref<UIOCommonButton> Btn_Cancel;
    Ref<engine::Node> WebRect;
    std::string url;
    SCENE scene = SCENE::NONE;
    bool isEnd = false;
  };

  std::string Title;             // of the caller; the window has headings of its own
  int GachaInfo = 0;             // shows the rates of this case
  bool isPrivacyPolicy = false;  // shows that page

  void SetTitle(std::string title) { Title = std::move(title); }
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Step MainStep();
  Step SelectScene();
  Step WebScene();
  Step PrivacyPolicyScene();
  Step GachaInfoScene();
  Step PageStep(WebDialog::SCENE page, std::string heading, std::string address, WEB_SCENE next);

  WindowDialog dialog;
  WebDialog web;
  WebDialog::SCENE webscene = WebDialog::SCENE::NONE;  // chosen
  WEB_SCENE scene = WEB_SCENE::NONE;
  bool isChangeStep = false;  // `scene` follows
};

}  // namespace game
