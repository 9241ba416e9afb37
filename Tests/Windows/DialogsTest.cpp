/*
 * Checks the message box, the file dialog and file drops without a user. Answers are queued with
 * Standin::AnswerDialog before the call that takes them, and message boxes are kept until
 * TakeMessageBoxes. A drop runs from Standin::DropFiles to the target registered for a window,
 * which reads the paths out of an HDROP block. The last test fills such a block by hand to see
 * where reading stops.
 */
#include "Windows/ComObject.h"
#include "Windows/Desktop.h"
#include "Windows/Dialogs.h"
#include "Windows/Files.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

TEST(Dialogs, AnswerFromTheQueue) {
    EXPECT_EQ(MessageBoxW(nullptr, L"Text", L"Title"), IDOK);
    Standin::AnswerDialog({.button = IDCANCEL});
    EXPECT_EQ(MessageBoxW(nullptr, L"Sure?", nullptr), IDCANCEL);
    const auto shown = Standin::TakeMessageBoxes();
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0].caption, L"Title");
    EXPECT_EQ(shown[1].text, L"Sure?");

    // Room for 7 characters and the zero. The 11 characters of the first path do not fit, so the
    // call fails and must use that answer up; the 6 of the second do.
    wchar_t path[8] = L"";
    OPENFILENAMEW dialog{.lpstrFile = path, .nMaxFile = 8};
    EXPECT_FALSE(GetOpenFileNameW(&dialog));
    Standin::AnswerDialog({.path = L"C:\\too\\long"});
    EXPECT_FALSE(GetOpenFileNameW(&dialog));
    Standin::AnswerDialog({.path = L"C:\\片.a"});
    EXPECT_TRUE(GetOpenFileNameW(&dialog));
    EXPECT_STREQ(path, L"C:\\片.a");
}

struct Target final : IUnknownImpl<IDropTarget> {
    HRESULT DragEnter(IDataObject*, DWORD, POINTL, DWORD* effect) override { return Answer(effect); }
    HRESULT DragOver(DWORD, POINTL, DWORD* effect) override { return Answer(effect); }
    HRESULT DragLeave() override { return left = true, S_OK; }
    HRESULT Drop(IDataObject* data, DWORD, POINTL, DWORD* effect) override {
        FORMATETC format{.cfFormat = CF_HDROP};
        STGMEDIUM medium;
        EXPECT_EQ(data->GetData(&format, &medium), S_OK);
        const HDROP drop = reinterpret_cast<HDROP>(medium.hGlobal);
        wchar_t path[MAX_PATH];
        for (UINT i = 0; i < DragQueryFileW(drop, 0xFFFFFFFF, nullptr, 0); ++i)
            if (DragQueryFileW(drop, i, path, MAX_PATH)) paths.push_back(path);
        ReleaseStgMedium(&medium);
        // The block is gone by now, so its old handle must yield nothing.
        EXPECT_EQ(DragQueryFileW(drop, 0, path, MAX_PATH), 0u);
        return Answer(effect);
    }
    // A refusal is a successful call too: it shows in the effect, not in the result.
    HRESULT Answer(DWORD* effect) { return *effect = accepts ? DROPEFFECT_COPY : DROPEFFECT_NONE, S_OK; }

    bool accepts = true, left = false;
    std::vector<std::wstring> paths;
};

TEST(Dialogs, DroppedFilesReachTheTargetOfTheirWindow) {
    const WNDCLASSEXW windowClass{.lpfnWndProc = DefWindowProcW, .lpszClassName = L"DropTest"};
    RegisterClassExW(&windowClass);
    const HWND window = CreateWindowExW(0, L"DropTest", L"", WS_POPUP | WS_VISIBLE, 0, 0, 100, 100);
    const auto target = MakeCounted<Target>();
    const std::vector<std::wstring> paths{L"C:\\片名.mp4", L"b"};

    EXPECT_EQ(Standin::DropFiles(window, paths), DROPEFFECT_NONE);
    EXPECT_EQ(RegisterDragDrop(window, target), S_OK);
    EXPECT_EQ(RegisterDragDrop(window, target), DRAGDROP_E_ALREADYREGISTERED);
    EXPECT_EQ(Standin::DropFiles(window, paths), DROPEFFECT_COPY);
    EXPECT_EQ(target->paths, paths);
    const HWND popup = CreateWindowExW(0, L"DropTest", L"", WS_POPUP | WS_VISIBLE, 0, 0, 50, 50, window);
    // The popup has no target of its own, so the drop goes to that of its owner.
    EXPECT_EQ(Standin::DropFiles(popup, paths), DROPEFFECT_COPY);
    target->accepts = false;
    EXPECT_EQ(Standin::DropFiles(window, paths), DROPEFFECT_NONE);
    // A target that refuses must still be told with DragLeave that the drag is over.
    EXPECT_TRUE(target->left);
    EXPECT_EQ(RevokeDragDrop(window), S_OK);
    EXPECT_EQ(RevokeDragDrop(window), DRAGDROP_E_NOTREGISTERED);
    DestroyWindow(window);
}

TEST(Dialogs, BrokenDropsHoldNoFiles) {
    // 20 bytes of DROPFILES header and 4 for text. numbers[0] is the offset of the text and
    // numbers[4] tells whether it is wide.
    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, 24);
    auto* numbers = static_cast<uint32_t*>(GlobalLock(block));
    const HDROP drop = reinterpret_cast<HDROP>(block);
    EXPECT_EQ(DragQueryFileW(drop, 0xFFFFFFFF, nullptr, 0), 0u) << "narrow paths are not ours";
    numbers[4] = TRUE;  // wide
    numbers[0] = 20;    // one character, no end
    numbers[5] = 'a';
    EXPECT_EQ(DragQueryFileW(drop, 0xFFFFFFFF, nullptr, 0), 1u);
    EXPECT_EQ(DragQueryFileW(drop, 0, nullptr, 0), 1u);
    // Offset 25 lies behind the 24 bytes, so nothing may be read there.
    numbers[0] = 25;
    EXPECT_EQ(DragQueryFileW(drop, 0xFFFFFFFF, nullptr, 0), 0u);
    EXPECT_EQ(GlobalFree(block), nullptr);
    EXPECT_EQ(GlobalSize(block), 0u);
    EXPECT_EQ(DragQueryFileW(drop, 0xFFFFFFFF, nullptr, 0), 0u);
}

}  // namespace
