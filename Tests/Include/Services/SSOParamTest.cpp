/*
 * Feeds launch texts to SSOParam::Parse and compares the whole result, so a field that is set by
 * mistake fails a case just like one that is missing. The texts cover what to open, where to
 * start, toasts, pictures and the mini window's place. What is opened can also depend on the
 * client being online and on a file on disk, which one test arranges for itself.
 */
#include "Client/Answers.h"
#include "Src/Include/Services/SSOParam.h"

#include <gtest/gtest.h>
#include <fstream>

namespace {

struct LaunchCase {
    const wchar_t* text;
    SSOParam expected;
};

// Every field that a text does not name must keep its default.
void Check(std::initializer_list<LaunchCase> cases) {
    for (const auto& [text, expected] : cases) EXPECT_EQ(SSOParam::Parse(text), expected) << ToUtf8(text ? text : L"null");
}

TEST(SSOParam, ReadsWhatToPlay) {
    // The vid ends at its underscore, so x1y2_z gives x1y2. A kloopid wins over a cid, and a sid
    // with a letter in it is dropped while the pid still opens the live program. Decoding differs
    // by key: file is decoded here along with pathencoded=1, localvideo keeps its %20, locallnk
    // and withpayurl are decoded without any flag, and sceneId and miniPayUrl stay encoded.
    Check({
        {L"zelvan://sso/cid=mzc00200abc&vid=x1y2_z&start=30&stag=player.play&trace_id=t-1&scene_id=s%201",
         {.openType = OpenType::Video,
          .vid = L"x1y2",
          .cid = L"mzc00200abc",
          .start = 30,
          .traceId = L"t-1",
          .sceneId = L"s%201",
          .stag = L"player.play"}},
        {L"zelvanex://sso/kloopid=k1&cid=c1&page=loop&cidloop=1&defn=fhd&active=0&activeHome=0",
         {.openType = OpenType::Cover,
          .cid = L"k1",
          .defn = L"fhd",
          .pageLoop = true,
          .cidLoop = true,
          .active = 0,
          .activeHome = false}},
        {L"zelvan://sso/pid=5&sid=123&topid=7", {.openType = OpenType::LiveProgram, .pid = L"5", .sid = L"123", .topId = L"7"}},
        {L"zelvan://sso/sid=12a&pid=5", {.openType = OpenType::LiveProgram, .pid = L"5"}},
        {L"zelvan://playlocal/file=C%3A%5C%E7%89%87.mp4&pathencoded=1&startpos=9",
         {.openType = OpenType::LocalFile, .localFile = L"C:\\片.mp4", .pathEncoded = true, .start = 9, .hasStartPos = true}},
        {L"zelvan://sso/localvideo=D:\\a%20b.mp4&Openlocalfrm=openrighttop&locallnk=D%3A%5Cx.url",
         {.openType = OpenType::LocalFile, .localFile = L"D:\\a%20b.mp4", .localLnk = L"D:\\x.url"}},
        {L"zelvan://sso/fromwhere=a%26b&withpayurl=https%3A%2F%2Fp&minipayurl=https%3A%2F%2Fm&tips=0&showsetting=2&command=12003",
         {.fromWhere = L"a&b",
          .command = 12003,
          .tips = 0,
          .showSetting = 2,
          .miniPayUrl = L"https%3A%2F%2Fm",
          .withPayUrl = L"https://p"}},
    });
}

TEST(SSOParam, FindsNoKeyInsideALongerOne) {
    // topid ends in pid and tvid in vid, so a plain substring search would find a programme or a
    // video that the text does not name.
    Check({
        {L"zelvan://sso/a=1&topid=7&tvid=8", {.tvid = L"8", .topId = L"7"}},
        {L"zelvan://sso/silentlogout=1&prevformat=5", {.prevFormat = 5, .silentLogout = 1}},
        {L"history_feedbackurl=h&openlocal=o", {.openLocal = L"o", .historyFeedbackUrl = L"h"}},
    });
}

TEST(SSOParam, KeepsDefaultsForBrokenTexts) {
    // A lone % is no escape and stays. An empty activeHome counts as false, whereas empty tips and
    // showsetting leave their defaults. Numbers out of range are clamped: audio=-99999999999 ends
    // at INT32_MIN. In the last text vid and cid are both abc, and neither is kept, though start
    // is.
    Check({
        {nullptr, {}},
        {L"", {}},
        {L"zelvan://sso/", {}},
        {L"zelvan://sso/&&==&=&vid=&cid=%&pid", {.openType = OpenType::Cover, .cid = L"%"}},
        {L"zelvan://sso/cachesso=true&trailer=01&stoplast= 1&activeHome=&tips=&showsetting=", {.activeHome = false}},
        {L"zelvan://sso/xjuin=99999999999&login=-9223372036854775808&command=x&audio=-99999999999",
         {.audio = INT32_MIN, .login = UINT32_MAX}},
        {L"vid=abc&cid=abc&start=10", {.start = 10}},
    });
}

TEST(SSOParam, TakesTheStartFromTheFirstPlaceThatHasOne) {
    // A start of -1 counts as none, so startpos supplies the 30; a start of 5 wins over it.
    // hasStartPos tells that startpos was named, even where its value was not used.
    Check({
        {L"start=-1&startpos=30", {.start = 30, .hasStartPos = true}},
        {L"start=5&startpos=30", {.start = 5, .hasStartPos = true}},
        {L"startpos=30", {.start = 30, .hasStartPos = true}},
    });
}

TEST(SSOParam, ReadsToastsAndPictures) {
    // A toast text takes no vid, and 3s is no number, so it gives 0 and not 3. For a picture,
    // everything before &name becomes the first part, and start and vid are not read. A receiver
    // counts only together with a reportLogID.
    Check({
        {L"zelvan://toast/msg=hi there&duration=3&parent=player&vid=a",
         {.isToast = true, .toastMsg = L"hi there", .toastParent = L"player", .toastDuration = 3}},
        {L"zelvan://toast/msg=hi&duration=3s", {.isToast = true, .toastMsg = L"hi", .toastDuration = 0}},
        {L"zelvan://sso/x&name=n&img_url=u&start=5&vid=v", {.imageInfo = {L"zelvan://sso/x", L"n", L"u"}}},
        {L"reportLogID=7&receiver=r", {.reportLogId = L"7", .receiver = L"r"}},
        {L"receiver=r", {}},
    });
}

TEST(SSOParam, PlaysADownloadedVideoWithoutNetwork) {
    const std::string path = testing::TempDir() + "downloaded.zvv";
    // The temporary stream creates the file and closes it at once; an empty file is enough, as
    // only its presence matters here.
    std::ofstream{path};
    const std::wstring there = L"zelvan://sso/vid=a1&localfile=" + FromUtf8(path), gone = L"zelvan://sso/vid=a1&localfile=/none";
    EXPECT_EQ(SSOParam::Parse(there.c_str()).openType, OpenType::Video);
    Standin::SetAnswer(L"GetOnLine", false);
    EXPECT_EQ(SSOParam::Parse(there.c_str()).openType, OpenType::LocalFile);
    EXPECT_EQ(SSOParam::Parse(gone.c_str()).openType, OpenType::Video);
    // With is_encode_video=1 the local file is chosen although nothing exists at that path.
    EXPECT_EQ(SSOParam::Parse((gone + L"&is_encode_video=1").c_str()).openType, OpenType::LocalFile);
}

TEST(SSOParam, ReadsTheMiniWindowsPlace) {
    // Three separators are needed: 1;2;3; has them and its empty last number is 0, while 10;20;300
    // gives an empty rectangle. Text that is no number, like x, also counts as 0, and a fifth
    // number is ignored.
    const std::pair<const wchar_t*, RECT> cases[] = {
        {L"miniModeRect=10;20;300;400", {10, 20, 300, 400}},
        {L"miniModeRect=10;20;300", {}},
        {L"miniModeRect=-10;20;x;400;5", {-10, 20, 0, 400}},
        {L"miniModeRect=1;2;3;", {1, 2, 3, 0}},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(SSOParam::Parse(text).GetMiniModeRect(), expected) << ToUtf8(text);
}

}  // namespace
