// Replays what a concert puts over the whole screen: the five faces of its skills, and a card in its frame.
#include "engine/assets/Resources.h"
#include "engine/base/Random.h"
#include "engine/host/Screen.h"
#include "engine/scene/Description.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/concert/CardCutin.h"
#include "game/debug/kit/DebugTool.h"
#include "game/frame/ScreenParts.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/util/Objects.h"

namespace game {
namespace {

// The index is the place on the screen: motion 0 goes with the node "Spine/0", and so on. The
// length of this list also sets how many faces are played.
constexpr const char* PANEL_MOTIONS[] = {"cin_R_up", "cin_L_up", "cin_L_low", "cin_R_low", "cin_center"};
constexpr int EVERYBODY = 0;  // in place of a character

// A card's id, and 1 more for its second picture.
constexpr int SAMPLE_CARDS[] = {13000, 22000, 31000, 3093001};

// The sample is a place in SAMPLE_CARDS, not a card id. Two patterns may share one, as SR左 and SR右
// both show sample 1 and differ in isRight.
struct MotionGrapPattern {
  const char* name;
  int sample;
  bool isRight = false;
};
constexpr MotionGrapPattern MOTION_GRAPS[] = {{"SSR", 0}, {"SR左", 1},      {"SR右", 1, true},
                                              {"R左", 2}, {"R右", 2, true}, {"SSR One", 3}};

// Gives nothing when the card has no row in the master data; callers have to check before they use
// it.
std::optional<CardCutin> SampleCutin(int sample) {
  const int entry = SAMPLE_CARDS[sample];
  // Integer division drops the last digit, which belongs to the picture: 3093001 looks for card
  // 3093000, and 13000 stays 13000.
  const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, entry / 10 * 10);
  if (!card) return std::nullopt;
  // The last digit picks the picture: 13000 is even and gives 1, while 3093001 is odd and gives 2.
  return CardCutin{card, entry % 2 + 1, CardCutin::KindOf(*card, card->one_layer_flag)};
}

const MChara& Charas() {
  return OrEmpty(MasterData::Get()->mChara);
}

std::vector<int> CharaIDs() {
  return Charas().KeysWhere([](const MChara::One&) { return true; });
}

// Of cut-ins that have been drawn before their character has a row.
std::vector<int> ExtraIDs() {
  std::vector<int> ids;
  for (const std::string& folder : resources::Folders("AARes/spine/concert_cutin")) {
    // A folder whose name is no number becomes 0 and is dropped by the test below, together with
    // characters that already have a row.
    const int id = ReadInt(folder).value_or(0);
    if (id > 0 && !Charas().Get(id)) ids.push_back(id);
  }
  std::ranges::sort(ids);
  return ids;
}

}  // namespace

// Buttons store a command in m_MainExec and its argument in m_Pattern, and ServeCommands passes
// them on to MainStepLoop. Whatever was playing is taken down before the next cut-in starts. Skill
// panels are created for each play and destroyed afterwards, whereas card frames are made once and
// merely hidden.
class DebugCutin : public DebugTool {
 public:
  static void Describe(Description& description) {
    description.Field("listButton", &DebugCutin::r_ListButtonObj);
  }

 private:
  enum class MainExec { NONE, CLOSE, MENU, CONCERT_SKILL, MOTION_GRAP };

  void SetUp() override;
  Step MainStep() override;
  Step InitMain();
  void AddButton(const std::string& text, MainExec exec, int pattern = 0);
  void AddSkill(int chara_id, const std::string& name);
  void SetIPadScale();
  void MainStepLoop();

  void ConcertSkillPlay();
  void CreateConcertSkillOne(int chara_id, int position);
  void ReleaseConcertSkill();

  void LoadMotionGrap();
  void MotionGrapSetTexture();
  void MotionGrapPlay();
  Step PlayMotionGrap(CardCutin cutin, bool isRight);
  void StopMotionGrap();
  void HideFrames();

  TemplatePtr r_ListButtonObj;
  Ref<Node> m_Cover2DObj, m_WindowObj, m_MotionGrap;
  // Holds just the panels of the current play; ReleaseConcertSkill destroys their nodes and
  // empties it.
  std::vector<Ref<SkeletonGraphic>> m_Spine;
  // Made once while loading and used again for each skill. It is null if its template could not be
  // loaded or instantiated.
  Ref<SkeletonGraphic> m_SpineLine;
  // Indexed by the kind of cut-in, so cards of one kind share their frames.
  std::array<CardCutin::Frames, CardCutin::KINDS> m_Frames;
  // Kept so that a new play can stop the old one, whose closing HideFrames would otherwise blank
  // the new card midway.
  Routine m_MotionGrapCoroutine;

  MainExec m_MainExec = MainExec::NONE;
  int m_Pattern = 0;  // a character, or a place in MOTION_GRAPS
  bool m_IsIPad = false;
};

ENGINE_COMPONENT(DebugCutin);

void DebugCutin::SetUp() {
  DebugTool::SetUp();
  m_Cover2DObj = Need("BgCanvas/Cover2DRect");
  m_WindowObj = m_Canvas->Need("Window");
  m_MotionGrap = Need("MotionGrap");
  BindButton(m_Canvas, "ScreenButton", m_MainExec, MainExec::MENU);
}

Step DebugCutin::MainStep() {
  // Everything is loaded before commands are served, because playing merely looks up what the
  // loader already holds.
  co_await Connecting(InitMain());
  m_WindowObj->SetActive(true);
  SetIPadScale();
  co_await ServeCommands(m_MainExec, [this] { MainStepLoop(); });
}

Step DebugCutin::InitMain() {
  for (const auto& [id, chara] : Charas().GetAll()) AddSkill(id, chara->name);
  // These have no row and thus no name, so the number stands in for it.
  for (const int id : ExtraIDs()) AddSkill(id, std::to_string(id));
  AddButton("演奏會技能：全員隨機", MainExec::CONCERT_SKILL, EVERYBODY);
  for (int pattern = 0; pattern < std::ssize(MOTION_GRAPS); ++pattern)
    AddButton(Format("動態圖：{0}", MOTION_GRAPS[pattern].name), MainExec::MOTION_GRAP, pattern);
  AddButton("結束", MainExec::CLOSE);

  m_Reserve.Add(
      OwnLoader()->ReserveLoadGameObject(Address::SpineConcertCutinLine, [this](const TemplatePtr& base) {
        m_SpineLine = Instantiate<SkeletonGraphic>(base, m_Canvas->Need("Line"));
        // Invisible until ConcertSkillPlay starts it along with the faces.
        if (m_SpineLine) m_SpineLine->SetAlpha(0);
      }));
  Sound::Get()->LoadSe(OwnLoader(), Se::CONCERT_SKILL);
  // Adds its loads to the same m_Reserve and so has to come before the wait below. Dressing the
  // frames needs the finished pictures and comes after it.
  LoadMotionGrap();
  while (m_Reserve.Any()) co_await NextFrame();
  co_await Sound::Get()->LoadWait();
  MotionGrapSetTexture();
}

void DebugCutin::AddButton(const std::string& text, MainExec exec, int pattern) {
  const Ref<Node> button = Instantiate(r_ListButtonObj, m_WindowObj->Need("Scroll/Content"));
  Util::TakeLayer(*button);
  button->Need<Label>("Text")->SetText(text);
  // The command and its argument are captured by value, since the parameters are gone by the time
  // of a click.
  button->Get<UIOCommonButton>()->SetDragDistance(true).SetOnClick([this, exec, pattern] {
    m_MainExec = exec;
    m_Pattern = pattern;
  });
}

void DebugCutin::AddSkill(int chara_id, const std::string& name) {
  AddButton(Format("演奏會技能：{0}", name), MainExec::CONCERT_SKILL, chara_id);
  const std::string address = Address::SpineConcertCutin(chara_id);
  // The button exists already at this point. Pressing it for a character without a published
  // animation leaves the places of the faces empty.
  if (!assets::IsPublished<const Template>(address)) return;  // not everybody has been drawn yet
  // The callback has nothing to do: loading is the whole purpose, and CreateConcertSkillOne
  // fetches the template from the loader later.
  m_Reserve.Add(OwnLoader()->ReserveLoadGameObject(address, [](const TemplatePtr&) {}));
}

void DebugCutin::SetIPadScale() {
  constexpr float NARROW = 1.4f;
  // Width over height tells a tablet from a phone: 4:3 gives about 1.33 and counts as narrow, 16:9
  // gives about 1.78 and does not.
  m_IsIPad = screen::Size().x / screen::Size().y < NARROW;
  if (m_IsIPad) Util::SetObjectScaleScreenRaito(*m_MotionGrap);
}

void DebugCutin::MainStepLoop() {
  if (m_MainExec == MainExec::MENU) {
    m_WindowObj->SetActive(!m_WindowObj->Active());
    m_Cover2DObj->SetActive(false);
    return;
  }
  // A card without a row is ignored before anything is stopped or hidden. MotionGrapPlay relies on
  // this check when it dereferences the sample.
  if (m_MainExec == MainExec::MOTION_GRAP && !SampleCutin(MOTION_GRAPS[m_Pattern].sample)) return;
  m_WindowObj->SetActive(false);
  ReleaseConcertSkill();
  StopMotionGrap();
  // Whatever is not CONCERT_SKILL is played as a card here, with m_Pattern as an index into
  // MOTION_GRAPS.
  m_MainExec == MainExec::CONCERT_SKILL ? ConcertSkillPlay() : MotionGrapPlay();
}

// --- Skills ---

void DebugCutin::ConcertSkillPlay() {
  m_Cover2DObj->SetActive(true);
  // One chosen character fills all five places. For everybody, the list is replaced by the
  // shuffled ids, so the first five are different characters.
  std::vector<int> ids(std::size(PANEL_MOTIONS), m_Pattern);
  if (m_Pattern == EVERYBODY) {
    ids = CharaIDs();
    random::Shuffle(ids);
  }
  // With fewer characters than places, the remaining places stay empty.
  for (int position = 0; position < std::min(std::ssize(ids), std::ssize(PANEL_MOTIONS)); ++position)
    CreateConcertSkillOne(ids[position], position);

  // The panels wait with a time scale of 0 until all exist, so that they set off together.
  // Advancing by 0 applies the first pose without letting time pass.
  const auto start = [](SkeletonGraphic& graphic) {
    graphic.SetAlpha(1);
    graphic.SetTimeScale(1);
    graphic.Advance(0);
  };
  for (const Ref<SkeletonGraphic>& panel : m_Spine) start(*panel);
  PlaySe(Se::CONCERT_SKILL);
  if (!m_SpineLine) return;
  m_SpineLine->Set(0, "cin_line", false);
  start(*m_SpineLine);
}

// It waits, unseen, at the start of its motion.
void DebugCutin::CreateConcertSkillOne(int chara_id, int position) {
  // Without a template the place is skipped, and m_Spine may end up shorter than the list of
  // motions.
  const TemplatePtr base = OwnLoader()->GetGameObject(Address::SpineConcertCutin(chara_id));
  if (!base) return;
  const Ref<SkeletonGraphic> panel =
      Instantiate<SkeletonGraphic>(base, m_Canvas->Need(Format("Spine/{0}", position)));
  if (!panel) return;
  panel->SetAlpha(0);
  panel->SetTimeScale(0);
  panel->Set(0, PANEL_MOTIONS[position], false);
  m_Spine.push_back(panel);
}

void DebugCutin::ReleaseConcertSkill() {
  // The member is emptied first, so no destroyed panel can be left in it for the next play.
  for (const Ref<SkeletonGraphic>& panel : std::exchange(m_Spine, {})) Destroy(panel->GetNode());
}

// --- Cards ---

void DebugCutin::LoadMotionGrap() {
  for (int sample = 0; sample < std::ssize(SAMPLE_CARDS); ++sample) {
    const std::optional<CardCutin> cutin = SampleCutin(sample);
    if (!cutin) continue;
    // The first card of a kind creates the frames and later ones reuse them, whereas the pictures
    // are loaded for each card.
    if (m_Frames[cutin->kind].empty()) m_Frames[cutin->kind] = cutin->CreateFrames(m_MotionGrap);
    cutin->LoadPictures(*OwnLoader(), m_Reserve);
  }
}

void DebugCutin::MotionGrapSetTexture() {
  for (int sample = 0; sample < std::ssize(SAMPLE_CARDS); ++sample) {
    if (const std::optional<CardCutin> cutin = SampleCutin(sample))
      cutin->Dress(*m_Frames[cutin->kind].front(), *OwnLoader(), CardCutin::Missing::KEEPS_ITS_LOOK);
  }
}

void DebugCutin::MotionGrapPlay() {
  const MotionGrapPattern& pattern = MOTION_GRAPS[m_Pattern];
  // The cut-in is passed by value because the routine runs on after this method has returned.
  m_MotionGrapCoroutine = StartRoutine(PlayMotionGrap(*SampleCutin(pattern.sample), pattern.isRight));
}

Step DebugCutin::PlayMotionGrap(CardCutin cutin, bool isRight) {
  CardCutin::Play(m_Frames[cutin.kind], cutin.Motion(isRight));
  if (m_IsIPad) m_Cover2DObj->SetActive(true);
  co_await Seconds(CardCutin::SECONDS);
  HideFrames();
}

void DebugCutin::StopMotionGrap() {
  m_MotionGrapCoroutine.Stop();
  // A stopped routine never reaches its own HideFrames, so the frames have to be hidden here.
  HideFrames();
}

void DebugCutin::HideFrames() {
  for (const CardCutin::Frames& frames : m_Frames) {
    // Transparency is enough: the frames stay in place for the next card of their kind.
    for (const Ref<SkeletonFigure>& frame : frames) frame->SetAlpha(0);
  }
}

}  // namespace game
