/*
 * Requests the player's possessions, login bonus, avatars, posters and news, and reads the news
 * reply into records. Methods hand Call an entry of Prot and, where one is needed, a function that
 * fills the body. The news reply becomes a NewsListData with separate lists of news and banners,
 * in which GetNews looks up an entry by id. New flags are cleared by requests of their own, except
 * that SetAvatar also sends avatar ids to clear along with its choice.
 */
#include "game/server/calls/HomeCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {
namespace {

auto ClearNewList(std::vector<int> avatars) {
  return [=](JSON2Object& body) { body.putJSON2Array("avatarClearNewList", WriteNumbers(avatars)); };
}

}  // namespace

// --- What the player has ---

Step DBConnect::GetHomeInfo() {
  return Call(Prot::Get_HomeInfo);
}
Step DBConnect::GetItemList() {
  return Call(Prot::Item_GetItemList);
}
Step DBConnect::GetSkillItemList() {
  return Call(Prot::SkillItem_GetSkillItemList);
}
Step DBConnect::GetBgList() {
  return Call(Prot::Bg_GetBgList);
}
Step DBConnect::GetGeneralCampaignList() {
  return Call(Prot::Campaign_GetGeneralCampaignList);
}
Step DBConnect::GetMusicList() {
  return Call(Prot::Music_GetMusicList);
}
Step DBConnect::GetMenuStatus() {
  return Call(Prot::Menu_GetMenuStatus);
}
Step DBConnect::CheckLoginBonus(int forceStepDays) {
  return Call(Prot::LoginBonus_CheckLoginBonus, Numbers{{"forceStepDays", forceStepDays}});
}

// --- Avatars and posters, and which of them the player has seen ---

Step DBConnect::GetAvatarList() {
  return Call(Prot::Avatar_GetAvatarList);
}
// One request both picks the avatar and clears new flags. The helper's lambda is run at once on
// the same body, so the array has the same key and form as in ClearAvatarNewFlag.
Step DBConnect::SetAvatar(int avatarID, List<int> avatarClearNewList) {
  return Call(Prot::Avatar_SetAvatar, [=](JSON2Object& body) {
    body.putInt("avatarID", avatarID);
    ClearNewList(avatarClearNewList)(body);
  });
}
Step DBConnect::ClearAvatarNewFlag(List<int> avatarClearNewList) {
  return Call(Prot::Avatar_ClearAvatarNewFlag, ClearNewList(std::move(avatarClearNewList)));
}

Step DBConnect::GetPosterList() {
  return Call(Prot::Poster_GetPosterList);
}
// isAll = 1 asks for every poster, so no ids have to be known; the list is still sent, but empty.
Step DBConnect::ClearAllPosterNewFlags() {
  return Call(Prot::Poster_ClearPosterNewFlag, [](JSON2Object& body) {
    body.putJSON2Array("posterClearNewList", JSON2Array());
    body.putInt("isAll", 1);
  });
}

// --- News ---

Step DBConnect::GetNewsList() {
  return Call(Prot::News_GetNewsList);
}
Step DBConnect::ReadNews(List<int> id) {
  return Call(Prot::News_ReadNews,
              [=](JSON2Object& body) { body.putJSON2Array("newsids", WriteNumbers(id)); });
}
// Each banner becomes an object of its own with id and click, so counts for several banners travel
// in one request.
Step DBConnect::BigBannerCounter(List<BigBannerData> banners) {
  return Call(Prot::News_BigBannerCounter, [=](JSON2Object& body) {
    body.putJSON2Array("banners", WriteList(banners, [](JSON2Object& one, const BigBannerData& banner) {
                         Numbers{{"id", banner.id}, {"click", banner.click}}(one);
                       }));
  });
}

DBConnect::NewsList::NewsList(const JSON2Object& one)
    : id(one.getInt("id")),
      cat(one.getInt("cat")),
      title(one.getString("title")),
      url(one.getString("url")),
      opndt(one.getLong("opndt")),
      read(one.getInt("read")) {}

DBConnect::BannerList::BannerList(const JSON2Object& one)
    : bannerid(one.getInt("bannerid")),
      newsid(one.getInt("newsid")),
      description(one.getString("description")) {}

DBConnect::NewsListData::NewsListData(const JSON2Object& json)
    : newsLists(ReadList<NewsList>(json, "newsList")),
      bannerLists(ReadList<BannerList>(json, "bannerList")) {}

// Scans the list and returns the first entry with this id, or nullptr when there is none. The
// pointer refers into newsLists, so it is good only while this object lives and the list is not
// changed.
auto DBConnect::NewsListData::GetNews(int id) const -> const NewsList* {
  const auto found = std::ranges::find(newsLists, id, &NewsList::id);
  return found == newsLists.end() ? nullptr : &*found;
}

}  // namespace game
