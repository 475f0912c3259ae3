// The book of signed roof tiles: five hundred rows, of which only those in view exist.
#include <algorithm>
#include <cmath>
#include <set>

#include "engine/base/Format.h"
#include "engine/base/Step.h"
#include "engine/scene/Description.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/gallery/Served.h"

namespace game {

using namespace engine;

// Keeps a small ring of row nodes and gives them new items as the list scrolls. OnCreated builds
// them, Fill decides which items they show, and FillRow writes one row from the item number and
// m_Chosen.
class ListPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("area", &ListPage::m_Area);
    description.Field("row", &ListPage::m_Row);
    description.Field("cards", &ListPage::m_Cards);
    description.Field("card", &ListPage::m_Card);
    description.Method("OnTop", &ListPage::OnTop);
  }

  void OnCreated() override {
    const Ref<Node> content = m_Area->Content();
    // 500 rows at a pitch of 108, less the gap after the last one, make 53988.
    content->SetHeight(COUNT * PITCH - GAP);
    const Ref<ListPage> page(this);
    // Two more than fit whole, as a row may be cut off at both ends: a view 700 high gives 6 + 2 =
    // 8, and scrolled by 100 it does touch rows 0 to 7.
    const int shown = static_cast<int>(m_Area->GetNode()->Height() / PITCH) + 2;
    for (int place = 0; place < shown; ++place) {
      const Ref<Node> row = Instantiate(m_Row, content);
      // The handler keeps its place, not an item, because the item shown at a place changes; OnRow
      // looks it up.
      row->Get<Button>()->SetOnClick([page, place] {
        if (page) page->OnRow(place);
      });
      // -1 matches no item, so the first Fill writes the row whatever its item is.
      m_Rows.push_back({row, -1});
    }
    m_Area->AddOnMove([page](Vec2) {
      if (page) page->Fill();
    });
    Fill();
    StartRoutine(Enter());
    ShowCards();
  }

  void OnTop() { m_Area->SetVerticalPosition(1); }

 private:
  static constexpr int COUNT = 500;
  static constexpr float GAP = 12, PITCH = 96 + GAP;
  struct Row {
    Ref<Node> node;
    int item;
  };

  // Rows come in one frame apart.
  Step Enter() {
    // Fill has run by now, so a row appears with its contents in place.
    for (const Row& row : m_Rows) row.node->SetActive(false);
    for (std::size_t row = 0; row < m_Rows.size(); ++row) {
      m_Rows[row].node->SetActive(true);
      co_await NextFrame();
    }
  }

  // An item belongs to the place item % count, so a row that stays in range keeps its node. With 8
  // rows, moving from items 8-15 to 9-16 rewrites just place 0, which goes from item 8 to 16.
  void Fill() {
    const float above = m_Area->Content()->AnchoredPosition().y;
    const int count = static_cast<int>(m_Rows.size());
    // The clamp holds the range inside the list when the content is pulled past an end. It needs
    // count to be no larger than COUNT.
    const int first = std::clamp(static_cast<int>(std::floor(above / PITCH)), 0, COUNT - count);
    for (int item = first; item < first + count; ++item) {
      Row& row = m_Rows[static_cast<std::size_t>(item % count)];
      if (row.item == item) continue;
      row.item = item;
      // The position is that of the row's middle: item 2 in a row 96 high gets -216 - 48 = -264.
      row.node->SetAnchoredY(-PITCH * static_cast<float>(item) - row.node->Height() / 2);
      FillRow(*row.node, item);
    }
  }

  void FillRow(const Node& row, int item) const {
    static constexpr const char* FAMILIES[] = {"林", "陳", "方", "杜", "邱", "江",
                                               "高", "曹", "魏", "唐", "倪"};
    static constexpr const char* GIVEN[] = {"阿燈", "小浪", "春茶", "大勇", "晚晚", "靜書", "石階"};
    static constexpr const char* STOPS[] = {"燈塔街",   "魚市場", "山茶坡", "舊車廠",
                                            "花鐘公園", "海螺灘", "書塔口", "雲梯村"};
    static constexpr const char* FRAMES[] = {"art/kit/reward-n", "art/kit/reward-r", "art/kit/reward-sr",
                                             "art/kit/reward-ssr"};
    static constexpr const char* ICONS[] = {"art/emblem/music", "art/emblem/trust", "art/emblem/voice",
                                            "art/emblem/story", "art/emblem/poster"};
    const auto pick = [](const auto& list, int number) {
      return list[static_cast<std::size_t>(number) % std::size(list)];
    };
    // The factors share no divisor with the list lengths, so a full name comes back after 11 * 7 =
    // 77 items. Item 10 takes family 70 % 11 = 4 and given name 30 % 7 = 2.
    row.Need<Label>("Row/Title")->SetText(Format("{0}{1}", pick(FAMILIES, item * 7), pick(GIVEN, item * 3)));
    row.Need<Label>("Row/Note")->SetText(Format("在{0}上車，簽了一片瓦", pick(STOPS, item * 5)));
    row.Need<Label>("Row/Number")->SetText(std::to_string(item + 1));
    // Items whose number ends in 9 get the last frame, the others go round the first three: item 9
    // takes 3, item 11 takes 2.
    row.Need<Image>("Row/Reward/Frame")->SetPicture(LoadPicture(pick(FRAMES, item % 10 == 9 ? 3 : item % 3)));
    row.Need<Image>("Row/Reward/Icon")->SetPicture(LoadPicture(pick(ICONS, item)));
    // Set both ways, since the node may have shown a chosen item before.
    row.Need("Row/Chosen")->SetActive(m_Chosen.contains(item));
  }

  void OnRow(int place) {
    const Row& row = m_Rows[static_cast<std::size_t>(place)];
    // insert reports false for an item that is there already, and the click then takes it out
    // again.
    if (!m_Chosen.insert(row.item).second) m_Chosen.erase(row.item);
    FillRow(*row.node, row.item);
  }

  void ShowCards() {
    struct Card {
      const char* id;
      const char* attribute;
    };
    static constexpr Card CARDS[] = {
        {"0013000", "caihua"}, {"0033000", "qingli"},  {"0053000", "chouqing"}, {"0022000", "qingli"},
        {"0062000", "caihua"}, {"0072000", "qingli"},  {"0082000", "chouqing"}, {"0092000", "chouqing"},
        {"0011000", "caihua"}, {"0051000", "chouqing"}};
    static constexpr const char* FRAMES[] = {"art/kit/card-n", "art/kit/card-r", "art/kit/card-sr",
                                             "art/kit/card-ssr"};
    for (const Card& card : CARDS) {
      const Ref<Node> slot = Instantiate(m_Card, m_Cards), face = slot->Need("Button/CardFace");
      // The template has an empty state as well, so both sides are switched.
      slot->Need("Button/Empty")->SetActive(false);
      face->SetActive(true);
      face->Need("Picture")->GetOrAdd<ServedPicture>()->SetAddress(std::string("card_middle_") + card.id);
      // The fourth character has to be 0 to 3 to stay within FRAMES: "0022000" gives 2 and so
      // art/kit/card-sr.
      face->Need<Image>("Frame")->SetPicture(LoadPicture(FRAMES[card.id[3] - '0']));  // the rarity
      face->Need<Image>("Attribute")->SetPicture(LoadPicture(std::string("art/icon/attr-") + card.attribute));
      face->Need<Label>("Level")->SetText("Lv.1");
      const Ref<Node> chosen = slot->Need("Button/Chosen");
      // The active state of the mark is itself the record of the choice here; m_Chosen belongs to
      // the rows.
      slot->Get<Button>()->SetOnClick([chosen] { chosen->SetActive(!chosen->Active()); });
    }
  }

  Ref<ScrollArea> m_Area;
  TemplatePtr m_Row, m_Card;
  Ref<Node> m_Cards;
  std::vector<Row> m_Rows;
  // Kept by item, not by row, so a choice outlasts the reuse of its node.
  std::set<int> m_Chosen;
};
ENGINE_COMPONENT(ListPage);

}  // namespace game
