/*
 * Builds the pages of the option screen and ties their controls to fields of OptionSettings. A row
 * holds one button per value: a tap writes the button's index into the field and disables that
 * button, and InitState goes the other way, from field to button. The controls keep references to
 * the fields, so the settings must outlive the pages. What the pages cannot do alone, such as
 * asking or downloading, they leave to OptionMenu as flags.
 */
#include "game/menu/OptionPages.h"

#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Texts.h"

namespace game {
namespace {

constexpr int SAMPLE_VOICE = 13806;
// "active" and "inactive" are parts of fixed node names here; they do not tell which button is
// chosen.
constexpr char NORMAL_QUALITY[] = "Btn_NormalQuality/tab_005_inactive";
constexpr char HIGH_QUALITY[] = "Btn_HighQuality/tab_005_active";

// The slider gets its value before its callback, so building the page does not touch the sound.
// The callback keeps a reference to the volume, which must live as long as the slider.
void BindVolume(Slider& slider, int& volume, void (Sound::*apply)(float)) {
  slider.SetValueSilently(static_cast<float>(volume));
  slider.SetOnChange([&volume, apply](float value) {
    // The stored volume loses its fraction while Sound gets the full value: 7.6 is heard as 7.6
    // but kept as 7.
    volume = static_cast<int>(value);
    (Sound::Get()->*apply)(value);
  });
}

}  // namespace

// --- Every page ---

void OptionMenu::OptionPage::ButtonNode::SetButtonDisable(int index) const {
  // In a row of three, index 1 leaves 0 and 2 free to press. An index without a button leaves the
  // whole row free.
  for (int i = 0; i < std::ssize(m_State); ++i) m_State[i]->SetDisable(i == index);
}

// m_Window is taken from m_Anim, which works because m_Anim is declared first and so initialised
// first.
OptionMenu::OptionPage::OptionPage(Node* root)
    : m_Anim(root->Need<Animator>("window_011")), m_Object(root), m_Window(m_Anim->GetNode()) {
  // Listed in the order of Tab, on which both BindTabs and SetSelectedTabDisable rely.
  m_Tab = FindButtons("tab_1", {"Btn_System/tab_002_inactive", "Btn_Sound/tab_003_inactive",
                                "Btn_Quest/tab_003_inactive", "Btn_Notification/tab_004_inactive"});
}

// The order of the paths becomes the order of the values: the first button stands for 0.
OptionMenu::OptionPage::ButtonNode OptionMenu::OptionPage::FindButtons(const std::string& bar,
                                                                       Paths buttons) const {
  ButtonNode row;
  for (const char* path : buttons) row.m_State.push_back(m_Window->Need<UIOCommonButton>(bar + "/" + path));
  return row;
}

// Each page has a tab bar of its own, and all of them write to the same exec. Index 2 gives SYSTEM
// + 2 = 3, MainExec::QUEST, which MainStep turns back into a Tab.
void OptionMenu::OptionPage::BindTabs(MainExec& exec) {
  for (int tab = 0; tab < std::ssize(m_Tab.m_State); ++tab) {
    m_Tab.m_State[tab]->SetOnClick([&exec, tab] {
      PlaySe(Se::TAB);
      exec = static_cast<MainExec>(static_cast<int>(MainExec::SYSTEM) + tab);
    });
  }
}

void OptionMenu::OptionPage::AddRow(ButtonNode buttons, std::function<int()> value,
                                    std::function<void(int)> choose) {
  for (int index = 0; index < std::ssize(buttons.m_State); ++index) {
    // Captured by value, because the parameters are gone when the button is pressed. The copied
    // row still refers to the same buttons.
    buttons.m_State[index]->SetOnClick([buttons, choose, index] {
      PlaySe(Se::CURSOR);
      choose(index);
      buttons.SetButtonDisable(index);
    });
  }
  // Moved only after the loop, which copies the row for each of its buttons.
  m_Rows.push_back({std::move(buttons), std::move(value)});
}

// The values are read anew through the stored functions, so this is right after LoadOption has
// replaced them and after a refused question has put one back.
void OptionMenu::OptionPage::InitState() {
  for (const Choice& row : m_Rows) row.buttons.SetButtonDisable(row.value());
}

// Master texts write a line break as "|".
void OptionMenu::OptionPage::SetText(const std::string& path, const std::string& text) const {
  for (const Ref<Label>& label : m_Window->Need(path)->GetAllBelow<Label>())
    label->SetText(ReplaceAll(text, "|", "\n"));
}

// --- The four ---

OptionMenu::OptionSystem::OptionSystem(Node* root, OptionSettings& settings) : OptionPage(root) {
  constexpr char HIDE[] = "Btn_NotReflect/tab_005_inactive", DISPLAY[] = "Btn_Reflect/tab_005_active";
  records::Config& values = settings.pages;
  // The index is the stored value: Btn_FastSpeed, the third, sets text_speed to 2.
  AddRow(
      "textspeed/tab_3",
      {"Btn_SlowSpeed/tab_005_inactive", "Btn_NormalSpeed/tab_005_active", "Btn_FastSpeed/tab_005_inactive"},
      values.text_speed);
  AddRow("video_quality/tab_4", {NORMAL_QUALITY, HIGH_QUALITY}, values.video_quality);
  // The flag is raised after cache_clear has changed. LocalCleanUpResource counts on that when it
  // takes the change back until the player agrees.
  AddRow("localclear/tab_4", {"Btn_Disclear/tab_005_inactive", "Btn_Clear/tab_005_active"},
         values.cache_clear, [this] { m_LocalClearFlag = true; });
  AddRow("blooming/tab_4", {HIDE, DISPLAY}, values.image_bloom);
  // These two change no setting; they only raise flags, which MaintenanceStep serves and clears.
  BindButton(m_Window, "batch/Btn_DlStart/button_046_normal", m_BatchFlag, true, Se::CURSOR);
  BindButton(m_Window, "cacheclear/Btn_ClearStart/button_046_normal", m_ChacheClearFlag, true, Se::CURSOR);

  const auto& texts = MasterData::Texts();
  SetText("blooming/label_blooming/txt_blooming", texts.option_title_image_blooming());
  SetText("blooming/txt_bloominginfo", texts.option_image_blooming());
  // Gives "blooming/tab_4/Btn_NotReflect/tab_005_inactive", the same button that the row above
  // found for false.
  SetText(Format("blooming/tab_4/{0}", HIDE), texts.option_no_reflect());
  SetText(Format("blooming/tab_4/{0}", DISPLAY), texts.option_reflect());
}

OptionMenu::OptionSound::OptionSound(Node* root, OptionSettings& settings)
    : OptionPage(root), titleCall(Address::SystemVoice(SAMPLE_VOICE)) {
  records::Config& values = settings.pages;
  // The row's name occurs twice in the path: "BGM" gives "BGM/gauge_BGM/gauge_009_base".
  const auto slider = [this](const char* row) {
    return m_Window->Need<Slider>(Format("{0}/gauge_{0}/gauge_009_base", row));
  };
  BindVolume(*slider("BGM"), values.bgm_volume, &Sound::SetVolumeBgm);
  BindVolume(*slider("SE"), values.se_volume, &Sound::SetVolumeSe);
  BindVolume(*slider("voice"), values.voice_volume, &Sound::SetVolumeVoice);
  // This row and the next are bound although they are hidden below. Their values stay as loaded
  // and are saved along with the others.
  AddRow("sound_quality/tab_2", {NORMAL_QUALITY, HIGH_QUALITY}, values.sound_quality);
  AddRow("voice_DL/tab_3", {NORMAL_QUALITY, HIGH_QUALITY}, values.voice_dl);
  // Sounds come in one quality only, and always with their voices.
  for (const char* row : {"sound_quality", "voice_DL"}) m_Window->Need(row)->SetActive(false);
}

OptionMenu::OptionSound::~OptionSound() {
  // Only a loaded sample is given back, and Sound may already be gone when the page is destroyed.
  if (m_HasSample && Sound::Get()) Sound::Get()->ReleaseVoice(titleCall);
}

void OptionMenu::OptionSound::InitState() {
  OptionPage::InitState();
  // Runs at each showing of the page but loads only until it has succeeded; after a failure the
  // next showing tries again.
  if (!m_HasSample) m_HasSample = Sound::Get()->LoadVoiceRes(titleCall);
}

void OptionMenu::OptionSound::PlaySample() const {
  Sound::Get()->PlayVoice(titleCall);
}

OptionMenu::OptionQuest::OptionQuest(Node* root, OptionSettings& settings) : OptionPage(root) {
  records::Config& values = settings.pages;
  AddRow("cut_in/tab_2",
         {"Btn_cutinOff/tab_005_inactive", "Btn_cutinOn/tab_005_active", "Btn_cutinOnetime/tab_005_inactive"},
         values.cutin);
  AddRow("auto_speed/tab_3", {"Btn_Disinherit/tab_005_inactive", "Btn_Inherit/tab_005_active"},
         values.auto_speed_inheriting);
  // On comes first here, unlike in the other on and off rows, because the field says whether to
  // skip: Btn_concertOn stores false, Btn_concertOff true.
  AddRow("concert/tab_4", {"Btn_concertOn/tab_005_inactive", "Btn_concertOff/tab_005_active"},
         values.concert_skip);
  AddRow("HMS/tab_5", {"Btn_HMSOff/tab_005_inactive", "Btn_HMSOn/tab_005_active"},
         values.enable_harmony_make);
}

OptionMenu::OptionNotification::OptionNotification(Node* root, OptionSettings& settings) : OptionPage(root) {
  // The reference leads to the field in settings, not to the lambda's parameter, so the row may
  // keep it after the call. "LP" gives the path "LPNotification/tab".
  const auto add = [this](const char* row, bool& isOn) {
    AddRow(Format("{0}Notification/tab", row), {"Btn_Off/tab_005_inactive", "Btn_On/tab_005_active"}, isOn);
  };
  add("LP", settings.m_LPData);
  add("Gacha", settings.m_GachaData);
  add("Practice", settings.m_PracticeData);
  add("Night", settings.m_NightData);

  const auto& texts = MasterData::Texts();
  SetText("PracticeNotification/label/txt_label", texts.free_practice3());
  SetText("PracticeNotification/txt_info", texts.free_practice26());
  SetText("NightNotification/label/txt_label", texts.night_notification());
  SetText("NightNotification/txt_info", texts.night_notification2());

  // The rows lie in a layout, so the night moves up by itself.
  m_Window->Need("PracticeNotification")->SetActive(!Tutorial::SealFreePractice());
  // A hidden row keeps the value that was loaded, and SaveOption still sends it.
  m_Window->Need("NightNotification")->SetActive(!Tutorial::SealSupressNightNotify());
}

}  // namespace game
