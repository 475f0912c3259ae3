// One accessor for each text of the application that a screen shows. They read MUtility and turn its marks
// into what a label needs; patterns stay patterns.
#pragma once

#include <string>

#include "game/master/MUtility.h"

namespace game {

class STR_TABLE {
 public:
#include "game/master/StrTableAccessors.inc"
  static std::string MISN_CONTENT_JUMP_ERROR0() { return TUTORIAL_CONTENT_ERROR0(); }

  // Pages and notices of the publisher.
  static constexpr char SYS_HEADING_DELETE_ACCOUNT[] = "刪除帳號資訊";
  static std::string SYS_URL_DELETE_ACCOUNT() { return PublisherPage("delete_account"); }
  static constexpr char SYS_HEADING_PRIVACY[] = "隱私權政策";
  static std::string SYS_URL_PRIVACY() { return PublisherPage("privacy"); }
  static constexpr char DATASHFIT_HEADING_LINKCHECKDLG[] = "帳號綁定確認";
  static constexpr char DATASHFIT_CONTENT_LINKCHECKDLG[] = "帳號綁定後，無法自行解綁。";
  static constexpr char DATASHFIT_HEADING_ACCOUNTALREADYBIND[] = "帳號已綁定";
  static constexpr char DATASHFIT_CONTENT_ACCOUNTALREADYBIND[] = "請輸入其他未綁定的帳號";
  static constexpr char DATASHFIT_HEADING_LINKCHECKAFTERLOGINDLG[] = "帳號綁定確認";
  static constexpr char DATASHFIT_CONTENT_LINKCHECKAFTERLOGINDLG[] = "是否要進行帳號綁定？";

 private:
  static const MUtility& Table();
  static std::string Lines(std::string text);
  static std::string Commas(std::string text);
  static std::string PublisherPage(const std::string& name);
};

}  // namespace game
