/*
 * Edits a line of text in which each object stands as one character, and lets a read-only text
 * wrap. Keys, the mouse, the clipboard and the interface calls end in Edit, which keeps a Moment
 * for undo, runs Replace and raises YWE_EDITCHANGED; SetText goes around it. Painting, hit testing
 * and caret movement all lay out the same GetBlock with PlaceCharacters, so their places agree.
 * Places are indexes into the text, from 0 up to and including its length, and the number of
 * object characters has to equal the number of objects at all times.
 */
#include "Client/YW/RichEdit.h"

#include "Client/YW/Framework.h"
#include "Client/YW/Objects.h"
#include "Windows/Desktop.h"

#include <cairo.h>
#include <algorithm>
#include <climits>
#include <cmath>

namespace {

constexpr ARGB kSelectionColor = 0x80FF5C38;
constexpr LONG kNaturalWidth = 120;
// A twip is 1/1440 inch, and 1440 / 96 = 15.
constexpr float kTwipsInPixel = 15;  // at 96 dots per inch
constexpr UINT kBlinkMilliseconds = 500, kBlinkTimer = 1;
constexpr size_t kStepsToUndo = 100;
constexpr int kPointerLeft = 0x200;

constexpr ARGB ToColor(COLORREF color) {
    return 0xFF000000 | ToColorRef(color);  // red and blue change places either way
}

int GetCaretWidth() {
    return std::max(1, static_cast<int>(Util::YW::DPI::GetDPIScale()));
}

// One line without objects of its own.
std::wstring ToPlainLine(std::wstring_view text) {
    // A "\r\n" becomes one space, because the carriage return is dropped with the other control
    // characters. Object characters are dropped too: one without a REOBJECT would shift every
    // later object to the wrong character.
    std::wstring line;
    for (const wchar_t character : text) {
        if (character == L'\n' || character == L'\t')
            line += L' ';
        else if (character >= L' ' && character != 127 && character != kObjectCharacter)
            line += character;
    }
    return line;
}

// Characters of one kind that stand together are a word.
enum CharacterKind { kSpace, kObject, kLetter, kSign };

CharacterKind KindOf(wchar_t character) {
    if (character == L' ' || character == 0x3000) return kSpace;
    if (character == kObjectCharacter) return kObject;
    // All characters above 127 count as letters, so a run of Chinese text is one word. Setting bit
    // 0x20 folds upper case into lower case.
    const bool isLetter =
        character > 127 || (character >= L'0' && character <= L'9') || ((character | 0x20) >= L'a' && (character | 0x20) <= L'z');
    return isLetter ? kLetter : kSign;
}

// Lower, or further to the right.
bool IsFurtherOn(const CharacterPlace& place, const CharacterPlace& other) {
    return std::pair(place.caret.y, place.caret.x) > std::pair(other.caret.y, other.caret.x);
}

// Where the caret goes when it passes one letter on the screen. In Hebrew or Arabic the way to the right leads back in the text.
size_t FindBeside(size_t caret, bool right, const std::vector<CharacterPlace>& places) {
    const auto isFurther = [&](size_t place, size_t other) {
        return right ? IsFurtherOn(places[place], places[other]) : IsFurtherOn(places[other], places[place]);
    };
    // Looks for the nearest place that is strictly further in the wanted direction. Places at the
    // caret's own spot are passed over, so a key press cannot get stuck there; if nothing is
    // further on, the caret stays.
    size_t found = caret;
    for (size_t place = 0; place < places.size(); ++place)
        if (isFurther(place, caret) && (found == caret || isFurther(found, place))) found = place;
    return found;
}

bool IsTypingKey(int key) {
    // Enter, Tab and Escape have codes below VK_SPACE, so they are left to the window just as the
    // function keys are.
    constexpr int kFirstFunctionKey = 0x70, kLastFunctionKey = 0x87;
    return key >= VK_SPACE && (key < kFirstFunctionKey || key > kLastFunctionKey);
}

}  // namespace

RichEditElement::RichEditElement() {
    m_format.yHeight = 180;
    m_format.crTextColor = 0xEEEEEE;
    SetCursor(L"iBeam");
}

HRESULT RichEditElement::FindOwnInterface(REFIID iid, void** out) {
    const bool isOwn = iid == IYWRichEdit::Iid || iid == IYWEdit::Iid || iid == IRichEditOle::Iid;
    return isOwn ? FindInterface<IYWRichEdit, IYWEdit, IRichEditOle>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

// Content.

size_t RichEditElement::CountObjects(Range range) const {
    return static_cast<size_t>(
        std::count(m_content.text.begin() + range.from, m_content.text.begin() + range.to, kObjectCharacter));
}

void RichEditElement::Replace(Range range, std::wstring_view text, const REOBJECT* object) {
    // The object characters in front of the range give the index of its first object. With two
    // objects, replacing the end of a text that holds only the second one counts 1 in front and 1
    // inside, and erases objects[1]. This has to come before the text changes, because
    // CountObjects reads the old text.
    const auto first = m_content.objects.begin() + CountObjects({0, range.from});
    const auto place = m_content.objects.erase(first, first + CountObjects(range));
    if (object) m_content.objects.insert(place, *object);
    m_content.text.replace(range.from, range.to - range.from, text);
    m_caret = m_anchor = range.from + text.size();
}

void RichEditElement::Edit(const std::function<void()>& change, bool isTyping) {
    if (m_isReadOnly) return;
    // A change within a change, such as an Insert inside Accept, only runs: the outer call has
    // already kept the Moment and raises the event once for all of them.
    if (m_editing) return change();
    // Typed characters in a row share the Moment from before the first one. MoveCaret, GoBack,
    // SetText and any untyped change end the run.
    if (!isTyping || !m_typing) {
        if (m_undo.size() == kStepsToUndo) m_undo.erase(m_undo.begin());
        m_undo.push_back({m_content, m_caret, m_anchor, m_bySight});
    }
    m_redo.clear();
    m_editing = true;
    change();
    m_editing = false;
    m_typing = isTyping;
    ShowCaret();
    RaiseEvent(YWE_EDITCHANGED);
}

size_t RichEditElement::CountFreePlaces() const {
    const Range selection = GetSelection();
    // The selection makes room, since it will be replaced: a limit of 10 with 8 characters, 3 of
    // them selected, leaves 10 - 5 = 5. The minimum keeps the unsigned subtraction from wrapping
    // round after SetText has gone beyond the limit.
    return m_limit - std::min(m_content.text.size() - (selection.to - selection.from), m_limit);
}

void RichEditElement::Insert(std::wstring_view text, bool isTyping) {
    const std::wstring line = ToPlainLine(text).substr(0, CountFreePlaces());
    // When nothing is left to insert, the selection stays and no undo step is made.
    if (!line.empty()) Edit([&] { Replace(GetSelection(), line); }, isTyping);
}

void RichEditElement::GoBack(std::vector<Moment>& moments, std::vector<Moment>& counterpart) {
    if (moments.empty()) return;
    // Undo and redo are the same step with the two lists exchanged: the present state goes to one
    // list before the last Moment of the other replaces it.
    counterpart.push_back({m_content, m_caret, m_anchor, m_bySight});
    m_content = std::move(moments.back().content);
    m_caret = moments.back().caret;
    m_anchor = moments.back().anchor;
    m_bySight = moments.back().bySight;
    moments.pop_back();
    m_typing = false;
    ShowCaret();
    RaiseEvent(YWE_EDITCHANGED);
}

HRESULT RichEditElement::InsertText(const wchar_t* text, BOOL) {
    if (!text) return E_POINTER;
    Insert(text);
    return S_OK;
}

// Works in a read-only box too, as it does not go through Edit, and it raises no event. Object
// characters are matched with the present objects by count, from the front: with two objects, a
// text that has one object character left keeps the first object.
HRESULT RichEditElement::SetText(const wchar_t* text) {
    // Callers shorten the text that they got and put it back: the objects in front of the cut stay.
    std::wstring line;
    size_t objects = 0;
    for (std::wstring_view rest = text ? text : L""; !rest.empty();) {
        const size_t end = std::min(rest.find(kObjectCharacter), rest.size());
        line += ToPlainLine(rest.substr(0, end));
        if (end < rest.size() && objects < m_content.objects.size()) line += kObjectCharacter, ++objects;
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    // No more object characters were let through than there are objects, so this only shortens the
    // list and the two counts stay equal.
    m_content.objects.resize(objects);
    m_content.text = std::move(line);
    m_caret = m_anchor = m_content.text.size();
    // The whole history goes, so SetText cannot be undone.
    m_undo.clear();
    m_redo.clear();
    m_typing = false;
    ShowCaret();
    return S_OK;
}

HRESULT RichEditElement::GetOleProvider(IUnknown** provider) {
    return CComPtr<IUnknown>(static_cast<IRichEditOle*>(this)).CopyTo(provider);
}

HRESULT RichEditElement::GetObject(LONG index, REOBJECT* object) {
    if (!object) return E_POINTER;
    if (index < 0 || index >= GetObjectCount()) return E_INVALIDARG;
    *object = m_content.objects[index];
    return S_OK;
}

HRESULT RichEditElement::InsertObject(const REOBJECT* object) {
    if (!object || !object->poleobj) return E_POINTER;
    if (CountFreePlaces() == 0) return S_FALSE;
    Edit([&] { Replace(GetSelection(), std::wstring_view(&kObjectCharacter, 1), object); });
    return S_OK;
}

void RichEditElement::MakeReadOnly(bool wraps) {
    m_isReadOnly = true;
    m_wraps = wraps;
    // Shows the beginning of the text, and lays it out anew now that it may wrap.
    MoveCaret(0, false);
}

// Looks.

HRESULT RichEditElement::SetHintText(const wchar_t* text) {
    return Change(m_hint, text ? text : L"", Effect::Repaint);
}

HRESULT RichEditElement::SetDefaultFormat(const CHARFORMATW* format) {
    if (!format) return E_POINTER;
    // Only the fields whose mask bit is set are taken over; the others keep their value.
    if (format->dwMask & CFM_COLOR) m_format.crTextColor = format->crTextColor;
    if (format->dwMask & CFM_SIZE) m_format.yHeight = format->yHeight;
    if (format->dwMask & CFM_BOLD) m_format.dwEffects = format->dwEffects & CFE_BOLD;
    Apply(Effect::Layout);
    return S_OK;
}

HRESULT RichEditElement::SetFont(IYWFont* font) {
    const FontSpec look = FontObject::GetSpec(font, 1);
    // m_format holds the height without the DPI scale, which GetFont puts in at each use: 12
    // pixels are stored as 180 twips and come back as 18 pixels at a scale of 1.5.
    m_format.yHeight = std::lround(look.pixels * kTwipsInPixel);
    // Only bold or not bold is kept, so a weight of 600 comes back from GetFont as 700.
    m_format.dwEffects = look.weight > 400 ? CFE_BOLD : 0;
    Apply(Effect::Layout);
    return S_OK;
}

FontSpec RichEditElement::GetFont() const {
    return {.pixels = m_format.yHeight / kTwipsInPixel * Util::YW::DPI::GetDPIScale(),
            .weight = m_format.dwEffects & CFE_BOLD ? 700 : 400};
}

SIZE RichEditElement::MeasureContent(LONG, LONG) {
    // The natural size does not depend on the text, so typing never changes the box.
    return {kNaturalWidth, ToLayoutUnits(MeasureText(GetFont(), L"", 0)).cy};
}

int RichEditElement::GetLineHeight() const {
    return MeasureText(GetFont(), L"", 0).cy;
}

SIZE RichEditElement::GetRoom() const {
    RECT area = ContentArea();
    Util::YW::DPI::ScaleRECT(area);
    // The caret's width is kept free, so that it can still be seen behind the last letter of a
    // full line.
    return {std::max(Width(area) - GetCaretWidth(), 0), Height(area)};
}

POINT RichEditElement::GetTextOrigin() const {
    // A line for editing stands in the middle of the height: a room of 30 and a line of 20 begin
    // it at 5. Text for reading begins at the top.
    return {-m_scroll.x, (m_isReadOnly ? 0 : (GetRoom().cy - GetLineHeight()) / 2) - m_scroll.y};
}

SIZE RichEditElement::MeasureObject(const REOBJECT& object) const {
    SIZE extent;
    object.poleobj->GetExtent(DVASPECT_CONTENT, &extent);
    const auto pixels = [scale = Util::YW::DPI::GetDPIScale()](LONG length) {
        // Extents are in hundredths of a millimetre, 2540 to the inch: 635 gives 24 pixels at
        // scale 1 and 36 at scale 1.5.
        return static_cast<LONG>(std::lround(length * 96 * scale / 2540));
    };
    return {pixels(extent.cx), pixels(extent.cy)};
}

TextBlock RichEditElement::GetBlock() const {
    TextBlock block{.font = GetFont(), .text = m_content.text, .width = m_wraps ? GetRoom().cx : -1, .singleLine = !m_wraps};
    for (const REOBJECT& object : m_content.objects) block.objects.push_back(MeasureObject(object).cx);
    return block;
}

void RichEditElement::Paint(Painter& painter) {
    const TextBlock block = GetBlock();
    const std::vector<CharacterPlace> places = PlaceCharacters(block);
    const RECT area = painter.ToPixels(ContentArea());
    const LONG height = GetLineHeight(), left = area.left + GetTextOrigin().x, top = area.top + GetTextOrigin().y;
    const ARGB color = ToColor(m_format.crTextColor);
    // Objects draw straight into the cairo context, so the painter's opacity goes into the alpha
    // of their color: 0.5 gives 127.
    const ARGB objectColor = static_cast<ARGB>(255 * painter.GetOpacity()) << 24 | (color & 0xFFFFFF);
    cairo_t* const context = painter.Context();
    cairo_save(context);
    cairo_rectangle(context, area.left, area.top, Width(area), Height(area));
    cairo_clip(context);

    const Range selection = GetSelection();
    for (size_t place = selection.from; place < selection.to; ++place) {
        RECT letter = places[place].letter;
        OffsetRect(&letter, left, top);
        // A letter may consist of several characters; it is filled only at the one that begins it,
        // as the half-transparent color would grow denser with each further fill.
        if (places[place].beginsLetter) painter.Fill(letter, kSelectionColor);
    }

    if (m_content.text.empty()) painter.DrawText({.font = block.font, .text = m_hint}, m_hintColor, left, top);
    painter.DrawText(block, color, left, top);
    size_t place = 0;
    for (const REOBJECT& object : m_content.objects) {
        // The next object character belongs to the next object, so the search goes on behind the
        // last one found.
        place = m_content.text.find(kObjectCharacter, place);
        const SIZE size = MeasureObject(object);
        const LONG x = left + places[place].letter.left, y = top + places[place].letter.top + (height - size.cy) / 2;
        if (const auto view = QueryFor<IViewObject>(object.poleobj))
            view->Draw({context, block.font, objectColor, {x, y, x + size.cx, y + size.cy}});
        ++place;
    }
    if (m_caretVisible) {
        const LONG x = left + places[m_caret].caret.x, y = top + places[m_caret].caret.y;
        painter.Fill({x, y, x + GetCaretWidth(), y + height}, color);
    }
    cairo_restore(context);
}

// The caret.

void RichEditElement::ShowCaret() {
    const TextBlock block = GetBlock();
    const POINT caret = PlaceCharacters(block)[m_caret].caret;
    const SIZE room = GetRoom();
    // Only whole lines count: a room of 50 with lines of 20 shows 40. With the caret's line at 60
    // and no scrolling yet, m_scroll.y becomes 60 + 20 - 40 = 40.
    const LONG height = GetLineHeight(), wholeLines = room.cy / height * height;
    // Scrolls no further than the caret needs: in a room of 100, a caret at 130 moves a scroll of
    // 0 to 30, and a scroll of 50 stays.
    m_scroll.x = std::clamp(m_scroll.x, std::max(caret.x - room.cx, 0), caret.x);
    // When the text has become shorter, it moves back to fill the room instead of leaving a gap
    // behind its end.
    m_scroll.x = std::min(m_scroll.x, std::max(MeasureTextBlock(block).cx - room.cx, 0));
    m_scroll.y = std::min(std::max(m_scroll.y, caret.y + height - wholeLines), caret.y);
    if (m_focused) m_timers.SetInterval(kBlinkTimer, kBlinkMilliseconds);
    // Whatever the blinking had reached, a caret that was just moved is visible at once.
    m_caretVisible = m_focused;
    Apply(Effect::Repaint);
}

HRESULT RichEditElement::GetCaretRect(RECT* rect) {
    RECT whole;
    GetScreenRect(&whole);
    RECT area = ContentArea();
    Util::YW::DPI::ScaleRECT(area);
    const POINT origin = GetTextOrigin(), caret = PlaceCharacters(GetBlock())[m_caret].caret;
    const LONG x = whole.left + area.left + origin.x + caret.x, y = whole.top + area.top + origin.y + caret.y;
    return Give({x, y, x + GetCaretWidth(), y + GetLineHeight()}, rect);
}

HRESULT RichEditElement::OnTimer(UINT) {
    return Change(m_caretVisible, !m_caretVisible, Effect::Repaint);
}

RichEditElement::Range RichEditElement::GetWord(size_t place) const {
    const std::wstring& text = m_content.text;
    if (text.empty()) return {0, 0};
    // At the end of the text there is no character to start from, so the last one is taken: in "ab
    // cd", both place 3 and place 5 give 3 to 5.
    Range word{std::min(place, text.size() - 1), place};
    const int kind = KindOf(text[word.from]);
    while (word.from > 0 && KindOf(text[word.from - 1]) == kind) --word.from;
    while (word.to < text.size() && KindOf(text[word.to]) == kind) ++word.to;
    return word;
}

// In a line with both directions of writing, what stands between two places on the screen may stand elsewhere in the text.
RichEditElement::Range RichEditElement::GetSelection() const {
    const Range ends = GetEnds();
    if (!m_bySight || ends.IsEmpty()) return ends;
    const std::vector<CharacterPlace> places = PlaceCharacters(GetBlock());
    const auto [left, right] = std::minmax(places[m_caret].caret.x, places[m_anchor].caret.x);
    const LONG line = places[m_caret].caret.y;
    // A selection over several lines is taken in the order of the text.
    if (places[m_anchor].caret.y != line) return ends;
    // Begins inside out, so that the first letter found sets both ends, and finding none is
    // noticed below.
    Range seen{m_content.text.size(), 0};
    for (size_t place = 0; place < m_content.text.size(); ++place) {
        const RECT& letter = places[place].letter;
        // A letter is selected if its middle lies between the two carets: with carets at 10 and
        // 30, middles at 15 and 25 are in and one at 5 is not. The result is one range from the
        // first such letter to the last, with whatever stands between them in the text.
        const LONG middle = (letter.left + letter.right) / 2;
        if (letter.top == line && left <= middle && middle < right) seen = {std::min(seen.from, place), place + 1};
    }
    return seen.from < seen.to ? seen : ends;
}

void RichEditElement::MoveCaret(size_t place, bool select, bool bySight) {
    m_caret = place;
    m_bySight = bySight;
    if (!select) m_anchor = place;
    // What is typed after the caret has moved is an undo step of its own.
    m_typing = false;
    ShowCaret();
}

size_t RichEditElement::FindPlace(const tagBaseArg& point, Nearest nearest) const {
    POINT target = PointFrom(point);
    target.x -= ContentArea().left;
    target.y -= ContentArea().top;
    Util::YW::DPI::ScalePOINT(target);
    const LONG x = target.x - GetTextOrigin().x, y = target.y - GetTextOrigin().y, height = GetLineHeight();

    const std::vector<CharacterPlace> places = PlaceCharacters(GetBlock());
    size_t found = 0;
    std::pair least(INT_MAX, INT_MAX);
    const auto consider = [&](size_t place, LONG top, LONG left, LONG right) {
        // Pairs compare the vertical distance first, so the nearest line wins before the nearest
        // place in it. Both are 0 inside, and the earlier place wins a tie.
        const std::pair away(std::max({top - y, y - top - height + 1, 0}), std::max({left - x, x - right, 0}));
        if (away < least) least = away, found = place;
    };
    for (size_t place = 0; place < places.size(); ++place) {
        const auto& [letter, caret, beginsLetter, erased] = places[place];
        if (nearest == Nearest::Edge)
            consider(place, caret.y, caret.x, caret.x);
        else if (place + 1 < places.size())
            consider(place, letter.top, letter.left, letter.right - 1);
        // A line that wraps ends where the next one begins.
        const RECT& before = places[std::max<size_t>(place, 1) - 1].letter;
        if (nearest == Nearest::Edge && before.top < caret.y) consider(place, before.top, before.right, before.right);
    }
    return found;
}

// Input.

HRESULT RichEditElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    switch (message->id) {
        case YWM_LBUTTONDOWN:
            SetFocus();
            m_wordTaken = false;
            MoveCaret(FindPlace(*message, Nearest::Edge), GetKeyState(VK_SHIFT) < 0, /*bySight=*/true);
            break;
        case YWM_MOUSEMOVE:
            if (IsPressed() && !m_wordTaken) MoveCaret(FindPlace(*message, Nearest::Edge), true, /*bySight=*/true);
            break;
        case YWM_LBUTTONDBLCLK: {
            const Range word = GetWord(FindPlace(*message, Nearest::Character));
            m_wordTaken = true;
            // The anchor is set first, because MoveCaret leaves it alone when it selects.
            m_anchor = word.from;
            MoveCaret(word.to, true);
            break;
        }
        // The room has changed, and with it the scrolling that keeps the caret in view.
        case YWM_SIZECHANGED: ShowCaret(); break;
        case YWM_MOUSELEAVE: RaiseEvent(YWE_EDITPOINTER, {{L"dwNotify", kPointerLeft}}); break;
        case YWM_DROP:
            // The caret goes to the pointer and the selection is given up first, so the drop lands
            // there and replaces nothing.
            MoveCaret(FindPlace(*message, Nearest::Edge), false);
            Accept(reinterpret_cast<IDataObject*>(message->arg[2]), RECO_DROP);
            break;
        case YWM_KEYDOWN: {
            const int key = static_cast<int>(message->arg[0]);
            RaiseEvent(YWE_EDITKEYDOWN, {{L"key", key}});
            if (HandleKey(key)) *reinterpret_cast<BOOL*>(a) = TRUE;
            break;
        }
    }
    return Element::HandleMessage(target, message, a, b, c);
}

void RichEditElement::HandleKeyboard(UINT message, WPARAM key) {
    switch (message) {
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
            m_focused = message == WM_SETFOCUS;
            m_timers.Erase(kBlinkTimer);
            // Comes after m_focused is set and the timer is erased: it starts the blinking again
            // only with the focus, and hides the caret without it.
            ShowCaret();
            break;
        // Backspace and Ctrl+C arrive here as control characters too; ToPlainLine drops them, and
        // HandleKey does their work.
        case WM_CHAR: Insert(std::wstring(1, static_cast<wchar_t>(key)), true); break;
    }
}

// Answers whether the key is for the text; others go on to the window.
bool RichEditElement::HandleKey(int key) {
    const bool shift = GetKeyState(VK_SHIFT) < 0, control = GetKeyState(VK_CONTROL) < 0;
    const Range selection = GetSelection();
    const size_t end = m_content.text.size();
    const std::vector<CharacterPlace> places = PlaceCharacters(GetBlock());
    const auto isSpace = [&](size_t place) { return KindOf(m_content.text[place]) == kSpace; };
    const auto findWordBefore = [&] {
        size_t place = m_caret;
        while (place > 1 && isSpace(place - 1)) --place;
        return place > 0 ? GetWord(place - 1).from : 0;
    };
    const auto findWordBehind = [&] {
        size_t place = m_caret < end ? GetWord(m_caret).to : end;
        while (place < end && isSpace(place)) ++place;
        return place;
    };
    const auto findLetterBehind = [&] {
        size_t place = std::min(m_caret + 1, end);
        while (!places[place].beginsLetter) ++place;
        return place;
    };

    switch (key) {
        case VK_LEFT:
        case VK_RIGHT: {
            const bool right = key == VK_RIGHT, leavesSelection = !selection.IsEmpty() && !shift;
            const Range across = leavesSelection ? GetEnds() : Range{0, end};
            // If the beginning stands further on the screen than the end, as in Hebrew, the right
            // key leads back in the text. A selection that is left without Shift puts the caret at
            // its end on that side, without a further step.
            const bool forward = right != IsFurtherOn(places[across.from], places[across.to]);
            MoveCaret(leavesSelection ? (forward ? across.to : across.from)
                      : control       ? (forward ? findWordBehind() : findWordBefore())
                                      : FindBeside(m_caret, right, places),
                      shift, /*bySight=*/!control);
            return true;
        }
        case VK_HOME: MoveCaret(0, shift); return true;
        case VK_END: MoveCaret(end, shift); return true;
        case VK_BACK:
            // How many characters belong to one Backspace comes from the layout, as it may be more
            // than one.
            Delete(!selection.IsEmpty() ? selection
                                        : Range{control ? findWordBefore() : m_caret - places[m_caret].erased, m_caret});
            return true;
        case VK_DELETE:
            Delete(!selection.IsEmpty() ? selection : Range{m_caret, control ? findWordBehind() : findLetterBehind()});
            return true;
    }
    if (control) {
        switch (key) {
            case 'A':
                m_anchor = 0;
                MoveCaret(end, true);
                break;
            case 'C': Copy(RECO_COPY); break;
            case 'X': Copy(RECO_CUT); break;
            case 'V': Accept(GetClipboardObject(), RECO_PASTE); break;
            case 'Z': GoBack(m_undo, m_redo); break;
            case 'Y': GoBack(m_redo, m_undo); break;
        }
    }
    // Keys that are held with Ctrl and do nothing above are still kept from the window.
    return IsTypingKey(key);
}

void RichEditElement::Delete(Range range) {
    // Delete at the end of the text gives an empty range; without this test it would leave an undo
    // step and an event for no change.
    if (!range.IsEmpty()) Edit([&] { Replace(range, L""); });
}

void RichEditElement::Copy(DWORD operation) {
    const Range selection = GetSelection();
    if (selection.IsEmpty()) return;
    const CHARRANGE range{static_cast<LONG>(selection.from), static_cast<LONG>(selection.to)};
    CComPtr<IDataObject> data;
    // The callback may supply data that includes the objects; without it, only the plain text is
    // copied.
    if (!m_callback || FAILED(m_callback->GetClipboardData(&range, operation, &data)))
        data = MakeTextData(ToPlainLine(m_content.text.substr(selection.from, selection.to - selection.from)));
    SetClipboardObject(data);
    // In a read-only box, Edit refuses this, so cutting there only copies.
    if (operation == RECO_CUT) Delete(selection);
}

void RichEditElement::Accept(IDataObject* data, DWORD operation) {
    if (GetDataText(data).empty()) return;  // a picture, for example
    Edit([&] {
        // E_NOTIMPL leaves the insertion to the box; after any other answer it adds nothing
        // itself. As the callback is asked inside Edit, the texts and objects it inserts through
        // this element make one undo step.
        if (!m_callback || m_callback->QueryAcceptData(data, operation) == E_NOTIMPL) Insert(GetDataText(data));
    });
}
