// Lists that grow, grids that break anew, remarks as wide as their words.
#include "engine/scene/Description.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"

namespace game {

class LayoutPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("list", &LayoutPage::m_List);
    description.Field("row", &LayoutPage::m_Row);
    description.Field("grid", &LayoutPage::m_Grid);
    description.Field("columns", &LayoutPage::m_Columns);
    description.Method("OnMore", &LayoutPage::OnMore);
    description.Method("OnLess", &LayoutPage::OnLess);
  }

  void OnCreated() override {
    for (int row = 0; row < 3; ++row) OnMore();
    const Ref<GridLayout> grid = m_Grid;
    // The slider hands over a float and the cast cuts off its fraction, so 3.7 gives three
    // columns. The handler holds the grid itself and needs nothing of the page.
    m_Columns->SetOnChange([grid](float columns) { grid->SetColumns(static_cast<int>(columns)); });
  }

  void OnMore() {
    static constexpr const char* NAMES[] = {"溫小路", "丁亮", "阮大海", "葉穀雨", "馬達芬", "鍾曼"};
    // The count of rows is also the index of the next name: with three rows there, the next is
    // NAMES[3], 葉穀雨. This holds as long as the list node has no other children. At six rows the
    // names are used up and nothing is added.
    const int count = m_List->ChildCount();
    if (count == static_cast<int>(std::size(NAMES))) return;
    Instantiate(m_Row, m_List)->Need<Label>("Label")->SetText(NAMES[count]);
  }
  void OnLess() { Destroy(m_List->Child(m_List->ChildCount() - 1)); }

 private:
  Ref<Node> m_List;
  TemplatePtr m_Row;
  Ref<GridLayout> m_Grid;
  Ref<Slider> m_Columns;
};
ENGINE_COMPONENT(LayoutPage);

}  // namespace game
