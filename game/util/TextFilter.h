// Cuts a text down to one class of characters, and lists such classes:
//
//   TextFilter::Digit("a1b2")                      "12"
//   TextFilter(text).Print().Number().Text()       one after the other
//   CharacterList().AddHira().AddFullSpace().List()
#pragma once

#include <set>
#include <string>
#include <string_view>

namespace game {

// Holds one text and narrows it step by step. Each chained call replaces m_Text with what the
// static filter of the same name keeps, so a character dropped by one step is gone for the next.
class TextFilter {
 public:
  // A sign in front, blanks before it left out, and digits.
  static std::string Number(std::string_view text);
  static std::string Digit(std::string_view text);
  static std::string XDigit(std::string_view text);
  static std::string Alphabet(std::string_view text);
  static std::string AlNum(std::string_view text);
  static std::string Graph(std::string_view text);  // what ASCII can print, without the space
  static std::string Print(std::string_view text);  // with it

  explicit TextFilter(std::string text) : m_Text(std::move(text)) {}
  const std::string& Text() const { return m_Text; }
  // The parameter type of Apply picks the static overload that takes a view, not this member.
  TextFilter& Number() { return Apply(Number); }
  TextFilter& Digit() { return Apply(Digit); }
  TextFilter& XDigit() { return Apply(XDigit); }
  TextFilter& Alphabet() { return Apply(Alphabet); }
  TextFilter& AlNum() { return Apply(AlNum); }
  TextFilter& Graph() { return Apply(Graph); }
  TextFilter& Print() { return Apply(Print); }

 private:
  TextFilter& Apply(std::string (*filter)(std::string_view)) {
    // The filter reads m_Text through a view but returns a new string, so the old text is replaced
    // only after the reading is over.
    m_Text = filter(m_Text);
    return *this;
  }

  std::string m_Text;
};

// Collects 16-bit units in a set, so ranges may overlap or be added twice without leaving
// duplicates.
class CharacterList {
 public:
  using Characters = std::set<char16_t>;

  CharacterList() = default;
  explicit CharacterList(Characters list) : m_List(std::move(list)) {}
  const Characters& List() const { return m_List; }

  CharacterList& AddNumber() { return Add(u'+', u'+').Add(u'-', u'-').AddDigit(); }
  CharacterList& AddDigit() { return Add(u'0', u'9'); }
  CharacterList& AddXDigit() { return AddDigit().Add(u'A', u'F').Add(u'a', u'f'); }
  CharacterList& AddAlphabet() { return Add(u'A', u'Z').Add(u'a', u'z'); }
  CharacterList& AddAlNum() { return AddAlphabet().AddDigit(); }
  CharacterList& AddGraph() { return Add(u'!', u'~'); }
  CharacterList& AddPrint() { return Add(u' ', u'~'); }
  CharacterList& AddHira() { return Add(u'ぁ', u'ん'); }
  // The long vowel mark ー (U+30FC) lies beyond ヶ (U+30F6) and is not taken.
  CharacterList& AddFullKana() { return Add(u'ァ', u'ヶ'); }
  CharacterList& AddHalfKana() { return Add(u'\uFF61', u'\uFFA0'); }
  // One unbroken range, so the signs between digits and letters, such as ： and ＠, come with it.
  CharacterList& AddFullAlphameric() { return Add(u'０', u'ｚ'); }
  CharacterList& AddFullSpace() { return Add(u'\u3000', u'\u3000'); }

 private:
  // Both ends belong to the range. `last` must stay below 0xFFFF, where ++character would wrap to
  // 0 and the loop would never end.
  CharacterList& Add(char16_t first, char16_t last) {
    for (char16_t character = first; character <= last; ++character) m_List.insert(character);
    return *this;
  }

  Characters m_List;
};

}  // namespace game
