// How lists of cards are sorted and narrowed.
//
//   card_sort.dat, ascard_sort.dat   "version", "sort": "level", "order", "rarity": [3, 4], and the others
//   prof_sort.dat                    "sort": 2, "order"
//
// "order" is 0 for the lowest first. Files of the versions 0 and 1 hold the sort as an index, those of
// version 0 the chosen values as bits; they are written anew when they are read.
#include "game/player/AssistCardSortFilter.h"
#include "game/player/CardSortFilter.h"
#include "game/player/LocalFiles.h"
#include "game/player/LocalSave.h"
#include "game/player/ProfSortFilter.h"

namespace game::LocalSave {
namespace {

// Keeps the sorting and filters of card, assist card and profile lists. Both kinds of cards share
// the templates here: Save writes keys in words, LoadAfresh resets the filter and reads the file,
// and the loaders then take from it what its version allows. A card file of another version is
// saved again at the end, once the filter is complete. The profile list has a simpler file without
// a version, with the sort as a number.
constexpr char CARD_SORT[] = "card_sort.dat", ASSIST_CARD_SORT[] = "ascard_sort.dat",
               PROF_SORT[] = "prof_sort.dat";
constexpr int VERSION = 2;

// Copying such a list copies no elements. The lists below live as long as the program, so they can
// be passed by value.
template <class Type>
using Keys = std::initializer_list<std::pair<Type, const char*>>;

// These words are the file format: the enum may be renumbered, but changing a word makes a sort
// saved under the old one come back as RARITY.
const Keys<CardSortType> SortKeyList = {
    {CardSortType::RARITY, "rarity"},
    {CardSortType::LEVEL, "level"},
    {CardSortType::PERFORMANCE, "performance"},
    {CardSortType::HARMONY, "harmony"},
    {CardSortType::RHYTHM, "rhythm"},
    {CardSortType::MELODY, "melody"},
    {CardSortType::BLOOMING, "blooming"},
    {CardSortType::SKILLROAD, "skillroad"},
    {CardSortType::TRUST_LEVEL, "trust_level"},
    {CardSortType::CARD_SLOT, "card_slot"},
    {CardSortType::CHARA, "chara"},
    {CardSortType::SPECIAL_ATTACK, "special_attack"},
};
// The words become keys beside "version", "sort" and "order" in the same object, so a category
// must not take one of those names.
const Keys<CardFilterType> FilterKeyList = {
    {CardFilterType::RARITY, "rarity"},
    {CardFilterType::PROPERTY, "property"},
    {CardFilterType::ADDITIONAL_STYLE, "additional_style"},
    {CardFilterType::CHARA, "chara"},
    {CardFilterType::ACTIVE_SKILL, "active_skill"},
    {CardFilterType::PASSIVE_SKILL, "passive_skill"},
    {CardFilterType::CONCERT_SKILL, "concert_skill"},
    {CardFilterType::SPECIAL_ATTACK, "special_attack"},
};
const Keys<AssistCardSortType> AssistSortKeyList = {
    {AssistCardSortType::RARITY, "rarity"},           {AssistCardSortType::LEVEL, "level"},
    {AssistCardSortType::PERFORMANCE, "performance"}, {AssistCardSortType::HARMONY, "harmony"},
    {AssistCardSortType::RHYTHM, "rhythm"},           {AssistCardSortType::MELODY, "melody"},
    {AssistCardSortType::BLOOMING, "blooming"},       {AssistCardSortType::SKILLROAD, "skillroad"},
    {AssistCardSortType::CARD_SLOT, "card_slot"},
};
const Keys<AssistCardFilterType> AssistFilterKeyList = {
    {AssistCardFilterType::RARITY, "rarity"},
    {AssistCardFilterType::PROPERTY, "property"},
    {AssistCardFilterType::PASSIVE_SKILL, "passive_skill"},
};

template <class Filter>
void Save(const char* name, const Filter& filter, bool order, Keys<typename Filter::SortType> sorts,
          Keys<typename Filter::FilterType> categories) {
  JSON2Object json = Versioned(VERSION);
  const auto sort = std::ranges::find(sorts, filter.sortState_, [](const auto& key) { return key.first; });
  json.putString("sort", sort == sorts.end() ? "" : sort->second);
  // Stored the other way round: true, the lowest first, becomes 0. The loaders turn it back by
  // comparing with 0.
  json.putInt("order", !order);
  for (const auto& [type, key] : categories) {
    // A category without an entry is left out of the file, and ReadValues then leaves it as a new
    // filter has it.
    if (const auto* values = filter.filterState_.Find(type)) json.putJSON2Array(key, ToJSON2Array(*values));
  }
  SaveObject(Folder::GAME, name, json);
}

template <class Type>
Type SortNamed(const std::string& name, Keys<Type> sorts) {
  const auto sort =
      std::ranges::find(sorts, name, [](const auto& key) { return std::string_view(key.second); });
  // A word that the list doesn't know gives RARITY, so the rest of the file can still be used.
  return sort == sorts.end() ? Type::RARITY : sort->first;
}

// None without a file that can be read.
template <class Filter>
JSON2Object LoadAfresh(const char* name, Filter& filter, bool& order) {
  // Reset before anything is read, so the caller has a plain filter even when there is no file,
  // and no choice from before mixes with those of the file.
  filter = Filter();
  const JSON2Object json = LoadObject(Folder::GAME, name);
  // An object without a single entry counts as unreadable too; it would otherwise pass for a file
  // of version 0.
  const bool is_read = json && !json.nodes().empty();
  // A missing "order" reads as 0, which means lowest first. Asking is_read first makes the order
  // false when there is no file.
  order = is_read && json.getInt("order") == 0;
  return is_read ? json : JSON2Object(nullptr);
}

template <class Filter>
void ReadValues(const JSON2Object& json, Filter& filter, Keys<typename Filter::FilterType> categories) {
  for (const auto& [type, key] : categories) {
    // A missing key must not reach SetFlag, where it would replace the filter's own default with
    // an empty choice.
    if (json.has(key)) filter.SetFlag(type, ToIntHashSet(json.getJSON2Array(key)));
  }
}

}  // namespace

void SaveCardSort(const CardSortFilter& filter, bool order) {
  Save(CARD_SORT, filter, order, SortKeyList, FilterKeyList);
}
void LoadCardSort(CardSortFilter& filter, bool& order) {
  const JSON2Object json = LoadAfresh(CARD_SORT, filter, order);
  if (!json) return;
  const int version = json.getInt("version");
  if (version < VERSION) {
    // The versions 0 and 1 stored a position instead of a word, so the filter has to translate it.
    filter.SetSortTypeIndex(json.getInt("sort"));
  } else {
    filter.SetSortType(SortNamed(json.getString("sort"), SortKeyList));
  }
  if (version > 0) {
    ReadValues(json, filter, FilterKeyList);
  } else if (version == 0) {
    // Just these three categories are taken over from a file of version 0.
    for (const CardFilterType type :
         {CardFilterType::RARITY, CardFilterType::PROPERTY, CardFilterType::CHARA}) {
      // The result of the search is used unchecked, which works because all three types are in
      // FilterKeyList. Taking one out of that list would break this line.
      const char* key =
          std::ranges::find(FilterKeyList, type, [](const auto& one) { return one.first; })->second;
      // Read as a long because a mask with its highest bit set, 2147483648, does not fit into an
      // int.
      if (json.has(key)) filter.SetFlagBits(type, static_cast<unsigned>(json.getLong(key)));
    }
  }
  // Comes last, so that what is written already contains the converted values; the next load then
  // reads words and lists.
  if (version != VERSION) SaveCardSort(filter, order);
}

void SaveAssistCardSort(const AssistCardSortFilter& filter, bool order) {
  Save(ASSIST_CARD_SORT, filter, order, AssistSortKeyList, AssistFilterKeyList);
}
void LoadAssistCardSort(AssistCardSortFilter& filter, bool& order) {
  const JSON2Object json = LoadAfresh(ASSIST_CARD_SORT, filter, order);
  if (!json) return;
  const int version = json.getInt("version");
  // An index from an older file is not translated here, unlike in LoadCardSort: the sort stays as
  // a new filter has it. From version 0 the filters are not taken either, so just the order
  // survives.
  if (version >= VERSION) filter.SetSortType(SortNamed(json.getString("sort"), AssistSortKeyList));
  if (version > 0) ReadValues(json, filter, AssistFilterKeyList);
  if (version != VERSION) SaveAssistCardSort(filter, order);
}

void SaveProfCardSort(const ProfSortFilter& filter, bool order) {
  // The sort is stored as its number, so the values of ProfSortFilter::SortType must stay as they
  // are.
  SaveObject(Folder::GAME, PROF_SORT,
             Record({{"sort", static_cast<int>(filter.sortState)}, {"order", !order}}));
}
void LoadProfCardSort(ProfSortFilter& filter, bool& order) {
  const JSON2Object json = LoadObject(Folder::GAME, PROF_SORT);
  filter.SetSortType(json ? static_cast<ProfSortFilter::SortType>(json.getInt("sort"))
                          : ProfSortFilter::SortType::RARITY);
  // Without a file the order is false; the test of json is needed because a missing value would
  // read as 0 and give true.
  order = json && json.getInt("order") == 0;
}

}  // namespace game::LocalSave
