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
    internal ScriptMembers(ScriptMembers? inherited)
    {
        if (inherited is null) return;
        foreach ((string key, Member member) in inherited._members) _members[key] = member;
        _keptCount = inherited._keptCount;
    }

    /// <summary>Reads the member that the key's text names. False when there is none.</summary>
    /// <param name="kept">The owner's field for the member objects that it keeps. They are made as scripts ask for them.</param>
    public bool TryGet(object owner, ref object?[]? kept, object? key, out object? result)
    {
        // No member is named by a number, and lists are asked for numbers all the time.
        string? name = key as string ?? (key is int or long ? null : key?.ToString());
        if (name is null || !_members.TryGetValue(name, out Member member))
        {
            result = null;
            return false;
        }
        if (member.Slot < 0)
        {
            result = member.Read(owner);
            return true;
        }
        result = member.Slot < kept?.Length ? kept[member.Slot] : null;
        if (result is not null || (result = member.Read(owner)) is null) return true;
        // Most views are dropped after one read, so the array only grows as far as it must.
        if (kept is null || kept.Length <= member.Slot) Array.Resize(ref kept, member.Slot + 1);
        kept[member.Slot] = result;
        return true;
    }

    /// <summary>Reads a member of a class that keeps nothing for its members.</summary>
    public bool TryGet(object owner, object? key, out object? result)
    {
        object?[]? kept = null;
        bool found = TryGet(owner, ref kept, key, out result);
        return kept is null ? found : throw new InvalidOperationException($"{key} is kept by its owner, which passes no field for that");
    }

    /// <summary>Whether scripts that ask the owner for the key get a member.</summary>
    internal bool Has(string key) => _members.ContainsKey(key);

    internal void AddRead(string key, Func<object, object?> read) => _members[key] = new Member(read, -1);

    internal void AddKept(string key, Func<object, object?> make) => _members[key] = new Member(make, _keptCount++);

    internal void AddAll(ScriptMembers members)
    {
        foreach ((string key, Member member) in members._members)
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
public sealed class ScriptMembers<T>(ScriptMembers? inherited = null) : ScriptMembers(inherited)
{
    public ScriptMembers<T> Value<TValue>(string key, Func<T, TValue> get)
    {
        AddRead(key, owner => Boxed.Of(get((T)owner)));
        return this;
    }

    public ScriptMembers<T> Kept(string key, Func<T, object?> make)
    {
        AddKept(key, owner => make((T)owner));
        return this;
    }

    /// <summary>A value that scripts also write and watch. A kind of <see cref="GetterSetter{T}"/> of its own is one that is Kept.</summary>
    public ScriptMembers<T> Settable<TValue>(
        string key, Func<T, TValue> get, Action<T, TValue> set, string? scope = "UX", bool strict = true) =>
        Settable(key, get, set, _ => scope, strict);

    /// <summary>A value that scripts also write and watch, with the scope that the owner has at the first read.</summary>
    public ScriptMembers<T> Settable<TValue>(
        string key, Func<T, TValue> get, Action<T, TValue> set, Func<T, string?> scope, bool strict = true) =>
        Kept(key, owner => new GetterSetter<TValue>(() => get(owner), value => set(owner, value), scope(owner), strict));

    /// <summary>
    /// A method of the owner, with the defaults that it declares. One that evaluates its arguments itself gets the caller's scope and
    /// then the expressions.
    /// </summary>
    public ScriptMembers<T> Function(string key, Func<T, Delegate> getMethod, bool evaluateArgs = true)
    {
        NativeMethod? shared = null;
        return Kept(key, owner =>
        {
            if (shared is not null) return new ScriptFunction(owner, shared, shared.DeclaredDefaults, evaluateArgs, false);
            Delegate function = getMethod(owner);
            var method = new NativeMethod(function.Method.GetBaseDefinition());
            if (ReferenceEquals(function.Target, owner)) shared = method;
            return new ScriptFunction(function.Target, method, method.DeclaredDefaults, evaluateArgs, false);
        });
    }

    /// <summary>
    /// A value that can also be called. The call gets its arguments unevaluated: the caller's scope, and then the expressions.
    /// </summary>
    public ScriptMembers<T> Callable<TValue>(string key, Func<T, TValue> get, Func<T, object?[], object?> call) =>
        Kept(key, owner => new InvokableGetter(args => call(owner, args), () => Boxed.Of(get(owner)), false));
}
