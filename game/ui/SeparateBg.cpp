/*
 * Binds the sprites, camera and animator of a layered background and fills the layers with
 * pictures. The loading methods that take numbers build an address and pass it to those that take
 * an address, which end in Load. Load adds the request to the caller's ReserveFuncGroup, and the
 * picture is set when its callback runs.
 */
#include "game/ui/SeparateBg.h"

#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"

namespace game {
namespace {

// Some layers are two pictures, one beside the other.
void Load(const SeparateBg::Loader& mgr, ReserveFuncGroup& reserve, std::string_view address,
          const Ref<Sprite>& first, const Ref<Sprite>& second = nullptr) {
  if (address.empty()) return;
  // The callback runs later, so it holds its own references to the sprites. Both halves of a layer
  // get the same picture, and a layer of one sprite leaves the second null.
  reserve.Add(mgr->ReserveLoadSprite(address, [first, second](const PicturePtr& picture) {
    for (const Ref<Sprite>& sprite : {first, second}) {
      if (sprite) sprite->SetPicture(picture);
    }
  }));
}

}  // namespace

// With a null parent all references stay empty; the other methods check for that before they touch
// a node.
SeparateBg::SeparateBg(Node* parentObj) : m_ParentObj(parentObj) {
  if (!parentObj) return;
  m_Camera = parentObj->Need<Camera>("BgCamera");
  m_Sky1 = parentObj->Need<Sprite>("Bg/Sky/1");
  m_Sky2 = parentObj->Need<Sprite>("Bg/Sky/2");
  m_Top = parentObj->Need<Sprite>("Bg/Top");
  m_Bot1 = parentObj->Need<Sprite>("Bg/Bot/1");
  m_Bot2 = parentObj->Need<Sprite>("Bg/Bot/2");
  m_SkyAnim = parentObj->Need<Animator>("Bg/Sky");
}

SeparateBg::SeparateBg(Node* parentObj, float depth) : SeparateBg(parentObj) {
  if (m_Camera) m_Camera->SetDepth(depth);
}

void SeparateBg::SetActive(bool isActive) {
  if (m_ParentObj) m_ParentObj->SetActive(isActive);
}

// Takes away the pictures but keeps the bindings, so the layers can be filled again. Loads already
// reserved are not called off here.
void SeparateBg::Clear() {
  for (const Ref<Sprite>& sprite : {m_Sky1, m_Sky2, m_Top, m_Bot1, m_Bot2}) {
    if (sprite) sprite->SetPicture(nullptr);
  }
}

void SeparateBg::SetSkyAnimSpeed(float speed) {
  if (m_SkyAnim) m_SkyAnim->SetSpeed(speed);
}

void SeparateBg::SetTop(PicturePtr sprite) {
  if (m_Top) m_Top->SetPicture(std::move(sprite));
}

void SeparateBg::LoadSky(const Loader& mgr, ReserveFuncGroup& reserve, Id address) {
  Load(mgr, reserve, address, m_Sky1, m_Sky2);
}
void SeparateBg::LoadLiveTop(const Loader& mgr, ReserveFuncGroup& reserve, Id address) {
  Load(mgr, reserve, address, m_Top);
}
void SeparateBg::LoadLiveBot(const Loader& mgr, ReserveFuncGroup& reserve, Id address) {
  Load(mgr, reserve, address, m_Bot1, m_Bot2);
}

void SeparateBg::LoadSky(const Loader& mgr, ReserveFuncGroup& reserve, int sky_id, int season, int time) {
  LoadSky(mgr, reserve, Address::LiveBgSky(sky_id, season, time));
}
void SeparateBg::LoadLiveTop(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id,
                             int season, int time) {
  LoadLiveTop(mgr, reserve, Address::LiveBgTop(asset_id, top_id, season, time));
}
void SeparateBg::LoadLiveBot(const Loader& mgr, ReserveFuncGroup& reserve, int bot_id, int time) {
  LoadLiveBot(mgr, reserve, Address::LiveBgBot(bot_id, time));
}
// Home and live scenery share the same sprites, so loading one replaces the other.
void SeparateBg::LoadHomeTop(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id,
                             int season, int time) {
  LoadLiveTop(mgr, reserve, Address::HomeBgTop(asset_id, top_id, season, time));
}
void SeparateBg::LoadHomeBot(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int bot_id,
                             int season, int time) {
  LoadLiveBot(mgr, reserve, Address::HomeBgBot(asset_id, bot_id, season, time));
}

}  // namespace game
