// Reveals cards that the player has gained, one after the other.
//
//   const Ref<GachaEffect> reveal = CreateSubScene<GachaEffect>();
//   reveal->InitList();
//   reveal->SetSelfWipeSpine();
//   reveal->gachaEffecLists.emplace_back(card_id, isMovie, isNew, before, after);
//   co_await DriveSubScene(reveal);
//
// A tap on a lesser card skips all up to the next one of the highest rarity; a tap on that one hurries it,
// and another goes on.
#pragma once

#include <array>
#include <map>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Camera.h"
#include "engine/render/Collage.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/Films.h"
#include "game/assets/MaterialData.h"
#include "game/assets/MovieSurveillance.h"
#include "game/frame/SubScene.h"
#include "game/gacha/data/CommentClock.h"
#include "game/util/Table.h"

namespace game {

class GachaEffect : public SubScene {
 public:
  enum class SceneStep { NONE = 0, MOVIE_STEP = 1, NEW_STEP = 2, BLOOMING_EFFECT = 3, ITEM_CHANGE = 4 };

  struct GachaEffecList {
    GachaEffecList(int cardId, bool movie, bool gainedFirst, int before, int after)
        : isMovie(movie),
          isNew(gainedFirst || after == 0),
          CardId(cardId),
          PreBloomingCnt(before),
          AfterBloomingCnt(after) {}

    bool isMovie;  // its sentence, and its film if it has one, come first
    bool isNew;
    int CardId;
    int PreBloomingCnt, AfterBloomingCnt;
    bool isKakusei = false;                // has been shown as a copy
    SceneStep NextStep = SceneStep::NONE;  // for the same card
  };

  bool isTutorial = false;         // takes no taps
  bool isFromBlooming = false;     // a copy stays longer
  bool isChangeImageFlag = false;  // shows the picture that the player has chosen
  bool isNormalWipe = false;       // ends behind the root's wipe
  bool BackMode = false;           // the wipe that it is lent stands before a film
  std::vector<GachaEffecList> gachaEffecLists;

  // --- GachaEffect.cpp: the order of things, and taps ---

  void InitList();
  void SetWipeSpine(engine::SkeletonFigure* gachaWipeSpine);  // its owner takes it back before the release
  void SetSelfWipeSpine();
  Step Drive() override;
  void Release() override;
  bool IsFullScreen() const override { return false; }
  void OnUpdate() override;
  void OnAfterFrame() override;

 private:
  using Figure = Ref<engine::SkeletonFigure>;
  static constexpr int BloomingLimit = 7;
  static constexpr float SpineScale = 100.5f;
  static constexpr float flDefaultBlurSpread = 0.6f;

  void SetUp() override;
  GachaEffecList& Entry() { return gachaEffecLists[EffectIndex]; }
  Row<MCardOne> Card() const;
  bool IsDisplayCard_InSkipState() const;
  static bool IsFirstCardOfTutorial();
  Step LoadTutorialVoice();
  Step RunStep();
  SceneStep SetNextStep() const;
  void UpdateIndex();
  Step OpenWithWipe();
  engine::SkeletonEntryPtr PlayWipe(const char* motion, bool loops = false);  // from its set-up pose

  void OnTap();
  void ButtonFlagOn() { bButtonActiveClick = !isTutorial; }
  void ButtonFlagOff() { bButtonActiveClick = false; }
  void ButtonFlagOn_forSSR() { bButtonActiveClick_forSSR = !isTutorial; }
  void ResetButtonFlag_forSSR() { bButtonClick_forSSR = bButtonActiveClick_forSSR = false; }
  void ButtonFlagOn_forNext() { bButtonActiveClick_forNext = !isTutorial; }
  void ResetButtonFlag_forNext() { bButtonClick_forNext = bButtonActiveClick_forNext = false; }
  void SkipFlagOff() { bSkip = false; }
  bool IsSkipped() const { return bButtonClick && bButtonActiveClick; }
  static Step WaitForSeconds(float sec, BoolFunc skipFunc);

  int EffectIndex = 0;
  SceneStep nowStep = SceneStep::NONE;
  bool isChangeStep = false;
  bool IsWipeNeeded = false;  // a card is on the screen, which has to be covered before a film
  bool bButtonClick = false, bButtonActiveClick = false;  // the skip: it holds for all later cards
  bool bSkip = false;                                     // it was made during this step
  bool bButtonClick_forSSR = false, bButtonActiveClick_forSSR = false;    // the hurry
  bool bButtonClick_forNext = false, bButtonActiveClick_forNext = false;  // on to the next card
  Figure WipeSpine;
  AssetLoader m_CardSvrAssetMgr, m_ItemSvrAssetMgr, m_GachaSvrAssetMgr, m_SystemSESvrAssetMgr;

  // --- GachaEffectMovie.cpp: the sentence and the film. Steps give false when the player has hurried them.
  // ---

  using Played = engine::StepOf<bool>;
  void BindMovie();
  Step MovieStep();
  Played FilmStep(Row<MCardOne> card);
  Played StillStep(Row<MCardOne> card);
  Played CommentStep(Row<MCardOne> card);
  Played IntoFilmStep();
  Played GoesOn();  // a frame later
  Step LoadMovieStep(int loadMovie);
  Step LoadVoice(Row<MCardOne> card);
  Step SetBgMovie(std::string fileName);
  void GiveUpMovie(const std::string& why);
  void ShowStill(const MCardOne& card);
  void GrowComment();
  void FadeComment();
  void SetSmokeEffectAlphaChange(float scale);
  void SkipMovieStep();
  void ReleaseRenderTex();

  Ref<engine::Blur> m_Blur;
  Ref<engine::Node> GachaVideo, GachaCardBg, CardCommentEffectObj;
  Ref<engine::VideoPlayer> bgVideoPlayer;
  Ref<engine::RawImage> DrawImageBack;
  Ref<engine::Glass> GlassObj, CardCommentGlassObj;
  Ref<engine::Animator> CardCommentAnim;
  Ref<engine::Label> CardCommentText;
  Ref<engine::ParticleSystem> CardCommentEffect;
  engine::RenderTexturePtr rTex;
  FilmFile m_Film;
  bool isFileLoadErr = false, isMovieEnd = false;
  bool m_HasLostFilm = false;  // in this show
  CommentClock m_Comment;
  std::vector<std::unique_ptr<MovieSurveillance>> movieSurveillances;  // the newest last

  // --- GachaEffectCard.cpp: the card, its plates and its stars ---

  void BindCards();
  Step NewEffectStep() { return CardStep(false); }
  Step BloomingEffectStep() { return CardStep(true); }
  Step CardStep(bool isKakusei);
  Step CardSpinePlay(bool isKakusei, bool isSSR, bool isSR);
  void StartCard(const MCardOne& card, bool isKakusei);
  void ShowGround();
  Played WaitForCard(engine::SkeletonEntryPtr motion);  // false when it was skipped
  std::vector<Figure> ChosenSpines() const;
  Figure Spine(const std::string& name) const;
  void EventRarity(const engine::SkeletonEvent& e);
  void ShowNamePlate();
  void FollowNamePlate();
  void setStartInit();
  void ShowItemChange();
  void PlayStarBase(const char* motion, bool loops);
  Step SetIntervalTime(int before, int after);
  void LoopLitStars();
  void SpineActiveFalse();
  void HideGlows();

  std::vector<Figure> m_Spines;  // all that a card may choose from
  Figure CardSpine, CardBackSpine, CardFrontSpine, CardMaskSpine, RariSpine, NameSpine, CardPlateSpine;
  Figure kakuseiStarBase;
  std::vector<Figure> kakuseiStar;
  engine::Routine m_Stars;
  Ref<engine::Image> CardGround;
  Ref<engine::Node> CardEdges;
  Ref<engine::Node> GachaSREffect, GachaSSREffect, kakuseiStarObj, isGetItemImage, CardPlate_NameObject;
  Ref<engine::Label> CardNameTMP;

  // --- GachaEffectPictures.cpp: what is loaded, and how it gets onto the skeletons ---

  enum class MATERIAL {
    RARITY_BG,
    RARITY_ATTR,
    RARITY_NAME,
    BG,
    CHARA,
    FRONT,
    FRAME,
    SHADOW,
    EFFECT,
    CHARA_NAME,
    CARD_ATTR
  };
  struct Pictures {  // of one entry; none for a layer that its card lacks
    engine::PicturePtr cardImg, cardBG, cardPattern, cardFront, cardEffect, itemImg;
    std::map<MATERIAL, engine::MaterialPtr> CopyMat;
    std::shared_ptr<engine::Collage> softBG;

    engine::PicturePtr SoftGround();  // blurred once, not in every frame
  };
  struct Layer {
    const char* slot;
    engine::PicturePtr picture;  // none empties the slot
    MATERIAL key;
    int renderQueue;  // in front of the material's own
    const char* material = "SkeletonMask";
  };
  // Pictures that ship inside the application; each key counts as one use.
  struct PlateCache {
    engine::PicturePtr (MaterialData::*get)(int);
    void (MaterialData::*release)(int, int);
    std::map<int, engine::PicturePtr> held = {};

    engine::PicturePtr Get(int key);
    void Release();
  };

  Step CardResRead();
  void ReservePictures(const GachaEffecList& entry, Pictures& pictures);
  int GetImageNo(int card_id) const;
  static int BloomingItemOf(const MCardOne& card);  // 0 when the item table lacks it
  void SetSpineTexture(engine::SkeletonFigure* skeleton, const Layer& layer);
  void DressCard(const MCardOne& card, bool isKakusei);
  void DressRarityPlate(const MCardOne& card, bool isKakusei);
  void DressNamePlate(const MCardOne& card);
  void ReleasePictures();

  std::vector<Pictures> m_Pictures;
  PlateCache RareBg{&MaterialData::GetGachaRarityBg, &MaterialData::ReleaseGachaRarityBg};
  PlateCache RareIcon{&MaterialData::GetGachaRarityIcon, &MaterialData::ReleaseGachaRarityIcon};
  PlateCache RareBase{&MaterialData::GetGachaRarityBase, &MaterialData::ReleaseGachaRarityBase};
  PlateCache CardNameImage{&MaterialData::GetGachaCardName, &MaterialData::ReleaseGachaCardName};
  PlateCache AttrIcon{&MaterialData::GetGachaAttr, &MaterialData::ReleaseGachaAttr};
};

}  // namespace game
