/*
 * Builds and moves the scenery: a globe that turns, a route card with bus and flag, and the
 * figures standing on the globe. LoadScenery must finish first, since it binds the nodes the other
 * methods work on. One routine at a time turns the globe, slowly on and on at the stops or once to
 * the chosen stop. Figures are created hidden and shown by a later call, and m_Talk decides
 * whether a second one appears and speaks.
 */
#include "engine/base/Clock.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/map/GlobeFigures.h"
#include "game/quest/map/LocalQuestTop.h"
#include "game/ui/UIHelper.h"

namespace game {
namespace {

namespace Body = SpineMotion::Body;
constexpr std::string_view CALM = SpineMotion::Face::f_default;

using globe::Drift, globe::HiddenFigure, globe::MIX;

constexpr float FULL_TURN = 360;

// Plays the first motion once and queues the second as a loop. The full tint undoes
// HideBusAndFlag.
void Appear(SkeletonGraphic& figure, const char* first, const char* then) {
  figure.Set(0, first, false);
  figure.Queue(0, then, true);
  figure.SetTint({1, 1, 1, 1});
}

// That of a campaign, if the player has it.
int CostumeOf(int chara_id) {
  const MasterData& master = *MasterData::Get();
  // The costume is used only if the player owns this character's avatar for it. With costume 7 and
  // avatar 120, owning 120 gives 7, the costume and not the avatar; otherwise the result is 0.
  const int forced = OrEmpty(master.mCampaign).GetForceChangeAvatarSDId();
  const int avatar = forced > 0 ? OrEmpty(master.mNonplayerAvatar).GetAvataID(chara_id, forced) : 0;
  return avatar > 0 && UserData::Get()->IsHaveAvatar(avatar) ? forced : 0;
}

}  // namespace

// --- Globe and route card ---

Step LocalQuestTop::LoadScenery() {
  const AssetLoader loader = OwnLoader();
  m_Reserve.Add(loader->ReserveLoadGameObject(Address::LocalQuestSphere, [this](const TemplatePtr& globe) {
    const Ref<Node> sphere = Instantiate(globe, m_SphereGroup->GetNode());
    m_GroundBg = sphere->Need("GroundBg");
    m_Ground = sphere->Need("Ground");
  }));
  m_Reserve.Add(loader->ReserveLoadGameObject(Address::LocalQuestMap, [this](const TemplatePtr& map) {
    BindMap(*Instantiate(map, m_Map.group->GetNode()));
  }));
  // The callback does nothing: the button pictures are only to be loaded before the list of stops
  // is built.
  for (const Stage& stage : Stages().Rows()) {
    if (stage->type != QuestType::Local || !stage->IsImplementation()) continue;
    m_Reserve.Add(loader->ReserveLoadTexture(Address::LocalQuestButtonImg(stage->local_top_image),
                                             [](const TexturePtr&) {}));
  }
  co_await WaitReserved();
}

void LocalQuestTop::BindMap(Node& map) {
  for (const Stage& stage : Stages().Rows()) {
    const Ref<Node> pin = map.Find(Format("MiniMap/{0}", stage->birthplace_id));
    if (stage->type != QuestType::Local || !pin) continue;
    // Pins are found by birthplace but kept by picture, because s_SelectLocalPlace holds the
    // picture.
    m_MiniMapPos[stage->local_top_image] = pin;
    pin->SetActive(stage->IsImplementation());
  }
  m_Flag = map.Need<SkeletonGraphic>("MiniMap/Select");
  m_Bus = map.Need<SkeletonGraphic>("BusRoad/Bus");
  m_Buildings = map.Find("BusRoad/Building");
  m_Woods = map.Find("BusRoad/Wood");
  HideBusAndFlag();
}

// The woods move twice as fast as the buildings and six times as fast as the sky, which gives the
// view depth.
void LocalQuestTop::MoveStrips() {
  constexpr float SKY_SPEED = 5, BUILDING_SPEED = 15, WOOD_SPEED = 30;
  constexpr float SKY_WIDTH = 1334, STRIP_WIDTH = 985;
  Drift(m_Sky, SKY_SPEED, SKY_WIDTH);
  Drift(m_Buildings, BUILDING_SPEED, STRIP_WIDTH);
  Drift(m_Woods, WOOD_SPEED, STRIP_WIDTH);
}

void LocalQuestTop::TurnGround(Step turning) {
  // The old routine is stopped first, or two of them would set the globe's angle in turn.
  m_GroundRoutine.Stop();
  if (m_GroundBg) m_GroundRoutine = StartRoutine(std::move(turning));
}

Step LocalQuestTop::UpdateGroundStage() {
  // A full turn takes three minutes.
  constexpr float SPEED = 2;  // degrees a second
  return globe::Turn(m_GroundBg, SPEED);
}

// It never turns backwards.
Step LocalQuestTop::UpdateGroundArea() {
  constexpr float SPEED = 1.25f;
  // From 350 to a stop at 20 the target becomes 380, so the globe goes 30 degrees forward instead
  // of 330 back. The sine slows it towards the end: at t = 0.5 it is already at about 371. The
  // whole turn takes 0.8 seconds.
  const float from = std::fmod(m_GroundBg->LocalAngles().z, FULL_TURN);
  float to = Stages().Get(m_SelectStage)->map_angle;
  if (from > to) to += FULL_TURN;
  for (float t = 0; t < 1; t += SPEED * clock::FrameSeconds()) {
    m_GroundBg->SetLocalAngles({0, 0, from + (to - from) * std::sin(t * std::numbers::pi_v<float> / 2)});
    co_await NextFrame();
  }
  // The last step of the loop stays short of t = 1, so the exact angle is set here.
  m_GroundBg->SetLocalAngles({0, 0, to});
}

void LocalQuestTop::BusStart() {
  if (m_Bus) Appear(*m_Bus, "fall_00", "drive_00");
}

void LocalQuestTop::FlagStart() {
  const Ref<Node> pin = m_MiniMapPos.Get(s_SelectLocalPlace);
  // Without a pin for the last chosen stop the flag stays hidden. A pin also proves that BindMap
  // has run and m_Flag is bound.
  if (!pin) return;
  m_Flag->GetNode()->SetPosition(pin->Position());
  Appear(*m_Flag, "spi_start", "spi_loop");
}

void LocalQuestTop::HideBusAndFlag() {
  for (const Ref<SkeletonGraphic>& figure : {m_Bus, m_Flag}) {
    if (figure) figure->SetTint({1, 1, 1, 0});
  }
}

// --- The heroine, and who meets her ---

void LocalQuestTop::CreateMainSDChara() {
  m_MainChara = HiddenFigure(m_Ground, 0, UserData::Get()->EquipPlayerAvatarSD(), {135, 220, 0});
}

void LocalQuestTop::CreateSubSDChara() {
  const MasterData& master = *MasterData::Get();
  // Cleared first, so that a stop without a talk doesn't keep the figure of the one before.
  m_SubChara = nullptr;
  m_Talk = OrEmpty(master.mMainQuestDailyTalk)
               .GetRandom(Stages().Get(m_SelectStage)->birthplace_id, *master.mChara);
  if (m_Talk)
    m_SubChara = HiddenFigure(m_Ground, m_Talk->chara_id, CostumeOf(m_Talk->chara_id), {280, 270, 1});
}

void LocalQuestTop::ReleaseSDCharas() {
  m_MainChara = m_SubChara = nullptr;
  // Goes with the figures, since ShowGreeting takes a talk as the sign that both are there.
  m_Talk = nullptr;
}

void LocalQuestTop::ShowSDCharas() {
  globe::Enter(m_MainChara, m_SubChara);
}

void LocalQuestTop::MainSDCharaWalk() {
  // The figure is missing if a quest was started and the screen returned straight to the stops.
  if (!m_MainChara) CreateMainSDChara();
  m_MainChara->m_Transform->SetLocalAngles(Vec3(0));
  m_MainChara->m_Spine->SetAlpha(1)
      .Play(Body::walk_girl, true, MIX)
      .SetFace(CALM)
      .SetEyeAnim(true, false)
      .SetMouthAnim(false);
}

void LocalQuestTop::FadeOutSDCharas() {
  // Each figure fades in its own routine, and the caller doesn't wait for it.
  for (const SpineControl::Pointer& figure : {m_MainChara, m_SubChara}) {
    if (figure) StartRoutine(FadeOutSDChara(figure->m_Spine));
  }
}

Step LocalQuestTop::FadeOutSDChara(Ref<VeldSpine> figure) {
  constexpr float TIME = 0.066f;
  for (float left = TIME; figure && left > 0; left -= clock::FrameSeconds()) {
    // The smaller value wins, so a figure already at 0.3 isn't brightened but stays there until
    // the fade falls below that. The figure is tested again each frame, as it may be released
    // meanwhile.
    if (figure->m_SkeletonAnimation)
      figure->SetAlpha(std::min(left / TIME, figure->m_SkeletonAnimation->Alpha()));
    co_await NextFrame();
  }
  // Ends at exactly 0, which is what IsSeen checks for.
  if (figure) figure->SetAlpha(0);
}

void LocalQuestTop::ShowGreeting() {
  // No talk means no second figure, so there is nobody to speak and the balloon stays away.
  if (!m_Talk) return;
  globe::Greet(*m_Talk, *m_BalloonGroup->GetNode(), *m_MainChara, *m_SubChara);
  StartRoutine(UIHelper::CanvasGroupFadeIn(m_BalloonGroup, FADE_RATE));
}

}  // namespace game
