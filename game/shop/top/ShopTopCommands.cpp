/*
 * Carries out the command that a tap left in shopScene, on the goods noted in itemInfo. ExecStep
 * picks one coroutine for it. The purchase steps end by fetching the lists again and rebuilding
 * the shelves, while the details steps just run a dialog. A step that leads on to another command
 * leaves it in m_NextScene instead of awaiting it, and a dialog that sends the player elsewhere
 * does so through m_CommonStatus.
 */
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/TemporaryData.h"
#include "game/shop/Payment.h"
#include "game/shop/ShopSubscDialog.h"
#include "game/shop/buy/ShopDialog.h"
#include "game/shop/data/MPaymentItemSet.h"
#include "game/shop/top/ShopClerk.h"
#include "game/shop/top/ShopTop.h"

namespace game {
namespace {

// Of these a player can own only one.
struct Unique {
  // An id of 0 or less means that the contents bring no such thing, so that is tested before the
  // player's collection is asked.
  bool (*isOwned)(const ShopContents& contents);
  std::string alone, inSet;  // what to tell
};

// The lambdas capture nothing and so fit plain function pointers. The texts are looked up at each
// call, not held in a constant.
std::vector<Unique> Uniques() {
  const MUtility& texts = MasterData::Texts();
  return {{[](const ShopContents& one) {
             return one.avatar_id > 0 && UserData::Get()->m_PlayerAvatar.Contains(one.avatar_id);
           },
           STR_TABLE::SHOP_CONTENT_HAVE_AVATAR_SINGLE(), STR_TABLE::SHOP_CONTENT_HAVE_AVATAR_SET()},
          {[](const ShopContents& one) {
             return one.gallerybgm_id > 0 &&
                    UserData::Get()->m_OpenGalleryMusicDict.Contains(one.gallerybgm_id);
           },
           STR_TABLE::SHOP_CONTENT_HAVE_MUSIC_SINGLE(), STR_TABLE::SHOP_CONTENT_HAVE_MUSIC_SET()},
          {[](const ShopContents& one) {
             return one.poster_id > 0 &&
                    std::ranges::count(UserData::Get()->GetOpenPosterList(), one.poster_id) > 0;
           },
           texts.shop_content_have_poster_single(), texts.shop_content_have_poster_set()}};
}

}  // namespace

// Not a coroutine itself: it hands back the chosen command's step, or an empty one for NONE.
// GoodsBuyStep reads shopScene again in its body, so the caller must not reset it before that step
// has got so far.
Step ShopTop::ExecStep() {
  switch (shopScene) {
    case ShopScene::TAB_CHANGE:
      return TabChangeStep();
    case ShopScene::ADD_DIA:
      return AddDiaStep();
    case ShopScene::HEAL_STAMINA:
      return HealStaminaStep();
    case ShopScene::SP_BUY:
    case ShopScene::ITEM_BUY:
      return GoodsBuyStep();
    case ShopScene::PAYMENT_BUY:
      return PaymentBuyStep();
    case ShopScene::PAYMENT_INFO:
    case ShopScene::CARD_INFO:
      return InfoDialog(shopScene == ShopScene::CARD_INFO);
    case ShopScene::MONTHlY_PASS:
      return MonthlyPassStep();
    case ShopScene::MONTHlY_PASS_ONLY_DIALOG:
      return MembersOnlyStep();
    case ShopScene::TOKUTEI:
      PlaySe(Se::CHOICE);
      return SelectLawStep();
    case ShopScene::NONE:
      break;
  }
  return {};
}

// Packs that the player has seen in the window are no longer new on the shelves.
Step ShopTop::AddDiaStep() {
  // A reference, so the comparisons after the dialog see the new state, while jewels and wasMember
  // are copies from before it.
  const UserData& user = *UserData::Get();
  const int jewels = user.coin();
  const bool wasMember = HasPass();
  co_await BuyDialog();
  // The lists are fetched again if jewels rose or a pass was gained: 500 to 1100 asks the server,
  // 500 to 500 without a new pass does not.
  if (user.coin() > jewels || (!wasMember && HasPass())) co_await GetItemPaymentList();
  for (const records::ShopCheckFlag& flag : user.m_ShopCheckFlagSet) {
    const Row<MPaymentOne> pack = flag.Type == records::PaymentType::DIA ? FindPack(flag.Id) : nullptr;
    // A pack tied to a subscription keeps its mark for a player without the pass.
    if (pack && (pack->subscription_id < 1 || HasPass())) m_ShopCheckFlagSet.insert(flag);
  }
  InitShop(false);
}

// --- Buying ---

Step ShopTop::GoodsBuyStep() {
  if (TemporaryData::Get()->m_IsSubGemMaintenance) co_return co_await MaintenanceRestrictionDialog();
  PlaySe(Se::CHOICE);
  co_await CheckItemBuy(itemInfo.id, shopScene == ShopScene::SP_BUY);
  co_await RefreshStep();
}

// The recommended shelf mixes passes, goods and packs, so itemInfo.type decides the way. A refused
// or cancelled purchase also ends in RefreshStep.
Step ShopTop::PaymentBuyStep() {
  const TemporaryData& closed = *TemporaryData::Get();
  const bool isPass = itemInfo.type == MPaymentRecommended::MPaymentRecommendedTypeSUBSC;
  const bool isGoods = itemInfo.type == MPaymentRecommended::MPaymentRecommendedTypeITEM;
  PlaySe(Se::CHOICE);
  if ((isPass && closed.m_IsPurchaseMaintenance) || (isGoods && closed.m_IsSubGemMaintenance)) {
    co_await MaintenanceRestrictionDialog();
  } else if (isPass) {
    // A pass is not bought from here: the player is led to the members' tab. DialogType stays as
    // it was, so the clerk goes on about the tab tapped last.
    shopType = ShopType::SUBSCRIPTION;
    m_NextScene = ShopScene::TAB_CHANGE;
  } else if (isGoods) {
    const auto goods = MasterData::Find(&MasterData::mPaymentItem, itemInfo.id);
    if (goods && (goods->place == ShopPlace::SPECIAL || goods->place == ShopPlace::ITEM))
      co_await CheckItemBuy(goods->id, goods->place == ShopPlace::SPECIAL);
  } else if (const Row<MPaymentOne> pack = FindPack(itemInfo.id); pack && !closed.m_IsPurchaseMaintenance) {
    co_await Payment::Buy(pack->product_id);
  }
  co_await RefreshStep();
}

// Goods with a single content that is owned are refused; a set is announced and goes on. An owned
// poster alone gives its single text and false, but the same poster packed with an item gives the
// set text and true. Two owned kinds in one set bring two dialogs in turn. Goods without contents
// pass silently.
StepOf<bool> ShopTop::CheckHaveStep(int goods_id) {
  const std::vector<Row<MPaymentItemSetOne>> contents = MasterData::Get()->mPaymentItemSet->Get(goods_id);
  const bool isAlone = contents.size() == 1;
  for (const Unique& kind : Uniques()) {
    if (std::ranges::none_of(contents, [&](const auto& one) { return kind.isOwned(*one); })) continue;
    co_await SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), isAlone ? kind.alone : kind.inSet));
    if (isAlone) co_return false;
  }
  co_return true;
}

Step ShopTop::CheckItemBuy(int goods_id, bool isSpecial) {
  if (!co_await CheckHaveStep(goods_id)) co_return;
  const Ref<ShopDialog> dialog = CreateSubScene<ShopDialog>();
  dialog->type = isSpecial ? ShopDialog::Type::SPBUY : ShopDialog::Type::ITEMBUY;
  dialog->dialogParam.Param1 = goods_id;
  dialog->m_DialogSvrAssetMgr = ShopIconAsset;
  co_await dialog->Drive();
  // The answers are copied out before ReleaseSubScene, after which the dialog must not be read.
  const bool isBuy = dialog->isBuy;
  const int jump = dialog->m_CommonStatus;
  ReleaseSubScene(dialog);
  // Zero or less means no jump, and must not overwrite a status set before.
  if (jump > 0) m_CommonStatus = jump;
  if (jump > 0 || isBuy) m_Clerk->SetBuyVoice();
  if (isBuy) co_await OpenBagCheckStep(goods_id, false);
}

// --- Details, and the pass ---

Step ShopTop::InfoDialog(bool isCard) {
  PlaySe(Se::CHOICE);
  const Ref<ShopDialog> dialog = CreateSubScene<ShopDialog>();
  dialog->type = isCard ? ShopDialog::Type::CARDINFO : ShopDialog::Type::DIAINFO;
  dialog->dialogParam.Param1 = itemInfo.id;
  co_await DriveSubScene(dialog);
}

Step ShopTop::MonthlyPassStep() {
  if (TemporaryData::Get()->m_IsPurchaseMaintenance) co_return co_await MaintenanceRestrictionDialog();
  co_await DriveSubScene<ShopSubscDialog>();
  // A member can see and buy other packs than before, so the lists are fetched again. Closing the
  // dialog without a pass changes nothing.
  if (HasPass()) co_await RefreshStep();
}

Step ShopTop::MembersOnlyStep() {
  PlaySe(Se::DISABLE);
  const Ref<ShopDialog> dialog = CreateSubScene<ShopDialog>();
  dialog->type = ShopDialog::Type::CONFIRMMONTHLYPASS;
  // Driven by hand and not through DriveSubScene, because confirmResult has to be read before the
  // dialog is released.
  co_await dialog->Drive();
  // Left for the next command, so this dialog is gone before the one for the pass opens.
  if (dialog->confirmResult) m_NextScene = ShopScene::MONTHlY_PASS;
  ReleaseSubScene(dialog);
}

}  // namespace game
