/*
 * Tests how bundles are loaded, pooled, preloaded and dropped, and what relies on them: scripts,
 * the kit's own loader, the version check, images and sound. A recording host stands in for the
 * application and decides where bundles come from and whether they load at once or over frames.
 * Tests make a request, step the loop, then inspect the answers that the fixture has gathered. The
 * music tests switch loading to synchronous, so that a sound source can be examined right after
 * the call that starts it.
 */
#include "app/app_host.h"
#include "app/assets/assets_version_checker.h"
#include "app/assets/loader_utils.h"
#include "app/assets/object_pool_mgr.h"
#include "app/assets/vx_kiln_load.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "app/sound/music_mgr.h"
#include "app/sound/sound_settings.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/time.h"
#include "support/app/app_test.h"
#include "support/sample/sample_file.h"
#include "support/sound/sound_recorder.h"

namespace tarvex::app {
namespace {

using engine::Entity;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr const char* kFire = "/res/tarvex/effect/fire.assetBundles";

// Answers from plain fields that a test may change at any time, and records images and questions
// instead of showing them.
struct TestHost : AppHost {
    LoaderSourceType BundleSource() const override { return source; }
    LoaderAsyncType BundleTiming() const override { return timing; }
    // The comma records the path and then yields null, so callers get no picture. Decoded images
    // end up in the same list, in the order of the requests.
    Ref<ui::Image> CachedImage(const std::string& path) override { return images.push_back(path), nullptr; }
    Ref<ui::Image> DecodeImage(ByteView, const std::string& path) override { return CachedImage(path); }
    void Ask(Question question) override { questions.push_back(std::move(question)); }
    // The path is appended as it is, so `site` has to bring its own trailing slash.
    std::string RemoteFileUrl(const std::string& path) const override { return site + path; }

    LoaderSourceType source = LoaderSourceType::MPQ;
    LoaderAsyncType timing = LoaderAsyncType::ASYNC_ASYNC;
    std::string site;
    std::vector<std::string> images;
    std::vector<Question> questions;
};

class Assets : public test::AppTest {
protected:
    // The scale of 2 and the child give tests something to recognise: one checks that the child
    // came along, another that the scale was reset.
    Assets() {
        AppHost::Install(host);
        PutBundle(kFire, {{"fire.prefab", R"({"name": "Fire", "scale": [2, 2, 2], "children": [{"name": "Smoke"}]})"}});
    }

    // Collects the error and the instance separately, so that a callback that is called twice, or
    // with both, shows up in the counts.
    void Request(const std::string& resName) {
        pool.Load(resName, [this](const LoadError& error, const Ref<Object>& target) {
            if (error) errors.push_back(*error);
            if (target) instances.push_back(As<Entity>(target));
        });
    }

    /// For work on another thread.
    void RunUntil(const std::function<bool()>& done) {
        // Steps of 0 leave the game clock where it is, which matters to tests of time limits.
        // After 30 real seconds the loop gives up, and the expectation that follows fails instead
        // of the test hanging.
        const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (!done() && std::chrono::steady_clock::now() < limit) loop.Step(0);
    }

    Ref<TestHost> host = MakeRef<TestHost>();
    ObjectPoolMgr& pool = ObjectPoolMgr::Instance();
    std::vector<Ref<Entity>> instances;
    std::vector<std::string> errors;
};

// Runs each of its tests under all four combinations of timing; the constructor sets the timing
// before the test body makes its first request.
class Pool : public Assets, public testing::WithParamInterface<LoaderAsyncType> {
protected:
    Pool() { host->timing = GetParam(); }
};

INSTANTIATE_TEST_SUITE_P(Timings, Pool,
                         testing::Values(LoaderAsyncType::ASYNC_ASYNC, LoaderAsyncType::ASYNC_SYNC,
                                         LoaderAsyncType::SYNC_ASYNC, LoaderAsyncType::SYNC_SYNC));

TEST_P(Pool, HandsOutTakesBackAndHandsOutAgain) {
    Request(kFire);
    Request(kFire);
    // Only when both stages are synchronous do the callbacks run inside `Load`; otherwise nothing
    // may arrive before a frame has passed.
    EXPECT_EQ(instances.size(), GetParam() == LoaderAsyncType::SYNC_SYNC ? 2u : 0u);
    RunFrames(3);
    ASSERT_EQ(instances.size(), 2u);
    const Ref<Entity> first = instances[0];
    EXPECT_NE(first, instances[1]);
    EXPECT_TRUE(first->FindChild("Smoke"));
    first->SetParent(nullptr);
    EXPECT_TRUE(first->IsActive());

    // An instance that is destroyed after its release must not be handed out again.
    pool.Release(instances[1].get());
    instances[1]->DestroyNow();
    pool.Release(first.get());
    // The second release of the same instance must not store it twice, or both of the next
    // requests would receive `first`.
    pool.Release(first.get());
    EXPECT_FALSE(first->IsActive());
    Request(kFire);
    Request(kFire);
    // One idle instance was left, so the first request reuses it and the second gets a new one.
    // Neither needs a frame, because the bundle is loaded by now.
    EXPECT_EQ(instances.at(2), first);
    EXPECT_NE(instances.at(3), first);

    // One instance is idle when its entry is removed and the other still in use. The latter comes
    // back to a pool that no longer knows it, and both have to be gone a frame later.
    pool.Release(first.get());
    pool.Remove(kFire);
    pool.Release(instances[3].get());
    RunFrames();
    EXPECT_TRUE(first->IsGone());
    EXPECT_TRUE(instances[3]->IsGone());
}

TEST_P(Pool, AnswersOnceWithAnErrorForWhatIsMissingOrBroken) {
    // The four cases with a name fail at different stages: no file, a file that is no complete
    // bundle, a bundle without the expected asset, and an asset whose JSON breaks off.
    PutResource("/StreamingAssets/Android/cut.assetBundles", "TVXB");
    PutBundle("/empty.assetBundles", {{"other.prefab", "{}"}});
    PutBundle("/bad.assetBundles", {{"bad.prefab", "{"}});
    const std::pair<const char*, const char*> cases[] = {
        {"/none.assetBundles", "mpq:///StreamingAssets/Android/none.assetBundles mpq return null"},
        {"/cut.assetBundles", "/cut.assetBundles AssetBundle == null"},
        {"/empty.assetBundles", "assetBundle.mainAsset.name="},
        {"/bad.assetBundles", "bad.prefab"},
        {"", "mpq return null"},
    };
    for (const auto& [name, error] : cases) {
        errors.clear();
        Request(name);
        RunFrames(4);
        // The second request comes after the first has failed and is answered without another
        // frame. Exactly two errors mean one answer for each request, with the same reason.
        Request(name);
        EXPECT_THAT(errors, ElementsAre(HasSubstr(error), HasSubstr(error)));
    }
    EXPECT_TRUE(instances.empty());

    PutBundle("/none.assetBundles", {{"none.prefab", "{}"}});
    // A failure is remembered with its entry, so the bundle that now exists is found only after
    // the pool has been emptied.
    pool.Dispose();
    Request("/none.assetBundles");
    RunFrames(3);
    EXPECT_EQ(instances.size(), 1u);
    log.Clear();
}

// Callers must get their answer even if the entry they wait for is dropped, and a callback may
// itself empty the pool and ask again. The middle callback stores nothing, so the two instances
// belong to the first request and the nested one.
TEST_P(Pool, AnswersEverybodyWhenEntriesAreRemovedWhileTheyLoad) {
    Request(kFire);
    pool.Remove(kFire);
    pool.Load(kFire, [&](const LoadError&, const Ref<Object>&) {
        pool.Dispose();
        Request(kFire);
    });
    RunFrames(6);
    EXPECT_EQ(instances.size(), 2u);
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Assets, LoadALongListOverSeveralFrames) {
    // Spaces after the braces are valid JSON, so the prefab stays loadable while its size makes
    // the work count. Two such bundles are finished after two frames, and the third needs one
    // more.
    const std::string large = "{}" + std::string(600'000, ' ');
    for (const char* name : {"a", "b", "c"}) {
        const std::string bundle = fmt::format("/{}.assetBundles", name);
        PutBundle(bundle, {{fmt::format("{}.prefab", name), large}});
        Request(bundle);
    }
    RunFrames(2);
    EXPECT_EQ(instances.size(), 2u);
    RunFrames();
    EXPECT_EQ(instances.size(), 3u);
}

TEST_F(Assets, LoadByAddressWhenThePackagesAreNotTheSource) {
    host->source = LoaderSourceType::AB_WWW;
    folder.Write("StreamingAssets/effect/ice.assetBundles",
                 engine::BundleWriter().Add("ice.prefab", AsBytes("{}")).Finish());
    ProjectSystem::SetPathGamAssetsBundle(folder.Path("StreamingAssets"));
    Request("/res/tarvex/effect/ice.assetBundles");
    // The fire bundle exists only in the packages, so with this source it has to fail, and the
    // error names the address that was tried.
    Request(kFire);
    // Waits for the sum, because either request may end in success or failure and their order is
    // open.
    RunUntil([&] { return instances.size() + errors.size() == 2; });
    EXPECT_EQ(instances.size(), 1u);
    EXPECT_THAT(errors, ElementsAre(HasSubstr("StreamingAssets/effect/fire.assetBundles ")));
    log.Clear();
}

TEST_F(Assets, PreloadWithProgressAndAreDroppedByType) {
    for (const std::string name : {"a", "b"}) PutBundle("/" + name + ".assetBundles", {{name + ".prefab", "{}"}});
    // Entered first as a constant, this bundle keeps that type although the later list names it
    // again as `OUR`; that is why it outlives the removal by type below.
    pool.PreLoad(kFire, ObjectPoolType::CONSTANT);
    std::vector<float> progress;
    const auto report = [&](float share) { progress.push_back(share); };
    ObjectPoolMgr::Names names = {"/a.assetBundles", "", kFire, "/b.assetBundles"};
    pool.PreloadResProgress(names, report, ObjectPoolType::OUR);
    RunFrames(3);
    // Only two of the four names count: the empty one is skipped and the fire bundle is already
    // known. Each of the other two therefore adds a half.
    EXPECT_THAT(progress, ElementsAre(0.5f, 1));
    pool.PreloadResProgress(names, report);
    // With nothing left to load, the report of 1 comes within the call.
    EXPECT_THAT(progress, ElementsAre(0.5f, 1, 1));

    // An empty list drops nothing, whereas a list with names drops what it leaves out, constants
    // excepted.
    pool.CheckVerify({});
    EXPECT_TRUE(pool.isContain("/a.assetBundles"));
    pool.CheckVerify({"/b.assetBundles"});
    EXPECT_FALSE(pool.isContain("/a.assetBundles"));
    EXPECT_TRUE(pool.isContain("/b.assetBundles"));
    pool.RemoveType(ObjectPoolType::OUR);
    EXPECT_FALSE(pool.isContain("/b.assetBundles"));
    EXPECT_TRUE(pool.isContain(kFire));
}

TEST_F(Assets, ReachScripts) {
    StartLua();
    TarvexLuaEngine::Lua()->Set("holder", &Entity::Create("Holder"));
    // The callbacks run in later frames, so they leave their results in Lua globals for the checks
    // to read.
    Lua(R"(local pool, name = ObjectPoolMgr.Instance, "/res/tarvex/effect/fire.assetBundles"
           pool:PreloadResProgress({name}, function(share) progress = share end)
           pool:Load(name, function(error, target) failure = error  pool:Release(target) end)
           pool:LoadObjecPoolData(name, function(error, entry)
               entry:ApplyGameObject(holder)
               marker, pooled = holder:Add("ObjectPoolMono"), entry
               marker:setup(entry)
           end, ObjectPoolType.OUR))");
    RunFrames(3);
    EXPECT_TRUE(Lua("return progress == 1 and failure == nil and marker.mObjectPoolData == pooled").Boolean());
    EXPECT_EQ(ObjectPoolData::ObjectPoolRoot().ChildCount(), 1);
    const Entity& holder = *Lua("return holder").As<Entity*>();
    EXPECT_EQ(holder.Name(), kFire);
    // The prefab is scaled by 2, so a scale of 1 shows that applying it to a holder resets the
    // scale.
    EXPECT_THAT(holder.Child(0).LocalScale(), test::IsNear(1, 1, 1));
}

TEST_F(Assets, TakeAScriptsMissingListAsAnEmptyOne) {
    StartLua();
    Lua(R"(local pool = ObjectPoolMgr.Instance
           pool:PreLoad("/res/tarvex/effect/fire.assetBundles", ObjectPoolType.OUR)
           pool:PreloadResProgress(nil, function(share) progress = share end)
           pool:CheckVerify(nil)  pool:Remove(nil)  pool:UnLoadMirror(nil))");
    // No frame has run: an absent list is complete at once, just like an empty one.
    EXPECT_TRUE(Lua("return progress == 1").Boolean());
    EXPECT_TRUE(ObjectPoolMgr::Instance().isContain(kFire));
}

TEST_F(Assets, ShareOneBundleInTheKitAndLoadInTurnInItsQueue) {
    VxKilnAssetBundleLoader::SetLoadType(VxKilnLoadType::MPQ);
    VxKilnABLoadAdapter::SetLoadRootPath("/StreamingAssets/Android");
    std::vector<VxKilnLoadCallBackArg> results;
    const auto load = [&](const char* url) {
        return MakeRef<VxKilnLoad>(url, engine::AssetFilter(), [&](const auto& result) { results.push_back(result); });
    };
    const Ref<VxKilnLoad> stopped = load(kFire);
    stopped->Load();
    // A stopped load must stay silent without harming the next one for the same bundle, so a
    // single result is expected.
    stopped->Stop();
    // The caller's only reference ends with this statement, yet the answer still has to come.
    load(kFire)->Load();
    RunFrames(3);
    ASSERT_EQ(results.size(), 1u);
    EXPECT_TRUE(results[0].IsSuccess());

    VxKilnLoadQueue& queue = VxKilnLoadQueue::Instance();
    for (const char* url : {kFire, "/none.assetBundles", kFire}) queue.Push(load(url));
    queue.StartLoad();
    std::vector<float> progress;
    for (int frame = 0; frame < 3; ++frame) {
        RunFrames();
        queue.Update();
        progress.push_back(queue.GetProgress());
    }
    // The queue finishes one load per frame, failed ones included. The thirds are rounded to two
    // decimals: 1/3 gives 0.33 and 2/3 gives 0.67.
    EXPECT_THAT(progress, ElementsAre(0.33f, 0.67f, 1));
    EXPECT_FALSE(results.at(2).IsSuccess());
    // Result 0 came from the direct load and results 1 to 3 from the queue, so the same bundle
    // object is shared between both ways of loading.
    EXPECT_EQ(results.at(3).assetBundle, results[0].assetBundle);

    VxKilnAssetBundleManager::Instance().UnloadAssetBundle(kFire);
    RunFrames();
    EXPECT_FALSE(VxKilnAssetBundleManager::Instance().ContainsBundle(kFire));
    // A queue that has run dry can be filled and started again, and the unloaded bundle is loaded
    // anew.
    queue.Push(load(kFire));
    queue.StartLoad();
    RunFrames(3);
    EXPECT_TRUE(results.at(4).IsSuccess());
    log.Clear();
}

TEST_F(Assets, OfferARestartOnlyForAnotherVersionAndRememberARefusal) {
    host->site = "file://" + folder.Path("site/");
    folder.Write("http_assets/version.json", R"({"Version": "a1"})");
    // Writes the remote version, runs one check and returns how many questions have been asked so
    // far. The checker's entity exists while it works, so its absence marks the end, also when the
    // check did not start at all.
    const auto check = [&](std::string_view remote, bool force) {
        folder.Write("site/version.json", remote);
        AssetsVersionChecker::checkVersion(force);
        RunUntil([] { return !Entity::Find("AssetsVersionChecker"); });
        return host->questions.size();
    };
    const char* const newer = R"({"Version": "b2"})";
    loop.Step(61);
    EXPECT_EQ(check("[]", false), 0u);
    EXPECT_TRUE(log.Contains("Failed to parse version.json"));
    EXPECT_EQ(check(R"({"Version": "a1"})", false), 0u);
    // The version differs, but no game time has passed since the previous check, so an unforced
    // one asks nothing. After 61 seconds it does.
    EXPECT_EQ(check(newer, false), 0u);
    loop.Step(61);
    ASSERT_EQ(check(newer, false), 1u);
    host->questions[0].onAnswer(false);
    loop.Step(61);
    // The refused version is not offered again, however much time has passed, unless the check is
    // forced.
    EXPECT_EQ(check(newer, false), 1u);
    ASSERT_EQ(check(newer, true), 2u);
    host->questions[1].onAnswer(true);
    EXPECT_TRUE(loop.WantsToQuit());
    log.Clear();
}

TEST_F(Assets, AskForImagesOnlyInsideTheirFolder) {
    PutResource("/ui_edit/res/tarvex/icons/a.jpg", "picture");
    // This picture exists, so the second name is turned down for leaving the folder and not for
    // want of a file.
    PutResource("/ui_edit/res/tarvex/icons/../a.jpg", "picture");
    for (const char* name : {"", "../a", "a"}) {
        LoaderUtils::LoadImage("/icons/", name);
        LoaderUtils::LoadImageDirect("/icons/", name, ".jpg");
    }
    EXPECT_THAT(host->images, ElementsAre("/tarvex/icons/a.png", "mpq:///ui_edit/res/tarvex/icons/a.jpg"));
    // The counted text stops before the name, so it matches the message for any name.
    EXPECT_EQ(log.Count("img load fail use default image. path:/icons/;name:"), 2);
    log.Clear();
}

/// Plays the sample game's own sounds.
class Music : public Assets {
protected:
    // Synchronous loading makes a sound source appear within the call that asks for it.
    Music() {
        host->timing = LoaderAsyncType::SYNC_SYNC;
        Mount(test::SampleFile("download/mpq/game.mpq"));
        engine::Resources::Instance().SetFolder(test::SampleFile("app/resources"));
    }

    // The background source comes first; effects add their sources behind it and take them away
    // when they end.
    std::vector<engine::SoundSource*> Sources() {
        return Entity::Find("MusicMgrInstance")->GetAll<engine::SoundSource>();
    }

    MusicMgr& music = MusicMgr::Instance();
    // Has to follow `music` in this class, because the source is looked up on the manager's
    // entity.
    engine::SoundSource& background = *Sources().front();
};

TEST_F(Music, FollowsTheBackgroundSwitch) {
    music.PlayBackgroundLogin();
    EXPECT_TRUE(background.IsPlaying());
    SoundSettings::SetBackgroundSound(false);
    music.PlayBackgroundLogin();
    EXPECT_FALSE(background.IsPlaying());
    music.PlayBackgroundMusic("music_zhucheng");
    EXPECT_FALSE(background.IsPlaying());
    SoundSettings::SetBackgroundSound(true);
    // The track asked for while the switch was off has been kept, and a name that cannot be loaded
    // does not displace it.
    music.PlayBackgroundMusic("missing");
    EXPECT_TRUE(background.IsPlaying());
    EXPECT_EQ(background.Clip()->Name(), "/res/tarvex/sound/bg/music_zhucheng.assetBundles");
    log.Clear();
}

TEST_F(Music, PlaysEachEffectToItsEndAndOnceAFrame) {
    // A battle's frames are a third as long in real time as on the scaled clock.
    engine::Time::SetScale(3);
    for (int target = 0; target < 3; ++target) music.PlayUIEffectMusic("ui_shibai");
    // Three requests for one effect in a single frame share one source, which makes two with the
    // background.
    EXPECT_EQ(Sources().size(), 2u);
    const float seconds = Sources().back()->Clip()->Length();
    RunSeconds(seconds);
    EXPECT_TRUE(Sources().back()->IsPlaying());
    music.PlayUIEffectMusic("ui_shibai");
    // In a later frame the same effect gets a source of its own, while the first is just about to
    // end.
    EXPECT_EQ(Sources().size(), 3u);
    // Switching the game's sounds off refuses new effects but lets running ones finish: the first
    // source goes after 0.1 seconds, the second only after its full length.
    SoundSettings::SetGameSound(false);
    music.PlayUIEffectMusic("ui_anniu");
    EXPECT_FALSE(music.PlayMusic("common", "ui_shibai"));
    RunSeconds(0.1f);
    EXPECT_EQ(Sources().size(), 2u);
    RunSeconds(seconds);
    EXPECT_EQ(Sources().size(), 1u);
}

TEST_F(Music, IsTurnedDownUnderASpokenLineEvenIfThatIsCutShort) {
    StartLua();
    engine::Time::SetScale(3);
    // The first line is paused from its own start callback and the second runs to its end. Unlike
    // effects, two lines with one name in the same frame get a source each.
    Lua(R"(local play = function(isCut)
               MusicMgr.Instance:PlayMusicLua("common", "ui_shibai", function(seconds, source)
                   length = seconds
                   if isCut then MusicMgr.Instance:PauseMusic(source) end
               end, function() done = (done or 0) + 1 end)
           end
           play(true)
           play(false))");
    EXPECT_NEAR(Lua("return length").Real(), 3.5 * 60 / 90, 0.01);
    EXPECT_EQ(Sources().size(), 3u);
    RunSeconds(2.3f);
    // The length is about 2.33 seconds, so at 2.3 the second line still keeps the background down
    // although the first is gone. At 2.4 the volume is back, and both lines have reported their
    // end.
    EXPECT_FLOAT_EQ(background.Volume(), 0.3f);
    EXPECT_EQ(Sources().size(), 2u);
    RunSeconds(0.1f);
    EXPECT_EQ(background.Volume(), 1);
    EXPECT_EQ(Lua("return done").Real(), 2);
}

TEST_F(Music, IsHeardWholeAndNoLouderForBeingAskedForThrice) {
    // A tone that is as loud at its end as at its start.
    constexpr int16_t kLoudness = 9000;
    const std::vector<int16_t> tone(44100, kLoudness);
    test::SoundRecorder::SaveWav(folder.Path("tone.wav"), tone);
    PutBundle("/res/tarvex/sound/fight/tone.assetBundles", {{"tone.wav", folder.Read("tone.wav")}});
    test::SoundRecorder recorder;
    engine::Time::SetScale(5);
    for (int i = 0; i < 3; ++i) music.PlayFightEffectMusic("tone");
    // Sixty listens of 1/60 make one second, within which the whole tone must be heard in spite of
    // the fivefold clock.
    for (int i = 0; i < 60; ++i) {
        RunFrames();
        recorder.Listen(1.0f / 60);
    }
    const std::vector<int16_t> heard = recorder.Take();
    // The mixer plays everything at half its volume, to leave room for more.
    EXPECT_EQ(std::ranges::count(heard, kLoudness / 2), std::ssize(tone));
    // Three overlapping copies would add up to 13500 instead of 4500.
    EXPECT_EQ(std::ranges::max(heard), kLoudness / 2);
}

}  // namespace
}  // namespace tarvex::app
