/*
 * Checks the lists behind the debug viewers for voices, sound effects, stills, films and small
 * figures. Each is joined from several tables whose rows may repeat, be missing or disagree, and
 * the tests fix which row wins and what is shown in place of a missing one.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/debug/viewers/data/MiniCharaSet.h"
#include "game/debug/viewers/data/MovieInfo.h"
#include "game/debug/viewers/data/SoundLists.h"
#include "game/debug/viewers/data/StillInfo.h"

namespace game {
namespace {

using testing::ElementsAre;

std::vector<std::string> Lines(const SoundLists::VoiceList& list) {
  std::vector<std::string> lines;
  for (const auto& one : list.m_List) {
    lines.push_back(Format("{0} {1} {2} {3}{4}", one->m_Id, one->m_Group, one->m_Message,
                           one->m_Exist ? "S" : "-", one->m_SystemExist ? "Y" : "-"));
  }
  return lines;
}

// The base list follows the table of hashes, so 99 drops out and 11 stays without a text; of the
// two rows for 10 the later counts. Ids that the system voices use leave the scenario list and
// move to the other. There 20 keeps its group H but takes the text of its first system row, and a
// bar becomes a line break.
TEST(ViewerLists, VoicesAreSharedOutAndKnowWhatIsMissing) {
  const std::string systemRows =
      "id,chara_id,type,voice_id,text\n"
      "1,1,4,20,a|b\n2,1,5,20,later\n3,1,1,30,c\n4,1,9,40,d\n5,2,9,50,e\n";
  const auto system = MSystemVoice::Create(systemRows);
  const auto charas = MChara::Create("id\n1\n");
  charas->Get(1)->name = "丁亮";
  const SoundLists::VoiceList base =
      SoundLists::CreateBaseVoiceList("id,group_name,message\n10,old,old\n10,G,x|y\n20,H,z\n99,unlisted,\n",
                                      *MStoryVoicesnData::Create("id,hash\n11,a\n10,b\n20,c\n30,d\n"));

  EXPECT_THAT(Lines(SoundLists::CreateScenarioVoiceList(base, *system)),
              ElementsAre("11   --", "10 G x\ny SY"));
  EXPECT_THAT(
      Lines(SoundLists::CreateSystemVoiceList(base, *system, *charas)),
      ElementsAre("20 H a\nb SY", "30  c --", "40 丁亮・名稱不明 d -Y", "50 角色不明・名稱不明 e -Y"));
  const auto types = SoundLists::SystemVoiceType::Create(systemRows);
  EXPECT_TRUE(types.IsBuiltIn(30));
  EXPECT_FALSE(types.IsBuiltIn(20)) << "the later row counts";
  EXPECT_FALSE(types.IsBuiltIn(77));
}

// 73 built-in effects come first, so SESY0073 from the table isn't added again, and the row
// without a file is dropped. "04" is read as 4, where splash replaces tide as the later name. A
// song is no name for an effect, so bell has none.
TEST(ViewerLists, EffectsOfStoriesFollowTheOwnOnes) {
  const auto list = SoundLists::CreateSystemSeList(
      *MStorySeConstData::Create("id,file_name\n1,SESY0073\n2,\n3,wave\n4,wave\n5,bell\n"),
      *MStoryExchangeData::Create("type,def_str,conv_str\nループＳＥＩＤ,sea,3\nループＳＥＩＤ,tide,4\n"
                                  "単発ＳＥＩＤ,splash,04\n曲ＩＤ,song,5\n"));
  std::vector<std::string> lines;
  for (const auto& one : list) lines.push_back(one.Address + " " + one.Name);
  ASSERT_EQ(lines.size(), 76u);
  EXPECT_EQ(lines[43], "SESY0044 リンクスキル発動音");
  EXPECT_THAT(std::span(lines).subspan(72),
              ElementsAre("SESY0073 ガチャ１０連バス開く音", "wave sea", "wave splash", "bell "));
}

// The list is sorted by image, so 100 to 103 are at 0 to 3 and step in a circle. 200 has no
// variants, and 301 refers to a 300 that isn't there, so both stay where they are.
TEST(ViewerLists, AStillAndItsVariantsMakeARound) {
  const auto stills = StillInfo::CraeteStillList(
      *MStoryStillConstData::Create("id,image_id,org_id,order,chara_id\n1,102,100,2,0\n2,100,0,0,0\n"
                                    "3,101,100,1,0\n4,103,100,2,0\n5,200,0,0,0\n6,301,300,1,0\n"));
  const struct {
    int from, step, to;
  } CASES[] = {{1, 1, 2}, {2, 1, 3}, {3, 1, 0}, {0, 1, 1}, {1, -1, 0}, {2, -1, 1}, {4, 1, 4}, {5, 1, 5}};
  for (const auto& one : CASES)
    EXPECT_EQ(StillInfo::StepDiff(stills, one.from, one.step), one.to) << one.from << " by " << one.step;
  EXPECT_FALSE(stills[4].IsExistDiff());
}

// 12 is too short to be taken as a number, the ten digits of 0000000007 give 7. 9000000001 doesn't
// fit into 32 bits. Rows with the same id keep their order.
TEST(ViewerLists, FilmsGoByIdAndTellTheirNumber) {
  std::vector<std::int64_t> numbers;
  for (const MovieInfo& movie : MovieInfo::ReadAll("id,file_name\n9,mv_ev_9000000001_b\n2,mv_ev_12\n"
                                                   "2,mv_ev_0000000007\n1,../../../etc/x\n"))
    numbers.push_back(movie.GetMovieID());
  EXPECT_THAT(numbers, ElementsAre(-1, -1, 7, 9000000001));
}

// The digits after sd_ give the chara, then the costume: 0010000 is chara 1's default and goes by
// that name, not by its own. The costume of chara 2 is dropped, as the main list doesn't have it.
TEST(ViewerLists, FiguresComeWithEachCostumeOnce) {
  std::vector<std::string> names;
  for (const MiniCharaSet& one : MiniCharaSet::ListAll(
           *MMiniCharaListMain::Create("id,name\n1,丁亮\n"),
           *MMiniCharaNumber::Create(
               "costume,file\n禮服,sd_0013000\n便服,sd_0010000\n制服,sd_0010030\n別人,sd_0020030\n"),
           *MMiniCharaList::Create("id,name\n20,柳金枝\n"), *MLiveMobSD::Create("id,type\n2101,0\n")))
    names.push_back(one.m_Name);
  EXPECT_THAT(names, ElementsAre("丁亮・デフォルト", "丁亮・制服", "丁亮・禮服", "M_20・柳金枝", "観客2101"));
}

}  // namespace
}  // namespace game
