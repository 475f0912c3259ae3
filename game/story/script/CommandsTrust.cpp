// Somebody comes to trust the heroine more: an effect, a sound, and what the reader is given for it.
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/script/Interpreter.h"
#include "game/story/stage/StoryBoxWindowManager.h"
#include "game/story/stage/StoryHelpWindowManager.h"
#include "game/story/stage/StoryLoopEffectManager.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

// Plays the moment in which trust rises. START hands out the rewards, asks for the effect and
// closes the windows; CLEAR waits for a free stage and the loaded effect, then sets off effect and
// sound; HEAR gives the sound time to begin, and END waits for both to finish. A skip ends the
// command right after the rewards.
constexpr float LONGEST_START = 1;  // seconds that a sound may need to be heard

class TrustRise : public StoryCommand {
  Turn Run(Interpreter& story) override {
    SubEvent& scene = story.Scene();
    SubEvent::StorySoundManager& sound = *scene.soundManager_;
    constexpr int CHANNEL = SubEvent::StorySoundManager::ST_SE_CHANNEL_FOR_SHOT_SE;
    switch (m_Phase) {
      case Phase::START:
        // Stands before the test for a skip, so a reader who skips gets the rewards too.
        Give(story);
        if (scene.CheckSkip()) return Turn::NOW;
        m_Effect = Chosen("ストーリー・親密度上昇時エフェクト", story.Attribute("エフェクト", "0"));
        if (!m_Effect.empty())
          scene.m_SoundSvrAssetMgr->RequestGameObject(Address::Label::StoryBasicEffect(m_Effect));
        scene.talkWindowManager_->SetNonActive(false);
        scene.boxWindowManager_->Close();
        scene.helpWindowManager_->Close();
        m_Phase = Phase::CLEAR;
        return Turn::AGAIN;
      case Phase::CLEAR: {
        if (scene.talkWindowManager_->procFlag_ || scene.miniCharaManager_->CheckMoveChara() ||
            IsLoading(scene))
          return Turn::AGAIN;
        if (!m_Effect.empty())
          scene.loopEffectManager_->CommandDispShotEffect(m_Effect, story.ExchangedText(), "", false,
                                                          SubEvent::StoryLoopEffectManager::N_SLOTS);
        const std::string se = Chosen("ストーリー・親密度上昇時SE", story.Attribute("SE", "0"));
        // An entry that is not a number, or none at all, means no sound.
        if (const std::optional<int> id = ReadInt(se)) sound.CommandPlayShotSe(*id, -1, true, CHANNEL);
        scene.isPush_ = false;
        m_Phase = Phase::HEAR;
        return Turn::AGAIN;
      }
      case Phase::HEAR:
        m_Time += scene.GetTime(1, true);
        // A sound that has not begun looks the same as one that is over, so END must not ask too
        // early. Without a sound this phase lasts the full second.
        if (!sound.ShouldWaitShotSePlaying(CHANNEL) && m_Time < LONGEST_START) return Turn::AGAIN;
        m_Phase = Phase::END;
        return Turn::AGAIN;
      case Phase::END:
        if (scene.loopEffectManager_->ShouldWait() || sound.ShouldWaitShotSePlaying(CHANNEL))
          return Turn::AGAIN;
        return Turn::NEXT_FRAME;
    }
    return Turn::NOW;
  }

  // What the table of words names for a variant: "1" has an entry of its own, "2" stands for none.
  static std::string Chosen(const std::string& key, const std::string& variant) {
    if (variant == "2") return "";
    // For "1" the key with "_1" is tried first and the plain key second. Any other variant uses
    // the plain key.
    for (const std::string& entry : {variant == "1" ? key + "_1" : key, key}) {
      std::string value = SubEvent::Exchange(entry);
      // A word without an entry comes back unchanged, which is how a miss is told from a hit.
      if (value != entry) return value;
    }
    return "";
  }

  bool IsLoading(SubEvent& scene) const {
    // Without an effect START asked for nothing, so there is no status to look up.
    return !m_Effect.empty() &&
           scene.m_SoundSvrAssetMgr->GetGameObjectStatus(Address::Label::StoryBasicEffect(m_Effect)) ==
               SeverAsset::Status::REQUESTED;
  }

  static void Give(Interpreter& story) {
    const int chara_id = Interpreter::Number(story.Text());
    const int block = story.Node().blockID_;
    const std::string& event = story.Data().eventName_;
    StorySubEvent& host = story.Host();
    // The number under "変数" is a base to which the character's is added: 100 and character 7 give
    // item 107. The fixed item below is taken as it stands, and a script may grant both.
    if (story.Has("変数")) host.AddGetItem(event, block, story.Number("変数", 0) + chara_id, 1);
    if (story.Has("固定アイテム")) host.AddGetItem(event, block, story.Number("固定アイテム", 0), 1);
    const int points = story.Number("コミュPt", 0);
    // Points are booked under the event name of the main story data, items under that of the
    // script's own data.
    if (points > 0) host.AddGetCmuPoint(story.Scene().mainStoryData_->eventName_, block, chara_id, points);
  }

  enum class Phase { START, CLEAR, HEAR, END };
  Phase m_Phase = Phase::START;
  std::string m_Effect;
  float m_Time = 0;
};
STORY_COMMAND_CLASS("親密度上昇", TrustRise);

}  // namespace
}  // namespace game
