/*
 * Turns the XML of an animation into states, each with tracks of timed keys for one field of one
 * part. AnimationReader goes from states to parts to attributes, and looks up each attribute in a
 * table to learn which values it takes. It gathers faults instead of stopping at the first, so
 * loading and checking can share it. Loading logs the first fault and gives null; checking returns
 * them all and also looks for pictures and component fields.
 */
#include "engine/animation/Animation.h"

#include "engine/animation/Keys.h"
#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Markup.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/Description.h"

namespace engine {
namespace {

// `least` and `most` bound how many values one key may have.
struct FieldForm {
  std::string_view name;
  Animated field;
  KeyValue kind;
  std::size_t least, most;
};

constexpr FieldForm FIELDS[] = {
    {"x", Animated::X, KeyValue::NUMBERS, 1, 1},
    {"y", Animated::Y, KeyValue::NUMBERS, 1, 1},
    {"z", Animated::Z, KeyValue::NUMBERS, 1, 1},
    {"position", Animated::POSITION, KeyValue::NUMBERS, 2, 3},
    {"turn", Animated::TURN, KeyValue::NUMBERS, 1, 1},
    {"angles", Animated::ANGLES, KeyValue::NUMBERS, 3, 3},
    {"scale", Animated::SCALE, KeyValue::NUMBERS, 1, 3},
    {"scaleX", Animated::SCALE_X, KeyValue::NUMBERS, 1, 1},
    {"scaleY", Animated::SCALE_Y, KeyValue::NUMBERS, 1, 1},
    {"width", Animated::WIDTH, KeyValue::NUMBERS, 1, 1},
    {"height", Animated::HEIGHT, KeyValue::NUMBERS, 1, 1},
    {"size", Animated::SIZE, KeyValue::NUMBERS, 2, 2},
    {"alpha", Animated::ALPHA, KeyValue::NUMBERS, 1, 1},
    {"color", Animated::COLOR, KeyValue::COLOR, 1, 1},
    {"active", Animated::ACTIVE, KeyValue::TEXT, 1, 1},
    {"picture", Animated::PICTURE, KeyValue::TEXT, 1, 1},
};
// Stands for every Component.field; four values are the most that a Vec4 holds.
constexpr FieldForm OWN_FIELD{"", Animated::OWN, KeyValue::NUMBERS, 1, 4};

// The table goes first, then any name with a dot is taken as a component's field. Null means that
// the name cannot be animated.
const FieldForm* FindForm(std::string_view name) {
  for (const FieldForm& form : FIELDS) {
    if (form.name == name) return &form;
  }
  return name.find('.') != std::string_view::npos ? &OWN_FIELD : nullptr;
}

std::string FieldNames() {
  std::string names;
  for (const FieldForm& form : FIELDS) names += std::string(form.name) + ", ";
  return names + "or Component.field";
}

// A scale may be short: "2" becomes 2, 2, 2, and "2 3" becomes 2, 3, 1. Other fields keep their
// values as read.
Vec4 Spread(const FieldForm& form, const WrittenKey& written) {
  Vec4 value = written.value;
  if (form.field != Animated::SCALE) return value;
  if (written.count == 1) value.y = value.z = value.x;
  if (written.count == 2) value.z = 1;
  return value;
}

class AnimationReader {
 public:
  // With `checks`, for the main thread only, pictures and fields of components are looked for too.
  AnimationReader(std::string_view xml, const std::string& name, bool checks = false)
      : m_File(xml, name), m_Checks(checks) {
    m_Animation.name = name;
  }

  // Returns what could be read even after faults, so Faults() must be asked before the result is
  // used. The animation belongs to the reader and has to be copied to outlive it.
  const Animation& Read() {
    pugi::xml_node root = m_File.Root("animation");
    if (!root) return m_Animation;
    m_File.Allow(root, {});
    for (const pugi::xml_node& element : root.children()) {
      if (std::string_view(element.name()) != "state") {
        m_File.Unknown(element, "<state>");
        continue;
      }
      ReadState(element);
    }
    if (m_Animation.states.empty()) m_File.Fault(root, "an animation needs a state");
    return m_Animation;
  }

  const std::vector<std::string>& Faults() const { return m_File.Faults(); }

 private:
  void ReadState(const pugi::xml_node& element) {
    m_File.Allow(element, {"name", "loop", "speed", "length"});
    AnimationState state;
    state.name = m_File.Needed(element, "name");
    state.loops = m_File.Flag(element, "loop");
    state.speed = m_File.Number(element, "speed", 1);
    // Must come before the state is added below, or it would find itself.
    if (m_Animation.Find(state.name)) m_File.Fault(element, Format("a second state {0}", state.name));
    for (const pugi::xml_node& part : element.children()) {
      if (std::string_view(part.name()) != "part") {
        m_File.Unknown(part, "<part>");
        continue;
      }
      ReadPart(part, state);
    }
    // Read after the parts, because a length above 0 replaces the time of the last key, be it
    // longer or shorter. With 0 the time found by ReadPart() stays.
    float frames = m_File.Number(element, "length");
    if (frames < 0) m_File.Fault(element, "a length cannot be negative");
    if (frames > 0) state.seconds = frames / clock::FRAMES_PER_SECOND;
    m_Animation.states.push_back(std::move(state));
  }

  void ReadPart(const pugi::xml_node& element, AnimationState& state) {
    Ease ease = Ease::OUT;
    if (pugi::xml_attribute written = element.attribute("ease")) {
      std::optional<Ease> found = FindEase(written.value());
      if (!found) m_File.Fault(element, Format("there is no way to ease named {0}", written.value()));
      ease = found.value_or(ease);
    }
    // Each attribute but these two makes a track of its own: a part with x and alpha gives two
    // tracks for the same path.
    for (const pugi::xml_attribute& attribute : element.attributes()) {
      std::string_view name = attribute.name();
      if (name == "path" || name == "ease") continue;
      const FieldForm* form = FindForm(name);
      if (!form) {
        m_File.Fault(element, Format("{0} cannot be animated; expected {1}", name, FieldNames()));
        continue;
      }
      AnimationTrack track;
      track.part = m_File.Text(element, "path");
      ReadTrack(element, attribute, *form, ease, track);
      // Keys with a fault leave the track empty. It is dropped here, as back() below needs a key.
      if (track.keys.empty()) continue;
      // Takes the last key written as the latest one. The longest track decides for the state.
      state.seconds = std::max(state.seconds, track.keys.back().seconds);
      state.tracks.push_back(std::move(track));
    }
  }

  void ReadTrack(const pugi::xml_node& element, const pugi::xml_attribute& attribute, const FieldForm& form,
                 Ease ease, AnimationTrack& track) {
    std::vector<WrittenKey> written;
    std::string fault = ReadKeys(attribute.value(), form.kind, form.least, form.most, written);
    if (!fault.empty()) {
      m_File.Fault(element, Format("{0}: {1}", attribute.name(), fault));
      return;
    }
    track.field = form.field;
    if (form.field == Animated::OWN) {
      std::string_view name = attribute.name();
      // Split at the first dot: Lamp.glow gives the component Lamp and its field glow.
      track.component = name.substr(0, name.find('.'));
      track.own = name.substr(name.find('.') + 1);
      const ComponentClass* kind = m_Checks ? ComponentClass::Find(track.component) : nullptr;
      // `kind` is null for an unknown class and also without checks, so m_Checks is asked again.
      // Without checks a wrong name passes here unnoticed.
      if (m_Checks && !(kind && kind->Described().FindField(track.own))) {
        m_File.Fault(element, Format("there is no field {0}", name));
      }
    }
    // The first key sets the number of values for the track. This relies on ReadKeys() giving at
    // least one key when it names no fault.
    track.numbers = static_cast<int>(written.front().count);
    for (const WrittenKey& one : written) {
      AnimationKey key;
      // Times are written in frames and kept in seconds.
      key.seconds = one.time / clock::FRAMES_PER_SECOND;
      // A key's own ease goes before that of the part, which goes before Ease::OUT.
      key.ease = one.ease.value_or(ease);
      key.value = Spread(form, one);
      if (form.kind == KeyValue::TEXT) {
        std::string wrong = TakeText(form, one.text, key);
        if (!wrong.empty()) m_File.Fault(element, Format("{0}: {1}", attribute.name(), wrong));
      } else if (form.field != Animated::SCALE && static_cast<int>(one.count) != track.numbers) {
        // Two values in the first key of a position and three in the next end up here. Scales are
        // let off, since Spread() has filled them up to three. The key is still added, but
        // ReadOrReport() gives out no animation with faults.
        m_File.Fault(element, Format("{0}: all keys need the same number of values", attribute.name()));
      }
      track.keys.push_back(std::move(key));
    }
  }

  // A flag, or a picture by its path.
  std::string TakeText(const FieldForm& form, const std::string& text, AnimationKey& key) {
    // A flag is kept as a number, 1 or 0 in x. The string returned is the fault, empty if there is
    // none.
    if (form.field == Animated::ACTIVE) {
      if (text != "true" && text != "false") return "expected true or false";
      key.value.x = text == "true" ? 1 : 0;
      return {};
    }
    key.picture = text;
    // An empty path is allowed and is not looked for.
    bool missing = m_Checks && !text.empty() && !LoadPicture(text);
    return missing ? Format("there is no picture {0}", text) : std::string();
  }

  MarkupFile m_File;
  bool m_Checks;
  Animation m_Animation;
};

AnimationPtr ReadOrReport(std::string_view xml, const std::string& name) {
  AnimationReader reader(xml, name);
  const Animation& animation = reader.Read();
  if (reader.Faults().empty()) return std::make_shared<const Animation>(animation);
  LogError("{0}", reader.Faults().front());
  return nullptr;
}

const bool REGISTERED = RegisterReader<Animation>({.endings = {"animation.xml"}, .read = [](AssetFile& file) {
                                                     AnimationPtr read = ReadOrReport(file.bytes, file.name);
                                                     // The animation was made const, so nobody may write
                                                     // to it through the pointer that this cast yields.
                                                     // Null passes through as null.
                                                     return std::const_pointer_cast<Animation>(read);
                                                   }});

}  // namespace

// The pointer leads into `states` and holds only until that vector changes or goes. Of two states
// with one name, the first is found.
const AnimationState* Animation::Find(std::string_view state) const {
  for (const AnimationState& one : states) {
    if (one.name == state) return &one;
  }
  return nullptr;
}

AnimationPtr LoadAnimation(std::string_view path) {
  return resources::Load<Animation>(path);
}

AnimationPtr ReadAnimation(std::string_view xml, const std::string& name) {
  return ReadOrReport(xml, name);
}

// Looks for pictures and fields too, so it belongs on the main thread. The animation itself is
// thrown away.
std::vector<std::string> CheckAnimation(std::string_view xml, const std::string& name) {
  AnimationReader reader(xml, name, true);
  reader.Read();
  return reader.Faults();
}

}  // namespace engine
