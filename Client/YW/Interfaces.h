// The UI framework's interfaces. Everything on screen is an element with one parent; a window is the root of its tree.
//
// Sizes and places are layout units (pixels at 96 dots per inch) unless "pixels" is said. Colours are 0xAARRGGBB. Boxes are
// left, top, right, bottom. Operations answer E_POINTER for a null out-pointer and E_FAIL on a destroyed element. Values
// that are set by code raise no events. An interface's id is also the class id that makes the element.
#pragma once

#include "Client/Fundus/Data.h"
#include "Client/Pictra/Textures.h"
#include "Windows/Com.h"

#include <functional>

struct ElementLayout;
struct IQKBuffer;
struct Picture;
struct IYWElement;
struct IYWFrame;
struct IYWDrawTarget;

struct tagBaseArg {
    UINT id{};
    UINT size = sizeof(tagBaseArg);
    UINT reserved{};
    INT_PTR arg[6]{};
};

// Raw messages; the comments name arg[0] and on. Points are screen points in layout units.
enum YWMessage : UINT {
    YWM_MOUSEMOVE = 101,   // x, y
    YWM_MOUSEENTER = 102,  // also with the pointer over a child
    YWM_MOUSELEAVE = 103,
    YWM_MOUSEWHEEL = 104,   // x, y, delta, keys
    YWM_LBUTTONDOWN = 105,  // x, y
    YWM_LBUTTONUP = 106,
    YWM_RBUTTONDOWN = 107,
    YWM_RBUTTONUP = 108,
    YWM_CLICK = 109,  // x, y
    YWM_CURSORWANTED = 111,
    YWM_LBUTTONDBLCLK = 113,
    YWM_WINDOWKEY = 201,  // key that nobody handled
    YWM_KEYDOWN = 203,    // key
    YWM_SYSKEYDOWN = 205,
    YWM_HITTEST = 803,  // x, y in pixels; handled: the window can be dragged there
    YWM_CAPTIONDOWN = 804,
    YWM_CAPTIONDBLCLK = 806,
    YWM_PAINT = 901,          // drawing target
    YWM_SIZED = 903,          // 0 restored, 1 minimised, 2 maximised; width, height
    YWM_MOVED = 904,          // left, top in pixels
    YWM_ACTIVATED = 913,      // 0 lost, 1 got, 2 got by click; the other window
    YWM_APPACTIVATED = 914,   // 1 or 0
    YWM_SHOWNORHIDDEN = 929,  // 1 or 0
    YWM_SYSCOMMAND = 930,     // SC_ value
    YWM_SIZINGSTARTED = 931,
    YWM_SIZINGENDED = 932,
    YWM_WINDOWMOVED = 934,
    YWM_USERSIZED = 935,  // edge, pointer to the new RECT in pixels
    YWM_PAINTENDED = 943,
    YWM_SIZECHANGED = 1101,  // width, height
    YWM_LOCATIONCHANGED = 1102,
    YWM_HIDDENCHANGED = 1108,  // 1 now hidden
    YWM_RELAID = 1109,
    YWM_WINDOWSHOWN = 1110,  // 1 or 0
    YWM_COMMAND = 1500,      // command id, wParam, lParam
    YWM_POINTERDRAG = 1603,  // kind, x, y, 0, 0, flags: 1 begin, 2 move, 4 end
    YWM_POINTERDOWN = 1607,
    YWM_POINTERUP = 1608,
    YWM_DROP = 1700,  // x, y, the data object
};

// What a control or window concluded; the bag is read back afterwards.
enum YWEvent : LONG {
    YWE_CLOSEQUERY = 256,  // a handler sets "bCancelClose" to 1 to keep the window
    YWE_DESTROYED = 257,
    YWE_TOGGLE = 290,  // "nFace": the new face, 1 checked
    YWE_EDITCHANGED = 448,
    YWE_EDITKEYDOWN = 452,  // "key"
    YWE_RADIOSELECTED = 640,
    YWE_EDITPOINTER = 672,  // "dwNotify" 0x200: the pointer has left the box
    YWE_LINKCLICKED = 705,  // "strLabel"
    YWE_SLIDERMOVED = 1056,
    YWE_HOTROWCHANGED = 1160,  // "nItem", "nOldItem"; -1 = none
    YWE_ROWSLAIDOUT = 1164,
    YWE_CLICK = 4099,
    YWE_MOUSEENTER = 4103,
    YWE_MOUSELEAVE = 4104,
};

struct IYWMessageListener : virtual IUnknown {
    static constexpr IID Iid = "{EC31A64F-0B54-4FCA-A0E2-0745503C6078}"_guid;
    // Setting `handled` to 1 ends the message's road; the returned value does not.
    virtual HRESULT OnMessage(IYWElement* source, tagBaseArg* message, BOOL* handled, LONG* extra, LRESULT* result,
                              LONG reserved) = 0;
    virtual HRESULT PreMessage(IYWElement* source, tagBaseArg* message, BOOL* handled, LONG* extra, LRESULT* result,
                               LONG reserved) = 0;
};

struct IYWEventListener : virtual IUnknown {
    static constexpr IID Iid = "{78B5F698-78D3-46F0-8834-E70176D03440}"_guid;
    virtual HRESULT OnEvent(LONG event, IUnknown* source, IQKData* data) = 0;
};

struct IYWElementDestroyListener : virtual IUnknown {
    static constexpr IID Iid = "{F830282F-3599-42C2-83D6-D3F94849F08B}"_guid;
    virtual HRESULT OnElementDestroyed(IYWElement* element) = 0;
};

struct IYWMessageSupporter : virtual IUnknown {
    static constexpr IID Iid = "{85675A56-F6F5-4D26-8334-888FF31DDE43}"_guid;
    virtual HRESULT AddMessageListener(IYWMessageListener* listener) = 0;
    virtual HRESULT RemoveMessageListener(IYWMessageListener* listener) = 0;
    virtual HRESULT AddPreMessageListener(IYWMessageListener* listener) = 0;
};

struct IYWEventSupporter : virtual IUnknown {
    static constexpr IID Iid = "{6CCBBC7B-5C0A-49AA-B199-6733FDCD7DD4}"_guid;
    virtual HRESULT AddEventListener(LONG event, IYWEventListener* listener) = 0;
    virtual HRESULT RemoveEventListener(LONG event, IYWEventListener* listener) = 0;
    virtual HRESULT FireEvent(LONG event, IQKData* data) = 0;
};

struct IYWMessageHandler : virtual IUnknown {
    static constexpr IID Iid = "{24A92AD1-D975-4DA9-91B8-9E9DA9EA9C3B}"_guid;
    // The element's own handling of a message, after all listeners.
    virtual HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) = 0;
};

struct IYWCalcSizeSupporter : virtual IUnknown {
    static constexpr IID Iid = "{6AD9DE48-EFF6-4432-B542-339A62B03E5E}"_guid;
    // The natural size for a proposed one; -1 = not given.
    virtual HRESULT CalcSize(LONG cx, LONG cy, SIZE* size) = 0;
};

struct IYWElement : virtual IYWMessageSupporter,
                    virtual IYWEventSupporter,
                    virtual IYWMessageHandler,
                    virtual IYWCalcSizeSupporter {
    static constexpr IID Iid = "{0C1F7C52-3C27-4F0A-8A6B-6D2B52E0A7F1}"_guid;

    // The tree.
    virtual HRESULT Create(IYWElement* parent, IQKData* attributes) = 0;  // joins as last child; null: no parent yet
    virtual HRESULT Remove() = 0;
    virtual HRESULT Destroy() = 0;
    virtual HRESULT GetParent(IYWElement** parent) = 0;
    virtual HRESULT GetTopFrame(IYWFrame** top) = 0;                         // the window; null outside one
    virtual HRESULT FindChild(const wchar_t* name, IYWElement** child) = 0;  // first descendant; S_FALSE when none
    virtual HRESULT AddDestroyListener(IYWElementDestroyListener* listener) = 0;
    virtual HRESULT RemoveDestroyListener(IYWElementDestroyListener* listener) = 0;

    // Identity and data.
    virtual HRESULT GetName(BSTR* name) = 0;
    virtual HRESULT SetName(const wchar_t* name) = 0;
    virtual HRESULT GetData(IQKData** data) = 0;
    virtual HRESULT SetData(IQKData* data) = 0;
    virtual HRESULT ApplyMetadata(IQKData* values) = 0;  // "name", and what a control adds; S_FALSE for null

    // Updates hold back layout and painting; they nest.
    virtual HRESULT BeginUpdate() = 0;
    virtual HRESULT EndUpdate() = 0;
    virtual HRESULT Repaint(const RECT* area = nullptr) = 0;

    // State.
    virtual HRESULT Show(int command) = 0;  // 0 hides, any other value shows; windows take every SW_ command
    virtual HRESULT IsHidden(BOOL* hidden) = 0;
    virtual HRESULT SetHidden(BOOL hidden) = 0;
    virtual HRESULT IsShown(BOOL* shown) = 0;  // with all parents and the window
    virtual HRESULT SetEnabled(BOOL enabled) = 0;
    virtual HRESULT IsEnabled(BOOL* enabled) = 0;
    virtual HRESULT SetFocus() = 0;

    // Place and size.
    virtual HRESULT GetSize(SIZE* size) = 0;
    virtual HRESULT SetSize(LONG cx, LONG cy) = 0;       // 0 leaves that direction to the anchor or the content
    virtual HRESULT SetSizeBound(LONG cx, LONG cy) = 0;  // largest size from content; 0 = no limit
    virtual HRESULT SetPosition(LONG x, LONG y) = 0;
    virtual HRESULT GetMargin(RECT* margin) = 0;
    virtual HRESULT SetMargin(LONG left, LONG top, LONG right, LONG bottom) = 0;
    virtual HRESULT SetPadding(LONG left, LONG top, LONG right, LONG bottom) = 0;
    virtual HRESULT SetAnchor(const wchar_t* anchor) = 0;  // such as "TOPLEFT,RIGHT"; null = none
    virtual HRESULT SetFillParent(LONG on) = 0;
    virtual HRESULT GetAutoWidth(LONG* on) = 0;
    virtual HRESULT SetAutoWidth(LONG on) = 0;
    virtual HRESULT GetAutoHeight(LONG* on) = 0;
    virtual HRESULT SetAutoHeight(LONG on) = 0;
    virtual HRESULT SizeToContent() = 0;  // measures again; the size can be read at once, also inside an update
    virtual HRESULT SetZOrder(LONG order) = 0;
    virtual HRESULT GetScreenRect(RECT* rect) = 0;  // pixels; empty outside a window
    virtual HRESULT GetHwnd(HWND* handle) = 0;      // the native window that holds the element

    // Looks and the mouse.
    virtual HRESULT SetStyleName(const wchar_t* style) = 0;
    virtual HRESULT SetBackground(IUnknown* background) = 0;  // colour or image object; null = none
    virtual HRESULT SetTooltip(const wchar_t* text) = 0;
    virtual HRESULT SetCursor(const wchar_t* cursor) = 0;  // null = the parent's
    virtual HRESULT SetTakesMouse(LONG on) = 0;
    virtual HRESULT SetMouseTransparent(LONG on) = 0;
    virtual HRESULT SetOpacity(int alpha) = 0;
    virtual HRESULT GetOpacity(int* alpha) = 0;
};

struct IYWFrame : virtual IYWElement {
    static constexpr IID Iid = "{A5DFF81A-B003-4967-A286-87EB38041C7C}"_guid;
    virtual HRESULT AddChild(IYWElement* child, int position) = 0;  // a child of another parent moves; below 0 = last
    virtual HRESULT RemoveChild(IYWElement* child) = 0;
    virtual HRESULT GetChildCount(int* count) = 0;
    virtual HRESULT GetChildAt(int index, IYWElement** child) = 0;
    virtual HRESULT GetLayoutRect(RECT* rect) = 0;    // in the parent
    virtual HRESULT GetRectInWindow(RECT* rect) = 0;  // in the window's client area
    virtual HRESULT GetHostHwnd(HWND* handle) = 0;
    virtual HRESULT UpdateLayout() = 0;
    virtual HRESULT LayoutNow() = 0;
};

// The plain control: a frame that takes the mouse. Custom controls and all control kinds build on it.
struct IYWControl : virtual IYWFrame {
    static constexpr IID Iid = "{0BFBD0C8-507B-46DC-BC8C-D68AF3BAF298}"_guid;
};

struct IYWWnd : virtual IYWFrame {
    static constexpr IID Iid = "{070D8469-C7A1-489A-ADCD-B234CE528731}"_guid;
    static constexpr CLSID ClassId = "{5EF9D731-6286-480C-9084-7EED19371A70}"_guid;
    virtual HRESULT Close(LONG* closed) = 0;  // asks first
    virtual HRESULT GetClientRect(RECT* rect) = 0;
    virtual HRESULT GetWindowRect(RECT* rect) = 0;  // layout units, so that it can be given back
    virtual HRESULT SetWindowRect(LONG left, LONG top, LONG right, LONG bottom) = 0;
    virtual HRESULT IsVisible(BOOL* visible) = 0;
    virtual HRESULT SetTitle(const wchar_t* title) = 0;
    virtual HRESULT SetIcon(int kind, HICON icon) = 0;
    virtual HRESULT SetTransparent(BOOL on) = 0;  // blended by its alpha; the mouse goes through where that is 0
    virtual HRESULT EnableD2D(BOOL on) = 0;       // on at first; it counts where the framework has Direct2D
    virtual HRESULT GetMinSize(SIZE* size) = 0;
    virtual HRESULT SetMinSize(LONG cx, LONG cy) = 0;  // 0 or less = none
    virtual HRESULT GetMaxSize(SIZE* size) = 0;
    virtual HRESULT SetMaxSize(LONG cx, LONG cy) = 0;
    virtual BOOL ModifyStyle(DWORD remove, DWORD add, UINT flags) = 0;
    virtual BOOL ModifyStyleEx(DWORD remove, DWORD add, UINT flags) = 0;
    virtual HRESULT GetFocusedElement(IYWElement** element) = 0;
    virtual HRESULT GetMouseElement(IYWElement** element) = 0;
};

struct IYWPopupWnd : virtual IYWWnd {
    static constexpr IID Iid = "{4FF1A1C0-C91E-4322-A068-77DA38B1C3D4}"_guid;
    virtual HRESULT DoModal(int flag) = 0;
};

// How a picture fills its place.
enum class DrawMode {
    Scaled,
    Centered,      // in its own size
    NineSlice,     // the corners keep their size; ".gft" resources are always drawn so
    NearestPixel,  // scaled with sharp edges, as a QR code needs
};

// Objects that elements and calls take.
struct IYWImage : virtual IYWCalcSizeSupporter {
    static constexpr IID Iid = "{40C0A0B4-33E3-4091-AE36-918F9C09E350}"_guid;
    virtual HRESULT SetPath(const wchar_t* path) = 0;   // file or resource such as "platformres:player_wnd\play.svg"
    virtual HRESULT SetDisabled(BOOL disabled) = 0;     // draws greyed
    virtual HRESULT SetImage(IUnknown* picture) = 0;    // an IQKBuffer with an encoded picture, or another image object
    virtual HRESULT SetTexture(HGTEXTURE texture) = 0;  // of screen pixels; the object ends it
    virtual HRESULT SetDensity(double density) = 0;     // 2: the picture has two pixels for each layout unit
    virtual HRESULT SetDrawMode(DrawMode mode) = 0;
    // Decodes the whole picture; a drawing gets larger by the scale. Any thread, as long as nobody changes the object.
    virtual HRESULT DrawToCanvas(float scale, Picture* canvas) = 0;
    virtual HRESULT DrawToTarget(IYWDrawTarget* target, const RECT* rect) = 0;  // layout units from the element's corner
};

struct IYWColor : virtual IUnknown {
    static constexpr IID Iid = "{02E0D433-A732-417B-9109-4054079CDD74}"_guid;
    virtual HRESULT SetColor(DWORD argb) = 0;
    virtual HRESULT SetGradient(BOOL on, DWORD top, DWORD bottom) = 0;
    virtual HRESULT SetCorners(LONG rx, LONG ry) = 0;
};

// As a background it draws an outline.
struct IYWBorder : virtual IUnknown {
    static constexpr IID Iid = "{E80B5869-91D5-40E0-A777-E0DC242B8306}"_guid;
    virtual HRESULT SetColor(DWORD argb) = 0;
};

struct IYWFont : virtual IUnknown {
    static constexpr IID Iid = "{208308FE-CD22-4420-BF71-80396E326181}"_guid;
    virtual HRESULT SetPointSize(double points) = 0;
    virtual HRESULT GetPointSize(double* points) = 0;
    virtual HRESULT SetWeight(int weight) = 0;
    virtual HRESULT SetFace(const wchar_t* face) = 0;
    virtual HRESULT SetShadow(BOOL on) = 0;  // dark, under the text
    virtual HRESULT GetShadow(BOOL* on) = 0;
};

// Valid during one paint message. Pixels from the element's corner.
struct IYWDrawTarget : virtual IUnknown {
    static constexpr IID Iid = "{5B0F3B1E-27C5-4A0F-9C63-0D3A4F7B9E22}"_guid;
    virtual int RenderKind() = 0;                              // 0: draw through textures; 1: Direct2D can be had
    virtual HRESULT GetNative(REFIID iid, void** object) = 0;  // its render target, device context or factory
    virtual HRESULT DrawTexture(const RECT* rect, HGTEXTURE texture, BYTE alpha) = 0;
    virtual float GetOpacity() = 0;
};

// Controls.
struct IYWStatic : virtual IYWControl {
    static constexpr IID Iid = "{CEE5ADED-CDE8-4977-AB89-F83DD988F4B2}"_guid;
    virtual HRESULT GetText(BSTR* text) = 0;
    virtual HRESULT SetText(const wchar_t* text, BOOL redraw = TRUE) = 0;
    virtual HRESULT SetTextColor(DWORD argb) = 0;
    virtual HRESULT SetFont(IYWFont* font) = 0;   // null = default; the same object again makes its changes show
    virtual HRESULT SetTextAlign(int align) = 0;  // 0 left, 1 centre, 2 right
    virtual HRESULT SetWrapWidth(int width) = 0;  // widest line; 0 = the element's width
    virtual HRESULT SetSingleLine(LONG on) = 0;
    virtual HRESULT SetEndEllipsis(LONG on) = 0;
    virtual HRESULT GetTextColor(DWORD* argb) = 0;
    virtual HRESULT GetFont(IYWFont** font) = 0;
    virtual HRESULT GetTextAlign(int* align) = 0;
};

// Its text is the picture's path.
struct IYWImageStatic : virtual IYWStatic {
    static constexpr IID Iid = "{A280366E-B916-4930-9027-24D7F60134F3}"_guid;
    static constexpr CLSID PictureClassId = "{34D624B3-A9F5-49B5-AD9F-E97907020202}"_guid;
    static constexpr CLSID AnimatedClassId = "{E24F8CBD-ADFB-468B-BB54-F4301E5C6531}"_guid;
    virtual HRESULT GetNaturalSize(SIZE* size) = 0;  // 0, 0 when it cannot be read
    virtual HRESULT SetDrawMode(DrawMode mode) = 0;
    virtual HRESULT SetScaling(BOOL on, double factor) = 0;  // shows the picture at 1 / factor of its size
    virtual HRESULT SetPictureBuffer(IQKBuffer* encoded) = 0;
    virtual HRESULT GetImageObject(IYWImage** image) = 0;
    virtual HRESULT SetImageObject(IYWImage* image) = 0;  // takes over its picture as it is now
};

struct IYWButton : virtual IYWControl {
    static constexpr IID Iid = "{70551436-19C4-4F25-BFC8-322D86AE1A9C}"_guid;
    virtual HRESULT GetText(BSTR* text) = 0;
    virtual HRESULT SetText(const wchar_t* text, BOOL redraw = TRUE) = 0;
    virtual HRESULT SetCheckedText(const wchar_t* text) = 0;
    virtual HRESULT SetFont(IYWFont* font) = 0;
    virtual HRESULT SetNormalTextColor(DWORD argb) = 0;
    virtual HRESULT SetHoverTextColor(DWORD argb) = 0;
    virtual HRESULT SetPressedTextColor(DWORD argb) = 0;
    virtual HRESULT SetCheckedTooltip(const wchar_t* text) = 0;
    virtual HRESULT SetContentOffset(LONG x, LONG y) = 0;
    // Faces: 0 normal, 1 hover, 2 pressed, 3 checked, 4 checked hover, 5 checked pressed.
    virtual HRESULT SetIconImage(int face, IYWImage* image) = 0;
    virtual HRESULT SetNormalImage(IYWImage* image) = 0;
    virtual HRESULT SetHoverImage(IYWImage* image) = 0;
    virtual HRESULT SetPressedImage(IYWImage* image) = 0;
    virtual HRESULT SetCheckedNormalImage(IYWImage* image) = 0;
    virtual HRESULT SetCheckedHoverImage(IYWImage* image) = 0;
    virtual HRESULT SetCheckedPressedImage(IYWImage* image) = 0;
    virtual HRESULT GetCheck(BOOL* checked) = 0;
    virtual HRESULT SetCheck(BOOL checked) = 0;
    virtual HRESULT SetButtonKind(int kind) = 0;  // 2 = toggle button; checked images make one as well
    virtual HRESULT IsHovered(BOOL* hovered) = 0;
    virtual HRESULT SetHotState(BOOL hot) = 0;  // looks as under the pointer while it is on
};

struct IYWSlider : virtual IYWControl {
    static constexpr IID Iid = "{99C51143-F3BB-47EC-8D7D-6156FF1C4B6F}"_guid;
    virtual HRESULT GetPos(int* pos) = 0;
    virtual HRESULT SetPos(int pos) = 0;
    virtual HRESULT SetRange(int min, int max) = 0;
    virtual HRESULT SetFilledValue(int pos) = 0;  // end of the filled part; follows the user's moves
    virtual HRESULT SetVertical(LONG on) = 0;
    virtual HRESULT SetTrackImage(IYWImage* image) = 0;
    virtual HRESULT SetFillImage(IYWImage* image) = 0;
    virtual HRESULT SetThumbImage(IYWImage* image) = 0;
};

struct IYWCheckBox : virtual IYWControl {
    static constexpr IID Iid = "{A51E769A-A00A-4164-93C4-E4042A97B3ED}"_guid;
    virtual HRESULT SetStateImage(int state, const wchar_t* path) = 0;  // the button's faces
    virtual HRESULT SetText(const wchar_t* caption) = 0;
    virtual HRESULT SetTextColor(DWORD argb) = 0;
    virtual HRESULT SetFont(IYWFont* font) = 0;
    virtual HRESULT SetTextOffset(LONG offset) = 0;  // from the picture's right edge; below 0 the caption lies on it
    virtual HRESULT GetChecked(BOOL* checked) = 0;
    virtual HRESULT SetChecked(BOOL checked) = 0;
};

// Lays its check boxes out like a stack panel; one of them is chosen.
struct IYWRadioGroup : virtual IYWControl {
    static constexpr IID Iid = "{64CC7C7B-4751-4EF6-B38F-4493647115B1}"_guid;
    virtual HRESULT GetSelectedName(BSTR* name) = 0;
    virtual HRESULT SelectByName(const wchar_t* name) = 0;
};

struct IYWDockPanel : virtual IYWFrame {
    static constexpr IID Iid = "{93154F5C-A602-4F3A-9C62-A69C4EF2393C}"_guid;
    virtual HRESULT SetDock(IYWElement* child, int side) = 0;  // 0 left, 1 right, 2 top, 3 bottom, 4 fill
};

struct IYWStackPanel : virtual IYWFrame {
    static constexpr IID Iid = "{FCAA4CE1-0CCE-4D72-BC81-E95F3CCB86D9}"_guid;
    virtual HRESULT SetOrientation(int mode) = 0;  // 0 vertical, 1 horizontal, 3 rows that wrap
    // Orders the children when one joins and at LayoutNow. For equal ones it may answer true.
    using StandsBefore = std::function<bool(IYWElement* first, IYWElement* second)>;
    virtual HRESULT SetSortProxy(StandsBefore standsBefore) = 0;
};

// Shows one child, its content, and scrolls when that is larger.
struct IYWScrollView : virtual IYWFrame {
    static constexpr IID Iid = "{CB4897C9-C0C8-415D-8ECC-901BA31B870F}"_guid;
    virtual HRESULT ScrollTo(LONG x, LONG y) = 0;
    virtual HRESULT GetScrollPos(POINT* offset) = 0;
    virtual HRESULT SetScrollBarStyle(const wchar_t* style) = 0;
};

constexpr DWORD YWLI_FILLROW = 8, YWLI_FRAMEMADE = 16;

struct YWListItemEvent {
    DWORD flags{};
    int row{};
    LONG value{};
    IYWElement* frame{};
};

struct IYWListViewEvent : virtual IUnknown {
    static constexpr IID Iid = "{09C539E7-82A5-49D9-833C-8418C5DACC70}"_guid;
    virtual HRESULT OnItemEvent(YWListItemEvent* event) = 0;
};

struct IYWListView : virtual IYWControl {
    static constexpr IID Iid = "{B3F779A2-9344-4F86-94F1-2145A95EE3B7}"_guid;
    virtual HRESULT GetItemCount(int* count) = 0;
    virtual HRESULT SetItemCount(int count) = 0;
    virtual HRESULT SetRowHeight(int height) = 0;
    virtual HRESULT SetScrollStep(int step) = 0;
    // What each row frame holds: one of the client's descriptions, or a table that outlives the list.
    virtual HRESULT SetItemTemplate(const wchar_t* reference) = 0;
    virtual HRESULT SetItemLayout(const ElementLayout& row) = 0;
    virtual HRESULT GetScrollBar(int index, IYWElement** bar) = 0;  // 1 = vertical
    virtual HRESULT SetEventSink(IYWListViewEvent* sink) = 0;
    virtual HRESULT HitTest(LONG x, LONG y, int* row, int* part) = 0;
    virtual HRESULT UpdateItem(int row) = 0;
    virtual HRESULT EnsureItemVisible(int row, int flag) = 0;
    virtual HRESULT GetScrollOffset(int* y) = 0;
    virtual HRESULT SetScrollPos(int y) = 0;  // limited to the content
};

struct IYWMenu;

struct IYWMenuItem : virtual IUnknown {
    static constexpr IID Iid = "{1E6B4C0F-5D0A-4A43-8B3C-0F2C7D5E9A64}"_guid;
    virtual HRESULT SetName(const wchar_t* name) = 0;
    virtual HRESULT SetEnabled(BOOL enabled) = 0;
    virtual HRESULT SetItemText(const wchar_t* text, BOOL redraw = TRUE) = 0;
    virtual HRESULT SetItemIcon(const wchar_t* path) = 0;
    virtual HRESULT SetItemIconSize(LONG cx, LONG cy) = 0;
    virtual HRESULT SetItemChecked(BOOL checked) = 0;
    virtual HRESULT SetSubMenu(IYWMenu* menu) = 0;
    virtual HRESULT SetSeparator(LONG on) = 0;
};

struct IYWMenu : virtual IYWPopupWnd {
    static constexpr IID Iid = "{99191728-BEDC-4D94-ADB2-B530E6CA691B}"_guid;
    virtual HRESULT SetMinWidth(int width) = 0;
    virtual HRESULT CreateItem(IYWMenuItem** item) = 0;
    virtual HRESULT AppendItem(IYWMenuItem* item) = 0;
    virtual HRESULT TrackPopupMenu(int x, int y, UINT flags) = 0;  // pixels; modal until chosen or closed
    virtual HRESULT SetNotifyTarget(IUnknown* listener, UINT id) = 0;
};

// Text boxes and rich edits answer it, so that callers can ask whether somebody is typing.
struct IYWEdit : virtual IYWControl {
    static constexpr IID Iid = "{8C396638-81AF-42CF-AC98-93E00457D256}"_guid;
};

struct IRichEditOleCallback;
struct CHARFORMATW;

struct IYWRichEdit : virtual IYWEdit {
    static constexpr IID Iid = "{74F415C7-E9E3-4DC8-9117-0B4E9174AD63}"_guid;
    virtual HRESULT InsertText(const wchar_t* text, BOOL undo) = 0;  // replaces the selection
    virtual HRESULT GetText(BSTR* text) = 0;                         // an embedded object reads as U+FFFC
    virtual HRESULT SetText(const wchar_t* text) = 0;
    virtual HRESULT SetHintText(const wchar_t* text) = 0;
    virtual HRESULT SetHintColor(DWORD argb) = 0;
    virtual HRESULT GetSelectionStart(int* position) = 0;
    virtual HRESULT GetCaretRect(RECT* rect) = 0;  // on the screen, pixels
    virtual HRESULT GetOleProvider(IUnknown** provider) = 0;
    virtual HRESULT SetOleCallback(IRichEditOleCallback* callback) = 0;
    virtual HRESULT SetCharFormat(const CHARFORMATW* format) = 0;     // selection and new text
    virtual HRESULT SetDefaultFormat(const CHARFORMATW* format) = 0;  // all text
    virtual HRESULT SetFont(IYWFont* font) = 0;
};

// One line of plain runs and links, as wide as they are. A link is an element with its label as name.
struct IYWRichStatic : virtual IYWControl {
    static constexpr IID Iid = "{84C8769A-EEBB-4304-BC37-1420E5766AE9}"_guid;
    virtual HRESULT ClearRuns() = 0;
    virtual HRESULT AppendText(const wchar_t* text, DWORD argb, IYWFont* font) = 0;
    virtual HRESULT AppendLink(const wchar_t* text, IYWFont* font, DWORD normal, DWORD hover, DWORD pressed,
                               const wchar_t* label) = 0;
};
