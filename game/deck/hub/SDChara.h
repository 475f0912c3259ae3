// A small figure that lives in the members' hub. It stands, walks from tile to tile, does something and now
// and then speaks, as it likes; and it thanks for a gift or a cake.
#pragma once

#include <memory>

#include "engine/base/OrderedMap.h"
#include "engine/particles/ParticleSystem.h"
#include "game/deck/data/HubFloor.h"
#include "game/story/cast/StoryMiniChara.h"
#include "game/util/Table.h"

namespace game {

class HubBalloon;
class SDChara;
struct MCardOne;
struct MMyPageSDMessageOne;

using Walkers = engine::OrderedMap<int, std::shared_ptr<SDChara>>;  // by card; 0 is the heroine

// The thanks for a present. Only the figure of its card moves it on; all others wait until it is over.
struct HubShow {
  static constexpr int NONE = -1, START = 10, ARRIVE = 20, EAT = 25, CHEER = 28, SPEAK = 29, THANK = 30,
                       LEAVE = 40, END = 50;

  int EffectOnState = NONE;
  int EffectCardId = -1, EffectItemId = 0;
  int GivenCakeNum = 0;
  bool isGiftSet = false;               // a gift, in front of everything; else a cake, on the floor
  bool isExistBirthdayExtraMC = false;  // whoever gets the cake comes in from outside
  float InitGiftPosX = 0;               // from there

  bool IsRunning() const { return EffectOnState > 0; }
};

class SDChara {
 public:
  using Tile = HubFloor::Tile;
  enum class SDState { WAIT = 0, WALK = 1, ACTION = 3, TALK = 11 };
  static constexpr int HEROINE = -1, GUEST = 10;  // indexes beside those of the deck

  // What a walker knows of the hub.
  struct Hub {
    const Walkers& walkers;
    HubShow& show;
    HubBalloon& balloon;
    bool isArranging;  // nobody speaks
  };
  struct Line {
    std::string text;
    int face_id = 0, motion_id = 0;
  };

  // Without a card it is the heroine.
  SDChara(Row<MCardOne> card, int sd_id, int index, engine::Node* floor,
          std::shared_ptr<SvrAssetManager> loader, bool isGift = false);
  ~SDChara();

  static int FigureOf(const Row<MCardOne>& card, int avatar_id);
  static Line PlayRandomVoice(const Row<MCardOne>& card);  // only chooses; nothing is heard
  static bool CheckMovablePanel(const Walkers& walkers, Tile tile);

  Row<MCardOne> card_;
  int index;
  engine::Ref<engine::Node> MyObj;
  StoryMiniChara mc;

  int CardID() const;
  int CharaID() const;
  SDState State() const { return state_; }

  // --- SDChara.cpp: its day ---

  void Update(float time, const Hub& hub, bool isEffectChara);
  void PutOn(Tile tile);
  void SetWait(float seconds);
  void SetNowMovePos();  // back to its tile
  void MiniCharaEntry();

 private:
  enum class TalkStep { BEGIN = 0, SPEAK = 5, END = 10 };

  void Live(float time, const Hub& hub);
  void ThinkNextAction(const Walkers& walkers);
  void SetMove(const Walkers& walkers);
  void WalkTo(engine::Vec2 place, float speed);
  void SetAction();
  void Act(int motion_id);
  void ShowOwnFace(int face_id);
  void Say(const Line& line, HubBalloon& balloon);
  bool HasSpoken(float time, HubBalloon& balloon);
  static Line LineOf(const MMyPageSDMessageOne& message);

  // --- SDCharaShows.cpp: thanks ---

  void UpdateGift(HubShow& show);
  void UpdateCake(float time, const Hub& hub, bool isExtra);
  void SpeakOfCake(float time, const Hub& hub);
  void Rejoice(int motion_id);
  void CalmDown();

  SDState state_ = SDState::WAIT;
  Tile m_Now, m_Destination;
  bool initMove = false;  // it has decided before
  float waitTime_ = 0;
  TalkStep LocalStep = TalkStep::BEGIN;
  float TalkTimer_ = 0;
  engine::Ref<engine::ParticleSystem> particleSys_;
};

}  // namespace game
