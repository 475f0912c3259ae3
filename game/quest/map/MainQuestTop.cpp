/*
 * Keeps the state of the quest stage on show: which stage and area are selected, what must be
 * loaded for them, and the panels, belt and campaign marks around them. A mission or banner may
 * first change UserData::m_SelectStage; SetMap() then derives m_MainQuest and m_MainQuestAreaList
 * from it, and SelectNextArea() picks an area out of that list, so the steps go in that order.
 * LoadQuestAsset(), SetTitle() and the campaign methods read what SetMap() left. CheckMapAsset()
 * works from a stage id alone, so another scene can load a stage before it is selected.
 */
#include "game/quest/map/MainQuestTop.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/scene/Description.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/concert/data/MConcertMainChara.h"
#include "game/frame/QuestData.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/util/DebugFlag.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(MainQuestTop);

namespace {

using To = MMission::Transition;

// Where the node lies that the pending mission asks for, if the player may go there.
std::optional<int> StageOfMission(const UserData& user) {
  using Task = MMission::Task;
  // No pending mission, or a target without a node, yields no stage.
  const Row<MMission::One> mission = JumpData::MissionOne();
  const Row<MMainQuestArea::One> node = mission ? Nodes().Get(mission->target()) : nullptr;
  if (!node) return {};
  const bool asksForStage = mission->task == Task::Quest_clear || mission->task == Task::Quest_cleared;
  // Quest_clear and Quest_cleared need only the stage to be open, Quest_clear2 needs the node's
  // area to be open, and any other task gives false and so no stage.
  const bool isOpen =
      asksForStage ? user.IsStageOpened(node->stage_id)
                   : mission->task == Task::Quest_clear2 && user.IsAreaOpened(node->stage_id, node->area_id);
  return isOpen ? std::optional(node->stage_id) : std::nullopt;
}

}  // namespace

// --- The parts ---

void MainQuestTop::Describe(Description& description) {
  description.Field("largePoint", &MainQuestTop::r_LargePointBaseObj);
  description.Field("smallPoint", &MainQuestTop::r_SmallPointBaseObj);
  description.Field("concertPoint", &MainQuestTop::r_ConcertPointBaseObj);
  description.Field("emptyPoint", &MainQuestTop::r_EmptyPointBaseObj);
  description.Field("largeNext", &MainQuestTop::r_LargeNextBaseObj);
  description.Field("smallNext", &MainQuestTop::r_SmallNextBaseObj);
}

void MainQuestTop::SetUp() {
  QuestMapScene::SetUp();
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_CoverCamera = Need<Camera>("CoverCamera");
  m_BgImage = Need<RawImage>("BgCanvas/Bg");
  m_BgImageBack = Need<RawImage>("BgCanvas/BgBack");
  m_BgAnim = Need<Animator>("BgCanvas/Bg");
  m_CoverObj = Need("UICanvas/Cover");
  m_CoverWhiteObj = Need("CoverCanvas/White");
  m_CoverBlackObj = Need("CoverCanvas/Black");
  m_EffectCanvas = Need<Canvas>("EffectCanvas");
  m_BandRect = Need("EffectCanvas/Band");
  BindBelt();
  BindPanels();
  // Belt and panels must both be bound by now, since this sets the alpha of either group.
  SetPanelsAlpha(0);
  m_NormalPointInfoCanvasGroup->SetAlpha(0);
}

void MainQuestTop::BindBelt() {
  m_BeltCanvasGroup = Need<CanvasGroup>("UICanvas/Belt");
  m_BeltGlass = Need<Glass>("UICanvas/Belt/Glass");
  // Read once, before OnAfterFrame() starts to overwrite the factor: this is the full strength
  // that the belt's alpha scales.
  m_BeltMatValueMax = m_BeltGlass->Factor();
  m_ScrollRect = Need<ScrollArea>("UICanvas/Belt/Scroll");
  m_ScrollContent = m_ScrollRect->Content();
}

void MainQuestTop::BindPanels() {
  m_Panels = Need("UICanvas/SafeArea/Panels");
  m_UICanvasGroup = m_Panels->Get<CanvasGroup>();
  m_UIAnim = m_Panels->Get<Animator>();
  m_WorldMapButton = BindButton(m_Panels, "Left/Beside/WorldMapButton", m_MainExec, MainExec::MAP);
  m_NormalButton = BindButton(m_Panels, "Left/Column/Tabs/NormalButton", m_MainExec, MainExec::NORMAL);
  m_HardButton = BindButton(m_Panels, "Left/Column/Tabs/HardButton", m_MainExec, MainExec::HARD);
  m_WalkButton = BindButton(m_Panels, "Right/WalkButton", m_MainExec, MainExec::WALK);
  m_WalkSpine = m_Panels->Need<SkeletonGraphic>("Right/WalkButton/Button/Spine");
  m_EventUIObj = m_Panels->Need("Right/EventUI");
  m_NormalUIObj = m_Panels->Need("Right/NormalUI");
  m_NormalPointInfoCanvasGroup = m_NormalUIObj->Need<CanvasGroup>("PointInfo");
  m_QuestCampaignObj.emplace(m_Panels->Need("Left/Beside/QuestCampaign"));
}

void MainQuestTop::SetPanelsAlpha(float alpha) {
  m_BeltCanvasGroup->SetAlpha(alpha);
  m_UICanvasGroup->SetAlpha(alpha);
}

// Not a coroutine: it hands the step of MainStep() to the caller. The debug setup therefore runs
// at the call itself, before that step is made.
Step MainQuestTop::Drive() {
  if (DebugFlag::Value(DebugFlag::Type::STAGE9_TEST)) DebugStage9Test();
  return MainStep();
}

void MainQuestTop::Release() {
  QuestMapScene::Release();
  ReleaseMapPoint();
}

void MainQuestTop::OnAfterFrame() {
  QuestMapScene::OnAfterFrame();
  if (!m_BeltGlass) return;
  // With a full factor of 0.8 and a belt alpha of 0.5 the glass gets 0.4, so it fades together
  // with the belt.
  m_BeltGlass->SetFactor(m_BeltCanvasGroup->Alpha() * m_BeltMatValueMax);
  m_WalkSpine->Skeleton::SetAlpha(m_UICanvasGroup->Alpha());
  for (const ServiceTime& visit : m_ServiceTime) {
    UserData::Get()->SetEventServiceTimeObj(m_CreateedMapPointStageID, visit.m_Obj, visit.m_VisitTimeText);
  }
}

// --- The stage on show ---

void MainQuestTop::InitMain() {
  const int transition = JumpData::MissionPoint();
  const bool namesStage = transition == To::MAIN_QUEST_NORMAL || transition == To::MAIN_QUEST_HARD ||
                          transition == To::EVENT_NORMAL || transition == To::EVENT_HARD;
  // This must come before SetMap(), which reads the stage it sets, and SelectNextArea() after it,
  // as that needs the new node list. Without such a mission the area selected earlier stays.
  if (namesStage) TakeMissionStage();
  SetMap();
  if (namesStage) SelectNextArea();
}

void MainQuestTop::TakeMissionStage() {
  UserData& user = *UserData::Get();
  const int stage = StageOfMission(user).value_or(user.m_SelectStage);
  const int normal = Stages().ConvertNormalStage(stage), hard = Stages().ChangeHardStage(normal);
  const int transition = JumpData::MissionPoint();
  const bool wantsHard = transition == To::MAIN_QUEST_HARD || transition == To::EVENT_HARD;
  // The hard stage is taken only if the mission wants it, it exists and it is open. Otherwise the
  // normal twin is taken, even if a hard stage was selected before.
  user.m_SelectStage = wantsHard && hard > 0 && user.IsOpenHardStage(normal) ? hard : normal;
}

void MainQuestTop::TakeBannerStage() {
  UserData& user = *UserData::Get();
  // A parameter that is no number, or a number without a row, leaves stage and area as they were.
  const std::optional<int> id = ReadInt(JumpData::Get()->banner_jump_param_str);
  const Row<MMainQuest::One> stage = id ? Stages().Get(*id) : nullptr;
  if (!stage || !(stage->hard_base_stage > 0 ? user.IsOpenHardStage(*id) : user.IsStageOpened(*id))) return;
  user.m_SelectStage = *id;
  SetMap();
  SelectNextArea();
}

// A stage that the table lacks gives way to the first one of the main road.
void MainQuestTop::SetMap() {
  UserData& user = *UserData::Get();
  m_MainQuest = Stages().Get(user.m_SelectStage);
  if (!m_MainQuest) {
    LogWarning("the stage {0} has no row", user.m_SelectStage);
    for (const Row<MMainQuest::One>& stage : Stages().Rows()) {
      // The first normal main stage in table order wins. If there is none, m_MainQuest stays null.
      if (!m_MainQuest && Stages().IsMainNormalQuest(stage->stage_id)) m_MainQuest = stage;
    }
    // Written back so that the node list below belongs to the same stage as m_MainQuest.
    if (m_MainQuest) user.m_SelectStage = m_MainQuest->stage_id;
  }
  m_MainQuestAreaList = Nodes().GetStageAreaList(user.m_SelectStage, false);
}

void MainQuestTop::SelectNextArea(bool withOneTime) {
  const auto isCleared = [](int quest_id) { return UserData::Get()->IsClearMap(quest_id); };
  UserData::Get()->m_SelectArea = Belt::NextArea(m_MainQuestAreaList, isCleared, withOneTime);
}

// A null stage gives an empty title. The type is tested before the difficulty, and a hard stage is
// numbered by its base stage, so the hard twin of stage 3 also shows 3.
std::string MainQuestTop::QuestTopTitle(const Row<MMainQuest::One>& stage) {
  if (!stage) return {};
  if (stage->type == QuestType::Local) return STR_TABLE::QUEST_TXT_LOCAL_QUEST();
  if (stage->type == QuestType::Event) return STR_TABLE::QUEST_TXT_EVENT_QUEST();
  if (stage->hard_base_stage > 0) {
    return Format(STR_TABLE::QUEST_TXT_MAIN_HARD(), Util::HanToZenNumUnder10(stage->hard_base_stage));
  }
  return Format(STR_TABLE::QUEST_TXT_MAIN_NORMAL(), Util::HanToZenNumUnder10(stage->stage_id));
}

void MainQuestTop::SetTitle() {
  ShowTitle(QuestTopTitle(m_MainQuest));
}

// --- What it needs ---

Step MainQuestTop::CheckMapAsset(int stage_id, SimpleFunc OkFunc) {
  Lines labels, music;
  if (const Row<MMainQuest::One> stage = Stages().Get(stage_id))
    labels.push_back(Address::Label::MainQuest(stage->asset_id));
  for (const Area& node : Nodes().GetStageAreaList(stage_id, false)) {
    const auto concert = MasterData::Find(&MasterData::mConcertMainChara, node->concert_id);
    if (concert && node->area_type == AreaType::CONCERT)
      labels.push_back(Address::Label::Concert(concert->asset));
    const auto piece = node->bgm > 0 ? MasterData::Find(&MasterData::mMainQuestBgm, node->bgm) : nullptr;
    if (!piece) continue;
    const std::string label = UserData::Get()->config.enable_harmony_make
                                  ? Address::Label::HarmonyMake(piece->hms_id)
                                  : Address::Label::HarmonyMakeAll(piece->hms_id);
    // Several nodes may share a piece, so each label is kept once. The music goes after the stage
    // and concert labels.
    if (std::ranges::count(music, label) == 0) music.push_back(label);
  }
  labels.insert(labels.end(), music.begin(), music.end());
  co_await ServerAssetManager::ShortLoad(labels);
  OkFunc();
}

// Picks the icon by priority: the concert, then the place found by live_bg, then a picture of the
// stage itself. A concert without a row gives an empty address, which LoadQuestAsset() leaves out.
std::string MainQuestTop::IconAddress(const Area& node) const {
  if (node->area_type == AreaType::CONCERT) {
    const auto concert = MasterData::Find(&MasterData::mConcertMainChara, node->concert_id);
    return concert ? Address::MainQuestConcertPointIcon(concert->asset) : "";
  }
  if (const auto place = MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, node->live_bg)) {
    return place->questMapIcon_;
  }
  // A map_point_img_no of 4 gives picture 4; with 0 the picture is live_bg_top.
  const int picture = node->map_point_img_no >= 1 ? node->map_point_img_no : node->live_bg_top;
  return Address::MainQuestPointIcon(m_MainQuest->asset_id, picture, node->time_zone);
}

// Relies on SetMap() having found a row, since m_MainQuest is read without a check.
Step MainQuestTop::LoadQuestAsset() {
  const std::string& asset = m_MainQuest->asset_id;
  const std::string background =
      m_MainQuest->hard_base_stage > 0 ? Address::MainQuestHardBg(asset) : Address::MainQuestBg(asset);
  // Nothing is done with the textures at this point; they are only requested early, so that
  // WaitReserved() covers the background and the icons together.
  const auto keep = [](const TexturePtr&) {};
  OwnLoader()->LoadTexture(m_Reserve, background, keep, "BG");
  for (const Area& node : m_MainQuestAreaList) {
    if (const std::string icon = IconAddress(node); !icon.empty())
      OwnLoader()->LoadTexture(m_Reserve, icon, keep, icon);
  }
  co_await WaitReserved();
  LoadAddressableTexture(OwnLoader(), m_BgImage, background, "BG");
  m_BgAnim->Play("In", 0);

  const int transition = JumpData::MissionPoint();
  if (transition == To::EVENT_NORMAL || transition == To::EVENT_HARD) {
    // Runs as a routine of its own, so the change of music does not hold up the rest of this step.
    StartRoutine(Sound::Get()->ChangeFadeOutBgm(m_MainQuest->bgm));
  } else {
    Sound::Get()->PlayBgm(m_MainQuest->bgm);
  }
  if (m_MainQuest->event_id < 1) UpdateInfo(m_MainQuest->stage_id, UserData::Get()->m_SelectArea);
}

// --- Campaigns ---

int MainQuestTop::LiveLpRate() const {
  return TemporaryData::Get()->m_LiveLpCampaignRate(m_MainQuest->type, UserData::Get()->m_SelectStage, 0);
}

// The map and the screens behind it notice by this rate that a campaign has begun or ended.
void MainQuestTop::KeepLpRate() {
  TemporaryData::Get()->m_QuestStartLpRate = LiveLpRate();
}

void MainQuestTop::UpdateCampaign() {
  // BindPanels() creates m_QuestCampaignObj, so SetUp() has to come before the first call.
  m_QuestCampaignObj->Update(m_MainQuest->type, UserData::Get()->m_SelectStage);
  UpdatePointCampaign();
}

void MainQuestTop::UpdatePointCampaign() {
  for (QuestPointCampaign& fare : m_ListPointCampaign) fare.Update();
}

Step MainQuestTop::UpdateConnect() {
  co_await FetchQuestData();
}

}  // namespace game
