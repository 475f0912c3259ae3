/*
 * Writes the player's local files through LocalSave and UserData, reads them back and compares the
 * exact text on the device as well as the state in memory. Many tests save, wipe the memory and
 * load again, because a value left in memory would hide a load that did nothing. Others put
 * hand-written files in place to show how old versions, damaged text and ids that the tables lack
 * are treated. SetCalendar moves the time where marks expire. The last two tests cover the removal
 * of a player's data and saves that are cut off by a kill.
 */
#include "game/player/LocalSave.h"

#include <sys/wait.h>

#include <csignal>

#include "engine/base/Random.h"
#include "game/assets/data/MCharaVoice.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/home/data/MypageBanner.h"
#include "game/master/data/MSchoolTable.h"
#include "game/mission/data/MLoginBonus.h"
#include "game/player/AssistCardSortFilter.h"
#include "game/player/CardSortFilter.h"
#include "game/player/HomeDecks.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tutorial.h"
#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/util/GameFiles.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

using namespace std::string_literals;

class LocalSaveTest : public CardTest {
 protected:
  // A missing file reads as "none", which keeps it apart from an empty one.
  static std::string Game(const char* name) { return Util::LoadGameFile(name).value_or("none"); }
  static std::string Local(const char* name) { return Util::LoadLocalUserFile(name).value_or("none"); }
  // Writes a list as ids with + for set and - for not set, such as "1- 2+ ".
  static std::string Marks(const records::MarkList& marks) {
    std::string text;
    for (const auto& [id, mark] : marks.list) text += Format("{0}{1} ", id, mark ? "+" : "-");
    return text;
  }
};

// bgm_vol, voice_vol and se_vol repeat the volumes in tenths, rounded down: 75 gives 7, 80 gives 8
// and 9 gives 0. The whole text is compared, so the order of the fields matters too.
constexpr char SETTINGS[] =
    R"({"version":11,"bgm_vol":7,"voice_vol":8,"se_vol":0,"skip_select":1,"auto_speed":3,"is_story_auto":0,)"
    R"("resolution":2,"text_speed":1,"video_quality":1,"bgm_volume":75,"se_volume":9,"voice_volume":80,)"
    R"("sound_quality":1,"voice_dl":1,"cutin":2,"auto_speed_inheriting":1,"concert_skip":0,)"
    R"("enable_harmony_make":1,"battle_auto":0,"battle_speed":1,"deck_recommend_event":1,)"
    R"("guest_recommend_event":1,"sddeck_heroine_display":0,"cache_clear":0,"image_bloom":0,)"
    R"("last_cutin_date":"2024/03/06"})";

TEST_F(LocalSaveTest, KeepsTheSettings) {
  // 1 means that no settings were found; 0 means that there was something to read, even if its
  // text is of no use.
  EXPECT_EQ(LocalSave::LoadConfig(), 1);
  records::Config& config = user->config;
  config.bgm_volume = 75;
  config.se_volume = 9;
  config.auto_speed = 3;
  config.cutin = records::Config::Cutin::ONCE_A_DAY;
  config.enable_harmony_make = config.deck_recommend_event = config.guest_recommend_event = true;
  config.battle_speed = 1;
  config.image_bloom = false;
  config.UpdateCutinDate();
  LocalSave::SaveConfig();
  EXPECT_EQ(Game("game_config.dat"), SETTINGS);

  // Back to the defaults, so that the same text after the next save proves that the load restored
  // the values.
  config = {};
  EXPECT_EQ(LocalSave::LoadConfig(), 0);
  LocalSave::SaveConfig();
  EXPECT_EQ(Game("game_config.dat"), SETTINGS);

  // The copy in the cache is older, so that newer settings stay as they are.
  LocalSave::SaveCacheConfig();
  // With the settings themselves gone, LoadConfig turns to the copy in the cache.
  LocalSave::RemoveConfig();
  config = {};
  EXPECT_EQ(LocalSave::LoadConfig(), 0);
  EXPECT_EQ(config.bgm_volume, 75);
  EXPECT_EQ(config.battle_speed, 1);
  EXPECT_FALSE(config.deck_recommend_event);
  EXPECT_TRUE(config.image_bloom);
}

TEST_F(LocalSaveTest, ReadsSettingsOfEveryAge) {
  // A field counts only from the version that introduced it. Version 0 or none gives nothing but
  // defaults; version 1 has text_speed but its auto_speed is ignored; version 3 adds auto_speed
  // and bgm_volume while is_story_auto is still passed over; version 10 has battle_auto but not
  // yet image_bloom. A higher version than the present 11 is read like it, and a flag of 2 counts
  // as true.
  const std::pair<const char*, const char*> cases[] = {
      // text speed, auto speed, volume, story auto, battle auto, bloom
      {R"({"version":0,"text_speed":5})", "1 2 80 1 1 1"},
      {R"({"text_speed":5})", "1 2 80 1 1 1"},
      {"<html>", "1 2 80 1 1 1"},
      {R"({"version":1,"text_speed":5,"auto_speed":3})", "5 2 80 1 1 1"},
      {R"({"version":3,"text_speed":5,"auto_speed":3,"bgm_volume":10,"is_story_auto":0})", "5 3 10 1 1 1"},
      {R"({"version":10,"battle_auto":0,"image_bloom":0})", "1 2 80 1 0 1"},
      {R"({"version":11,"text_speed":0,"bgm_volume":7)", "1 2 80 1 1 1"},
      {R"({"version":11,"text_speed":0,####olume":70,"image_bloom":1})", "0 2 80 1 1 1"},
      {R"({"version":99,"battle_auto":2,"image_bloom":0})", "1 2 80 1 1 0"}};
  for (const auto& [text, settings] : cases) {
    Util::SaveGameFile("game_config.dat", text);
    records::Config& config = user->config;
    config = {};
    // Both are false by default. Set to true here, they show whether the load leaves an ignored
    // field alone or overwrites it.
    config.is_story_auto = config.battle_auto = true;
    // Damaged files count as found too. Without its closing brace a text gives nothing, while a
    // broken field in the middle still lets the text_speed of 0 before it through.
    EXPECT_EQ(LocalSave::LoadConfig(), 0);
    EXPECT_EQ(Format("{0} {1} {2} {3} {4} {5}", config.text_speed, config.auto_speed, config.bgm_volume,
                     int{config.is_story_auto}, int{config.battle_auto}, int{config.image_bloom}),
              settings)
        << text;
  }
}

TEST_F(LocalSaveTest, CutInsOfOnceADayComeBackAtMidnight) {
  EXPECT_TRUE(user->config.IsCutinActive());
  // A leap day and its last second: one second later it is the first of March, and the cut-in is
  // due again although hardly any time has passed.
  SetCalendar("2024/02/29 23:59:59");
  user->config.UpdateCutinDate();
  EXPECT_FALSE(user->config.IsCutinActive());
  SetCalendar("2024/03/01 00:00:00");
  EXPECT_TRUE(user->config.IsCutinActive());
}

TEST_F(LocalSaveTest, KeepsLoginBonuses) {
  tables->mLoginBonus = MLoginBonus::Create("id,loop\n1,7\n2,0\n");
  user->login.total = 9;
  // False says that there was no file to use. The entries are then made from the two rows of the
  // table, and the total is left alone.
  EXPECT_FALSE(LocalSave::LoadLogin());
  EXPECT_EQ(user->login.dict.Count(), 2u);
  EXPECT_EQ(user->login.total, 9);

  user->login.SetReceived(1, 3, true);
  LocalSave::SaveLogin();
  EXPECT_FALSE(user->login.dict.Get(1).get);
  // One entry for each row of the table, with loop copied from there; entry 2 was not touched and
  // is saved with day 0.
  EXPECT_EQ(Local("login.dat"),
            R"({"version":1,"login_arr":[{"login_id":1,"day":3,"get":"0000/00/00 00:00:00","loop":7},)"
            R"({"login_id":2,"day":0,"get":"0000/00/00 00:00:00","loop":0}],"total":9,)"
            R"("time":"0000/00/00 00:00:00","pre_chara_id":0,"pre_date":"0000/00/00 00:00:00",)"
            R"("last_bthday_year":0})");

  // Entry 5 is not in the table and is taken over nevertheless. The odd dates show that pre_date
  // is copied as plain text without being checked.
  Util::SaveLocalUserFile("login.dat",
                          R"({"login_arr":[{"login_id":5,"day":2,"get":"x","loop":1}],"total":0,"time":"y",)"
                          R"("pre_chara_id":4,"pre_date":"z","last_bthday_year":2023})");
  EXPECT_TRUE(LocalSave::LoadLogin());
  EXPECT_EQ(user->login.dict.Count(), 3u) << "those that the file lacks stay";
  EXPECT_EQ(user->login.update_time, "0000/00/00 00:00:00") << "no day was counted yet";
  EXPECT_EQ(user->login.pre_login_date + std::to_string(user->login.last_bthday_year), "z2023");

  user->login.Clear();
  Util::SaveLocalUserFile("login.dat", R"({"login_arr":[]})");
  // A file with an empty list is treated like a missing one: the entries come from the table
  // again.
  EXPECT_FALSE(LocalSave::LoadLogin());
  EXPECT_EQ(user->login.dict.Count(), 2u);
}

TEST_F(LocalSaveTest, KeepsWhatWasSeen) {
  // Character 3 has no birth story, so no mark is made or saved for it.
  tables->mChara = MChara::Create("id,birth_story_id\n1,5\n2,6\n3,0\n");
  tables->mMypageBanner = MypageBanner::Create("id,is_big\n4,1\n");
  tables->mTradeGoods =
      MTradeGoods::Create("id,start_date,end_date\n7,2024/01/01 00:00:00,2024/04/01 00:00:00\n");
  LocalSave::LoadPlayerBirthdayInfo();
  user->player_bd.SetRead(2);
  LocalSave::SavePlayerBirthdayInfo();
  EXPECT_EQ(Local("player_birthday_read.dat"),
            R"({"version":1,"isReadList":[{"chara_id":1,"isRead":0},{"chara_id":2,"isRead":1}]})");
  // Emptied so that the + of character 2 can only come from the file.
  user->player_bd.list.clear();
  LocalSave::LoadPlayerBirthdayInfo();
  EXPECT_EQ(Marks(user->player_bd), "1- 2+ ");

  // Neither file has a version. For the banners this makes the saved mark void, and for the goods
  // it does not matter. The bare 3 and the entry without isOpen must be passed over without harm
  // to goods 7 between them.
  Util::SaveLocalUserFile("bb_skip.dat", R"({"isSkipList":[{"banner_id":4,"isSkip":1}]})");
  Util::SaveLocalUserFile("limitedtrade_open.dat",
                          R"({"isOpenList":[3,{"goods_id":7,"isOpen":1},{"goods_id":8}]})");
  LocalSave::LoadBigBannerSkipInfo();
  LocalSave::LoadLimitedTradeGoodsOpenInfo();
  EXPECT_EQ(Marks(user->bigbanner_info), "4- ") << "a file without a version";
  EXPECT_EQ(Marks(user->tradegoodsopen_info), "7+ ");
}

TEST_F(LocalSaveTest, TheGalleryForgetsCardsThatAreGone) {
  tables->mCard = MCard::Create("card_id,chara_id\n100,1\n");
  for (const int slot : {11, 12}) Own(Format(R"({"slid":{0},"cdid":100})", slot));
  records::GalleryCardOpenInfo& seen = user->galley_cardopen_info;
  // Passing null leaves the device as it is and just loads.
  const auto load = [&](const char* text) {
    if (text) Util::SaveLocalUserFile("gal_cdop.dat", text);
    LocalSave::LoadGalleryCardOpenInfo();
    return seen.openedCardSlots;
  };
  // Slot 13 holds no card and is dropped; the others keep the order of the file. The assist slot
  // goes for the same reason.
  EXPECT_EQ(load(R"({"version":2,"OpCdList":[12,13,11],"OpAsCdList":[1]})"), (std::vector{12, 11}));
  EXPECT_TRUE(seen.openedAssistSlots.empty());
  LocalSave::SaveGalleryCardOpenInfo();
  // Saved in ascending order, and without the assist list when that is empty.
  EXPECT_EQ(Local("gal_cdop.dat"), R"({"version":2,"OpCdList":[11,12]})");
  // The older format lists slots with a flag, so 14 with 0 is left out. Its slots are not compared
  // with the cards held, which is why 13 appears here.
  EXPECT_EQ(load(R"({"version":1,"isOpList":[{"slid":13,"isOp":1},{"slid":14,"isOp":0}]})"), std::vector{13});
  // Without a version the file is ignored and the list from the load before stays, whereas a
  // missing file, below, empties it.
  EXPECT_EQ(load(R"({"OpCdList":[11]})"), std::vector{13});
  Util::RemoveLocalUserFile("gal_cdop.dat");
  EXPECT_TRUE(load(nullptr).empty());
}

TEST_F(LocalSaveTest, BadgesOfTheShopsComeBackWithNewGoods) {
  using Flag = records::ShopCheckFlag;
  using Kind = records::PaymentType;
  tables->mPayment = MPayment::Create("id,reset_month\n1,1\n2,0\n");
  tables->mPaymentItem = MPaymentItem::Create(
      "id,start_date,end_date\n1,2024/01/01 00:00:00,2024/03/31 23:59:59\n2,2024/01/01 00:00:00,2024/12/31 "
      "00:00:00\n");
  tables->mGachaGoods = MGachaGoods::Create(
      "id,start_date,end_date\n1,2024/01/01 00:00:00,2024/03/31 23:59:59\n2,2024/01/01 00:00:00,2024/12/31 "
      "00:00:00\n");
  // The set mixes marks that must expire with marks that must not. ITEM 9 has no row in the table,
  // and NONE 1 belongs to neither table.
  const std::set<Flag> marks = {{Kind::NONE, 1}, {Kind::DIA, 1},  {Kind::DIA, 2},
                                {Kind::ITEM, 1}, {Kind::ITEM, 2}, {Kind::ITEM, 9}};
  LocalSave::SaveShopCheckFlag(marks);
  LocalSave::SaveScoutCheckFlag({{1}, {2}, {3}});
  EXPECT_EQ(LocalSave::LoadShopCheckFlag(), marks);

  SetCalendar("2024/04/01 00:00:00");
  // DIA 1 has a monthly reset and goes with the new month, ITEM 1 goes because its sale ended a
  // second before. A mark without a row, such as ITEM 9, stays.
  EXPECT_EQ(LocalSave::LoadShopCheckFlag(),
            (std::set<Flag>{{Kind::NONE, 1}, {Kind::DIA, 2}, {Kind::ITEM, 2}, {Kind::ITEM, 9}}));
  // Loading also writes the remaining marks back with the new date, so the next load compares with
  // April.
  EXPECT_EQ(
      Game("shop_checkflg.dat"),
      R"({"date":1711929600,"data":[{"type":0,"id":1},{"type":1,"id":2},{"type":2,"id":2},{"type":2,"id":9}]})");
  EXPECT_EQ(LocalSave::LoadScoutCheckFlag(), (std::set<records::ScoutCheckFlag>{{2}, {3}}));

  LocalSave::SaveShopCheckFlag({{Kind::DIA, 1}, {Kind::DIA, 2}});
  // The month is again April, so comparing months alone would keep DIA 1; the year has to count as
  // well.
  SetCalendar("2025/04/01 00:00:00");
  EXPECT_EQ(LocalSave::LoadShopCheckFlag(), (std::set<Flag>{{Kind::DIA, 2}})) << "after a whole year";
}

TEST_F(LocalSaveTest, WhatComesBackUnderItsOldNumberIsNewAgain) {
  // Gives the same period to a row with id 1 in four tables, as if the goods were put on sale
  // again under their old number.
  const auto publish = [&](const char* period) {
    const std::string rows = Format("id,start_date,end_date\n1,{0}\n", period);
    tables->mPaymentItem = MPaymentItem::Create(rows);
    tables->mGachaGoods = MGachaGoods::Create(rows);
    tables->mTradeGoods = MTradeGoods::Create(rows);
    tables->mMypageBanner = MypageBanner::Create(Format("id,is_big,start_time,end_time\n1,1,{0}\n", period));
  };
  // The two digits are the numbers of shop and scout marks left, followed by the goods and the
  // banner: "11 1+ 1+ " means that all four are still marked.
  const auto marks = [&] {
    LocalSave::LoadLimitedTradeGoodsOpenInfo();
    LocalSave::LoadBigBannerSkipInfo();
    return Format("{0}{1} {2}{3}", LocalSave::LoadShopCheckFlag().size(),
                  LocalSave::LoadScoutCheckFlag().size(), Marks(user->tradegoodsopen_info),
                  Marks(user->bigbanner_info));
  };
  publish("2024/03/01 05:00:00,2024/03/29 04:59:59");
  // Called for its loading: the lists get their entry for id 1 before it is marked.
  marks();
  user->tradegoodsopen_info.SetOpen(1);
  user->bigbanner_info.SetSkip(1);
  LocalSave::SaveLimitedTradeGoodsOpenInfo();
  LocalSave::SaveBigBannerSkipInfo();
  LocalSave::SaveShopCheckFlag({{records::PaymentType::ITEM, 1}});
  LocalSave::SaveScoutCheckFlag({{1}});
  EXPECT_EQ(marks(), "11 1+ 1+ ");

  // The new period starts one second after the old one ended. Row 1 is on sale at this moment, so
  // its end date alone cannot tell that the mark belongs to the earlier sale.
  SetCalendar("2024/03/29 05:00:00");
  publish("2024/03/29 05:00:00,2024/04/26 04:59:59");
  EXPECT_EQ(marks(), "00 1- 1+ ") << "the player asked never to see the banner again";
}

TEST_F(LocalSaveTest, KeepsListsOfCharacters) {
  user->AddCharaStatus(1, true);
  user->AddCharaStatus(2, true);
  Util::SaveLocalUserFile(
      "open_chara",
      R"({"version":1,"open_chara":[{"id":1,"open_flag":1},{"id":2,"open_flag":2},{"id":9,"open_flag":1}]})");
  LocalSave::LoadOpenChara();
  LocalSave::SaveOpenChara();
  // Character 9 is not among the player's and is dropped; a flag other than 1, here 2, becomes 0.
  EXPECT_EQ(Local("open_chara"),
            R"({"version":1,"open_chara":[{"id":1,"open_flag":1},{"id":2,"open_flag":0}]})");

  // 1 for a new item, 0 for one that was there already. The file is written by the call itself,
  // with the character's id at the front of its name.
  EXPECT_EQ(LocalSave::AddTrustItem(2, 5), 1);
  EXPECT_EQ(LocalSave::AddTrustItem(2, 5), 0);
  EXPECT_EQ(LocalSave::AddTrustItem(2, 6), 1);
  EXPECT_EQ(Local("2trust_lv.dat"), R"({"version":1,"trust_item":[{"id":5},{"id":6}]})");
  // Clears the memory, so that the item found below comes from the file of character 2.
  LocalSave::InitTrustItem();
  LocalSave::LoadTrustItem(2);
  EXPECT_TRUE(user->GetTrustItem(2, 6));

  tables->mSchoolTable = MSchoolTable::Create("id,sort_id\n3,2\n4,1\n");
  LocalSave::LoadMemberListNumber();
  // Without a file the schools follow sort_id, which puts 4 before 3.
  EXPECT_EQ(user->member_school_id, (std::vector{4, 3}));
  user->member_index = {5, 1};
  LocalSave::SaveMemberListNumber();
  user->member_index.clear();
  LocalSave::LoadMemberListNumber();
  EXPECT_EQ(user->member_index, (std::vector{5, 1}));
  EXPECT_EQ(user->member_school_id, (std::vector{4, 3}));

  user->ScrollSave_.setVal(ScrollSave::STORY_CARD, 0.25f);
  LocalSave::SaveScroll();
  LocalSave::InitScrollSave();
  LocalSave::LoadScroll();
  // 0.25 has an exact binary form, so the float survives the way through text and can be compared
  // directly. A position that was not set reads as 1.
  EXPECT_EQ(user->ScrollSave_.getVal(ScrollSave::STORY_CARD), 0.25f);
  EXPECT_EQ(user->ScrollSave_.getVal(ScrollSave::STORY_MAIN), 1);

  UserData::Map<int, int> levels;
  for (const auto& [id, level] : {std::pair(1, 0), std::pair(2, 4), std::pair(9, 5)}) levels.Set(id, level);
  LocalSave::SaveTrustDialogStatus(levels);
  // A level of 0 is not written, so character 1 is missing from the file and from the count after
  // loading.
  EXPECT_EQ(Game("trust_dlgstat.dat"), R"({"2":4,"9":5})");
  const auto status = LocalSave::LoadTrustDialogStatus();
  EXPECT_EQ(status.Count(), 2u);
  EXPECT_EQ(status.Get(2), 4);
}

TEST_F(LocalSaveTest, LocalDataBeginAnewWithoutTheirFile) {
  tables->mCharaVoice = MCharaVoice::Create("id,chara_id,voice_id,lv\n50,2,7,0\n");
  user->mypageBgmIdx = 3;
  user->LoadLocalUserData();
  // Without a file the value in memory is reset too, not merely left, and a fresh file is written
  // at once.
  EXPECT_EQ(user->mypageBgmIdx, 0);
  EXPECT_EQ(Local("local_userdata"),
            R"({"voice_collect":[],"MypageSetting":{"version":1,"back_image_idx":0,"bgm_idx":0}})");

  user->AddCharaVoiceCollect(2, 7, true, false);
  user->mypageBackImageIdx = 4;
  LocalSave::AddTrustItem(1, 8);
  user->SaveLocalUserData();
  // Both are cleared to show that LoadLocalUserData brings back the voices and also the trust
  // items, which AddTrustItem saved in a file of their own.
  user->mCharaVoiceCollect.Clear();
  user->TrustItems.Clear();
  user->LoadLocalUserData();
  EXPECT_TRUE(user->mCharaVoiceCollect.Get(2).Get(7).read_);
  EXPECT_TRUE(user->GetTrustItem(1, 8));
  EXPECT_EQ(user->mypageBackImageIdx, 4);
  // Version 0 is not accepted: the result is the default 0, neither the 5 of the text nor the 4
  // from before.
  user->LoadMypageSetting(Json(R"({"MypageSetting":{"version":0,"back_image_idx":5}})"));
  EXPECT_EQ(user->mypageBackImageIdx, 0);

  user->mypageBtnOpen_ = true;
  user->SaveBtnState();
  user->InitBtnState();
  user->LoadBtnState();
  EXPECT_TRUE(user->mypageBtnOpen_);
}

TEST_F(LocalSaveTest, ANewAccountStartsClean) {
  // Leaves traces of a player both on the device and in memory. It runs again before the second
  // kind of removal, as the first has wiped them.
  const auto fill = [&] {
    for (const char* name :
         {"game/game_news.dat", "my_page.dat", "lcbg.dat", "trust_dlgstat.dat", "shop_checkflg.dat",
          "scout_checkflg.dat", "tmpchkavs.dat", "tmpavdecks.dat", "tmpavfpdecks.dat", "avfccl.dat",
          "fpavfccl.dat", "game_config.dat", Util::CURRENT_BUILD_MARK})
      Util::SaveGameFile(name, "{}");
    Util::SaveLocalUserFile("login.dat", "{}");
    Util::SaveCacheFile("game_config.dat", "{}");
    Util::SavePersistentFile("account");
    user->AddCharaStatus(1, true);
    user->bigbanner_info.Add(30, true);
    user->login.last_bthday_year = 2024;
    user->AddPoster(4);
    user->isErasedLuckyBagBadge = true;
    user->m_TempEquipPlayerAvatar = 5;
    user->m_HomeDeck->m_CardSlot = {9};
    user->m_RankUpTime.Set(5, 1);
    user->SetItemShop_(1, 5, 5, 5, true);
    user->nowSubscriptionList->SetSubscript(Json(R"({"subscriptionList":[{"gdsid":1}]})"));
    user->m_OneTimeQuestLoseStep = Tutorial::OneTimeStep::END;
    user->cardSortFilter->SetSortType(CardSortType::LEVEL);
    user->cardSortFilter->SetFlag(CardFilterType::CHARA, {1});
    user->SaveCardSort();
    user->assistCardSortFilter->SetFlag(AssistCardFilterType::RARITY, {5});
    user->SaveAssistCardSort();
  };
  // In memory too: the next save would write it into the new player's files.
  const auto isForgotten = [&] {
    // Loading again shows that the files do not bring anything back: a filter left in
    // card_sort.dat would reappear here.
    LocalSave::LoadBigBannerSkipInfo();
    user->LoadCardSort();
    user->LoadAssistCardSort();
    return user->cardSortFilter->filterState_.Get(CardFilterType::CHARA).empty() &&
           user->assistCardSortFilter->filterState_.Get(AssistCardFilterType::RARITY).empty() &&
           user->charaStatus.IsEmpty() && user->bigbanner_info.list.empty() &&
           user->login.last_bthday_year == 0 && !user->IsNewOpenedPoster(4) && !user->isErasedLuckyBagBadge &&
           user->m_TempEquipPlayerAvatar == 0 && user->m_HomeDeck->m_CardSlot.empty() &&
           !user->GetItemShop(1) && user->nowSubscriptionList->subscriptionList.empty() &&
           user->GetRankUpTime(5) == 0 && user->m_OneTimeQuestLoseStep == 0;
  };
  // Collects bare names from all folders into a set, so game_config.dat counts once although it
  // was written to two places.
  const auto left = [&] {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(m_Device)) {
      if (file.is_regular_file()) names.insert(file.path().filename());
    }
    return names;
  };
  fill();
  LocalSave::RemoveLocalUserData();
  // The milder removal keeps the settings, the registration and the files for sorting, next to the
  // device key and the build mark.
  EXPECT_EQ(left(), (std::set{"ascard_sort.dat"s, "card_sort.dat"s, "device.key"s, "game_config.dat"s,
                              "regist"s, "uv2020338"s}));
  EXPECT_TRUE(isForgotten());
  // The chosen order survives although the filters are gone.
  EXPECT_EQ(user->cardSortFilter->sortState_, CardSortType::LEVEL);

  fill();
  LocalSave::ClearAllLocalUserData();
  EXPECT_TRUE(isForgotten());
  EXPECT_EQ(left(), (std::set{"device.key"s, "uv2020338"s}));
  EXPECT_EQ(Util::GetGameFileSize(Util::CURRENT_BUILD_MARK), 16);
  // Without the mark, the same call must not create one.
  Util::RemoveGameFile(Util::CURRENT_BUILD_MARK);
  LocalSave::ClearAllLocalUserData();
  EXPECT_EQ(left(), std::set{"device.key"s});
}

// Whatever is being saved when the process ends, all files hold what one save or the next has written.
TEST_F(LocalSaveTest, SurvivesAKillAtAnyMoment) {
  // In memory, where a process does not spend its life waiting for the disk.
  const std::string memory = "/dev/shm/saves-" + std::to_string(getpid());
  files::SetHome(memory);
  // Three saves take turns, and the value changes after each round: turns 0 to 2 write 1, turns 3
  // to 5 write 2, turns 6 to 8 write 1 again. The login list has 500 entries for 1 and 1000 for 2,
  // so its length and its content must match.
  const auto save = [&](int turn) {
    const int value = turn / 3 % 2 + 1;
    if (turn % 3 == 0) {
      user->config.text_speed = value;
      LocalSave::SaveConfig();
    } else if (turn % 3 == 1) {
      user->login.dict.Clear();
      for (int id = 1; id <= 500 * value; ++id) user->login.Set(id, value, "2024/03/05 12:00:00", 0);
      LocalSave::SaveLogin();
    } else {
      user->mypageBgmIdx = value;
      user->SaveLocalUserData();
    }
  };
  // One full round before the first kill, so that each file exists whichever save is interrupted.
  for (int turn = 0; turn < 3; ++turn) save(turn);
  engine::random::Seed(1);
  for (int i = 0; i < 300; ++i) {
    const pid_t child = fork();
    ASSERT_GE(child, 0);  // or all of the user's processes would be killed
    if (child == 0) {
      alarm(60);  // should nobody be left to kill it
      // The child never leaves this loop. Starting at i lets a different file be the first one at
      // risk from run to run.
      for (int turn = i;; ++turn) save(turn);
    }
    usleep(static_cast<useconds_t>(engine::random::Between(0, 6000)));
    kill(child, SIGKILL);
    // Waits until the child is really gone, so that nothing writes while the files are read, and
    // clears up the ended process.
    waitpid(child, nullptr, 0);

    // 0 is a value that no save writes, so a load that brings nothing cannot pass for a good one.
    user->config.text_speed = user->mypageBgmIdx = 0;
    user->login.dict.Clear();
    ASSERT_EQ(LocalSave::LoadConfig(), 0);
    ASSERT_TRUE(LocalSave::LoadLogin());
    user->LoadLocalUserData();
    ASSERT_TRUE(user->config.text_speed == 1 || user->config.text_speed == 2) << i;
    ASSERT_TRUE(user->mypageBgmIdx == 1 || user->mypageBgmIdx == 2) << i;
    // A mixture of two saves would break this: day 1 needs exactly 500 entries and day 2 exactly
    // 1000.
    ASSERT_EQ(user->login.dict.Count(), 500u * user->login.dict.Get(1).day) << i;
  }
  std::filesystem::remove_all(memory);
}

}  // namespace
}  // namespace game
