// What the parts of the settings popup share: their look in each of the two players, and the place of their reports.
#pragma once

#include "Client/YW/Colors.h"
#include "Client/YW/Layout.h"
#include "Windows/Text.h"

#define SETTING_PICTURE(file) L"platformres:ctrlbar_btn\\player_setting\\" file

constexpr DWORD kSettingTextColor = 0xFFFFFFFF;

struct PlayerSettingLook {
    bool highQuality;
    FontLayout font;
    LONG rowHeight;
    SIZE switchSize;
    FaceImages switchImages, radioImages;  // the pressed face is also every checked one

    // The look of the player that is in use.
    static const PlayerSettingLook& Get();
    static const PlayerSettingLook& Classic();

    // Stands at the right end of its row.
    ElementLayout Switch(const wchar_t* name, const wchar_t* cursor) const;
};

constexpr FaceImages SameFaces(const wchar_t* image) {
    return {image, image, image};
}

// A text of its own size at one end of a row.
constexpr ElementLayout RowText(const wchar_t* name, Anchor anchor, const wchar_t* text, DWORD color,
                                const FontLayout& font = {}) {
    return {.kind = Kind::Static,
            .name = name,
            .anchor = anchor,
            .autoWidth = true,
            .autoHeight = true,
            .text = text,
            .textColor = color,
            .font = font};
}

// As wide as the page, below the rows that are there.
void AddSettingRow(IYWElement* rows, const wchar_t* name, LONG height, std::initializer_list<ElementLayout> content);

void ReportSettingClick(const CString& element, const wchar_t* extra, const wchar_t* module = L"设置浮层");
