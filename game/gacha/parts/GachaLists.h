// The two windows of the draw screen that hold a list: the player's tickets, and what past draws have
// brought.
#pragma once

#include <optional>
#include <vector>

#include "game/gacha/parts/GachaDialogs.h"
#include "game/server/calls/GachaCalls.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game::recruit {

class GachaTicketSelect : public ChoiceDialog {
 public:
  struct TicketItemList {
    int id = 0;   // of the item
    int num = 0;  // held
    int use = 0;  // for one draw
    int goods_id = 0;

    bool AsksCount() const;  // whether one or ten may be used at once
  };

  GachaTicketSelect(Node& tf, ShowPicture show) : ChoiceDialog(tf), m_Show(std::move(show)) {}
  void CreateScroll(std::vector<TicketItemList> tickets);  // those that expire come first

  TicketItemList SelectTicket;  // when the answer is OK

 private:
  struct TicketNode {
    explicit TicketNode(Node& row);
    Ref<Label> ItemName, ItemAfterNum, ItemNum;
    Ref<Node> ItemArrow;
    Ref<RawImage> ItemIcon;
    Ref<UIOCommonButton> button;
  };
  void Fill(TicketNode& row, const TicketItemList& ticket);

  ShowPicture m_Show;
  UIOScrollViewWrapper ScrollV;
  std::vector<TicketNode> ticketNodes;
  std::vector<TicketItemList> ticketItemLists;
};

class GachaHistory : public gachaDialogBase {
 public:
  GachaHistory(Node& parent, ShowPicture show);
  void SetHistoryDrop(const std::vector<DBConnect::GachaHistorys>& draws);  // a row for each thing received
  Step SetWindowInAnim();
  Step WaitForClose();
  Step SetWindowOutAnim();

 private:
  struct GachaDrops : DBConnect::Drops {
    int gacha_id;  // of the goods
    Date date;     // by the calendar clock
  };
  struct Node_GachaHistory {
    explicit Node_GachaHistory(Node& row);
    void SetTitle(std::string_view CardName, std::string_view CharaName);
    void SetRare(int rarity);  // 0 for what is no card

    Ref<Label> Info, m_Date, Title;
    Ref<RawImage> Icon;
    Ref<ImageControl> imgctl, imgctl_base;
  };
  void Fill(Node_GachaHistory& row, const GachaDrops& drop);
  std::string Describe(Node_GachaHistory& row, const GachaDrops& drop);  // gives the address of its icon

  ShowPicture m_Show;
  UIOScrollViewWrapper ScrollV;
  std::vector<Node_GachaHistory> node_GachaHistories;
  std::vector<GachaDrops> gachaHistoryDrops;
};

}  // namespace game::recruit
