/*
 * Runs the services of a list as tasks that wait for one another. `RunAll` goes through the list
 * once and gives each `Run` the tasks of the services it needs; `Run` waits for these, then lets
 * `Call` start or refresh the service within its time limit. Failures of a service travel as
 * results, so the others go on and the caller gets one result per service.
 */
#include "sdk/start/Initializer.h"

#include "base/Text.h"
#include "base/Time.h"
#include "base/TypeName.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

Task<GlobalInitializerResult> Initializer::Init(InitializationContext context)
{
    // A call during a running start gets that same task, and its own `context` is dropped. After
    // the end, a new call runs the list again.
    if (!_init || _init.IsDone())
        _init = RunAll(Step::Init, std::move(context));
    return _init;
}

Task<GlobalInitializerResult> Initializer::RunAll(Step step, InitializationContext context)
{
    Results results;
    for (const ServiceInfo& service : _services) {
        bool isIgnored = std::ranges::count(context.ignore, TypeName(*service.type)) > 0;
        results.push_back(Run(service, step, ResultsOfNeeds(service, results), isIgnored));
    }
    // Kept before `results` is moved away. A `Fetch` replaces it too, so `GetRunningInits` then
    // tells about the refresh.
    _latest = results;
    co_return {co_await WhenAll(std::move(results))};
}

std::vector<TaskData> Initializer::GetRunningInits() const
{
    std::vector<TaskData> running;
    // One index fits both lists, since `RunAll` adds one task per service in their order. Before
    // the first run `_latest` is empty.
    for (size_t i = 0; i < _latest.size(); ++i) {
        if (!_latest[i].IsDone())
            running.push_back({TypeName(*_services[i].type), _latest[i]});
    }
    return running;
}

Initializer::Results Initializer::ResultsOfNeeds(const ServiceInfo& service, const Results& results) const
{
    Results needs;
    for (const std::type_info* need : service.needs) {
        size_t place = std::ranges::find(_services, need, &ServiceInfo::type) - _services.begin();
        // `results` holds only the services before this one. For the third service its size is 2:
        // a need at place 1 is found, one at place 2 or later throws. A need that isn't in the
        // list gets the place after the last and throws as well.
        if (place >= results.size())
            throw std::logic_error(fmt::format(
                "{} needs {}, which must stand before it", TypeName(*service.type), TypeName(*need)));
        needs.push_back(results[place]);
    }
    return needs;
}

// The parameters are taken by value because the coroutine can outlive the loop that calls it.
Task<InitializerResult> Initializer::Run(ServiceInfo info, Step step, Results needs, bool isIgnored)
{
    bool isReady = true;
    // Waits for all needs, even after one has failed. A filtered need doesn't count as succeeded,
    // so whoever needs it isn't called.
    for (const Task<InitializerResult>& need : needs)
        isReady &= (co_await need).IsSucceed();

    // Taken after the wait, so `timeSpend` covers the service's own work and not that of its
    // needs.
    double start = Time::RealSinceStart();
    InitializerResult result{
        ErrorCode::DependencyNotInitialized, "Some dependency services has not been initialized"};
    // Comes first, so an ignored service is reported as filtered even if its needs have failed.
    if (isIgnored)
        result = {ErrorCode::Filtered, "Ignore service " + ToLower(NameOf(step))};
    else if (isReady)
        result = co_await Call(info.find(*_context), step, info.timeout);
    result.ServiceName = TypeName(*info.type);
    result.timeSpend = TimeSpan::FromSeconds(Time::RealSinceStart() - start);

    if (result.IsSucceed() || result.IsFiltered())
        ZandorraDebug::LogDebug("INITIALIZER", "Time measurement for {} of {} is {}", NameOf(step),
            result.ServiceName, result.timeSpend.ToString());
    else
        ZandorraDebug::LogError("INITIALIZER", "{} of {} ends with {}: {}", NameOf(step), result.ServiceName,
            NameOf(result.errorCode), result.errorMessage);
    co_return result;
}

Task<InitializerResult> Initializer::Call(Ref<KitService> service, Step step, double timeout)
{
    if (step == Step::Fetch && !service->IsStarted())
        co_return {ErrorCode::NotInitialized, "service has not been initialized"};
    try {
        Task<InitializerResult> call = step == Step::Fetch    ? service->Fetch()
                                       : service->IsStarted() ? service->ReInit()
                                                              : service->Init();
        // Index 1 is the timer. `_isStarted` isn't touched then, so a first start that took too
        // long is tried with `Init` again, not with `ReInit`.
        if (co_await WhenAny(call, Seconds(timeout)) == 1) // none pass while the game is minimized
            co_return {ErrorCode::TimeoutError, "Timeout error"};
        // Only ever switched on: after a failed `ReInit` the service still counts as started and
        // can be fetched.
        service->_isStarted |= call.Result().IsSucceed();
        co_return call.Result();
    } catch (const std::exception& error) {
        co_return {ErrorCode::ExceptionThrowed, error.what()};
    }
}

}
