/*
 * Edits the ceiling points that the player holds for a gacha. A list of gachas, narrowed by tabs,
 * fills m_GachaCases, and the row chosen there opens a dialog with a digit picker and the cards
 * that points can buy. Picker and card buttons change one local count through the same Stepper.
 * Nothing is sent until the dialog is left; then the player confirms, and the counts in the
 * server's reply are written to UserData.
 */
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/debug/data/EditorLists.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/player/data/GachaInfo.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"

namespace game {

using namespace EditorLists;

namespace {

// The upper bound given to Stepped in the dialog; the lower one is 0.
constexpr int SET_CEILPT_LIMIT = 1000;

// By GachaType.
constexpr struct {
  // Name of the tab's node, or null for the first entry, which has no tab and is reached by
  // pressing the chosen tab again. The index is cast to GachaType, so the order of the entries
  // must follow that enum.
  const char* tab;
  const char* name;
} FILTERS[] = {{nullptr, "絞り込み無し"},
               {"NowGachaTab", "開催中"},
               {"BirthdayGachaTab", "誕生日"},
               {"EventGachaTab", "イベント・ピックアップ"},
               {"OtherTab", "その他"}};

// A gacha without an entry in the player's data counts as 0 points.
int HeldPoints(int gacha_id) {
  const auto info = UserData::Get()->GetInfoCeilpts(gacha_id);
  return info ? info->ceilpts : 0;
}

Row<MGachaGoods::One> GoodsOf(int gacha_id) {
  return OrEmpty(MasterData::Get()->mGachaGoods).GetOne(gacha_id);
}

std::string NameOf(int gacha_id) {
  const auto goods = GoodsOf(gacha_id);
  return goods ? goods->name : "マスタに該当なし";
}

std::string TextOf(const std::optional<Date>& date) {
  return date ? date->ToString() : "";
}

}  // namespace

Step DebugMenu::CeilingPtGetStep() {
  OpenPanel("CeilingPtGet");
  m_Panel->Need("Bars/TabContainer")->SetActive(true);
  // The list must be shown before the loop waits, because m_Chosen is an index into m_GachaCases.
  // A request other than CHOSEN ends the step.
  ShowCeilingCases(GachaType::ALL);
  while (co_await NextRequest() == Request::CHOSEN) co_await CeilPtEditDialog(m_GachaCases[m_Chosen]);
}

void DebugMenu::ShowCeilingCases(GachaType filter) {
  for (int i = 0; i < std::ssize(FILTERS); ++i) {
    const bool isChosen = GachaType(i) == filter;
    if (isChosen) SetText("StatusWindow/Text", FILTERS[i].name);
    if (!FILTERS[i].tab) continue;
    const std::string path = Format("Bars/TabContainer/{0}", FILTERS[i].tab);
    MarkTab(path, isChosen);
    // Pressing a tab filters by it, and pressing the chosen one again goes back to ALL. The
    // handlers are bound anew on each call, since what a press means depends on the present
    // filter.
    m_Panel->Need<UIOCommonButton>(path)->SetOnClick(
        [this, next = isChosen ? GachaType::ALL : GachaType(i)] { ShowCeilingCases(next); });
  }

  const MasterData& tables = *MasterData::Get();
  m_GachaCases =
      CeilingCases(OrEmpty(tables.mGachaGoods), OrEmpty(tables.mGachaCase), filter, Util::JapaneseDate());
  const auto take = [this](EditRow& row, int index) {
    const int id = m_GachaCases[index];
    const auto goods = GoodsOf(id);
    const Ids featured = OrEmpty(MasterData::Get()->mGachaDrop).GetPickUpCard(id);
    // The last of the featured cards serves as the picture of the gacha.
    if (!featured.empty()) LoadAddressableCardIcon(OwnLoader(), row.picture, featured.back(), 1);
    row.id->SetText(std::to_string(id));
    row.name->SetText(
        Format("<size=\"20\">{0}</size>", goods->n_point == 1 ? goods->name : goods->webpage_goods_name));
    row.expire->SetText(TextOf(goods->start_date) + "～" + TextOf(goods->end_date));
  };
  // The count is handed over as a function, so it reads the points held at the time of the call,
  // including those just saved.
  ShowList(EditRow::TEMPLATE, m_GachaCases.size(), take,
           [this](int index) { return std::to_string(HeldPoints(m_GachaCases[index])); });
}

Step DebugMenu::CeilPtEditDialog(int gacha_id) {
  const Ref<Node> dialog = m_Panel->Need("Dialog"), tabs = m_Panel->Need("Bars/TabContainer");
  int points = HeldPoints(gacha_id);
  bool isEdited = false;
  // Holds references to the locals of this step, so it may be called only while the step is
  // waiting. The picker and the card buttons both use it.
  const Stepper add = [&](int by) {
    points = Stepped(points, by, 0, SET_CEILPT_LIMIT);
    isEdited = true;
    // After the first change the back button also confirms, and its text says so.
    SetText("BackButton/Text", "決定 / 戻る");
    dialog->Need<DigitPicker>("Window/Picker")->Show(points);
  };
  dialog->SetActive(true);
  // With the tabs hidden, the list behind the dialog cannot be filtered anew while a gacha is
  // being edited.
  tabs->SetActive(false);
  SetText("Dialog/Window/Name", NameOf(gacha_id));
  BindPicker("Dialog/Window/Picker", [&] { return points; }, add);
  ShowCeilingCards(gacha_id, add);

  // The kind of request does not matter: each one closes the dialog. Saving depends on isEdited,
  // which stays true even if the count has been brought back to its first value.
  co_await NextRequest();
  if (isEdited) co_await SaveCeilingPt(gacha_id, points);
  dialog->SetActive(false);
  tabs->SetActive(true);
  SetText("BackButton/Text", "戻る");
}

void DebugMenu::ShowCeilingCards(int gacha_id, const Stepper& add) {
  const auto gacha = MasterData::Find(&MasterData::mGachaCase, gacha_id);
  const std::vector<CeilingCard> cards = CeilingCards(*gacha, OrEmpty(MasterData::Get()->mGachaDrop));
  // The cards and the Stepper are copied, because the list goes on using this function after
  // ShowCeilingCards has returned.
  const auto take = [this, cards, add](EditRow& row, int index) {
    const CeilingCard& one = cards[index];
    const auto card = MasterData::Find(&MasterData::mCard, one.card_id);
    ClearPicture(row.picture);
    if (card) LoadAddressableCardIcon(OwnLoader(), row.picture, one.card_id, 1);
    row.name->SetText(Format("{0} {1}", CardRarity::ToString(one.rarity), card ? card->name : ""));
    row.expire->SetText(Format("必要ポイント:{0}", one.points));
    // A press adds the price of the card to the count and does not replace it: two presses on a
    // card of 300 points step by 300 twice.
    row.button->SetOnClick([add, points = one.points] { add(points); });
  };
  m_Panel->Need<EditList>("Dialog/Window/CardListScroll")
      ->Show<EditRow>("Prefab/DebugMenu/CardButton", cards.size(), take);
}

Step DebugMenu::SaveCeilingPt(int gacha_id, int points) {
  DBConnect& connect = *DBConnect::Get();
  LogInfo("天井ポイント所持数操作");
  if (!co_await Ask({"", NameOf(gacha_id), Format("の所持天井Ptを{0}Ptにしますか？", points)})) co_return;
  if (!co_await Completes(connect.DebugSetCeilingPt(gacha_id, points))) {
    co_await Tell("エラー", {"操作できませんでした"});
    co_return;
  }
  // The server's figure is kept and shown, not the one asked for. It is stored for each id in
  // addIDs, so one edit can change several gachas that share their points.
  const int after = connect.m_ResponseJson.getInt("afterPoints");
  for (const int id : ReadNumbers(connect.m_ResponseJson, "addIDs"))
    UserData::Get()->SetInfoCeilpts(after, id);
  co_await Tell("成功", {NameOf(gacha_id), Format("の所持天井Ptが{0}Ptになりました", after)});
}

}  // namespace game
