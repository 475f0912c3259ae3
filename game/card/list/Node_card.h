// A card in a list or on a growth screen, and a row of eight (Prefab/Card/Node_card). A node only shows what
// it is told. Setters do nothing to parts that its kind lacks.
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/card/list/CardCell.h"
#include "game/player/data/Campaigns.h"

namespace game {

class HaveCardBase;
class IconBonusValue;
class TrainingElemBase;
class UIOCommonButton;

enum class CardMode { NONE = 0, PRACTICE = 1, SKILLRODE = 2, BLOOMING = 3 };  // of a growth screen

// One of a card's three values; from five digits on it is smaller.
void ShowCardValue(engine::Label& text, int value, float size = 20, float longSize = 18);

class NodeCardOne : public CardCell {
 public:
  using Label = engine::Label;
  using Image = engine::Image;

  //        values   trust   level gauge
  // _3_1   yes      bar                    in lists: bonuses, the remove button
  // _3_2   yes
  // _3_3            heart   yes
  // _3_4   yes              yes
  // _3_5            heart
  // _3_6   the layers of the picture; a derived node binds the rest
  enum class NodeType { _3_1 = 0, _3_2 = 1, _3_3 = 2, _3_4 = 3, _3_5 = 4, _3_6 = 5 };
  static constexpr float powerupAnimPeriod_ = 8;  // seconds

  NodeCardOne(Node& node, NodeType type);

  NodeType nodeType;
  int temp_Id = -1;  // for its owner

  Ref<ImageControl> AttributeIcon;
  Ref<Node> Hensei, Hangen, Settei, Haichi, isNew, UnRead, GetStamp, Change;
  Ref<engine::Animator> CampaignAnim;
  Ref<Node> LvObject, LimitObject, Status;
  Ref<Label> CardSceneLv, Melody, Rhythm, Harmony;
  Ref<IconBonusValue> Bonus;
  Ref<Label> melodyPowerupText, rhythmPowerupText, harmonyPowerupText;
  Ref<Node> TrustGauge;
  Ref<Image> TrustGaugeBar;
  Ref<Label> TrustLevelText;
  Ref<Node> Bond_heart_gauge_, LvUpImage_, TrustFillGaugeEffect;
  Ref<Label> Trusttext;
  Ref<Image> TrustFillGauge;
  Ref<Node> Lv_gauge, Lv_GaugeEffect, Lv_LvUpImage;
  Ref<Image> Lv_Gauge;
  Ref<Label> ExpText;
  Ref<engine::RawImage> TopCardBgImg, TopCardImg, TopCardFrontImg, TopCarEffectImg;

  // Bound by derived nodes only.
  std::vector<Ref<Label>> Status_Melody, Status_Rhythm, Status_Harmony;
  Ref<Node> SafeTf, CampaignUp, CPTarget;
  Ref<Label> Name, Rare, CardSceneAfterLv;
  Ref<Node> CardAfterLvIconObj, CardAfterLvtextObj, AfterMelodyObj, AfterRhythmObj, AfterHarmonyObj;
  Ref<Label> AfterMelody, AfterRhythm, AfterHarmony;
  Ref<UIOCommonButton> Btn_Info;

  // --- Node_card.cpp: marks, level, gauges ---

  void SetActive(bool isActive);
  void SetRemoveDraw(bool isRemove);  // afterwards the owner sets the marks again
  void SetHenseiDraw(bool isShown) { Show(Hensei, isShown); }
  void SetSetteiDraw(bool isShown) { Show(Settei, isShown); }
  void SetHaichiDraw(bool isShown) { Show(Haichi, isShown); }
  void SetNewDraw(bool isShown) { Show(isNew, isShown); }
  void SetUnRead(bool isShown) { Show(UnRead, isShown); }
  void SetGetStamp(bool isShown) { Show(GetStamp, isShown); }
  void SetChange(bool isShown) { Show(Change, isShown); }
  void SetLvDraw(bool isShown) { Show(LvObject, isShown); }
  void SetStatusDraw(bool isShown) { Show(Status, isShown); }
  void SetLimitDraw(bool isShown) { Show(LimitObject, isShown); }
  void SetTrustGaugeDraw(bool isShown) { Show(TrustGauge, isShown); }
  void SetBondHeartGauge(bool isShown) { Show(Bond_heart_gauge_, isShown); }
  void SetLvUpImage(bool isShown) { Show(LvUpImage_, isShown); }
  void SetTrustFillGaugeEffect(bool isShown) { Show(TrustFillGaugeEffect, isShown); }
  void SetLvGaugeDraw(bool isShown) { Show(Lv_gauge, isShown); }
  void SetLvGaugeEffect(bool isShown) { Show(Lv_GaugeEffect, isShown); }
  void SetLvUpExpImage(bool isShown) { Show(Lv_LvUpImage, isShown); }
  void SetCampaignUpActive(bool isShown) { Show(CampaignUp, isShown); }
  void SetCPTargetActive(bool isShown) { Show(CPTarget, isShown); }
  void SetLvPos(float x, float y);
  void SetStatusPos(float x, float y);

  void SetAttributeIcon(int index);  // from 0
  void SetInstrumentIcon(int) {}     // no kind of node shows one
  void SetCardName(int card_id);
  void SetLimit(const TrainingElemBase& card);
  void SetLimitDrawZero() { LightStars(0); }
  void SetLvNum(int now, int max);
  void SetExpText(int next);
  void SetFillLvGauge(float fill);
  void SetTrusttext(int now, int max);
  void SetTrustFillGauge(float fill);
  void SetTrustGauge(int now, int max, int card_id);
  // Shows that gauge with the level above it, or the level alone.
  void ShowTrustOf(int card_id, bool isShown);
  void SetButtonFunc(SimpleFunc func);

  // "In a deck" and "cheaper"; when both hold they take turns. Without slots neither shows.
  void SetOrganize(const std::vector<int>* slots, const HaveCardBase* card = nullptr,
                   bool bCoinDownMode = false, records::TRAINING_TYPE kind = records::TRAINING_TYPE::NONE);
  void SetCampaign(CardMode mode, const HaveCardBase& card);
  void Play_CampaignAnim() { SetCampaignSpeed(1); }
  void Pause_CampaignAnim() { SetCampaignSpeed(0); }

  // --- Node_cardValues.cpp: melody, rhythm and harmony, now and after growing ---

  void SetStatus(int melody, int rhythm, int harmony);
  void SetStatusMelody(int value) { SetOneStatus(Melody, Status_Melody, value); }
  void SetStatusRhythm(int value) { SetOneStatus(Rhythm, Status_Rhythm, value); }
  void SetStatusHarmony(int value) { SetOneStatus(Harmony, Status_Harmony, value); }
  // Each sum takes turns with its bonus; call it in every frame, with the seconds since one common moment.
  void SetPowerStatus(int melody, int rhythm, int harmony, int melodyBonus, int rhythmBonus, int harmonyBonus,
                      float elapsed);
  static float NumberAlpha(int bonus, float phase);  // the bonus has the rest
  static void PlayPowerupAnim(Label& number, Label& bonusText, int bonus, float phase);

  void SetAfterStatus(int melody, int rhythm, int harmony, int level);  // those that differ
  void SetAfterLvNum(int now, int max);
  void SetAfterLvActive(bool) {}
  void NextLvDraw(bool isShown);
  void ShowAfterStatus(bool isShown);
  void SetAftarStatusActive(bool isShown);

 private:
  void BindCommon(const Node& marks);
  void BindStatus();
  void BindListParts();
  void BindHeartGauge();
  void BindLevelGauge();
  void BindLayers();
  void LightStars(int count);
  void ShowPair(const Ref<Node>& first, bool isFirstShown, const Ref<Node>& second, bool isSecondShown);
  void SetCampaignSpeed(float speed);
  void SetOneStatus(const Ref<Label>& text, const std::vector<Ref<Label>>& texts, int value);
};

struct Node_card {
  using NodeCardOne = game::NodeCardOne;
  explicit Node_card(engine::Node& row);

  engine::Ref<engine::Node> Node_card_;
  std::vector<NodeCardOne> nodes;
};

}  // namespace game
