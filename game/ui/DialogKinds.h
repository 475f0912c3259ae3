// How the common dialogs look and how they are answered. Each dialog takes its own set over as a base, so
// that screens can name a kind without knowing the dialog: SimpleDialog::DialogType::CHECK.
#pragma once

namespace game {

enum class PRESS_STATE { DECISION = 0, CANCEL = 1, NUM = 2, NONE = 2 };

struct SimpleDialogKinds {
  enum class DialogType {
    NORMAL = 0,     // one button
    CHECK = 1,      // yes and no
    COMMON = 2,     // and a third one
    CHECK2 = 3,     // yes and no below a longer text
    NORMAL2 = 4,    // asks for a story
    NORMAL3 = 5,    // an event has ended
    CARD_ICON = 6,  // yes and no below a card
    POSTER = 7,     // below a poster
    NORMAL4 = 8,    // asks whether to open a story, which may be impossible
  };
  enum class Result { NONE = 0, OK = 1, NG = 2, COMMON = 3, DISABLE = 4 };
  enum class FedeType { IN_NORMAL = 0, IN_IMPORTANT = 1 };
  enum class SubTitleType { SUBTITLE = 0, CATEGORY = 1, TYPE = 2 };
};

struct NormalDialogKinds {
  enum class TYPE { NORMAL = 0, CHECK = 1 };
};

struct CheckDialogKinds {
  enum class RESULT { NONE = 0, OK = 1, CANCEL = 2 };
};

}  // namespace game
