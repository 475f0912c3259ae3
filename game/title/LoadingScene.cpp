#include "game/title/LoadingScene.h"

#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MLoadingTips.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

void LoadingScene::Describe(Description& description) {
  description.Field("speedX", &LoadingScene::m_ScrollSpeed_x);
  description.Field("speedY", &LoadingScene::m_ScrollSpeed_y);
}

void LoadingScene::SetUp() {
  const Ref<Camera> camera = Need<Camera>("Camera/UICamera");
  camera->SetDepth(camera->Depth() + Util::LargestCameraDepth());
  const Ref<Node> loading = Need("UICanvas/loading");
  m_ScrollRect = loading->Need("bg_still");
  m_Place = m_ScrollRect->Need<Image>("still");
  m_Sky = m_ScrollRect->Need<Image>("sky");
  m_BlackBack = loading->Need<Image>("black_back");
  m_TipsTxt = loading->Need<Label>("loading_large/tips/txt_tips");
  m_LoadingNum = loading->Need<Label>("loading_large/loading_l_gauge/loadingNum");
  m_Gauge = loading->Need<Gauge>("loading_large/loading_l_gauge/gauge");
  m_BackInvalid = Need<Animator>("UICanvas/Front/copy_dialog");
  m_BackInvalid->Need<Label>("txt_Info")->SetText(STR_TABLE::LOAD_INVALID_BACKKEY());
  UpdateLargeDownloading(0);
  if (const auto& tips = MasterData::Get()->mLoadingTips) {
    for (const auto& [id, tip] : tips->GetAll()) m_LoadingInfo.push_back({tip->info, tip->bg_id});
  }
}

Step LoadingScene::InitLargeLoading() {
  ShowInfo(0);
  SetStart(MoveType::NANAME);
  co_await NextFrame();
  co_await Root::Get()->FadeIn();
}

void LoadingScene::UpdateLargeDownloading(float progress) {
  m_Gauge->SetValue(progress);
  m_LoadingNum->SetText(Format(STR_TABLE::SYS_FMT_PERCENT(), ToInt(progress * 100)));
}

Step LoadingScene::Drive() {
  co_await Forever();
}

// --- Places and advice ---

void LoadingScene::ShowInfo(std::size_t id) {
  if (m_LoadingInfo.empty()) return;
  infoID = id % m_LoadingInfo.size();
  const LoadingInfo& info = m_LoadingInfo[infoID];
  m_TipsTxt->SetText(ReplaceAll(info.text, "|", "\n"));
  m_Place->SetPicture(LoadPicture(Format("loading/bg/bg_talk_{0:000000000}", info.bg_id)));
  const std::string sky = Format("loading/bg_sky/bg_talk_{0:000000000}_sky", info.bg_id);
  const bool isOutside = !resources::FindFile(sky, {"png"}).empty();
  m_Sky->GetNode()->SetActive(isOutside);
  if (isOutside) m_Sky->SetPicture(LoadPicture(sky));
}

void LoadingScene::SetStart(MoveType type) {
  constexpr Vec2 NANAME_INIT_POS(-320, -15), YOKO_INIT_POS(-320, -240);
  m_Type = type;
  m_ScrollRect->SetAnchoredPosition(type == MoveType::NANAME ? NANAME_INIT_POS : YOKO_INIT_POS);
}

bool LoadingScene::MoveOn() {
  const Ref<Node> frame = m_ScrollRect->Parent();
  const Vec2 room((m_ScrollRect->Width() - frame->Width()) / 2,
                  (m_ScrollRect->Height() - frame->Height()) / 2);
  const float down = m_Type == MoveType::NANAME ? m_ScrollSpeed_y : 0;
  const Vec2 next = m_ScrollRect->AnchoredPosition() + Vec2(m_ScrollSpeed_x, -down) * clock::FrameSeconds();
  if (next.x > room.x || next.y < -room.y) return false;
  m_ScrollRect->SetAnchoredPosition(next);
  return true;
}

// What fades moves by steps of a frame.
void LoadingScene::Pass() {
  switch (m_Phase) {
    case Phase::MOVE:
      if (!MoveOn()) m_Phase = Phase::REMOVE_TEXT;
      m_BlackAlpha = std::max(m_BlackAlpha - 0.005f, 0.f);
      if (m_BlackAlpha < 0.5f) m_TextAlpha = std::min(m_TextAlpha + 0.05f, 1.f);
      break;
    case Phase::REMOVE_TEXT:
      m_TextAlpha = std::max(m_TextAlpha - 0.1f, 0.f);
      if (m_TextAlpha == 0) m_Phase = Phase::FADEOUT;
      break;
    case Phase::FADEOUT:
      m_BlackAlpha = std::min(m_BlackAlpha + 0.02f, 1.f);
      if (m_BlackAlpha < 1) break;
      ShowInfo(infoID + 1);
      SetStart(m_Type == MoveType::NANAME ? MoveType::YOKO : MoveType::NANAME);
      m_Phase = Phase::MOVE;
      break;
  }
}

void LoadingScene::OnUpdate() {
  if (Util::IsPressEscape() && m_BackInvalid->HasEnded()) {
    Sound::instance_->PlaySe(Sound::Se::DISABLE);
    m_BackInvalid->Play("up_1", 0);
  }
  Pass();
  m_TipsTxt->SetAlpha(m_TextAlpha);
  m_BlackBack->SetAlpha(m_BlackAlpha);
}

ENGINE_COMPONENT(LoadingScene);

}  // namespace game
