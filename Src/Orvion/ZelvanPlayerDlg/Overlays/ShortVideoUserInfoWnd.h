// The card with the creator of a short video: head, name, followers, and a button to follow.
#pragma once

#include "Client/Larder/Follow.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/YWWrapper/QJYWControls.h"

// ReadCreator fills this by position, so the order of the fields must stay as it is or be changed
// there too.
struct Creator {
    CString vcuid, nick;
    // The number comes from JSON as a double, and FormatFollowers divides it for the larger units.
    double followers = 0;
    CString headUrl;
};

// One card serves all creators in turn. CreatorCard decides when it is asked for, and the card
// itself whether it is ready.
class CShortVideoUserInfoWnd final : public COverlayWnd, public CSubscriptionMgrEvent, public CZelvanAppLoginEvent {
public:
    explicit CShortVideoUserInfoWnd(IPlayerWindow& player);

    void SetUserInfo(const Creator& creator);
    void ClearUserInfo();
    // To be called after SetUserInfo, which resets the flag to false.
    void SetHasCreatorCover(bool has) { m_hasCreatorCover = has; }

    // It shows once the creator is complete and the head has come, unless the user has closed it.
    void Show(bool show);
    // While this holds, CreatorCard must not call Show(false), or the arriving head would find no
    // request.
    bool IsWaitingForHead() const { return m_asked && m_headState == Head::Loading; }
    bool IsUnderCursor() const { return IsCursorOver(m_pWnd); }

private:
    // Unknown shows neither button, as the check has not answered yet.
    enum class Follow { Unknown, No, Yes };
    // Missing stands both for no creator and for a load that brought no file.
    enum class Head { Missing, Loading, There };

    void OnCreate() override;
    void OnSubscribeVcuid(const CString& vcuid, LONG result) override { OnFollowResult(vcuid, result, Follow::Yes); }
    void OnUnsubscribeVcuid(const CString& vcuid, LONG result) override { OnFollowResult(vcuid, result, Follow::No); }
    void OnCheckVcuid(LONG request, const CString& vcuid, LONG error, LONG followed) override;
    void OnLoginApp(ULONG status) override;

    void OnFollowResult(const CString& vcuid, LONG result, Follow follow);
    void AskToFollow(bool follow);
    void OpenAccountPage() const;
    void SetFollow(Follow follow);

    Creator m_creator;
    Follow m_follow = Follow::No;
    Head m_headState = Head::Missing;
    // Closed at first, so nothing shows before SetUserInfo has accepted a creator.
    bool m_asked = false, m_closed = true, m_hasCreatorCover = false;

    CComPtr<ISubscriptionMgr> m_subscriptions;
    PictureSlot m_headSlot;
    CQJYWPicture<IZVImageStatic> m_head;
    CQJYWStatic m_nick, m_followers;
    CQJYWElement<IYWFrame> m_card, m_headFrame, m_subscribe, m_unsubscribe;
    CQJYWButton m_close;
};
