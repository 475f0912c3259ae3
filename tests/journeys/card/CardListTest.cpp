// The list of cards, its sort window, and the detail behind a long press.
#include "game/card/list/CardList.h"

#include "game/card/list/CardDetail.h"
#include "game/card/sort/CardFilterDialog.h"
#include "game/master/MasterData.h"
#include "game/player/CardStatus.h"
#include "game/player/HomeDecks.h"
#include "game/player/SupportUser.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIOCommonSwitchButton.h"
#include "game/util/Texts.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/card/CardVisit.h"

namespace game {
namespace {

// Opens the card list, its filters and the card's detail in the modes that their callers use, and
// checks what is shown and what is handed back. OpenList puts the choice into m_Chosen, where -1
// means that nothing was chosen; other values are a slot, a card's id or 0 for an empty place,
// depending on the mode. Changes made through ChangeCard and WithPlayer land on the server, so
// they have to come before the client loads its player. Changes through UserData touch the client
// alone.
class CardListTest : public CardVisit {
 protected:
  static constexpr int TRUMPET = 13000, CELLO = 20000, FLUTE_FILM = 33000, LIGHT = 201, ICE = 202;
  static inline const std::string WINDOW = "CardList1/Safe/window_011/";
  static inline const std::string SORT = "CardSortWindow/UICanvas/RectMask/PracticeFilter3/Safe/window_001/";
  static inline const std::string DETAIL = "CardDetail/UICanvas/Window/";

  // Of the first row.
  static std::string Cell(int place, const std::string& part = "card_000_dummy") {
    return FirstRow(WINDOW) + Format("Node_card_{0}/", place) + part;
  }
  static int SlotOf(int card_id) { return UserData::Get()->GetCardSlot(card_id); }
  // Forgets the last choice before the window opens, so that an old one cannot pass for a new one.
  // The callback is set before prepare runs, which leaves prepare free to set the mode.
  static Ref<CardList> OpenList(pilot::Journey& journey, auto prepare) {
    m_Chosen = -1;
    return Open<CardList>(journey, [&](CardList& list) {
      list.SetSelectFunc([](int chosen) { m_Chosen = chosen; });
      prepare(list);
    });
  }
  static void OpenDetail(pilot::Journey& journey, int card_id) {
    Open<CardDetail>(journey, [=](CardDetail& detail) { detail.SetCardSlot(SlotOf(card_id)); });
  }
  // Waits until the window has really ended, as the next one is opened right after.
  static void Leave(pilot::Journey& journey) {
    journey.Back();
    WaitForEnd(journey);
    journey.Wait(0.2);
  }
  // Applies the change to all cards of this id on the server, whatever their slots. An id that the
  // player does not own changes nothing.
  void ChangeCard(int card_id, auto change) {
    WithPlayer([&](sample::Player& player) {
      for (auto& [slot, card] : player.cards) {
        if (card.id == card_id) change(card);
      }
    });
  }

  // Static, as the helpers above are static and the list's callback captures nothing.
  static inline int m_Chosen = -1;
};

TEST_F(CardListTest, IsSortedFilteredAndHeldDownIntoADetail) {
  pilot::Journey journey("card-list", Start("rich"));
  ChangeCard(CELLO, [](sample::Card& card) { card.level = 25, card.blooms = 3; });
  GoToMenu(journey);
  int commons = 0;
  for (const auto& [id, card] : MasterData::Get()->mCard->GetAll()) {
    // This player owns exactly the cards that are implemented, which lets the count of commons
    // from the table stand for the count in the list.
    EXPECT_EQ(UserData::Get()->GetHaveCard_id_check(id), card->IsImplementation()) << id;
    commons += card->rarity == 1;
  }
  OpenList(journey, [](CardList& list) { list.AddDeckRangeAllDecks(); });
  journey.Shot("all");
  ExpectPictures("CardList1");

  Touch(journey, WINDOW + "ButtonMove/btn_Filter");
  Touch(journey, SORT + "tab1/btn_2");
  const std::string common = SORT + "ScrollV/Scroll/Content/稀有度/Lines/Line/Node_Filter_2";
  Touch(journey, common);
  journey.Shot("sort");
  EXPECT_TRUE(scenes::FindAnywhere(common)->GetBelow<UIOCommonSwitchButton>()->isOnOffFlag);
  // The drag brings the lower part of the filters into view for the next picture.
  journey.Drag(SORT + "ScrollV/Scroll", {0, 500});
  journey.Shot("skills");
  Touch(journey, SORT + "Btn_OK");
  EXPECT_EQ(TextOf(WINDOW + "txt_Num"), std::to_string(commons));
  EXPECT_FALSE(IsShown(Cell(commons + 1))) << "a place without a card";
  // The raised cello leads the list: level 25 of 45.
  EXPECT_TRUE(TextOf(Cell(1, "level/txt_level_1")).ends_with(">25/45"));
  UserData::Get()->LoadCardSort();  // as the next list would
  // Each press turns the order round, so three of them have the effect of one, and the cello goes
  // from the first place to the last.
  for (const char* order : {"btn_Descending", "btn_Ascending", "btn_Descending"})
    Touch(journey, WINDOW + "ButtonMove/" + order);

  journey.Hold(Cell(commons), 1.2);
  journey.Wait(1);
  EXPECT_EQ(TextOf(DETAIL + "Title/CardNameText"), "【今日特價大提琴】");
  journey.Shot("detail");
  ExpectPictures(DETAIL);
  Touch(journey, DETAIL + "Card/ZoomButton");
  journey.Shot("zoom");
  // The background sits on another canvas than the detail and has to be faded in fully by itself.
  EXPECT_EQ(scenes::FindAnywhere("FrontBGCanvas/Zoom")->Get<CanvasGroup>()->Alpha(), 1) << "the background";
  journey.Back();
  Touch(journey, DETAIL + "Btn_OK");
  Leave(journey);
  // Holding a card down and leaving the list must not count as a choice.
  EXPECT_EQ(m_Chosen, -1);

  // The next list reads the order from the device. A reset that is cancelled changes nothing.
  UserData::Get()->cardSortFilter->Reset();
  OpenList(journey, [](CardList&) {});
  Touch(journey, WINDOW + "ButtonMove/btn_Filter");
  Touch(journey, SORT + "Btn_Reset_1");
  Touch(journey, SORT + "Btn_Cancel");
  // The cello is still in the last place, so both the filter and the order have come back from the
  // device.
  journey.Tap(Cell(commons));
  WaitForEnd(journey);
  EXPECT_EQ(m_Chosen, SlotOf(CELLO));
}

TEST_F(CardListTest, LeadsFromTheHubToACardOfACampaign) {
  constexpr int RAISED = 53000;  // its rhythm by a fifth
  pilot::Journey journey("card-list-hub", Start("rich"));
  GoHome(journey);
  for (const char* step :
       {"BottomMiddle/CardButton", "ButtonObj/LeftTop/Button5", "CharaChange_Poster/btn_Change1"}) {
    journey.Tap(step);
    journey.Wait(2.5);
  }
  // Remembered to show at the end that looking at cards and going back leaves the walker as it
  // was.
  const int walker = UserData::Get()->m_SDDeck->m_CardSlot[0].m_SlotID;
  Touch(journey, WINDOW + "ButtonMove/btn_Filter");
  Touch(journey, SORT + "tab1/btn_5");
  Touch(journey, SORT + "ScrollV/Scroll/Content/屬性/Lines/Line/Node_Filter_4");
  Touch(journey, SORT + "Btn_OK");
  journey.Shot("list");

  // After the remove entry and the walker's own card.
  journey.Hold(Cell(3), 1.2);
  journey.Wait(2.5);
  journey.Shot("campaign");
  const int rhythm = UserData::Get()->GetHaveCardId(RAISED)->Rhythm();
  // A fifth is added in whole numbers: a rhythm of 1,004 would show as 1,204.
  EXPECT_EQ(TextOf(DETAIL + "Title/Rhythm/PowerupText"), Util::CommaString(rhythm + rhythm / 5));
  Touch(journey, DETAIL + "Tab/SkillButton");
  journey.Shot("skills");

  // The back key closes one window at a time.
  for (const std::string& below : {WINDOW + "txt_Num", std::string("CharaChange_Poster/btn_Change1")}) {
    // The first press closes the detail and shows the list, the second closes the list and shows
    // the poster.
    journey.Back();
    journey.Wait(1.5);
    EXPECT_TRUE(IsShown(below)) << below;
  }
  EXPECT_EQ(UserData::Get()->m_SDDeck->m_CardSlot[0].m_SlotID, walker);
}

TEST_F(CardListTest, ServesEachOfItsCallers) {
  pilot::Journey journey("card-list-modes", Start("rich"));
  GoToMenu(journey);
  UserData& user = *UserData::Get();
  // The reference is kept, because setEmptyFlag is read after the window has ended.
  Ref<CardList> list = OpenList(journey, [](CardList& hub) {
    hub.ExchangeSlot(SlotOf(CELLO)).SetRemoveFlag(true);
    hub.SetCallMode(CardList::CallMode::MEMBER_MINICHARA_);
    hub.SetDrawChara(1);
    hub.SetBlurActive(true);
    // The cello can be seen but not taken: the touch on the second place must leave the list open.
    hub.SetUntouchableSlot({SlotOf(CELLO)}, {CardList::CardTypeCard});
  });
  Touch(journey, WINDOW + "ButtonMove/btn_Descending");
  journey.Shot("hub");
  EXPECT_EQ(TextOf(WINDOW + "txt_Num"), "4");
  Touch(journey, Cell(2));
  EXPECT_FALSE(m_HasEnded);
  journey.Tap(Cell(1, "Remove"));
  WaitForEnd(journey);
  EXPECT_TRUE(list->setEmptyFlag);
  // The remove entry hands back 0, which differs from the -1 of a list that was left.
  EXPECT_EQ(m_Chosen, 0);

  OpenList(journey, [](CardList& formation) {
    formation.IsNotFirstMode = formation.IsShowBonusMode = true;
    formation.SetPowerupCampaign([] {
      CardList::Powerups rates;
      // The first of the three rates is for melody, in percent: 10 adds a tenth, so 500 would show
      // as 550 with +50 beside it.
      rates.Set(10000, {10, 0, 0});
      return rates;
    }());
    formation.SetEventCardFunc([](int card_id) { return card_id == CELLO ? 50 : 0; });
    formation.SetSpecialAttackCautionFlag(true);
    formation.SetSpecialAttackText("※依目前舉行的活動顯示加成");
  });
  // Long enough for the numbers on the cells to have changed to those with the bonus.
  journey.Wait(4.5);
  journey.Shot("formation");
  const int melody = user.GetHaveCardId(10000)->Melody();
  EXPECT_EQ(TextOf(Cell(1, "status/tech/txt_Num_1")), Util::CommaString(melody + melody / 10));
  EXPECT_EQ(TextOf(Cell(1, "status/tech/txt_Num_2")), Format("+{0}", melody / 10));
  Leave(journey);

  const auto trust = user.GetCardStatus(CELLO);
  // At the highest trust a gift has no use, so the list answers the touch with a dialog instead of
  // a choice. This is set on the client alone.
  trust->UpdateLvExp(trust->MaxTrustLevel(), 0);
  OpenList(journey, [](CardList& gift) { gift.IsGiftMode = true, gift.SetDrawCard(CELLO); });
  Touch(journey, Cell(1));
  journey.Shot("gift-refused");
  // Closes the dialog; Leave then closes the list behind it.
  journey.Back();
  journey.Wait(0.7);
  Leave(journey);
  EXPECT_EQ(m_Chosen, -1);

  OpenList(journey, [](CardList& exchange) {
    exchange.IsListSelectMode = true;
    // The id in the middle belongs to no card and gets no place, so the film stands second. The
    // choice is a card's id here, not a slot.
    exchange.SetCardIdList({TRUMPET, 99999, FLUTE_FILM});
    exchange.SetPointExchangeFlag(true);
    exchange.SetInfoText("星夜招募");
  });
  journey.Shot("exchange");
  EXPECT_TRUE(IsShown(Cell(1, "icon_GetStamp"))) << "she has it already";
  journey.Tap(Cell(2));
  WaitForEnd(journey);
  EXPECT_EQ(m_Chosen, FLUTE_FILM);

  // The step has to be set before the list opens, as the list shows the guide by it.
  user.m_TutorialStep = Tutorial::Step::MAP_4_DECK_EXCHANGE;
  OpenList(journey, [](CardList& lesson) { lesson.IsNotFirstMode = true; });
  journey.Shot("guide");
  // The guide lifts the card to be pressed above its black cover, so the tap goes to that copy and
  // not to the one in the list.
  journey.Tap("Tutorial_black/Node_card_1/card_000_dummy");
  WaitForEnd(journey);
  EXPECT_EQ(m_Chosen, Tutorial::GACHA_1_CARD_SLOT);
}

TEST_F(CardListTest, ASkillItemMovesAndAPictureChanges) {
  pilot::Journey journey("card-skills", Start("rich"));
  // There is one of each of the first two items, and both are worn, so neither card can take the
  // other's item without the other giving it up.
  WithPlayer([](sample::Player& player) { player.skill_items = {{LIGHT, 1}, {ICE, 1}, {205, 2}}; });
  ChangeCard(TRUMPET, [](sample::Card& card) { card.skill = LIGHT, card.pictures = 2; });
  ChangeCard(CELLO, [](sample::Card& card) { card.skill = ICE; });
  GoToMenu(journey);
  OpenDetail(journey, TRUMPET);
  journey.Shot("status");
  Touch(journey, DETAIL + "Status/Window/Icon/AfterIconButton");
  journey.Shot("second-picture");
  Touch(journey, DETAIL + "Tab/SkillButton");
  journey.Shot("skills");
  Touch(journey, DETAIL + "Skill/Window/EquipSkill");
  journey.Shot("items");
  EXPECT_FALSE(IsShown("SkillWindow/txt_noSkill"));
  // The row is found by its text, which also says that the item is in use by another card.
  journey.Tap(RowWith("SkillWindow/Scroll/Scroll/Content", "厚冰墊 （裝備中）") + "/Skill1");
  journey.Wait(1.5);
  EXPECT_EQ(TextOf(DETAIL + "Skill/Window/EquipSkill/Button/Normal/SkillName"), "厚冰墊");
  Leave(journey);
  EXPECT_EQ(UserData::Get()->GetHaveCardId(TRUMPET)->imageNo, 2) << "on every screen";

  // Going through the title loads the player anew, so the checks below read what the server has
  // kept and not what the client remembered.
  scenes::Load("Title");
  journey.Wait(1);
  journey.WaitForPart("Safe/Start", 60);
  journey.Tap(TITLE);
  AgreeUntilHome(journey);
  OpenMenu(journey);
  const UserData& user = *UserData::Get();
  EXPECT_EQ(user.GetHaveCardId(TRUMPET)->m_EquipSkill, ICE);
  EXPECT_EQ(user.GetHaveCardId(TRUMPET)->imageNo, 2);
  // The two cards have exchanged their items: the cello wears what the trumpet gave up.
  EXPECT_EQ(user.GetHaveCardId(CELLO)->m_EquipSkill, LIGHT);
  // Counts the free ones: the single item is on the trumpet.
  EXPECT_EQ(user.HaveSkillItemNum(ICE), 0);

  OpenDetail(journey, TRUMPET);
  EXPECT_TRUE(IsShown(DETAIL + "Status/Window/Icon/AfterIconButton/Select"));
  Leave(journey);
  OpenDetail(journey, CELLO);
  Touch(journey, DETAIL + "Status/Window/Icon/AfterIconButton");
  journey.Shot("locked");
  // The second picture is still locked for the cello, and the dialog names the road that opens it.
  EXPECT_NE(TextOf("NormalDialog/UICanvas/dialog/txt_Info").find("技能之路"), std::string::npos);
  Touch(journey, "NormalDialog/UICanvas/dialog/One_Btn/Btn_OK");
  Touch(journey, DETAIL + "Tab/SkillButton");
  MasterData::Get()->mSkillType.reset();  // as with older data
  Touch(journey, DETAIL + "Skill/Window/EquipSkill");
  journey.Tap("SkillWindow/Scroll/Scroll/Content/Row/Skill1");
  journey.Wait(1.5);
  // The cello has put on something else, which sets this item free again.
  EXPECT_EQ(user.HaveSkillItemNum(LIGHT), 1);
  Leave(journey);

  OpenDetail(journey, 10000);  // whose road changes nothing about its picture
  Touch(journey, DETAIL + "Status/Window/Icon/AfterIconButton");
  journey.Shot("one-picture");
  EXPECT_EQ(TextOf("NormalDialog/UICanvas/dialog/txt_Info").find("技能之路"), std::string::npos);
}

TEST_F(CardListTest, ShowsCardsOfOthersWithoutAnythingToChange) {
  pilot::Journey journey("card-detail-modes", Start("done"));
  GoToMenu(journey);
  // Set by the card's id and not by a slot, as there is no card of the player's behind it. It is
  // shown at level 1.
  Open<CardDetail>(journey, [](CardDetail& detail) { detail.SetCardID(53000); });
  EXPECT_EQ(TextOf(DETAIL + "Title/Lv/Text"), "1");
  journey.Shot("unowned");
  Touch(journey, DETAIL + "Card/ZoomButton");
  journey.Shot("zoom");
  journey.Back();
  journey.Wait(0.2);
  Leave(journey);

  const auto guest = std::make_shared<SupportUser>();
  guest->m_CardID = 82000;
  guest->m_CardLv = 40;
  guest->m_EquipSkill = ICE;
  // Comes after the fields above, so that it works with the card, level and skill already set.
  guest->UpdateCard({});
  Open<CardDetail>(journey,
                   [&](CardDetail& detail) { detail.SetSupport(guest), detail.SetBattleDetail(true); });
  journey.Shot("battle");
  EXPECT_FALSE(IsShown(DETAIL + "Tab"));
  // A touch where the skills would be must not open the window for changing them during a battle.
  journey.TapAt({900, 170});
  journey.Wait(1);
  EXPECT_FALSE(IsShown("UICanvas/SkillWindow"));
  Leave(journey);

  Open<CardDetail>(journey, [](CardDetail& detail) { detail.SetCardSlot(9999); });
  // There is no card in this slot, so the detail ends by itself instead of showing an empty
  // window.
  EXPECT_TRUE(m_HasEnded);
}

TEST_F(CardListTest, TheGalleryFiltersByItsOwnDialog) {
  using Filter = GalleryCardSortFilter;
  pilot::Journey journey("card-gallery-filter", Start("done"));
  GoToMenu(journey);
  // The choice of characters is shared by all filters, so one left from earlier would change the
  // result.
  Filter::FilterCharaDict.clear();
  Filter filter;
  const auto dialog =
      Open<CardFilterDialog>(journey, [&](CardFilterDialog& window) { window.SetFilter(filter); });
  Touch(journey, "tab1/btn_Property");
  Touch(journey, "Rarity_CheckBox/SSR");
  Touch(journey, "Node_chraLine_1/btn_chara_1");
  journey.Shot("chosen");
  journey.Tap("GalleryCardFilter/window_001/btn_OK");
  WaitForEnd(journey);
  // Stays false unless the dialog was confirmed with a change, so it is checked before the filter
  // is read back.
  ASSERT_TRUE(dialog->isUpdate_);
  dialog->GetFilter(filter);
  EXPECT_EQ(filter.GetSortType(), Filter::SortType::ATTR);
  // Rarity and character have to hold together. Going through the whole table shows that the
  // trumpet passes and that no other card does.
  for (const auto& [id, card] : MasterData::Get()->mCard->GetAll())
    EXPECT_EQ(filter.ApplicableCard({.rarity = card->rarity, .attr = card->attr, .chara_id = card->chara_id}),
              id == TRUMPET)
        << id;
}

}  // namespace
}  // namespace game
