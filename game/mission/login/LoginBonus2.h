// Shows the login bonuses that wait, one after the other, each in the layout of its kind:
//
//   WU     a few days beside somebody who greets        every day, events
//   BG     a card of stamps that may scroll             the first days, a return, a release, events
//   BD     a cake, then one prize                       a character's birthday
//   Aniv   up to three prizes, and those of tomorrow    anniversaries
//
// It only shows: the server has paid them already.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"
#include "game/mission/login/BirthdayCard.h"
#include "game/mission/login/LoginPrizes.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class ImageControl;
class StoryBg;
class StoryCharacter;

class LoginBonus2 : public SubScene {
 public:
  static void Describe(engine::Description& description);

  LoginBonus2();
  ~LoginBonus2() override;

  Step Drive() override;
  void Release() override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

  void OnUpdate() override;
  void OnFocus(bool focused) override;

 private:
  using Node = engine::Node;
  using Prize = MLoginBonusPrize::One;
  using Prizes = std::vector<LoginBonusInfo>;
  using Stamp = engine::SkeletonGraphic;

  enum class Layout { WU = 0, BG = 1, BD = 2, Aniv = 3 };
  enum class STEP { NONE = 0, CLOSE = 1 };

  // A prize with its amount.
  struct LBonusOneNext {
    explicit LBonusOneNext(Node& node);

    Ref<Node> m_obj;
    Ref<engine::Label> m_num;
    Ref<engine::RawImage> m_icon, m_cardIcon;
    Ref<ImageControl> m_cardRarity;
  };
  // The same on a day that can be stamped.
  struct LBonusOne : LBonusOneNext {
    explicit LBonusOne(Node& node, bool isNoFlag = false);
    void SetDay(int day) const;
    void SetBaseRed(bool isRed) const;
    void SetActiveGetIcon(bool isActive) const;

    Ref<Node> m_getIcon, m_kage, normalBaseObj, redBaseObj;
    Ref<engine::Label> m_day;
  };
  using Slots = std::vector<LBonusOne>;

  struct LoginBonusBG {
    Ref<Node> m_Object, m_FrontObject, m_ScrollObj;
    Ref<engine::ScrollArea> m_ScrollRect;
    Ref<UIOCommonButton> m_SendLButton, m_SendRButton;
    UIOScrollViewWrapper m_Scroll;
    Slots m_ItemSetList;  // one for each node of the list
    Prizes m_Prizes;
    StampCardPlaces m_Places;
    int m_Day = 0;
    bool m_IsStamped = false;
  };

  // --- LoginBonus2.cpp: from one bonus to the next ---

  void SetUp() override;
  void TakeQueue();
  int GetDailyCharaID(bool isNext) const;
  Step ShowStep(LoginData data);
  void HideAll();
  void Begin(Layout layout, const LoginData& data, Node& object,
             const char* okButton = "Btn_OK/button_036_normal");
  Step AppearStep();
  Step CloseStep(int day, Prizes prizes);
  Step GachaEffectStep(int day, Prizes prizes);

  // --- LoginBonus2Scenery.cpp: background, music, who greets ---

  Step LoadBackGround(Row<Prize> prize, bool isPreLoad);
  void LoadCardBackGround(int card_id);
  Step LoadStoryBg(int id, bool isPreLoad);
  void SetBGBlur(bool isActive);
  void SetActiveCardChara(bool isActive);
  Step PlayBgm(int bgm_id);
  int GetCharaID(const LoginData& data) const;
  Step LoadSpeaker(int chara_id, LoginData data, Ref<Node> layout);
  void ShowCharacter();
  void PlayLoginVoice(int chara_id, const Prize& prize);

  // --- LoginBonus2Slots.cpp: prizes, stamps, titles ---

  Prizes PrizesOfAllDays(const LoginData& data) const;
  static Slots SlotsOf(const Node& row, bool isNoFlag);
  void ShowPrize(const LBonusOneNext& slot, const LoginBonusInfo& prize);
  void RequestTexture(const LoginBonusInfo& prize);
  void CreateStamp(const LBonusOne& slot);
  void MoveStamp(int index, const Node& anchor, float shift = 0);
  engine::Vec2 PlaceOf(const Node& part) const;  // of a layout, from the middle of the screen
  Step LoginStampsAnimation(bool isNeedMask);
  bool SetActivePeriod(engine::Label& text, const MLoginBonus::One& campaign) const;
  void LoadEventTitleTexture(engine::RawImage* image, int banner_id, bool isAnotherVer);
  void SetTitleLabel(const Node& layout, const MLoginBonus::One& campaign);

  // --- LoginBonus2Card.cpp ---

  void BindCard();
  Step BGInit(LoginData data);
  Step BGStep(LoginData data);
  void FillCardNode(const LBonusOne& slot, int index);
  void SetScrollPos(float position);
  void SetScrollEnable(bool isEnabled);
  void MoveScroll(int step);
  Step AutoScroll();

  // --- LoginBonus2Layouts.cpp ---

  Step WUStep(LoginData data);
  Step BirthDayStep(LoginData data);
  Step BirthDayAnimation();
  Step AnivStep(LoginData data);
  void ShowTomorrow(const Node& layout, const Prizes& prizes);

  std::vector<LoginData> loginbonus;
  Layout m_Layout = Layout::WU;
  STEP m_Step = STEP::NONE;
  int m_DailyCharaID = 0;
  std::string m_mypageBgm;
  bool m_IsChangeBgm = false;
  bool m_IsTapped = false;  // anywhere, to hurry something

  Ref<Node> m_WU, m_BirthDay, m_Aniv, m_AnivLast;
  LoginBonusBG m_BG;
  BirthdayCard m_BirthdayCard;
  Ref<UIOCommonButton> m_OKButton;      // of the layout on show
  Ref<engine::RawImage> m_BannerImage;  // likewise, when it has one

  engine::TemplatePtr prehab;  // of a stamp
  std::vector<Ref<Stamp>> m_GetStampList;
  std::vector<Ref<Node>> m_GetEffectList;  // a burst for each
  Ref<Node> m_StampMask, m_GetEffect, m_BirthdayEffects;

  std::unique_ptr<StoryCharacter> m_Character;
  Ref<Node> m_CharaTr;
  Ref<engine::RawImage> m_BackGroundImage, m_CharaImage, m_FrontImage, m_EffectImage;
  Ref<StoryBg> m_StoryBg;
  Ref<engine::Blur> m_BGBlur, m_CharaBGBlur;
};

}  // namespace game
