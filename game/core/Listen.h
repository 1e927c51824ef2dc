#pragma once

#include "game/core/Messenger.h"

// A component listens until it is destroyed:
//
//     Listen(*this, &Tomb::OnHeroDied);
//     Listen<HeroDiedMessage>(*this, [this](auto&) { Open(); });
//
// To stop earlier, keep the registry of Messenger::Subscribe.
template<IMessage T> void Listen(const Component& listener, std::function<void(const T&)> handler)
{
    Singleton::Of<MessageHandlersHolder<T>>().Subscribe(listener, std::move(handler));
}
template<class Listener, class Owner, IMessage T> void Listen(Listener& listener, void (Owner::*handler)(const T&))
{
    Listen<T>(listener, [&listener, handler](const T& message) { (listener.*handler)(message); });
}
