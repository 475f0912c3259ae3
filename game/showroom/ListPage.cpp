// The book of signed roof tiles: five hundred rows, of which only those in view exist.
#include <set>

#include "engine/base/Format.h"
#include "engine/scene/Description.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/showroom/Served.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// Two numbers must be kept apart here: baseID is a row that exists and is used again while
// scrolling, nodeID is the item it shows at the moment. m_Items leads from the first to the
// second. Choices and turned tiles are kept by item, so they stay with their tile when its row
// moves on to another.
class ListPage : public Component {
 public:
  static void Describe(Description& description) {
    description.Field("list", &ListPage::m_ListRoot);
    description.Field("cards", &ListPage::m_Cards);
    description.Field("card", &ListPage::m_Card);
    description.Method("OnTop", &ListPage::OnTop);
  }

  void OnCreated() override {
    m_List.mUIOScrollView = m_ListRoot->Need<UIOScrollView>("Scroll");
    // The second callback sizes m_Items, which Fill and Toggle index by baseID, so it has to run
    // before them. The -1 matches no item, so the first Fill of each row writes its contents in
    // full.
    m_List.Initialize(
        m_ListRoot, COUNT, [this](int baseID, int nodeID, Node& row) { Fill(baseID, nodeID, row); },
        [this](int nodes) { m_Items.assign(static_cast<std::size_t>(nodes), -1); },
        [this](int baseID, Node& row) { Bind(baseID, row); });
    ShowCards();
  }

  void OnTop() { m_List.SetPosition(0); }

 private:
  static constexpr int COUNT = 500;

  // The handlers keep baseID and not the item, because the row will stand for other items later;
  // Toggle looks the item up at the moment of the click.
  void Bind(int baseID, const Node& row) {
    row.Get<UIOCommonButton>()
        ->SetOnClick([this, baseID] { Toggle(m_Chosen, baseID); })
        .SetOnHold([this, baseID] { Toggle(m_Turned, baseID); }, true, 0.5f)
        .SetDragDistance(true, 20);
  }

  void Toggle(std::set<int>& items, int baseID) {
    const int item = m_Items[static_cast<std::size_t>(baseID)];
    // When insert finds the item already there, its second is false and the item is taken out
    // instead. One call thus serves both ways.
    if (!items.insert(item).second) items.erase(item);
    m_List.Repaint();
  }

  void Fill(int baseID, int nodeID, const Node& row) {
    int& item = m_Items[static_cast<std::size_t>(baseID)];
    // Names and pictures are written only when the row changes its item, which is stored in the
    // same step. The mark and the note below are set on every call, since Toggle changes them
    // while the item stays the same.
    if (item != nodeID) FillRow(row, item = nodeID);
    row.Need("Button/Chosen")->SetActive(m_Chosen.contains(item));
    row.Need<Label>("Button/Note")
        ->SetText(m_Turned.contains(item) ? "瓦片翻面了。背面寫著：不要翻。"
                                          : Format("在{0}上車，簽了一片瓦", StopOf(item)));
  }

  static const char* StopOf(int item) {
    static constexpr const char* STOPS[] = {"燈塔街",   "魚市場", "山茶坡", "舊車廠",
                                            "花鐘公園", "海螺灘", "書塔口", "雲梯村"};
    // 5 and 8 share no divisor, so eight items in a row get eight different stops: indices 0, 5,
    // 2, 7, 4, 1, 6, 3.
    return STOPS[static_cast<std::size_t>(item * 5) % std::size(STOPS)];
  }

  static void FillRow(const Node& row, int item) {
    static constexpr const char* FAMILIES[] = {"林", "陳", "方", "杜", "邱", "江",
                                               "高", "曹", "魏", "唐", "倪"};
    static constexpr const char* GIVEN[] = {"阿燈", "小浪", "春茶", "大勇", "晚晚", "靜書", "石階"};
    static constexpr const char* FRAMES[] = {"art/kit/reward-n", "art/kit/reward-r", "art/kit/reward-sr",
                                             "art/kit/reward-ssr"};
    static constexpr const char* ICONS[] = {"art/emblem/music", "art/emblem/trust", "art/emblem/voice",
                                            "art/emblem/story", "art/emblem/poster"};
    const auto pick = [](const auto& list, int number) {
      return list[static_cast<std::size_t>(number) % std::size(list)];
    };
    // Eleven family names and seven given names are stepped through at different paces, so a full
    // name comes back only after 77 items. Item 1 takes indices 7 and 3: 曹大勇.
    row.Need<Label>("Button/Title")
        ->SetText(Format("{0}{1}", pick(FAMILIES, item * 7), pick(GIVEN, item * 3)));
    row.Need<Label>("Button/Number")->SetText(std::to_string(item + 1));
    // Items 9, 19, 29 and so on get the last frame, the others go through the first three in turn:
    // item 4 gives 4 % 3 = 1, reward-r.
    row.Need<Image>("Button/Reward/Frame")
        ->SetPicture(LoadPicture(pick(FRAMES, item % 10 == 9 ? 3 : item % 3)));
    row.Need<Image>("Button/Reward/Icon")->SetPicture(LoadPicture(pick(ICONS, item)));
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
      slot->Need("Button/Empty")->SetActive(false);
      face->SetActive(true);
      face->Need("Picture")->GetOrAdd<ServedPicture>()->SetAddress(std::string("card_middle_") + card.id);
      // The fourth character of the id picks the frame and must be 0 to 3: "0013000" has a 3 there
      // and gets card-ssr.
      face->Need<Image>("Frame")->SetPicture(LoadPicture(FRAMES[card.id[3] - '0']));  // the rarity
      face->Need<Image>("Attribute")->SetPicture(LoadPicture(std::string("art/icon/attr-") + card.attribute));
      face->Need<Label>("Level")->SetText("Lv.1");
      const Ref<Node> chosen = slot->Need("Button/Chosen");
      // Each slot's handler holds its own mark, whose active state is the only record of the
      // choice.
      slot->Get<Button>()->SetOnClick([chosen] { chosen->SetActive(!chosen->Active()); });
    }
  }

  Ref<Node> m_ListRoot;
  UIOScrollViewWrapper m_List;
  std::vector<int> m_Items;  // for which each row stands
  std::set<int> m_Chosen, m_Turned;
  TemplatePtr m_Card;
  Ref<Node> m_Cards;
};
ENGINE_COMPONENT(ListPage);

}  // namespace game
