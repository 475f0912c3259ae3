// What many turns of a wheel have brought, at a bingo or out of lucky bags: a row for each, then the totals.
// The player has all of it already.
#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/ScrollArea.h"
#include "game/event/data/MBingoDrop.h"
#include "game/gacha/bag/WheelHost.h"
#include "game/gacha/data/MItemGachaDrop.h"
#include "game/ui/DialogScene.h"

namespace game {

class RouletteAutoResult : public DialogScene {
 public:
  enum class Mode { BINGO_EVENT = 0, ITEM_GACHA = 1 };
  struct Spin {
    int m_GetPrize = 0;                     // 1 to 8
    int m_BeforeLine = 0, m_AfterLine = 0;  // complete lines of the sheet
  };

  static void Describe(engine::Description& description);
  // The character stands beside the list; 0 for nobody.
  void SetReward(int sheetNum, std::vector<Spin> rouletteResult, int chara_id,
                 int sd_id);  // of the selected event
  void SetReward(std::vector<Row<MItemGachaDrop::One>> drops, int chara_id, int sd_id);
  void SetItemGachaId(int id) { m_ItemGachaId = id; }
  Step Drive() override;
  void Release() override;

 private:
  using RouletteRewardOne = RewardBase;
  using LineRewards = std::vector<Row<MBingoDropOne>>;
  struct Turn {
    RouletteRewardOne prize;
    LineRewards lines = {};
  };

  void SetUp() override;
  void InitEventData();
  void LoadStage(int event_id);
  void InitMain();
  void CreateHost();
  Step ResultStep();
  Step SetRewardListOne(Turn turn, int number);
  Step SetRewardListTotal();
  Ref<engine::Node> AddBlock(const engine::TemplatePtr& block, const std::string& label,
                             const char* captions);
  void UpdateReward(engine::Node& slot, const RouletteRewardOne& reward);
  Step Pause(float seconds);  // none once the player has skipped

  Mode m_Mode = Mode::BINGO_EVENT;
  int m_SpinSheetNum = 0, m_ItemGachaId = 0;
  int m_SDCharaID = 0, m_SDID = 0;
  std::vector<Spin> m_BingoRouletteResult;
  std::vector<Turn> m_Turns;
  bool m_IsSkipResult = false;
  std::optional<WheelHost> m_SpineChara;

  engine::TemplatePtr m_SpinRow, m_Totals;
  Ref<engine::CanvasGroup> m_UICanvasGroup;
  Ref<engine::Animator> m_Window;
  Ref<engine::ScrollArea> m_Scroll;
  Ref<engine::Node> m_ForeButton, m_OkButton;
  Ref<engine::Label> m_Counter;
};

}  // namespace game
