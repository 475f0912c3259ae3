// The dialogs that many screens share: a title and the lines below it.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "game/util/ConstData.h"

namespace game {

namespace ConstText {

struct DialogText {
  DialogText() = default;
  DialogText(std::string_view title, std::string_view text);  // "|" parts the lines
  DialogText(std::string_view title, std::vector<std::string> lines)
      : title(title), texts(std::move(lines)) {}

  std::string title;
  std::vector<std::string> texts;
};

inline constexpr char STORY_GET_ITEM_TITLE[] = "獲得羈絆Pt提升道具";
inline constexpr char STORY_GET_ITEM_GIFT_INFO[] = "獲得羈絆Pt提升道具";
inline constexpr char STORY_GET_ITEM_TEXT[] = "已送達禮物盒。\r\n";
inline constexpr char STORY_GET_DIA_GIFT_INFO[] = "閱讀故事獎勵";

// The connection and the account
DialogText ConnectError();
DialogText ConnectGachaError();
DialogText SessionOut();
DialogText TimeOut();
DialogText Maintenance();
DialogText MaintenanceRestriction();
DialogText NotEnoughCapacityError();
DialogText NotEnoughMovieCapacityError();
DialogText NGWordError();
DialogText NameEmpty();

// Shop
DialogText PaymentError2(int code);
DialogText NotEnoughDia();
DialogText NotEnoughMoney();
DialogText NotEnoughPrice(std::string_view item_name);
DialogText DiaBuyLimit();
DialogText DiaPastPeriod();
DialogText BuySelectErr();

// Draws
DialogText GachaUpdateFailed();
DialogText GachaDailyLimit();
DialogText GachaCountLimit();
DialogText GachaNotEnoughTicket();
DialogText GachaNotEnoughFP();
DialogText GachaConnectErr();

DialogText TODO();  // for a choice that is not offered
DialogText StoryGetDiaDialog(int count);

}  // namespace ConstText

namespace ConstData {

enum class URL_TYPE { NONE = 0, AOS = 1, SCT = 2, LICENSE = 3 };
std::string GetWebInfoUrl(URL_TYPE type);  // pages of law and licences

}  // namespace ConstData

}  // namespace game
