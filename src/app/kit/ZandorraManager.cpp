#include "app/kit/ZandorraManager.h"

#include "app/GameLog.h"
#include "app/settings/LocalizationManager.h"
#include "app/states/AppStateManager.h"
#include "sdk/account/overlay/ZandorraIdOverlay.h"
#include "sdk/core/CoreService.h"
#include "sdk/events/EventBase.h"
#include "sdk/start/Initializer.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "sdk/texts/Localization.h"
#include "server/RpcManager.h"
#include "server/settings/GameSegmentsManager.h"

namespace Game {

void ZandorraManager::Initialize()
{
    Manager::Initialize();
    _configs->FETCH_COMPLETED.Add(this, &ZandorraManager::OnConfigsFetched);
    _core->MEDIA_SOURCE_UPDATED.Add(this, &ZandorraManager::OnMediaSourceUpdated);
    _texts->CHANGED.Add(this, &ZandorraManager::TellLanguage);
    // The player's sign-in was answered after he had left its windows, or his account was deleted.
    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) {
        if (_rpc->IsConnected() && !_visit.IsRunning())
            _appStates->SwitchToState(AppState::ChangeAccount);
    });
}

// The game is about to go, and nobody would hear any more what becomes of the account.
void ZandorraManager::ClosePages()
{
    _overlay->Close();
    _support->Close();
}

bool ZandorraManager::HasOpenPages() const
{
    return _overlay->IsOpen() || _support->IsOpen();
}

Task<bool> ZandorraManager::InitCore()
{
    bool isStarted = (co_await _initializer->Init()).IsSucceed();
    Log::Info(LogChannel::Core, "Initializer result: {}", isStarted);
    if (isStarted)
        TellLanguage();
    _isInited = isStarted && co_await FetchAll();
    _starts += _isInited;
    INITED.Invoke(_isInited);
    co_return _isInited;
}

// Answers whether the game can go on. It does without the store, but not without the others.
Task<bool> ZandorraManager::FetchAll()
{
    _configs->UpdateCustomFields({}); // from here on it also asks whenever the server has news
    bool isFetched = true;
    for (const InitializerResult& result : (co_await _initializer->Fetch()).results) {
        if (result.IsSucceed())
            continue;
        Log::Info(LogChannel::Core, "Initializer result failed for {} code: {}, message: {}",
            result.ServiceName, NameOf(result.errorCode), result.errorMessage);
        isFetched &= result.errorCode == ErrorCode::StoreAccountDisconnected ||
                     result.errorCode == ErrorCode::StoreInternalError;
    }
    Log::Info(LogChannel::Core, "Initializer fetch: {}", isFetched);
    co_return isFetched;
}

void ZandorraManager::OnConfigsFetched(const ConfigResponse& response)
{
    if (response.success && response.newAbConfig)
        _configs->ApplyAb();
    if (const Nested<AbConfig>& test = _configs->GetAbConfig())
        Apply(*test);
    else
        Log::Info(LogChannel::AbTesting, "AB group is empty");
    if (auto levels = _configs->TryParseConfig<ZandorraLogLevels>("log_levels"))
        GameLog::SetLevels(*levels);
    REMOTE_CONFIGS_FETCHED.Invoke(response.success);
}

void ZandorraManager::Apply(const AbConfig& test)
{
    Log::Info(LogChannel::AbTesting, "AB group: {} {} {} {} {}", test.id, test.groupId, test.characterGroupId,
        test.endUnixTime, test.key);
    if (test.key == "SEGMENTS") {
        if (auto segments = test.TryParseData<SegmentsAbData>())
            _segments->SetAbData(*std::move(segments));
        else
            Log::Warning(LogChannel::AbTesting, "Can't parse segments config");
    }
    AB_CHANGED.Invoke(test);
}

// Gets the configurations anew, because where a player has come from may decide about offers.
void ZandorraManager::OnMediaSourceUpdated()
{
    if (_configs->IsInitialized())
        _configs->FetchConfigs(_configs->GetDefaultCheckContext().customFields);
}

void ZandorraManager::TellLanguage()
{
    std::string code = LanguageToIso6391(_texts->CurrentLanguage());
    _storage->Change([&](CoreLocalData& data) { data.language = code; });
    _kitTexts->SetLanguage(Localization::IsLanguageAvailable(code) ? code : "en");
}

void ZandorraManager::ShowSupport()
{
    _support->ShowFaq();
}

Routine ZandorraManager::ShowOverlay()
{
    OverlayResult result = co_await _overlay->Show();
    if (result.isAccountSwitched)
        _appStates->SwitchToState(AppState::ChangeAccount);
}

}
