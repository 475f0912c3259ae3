/*
 * Fills and runs a scrolling dialog about the player's active battle deck. Drive builds the whole
 * content first, keeps the window hidden for a moment, opens it, and then waits for the cancel
 * button or the escape key. CreateScroll brings the deck's cards and, outside edit mode, the
 * chosen guest into one list, from which the attribute gain and the style counts are taken. The
 * link skills are looked up from the deck's own characters instead, without the guest. The
 * attribute and link skill blocks are left out when they would have nothing to show.
 */
#include "game/deck/DeckBonus.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/card/CardIcon.h"
#include "game/card/data/MLinkSkill.h"
#include "game/deck/DeckValues.h"
#include "game/frame/ScreenParts.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/ui/ImageControl.h"
#include "game/util/Kinds.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// An own card and a guest keep their numbers in different classes; this common form lets the sums
// below treat both alike.
struct Member {
  Row<MCardOne> card;
  CardValues values;
  std::vector<int> styles;  // that are dealt for it
};

std::vector<Member> MembersOf(const BattleDeck& deck, bool withGuest) {
  std::vector<Member> members;
  for (const auto& card : deck.ToHaveCardList()) {
    const auto& styles = card->master->command_skill;
    members.push_back(
        {card->master, {card->Melody(), card->Rhythm(), card->Harmony()}, {styles.begin(), styles.end()}});
  }
  // The guest comes after the deck's cards and is left out if none was chosen.
  if (const auto& guest = TemporaryData::Get()->m_SelectSupportUser; guest && withGuest)
    members.push_back(
        {guest->m_CardOne, {guest->m_Melody, guest->m_Rhythm, guest->m_Harmony}, guest->StyleCards()});
  return members;
}

// Each value is cut to a whole number before it is added, so the sum can be lower than the boost
// on the total. With a boost of 15 and values 110, 95 and 99 it gives 16 + 14 + 14 = 44, while 15
// per cent of 304 would give 45.
int AttributeGain(const std::vector<Member>& members, const DeckConditions& music) {
  int sum = 0;
  for (const auto& [card, values, styles] : members) {
    if (card->attr != music.attr) continue;
    for (const int value : {values.melody, values.rhythm, values.harmony})
      sum += FloorToInt(music.boost * static_cast<float>(value) / 100);
  }
  return sum;
}

// Counts entries and not members: a card with the styles 1, 1 and 3 adds two to the count of style
// 1.
int CountStyle(const std::vector<Member>& members, int style) {
  int count = 0;
  for (const Member& member : members) count += static_cast<int>(std::ranges::count(member.styles, style));
  return count;
}

// Of several the first.
std::shared_ptr<HaveCard> HighestCardOf(int chara_id) {
  // Stays null when the character is not in the player's own deck; the guest is not searched.
  // FillLinkSkill hides the icon then.
  std::shared_ptr<HaveCard> best;
  for (const auto& card : UserData::Get()->GetBattleDeck()->ToHaveCardList()) {
    if (card->chara_id() == chara_id && (!best || card->Level > best->Level)) best = card;
  }
  return best;
}

}  // namespace

ENGINE_COMPONENT(DeckBonus);

void DeckBonus::Describe(Description& description) {
  description.Field("attrBlock", &DeckBonus::m_Node_Attr);
  description.Field("styleBlock", &DeckBonus::m_Node_Style);
  description.Field("linkBlock", &DeckBonus::m_Node_LinkSkill);
  description.Field("linkRow", &DeckBonus::m_Node_LinkSkillOne);
}

void DeckBonus::SetUp() {
  DialogScene::SetUp();
  m_WindowAnim = Need<Animator>("UICanvas/Deck_bonus");
  m_ScrollContent = m_WindowAnim->Need("scroll/scrollarea/Content");
  // A press only writes true into m_IsClosed, which the loop in Drive looks at once per frame.
  BindButton(m_WindowAnim->GetNode(), "Btn_Cancel/button_038_normal", m_IsClosed, true);
}

Step DeckBonus::Drive() {
  constexpr float TIME_FOR_PICTURES = 0.3f;
  CreateScroll();
  // The rows exist by now and have asked for their pictures; hiding the window gives these 0.3
  // seconds before the player sees it.
  m_WindowAnim->GetNode()->SetActive(false);
  co_await Seconds(TIME_FOR_PICTURES);
  m_WindowAnim->GetNode()->SetActive(true);
  const Ref<ScrollArea> scroll = m_ScrollContent->Parent()->Get<ScrollArea>();
  // Content that fits into the view is clamped so that it stays in place; only taller content may
  // be pulled past its ends.
  const bool scrolls = m_ScrollContent->Height() > scroll->GetNode()->Height();
  scroll->SetMovement(scrolls ? ScrollArea::Movement::ELASTIC : ScrollArea::Movement::CLAMPED);

  PlaySe(Se::OPEN);
  co_await Open(m_WindowAnim);
  // Cleared after the opening animation, so a press on the cancel button during it does not count.
  m_IsClosed = false;
  while (!m_IsClosed && !Util::IsPressEscape()) co_await NextFrame();
  PlaySe(Se::CLOSE);
  co_await Close(m_WindowAnim);
}

Ref<Node> DeckBonus::AddBlock(const TemplatePtr& block, std::string_view caption) {
  const Ref<Node> node = Instantiate(block, m_ScrollContent);
  node->Need<Label>("txt_Explanation")->SetText(caption);
  return node;
}

void DeckBonus::CreateScroll() {
  const UserData& user = *UserData::Get();
  const std::vector<Member> members = MembersOf(*user.GetBattleDeck(), !m_EditMode);

  // Keeps no attribute and a boost of 0 in edit mode, or when the chosen quest has no row.
  DeckConditions music;
  if (const auto area = m_EditMode ? nullptr : Nodes().Get(user.m_SelectQuest))
    music.SetMusic(MasterData::Find(&MasterData::mMainQuestBgm, area->bgm));
  // Without a quest the boost is 0 and so is the gain, which leaves out the block and its
  // attribute icon.
  if (const int gain = AttributeGain(members, music); gain > 0) {
    const Ref<Node> block = AddBlock(m_Node_Attr, "※樂曲與卡片屬性一致形成「能力」上升的合計值。");
    // Attributes count from 1 and the pictures from 0, so attribute 3 takes picture 2.
    block->Need<ImageControl>("icon_attribute")->Change(music.attr - 1);
    block->Need<Label>("txt_BonusNum")->SetText(Format("+{0}", gain));
  }

  const Ref<Node> styles = AddBlock(m_Node_Style, "※設置在牌組中卡片的Style張數細項。");
  // The order of this list is that of the labels: txt_StyleNum1 is harmony, 2 is melody and 3 is
  // rhythm.
  for (int place = 1; const int style : {CommandType::HARMONY, CommandType::MELODY, CommandType::RHYTHM})
    styles->Need<Label>(Format("txt_StyleNum{0}", place++))
        ->SetText(Format("×{0}張", CountStyle(members, style)));
  AddLinkSkills();
}

void DeckBonus::AddLinkSkills() {
  // The rows are placed and the heights set by hand. Two skills put rows at -60 and -210, which
  // makes the window 80 + 300 = 380 high and the block 400.
  constexpr float CAPTION = 60, ROW = 150, FRAME = 80, BLOCK = 100;
  const auto skills = OrEmpty(MasterData::Get()->mLinkSkill)
                          .EffectiveSkillByChara(UserData::Get()->GetBattleDeck()->ToCharaList());
  if (skills.empty()) return;
  const Ref<Node> block =
      AddBlock(m_Node_LinkSkill, "※現在的牌組在開始街頭演奏時，會自動發動的合奏技能的一覽表。");
  float rows = 0;
  for (const auto& skill : skills) {
    const Ref<Node> row = Instantiate(m_Node_LinkSkillOne, block);
    row->SetAnchoredY(-CAPTION - rows);
    FillLinkSkill(*row, *skill);
    rows += ROW;
  }
  block->Need("window_015")->SetHeight(FRAME + rows);
  block->SetHeight(BLOCK + rows);
}

void DeckBonus::FillLinkSkill(const Node& row, const MLinkSkillOne& skill) {
  constexpr std::size_t PLACES = 5;
  LoadAddressableSkillIconID(OwnLoader(), row.Need<RawImage>("Skillicon"), skill.icon);
  // The level is the player's own, and is written only for skills that can be raised.
  row.Need<Label>("txt_LinkSkill")
      ->SetText(skill.lvup ? Format("{0} Lv{1}", skill.name, UserData::Get()->GetLinkSkillLv(skill.id))
                           : skill.name);
  row.Need<Label>("txt_Explanation")->SetText(skill.LineInfo());
  for (std::size_t i = 0; i < PLACES; ++i) {
    const Ref<CardIcon> icon = row.Need<CardIcon>(Format("card_icon{0}", i + 1));
    // Null both for a place past the end of the member list and for a character who is not in the
    // deck. A skill with three members therefore hides icons 4 and 5.
    const std::shared_ptr<HaveCard> card = i < skill.member.size() ? HighestCardOf(skill.member[i]) : nullptr;
    icon->GetNode()->SetActive(card != nullptr);
    if (card) icon->Show(OwnLoader(), card->card_id, card->imageNo);
  }
}

}  // namespace game
