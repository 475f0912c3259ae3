/*
 * Owns the single set of master tables and answers questions that need more than one of them or a
 * substitute for a missing row. CreateInstance() has to run first, since several lookups use the
 * instance without testing it. Single tables may still be absent; the lookups that test for this
 * then return an empty or neutral result.
 */
#include "game/master/MasterData.h"

#include "game/card/data/MCard.h"
#include "game/card/data/MCardPowerup.h"
#include "game/home/data/MPoster.h"
#include "game/master/MUtility.h"
#include "game/master/data/MImplementation.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/util/Kinds.h"
#include "game/util/Release.h"

namespace game {
namespace {

std::unique_ptr<MasterData> instance;

}  // namespace

void MasterData::CreateInstance() {
  // A second call destroys the previous set, and pointers from Get() or references from Texts()
  // into it become invalid.
  instance = std::make_unique<MasterData>();
  // The function reads the instance at each call, so release dates count as soon as their table is
  // there. Until then it reports no date.
  SetReleaseDates([](int implementation_id) {
    const auto& releases = instance->mImplementation;
    return releases ? releases->GetDate(implementation_id) : std::nullopt;
  });
}

MasterData* MasterData::Get() {
  return instance.get();
}

const MUtility& MasterData::Texts() {
  // Being static, it can be returned by reference, so texts can be asked for before anything is
  // loaded.
  static const MUtility EMPTY;
  return instance && instance->mUtility ? *instance->mUtility : EMPTY;
}

OrderedMap<int, PowerupOne> MasterData::GetCardPowerupCampaign(const Date& date, int questType) const {
  OrderedMap<int, PowerupOne> cards;
  if (!mCardPowerup) return cards;
  // The first row of a card creates a default PowerupOne, and further rows of the same card are
  // merged into it.
  for (const auto& row : mCardPowerup->GetEnableList(date, questType, 0)) cards[row->card_id].Update(*row);
  return cards;
}

PowerupOne MasterData::GetCardPowerupCampaign(const Date& date, int questType, int card_id) const {
  PowerupOne powerup;
  if (!mCardPowerup) return powerup;
  for (const auto& row : mCardPowerup->GetEnableList(date, questType, card_id)) powerup.Update(*row);
  return powerup;
}

std::string MasterData::GetGalleryMusicName(int id) {
  const Row<MGalleryMusic::One> row = Find(&MasterData::mGalleryMusic, id);
  // An unknown id still gets a name that shows it: 12 becomes 樂曲12.
  return row ? row->Name1Line() : Format("樂曲{0}", id);
}

std::string MasterData::GetPosterName(int id) {
  const Row<MPoster::One> row = Find(&MasterData::mPoster, id);
  return row ? row->name : Format("海報{0}", id);
}

std::string MasterData::GetAvatarName(int avatar_id) {
  if (!IsPlayerAvatarID(avatar_id)) {
    // Without the table the name is empty; with it, an unknown id gets a substitute name.
    if (!instance->mNonplayerAvatar) return "";
    const Row<MNonplayerAvatar::One> row = instance->mNonplayerAvatar->Get(avatar_id);
    return row ? row->name : Format("アバター{0}", avatar_id);
  }
  const Row<MPlayerAvatar::One> row = Find(&MasterData::mPlayerAvatar, avatar_id);
  return row ? row->name : Format("アバター{0}", avatar_id);
}

bool MasterData::IsValidAvatarID(int avatar_id) {
  return IsPlayerAvatarID(avatar_id) ? Find(&MasterData::mPlayerAvatar, avatar_id) != nullptr
                                     : Find(&MasterData::mNonplayerAvatar, avatar_id) != nullptr;
}

// The card supplies the character and the costume by which the avatar is found. The result is 0
// when the card is unknown or the avatar table is absent.
int MasterData::GetAvataID(int card_id) {
  const Row<MCard::One> card = Find(&MasterData::mCard, card_id);
  return card && instance->mNonplayerAvatar
             ? instance->mNonplayerAvatar->GetAvataID(card->chara_id, card->sd_id)
             : 0;
}

// Counts areas, not stages, up to the first one that is not released: a stage with three open
// areas adds 3. Both quest tables must be loaded.
template <class Test>
int MasterData::OpenedQuestCount(Test counts) const {
  // Sorted by area first and by stage second, so the areas stay in order within a stage only as
  // long as SortedBy() keeps equal elements in place.
  std::vector<Row<MMainQuestArea::One>> nodes = SortedBy(
      SortedBy(mMainQuestArea->Rows(), &MMainQuestArea::One::area_id), &MMainQuestArea::One::stage_id);
  int opened = 0;
  for (const Row<MMainQuestArea::One>& node : nodes) {
    const Row<MMainQuest::One> stage = mMainQuest->Get(node->stage_id);
    // These rows are passed over before the release test, so an unreleased hard stage does not end
    // the count of the normal ones.
    if (!stage || stage->type != QuestType::Main || !counts(stage->hard_base_stage)) continue;
    // Ends the count instead of skipping: open, open, closed, open gives 2.
    if (!stage->IsImplementation() || !node->IsImplementation()) break;
    ++opened;
  }
  return opened;
}

int MasterData::OpenedNormalQuestCount() const {
  return OpenedQuestCount([](int hard_base_stage) { return hard_base_stage <= 0; });
}
int MasterData::OpenedHardQuestCount() const {
  return OpenedQuestCount([](int hard_base_stage) { return hard_base_stage != 0; });
}

}  // namespace game
