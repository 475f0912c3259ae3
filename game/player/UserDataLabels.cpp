/*
 * Builds the list of asset labels to download for the player's current progress. A common base
 * comes first; then the early tutorial gets a short list and returns, while later players get the
 * full set. The helpers read the master tables to find the music pieces and characters needed at
 * the start, dropping repeats. Missing tables shorten the list instead of stopping it.
 */
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"

namespace game {
namespace {

namespace Label = Address::Label;

constexpr int FIRST_STAGE = 1;
constexpr int FIRST_RUN_AREAS = 3;

void AddNew(std::vector<int>& ids, int id) {
  // Searches the whole list, which is fine for short ones and keeps the order in which ids first
  // appeared.
  if (std::ranges::count(ids, id) == 0) ids.push_back(id);
}

// The stems of what the first stage plays, up to an area.
std::vector<int> FirstPieces(int last_area) {
  std::vector<int> pieces;
  const std::shared_ptr<MMainQuestArea>& areas = MasterData::Get()->mMainQuestArea;
  if (!areas) return pieces;
  for (const auto& area : areas->GetStageAreaList(FIRST_STAGE, false)) {
    const Row<MMainQuestBgm::One> piece = MasterData::Find(&MasterData::mMainQuestBgm, area->bgm);
    // Areas past last_area are left out, and areas that share an hms_id yield one entry.
    if (piece && area->area_id <= last_area) AddNew(pieces, piece->hms_id);
  }
  return pieces;
}

// Those who play at the start, and all whom the first draw can bring.
std::vector<int> FirstCharacters(bool with_draw) {
  // The fixed cast comes first, so these five are returned even when the draw or its tables are
  // missing.
  std::vector<int> characters{1, 2, 3, 4, 5};
  const MasterData& tables = *MasterData::Get();
  const Row<MGachaGoods::One> draw = tables.mGachaGoods ? tables.mGachaGoods->GetTutorial() : nullptr;
  if (!with_draw || !draw || !tables.mGachaDrop) return characters;
  for (const auto& drop : tables.mGachaDrop->GetList(draw->gacha_id)) {
    const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, drop->card_id);
    // Several cards can belong to one character: drops for characters 3, 7 and 7 add just 7 to the
    // first five.
    if (card) AddNew(characters, card->chara_id);
  }
  return characters;
}

std::string WaistUp(int chara_id) {
  return Label::OfWuID(Address::WuID(0, chara_id, 0, 0, 0));
}

}  // namespace

std::vector<std::string> UserData::DownloadLabels() const {
  std::vector<std::string> labels{Label::Init,
                                  Label::HowToPlay,
                                  Label::Mypage,
                                  Label::Item,
                                  Label::QuestCommonBg,
                                  Label::SpineMiniCharaBase,
                                  Label::SpineMiniChara,
                                  Label::SpineMiniCharaTex,
                                  Label::Banner,
                                  Label::TutorialStory,
                                  Label::TutorialMiniChara,
                                  Label::Bgm,
                                  Label::Se};
  const auto add = [&](std::initializer_list<std::string> more) {
    labels.insert(labels.end(), more.begin(), more.end());
  };
  // Added before the split below, so both the short and the full list follow this seal.
  if (!Tutorial::SealBingoEvent()) add({Label::Achievement});

  // While this seal holds, the list stays small and ends with the return below; nothing from the
  // full set is added.
  if (Tutorial::SealTransition()) {
    add({Label::Tutorial, Label::CharaCommon, Label::MainQuest("1"), Label::ProgressMovie(2)});
    for (const int piece : FirstPieces(FIRST_RUN_AREAS))
      add({config.enable_harmony_make ? Label::HarmonyMake(piece) : Label::HarmonyMakeAll(piece)});
    // True from PRE_GACHA_2 onwards. From then on the labels for the draw, and for the characters
    // it can bring, join the list; before that, the fixed cast is enough.
    const bool draws_soon = !Tutorial::IsBefore(Tutorial::Step::PRE_GACHA_2);
    if (draws_soon) add({Label::SystemVoice, Label::Gacha});
    for (const int chara_id : FirstCharacters(draws_soon)) add({Label::Chara(chara_id)});
    add({WaistUp(1), WaistUp(2)});
    return labels;
  }

  add({Label::Bgm_ENS, Label::Bgm_HMS, Label::Card});
  if (!Tutorial::SealAssistCard()) add({Label::Assist});
  add({Label::MainQuest("0"), Label::LocalQuest, Label::WorldMap, Label::SpineFinaleCutin,
       Label::SpineConcertCutin, Label::StoryConWuAll, Label::SystemVoice, Label::SkillRoad,
       Label::LoginBonus, Label::Gacha, Label::ItemGacha});
  // Players who have not reached this step still have the first stage ahead of them. INT_MAX lifts
  // the area bound, so the pieces of the whole stage are included, unlike the three areas of the
  // short list.
  if (Tutorial::IsBefore(Tutorial::Step::MAP_101_FORMATION) && config.enable_harmony_make) {
    for (const int piece : FirstPieces(INT_MAX)) add({Label::HarmonyMake(piece)});
  }
  if (const std::shared_ptr<MChara>& characters = MasterData::Get()->mChara) {
    for (const auto& [id, character] : characters->GetAll()) {
      // Characters in the table that are not yet implemented get no label.
      if (character->IsImplementation()) add({WaistUp(id)});
    }
  }
  return labels;
}

}  // namespace game
