// The words of scripts and what they stand for: scripts say "海浪", the game plays sound 2001. A word that is
// not listed stands for itself.
#pragma once

#include <string>
#include <string_view>

#include "game/util/Table.h"

namespace game {

struct MStoryExchangeDataOne {
  std::string type;  // what the word names
  std::string def_str;
  std::string conv_str;

  static void Columns(ColumnList<MStoryExchangeDataOne>& columns) {
    using One = MStoryExchangeDataOne;
    columns("type", &One::type)("def_str", &One::def_str)("conv_str", &One::conv_str);
  }
};

class MStoryExchangeData : public TableBase<MStoryExchangeData, MStoryExchangeDataOne> {
 public:
  using One = MStoryExchangeDataOne;
  using Words = OrderedMap<std::string, std::string>;

  std::string Exchange(std::string_view word) const { return exchangeDict_.Get(word, std::string(word)); }
  const Words& GetAll() const { return exchangeDict_; }
  const OrderedMap<std::string, Words>& GetTypes() const { return exchangeDict_Type_; }
  void Put(Row<One> one) {  // the first of equal words holds
    exchangeDict_.PutIfAbsent(one->def_str, one->conv_str);
    exchangeDict_Type_[one->type].PutIfAbsent(one->def_str, one->conv_str);
  }

 private:
  Words exchangeDict_;
  OrderedMap<std::string, Words> exchangeDict_Type_;
};

}  // namespace game
