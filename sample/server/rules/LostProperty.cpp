// The boxes of an event, which run empty, and lucky bags, which do not. Their prizes go to the present box.
#include "game/event/data/MEventSchedule.h"
#include "game/gacha/data/MBoxGachaDrop.h"
#include "game/gacha/data/MBoxGachaGroup.h"
#include "game/gacha/data/MItemGachaDrop.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/master/MUtility.h"
#include "game/master/data/MItem.h"
#include "game/util/Kinds.h"
#include "game/util/TableParts.h"
#include "sample/server/Calls.h"
#include "sample/server/Pages.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Urn.h"

namespace sample {

using namespace engine;
using game::Row;
namespace Kind = game::ItemType;

namespace {

template <class Group>
bool IsOpen(const Turn& turn, const Group& group) {
  // The dates in the tables are on the game's calendar, so CALENDAR_SECONDS is added to the clock
  // before comparing.
  return game::Date::BetweenDate(game::Date(turn.now + CALENDAR_SECONDS), group.start_date, group.end_date);
}

// The weight is a function, so boxes can weigh a prize by how many are left and bags by a fixed
// probability. The urn holds the weights as they were when it was built.
template <class Prize, class Weight>
Urn<Prize> UrnOf(const std::vector<Prize>& prizes, Weight weight) {
  Urn<Prize> urn;
  for (const Prize& prize : prizes) urn.Add(prize, weight(prize));
  return urn;
}

// Gives how many it is.
int Send(Gains& gains, const game::RewardBase& prize, const std::string& comment) {
  // One kind is sent for each prize, the first that is set in the order item, card, money, jewels.
  // A row with 3 of an item and 100 money brings the 3 items; a card counts as 1.
  const auto [kind, thing, count] = prize.item_id > 0 ? std::tuple(Kind::ITEM, prize.item_id, prize.item_num)
                                    : prize.card_id > 0 ? std::tuple(Kind::CARD, prize.card_id, 1)
                                    : prize.money > 0   ? std::tuple(Kind::MONEY, 0, prize.money)
                                                        : std::tuple(Kind::DIA, 0, prize.dia);
  gains.AddPresent(kind, thing, count, comment);
  return count;
}

// --- Boxes ---

class OpenBox {
 public:
  using Prize = Row<game::MBoxGachaDropOne>;

  // The members are set in the order of their declaration, and each needs the one before: the
  // group is found with the turn, the box by the group's event. The first look at an event creates
  // its box in the player's record.
  explicit OpenBox(Call& call)
      : turn(call.MyTurn()),
        group(GroupOf(turn, call.Number("openid"))),
        box(turn.me.boxes[group->event_id]) {}

  std::vector<Prize> Prizes() const {
    // Past the last described box its contents repeat: with a box_max of 5, box 8 holds the prizes
    // of box 5, though its own number goes on counting.
    return turn.tables.box_prizes->GetList(group->event_id, std::min(box.number, group->box_max));
  }
  auto Left() const {
    // Reads the record each time it is called, so it follows the draws: 10 in the box and 4 taken
    // leaves 6. It never goes below 0, which would spoil the weights. It refers to this object and
    // must not outlive it.
    return [this](const Prize& prize) {
      const auto taken = box.taken.find(prize->prize_id);
      return std::max(prize->item_max - (taken == box.taken.end() ? 0 : taken->second), 0);
    };
  }
  void Tell(Json& reply) const {
    reply["sheetnum"] = box.number;
    reply["sheetstate"] = Json::array();
    for (const Prize& prize : Prizes())
      reply["sheetstate"].push_back({{"id", prize->prize_id}, {"itqty", Left()(prize)}});
  }

  const Turn turn;
  const Row<game::MBoxGachaGroupOne> group;
  // A reference into the player's record, so even a const OpenBox can change the box.
  Box& box;

 private:
  // The hub names the run of the event, the box's own screen the event.
  static Row<game::MBoxGachaGroupOne> GroupOf(const Turn& turn, int open_id) {
    // The number is tried as an event first, and as a run when no box is found for it.
    Row<game::MBoxGachaGroupOne> group = turn.tables.boxes->Get_FromEvent(open_id);
    if (const auto run = turn.tables.event_runs->Get(open_id); !group && run)
      group = turn.tables.boxes->Get_FromEvent(run->event_id);
    Require(group != nullptr, INVALID_INPUT, "the event has no box");
    return group;
  }
};

const bool LOOK =
    AnswerCall(Prot::Event_GetBoxGachaSheetItem, [](Call& call) { OpenBox(call).Tell(call.reply); });

const bool DRAW = AnswerCall(Prot::Event_BoxGacha, [](Call& call) {
  const OpenBox open(call);
  const std::vector<OpenBox::Prize> prizes = open.Prizes();
  const int draws = call.Number("runcount");
  Require(IsOpen(open.turn, *open.group), EVENT_END, "the box is shut");
  // The weights are the pieces left, so their total is the number of draws possible: 2, 0 and 5
  // left allow 7. This also keeps the urn below from running empty in the loop.
  Require(draws > 0 && draws <= UrnOf(prizes, open.Left()).total, INVALID_INPUT, "not so many prizes");
  Gains gains(open.turn);
  gains.TakeItem(open.group->lottery_item_id, draws * open.group->lottery_item_qty);
  for (int draw = 0; draw < draws; ++draw) {
    // A new urn for each draw, because the line below lowers the weight of what was taken. With
    // one urn for the whole loop, a prize could come more often than the box holds it.
    const game::MBoxGachaDropOne& prize = *UrnOf(prizes, open.Left()).Take();
    ++open.box.taken[prize.prize_id];
    const int count = Send(gains, {prize.money, prize.dia, prize.item_id, prize.item_num, prize.card_id},
                           open.group->name + "的獎品");
    call.reply["boxgacharesults"].push_back({{"boxitid", prize.prize_id}, {"itqty", count}});
  }
  // 1 when the last piece is gone.
  call.reply["nextsheet"] = UrnOf(prizes, open.Left()).total == 0 ? 1 : 0;
  open.Tell(call.reply);
  gains.Tell(call.reply);
});

const bool NEXT = AnswerCall(Prot::Event_GoToNextBoxGachaSheetItem, [](Call& call) {
  const OpenBox open(call);
  // A box need not be empty to be left behind. What holds the player back is a prize with
  // required_items_flag set that still has pieces inside.
  const auto isKeyInside = [&open](const OpenBox::Prize& prize) {
    return prize->required_items_flag > 0 && open.Left()(prize) > 0;
  };
  Require(IsOpen(open.turn, *open.group), EVENT_END, "the box is shut");
  Require(std::ranges::none_of(open.Prizes(), isKeyInside), INVALID_INPUT, "a key prize is still inside");
  // Overwrites the player's record with a fresh box that carries the next number and nothing
  // taken.
  open.box = {.number = open.box.number + 1};
  open.Tell(call.reply);
});

// --- Lucky bags ---

int WeightOf(const Row<game::MItemGachaDropOne>& prize) {
  return prize->probability;
}

// Bags can wait until there is room. Other presents would be lost, so they always arrive.
constexpr int MOST_PRESENTS = 999;

const bool OPEN_BAGS = AnswerCall(Prot::Run_ItemGacha, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Row<game::MItemGachaGroupOne> bag = turn.tables.bags->Get(call.Number("gachaGroupID"));
  const int bags = call.Number("cnt");
  Require(bag && bags > 0 && bags <= turn.tables.constants->lucky_bag_max(), INVALID_INPUT, "no such bags");
  Require(IsOpen(turn, *bag), NOT_ON_SALE, "its time is over");
  // Has to come before the count, so that presents whose time is over take up no room.
  RemoveOldPresents(turn);
  // One present for each bag: with 990 waiting, 9 bags still fit and 10 are refused before any
  // item is taken.
  Require(std::ssize(turn.me.presents) + bags <= MOST_PRESENTS, PRESENT_BOX_FULL, "no room for the prizes");
  Gains gains(turn);
  gains.TakeItem(bag->lottery_item_id, bags * bag->lottery_item_qty);
  const auto prizes = turn.tables.bag_prizes->GetGroupList(bag->id);
  for (int opened = 0; opened < bags; ++opened) {
    // The weights do not change from bag to bag, so the same prize can come any number of times.
    const game::MItemGachaDropOne& prize = *UrnOf(prizes, WeightOf).Take();
    Send(gains, {prize.money, prize.dia, prize.item_id, prize.item_num}, prize.comment);
    call.reply["gachaDropIDs"].push_back(prize.id);
  }
  gains.Tell(call.reply);
});

std::string NameOf(const Tables& tables, const game::MItemGachaDropOne& prize) {
  // Asks in the order that Send uses for bags: item, then money, then jewels.
  if (const auto item = tables.items->Get(prize.item_id))
    return Format("{0}×{1}", item->name, prize.item_num);
  return prize.money > 0 ? Format("{0}×{1}", tables.constants->unit_text_money(), prize.money)
                         : Format("{0}×{1}", tables.constants->unit_text_dia(), prize.dia);
}

const bool BAG_RATES =
    AnswerPage("php/item_gacha_rate", [](const Tables& tables, int bag_id) -> std::optional<std::string> {
      const auto prizes = tables.bag_prizes->GetGroupList(bag_id);
      // The page uses the same weights as OPEN_BAGS, so it shows the real chances: a weight of 30
      // in a total of 200 is 0.15. The total is a double, since whole numbers would divide to 0.
      const double total = UrnOf(prizes, WeightOf).total;
      // A bag without prizes, or one that does not exist, has no page.
      if (total <= 0) return {};
      std::string list;
      for (const auto& prize : prizes)
        list += Format("<li>{0}　{1}</li>\n", NameOf(tables, *prize), PerCent(WeightOf(prize) / total));
      return WholePage("福袋裡有什麼", "<ul>\n" + list + "</ul>\n");
    });

}  // namespace

}  // namespace sample
