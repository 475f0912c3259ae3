// The world keeps assist cards closed, so their tables are filled here.
#include "game/card/data/MAssistSkill.h"
#include "game/card/list/AssistCardDetail.h"
#include "game/card/list/AssistCardList.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/SupportUser.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "tests/journeys/card/CardVisit.h"

namespace game {
namespace {

// Shows the assist cards' list and detail with tables written here and cards fetched from the
// sample server. The order matters: the player's cards are set on the server, the menu is opened,
// FillTables gives the client its tables, and FetchCards stores the owned cards by slot. After
// that the list can be opened, and its callback hands back a slot or a card's id, depending on the
// mode.
class AssistCardVisit : public CardVisit {
 protected:
  static inline const std::string WINDOW = "CardList1/Safe/window_011/";
  static inline const std::string SORT =
      "AssistCardSortWindow/UICanvas/RectMask/PracticeFilter2/Safe/window_001/";
  static inline const std::string DETAIL = "AssistCardDetail/UICanvas/AssistCardDetail/";

  static std::string Cell(int place, const std::string& part = "card") {
    return FirstRow(WINDOW) + Format("Node_AssistCard_{0}/", place) + part;
  }

  // Replaces the client's tables with small ones whose values the test can work out. The skills
  // are created before they are linked to their factors.
  static void FillTables() {
    MasterData& tables = *MasterData::Get();
    tables.mAssistCard = MAssistCard::Create(
        "assist_card_id,name,text,rarity,sort_id,instruments_type,melody,melody_grow,rhythm,harmony\n"
        "1,收攤以後,冰塊融化的聲音，|比誰都準。,2,1,1,100,10,80,60\n"
        "2,茶園的風,吹過來就是一句。,3,2,3,120,10,90,70\n"
        "3,夜裡的海螺,貼著耳朵聽。,4,3,2,150,10,110,90\n");
    tables.mAssistCardLimitOverParam =
        MCardLimitOverParam::Create("type,limitover,max_lv\n2,0,20\n3,0,30\n4,0,40\n");
    tables.mAssistSkill = MAssistSkill::Create(
        "id,icon,name,info,skill_factor,assist_card_id,order\n"
        "1,202,碎冰的節拍,和聲增加40。,202,1,1\n2,204,秤錘,節奏提高6％。,204,1,2\n");
    tables.mAssistSkill->Link(*tables.mSkillFactor);
  }
  // The game drops the server's list while the feature is closed.
  static Step FetchCards() {
    const JSON2Object reply = co_await Checked(DBConnect::Get()->GetAssistCardList());
    for (const JSON2Object& record : ReadObjects(reply, "assistCardList")) {
      const auto card = std::make_shared<HaveAssistCard>(record);
      UserData::Get()->haveAssistCard.Set(card->slot_, card);
    }
  }
};

TEST_F(AssistCardVisit, TheListIsFilteredAndHeldDownIntoADetail) {
  pilot::Journey journey("assist-cards", Start("done"));
  WithPlayer([](sample::Player& player) {
    // Slots 1 to 7 get the cards 1, 2, 3, 1, 2, 3, 1 at the levels 7 down to 1, so slot 6 holds
    // card 3 at level 2.
    for (int slot = 1; slot <= 7; ++slot)
      player.assist_cards[slot] = {.id = (slot - 1) % 3 + 1, .level = 8 - slot};
  });
  GoToMenu(journey);
  FillTables();
  // The routine needs a living scene to run on, and the menu lends it one. The wait after it gives
  // the reply time to arrive before the list reads the cards.
  scenes::FindAnywhere("MenuTop")->Get<SubScene>()->StartRoutine(FetchCards());
  journey.Wait(1);

  int chosen = -1;
  Open<AssistCardList>(journey, [&](AssistCardList& list) {
    list.SetSelectFunc([&](int slot) { chosen = slot; }).AddDeckRange({1, 3}).ExchangeSlot(1);
    list.SetSelectCardFlag(true);
    list.SetRemoveFlag(true);
  });
  journey.Shot("list");
  EXPECT_EQ(TextOf(WINDOW + "txt_Num"), "7");

  // The first place is the remove entry, so the second is slot 1, the card to be exchanged.
  journey.Hold(Cell(2), 1.2);
  journey.Wait(1);
  journey.Shot("detail");
  // Card 1 at level 7: 100 + 6 * 10.
  EXPECT_EQ(TextOf(DETAIL + "Title/Melody/ValueText"), "160");
  Touch(journey, DETAIL + "Tab/SkillButton");
  journey.Shot("skills");
  // The table has two skills for this card, so there is no third line.
  EXPECT_FALSE(IsShown(DETAIL + "Skill/Window/Skill3"));
  Touch(journey, DETAIL + "Skill/Window/Skill2/Disable");
  journey.Back();
  journey.Wait(0.7);
  Touch(journey, DETAIL + "Card/ZoomButton");
  journey.Shot("zoom");
  Touch(journey, "AssistCardDetail/FrontCanvas/BackButton");
  Touch(journey, DETAIL + "Btn_OK");

  Touch(journey, WINDOW + "ButtonMove/btn_Filter");
  Touch(journey, SORT + "tab1/btn_2");
  Touch(journey, SORT + "ScrollV/Scroll/Content/屬性/Lines/Line/Node_Filter_3");
  journey.Shot("sort");
  Touch(journey, SORT + "Btn_OK");
  EXPECT_EQ(TextOf(WINDOW + "txt_Num"), "3");  // two for brass, and the one to be replaced
  Touch(journey, WINDOW + "ButtonMove/btn_Descending");
  // The remove entry and slot 1 keep the first two places, and of the slots 3 and 6 the latter
  // comes first in this order.
  journey.Tap(Cell(3));
  WaitForEnd(journey);
  EXPECT_EQ(chosen, 6);

  Open<AssistCardList>(journey, [&](AssistCardList& list) {
    // In this mode the callback gets a card's id, not a slot, and the places follow the given list
    // without a remove entry.
    list.SetSelectFunc([&](int id) { chosen = id; }).SetSelectListFlag(true);
    list.SetCardIdList({3, 2});
  });
  // Card 3 has rarity 4, whose limit in the table above is 40.
  EXPECT_TRUE(TextOf(Cell(1, "level/txt_level_1")).ends_with(">1/40"));
  journey.Tap(Cell(2));
  WaitForEnd(journey);
  EXPECT_EQ(chosen, 2);

  // A supporter's card brings its own values. The limit of 40 is the guest's, as the table gives
  // 20 for card 1, and the rhythm of 1234 is shown as it was set.
  const auto guest = std::make_shared<SupportUser>();
  guest->m_AssistCardID = 1;
  guest->m_AssistCardLv = 20, guest->m_AssistCardLvMax = 40;
  guest->m_AssistCardRhythm = 1234;
  guest->m_AssistSkillLevel.Set(2, 3);
  Open<AssistCardDetail>(journey, [&](AssistCardDetail& detail) { detail.SetSupport(guest); });
  EXPECT_EQ(TextOf(DETAIL + "Title/Lv/Text"), "20/<size=\"18\">40</size>");
  EXPECT_EQ(TextOf(DETAIL + "Title/Rhythm/ValueText"), "1,234");
  Touch(journey, DETAIL + "Tab/SkillButton");
  // Skill 2 was set to level 3 for the guest.
  EXPECT_EQ(TextOf(DETAIL + "Skill/Window/Skill2/Normal/SkillName"), "秤錘 Lv3");
}

}  // namespace
}  // namespace game
