/*
 * Extends the card editor with taking a card away, setting its trust level and showing its state
 * in text lines. Serve takes its own commands first and hands the rest to CardEditor::Serve. The
 * shared change methods call the overrides of ResetCard and RestoreTrust, so a blooming, level or
 * panel edit that goes downwards also refreshes the skill items and puts trust back as far as its
 * cap allows. A trust edit works the other way round: it resets here and lets RestoreCardStatus
 * bring back blooming, level and panels.
 */
#include "game/debug/cards/DebugCardAll.h"

#include "game/card/data/CardRarity.h"
#include "game/card/data/MCardTrustExp.h"
#include "game/debug/cards/EditDialogs.h"
#include "game/frame/Common.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/master/ConstText.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/Tutorial.h"
#include "game/server/calls/DebugCalls.h"

namespace game {

ENGINE_COMPONENT(DebugCardAll);

namespace {

// The count is taken before the drop, so with two cards the drop is refused, while three may
// become two.
constexpr std::size_t FEWEST_CARDS = 2;

template <class Places>
bool Holds(const Places& places, int slot) {
  return std::ranges::any_of(places, [=](const auto& place) { return place.m_SlotID == slot; });
}

std::string DecksWith(int slot) {
  const UserData& user = *UserData::Get();
  std::string lines;
  // The home deck gives plain slot numbers and the others give places with an m_SlotID, hence the
  // two kinds of search.
  if (std::ranges::count(user.m_HomeDeck->GetCardSlot(), slot) > 0) lines += "ホーム画面に設定中\n";
  if (Holds(user.m_SDDeck->m_CardSlot, slot)) lines += "メンバー画面ミニキャラに設定中\n";
  for (const auto& deck : user.m_ConcertDecks->m_Deck) {
    if (Holds(deck->m_Slots, slot)) lines += Format("コンサートデッキ{0}に編成中\n", deck->m_DeckIndex + 1);
  }
  for (const auto& deck : user.m_BattleDecks->m_Deck) {
    if (Holds(deck->m_CardSlot, slot)) lines += Format("クエストデッキ{0}に編成中\n", deck->m_DeckIndex + 1);
  }
  return lines;
}

std::string PracticeDecksWith(int chara_id) {
  const auto isThatOne = [=](int avatar_id) {
    const auto avatar = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id);
    return avatar && avatar->chara_id == chara_id;
  };
  std::string lines;
  for (int index = 0; index < FreePracticeData::DeckCount; ++index) {
    if (std::ranges::any_of(FreePracticeData::Get()->GetDeckByIndex(index), isThatOne))
      lines += Format("自主練デッキ{0}に同キャラを設定中\n", index + 1);
  }
  return lines;
}

}  // namespace

const CardEditor::Texts& DebugCardAll::Words() const {
  static constexpr Texts WORDS{
      .got = "カード「{0}」\nを入手しました",
      .sent = "カード「{0}」\nをギフトに贈りました",
      .giftComment = "デバッグで入手",
      .notOwned = "未所持です",
      .reset = "カード「{0}」\nのステータスを初期化しました",
      .grown = "カード「{0}」\nの覚醒・パネル・レベルを全て解放しました",
      .bloomChanged = "カード「{0}」\nの覚醒段階を変更しました",
      .panelsChanged = "カード「{0}」\nのパネル解放状態を変更しました",
      .levelChanged = "カード「{0}」\nのレベルを変更しました",
      .notReached = "カード「{0}」\nは指定の状態にできませんでした",
      .panels = {"スキル獲得", "パッシブスキル\nレベルアップ", "ライブスキル\nレベルアップ",
                 "コンサートスキル\nレベルアップ", "スキルアイテム獲得", "スキル装備枠追加", "メロディ\n+{0}",
                 "リズム\n+{0}", "ハーモニー\n+{0}", "レベル上限\n+{0}", "親密度レベル\n上限上昇",
                 "キャラ間絆レベル\n上限上昇", "ストーリー解放", "ムービー解放", "絵柄変化", "会話イベント"}};
  return WORDS;
}

void DebugCardAll::SetUp() {
  CardEditor::SetUp();
  BindCommands({{"DropCardButton", MainExec::DROP_CARD},
                {"GrowEditMenuWindow/EditBloomButton", MainExec::EDIT_BLOOM},
                {"GrowEditMenuWindow/EditPanelButton", MainExec::EDIT_PANEL},
                {"GrowEditMenuWindow/EditLevelButton", MainExec::EDIT_LEVEL},
                {"GrowEditMenuWindow/EditTrustButton", MainExec::EDIT_TRUST}});
  m_GrowEditMenuWindow = m_UIObj->Need("GrowEditMenuWindow");
  m_UIObj->Need<UIOCommonButton>("GrowEditButton")->SetOnClick([this] {
    m_GrowEditMenuWindow->SetActive(!m_GrowEditMenuWindow->Active());
  });
  m_Canvas->Need<UIOCommonButton>("Back")->SetOnClick([this] {
    m_MainExec = MainExec::SHOW_UI;
    m_GrowEditMenuWindow->SetActive(false);
    CloseCharaChoiceWindow();
  });
  BindPicker();
}

Step DebugCardAll::Serve(MainExec command) {
  // Growing an unowned card gives it first and then goes on to the base. If it is still not owned,
  // the command ends without a dialog.
  if (command == MainExec::GROW_ALL_MAX && !Copy()) {
    co_await Connecting(GetCard());
    if (!Copy()) co_return;
  }
  // Without a copy, dropping and trust fall through to the base, whose default case says that the
  // card is not owned.
  if (command == MainExec::DROP_CARD && Copy()) co_return co_await DropCard();
  if (command == MainExec::EDIT_TRUST && Copy()) co_return co_await EditTrust();
  co_await CardEditor::Serve(command);
}

// Skill items that its panels gave go with them.
Step DebugCardAll::ResetCard() {
  co_await CardEditor::ResetCard();
  co_await UpdateSkillItems();
}

// --- The lines ---

void DebugCardAll::UpdateCardInformation() {
  const MasterData& tables = *MasterData::Get();
  SetLine("Number/Text", NumberLine());
  SetLine("Implementation/Text", "實裝日：" + ReleaseText(Card()->implementation));
  SetLine("Implementation/EveName",
          cardtools::SourceOf(
              *Card(), {tables.mEventPointReward.get(), tables.mEventSchedule.get(), *tables.mGachaDrop,
                        *tables.mGachaGoods, *tables.mTradeGoods, *tables.mTradeGroup}));
  UpdateCardStatusText();
  LoadImage();
  UpdateButtonView();
}

void DebugCardAll::UpdateCardStatusText() {
  const std::shared_ptr<HaveCard> card = Copy();
  if (!card) {
    SetLine("Status/Text1", InRed("未所持") + "  ");
    return SetLine("Status/Text2", "  ");
  }
  SetLine("Status/Text1",
          Format("{0}凸   -   レベル：{1} / {2}", card->limitOver, card->Level, card->MaxLevel()));
  SetLine("Status/Text2", Format("パネル：{0} / {1}   -   親密度：{2} / {3}", card->m_UnlockSkillPanelNum,
                                 card->m_AllSkillPanelNum, card->TrustLv(), card->MaxTrustLevel()));
}

void DebugCardAll::UpdateButtonView() {
  const auto isItsPrize = [id = Card()->card_id](const MGachaDropOne& prize) {
    return prize.card_id == id && prize.rarity == CardRarity::SSR;
  };
  // Shown just for an SSR card that some gacha row also lists as an SSR prize.
  m_UIObj->Need("FirstGetEffectButton")
      ->SetActive(Card()->rarity == CardRarity::SSR && MasterData::Get()->mGachaDrop->First(isItsPrize));
  m_UIObj->Need("DropCardButton")->SetActive(Copy() != nullptr);
}

// --- Taking it away ---

Step DebugCardAll::DropCard() {
  // No request goes out until there are no reasons left and each question has been answered with
  // yes.
  if (const std::string reasons = ReasonsToKeep(); !reasons.empty())
    co_return co_await ShowDialog(reasons + "なので未所持にできません");
  UserData* user = UserData::Get();
  const bool endsTutorial = user->m_TutorialStep < Tutorial::Step::END;
  if (endsTutorial && !co_await Confirm("チュートリアルも終了させますが", "よろしいですか？")) co_return;
  if (!co_await Confirm(Card()->name + "を", "未所持に戻しますか？")) co_return;
  if (endsTutorial) {
    co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, Tutorial::Step::END);
    user->SetTutorial(Tutorial::Step::END);
    if (m_Common) m_Common->SetFooterFilterAllOff();
  }

  Root::Get()->SetConnectingEffect(true);
  // The reset runs while the card is still owned, since it needs the slot and takes away the skill
  // items its panels gave. Copy() on the next line is the one read after it.
  co_await ResetCard();
  co_await Checked(DBConnect::Get()->DebugDropCard(Copy()->slot_));
  co_await UpdateUserData();
  user->cardStatus.Remove(Card()->card_id);
  Root::Get()->SetConnectingEffect(false);
  co_await Say("「{0}」を未所持に戻しました");
}

StepOf<bool> DebugCardAll::Confirm(std::string first, std::string second) {
  bool isYes = false;
  // The callback sets the flag; if it does not run, the answer stays no.
  co_await YesNoDialogStep(DialogText("確認", Lines{"", first, second}), [&isYes] { isYes = true; });
  co_return isYes;
}

std::string DebugCardAll::ReasonsToKeep() const {
  const UserData& user = *UserData::Get();
  const int slot = Copy()->slot_, chara_id = Card()->chara_id;
  std::string lines = DecksWith(slot);
  // Practice decks name characters and not slots, so they matter just when this is the player's
  // last card of its character.
  if (user.GetHaveCard_CharaID(chara_id).size() == 1) lines += PracticeDecksWith(chara_id);
  if (user.m_RentalCardSlot == slot) lines += "サポートカードに設定中\n";
  if (user.m_FavoriteCardSlot == slot) lines += "お気に入りに設定中\n";
  if (user.haveCard.Count() <= FEWEST_CARDS) lines += "2枚以下にはできません\n";
  return lines;
}

// --- Trust ---

Step DebugCardAll::EditTrust() {
  constexpr int NO_TABLE = -1;
  // A trust_type of -1 means that the card has no trust table, so GetMaxLv is not asked and no
  // dialog opens.
  if (Card()->trust_type == NO_TABLE) co_return;
  const auto level = co_await cardtools::ShowEditTrustDialog(
      m_Canvas->Need("EditTrustDialog"), Copy()->TrustLv(), Copy()->MaxTrustLevel(),
      MasterData::Get()->mCardTrustExp->GetMaxLv(Card()->trust_type));
  if (!level) co_return;
  co_await Connecting(ChangeTrustLevelConnect(*level));
  co_await Report(Copy()->TrustLv() == *level, "カード「{0}」\nの親密度を変更しました");
}

Step DebugCardAll::ChangeTrustLevelConnect(int Lv) {
  const Status before(*Copy());
  if (Lv == before.TrustLevel) co_return;
  const bool isDown = Lv < before.TrustLevel;
  if (isDown) co_await ResetCard();
  co_await RaiseTrustCap(Lv);
  // If the cap stayed too low no level is sent, and EditTrust then reports the target as not
  // reached.
  if (Copy()->MaxTrustLevel() >= Lv) {
    OrderedMap<int, int> levels;
    levels.Set(Copy()->slot_, Lv);
    co_await SendTrustLevels(std::move(levels));
    Root::Get()->SetConnectingEffect(true);
  }
  // TRUST keeps RestoreCardStatus from calling RestoreTrust, which would come back into this
  // method. It restores the level a second time instead.
  if (isDown) co_await RestoreCardStatus(before, StatusType::TRUST);
  // EditTrust compares its target with the copy, so the sent level has to be read back.
  co_await UpdateUserData();
}

Step DebugCardAll::RaiseTrustCap(int Lv) {
  while (Copy()->MaxTrustLevel() < Lv) {
    const Row<road::Panel> next =
        FirstClosed([](const road::Panel& panel) { return panel.nexus_limit_plus != 0; });
    if (!next) co_return;
    // The way starts at the panel and leads back through its parents, so it is turned round:
    // Openable passes a child just after its parent.
    PanelIDs way = road::CheckPanelParentID(*Board(), next->panel_id);
    std::ranges::reverse(way);
    co_await MeetNeedsOf(way);
    co_await OpenPanel(way);
    // A panel that stays closed would be found again by FirstClosed, and the loop would not end.
    if (!Copy()->GetUnLockSkillRoad(next->panel_id)) co_return;
  }
}

Step DebugCardAll::RestoreTrust(int level) {
  // With old level 8, cap 6 and current level 2 it asks for 6; with old level 3 and current level
  // 4 it asks for 4, which changes nothing. The target is never under the current level, so no
  // second reset starts, and no panel is opened for it.
  return ChangeTrustLevelConnect(std::max(Copy()->TrustLv(), std::min(level, Copy()->MaxTrustLevel())));
}

}  // namespace game
