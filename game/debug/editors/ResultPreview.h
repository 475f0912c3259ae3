// Shows the real result screens with an outcome that is made up, for any character and rank.
#pragma once

#include <memory>
#include <vector>

#include "game/debug/kit/DebugTool.h"
#include "game/quest/data/ScoreRank.h"
#include "game/util/Table.h"

namespace game {

class HaveCard;
struct MCharaOne;

class ResultPreview : public DebugTool {
 protected:
  Step MainStep() override;

  // Runs the result screen to its end, with this card as the best player's.
  virtual Step ShowResult(std::shared_ptr<HaveCard> MVPCard) = 0;
  virtual const char* NoCardMessage() const = 0;

  int m_TotalRank = ScoreRank::SSS;

 private:
  enum class MainExec { NONE, CLOSE, APPER, LOAD };

  void InitMain();
  void SetChara(int step);
  void SetRank(int step);
  Step Serve();
  Step ResultTestStep();

  MainExec m_MainExec = MainExec::NONE;
  std::vector<Row<MCharaOne>> m_CharaList;
  int m_CharaIndex = 0;
};

class DebugBattleResult : public ResultPreview {
  Step ShowResult(std::shared_ptr<HaveCard> MVPCard) override;
  const char* NoCardMessage() const override { return "因卡片尚未實裝，故無法確認"; }
};

class DebugConcertResult : public ResultPreview {
  Step ShowResult(std::shared_ptr<HaveCard> MVPCard) override;
  const char* NoCardMessage() const override { return "カード未実装のため確認不可"; }
};

}  // namespace game
