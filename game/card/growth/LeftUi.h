// The card at the left of the card scene, with its values now and after what is chosen.
#pragma once

#include "game/card/growth/ObjBase.h"

namespace game::growth {

// Its picture may reach the screen's edge; the numbers lie apart, inside the safe area.
struct CardLeft : NodeCardOne {
  CardLeft(Node& node, const Node& status);
};

class LeftUi : public ObjBase {
 public:
  LeftUi(Node& tf_, const Node& safe_tf_);

  CardLeft CardThumbnail;
  // Loads the pictures of a card into the thumbnail.
  engine::Callable<void(const HaveCard& card)> loadPictures;

  // Without an owned card none of these does anything.
  void setStatus(CardMode cardMode_, bool bTexture);  // with bTexture only picture and values
  void SetStatus(int melody, int rhythm, int harmony);
  void ShowLevel(const HaveCard& card);
  // As after `addExp` more experience from level `beforeLv`; gives the level reached. Below 0 it shows
  // `afterLv`.
  int SetDummyStatus(int beforeLv, int afterLv, int addExp);
  void PreviewLesson(int exp);
  void SetAfterStatus(int Limit, int Lv);  // after so many bloomings in all
  void SumAfterStatus(int melody, int rhythm, int harmony);
  void SetAfterLimitOverStatus(int more);

 private:
  void SetCard(const HaveCard& card);
  void FillGauge(const HaveCard& card, int level, int exp);

  std::pair<int, int> m_Picture;  // card and picture on show
};

}  // namespace game::growth
