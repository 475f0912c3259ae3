// Grants costumes. The tester marks them character by character, sees each one on its figure, and is asked on
// the way out.
#include "game/assets/data/Address.h"
#include "game/assets/data/MMiniCharaListMain.h"
#include "game/card/data/MCard.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/EditList.h"
#include "game/figure/SpineControl.h"
#include "game/master/ConstText.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/Tables.h"
#include "game/server/DBConnect.h"
#include "game/util/Objects.h"

namespace game {
namespace {

// The id 0 has its costumes in mPlayerAvatar; every other character's are rows of mNonplayerAvatar
// with its chara_id.
constexpr int HEROINE = 0;

// One row of the costume list, whichever of the two tables it came from. Without a date the row
// shows the "初期実装/その他" text, and with an empty icon it shows no picture.
struct Costume {
  int avatar_id = 0, sd_id = 0;
  std::string name;
  std::optional<Date> implementation;
  std::string icon;  // its address
};

// A costume of the cast takes its picture and its date from the first card that wears it.
std::vector<Costume> CostumesOf(int chara_id) {
  const MasterData& tables = *MasterData::Get();
  std::vector<Costume> costumes;
  if (chara_id == HEROINE) {
    for (const auto& [id, one] : OrEmpty(tables.mPlayerAvatar).GetAll())
      costumes.push_back({id, one->sd_id, one->name, one->implementation, Address::AvatarIcon(one->icon)});
  }
  // For the heroine this loop skips every row, so her list holds only what the player table gave.
  for (const auto& [id, one] : OrEmpty(tables.mNonplayerAvatar).GetAll()) {
    if (chara_id == HEROINE || one->chara_id != chara_id) continue;
    // The reference holds until the next emplace_back, which comes only in the next round, so the
    // date and the icon can still be filled in below.
    Costume& costume = costumes.emplace_back(Costume{id, one->sd_id, one->name});
    const auto cards = OrEmpty(tables.mCard).Where([&](const MCard::One& card) {
      return MasterData::GetAvataID(card.card_id) == costume.avatar_id;
    });
    // A costume that no card wears stays in the list, with neither date nor picture.
    if (cards.empty()) continue;
    costume.implementation = cards.front()->implementation;
    costume.icon = Address::CardIcon(cards.front()->card_id, 1);
  }
  // CreateAvatarScroll highlights the first entry, which after this sort is the lowest id.
  std::ranges::sort(costumes, {}, &Costume::avatar_id);
  return costumes;
}

// Lists the characters that own at least one row of mNonplayerAvatar. The heroine is put in front
// without such a check, so the list is never empty.
std::vector<int> CharasWithCostumes() {
  const MNonplayerAvatar& costumes = OrEmpty(MasterData::Get()->mNonplayerAvatar);
  std::vector<int> ids = OrEmpty(MasterData::Get()->mChara).KeysWhere([&](const MChara::One& chara) {
    return !costumes.Where([&](const auto& one) { return one.chara_id == chara.chara_id; }).empty();
  });
  ids.insert(ids.begin(), HEROINE);
  return ids;
}

// Guests have no small face: their first card stands for them.
std::string IconOf(int chara_id) {
  // The limit belongs to the guests: 99 still gets the small face, 100 already gets its first
  // card, or an empty address if it has none.
  constexpr int FIRST_GUEST = 100;
  if (chara_id == HEROINE) return "";
  if (chara_id < FIRST_GUEST) return Address::MiniCharaIcon(chara_id);
  const std::vector<int> cards = OrEmpty(MasterData::Get()->mCard).GetCardIdList(chara_id);
  return cards.empty() ? "" : Address::CardIcon(cards.front(), 1);
}

enum class Holding { NONE, LENT, OWNED };

// The temporary state is asked first, so a costume that is both lent and held counts as LENT and
// can still be marked.
Holding HoldingOf(int avatar_id) {
  const UserData& user = *UserData::Get();
  if (user.IsTempGettingAvatar(avatar_id)) return Holding::LENT;
  return user.IsHaveAvatar(avatar_id) ? Holding::OWNED : Holding::NONE;
}

const char* HaveText(Holding holding, bool isMarked) {
  // Choose does not mark an OWNED costume, so a marked one that is not NONE is a lent one about to
  // become permanent.
  if (isMarked) return holding == Holding::NONE ? "取得\n予定" : "正式入手\n予定";
  return holding == Holding::OWNED ? "所持" : holding == Holding::LENT ? "条件付き\n入手中" : "";
}

}  // namespace

// The characters and the costumes of one character take turns in the same m_List, and
// m_AvatarCharaNum tells which is showing. Taps only record a command in m_MainExec, and the loop
// in MainStep answers it with LoadSpine. Marks gather in m_GetAvaterIDs across characters and go
// to the server once, after the loop has ended.
class DebugGetAvatar : public DebugTool {
 public:
  void Release() override;
  bool IsFullScreen() const override { return true; }
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 private:
  enum class MainExec { NONE, BACK, AVATAR_LOAD };

  void SetUp() override;
  Step MainStep() override;
  Step InitLoad();
  Step GrantStep();
  void CreateCharacterScroll();
  void CreateAvatarScroll(int chara_id);
  void ShowIcon(EditRow& row, const std::string& address);
  void Choose(int avatar_id, int sd_id);
  void LoadSpine();

  MainExec m_MainExec = MainExec::NONE;
  std::optional<int> m_AvatarCharaNum;  // whose costumes are listed; none while the characters are
  // This is an sd_id, not an avatar_id. It is 0 from the choice of a character until a costume is
  // tapped.
  int m_AvatarNum = 0;                  // what the figure wears
  // It starts as the first costume of the list, or -1 if there is none, and decides only which row
  // is highlighted.
  int m_GetAvatarID = -1;               // the costume that was tapped last
  std::vector<int> m_GetAvaterIDs;      // marked
  Ref<EditList> m_List;
  Ref<Node> m_CharaLayer;
  SpineControl::Pointer m_SpineCtrl;
};

ENGINE_COMPONENT(DebugGetAvatar);

void DebugGetAvatar::SetUp() {
  DebugTool::SetUp();
  m_List = m_Canvas->Need<EditList>("RectMask/Window");
  m_CharaLayer = Need("CharaCanvas/Chara");
  m_Canvas->Need<UIOCommonButton>("RectMask/BackButton")->SetOnClick([this] {
    // The command is chosen before the list changes, because CreateCharacterScroll empties
    // m_AvatarCharaNum. From the costumes the button leads back to the characters, and NONE drops
    // a figure still waiting to be loaded. From the characters it ends the tool.
    m_MainExec = m_AvatarCharaNum ? MainExec::NONE : MainExec::BACK;
    if (m_AvatarCharaNum) CreateCharacterScroll();
  });
}

void DebugGetAvatar::Release() {
  pointer::SetMultiTouch(false);  // it can end at any time
  m_SpineCtrl = nullptr;
  DebugTool::Release();
}

Step DebugGetAvatar::MainStep() {
  pointer::SetMultiTouch(true);
  // The character rows need master data alone. The player's costumes, which HoldingOf looks up,
  // matter only once a character has been chosen.
  CreateCharacterScroll();
  co_await Connecting(InitLoad());
  co_await ServeCommands(m_MainExec, [this] { LoadSpine(); }, BackKey::IGNORED, MainExec::BACK);
  pointer::SetMultiTouch(false);
  // Going back to the characters does not clear the marks, so one question covers the costumes of
  // all of them.
  if (!m_GetAvaterIDs.empty()) co_await GrantStep();
}

Step DebugGetAvatar::InitLoad() {
  co_await LoadFigureTables();
  co_await SpineControl::InitLoad();
  if (UserData::Get()->m_IsNeedLoadAvatarDB()) co_await GetAvatarList();
}

Step DebugGetAvatar::GrantStep() {
  bool isWanted = false;
  co_await YesNoDialogStep({"確認", Lines{"", "選択した衣装を獲得します", "よろしいですか？"}},
                           [&] { isWanted = true; });
  if (!isWanted) co_return;
  // The server gets the whole list in one call first. Only then is each id added to the local
  // data, one after another, so that the local data does not run ahead of the server.
  co_await Checked(Connecting(DBConnect::Get()->DebugPushAvatars(m_GetAvaterIDs)));
  for (const int id : m_GetAvaterIDs) co_await Connecting(UserData::Get()->AddAvatarWithConnectCheck(id));
  co_await SimpleDialogStep(DialogText("完了", Lines{"指定の衣装を獲得しました"}));
}

// --- The two lists ---

void DebugGetAvatar::ShowIcon(EditRow& row, const std::string& address) {
  // Clearing comes first, so a row with an empty address does not keep the picture it had before.
  ClearPicture(row.picture);
  if (!address.empty()) LoadAddressableTexture(OwnLoader(), row.picture, address);
}

void DebugGetAvatar::CreateCharacterScroll() {
  m_AvatarCharaNum.reset();
  m_SpineCtrl = nullptr;
  const std::vector<int> ids = CharasWithCostumes();
  // The list calls this back after the function has returned, so the ids are captured by value.
  m_List->Show<EditRow>(EditRow::TEMPLATE, ids.size(), [this, ids](EditRow& row, int item) {
    const int id = ids[item];
    const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, id);
    row.name->SetText(id == HEROINE ? "主人公" : chara ? chara->name : "マスター取得失敗");
    ShowIcon(row, IconOf(id));
    row.button->SetOnClick([this, id] { CreateAvatarScroll(id); });
  });
}

void DebugGetAvatar::CreateAvatarScroll(int chara_id) {
  const std::vector<Costume> costumes = CostumesOf(chara_id);
  m_AvatarCharaNum = chara_id;
  m_AvatarNum = 0;
  m_GetAvatarID = costumes.empty() ? -1 : costumes.front().avatar_id;
  m_MainExec = MainExec::AVATAR_LOAD;

  // This part fills what is fixed for a costume. What a tap can change, the holding text and the
  // highlight, is left to refresh, since Choose touches no row itself.
  const auto take = [this, costumes](EditRow& row, int item) {
    const Costume& costume = costumes[item];
    row.id->SetText(std::to_string(costume.avatar_id));
    row.name->SetText(costume.name.empty() ? "不正なアバターID" : costume.name);
    row.expire->SetText("実装時期  " +
                        (costume.implementation ? costume.implementation->ToDayString() : "初期実装/その他"));
    ShowIcon(row, costume.icon);
    row.button->SetOnClick([this, id = costume.avatar_id, sd_id = costume.sd_id] { Choose(id, sd_id); });
  };
  const auto refresh = [this, costumes](EditRow& row, int item) {
    const int id = costumes[item].avatar_id;
    row.num->SetText(HaveText(HoldingOf(id), std::ranges::count(m_GetAvaterIDs, id) > 0));
    row.ground->SetColor(id == m_GetAvatarID ? EditRow::CURRENT : EditRow::PLAIN);
  };
  m_List->Show<EditRow>("Prefab/Debug/CostumeRow", costumes.size(), take, refresh);
}

void DebugGetAvatar::Choose(int avatar_id, int sd_id) {
  m_AvatarNum = sd_id;
  m_GetAvatarID = avatar_id;
  m_MainExec = MainExec::AVATAR_LOAD;
  // Tapping toggles the mark: erase returns 0 if the id was not marked, and then it is added.
  // Tapping costume 12 twice adds it and removes it again. An owned costume is put on the figure
  // but never marked.
  if (HoldingOf(m_GetAvatarID) != Holding::OWNED && std::erase(m_GetAvaterIDs, m_GetAvatarID) == 0)
    m_GetAvaterIDs.push_back(m_GetAvatarID);
}

void DebugGetAvatar::LoadSpine() {
  constexpr float MIX = 0.2f;
  // The old figure goes first, so none is left standing when the next line returns early, either
  // because the characters are listed again or because the table of small figures is empty.
  m_SpineCtrl = nullptr;
  if (!m_AvatarCharaNum || OrEmpty(MasterData::Get()->mMiniCharaListMain).GetAll().IsEmpty()) return;
  m_SpineCtrl = SpineControl::CreateCostume(m_CharaLayer, *m_AvatarCharaNum, m_AvatarNum);
  // The figure is moved to the layer of the node it hangs under.
  Util::SetLayer(*m_SpineCtrl->m_Transform, m_CharaLayer->Layer());
  m_SpineCtrl->m_Spine->Play(SpineMotion::Body::idle, true, MIX);
}

}  // namespace game
