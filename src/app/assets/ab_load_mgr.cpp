#include "app/assets/ab_load_mgr.h"

#include "app/app_host.h"
#include "app/assets/bundle_request.h"
#include "app/kiln_singleton.h"
#include "app/project_system.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "platform/engine/waits.h"

namespace tarvex::app {
namespace {

constexpr const char* kPackagedBundles = "mpq:///StreamingAssets/Android";

bool isUseMPQ() {
    return AppHost::Instance().BundleSource() == LoaderSourceType::MPQ;
}

bool isAsyncAB() {
    const LoaderAsyncType timing = AppHost::Instance().BundleTiming();
    return timing == LoaderAsyncType::ASYNC_ASYNC || timing == LoaderAsyncType::ASYNC_SYNC;
}

bool IsAsyncAsset() {
    const LoaderAsyncType timing = AppHost::Instance().BundleTiming();
    return timing == LoaderAsyncType::ASYNC_ASYNC || timing == LoaderAsyncType::SYNC_ASYNC;
}

/// Spreads the loading of objects over frames, so that a battle's figures do not all load in one. A bundle that is
/// larger than a frame's share still loads whole.
class FrameShare final : public Object {
public:
    /// Some seven figures.
    static constexpr size_t kBytes = 1'000'000;

    static FrameShare& Instance() { return Singleton<FrameShare>::Get(); }

    /// False once this frame has had its share.
    bool Take(size_t bytes) {
        const int64_t now = engine::Time::FrameCount();
        if (std::exchange(frame_, now) != now) taken_ = 0;
        if (taken_ >= kBytes) return false;
        taken_ += bytes;
        return true;
    }

private:
    int64_t frame_ = 0;
    size_t taken_ = 0;
};

/// One request for one object.
struct ABLoaderAssetTask {
    ABLoaderCBArg lcba;
    engine::AssetFilter type;
    ABLoaderCallBack callBack;
};

/// Takes the object out of the task's bundle, if it has one, and answers.
Routine LoadAsset(ABLoaderAssetTask task) {
    ABLoaderCBArg& lcba = task.lcba;
    if (!task.callBack) {
        EngineLog::Error(fmt::format("LoadAsset resName = {},callback is null .", lcba.resName));
        co_return;
    }
    if (lcba.assetBundle) {
        const bool async = IsAsyncAsset();
        const Ref<engine::Deferred<engine::Asset>> request = lcba.assetBundle->LoadLater(lcba.fileName, task.type);
        // To ask whether the request is done is to have it load.
        const auto load = [&] { return FrameShare::Instance().Take(lcba.assetBundle->Size()) && request->IsDone(); };
        if (async) co_await WaitUntil(load);
        lcba.asset = request->Result();
        if (request->Error()) {
            lcba.error = request->Error();
            EngineLog::Error(*lcba.error);
        } else if (!lcba.asset) {
            const std::string problem =
                async ? "dosen't contain " + lcba.resName + "  ." : "Load" + lcba.resName + " failure .";
            lcba.error = fmt::format("assetBundle.mainAsset.name={}, {}", lcba.assetBundle->Name(), problem);
        }
    }
    task.callBack(lcba);
}

}  // namespace

/// One bundle, and the requests that wait for it.
class ABLoaderAssetBundle final : public Object {
public:
    explicit ABLoaderAssetBundle(std::string resName) : resName_(std::move(resName)) {}

    void Load(ABLoaderAssetTask task) {
        tasks_.push_back(std::move(task));
        if (!std::exchange(isInLoading_, true)) {
            ABLoadMgr::Instance().StartRoutine(LoadAB(RefTo(this)));
        } else if (isLoaded_) {
            RunTasks();
        }
    }

private:
    /// The path or address that is really read.
    std::string ResName() const {
        if (isUseMPQ()) return kPackagedBundles + resName_;
        const std::string& folder = ProjectSystem::PathGamAssetsBundle();
        const std::string name =
            Contains(folder, "StreamingAssets") ? ReplaceAll(resName_, "/res/tarvex", "") : resName_;
        return ReplaceAll(folder + name, "\\", "/");
    }

    // Holds the loader, since an answer may have the manager forget it.
    static Routine LoadAB(Ref<ABLoaderAssetBundle> self) {
        const std::string path = self->ResName();
        const Ref<BundleRequest> request =
            isUseMPQ() ? BundleRequest::FromResource(path, isAsyncAB()) : BundleRequest::FromUrl(path);
        if (!request->IsDone()) co_await engine::WaitFor(request);
        self->bundle_ = request->Result();
        if (!self->bundle_) self->error_ = ReportFailure(*request, path);
        self->isLoaded_ = true;
        self->RunTasks();
    }

    /// Logs it, and gives the error for those who asked.
    static std::string ReportFailure(const BundleRequest& request, const std::string& path) {
        const bool missing = request.GetFault() == BundleRequest::Fault::Missing;
        if (missing && isAsyncAB()) {
            EngineLog::Error("MPQ KilnDriver.KilnInstance.LoadAssetBundle failure url " + path);
        }
        if (isUseMPQ()) Debuger::Log("MPQ cant't load ResName = " + path);
        if (missing) return path + " mpq return null";

        EngineLog::Error(*request.Error());
        const bool broken = request.GetFault() == BundleRequest::Fault::Broken;
        return path + (broken ? " AssetBundle == null" : " " + *request.Error());
    }

    void RunTasks() {
        while (!tasks_.empty()) {
            ABLoaderAssetTask task = std::move(tasks_.front());
            tasks_.pop_front();
            task.lcba.assetBundle = bundle_;
            task.lcba.error = error_;
            ABLoadMgr::Instance().StartRoutine(LoadAsset(std::move(task)));
        }
    }

    std::string resName_;
    std::deque<ABLoaderAssetTask> tasks_;
    Ref<engine::Bundle> bundle_;
    std::optional<std::string> error_;
    bool isInLoading_ = false;
    bool isLoaded_ = false;
};

ABLoadMgr& ABLoadMgr::Instance() {
    // It outlives scenes: its routines would die with it, and those who had asked would wait forever.
    return PersistentComponent<ABLoadMgr>("ABLoadMgr");
}

void ABLoadMgr::LoadRes(const std::string& resName, engine::AssetFilter type, ABLoaderCallBack callBack) {
    Load(resName, BundleObjectName(resName), std::move(type), std::move(callBack));
}

void ABLoadMgr::Load(const std::string& resName, const std::string& fileName, engine::AssetFilter type,
                     ABLoaderCallBack callBack) {
    if (!resABPool_.ContainsKey(resName)) resABPool_.Put(resName, MakeRef<ABLoaderAssetBundle>(resName));
    const Ref<ABLoaderAssetBundle> loader = resABPool_.At(resName);
    loader->Load({{.resName = resName, .fileName = fileName}, std::move(type), std::move(callBack)});
}

}  // namespace tarvex::app
