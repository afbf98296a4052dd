/*
 * Keeps one binding for each mediator class; Get makes the mediator and has its provider give it a
 * view. Providers may call back in here, so the bindings are changed before Provide or UnProvide
 * is called.
 */
#include "framework/context/MediatorContext.h"

namespace ZandorraSDK {

void MediatorContext::Map(const ServiceClass& mediator, std::shared_ptr<IMediatorProvider> provider)
{
    auto former = _bindings.extract(mediator.type);
    _bindings.emplace(mediator.type, Binding{&mediator, std::move(provider)});
    End(std::move(former));
}

void MediatorContext::Target(const std::type_info& mediator, std::shared_ptr<IMediatorProvider> provider)
{
    auto found = _bindings.find(mediator);
    if (found == _bindings.end())
        return;
    // The copy keeps the old provider alive during UnProvide, which is called even if it has not
    // provided yet.
    Binding former = found->second;
    found->second.provider = std::move(provider);
    found->second.isProvided = false;
    if (former.provider)
        former.provider->UnProvide();
}

void MediatorContext::Unmap(const std::type_info& mediator)
{
    End(_bindings.extract(mediator));
}

void MediatorContext::End(Bindings::node_type binding)
{
    if (binding && binding.mapped().provider)
        binding.mapped().provider->UnProvide();
}

Tracked* MediatorContext::Get(const std::type_info& type)
{
    auto found = _bindings.find(type);
    if (found == _bindings.end())
        return nullptr;

    Binding& binding = found->second;
    Injector& injector = _context->GetInjector();
    if (!binding.mediator)
        binding.mediator = injector.Create(*binding.toMake);
    auto mediator = binding.mediator;
    auto provider = binding.provider;
    // Marked before Provide, so that a Get from within doesn't provide again. Without a provider
    // the mark stays off, and one that Target sets later still gets its turn.
    if (provider && !std::exchange(binding.isProvided, true)) {
        injector.Inject(*provider);
        provider->Provide(*mediator);
    }
    std::weak_ptr kept(mediator);
    mediator.reset(); // the last of one that was unmapped while it got its view
    return kept.lock().get();
}

}
