// The fixed texts of the sign-in by telephone. A refusal that is shown without one bears the auth center's
// name for it.
#pragma once

namespace game {

struct StringTable {
  static constexpr char INVALID_PHONE_NUMBER[] = "錯誤的電話號碼，請以國際碼格式輸入";
  static constexpr char SMS_TIME_LIMIT[] = "簡訊驗證碼錯誤次數過多被中控鎖住，請十分鐘後再試";
  static constexpr char PHONE_CONNECT_ERROR[] = "中控連線錯誤";
  static constexpr char PHONE_SESSION_FAIL[] = "無法設定Session";
  static constexpr char PHONE_SESSION_NOT_EXIST[] = "Session不存在或過期，請重新輸入電話號碼";
  static constexpr char PHONE_ACQUIRE_LOCK_FAIL[] = "同時只允許一個Session發出要求";
  static constexpr char PHONE_INVAILD_PARAMETER[] = "參數錯誤";
  static constexpr char PHONE_CENTER_LOGIN_FAIL[] = "中控登入失敗";
  static constexpr char PHONE_SMS_CODE_ERROR[] = "簡訊驗證碼錯誤，請重新輸入";
  static constexpr char PHONE_UNKNOWN[] = "未知錯誤";
  static constexpr char AUTH_CONNECT_ERROR[] = "Auth連線錯誤";
  static constexpr char AUTH_IOKEY_ERROR[] = "快速登入失敗，請重新登入";
  static constexpr char HTTP_ABNORMAL[] = "HTTP異常";
};

}  // namespace game
