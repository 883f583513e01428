/*
 * Takes the player from the channel SDK's sign-in to a chosen game server. Once the form is set
 * up, LoginAndSwitch starts the sign-in, whose answer OnVxSignSuc sends to the login service.
 * OnLoginSuc stores the reply in LoginSession and preselects a server. The enter button then asks
 * for a token, and OnSelectSuc copies server, user id and token into GameSession before the screen
 * loads the game. The labels are drawn from currAccount_ and currServer_, and an empty currServer_
 * also marks a player who has logged out while a request was under way.
 */
#include "game/shell/login/login_ui.h"

#include "app/app_config.h"
#include "app/assets/assets_version_checker.h"
#include "app/lua/lua_event.h"
#include "app/lua/lua_support.h"
#include "app/sdk/sdk_callbacks.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "game/data/notice_data.h"
#include "game/data/texts.h"
#include "game/session/game_session.h"
#include "game/shell/login/state_login.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "platform/device/crash_reporter.h"
#include "platform/engine/services/preferences.h"
#include "ui/core/editor/elements.h"
#include "ui/core/text/rich_text_layer.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

using app::VxSDKWrapper;
using engine::Preferences;

/// "INIT" until the player has answered, then "OK" or "NO".
constexpr const char* kConsent = "agreementSelect";
constexpr float kNoticeGap = 10;
constexpr int kUserAgreement = 1, kPrivacyPolicy = 2;

// Only "OK" counts, so "INIT" and "NO" both stop the player at the enter button.
bool HasConsented() {
    return Preferences::GetString(kConsent) == "OK";
}

// For the first request of the notices. Its failure needs no message, since WithGoodAddress asks
// again before a login or a server choice if there is still no good address.
void Ignore(const std::string&) {}

/// An address with ".txt" is still that of the address document.
bool HasServiceAddress() {
    return !LoginHttpAgent::LoginUrl().empty() && !Contains(LoginHttpAgent::LoginUrl(), ".txt");
}

void ToastFailure(const std::string& text) {
    ui::Toast(text);
}

/// A text, with a title or without.
void ShowAnnounce(std::vector<Value> arguments, std::function<void()> onClosed = {}) {
    // The callback goes last, so its place depends on the text: third after a text and a title,
    // second after a text alone. It is added even without onClosed, and then does nothing.
    arguments.push_back(app::MakeCallback([onClosed = std::move(onClosed)](Arguments) {
        if (onClosed) onClosed();
        return Value();
    }));
    app::LuaSupport::CallLuaClassStaticMethod("script.State.StateLogin.AnnounceUI", "ShowAnnounce", arguments);
}

/// Returns the new height of the pane's content.
float AddNoticeText(ui::UIScrollPan& pane, float height, const std::string& markup, ui::RichTextAnchor anchor) {
    // A blank title or content takes no room, not even the gap.
    if (Trim(markup).empty()) return height;
    const auto box = MakeRef<ui::UETextBoxHtml>();
    box->RichTextLayer()->SetAnchor(anchor).SetWidth(pane.Width()).SetString(ui::UIUtils::FormatHtmlText(markup));
    // The gap comes before each box. From height 0 the first box sits at 10, and if its content is
    // 30 high, 40 is returned and the next box sits at 50.
    box->SetY(height + kNoticeGap);
    pane.GetmContainer()->AddChild(box);
    return box->Y() + box->RichTextLayer()->ContentHeight();
}

}  // namespace

// The current server has a getter alone, so scripts change it through OnServerSelected, which also
// redraws the labels.
void LoginUI::Describe() {
    using T = LoginUI;
    Class<T, VxUIFormBase>("LoginUI")
        .Property("mCurrServer", [](const T& self) { return self.currServer_; })
        .Method("OnServerSelected", &T::OnServerSelected)
        .StaticMethod("GetServerStateIcon", &T::GetServerStateIcon);
}

LoginUI::LoginUI(StateLogin& loginState) : Form("login/ui_login_denglu", kCentred), loginState_(loginState) {
    const ScreenArgs& args = loginState.args;
    if (!args.empty()) switchAccount_ = args[0].As<bool>();
    if (args.size() > 1) loginResult_ = RefTo(args[1].To<app::LoginResultBrief>());
}

// ---- The form ----

void LoginUI::OnInit() {
    OnTap("cav_zibeijing", &OpenChangeAccount);
    OnTap("cav_qubeijing", [this] { OnChangeServer(); });
    OnTap("btn_jinru", [this] { OnBtnLogin(); });
    OnTap("btn_agree", [this] { OnAgreeChange(); });
    OnTap("btn_content", [] { ShowAgreement(kUserAgreement); });
    OnTap("btn_secret", [] { ShowAgreement(kPrivacyPolicy); });
    for (const auto& [name, share] : {std::pair{"cav_gonggao", 1.0f},
                                      {"cav_logo", 1.0f},
                                      {"cav_zibeijing", 0.5f},
                                      {"cav_qubeijing", 0.5f},
                                      {"btn_jinru", 0.5f}}) {
        // Keeps the x of the layout before anything has moved it, because AjustPos works from this
        // value each time.
        placements_.push_back({Get(name), Get(name)->X(), share});
    }

    const std::string channel = VxSDKWrapper::Instance().getCPChannelName();
    SetText("lbl_banben", Msg(ROLE, "version") + app::VersionInfo::version());
    SetText("lbl_banhao", Msg(CONTENT, "banhao_" + channel));
    SetText("lbl_banhao2", Msg(CONTENT, "banhao2_" + channel));
    // No account or server is known yet, so this empties the labels and hides the state icon.
    ResetUI();
    ShowLogo();
    // An answer from an earlier run is kept.
    if (!Preferences::Has(kConsent)) Preferences::SetString(kConsent, "INIT");
    SetShown("img_agree", HasConsented());

    InitVxSDK();
    // Through this event a cleared session also empties the form's own account and server, whoever
    // cleared it.
    Follow(LoginSession::Instance().OnSessionClear, [this] { OnSessionCleared(); });
    // The request outlives the form, and the handler is bound to this, so it must be wrapped in
    // WhileOpen.
    LoginHttpAgent::GetNotices(WhileOpen(std::bind_front(&LoginUI::UpdateNotice, this)), Ignore);
}

void LoginUI::OnShow() {
    Form::OnShow();
    AjustPos();
}

void LoginUI::OnClose() {
    // The SDK wrapper is shared and stays after the form. Since this removes whatever handlers are
    // set, an old form has to close before a new one sets its own.
    VxSDKWrapper& sdk = VxSDKWrapper::Instance();
    sdk.onLoginSuccess = nullptr;
    sdk.onLoginFailed = nullptr;
    Form::OnClose();
}

void LoginUI::ShowLogo() {
    constexpr float kLightScale = 3;
    constexpr ui::Point2D kLightAt{-158, -78};
    if (!app::AppConfig::Instance().GetBool("showLogo")) return SetShown("cav_logo", false);
    const auto light = Get("img_light");
    light->SetScaleX(kLightScale);
    light->SetScaleY(kLightScale);
    light->SetLocation(kLightAt.x, kLightAt.y);
}

void LoginUI::AjustPos() {
    constexpr ui::Point2D kVersionInset{20, 10};
    const ui::Rectangle2D screen = ui::UIStage::Instance().ScreenArea();
    // Computed from the layout's x and not from the present one, so that showing the form again
    // does not add the shift twice. With screen.x at -60, an element laid out at 100 goes to 40
    // for a share of 1, and to 70 for a share of 0.5.
    for (const Placement& placed : placements_) placed.element->SetX(placed.x + screen.x * placed.marginShare);
    const auto version = Get("lbl_banben");
    // Uses the label's width, so the version text must be set before, as OnInit does. With the
    // screen's right edge at 1000 and a width of 150, the label starts at 830.
    version->SetLocation(screen.Right() - version->Width() - kVersionInset.x, screen.y + kVersionInset.y);
}

void LoginUI::ResetUI() {
    SetText("lbl_id", currAccount_);
    // The show id has at least two digits: 7 gives "07" and 112 stays "112", each followed by the
    // text state_582.
    SetText("lbl_qu", currServer_ ? fmt::format("{:02}{}", currServer_->showId, Msg(STATE, "state_582")) : "");
    SetText("lbl_server", currServer_ ? currServer_->Name : "");
    const auto stateIcon = Get<ui::UIImageBox>("img_xin");
    // Hidden here because GetServerStateIcon can show the image but does not hide it.
    if (!currServer_) return stateIcon->SetVisible(false);
    GetServerStateIcon(currServer_->State, *stateIcon);
}

void LoginUI::GetServerStateIcon(int state, ui::UIImageBox& image) {
    constexpr std::array kTiles = {13, 14, 12};
    if (state < 0 || state >= std::ssize(kTiles)) return;
    // The state is the index: 0 gives tile 13, 1 gives 14 and 2 gives 12.
    image.SetImg(kTiles[state]);
    image.SetVisible(true);
}

void LoginUI::UpdateNotice(const data::NoticeData& notice) {
    // Without a list the notices already shown stay, whereas an empty list clears the pane.
    if (!notice.noticeList) return;
    const auto pane = Get<ui::UIScrollPan>("scl_gonggao");
    // Notices can arrive more than once, from OnInit and from WithGoodAddress, so the former boxes
    // go first.
    pane->GetmContainer()->RemoveAllChildren(true);
    float height = 0;
    for (const data::Notice& entry : *notice.noticeList) {
        height = AddNoticeText(*pane, height, std::string(Trim(entry.title)), ui::RichTextAnchor::taCENTER);
        height = AddNoticeText(*pane, height, entry.content, ui::RichTextAnchor::taLEFT);
    }
    // The content is at least as high as the pane, plus two gaps. In a pane of 400, notices of 150
    // give 420 and notices of 900 give 920.
    pane->Initialize(pane->Width(), std::max(height, pane->Height()) + 2 * kNoticeGap, 1, 1);
}

// ---- Signing in ----

void LoginUI::OpenVxLogin() {
    VxSDKWrapper::Instance().Login();
}

void LoginUI::OpenChangeAccount() {
    VxSDKWrapper::Instance().SwitchAccount();
}

void LoginUI::InitVxSDK() {
    VxSDKWrapper& sdk = VxSDKWrapper::Instance();
    // Both handlers are in place before LoginAndSwitch can open the SDK's sign-in, so that its
    // answer finds them.
    sdk.onLoginSuccess = WhileOpen(std::bind_front(&LoginUI::OnVxSignSuc, this));
    sdk.onLoginFailed = WhileOpen(&ToastFailure);
    After(0, [this] { LoginAndSwitch(); });
    app::VoiceCallBack::GetInstance();
}

void LoginUI::LoginAndSwitch() {
    // The flag is used up here, so a later call signs in the ordinary way. When it was set, a
    // result at hand goes straight to OnVxSignSuc, and without one the SDK's account switch opens.
    if (!std::exchange(switchAccount_, false)) return OpenVxLogin();
    if (!loginResult_) return OpenChangeAccount();
    OnVxSignSuc(loginResult_->username, loginResult_->sign, loginResult_->time);
}

void LoginUI::OnVxSignSuc(const std::string& username, const std::string& sign, const std::string& time) {
    Preferences::SetString(kLastLoginName, username);
    device::CrashReporter::SetUserId(username);
    app::AssetsVersionChecker::checkVersion(true);

    // The binding copies the three texts, because the request may have to wait for the address
    // document, long after the caller's references are gone.
    WithGoodAddress(std::bind_front(&LoginHttpAgent::Login, username, sign, time,
                                    WhileOpen(std::bind_front(&LoginUI::OnLoginSuc, this)), WhileOpen(&ToastFailure)));
}

// The request goes out at once, after the notices arrive, or after their failure if a service
// address is known. It is not wrapped itself, so it is sent even if the form has closed meanwhile;
// its handlers, which the callers wrap, then do nothing.
void LoginUI::WithGoodAddress(std::function<void()> request) {
    if (LoginHttpAgent::HasGoodAddress()) return request();
    // Or one address document that was not fetched, or only in part, would spoil every later login.
    LoginHttpAgent::GetNotices(
        [show = WhileOpen(std::bind_front(&LoginUI::UpdateNotice, this)), request](const data::NoticeData& notices) {
            // The same answer brings the notices, which the pane still lacks if the request in
            // OnInit failed.
            show(notices);
            request();
        },
        // Without the notices the player can still log in, and otherwise hears why not.
        [fail = WhileOpen(&ToastFailure), request](const std::string& reason) {
            HasServiceAddress() ? request() : fail(reason);
        });
}

void LoginUI::OnLoginSuc(const std::string& displayUserName, const LoginResponse& response) {
    VxSDKWrapper::Instance().startPush(response.Account);
    const ServerInfos& all = response.TotalServerList;
    const ServerInfos& recent = response.LastLoginedServers;
    // With no server to offer, the session and the form stay as they were.
    if (!all || all->empty()) return Debuger::Log(Msg(STATE, "state_581"));

    // Two names are in play: the session's Account is the one the player sees, while the
    // response's Account is the service's id and becomes AccountMeta.
    LoginSession::Instance().SetData(displayUserName, response.Account, response.SessionId, all, recent);
    // Set before OnServerSelected, which redraws the account label too.
    currAccount_ = displayUserName;
    OnServerSelected(recent && !recent->empty() ? recent->front() : all->front());
    if (!response.Announcement.empty()) ShowAnnouncement(response.Announcement);
}

void LoginUI::OnSessionCleared() {
    currAccount_.clear();
    // Redraws the form, and leaves no server, by which OnSelectSuc knows to ignore a token that is
    // still on its way.
    OnServerSelected({});
}

void LoginUI::OnSDKLogout() {
    // Drops a pending account switch as well, so that the next sign-in is an ordinary one.
    loginResult_ = {};
    switchAccount_ = false;
    OnSessionCleared();
}

void LoginUI::OnSDKSwitchAccount(const Ref<app::LoginResultBrief>& result) {
    loginResult_ = result;
    switchAccount_ = true;
    // The screen has cleared the session just before, which already ran this through the event.
    // Running it again changes nothing.
    OnSessionCleared();
    After(0, [this] { LoginAndSwitch(); });
}

// ---- The player's choices ----

void LoginUI::OnChangeServer() {
    if (!LoginSession::Instance().ServerList) return OpenVxLogin();
    // The script receives the form itself, so that it can report the choice through
    // OnServerSelected.
    app::LuaSupport::CallLuaClassMethod("script.State.StateLogin.VxServerListScrollPan", "Show", Value(this));
}

void LoginUI::OnServerSelected(const Ref<rpc::ServerInfo>& server) {
    currServer_ = server;
    ResetUI();
}

void LoginUI::OnAgreeChange() {
    // The first tap turns "INIT" into "OK", and later ones alternate between "NO" and "OK".
    Preferences::SetString(kConsent, HasConsented() ? "NO" : "OK");
    SetShown("img_agree", HasConsented());
}

void LoginUI::ShowAgreement(int contentId) {
    if (contentId == kUserAgreement) return ShowAnnounce({Msg(CONTENT, "xieyi"), Msg(CONTENT, "usertitle")});
    if (contentId == kPrivacyPolicy) return ShowAnnounce({Msg(CONTENT, "yinsi"), Msg(CONTENT, "secrettitle")});
    ShowAnnounce({std::string(), std::string()});
}

void LoginUI::ShowAnnouncement(const std::string& announcement, std::function<void()> onClosed) {
    ShowAnnounce({announcement}, std::move(onClosed));
}

void LoginUI::OnBtnLogin() {
    const LoginSession& login = LoginSession::Instance();
    // Consent is checked first, so without it the button neither opens the sign-in nor sends a
    // request.
    if (!HasConsented()) return ui::Toast(CONTENT, "notagree");
    if (!login.ServerList) return OpenVxLogin();
    if (!currServer_) return ui::Toast(STATE, "state_580");
    WithGoodAddress(std::bind_front(&LoginHttpAgent::Select, currServer_->ID, login.LoginSessionID,
                                    WhileOpen(std::bind_front(&LoginUI::OnSelectSuc, this)), WhileOpen(&ToastFailure)));
}

void LoginUI::OnSelectSuc(const std::string& token) {
    // The player has logged out meanwhile.
    if (!currServer_) return;
    rpc::GameSession& session = rpc::GameSession::Instance();
    // Server, user id and token must all be set before LoadGame, whose routine connects with this
    // session.
    session.server = currServer_;
    session.uid = LoginSession::Instance().AccountMeta;
    session.token = token;
    device::CrashReporter::SetSceneValue("server", fmt::format("{}{}", currServer_->ID, currServer_->Name));
    loginState_->LoadGame();
}

}  // namespace tarvex::game
