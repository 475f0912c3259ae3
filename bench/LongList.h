// A list of 500 items, filled by the screen whenever it moves: icon, frame, gauge and six texts a row.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// The list calls back into Fill through a lambda that holds this object's address, so a LongList
// must stay where it was made.
class LongList {
 public:
  static constexpr int ITEMS = 500, TEXTS = 6;

  LongList() {
    // The screen's UIOScrollView below refers to this template by its name.
    ProvideTemplate("Bench/Row", R"(
        <image name="Row" size="600 96"><UIOCommonButton/>
          <node name="Button">
            <image name="Normal"/><image name="Press"/>
            <image name="Icon" size="72 72"/><image name="Frame" size="80 80"/>
            <image name="Gauge" mode="filled" size="260 14"/>
            <text name="0" size="200 32"/><text name="1" size="200 32"/><text name="2" size="200 32"/>
            <text name="3" size="200 32"/><text name="4" size="200 32"/><text name="5" size="200 32"/>
          </node>
        </image>)");
    const Ref<Node> screen = Instantiate(ReadTemplate(R"(
        <node name="Screen">
          <camera name="Camera"/>
          <canvas name="Canvas" camera="Camera">
            <image name="Scroll" size="640 516">
              <ScrollArea content="Content" horizontal="false"/><UIOScrollView node="Bench/Row"/><RectMask/>
              <node name="Content" anchor="stretch top" size="0 0" pivot="0.5 1"><VerticalLayout spacing="12"/></node>
            </image>
          </canvas>
        </node>)",
                                                      "screen"));
    // Made ahead, so that filling a row formats no text.
    for (int i = 0; i < 50; ++i) m_Words.push_back(Format("晚安環線 第{0}站", i));
    for (int i = 0; i < 8; ++i)
      m_Icons.push_back(WholePicture(Texture::Create({1, 1, {255, 255, 255, 255}})));
    m_List.mUIOScrollView = screen->Find<UIOScrollView>("Canvas/Scroll");
    // Words and icons must be ready by now, since Fill takes them by index.
    m_List.Initialize(screen, ITEMS, [this](int, int item, Node& row) { Fill(item, row); }, {}, {}, 10);
  }

  // Fills the rows with the values they already have, for measuring a list in which nothing
  // changes.
  void Repaint() { m_List.Repaint(); }
  void Scroll() {
    // The step is 1/500 of the way: about 107 of 53,472 units, where a row with its spacing takes
    // 108. At the end the list jumps back to the top.
    m_Position = m_Position > 0.002f ? m_Position - 0.002f : 1;  // one row on
    m_List.SetNormalizedPosition(m_Position);
  }

 private:
  void Fill(int item, const Node& row) const {
    static constexpr const char* PATHS[TEXTS] = {"Button/0", "Button/1", "Button/2",
                                                 "Button/3", "Button/4", "Button/5"};
    for (int i = 0; i < TEXTS; ++i)
      row.Find<Label>(PATHS[i])->SetText(m_Words[static_cast<std::size_t>((item * 7 + i) % 50)]);
    row.Find<Image>("Button/Icon")->SetPicture(m_Icons[static_cast<std::size_t>(item % 8)]);
    row.Find<Image>("Button/Gauge")->SetFillAmount(static_cast<float>(item) / ITEMS);
    // Set at every filling, because the handler holds the number of the item that the row shows
    // now.
    row.Get<UIOCommonButton>()->SetOnClick([this, item] { m_Clicked = item; }).SetDragDistance(true, 20);
  }

  std::vector<std::string> m_Words;
  std::vector<PicturePtr> m_Icons;
  UIOScrollViewWrapper m_List;
  float m_Position = 1;
  // Mutable because the click handler is made in a const method and writes here.
  mutable int m_Clicked = 0;
};

}  // namespace game
