// A screen full of list rows that are filled anew in every frame, as most screens of the game do it.
#include "bench/Bench.h"
#include "engine/base/Format.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace {

// The path tables below must keep up with these counts: a raised count without new paths leaves
// null pointers at the end of its table, and a lowered one does not compile.
constexpr int ROWS = 24, ICONS = 8, BUTTONS = 4, TEXTS = 10;

// 83 nodes a row, so that the screen has 2,000.
class RefilledList {
 public:
  RefilledList() {
    // Each icon is a texture of its own, though all are a single pixel in size.
    for (int i = 0; i < ICONS; ++i)
      m_Icons.push_back(WholePicture(Texture::Create({1, 1, {255, 255, 255, 255}})));
    for (int i = 0; i < TEXTS; ++i) m_Names.push_back(Format("晚安環線 第{0}站", i));
    const Ref<Node> screen = Instantiate(ReadTemplate(R"(
      <node name="Screen"><camera name="Camera"/><canvas name="Canvas" camera="Camera"><node name="List"/></canvas></node>)",
                                                      "screen"));
    // The template is read once, and all 24 rows are made from it.
    const TemplatePtr row = ReadTemplate(RowText(), "row");
    for (int i = 0; i < ROWS; ++i) m_Rows.push_back(Instantiate(row, screen->Find("Canvas/List")));
  }

  // Every text is another one than the time before.
  void FillWithNewTexts() {
    ++m_Round;
    for (std::size_t row = 0; row < m_Rows.size(); ++row) {
      for (int i = 0; i < TEXTS; ++i) {
        // The step of 31 gives a label another number in each round: text 3 of row 2 shows 31 + 23
        // = 54 first, then 85. Another label may have shown 85 before.
        m_Rows[row]
            ->Find<Label>(TEXT_PATHS[i])
            ->SetText(Format("晚安環線 {0}", m_Round * 31 + static_cast<int>(row) * TEXTS + i));
      }
    }
  }

  // Texts and pictures are the ones made in the constructor, the same in each call; only the click
  // handlers are made anew.
  void Fill() {
    int number = 0;
    for (const Ref<Node>& row : m_Rows) {
      ++number;
      for (int i = 0; i < TEXTS; ++i)
        row->Find<Label>(TEXT_PATHS[i])->SetText(m_Names[static_cast<std::size_t>(i)]);
      for (int i = 0; i < ICONS; ++i)
        row->Find<Image>(ICON_PATHS[i])->SetPicture(m_Icons[static_cast<std::size_t>(i)]);
      for (int i = 0; i < BUTTONS; ++i) {
        // The handler keeps a plain pointer to this list and its own copy of the row's number, 1
        // to 24. It may run only while the list still stands where it was.
        row->Find<Button>(BUTTON_PATHS[i])->SetOnClick([this, number] { m_Clicked = number; });
      }
    }
  }

 private:
  static constexpr const char* TEXT_PATHS[TEXTS] = {"Texts/0", "Texts/1", "Texts/2", "Texts/3", "Texts/4",
                                                    "Texts/5", "Texts/6", "Texts/7", "Texts/8", "Texts/9"};
  static constexpr const char* ICON_PATHS[ICONS] = {"Icons/0", "Icons/1", "Icons/2", "Icons/3",
                                                    "Icons/4", "Icons/5", "Icons/6", "Icons/7"};
  static constexpr const char* BUTTON_PATHS[BUTTONS] = {"Buttons/0", "Buttons/1", "Buttons/2", "Buttons/3"};

  // The sum for one row: 1 for itself, 11 for texts, 9 for icons, 1 + 4 * 3 = 13 for buttons with
  // their two pictures, and 49 for the frame.
  static std::string RowText() {
    std::string xml = R"(<image name="Row" size="600 80">)";
    // The index goes into `open` through Format(), while `close` is added as it stands.
    const auto group = [&xml](const char* name, int count, const char* open, const char* close) {
      xml += Format(R"(<node name="{0}">)", name);
      for (int i = 0; i < count; ++i) xml += Format(open, i) + close;
      xml += "</node>";
    };
    group("Texts", TEXTS, R"(<text name="{0}" size="200 30">)", "</text>");
    group("Icons", ICONS, R"(<image name="{0}" size="40 40">)", "</image>");
    group("Buttons", BUTTONS, R"(<image name="{0}" size="40 40">)",
          R"(<Button/><image name="Normal"/><image name="Press" active="false"/></image>)");
    group("Frame", 48, R"(<node name="{0}">)", "</node>");
    return xml + "</image>";
  }

  std::vector<PicturePtr> m_Icons;
  std::vector<std::string> m_Names;
  std::vector<Ref<Node>> m_Rows;
  int m_Clicked = 0;
  int m_Round = 0;
};

}  // namespace

BENCH(ui_refill_unchanged, "ms", 0.2) {
  frame::SetDrawing(false);
  RefilledList list;
  list.Fill();
  // The first fill and its frame come before the timing, as there the contents are still new to
  // the rows.
  frame::Run(bench::FRAME);
  return bench::Milliseconds([&list] {
    list.Fill();
    frame::Run(bench::FRAME);
  });
}

BENCH(ui_refill_allocations, "allocations", 0) {
  frame::SetDrawing(false);
  RefilledList list;
  return bench::MostAllocations([&list] {
    list.Fill();
    frame::Run(bench::FRAME);
  });
}

BENCH(ui_refill_changed, "ms", 0.45) {
  frame::SetDrawing(false);
  RefilledList list;
  return bench::Milliseconds([&list] {
    list.FillWithNewTexts();
    frame::Run(bench::FRAME);
  });
}
