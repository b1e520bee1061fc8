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

    private protected StoredMembers(StoredMembers? inherited, bool joinsBase, ScriptMembers? script)
    {
        Script = new ScriptMembers(script ?? inherited?.Script);
        if (inherited == null) return;
        foreach (StoredMember member in inherited) Insert(_members.Count, member);
        if (_joinsBase = joinsBase) _ownCount = inherited._ownCount;
    }

    /// <summary>The members that scripts read: all that have a script key, and those that the list holds for scripts alone.</summary>
    public ScriptMembers Script { get; }

    /// <summary>Hands over each member that is worth storing.</summary>
    public void Serialize(object owner, ICVMemberSerializer serializer)
    {
        foreach (StoredMember member in _members) member.Serialize(owner, serializer);
    }

    /// <summary>Gives a stored value to the member of that name. False when there is none.</summary>
    public bool Deserialize(object owner, string memberName, object? value)
    {
        if (!_byName.TryGetValue(memberName, NameTable.HashOf(memberName), out object? member)) return false;
        ((StoredMember)member!).Set(owner, value);
        return true;
    }

    public IEnumerator<StoredMember> GetEnumerator() => _members.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private protected void AddOwn(StoredMember member)
    {
        int place = _ownCount++;
        while (_joinsBase && place > 0 && IsBefore(member, _members[place - 1])) place--;
        Insert(place, member);
        if (member.ScriptKey != null) Script.AddRead(member.ScriptKey, member.Get);
    }

    private static bool IsBefore(StoredMember a, StoredMember b) =>
        string.CompareOrdinal(a.Name.ToLowerInvariant(), b.Name.ToLowerInvariant()) < 0;

    private void Insert(int index, StoredMember member)
    {
        _members.Insert(index, member);
        _byName.Set(member.Name, member);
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
/// <param name="joinsBase">
/// Whether the members are written among those of the base class, by name. So it is where that class only gathers what others share.
/// </param>
/// <param name="script">The first script members, for a class that hides some members of its base class from scripts.</param>
public sealed class StoredMembers<T>(StoredMembers? inherited = null, bool joinsBase = false, ScriptMembers? script = null)
    : StoredMembers(inherited, joinsBase, script) where T : class
{
    public void Add<TValue>(string name, StoredField<T, TValue> field, Unless<TValue> unless = default) =>
        AddOwn(new StoredMember<T, TValue>(name, null, field, unless));

    public void Add<TValue>(string name, string scriptKey, StoredField<T, TValue> field, Unless<TValue> unless = default) =>
        AddOwn(new StoredMember<T, TValue>(name, scriptKey, field, unless));

    public void Add<TValue>(string name, Func<T, TValue> get, Action<T, TValue> set, Unless<TValue> unless = default) =>
        AddOwn(new StoredMember<T, TValue>(name, null, get, set, unless));

    public void Add<TValue>(
        string name, string scriptKey, Func<T, TValue> get, Action<T, TValue> set, Unless<TValue> unless = default) =>
        AddOwn(new StoredMember<T, TValue>(name, scriptKey, get, set, unless));

    public void Add(ScriptMembers<T> members) => Script.AddAll(members);
}

/// <summary>Points at a field of an object, for reading and for writing.</summary>
public delegate ref TValue StoredField<in T, TValue>(T owner);

/// <summary>The value that isn't worth storing: the type's default, a given one, or none at all.</summary>
public readonly struct Unless<TValue>
{
    private readonly TValue _value;
    private readonly bool _never;

    private Unless(TValue value, bool never) => (_value, _never) = (value, never);

    public bool Holds(TValue value) => !_never && EqualityComparer<TValue>.Default.Equals(value, _value);

    public static implicit operator Unless<TValue>(TValue value) => new(value, false);

    public static implicit operator Unless<TValue>(Unless never) => new(default!, true);
}

public enum Unless { Never }
