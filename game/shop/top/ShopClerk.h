// Who keeps the kiosk once the player has come by her stop. Until then nothing is seen or heard of her.
#pragma once

#include <initializer_list>
#include <memory>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/story/cast/StoryCharacter.h"

namespace game {

class ShopClerk {
 public:
  using Lines = std::vector<int>;  // types of system voices, of which she picks one
  static inline const Lines ShopIn{165, 166}, ShopBuy{167, 168}, ShopOtokuisama{169, 170}, ShopEnd{171, 172},
      ShopCommon{173, 174, 175}, ShopOsusume{176}, ShopSet{178}, ShopSbscNon{180, 181}, ShopSubscLimit{183},
      ShopSbsc{184, 185};

  static bool IsPresent();

  ShopClerk(const engine::Node& canvas, std::shared_ptr<SvrAssetManager> loader);
  engine::Step Load();
  void ListenToTaps();
  engine::Step Move(std::string state);  // "In" or "Out", with her balloon
  void Update();                         // after each frame
  void Release() { StoryCharacter_.Release(); }

  void Say(const Lines& lines);
  void SetBuyVoice();

 private:
  StoryCharacter StoryCharacter_;
  engine::Ref<engine::Node> m_CharaRect, MessageObj;
  engine::Ref<engine::Animator> StoryWuAnim, RightFukidasi;
  engine::Ref<engine::Label> MessageText;
  std::optional<float> m_RestX;  // known from her coming on
};

}  // namespace game
