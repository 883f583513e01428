// Every page opens with any studio's layouts that have the elements which it needs, leaves their roots in place, and
// keeps what they have in the canvases that it fills.
//
// To add one, give a row to the test of its feature: what it is, its layouts (see `BareLayouts::Layout`), and how it is
// opened from the city. All the layouts of the row must show in the end. Those that it does not list are the sample's.
#include "game/battle/hud/base_battle_ui.h"
#include "game/battle/results/battle_replay_dialog.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/features/formation/deployment/formation_hero_brief_ui.h"
#include "game/features/formation/prepare/battle_prepare_hero_brief_ui.h"
#include "game/features/formation/prepare/pve_battle_prepare_ui.h"
#include "game/features/heroes/detail/hero_equip_strenth_ui.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/skills/tab_ui_main_hero_skill.h"
#include "game/features/profile/broadcast_ui.h"
#include "game/features/profile/buddy_ui.h"
#include "game/features/profile/head_pickers.h"
#include "game/features/profile/player_salary_ui.h"
#include "game/features/profile/player_setting_ui.h"
#include "game/features/profile/player_ui.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/forms/common_formation_buff_ui.h"
#include "game/toolkit/icons/tip_cards.h"
#include "support/client/bare_layouts.h"
#include "support/client/client_hero_list_test.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

// One client runs through all the rows of a test. Each row swaps in its own layouts, opens its
// page, checks it, and is then cleared away so that the next starts from the city again.
class Pages : public test::ClientHeroListTest {
protected:
    using Layout = test::BareLayouts::Layout;
    // The name appears in failures, the layouts are both what is served and what must show, and
    // open runs with the client in the city.
    struct Page {
        const char* name;
        std::vector<Layout> layouts;
        std::function<void()> open;
    };
    // Given to a layout whose page must leave the root where the layout put it. Rows whose page
    // may move the root give no place, or the place where it must end up.
    static constexpr ui::Point2D kOwnPlace = test::BareLayouts::kOwnPlace;

    // Looked up on each call instead of being stored, as the role's data exists only after the
    // game was entered. The sample's role must own hero 1001.
    static Ref<data::HeroData> GuanYu() { return data::CurrentRole().GetHeroByTemplateId(1001); }

    void SetUp() override {
        EnterGame();
        // Comes after EnterGame(), so that the way into the game uses the ordinary resources. The
        // loader and the fixture share one object, which is why a later Serve() takes effect
        // without setting the loader again.
        Resource::SetLoader(Ref<IResourceLoader>(layouts_));
    }

    /// For what is no form.
    void Show(const Ref<ui::DisplayNode>& panel) {
        // Remembered because a change of screens is relied on to close forms only. ExpectToOpen()
        // takes the panel off the stage itself.
        panel_ = panel;
        ui::UIStage::Instance().GetUIAlertLayer()->AddChild(panel);
    }

    // The order within a row matters: serve, open, rest, check, stop serving, clear away. Checking
    // after the cleanup would find nothing, and serving after opening would test the sample's
    // layouts.
    void ExpectToOpen(const std::vector<Page>& pages) {
        for (const Page& page : pages) {
            SCOPED_TRACE(page.name);
            // Must come before open, since pages load their layouts while they are opening.
            layouts_->Serve(page.layouts);
            // An exception becomes a failure of this row alone. The cleanup below still runs, so
            // the remaining pages are tested as well.
            try {
                page.open();
            } catch (const Exception& error) {
                ADD_FAILURE() << error.what();
            }
            // Gives the page time to finish loading and moving, as the checks look at final
            // positions.
            Rest();
            for (const auto& layout : page.layouts) ExpectToShow(layout);
            // Back to the sample's layouts before any screen changes, so that the lobby and the
            // city are not built from the row's.
            layouts_->Serve({});
            // The exchange empties the member first, so a later row that shows a form does not
            // remove this panel a second time.
            if (const auto panel = std::exchange(panel_, {})) panel->RemoveFromParent(true);
            // A change of screens closes whatever is open.
            for (const char* screen : {kLobby, "StateMainMenu"}) {
                // A row that merely opened a form is still in the city. Going by way of the lobby
                // makes the return a real change of screens for it too.
                ScreenViewMgr::Instance().Replace(screen);
                WaitForScreen(screen);
            }
        }
    }

private:
    static void ExpectToShow(const Layout& layout) {
        // Roots are found by their layout's path, so a listed layout that the page never loads is
        // reported here.
        const auto root = Find(layout.path);
        if (!root) {
            ADD_FAILURE() << layout.path << " does not show";
            // Without a root there is no place to compare, and missing badges would only repeat
            // the same failure.
            return;
        }
        // A layout without a place is compared with where it is now, which cannot fail. With
        // kOwnPlace, any shift of the root by the page shows up as a difference.
        const ui::Point2D place(root->X(), root->Y()), wanted = layout.place.value_or(place);
        EXPECT_EQ(std::pair(place.x, place.y), std::pair(wanted.x, wanted.y)) << layout.path;
        // The badges stand for what a studio put inside a canvas that the page fills. A page that
        // empties the canvas before adding its own content fails here.
        for (const std::string& badge : test::BareLayouts::Badges(layout)) EXPECT_TRUE(Find(badge)) << badge;
    }

    // Lives as long as the fixture and is also held by the resource loader.
    const Ref<test::BareLayouts> layouts_ = MakeRef<test::BareLayouts>();
    // Set by Show() alone, so it is null for rows that open a form or a screen.
    Ref<ui::DisplayNode> panel_;
};

TEST_F(Pages, OfTheLordOpen) {
    // A small layout used inside the page of the lord's heads. It has a place, so the page must
    // put it in without moving its root.
    const Layout head{"common/ui_common_zhugong6464", "img_touxiang* img_zg6464djdi lbl_zg6464dj", kOwnPlace};
    // The window around both the friends and their reports. It has no place, so its position is
    // not checked.
    const Layout friends{"mengyou/ui_mengyou_tongyong",
                         "btn_guanbi btn_fanhui tbn_mengyou tbn_zhandou tbn_lueduozhanbao cav_neirong"};
    ExpectToOpen({
        {"the salary",
         {{"tanchuang/ui_tanchuang_mengjiangli",
           "cav_baoxiang+ lbl_huodeshuzi1 lbl_huodeshuzi2 btn_quxiaoanniu tbh_wenzi"}},
         [] {
             // The salary form takes a reference to a PlayerUI. Keeping that object in a Lua
             // global makes sure it outlives this function while the form is being checked.
             Lua("profile = PlayerUI()");
             MakeRef<PlayerSalaryUI>(*ui::Script::Global("_G").Get("profile").To<PlayerUI>())->Show();
         }},
        {"the announcements",
         {{"main/ui_main_gonggao_tongyong", "btn_guanbi btn_fanhui cav_neirongdi+"},
          {"main/ui_main_gonggaoneirong",
           "scl_biaotihuadong scl_neironghuadong img_shang img_xia cav_ggbt tbn_gganniu img_new lbl_biaoti tbh_ggnr "
           "cav_bianxian img_bar"}},
         [] { MakeRef<BroadcastUI>()->Show(); }},
        {"the settings",
         {{"main/ui_main_xitongshezhi001", "btn_guanbi tbn_anniu1 tbn_anniu2 scl_gundongdi"},
          {"main/ui_main_xitongshezhi003", "tbn_anniu lbl_gongneng", kOwnPlace}},
         [] { MakeRef<PlayerSettingUI>()->Show(); }},
        {"the lord's heads",
         {{"main/ui_main_shezhitouxiang",
           "btn_guanbi btn_paizhao btn_bendi img_zj img_zjkuang img_zjjia scl_huadongdi lbl_zi1 lbl_zi"},
          {"main/ui_main_touxiangshuoming", "tbh_shuoming btn_shiyong btn_noshiyong img_touxiang"},
          head},
         [] { MakeRef<PlayerChangeHeadUI>()->Show(); }},
        {"the friends",
         {friends,
          {"mengyou/ui_mengyou_mengyoudandu", "cav_mengyou3 btn_tianjia", kOwnPlace},
          {"mengyou/ui_mengyou_mengyoudandu001", "", kOwnPlace}},
         [] { MakeRef<BuddyUI>()->Show(); }},
        {"the friends' reports",
         {friends,
          {"mengyou/ui_mengyou_zhanbao001", "scl_huadong", kOwnPlace},
          {"mengyou/ui_mengyou_zhanbao003", "lbl_wujiangming1", kOwnPlace}},
         [this] {
             // The form does not open on the reports, so they need a tap. The button belongs to
             // the window, which is in this row, so the tap lands on the bare layout.
             MakeRef<BuddyUI>()->Show();
             Tap("tbn_lueduozhanbao");
         }},
        {"the search for friends",
         {{"mengyou/ui_mengyou_haoyoulibiao", "btn_guanbi btn_fanhui ipt_shuruwenzi btn_sousuoanniu scl_huadongquyu"},
          {"mengyou/ui_mengyou_haoyouliebiao_zhugong", "", kOwnPlace}},
         [this] {
             MakeRef<BuddyUI>()->Show();
             // This button sits in the list of friends, which the row does not name. The tap
             // therefore goes to the sample's version, and just the search itself is bare.
             Tap("btn_tianjia");
         }},
    });
}

TEST_F(Pages, OfTheArmyOpen) {
    // The elements that both briefs of a hero need. It ends in a space because the rows append
    // further names directly.
    const std::string brief =
        "img_leixing lbl_wujiangming cav_wujiangtujian+ tbx_jianjie tbh_zhandoushuxing* cav_xing btn_guanbi ";
    // Shared by the deployment and the buffs, which are two tabs of one window. No place is given,
    // so the window may be moved.
    const Layout window{"buzhen/ui_buzhen_tongyong",
                        "btn_guanbi btn_fanhui tbn_buzhen tbn_zhenfa tbn_huoban tbn_lianzhen cav_neirong img_mask "
                        "img_ditu cav_back cav_beijing"};
    // Opens the tab with the buffs. It is a row of its own and also the first step towards a
    // buff's rise.
    const auto openBuffs = [this] {
        ScreenViewMgr::Instance().NavTo("StateZhenfa");
        Tap("tbn_zhenfa");
    };
    ExpectToOpen({
        {"the deployment",
         {window,
          {"buzhen/ui_buzhen_buzhenxiangqing",
           "cav_genhuan+ cav_bushu btn_zhenfa btn_down img_shiqi tbh_qianjun tbh_zhongjun tbh_houjun tbh_yuanjun "
           "scl_shangpin btn_shangyiye btn_xiayiye cav_suo01 cav_suo02 cav_suo03 cav_shangpin cav_buzhen cav_beijing "
           "lbl_zhandouli02 cav_fight img_qingkong img_save btn_qingkong lbl_zhujunts lbl_yuanjunts img_tianjia "
           "lbl_dengji lbl_title img_sjtx img_genghuantx cav_wj",
           kOwnPlace},
          {"buzhen/ui_buzhen_buzhenxiangqing_wujiang001",
           "btn_wujiang cav_touxiang+ img_leixing lbl_dengji img_jiaobiao cav_zhezhao cav_wujiang", kOwnPlace}},
         [] { ScreenViewMgr::Instance().NavTo("StateZhenfa"); }},
        {"the formation buffs",
         {window,
          {"buzhen/ui_buzhen_zhenfaxiangqing",
           "btn_shengji btn_shiyong img_select lbl_zhenfaming lbl_pinzhi02 lbl_dengji02 tbx_zhenjianjie "
           "tbh_zhenfaxiaoguo* scl_zhenfaliebiao",
           kOwnPlace},
          {"buzhen/ui_buzhen_zhenfaxiangqing_zhenfa001",
           "cav_zhenfayong1+ lbl_yongzhenming01 lbl_yongzhendengji02 img_budui cav_shiyong01 img_shiyongdi01",
           kOwnPlace}},
         openBuffs},
        {"a buff's rise",
         {{"buzhen/ui_buzhen_zhenfashengji",
           "lbl_zhenshengji_name tbh_zhenshengji lbl_dangqiandengji02 lbl_xiayidengji* tbh_shengjiqian* "
           "tbh_shengjihou* img_select lbl_xiaohao02 lbl_yongyou02 img_jinbi* gag_jianghun btn_shengji btn_zidong "
           "scl_zhenfaliebiao cav_sfsjcg cav_zfsjwz img_tx img_yw img_lw*",
           kOwnPlace},
          {"buzhen/ui_buzhen_zhenfashengji_zhenfa001",
           "cav_zhenfa1+ lbl_zhenming01 lbl_zhendengji02 cav_xuanzhong01 img_xuanzhongdi01 img_xuanzhong"}},
         [this, openBuffs] {
             // The window and the list of buffs are not in this row and come from the sample. The
             // button must be tapped there, although the layout of the rise has one of the same
             // name.
             openBuffs();
             Tap("btn_shengji");
         }},
        {"the introduction of a buff",
         {{"common/ui_common_zhenfajianjie",
           "cav_2btn btn_queding_2 btn_quxiao_2 btn_guanbi btn_queding tbx_jianjie tbh_jianjie lbl_zhenfaming "
           "lbl_duoshao lbl_dengji02 cav_tupian+ tbh_zhenfaxiaoguo*"}},
         [] {
             // Relies on the sample's default formation having a buff, which is what the form
             // describes.
             const auto army = data::CurrentFormations().GetDefaultFormation();
             MakeRef<ui::CommonFormationBuffUI>(army->currFormationBuff)->Show();
         }},
        {"a hero's brief on the drill ground",
         {{"buzhen/ui_buzhen_wujiangjianjie", brief + "btn_xiazhen btn_xiangqing"}},
         [] { MakeRef<FormationHeroBriefUI>(GuanYu())->ShowUIDetail({}); }},
        {"a hero's brief before a battle",
         {{"common/ui_common_wujiangjianjie", brief + "btn_queding tbh_tishiwenzi cav_huodewujiang"}},
         [] { MakeRef<BattlePrepareHeroBriefUI>(GuanYu()->heroConfig, 30)->Show(); }},
        {"the armies before a battle",
         {{"zhandou/ui_zhandou_xuanzechuzhanbudui001",
           "btn_guanbi btn_fanhui btn_queding btn_zhandou btn_budui lbl_zhandouli02 lbl_zhenfadangqian lbl_yuanjun1 "
           "lbl_haoyouliebiao img_tianjiaan lbl_dianjixuanze tbn_kuang tbn_budui* img_buduitu* img_shangzhen* "
           "img_yuanjun* lbl_name* cav_chuzhandi cav_zhugongjixuanze cav_zhezhao cav_zgjkuang* cav_shangzhenxuanze* "
           "img_biankuang* img_jineng* tbn_jineng* lbl_jinengname*"}},
         [] { MakeRef<PvEBattlePrepareUI>(PvEBattlePrepareUI::FROM_TYPE_DEF)->Show(); }},
        {"the choice of a lord's skill",
         {{"zhandou/ui_zhandou_xuanzechuzhanbudui002", "btn_guanbi btn_anniu01 btn_anniu02 scl_hddi", kOwnPlace},
          {"zhandou/ui_zhandou_xuanzechuzhanbudui003",
           "img_jineng1 lbl_jinengname2 lbl_dianshu cav_jinengtubiao1 tbn_huandi cav_jineng1", kOwnPlace},
          {"zhandou/ui_zhandou_xuanzechuzhanbudui004", "lbl_mingzi tbx_jianjie lbl_xingshu lbl_celuedian lbl_cd002"}},
         [this] {
             // The form is kept in a variable because the choice of skills is opened by a call on
             // it after it is shown.
             const auto form = MakeRef<PvEBattlePrepareUI>(PvEBattlePrepareUI::FROM_TYPE_DEF);
             form->Show();
             // Opens the choice for the first place, counted from 0.
             form->OpenMasterSkillSelectUI(0);
             // The canvas is part of an entry in the list. Tapping it brings up the description,
             // the third layout, while the other two must still show.
             Tap("cav_jineng1");
         }},
        {"the lord's skills",
         {{"buzhen/ui_buzhen_zhugongji001", "lbl_shuliang cav_neirong+ scl_youhuadong", kOwnPlace},
          {"buzhen/ui_buzhen_zhugongji002",
           "lbl_jinengming lbl_xingshu img_jineng cav_jineng cav_zhugongji cav_zhugongji01", kOwnPlace}},
         [this] {
             // This page is a tab and no form, so nothing would put it on the stage by itself.
             const auto page = MakeRef<TabUIMainHeroSkill>();
             Show(page);
             // Comes after Show(), so that the entries are filled in while the page is already on
             // the stage. The second layout appears only through these entries.
             page->UpdateUI();
         }},
    });
}

TEST_F(Pages, OfTheCampaignOpen) {
    ExpectToOpen({
        {"the map",
         {{"guanka/ui_guanka_xuanze_tongyong",
           "cav_flag cav_beijing cav_select btn_guanbi btn_fanhui btn_easy btn_normal btn_hard cav_select_* lbl_stage "
           "player_head cav_head cav_tongguanbaoxiang btn_tongguanbaoxiang img_guang img_baoxiang* gag_star lbl_tili "
           "lbl_tili2 lbl_xingshujindu lbl_zhang cav_shangyiye btn_shangyiye cav_xiayiye btn_xiayiye scl_xuanguan"}},
         [] { ScreenViewMgr::Instance().NavTo("StatePvE"); }},
        {"a stage",
         {{"guanka/ui_guanka_xinxi",
           "cav_xinxi cav_jiangli btn_guanbi btn_fanhui btn_xiayiye btn_budui img_buduitixing btn_tianjiatili "
           "btn_jiangli btn_goumai btn_saodang btn_tiaozhanta btn_mingrentang img_kechufa lbl_tili lbl_tili2 "
           "lbl_xhtili "
           "tbh_tips lbl_cishu02 lbl_saodangling02 lbl_wanjiaming lbl_jlts lbl_xiaoguanming img_zhongguanming cav_tips "
           "lbl_zhanling_no cav_shouman img_jieshao01 lbl_zhang lbl_yinbi lbl_jingyan lbl_shuaxin02 cav_kaishi "
           "lbl_zhengzhan_no cav_xing tbh_duihua cav_buff img_buff1 cav_difang cav_diao"}},
         [] {
             // The detail screen is opened without arguments and finds its stage in the campaign
             // data. The stage must therefore be loaded and set before the change of screens, and
             // 103 must exist in the sample's tables.
             const auto stage = MakeRef<data::PvEStageData>(data::PveConfigManager::Instance().GetStage(103));
             stage->Load();
             data::CurrentCampaign().SetLastStage(stage);
             ScreenViewMgr::Instance().NavTo("StatePvEDetail");
         }},
        {"a guild's dungeon",
         {{"gonghui/ui_gonghui_tdfuben",
           "btn_guanbi btn_fanhui btn_budui btn_zhandou lbl_jia lbl_lueduoding gag_jingyan lbl_zi* lbl_nan02 img_tu01 "
           "cav_tu* img_zhan* img_dadou cav_touxiang cav_difang cav_diaoluo"}},
         [] {
             // Calls the function as scripts do, with every argument as text: numbers, an empty
             // text, and 'null' for what is absent. The page must open in spite of those gaps.
             Lua("Util.showGuildCopyInfo('1', 'Fort', '', 'dungeon', '1', '60', '1', '9', '60', '1', '40', '2', '3', "
                 "'null', 'null', 'null', '')");
         }},
    });
}

TEST_F(Pages, OfHeroesOpen) {
    // Returns a function for the row instead of opening the tab at once. The hero is looked up
    // when that function runs, by which time the row's layouts are being served.
    const auto openTab = [](int tab) { return [tab] { MakeRef<HeroInfoUI>(GuanYu(), tab)->Show(); }; };
    ExpectToOpen({
        {"a hero's values",
         {{"wujiang/ui_wujiang_xinxi_neirong003",
           "btn_jiajineng btn_jinjiezi btn_yijianqiang btn_shengxingzi btn_jiaxing btn_shangyige btn_xiayige "
           "btn_xiangqing btn_bangzhuwjsx cav_zhangliao lbl_wujiangshuxing_ming lbl_zhandouli2 gag_exp2 img_juexingtx "
           "img_shengji_p img_shengxing_p img_jinjietx* gag_shengxing img_max img_shengxingtxStar cav_shuxinglan "
           "scl_sxgddi scl_yuanfen lbl_sgyf cav_zhuangbeidi cav_yfnrdi cav_bianxian img_bar cav_tou+ cav_yi+ cav_shi+ "
           "cav_wu+ cav_xie+ cav_bao+ cav_toubuc cav_yifuc cavshipinc cav_wuqic cav_xiezic cav_baoc img_toubu img_yifu "
           "img_shipin img_wuqi img_xiezi img_baowu img_mapi btn_equip_* img_xuanzhong* img_taozhuangtx* "
           "img_genghuantx* img_toutx img_yitx img_shitx img_wutx img_xietx img_baotx",
           kOwnPlace}},
         openTab(HeroInfoUI::TAB_HEROVALUE)},
        {"a hero's relations",
         {{"wujiang/ui_wujiang_yuanfen",
           "btn_shangyige btn_xiayige lbl_wujiangname lbl_wujiangmingzi lbl_zhanlizhi cav_zhanlizhi cav_wujiangkapaidi "
           "gag_exp2 cav_chumoquyu scl_yuanfen cav_bianxian img_bar cav_yuanfenren",
           kOwnPlace},
          {"wujiang/ui_wujiang_yuanfen_wujiang",
           "cav_wujiangkuang1 img_vip1 cav_jieyi1 img_xuanzhong lbl_tyjy1 btn_shengji tbb_yuanfen* img_jihuo img_ts",
           ui::Point2D(0, 0)}},
         openTab(HeroInfoUI::TAB_DESTINY)},
        {"a hero's skills",
         {{"wujiang/ui_wujiang_jineng",
           "btn_shangyige btn_xiayige lbl_wujiangmingzi cav_wujiangkapai lbl_zhanlizhi cav_zhanlizhi gag_exp2 "
           "cav_chumoquyu* tbx_wjjs1 tbx_wjjs2 tbx_shuoming lbl_jjdszhi lbl_cdtime scl_jineng4 cav_jineng4 btn_goumai "
           "btn_help cav_beijing lbl_nengli*",
           ui::Point2D(0, 0)}},
         openTab(HeroInfoUI::TAB_SKILL)},
        {"a hero's attendants",
         {{"wujiang/ui_wujiang_yuanfen_suicong",
           "btn_wujiang* btn_mengyoudiwen* btn_chexiaosuicong* btn_resets* btn_an0* tbh_chongzhixiaohao* lbl_jiacheng* "
           "lbl_teshusuicong* lbl_kaiqishuoming* img_pinzhikuang* lbl_suicongm* lbl_zhandou* lbl_guanyufangyu* "
           "tbh_shuoming* cav_wujiangkuang1 cav_haoyoubutoudi*",
           kOwnPlace}},
         openTab(HeroInfoUI::TAB_ACCOMPANY_MAIN)},
        {"a hero's advance",
         {{"wujiang/ui_wujiang_wujiangjinjie",
           "btn_quedingshengxing btn_guanbi btn_dengji btn_jinbi btn_gongxun tbh_xiaoguo01 tbh_xiaoguo02 tbh_shuzi* "
           "lbl_shuzi8 cav_touxiang* lbl_zhensimayi lbl_shensimayi"}},
         [=, this] {
             // The first brackets make the opener and the second run it. The tab itself comes from
             // the sample here, since the row lists just the window that the button opens.
             openTab(HeroInfoUI::TAB_HEROVALUE)();
             Tap("btn_jinjiezi");
         }},
        {"the strengthening of all pieces",
         {{"wujiang/ui_wujiang_yijianqiangzhuang",
           "btn_guanbi btn_yjqz cav_tou+ cav_shi+ cav_yi+ cav_wu+ cav_xie+ cav_bao+ img_* lbl_tishi002 lbl_tishi005"}},
         [] { MakeRef<HeroEquipStrenthUI>(GuanYu())->Show(); }},
        {"the list of heroes",
         {{"wujiang/ui_wujiang_xuanze_wujiang002",
           "cav_wujiang001 lbl_wujiangming lbl_leixing lbl_zhandouli02 cav_zhandouli02 lbl_dengji img_* cav_touxiang+ "
           "cav_daoju*",
           kOwnPlace}},
         [this] { OpenHeroList(); }},
    });
}

TEST_F(Pages, OfEquipmentOpen) {
    // These panels stand beside the card of a piece: they set their own x of -190 but must keep
    // the y that the layout gave them.
    constexpr ui::Point2D kBehindTheCard{-190, kOwnPlace.y};
    // Takes a Lua expression that creates a panel and returns a function that evaluates it and
    // shows the result. The text is copied into that function, which runs long after this call has
    // returned.
    const auto openPanel = [this](const std::string& panel) {
        return [this, panel] {
            // The piece is assigned first, in a statement of its own, so the expression can refer
            // to it. The sample's bag must hold an item 'e2'. The globals keep both objects
            // reachable from Lua while the panel shows.
            Lua("piece = GameDataManager.Instance.equipData:GetItemById('e2') panel = " + panel);
            // The value is a plain node, so it goes through Show(), and ExpectToOpen() takes it
            // away again afterwards.
            Show(ui::Script::Global("_G").Get("panel").As<Ref<ui::DisplayNode>>());
        };
    };
    // What the bag and the smithy have in common. The space at the end separates it from the names
    // that each row adds.
    const std::string shelf = "btn_guanbi btn_fanhui tbn_* img_zhezhao* bag_select img_mask img_select ";
    ExpectToOpen({
        {"the bag",
         {{"beibao/ui_beibao_beibao", shelf + "scl_wupin lbl_beibao lbl_noitem img_baoxiangtx"},
          {"beibao/ui_beibao_item", "cav_jiangli lbl_name lbl_yongyou02 lbl_price cav_price lbl_chushoudanjia02",
           kOwnPlace}},
         [] { ScreenViewMgr::Instance().NavTo("StateBag"); }},
        {"the smithy",
         {{"zhuangbei/ui_zhuangbei_zhuangbei", shelf + "scl_zhuangbei"},
          {"beibao/ui_beibao_zhuangbei", "cav_jiangli lbl_name cav_tbxing lbl_lv lbl_score", kOwnPlace}},
         [] { ScreenViewMgr::Instance().NavTo("StateEquip"); }},
        {"the strengthening of a piece",
         {{"zhuangbei/ui_zhuangbei_zhuangbeiqianghua",
           "btn_qianghua btn_zidongqianghua cav_zbqhwz img_yw img_lw* img_tx lbl_yongyou02 lbl_xuyao02 cav_xing "
           "lbl_dengji* lbl_wuli* lbl_zhili* lbl_zhanli02 img_jiantou*",
           kBehindTheCard}},
         openPanel("EquipQianghua(piece, nil, nil, nil)")},
        {"the reforging of a piece",
         {{"zhuangbei/ui_zhuangbei_zhuangbeichongzhu",
           "cav_zhuangbeishuxing btn_return btn_chongzhu cav_xing lbl_zhushuxing* lbl_zhi* img_jiantou* lbl_yongyou02 "
           "lbl_xuyao02 cav_jinglianshi lbl_chengzhang* gag_chengzhang* cav_chengzhang* cav_zhushuxing02 img_success "
           "img_tx",
           kBehindTheCard}},
         openPanel("EquipChongzhu01(nil, nil, piece)")},
        {"the pieces to choose from",
         {{"zhuangbei/ui_zhuangbei_zhuangbeiliebiaofenlei",
           "btn_guanbi scl_zhuangbeiliebiao lbl_zhuangbeiliebiao img_select tbn_*", kOwnPlace},
          {"zhuangbei/ui_zhuangbei_genghuan_zhuangbei001",
           "cav_wujiang001 lbl_wujiangming cav_zhuangbei+ lbl_zhandouli02 cav_zhahndouli03 lbl_zhuangbeiyu* img_yfzb "
           "tbh_zhushuxing* tbh_fushuxing* btn_dianji img_xuanzhong"}},
         [this, openPanel] {
             // Made by openPanel() and run at once, because a tap has to follow within the same
             // row. This list is for a hero's slot and makes no use of piece.
             openPanel("EquipGengHuanList(true, nil, nil, 2, GameDataManager.Instance.roleData.heroList[0], false)")();
             // The tab must be chosen before the check, which wants the entries of the list as
             // well as its frame.
             Tap("tbn_zhuang");
         }},
        {"a piece's details",
         {{"zhuangbei/ui_zhuangbei_zhuangbeixiangqing", "btn_guanbi tbh_yuanfenwujiang tbh_laiyuan scl_zhuanshu",
           kBehindTheCard}},
         openPanel("EquipXiangqing(piece, nil)")},
        {"a piece's suit",
         {{"zhuangbei/ui_zhuangbei_taozhuang", "lbl_taozhuangming scl_taozhuang scl_xiaoguo", kBehindTheCard},
          {"zhuangbei/ui_zhuangbei_taozhuang_zhuangbei001", "lbl_zhuangbeiming01 img_zhuangbei01 img_kuang*"},
          {"zhuangbei/ui_zhuangbei_taozhuang_zhuangbei002", "lbl_tiaojian05 lbl_shuxing*"}},
         openPanel("EquipTaozhuang(piece, nil)")},
    });
}

TEST_F(Pages, OfBattlesOpen) {
    ExpectToOpen({
        {"the texts of the top strip",
         {{"zhandou/ui_zhandou_labelshow",
           "lbl_time lbl_stage lbl_box cav_time cav_stage cav_box lbl_left_talk lbl_right_talk "
           "lbl_center_talk cav_left_talk cav_right_talk cav_center_talk"}},
         [] { MakeRef<battle::BaseBattleUI>()->Show(); }},
        {"the end of a replay",
         {{"zhandou/ui_zhandou_zhanbao001",
           "btn_guanbi btn_tuichu btn_chakan btn_zaikan btn_tongji cav_wofang+ cav_difang+"},
          {"zhandou/ui_zhandou_zhanbao002",
           "img_jieguo lbl_ming cav_touxiang+ lbl_zhandouli02 lbl_server lbl_server01 cav_wjdi", kOwnPlace},
          {"common/ui_common_zhugong6464", "img_touxiang* lbl_zg6464dj", kOwnPlace}},
         [] {
             // One army is enough, as the same details serve for both sides of the replay. Each
             // side then shows the second layout, filled from this data.
             const auto army = data::CurrentFormations().GetDefaultFormation();
             const auto side = data::FormationDetail::GenerateMyDetailInfo(army);
             MakeRef<battle::BattleReplayDialog>(side, side, true)->Show({}, {});
         }},
        {"the tip of an enemy",
         {{"common/ui_common_tishixinxi",
           "lbl_mingzi lbl_dengji01 lbl_dengji02 cav_tubiao+ cav_jianjie cav_beijing tbx_jianjie", kOwnPlace}},
         [this] { Show(MakeRef<ui::PvEDropItemTip>("A peach", 2, nullptr, "It is ripe.", 3)); }},
    });
}

}  // namespace
}  // namespace tarvex::game
