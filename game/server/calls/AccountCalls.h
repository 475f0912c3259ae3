#pragma once

#include "game/server/DBConnect.h"

namespace game {

// What the title asks before anything else. It comes during maintenance, too.
class DBConnect::Result_GetServiceInfo {
 public:
  explicit Result_GetServiceInfo(const JSON2Object& json);

  std::string minappver;  // the oldest application that may play: 1.26.0
  std::string siteUrl, twitterUrl;
  std::string newsTitle;  // about the maintenance; "|" breaks the line
  std::string newsTime;
  std::string playStoreUrl, appStoreUrl;
  std::string attUrl;

  bool VersionValidate() const;  // whether this application is new enough
};

}  // namespace game
