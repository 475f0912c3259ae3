// What the player's own profile and the view of another player have in common: titles, the two cards, how far
// somebody has come, and her small figure.
#pragma once

#include <span>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/figure/SpineControl.h"
#include "game/frame/SubScene.h"

namespace game {

class ProfileScene : public SubScene {
 public:
  void Release() override;

 protected:
  using Node = engine::Node;
  using Plates = std::vector<Ref<engine::RawImage>>;

  struct ShownCard {
    int card_id = 0;  // one that no table knows leaves its place blank
    int image_no = 1;
    int level = 0;
  };
  struct Progress {
    int normal = 0, hard = 0;              // quests cleared
    engine::OrderedMap<int, int> stories;  // opened, by character
  };

  // Older servers know one title a player. Each gives the layout in use and hides the other.
  static Ref<Node> ChooseLayout(const Node& parent, const char* newer, const char* older);
  static Plates TitlePlates(const Node& layout, const std::string& path);
  void ShowTitles(const Plates& plates, std::span<const int> ids);

  void ShowFavoriteCard(const Node& picture, const Node& caption, const ShownCard& card);
  void ShowSupportCard(const Node& icon, engine::Label& name, engine::Label& chara, const ShownCard& card);
  void ShowAssistCard(Node& assist, int assist_card_id);
  void ShowProgress(const Node& page, const Progress& progress);

  // It is invisible at first.
  void CreateFigure(int costume, engine::Vec2 place, float scale);
  void SetFigureAlpha(float alpha);
  void ReleaseSDChara() { m_SDCharaSpine = nullptr; }

  SpineControl::Pointer m_SDCharaSpine;
};

// The heroine stands there and blinks, on a layer that her own camera shows.
SpineControl::Pointer CreateIdleHeroine(engine::Node* parent, int costume, int layer);

}  // namespace game
