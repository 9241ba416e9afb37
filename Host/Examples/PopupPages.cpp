// The pages of the popups over the page bottom bar: speed, danmu settings, emoji and style.
#include "Host/Examples/PopupPages.h"

#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Plexa/ScriptPage.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Stage.h"
#include "Src/Controls/Images/Pictures.h"

namespace {

constexpr DWORD kPlate = 0xFF3E3E48;
constexpr LONG kPadding = 8, kRowHeight = 36, kHeadingHeight = 28, kCell = 44, kRoleHeight = 62, kColorHeight = 34, kColumns = 6;
// Six columns of 44 and the padding on both sides: 264 + 16 = 280. The cell layouts are one, two
// or three kCell wide, so a row of them fills the 264 without a rest.
constexpr LONG kGridPageWidth = kColumns * kCell + 2 * kPadding;

// clang-format off
#define POSITION_PICTURE(file) L"platformres:danmuku\\danmu_position_" file
#define SETTING_PICTURE(file) L"platformres:ctrlbar_btn\\player_setting\\" file

// Rows go into content, whose margins OnOpen counts as 2 * kPadding; the name PopupPage is the one
// whose rectangle is sent out after a move.
constexpr ElementLayout kPage{.name = L"PopupPage", .fillParent = true, .background = {.image = L"platformres:ctrlbar_btn\\wndVolume.gft"}, .children = {
    {.kind = Kind::StackPanel, .name = L"content", .anchor = Anchor::All, .margin = {kPadding, kPadding, kPadding, kPadding}},
}};

// Hidden until OnChoose shows it under the pointer. It lets the mouse through, so that enter,
// leave and click reach the cell it lies in.
constexpr ElementLayout kHoverPlate{.name = L"plate", .fillParent = true, .background = {.color = kPlate, .corners = {4, 4}},
                                    .hidden = true, .mouseTransparent = true};
constexpr ElementLayout kChosenRing{.name = L"ring", .fillParent = true, .background = {.border = kAccent}, .hidden = true, .mouseTransparent = true};
// OfferItem writes the required level here, such as V3, and keeps it hidden for level 0.
constexpr ElementLayout kLevelTag{.kind = Kind::Static, .name = L"level", .anchor = Anchor::TopRight,
                                  .margin = {0, 0, 1, 0}, .padding = {2, 0, 2, 0}, .autoWidth = true, .autoHeight = true,
                                  .background = {.color = 0xFF26262B, .corners = {3, 3}}, .textColor = kGold,
                                  .font = {6.5, L"", 700}, .hidden = true, .mouseTransparent = true};

constexpr ElementLayout Caption(const wchar_t* name, Anchor anchor, RECT margin = {}, double points = 9, DWORD color = kText) {
    return {.kind = Kind::Static, .name = name, .anchor = anchor, .margin = margin, .autoWidth = true, .autoHeight = true, .textColor = color,
            .font = {points}, .mouseTransparent = true};
}
constexpr ElementLayout Picture(Anchor anchor, LONG side, LONG top) {
    return {.kind = Kind::Custom, .classId = IYWUrlImageStatic::ClassId, .name = L"picture", .anchor = anchor, .size = {side, side},
            .margin = {0, top, 0, 0}, .mouseTransparent = true};
}

// The width is 0 because the anchor stretches the row; the height is what AddRow adds to the
// height of the page, so a row layout has to state it.
constexpr ElementLayout kSpeedRow{.anchor = Anchor::TopLeftToRight, .size = {0, kRowHeight},
                                  .children = {kHoverPlate, Caption(L"text", Anchor::Center, {}, 10.5)}};

constexpr ElementLayout kHeading{.anchor = Anchor::TopLeftToRight, .size = {0, kHeadingHeight},
                                 .children = {Caption(L"text", Anchor::LeftCenter, {6, 0, 0, 0}, 9, kQuiet)}};
constexpr ElementLayout kGrid{.anchor = Anchor::TopLeftToRight};
constexpr ElementLayout kEmojiCell{.size = {kCell, kCell}, .children = {kHoverPlate, Picture(Anchor::Center, 30, 0), kLevelTag}};
constexpr ElementLayout kRoleCell{.size = {kCell, kRoleHeight}, .children = {
    kHoverPlate, Picture(Anchor::TopCenter, 32, 6), Caption(L"text", Anchor::BottomCenter, {0, 0, 0, 4}, 8), kChosenRing, kLevelTag}};
constexpr ElementLayout kColorCell{.size = {kCell, kColorHeight}, .children = {
    kHoverPlate, {.name = L"swatch", .anchor = Anchor::Center, .size = {20, 20}, .mouseTransparent = true}, kChosenRing, kLevelTag}};
constexpr ElementLayout kPositionCell{.size = {2 * kCell, kRowHeight}, .children = {
    kHoverPlate, {.kind = Kind::ImageStatic, .name = L"icon", .anchor = Anchor::LeftCenter,
                  .size = {21, 16}, .margin = {17, 0, 0, 0}, .mouseTransparent = true},
    Caption(L"text", Anchor::LeftCenter, {45, 0, 0, 0}), kChosenRing}};

// The slider leaves 70 for the text on its left and 50 for the value on its right, which makes it
// 264 - 120 = 144 wide.
constexpr ElementLayout kSliderRow{.anchor = Anchor::TopLeftToRight, .size = {0, kRowHeight}, .children = {
    Caption(L"text", Anchor::LeftCenter, {6, 0, 0, 0}),
    {.kind = Kind::Slider, .name = L"slider", .anchor = Anchor::LeftCenterToRight, .size = {0, 9}, .margin = {70, 0, 50, 0},
     .sliderImages = {SETTING_PICTURE(L"setting_bg.svg"), SETTING_PICTURE(L"bright_bg_top3.svg"), SETTING_PICTURE(L"bright_anchor_normal2.svg")},
     .cursor = L"hand"},
    Caption(L"value", Anchor::RightCenter, {0, 0, 6, 0}),
}};
constexpr ElementLayout kSwitchRow{.anchor = Anchor::TopLeftToRight, .size = {0, kRowHeight}, .children = {
    kHoverPlate, Caption(L"text", Anchor::LeftCenter, {6, 0, 0, 0}),
    {.kind = Kind::ImageStatic, .name = L"icon", .anchor = Anchor::RightCenter, .size = {24, 16}, .margin = {0, 0, 6, 0}, .mouseTransparent = true},
}};
constexpr ElementLayout kActionCell{.size = {3 * kCell, kRowHeight}, .children = {kHoverPlate, Caption(L"text", Anchor::Center, {}, 9, kQuiet)}};

constexpr ElementLayout kWordsHeading{.anchor = Anchor::TopLeftToRight, .size = {0, kRowHeight}, .children = {
    kHoverPlate, {.kind = Kind::ImageStatic, .anchor = Anchor::LeftCenter, .size = {16, 30}, .margin = {3, 0, 0, 0},
                  .text = L"platformres:danmuku\\left-icon-normal.svg", .mouseTransparent = true},
    Caption(L"text", Anchor::LeftCenter, {24, 0, 0, 0}), Caption(L"count", Anchor::RightCenter, {0, 0, 6, 0}, 9, kQuiet)}};
// The row is 36 + 8 = 44 high and the field within its margins 32, so corners of 16 make round
// ends. The right padding of 60 keeps the text clear of the button, which takes 50 + 3.
constexpr ElementLayout kWordInput{.anchor = Anchor::TopLeftToRight, .size = {0, kRowHeight + kPadding}, .children = {
    {.anchor = Anchor::All, .margin = {4, 6, 4, 6}, .background = {.color = 0x29FFFFFF, .corners = {16, 16}}, .children = {
        {.kind = Kind::RichEdit, .name = L"blocked-edit", .padding = {14, 0, 60, 0}, .fillParent = true, .textColor = kText, .font = {9.5}},
        {.kind = Kind::Button, .name = L"blocked-add", .anchor = Anchor::RightCenter, .size = {50, 26}, .margin = {0, 0, 3, 0}, .text = L"添加",
         .textColors = {kText, kAccent, kAccent}, .font = {9}, .cursor = L"hand"},
    }},
}};
constexpr ElementLayout kWordCell{.size = {3 * kCell, kHeadingHeight}, .children = {
    kHoverPlate, {.kind = Kind::Static, .name = L"text", .anchor = Anchor::LeftCenterToRight, .margin = {8, 0, 24, 0}, .autoHeight = true, .textColor = kText,
                  .font = {9}, .endEllipsis = true, .mouseTransparent = true},
    Caption(L"cross", Anchor::RightCenter, {0, 0, 8, 0}, 11, kQuiet)}};

constexpr struct Position {
    int value;
    const wchar_t *name, *text, *icon, *chosenIcon;
    // Names of natives that tell and set whether this kind is hidden, so the page shows their
    // opposite.
    const char *isHidden, *setHidden;
} kPositions[] = {
    {kRolls, L"roll", L"滚动", POSITION_PICTURE(L"scroll_normal.svg"), POSITION_PICTURE(L"scroll_hover.svg"), "getFlowHidden", "setFlowHidden"},
    {kStandsAtTop, L"top", L"顶部", POSITION_PICTURE(L"top_normal.svg"), POSITION_PICTURE(L"top_hover.svg"), "getTopHidden", "setTopHidden"},
    {kStandsAtBottom, L"bottom", L"底部", POSITION_PICTURE(L"bottom_normal.svg"), POSITION_PICTURE(L"bottom_hover.svg"), "getBottomHidden", "setBottomHidden"},
};

// One with levels gets their number and names from the window.
constexpr struct SettingSlider {
    const wchar_t *name, *text;
    const char *get, *set;
    // Reset sets usual. Rows with getLevelCount leave least and most at 0, and AddSlider takes the
    // upper end from the player.
    int usual, least = 0, most = 0;
    // Without a unit the value is shown by its level name, so a row needs either this or
    // getLevelName.
    const wchar_t* unit = nullptr;
    const char *getLevelCount = nullptr, *getLevelName = nullptr;
} kSliders[] = {
    {L"danmu-lines", L"显示行数", "getUserSelectMaxLine", "setUserSelectMaxLine", 4, 1, 12, L"行"},
    {L"danmu-opacity", L"不透明度", "getOpacity", "setOpacity", 100, 20, 100, L"%"},
    {L"danmu-font", L"字号", "getCurrentFontNumberLevel", "setFontNumberLevel", 1, 0, 0, nullptr, "getFontNumberLevelSize", "getFontNumberLevelName"},
    {L"danmu-speed", L"速度", "getCurrentSpeedLevel", "setSpeedLevel", 2, 0, 0, nullptr, "getSpeedLevelSize", "getSpeedLevelName"},
};
constexpr struct SettingSwitch {
    const wchar_t *name, *text;
    const char *get, *set;
} kSwitches[] = {
    {L"danmu-colorful", L"彩色弹幕", "getColorful", "setColorful"},
    {L"danmu-black-edges", L"避开画面黑边", "getAutoAdaptEnable", "setAutoAdaptEnable"},
};
// Indexed by a bool, so the picture for off comes first.
constexpr const wchar_t* kSwitchIcons[] = {SETTING_PICTURE(L"switch_btn_normal.svg"), SETTING_PICTURE(L"switch_btn_active.svg")};
#undef POSITION_PICTURE
#undef SETTING_PICTURE
// clang-format on

// Is filled anew, from the top down, whenever it shows, and takes the height that this needs.
class PopupPage : public ScriptPage {
protected:
    PopupPage(const char* placedTopic, LONG width) : ScriptPage(kPage), m_placedTopic(placedTopic), m_width(width) {}

    // Adds the rows from the top with AddRow and AddGrid. The content is empty by then, and when
    // show is the caller, the height the rows add up to becomes that of the window.
    virtual void Fill(const ScriptValue& value) = 0;

    void OnOpen() override {
        // Takes a flag for showing, the horizontal middle, the bottom edge and the value for Fill.
        // Hiding changes nothing here, so the old rows stay until the next showing.
        Define("show", [this](const ScriptValue& arguments) {
            if (arguments[0].Int() == 0) return;
            RemoveChildren(L"content");
            m_height = 2 * kPadding;
            // Must come before the move, since the height is known only when the rows are in.
            Fill(arguments[3]);
            // The window is centred on the given x and grows upwards from the bottom: with a width
            // of 104, 500 and 700 give a left edge of 448 and a right one of 552, and three speed
            // rows put the top at 700 - 124 = 576.
            const int left = arguments[1].Int() - m_width / 2, bottom = arguments[2].Int();
            Native("move", left, bottom - m_height, left + m_width, bottom);
            // Waits until this call is over, so that the rectangle is read after the move and not
            // in the midst of it.
            After(0, [this] {
                const RECT place = RectOf(L"PopupPage");
                Native("notifyObservers", m_placedTopic,
                       FormatText(L"{},{},{},{}", place.left, place.top, place.right, place.bottom).c_str());
            });
        });
    }

    void AddRow(const ElementLayout& layout, const CString& name, const CString& text = {}) {
        Add(L"content", layout, name);
        SetText(name + L"/text", text);
        m_height += layout.size.cy;
    }

    // Room for that many cells, which AddCell then fills.
    void AddGrid(const ElementLayout& cell, size_t count) {
        const LONG columns = kColumns * kCell / cell.size.cx;
        ElementLayout grid = kGrid;
        // Rounds up to whole rows: 14 words in two columns make (14 + 1) / 2 = 7 rows. No cells
        // give a height of 0.
        grid.size.cy = (static_cast<LONG>(count) + columns - 1) / columns * cell.size.cy;
        // The height so far gives each grid of a page its own name, since a row with a height
        // comes before each grid.
        AddRow(grid, m_grid = FormatText(L"grid{}", m_height));
        m_cells = 0;
    }
    void AddCell(ElementLayout cell, const CString& name, const CString& text = {}) {
        const LONG columns = kColumns * kCell / cell.size.cx;
        // Cell 7 in six columns goes to column 7 % 6 = 1 and row 7 / 6 = 1. The layout must be the
        // one given to AddGrid, or the cells would not fit the room.
        cell.position = {m_cells % columns * cell.size.cx, m_cells / columns * cell.size.cy};
        ++m_cells;
        Add(m_grid, cell, name);
        SetText(name + L"/text", text);
    }

    void ClearGrid() {
        RemoveChildren(m_grid);
        m_cells = 0;
    }

    void OnChoose(const CString& name, std::function<void()> choose) {
        const auto element = Find(name);
        if (!element) return;
        element->SetCursor(L"hand");
        element->SetTakesMouse(TRUE);
        OnEvent(name, YWE_MOUSEENTER, [this, name] { SetHidden(name + L"/plate", false); });
        OnEvent(name, YWE_MOUSELEAVE, [this, name] { SetHidden(name + L"/plate", true); });
        OnMessage(name, YWM_CLICK, [choose = std::move(choose)](const tagBaseArg&) { choose(); });
    }

    // What needs a higher level than the user's is pale and cannot be chosen.
    void OfferItem(const CString& name, const ScriptValue& item, const CString& pictureUrl, std::function<void()> choose) {
        const int level = item["requireVipDegree"]["vipDegreeLevel"].Int();
        const Standin::User user = Standin::GetUser();
        if (const auto picture = Find<IYWUrlImageStatic>(name + L"/picture")) picture->SetUrl(pictureUrl);
        SetText(name + L"/level", FormatText(L"V{}", level).c_str());
        SetHidden(name + L"/level", level == 0);
        // Someone whose vipState is not positive counts as level 0, whatever vipLevel says: with
        // vipLevel 5 and vipState 0 an item of level 1 is refused. An item within reach is
        // finished here; what follows is for refused ones.
        if (level <= (user.vipState > 0 ? user.vipLevel : 0)) return OnChoose(name, std::move(choose));
        // Tries each part, as an emoji has a picture, a role a picture and a text, and a colour a
        // swatch. Without OnChoose there is no click and no hover plate either.
        for (const wchar_t* part : {L"/picture", L"/swatch", L"/text"})
            if (const auto element = Find(name + part)) element->SetOpacity(100);
    }

    // Serves both pages with positions: on means shown for the danmu settings, and chosen for the
    // style.
    void MarkPosition(const CString& name, const Position& position, bool on) {
        SetText(name + L"/icon", on ? position.chosenIcon : position.icon);
        SetTextColor(name + L"/text", on ? kAccent : kQuiet);
    }

private:
    // Just the pointer is kept, so the text behind it must outlive the page.
    const char* const m_placedTopic;
    const LONG m_width;
    LONG m_height = 0, m_cells = 0;
    CString m_grid;
};

class SpeedPage final : public PopupPage {
public:
    SpeedPage() : PopupPage(kSpeedPlaced, 104) {}

private:
    void OnOpen() override {
        // Defines show; without this call the page could not be filled.
        PopupPage::OnOpen();
        Define("speedchanged", [this](const ScriptValue& arguments) {
            // Sends the speed on under kSpeedText and colours the rows again, since the click
            // handler in Fill leaves that to this event.
            Native("notifyObservers", kSpeedText, arguments[0]);
            MarkCurrent();
        });
    }

    // The player may have kept its speed from an earlier window.
    void OnNativeReady() override {
        PopupPage::OnNativeReady();
        const ScriptValue current = Native("getCurrentSpeedItem");
        // The values are percentages, such as 150 for 1.5X. At 100 nothing is sent, so the text
        // that the topic is for stays as it was.
        if (!current.IsNull() && current["value"].Int() != 100)
            Native("notifyObservers", kSpeedText, current["name"].Text().MakeUpper());
    }

    static CString RowOf(const ScriptValue& item) { return L"speed-" + item["value"].Text(); }

    void Fill(const ScriptValue&) override {
        m_items = Native("getSpeedItems");
        for (const ScriptValue& item : m_items.Items()) {
            AddRow(kSpeedRow, RowOf(item), item["name"].Text());
            // Holds a copy of the item, as the loop variable is gone by the time of the click.
            OnChoose(RowOf(item), [this, item] {
                Native("setSpeedValue", item["value"]);
                Native("hide");
            });
        }
        MarkCurrent();
    }

    void MarkCurrent() {
        // Asks the player rather than remembering the click, so the colour follows the speed in
        // force.
        const int current = Native("getCurrentSpeedItem")["value"].Int();
        for (const ScriptValue& item : m_items.Items())
            SetTextColor(RowOf(item) + L"/text", item["value"].Int() == current ? kAccent : kText);
    }

    ScriptValue m_items;
};

// The second view of the danmu settings. It takes the place of the first, so the window keeps its size.
class BlockedWordsPage : public PopupPage {
protected:
    using PopupPage::PopupPage;

    void OpenBlockedWords() {
        RemoveChildren(L"content");
        AddRow(kWordsHeading, L"blocked-back", L"屏蔽词");
        OnChoose(L"blocked-back", [this] {
            // The first view comes back through Fill, which makes no use of the value on the
            // settings page. m_height keeps growing here, but it sizes the window only in show,
            // which starts it anew.
            RemoveChildren(L"content");
            Fill({});
        });
        AddRow(kWordInput, L"blocked-input");
        Edit()->SetHintColor(kQuiet);
        // Brings back what was typed before. It stands before the handler for changes is set, so
        // it does not pass through it.
        Edit()->SetText(m_typed);
        OnEvent(L"blocked-edit", YWE_EDITCHANGED, [this] {
            CComBSTR text;
            Edit()->GetText(&text);
            m_typed = text.Text();
        });
        OnClick(L"blocked-add", [this] { BlockTyped(); });
        OnMessage(L"blocked-edit", YWM_KEYDOWN, [this](const tagBaseArg& key) {
            if (key.arg[0] == VK_RETURN) BlockTyped();
        });
        AddGrid(kWordCell, kMostWords);
        ShowWords();
        Edit()->SetFocus();
        Native("notifyOpenDanmuBanWordView");
    }

private:
    // Fourteen words in two columns take 7 * 28 = 196; with the heading of 36 and the input of 44
    // that is 276, within the 316 of the rows of the settings view, whose window this one takes
    // over.
    static constexpr size_t kMostWords = 14;

    // Gives a field only while the words view is built; the methods that use it without a check
    // belong to that view.
    CComPtr<IYWRichEdit> Edit() const { return Find<IYWRichEdit>(L"blocked-edit"); }

    // No native reads them, but the player publishes its settings to the whole client.
    static ScriptValue::Array GetWords() {
        // Read anew each time; the page keeps no list of its own that could differ from the
        // player's.
        return ScriptValue::FromJson(ToUtf8(business::GetCommonInfo(L"DanmukuProperty").Str()))["banWords"].Items();
    }

    void SetWords(const ScriptValue::Array& words) {
        Native("notifyDanmuBanWord", words);
        // The elements may be gone after the call. If not, ShowWords reads the list back, so it
        // shows what the player took and not what was sent.
        if (GetRoot()) ShowWords();
    }

    void BlockTyped() {
        // Trims a copy, so a refused entry stays in the field as it was typed.
        const CString word = CString(m_typed).Trim();
        // Comes before the checks, so the field has the focus again after a click on the button,
        // even when nothing is added.
        Edit()->SetFocus();
        ScriptValue::Array words = GetWords();
        if (word.IsEmpty() || words.size() >= kMostWords) return;
        words.emplace_back(word);
        m_typed.Empty();
        Edit()->SetText(m_typed);
        SetWords(words);
        Native("reportClickAddDanmuBanWordBtn", GetWords());
    }

    // A click takes a word off the list.
    void ShowWords() {
        const ScriptValue::Array words = GetWords();
        SetText(L"blocked-back/count", FormatText(L"{}/{}", words.size(), kMostWords).c_str());
        Edit()->SetHintText(words.size() < kMostWords ? L"输入要屏蔽的词" : L"屏蔽词已满");
        ClearGrid();
        for (size_t index = 0; index < words.size(); ++index) {
            const CString name = FormatText(L"blocked-{}", index);
            AddCell(kWordCell, name, words[index].Text());
            SetText(name + L"/cross", L"×");
            // The index fits this copy of the list alone. A change goes through ShowWords, which
            // builds the cells with new handlers; from a, b, c a click on index 1 sends a, c.
            OnChoose(name, [this, words, index] {
                ScriptValue::Array rest = words;
                rest.erase(rest.begin() + static_cast<ptrdiff_t>(index));
                SetWords(rest);
            });
        }
    }

    CString m_typed;  // stays when the popup goes
};

class DanmuSettingsPage final : public BlockedWordsPage {
public:
    DanmuSettingsPage() : BlockedWordsPage(kSettingsPlaced, kGridPageWidth) {}

private:
    static CString NameOf(const Position& position) { return CString(L"danmu-shows-") + position.name; }

    void Fill(const ScriptValue&) override {
        AddRow(kHeading, L"danmu-kinds", L"显示的弹幕");
        AddGrid(kPositionCell, std::size(kPositions));
        for (const Position& position : kPositions) {
            AddCell(kPositionCell, NameOf(position), position.text);
            // A reference will do, since kPositions lives as long as the program; the same holds
            // for the rows of sliders and switches below.
            OnChoose(NameOf(position), [this, &position] { Flip(position.isHidden, position.setHidden); });
        }
        for (const SettingSlider& row : kSliders) AddSlider(row);
        for (const SettingSwitch& row : kSwitches) {
            AddRow(kSwitchRow, row.name, row.text);
            OnChoose(row.name, [this, &row] { Flip(row.get, row.set); });
        }
        AddGrid(kActionCell, 2);
        AddCell(kActionCell, L"danmu-blocked", L"屏蔽词");
        OnChoose(L"danmu-blocked", [this] { OpenBlockedWords(); });
        AddCell(kActionCell, L"danmu-reset", L"恢复默认设置");
        OnChoose(L"danmu-reset", [this] { Reset(); });
        ShowSettings();
    }

    CComPtr<IYWSlider> SliderOf(const SettingSlider& row) const { return Find<IYWSlider>(CString(row.name) + L"/slider"); }

    void AddSlider(const SettingSlider& row) {
        AddRow(kSliderRow, row.name, row.text);
        // Levels count from 0, so five of them give a range from 0 to 4.
        SliderOf(row)->SetRange(row.least, row.getLevelCount ? Native(row.getLevelCount).Int() - 1 : row.most);
        OnEvent(CString(row.name) + L"/slider", YWE_SLIDERMOVED, [this, &row] {
            int value = 0;
            SliderOf(row)->GetPos(&value);
            // Several events may come for one value; it is set only when it differs from what the
            // player has.
            if (value != Native(row.get).Int()) Native(row.set, value);
            ShowSettings();
        });
    }

    void Flip(const char* get, const char* set) {
        // Fits both tables: for a position the bool means hidden, for a switch on, and either is
        // turned round.
        Native(set, !Native(get).Bool());
        ShowSettings();
    }

    void Reset() {
        for (const Position& position : kPositions) Native(position.setHidden, false);
        for (const SettingSlider& row : kSliders) Native(row.set, row.usual);
        constexpr int kUsualOldFontLevel = 3;
        // Has to follow the loop, which has just set the font level to its usual 1; without the
        // new danmu it becomes 3.
        if (!Native("isNewDanmuEnable").Bool()) Native("setFontNumberLevel", kUsualOldFontLevel);
        for (const SettingSwitch& row : kSwitches) Native(row.set, true);
        Native("notifyResetDanmuSetting");
        ShowSettings();
    }

    void ShowSettings() {
        // Each value is read from the player here, so changed settings need nothing but a call to
        // this method.
        for (const Position& position : kPositions) MarkPosition(NameOf(position), position, !Native(position.isHidden).Bool());
        for (const SettingSlider& row : kSliders) {
            const ScriptValue value = Native(row.get);
            if (const auto slider = SliderOf(row)) {
                slider->SetPos(value.Int());
                slider->SetFilledValue(value.Int());
            }
            // Gives 100% or 4行 for rows with a unit, and the name of the level for the others.
            SetText(CString(row.name) + L"/value", row.unit ? value.Text() + row.unit : Native(row.getLevelName, value).Text());
        }
        for (const SettingSwitch& row : kSwitches) SetText(CString(row.name) + L"/icon", kSwitchIcons[Native(row.get).Bool()]);
    }
};

// The bar hands over the emoji, and a function "choose" that takes one.
class EmojiPage final : public PopupPage {
public:
    EmojiPage() : PopupPage(kEmojiPlaced, kGridPageWidth) {}

private:
    void Fill(const ScriptValue& value) override {
        const ScriptValue::Array& items = value["offer"]["emojiListData"].Items();
        AddRow(kHeading, L"emoji-heading", items.empty() ? L"暂无表情" : L"表情");
        // Eight emoji take two rows of 44. With none the grid has no height, and the heading says
        // that there are none.
        AddGrid(kEmojiCell, items.size());
        for (int index = 0; const ScriptValue& item : items) {
            const CString name = FormatText(L"emoji-{}", index++);
            AddCell(kEmojiCell, name);
            OfferItem(name, item, item["emojiPicUrl"].Text(), [item, value] { value["choose"](item); });
        }
    }
};

// The bar hands over the colours and roles, its "style" {role, color, position} to be changed, and a function "choose".
class StylePage final : public PopupPage {
public:
    StylePage() : PopupPage(kStylePlaced, kGridPageWidth) {}

private:
    static CString NameOf(const Position& position) { return CString(L"position-") + position.name; }
    static CString NameOfRole(const ScriptValue& role) { return L"role-" + role["roleId"].Text(); }
    static CString NameOfColor(const ScriptValue& color) { return L"color-" + color["colorId"].Text(); }

    void Fill(const ScriptValue& value) override {
        m_style = value["style"];
        m_choose = value["choose"];
        m_rings.clear();
        AddRoles(value["offer"]["roleData"]);
        AddColors(value["offer"]["colorData"]);
        AddRow(kHeading, L"position-heading", L"位置");
        AddGrid(kPositionCell, std::size(kPositions));
        for (const Position& position : kPositions) {
            AddCell(kPositionCell, NameOf(position), position.text);
            OnChoose(NameOf(position), [this, &position] { Choose("position", position.value); });
        }
        MarkChoice();
    }

    // A second click takes the role off again.
    void AddRoles(const ScriptValue& data) {
        const ScriptValue::Array& roles = data["roleListData"].Items();
        if (roles.empty()) return;
        AddRow(kHeading, L"role-heading", data["roleTitleName"].Text());
        AddGrid(kRoleCell, roles.size());
        for (const ScriptValue& role : roles) {
            AddCell(kRoleCell, m_rings.emplace_back(NameOfRole(role)), role["roleItemName"].Text());
            // The style is looked at when the click comes, not here, so the comparison knows the
            // role chosen by then. An empty value stands for no role.
            OfferItem(NameOfRole(role), role, role["roleHeadPicUrl"].Text(),
                      [this, role] { Choose("role", NameOfRole(role) == NameOfRole(m_style["role"]) ? ScriptValue() : role); });
        }
    }

    void AddColors(const ScriptValue& data) {
        // The second list goes behind the first in a copy, so both share one grid and one heading.
        ScriptValue::Array colors = data["normalColorData"].Items();
        std::ranges::copy(data["vipOnlyColorData"].Items(), std::back_inserter(colors));
        if (colors.empty()) return;
        AddRow(kHeading, L"color-heading", L"颜色");
        AddGrid(kColorCell, colors.size());
        for (const ScriptValue& color : colors) {
            const CString name = m_rings.emplace_back(NameOfColor(color));
            const auto solid = [&](const char* end) {
                // The numbers hold red, green and blue; the highest byte is set to make them
                // opaque: 0xFF0000 becomes 0xFFFF0000.
                return 0xFF000000 | static_cast<DWORD>(color["gradientColor"][end].Int());
            };
            AddCell(kColorCell, name);
            Find(name + L"/swatch")
                ->SetBackground(
                    MakeBackground({.color = solid("startColor"), .gradientTo = solid("endColor"), .corners = {10, 10}}));
            OfferItem(name, color, {}, [this, color] { Choose("color", color); });
        }
    }

    void Choose(const char* what, const ScriptValue& choice) {
        // Changes one key and hands over the whole style, so the other two choices are kept.
        m_style.Set(what, choice);
        m_choose(m_style);
        MarkChoice();
    }

    void MarkChoice() {
        // A ring stays if its name is that of the chosen role or of the chosen colour; with both
        // chosen, two rings show.
        for (const CString& name : m_rings)
            SetHidden(name + L"/ring", name != NameOfRole(m_style["role"]) && name != NameOfColor(m_style["color"]));
        for (const Position& position : kPositions)
            MarkPosition(NameOf(position), position, position.value == m_style["position"].Int());
    }

    ScriptValue m_style, m_choose;
    std::vector<CString> m_rings;
};

const AddToWorld world([] {
    Standin::RegisterScriptPage<DanmuSettingsPage>("player-subwindow", 2);
    Standin::RegisterScriptPage<SpeedPage>("player-subwindow", 3);
    Standin::RegisterScriptPage<EmojiPage>("player-subwindow", 4);
    Standin::RegisterScriptPage<StylePage>("player-subwindow", 5);
});

void Open(Stage& stage, const wchar_t* button, const wchar_t* content) {
    // The popups open under the pointer, so there is no click; the wait keeps the next step from
    // coming too early.
    stage.Hover(button);
    stage.WaitFor(content);
}

const AddScenes scenes{
    {"speed", "the speeds, after another one was chosen",
     [](Stage& stage) {
         PlayWithBar(stage);
         Open(stage, L"Btn_Speed", L"speed-150");
         stage.Click(L"speed-150");
         // Choosing a speed hid the popup, so it is opened again to show the mark.
         Open(stage, L"Btn_Speed", L"speed-200");
         stage.Hover(L"speed-200");
         stage.WaitUntil("the list, and the chosen speed on its button",
                         [&] { return stage.IsShown(L"speed-150") && stage.TextOf(L"Btn_Speed") == L"1.5X"; });
     },
     Variants::HighQuality},
    {"page-danmu-settings", "the danmu settings of the page bar, with larger letters and without colours",
     [](Stage& stage) {
         PlayWithBar(stage, 8000);
         Open(stage, L"Btn_DanmuSettings", L"danmu-font");
         stage.Click(L"danmu-font");
         stage.Click(L"danmu-colorful");
         stage.WaitFor(L"DanmuSettingWindow");
     },
     Variants::HighQuality},
    {"page-blocked-words", "the words whose danmu do not show",
     [](Stage& stage) {
         PlayWithBar(stage);
         Open(stage, L"Btn_DanmuSettings", L"danmu-blocked");
         stage.Click(L"danmu-blocked");
         stage.Click(L"blocked-edit");
         for (const wchar_t* word : {L"前方高能", L"哈哈", L"666"}) {
             stage.Type(word);
             stage.Press(VK_RETURN);
         }
         // The names count from 0, so this is the third word, and shows that all were taken.
         stage.WaitFor(L"blocked-2");
     },
     Variants::HighQuality},
    {"page-danmu-emoji", "the emoji of the page bar, while a danmu is written in full screen",
     [](Stage& stage) {
         PlayWithBar(stage);
         stage.Click(L"btnFullScreen");
         stage.Advance(1000);
         stage.Hover(stage.VideoPoint());
         stage.Click(L"DanmuEdit");
         stage.Type(L"好想去");
         Open(stage, L"Btn_DanmuEmoji", L"emoji-2");
         stage.Click(L"emoji-2");
         stage.Advance(300);
         stage.WaitFor(L"DanmuEmojiWindow");
     },
     Variants::HighQuality},
    {"page-danmu-emoji-and-style", "a danmu with an emoji, a role and a colour, sent from the page bar",
     [](Stage& stage) {
         PlayWithBar(stage, 1500);
         Open(stage, L"Btn_DanmuStyle", L"color-yellow");
         stage.Click(L"color-yellow");
         stage.Click(L"role-role1");
         stage.Click(L"DanmuEdit");
         stage.Type(L"云海真美");
         Open(stage, L"Btn_DanmuEmoji", L"emoji-1");
         stage.Click(L"emoji-1");
         stage.Press(VK_RETURN);
         stage.Advance(3000);
         Open(stage, L"Btn_DanmuStyle", L"color-yellow");
         stage.WaitUntil("the style popup, and the user's danmu over the video", [&] {
             // Composes within the test, so each try looks at a fresh state of the danmu.
             Standin::ComposeDesktop();
             return stage.IsShown(L"DanmuEffectWindow") &&
                    std::ranges::any_of(DanmuRenderer::Get().GetShown(), &DanmuRenderer::Shown::own);
         });
     },
     Variants::HighQuality},
};

}  // namespace

void PlayWithBar(Stage& stage, uint32_t ms) {
    stage.Play(kFirstEpisode);
    stage.Advance(ms);
    stage.Hover(stage.VideoPoint());
    if (stage.IsAbsent(L"Btn_Speed")) {  // on a small screen the player starts tiny
        HWND window = nullptr;
        stage.Model().GetHwnd(&window);
        const RECT work = base::GetWindowWorkArea(window);
        // The full width of the work area and two thirds of its height: 1366 by 728 gives 1366 by
        // 485. The order of windows and the active one stay as they are.
        SetWindowPos(window, nullptr, work.left, work.top + 10, Width(work), Height(work) * 2 / 3, SWP_NOZORDER | SWP_NOACTIVATE);
        // The video has moved under the pointer, which has to go over it again for the bar.
        stage.Hover(stage.VideoPoint());
    }
    stage.WaitFor(L"Btn_Speed");
}
