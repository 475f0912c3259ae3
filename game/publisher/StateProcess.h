// A fixed sequence of states, run as one routine. A state that exits with a code other than 0, or fails, ends
// the whole process; who listens to OnFinish learns the code.
//
//   class SignIn : public StateProcess<SignIn> { public: std::string Token; };
//   class AskProvider : public SignIn::IState { ... };
//   process.OnFinish.Add([](int code, SignIn& process) { ... });
//   co_await process.Start({std::make_shared<AskProvider>(), ...});
#pragma once

#include <limits>
#include <memory>
#include <source_location>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Living.h"
#include "engine/base/Step.h"
#include "game/publisher/Event.h"

namespace game::publisher {

namespace detail {
using Origin = std::source_location;
void LogStateEntered(const std::string& state, const Origin& origin);
void LogStateLeft(const std::string& state, int statusCode, const Origin& origin);
void LogStateFailed(const std::string& state, const std::exception& failure, const Origin& origin);
}  // namespace detail

template <class T>
class StateProcess : public engine::Living {
 public:
  static constexpr int SUCCESS = 0, FAILURE = std::numeric_limits<int>::max();

  // The process outlives the routines of its states: they end with it.
  class IState {
   public:
    virtual ~IState() = default;
    virtual void OnEnter(T& process) {}
    virtual engine::Step OnUpdate(T* process) = 0;
    virtual int OnExit(T& process) { return SUCCESS; }
  };
  using StateList = std::vector<std::shared_ptr<IState>>;

  Event<int, T&> OnFinish;
  StateList States;
  std::shared_ptr<IState> CurrentState;

  // May be called again after the end. No state at all is a std::invalid_argument.
  engine::Step Start(StateList states) {
    if (states.empty()) throw std::invalid_argument("No any state exist.");
    States = std::move(states);
    return Drive(States, detail::Origin::current());
  }
  void Dispose() { OnFinish.Clear(); }

 private:
  engine::Step Drive(StateList states, detail::Origin origin) {
    T& process = static_cast<T&>(*this);
    int code = SUCCESS;
    for (std::size_t i = 0; i < states.size() && code == SUCCESS; ++i) {
      CurrentState = states[i];
      const std::string name = engine::detail::ReadableName(typeid(*CurrentState));
      try {
        detail::LogStateEntered(name, origin);
        CurrentState->OnEnter(process);
        co_await CurrentState->OnUpdate(&process);
        code = CurrentState->OnExit(process);
        detail::LogStateLeft(name, code, origin);
      } catch (const std::exception& failure) {
        detail::LogStateFailed(name, failure, origin);
        code = FAILURE;
      }
    }
    OnFinish.Raise(code, process);
    CurrentState = nullptr;
  }
};

}  // namespace game::publisher
