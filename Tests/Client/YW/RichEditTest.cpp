/*
 * Types, clicks, drags and pastes into a rich edit box and checks its text after each step. Text
 * gives the characters, where an object counts as one U+FFFC, and Content gives the same with the
 * codes that the objects stand for. The fixture sets the OLE callback and clicks the box, so that
 * keys reach it from the start of a test. The clipboard is shared, so tests that put an object
 * there themselves take it away at their end.
 */
#include "Client/YW/RichEdit.h"
#include "Client/YW/RichEditObjects.h"
#include "Tests/Desktop.h"

#include <set>

namespace {

const ElementLayout kBox{.kind = Kind::Popup,
                         .name = L"window",
                         .size = {300, 60},
                         .background = {.color = 0xFF202020},
                         .children = {{.kind = Kind::RichEdit, .name = L"box", .position = {10, 10}, .size = {280, 24}}}};

class RichEditTest : public DesktopTest {
protected:
    RichEditTest() {
        Show(kBox);
        edit = Find<IYWRichEdit>(L"box");
        edit->SetOleCallback(MakeCounted<CRichEditOleCallback>(edit));
        Click(L"box");
    }

    std::wstring Text() {
        CComBSTR text;
        edit->GetText(&text);
        return text.Text();
    }
    // With what the objects stand for.
    std::wstring Content() { return GetRichEditTextWithCodes(edit, 0, static_cast<int>(Text().size())).text.Str(); }
    void Control(int key) { PressWith(VK_CONTROL, key); }
    LONG CaretX() {
        RECT caret;
        edit->GetCaretRect(&caret);
        return caret.left;
    }

    CComPtr<IYWRichEdit> edit;
};

TEST_F(RichEditTest, TypesSelectsAndTakesBack) {
    Type(L"你好,世界");
    Press(VK_LEFT);
    Press(VK_BACK);
    EXPECT_EQ(Text(), L"你好,界");
    PressWith(VK_SHIFT, VK_HOME);
    Type(L"看");
    EXPECT_EQ(Text(), L"看界");
    Control('Z');
    EXPECT_EQ(Text(), L"你好,界");
    // One step takes back the Backspace and the other the whole of the first typing. The arrow key
    // between them was no step.
    Control('Z');
    Control('Z');
    EXPECT_EQ(Text(), L"");
    Control('Y');
    EXPECT_EQ(Text(), L"你好,世界");

    DoubleClick(POINT{12, 22});  // a word
    Press(VK_DELETE);
    EXPECT_EQ(Text(), L",世界");
    Drag(POINT{10, 22}, POINT{280, 22});
    Control('X');
    EXPECT_EQ(Text(), L"");
    Control('V');
    Control('V');
    EXPECT_EQ(Text(), L",世界,世界");

    edit->SetText(L"");  // sent
    Type(L"ab");
    // Goes back to the empty text that SetText left, not to what was there before it.
    Control('Z');
    EXPECT_EQ(Text(), L"");
}

TEST_F(RichEditTest, TakesNoMoreThanItsLimit) {
    dynamic_cast<RichEditElement&>(*edit).SetTextLimit(3);
    Type(L"abcd");
    Press(VK_HOME);
    Type(L"x");
    EXPECT_EQ(Text(), L"abc");
    // The selected character makes room for one, so of 123 just the 1 gets in.
    PressWith(VK_SHIFT, VK_RIGHT);
    SetClipboardObject(MakeTextData(L"123"));
    Control('V');
    EXPECT_EQ(Text(), L"1bc");
    SetClipboardObject(nullptr);
}

TEST_F(RichEditTest, ShowsAsMuchAsFitsWhenItGrows) {
    edit->SetSize(50, 24);
    Type(L"a long text");
    RECT caret;
    edit->GetCaretRect(&caret);
    // The box now ends at 10 + 50 = 60, so the text has to scroll to keep the caret in it.
    EXPECT_LE(caret.right, 60);
    edit->SetSize(280, 24);
    Advance(0);
    edit->GetCaretRect(&caret);
    EXPECT_GT(caret.right, 60);
}

TEST_F(RichEditTest, TheCaretGoesWithTheKeyboard) {
    const auto blinks = [] { return std::ranges::count(Standin::GetTimerPeriods(), 500u); };
    EXPECT_EQ(blinks(), 1);
    edit->Remove();
    EXPECT_EQ(blinks(), 0);
}

TEST_F(RichEditTest, WordsAreTakenWhole) {
    Type(L"one two three");
    // From the end to the start of three and then of two. Ctrl+Backspace takes one with its space,
    // and Ctrl+Delete does the same to two.
    Control(VK_LEFT);
    Control(VK_LEFT);
    Control(VK_BACK);
    EXPECT_EQ(Text(), L"two three");
    Control(VK_DELETE);
    EXPECT_EQ(Text(), L"three");
    DoubleClick(POINT{12, 22});
    Type(L"好");
    EXPECT_EQ(Text(), L"好");
}

TEST_F(RichEditTest, ALetterIsOneWhateverItConsistsOf) {
    const struct {
        std::wstring letter, afterBackspace;
    } cases[] = {
        {L"👨\u200D👩\u200D👧", L""}, {L"🇨🇳", L""}, {L"👍🏽", L""}, {L"e\u0301", L""}, {L"ש\u05B8", L"ש"},  // a vowel goes alone
    };
    for (const auto& [letter, afterBackspace] : cases) {
        edit->SetText((L"a" + letter + letter).c_str());
        // Left steps over the whole last letter, so the dash lands between the two. The first
        // Backspace takes the dash and the second the letter before it, or just the vowel of the
        // Hebrew one. Delete takes the whole letter.
        Press(VK_LEFT);
        Type(L"-");
        EXPECT_EQ(Text(), L"a" + letter + L"-" + letter);
        Press(VK_BACK);
        Press(VK_BACK);
        EXPECT_EQ(Text(), L"a" + afterBackspace + letter);
        Press(VK_DELETE);
        EXPECT_EQ(Text(), L"a" + afterBackspace);
    }
}

TEST_F(RichEditTest, ArrowsAndClicksGoByWhatIsSeenInAnyDirectionOfWriting) {
    for (const std::wstring text : {L"video", L"שלום", L"ab שלום cd", L"مرحبا ab"}) {
        edit->SetText(text.c_str());
        // The leftmost place need not be the start of the text, so Left is pressed until the caret
        // stops moving.
        for (LONG before = INT_MAX; CaretX() < before; Press(VK_LEFT)) before = CaretX();
        EXPECT_EQ(CaretX(), RectOf(L"box").left) << ToUtf8(text);
        // Each of the size + 1 stops on the screen must be a place of its own in the text.
        std::set<int> places;
        for (size_t i = 0; i <= text.size(); ++i) {
            const LONG x = CaretX();
            int place, clicked;
            edit->GetSelectionStart(&place);
            places.insert(place);
            Advance(1000);  // else it is a double click
            Click(POINT{x, 22});
            edit->GetSelectionStart(&clicked);
            EXPECT_EQ(clicked, place) << ToUtf8(text);
            Press(VK_RIGHT);
            EXPECT_EQ(CaretX() > x, i < text.size()) << ToUtf8(text) << place;
        }
        EXPECT_EQ(places.size(), text.size() + 1) << ToUtf8(text);
    }
    edit->SetText(L"ab שלום cd");
    DoubleClick(POINT{CaretX() / 2, 22});
    Press(VK_DELETE);
    EXPECT_EQ(Text(), L"ab  cd");
}

TEST_F(RichEditTest, SelectsWhatThePointerOrTheCaretHasPassedOnTheScreen) {
    // Letters written from right to left lie the other way round in the text. Places 3 to 5 cover
    // the two leftmost Hebrew letters, which are the last two of the word, so של stays. From 1 to
    // 5 the whole word goes, because the selection is one stretch of text, from the b to the end
    // of the word.
    const struct {
        std::wstring text;
        size_t from, to;  // places on the screen, from the left
        std::wstring left;
    } cases[] = {
        {L"ab שלום cd", 3, 5, L"ab של cd"}, {L"ab שלום cd", 5, 7, L"ab ום cd"}, {L"ab שלום cd", 7, 5, L"ab ום cd"},
        {L"ab שלום cd", 1, 5, L"a cd"},     {L"好的مرحبا", 2, 4, L"好的مرح"},   {L"שלום", 0, 1, L"שלו"},
    };
    for (const auto& [text, from, to, left] : cases) {
        edit->SetText(text.c_str());
        for (LONG before = INT_MAX; CaretX() < before; Press(VK_LEFT)) before = CaretX();
        std::vector<LONG> places;
        for (size_t i = 0; i <= text.size(); ++i, Press(VK_RIGHT)) places.push_back(CaretX());

        Advance(1000);  // else it is a double click
        Drag(POINT{places[from], 22}, POINT{places[to], 22});
        Press(VK_DELETE);
        EXPECT_EQ(Text(), left) << ToUtf8(text) << from << to;

        // Brings the text back, so that the same stretch can be selected with the keys.
        Control('Z');
        Advance(1000);
        Click(POINT{places[from], 22});
        for (size_t i = from; i != to; i < to ? ++i : --i) PressWith(VK_SHIFT, from < to ? VK_RIGHT : VK_LEFT);
        Press(VK_DELETE);
        EXPECT_EQ(Text(), left) << ToUtf8(text) << from << to;
    }
}

TEST_F(RichEditTest, TextWithCodesBecomesObjects) {
    struct {
        // A code runs from an opening bracket to the next closing one and may hold another opening
        // one, so [a[b] is one object. Empty brackets and a code without an end stay text.
        const wchar_t *text, *shown;
    } cases[] = {
        {L"hi[smile]!", L"hi\xFFFC!"}, {L"a[]b[c]", L"a[]b\xFFFC"},  {L"x[y", L"x[y"},
        {L"[a[b]", L"\xFFFC"},         {L"[a][b]", L"\xFFFC\xFFFC"},
    };
    for (const auto& [text, shown] : cases) {
        edit->SetText(L"");
        InsertRichEditCodeText(edit, text);
        EXPECT_EQ(Text(), shown);
        EXPECT_EQ(Content(), text);
    }
    EXPECT_TRUE(GetRichEditTextWithCodes(edit, 0, 2).isOnlyObjects);
    EXPECT_EQ(GetRichEditTextWithCodes(edit, 1, 2).text, L"[b]");
    EXPECT_EQ(GetRichEditTextWithCodes(edit, 0, 3).objects, 0) << "a range that the text does not have";
}

TEST_F(RichEditTest, ObjectsAreOneCharacterAndTravelAsCodes) {
    Type(L"a");
    InsertCodeObject(edit, L"[smile]");
    InsertTextOleObject(edit, 40, 16, L"@小明");
    Type(L"b");
    EXPECT_EQ(Content(), L"a[smile]@小明b");
    EXPECT_EQ(CountRichEditChar(edit, kObjectCharacter), 2);

    Control('A');
    Control('C');
    EXPECT_EQ(GetDataText(GetClipboardObject()), L"a[smile]@小明b");
    // The code becomes an object again, while @小明 comes back as plain characters.
    Control('V');
    EXPECT_EQ(Text(), L"a\xFFFC@小明b");
    Press(VK_HOME);
    Press(VK_DELETE);
    Press(VK_DELETE);
    EXPECT_EQ(Content(), L"@小明b");
    Control('Z');
    EXPECT_EQ(Content(), L"[smile]@小明b");

    // The object character in a plain string gets its object back, so Content still knows it as
    // [smile].
    edit->SetText(std::wstring(Text(), 0, 2).c_str());  // cut at its end and put back
    EXPECT_EQ(Content(), L"[smile]@");
}

// Text of another program: without an end, in a block that stays its own.
struct ForeignText final : IUnknownImpl<IDataObject> {
    HRESULT GetData(FORMATETC*, STGMEDIUM* medium) override {
        // With the last member of the medium set, ReleaseStgMedium releases this object and leaves
        // the block alone. This reference pays for that.
        AddRef();
        *medium = {TYMED_HGLOBAL, block, static_cast<IDataObject*>(this)};
        return S_OK;
    }
    ~ForeignText() override { GlobalFree(block); }

    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, 3 * sizeof(wchar_t));
};

TEST_F(RichEditTest, PastesNoMoreThanTheBlockHolds) {
    const auto foreign = MakeCounted<ForeignText>();
    // Three characters and no zero after them, so the reader has to go by the size of the block.
    // The second paste needs the block to have outlived the first.
    std::wmemcpy(static_cast<wchar_t*>(GlobalLock(foreign->block)), L"abc", 3);
    SetClipboardObject(foreign);
    Control('V');
    Control('V');
    EXPECT_EQ(Text(), L"abcabc");
    Control('A');
    SetClipboardObject(MakeTextData(L""));
    Control('V');
    EXPECT_EQ(Text(), L"abcabc") << "nothing to paste replaces nothing";
    SetClipboardObject(nullptr);
}

TEST_F(RichEditTest, DroppedTextLandsAtThePointerWithItsCodesAsObjects) {
    Type(L"ab");
    // Just inside the left edge and before the a, while the caret stands after the b.
    Hover(POINT{11, 20});
    Standin::DropText(L"ok[smile]");
    EXPECT_EQ(Text(),
              L"ok\xFFFC"
              L"ab");
    EXPECT_EQ(Content(), L"ok[smile]ab");
}

TEST_F(RichEditTest, ALongCodeIsNoWiderThanItsLimit) {
    InsertCodeObject(edit, L"[a code that is far too long for one object]");
    RECT caret;
    edit->GetCaretRect(&caret);
    // An object is at most 50 wide, and the caret right behind it shows its width.
    EXPECT_EQ(caret.left, RectOf(L"box").left + 50);
}

}  // namespace
