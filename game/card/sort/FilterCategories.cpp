/*
 * Builds the categories of the card and assist card filters: a label and the values to choose
 * from, each with a number and a text or a picture. CategoryOf picks by type, with helpers shared
 * between both kinds of cards. Characters and skills are read from the master data, so their lists
 * change with it.
 */
#include "game/card/sort/FilterCategories.h"

#include "game/card/data/CardRarity.h"
#include "game/card/data/MSkillType.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"

namespace game {
namespace {

// CardFilterDialog pairs these by position with its N, R, SR and SSR buttons, so the order matters
// there.
FilterCategory Rarities() {
  const auto& texts = MasterData::Texts();
  return {texts.rarity(),
          {{CardRarity::N, texts.rarity_N()},
           {CardRarity::R, texts.rarity_R()},
           {CardRarity::SR, texts.rarity_SR()},
           {CardRarity::SSR, texts.rarity_SSR()}}};
}

// The values count from 1.
FilterCategory Attributes(std::initializer_list<const char*> pictures) {
  // The value is the place in the list, not the number in the picture's name: imgctl_002_4 comes
  // second and gets 2. Reordering the pictures would change what a value stands for.
  FilterCategory category{MasterData::Texts().attr()};
  int value = 0;
  for (const char* picture : pictures)
    category.values.push_back({++value, "", std::string("uioTool/CommonUI/imgctl/") + picture});
  return category;
}

// isOfKind points to the flag of MSkillTypeOne to test, so one function serves active, passive and
// concert skills. Types that are not implemented are left out, and sort_id gives the order.
FilterCategory Skills(std::string label, bool MSkillTypeOne::* isOfKind) {
  FilterCategory category{std::move(label), {}, true};
  const auto types = MasterData::Get()->mSkillType->Where(
      [=](const MSkillTypeOne& type) { return type.*isOfKind && type.IsImplementation(); });
  for (const Row<MSkillTypeOne>& type : SortedBy(types, &MSkillTypeOne::sort_id))
    category.values.push_back({type->id, type->name});
  return category;
}

}  // namespace

std::vector<FilterValue> CharacterValues(const std::string& othersText) {
  std::vector<FilterValue> values;
  bool hasOthers = false;
  for (const Row<MCharaOne>& chara : MasterData::Get()->mChara->GetSortIDList()) {
    if (!chara->IsImplementation()) continue;
    // Characters marked sort_other get no entry of their own. If at least one of them is
    // implemented, a single OTHER_CHARA_ID entry follows the rest: five implemented characters,
    // two of them so marked, make 3 + 1 = 4 entries.
    hasOthers |= chara->sort_other;
    if (!chara->sort_other) values.push_back({chara->chara_id, chara->name});
  }
  if (hasOthers) values.push_back({CardSortFilter::OTHER_CHARA_ID, othersText});
  return values;
}

FilterCategory CategoryOf(CardFilterType type) {
  const auto& texts = MasterData::Texts();
  switch (type) {
    case CardFilterType::RARITY:
      return Rarities();
    case CardFilterType::PROPERTY:
      return Attributes({"imgctl_002_1", "imgctl_002_4", "imgctl_002_5"});
    case CardFilterType::ADDITIONAL_STYLE:
      return {texts.additional_style(),
              {{3, texts.harmony_name()}, {2, texts.rhythm_name()}, {1, texts.melody_name()}}};
    case CardFilterType::CHARA:
      return {texts.chara(), CharacterValues(texts.others())};
    case CardFilterType::ACTIVE_SKILL:
      return Skills(texts.active_skill(), &MSkillTypeOne::active_skill);
    case CardFilterType::PASSIVE_SKILL:
      return Skills(texts.passive_skill(), &MSkillTypeOne::passive_skill);
    case CardFilterType::CONCERT_SKILL:
      return Skills(texts.concert_skill(), &MSkillTypeOne::concert_skill);
    case CardFilterType::SPECIAL_ATTACK:
      return {texts.card_bonus(),
              {{CardFilterBonus::EVENT, texts.event_bonus()},
               {CardFilterBonus::DROP_PLUS, texts.add_drop()},
               {CardFilterBonus::COIN_UP, texts.coin_up()},
               {CardFilterBonus::NONE, texts.no_card_bonus()}},
              true};
    // A type without a category here gives an empty one, with no label and no values.
    default:
      return {};
  }
}

FilterCategory CategoryOf(AssistCardFilterType type) {
  const auto& texts = MasterData::Texts();
  switch (type) {
    case AssistCardFilterType::IS_HAVE:
      // Here 1 is opened and 2 is not, the reverse of the numbers in CardFilterDialog's
      // FixedGroups.
      return {texts.state(), {{1, texts.already_opened()}, {2, texts.not_opened_yet()}}};
    case AssistCardFilterType::RARITY:
      return Rarities();
    case AssistCardFilterType::PROPERTY:
      return Attributes({"icon_zoku_11", "icon_zoku_12", "icon_zoku_13", "icon_zoku_14"});
    case AssistCardFilterType::PASSIVE_SKILL:
      return Skills(texts.passive_skill(), &MSkillTypeOne::passive_skill);
    default:
      return {};
  }
}

}  // namespace game
