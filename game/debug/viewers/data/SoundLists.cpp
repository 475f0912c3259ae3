/*
 * Builds the lists of the sound test from CSV texts and master tables. CreateBaseVoiceList has to
 * run first, as the scenario list and the system list both start from its result: one leaves out
 * the system voices, the other follows the system table and borrows what the base knows. Effects
 * go their own way, from a fixed table of labels to which those of stories are added.
 */
#include "game/debug/viewers/data/SoundLists.h"

namespace game::SoundLists {
namespace {

// Runs of effects from SESY0001 on, without a gap.
struct SeLabel {
  const char* name;
  int count = 1;
};
// clang-format off
constexpr SeLabel SE_LABELS[] = {
    {"決定音（小音）"}, {"吹き出し音"}, {"経験値加算音"}, {"レベルアップ音"}, {"スキル装着音"},
    {"スキル装備脱着音"}, {"アイテム入手音１"}, {"ログインスタンプ音"}, {"スタイル選択音", 2},
    // 11
    {"スキル効果音"}, {"ボーナス音１"}, {"ボーナス音２"}, {"ヒット音１"}, {"ヒット音２"},
    {"ファン集客数ゲージ上昇音１"}, {"フィナーレ上昇音１"}, {"評価音１"}, {"評価音２"}, {"評価音３"},
    // 21
    {"強化成功音１"}, {"強化成功音２"}, {"覚醒成功音"}, {"パネル開放完了音"}, {"マエストロ・ロード解放音"},
    {"カード登場音"}, {"ガチャ登場音２"}, {"ガチャ登場音4"}, {"ガチャ登場音5"}, {"ガチャ登場音３"},
    // 31
    {"ガチャ演出音", 13}, {"リンクスキル発動音"}, {"ミニキャラのジャンプ音"}, {"コンサートスキル発動音"},
    {"拍手・大"}, {"拍手・中"}, {"拍手・小"}, {"バス発進"},
    // 51
    {"レアリティアップ"}, {"ガチャジングルNR"}, {"ガチャジングルSR"}, {"ガチャジングルSSR"},
    {"SDキャラクター演奏時に再生。"}, {"決定音"}, {"選択肢決定音"}, {"取消"}, {"用語辞典"}, {"メニューを開く"},
    // 61
    {"ページ切り替え"}, {"カーソル移動"}, {"ＭＦ発動"}, {"ブラボー大衆中（男女半々）"},
    {"ブラボー大衆多（男女半々）"}, {"拍手１"}, {"拍手２"}, {"拍手３"}, {"選択音"}, {"スタイル配布音"},
    // 71
    {"バースデイ"}, {"ガチャリザルト表示音"}, {"ガチャ１０連バス開く音"}};
// clang-format on

std::vector<SystemSe> BuiltInEffects() {
  std::vector<SystemSe> list;
  // The number of an effect is its place in the list, counted from 1: the run of 13 fills SESY0031
  // to SESY0043. A label put in or taken out renumbers all that follow.
  for (const SeLabel& label : SE_LABELS) {
    for (int i = 0; i < label.count; ++i)
      list.push_back({label.name, Format("SESY{0:0000}", list.size() + 1)});
  }
  return list;
}

// The first word whose meaning is this id, with the single effects searched before the looped
// ones; empty when neither type has it.
std::string WordOfEffect(const MStoryExchangeData& words, int id) {
  for (const char* type : {"単発ＳＥＩＤ", "ループＳＥＩＤ"}) {
    const MStoryExchangeData::Words* ofType = words.GetTypes().Find(type);
    if (!ofType) continue;
    for (const auto& [word, meaning] : *ofType) {
      if (ReadInt(meaning) == id) return word;
    }
  }
  return "";
}

}  // namespace

SystemVoiceType SystemVoiceType::Create(std::string bytes) {
  const CsvLeader file = CsvLeader::Create(std::move(bytes));
  SystemVoiceType types;
  for (int row = 0; row < file.Count(); ++row)
    types.m_Dict.Set(file.GetInt(row, "voice_id"), file.GetInt(row, "type"));
  return types;
}

// Goes by the order of the enum, so the types between the two ends count too. A voice missing from
// the file has type 0.
bool SystemVoiceType::IsBuiltIn(int voice_id) const {
  return Util::InRange(GetType(voice_id), MSystemVoice::Type::TitleCall, MSystemVoice::Type::StartCall_3);
}

VoiceList CreateBaseVoiceList(std::string textBytes, const MStoryVoicesnData& voices) {
  const CsvLeader file = CsvLeader::Create(std::move(textBytes));
  std::unordered_map<int, int> rows;  // by voice
  // Of several rows with the same id, the last one counts.
  for (int row = 0; row < file.Count(); ++row) rows[file.GetInt(row, "id")] = row;

  VoiceList list;
  for (const auto& [id, voice] : voices.GetAll()) {
    const Row<VoiceList::One> one = list.m_List.emplace_back(std::make_shared<VoiceList::One>());
    one->m_Id = id;
    const auto text = rows.find(id);
    // A voice without a text stays in the list, with empty strings and both flags false.
    if (text == rows.end()) continue;
    one->m_Group = file.GetString(text->second, "group_name");
    one->m_Message = ReplaceAll(file.GetString(text->second, "message"), "|", "\n");
    one->m_Exist = one->m_SystemExist = true;
  }
  return list;
}

VoiceList CreateScenarioVoiceList(const VoiceList& base, const MSystemVoice& system) {
  // Copies the pointers, not the entries: NotExist() on an entry of this list shows in `base` too.
  VoiceList list = base;
  std::erase_if(list.m_List, [&](const Row<VoiceList::One>& one) { return system.IsSystemVoice(one->m_Id); });
  return list;
}

VoiceList CreateSystemVoiceList(const VoiceList& base, const MSystemVoice& system, const MChara& charas) {
  std::unordered_map<int, Row<VoiceList::One>> known;
  for (const Row<VoiceList::One>& one : base.m_List) known.emplace(one->m_Id, one);
  std::unordered_map<int, Row<MSystemVoice::One>> firstLines;
  for (const auto& [chara_id, lines] : system.GetAll()) {
    // emplace keeps the first line when several share a voice.
    for (const Row<MSystemVoice::One>& line : lines) firstLines.emplace(line->voice_id, line);
  }

  VoiceList list;
  for (const int id : system.GetVoiceIdList()) {
    // Each listed id needs a line in the table, as at() throws without one.
    const MSystemVoice::One& line = *firstLines.at(id);
    VoiceList::One one;
    if (const auto found = known.find(id); found != known.end()) {
      // A copy, so that the new message below leaves `base` as it was.
      one = *found->second;
    } else {
      const Row<MChara::One> speaker = charas.Get(line.chara_id);
      one = {.m_Id = id,
             .m_Group = (speaker ? speaker->name : "角色不明") + "・名稱不明",
             .m_SystemExist = true};
    }
    one.m_Message = line.ReplaceText();
    list.m_List.push_back(std::make_shared<VoiceList::One>(std::move(one)));
  }
  return list;
}

std::vector<SystemSe> CreateSystemSeList(const MStorySeConstData& effects, const MStoryExchangeData& words) {
  const std::vector<SystemSe> builtIn = BuiltInEffects();
  std::vector<SystemSe> list = builtIn;
  for (const auto& [id, effect] : effects.GetAll()) {
    // Compared with the built-in ones alone, so two story effects with the same file name are both
    // listed.
    if (effect->filename_.empty() || std::ranges::count(builtIn, effect->filename_, &SystemSe::Address) > 0)
      continue;
    list.push_back({WordOfEffect(words, id), effect->filename_});
  }
  return list;
}

}  // namespace game::SoundLists
