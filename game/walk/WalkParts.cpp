/*
 * Holds the pieces a walk is shown with: slots that tie a figure to its button, balloons, the
 * street's layered pictures and the gift's dialog. A slot gets its button from SetButton, follows
 * its figure in Update and merely records a tap in isPush. The street hands its loads to a group
 * and shifts the top layer to the wanted half. The dialog runs its whole course in one coroutine.
 */
#include "game/walk/WalkParts.h"

#include "game/assets/data/Address.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Objects.h"
#include "game/walk/WalkScene.h"
#include "game/walk/data/MWalkMapInit.h"

namespace game {

// --- Slots ---

WalkSlot::WalkSlot(Node* tf) : obj(tf), bt(tf->Need<Button>("Button")), sign(bt->Need("Sign")) {}

void WalkSlot::Init() {
  isInstFlag = isInitMtn = isPush = false;
  wait_time = init_pos_x = init_pos_y = 0;
  id = chara_id = index = target_index = -1;
}

// Clears the tap and the target but, unlike Init, keeps the figure and its index.
void WalkSlot::ChangeMapInit() {
  isPush = false;
  target_index = -1;
}

// The heroine has none: a tap there is meant for whoever she hides.
void WalkSlot::SetButton(int slot, int figure, float height) {
  index = slot;
  chara_id = figure;
  bt->GetNode()->SetActive(figure != WalkScene::HEROINE);
  bt->GetNode()->SetHeight(height);
  // The handler holds this slot's address, so the slot must not move or go away while the button
  // can be tapped.
  bt->SetOnClick([this] { isPush = true; });
}

void WalkSlot::SetButtonPos(Vec3 feet) {
  constexpr float SHADOW = 40;
  bt->GetNode()->SetLocalPosition({feet.x, feet.y - SHADOW, 0});
}

void WalkSlot::CutPerformance() {
  // The exchange lowers the flag, so a second call does nothing. While the flag is up, charaSpine
  // has to be there.
  if (std::exchange(isInstFlag, false)) charaSpine->isActionSeInitType_ = WalkScene::CUT_OFF;
}

void WalkSlot::Update(float time) {
  constexpr float MIX = 0.2f;
  if (!charaSpine || !charaSpineObj) return;
  charaSpine->Update(time, MIX);
  SetButtonPos(charaSpineObj->LocalPosition());
  sign->SetActive(charaSpine->isEmoconFlag_);
}

void WalkSlot::ReleaseSpine() {
  // From here on Update returns at once, so the slot can outlive its figure.
  charaSpine = nullptr;
  Util::DestroyGameObject(charaSpineObj);
}

// --- Balloons ---

WalkBalloon::WalkBalloon(Node* node)
    : obj(node),
      BalloonTriangle(node->Need("triangle")),
      Name(node->Need<Label>("NameFrame/Name")),
      Message(node->Need<Label>("Text")) {
  SetActive(false);
}

void WalkBalloon::SetName(const std::string& name) {
  Name->SetText(name);
  obj->Need("NameFrame")->SetActive(!name.empty());
}

void WalkBalloon::PlaceOver(Vec2 feet, float half) {
  constexpr float HALF_WIDTH = 270, MARGIN = 30, HEIGHT = 300, CORNER = 52;
  // With half 540 the balloon's middle stays within 240 of the centre. In a view too narrow for it
  // the bound is 0, which keeps std::clamp's limits in order and the balloon centred.
  const float furthest = std::max(0.f, half - MARGIN - HALF_WIDTH);
  const float x = std::clamp(feet.x, -furthest, furthest);
  obj->SetLocalPosition({x, feet.y + HEIGHT, 0});

  // With half 540, feet at 400 leave the balloon at 240 and the triangle 160 to its right, above
  // the feet. At 500 the tail would be 260, in the corner, so the triangle stops at 218.
  const float tail = feet.x - x;
  const bool isInCorner = std::abs(tail) + BalloonTriangle->Width() / 2 > HALF_WIDTH - CORNER;
  BalloonTriangle->SetLocalX(isInCorner ? std::copysign(HALF_WIDTH - CORNER, tail) : tail);
}

// --- The street ---

WalkSeparateBg::WalkSeparateBg(Node* parentObj, float depth)
    : SeparateBg(parentObj, depth),
      m_TopRender(parentObj->Need<Sprite>("Bg/Top")),
      m_Top2(parentObj->Need<Sprite>("Bg/Top/Top2")),
      m_Bot3(parentObj->Need<Sprite>("Bg/Bot/3")),
      m_Bot4(parentObj->Need<Sprite>("Bg/Bot/4")) {}

void WalkSeparateBg::AllClear() {
  InitMapLoad = false;
  Clear();
  for (const Ref<Sprite>& sprite : {m_Top2, m_Bot3, m_Bot4}) sprite->SetPicture(nullptr);
}

void WalkSeparateBg::Load(const MWalkMapInitOne& map, ReserveFuncGroup& reserve, const Loader& top,
                          const Loader& top2, const Loader& rest) {
  // The callback takes its own copy of the sprite, because the parameter is gone once show
  // returns.
  const auto show = [&](const Loader& loader, const std::string& address, Ref<Sprite> sprite) {
    reserve.Add(loader->ReserveLoadSprite(address, [sprite](const PicturePtr& picture) {
      if (sprite) sprite->SetPicture(picture);
    }));
  };
  LoadSky(rest, reserve, map.live_bg_sky, map.season, map.time_zone);
  show(top, Address::WalkBgTop(map.asset_id, map.live_bg_top, map.time_zone, 0), m_TopRender);
  show(top2, Address::WalkBgTop(map.asset_id, map.live_bg_top, map.time_zone, 1), m_Top2);
  LoadLiveBot(rest, reserve, map.live_bg_bot, map.time_zone);
  for (const Ref<Sprite>& sprite : {m_Bot3, m_Bot4})
    show(rest, Address::LiveBgBot(map.live_bg_bot, map.time_zone), sprite);
  SetTopPos(map.index);
  // Says that the loads were handed over, not that the pictures have arrived.
  InitMapLoad = true;
}

void WalkSeparateBg::SetTopPos(int half) {
  const float width = m_Top2->GetNode()->LocalPosition().x;  // the second picture begins where the first ends
  // With a width of 1000 the picture moves to -200 for half 0 and to -800 for any other value.
  // Top2 hangs below Top and moves along.
  m_TopRender->GetNode()->SetLocalX(half == 0 ? -width / 5 : -4 * width / 5);
}

// --- The gift ---

WalkItemDialog::WalkItemDialog(Node* root)
    : SimpleDialogBase(root), Icon(root->Need<RawImage>("window_011/Icon/icon_000_present")) {
  anim = root->Need<Animator>("window_011");
  SetActive(false);
}

void WalkItemDialog::SetItemText(std::string_view name) {
  anim->Need<Label>("txt_Info")->SetText(Format("已獲得{0}", name));
}

void WalkItemDialog::SetItemNum(int num) {
  anim->Need<Label>("Icon/txt_ItemNum_5")->SetText(Format("x{0}", num));
}

Step WalkItemDialog::Update() {
  co_await InAnim();
  // The wait for the button begins only when the entrance has ended.
  co_await WaitForOk(anim->Need<UIOCommonButton>("Btn_close/button_019_normal"));
  PlaySe(Se::CHOICE);
  co_await OutAnim();
}

}  // namespace game
