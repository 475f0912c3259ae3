// The list of all tools: a few rows from one template stand for any number of items.
//
//   <use template="Prefab/Debug/EditList" name="Window" inset="40 30 40 150"/>
//
//   m_List->Show<EditRow>(EditRow::TEMPLATE, ids.size(),
//                         [this](EditRow& row, int item) { ... },    // texts, picture, handlers
//                         [this](EditRow& row, int item) { ... });   // what changes while it is shown
//
// A row is any record that is made from its node. Rows become as wide as the list.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/SavingScrollObject.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class EditList : public engine::Component {
 public:
  template <class Row>
  using Fill = std::function<void(Row& row, int item)>;

  // From the top. `take` runs when a row comes to stand for another item, so it may load pictures and bind
  // buttons without disturbing a press; `refresh` runs for every shown row in every frame.
  template <class Row>
  void Show(std::string_view rowTemplate, std::size_t count, Fill<Row> take, Fill<Row> refresh = {});
  void Clear();

  int Count() const { return m_Count; }
  void ScrollTo(int item);  // as near to the top as it goes
  void SetScrollSensitivity(float units);

 private:
  using Nodes = std::vector<engine::Ref<engine::Node>>;

  Nodes MakeRows(std::string_view rowTemplate, int count);
  void Commit(std::function<void(int row, int item, bool isOther)> fill);
  void FillRow(int row, int item);

  std::unique_ptr<SavingScrollObject> m_Scroll;
  std::shared_ptr<std::function<void(int, int, bool)>> m_Fill;
  std::vector<int> m_Shown;  // the item of each row
  int m_Count = 0;
  float m_Pitch = 0;  // from one row to the next
};

// The common row: a picture or a banner, a number, a name with a note below it, and an amount.
struct EditRow {
  static constexpr char TEMPLATE[] = "Prefab/Debug/EditRow";
  static constexpr char BANNER_TEMPLATE[] = "Prefab/Debug/EditRowBanner";  // with room for a wide picture
  static constexpr engine::Color PLAIN{1, 1, 1, 1};
  static constexpr engine::Color CURRENT{250 / 255.f, 245 / 255.f, 168 / 255.f, 1};  // also of the chosen tab
  static constexpr engine::Color EXPIRED{152 / 255.f, 148 / 255.f, 148 / 255.f, 1};

  explicit EditRow(engine::Node& node);

  engine::Ref<UIOCommonButton> button;
  engine::Ref<engine::Image> ground;  // takes the tint
  engine::Ref<engine::RawImage> picture;
  engine::Ref<engine::Label> id, name, num, expire;
};

template <class Row>
void EditList::Show(std::string_view rowTemplate, std::size_t count, Fill<Row> take, Fill<Row> refresh) {
  const Nodes nodes = MakeRows(rowTemplate, static_cast<int>(count));
  const auto rows = std::make_shared<std::vector<Row>>();
  rows->reserve(nodes.size());  // no record moves, so handlers may point to it
  for (const engine::Ref<engine::Node>& node : nodes) rows->emplace_back(*node);
  Commit([=](int row, int item, bool isOther) {
    if (isOther && take) take((*rows)[row], item);
    if (refresh) refresh((*rows)[row], item);
  });
}

}  // namespace game
