// What the publisher tells the players. Each item has a page in sample/web/web/.
#include "sample/server/rules/News.h"

#include "sample/server/Protocols.h"

namespace sample {

namespace {

constexpr int UPDATE = 20, EVENT = 30, REPAIR = 40;  // of the client's categories

constexpr int HOME = 2, WELCOME = 7;

constexpr struct {
  int id, category, day;  // of the season, with whose morning it comes out
  const char* title;
  const char* page;
} NEWS[] = {
    {11, EVENT, 21, "千瓦祭再開：燈籠還亮著", "news_festival_again"},
    {10, EVENT, 14, "雙人座：旁邊有人坐嗎？", "news_duet"},
    {3, EVENT, 7, "公車賓果夜：今晚哪一排先亮？", "news_bingo"},
    {HOME, UPDATE, 6, "首頁可以換風景和音樂了", "news_home"},
    {1, EVENT, 0, "千瓦祭開始了", "news_festival"},
    {8, EVENT, 0, "燈塔街半價月票", "news_half_price"},
    {9, EVENT, 0, "失物大招領：這是您的嗎？", "news_lost_property"},
    {4, UPDATE, 0, "末班車招募：鍾曼到站", "news_recruitment"},
    {5, REPAIR, 0, "失物招領：弄丟雨傘、單隻手套和一首沒寫完的曲子的乘客，請到服務台找馬達芬", "news_lost"},
    {6, REPAIR, 0, "今天的公車", "news"},
    {WELCOME, UPDATE, 0, "歡迎搭乘晚安環線", "news_welcome"},
};

// Nobody is welcomed twice, and the home screen is new but once.
bool IsOut(const Call& call, int id, int day) {
  const std::int64_t season = call.world.Season();
  return season + day <= GameDay(call.time) &&
         ((id != WELCOME && id != HOME) || GameDay(call.player->created) >= season);
}

constexpr struct {
  int banner, news, days;  // of the season, on which it hangs
  const char* description;
} BANNERS[] = {{1, 1, 17, "千瓦祭怎麼參加"}, {2, 4, 28, "末班車招募"}, {4, 8, 28, "燈塔街半價月票"}};

const bool LIST = AnswerCall(Prot::News_GetNewsList, [](Call& call) {
  Json news = Json::array(), banners = Json::array();
  for (const auto& one : NEWS) {
    if (!IsOut(call, one.id, one.day)) continue;
    const std::int64_t day = (call.world.Season() + one.day) * engine::DateTime::DAY_SECONDS;
    news.push_back({{"id", one.id},
                    {"cat", one.category},
                    {"title", one.title},
                    {"url", call.world.address + "web/" + one.page + ".html"},
                    {"opndt", day + DAY_BEGINS - CALENDAR_SECONDS},
                    {"read", call.Me().news.contains(one.id) ? 1 : 0}});
  }
  for (const auto& [banner, id, days, description] : BANNERS) {
    if (GameDay(call.time) < call.world.Season() + days)
      banners.push_back({{"bannerid", banner}, {"newsid", id}, {"description", description}});
  }
  call.reply = {{"newsList", news}, {"bannerList", banners}};
});

const bool READ = AnswerCall(Prot::News_ReadNews, [](Call& call) {
  for (const int id : call.Numbers("newsids")) call.Me().news.insert(id);
});
// Nobody here keeps figures on how often a banner is seen.
const bool BANNERS_SEEN = AnswerCall(Prot::News_BigBannerCounter, [](Call&) {});

}  // namespace

void ForgetEventNews(Player& me) {
  for (const auto& one : NEWS) {
    if (one.category == EVENT) me.news.erase(one.id);
  }
}

int UnreadNews(const Call& call) {
  return static_cast<int>(std::ranges::count_if(NEWS, [&](const auto& one) {
    return IsOut(call, one.id, one.day) && !call.player->news.contains(one.id);
  }));
}

}  // namespace sample
