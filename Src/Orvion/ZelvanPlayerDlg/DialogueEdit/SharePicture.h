// The picture that the user keeps: the composition above a banner with the link's code and an invitation.
#pragma once

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"

namespace Dialogue {

bool SaveQrCode(const Edition& edition, const std::string& shortUrl);
// From the edition's files; without pixels when one of them cannot be read.
Picture DrawSharePicture(const Edition& edition, const CString& title);
// The lines for a picture of that width. A title that does not fit is cut.
std::vector<std::wstring> BreakInvitation(const Edition& edition, const CString& title, int pictureWidth);

}  // namespace Dialogue
