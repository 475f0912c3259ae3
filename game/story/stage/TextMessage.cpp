/*
 * Turns marked-up text into rows of labels, readings and picture signs, and types it by widening a
 * mask over each line. SetText and AddText pass through Append, which splits the lines, has Parse
 * cut each into styled pieces, lays these side by side and places the lines in the box. The text
 * is then fully open; SetMask closes it from a given line, and UpdateMask or SetFullOpen opens it
 * again. Line i of m_Lines belongs to lineMasks_[i], and the parts are pooled: counters tell how
 * many are in use, and leftovers are blanked, not destroyed. Prepare must have found the
 * template's parts before anything can be laid.
 */
#include "game/story/stage/TextMessage.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/scene/Description.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/data/MStoryDictionaryWordData.h"
#include "game/story/data/MStoryExchangeData.h"

namespace game {
namespace {

// GetHeight adds this once, whatever the number of lines.
constexpr float ROOM_ABOVE_SIGNS = 30;  // of the last line, for readings
constexpr float TO_NEXT_ICON = 50;

std::string BarsForLineEnds(std::string_view text) {
  // "\r\n" has to go first, or its "\r" would stay in the line: "a\r\nb\nc" becomes "a|b|c".
  return engine::ReplaceAll(engine::ReplaceAll(std::string(text), "\r\n", "|"), "\n", "|");
}

// The colours of the table are made for dark grounds. These are their like on paper.
engine::Color OnPaper(int colorType) {
  constexpr engine::Color EMPHASIS{0.769f, 0.271f, 0.227f}, CHOSEN{0.604f, 0.416f, 0.118f},
      MUTED{0.435f, 0.416f, 0.525f}, WORD{0.118f, 0.478f, 0.463f};
  switch (colorType) {
    case TextData::COLOR_EMPHASIZE:
      return EMPHASIS;
    case TextData::COLOR_SELECTED:
      return CHOSEN;
    case TextData::COLOR_NON_ACTIVE:
      return MUTED;
    case TextData::COLOR_WORD:
      return WORD;
    default:
      // Types without a paper colour of their own take the table's outline colour for their signs.
      return TextData::GetTextFrameColor(colorType);
  }
}

// The value carries the dictionary id of a word. The two clear colours matter just for
// COLOR_DIRECT_SET, where the markup sets them.
TextData Text(std::string_view text, int colorType = TextData::COLOR_DEF, int value = 0) {
  return {TextData::TEXT_DEF, std::string(text), colorType, value, engine::CLEAR, engine::CLEAR};
}

int Whole(const std::string& text) {
  return engine::ReadInt(text).value_or(0);
}

}  // namespace

ENGINE_COMPONENT(TextMessage);

// Prepare reads these values and fills in a small size below 1 or a line height of 0 from the
// template, so they must be set before it runs.
void TextMessage::Describe(engine::Description& description) {
  description.Field("smallSize", &TextMessage::FONT_SIZE_SMALL);
  description.Field("lineHeight", &TextMessage::lineSizeHeight_);
  description.Field("signSize", &TextMessage::m_SignSize);
  description.Field("isOnPaper", &TextMessage::m_IsOnPaper);
  description.Choice("place", &TextMessage::cardinalType_,
                     {{"left-top", CARDINAL_DEF},
                      {"left", CARDINAL_LEFT_CENTER},
                      {"top", CARDINAL_CENTER_UP},
                      {"block", CARDINAL_CENTER},
                      {"right-top", CARDINAL_RIGHT_UP},
                      {"right", CARDINAL_RIGHT_CENTER},
                      {"middle", CARDINAL_CENTER_DISP_ALIG}});
}

void TextMessage::Prepare() {
  if (isAwaked_) return;
  // Set before the parts are looked for, so a template lacking one isn't searched again. Its pools
  // then stay empty, which Append checks.
  isAwaked_ = true;
  const Ref<engine::Node> mask = Need("LineMask1");
  const Ref<engine::Label> text = Need<engine::Label>("LineMask1/Text1");
  const Ref<engine::Label> ruby = Need<engine::Label>("LineMask1/Ruby1");
  const Ref<engine::RawImage> emoji = Need<engine::RawImage>("LineMask1/Emoji1");
  if (!mask || !text || !ruby || !emoji) return;

  text->SetWraps(false), ruby->SetWraps(false);
  FONT_SIZE_DEFAULT = engine::ToInt(text->FontSize());
  if (FONT_SIZE_SMALL < 1) FONT_SIZE_SMALL = FONT_SIZE_DEFAULT;
  if (lineSizeHeight_ == 0) lineSizeHeight_ = mask->Height();
  // Kept apart from lineSizeHeight_, which ResetText overwrites, so that LineHeight can still give
  // the first distance.
  lineHeight_ = lineSizeHeight_;
  defaultTextColor_ = text->GetColor();
  defaultOutlineColor_ = text->OutlineColor();
  emoji->SetAlpha(0);

  m_MaskOriginal = engine::Clone(mask);
  m_MaskOriginal->SetName("LineMask");
  m_MaskOriginal->SetActive(false);
  // The copy brought the first line's label, reading and sign along. Further lines need a bare
  // mask, as their parts come from the pools.
  for (const Ref<engine::Node>& part : m_MaskOriginal->Children()) engine::Destroy(part);
  // The template's own parts are the first of each pool and the pattern that later copies are made
  // from.
  lineMasks_.push_back(mask);
  texts_.push_back({text});
  rubys_.push_back(ruby);
  emojis_.push_back(emoji);
}

// --- The text ---

void TextMessage::SetText(std::string_view text, bool isLog) {
  Prepare();
  m_Tapped = -1;
  dictionaryIDs_.clear();
  m_Lines.clear();
  // Puts all pooled parts back in use from the first on, without destroying any.
  m_TextCount = m_RubyCount = m_EmojiCount = 0;
  Append(text, isLog);
}

int TextMessage::AddText(std::string_view text, bool isLog) {
  Prepare();
  return Append(text, isLog);
}

int TextMessage::Append(std::string_view text, bool isLog) {
  // Also guards the pools' first entries, which PlaceText and Next copy from.
  if (texts_.empty()) return 0;  // a template without its parts
  const std::size_t first = m_Lines.size();
  // Counts just the lines of this call, so SetLineSec times the added message and not the whole
  // novel.
  totalLineWidth_ = 0;
  for (std::string& line : engine::Split(BarsForLineEnds(text), "|")) {
    m_Lines.push_back({std::move(line), 0, lineSizeHeight_});
    LayLine(m_Lines.size() - 1, isLog);
    totalLineWidth_ += m_Lines.back().width;
  }
  // Widens the gap to the next message: with a distance of 42 and a margin of 20 the last line
  // feeds 62. GetHeight leaves the last feed out, so the margin doesn't raise a block that ends
  // here.
  m_Lines.back().feed += marginHeight_;

  // Labels left from a longer text must lose their touch and word as well, or an invisible word
  // could still be tapped.
  for (std::size_t i = m_TextCount; i < texts_.size(); ++i) {
    texts_[i].label->SetText("");
    texts_[i].label->SetCatchesTouches(false);
    texts_[i].word = -1;
  }
  for (std::size_t i = m_RubyCount; i < rubys_.size(); ++i) rubys_[i]->SetText("");
  for (std::size_t i = m_EmojiCount; i < emojis_.size(); ++i) emojis_[i]->SetAlpha(0);
  // Opens every line in full and closes masks beyond the text. A caller that wants typing calls
  // SetMask afterwards.
  for (std::size_t i = 0; i < lineMasks_.size(); ++i) Open(i, i < m_Lines.size() ? m_Lines[i].width : 0);
  viewLineIdx_ = static_cast<int>(m_Lines.size());
  PlaceLines();
  return static_cast<int>(first);
}

// Gives the lines with their markup, joined by "\r\n" whichever break they came with.
std::string TextMessage::GetText() const {
  std::vector<std::string> lines;
  for (const Line& line : m_Lines) lines.push_back(line.text);
  return engine::Join(lines, "\r\n");
}

int TextMessage::CheckLine(std::string_view text) {
  const std::vector<std::string> lines = engine::Split(BarsForLineEnds(text), "|");
  // Works on the raw text, so a line holding nothing but a tag counts too. "a||b" gives 2.
  return static_cast<int>(
      std::ranges::count_if(lines, [](const std::string& line) { return !line.empty(); }));
}

// --- Markup ---

void TextMessage::Parse(std::string_view line, const Run& style, bool isLog, std::vector<Run>& pieces,
                        std::vector<Ruby>& rubies) const {
  const auto add = [&](TextData piece) {
    // Empty text makes no piece, but a picture sign has no text either and must pass.
    if (piece.textStr_.empty() && piece.category_ == TextData::TEXT_DEF) return;
    pieces.push_back({std::move(piece), style.isSmall});
  };
  const auto plain = [&](std::string_view text) {
    TextData piece = style.data;
    piece.textStr_ = text;
    add(std::move(piece));
  };
  const auto parse_in = [&](std::string_view text, int colorType) {
    // Starts from a fresh colour, so an inner colour tag replaces the outer one, while small size
    // is handed on.
    Parse(text, {Text("", colorType), style.isSmall}, isLog, pieces, rubies);
  };
  // Each round takes the plain text before a tag, then the tag with its content. A tag without "]"
  // or without its end tag stops the parsing: what came before is kept, the rest of the line is
  // not laid.
  while (!line.empty()) {
    const std::size_t open = line.find('[');
    plain(line.substr(0, open));
    if (open == std::string_view::npos) return;
    const std::size_t close = line.find(']', open);
    if (close == std::string_view::npos) return;
    const std::vector<std::string> tag = engine::Split(line.substr(open + 1, close - open - 1), " ");
    const std::string end = "[/" + tag[0] + "]";
    // Finds the nearest end tag of that name, so a tag can hold others but not one of its own
    // kind.
    const std::size_t last = line.find(end, close);
    if (last == std::string_view::npos) return;
    const std::string content(line.substr(close + 1, last - close - 1));
    line.remove_prefix(last + end.size());

    const std::string& name = tag[0];
    const std::string parameter = tag.size() > 1 ? tag[1] : "";
    if (name == "ルビ") {
      const std::size_t slash = content.find('/');
      const std::string target = content.substr(0, slash);
      if (slash != std::string::npos && !target.empty()) {
        // The index is that of the piece plain adds next, so this must come first, and the target
        // must not be empty or no such piece would follow. "漢字/かんじ" puts かんじ over 漢字.
        rubies.push_back({pieces.size(), content.substr(slash + 1)});
      }
      plain(target);
    } else if (name == "用語") {
      add(Word(content, isLog));
    } else if (name == "人物文字色") {
      // A parameter of 12 gives COLOR_CHARA + 12; a missing or unreadable one gives COLOR_CHARA
      // itself.
      parse_in(content, TextData::COLOR_CHARA + Whole(parameter));
    } else if (name == "強調") {
      parse_in(content, TextData::COLOR_EMPHASIZE);
    } else if (name == "縮小") {
      // Keeps the colour around it and changes the size alone.
      Parse(content, {style.data, true}, isLog, pieces, rubies);
    } else if (name == "選択済") {
      parse_in(content, TextData::COLOR_SELECTED);
    } else if (name == "非アクティブ") {
      parse_in(content, TextData::COLOR_NON_ACTIVE);
    } else if (name == "文字色") {
      Run colored = style;
      // An unreadable colour leaves the outer style in place. The second parameter is the outline,
      // which is clear if not given.
      if (engine::Color::Parse(parameter, colored.data.color_)) {
        colored.data.textColorType_ = TextData::COLOR_DIRECT_SET;
        colored.data.frameColor_ = engine::CLEAR;
        if (tag.size() > 2) engine::Color::Parse(tag[2], colored.data.frameColor_);
      }
      Parse(content, colored, isLog, pieces, rubies);
    } else if (name == "外字") {
      // The content is the number of a cell in the sheet, which PlaceSign cuts out.
      add({TextData::TEXT_EMOJI, "", TextData::COLOR_DEF, Whole(content), engine::CLEAR, engine::CLEAR});
    }
  }
}

// Goes from the key through the exchange table to an id, and from there to the name that is shown;
// where either step finds nothing, the key itself is shown. In the log the word has the plain
// colour, and since PlaceText knows words by their colour, it can't be tapped there.
TextData TextMessage::Word(const std::string& key, bool isLog) const {
  const int color = isLog ? TextData::COLOR_DEF : TextData::COLOR_WORD;
  const MasterData* tables = MasterData::Get();
  const std::string* id =
      tables && tables->mStoryExchangeData ? tables->mStoryExchangeData->GetAll().Find(key) : nullptr;
  if (!id) return Text(key, color);
  const Row<MStoryDictionaryWordData::One> row =
      MasterData::Find(&MasterData::mStoryDictionaryWordData, Whole(*id));
  return Text(row ? row->name_ : key, color, Whole(*id));
}

// --- Laying a line out ---

engine::Color TextMessage::ColorOf(const TextData& piece) const {
  switch (piece.textColorType_) {
    case TextData::COLOR_DEF:
      return defaultTextColor_;
    case TextData::COLOR_DIRECT_SET:
      return piece.color_;
    default:
      // Paper changes the colour of the signs alone; OutlineOf takes the table's outline on either
      // ground.
      return m_IsOnPaper ? OnPaper(piece.textColorType_) : TextData::GetTextColor(piece.textColorType_);
  }
}

engine::Color TextMessage::OutlineOf(const TextData& piece) const {
  switch (piece.textColorType_) {
    case TextData::COLOR_DEF:
      return defaultOutlineColor_;
    case TextData::COLOR_DIRECT_SET:
      return piece.frameColor_;
    default:
      return TextData::GetTextFrameColor(piece.textColorType_);
  }
}

void TextMessage::LayLine(std::size_t index, bool isLog) {
  // Append lays lines in rising order, so at most one mask is lacking at a time.
  if (index >= lineMasks_.size()) {
    const Ref<engine::Node> mask = engine::Clone(m_MaskOriginal);
    mask->SetName("LineMask" + std::to_string(index + 1));
    lineMasks_.push_back(mask);
  }
  const Ref<engine::Node> mask = lineMasks_[index];
  std::vector<Run> pieces;
  std::vector<Ruby> rubies;
  Parse(m_Lines[index].text, {Text(""), false}, isLog, pieces, rubies);

  float x = 0;
  // One entry for each piece, in the same order, because Ruby::target is an index into the pieces.
  std::vector<engine::Vec2> spans;  // of the pieces: where they begin and how wide they are
  for (const Run& piece : pieces) {
    const bool is_sign = piece.data.category_ == TextData::TEXT_EMOJI;
    const float width = is_sign ? PlaceSign(piece.data.val_, mask, x) : PlaceText(piece, mask, x);
    spans.emplace_back(x, width);
    x += width;
  }
  m_Lines[index].width = x;

  for (const Ruby& ruby : rubies) {
    const Ref<engine::Label> label = Next(rubys_, m_RubyCount, "Ruby", mask);
    label->SetText(ruby.text);
    label->SetColor(defaultTextColor_);
    const float width = label->PreferredWidth();
    label->GetNode()->SetWidth(width);
    // Centres the reading over its piece: at x 100 and 60 wide, a reading of 40 starts at 110 and
    // one of 80 at 90, overlapping the neighbours.
    label->GetNode()->SetAnchoredX(spans[ruby.target].x + (spans[ruby.target].y - width) / 2);
  }
}

template <class T>
engine::Ref<T> TextMessage::Next(std::vector<Ref<T>>& pool, std::size_t& count, const char* name,
                                 engine::Node* mask) {
  // Grows the pool when all its parts are in use. The copy is made from the first part, so the
  // pool must not be empty.
  if (count == pool.size()) {
    const Ref<engine::Node> copy = engine::Clone(pool[0]->GetNode());
    copy->SetName(name + std::to_string(count + 1));
    pool.push_back(copy->Get<T>());
  }
  const Ref<T> part = pool[count++];
  // A reused part may hang under the mask of another line from the text before.
  part->GetNode()->SetParent(mask);
  return part;
}

float TextMessage::PlaceText(const Run& run, engine::Node* mask, float x) {
  const TextData& piece = run.data;
  if (m_TextCount == texts_.size()) {
    const Ref<engine::Node> copy = engine::Clone(texts_[0].label->GetNode());
    copy->SetName("Text" + std::to_string(m_TextCount + 1));
    texts_.push_back({copy->Get<engine::Label>()});
  }
  // Taken after the push_back above, which may move the elements and would leave an earlier
  // reference dangling.
  Piece& place = texts_[m_TextCount++];
  engine::Label& label = *place.label;
  const Ref<engine::Node> node = label.GetNode();
  node->SetParent(mask);
  label.SetText(piece.textStr_);
  label.SetFontSize(static_cast<float>(run.isSmall ? FONT_SIZE_SMALL : FONT_SIZE_DEFAULT));
  label.SetColor(ColorOf(piece));
  label.SetOutline(label.OutlineWidth(), OutlineOf(piece));

  const bool isWord = piece.textColorType_ == TextData::COLOR_WORD;
  place.word = isWord ? piece.val_ : -1;
  // A reused label may still carry the button of an earlier word; switching touches off keeps that
  // one silent.
  label.SetCatchesTouches(isWord);
  if (isWord) {
    const bool isKnown = MasterData::Find(&MasterData::mStoryDictionaryWordData, piece.val_) != nullptr;
    // Each id is listed once, and just if the dictionary has a row for it.
    if (isKnown && !std::ranges::count(dictionaryIDs_, piece.val_)) dictionaryIDs_.push_back(piece.val_);
    // The id is copied because the piece is gone once the line is laid. The tap is merely noted
    // here, until CheckTapDictionary fetches it.
    node->GetOrAdd<engine::Button>()->SetOnClick([this, id = piece.val_] { m_Tapped = id; });
  }
  // Measured after text and size are set, as it depends on both.
  const float width = label.PreferredWidth();
  node->SetWidth(width);
  node->SetAnchoredX(x);
  return width;
}

float TextMessage::PlaceSign(int cell, engine::Node* mask, float x) {
  const Ref<engine::RawImage> image = Next(emojis_, m_EmojiCount, "Emoji", mask);
  const engine::TexturePtr& sheet = image->GetTexture();
  // Without a usable sheet or sign size the sign takes up no room, and the division below is
  // avoided.
  if (!sheet || m_SignSize.x < 1 || m_SignSize.y < 1) return 0;
  const float width = m_SignSize.x / static_cast<float>(sheet->Width());
  const float height = m_SignSize.y / static_cast<float>(sheet->Height());
  // At least 1, as a sign wider than the sheet would give 0 columns and a division by zero.
  const int columns = std::max(1, sheet->Width() / engine::ToInt(m_SignSize.x));
  // Cells count from the top left, but texture height runs from the bottom. In a sheet of 256 by
  // 128 with signs of 64, cell 5 is column 1 of row 1: x 0.25, y 1 - 0.5 * 2 = 0.
  image->SetTextureArea({width * static_cast<float>(cell % columns),
                         1 - height * static_cast<float>(cell / columns + 1), width, height});
  // Unused signs are hidden by an alpha of 0, so a reused one needs its full colour back.
  image->SetColor(engine::WHITE);
  image->GetNode()->SetAnchoredX(x);
  return image->GetNode()->Width();
}

// --- The box ---

void TextMessage::PlaceLines() {
  if (lineMasks_.empty()) return;
  const float width = GetBoxWidth(), height = GetBoxHeight();
  const float widest = GetWidth(), block = GetHeight();
  float down = 0;
  for (std::size_t i = 0; i < m_Lines.size(); ++i) {
    // Positions count from the middle of the box with y upwards; this start is its top left
    // corner.
    float x = -width / 2, y = height / 2;
    switch (cardinalType_) {
      case CARDINAL_DEF:
        break;
      case CARDINAL_LEFT_CENTER:
        y = block / 2;
        break;
      case CARDINAL_CENTER_UP:
        x = -m_Lines[i].width / 2;
        break;
      case CARDINAL_CENTER:
        // Moves the block as a whole, with its lines flush left: lines of 200 and 100 both start
        // at -100. CARDINAL_CENTER_DISP_ALIG centres each by itself, at -100 and -50.
        x = -widest / 2, y = block / 2;
        break;
      case CARDINAL_RIGHT_UP:
        // The widest line touches the right edge, and the shorter ones start where it starts.
        x = width / 2 - widest;
        break;
      case CARDINAL_RIGHT_CENTER:
        x = width / 2 - widest, y = block / 2;
        break;
      case CARDINAL_CENTER_DISP_ALIG:
        x = -m_Lines[i].width / 2, y = block / 2;
        break;
    }
    lineMasks_[i]->SetAnchoredPosition({x, y - down});
    // Each line keeps the feed it was laid with, so messages with different distances can stand in
    // one box.
    down += m_Lines[i].feed;
  }
}

void TextMessage::SetDefaultColor(const engine::Color& text, const engine::Color& outline) {
  Prepare();
  // Reaches text laid from now on; labels already placed keep their colours.
  defaultTextColor_ = text;
  defaultOutlineColor_ = outline;
}

void TextMessage::SetCardinalType(CardinalType type) {
  cardinalType_ = type;
  PlaceLines();
}

void TextMessage::ResetText(float lineDistance, float lastMargin) {
  Prepare();
  // Read when a line is laid, so the call belongs before SetText and doesn't move lines already
  // there.
  lineSizeHeight_ = lineDistance;
  marginHeight_ = lastMargin;
}

float TextMessage::LineHeight() {
  Prepare();
  return lineHeight_;
}

void TextMessage::SetBoxPos(float x, float y) {
  GetNode()->SetAnchoredPosition({x, y});
}

void TextMessage::SetBoxWidth(float width, bool isPlace) {
  // The placing can be put off when another call that places the lines follows.
  GetNode()->SetWidth(std::max(width, 0.0f));
  if (isPlace) PlaceLines();
}

void TextMessage::SetBoxHeight(float height, bool isPlace) {
  GetNode()->SetHeight(std::max(height, 0.0f));
  if (isPlace) PlaceLines();
}

float TextMessage::GetBoxWidth() const {
  return GetNode()->Width();
}
float TextMessage::GetBoxHeight() const {
  return GetNode()->Height();
}

float TextMessage::GetWidth(int line) const {
  return line >= 0 && line < static_cast<int>(m_Lines.size()) ? m_Lines[line].width : 0;
}

float TextMessage::GetWidth() const {
  float widest = 0;
  for (const Line& line : m_Lines) widest = std::max(widest, line.width);
  return widest;
}

float TextMessage::GetHeight() const {
  // The last line counts as font size plus ROOM_ABOVE_SIGNS, each one before it as its feed. Three
  // lines of feed 42 at size 30 give 60 + 84 = 144; no lines at all give 60.
  float height = static_cast<float>(FONT_SIZE_DEFAULT) + ROOM_ABOVE_SIGNS;
  // Written as i + 1 < size because size - 1 would wrap around for an empty text.
  for (std::size_t i = 0; i + 1 < m_Lines.size(); ++i) height += m_Lines[i].feed;
  return height;
}

int TextMessage::GetFontSize() {
  Prepare();
  return FONT_SIZE_DEFAULT;
}

// --- Typing ---

void TextMessage::Open(std::size_t line, float width) {
  // A width of 0 switches the whole line off, so an empty line is never active.
  lineMasks_[line]->SetActive(width > 0);
  lineMasks_[line]->SetWidth(width);
}

void TextMessage::SetMask(int line) {
  viewLineIdx_ = std::max(line, 0);
  // Drops the progress of the page before, which would otherwise open part of this one at once.
  maskWid_ = 0;
  for (std::size_t i = viewLineIdx_; i < m_Lines.size(); ++i) Open(i, 0);
}

bool TextMessage::UpdateMask(float seconds) {
  if (IsOpen()) return false;
  float speed = LINE_WIDTH;
  if (lineSec_ > 0) {
    // The width of the last laid page spread over lineSec_, so long and short pages take the same
    // time. This overrides the reader's speed.
    speed = totalLineWidth_ / lineSec_;
  } else if (const UserData* user = UserData::Get()) {
    speed *= user->config.text_speed == 0 ? 0.5f : user->config.text_speed == 2 ? 1.5f : 1.0f;
  }
  maskWid_ += speed * seconds;
  // What one line doesn't use goes on to the next: with lines of 300 and 200 and 350 to spend, the
  // first opens fully and the second by 50. A line without width is passed at once.
  while (!IsOpen()) {
    const float width = m_Lines[viewLineIdx_].width;
    Open(viewLineIdx_, std::min(maskWid_, width));
    if (maskWid_ < width) break;
    maskWid_ -= width;
    ++viewLineIdx_;
  }
  // True also when this call opened the last line; the call after it returns false.
  return true;
}

void TextMessage::SetFullOpen() {
  // Goes on from the line being typed, as those before it are open already.
  for (; !IsOpen(); ++viewLineIdx_) Open(viewLineIdx_, m_Lines[viewLineIdx_].width);
}

int TextMessage::GetViewTextIdx() const {
  // Gives 0 when nothing is being typed, not the full number of signs.
  if (IsOpen() || FONT_SIZE_DEFAULT < 1) return 0;
  int signs = 0;
  // An estimate from widths, as if each sign were as wide as the default size: at size 30, a
  // finished line of 300 and 95 of the next give 10 + 3 = 13.
  for (int i = 0; i < viewLineIdx_; ++i) signs += engine::ToInt(m_Lines[i].width) / FONT_SIZE_DEFAULT;
  return signs + engine::ToInt(maskWid_ / static_cast<float>(FONT_SIZE_DEFAULT));
}

engine::Vec2 TextMessage::GetNextIconPos() const {
  if (m_Lines.empty() || lineMasks_.empty()) return {0, 0};
  const engine::Node& last = *lineMasks_[m_Lines.size() - 1];
  // To the right by the widest line's width, not the last one's, and down by half of the last
  // line's mask. It holds for the lines as last placed.
  return last.AnchoredPosition() + engine::Vec2(GetWidth() + TO_NEXT_ICON, -last.Height() / 2);
}

// --- Words that can be looked up ---

int TextMessage::CheckTapDictionary() {
  // Hands the tap out once and puts -1 back, which means that no word was tapped.
  return std::exchange(m_Tapped, -1);
}

// Lasts until text is laid anew, when PlaceText sets the touches again. A tap not yet fetched is
// dropped too.
void TextMessage::NonActiveDictionary() {
  for (const Piece& piece : texts_) piece.label->SetCatchesTouches(false);
  m_Tapped = -1;
}

void TextMessage::UpdateDictionaryWordColor(int id, float seconds) {
  // Once the word is closed, one more pass runs to give every word its full alpha back; after that
  // the call costs nothing.
  if (id < 0 && !m_Blinks) return;
  m_Blinks = id >= 0;
  // Wraps at COLOR_TIMER, and starts from 0 for the next word so that it begins at full strength.
  m_BlinkTime = m_Blinks ? std::fmod(m_BlinkTime + seconds, COLOR_TIMER) : 0;
  // Falls from 1 to 0.2 at a quarter of COLOR_TIMER and is back at 1 at half of it.
  const float faded = 1 - 0.8f * std::sin(m_BlinkTime * 2 * std::numbers::pi_v<float>);
  for (const Piece& piece : texts_) {
    if (piece.word >= 0) piece.label->SetAlpha(m_Blinks && piece.word == id ? faded : 1);
  }
}

}  // namespace game
