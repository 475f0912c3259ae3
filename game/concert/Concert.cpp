/*
 * Runs a concert from the choice of its table rows to the return of the music's volume, and keeps
 * its clock. Drive sets the order: ChooseConcert fills the rows and the fan rate that loading and
 * ending rely on, then the show runs, and then comes either the rated result or the comments and a
 * closing cover. Waits and animation take their time from DeltaTime, so the speed scale reaches
 * both. OnAfterFrame moves figures, conductor and effects by hand.
 */
#include "game/concert/Concert.h"

#include "engine/base/Clock.h"
#include "engine/host/Screen.h"
#include "game/assets/data/Address.h"
#include "game/event/data/MEventList.h"
#include "game/player/Tables.h"
#include "game/util/ConstData.h"
#include "game/util/Kinds.h"
#include "game/util/Maths.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// The bounds are exclusive: a rate of 81 gives the fullest picture, 80 the next, 60 the one after,
// and 30 the emptiest.
std::string AudienceOf(std::string_view asset, int fanRate) {
  if (fanRate > 80) return Address::ConcertAudience100(asset);
  if (fanRate > 60) return Address::ConcertAudience80(asset);
  return fanRate > 30 ? Address::ConcertAudience60(asset) : Address::ConcertAudience30(asset);
}

// Gives a row of default values in place of none, so that callers can read its fields without a
// check.
template <class One>
Row<One> OrBlank(Row<One> row) {
  return row ? row : std::make_shared<One>();
}

}  // namespace

ENGINE_COMPONENT(Concert);

void Concert::Describe(Description& description) {
  description.Field("buff", &Concert::r_BuffBaseObj);
}

void Concert::SetUp() {
  RaiseCameras();
  m_BgEfSpriteRenderer = Need<Sprite>("Bg/BgEf");
  m_CharaLayer = Need("CharaCanvas/Base");
  m_EffectLayer = Need("Effect");
  m_MotionGraphicLayer = Need("MotionGraphic");
  m_Cover2DObj = Need("FrontCanvas/Cover2DRect");
  m_SkipBackButton = Need<UIOCommonButton>("FrontCanvas/SkipBackButton");
  m_SkipButton = Need<UIOCommonButton>("FrontCanvas/SafeArea/BottomRight/SkipButton");
  for (std::size_t i = 1; i <= ConcertRules::COMMENTS; ++i)
    m_Comment.emplace_back(*Need(Format("UICanvas/Comment/Comment_{0}", i)));
  // Off from the start, though its comment nodes have been looked up already.
  Need<Canvas>("UICanvas")->SetEnabled(false);
}

void Concert::Release() {
  SubScene::Release();
  ReleaseAllChara();
  // The list is emptied before its effects are released, so nothing that runs meanwhile finds them
  // in it.
  for (const auto& effect : std::exchange(m_Effect, {})) effect->Release();
  ReleaseMotionGrap();
  StopMF();
}

// Has to come before Drive, since ChooseConcert reads the mode and the id only once.
void Concert::SetTargetConcert(int concert_id, bool resultSkipCancel, bool isDebugMode) {
  m_IsTargetMode = true;
  m_TargetConcertID = concert_id;
  m_IsResultSkipCancel = resultSkipCancel;
  m_IsDebugMode = isDebugMode;
}

Step Concert::Drive() {
  constexpr float LAST_LOOK = 2, SILENCE = 0.3f;  // before the cover is complete, when all sounds end
  ChooseConcert();
  SetIPadScale();
  co_await ConcertStep();
  // Only a concert played from a selected node, and not a mere performance, reaches the result;
  // m_Result otherwise keeps its first value.
  if (IsRated()) {
    co_await ResultStep();
  } else {
    if (!m_Skip) co_await CommentStep();
    co_await Seconds(LAST_LOOK);
    for (const char* applause : {Se::CLAP_L, Se::CLAP_M, Se::CLAP_S})  // the last bow's may still be heard
      StartRoutine(Sound::Get()->FadeOutSe(applause, SILENCE));
    co_await Root::Get()->FadeOut();
  }
  // Sets the volume back to the player's own setting, whichever ending was taken.
  Sound::Get()->SetVolumeBgm(static_cast<float>(UserData::Get()->config.bgm_volume));
}

// --- Which concert ---

// Without its row it plays on an empty stage, so that what was paid for still ends and is reported.
void Concert::ChooseConcert() {
  const UserData& user = *UserData::Get();
  m_MainQuestArea = m_IsTargetMode ? nullptr : Nodes().Get(user.m_SelectQuest);
  const int concert_id = m_MainQuestArea ? m_MainQuestArea->concert_id : m_TargetConcertID;
  m_ConcertMain = MasterData::Find(&MasterData::mConcertMainChara, concert_id);
  if (!m_ConcertMain) LogError("No table knows the concert {0}", concert_id);
  m_ConcertMain = OrBlank(m_ConcertMain);
  // A replayed concert knows only its id, so the first node that names it supplies the stage and
  // the quest. A mere performance goes without.
  if (m_IsTargetMode && !IsPerformanceOnly())
    m_MainQuestArea =
        Nodes().First([=](const MMainQuestAreaOne& node) { return node.concert_id == concert_id; });

  // The blank node must be in place before the next line reads its stage_id.
  m_MainQuestArea = OrBlank(m_MainQuestArea);
  m_MainQuest = OrBlank(Stages().Get(m_MainQuestArea->stage_id));
  m_SelectQuest = m_MainQuestArea->quest_id;
  m_IsClearQuest = user.IsClearMap(m_SelectQuest);
  // Rounded down to whole per cent: a share of 0.807 counts as 80. A replay has a full house.
  m_FanRate = m_IsTargetMode ? 100 : Util::Floor(user.GetStageFanCompleteRate(m_MainQuest->stage_id) * 100);
  // Taken before the show, as the number of points the player starts with.
  m_PreEventPoint = EventPoints();
}

bool Concert::m_IsEvent() const {
  // Below that server version a concert from a node goes by its quest's event_id, not by the row's
  // mode.
  const bool rowTells = ConstData::ServerVersion >= ConstData::Version_1_07_00 || m_IsTargetMode;
  return rowTells ? m_ConcertMain->mode == MODE_EVENT : m_MainQuest->event_id > 0;
}

// Takes both the player's setting and a node cleared before.
bool Concert::m_EnableSkip() const {
  return UserData::Get()->config.concert_skip && m_IsClearQuest;
}

int Concert::EventPoints() const {
  const auto event = MasterData::Find(&MasterData::mEventList, m_MainQuest->event_id);
  return event && m_MainQuest->type == QuestType::Event ? UserData::Get()->TotalItemNum(event->happiness_id)
                                                        : 0;
}

// --- The stage ---

void Concert::SetIPadScale() {
  constexpr float NARROW = 1.4f, AUDIENCE_Z = -5.5f, FIGURE_SCALE = 1.1f;
  const float ratio = screen::Size().x / screen::Size().y;
  // A 4:3 screen has a ratio of 1.33 and counts as narrow; 16:9 has 1.78 and leaves the layout as
  // it is.
  m_IsIPad = ratio < NARROW;
  if (!m_IsIPad) return;
  Need("Bg/Mob")->SetLocalZ(AUDIENCE_Z);
  m_CharaLayer->SetLocalScale(m_CharaLayer->LocalScale() * FIGURE_SCALE);
  Util::SetObjectScaleScreenRaito(*m_MotionGraphicLayer);
}

void Concert::LoadBg() {
  const std::string& asset = m_ConcertMain->asset;
  const AssetLoader loader = OwnLoader();
  loader->LoadSprite(m_Reserve, Address::ConcertBg(asset), Need<Sprite>("Bg/Bg").Get());
  loader->LoadSprite(m_Reserve, Address::ConcertBgEffect(asset), m_BgEfSpriteRenderer.Get());
  // Only reserved here, hence the empty callback; WaitLoads still waits for it.
  m_Reserve.Add(loader->ReserveLoadGameObject(Address::ConcertEffect(asset), [](const TemplatePtr&) {}));
  for (const char* part : {"Bg/Boxes", "Bg/Mob"})
    loader->LoadSprite(m_Reserve, AudienceOf(asset, m_FanRate), Need<Sprite>(part).Get());
}

void Concert::LoadSound() {
  for (const char* effect : {Se::CONCERT_SKILL, Se::CONCERT_REST, Se::CLAP_L, Se::CLAP_M, Se::CLAP_S})
    Sound::Get()->LoadSe(OwnLoader(), effect);
  if (!m_ConcertMain->bgm.empty()) Sound::Get()->LoadBgm(OwnLoader(), m_ConcertMain->bgm);
}

Step Concert::WaitLoads() {
  co_await Until([this] { return !m_Reserve.Any(); });
}

// --- The clock ---

float Concert::DeltaTime(bool stopTime) const {
  // Only callers that pass true stand still while time is stopped; the others go on at the scaled
  // speed.
  return stopTime && m_StopTime ? 0 : clock::FrameSeconds() * m_SpeedScale;
}

// Time is taken off before each frame is awaited. With 1 second and frames of 0.25 it waits three
// frames, and at a speed of 2 just one. An empty `func` sets no condition, and a false one ends
// the wait at once.
Step Concert::WaitForSeconds(float sec, BoolFunc func, bool stopTime) {
  while ((!func || func()) && (sec -= DeltaTime(stopTime)) > 0) co_await NextFrame();
}

Step Concert::WaitUnlessSkipped(float sec, bool stopTime) {
  return WaitForSeconds(sec, [this] { return !m_Skip; }, stopTime);
}

void Concert::OnAfterFrame() {
  SubScene::OnAfterFrame();
  const float time = DeltaTime(false);
  const bool animates = !m_StopTime;
  // The time passed on runs even when stopped; the flags tell the figures to hold their animation.
  for (SpineUnit* figure : Figures()) figure->Update(time, m_SpeedScale, animates, animates);
  if (m_Conductor) m_Conductor->Update(time, m_SpeedScale, animates);
  for (const auto& effect : m_Effect) effect->Update(time, m_SpeedScale, animates);
  // Effects are removed only after the loop, when no iterator points into the list.
  std::erase_if(m_Effect, [](const auto& effect) { return effect->IsReleased(); });
  // A function must not erase its own entry while it runs here, because the loop still needs that
  // iterator.
  for (const auto& func : m_UpdateFuncs) func();
}

}  // namespace game
