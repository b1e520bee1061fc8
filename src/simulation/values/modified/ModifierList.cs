using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>The modifiers of a value in the order in which they apply.</summary>
public class ModifierList : StoredObject, IModifier, IScriptInspectable
{
    [ThreadStatic]
    private static bool _isWriting;

    private CVLinkedList<PrioritizedModifier> _modifiers = new();

    /// <summary>The modifiers as they were when the list was taken for a payload, or loaded from one.</summary>
    private PrioritizedModifier[]? _payload;

    public static readonly StoredMembers<ModifierList> Stored = new()
    {
        { "_modifiers", "modifiers", list => ref list._modifiers },
    };

    protected override StoredMembers Members => Stored;

    public WeakEvent OnChange { get; set; } = new();

    /// <summary>While set, modifiers are added without following their operands, and stay until they are removed by id.</summary>
    public bool Transient { get; set; }

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterObjectType<CVLinkedList<PrioritizedModifier>>();
        typeRegistry.RegisterObjectType<PrioritizedModifier>();
        typeRegistry.Register<IModifier>();
        CVLinkedList<PrioritizedModifier>.RegisterTypes(typeRegistry);
    }

    public object? Modify(object? input)
    {
        foreach (PrioritizedModifier entry in _modifiers)
        {
            if (entry.Modifier is not null) input = entry.Modifier.Modify(input);
        }
        return input;
    }

    public List<IModifier?> GetModifiers() => _modifiers.Select(static entry => entry.Modifier);

    /// <param name="priority">Lower ones apply first, equal ones in the order in which they were added.</param>
    /// <param name="id">Removes the modifier by name.</param>
    /// <param name="token">Removes the modifier when it fires. A serializable one also does after a save.</param>
    public void Add(IModifier modifier_, int priority = 0, string? id = null, ICallbackToken? token = null)
    {
        ArgumentNullException.ThrowIfNull(modifier_);
        if (Transient) token = null;
        Insert(new() { Modifier = modifier_, Priority = priority, ID = id, Token = token as SerializableCallbackToken }, token);
        OnChange.Invoke();
    }

    /// <summary>Adds a modifier in the place of those that its instigator has added before.</summary>
    public void Replace(ValueModifier modifier)
    {
        Add(modifier);
        bool removed = _modifiers.Remove(entry =>
        {
            if (entry.Modifier == modifier || (entry.Modifier as ValueModifier)?.Instigator != modifier.Instigator) return false;
            RemoveDependency(entry.Modifier);
            return true;
        });
        if (removed) OnChange.Invoke();
    }

    /// <summary>Removes the modifiers of that name; all of them without one.</summary>
    public void Remove(string? id)
    {
        bool removed = _modifiers.Remove(entry =>
        {
            if (id is not null && entry.ID != id) return false;
            RemoveDependency(entry.Modifier);
            return true;
        });
        if (removed) OnChange.Invoke();
    }

    /// <summary>Takes the modifiers of another list in place of its own.</summary>
    public void Set(ModifierList modifiers)
    {
        List<PrioritizedModifier> entries = modifiers._modifiers.ToList();
        _modifiers.Clear(entry => RemoveDependency(entry.Modifier));
        foreach (PrioritizedModifier entry in entries) Insert(entry, Transient ? null : entry.Token);
        OnChange.Invoke();
    }

    /// <summary>
    /// A copy, which stays as it is. While a save is written, it is the list itself: tokens are saved with the lists that they act on.
    /// </summary>
    internal ModifierList ToPayload()
    {
        PrioritizedModifier[] entries = [.. _modifiers];
        ModifierList payload = _isWriting ? this : new ModifierList { _modifiers = new CVLinkedList<PrioritizedModifier>(entries) };
        payload._payload = entries;
        return payload;
    }

    /// <summary>
    /// The list of a value that loads this one. The tokens that were read with it act on this very list: the first value gets it, others
    /// copies of what it was.
    /// </summary>
    internal ModifierList FromPayload()
    {
        PrioritizedModifier[] entries = _payload ?? [.. _modifiers];
        if (_payload is null && entries.Any(static entry => entry.Token is not null))
        {
            _payload = entries;
            return this;
        }
        var list = new ModifierList();
        foreach (PrioritizedModifier entry in entries) list.Insert(entry, entry.Token);
        return list;
    }

    public void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, key, out result) || _modifiers.ScriptTryGet(key, out result);

    private void Insert(PrioritizedModifier entry, ICallbackToken? token)
    {
        _modifiers.SortedInsert(entry, static (a, b) => a.Priority.CompareTo(b.Priority), token);
        if (Transient) return;
        AddDependency(entry.Modifier);
        token?.OnInvoke(new RemoveDependencyOperation(this, entry.Modifier));
        token?.OnInvoke(new OnChangeOperation(this));
    }

    /// <summary>Lasts while an object hands over its payloads to be written at once.</summary>
    internal readonly struct Writing : IDisposable
    {
        private readonly bool _outer;

        public Writing() => (_outer, _isWriting) = (_isWriting, true);

        public void Dispose() => _isWriting = _outer;
    }

    /// <summary>A modifier with its place, its name and its lifetime.</summary>
    public struct PrioritizedModifier : ICVSerializable, IScriptInspectable
    {
        private static readonly ScriptMembers<PrioritizedModifier> _members = new ScriptMembers<PrioritizedModifier>()
            .Value("id", entry => entry.ID)
            .Value("modifier", entry => entry.Modifier)
            .Value("priority", entry => entry.Priority)
            .Value("token", entry => entry.Token);

        public IModifier? Modifier;
        public int Priority;
        public string? ID;
        public SerializableCallbackToken? Token;

        readonly byte ICVSerializable.VERSION => 0;

        readonly void ICVSerializable.PreObjectSerialize()
        {
        }

        readonly void ICVSerializable.Serialize(ICVMemberSerializer serializer)
        {
            if (ID is not null) serializer.SerializeMember("id", ID);
            if (Modifier is not null) serializer.SerializeMember("modifier", Modifier);
            if (Priority != 0) serializer.SerializeMember("priority", Priority);
            if (Token is not null) serializer.SerializeMember("token", Token);
        }

        void ICVSerializable.Deserialize(byte version, string member, object? value)
        {
            switch (member)
            {
                case "id": ID = (string?)value; break;
                case "modifier": Modifier = (IModifier?)value; break;
                case "priority": Priority = StoredMember.Convert<int>(value); break;
                case "token": Token = (SerializableCallbackToken?)value; break;
            }
        }

        readonly void ICVSerializable.PostObjectDeserialize()
        {
        }

        readonly bool ICVSerializable.MemberDeserializationError(string member, Exception exception) => false;

        public readonly bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);
    }
}
