#include "Src/Orvion/Features.h"

// Each is defined beside its feature.
FeatureMaker MakeBarPopups;
FeatureMaker MakeBars;
FeatureMaker MakeClientNotices;
FeatureMaker MakeContextMenu;
FeatureMaker MakeCreatorCard;
FeatureMaker MakeDanmu;
FeatureMaker MakeDesktopPendantTip;
FeatureMaker MakeEndPage;
FeatureMaker MakeEpisodesPanel;
FeatureMaker MakeFanSupport;
FeatureMaker MakeFormatSelect;
FeatureMaker MakeFrameCommands;
FeatureMaker MakeFullScreenAd;
FeatureMaker MakeGiveCouponWnd;
FeatureMaker MakeHiddenVideoMarks;
FeatureMaker MakeHiddenVideos;
FeatureMaker MakeHighlights;
FeatureMaker MakeIdleScreen;
FeatureMaker MakeLiveLoading;
FeatureMaker MakeLivePayPrompt;
FeatureMaker MakeLoadingAnimation;
FeatureMaker MakeLocalFiles;
FeatureMaker MakeLoginFormat;
FeatureMaker MakeMatchScore;
FeatureMaker MakeMorePopups;
FeatureMaker MakeMultiCamera;
FeatureMaker MakeOnlySeeHim;
FeatureMaker MakePageApplication;
FeatureMaker MakePayMask;
FeatureMaker MakePhoneWatchDlg;
FeatureMaker MakePlayerReports;
FeatureMaker MakePlayerSettings;
FeatureMaker MakePlayRecovery;
FeatureMaker MakeQuoteEditor;
FeatureMaker MakeQuotePage;
FeatureMaker MakeRecommendMode;
FeatureMaker MakeRightPanel;
FeatureMaker MakeRightSlideButton;
FeatureMaker MakeSeriesRecommend;
FeatureMaker MakeShadow;
FeatureMaker MakeShareDlg;
FeatureMaker MakeShareTips;
FeatureMaker MakeSingleWndModeTips;
FeatureMaker MakeTaskbarButton;
FeatureMaker MakeTips;
FeatureMaker MakeVideoBrief;
FeatureMaker MakeViewerCount;
FeatureMaker MakeVoiceCommands;
FeatureMaker MakeVolumePopup;

std::span<FeatureMaker* const> GetFeatureMakers() {
    // Made and told in this order, ended in reverse. While it is made, a feature finds only those above it.
    // clang-format off
    static constexpr FeatureMaker* kFeatures[] = {
        // First, since the pages of all others belong to it.
        MakePageApplication,

        // Without a window of their own.
        MakeDanmu,
        MakeIdleScreen,
        MakeLoadingAnimation,
        MakeLiveLoading,
        MakeFrameCommands,
        MakeLocalFiles,
        MakePlayRecovery,
        MakeLoginFormat,
        MakeTaskbarButton,
        MakePlayerReports,
        MakeVoiceCommands,

        // Around the video. The bars and their popups come before whatever has a popup, a button or a mark on them.
        MakeBarPopups,
        MakeShadow,
        MakeBars,
        MakeRightPanel,
        MakeEpisodesPanel,

        // On the bars.
        MakeShareDlg,
        MakeShareTips,
        MakePhoneWatchDlg,
        MakeGiveCouponWnd,
        MakeMorePopups,
        MakeFullScreenAd,
        MakeHighlights,
        MakeHiddenVideoMarks,
        MakeOnlySeeHim,
        MakeVolumePopup,
        MakeMultiCamera,
        MakePlayerSettings,
        MakeQuoteEditor,
        MakeFormatSelect,
        MakeVideoBrief,

        // Over the video.
        MakeRightSlideButton,
        MakeViewerCount,
        MakeHiddenVideos,
        MakeCreatorCard,
        MakeQuotePage,
        MakeEndPage,
        MakeRecommendMode,
        MakeContextMenu,
        MakeTips,
        MakeDesktopPendantTip,
        MakeSingleWndModeTips,

        // Pages over the player.
        MakeSeriesRecommend,
        MakeFanSupport,
        MakePayMask,
        MakeMatchScore,
        MakeLivePayPrompt,

        // Last, so that the client hears of a change when the player has followed it.
        MakeClientNotices,
    };
    // clang-format on
    return kFeatures;
}
