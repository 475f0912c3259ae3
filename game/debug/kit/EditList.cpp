/*
 * Stretches a few rows over any number of items. Show has MakeRows clone enough rows to cover the
 * view, then hands Commit the callback that fills them. The scroll object reports a row and its
 * item to FillRow, which compares the item with m_Shown to tell the callback whether the row has
 * changed hands. MakeRows must come first, as it creates m_Scroll and clears the previous list.
 */
#include "game/debug/kit/EditList.h"

namespace game {

ENGINE_COMPONENT(EditList);

namespace {

constexpr float MARGIN = 10, SPACING = 10;
constexpr float BAR_ROOM = 26;
constexpr int SPARE_ROWS = 2;  // one above the view, one cut by its edges
constexpr int NO_ITEM = -1;

}  // namespace

void EditList::Clear() {
  ScrollObjectBase::Release(m_Scroll);
  m_Fill = nullptr;
  m_Shown.clear();
  m_Count = 0;
}

EditList::Nodes EditList::MakeRows(std::string_view rowTemplate, int count) {
  Clear();
  m_Count = count;
  const Vec2 view = GetNode()->Area().Size();
  m_Scroll = std::make_unique<SavingScrollObject>(GetNode(), view.x, view.y);
  m_Scroll->Padding(MARGIN, MARGIN).Spacing(SPACING);

  Nodes rows;
  const TemplatePtr original = LoadTemplate(std::string(rowTemplate));
  // The first row is made before the test, since only a real row gives the pitch. In a view 500
  // high, rows of 90 have a pitch of 100: 20 items get 5 + 2 rows, 3 items get 3 + 2.
  do {
    const Ref<Node> row = Instantiate(original, m_Scroll->GetObject()->Need("Content"));
    if (!row) break;
    // A finger that scrolls the list presses nothing.
    for (const Ref<UIOCommonButton>& button : row->GetAllBelow<UIOCommonButton>())
      button->SetDragDistance(true);
    // With the height held at 0 or more, the pitch is at least SPACING, so the division below
    // never meets zero.
    m_Pitch = std::max(row->Height(), 0.f) + SPACING;
    m_Scroll->AddObject(row, view.x - MARGIN - BAR_ROOM, row->Height(),
                        [this](int index, int item) { FillRow(index, item); });
    rows.push_back(row);
  } while (std::ssize(rows) < std::min(count, CeilToInt(view.y / m_Pitch)) + SPARE_ROWS);
  // NO_ITEM equals no index, so the first fill of a row counts as a change and runs `take`.
  m_Shown.assign(rows.size(), NO_ITEM);
  return rows;
}

void EditList::Commit(std::function<void(int, int, bool)> fill) {
  m_Fill = std::make_shared<std::function<void(int, int, bool)>>(std::move(fill));
  m_Scroll->ObjectCommit(m_Count, true);
  if (m_Scroll->ContentSize().y > m_Scroll->Size().y) m_Scroll->SetDebugScrollBar();
}

void EditList::FillRow(int row, int item) {
  // The copy shares ownership, so the callback outlives a Clear or Commit made from inside it.
  const auto fill = m_Fill;  // it may show another list
  if (fill) (*fill)(row, item, std::exchange(m_Shown[row], item) != item);
}

void EditList::ScrollTo(int item) {
  if (!m_Scroll) return;
  // Content shorter than the view would give a negative limit, which std::clamp must not get as
  // its upper bound.
  const float most = std::max(0.f, m_Scroll->ContentSize().y - m_Scroll->Size().y);
  m_Scroll->StopMovement();
  m_Scroll->SetContentPosition(0, std::clamp(m_Pitch * static_cast<float>(item), 0.f, most));
}

void EditList::SetScrollSensitivity(float units) {
  if (m_Scroll) m_Scroll->ScrollSensitivity(units);
}

EditRow::EditRow(Node& node)
    : button(node.Get<UIOCommonButton>()),
      ground(node.Need<Image>("Ground")),
      picture(node.Need<RawImage>("Image")),
      id(node.Need<Label>("ID")),
      name(node.Need<Label>("Name")),
      num(node.Need<Label>("Num")),
      expire(node.Need<Label>("Expire")) {}

}  // namespace game
