#include "framework/context/MediatorContext.h"

namespace ZandorraSDK {

void MediatorContext::Map(const ServiceClass& mediator, std::shared_ptr<IMediatorProvider> provider)
{
    Unmap(mediator.type);
    _bindings.emplace(mediator.type, Binding{&mediator, std::move(provider)});
}

void MediatorContext::Target(const std::type_info& mediator, std::shared_ptr<IMediatorProvider> provider)
{
    Binding& binding = _bindings.at(mediator);
    auto former = std::exchange(binding.provider, std::move(provider));
    binding.isProvided = false;
    if (former)
        former->UnProvide();
}

void MediatorContext::Unmap(const std::type_info& mediator)
{
    auto binding = _bindings.extract(mediator);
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
    if (provider && !std::exchange(binding.isProvided, true)) {
        injector.Inject(*provider);
        provider->Provide(*mediator);
    }
    return mediator.get();
}

}
