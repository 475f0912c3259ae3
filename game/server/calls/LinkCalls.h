#pragma once

#include "game/server/DBConnect.h"

namespace game {

// The account that a code or a sign-in leads to.
struct DBConnect::AccountData {
  explicit AccountData(const JSON2Object& json);

  int linked = 0;
  int isYourself = 0;
  std::string showID;
  std::string name;
  std::string familyName, givenName;
  int rnk = 0;
};

// An account that has moved to this device.
struct DBConnect::MigrationData {
  explicit MigrationData(const JSON2Object& json);

  std::string uuid;
  std::string pub;  // for ClientKey::CreateCommonKey
  std::string showID;
};

// 1 for each kind of sign-in that is bound to the account.
struct DBConnect::LinkData {
  LinkData() = default;
  explicit LinkData(const JSON2Object& json);

  int Apple = 0, Google = 0, PhoneNumber = 0, Line = 0;
  std::string migrationCode;  // this one and what follows: never filled
  int facebook = 0, twitter = 0, playGame = 0, gameCenter = 0;

  void SetNewBindState(LoginWay loginWay, int isBind);
};

struct DBConnect::GenerateLinkKeySend {
  int type = 0;
};
struct DBConnect::GenerateLinkKeyReceive {
  explicit GenerateLinkKeyReceive(const JSON2Object& json);

  int key = 0;
  std::string facebookAppID;
  std::string twitterApiKey, twitterApiSecretKey;
};

struct DBConnect::SetLinkFacebookSend {
  int key = 0;
  std::string facebookUserID, facebookAccessToken;
  int overwrite = 0;
};
struct DBConnect::SetLinkTwitterSend {
  int key = 0;
  std::string twitterUserID, twitterAuthToken, twitterAuthTokenSecret;
  int overwrite = 0;
};
struct DBConnect::SetLinkPlayGameSend {
  int key = 0;
  std::string playGameUserID, validation;
  int overwrite = 0;
};
struct DBConnect::SetLinkGameCenterSend {
  int key = 0;
  std::string gameCenterUserID;
  int overwrite = 0;
};
struct DBConnect::SetLinkSignInAppleSend {
  int key = 0;
  std::string signInAppleUserID;
  int overwrite = 0;
};

}  // namespace game
