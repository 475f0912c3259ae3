/*
 * Chooses the backdrops of the ride and hangs their pictures in the slots of BackSpine.
 * SetBgNamePack turns town ids into packs of three picture names, LoadBgResources reserves those
 * pictures, and SetBgSlots fetches them by the same names. They share BgNamePackList and have to
 * run in that order, with the reserved loads done before the slots are filled.
 */
#include "game/gacha/effect/DrawGachaEffect.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MImplementation.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/util/Clocks.h"
#include "game/util/Maths.h"

namespace game {

namespace {

constexpr char BASE_MATERIAL[] = "SkeletonMask";
constexpr char CONNECTOR[] =
    "uioTool/GachaEffect/bus/gachaEffectBg/parts_tsunagi";  // stands between two towns

// A missing date counts as closed; a date equal to the present moment already counts as open.
bool IsLastAreaOpen() {
  const std::optional<Date> date =
      MasterData::Get()->mImplementation->GetDate(MasterData::Texts().gacha_kanazawa());
  return date && *date <= Util::JapaneseDate();
}

}  // namespace

const DrawGachaEffect::BgNamePack DrawGachaEffect::BgNamePack_HomeGround{
    "livebg_sky_00_000_00_00", "livebg_top_01_016_00_00", "livebg_bot_002_00"};

void DrawGachaEffect::SetBgNamePack() {
  std::optional<int> birthplace;
  // Only the first card whose rarity equals SSR gives its birthplace. Without such a card, or
  // without its character's row, birthplace stays empty.
  if (const auto best = std::ranges::find(GachaCards, BusRules::SSR, &GachaCard::GetRare);
      best != GachaCards.end()) {
    if (const auto character = MasterData::Find(&MasterData::mChara, best->GetCharaId()))
      birthplace = character->birthplace_id;
  }
  BgNamePackList.clear();
  for (const int id : BusRules::ChooseTowns(busType, birthplace, IsLastAreaOpen(), Util::RandInt)) {
    const auto stage = MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, id);
    // An id without a row still takes its place in the list, so the towns after it keep their slot
    // numbers.
    BgNamePackList.push_back(stage ? BgNamePack{stage->sky_, stage->top_, stage->bot_}
                                   : BgNamePack_HomeGround);
  }
}

void DrawGachaEffect::LoadBgResources() {
  const auto load = [this](const BgNamePack& pack) {
    for (const std::string& address : {pack.SkyFileName, pack.TopFileName, pack.BotFileName})
      m_Reserve.Add(OwnLoader()->ReserveLoadSprite(address, [](const PicturePtr&) {}));
  };
  // Reserved even when no chosen town uses it, since SetBgSlots hangs it after the towns in any
  // case.
  load(BgNamePack_HomeGround);
  std::ranges::for_each(BgNamePackList, load);
}

void DrawGachaEffect::SetBgSlots() {
  const PicturePtr connector = LoadPicture(CONNECTOR);
  const MaterialPtr connectorMaterial =
      connector ? ShowParts::MaterialWith(BASE_MATERIAL, connector->texture) : nullptr;
  // On an SSR bus slot 00 is left alone: two towns fill 01 and 02 there, but 00 and 01 on any
  // other bus.
  int number = busType == EBusType::SSR ? 1 : 0;
  for (const BgNamePack& pack : BgNamePackList) {
    SetSlot_fromAAR(Format("putpos_livebg_sky_00_000_00_00@{0:00}", number), pack.SkyFileName);
    SetSlot_fromAAR(Format("putpos_livebg_top_01_001_00_00@{0:00}", number), pack.TopFileName);
    SetSlot_fromAAR(Format("putpos_livebg_bot_000_00@L{0:00}", number), pack.BotFileName);
    SetSlot_fromAAR(Format("putpos_livebg_bot_000_00@R{0:00}", number), pack.BotFileName);
    // The number goes up only here, after the connector has used it, so the five slots of a town
    // share one number.
    SetSlot(Format("putpos_parts_tsunagi@{0:00}", number++), connector, connectorMaterial);
  }
  for (const char* side : {"", "@R"}) {
    SetSlot_fromAAR(Format("putpos_livebg_sky_00_000_00_00{0}", side), BgNamePack_HomeGround.SkyFileName);
    SetSlot_fromAAR(Format("putpos_livebg_top_01_016_00_00{0}", side), BgNamePack_HomeGround.TopFileName);
  }
  SetSlot_fromAAR("putpos_livebg_bot_002_00@L", BgNamePack_HomeGround.BotFileName);
  SetSlot_fromAAR("putpos_livebg_bot_002_00@R", BgNamePack_HomeGround.BotFileName);
}

// The ride is paid for: a picture that has not come leaves a gap, and the bus drives all the same.
void DrawGachaEffect::SetSlot_fromAAR(const std::string& slot, const std::string& address) {
  const PicturePtr picture = OwnLoader()->GetSprite(address);
  SetSlot(slot, picture, picture ? ShowParts::MaterialWith(BASE_MATERIAL, picture->texture) : nullptr);
}

void DrawGachaEffect::SetSlot(const std::string& slot, const PicturePtr& picture,
                              const MaterialPtr& material) {
  const int index = BackSpine->FindSlot(slot);
  BackSpine->SetSlotPicture(index, picture);
  BackSpine->SetSlotMaterial(index, material);
}

}  // namespace game
