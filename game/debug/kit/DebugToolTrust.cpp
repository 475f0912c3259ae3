/*
 * Sends new trust levels to the server and carries the reply over into the player's state.
 * SendTrustLevels updates items and cards, then NoteUnlocked records the opened stories, voices
 * and rewards under the character they belong to, before the unlock dialog runs at the end.
 */
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/debug/kit/DebugTool.h"
#include "game/player/HaveCard.h"
#include "game/server/calls/DebugCalls.h"
#include "game/story/data/MStorySubEventData.h"

namespace game {
namespace {

void NoteUnlocked(const DBConnect::DebugAddTrustLevelData& data) {
  using Kind = UserData::CharaTrustRange::ITEM_TYPE;
  const MasterData& tables = *MasterData::Get();
  const auto note = [](int chara_id, Kind kind, int id, int count) {
    UserData::Get()->AddReleaseElementCharaTrust(chara_id, 0, 0, kind, id, count);
  };
  for (std::size_t i = 0; i < data.unlockedStoriesID.size(); ++i) {
    // Types and ids are parallel lists, matched by index. The type also takes the place of the
    // count, where voices and rewards pass 1.
    const int type = data.unlockedStoriesType[i], id = data.unlockedStoriesID[i];
    note(tables.mStorySubEventData->GetCharaId(type, id), Kind::STORY, id, type);
  }
  for (const int id : data.unlockedVoiceIDs)
    note(tables.mCharaVoiceListCSV->GetCharaId(id), Kind::VOICE, id, 1);
  for (const int id : data.rcvcrtstrwdids)
    note(tables.mCharaTrustRewardCSV->GetCharaId(id), Kind::ITEM, id, 1);
}

}  // namespace

Step DebugTool::SendTrustLevels(OrderedMap<int, int> levels) {
  const JSON2Object reply =
      co_await Checked(Connecting(DBConnect::Get()->DebugAddTrustLevel(std::move(levels))));
  const DBConnect::DebugAddTrustLevelData data(reply);
  UserData* user = UserData::Get();
  for (const auto& [id, count] : data.items) user->SetItem(id, count);
  user->SetMc(data.fgem);
  for (const auto& [slot, level] : data.tlvs) {
    // Level and experience are joined by slot, and a slot for which no card is found is skipped.
    if (const std::shared_ptr<HaveCard> card = user->GetHave(slot))
      card->UpdateTrustExp(level, data.texps.Get(slot));
  }
  NoteUnlocked(data);
  SendAchievement(reply, false);
  co_await StoryUnlockDialog();
}

}  // namespace game
