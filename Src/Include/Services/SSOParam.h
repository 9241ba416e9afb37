// What a launch command asks for: what to play or open, from where, and how the player shows it. The record holds all that the
// client's launch texts can say. The play control reads the text itself. The module acts on files and toasts, and on the fields
// that are marked so at their keys in SSOParam.cpp.
#pragma once

#include "Src/Include/Services/OpenType.h"
#include "Windows/Text.h"

struct SSOParam {
    static constexpr uint32_t kNotSaid = 0xFFFFFFFF;

    // Understands "zelvan://sso/cid=...&vid=...&start=30", "zelvan://playlocal/file=...", "zelvan://toast/msg=..." and bare
    // lists of keys. What the text does not name keeps its default.
    [[nodiscard]] static SSOParam Parse(const wchar_t* text);

    // What to play.
    OpenType openType = OpenType::None;
    CString pid, sid, chid, tvid, vid, cid, topId;
    CString localFile, localLnk;
    bool pathEncoded = false;
    CString defn;
    int32_t vformat = 0, prevFormat = 0, audio = -1, start = -1;
    bool hasStartPos = false, trailer = false, ignoreHistoryVid = false;
    bool autoNext = false, pageLoop = false, cidLoop = false, loop = false;
    uint32_t forceRefresh = 0, playFromMultiScene = 0;

    // Where the request comes from.
    CString traceId, sceneId, atag, stag, pidFrom, fromWhere, reportLogId, receiver, ieParam, minVersion;
    bool hasSwitchRole = false, autoRun = false;

    // The player window.
    CString mainTitle, miniModeRect, openLocal, url, redirect;
    uint32_t active = kNotSaid, command = 0, tips = 1, showSetting = kNotSaid, hidePhone = 0;
    bool activeHome = true, useSimple = false, cacheSso = false, stopLast = false, switchPortal = false;
    bool forceUpdatePlayerTitle = false;
    bool openMovieTheaterPlayer = false, movieTheaterOnNext = false, movieTheaterRefresh = false;

    // Account and payment.
    uint32_t uin = 0, login = 0, logout = 0, silentLogout = 0, changeAccount = 0;
    uint32_t showGetVipTips = 0, showVipPromotionDlg = 0;
    int32_t pay = 0, skipAd = 0;
    CString logoutTitle, miniPayUrl, withPayUrl, withChirpaPayUrl;

    // Feedback.
    CString questionFeedbackUrl, historyFeedbackUrl;
    int32_t feedbackTabIndex = 0, repairAndFeedbackDlgTabIndex = 0;

    // A launch text that carries a picture names nothing else.
    struct ImageInfo {
        CString text, name, imgUrl;
        bool operator==(const ImageInfo&) const = default;
    } imageInfo;

    bool isToast = false;
    CString toastMsg, toastParent;
    int32_t toastDuration = 5;  // seconds

    // In screen pixels; empty unless four numbers were given.
    RECT GetMiniModeRect() const;

    bool operator==(const SSOParam&) const = default;
};
