#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLanguageSettingFrame.h"

#include "Client/Corva/Corva.h"
#include "Client/Larder/WatchRecord.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"

#include <algorithm>

using business::ZV_GetIDFromIAllVideoInfo;

namespace {

// Update sends this topic and the constructor listens to it as well, so the frame switches itself
// on or off by its own message.
constexpr const wchar_t *kEnableTopic = L"SetEnable_player_setting_language", *kDefaultLanguage = L"默认语言";

constexpr LONG kGap = 5;
// The values are indexes into m_languages, so they must run from 0 without a gap. Update replaces
// the captions of the radios it shows.
constexpr RadioChoice kRadios[] = {
    {L"rbtn_1", L"普通话", 0},
    {L"rbtn_2", L"英语", 1, {kGap, 0}},
    {L"rbtn_3", L"粤语", 2, {kGap, 0}},
    {L"rbtn_4", L"日语", 3, {kGap, 0}},
};

void ReadLanguageList() {
    CLanguageInfoHelper::SetLanguageInfo(business::GetCommonInfo(kPlayerLanguageInfo));
}

// Of the current video, in seconds.
int GetStoredPosition() {
    const CString vid = ZV_GetIDFromIAllVideoInfo(L"vid");
    const auto history = CreateSibling<IWatchHistory>();
    // The record is looked up by cid and may belong to another video of it; its position counts
    // only if the vid is the same, otherwise the start is 0.
    const auto record = history ? history->GetWatchRecord(ZV_GetIDFromIAllVideoInfo(L"cid"), vid) : std::nullopt;
    return record && record->vid == vid ? record->position : 0;
}

void SwitchLanguage(const LanguageInfo& language, int start) {
    const std::wstring launchText = FormatText(L"zelvan://sso/cid=%s&vid=%s&active=0&start=%d&SkipAD=1", EncodeId(language.cid),
                                               EncodeId(language.vid), start);
    business::SetCommonInfo(L"change_language_tip", L"changing");
    OpenZelvan(launchText.c_str());
}

}  // namespace

CPlayerSettingLanguageSettingFrame::CPlayerSettingLanguageSettingFrame() {
    ReadLanguageList();
    m_hub.On(L"SetInfo_player_language", [this] {
        ReadLanguageList();
        UpdateIfVisible();
    });
    m_hub.On(kEnableTopic, [this](const CString& on) { Enable(on == L"1"); });
}

void CPlayerSettingLanguageSettingFrame::Create(IYWElement* parent) {
    const bool highQuality = PlayerSettingLook::Get().highQuality;
    // clang-format off
    CreateFromLayout(parent,
        {.name = highQuality ? L"frmLanguageHighQuality" : L"frmLanguage", .anchor = Anchor::All, .children = {
            {.name = L"frmLanguage", .anchor = Anchor::TopLeftToBottom, .size = {highQuality ? 400 : 300, 0}, .children = {
                {.kind = Kind::RadioGroup, .name = L"rbgLanguage", .anchor = Anchor::LeftCenter},
            }},
        }});
    // clang-format on
    m_group.Create(m_element, L"rbgLanguage", kRadios, [this](int index) { OnLanguageSelected(index); });
    // No radio has the index -1, so after a rebuild the first click counts as a change unless
    // Update has found the current language.
    m_selected = -1;
    Update();
}

void CPlayerSettingLanguageSettingFrame::UpdateIfVisible() {
    if (IsVisible()) Update();
}

void CPlayerSettingLanguageSettingFrame::Update() {
    CString current =
        CLanguageInfoHelper::FindLanguageInfo(ZV_GetIDFromIAllVideoInfo(L"cid"), ZV_GetIDFromIAllVideoInfo(L"vid")).name;
    m_languages = CLanguageInfoHelper::GetLanguageInfo();
    // With no list a single default entry stands in. The same expression makes it the current
    // name, so that the search below finds and selects it.
    if (m_languages.empty()) m_languages.push_back({current = kDefaultLanguage, {}, {}});
    // This can only shorten the list: of six languages the first four stay, one for each radio.
    m_languages.resize(std::min(m_languages.size(), std::size(kRadios)));

    for (const RadioChoice& radio : kRadios) {
        const bool offered = radio.value < std::ssize(m_languages);
        m_group.RadioOf(radio.value).SetHidden(!offered);
        if (offered) m_group.RadioOf(radio.value).SetText(m_languages[radio.value].name);
    }
    FitCaptions();
    if (const auto found = std::ranges::find(m_languages, current, &LanguageInfo::name); found != m_languages.end()) {
        m_selected = static_cast<int>(found - m_languages.begin());
        m_group.Select(m_selected);
    }
    NotifyHub(kEnableTopic, m_languages.size() > 1 ? L"1" : L"0");
}

// Long names share the row and end in an ellipsis, so that the last language stays in reach.
void CPlayerSettingLanguageSettingFrame::FitCaptions() {
    const auto bound = [this](LONG width) {
        for (const RadioChoice& radio : kRadios) m_group.RadioOf(radio.value).SetSizeBound(width, 0);
    };
    // Lifts the bound of an earlier call first, so that the group is measured at its natural
    // width.
    bound(0);
    const LONG room = GetSize().cx;
    // Update never leaves the list empty, so the division holds. With a room of 300 and 4
    // languages each gets 305 / 4 - 5 = 71, and 4 * 71 plus three gaps of 5 makes 299.
    if (m_group.GetSize().cx > room) bound((room + kGap) / static_cast<LONG>(m_languages.size()) - kGap);
}

void CPlayerSettingLanguageSettingFrame::OnLanguageSelected(int index) {
    // The range is checked before m_selected changes. With 1 selected, a click on 1 ends here,
    // while a click on 2 stores 2 and goes on.
    if (index >= std::ssize(m_languages) || std::exchange(m_selected, index) == index) return;
    ReportSettingClick(L"切换语言", L"播放语言设置浮层");
    SwitchLanguage(m_languages[index], GetStoredPosition());
}
