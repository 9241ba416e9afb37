#include "Src/Include/Services/SSOParam.h"

#include "Client/ZelvanBase/ZelvanBase.h"

#include <algorithm>
#include <optional>
#include <span>
#include <sstream>
#include <variant>

namespace {

using Field = std::variant<CString SSOParam::*, bool SSOParam::*, int32_t SSOParam::*, uint32_t SSOParam::*>;

enum class Form { Plain, UrlEncoded, NotEmpty };

struct Key {
    const wchar_t* key;
    Field field;
    Form form = Form::Plain;
};

// Where two rows fill one field, the second counts when the first has left the default.
const Key kLaunchKeys[] = {
    // The module acts on these.
    {L"/pid=", &SSOParam::pid},
    {L"&pid=", &SSOParam::pid},
    {L"sid=", &SSOParam::sid},
    {L"projectid=", &SSOParam::sid},
    {L"videoid=", &SSOParam::vid},
    {L"vid=", &SSOParam::vid},
    {L"kloopid=", &SSOParam::cid},
    {L"cid=", &SSOParam::cid},
    {L"topid=", &SSOParam::topId},
    {L"pathencoded=", &SSOParam::pathEncoded},
    {L"trace_id=", &SSOParam::traceId},
    {L"scene_id=", &SSOParam::sceneId},
    {L"fromwhere=", &SSOParam::fromWhere, Form::UrlEncoded},
    {L"activeHome=", &SSOParam::activeHome},
    {L"stoplast=", &SSOParam::stopLast},
    {L"cidloop=", &SSOParam::cidLoop},
    {L"&loop=", &SSOParam::loop},
    {L"ForceRefresh=", &SSOParam::forceRefresh},
    // These are for others, and are read to keep the record whole.
    {L"chid=", &SSOParam::chid},
    {L"tvid=", &SSOParam::tvid},
    {L"ieparam=", &SSOParam::ieParam},
    {L"minversion=", &SSOParam::minVersion},
    {L"mainTitle=", &SSOParam::mainTitle},
    {L"redirect=", &SSOParam::redirect, Form::UrlEncoded},
    {L"hidephone=", &SSOParam::hidePhone},
    {L"UseSimple=", &SSOParam::useSimple},
    {L"cachesso=", &SSOParam::cacheSso},
    {L"switchportal=", &SSOParam::switchPortal},
    {L"trailer=", &SSOParam::trailer},
    {L"bAutoNext=", &SSOParam::autoNext},
    {L"PlayFromMultiScene=", &SSOParam::playFromMultiScene},
    {L"xjuin=", &SSOParam::uin},
    {L"login=", &SSOParam::login},
    {L"logout=", &SSOParam::logout},
    {L"silentlogout=", &SSOParam::silentLogout},
    {L"changeaccount=", &SSOParam::changeAccount},
    {L"logoutTitle=", &SSOParam::logoutTitle},
    {L"ShowGetVipTips=", &SSOParam::showGetVipTips},
    {L"ShowVipPromotionDlg=", &SSOParam::showVipPromotionDlg},
    {L"withpayurl=", &SSOParam::withPayUrl, Form::UrlEncoded},
    {L"withchirpapayurl=", &SSOParam::withChirpaPayUrl, Form::UrlEncoded},
};

const Key kCommonKeys[] = {
    // The module acts on these.
    {L"active=", &SSOParam::active, Form::NotEmpty},
    {L"defn=", &SSOParam::defn},
    {L"vformat=", &SSOParam::vformat},
    {L"command=", &SSOParam::command},
    {L"miniModeRect=", &SSOParam::miniModeRect},
    {L"minipayurl=", &SSOParam::miniPayUrl},
    // These are for others, and are read to keep the record whole.
    {L"start=", &SSOParam::start},
    {L"startpos=", &SSOParam::start},
    {L"audio=", &SSOParam::audio},
    {L"prevformat=", &SSOParam::prevFormat},
    {L"ignoreHistoryVid=", &SSOParam::ignoreHistoryVid},
    {L"atag=", &SSOParam::atag},
    {L"stag=", &SSOParam::stag},
    {L"pidfrom=", &SSOParam::pidFrom},
    {L"reportLogID=", &SSOParam::reportLogId},
    {L"autoRun=", &SSOParam::autoRun},
    {L"tips=", &SSOParam::tips, Form::NotEmpty},
    {L"showsetting=", &SSOParam::showSetting, Form::NotEmpty},
    {L"openlocal=", &SSOParam::openLocal},
    {L"url=", &SSOParam::url},
    {L"forceUpdatePlayerTitle=", &SSOParam::forceUpdatePlayerTitle},
    {L"openMovieTheaterPlayer=", &SSOParam::openMovieTheaterPlayer},
    {L"movieTheaterOnNext=", &SSOParam::movieTheaterOnNext},
    {L"MovieTheaterRefresh=", &SSOParam::movieTheaterRefresh},
    {L"pay=", &SSOParam::pay},
    {L"SkipAD=", &SSOParam::skipAd},
    {L"question_feedbackurl=", &SSOParam::questionFeedbackUrl},
    {L"history_feedbackurl=", &SSOParam::historyFeedbackUrl},
    {L"feedback_tab_index=", &SSOParam::feedbackTabIndex},
    {L"repairAndFeedbackDlgTabIndex=", &SSOParam::repairAndFeedbackDlgTabIndex},
};

const Key kLocalPlayKeys[] = {{L"file=", &SSOParam::localFile}};

const Key kLocalVideoKeys[] = {
    {L"localvideo=", &SSOParam::localFile},
    {L"localfile=", &SSOParam::localFile},
    {L"locallnk=", &SSOParam::localLnk, Form::UrlEncoded},
};

const Key kToastKeys[] = {
    {L"msg=", &SSOParam::toastMsg},
    {L"parent=", &SSOParam::toastParent},
};

void Read(const CString& value, CString& field) {
    field = value;
}

void Read(const CString& value, bool& field) {
    field = value == L"1";
}

void Read(const CString& value, int32_t& field) {
    field = TextToInt(value);
}

void Read(const CString& value, uint32_t& field) {
    const int64_t number = TextToInt64(value);
    const bool fits = number <= int64_t{UINT32_MAX} && number >= -int64_t{UINT32_MAX};
    field = fits ? static_cast<uint32_t>(number) : UINT32_MAX;
}

// A text that is one number as a whole, else 0.
int32_t ReadWhole(const std::wstring& text) {
    const size_t digits = text.find_first_not_of(L" +-");
    return digits != text.npos && base::IsNumber(text.c_str() + digits) ? TextToInt(text.c_str()) : 0;
}

std::wstring LeadingId(std::wstring text) {
    text.erase(std::ranges::find_if_not(text, [](wchar_t c) { return c < 0x80 && std::isalnum(c); }), text.end());
    return text;
}

class Parser {
public:
    explicit Parser(const wchar_t* text) : m_text(text) {}

    SSOParam Parse() {
        const bool isLocalPlay = Contains(L"zelvan://playlocal/");
        const bool isLaunch = isLocalPlay || Contains(L"zelvan://sso/") || Contains(L"zelvanex://sso/");
        if (isLaunch && Contains(L"&img_url=")) {
            ReadImage();
            return m_param;
        }
        if (isLaunch)
            ReadLaunch(isLocalPlay);
        else if (Contains(L"zelvan://toast/"))
            ReadToast();
        ReadCommon();
        return m_param;
    }

private:
    bool Contains(const wchar_t* part) const { return m_text.Find(part) >= 0; }

    std::optional<CString> Find(const wchar_t* key) const {
        CString value;
        return base::GetKeyValue(m_text, key, value, L'&') ? std::optional(value) : std::nullopt;
    }

    void Fill(std::span<const Key> keys) {
        static const SSOParam defaults;
        for (const Key& row : keys) {
            std::optional<CString> value = Find(row.key);
            if (!value || (row.form == Form::NotEmpty && value->IsEmpty())) continue;
            if (row.form == Form::UrlEncoded) value = base::UrlDecode(*value);
            std::visit(
                [&](auto field) {
                    if (m_param.*field == defaults.*field) Read(*value, m_param.*field);
                },
                row.field);
        }
    }

    void ReadImage() {
        m_param.imageInfo = {
            .text = m_text.Left(m_text.Find(L"&img_url=")),
            .name = Find(L"name=").value_or(L""),
            .imgUrl = Find(L"img_url=").value_or(L""),
        };
        if (const int name = m_param.imageInfo.text.Find(L"&name="); name >= 0) m_param.imageInfo.text = m_text.Left(name);
    }

    void ReadLaunch(bool isLocalPlay) {
        Fill(kLaunchKeys);
        Fill(isLocalPlay ? std::span<const Key>(kLocalPlayKeys) : kLocalVideoKeys);
        DecodeLocalFile();
        m_param.pageLoop = Find(L"page=") == L"loop";
        if (m_param.uin == UINT32_MAX) m_param.uin = 0;
        if (!base::IsNumber(m_param.sid)) m_param.sid.Empty();
        m_param.vid = LeadingId(m_param.vid.Str());
        m_param.openType = FindOpenType();
    }

    void DecodeLocalFile() {
        if (m_param.pathEncoded) m_param.localFile = base::UrlDecode(m_param.localFile);
    }

    OpenType FindOpenType() {
        if (!m_param.pid.IsEmpty()) return OpenType::LiveProgram;
        if (!m_param.vid.IsEmpty()) return !base::GetOnLine() && HasOfflineFile() ? OpenType::LocalFile : OpenType::Video;
        if (!m_param.cid.IsEmpty()) return OpenType::Cover;
        return m_param.localFile.IsEmpty() ? OpenType::None : OpenType::LocalFile;
    }

    // Without a network a downloaded video plays from its file.
    bool HasOfflineFile() {
        if (const std::optional<CString> file = Find(L"localfile=")) {
            m_param.localFile = *file;
            DecodeLocalFile();
        }
        return base::CheckFileExist(m_param.localFile) || Find(L"is_encode_video=") == L"1";
    }

    void ReadToast() {
        m_param.isToast = true;
        Fill(kToastKeys);
        if (const std::optional<CString> duration = Find(L"duration=")) m_param.toastDuration = ReadWhole(duration->Str());
    }

    void ReadCommon() {
        Fill(kCommonKeys);
        if (!m_param.reportLogId.IsEmpty()) m_param.receiver = Find(L"receiver=").value_or(L"");
        m_param.hasStartPos = Contains(L"startpos=");
        m_param.hasSwitchRole = Contains(L"switchRole=");
    }

    const CString m_text;
    SSOParam m_param;
};

}  // namespace

SSOParam SSOParam::Parse(const wchar_t* text) {
    return Parser(text).Parse();
}

RECT SSOParam::GetMiniModeRect() const {
    std::wistringstream parts(miniModeRect.Str() + L";");
    LONG edges[4];
    for (LONG& edge : edges) {
        std::wstring part;
        if (!std::getline(parts, part, L';')) return {};
        edge = ReadWhole(part);
    }
    return {edges[0], edges[1], edges[2], edges[3]};
}
