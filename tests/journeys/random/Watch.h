// Looks over the random player's shoulder for what must never happen.
#pragma once

#include <mutex>
#include <regex>
#include <set>

#include "engine/net/Http.h"
#include "game/concert/Concert.h"
#include "game/frame/Root.h"
#include "game/frame/SubScene.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/server/DBConnect.h"
#include "game/util/Util.h"
#include "sample/server/rules/Items.h"
#include "tests/journeys/Controls.h"
#include "tests/journeys/GameVisit.h"

namespace game {

class Watch {
 public:
  Watch(pilot::Journey& journey, sample::Server& server) : m_Journey(journey), m_Server(server) {
    Util::ReportAllFaults(true);
    ListenToLog([this](LogLevel level, std::string_view line) {
      if (level < LogLevel::WARNING || IsToBeExpected(line)) return;
      const std::lock_guard lock(m_LogMutex);
      m_Logged.emplace_back(line);
    });
  }
  ~Watch() {
    ListenToLog(nullptr);
    Util::ReportAllFaults(false);
  }

  void Look() {
    ReadLog();
    FollowScreens();
    ComparePurses();
  }

  const std::set<std::string>& ScreensSeen() const { return m_Seen; }

 private:
  // In seconds. Chance finds the way out of any screen, and the way home, long before.
  static constexpr double LONGEST_STAY = 600, LONGEST_ABSENCE = 2400;
  static constexpr double SETTLING = 2;
  static constexpr int LINES_SHOWN = 30;

  static bool IsToBeExpected(std::string_view line) {
    static constexpr std::string_view SIGNS[] = {
        // The connection is broken.
        "No catalog from ", " did not arrive: ", "Page 0: ", "Page 500: ", "Network Error", "[DBConnect.",
        "WebConfig Status Exception", "Can't get webconfig", " : FAILED", "the script cannot be loaded",
        "[Films.FetchFilm]",
        // She gives up a sign-in; the title has yet to ask for its token.
        "SiginIn Fail", "no push token yet",
        // She has the downloads cleared before there are any.
        "StepChacheClear] No such file", "CheckOldAssetVersion] No such file",
        // She types what no name may hold.
        "CheckNGLetter]"};
    return std::ranges::any_of(SIGNS, [&](std::string_view sign) { return line.find(sign) != line.npos; });
  }

  // The game goes on, and so does the search for more.
  void Complain(const std::string& fault) {
    static const std::regex TIME(R"(^\[[-0-9 :.]+\])");
    if (!m_Complaints.insert(std::regex_replace(fault, TIME, "")).second) return;
    std::string report =
        Format("frame {0}: {1}\nPicture: {2}\n", clock::FrameNumber(), fault, m_Journey.Shot("fault"));
    for (const std::string& line : LastLogLines(LINES_SHOWN)) report += "  " + line + "\n";
    ADD_FAILURE() << report;
  }

  void ReadLog() {
    std::unique_lock lock(m_LogMutex);
    const std::vector<std::string> lines = std::exchange(m_Logged, {});
    lock.unlock();
    for (const std::string& line : lines) Complain(line);
  }

  void FollowScreens() {
    const double now = clock::GameSeconds();
    std::string screens = scenes::Current();
    for (const Ref<SubScene>& screen : scenes::All<SubScene>()) {
      const std::string name = ComponentClass::NameOf(*screen);
      screens += " > " + name;
      m_Seen.insert(name);
    }
    if (screens != m_Screens) {
      LogInfo("random: sees {0}", screens);
      m_Screens = screens;
      m_Entered = now;
    }
    if (now - m_Entered > SETTLING && m_Inspected.insert(screens).second) {
      m_Journey.Picture();  // frames are not drawn, and some faults only show then
      LookBehind();
    }

    const int step = UserData::Get()->m_TutorialStep;
    if (std::exchange(m_GuideStep, step) != step || screens == "Main > Mypage") m_AtHome = now;
    if (now - m_Entered > LONGEST_STAY) m_Journey.Fail("nothing leads on from " + screens);
    if (now - m_AtHome > LONGEST_ABSENCE) m_Journey.Fail("nothing leads home from " + screens);
  }

  // A screen that waits for another one takes no touches.
  void LookBehind() {
    struct Opener : SubScene {
      static bool Waits(const SubScene& screen) { return !(screen.*&Opener::m_IsCurrentSubScene)(); }
    };
    for (const Ref<SubScene>& screen : scenes::All<SubScene>()) {
      if (!Opener::Waits(*screen) || dynamic_cast<Concert*>(screen.Get()))
        continue;  // it lies over its story
      for (const Ref<PressControl>& button : screen->GetNode()->GetAllBelow<PressControl>(false)) {
        if (ReachablePlace(*button->GetNode()))
          return Complain(button->GetNode()->Path() + " can be touched behind " + m_Screens);
      }
    }
  }

  // While the player may use the footer, no screen is still handing something out.
  bool IsSettled() const {
    if (scenes::Current() != "Main" || Root::Get()->IsFade()) return false;
    if (DBConnect::Get()->m_Status != DBConnect::Status::SUCCESSED) return false;
    const Ref<Node> footer = scenes::FindAnywhere("CommonCanvas/Rect");
    return footer && std::ranges::any_of(footer->GetAllBelow<PressControl>(false), [](const auto& tab) {
             return ReachablePlace(*tab->GetNode()).has_value();
           });
  }

  void ComparePurses() {
    const double now = clock::GameSeconds();
    const std::string differences = m_Server.WithWorld([](sample::World& world) {
      sample::Player* me = world.PlayerOf({{"sid", DBConnect::Get()->m_Sid}});
      return me ? Differences(*UserData::Get(), {world.AllTables(), *me, clock::UnixSeconds()}) : "";
    });
    if (differences.empty() || !IsSettled()) m_Agreed = now;
    if (now - m_Agreed > SETTLING && !m_IsPurseReported) {
      Complain("the purse differs from the server's:" + differences);
      m_IsPurseReported = true;
    }
    if (differences.empty()) m_IsPurseReported = false;
  }

  static std::string Differences(const UserData& user, const sample::Turn& turn) {
    const sample::Player& me = turn.me;
    std::string text;
    const auto compare = [&](const std::string& what, int here, int there, int leeway = 0) {
      if (std::abs(here - there) > leeway) text += Format(" {0} {1} for {2};", what, here, there);
    };
    compare("money", user.money, me.money);
    compare("free jewels", user.mc, me.jewels);
    compare("paid jewels", user.payment, me.paid_jewels);
    compare("friend points", user.friendPoint, me.friend_points);
    compare("rank", user.playerLv, me.rank);
    compare("experience", user.playerExp, me.exp);
    for (const auto& [id, item] : me.items)
      compare(Format("item {0}", id), user.HaveItemNum(id), sample::HeldItems(turn, id));
    if (user.staminaMax > 0) compare("LP", user.stamina, LpNow(me, user.staminaMax), 1);
    return text;
  }

  // The server brings LP up to date only when it is called.
  static int LpNow(const sample::Player& me, int most) {
    const int term = MasterData::Texts().stamina_heal_term();
    const auto recovered = static_cast<int>((me.lp + clock::UnixSeconds() - me.lp_time) / term);
    return std::max(me.lp / term, std::min(recovered, most));
  }

  pilot::Journey& m_Journey;
  sample::Server& m_Server;
  std::mutex m_LogMutex;  // the server and the workers log too
  std::vector<std::string> m_Logged;
  std::set<std::string> m_Complaints, m_Seen, m_Inspected;
  std::string m_Screens;
  int m_GuideStep = 0;
  double m_Entered = 0, m_AtHome = 0, m_Agreed = 0;  // game seconds
  bool m_IsPurseReported = false;
};

}  // namespace game
