// The practice decks while the player changes them. Each has two forms: what is shown may be a lent costume,
// and what the server keeps never is.
#pragma once

#include "game/player/FreePracticeData.h"

namespace game {

class PracticeDeckDraft {
 public:
  using Deck = FreePracticeData::Deck;
  using Decks = engine::OrderedMap<int, Deck>;

  struct Changes {
    int activeDeckID = 0;  // 0: as before
    Decks decks;           // as the server keeps them

    bool IsEmpty() const { return activeDeckID == 0 && decks.IsEmpty(); }
  };

  PracticeDeckDraft();  // of the decks as they are stored

  int ActiveDeckID;

  Deck Shown(int deckID) const;  // five places, also of a deck that is not known
  bool IsComplete() const;

  // Whoever sits elsewhere in the active deck changes places with the one who sat here.
  void SetAvatarID(int slot, int avatar_id);
  // Five members by chance, those first who can still learn.
  void SetRandomAvatarID();
  Changes Save() const;

  static int CharaOf(int avatar_id);  // 0 for nobody
  // What a campaign dresses the character in, when the player has it; else 0.
  static int CampaignAvatarOf(int chara_id);

 private:
  void Put(int slot, int avatar_id, int inPlaceOfLent);

  Decks m_InAppearance, m_InActual;
};

}  // namespace game
