/*
 * Builds the texts of the shared dialogs and looks up the addresses of the web information pages.
 * Each dialog is put together when it is asked for, so words taken from the master texts are those
 * loaded by then. Nothing here acts: where a text announces the return to the title, the caller
 * has to carry it out.
 */
#include "game/master/ConstText.h"

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/util/Texts.h"

namespace game::ConstText {
namespace {

// Its vector parameter makes a braced list mean lines. Given straight to DialogText, a list with
// one literal could just as well become a string_view.
DialogText Lines(std::string_view title, std::vector<std::string> lines) {
  return DialogText(title, std::move(lines));
}

// Before the master texts are loaded the name of the unit is empty, and the line consists of the
// fixed words alone.
DialogText NotEnough(std::string_view title, std::string_view what) {
  return Lines(title, {Format("{0}數量不足。", what)});
}

}  // namespace

DialogText::DialogText(std::string_view title, std::string_view text) : title(title) {
  texts = Util::StringSplitWard(text, "|");
  // A text that does not split into at least two lines is kept whole, so this constructor always
  // leaves at least one entry in texts.
  if (texts.size() < 2) texts = {std::string(text)};
}

DialogText ConnectError() {
  return Lines("連線異常", {"發生連線異常。", "將回到標題。"});
}
DialogText ConnectGachaError() {
  return Lines("確認", {"發生連線異常。", "將回到標題。"});
}
DialogText SessionOut() {
  return Lines("連線異常", {"因為長時間沒有反應，", "將回到標題。"});
}
DialogText TimeOut() {
  // The string_view picks the constructor that splits at "|", so this text can bring its own line
  // breaks, which the lists given to Lines() cannot.
  return DialogText(STR_TABLE::CONNECT_ERROR_TITLE(), std::string_view(STR_TABLE::CONNECT_ERROR_TIMEOUT()));
}
DialogText Maintenance() {
  return Lines("公告", {"現在無法進行遊戲。", "將回到標題畫面。"});
}
DialogText MaintenanceRestriction() {
  return Lines("確認", {"此功能已被限制。"});
}
DialogText NotEnoughCapacityError() {
  return Lines("確認", {"無法確保進行遊戲時", "所需要的裝置容量。", "請確認裝置容量是否足夠。"});
}
DialogText NotEnoughMovieCapacityError() {
  return Lines("確認", {"因儲存容量不足", "故跳過動畫。"});
}
DialogText NGWordError() {
  return Lines("錯誤", {"含有無法使用的詞彙。"});
}
DialogText NameEmpty() {
  return Lines("輸入確認", {"有幾處空格欄位。", "請輸入玩家名稱及主角名稱。"});
}

DialogText PaymentError2(int code) {
  // The code stands on a line of its own: 12 reads (12).
  return Lines("購買失敗", {"處理購買過程錯誤。", Format("({0})", code)});
}
DialogText NotEnoughDia() {
  return NotEnough("購買失敗", MasterData::Texts().unit_text_dia());
}
DialogText NotEnoughMoney() {
  return NotEnough("購買失敗", MasterData::Texts().unit_text_money());
}
DialogText NotEnoughPrice(std::string_view item_name) {
  return NotEnough("購買失敗", item_name);
}
DialogText DiaBuyLimit() {
  return Lines("購買失敗", {"此商品有購買數量限制。", "無法再進行購買。"});
}
DialogText DiaPastPeriod() {
  return Lines("購買失敗", {"此商品已結束販賣。"});
}
DialogText BuySelectErr() {
  return Lines("購買失敗", {"未選擇購買數量。"});
}

DialogText GachaUpdateFailed() {
  return Lines("取得失敗", {"無法取得招募情報。"});
}
DialogText GachaDailyLimit() {
  return Lines("招募確認", {"今日可購買數量已全數購入。"});
}
DialogText GachaCountLimit() {
  return Lines("招募確認", {"可購買數量已全數購入。"});
}
DialogText GachaNotEnoughTicket() {
  return Lines("招募確認", {"票券不足。"});
}
DialogText GachaNotEnoughFP() {
  return NotEnough("一般招募確認", MasterData::Texts().unit_text_friend_point());
}
DialogText GachaConnectErr() {
  return Lines("連線失敗", {"連線失敗。", "將回到標題。"});
}

DialogText TODO() {
  return Lines("", {"此功能在Final版並未實裝"});
}
DialogText StoryGetDiaDialog(int count) {
  return Lines("閱讀故事獎勵", {Format("獲得{0}寶石。", count)});
}

}  // namespace game::ConstText

namespace game {

std::string ConstData::GetWebInfoUrl(URL_TYPE type) {
  switch (type) {
    case URL_TYPE::AOS:
      return MasterData::Texts().aos();
    case URL_TYPE::SCT:
      return MasterData::Texts().sct();
    case URL_TYPE::LICENSE:
      return MasterData::Texts().license();
    // NONE and unknown values give an empty address, which the caller can test for.
    default:
      return "";
  }
}

}  // namespace game
