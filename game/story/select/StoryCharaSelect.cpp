#include "game/story/select/StoryCharaSelect.h"

#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/figure/SpineControl.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr int IN_A_ROW = 6;
constexpr float FIGURE_SIZE = 46;
constexpr int LONGEST_CHEER = 160;  // frames

}  // namespace

ENGINE_COMPONENT(StoryCharaSelect);

void StoryCharaSelect::SetUp() {
  const Ref<Camera> camera = Need<Camera>("Camera");
  camera->SetDepth(Util::LargestCameraDepth());
}

void StoryCharaSelect::SetData(std::string title, std::string info, std::vector<int> charas) {
  Need<engine::Label>("Canvas/Window/Title")->SetText(title);
  Need<engine::Label>("Canvas/Window/Info")->SetText(info);
  for (const int chara : charas) Enter(chara);
  // More rows than one have to share its height.
  const int rows = (static_cast<int>(charas.size()) + IN_A_ROW - 1) / IN_A_ROW;
  if (rows > 1) Need("Canvas/Window/Candidates")->SetLocalScale(1.0f / static_cast<float>(rows));
}

void StoryCharaSelect::Enter(int chara) {
  const Ref<Node> card =
      engine::Instantiate(engine::LoadTemplate("Prefab/Story/Candidate"), Need("Canvas/Window/Candidates"));
  if (!card) return;
  Util::TakeLayer(*card);
  const auto row = MasterData::Find(&MasterData::mStoryCharaData, chara);
  const std::string name = row ? row->familyName_ + row->firstName_ : "";
  card->Need<engine::Label>("Button/Name")->SetText(name);
  const int number = static_cast<int>(m_Candidates.size());
  card->Get<UIOCommonButton>()->SetOnClick([this, number] { m_Tapped = number; });

  const Ref<Node> place = card->Need("Button/Figure");
  const auto figure = SpineControl::Create(place, chara);
  if (figure) {
    figure->m_Transform->SetLocalScale(FIGURE_SIZE);
    Util::SetLayer(*figure->m_Transform, place->Layer());
  }
  m_Candidates.push_back({chara, name, figure});
}

engine::Step StoryCharaSelect::Drive() {
  const Ref<Animator> window = Need<Animator>("Canvas");
  Sound::Get()->PlaySe(Sound::Se::MENU);
  co_await UIHelper::WaitAnimation(window, "In");
  for (bool is_sure = false; !is_sure && !m_Candidates.empty();) {
    if (m_Tapped < 0) {
      co_await NextFrame();
      continue;
    }
    const Candidate chosen = m_Candidates[std::exchange(m_Tapped, -1)];
    Sound::Get()->PlaySe(Sound::Se::CHOICE);
    co_await YesNoDialogStep(
        {STR_TABLE::SYS_HEADING_CHECK(), Format(STR_TABLE::EVEST_CHARASEL_FMT_DECISION(), chosen.name)},
        [&is_sure] { is_sure = true; });
    m_Tapped = -1;
    if (!is_sure) continue;
    selectCharaID_ = chosen.chara;
    if (chosen.figure) co_await Cheer(chosen.figure);
  }
  co_await UIHelper::WaitAnimation(window, "Out");
}

engine::Step StoryCharaSelect::Cheer(std::shared_ptr<SpineControl> figure) {
  figure->m_Spine->Play(SpineMotion::Body::happy_01, false, 0.2f).SetFace(SpineMotion::Face::egao);
  for (int frame = 0; frame < LONGEST_CHEER && !figure->m_Spine->IsPlayEnd(); ++frame) co_await NextFrame();
}

void StoryCharaSelect::Release() {
  SubScene::Release();
  m_Candidates.clear();
}

}  // namespace game
