// Dropped files and the memory blocks that carry them.
#include "Windows/ComObject.h"
#include "Windows/Dialogs.h"
#include "Windows/Files.h"
#include "Windows/Handles.h"
#include "Windows/WindowTable.h"

#include <algorithm>
#include <cstring>
#include <cwchar>

namespace {

struct Block : HandleObject {
    explicit Block(size_t size) : bytes(size) {}
    std::vector<std::byte> bytes;
};

// The head of a block of dropped files; their paths follow, each with its terminator, and an empty one ends the list.
struct DropHead {
    uint32_t pathsOffset = sizeof(DropHead);
    POINT point;
    BOOL outsideClientArea = FALSE, isWide = TRUE;
};
// Four bytes of offset, eight of point and four for each BOOL. Receivers read this layout from raw
// bytes, so padding would break it.
static_assert(sizeof(DropHead) == 20);

struct DroppedFiles final : IUnknownImpl<IDataObject> {
    explicit DroppedFiles(std::vector<std::wstring> paths) : paths(std::move(paths)) {}

    // Each call makes a new block, which the receiver has to free, as ReleaseStgMedium does when
    // pUnkForRelease is null.
    HRESULT GetData(FORMATETC* format, STGMEDIUM* medium) override {
        if (!format || !medium) return E_POINTER;
        if (format->cfFormat != CF_HDROP || !(format->tymed & TYMED_HGLOBAL)) return DV_E_FORMATETC;
        std::wstring list;
        for (const std::wstring& path : paths) list += path + L'\0';
        // Two paths of three characters make 2 * (3 + 1) = 8, and one more is the empty path that
        // ends the list. The terminator of c_str() supplies it in the copy below.
        const size_t size = (list.size() + 1) * sizeof(wchar_t);
        const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, sizeof(DropHead) + size);
        auto* bytes = static_cast<std::byte*>(GlobalLock(block));
        const DropHead head;
        std::memcpy(bytes, &head, sizeof head);
        std::memcpy(bytes + sizeof head, list.c_str(), size);
        *medium = {TYMED_HGLOBAL, block, nullptr};
        return S_OK;
    }

    const std::vector<std::wstring> paths;
};

}  // namespace

// The flags make no difference: a block starts zeroed and does not move.
HGLOBAL GlobalAlloc(UINT, size_t size) {
    return static_cast<HGLOBAL>(AddHandle(std::make_shared<Block>(size)));
}

size_t GlobalSize(HGLOBAL handle) {
    const auto block = FindHandle<Block>(handle);
    return block ? block->bytes.size() : 0;
}

// Counts no locks. The pointer holds until the block is freed, as its bytes are never resized.
// Null for a handle that is no block.
void* GlobalLock(HGLOBAL handle) {
    const auto block = FindHandle<Block>(handle);
    return block ? block->bytes.data() : nullptr;
}

BOOL GlobalUnlock(HGLOBAL handle) {
    return GlobalLock(handle) != nullptr;
}

HGLOBAL GlobalFree(HGLOBAL handle) {
    // Null means success, as in Windows; on failure the handle comes back.
    return CloseHandle(handle) ? nullptr : handle;
}

void ReleaseStgMedium(STGMEDIUM* medium) {
    if (!medium) return;
    // With an owner named, freeing the block is the owner's business, and only the reference is
    // dropped.
    if (medium->pUnkForRelease)
        medium->pUnkForRelease->Release();
    else
        GlobalFree(medium->hGlobal);
    *medium = {};
}

void DragAcceptFiles(HWND window, BOOL accept) {
    const LONG_PTR style = GetWindowLongW(window, GWL_EXSTYLE);
    // Changes one bit and keeps the other extended styles.
    SetWindowLongW(window, GWL_EXSTYLE, accept ? style | WS_EX_ACCEPTFILES : style & ~LONG_PTR{WS_EX_ACCEPTFILES});
}

HRESULT RegisterDragDrop(HWND handle, IDropTarget* target) {
    const WindowRef window = WindowTable::FindOwn(handle);
    if (!window || !target) return E_INVALIDARG;
    // A second target does not replace the first, which has to be revoked before.
    if (window->dropTarget) return DRAGDROP_E_ALREADYREGISTERED;
    window->dropTarget = target;
    return S_OK;
}

HRESULT RevokeDragDrop(HWND handle) {
    const WindowRef window = WindowTable::FindOwn(handle);
    if (!window || !window->dropTarget) return DRAGDROP_E_NOTREGISTERED;
    window->dropTarget = nullptr;
    return S_OK;
}

// Answers three questions: how many paths there are for index 0xFFFFFFFF, how long one is without
// a buffer, and otherwise what it is, by copying it. Lengths leave out the terminator. A missing
// path or an unreadable block gives 0.
UINT DragQueryFileW(HDROP drop, UINT index, wchar_t* buffer, UINT count) {
    const auto block = FindHandle<Block>(drop);
    DropHead head;
    if (!block || block->bytes.size() < sizeof head) return 0;
    std::memcpy(&head, block->bytes.data(), sizeof head);
    // Lists of narrow characters are refused. An offset past the end would make the subtraction
    // below wrap around to a huge length.
    if (!head.isWide || head.pathsOffset > block->bytes.size()) return 0;
    // Rounds down, so bytes at the end that make no whole character are dropped.
    const size_t length = (block->bytes.size() - head.pathsOffset) / sizeof(wchar_t);
    std::wstring list(length + 1, 0);  // ends the list if the block does not
    std::memcpy(list.data(), block->bytes.data() + head.pathsOffset, length * sizeof(wchar_t));

    UINT number = 0;
    // Stops at the first empty path. Index 0xFFFFFFFF matches none of them, so the loop runs
    // through and counts them all.
    for (const wchar_t* path = list.c_str(); *path; path += std::wcslen(path) + 1, ++number) {
        if (number != index) continue;
        if (!buffer || count == 0) return static_cast<UINT>(std::wcslen(path));
        // Leaves room for the zero: a count of 5 cuts a longer path to 4 characters.
        const size_t copied = std::min<size_t>(std::wcslen(path), count - 1);
        std::wmemcpy(buffer, path, copied);
        buffer[copied] = 0;
        return static_cast<UINT>(copied);
    }
    return index == 0xFFFFFFFF ? number : 0;
}

DWORD Standin::DropFiles(HWND handle, std::vector<std::wstring> paths) {
    // A window without a target leaves the drop to the one that it belongs to.
    const Window* window = WindowTable::FindOwn(handle).get();
    while (window && !window->dropTarget) window = window->above;
    // Its own reference keeps the target alive through the calls below, even if one of them
    // revokes it.
    const CComPtr<IDropTarget> target = window ? window->dropTarget : nullptr;
    if (!target) return DROPEFFECT_NONE;
    const auto files = MakeCounted<DroppedFiles>(std::move(paths));
    POINT point;
    GetCursorPos(&point);
    constexpr DWORD kLeftButton = 1;
    // Goes in as what the source allows and comes back as what the target chose, so it is set anew
    // before each call.
    DWORD effect = DROPEFFECT_COPY;
    // A target that fails here was never entered, so it gets no DragLeave.
    if (FAILED(target->DragEnter(files, kLeftButton, point, &effect))) return DROPEFFECT_NONE;
    effect = DROPEFFECT_COPY;
    if (SUCCEEDED(target->DragOver(kLeftButton, point, &effect)) && effect != DROPEFFECT_NONE) {
        effect = DROPEFFECT_COPY;
        // The key state is 0 because letting go of the button is what drops. Drop also ends the
        // visit, so DragLeave does not follow it.
        return SUCCEEDED(target->Drop(files, 0, point, &effect)) ? effect : DROPEFFECT_NONE;
    }
    target->DragLeave();
    return DROPEFFECT_NONE;
}
