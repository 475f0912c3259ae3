// Plays a story from its first line to its last, from whatever screen starts it.
//
//   Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
//   host->SetStory(StoryType::MAIN, 2000, "", "");
//   co_await host->Drive();
//   host->RefSendData(choices, items);  // what the reader chose and was given, for the server
//   ReleaseSubScene(host);
//
// It finds the story, asks the server what was taken at earlier readings, fetches what the story needs, and
// runs its script on a scenario player (SubEvent.h). While the script runs, it holds what all of the stage
// shares: the playback state, the records of this reading, the lines already read.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/frame/SubScene.h"
#include "game/server/DBConnect.h"
#include "game/story/SubEvent.h"

namespace game {

class StorySubEvent : public SubScene {
 public:
  struct ConditionData;  // script/ConditionData.h
  struct SkipStackData;  // script/SkipStackData.h

  enum class DriveType { NORMAL = 0, CONCERT_MESSAGE = 1 };

  // What kind of reading this is.
  struct Options {
    bool isDebug = false, isSimpleTest = false;
    bool isStopBgm = true;     // the music of the screen below stops, and starts anew afterwards
    bool isBlackBase = false;  // over black although the first block asks for no background
    bool isConnect = true;     // rewards and choices reach the server
    bool isRecollection = false;
  };

  StorySubEvent();
  ~StorySubEvent() override;

  // --- StorySubEvent.cpp: choosing and running a story ---

  void SetStory(int type, int id, std::string args1, std::string args2);
  void SetStory(int type, int id, std::string args1, std::string args2, Options options);
  void SetStory(int type, int id, SubEvent::Arguments args, Options options);
  void SetStoryByName(std::string eventName, std::string args1, std::string args2, Options options);

  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

  Step BeforeConnect(bool is_mat_load, bool is_obj_act);  // all that must be here before the first line
  Step Drive() override;
  Step DriveConcertResultMessage();  // the comment after a concert, over the running screen
  void Release() override;
  void Releasesubevent();

  using FuncArgs = engine::Callable<void(int)>;
  void SetConcertFunc(SimpleFunc mf_ef_st_func, SimpleFunc mf_ef_ed_func, SimpleFunc pe_st_func,
                      SimpleFunc pe_ed_func, FuncArgs cd_ef_func, bool enableConcertSkip);

  int storyType_ = 0, storyID_ = 0;
  int divisionID_ = 0;  // which list of materials names this story
  bool isStopBgm_ = true, isConnect_ = false, isBeforeConnected = false;
  bool enableConcertSkip_ = true, isLoadFromConcert = false;
  SimpleFunc mfEffectSTFunc_, mfEffectEDFunc_, performanceSTFunc_, performanceEDFunc_;
  FuncArgs cardEffectFunc_;

  std::shared_ptr<SvrAssetManager> svrAssetManager_;  // all that the story shows is loaded through it
  std::unique_ptr<ConditionData> conditionData_;
  Ref<SubEvent> subEvent_;
  std::shared_ptr<SubEvent::StoryData> firstStoryData_;
  engine::OrderedMap<std::string, std::shared_ptr<SubEvent::StoryData>> storyDataDict_;  // read beforehand

  // --- StoryRecords.cpp: what the reader did, now and at earlier readings. Keyed by the name of a script's
  //     block and the number of a choice or reward in it. ---

  struct SelectOption {
    int blockID_ = 0, id_ = 0;
  };
  struct GetItem {
    int blockID_ = 0, itemID_ = 0, itemNum_ = 0;
  };
  struct GetCmuPoint {
    int blockID_ = 0, charaID_ = 0, point_ = 0;
  };
  template <class T>
  using ByEvent = engine::OrderedMap<std::string, T>;

  bool CheckSelected(int story_id, const std::string& name, int block_id, int select_id) const;
  bool CheckProcessed(int story_id, const std::string& name, int block_id) const;
  void AddSelected(int story_id, const std::string& name, int block_id, int select_id);
  void AddProcessed(int story_id, const std::string& name, int block_id);
  void AddSelectOption(const std::string& name, int block, int id);
  void AddGetItem(const std::string& name, int block_id, int item_id, int item_num);
  void AddGetCmuPoint(const std::string& name, int block, int chara_id, int point);
  void AddDictionaryWord(const std::vector<int>& word_ids);
  void AddDictionaryWord(int word_id) { AddDictionaryWord(std::vector<int>{word_id}); }
  void AddBGMID(int id);
  void RefSendData(std::vector<DBConnect::SendReceiveChoice>& choices,
                   std::vector<DBConnect::SendRewardItem>& items) const;

  ByEvent<std::vector<SelectOption>> selectOption_;
  ByEvent<std::vector<GetItem>> getItems_;
  ByEvent<std::vector<GetCmuPoint>> getCmuPoint_;
  std::vector<int> getDictionaryWords_, bgmIDList_;

  // --- StoryRecords.cpp: the lines already read ---

  enum class BACK_LOG_TYPE { MESSAGE = 0, SELECTION = 1, SYSTEM = 2 };
  struct BackLogElem {
    BACK_LOG_TYPE type_ = BACK_LOG_TYPE::MESSAGE;
    int talkCharaId_ = -1;
    std::string talkCharaName_, message_;
    std::vector<std::string> selections_;
    int selectedIdx_ = -1;
    std::string voiceID_;
    bool voiceEcho_ = false;
  };
  std::vector<BackLogElem> backLogElems_;
  void PushBackLogElem(int talkCharaId, std::string talkCharaName, std::string message, std::string voiceID,
                       bool is_echo);
  void PushBackLogSelectionElem(std::string message, std::vector<std::string> selections, int selectedIdx);
  void PushBackLogSystemElem(std::string message);

 protected:
  void SetUp() override;
  void OnStart() override;

 private:
  void Choose(int type, int id, std::string file, std::string block, SubEvent::Arguments args,
              const Options& options);
  Step GetEarlierReadings();
  Step LoadOtherBlocks();
  void AddStory(std::shared_ptr<SubEvent::StoryData> data);
  bool ReleaseStory(int idx);
  void ReleaseStory();
  Step RunStories();
  // StoryMaterials.cpp
  Step DownloadMaterialStep(bool is_load);
  Step FetchLabels(std::vector<std::string> labels, bool shows_gauge);

  std::vector<Ref<SubEvent>> storyList_;  // those who play, the first at the bottom
  using BlockCases = engine::OrderedMap<int, std::vector<int>>;
  engine::OrderedMap<int, ByEvent<BlockCases>> selected_;
  engine::OrderedMap<int, ByEvent<std::vector<int>>> processed_;
};

}  // namespace game
