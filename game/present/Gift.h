// The present box: what the server keeps for the player, and what she has received from it.
#pragma once

#include <optional>

#include "game/player/ReceivedGifts.h"
#include "game/present/GiftFilter.h"
#include "game/present/GiftNode.h"
#include "game/ui/DialogScene.h"
#include "game/ui/RewardRow.h"

namespace game {

// A dialog that runs as one chain of coroutines, with its parts for lists, filter, receiving and
// guide working on the same fields. SetUp has to run before the rest, because it fills giftNode
// and the nodes of the windows.
class Gift : public DialogScene {
 public:
  using GiftInfo = game::GiftInfo;
  // ExecStep sends both RECIEVE and ONE_RECIEVE to ReceiveStep; AskFor has noted in
  // receiveGiftIndex_ which present is meant.
  enum class TopExec {
    NONE = 0,
    BACK = 1,
    TRACE = 2,
    RECIEVE = 3,
    ONE_RECIEVE = 4,
    FILTER = 5,
    TOP = 6,
    SORT = 7,
    RECIEVE_ERROR = 8,
  };
  // Escape closes the filter window with the value still at NONE, which counts as a cancel.
  enum class FilterExec { NONE = 0, CLOSE = 1, OK = 2 };

  Step Drive() override;

 private:
  // Negative, so it cannot be mistaken for a position in the list.
  static constexpr int ALL_GIFTS = -1;

  // --- Gift.cpp: its life, the commands, the two lists ---

  void SetUp() override;
  void BindButtons();
  Step PickGift();
  Step TopStep();
  Step ExecStep();
  Step RebuildShownList();
  void RebuildGiftList();
  Step RebuildTraceGiftList();
  // Removes what the filter rejects from the vector itself, so a wider filter needs the list built
  // anew first.
  void Arrange(std::vector<GiftInfo>& gifts) const;
  void ShowList(bool isHistory);
  void FillRow(GiftNodeOne& row, const GiftInfo& gift);
  void AskFor(int index);

  // --- GiftFilterWindow.cpp ---

  Step FilterStep();
  void FillterInit();
  void SetFilterButton();

  // --- GiftReceive.cpp: taking presents, and the windows that tell of it ---

  Step ReceiveStep();
  std::vector<int> RequestedSlots() const;
  Step ReceiveGift(ReceiveGiftsList reply, std::vector<int> slots);
  Step PlayCardGetEffect(std::vector<ReceivedGifts::Reveal> reveals);
  Step BloomingResultDialogStep(DialogDrawList cards);
  Step ResultStep(std::size_t requested);
  Step RemoveReceivedStep();
  Step NoGetStep();
  Step ConfirmRecieveGiftStep(bool isAllGet);
  Step AllGetStep(bool isAllGet);
  Step SingleGetStep(GiftInfo gift);
  void OpenWindow(engine::Node& window);
  Step CloseWindowStep(Ref<engine::Node> window, Ref<UIOCommonButton> button);

  // --- GiftGuide.cpp: the first run's way through the box ---

  void ShowGuide(bool isShown);
  void PointAt(engine::Vec2 place);
  void ArrangeForGuide(std::vector<GiftInfo>& gifts) const;
  void NoteGuidesRow(const GiftNodeOne& row, int index);
  Step BeginGuideStep();
  void CreateTutorialObj();
  void TakeGuidesRowBack();
  void EndGuide();

  int SortAD = -1;  // the newest first
  TopExec topExec_ = TopExec::NONE;
  // Holds only for the list as it stands; after a rebuild another present may be at that position.
  int receiveGiftIndex_ = ALL_GIFTS;
  bool GiftGetFlag = false;  // the history's tab was chosen
  Date JapaneseTime;
  // The callbacks of the scroll list refer to these vectors, so a change of their contents calls
  // for another ShowList.
  std::vector<GiftInfo> giftBoxListInfos_, traceListInfos_;
  std::optional<GiftNode> giftNode;

  GiftFilter m_Filter;
  FilterExec m_FilterExec = FilterExec::NONE;
  Ref<engine::Node> m_SortLayer, pBFilter2;

  std::vector<int> receivedIds_, bloomingIds_;
  std::vector<GiftInfo> receivedGiftListInfos_;
  Ref<engine::Node> m_DialogLayer, GiftAllGet, GiftNoGet;
  std::optional<SingleGet> GiftSingleGet;
  UIOScrollViewWrapper m_ResultList;
  std::vector<RewardRow> m_ResultRows;

  bool m_IsGuided = false;
  Ref<engine::Node> m_TutoCanvas, m_TutoMask, m_TutoPointer;
  // As long as m_GuidesRow is null, BeginGuideStep does not start the guide.
  Ref<engine::Node> m_GuidesRow, m_GuidesRowCopy;
  int m_GuidesIndex = 0;
};

}  // namespace game
