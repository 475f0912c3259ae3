// What the host, the player, the commands and every manager of the stage share while a story runs. It lives
// as long as the host.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/render/Material.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/SkipStackData.h"

namespace game {

struct StorySubEvent::ConditionData {
  enum class SCR_EFFECT { NONE = 0, SEPIA = 1, MONOTONE = 2 };
  static constexpr int TIME_DAY = 0, TIME_EVE = 1, TIME_NIG = 2;
  static constexpr int SEASON_SPAU = 0, SEASON_SUM = 1, SEASON_WIN = 2;

  // Which of a character's five accessories are shown.
  struct FacePartsStatus {
    explicit FacePartsStatus(int chara_id);
    void SetAcceFlag(int no, bool on);  // 1 to 5
    bool acce1Flag_ = true, acce2Flag_ = false, acce3Flag_ = false, acce4Flag_ = true, acce5Flag_ = true;
  };
  struct MessageData {
    std::string message_;
    bool windowClose_ = false;  // the talk window closes after it
  };
  struct SpecialTalkerName {
    std::vector<std::string> talkerID_;  // who is shown as talking
    std::string name_;
  };

  ConditionData();

  // How the reader reads.
  bool isFirstFlag_ = false, isRecollectionFlag_ = false;
  bool isPriorFadeFlag_ = false;  // the screen was covered when the story began
  DriveType driveType_ = DriveType::NORMAL;
  bool isAutoFlag_, isHighSpeedAutoFlag_ = false;
  float autoSpeed_ = 1;
  bool isSkipFlag_ = false;
  bool isDialogSkipFlag_ = false;  // choices are passed too
  bool isGetItemFlag_ = false;
  void SetAuto(bool f, bool update_config);
  void SetSkip(bool f, bool df);

  // What lasts over commands.
  SkipStackData skipStackData_;
  SCR_EFFECT ScreenEffect = SCR_EFFECT::NONE;
  bool bWaistUp = false;  // the effect covers the characters too
  void SetSepiaEffect(bool is_wu);
  void SetMonotoneEffect(bool is_wu);
  void ResetScreenEffect();
  void UpdateScreenEffect();  // notes it for the end of a skip
  bool isEchoFlag_ = false;
  bool nowIsMCBG_ = false;
  std::string nowBG_;  // as the script wrote it
  int nowSeasonID_ = SEASON_SPAU;

  // Who talks.
  int NowTalkerID_ = 0;
  std::string talkerName_;
  int voiceID_ = 1;
  engine::OrderedMap<int, SpecialTalkerName> specialTalkerName_;
  MessageData messageData_;
  void SetMessage(std::string message, bool window_close) {
    messageData_ = {std::move(message), window_close};
  }

  // How the characters look.
  engine::OrderedMap<int, FacePartsStatus> faceDict_;
  void SetFaceParts(std::string_view chara_id, std::string_view acce_id, bool is_on);
  void SetFaceParts(int chara_id, int acce_id, bool is_on);
  const FacePartsStatus& GetFacePartsStatus(int chara_id);
  int allCoord_ = 0;
  engine::OrderedMap<int, int> coordDict_;
  void SetCoord(int chara_id, int coord);  // below 0: everyone
  int CheckCoord(int chara_id) const;
  std::vector<std::shared_ptr<engine::Material>> wuMaterialList_;  // until the story ends

  // Concerts.
  bool concertFlag_ = false;
  float concertTime_ = 0;
  void StartConcert() { concertFlag_ = true, concertTime_ = 0; }
  void EndConcert() { concertFlag_ = false; }

  // The script's variables.
  engine::OrderedMap<std::string, std::string> tempDict_;
  engine::OrderedMap<int, engine::OrderedMap<std::string, std::string>> tempCharaDict_;
  void SetTempDict(const std::string& key, std::string text) { tempDict_[key] = std::move(text); }
  void SetTempCharaDict(int chara_id, const std::string& key, std::string text) {
    tempCharaDict_[chara_id][key] = std::move(text);
  }

  bool isVoiceDownloaded_ = false;
};

}  // namespace game
