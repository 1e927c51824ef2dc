#pragma once

#include "engine/base/Event.h"
#include "game/core/Singleton.h"

// A message is a small record that says what happened; anyone may listen.
template<class T>
concept IMessage = std::is_class_v<T> && std::is_copy_constructible_v<T>;

// The listeners to one type of message, in order of subscription, for the whole run.
template<class T> class MessageHandlersHolder
{
public:
    template<class... A> EventHandle Subscribe(A&&... listener) { return _handlers.Add(std::forward<A>(listener)...); }
    void Publish(const T& message) { _handlers.Raise(message); }
    bool IsEmpty() const { return _handlers.IsEmpty(); }

private:
    Event<const T&> _handlers;
};

// A subscription. It ends with Dispose, or when this record is destroyed: keep it in a field of the subscriber.
class [[nodiscard]] MessageRegistry
{
public:
    MessageRegistry() = default;
    explicit MessageRegistry(EventHandle handle) : _listening(std::move(handle)) {}
    void Dispose() { _listening.Stop(); }

private:
    Listening _listening;
};

// The game's message bus: typed, synchronous, in order of subscription. An error in a handler ends the publishing and
// reaches the publisher.
//
// Most components use Listen.h. A component that stops listening earlier keeps a registry:
//
//     _heroDiedMessageRegistry = Messenger::Subscribe(*this, &Tomb::OnHeroDied);
class Messenger
{
public:
    template<class Listener, class Owner, IMessage T>
    static MessageRegistry Subscribe(Listener& listener, void (Owner::*handler)(const T&))
    {
        return Subscribe<T>(listener, [&listener, handler](const T& message) { (listener.*handler)(message); });
    }
    template<IMessage T>
    static MessageRegistry Subscribe(const Component& listener, std::function<void(const T&)> handler)
    {
        return MessageRegistry(Singleton::Of<MessageHandlersHolder<T>>().Subscribe(listener, std::move(handler)));
    }
    // For listeners that are not components.
    template<IMessage T> static MessageRegistry Subscribe(std::function<void(const T&)> handler)
    {
        return MessageRegistry(Singleton::Of<MessageHandlersHolder<T>>().Subscribe(std::move(handler)));
    }
    template<IMessage T> static void Publish(const T& message)
    {
        Singleton::Of<MessageHandlersHolder<T>>().Publish(message);
    }
};
