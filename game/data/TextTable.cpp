/*
 * Turns a text key into the words of the current language. A lookup asks the loaded table first,
 * then a fixed list compiled into the program, and last gives the key itself in brackets. The row
 * is chosen before the language, so a row that has nothing in the current language gives an empty
 * text and no other row or language is tried. The language is read anew at each lookup.
 */
#include "game/data/TextTable.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/core/Language.h"

namespace {

// Rows name their members in the order in which TextData declares them, as C++ demands of
// designated initializers: sc would go between en and tc. A member that isn't named stays an empty
// string, and Get returns it as such: "UI_Confirm" in French is "". Nothing tests this list for
// repeated keys as loading does for a table; the search stops at the first match, so a second row
// with the same Index would never be seen. The strings are built when the program starts, so
// initializers of globals in other files can't count on them.
const TextData BuiltIn[] = {
    {.Index = "TOUCHTOCONTINUE",
     .kr = "TOUCH TO CONTINUE",
     .en = "TOUCH TO CONTINUE",
     .tc = "觸摸繼續",
     .jp = "TOUCH TO CONTINUE"},
    {.Index = "login_title", .kr = "로그인", .en = "Login", .tc = "登入", .jp = "ログイン"},
    {.Index = "UI_Login_Fail", .kr = "로그인 실패", .en = "Login Fail", .tc = "登入失敗", .jp = "ログイン失敗"},
    {.Index = "UI_Confirm", .kr = "확인", .en = "Confirm", .tc = "確認", .jp = "確認"},
    {.Index = "UI_Account_Certification_Fail",
     .kr = "계정 인증 실패",
     .en = "Failed Account Verification",
     .tc = "帳戶驗證失敗",
     .jp = "アカウント認証失敗"},
    {.Index = "UI_MultiDevice_Title",
     .kr = "경고",
     .en = "Connection information",
     .tc = "連線訊息",
     .jp = "警告"},
    {.Index = "UI_MultiDevice_Content",
     .kr = "다른 기기에서 접속했습니다.\n접속을 종료합니다.",
     .en = "You are connected from another device.\nThe connection will be terminated.",
     .tc = "您已從另一台裝置連線。連線將被終止。",
     .jp = "他のデバイスからアクセスがありました。\n接続を終了します。"},
    {.Index = "UI_Login_Fail_Downstime_Title",
     .kr = "점검 안내",
     .en = "Maintenance information",
     .tc = "維修資訊",
     .jp = "メンテナンスのお知らせ"},
    {.Index = "UI_Login_Fail_Downstime_Content",
     .kr = "현재 점검 중입니다.\n자세한 내용은 커뮤니티에서 확인해 주세요.",
     .en = "Currently under maintenance. Please check the community for more details.",
     .tc = "目前正在維護中。請查看社區以了解更多詳情。",
     .jp = "現在メンテナンス中です。\n詳細はコミュニティでご確認ください。"},
    {.Index = "UI_Login_Fail_Version_Title",
     .kr = "업데이트 안내",
     .en = "Update information",
     .tc = "更新訊息",
     .jp = "アップデートのお知らせ"},
    {.Index = "UI_Login_Fail_Version_Content",
     .kr = "앱이 업데이트 되었습니다.\n마켓에서 최신 앱으로 업데이트 해주세요.",
     .en = "The app has been updated.\nPlease update to the latest app from the market.",
     .tc = "該應用程式已更新。 \n請更新至市場上的最新應用程式。",
     .jp = "アプリがアップデートされました。\nマーケットで最新のアプリにアップデートしてください。"},
    {.Index = "UI_Login_Terms_Title",
     .kr = "이용약관",
     .en = "Terms of Service",
     .tc = "服務條款",
     .jp = "利用規約"},
    // The ages differ: each country has its own.
    {.Index = "UI_Login_Terms_Age",
     .kr = "15세 이상입니다. <color=#FC3D86>[필수]</color>",
     .en = "I am 12 years or older. <color=#FC3D86>[Required]</color>",
     .tc = "我已滿 12 歲。<color=#FC3D86>[必填]</color>",
     .jp = "12歳以上です。<color=#FC3D86>[必須]</color>"},
    {.Index = "UI_Login_Terms_Service",
     .kr = "서비스 이용 약관 <color=#FC3D86>[필수]</color>",
     .en = "Terms of Service Agreement <color=#FC3D86>[Required]</color>",
     .tc = "服務條款同意書 <color=#FC3D86>[必填]</color>",
     .jp = "サービス利用規約 <color=#FC3D86>[必須]</color>"},
    {.Index = "UI_Login_Terms_Notification",
     .kr = "광고성 알림 수신 동의 <color=#6B6183>[선택]</color>",
     .en = "Promotional Notifications <color=#6B6183>[Optional]</color>",
     .tc = "廣告性通知 <color=#6B6183>[選填]</color>",
     .jp = "広告通知の受信に同意 <color=#6B6183>[任意]</color>"},
    {.Index = "UI_Login_Terms_Notification_Night",
     .kr = "야간 광고성 알림 수신 동의 <color=#6B6183>[선택]</color>",
     .en = "Nighttime Promotional Notifications <color=#6B6183>[Optional]</color>",
     .tc = "夜間廣告性通知 <color=#6B6183>[選填]</color>",
     .jp = "夜間の広告通知の受信に同意 <color=#6B6183>[任意]</color>"},
    {.Index = "UI_Login_Terms_Agree",
     .kr = "위 내용에 모두 동의합니다.",
     .en = "Agree to all of the above.",
     .tc = "同意以上所有條款。",
     .jp = "上記の内容にすべて同意します。"},
    {.Index = "UI_Login_Terms_GameStart",
     .kr = "게임 시작",
     .en = "Start Game",
     .tc = "開始遊戲",
     .jp = "ゲーム開始"},
    // {0} is the moment of the consent, as "yyyy.MM.dd HH:mm".
    {.Index = "UI_Push_Normal_Agree",
     .kr = "[Galvorne] {0} 광고성 알림 수신에 동의하셨습니다.",
     .en = "[Galvorne] {0}\nYou have agreed to receive promotional notifications.",
     .tc = "【Galvorne】 {0} 您已同意接收廣告性通知。",
     .jp = "[Galvorne]\n{0}の広告通知の受信に同意しました。"},
    {.Index = "UI_Push_Night_Agree",
     .kr = "[Galvorne] {0} 야간 광고성 알림 수신에 동의하셨습니다.",
     .en = "[Galvorne] {0}\nYou have agreed to receive nighttime promotional notifications.",
     .tc = "【Galvorne】 {0} 您已同意接收夜間廣告性通知。",
     .jp = "[Galvorne]\n{0}の夜間広告通知の受信に同意しました。"},
    {.Index = "UI_Start_Fail_Content",
     .kr = "학원에 연결할 수 없습니다. 네트워크를 확인한 뒤 다시 시도해 주세요.",
     .en = "The academy cannot be reached.\nPlease check your connection and try again.",
     .tc = "無法連線到學園。\n請確認網路連線後再試一次。",
     .jp = "学園に接続できません。\n通信環境を確認して、もう一度お試しください。"},
    {.Index = "UI_Start_Full_Content",
     .kr = "기기의 저장 공간이 부족하거나 저장할 수 없습니다.\n공간을 확보한 뒤 다시 시도해 주세요.",
     .en = "This device has too little room left, or can't be written to.\nPlease free some space and try again.",
     .tc = "裝置空間不足或無法寫入。\n請釋放一些空間後再試一次。",
     .jp = "端末の空き容量が足りないか、保存できません。\n空き容量を増やして、もう一度お試しください。"},
    {.Index = "UI_Start_Broken_Content",
     .kr = "게임을 시작하는 중에 문제가 생겼습니다.\n잠시 후 다시 시도해 주세요.",
     .en = "Something went wrong while starting.\nPlease try again in a moment.",
     .tc = "啟動時發生問題。\n請稍後再試一次。",
     .jp = "起動中に問題が発生しました。\nしばらくしてから、もう一度お試しください。"},
    {.Index = "UI_Start_Download",
     .kr = "게임 데이터를 내려받는 중",
     .en = "Downloading the academy",
     .tc = "正在下載遊戲資料",
     .jp = "ゲームデータをダウンロード中"},
    {.Index = "UI_Start_Retry", .kr = "다시 시도", .en = "Try again", .tc = "重試", .jp = "再試行"},
    {.Index = "UI_Start_Quit", .kr = "종료", .en = "Quit", .tc = "離開", .jp = "終了"},
    {.Index = "UI_Login_Terms_View", .kr = "약관", .en = "Terms", .tc = "查看條款", .jp = "利用規約"},
    {.Index = "UI_Login_Terms_Page",
     .kr = "약관 페이지: {0}",
     .en = "Terms page: {0}",
     .tc = "條款頁面：{0}",
     .jp = "利用規約ページ：{0}"},
    {.Index = "UI_Login_Guest",
     .kr = "게스트로 시작",
     .en = "Play as a guest",
     .tc = "以訪客身分開始",
     .jp = "ゲストではじめる"},
    {.Index = "UI_Login_Logout", .kr = "로그아웃", .en = "Log out", .tc = "登出", .jp = "ログアウト"},
    {.Index = "UI_Login_Logout_Guest",
     .kr = "게스트 계정은 로그아웃하면\n되찾을 수 없습니다.",
     .en = "You play as a guest. If you log out,\nthis account is lost for good.",
     .tc = "訪客帳號登出後\n將無法找回。",
     .jp = "ゲストアカウントは、ログアウトすると\n元に戻せません。"},
    {.Index = "UI_Login_Stay", .kr = "취소", .en = "Stay", .tc = "取消", .jp = "キャンセル"},
    {.Index = "UI_Login_Google",
     .kr = "Google로 계속하기",
     .en = "Continue with Google",
     .tc = "使用 Google 繼續",
     .jp = "Googleで続ける"},
    {.Index = "UI_Login_Apple",
     .kr = "Apple로 계속하기",
     .en = "Continue with Apple",
     .tc = "使用 Apple 繼續",
     .jp = "Appleで続ける"},
    {.Index = "UI_Error_Title", .kr = "오류", .en = "Sorry!", .tc = "發生錯誤", .jp = "エラー"},
    {.Index = "UI_Error_Content",
     .kr = "요청을 처리하지 못했습니다.\n잠시 후 다시 시도해 주세요.",
     .en = "That didn't work.\nPlease try again in a moment.",
     .tc = "無法完成這項操作。\n請稍後再試一次。",
     .jp = "処理を完了できませんでした。\nしばらくしてから、もう一度お試しください。"},
    {.Index = "UI_Error_SignIn",
     .kr = "로그인하지 못했습니다.\n다시 로그인해 주세요.",
     .en = "You could not be signed in.\nPlease try again.",
     .tc = "未能登入。\n請重新登入。",
     .jp = "ログインできませんでした。\nもう一度お試しください。"},
    {.Index = "UI_Error_Tutorial",
     .kr = "튜토리얼이 비정상적으로 처리되었습니다.",
     .en = "The tutorial could not be saved.",
     .tc = "教學進度未能儲存。",
     .jp = "チュートリアルを保存できませんでした。"},
    {.Index = "UI_NetworkError_Title",
     .kr = "연결 끊김",
     .en = "Connection lost",
     .tc = "連線中斷",
     .jp = "通信エラー"},
    {.Index = "UI_NetworkError_Content",
     .kr = "학원과 연결할 수 없습니다.\n네트워크를 확인하고 다시 시도해 주세요.",
     .en = "The academy can't hear you right now.\nCheck your connection and try again.",
     .tc = "目前無法與學園連線。\n請檢查網路後再試一次。",
     .jp = "学園と通信できません。\n接続を確認して、もう一度お試しください。"},
};

// Gives a reference into the row that was passed, without a copy, so the row must outlive the
// result. A temporary TextData would leave it dangling.
const std::string& InLanguage(const TextData& text, eSystemLanguage language) {
    switch (language) {
    case eSystemLanguage::Korean: return text.kr;
    case eSystemLanguage::Chinese:
    // Plain Chinese is read as the simplified script; tc is reached by ChineseTraditional alone. A
    // table with 好 under sc and 好的 under tc therefore answers Chinese with 好.
    case eSystemLanguage::ChineseSimplified: return text.sc;
    case eSystemLanguage::ChineseTraditional: return text.tc;
    case eSystemLanguage::Japanese: return text.jp;
    case eSystemLanguage::Spanish: return text.es;
    case eSystemLanguage::French: return text.fr;
    case eSystemLanguage::German: return text.de;
    // Besides English this takes every value without a case of its own, also a number cast to the
    // enum that names no language. An empty member of a language listed above doesn't lead here.
    default: return text.en;
    }
}

}  // namespace

// For example, with a loaded table whose "UI_Confirm" has only the English "OK", English gives
// "OK" and Korean gives "", although the built-in row has a Korean text: the two rows are never
// merged. "login_title", which that table lacks, comes from the built-in list, and "UI_Cancel",
// which neither has, comes back as "[UI_Cancel]". Places such as {0}, color tags and line breaks
// are returned as they stand, so filling them is left to the caller.
std::string TextTable::Get(std::string_view key) {
    // Before the first load the table has no rows and Find gives null, so the built-in list
    // answers. A failed load changes nothing here: the rows from before it go on answering.
    // Outdated rows are found as well, since Find doesn't ask whether the load is completed.
    const TextData* text = Service<TextTable>().Find(key);
    if (!text) {
        // A plain walk through the list, comparing whole keys with their case: "login_title" is
        // found, "Login_Title" isn't.
        const auto* found = std::ranges::find(BuiltIn, key, &TextData::Index);
        // An empty key gets no special treatment: with no row for it, the result is "[]".
        if (found == std::end(BuiltIn)) return "[" + std::string(key) + "]";
        // The iterator of a plain array is a pointer to its element, so from here on both sources
        // are handled alike.
        text = found;
    }
    // The return type makes a copy, so a text that a caller holds survives a later load, but also
    // keeps its old language when CurrentLanguage changes. Whoever shows it must call Get again
    // after a switch.
    return InLanguage(*text, CurrentLanguage.Value());
}

// The span points into the constant array, so it stays valid for the rest of the run, whatever the
// table loads.
std::span<const TextData> TextTable::DefaultTextDatas() { return BuiltIn; }
