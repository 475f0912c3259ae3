/*
 * Shows the pages of one guide pattern and steps through them as the player taps. Create
 * instantiates the prefab and starts the pattern, which puts up page 0. The waiting routines then
 * alternate between WaitPush, which waits for one tap, and Next, which moves m_Page on and shows
 * the new page. m_Page may reach the size of m_List, which means that all pages are done. With an
 * empty list the waits end at once.
 */
#include "game/ui/FacialMessage.h"

#include "engine/base/Log.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/master/MasterData.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(FacialMessage);

Ref<FacialMessage> FacialMessage::Create(int pattern_id) {
  // Read before the prefab exists, so that its own camera does not count towards the largest
  // depth.
  const float front = Util::LargestCameraDepth();
  const Ref<Node> node = Util::InstantiateGameObject("Prefab/Tutorial/FacialMessage");
  const Ref<FacialMessage> message = node ? node->GetOrAdd<FacialMessage>() : nullptr;
  if (!message) return nullptr;
  message->SetDepth(front + 1);
  message->Start(pattern_id);
  return message;
}

void FacialMessage::OnCreated() {
  m_Camera = Need<Camera>("UICamera");
  m_BaseRect = Need("UICanvas/Base");
  m_Bg = Need<Image>("UICanvas/BgButton");
  m_BgButton = Need<Button>("UICanvas/BgButton");
  const auto bind = [this](const char* name) -> Side {
    const Ref<Node> side = m_BaseRect->Need(name);
    return {side, side->Need<Image>("FaceImage"), side->Need<Label>("Window/Text"),
            side->Need("Window/Next")};
  };
  m_Left = bind("Left");
  m_Right = bind("Right");
}

void FacialMessage::Release() {
  Destroy(GetNode());
}

void FacialMessage::Start(int pattern_id) {
  const std::shared_ptr<MFacialMessage> table =
      MasterData::IsCreate() ? MasterData::Get()->mFacialMessage : nullptr;
  m_PatternID = pattern_id;
  if (table) m_List = table->Get(pattern_id);
  m_ExistList = !m_List.empty();
  // An unknown pattern shows the pages of pattern 0 with the requested number below the text.
  // Without a table the list stays empty and nothing is put up.
  if (table && !m_ExistList) {
    LogWarning("There is no guide pattern {0}", pattern_id);
    m_List = table->Get(0);
  }
  ShowPage();
}

void FacialMessage::ShowPage() {
  if (m_Page >= m_List.size()) return;
  const MFacialMessage::One& page = *m_List[m_Page];
  m_BaseRect->SetAnchoredPosition({page.pos_x, page.pos_y});
  const bool isLeft = page.vector == 0;
  m_Left.m_Obj->SetActive(isLeft);
  m_Right.m_Obj->SetActive(!isLeft);
  const Side& side = isLeft ? m_Left : m_Right;
  side.m_FaceIcon->SetPicture(LoadPicture(
      Format("2D/AtlasImage/TutorialAtlas/tutorial_cha{0:00}_{1:00}", page.chara_id, page.emotion_id)));
  side.m_Text->SetText(m_ExistList ? page.text : Format("{0}\n指定編號={1}", page.text, m_PatternID));
}

void FacialMessage::ShowNextMark(bool isShown) {
  for (const Side& side : {m_Left, m_Right}) side.m_NextMark->SetActive(isShown);
}

// Past the end ShowPage changes nothing, so the last page stays visible: of three pages, the third
// call moves m_Page from 2 to 3 and returns false.
bool FacialMessage::Next() {
  ++m_Page;
  ShowPage();
  return m_Page < m_List.size();
}

Step FacialMessage::CreateAndWait(int pattern_id, float alpha, Ref<SubScene> scene) {
  const Ref<FacialMessage> message = Create(pattern_id);
  if (!message) co_return;
  message->SetBgColorAlpha(alpha);
  co_await message->WaitPushAll(scene);
  message->Release();
}

Step FacialMessage::WaitPush(Ref<SubScene> scene) {
  if (m_Page >= m_List.size()) co_return;
  // Cleared before the handler is set, or the tap that ended the previous wait would end this one
  // too.
  m_IsPushed = false;
  ShowNextMark(true);
  m_BgButton->SetOnClick([this] { m_IsPushed = true; });
  while (!m_IsPushed) {
    if (scene && Util::IsPressEscape()) co_await scene->AppExitDialogStep();
    co_await NextFrame();
  }
  PlaySe(Se::CATEGORY_OK);
  m_BgButton->ClearOnClick();
}

Step FacialMessage::WaitPushAll(Ref<SubScene> scene) {
  return WaitPages(scene, 0);
}
Step FacialMessage::WaitPushLast(Ref<SubScene> scene) {
  return WaitPages(scene, 1);
}

// Leaves the last `left` pages standing.
Step FacialMessage::WaitPages(Ref<SubScene> scene, std::size_t left) {
  // With three pages and left = 1 it waits on pages 0 and 1 and ends with page 2 showing. The sum
  // is used because the sizes are unsigned: m_List.size() - left would wrap round for an empty
  // list.
  while (m_Page + left < m_List.size()) {
    co_await WaitPush(scene);
    if (!Next()) break;
    co_await NextFrame();
  }
  ShowNextMark(false);
}

}  // namespace game
