/*
 * Carries one call from its request to a judged reply. Call clears the last result and writes the
 * body; Connect adds the session's keys, sends the bytes until a transfer comes through or the
 * tries run out, and has ReadReply parse the answer. TakeCommonKeys then stores what replies
 * share, such as the result code, m_Tid, missions and clocks, and LoseEmptyReply turns a good
 * reply without its expected key into a failure. A reply without "code", or one that tells of
 * maintenance while autoMaintenance is on, ends in the title instead of returning.
 */
#include "game/server/DBConnect.h"

#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "game/master/ConstText.h"
#include "game/player/ScreenCalls.h"
#include "game/player/TemporaryData.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Texts.h"

namespace game {
namespace {

std::unique_ptr<DBConnect> instance;

constexpr double PAUSE_BETWEEN_TRIES = 0.2;

constexpr DBConnect::ProtCode GACHA_CALLS[] = {
    DBConnect::Prot::Run_Gacha, DBConnect::Prot::Get_GachaHistoties, DBConnect::Prot::Get_GachaGoodsList,
    DBConnect::Prot::Run_SelectGacha, DBConnect::Prot::Use_CeilingPoint};

// The player reads the text and is back at the title; nothing behind this ever runs.
Step EndSession(ConstText::DialogText text) {
  co_await ScreenCalls::Get().TitleBackDialogStep(std::move(text));
  co_await Forever();
}

// The parser keeps what stands before a break, so a reply that broke off would pass for one with little in
// it.
bool IsWhole(std::string_view reply) {
  int depth = 0;
  bool isText = false;
  for (std::size_t i = 0; i < reply.size(); ++i) {
    const char sign = reply[i];
    // Brackets inside a text do not count, and an escaped quote does not end it. The reply {"a":[1
    // ends at depth 2 and {"a":"x ends inside a text, so both are refused.
    if (sign == '"') isText = !isText;
    if (!isText) {
      depth += (sign == '{' || sign == '[') - (sign == '}' || sign == ']');
    } else if (sign == '\\') {
      ++i;
    }
  }
  return depth <= 0 && !isText;
}

}  // namespace

void DBConnect::Create() {
  instance = std::make_unique<DBConnect>();
}
DBConnect* DBConnect::Get() {
  return instance.get();
}

void DBConnect::Reset() {
  m_Status = Status::NONE;
  m_ResultCode = ResultCode::OK;
  m_LastProtCode.reset();
  m_ResponseJson = nullptr;
  m_Error.clear();
}

void DBConnect::Logout() {
  m_Cid = 0;
  m_Sid.clear();
}

bool DBConnect::IsCompleted() const {
  return m_Status == Status::SUCCESSED && m_ResultCode == ResultCode::OK;
}

std::string DBConnect::CreateCommonURL(const ProtCode& entry) {
  m_LastProtCode = entry;
  return Format("{0}start.php?prot={1}", ConstData::apiServer, entry.m_Prot);
}
std::string DBConnect::CreateLoginURL(const ProtCode& entry) {
  return CreateCommonURL(entry);
}

ConstText::DialogText DBConnect::CreateDialogText() const {
  if (m_LastProtCode && m_ResultCode == ResultCode::Maintenance) return ConstText::Maintenance();
  if (m_LastProtCode && m_ResultCode == ResultCode::InvalidSession) return ConstText::SessionOut();
  return ConstText::ConnectError();
}

auto DBConnect::GetCommonMission() const -> const List<CommonConnect::MissionUpdates>* {
  const auto& missions = commonConnect.GetMissionUpdates();
  return missions.empty() ? nullptr : &missions;
}

void DBConnect::CommonConnect::SetCommonData(const JSON2Object& json) {
  const JSON2Array updates = json.getJSON2Array("missionUpdates");
  // Without updates the list is emptied. Otherwise entries are added to it, which relies on the
  // Init that Connect ran before the transfer.
  if (!updates) return Init();
  for (int i = 0; i < updates.size(); ++i) {
    const JSON2Object one = updates.getJSON2Object(i);
    m_Missions.push_back({one.getInt("miid"), one.getInt("prg"), one.getInt("stat")});
    if (m_Missions.back().stat == 1) ScreenCalls::Get().MissionClear(m_Missions.back().miid);
  }
}

Step DBConnect::Call(ProtCode entry, Body body, int tries, bool autoMaintenance) {
  Reset();
  JSON2Object request = nullptr;
  if (body) body(request = JSON2Object());
  co_await Connect(CreateCommonURL(entry), std::move(request), tries, autoMaintenance);
}

Step DBConnect::Connect(std::string url, JSON2Object body, int tries, bool autoMaintenance) {
  // Lives in the routine's frame, so m_Waiter expires when the routine ends or is destroyed, and
  // IsWaiting turns false even if m_Status still says CONNECT.
  const auto waiter = std::make_shared<char>();
  m_Waiter = waiter;
  m_Status = Status::CONNECT;
  commonConnect.Init();
  if (!body) {
    body = JSON2Object();
    body.putInt("dummy", 0);
  }
  body.putString("cid", std::to_string(m_Cid));
  body.putInt("pl", PLATFORM);
  body.putString("sid", m_Sid);
  body.putString("tid", m_Tid);
  const std::int64_t start = Util::CurrentTimeSeconds();
  // The same bytes for every try: the server knows a repetition by them.
  const std::string bytes = body.ToString(JSON2Style::SERVER);
  CONNECT_TIME = Util::CurrentTimeSeconds() - start;

  std::string answer;
  // With tries at 3 the transfers run at left 3, 2 and 1, with a pause after the first two
  // failures. A count of 0 or less still gives one transfer.
  for (int left = std::max(1, tries); m_Status == Status::CONNECT; --left) {
    const http::Transfer transfer = http::Post(this, url, bytes);
    co_await Until([transfer] { return transfer.IsDone(); });
    const http::Reply& reply = transfer.Result();
    if (reply.error.empty()) {
      m_Status = Status::SUCCESSED;
      answer = reply.body;
    } else {
      Util::Err(reply.error);
      m_Error = reply.error;
      if (left > 1) {
        co_await Seconds(PAUSE_BETWEEN_TRIES);
      } else {
        m_Status = Status::FAILED;
      }
    }
  }
  // Comes after the transfer, so the server may have carried out a call that is failed here.
  if (m_AllConnectErrorFlag) {
    m_Status = Status::FAILED;
    m_Error = "因Debug功能產生網路錯誤";
  }
  if (m_Status != Status::SUCCESSED) co_return;

  m_Error.clear();
  ReadReply(std::move(answer));
  if (!m_ResponseJson.has("code")) {
    const bool is_gacha = m_LastProtCode && std::ranges::count(GACHA_CALLS, *m_LastProtCode) > 0;
    co_await EndSession(is_gacha ? ConstText::ConnectGachaError() : ConstText::ConnectError());
  }
  if (autoMaintenance && m_ResultCode == ResultCode::Maintenance) co_await EndSession(CreateDialogText());
  LoseEmptyReply();
}

void DBConnect::ReadReply(std::string bytes) {
  // Read before parsing, so that the time spent on a long reply does not shift the server clock.
  const double arrival = clock::RealSeconds();
  // A broken reply becomes an object without "code", which Connect takes as not understood.
  m_ResponseJson = IsWhole(bytes) ? JSON2Object::loadJSON2Object(Util::BytesToUTF8(bytes), JSON2Style::SERVER)
                                  : JSON2Object();
  if (m_ResponseJson.has("code")) TakeCommonKeys(arrival);
}

void DBConnect::TakeCommonKeys(double arrival) {
  const JSON2Object& json = m_ResponseJson;
  m_ResultCode = json.getInt("code");
  if (m_ResultCode != ResultCode::OK) m_Error = json.getString("message");
  commonConnect.SetCommonData(json);
  m_Tid = json.getString("tid");
  ++m_Cid;
  // Overrides the code read above, so a call that was answered with OK still counts as
  // maintenance.
  if (json.has("service") && json.getInt("service") == 0) m_ResultCode = ResultCode::Maintenance;
  if (TemporaryData* run = TemporaryData::Get(); run && json.has("subGem")) {
    run->m_IsSubGemMaintenance = json.getInt("subGem") == 0;
  }
  if (json.has("svrtm")) Util::UpdateSvrTime(json.getLong("svrtm"), arrival);
  if (json.has("lctm")) Util::UpdateLocalTime(json.getLong("lctm"));
  // A reply without the key counts as 1, passes on sale.
  SUBSC_STATE_ = json.getInt("subscription", 1) == 1 ? SUBSC_STATE::START : SUBSC_STATE::NONE;
}

// One that says that all is well and has nothing of what the call is to bring. A call may also be refused by
// a "result" of its own, and then it need not bring anything.
void DBConnect::LoseEmptyReply() {
  const char* key = m_LastProtCode ? m_LastProtCode->m_Brings : nullptr;
  // A refusal by code or by "result" is left for the caller to read.
  if (!IsCompleted() || !key || m_ResponseJson.has(key) || m_ResponseJson.getInt("result") != 0) return;
  // m_ResultCode stays OK here; the failed status and the null reply are what tell callers.
  m_Status = Status::FAILED;
  m_ResponseJson = nullptr;
  m_Error = Format("The reply to {0} has no {1}", m_LastProtCode->m_Name, key);
  Util::Err(m_Error);
}

}  // namespace game
