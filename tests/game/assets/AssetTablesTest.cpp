/*
 * Feeds small tables and one JSON text, written inline, to the classes that parse them, and checks
 * lookups and derived values. Rows are often out of order, doubled or partly empty on purpose, to
 * show how the classes sort them and fill the gaps.
 */
#include "game/assets/data/JsonChara.h"
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/assets/data/MMiniCharaList.h"
#include "game/assets/data/MMiniCharaNumber.h"
#include "game/assets/data/MSoundLoop.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/assets/data/SpineMotion.h"
#include "game/ui/data/MFacialMessage.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

TEST(SystemVoice, PicksAmongTheFittingLines) {
  const auto table = MSystemVoice::Create(
      "id,chara_id,type,pattern,voice_id,text\n"
      "1,1,121,0,1001,a|b\n2,1,123,0,1002,\n3,1,100,0,1002,\n4,1,0,0,1003,\n5,2,9,2,2001,\n6,2,9,1,2001,\n");
  int first = 0;
  for (int i = 0; i < 400; ++i) {
    const auto row = table->GetSelectStyle(1);
    ASSERT_TRUE(row->id == 1 || row->id == 2);
    first += row->id == 1;
  }
  // Two lines fit, so each should come up about 200 times in 400. The spread of such a count is
  // 10, which makes a miss by more than 60 practically impossible by chance.
  EXPECT_NEAR(first, 200, 60);
  EXPECT_EQ(table->GetFormation(1), nullptr);
  EXPECT_EQ(table->Get(2, 9, 1)->id, 6);
  EXPECT_EQ(table->Get(7, 9), nullptr);
  // 1002 and 2001 stand in two rows each but are listed once, and 1003, whose type is 0, is left
  // out.
  EXPECT_EQ(table->GetVoiceIdList(), (std::vector<int>{1001, 1002, 2001}));
  EXPECT_EQ(table->Get(1)->ReplaceText(), "a\nb");
  EXPECT_EQ(table->Get(1)->address(), "sys_voice/00001001");
}

TEST(MiniChara, ReadsFilesAndNames) {
  const auto costumes = MMiniCharaNumber::Create(
      "chara,costume,file\n丁亮,c,sd_0010030\n丁亮,a,sd_0010010\n阮大海,a,sd_0020000\n,,x\n");
  const auto list = costumes->GetCharaList(1);
  ASSERT_EQ(list.size(), 2u);
  // The ids come from the file name: sd_0010030 is character 1, costume 30. The list is sorted by
  // costume, not by row.
  EXPECT_EQ(list[0]->costume_id, 10);
  EXPECT_EQ(list[1]->costume_id, 30);
  EXPECT_EQ(costumes->GetCharaList(0)[0]->costume_id, 0);
  EXPECT_EQ(MMiniCharaList::Create("id,name,type\n1,ＭＣ人物・丁亮,0\n")->Get(1)->name, "丁亮");
}

TEST(SpineMotion, FacesThatMotionsMoveThemselves) {
  const auto table =
      MSpineBodyMotion::Create("id,motion_name,keep_face_anim\n1,012_common_start,0\n2,012_common_walk,1\n");
  // Below 12300 even a row with 0 counts as keeping the face; from 12300 on the column decides.
  // The version is global, so the old one is put back for later tests.
  const int version = std::exchange(ConstData::ServerVersion, 12299);
  EXPECT_TRUE(table->IsKeepFaceAnimMotion(1));
  ConstData::ServerVersion = 12300;
  EXPECT_FALSE(table->IsKeepFaceAnimMotion(1));
  EXPECT_TRUE(table->IsKeepFaceAnimMotion(SpineMotion::Body::walk));
  ConstData::ServerVersion = version;
  EXPECT_EQ(table->GetMotionNo("run"), -1);
  EXPECT_EQ(SpineMotion::Body::InstrumentsIdle(0, 0), "032_common_violin_R_idle");
}

TEST(FacialMessage, StandsWhereItsRowSays) {
  const auto table = MFacialMessage::Create(
      "id,pattern_id,pos_y,pos_y_type,text\n30,7,,3,a|b\n10,7,12.5,3,\n20,7,,7,\n40,8,,-1,\n");
  const auto pages = table->Get(7);
  ASSERT_EQ(pages.size(), 3u);
  // Pages are sorted by id: 10, 20, 30. An empty pos_y becomes -138 for type 3 and 0 for type 7,
  // while a given 12.5 stands.
  EXPECT_EQ(std::tuple(pages[0]->pos_y, pages[1]->pos_y, pages[2]->pos_y), std::tuple(12.5f, 0, -138));
  EXPECT_EQ(pages[2]->text, "a\nb");
  EXPECT_EQ(table->Get(8)[0]->pos_y, 0);
  EXPECT_TRUE(table->Get(9).empty());
}

TEST(JsonChara, ReadsPartsAndRefusesDamage) {
  const auto layout = JsonChara::Parse(
      R"({"skeleton":{"width":1000,"height":875},"skins":{"default":{"e0":{"e0":{"x":-3.5,"width":40}},"hair":5}}})");
  EXPECT_EQ(layout->skeleton.width, 1000);
  EXPECT_EQ(layout->parts.Get("e0").x, -3.5f);
  EXPECT_EQ(layout->parts.Get("e0").width, 40);
  // A part that isn't an object reads as one with zeros and doesn't spoil the rest.
  EXPECT_EQ(layout->parts.Get("hair").width, 0);
  EXPECT_FALSE(JsonChara::Parse("{\"skins\":"));
  EXPECT_FALSE(JsonChara::Parse("[1]"));
}

}  // namespace
}  // namespace game
