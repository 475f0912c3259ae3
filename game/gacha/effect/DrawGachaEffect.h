// The bus that brings the cards of a draw. The player pulls it back and lets go; it drives through the towns,
// stops, and a passenger for each card jumps out, in a coat of the card's rarity or a more modest one.
//
//   bus->InitGachaCards();
//   bus->SetWipeSpine(wipe);   // it closes over the passengers, and the reveal takes it over
//   bus->SetGachaType(DrawGachaEffect::GACHAS::GACHA10);
//   for (const int card_id : cards) bus->AddGachaCards(card_id, 0);
//   co_await bus->Drive();
#pragma once

#include <array>
#include <deque>
#include <vector>

#include "engine/particles/ParticleSystem.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "game/frame/SubScene.h"
#include "game/gacha/data/BusRules.h"

namespace game {

class DrawGachaEffect : public SubScene {
 public:
  using EBusType = BusRules::EBusType;
  enum class GACHAS { GACHA10 = 10, GACHA30 = 30 };  // seats
  enum class EBusMode { NONE = 0, Idle = 1, Pull = 2, Start = 3, Stop = 4, Open = 5, GetOff = 6, End = 7 };
  static constexpr int MINICHARA_MAX = 30;

  struct GachaCard {
    explicit GachaCard(int cardId) : CardId(cardId), DummyRarity(GetRare()) {}
    int GetRare() const;
    int GetCharaId() const;
    bool EffectChangeFlag() const { return GetRare() == DummyRarity; }  // its coat stays as it is

    int CardId;
    int DummyRarity;  // that its coat shows at first
  };

  bool isMoiveFlag = false;  // a film follows, so the wipe is the night

  static void Describe(engine::Description& description);
  void InitGachaCards() { GachaCards.clear(); }
  void AddGachaCards(int CardId, int /*DummyRarity*/) { GachaCards.emplace_back(CardId); }
  const GachaCard& GetGachaCard(int index) const { return GachaCards[index]; }
  void SetWipeSpine(engine::SkeletonFigure* gachaWipeSpine);
  void SetGachaType(GACHAS seats);
  EBusMode Mode() const { return BusMode; }

  Step Drive() override;
  void OnUpdate() override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 private:
  using Figure = Ref<engine::SkeletonFigure>;
  enum class ESeChannel { Bus00 = 0, Bus01 = 1, Chara00 = 2, Chara01 = 3 };

  // --- DrawGachaEffect.cpp: from the cards to the first picture ---

  void SetUp() override;
  void Decide();
  void ChooseScenes();
  void PlaceFrontParticles();
  Step MainStep();
  static void PlayOn(ESeChannel channel, const char* effect, bool loops = false);
  static void StopChannel(ESeChannel channel);

  struct Sounds {
    const char *music, *running, *stop;
  };
  const Sounds& BusSounds() const;

  std::vector<GachaCard> GachaCards;
  EBusType busType = EBusType::NORMAL;
  EBusMode BusMode = EBusMode::NONE;
  Figure BackSpine, BusSpine, EffectSpine;
  Ref<engine::Node> ExplanationBoardObj, m_Finger, m_SkipSign;
  engine::Vec3 vecFingerPosition{0};
  struct FrontParticle {
    Ref<engine::Node> effect, bone;
  };
  FrontParticle FrontParticle_ef_sy_022, FrontParticle_ef_sy_023, FrontParticle_ef_sy_024;

  // --- DrawGachaEffectDrive.cpp: the finger, the drive and the skip ---

  void BindEffects();
  void FollowFinger();
  void BeginPull();
  void Pull();
  void Launch();
  void BusReset();
  void SetBoneMode(engine::SkeletonBone::Mode mode);
  void PlayAll(const char* motion, bool loops);
  void BusComplete();
  void BusEvent(const std::string& text);
  void OpenDoor();
  void ExecuteSkip();

  bool IsTouch = false, IsTouchReset = false, IsRelease = false;
  engine::Vec2 TouchBegin{0};
  engine::Vec3 BusBegin{0};
  float MoveX = 0;
  Ref<engine::Node> BusObject, TireLObject, TireRObject;
  bool bButtonClick = false, bButtonActiveClick = false;
  bool bDoorOpend = false;
  Ref<engine::Node> EfSpeedObj, ChargePowerObj, RunEndAnimObj;
  std::array<std::vector<Ref<engine::ParticleSystem>>, 3> EfSpeed;  // by the kind of bus
  Ref<engine::ParticleSystem> EfChargePower, EfRunEndAnim;

  // --- DrawGachaEffectTowns.cpp ---

  struct BgNamePack {
    std::string SkyFileName, TopFileName, BotFileName;
  };
  void SetBgNamePack();
  void LoadBgResources();
  void SetBgSlots();
  void SetSlot_fromAAR(const std::string& slot, const std::string& address);
  void SetSlot(const std::string& slot, const engine::PicturePtr& picture,
               const engine::MaterialPtr& material);

  static const BgNamePack BgNamePack_HomeGround;
  std::vector<BgNamePack> BgNamePackList;

  // --- DrawGachaEffectPassengers.cpp ---

  enum class MiniCharaAnimStep { NONE = -1, INIT, WAIT, OPEN, BONUS1, BONUS2, BONUS3, CLOSE_EFFECT, END };

  class MiniChara {
   public:
    enum Motion { IDLE = 0, JUMP_LAND = 1, ROTATE1 = 2, ROTATE2 = 3 };
    struct GachaMotion {
      Motion MtnId = IDLE;
      bool isLoop = false;
      float m_MixDuration = 0.2f;
    };

    MiniChara(Figure figure, Ref<engine::Node> bone) : skeleton(figure), bone_tf(bone) {}
    void CreateMaterial(const engine::TexturePtr& coat);
    void Play(const GachaMotion& motion);  // instead of all that is queued
    void AddNextMotion(const GachaMotion& motion) { m_NextMotionSet.push_back(motion); }
    void LoopEnd(const GachaMotion& motion);  // when the present round of a loop is over
    void Jump();
    void SpineUpdate();
    bool IsPlayEnd() const;

    Figure skeleton;
    bool isBone = false;  // goes where its bone goes
    bool isFirstMove = false, hasJumped = false;

   private:
    void SetMotion(const GachaMotion& motion);

    Ref<engine::Node> bone_tf;
    std::optional<engine::Vec3> PrePos;
    std::deque<GachaMotion> m_NextMotionSet;
  };

  void SeatPassengers();
  void GetOff();
  void MovePassengers();
  MiniCharaAnimStep RunPassengerStep();
  bool LetPassengersJump();  // true when all stand
  template <class Act>
  bool WithChanceUps(Act act);  // false when there are none
  void Dress(MiniChara& figure, int rarity);

  std::vector<MiniChara> miniCharas;  // once they are seated, one for each card
  std::vector<engine::PicturePtr> RareTex;
  Figure CharaSilhouette, WipeSpine_;
  MiniCharaAnimStep miniCharaAnimStep = MiniCharaAnimStep::NONE;
  bool bMiniCharaMotionEnable = false;
};

}  // namespace game
