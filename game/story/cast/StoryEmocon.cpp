/*
 * Shows a sign by switching on the child node that bears its number, after moving the whole node
 * to the character's head. Set clears the old sign through End2 first, while End only raises a
 * flag that OnUpdate turns into End2.
 */
#include "game/story/cast/StoryEmocon.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryEmoconData.h"

namespace game {

ENGINE_COMPONENT(StoryEmocon);

void StoryEmocon::Set(int type, Vec2 chara_base_pos) {
  // This also drops a pending End, which would otherwise put out the new sign at the next update.
  // A type without a child node therefore leaves nothing shown.
  End2();
  const Ref<Node> sign = Find(Format("{0}", type));
  if (!sign) return;
  type_ = type;
  const MasterData* tables = MasterData::Get();
  const Vec3 offset = tables && tables->mStoryEmoconData ? tables->mStoryEmoconData->GetPos(type) : Vec3(0);
  const Ref<Node> chara = GetNode()->Parent();
  // The upper edge is added to the height: a base of 10, an offset of 20 and an edge at 300 give
  // 330.
  const float top = chara && chara->HasRect() ? chara->Area().Max().y : 0;
  GetNode()->SetLocalPosition({chara_base_pos.x + offset.x, chara_base_pos.y + offset.y + top, 0});
  sign->SetActive(true);
}

void StoryEmocon::SetFace(TexturePtr face) {
  const Ref<RawImage> picture =
      Find<RawImage>(Format("{0}/Character", static_cast<int>(EMOCON_CHARA_BALOON)));
  if (picture) picture->SetTexture(std::move(face));
}

void StoryEmocon::SetAlpha(float alpha) {
  if (const Ref<CanvasGroup> group = Get<CanvasGroup>()) group->SetAlpha(alpha);
}

void StoryEmocon::End2() {
  type_ = EMOCON_NONE;
  isFinish_ = false;
  for (const Ref<Node>& sign : GetNode()->Children()) sign->SetActive(false);
}

void StoryEmocon::OnUpdate() {
  if (isFinish_) End2();
}

}  // namespace game
