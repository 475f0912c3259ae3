// A card tool that takes the player's copy to any state: DebugCardAll and its elder, DebugCardStatus.
//
// The server can only raise a value, or reset the whole card. So a change downwards resets it, raises the
// edited value from the start and then puts the others back. Every change ends when a pass gets no further.
#pragma once

#include <set>
#include <vector>

#include "game/debug/cards/CardBrowser.h"
#include "game/debug/cards/data/LevelChoice.h"
#include "game/debug/cards/data/PanelChoice.h"

namespace game {

class CardEditor : public CardBrowser {
 protected:
  using Growth = cardtools::Growth;
  using PanelIDs = road::PanelIDs;

  struct Texts {  // {0} is the card's name
    const char *got, *sent, *giftComment, *notOwned, *reset, *grown;
    const char *bloomChanged, *panelsChanged, *levelChanged, *notReached;
    cardtools::PanelWords panels;
  };
  enum class StatusType { NONE = 0, BLOOM = 1, PANEL = 2, LEVEL = 3, TRUST = 4 };
  struct Status {
    explicit Status(const HaveCard& card);

    int LimitOver;
    std::set<int> OpenPanelIDSet;
    int Level, Exp;
    int TrustLevel;
  };

  // --- CardEditor.cpp: the commands ---

  void SetUp() override;
  Step Serve(MainExec command) override;
  virtual const Texts& Words() const = 0;

  Step Say(const char* pattern);
  Step Report(bool isReached, const char* changed);
  Step GetCard();
  virtual Step ResetCard();
  Step UpdateUserData();
  static Step UpdateSkillItems();

  // --- CardEditorChanges.cpp: the ways to a target ---

  Step ChangeCardLimitOver(int afterLimitOver);
  Step ChangeCardLevel(Growth after);
  Row<road::Panel> FirstClosed(bool (*test)(const road::Panel&)) const;
  Step ChangePanelState(PanelIDs chosen);
  Step MeetNeedsOf(PanelIDs panels);  // blooming and level
  Step OpenPanel(PanelIDs panelIDList);
  Step RestoreCardStatus(Status oldStatus, StatusType fixedStatusType);
  Step ConnectAddExp(int exp);
  virtual Step TopUpLevel(int exp) { return ConnectAddExp(exp); }  // between two batches of panels
  virtual Step RestoreTrust(int level);
  virtual bool SendsNegativeExp() const { return false; }

 private:
  Step GetCardAsGift();
  Step GrowAllMax();
  Step EditBloom();
  Step EditPanel();
  Step EditLevel();

  Step RaiseLevel(Growth after);
  Step OpenNextMasterPanel();
  Step OpenInBatches(PanelIDs panels);
  Step RestoreBlooming(int limitOver);
  Step RestoreLevel(Growth old);
  Step RestorePanels(std::set<int> old);
};

}  // namespace game
