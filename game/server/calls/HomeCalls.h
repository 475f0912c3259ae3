#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::NewsList {
  explicit NewsList(const JSON2Object& one);

  int id = 0;
  int cat = 0;
  std::string title;
  std::string url;
  std::int64_t opndt = 0;  // unix seconds
  int read = 0;            // 0: new
};

struct DBConnect::BannerList {
  explicit BannerList(const JSON2Object& one);

  int bannerid = 0;
  int newsid = 0;
  std::string description;
};

struct DBConnect::NewsListData {
  explicit NewsListData(const JSON2Object& json);

  List<NewsList> newsLists;
  List<BannerList> bannerLists;

  const NewsList* GetNews(int id) const;  // null for an unknown one
};

// A big banner that the player has seen, and whether it was followed.
struct DBConnect::BigBannerData {
  int id = 0;
  bool click = false;
};

}  // namespace game
