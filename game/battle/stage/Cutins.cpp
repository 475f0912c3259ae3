/*
 * Wraps the cameras, sprites, films and bones of cut-ins so that a battle can fill and steer them.
 * Backgrounds turn ids, season and time into an address, and both kinds of address go through one
 * loading method. The wrappers look their parts up once, when they are made.
 */
#include "game/battle/stage/Cutins.h"

#include "game/assets/data/Address.h"

namespace game {

ENGINE_COMPONENT(FinaleCutinParam);

void FinaleCutinParam::Describe(Description& description) {
  description.Field("transparentShader", &FinaleCutinParam::m_TransparentShader);
}

// The bone's own pose stays as it is, so nothing adds up from frame to frame.
void SkeletonBoneSet::Update() const {
  if (!m_Skeleton) return;
  // Only the skeleton is checked, and m_Bone starts at -1, so the two have to be set together.
  BonePose pose = m_Skeleton->GetBone(m_Bone);
  pose.position.x += m_MoveX;
  m_Skeleton->DriveBone(m_Bone, pose);
  m_Skeleton->Advance(0);
}

// Starts out of sight. Hide switches off only the picture, not the player, and the node needs a
// Button as well.
SkillMovie::SkillMovie(const Node& obj) : m_Video(obj.Get<VideoPlayer>()), m_Texture(obj.Get<RawImage>()) {
  Hide();
  obj.Get<Button>()->SetEnabled(false);
}

CutinBg::CutinBg(const Node& parent)
    : m_Camera(parent.Need<Camera>("BgCamera")), m_Cutin(parent.Need<Sprite>("Bg/Cutin")) {}

CutinBg::CutinBg(const Node& parent, float depth) : CutinBg(parent) {
  m_Camera->SetDepth(depth);
}

void CutinBg::LoadCutin(const Loader& mgr, ReserveFuncGroup& reserve, std::string_view address) {
  // An empty address leaves the last picture standing; Clear is what takes it away.
  if (!address.empty()) mgr->LoadSprite(reserve, address, m_Cutin.Get());
}

void CutinBg::LoadCutin(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id, int season,
                        int time) {
  LoadCutin(mgr, reserve, Address::LiveBgTop(asset_id, top_id, season, time));
}

void CutinBg::LoadHomeTop(const Loader& mgr, ReserveFuncGroup& reserve, int asset_id, int top_id, int season,
                          int time) {
  LoadCutin(mgr, reserve, Address::HomeBgTop(asset_id, top_id, season, time));
}

}  // namespace game
