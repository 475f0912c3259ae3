/*
 * Edits how far each music piece has been completed. The server's values and the unsaved edits are
 * kept in two maps, and the list shows an edit in preference to the stored value. Choosing a row
 * opens the number dialog; leaving the list, or pressing one of the two buttons for all pieces,
 * asks for consent and sends the edits in one call. Declining drops them, since the maps are
 * locals of the coroutine.
 */
#include <set>

#include "game/debug/data/EditorLists.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/frame/ScreenParts.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/server/DBConnect.h"

namespace game {
namespace {

// Stages up to 999 count as main ones and those from 200001 on as event ones; PlaceOf gives no
// text for the numbers between.
constexpr int MAIN_STAGES_END = 1'000, FIRST_EVENT_STAGE = 200'001;

// The set sorts and drops repeats: nodes with pieces 3, 1, 3 give 1, 3. List rows refer to pieces
// by their position here.
std::vector<int> AllPieces() {
  std::set<int> ids;
  for (const auto& [id, node] : Nodes().GetAll()) ids.insert(node->bgm);
  return {ids.begin(), ids.end()};
}

// 0 for an unknown piece, which leaves its editor the range 0 to 0.
int MaxExpOf(int bgm_id) {
  const auto piece = MasterData::Find(&MasterData::mMainQuestBgm, bgm_id);
  return piece ? piece->max_exp : 0;
}

std::string NameOf(int bgm_id) {
  const auto piece = MasterData::Find(&MasterData::mMainQuestBgm, bgm_id);
  return piece ? piece->Name14() : "取得失敗";
}

// Of the first concert with this piece: only battles ask for a style.
std::string PlaceOf(int bgm_id) {
  const auto isItsConcert = [=](const MMainQuestArea::One& node) {
    return node.bgm == bgm_id && (node.target_style < 1 || node.target_style > 3) && node.stage_id >= 1;
  };
  // Several nodes may share a piece; the lowest quest_id decides which stage is named.
  const auto nodes = SortedBy(Nodes().Where(isItsConcert), &MMainQuestArea::One::quest_id);
  const auto stage = nodes.empty() ? nullptr : Stages().Get(nodes.front()->stage_id);
  if (!stage) return "";
  if (stage->stage_id < MAIN_STAGES_END)
    return Format("メイン{0}章{1}コンサート", stage->stage_id, stage->name);
  const auto run = MasterData::Find(&MasterData::mEventSchedule, stage->event_id);
  return run && stage->stage_id >= FIRST_EVENT_STAGE ? run->name : "";
}

}  // namespace

Step DebugMenu::BgmExpEditStep() {
  // The list is fetched first, so that the owned map below starts from the server's current
  // values.
  UserData::Get()->LoadBattleBgmDB(co_await Checked(DBConnect::Get()->Quest_GetQuestBgmList()));
  const Ids pieces = AllPieces();
  OrderedMap<int, int> owned, pending;
  for (const auto& piece : UserData::Get()->GetBattleBgmList()) owned[piece->m_BgmID] = piece->m_Exp;
  // With 30 owned and 45 pending this gives 45, so rows and dialog show edits that aren't saved
  // yet.
  const auto expOf = [&](int id) { return pending.Get(id, owned.Get(id)); };

  OpenPanel("ItemEdit", "曲完成度変更");
  // Must come before ShowList, which leaves room for the bars that are active at that moment.
  m_Panel->Need("Bars/BgmEditBtnContainer")->SetActive(true);
  BindRequest("Bars/BgmEditBtnContainer/AllMaxBtn", Request::ALL_MAX);
  BindRequest("Bars/BgmEditBtnContainer/AllInitBtn", Request::ALL_INIT);
  const auto take = [&](EditRow& row, int index) {
    row.id->SetText(std::to_string(pieces[index]));
    row.name->SetText(NameOf(pieces[index]));
    row.expire->SetText(PlaceOf(pieces[index]));
  };
  ShowList(EditRow::TEMPLATE, pieces.size(), take,
           [&](int index) { return Format("{0}/{1}", expOf(pieces[index]), MaxExpOf(pieces[index])); });

  Request request = Request::NONE;
  // Pressing the dialog's background is consumed inside NumberDialogStep, so it closes the dialog
  // without ending this loop.
  while ((request = co_await NextRequest()) == Request::CHOSEN) {
    const int id = pieces[m_Chosen], most = MaxExpOf(id);
    // Entering the piece here makes it part of the save, even if its number is left as it was.
    pending.Set(id, expOf(id));
    co_await NumberDialogStep(
        Format("{0}(最大完成度:{1})", NameOf(id), most), [&] { return expOf(id); },
        [&](int by) { pending.Set(id, EditorLists::Stepped(expOf(id), by, 0, most)); });
  }

  if (request == Request::ALL_MAX) {
    if (!co_await Ask({"", "全ての楽曲完成度を最大にします", "よろしいですか？"})) co_return;
    // Covers every piece used by a node, including those the player doesn't own yet, and
    // overwrites single edits made before.
    for (const int id : pieces) pending.Set(id, MaxExpOf(id));
    co_await SaveBgmExp(pending, "全楽曲の完成度をMAXにしました");
  } else if (request == Request::ALL_INIT) {
    if (!co_await Ask({"", "全ての楽曲完成度をリセットします", "よろしいですか？"})) co_return;
    // Goes through the server's list rather than all pieces, so pieces it doesn't hold gain no
    // entry here.
    for (const auto& [id, exp] : owned) pending.Set(id, 0);
    co_await SaveBgmExp(pending, "全楽曲の完成度をリセットしました");
  } else if (!pending.IsEmpty()) {
    if (!co_await Ask({"", "操作した楽曲完成度を反映します", "よろしいですか？"})) co_return;
    co_await SaveBgmExp(pending, "楽曲完成度の操作を反映しました");
  }
}

// Takes the map by value, as it is moved into the call. The list is loaded again after the edit so
// that UserData holds what the server stored, not the values from before.
Step DebugMenu::SaveBgmExp(OrderedMap<int, int> setBgmExp, std::string done) {
  DBConnect& connect = *DBConnect::Get();
  co_await Checked(Connecting(connect.DebugEditBgmExp(std::move(setBgmExp))));
  UserData::Get()->LoadBattleBgmDB(co_await Checked(Connecting(connect.Quest_GetQuestBgmList())));
  co_await Tell("完了", {done});
}

}  // namespace game
