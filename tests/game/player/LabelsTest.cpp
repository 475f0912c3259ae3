/*
 * Compares the full, ordered list of download labels at several tutorial steps. Small tables
 * supply characters, cards, music and gachas, and the expected lists are put together from shared
 * pieces. The step decides how much is named, and enable_harmony_make decides the form of the
 * music labels.
 */
#include "game/card/data/MCard.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/master/data/MChara.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using LabelsTest = PlayerTest;

TEST_F(LabelsTest, NamesWhatToDownloadAsThePlayerComesAlong) {
  MasterData* tables = MasterData::Get();
  tables->mChara = MChara::Create("id\n1\n2\n12\n");
  tables->mCard = MCard::Create("card_id,chara_id\n10,12\n11,3\n");
  // Music 1 and 3 share hms 31, which must be named once. 34 is used by the fourth area and by
  // stage 2, and so is missing from the early lists.
  tables->mMainQuestBgm = MMainQuestBgm::Create("id,hms_id\n1,31\n2,32\n3,31\n4,34\n");
  tables->mMainQuestArea =
      MMainQuestArea::Create("quest_id,stage_id,area_id,bgm\n1,1,1,1\n2,1,2,2\n3,1,3,3\n4,1,4,4\n5,2,1,4\n");
  tables->mGachaGoods = MGachaGoods::Create("id,gacha_id,tutorial\n1,8,0\n2,9,1\n");
  // Gacha 9 is the one marked as tutorial. Card 10 leads to character 12; cards 0 and 99 do not
  // exist, and card 11 belongs to character 3, who is among the first five already.
  tables->mGachaDrop = MGachaDrop::Create("id,gacha_id,card_id\n1,9,10\n2,9,0\n3,9,99\n4,9,11\n5,8,10\n");

  const std::string always =
      "init how_to_play mypage item quest_common_bg spine_minichara_base spine_minichara spine_minichara_tex "
      "banner tutorial_story tutorial_minichara bgm se achievement ";
  const std::string first = always + "tutorial chara_common main_quest_1 progress_movie_2 ";
  const std::string whole =
      always +
      "bgm_ens bgm_hms card main_quest_0 local_quest world_map spine_finale_cutin spine_concert_cutin "
      "story_conwu_all system_voice skill_road loginbonus gacha item_gacha ";
  const std::string five = "chara_1 chara_2 chara_3 chara_4 chara_5 ";
  const std::string figures = "story_wu_000100 story_wu_000200 ";
  struct Case {
    int step;
    bool stems;
    std::string labels;
  };
  const Case cases[] = {
      {320, false, first + "HMS031_all HMS032_all " + five + figures},
      {959, true, first + "hms_31 hms_32 " + five + figures},
      {960, true, first + "hms_31 hms_32 system_voice gacha " + five + "chara_12 " + figures},
      {1030, false, whole + figures + "story_wu_001200 "},
      {1999, true, whole + "hms_31 hms_32 hms_34 " + figures + "story_wu_001200 "},
      {2000, true, whole + figures + "story_wu_001200 "}};
  for (const Case& one : cases) {
    user->m_TutorialStep = one.step;
    user->config.enable_harmony_make = one.stems;
    // The added space matches the one at the end of each expected piece.
    EXPECT_EQ(Join(user->DownloadLabels(), " ") + " ", one.labels) << "step " << one.step;
  }
  ConstData::ServerVersion = 10909;
  // With this server version one of the 14 leading labels is left out, so bgm_ens moves up from
  // index 14 to 13.
  EXPECT_EQ(user->DownloadLabels()[13], "bgm_ens");
}

}  // namespace
}  // namespace game
