// One question for those who have come for some days. Its page takes the answer; then it is asked no more.
#include "engine/base/Format.h"
#include "sample/server/Calls.h"
#include "sample/server/Pages.h"
#include "sample/server/Protocols.h"

namespace sample {
namespace {

// Asked from the third visit on; the end date shown lies seven days after the call.
constexpr int SURVEY = 1, VISITS = 3, DAYS = 7;
constexpr char QUESTION[] = "末班車上，您最常坐哪裡？";
constexpr const char* ANSWERS[] = {"第一排，看得到路", "中間，離大家都近", "最後一排，看得到後面",
                                   "瓦瓦旁邊，比較暖"};

// None while she has not said, or what is kept of it makes no sense.
const char* AnswerOf(const Player& me) {
  // Answers are kept counting from 1, so 2 means ANSWERS[1]. The upper bound keeps a stored number
  // from reaching past the list if the list ever becomes shorter.
  const auto answer = me.surveys.find(SURVEY);
  const bool is_known = answer != me.surveys.end() && answer->second > 0 &&
                        answer->second <= static_cast<int>(std::size(ANSWERS));
  return is_known ? ANSWERS[answer->second - 1] : nullptr;
}

// An answer that AnswerOf cannot place counts as none, so the question comes back.
bool IsAsked(const Player& me) {
  return me.visits.ever >= VISITS && !AnswerOf(me);
}

const bool LIST = AnswerCall(Prot::Get_SurveyList, [](Call& call) {
  Json& list = call.reply["surveyList"] = Json::array();
  // Counted from the time of each call, so the end moves along for as long as she does not answer.
  if (IsAsked(call.Me()))
    list.push_back({{"id", SURVEY}, {"enddt", call.time + DAYS * engine::DateTime::DAY_SECONDS}});
});
// Stores nothing: it only refuses a survey that is not being asked. The answer arrives through the
// page.
const bool START = AnswerCall(Prot::Start_Survey, [](Call& call) {
  Require(call.Number("id") == SURVEY && IsAsked(call.Me()), INVALID_INPUT, "no such survey");
});

const bool PAGE = AnswerPlayersPage(
    "html/survey.php", [](Player& player, const PageQuery& asked) -> std::optional<std::string> {
      // No page is returned for another survey's number.
      if (asked("sid") != SURVEY) return {};
      const int answer = asked("answer"), count = static_cast<int>(std::size(ANSWERS));
      // A number outside the list is ignored, and an earlier answer stays. A valid one replaces
      // what was kept.
      if (answer > 0 && answer <= count) player.surveys[SURVEY] = answer;
      // Also true when she opens the page again without an answer in the link, so she sees the
      // thanks and not the question.
      if (const char* seat = AnswerOf(player)) {
        return WholePage(
            "收到了",
            engine::Format("<p>{0}。</p>\n<p>周轉記下來了。他說，那個位子會幫您留著。</p>\n", seat));
      }
      std::string links;
      for (int i = 0; i < count; ++i) {
        // Each link leads back to this page with its answer, from 1 to 4, in the form that the
        // check above expects.
        links +=
            engine::Format("<p><a href=\"survey.php?showid={0}&amp;sid={1}&amp;answer={2}\">{3}</a></p>\n",
                           player.show_id, SURVEY, i + 1, ANSWERS[i]);
      }
      return WholePage(QUESTION, links);
    });

}  // namespace
}  // namespace sample
