using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// The stored members of a class, its own first, then those of its base class, in the order in which they are written. Each class has
/// one such list, made as a <see cref="StoredMembers{T}"/>.
/// </summary>
public abstract class StoredMembers : IEnumerable<StoredMember>
{
    private readonly List<StoredMember> _members = [];
    private readonly bool _joinsBase;
    private NameTable _byName;
    private int _ownCount;

    private protected StoredMembers(StoredMembers? base_, bool joinsBase_, ScriptMembers? script_)
    {
        Script = new ScriptMembers(script_ ?? base_?.Script);
        if (base_ == null) return;
        foreach (StoredMember member in base_) Insert(_members.Count, member);
        if (_joinsBase = joinsBase_) _ownCount = base_._ownCount;
    }

    /// <summary>The members that scripts read: all that have a script key, and those that the list holds for scripts alone.</summary>
    public ScriptMembers Script { get; }

    /// <summary>Hands over each member that is worth storing.</summary>
    public void Serialize(object owner_, ICVMemberSerializer serializer_)
    {
        foreach (StoredMember member in _members) member.Serialize(owner_, serializer_);
    }

    /// <summary>Gives a stored value to the member of that name. False when there is none.</summary>
    public bool Deserialize(object owner_, string member_, object? value_)
    {
        if (!_byName.TryGetValue(member_, NameTable.HashOf(member_), out object? member)) return false;
        ((StoredMember)member!).Set(owner_, value_);
        return true;
    }

    public IEnumerator<StoredMember> GetEnumerator() => _members.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private protected void AddOwn(StoredMember member_)
    {
        int place = _ownCount++;
        while (_joinsBase && place > 0 && IsBefore(member_, _members[place - 1])) place--;
        Insert(place, member_);
        if (member_.ScriptKey != null) Script.AddRead(member_.ScriptKey, member_.Get);
    }

    private static bool IsBefore(StoredMember a_, StoredMember b_) =>
        string.CompareOrdinal(a_.Name.ToLowerInvariant(), b_.Name.ToLowerInvariant()) < 0;

    private void Insert(int index_, StoredMember member_)
    {
        _members.Insert(index_, member_);
        _byName.Set(member_.Name, member_);
    }
}

/// <summary>
/// Describes each stored member of a class once, a line each: the name that stored data keep for good, the key by which scripts read
/// it (if they may), the field, and the value that isn't worth storing (if it isn't the type's own default).
/// <code>
/// public class ProtoList : ProtoNamed
/// {
///     public ListMerge Merge = ListMerge.Prepend;
///     public List&lt;ProtoBase&gt;? ProtoObjects;
///
///     public static new readonly StoredMembers&lt;ProtoList&gt; Stored = new(ProtoNamed.Stored)
///     {
///         { "Merge", "merge", o => ref o.Merge, ListMerge.Prepend },
///         { "ProtoObjects", "proto_objects", o => ref o.ProtoObjects },
///     };
///
///     protected override StoredMembers Members => Stored;
/// }
/// </code>
/// A member that isn't a plain field takes two functions: <c>{ "Id", o => o.Id, (o, value) => o.Id = value }</c>.
/// <see cref="Unless.Never"/> in the last place stores a member always. What scripts can read without its being stored, such as
/// functions, stands among the lines as a <see cref="ScriptMembers{T}"/>. The whole script access of a class and of those derived from it
/// is then <c>Members.Script.TryGet(this, ref _kept, key, out result)</c>.
/// </summary>
/// <param name="joinsBase_">
/// Whether the members are written among those of the base class, by name. So it is where that class only gathers what others share.
/// </param>
/// <param name="script_">The first script members, for a class that hides some members of its base class from scripts.</param>
public sealed class StoredMembers<T>(StoredMembers? base_ = null, bool joinsBase_ = false, ScriptMembers? script_ = null)
    : StoredMembers(base_, joinsBase_, script_) where T : class
{
    public void Add<TValue>(string name_, StoredField<T, TValue> field_, Unless<TValue> unless_ = default) =>
        AddOwn(new StoredMember<T, TValue>(name_, null, field_, unless_));

    public void Add<TValue>(string name_, string scriptKey_, StoredField<T, TValue> field_, Unless<TValue> unless_ = default) =>
        AddOwn(new StoredMember<T, TValue>(name_, scriptKey_, field_, unless_));

    public void Add<TValue>(string name_, Func<T, TValue> get_, Action<T, TValue> set_, Unless<TValue> unless_ = default) =>
        AddOwn(new StoredMember<T, TValue>(name_, null, get_, set_, unless_));

    public void Add<TValue>(
        string name_, string scriptKey_, Func<T, TValue> get_, Action<T, TValue> set_, Unless<TValue> unless_ = default) =>
        AddOwn(new StoredMember<T, TValue>(name_, scriptKey_, get_, set_, unless_));

    public void Add(ScriptMembers<T> members_) => Script.AddAll(members_);
}

/// <summary>Points at a field of an object, for reading and for writing.</summary>
public delegate ref TValue StoredField<in T, TValue>(T owner_);

/// <summary>The value that isn't worth storing: the type's default, a given one, or none at all.</summary>
public readonly struct Unless<TValue>
{
    private readonly TValue _value;
    private readonly bool _never;

    private Unless(TValue value_, bool never_) => (_value, _never) = (value_, never_);

    public bool Holds(TValue value_) => !_never && EqualityComparer<TValue>.Default.Equals(value_, _value);

    public static implicit operator Unless<TValue>(TValue value_) => new(value_, false);

    public static implicit operator Unless<TValue>(Unless never_) => new(default!, true);
}

public enum Unless { Never }
