#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>

// Base of all that references and running tasks may outlive. "Gone" means destroyed as the game sees it: the memory
// stays until the last task on it has ended.
class Kept : public std::enable_shared_from_this<Kept>
{
public:
    virtual ~Kept() = default;
    Kept() = default;
    Kept(const Kept&) = delete;
    Kept& operator=(const Kept&) = delete;

    bool IsGone() const { return _gone; }

    // Grows each time a pool takes the object back. A UseRef from before is then absent.
    uint32_t UseNumber() const { return _use; }

protected:
    bool _gone = false;
    uint32_t _use = 0;
};

// Throws a std::runtime_error that names the type in `function`, the signature of a reference's member.
[[noreturn]] void ThrowAbsent(std::string_view function);

template<class T> class UseRef;

// A checked reference: absent once its object was destroyed. T may be an interface that a component implements. Using
// an absent one throws: the hook or task ends there with a message, and the game goes on.
template<class T> class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object)
    {
        if constexpr (std::is_base_of_v<Kept, T>)
            _kept = object;
        else
            _kept = dynamic_cast<const Kept*>(object);
        if (_kept)
            _life = _kept->weak_from_this();
    }
    Ref(T& object) : Ref(&object) {}
    template<class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get()))
    {
    }
    template<class U>
        requires(std::is_convertible_v<U*, T*>)
    Ref(const UseRef<U>& living) : Ref(static_cast<T*>(living.Get()))  // absent if the use is over
    {
    }

    T* Get() const { return _kept && !_life.expired() && !_kept->IsGone() ? _object : nullptr; }
    T* operator->() const
    {
        T* object = Get();
        return object ? object : (ThrowAbsent(__PRETTY_FUNCTION__), nullptr);
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }

protected:
    T* _object = nullptr;
    const Kept* _kept = nullptr;
    std::weak_ptr<const Kept> _life;
};

// A reference that is also absent when a pool has taken the object back, even if the object is in use again.
template<class T> class UseRef : public Ref<T>
{
public:
    UseRef() = default;
    UseRef(std::nullptr_t) {}
    UseRef(T* object) : Ref<T>(object), _use(this->_kept ? this->_kept->UseNumber() : 0) {}
    UseRef(T& object) : UseRef(&object) {}
    template<class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    UseRef(const UseRef<U>& other) : UseRef(static_cast<T*>(other.Get()))
    {
    }

    T* Get() const
    {
        T* object = Ref<T>::Get();
        return object && this->_kept->UseNumber() == _use ? object : nullptr;
    }
    T* operator->() const
    {
        T* object = Get();
        return object ? object : (ThrowAbsent(__PRETTY_FUNCTION__), nullptr);
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const UseRef& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }

private:
    uint32_t _use = 0;
};
