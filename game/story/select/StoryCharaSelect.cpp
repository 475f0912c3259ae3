/*
 * Shows people as rows of small figures and lets the player pick one. SetData or SetDuetData must
 * come before Drive, which then builds the rows and looks once a frame for something to do. The
 * buttons only note the person in selectCharaID_ and the wish in m_MainExec; Drive hands the wish
 * to Serve and waits for that step to end before it takes the next. The screen closes on BACK, on
 * a confirmed choice, or when the last story for two is to be read.
 */
#include "game/story/select/StoryCharaSelect.h"

#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/assets/SvrAssetManager.h"
#include "game/event/data/MEventDuet.h"
#include "game/figure/SpineControl.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr int CHARA_NUM = 10;  // in a row
constexpr float PITCH = 124;   // from one to the next
constexpr float FIGURE_SIZE = 28;
constexpr int FEW = 6;  // have room to be shown larger
constexpr float LARGE = 1.6f;
constexpr float OUT_OF_DOORS = -200;  // a single row stands on the ground of the picture

}  // namespace

ENGINE_COMPONENT(StoryCharaSelect);

void StoryCharaSelect::SetUp() {
  svrAssetManager_ = std::make_shared<SvrAssetManager>();
  const Ref<Camera> camera = Need<Camera>("Camera");
  // The depth is taken from the largest in use, so that this screen does not end up beneath what
  // it was opened over.
  camera->SetDepth(Util::LargestCameraDepth());
}

void StoryCharaSelect::Release() {
  SubScene::Release();
  nodeOneList_.clear();
  svrAssetManager_->Release();
}

// Only stores the list; the figures are made in Drive. infoStr_ must be set before ShowWords,
// which reads it.
void StoryCharaSelect::SetData(std::string title, std::string info, std::vector<int> charas) {
  infoStr_ = std::move(info);
  charaIDList_ = std::move(charas);
  ShowWords(title);
}

void StoryCharaSelect::ShowWords(const std::string& title) {
  Need<Label>("UICanvas/Window/Title")->SetText(title);
  // Empty info leaves the label empty instead of showing the sentence with a gap in it.
  Need<Label>("UICanvas/Window/txt_Info")
      ->SetText(infoStr_.empty() ? std::string() : Format(STR_TABLE::EVEST_CHARASEL_FMT_INFO(), infoStr_));
}

// --- The people ---

// The heroine bears the name that the player gave her.
std::string StoryCharaSelect::NameOf(int chara_id) {
  const UserData& user = *UserData::Get();
  if (chara_id == 0) return user.heroine_surname + user.heroine_name;
  const auto chara = MasterData::Find(&MasterData::mChara, chara_id);
  return chara ? chara->name : std::string();
}

// A few rows stand still, more of them scroll.
void StoryCharaSelect::CreateScroll(const std::vector<int>& charas, int fixed_rows) {
  const int count = static_cast<int>(charas.size());
  // Rounds up, so 10 people need one row and 11 need two. With two fixed rows up to 20 people
  // stand still, with three up to 30.
  const int rows = (count + CHARA_NUM - 1) / CHARA_NUM;
  const bool isFixed = rows <= fixed_rows;
  const Ref<Node> fix = Need("UICanvas/Window/FixScroll"), scroll = Need("UICanvas/Window/ScrollV");
  // Just one of the two parents is active. HideBeyondList goes by this to tell whether there is a
  // list that scrolls.
  fix->SetActive(isFixed);
  scroll->SetActive(!isFixed);
  fix->SetLocalScale(count <= FEW ? LARGE : 1);
  const Ref<Node> parent = isFixed ? fix : scroll->Need("Scroll/Content");

  std::vector<Ref<Node>> made;
  for (int first = 0; first < count; first += CHARA_NUM) {
    const Ref<Node> row = engine::Instantiate(engine::LoadTemplate("Prefab/Story/CandidateRow"), parent);
    if (!row) return;
    Util::TakeLayer(*row);
    made.push_back(row);
    const int here = std::min(CHARA_NUM, count - first);
    for (int place = 0; place < here; ++place) {
      // Centres each row on its own number of people: three stand at -124, 0 and 124, two at -62
      // and 62. A last row that is not full is centred, too.
      const float x = (static_cast<float>(place) - static_cast<float>(here - 1) / 2) * PITCH;
      Enter(charas[static_cast<std::size_t>(first + place)], *row, x);
    }
  }
  // Only fixed rows get their heights here.
  if (isFixed) PlaceRows(made);
}

void StoryCharaSelect::PlaceRows(const std::vector<Ref<Node>>& rows) const {
  static constexpr float TWO[]{120, -120}, THREE[]{153, -55, -264};
  // A high screen shows the ground lower.
  const float lower = (Need("UICanvas")->Height() - Util::SCREEN_HEIGHT) / 2;
  // A single row is moved only in an event for two; in a plain choice it keeps the height of its
  // template. If the canvas is 100 higher than the standard screen, lower is 50 and the row goes
  // to -250.
  for (std::size_t i = 0; i < rows.size(); ++i) {
    if (rows.size() == 1 && duetOne) rows[i]->SetLocalY(OUT_OF_DOORS - lower);
    if (rows.size() == 2) rows[i]->SetLocalY(TWO[i]);
    if (rows.size() == 3) rows[i]->SetLocalY(THREE[i]);
  }
  // Three rows need a smaller scale to fit. This replaces the scale from CreateScroll, which is 1
  // by then, as three rows mean more than 20 people.
  if (rows.size() < 3) return;
  const Ref<Node> room = Need("UICanvas/Window/FixScroll");
  room->SetLocalScale(0.85f);
  room->SetAnchoredY(10);
}

void StoryCharaSelect::Enter(int chara_id, Node& row, float x) {
  const Ref<Node> slot = engine::Instantiate(engine::LoadTemplate("Prefab/Story/Candidate"), &row);
  if (!slot) return;
  Util::TakeLayer(*slot);
  slot->SetLocalX(x);
  // A slot has two places for the name, a card for the plain choice and a sign for the event. The
  // one that is filled is shown and the other is hidden.
  slot->Need<Label>(duetOne ? "Button/Sign" : "Button/Card/Name")->SetText(NameOf(chara_id));
  slot->Need("Button/Card")->SetActive(!duetOne);
  slot->Need("Button/Sign")->SetActive(duetOne != nullptr);
  // Makes one handler for each wish. The id is captured by value, because the tap comes long after
  // Enter has returned.
  const auto ask = [this, chara_id](MainExec exec) {
    return [this, chara_id, exec] {
      selectCharaID_ = chara_id;
      m_MainExec = exec;
    };
  };
  slot->Get<UIOCommonButton>()
      ->SetOnClick(ask(MainExec::SELECT))
      .SetOnHold(ask(MainExec::PROFILE))
      .SetDragDistance(true);

  const Ref<Node> place = slot->Need("Button/CharaSpine");
  const Figure figure = SpineControl::Create(place, chara_id);
  figure->m_Transform->SetLocalScale(FIGURE_SIZE);
  Util::SetLayer(*figure->m_Transform, place->Layer());
  // Added in the order of the list that CreateScroll was given; the event for two finds its
  // figures by this position.
  nodeOneList_.push_back({slot, figure});
}

// Masks do not cut figures, so those who leave the list at its top fade.
void StoryCharaSelect::HideBeyondList() {
  const Ref<Node> list = Need("UICanvas/Window/ScrollV/Scroll");
  if (!list->ActiveInTree()) return;
  const auto height = [](const Node& node, float y) { return node.ToWorld(Vec3(0, y, 0)).y; };
  const float top = height(*list, list->Area().Max().y);
  for (const One& one : nodeOneList_) {
    const float head = height(*one.one, one.one->Area().Max().y),
                feet = height(*one.one, one.one->Area().Min().y);
    // The part of the slot's height that is above the list, from 0 upwards. A tenth outside gives
    // alpha 0.6, and a quarter or more makes the person invisible. The lower limit of the divisor
    // avoids a division by zero for a slot without height.
    const float beyond = std::max(head - top, 0.0f) / std::max(head - feet, 0.001f);
    const float alpha = std::clamp(1 - 4 * beyond, 0.0f, 1.0f);
    one.figure->m_Spine->SetAlpha(alpha);
    one.one->Need<CanvasGroup>("")->SetAlpha(alpha);
  }
}

void StoryCharaSelect::OnAfterFrame() {
  SubScene::OnAfterFrame();
  HideBeyondList();
}

// --- The choice ---

bool StoryCharaSelect::IsBack() {
  // ProcCommon has to run first, as the state is read only when it returns true.
  return ProcCommon() && m_CommonLocalState == Common::LocalState::BACK;
}

Step StoryCharaSelect::Drive() {
  const Ref<Animator> window = Need<Animator>("UICanvas");
  PlaySe(Se::MENU);
  if (m_Common) m_Common->HeaderLeftAnimIN();
  if (duetOne) {
    co_await StartDuet();
  } else {
    CreateScroll(charaIDList_, 2);
    window->Play("In", 0);
    co_await Root::Get()->FadeIn();
  }

  while (m_MainExec != MainExec::BACK) {
    co_await NextFrame();
    if (IsBack()) m_MainExec = MainExec::BACK;
    // With BACK the jump leads to the loop's condition, which then ends the loop without serving
    // anything.
    if (m_MainExec == MainExec::NONE || m_MainExec == MainExec::BACK) continue;
    // The wish is taken out before its step runs, so whatever m_MainExec holds afterwards was put
    // there during the step. An OK from DialogStep ends the loop; other values are wiped for the
    // next round.
    co_await Serve(std::exchange(m_MainExec, MainExec::NONE));
    if (m_StoryExec == StoryExec::STORY || m_MainExec == MainExec::OK) break;
    m_MainExec = MainExec::NONE;
  }
  // Opening a profile has already set the id, so going back has to clear it, or the caller would
  // take the person last looked at for the choice.
  if (m_MainExec == MainExec::BACK) selectCharaID_ = 0;
  co_await UIHelper::WaitAnimation(window, "Out");
}

// Not a coroutine itself: it plays the sound at once and returns the step for the caller to await.
// The button for the guide is wired only in StartDuet, so duetOne is set whenever HOW_TO_PLAY
// arrives.
Step StoryCharaSelect::Serve(MainExec exec) {
  const bool isHelp = exec == MainExec::HOW_TO_PLAY;
  PlaySe(isHelp ? Se::CATEGORY_OK : Se::CHOICE);
  if (isHelp) return HowToPlayStep(duetOne->duet_tutorial);
  if (exec == MainExec::PROFILE) return ProfileStep();
  return duetOne ? SelectItemStep() : DialogStep();
}

}  // namespace game
