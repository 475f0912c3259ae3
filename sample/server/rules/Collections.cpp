// What a player owns without a number: outfits, pieces of music, backgrounds, posters and titles.
#include "sample/server/rules/Collections.h"
#include "engine/base/Format.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"

namespace sample {

namespace {

constexpr int TITLE_PLACES = 4;

// Marks as looked at what the request lists, or everything.
void Look(const Call& call, Collection& collection, const char* list) {
  // Ids that are not marked are passed over, and owned is not touched.
  for (const int id : call.Numbers(list)) collection.fresh.erase(id);
  if (call.Number("isAll") == 1) collection.fresh.clear();
}

// Gives null for kinds that have no such collection, which HasForGood takes as a no.
const Collection* CollectionOf(const Player& me, int kind) {
  switch (kind) {
    case game::ItemType::AVATAR:
      return &me.avatars;
    case game::ItemType::MUSIC:
      return &me.music;
    case game::ItemType::BACKGROUND:
      return &me.backgrounds;
    case game::ItemType::POSTER:
      return &me.posters;
    case game::ItemType::ACHIEVEMENT:
      return &me.titles;
    default:
      return nullptr;
  }
}

// The constant is there for its initialiser, which hands the handler to AnswerCall while the
// program starts; the same holds for the others below.
const bool AVATARS = AnswerCall(Prot::Avatar_GetAvatarList, [](Call& call) {
  call.reply = {{"avatarList", call.Me().avatars.owned}, {"avatarNewList", call.Me().avatars.fresh}};
});
const bool WEAR = AnswerCall(Prot::Avatar_SetAvatar, [](Call& call) {
  Player& me = call.Me();
  // Checked before anything changes, so a refused request leaves outfit and marks as they were.
  Require(me.avatars.owned.contains(call.Number("avatarID")), INVALID_INPUT, "not the player's outfit");
  me.avatar = call.Number("avatarID");
  Look(call, me.avatars, "avatarClearNewList");
});
const bool AVATARS_SEEN = AnswerCall(Prot::Avatar_ClearAvatarNewFlag,
                                     [](Call& call) { Look(call, call.Me().avatars, "avatarClearNewList"); });

const bool MUSIC =
    AnswerCall(Prot::Music_GetMusicList, [](Call& call) { call.reply["musicList"] = call.Me().music.owned; });
const bool BACKGROUNDS =
    AnswerCall(Prot::Bg_GetBgList, [](Call& call) { call.reply["bgList"] = call.Me().backgrounds.owned; });

const bool POSTERS = AnswerCall(Prot::Poster_GetPosterList, [](Call& call) {
  call.reply = {{"posterList", call.Me().posters.owned}, {"newList", call.Me().posters.fresh}};
});
const bool POSTERS_SEEN = AnswerCall(Prot::Poster_ClearPosterNewFlag,
                                     [](Call& call) { Look(call, call.Me().posters, "posterClearNewList"); });

const bool WEAR_TITLES = AnswerCall(Prot::Achievement_Set, [](Call& call) {
  Player& me = call.Me();
  me.worn_titles = {call.Number("achievementID")};  // older data knows one title
  // Without the single key the request names its titles by place, from achievementID1 to
  // achievementID4, and these replace what was set above.
  if (!call.request.contains("achievementID")) {
    me.worn_titles.clear();
    for (int place = 1; place <= TITLE_PLACES; ++place)
      me.worn_titles.push_back(call.Number(engine::Format("achievementID{0}", place).c_str()));
  }
  // 0 is an empty place and passes; other ids have to be among the owned titles.
  for (const int id : me.worn_titles)
    Require(id == 0 || me.titles.owned.contains(id), INVALID_INPUT, "not the player's title");
  Look(call, me.titles, "achievementClearNewList");
});
const bool TITLES_SEEN = AnswerCall(Prot::Achievement_ClearNewFlag, [](Call& call) {
  Look(call, call.Me().titles, "achievementClearNewList");
});

}  // namespace

Json WornTitles(const Player& me) {
  // The first title appears under two keys: worn titles 5, 0 and 8 give acvid 5, acvid1 5, acvid2
  // 0 and acvid3 8. With none worn there is just acvid, as 0.
  Json titles = {{"acvid", me.worn_titles.empty() ? 0 : me.worn_titles[0]}};
  for (std::size_t place = 0; place < me.worn_titles.size(); ++place)
    titles[engine::Format("acvid{0}", place + 1)] = me.worn_titles[place];
  return titles;
}

bool HasForGood(const Player& me, int kind, int thing) {
  const Collection* collection = CollectionOf(me, kind);
  // Kind and thing must both match, so an outfit 12 waiting in the box does not count as a poster
  // 12. A kind without a collection answers false before the box is looked at.
  return collection && (collection->owned.contains(thing) || std::ranges::any_of(me.presents, [=](auto& one) {
                          return one.second.kind == kind && one.second.thing == thing;
                        }));
}

}  // namespace sample
