// Gives presents: things that raise the trust in a card, a birthday cake, or an item of a duet event. The
// caller reads what was given, and lets the member thank for it.
#pragma once

#include <functional>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "game/character/data/GiftPreview.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class CountStepper;
class HaveCard;
struct MItemOne;

class CharaGiftDialog : public DialogScene {
 public:
  enum class GiftDialogMode { GIFT = 0, BIRTHDAY = 1, DUET = 2 };
  enum class GIFTDIALOG_TYPE {
    ITEM_SELECT = 0,
    CARD_SELECT = 1,
    ITEM_CHECK = 2,
    BIRTHDAY_CHECK = 3,
    DUET_CHECK = 4
  };

  static void Describe(engine::Description& description);

  GIFTDIALOG_TYPE gIFTDIALOG_TYPE = GIFTDIALOG_TYPE::ITEM_SELECT;  // the step that runs

  // Above 0 when something was given: the item, and its card or, of a cake, its character.
  int ItemAddId = -1, ItemAddCardId = -1, ItemAddCharaId = -1;
  int GivenCakeNum = -1;  // of this kind, ever
  // What a duet item has brought: stories by kind, and what is left of the items. The caller takes both over.
  engine::OrderedMap<int, std::vector<int>> unlock_stories;
  engine::OrderedMap<int, int> use_items;

  void SetMode(GiftDialogMode mode) { m_GiftDialogMode = mode; }
  void SetDuetChara(int charaID, int charaState) {
    giveItemCharaID = charaID;
    state = charaState;
  }
  Step Drive() override;

  static std::string LimitText(int seconds);  // how long a cake keeps

 private:
  enum class SelectItemStep { NONE = 0, SELECT = 1, LOCK = 2, CLOSE = 3 };
  enum class SelectItemCheck {
    NONE = 0,
    SELECT = 1,
    CLOSE = 2,
    PLUS = 3,
    MINUS = 4,
    ERROR_SELECT = 5,
    MAX = 6
  };

  struct GiftItemNode {
    explicit GiftItemNode(engine::Node& node);
    int ItemId = 0;
    Ref<UIOCommonButton> button;
    Ref<engine::RawImage> icon;
    Ref<engine::Label> Title, Info, Num, Limit;
    Ref<engine::Node> LockObj;
  };

  // --- CharaGiftDialog.cpp: the list of items, cakes, duet items ---

  void SetUp() override;
  void GoTo(GIFTDIALOG_TYPE step);
  Step NextStep();
  bool Qualifies(const MItemOne& item) const;
  void createGiftItemList();
  void onNodeGiftItemUpdate(GiftItemNode& row, int item_id);
  bool IsLocked(int item_id) const;
  void ShowHeading(const engine::Node& window) const;
  Step ItemSelectStep();
  Step LockedDialogStep();
  Step BirthdayCheckStep();
  Step DuetCheckStep();

  // --- CharaGiftTrust.cpp: to which card, and how many ---

  Step CardSelectStep();
  Step ItemCheckStep();
  void OpenItemCheck(const HaveCard& card);
  void TakePreview(const HaveCard& card);
  void SetStatus();
  void SetTrustGage(int trust);
  Step CountStep(SelectItemCheck asked);
  Step SendGiftStep(std::shared_ptr<HaveCard> card);
  Step GaugeStep();

  GiftDialogMode m_GiftDialogMode = GiftDialogMode::GIFT;
  int giveItemCharaID = 0, state = 0;
  int SelectItem = 0, selectCardSlot = -1, plusNum = 0;
  SelectItemStep selectItemStep = SelectItemStep::NONE;
  SelectItemCheck selectItemCheck = SelectItemCheck::NONE;
  bool isChangeStep = false;  // else the dialog ends with the step
  GiftPreview m_Preview;

  std::vector<int> giftItems;
  std::vector<GiftItemNode> giftItemNodes;
  UIOScrollViewWrapper m_ScrollV;
  Ref<engine::Animator> m_NumWindow;
  Ref<CountStepper> m_Stepper;
  Ref<UIOCommonButton> m_Ok;
  engine::TemplatePtr r_CardLvup_Effect;
};

}  // namespace game
