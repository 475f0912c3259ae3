/*
 * Keeps the player's three identity strings as JSON in a persistent file and hands them back to
 * UserData; both ways must use the same field names and JSON style.
 */
#include "game/player/Account.h"

#include "game/player/UserData.h"
#include "game/util/GameFiles.h"

namespace game {

bool SaveAccount() {
  const UserData& user = *UserData::Get();
  JSON2Object account;
  account.putString("show_id", user.m_ShowID);
  account.putString("uuid", user.m_UUID);
  account.putString("key", user.m_CommonKey);
  return Util::SavePersistentFile(account.ToString(JSON2Style::SERVER));
}

bool LoadAccount() {
  return LoadAccount(Util::USER_REGIST_FILE);
}

bool LoadAccount(std::string_view file) {
  std::optional<std::string> text = Util::LoadPersistentFile(file);
  if (!text) return false;
  const JSON2Object account = JSON2Object::loadJSON2Object(std::move(*text), JSON2Style::SERVER);
  UserData::Get()->SetRegist(account.getString("uuid"), account.getString("key"),
                             account.getString("show_id"));
  // The uuid field decides whether the text counts as an account.
  return account.has("uuid");
}

}  // namespace game
