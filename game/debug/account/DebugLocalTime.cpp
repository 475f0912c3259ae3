// Gives the account a clock of its own. The server keeps it, and tells it with every reply.
#include "game/assets/AssetTableSource.h"
#include "game/assets/ServerAssetManager.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/DigitPicker.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/server/DBConnect.h"
#include "game/util/Clocks.h"

namespace game {

class DebugLocalTime : public DebugTool {
  enum class Exec { NONE = 0, OK = 1, RESET = 2, CLOSE = 3 };
  enum TimeUnit { YEAR, MONTH, DAY, HOUR, MINUTE, SECOND, UNITS };
  static constexpr std::int64_t LATEST = 2'040'109'420;

  void Initialize();
  Step MainStep() override;
  std::optional<std::int64_t> LocalTime() const;  // none for a date that cannot be sent
  StepOf<bool> SetLocalTime();                    // whether the server has taken it
  StepOf<bool> ResetLocalTime();
  StepOf<bool> Send(Step call);
  Step Terminate();

  std::array<Ref<DigitPicker>, UNITS> m_NumberPicker;
  Exec m_Exec = Exec::NONE;
};

ENGINE_COMPONENT(DebugLocalTime);

void DebugLocalTime::Initialize() {
  const Date now = Util::JapaneseDate();
  const struct {
    const char* name;
    int value;
    int tens;  // how many values that digit has
  } units[UNITS] = {{"Year", now.Year(), 10}, {"Month", now.Month(), 2},   {"Day", now.Day(), 4},
                    {"Hour", now.Hour(), 3},  {"Minute", now.Minute(), 6}, {"Second", now.Second(), 6}};
  for (int unit = 0; unit < UNITS; ++unit) {
    m_NumberPicker[unit] = m_UIObj->Need<DigitPicker>(Format("Window/NumberPicker_{0}", units[unit].name));
    m_NumberPicker[unit]->SetWheels(units[unit].value, {}, {10, units[unit].tens});
  }
  BindButton(m_UIObj, "Window/OKButton", m_Exec, Exec::OK);
  BindButton(m_UIObj, "Window/ResetButton", m_Exec, Exec::RESET);
  BindButton(m_UIObj, "CancelButton", m_Exec, Exec::CLOSE);
}

Step DebugLocalTime::MainStep() {
  Initialize();
  while (m_Exec != Exec::CLOSE && !Util::IsPressEscape()) {
    if (m_Exec != Exec::NONE) {
      const bool isDone = co_await (m_Exec == Exec::OK ? SetLocalTime() : ResetLocalTime());
      if (isDone) break;
      m_Exec = Exec::NONE;
    }
    co_await NextFrame();
  }
  co_await Connecting(Terminate());
}

// On the calendar clock, as the game shows its dates. Impossible fields give a date long before 1970.
std::optional<std::int64_t> DebugLocalTime::LocalTime() const {
  const auto at = [this](TimeUnit unit) { return static_cast<int>(m_NumberPicker[unit]->Value()); };
  const std::int64_t time = DateTime(at(YEAR), at(MONTH), at(DAY), at(HOUR), at(MINUTE), at(SECOND))
                                .FromZone(Date::JAPANESE_TIMEZONE)
                                .UnixSeconds();
  return time >= 0 && time <= LATEST ? std::optional(time) : std::nullopt;
}

StepOf<bool> DebugLocalTime::SetLocalTime() {
  if (const auto time = LocalTime()) co_return co_await Send(DBConnect::Get()->DebugSetLocalTime(*time));
  co_await SimpleDialogStep(DialogText("確認", "此為無效日期。"));
  co_return false;
}

StepOf<bool> DebugLocalTime::ResetLocalTime() {
  const bool isDone = co_await Send(DBConnect::Get()->DebugResetLocalTime());
  if (isDone) Util::ResetLocalTime();
  co_return isDone;
}

StepOf<bool> DebugLocalTime::Send(Step call) {
  co_await Connecting(std::move(call));
  if (DBConnect::Get()->IsCompleted()) co_return true;
  co_await SimpleDialogStep(DialogText("確認", "連線失敗。"));
  co_return false;
}

// Another day may have other tables.
Step DebugLocalTime::Terminate() {
  co_await ServerAssetManager::Get()->CheckCatalog();  // the title has none yet
  co_await MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(),
                                                 [this] { return ConnectTimeOutDialogStep(); });
}

}  // namespace game
