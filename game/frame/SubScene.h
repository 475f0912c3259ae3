// The base of every screen, window and dialog inside a scene.
//
//   Ref<AgeCheckDialog> dialog = CreateSubScene<AgeCheckDialog>();   // from the template of that name
//   co_await dialog->Drive();                                        // fades in, serves the player, fades out
//   Use(dialog->ResultYear);
//   ReleaseSubScene(dialog);
//
// A screen that covers everything hides those behind it while it is there. Header and footer lie just in
// front of the front screen that governs them, with the parts that this screen wants.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "engine/scene/Component.h"
#include "game/ui/DialogKinds.h"
#include "game/util/Callbacks.h"
#include "game/util/ReserveFuncGroup.h"

namespace engine {
class Camera;
class Image;
class RawImage;
}  // namespace engine

namespace game {

class Common;
class DBConnect;
class JSON2Object;
class LocalClean;
class SimpleDialog;
class SvrAssetManager;
struct MCardOne;
struct RewardBase;
namespace ConstText {
struct DialogText;
}
namespace Tutorial {
struct Story;
}

// How the guide points at a button, and what follows the tap.
struct GuideArrow {
  static constexpr float PAUSE = 0.2f;

  engine::Vec2 offset{0};
  engine::Vec3 angles{0};
  const char* effect = nullptr;
  float pause = 0;  // seconds before the light goes on again
};

class SubScene : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Step = engine::Step;
  using DialogText = ConstText::DialogText;
  using DialogType = SimpleDialogKinds::DialogType;
  using Lines = std::vector<std::string>;
  using AssetLoader = std::shared_ptr<SvrAssetManager>;

  SubScene();
  ~SubScene() override;

  // --- SubScene.cpp: a screen's life, and what it shows of header and footer ---

  static inline PRESS_STATE LastPressState = PRESS_STATE::NONE;  // how the last normal dialog was closed

  float m_BackupDepth = 0;  // of the header, before this screen raised it
  int m_CommonStatus = 0;   // the Common::Status that ends the screen: where the player wants to go
  int m_CommonLocalState = 0;
  bool IsEnableBackButton = true;

  virtual Step Drive() = 0;
  virtual void Release();

  virtual bool IsFullScreen() const { return true; }
  virtual void SetActiveThisScene(bool isActive) {}                    // shows or hides its own parts
  virtual bool IsCommonUpdateDepth() const { return IsFullScreen(); }  // governs header and footer
  virtual bool IsCommonTitleActive() const { return true; }
  virtual bool IsCommonTitleLabelActive() const { return true; }
  virtual bool IsCommonHeaderActive() const { return true; }
  virtual bool IsCommonFooterActive() const { return true; }
  // The notes that hang over the footer. Only a tab's own screen leaves room for them.
  virtual bool IsCommonNotesActive() const { return false; }
  virtual bool IsCommonPracticeNoteActive() const { return IsCommonNotesActive(); }

  template <class T>
  static Ref<T> Create();  // belongs to nobody yet
  static Ref<SubScene> CreateByName(
      const std::string& name);                 // for the testers' tools, which nobody includes
  static void RemoveSubScene(SubScene* scene);  // harmless when it has gone
  static void RemoveSubScene(std::vector<Ref<SubScene>>& scenes);

  void SetCommon(Common* common);
  void SetCommonActive();
  void BackupCommonDepth();
  void SetGachaMode(bool GachaFlag);
  void SetGachaTiket(int tickets);
  void TiketDrawFlag(bool isActive);

  void OnCreated() final;
  void OnAfterFrame() override;  // a screen that has one of its own calls this first

 protected:
  // Binds its parts, when it is created; the root object and its services are there.
  virtual void SetUp() {}

  template <class T>
  Ref<T> CreateSubScene() {
    return Adopted(Create<T>(), true);
  }
  template <class T>
  Ref<T> CreateSubSceneNoUpdateDepth() {
    return Adopted(Create<T>(), false);
  }
  template <class T>
  Step DriveSubScene();
  Step DriveSubScene(std::string name);
  Step DriveSubScene(Ref<SubScene> scene);  // one that is made and prepared already
  void ReleaseSubScene(SubScene* scene) { ReleaseSubScene_(scene, true); }
  void ReleaseSubSceneNoUpdateDepth(SubScene* scene) { ReleaseSubScene_(scene, false); }
  void ReleaseAllSubScenes();
  Step FollowSubScene(Ref<SubScene> scene);  // to its end, then where the player wants to go from there

  bool m_IsCurrentSubScene() const;  // nothing is open in front of it
  bool m_IsVisibleSubScene() const;  // nothing that covers it

  // Asks header, footer and back key, once a frame. True when the screen has to end, or to serve
  // m_CommonLocalState.
  bool ProcCommon();
  // The same for a screen whose commands have CLOSE, ADD_DIA and HEAL_STAMINA: stores the one asked for.
  template <class Exec>
  void TakeCommonRequest(Exec& exec) {
    TakeCommonRequest(exec, Exec::CLOSE, Exec::ADD_DIA, Exec::HEAL_STAMINA);
  }
  template <class Exec>
  void TakeCommonRequest(Exec& exec, Exec close, Exec addDia, Exec healStamina);
  void GotoTitle();

  void RaiseCameras();      // in front of all that there are, keeping their order
  AssetLoader OwnLoader();  // the same one at every call; Release lets go of what it holds

  bool m_IsFullScreen = true;
  ReserveFuncGroup m_Reserve;
  Ref<Common> m_Common;  // none in scenes without one

  // --- SubScenePictures.cpp: pictures that the server publishes ---
  // Each shows in the frame in which it has arrived. A later picture for the same element, or under the same
  // key, replaces one under way.

  using Key = ReserveKey;
  void ClearPicture(engine::RawImage* image);  // and the one under way for it never comes
                                               // clang-format off
  void LoadAddressableTexture(const AssetLoader& mgr, engine::RawImage* image, std::string_view address, const Key& key = "");
  void LoadAddressableSpriteRaw(const AssetLoader& mgr, engine::RawImage* image, std::string_view address, const Key& key = "");
  void LoadAddressableSprite(const AssetLoader& mgr, engine::Image* image, std::string_view address, const Key& key = "");
  void LoadAddressableCard(const AssetLoader& mgr, engine::RawImage* image, int card_id, int image_no, const Key& key = "");
  void LoadAddressableCardIcon(const AssetLoader& mgr, engine::RawImage* image, int card_id, int image_no, const Key& key = "");
  void LoadAddressableAssistCardIcon(const AssetLoader& mgr, engine::RawImage* image, int assist_card_id, const Key& key = "");
  void LoadAddressableAssistCardMiddle(const AssetLoader& mgr, engine::RawImage* image, int assist_card_id, const Key& key = "");
  void LoadAddressableAssistCardStill(const AssetLoader& mgr, engine::RawImage* image, int assist_card_id, const Key& key = "");
  void LoadAddressableMiniCharaIcon(const AssetLoader& mgr, engine::RawImage* image, int chara_id, const Key& key = "");
  void LoadAddressableItemIcon(const AssetLoader& mgr, engine::RawImage* image, int item_id, const Key& key = "");
  void LoadAddressableItemIconID(const AssetLoader& mgr, engine::RawImage* image, int icon_id, const Key& key = "");
  void LoadAddressableSkillIconID(const AssetLoader& mgr, engine::RawImage* image, int icon_id, const Key& key = "");
  void LoadAddressableTradeThumb(const AssetLoader& mgr, engine::RawImage* image, int group_id, const Key& key = "");
  void LoadAddressableAvatar(const AssetLoader& mgr, engine::RawImage* image, int avatar_id, const Key& key = "");
  void LoadAddressableAvatarIcon(const AssetLoader& mgr, engine::RawImage* image, int icon_id, const Key& key = "");
  void LoadAddressableAchievement(const AssetLoader& mgr, engine::RawImage* image, int achievement_id, bool bHide = false, const Key& key = "");
  void LoadAddressableAchievementRemove(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableAchievementBlank(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableAchievementIcon(const AssetLoader& mgr, engine::RawImage* image, int achievement_id, const Key& key = "");
  void LoadAddressableAchievementRankIcon(const AssetLoader& mgr, engine::RawImage* image, int rank_id, const Key& key = "");
  void LoadAddressableCommonIcon(const AssetLoader& mgr, engine::RawImage* image, int icon_id, const Key& key = "");
  void LoadAddressableMoneyIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableDiaIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableFpIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableStoryIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableVoiceIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableMusicIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableBackgroundIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressablePosterIcon(const AssetLoader& mgr, engine::RawImage* image, const Key& key = "");
  void LoadAddressableRewardIcon(const AssetLoader& mgr, engine::RawImage* image, const RewardBase& one, const Key& key = "");
  // A card's whole picture, in up to four layers. Those that it lacks keep what they show.
  void LoadAddressableCardLayerSet(const AssetLoader& mgr, const MCardOne& mCard, int imageNo, engine::RawImage* bgImg, engine::RawImage* charaImg, engine::RawImage* frontImg, engine::RawImage* effectImg);
                                               // clang-format on

  // --- SubSceneDownloads.cpp: fetching labels, clearing the cache ---

 public:
  // Empties the asset cache, or drops some bundles of it, while the window shows how far it is.
  Step ProcessCacheRemove(Ref<LocalClean> script);
  Step ProcessCacheRemove(Ref<LocalClean> script, Lines bundles);
  void SendAchievement(const JSON2Object& json, bool hold);
  void ResetAchievemetHold();

 protected:
  // `OkFunc` runs when nothing is missing any more. With `check` the player is asked first.
  Step DownloadAsset(std::string label, SimpleFunc OkFunc, bool check);
  Step DownloadAsset(Lines labels, SimpleFunc OkFunc, bool check);
  Step DownloadAllAsset(SimpleFunc OkFunc, SimpleFunc NoUpdateFunc);  // all that the player's progress allows
  Step LargeDownloadStep(Lines labels);  // of those just measured, behind the loading screen; ends covered
  Step CacheClearAsset();                // leaves the screen covered

  // --- SubSceneDialogs.cpp: dialogs and small screens on top of this one ---
  // Each ends when the player has closed it. A callback that is not given is not called.

  Step SimpleDialogStep(DialogText dialogText, bool playSe = true);
  Step SimpleDialogStep(DialogText dialogText, DialogType type, bool playSe = true);
  Step SimpleDialogStepOk(DialogText dialogText, std::string Oktext, bool playSe = true);
  Step SimpleDialogStep(std::string Title, Lines str, std::string Oktext, SimpleFunc OkFunc,
                        bool playSe = true);
  struct ButtonTexts {
    std::string ok, no, common;
  };
  Step SimpleDialogStep(std::string Title, Lines str, DialogType type, int hi = -1, bool Important = false,
                        ButtonTexts buttons = {}, bool playSe = true);
  Step SimpleCardDialogStep(AssetLoader svrAsset, int card_id, int image_no, SimpleFunc OkFunc,
                            bool playSe = true);
  Step SimplePosterDialogStep(AssetLoader svrAsset, int poster_id, SimpleFunc OkFunc, bool playSe = true);
  Step YesNoDialogStep(DialogText dialogText, SimpleFunc OkFunc, bool bDisable = false,
                       SimpleFunc DsblFunc = {});
  Step YesNoDialogStep(DialogText dialogText, SimpleFunc OkFunc, std::string yesBtnText,
                       std::string noBtnText);
  Step YesNoDialogStep2(DialogText dialogText, SimpleFunc OkFunc);
  Step OpenDialogStep(DialogText dialogText, SimpleFunc OkFunc = {});
  Step ReleaseDialogStep(DialogText dialogText, bool bDisable, SimpleFunc OkFunc = {},
                         std::string releaseButtonText = {});
  Step DownloadDialogStep(std::int64_t size, SimpleFunc OkFunc);

  Step NotEnoughMovieCapacityDialogStep();
  Step MaintenanceRestrictionDialog();
  Step NGWordErrorDialogStep();
  Step NGLetterErrorDialogStep();
  Step EventEndErrorDialogStep();
  Step CampaignStatusChangeErrorStep();
  Step LinkSkillLvupDialog(int skill_id, int skill_lv);

  // These end in the title and never return.
  Step ConnectErrorDialogStep(DBConnect* connect);
  Step ConnectErrorDialogStep();
  Step ConnectErrorDialogStep(DialogText constText);
  Step ConnectTimeOutDialogStep();
  Step DownloadErrorDialogStep();

  Step NormalDialogStep(std::string Heading, std::string Content,
                        NormalDialogKinds::TYPE Type = NormalDialogKinds::TYPE::NORMAL);
  Step PhoneNumberSignInInputWindowStep(std::string heading, std::string content, std::string plcaeHolder,
                                        engine::Callable<void(const std::string&)> OnConfirm,
                                        SimpleFunc OnCancel);
  Step CheckDialogStep(std::string title, std::string contents, std::string checkTxt, SimpleFunc okFunc,
                       std::string okBtnTxt, std::string cancelBtnTxt, DialogText disableDlgTxt);

  // The player may ask to go elsewhere from these: read m_CommonStatus afterwards.
  Step GachaLackJewelSceneDialog(int val1, int val2, bool isBulr = false, bool playSe = true);
  Step HealStaminaStep();
  Step BuyDialog();

  Step StoryUnlockDialog(int keepStatus = -1);
  Step SelectLawStep(std::string Title = {});
  Step HowToPlayStep(int id, bool openSe = true);
  Step ChackAge();
  Step AskForReviewAfterQuest();                      // not during the first run
  Step AppExitDialogWaitWhileStep(BoolFunc TapFunc);  // until it gives false; the back key offers to quit

 public:
  Step AppExitDialogStep();
  static bool CheckNGLetter(std::string_view str);  // false for signs that no name may hold

  // --- SubSceneStories.cpp ---

  struct StoryStepParams {
    std::string arg1, arg2;  // for the script
    bool isFadeOutAtStart = false;
    bool isFadeInAtEnd = false;  // else the covers go at once
    bool isReplayBgm = true;
    int tutchn = 0, tutstep = 0;  // a step of a guide that is reported together with the reading
    SimpleFunc endFunc;           // when the story has ended
    SimpleFunc itemGetFunc;       // before items are shown, and again before costumes
  };

 protected:
  // Plays a story, reports it, and shows what it brought.
  Step StoryStepParam(int storyType, int storyID, StoryStepParams param);
  Step StoryStep(int storyType, int storyID);
  Step StoryStep(std::int64_t typeAndStoryID);     // kind × 100,000,000 + id
  Step DueStoryStep(std::int64_t typeAndStoryID);  // one that opens by itself
  Step StoryStep(Tutorial::Story story, int tutchn, int tutstep, SimpleFunc endFunc = {});
  Step StoryStep(Tutorial::Story story, SimpleFunc endFunc = {});
  Step StoryRewardDialogStepItem(engine::OrderedMap<int, int> items);  // quantities by item
  Step StoryRewardDialogStepDia(int num);
  Step StoryRewardDialogStepAvatar(int avatar_id);
  Step CardGetStep(std::vector<int> cards);  // reveals them one by one
  Step UpdateReadEventStory();               // whether an open event still has an opening story to read

  // --- SubSceneFetches.cpp: lists from the server into the player's state ---

  Step GetItemList();
  Step GetGeneralCampaignList();
  Step GetFreePracticeCampaignList();
  Step GetAvatarList();
  Step GetStoryList();
  Step CheckTradeShop();
  Step GetGachaList(SimpleFunc OkFunc, int conv = 0);
  bool CehckGachaLot(int gacha_id) const;  // something of it can be drawn now
  Step SetTutorialStep(int tutchn, int tutstep, bool isTutorialComp = false);
  Step Tutorial_RecordNext(bool isComplete = false);  // the first run's next step, once the server knows it
  Step OpenBagCheckStep(int payment_id, bool isDiaGoods);  // offers to open the lucky bags just bought

  // --- SubSceneNavigation.cpp: shows the player one control, with everything else in the dark ---

  using Parts = std::vector<Ref<engine::Node>>;
  using NaviFunc = engine::Callable<void(const Parts&)>;

  // Each begins anew. The parts belong to the overlay from then on.
  void CreateNavigation(engine::Camera* canvasCamera, const Parts& activeObjs, bool worldPositionStays,
                        bool existMask = true);
  void CreateNavigation(engine::Camera* canvasCamera, engine::Node* activeObj, bool worldPositionStays,
                        bool existMask = true);
  void CreateNavigation(const Parts& activeObjs, bool worldPositionStays, bool existMask = true);
  void CreateNavigation(engine::Node* activeObj, bool worldPositionStays, bool existMask = true);
  void SetNavigationMask(bool existMask);
  void SetNavigationArrow(engine::Vec2 pos, engine::Vec3 ang);
  // A frame around a rectangle, larger by so much in all, or on each side; or one at a place.
  void CreateNavigationNoticeArea(engine::Node* rect, float addWidth = 0, float addHeight = 0);
  void CreateNavigationNoticeArea(engine::Node* rect, float leftMgn, float topMgn, float rightMgn,
                                  float bottumMgn);
  void CreateNavigationNoticeAreaAt(float x, float y, float width, float height, bool safeArea = false);
  // Shows copies of the parts in the light while the guide speaks.
  Step Tutorial_NavigationParts(int pattern_id, Ref<engine::Camera> camera, Parts baseObjs,
                                NaviFunc naviFunc = {});
  Step Tutorial_NavigationParts(int pattern_id, Ref<engine::Camera> camera, Ref<engine::Node> baseObj,
                                NaviFunc naviFunc = {});
  // The same with several messages, one after the other, under one light.
  Step Tutorial_NavigationPartsInTurn(std::vector<int> pattern_ids, Ref<engine::Camera> camera,
                                      Parts baseObjs, NaviFunc naviFunc);
  void ReleaseNavigation();
  // Leads the finger to a button, or to a part with one, and ends when it has been tapped.
  Step GuidedTap(Ref<engine::Camera> camera, Ref<engine::Node> part, GuideArrow arrow);
  // The same in steps, for a screen that does more in between.
  static Ref<engine::Node> CopyInPlace(engine::Node* part);
  void ShowGuidedCopy(engine::Camera* camera, engine::Node* copy, const GuideArrow& arrow);
  Step WaitGuidedCopy(Ref<engine::Node> copy, GuideArrow arrow);

  Ref<engine::Node> m_NavigationObj;
  bool m_NavigationCameraSet = false;
  Parts m_NavigationAreaObj;

 private:
  static Ref<SubScene> Create(const engine::ComponentClass& kind);
  template <class T>
  Ref<T> Adopted(Ref<T> scene, bool updateDepth) {
    Adopt(scene, updateDepth);
    return scene;
  }
  void Adopt(SubScene* scene, bool updateDepth);
  void ReleaseSubScene_(SubScene* scene, bool retrunDepth);
  void SetActiveScene(bool isActive);
  bool IsCovered() const;  // by a screen of its own, or by one that its windows have opened
  enum class CommonRequest { NONE, CLOSE, ADD_DIA, HEAL_STAMINA };
  CommonRequest AskCommon();

  // A common dialog from its sound to its release; the answer is served before it goes.
  Step AskStep(const char* effect, std::function<void(SimpleDialog&)> prepare,
               std::function<void(SimpleDialogKinds::Result)> answer = {});
  template <class T, class Prepare, class Answer>
  Step ChildStep(Prepare prepare, Answer answer);

  Step GetAllDownloadLabels(std::shared_ptr<Lines> labels);
  Step GetQuestInfo();

  void CreateNavigation_(bool safeArea = false);
  void SetNavigationCamera_();
  void SetNavigationCamera_(engine::Vec3 cameraPos, engine::Vec3 cameraAng);
  void SetCopyPositions_(const Parts& activeObjs, bool worldPositionStays);
  Ref<engine::Node> CreateNavigationNoticeArea_(engine::Node* rect);

  Ref<SubScene> m_ParentScene;  // none below a scene itself
  std::vector<Ref<SubScene>> m_SubScenes;
  AssetLoader m_OwnLoader;
};

template <class Exec>
void SubScene::TakeCommonRequest(Exec& exec, Exec close, Exec addDia, Exec healStamina) {
  const CommonRequest request = AskCommon();
  if (request == CommonRequest::CLOSE) exec = close;
  if (request == CommonRequest::ADD_DIA) exec = addDia;
  if (request == CommonRequest::HEAL_STAMINA) exec = healStamina;
}

template <class T>
engine::Ref<T> SubScene::Create() {
  return dynamic_cast<T*>(Create(engine::ComponentClass::Of<T>()).Get());
}

template <class T>
engine::Step SubScene::DriveSubScene() {
  co_await DriveSubScene(CreateSubScene<T>());
}

}  // namespace game
