using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// The members that scripts can read of a class's objects, by key. Each class has one such table, which it describes as a <see
/// cref="ScriptMembers{T}"/> or along with its <see cref="StoredMembers{T}"/>.
/// </summary>
public class ScriptMembers
{
    private readonly Dictionary<string, Member> _members = [];
    private int _keptCount;

    /// <summary>Starts with the members of a base class. Later ones of the same key take their place.</summary>
    internal ScriptMembers(ScriptMembers? base_)
    {
        if (base_ is null) return;
        foreach ((string key, Member member) in base_._members) _members[key] = member;
        _keptCount = base_._keptCount;
    }

    /// <summary>Reads the member that the key's text names. False when there is none.</summary>
    /// <param name="kept_">The owner's field for the member objects that it keeps. They are made as scripts ask for them.</param>
    public bool TryGet(object owner_, ref object?[]? kept_, object? key_, out object? result_)
    {
        // No member is named by a number, and lists are asked for numbers all the time.
        string? name = key_ as string ?? (key_ is int or long ? null : key_?.ToString());
        if (name is null || !_members.TryGetValue(name, out Member member))
        {
            result_ = null;
            return false;
        }
        if (member.Slot < 0)
        {
            result_ = member.Read(owner_);
            return true;
        }
        result_ = member.Slot < kept_?.Length ? kept_[member.Slot] : null;
        if (result_ is not null || (result_ = member.Read(owner_)) is null) return true;
        // Most views are dropped after one read, so the array only grows as far as it must.
        if (kept_ is null || kept_.Length <= member.Slot) Array.Resize(ref kept_, member.Slot + 1);
        kept_[member.Slot] = result_;
        return true;
    }

    /// <summary>Reads a member of a class that keeps nothing for its members.</summary>
    public bool TryGet(object owner_, object? key_, out object? result_)
    {
        object?[]? kept = null;
        bool found = TryGet(owner_, ref kept, key_, out result_);
        return kept is null ? found : throw new InvalidOperationException($"{key_} is kept by its owner, which passes no field for that");
    }

    /// <summary>Whether scripts that ask the owner for the key get a member.</summary>
    internal bool Has(string key_) => _members.ContainsKey(key_);

    internal void AddRead(string key_, Func<object, object?> read_) => _members[key_] = new Member(read_, -1);

    internal void AddKept(string key_, Func<object, object?> make_) => _members[key_] = new Member(make_, _keptCount++);

    internal void AddAll(ScriptMembers members_)
    {
        foreach ((string key, Member member) in members_._members)
        {
            if (member.Slot < 0) AddRead(key, member.Read);
            else AddKept(key, member.Read);
        }
    }

    /// <param name="Slot">The index among what the owner keeps; -1 for what is read anew each time.</param>
    private readonly record struct Member(Func<object, object?> Read, int Slot);
}

/// <summary>
/// Describes each member that scripts can read of a class once, a line each. The owner's own lookup is one more line over it.
/// <code>
/// public class Door : IScriptInspectable
/// {
///     private static readonly ScriptMembers&lt;Door&gt; _members = new ScriptMembers&lt;Door&gt;()
///         .Value("is_open", door => door.IsOpen)
///         .Settable("color", door => door.Color, (door, value) => door.Color = value)
///         .Function("knock", door => door.Knock)
///         .Callable("guests", door => door.Guests.Count, (door, args) => door.CountGuests(args))
///         .Kept("visitors", door => new VisitorList(door));
///
///     private object?[]? _kept;
///
///     public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, ref _kept, key, out result);
/// }
/// </code>
/// Only values are read anew at each lookup. All others are made at the first one and kept in the array, so that scripts can watch them
/// and compare them; null isn't kept. A class passes the table of its base class to the constructor. One that is also stored puts its
/// table between the lines of its <see cref="StoredMembers{T}"/>.
/// </summary>
public sealed class ScriptMembers<T>(ScriptMembers? base_ = null) : ScriptMembers(base_)
{
    public ScriptMembers<T> Value<TValue>(string key_, Func<T, TValue> get_)
    {
        AddRead(key_, owner => Boxed.Of(get_((T)owner)));
        return this;
    }

    public ScriptMembers<T> Kept(string key_, Func<T, object?> make_)
    {
        AddKept(key_, owner => make_((T)owner));
        return this;
    }

    /// <summary>A value that scripts also write and watch. A kind of <see cref="GetterSetter{T}"/> of its own is one that is Kept.</summary>
    public ScriptMembers<T> Settable<TValue>(
        string key_, Func<T, TValue> get_, Action<T, TValue> set_, string? scope_ = "UX", bool strict_ = true) =>
        Settable(key_, get_, set_, _ => scope_, strict_);

    /// <summary>A value that scripts also write and watch, with the scope that the owner has at the first read.</summary>
    public ScriptMembers<T> Settable<TValue>(
        string key_, Func<T, TValue> get_, Action<T, TValue> set_, Func<T, string?> scope_, bool strict_ = true) =>
        Kept(key_, owner => new GetterSetter<TValue>(() => get_(owner), value => set_(owner, value), scope_(owner), strict_));

    /// <summary>
    /// A method of the owner, with the defaults that it declares. One that evaluates its arguments itself gets the caller's scope and
    /// then the expressions.
    /// </summary>
    public ScriptMembers<T> Function(string key_, Func<T, Delegate> method_, bool evaluateArgs_ = true)
    {
        NativeMethod? shared = null;
        return Kept(key_, owner =>
        {
            if (shared is not null) return new ScriptFunction(owner, shared, shared.DeclaredDefaults, evaluateArgs_, false);
            Delegate function = method_(owner);
            var method = new NativeMethod(function.Method.GetBaseDefinition());
            if (ReferenceEquals(function.Target, owner)) shared = method;
            return new ScriptFunction(function.Target, method, method.DeclaredDefaults, evaluateArgs_, false);
        });
    }

    /// <summary>
    /// A value that can also be called. The call gets its arguments unevaluated: the caller's scope, and then the expressions.
    /// </summary>
    public ScriptMembers<T> Callable<TValue>(string key_, Func<T, TValue> get_, Func<T, object?[], object?> call_) =>
        Kept(key_, owner => new InvokableGetter(args => call_(owner, args), () => Boxed.Of(get_(owner)), false));
}
