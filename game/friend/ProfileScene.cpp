/*
 * Fills a profile page with what a derived scene hands over: ids and counts go in, and master
 * table rows supply the names, rarities and attributes. The title and card methods clear a picture
 * before they load one, so a place without data ends up empty instead of keeping its former
 * picture. Pictures load through the scene's own loader. The small figure is the one piece of
 * state kept here: CreateFigure makes it, SetFigureAlpha brings it into view, and Release drops
 * it.
 */
#include "game/friend/ProfileScene.h"

#include "game/card/data/CardRarity.h"
#include "game/card/data/MAssistCard.h"
#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/story/data/MCharaStory.h"
#include "game/ui/ImageControl.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

constexpr int STORY_LINES = 7, STORIES_IN_LINE = 3;
constexpr int NO_ASSIST_FRAME = 4;

// The order of this list decides the layout: ShowProgress uses a character's position here as the
// place in its grid, so a change to the filter or the sorting moves everyone who follows.
std::vector<int> StoryCharacters() {
  std::vector<int> ids;
  for (const auto& chara : MasterData::Get()->mChara->GetSortIDList()) {
    if (chara->IsDetailImplementation() && !chara->sort_other) ids.push_back(chara->chara_id);
  }
  return ids;
}

}  // namespace

void ProfileScene::Release() {
  SubScene::Release();
  ReleaseSDChara();
}

// --- Titles ---

Ref<Node> ProfileScene::ChooseLayout(const Node& parent, const char* newer, const char* older) {
  // TitlePlates asks the same question, so the layout returned here is the one whose plates it
  // then looks up. The two answers must stay in step.
  const bool isOld = Tutorial::SealMultipleAchievement();
  parent.Need(newer)->SetActive(!isOld);
  parent.Need(older)->SetActive(isOld);
  return parent.Need(isOld ? older : newer);
}

ProfileScene::Plates ProfileScene::TitlePlates(const Node& layout, const std::string& path) {
  if (Tutorial::SealMultipleAchievement()) return {layout.Need<RawImage>(path)};
  Plates plates;
  // Places count from 1 in the node names: a path "Title" with three places gives Title_1, Title_2
  // and Title_3. The older layout has a single plate under the bare path.
  for (int place = 1; place <= UserData::ACHIEVEMENT_SET_NUM(); ++place)
    plates.push_back(layout.Need<RawImage>(Format("{0}_{1}", path, place)));
  return plates;
}

void ProfileScene::ShowTitles(const Plates& plates, std::span<const int> ids) {
  for (std::size_t place = 0; place < plates.size(); ++place) {
    ClearPicture(plates[place]);
    // Fewer ids than plates is fine: the missing ones count as 0, and 0 means an empty place. Ids
    // beyond the last plate are ignored.
    const int id = place < ids.size() ? ids[place] : 0;
    if (id > 0) LoadAddressableAchievement(OwnLoader(), plates[place], id);
  }
}

// --- Cards ---

void ProfileScene::ShowFavoriteCard(const Node& picture, const Node& caption, const ShownCard& card) {
  std::vector<Ref<RawImage>> layers;
  // The order of these names matters, as the layers are handed to the loader by index further
  // down.
  for (const char* name : {"Background", "Charactor", "Front", "Effect"})
    ClearPicture(layers.emplace_back(picture.Need("Card/Mask")->Need<RawImage>(name)));
  const auto row = MasterData::Find(&MasterData::mCard, card.card_id);
  caption.Need<Label>("txt_CardRarity")->SetText(row ? CardRarity::ToString(row->rarity) : "");
  caption.Need<Label>("txt_CardName")->SetText(row ? row->Name() : "");
  if (row)
    LoadAddressableCardLayerSet(OwnLoader(), *row, card.image_no, layers[0], layers[1], layers[2], layers[3]);
}

void ProfileScene::ShowSupportCard(const Node& icon, Label& name, Label& chara, const ShownCard& card) {
  const auto row = MasterData::Find(&MasterData::mCard, card.card_id);
  // The character is looked up through the card, so an unknown card leaves both names empty.
  const auto person = row ? MasterData::Find(&MasterData::mChara, row->chara_id) : nullptr;
  const Ref<RawImage> picture = icon.Need<RawImage>("icon_chara_dummy");
  ClearPicture(picture);
  name.SetText(row ? row->Name() : "");
  chara.SetText(person ? person->name : "");
  icon.Need<Label>("txt_LvNum")->SetText(row ? Format(STR_TABLE::SYS_FMT_LEVEL(), card.level) : "");
  icon.Need("icon_zokusei")->SetActive(row != nullptr);
  // Rarity counts from 1 and frames from 0, so rarity 3 takes frame 2. Without a card the first
  // frame is shown.
  icon.Need<ImageControl>("card_waku")->Change(row ? row->rarity - 1 : 0);
  // Everything below reads the row, so an unknown card has to stop here. Its texts, frame and
  // attribute mark are already blanked by then.
  if (!row) return;
  icon.Need<ImageControl>("icon_zokusei")->Change(row->attr - 1);
  LoadAddressableCardIcon(OwnLoader(), picture, card.card_id, card.image_no);
}

void ProfileScene::ShowAssistCard(Node& assist, int assist_card_id) {
  assist.SetActive(!Tutorial::SealAssistCard());
  if (!assist.Active()) return;
  const auto row = MasterData::Find(&MasterData::mAssistCard, assist_card_id);
  const Ref<RawImage> picture = assist.Need<RawImage>("icon_card");
  ClearPicture(picture);
  if (row) LoadAddressableAssistCardIcon(OwnLoader(), picture, assist_card_id);
  // A player without a known assist card gets the frame for an empty place, not the one of the
  // lowest rarity.
  assist.Need<ImageControl>("icon_waku")->Change(row ? row->rarity - 1 : NO_ASSIST_FRAME);
}

// --- Progress ---

// Characters beyond the last place of the grid are left out.
void ProfileScene::ShowProgress(const Node& page, const Progress& progress) {
  const MasterData& tables = *MasterData::Get();
  const Ref<Node> content = page.Need("window_014/ScrollV/ScrollV/Scroll/Content");
  const Ref<Node> quests = content->Need("node_playQuest/clear");
  const std::string rate = STR_TABLE::SYS_FMT_RATE();
  quests->Need<Label>("Normal/txt_QuestNormal_Num")
      ->SetText(Format(rate, progress.normal, tables.OpenedNormalQuestCount()));
  quests->Need<Label>("Hard/txt_QuestHard_Num")
      ->SetText(Format(rate, progress.hard, tables.OpenedHardQuestCount()));

  const std::vector<int> characters = StoryCharacters();
  for (int place = 0; place < STORY_LINES * STORIES_IN_LINE; ++place) {
    const bool isUsed = place < std::ssize(characters);
    // Each line holds three places, but the slot numbers run on across lines: place 4 is in
    // node_charaLine2 as Chara_5.
    const Ref<Node> line = content->Need(
        Format("node_playCharaStory/node_playStory/node_charaLine{0}", place / STORIES_IN_LINE + 1));
    // Places fill up in order, so a line has somebody in it exactly when its first place is used.
    // Asking at the other two places would hide lines that are only partly filled.
    if (place % STORIES_IN_LINE == 0) line->SetActive(isUsed);
    const Ref<Node> slot = line->Need(Format("Chara_{0}", place + 1));
    slot->SetActive(isUsed);
    if (!isUsed) continue;
    const int id = characters[place];
    const auto stories =
        tables.mCharaStory->Where([id](const MCharaStory::One& one) { return one.chara_id == id; });
    slot->Need<Label>("txt_StoryNum")->SetText(std::to_string(progress.stories.Get(id)));
    slot->Need<Label>("txt_StoryTotalNum")->SetText(std::to_string(stories.size()));
    LoadAddressableMiniCharaIcon(OwnLoader(), slot->Need<RawImage>("icon"), id);
  }
}

// --- The figure ---

SpineControl::Pointer CreateIdleHeroine(Node* parent, int costume, int layer) {
  constexpr int HEROINE = 0;
  constexpr float MIX = 0.2f;
  SpineControl::Pointer figure = SpineControl::CreateCostume(parent, HEROINE, costume);
  Util::SetLayer(*figure->m_Transform, layer);
  VeldSpine& body = *figure->m_Spine;
  // Alpha starts at 0, so whoever creates the figure has to raise it before anything can be seen.
  body.SetAlpha(0).Play(SpineMotion::Body::idle, true, MIX).SetFace(SpineMotion::Face::f_default);
  body.SetEyeAnim(true, false).SetShadowActive(false);
  return figure;
}

void ProfileScene::CreateFigure(int costume, Vec2 place, float scale) {
  const Ref<Node> layer = Need("SDChara");
  Util::SetObjectScaleScreenRaito(*layer);
  m_SDCharaSpine = CreateIdleHeroine(layer, costume, ConstData::Layer_Order());
  m_SDCharaSpine->m_Transform->SetLocalPosition({place, 0});
  m_SDCharaSpine->m_Transform->SetLocalScale(scale);
}

void ProfileScene::SetFigureAlpha(float alpha) {
  // The figure is null before CreateFigure and after ReleaseSDChara, and a fade may still call in
  // then.
  if (m_SDCharaSpine) m_SDCharaSpine->m_Spine->SetAlpha(alpha);
}

}  // namespace game
