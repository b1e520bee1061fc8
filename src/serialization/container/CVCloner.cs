using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;

namespace CV.Core;

/// <summary>
/// Copies an object with everything that it refers to, by handing the members of each object to its copy. Values and texts are shared,
/// also localized texts that can't be stored. Like the writer it works from a list, so that no graph is too deep.
/// </summary>
public sealed class CVCloner : ICVMemberSerializer
{
    private readonly CVSerializableTypeRegistry _typeRegistry;
    private readonly Dictionary<object, object?> _clones;
    private readonly CloneReplacement? _replace;
    private readonly List<Copy> _copies = [];

    /// <summary>The items that unfinished copies still have to get, the innermost copy's last.</summary>
    private readonly List<(string? Member, object? Value)> _items = [];

    /// <param name="types_">Makes the empty copies.</param>
    /// <param name="clones_">
    /// Copies that there are already, by their originals. An object that is its own copy is shared, one whose copy is null is left out.
    /// </param>
    /// <param name="replace">Asked about everything else but texts, before it is copied.</param>
    public CVCloner(
        CVSerializableTypeRegistry types_, IReadOnlyDictionary<object, object?> clones_, CloneReplacement? replace = null)
    {
        ArgumentNullException.ThrowIfNull(clones_);
        ArgumentNullException.ThrowIfNull(types_);
        _clones = new Dictionary<object, object?>(clones_);
        _typeRegistry = types_;
        _replace = replace;
    }

    public static T? Clone<T>(
        T? instance, CVSerializableTypeRegistry types, IReadOnlyDictionary<object, object?> clones, CloneReplacement? replace = null) =>
        (T?)new CVCloner(types, clones, replace).Clone(instance);

    /// <summary>The copy shares the objects listed.</summary>
    public static T? Clone<T>(T? instance, CVSerializableTypeRegistry types, IEnumerable<object> excludes) =>
        Clone(instance, types, excludes.ToDictionary(exclude => exclude, exclude => (object?)exclude));

    /// <summary>Takes one member from an object that is being asked for its members.</summary>
    public void SerializeMember(string member, object? instance) => _items.Add((member, instance));

    private object? Clone(object? root)
    {
        object? clone = GetClone(root);
        while (_copies.Count > 0)
        {
            int index = _copies.Count - 1;
            Copy copy = _copies[index];
            if (copy.NextItem == _items.Count)
            {
                CollectionsMarshal.SetCount(_items, copy.FirstItem);
                _copies.RemoveAt(index);
            }
            else if (copy.HasValue) _copies[index] = GiveValue(copy);
            else _copies[index] = copy with { HasValue = true, Value = GetClone(_items[copy.NextItem].Value) };
        }
        return clone;
    }

    /// <summary>Hands over the value of the next item, which is complete by now.</summary>
    private Copy GiveValue(Copy copy)
    {
        int index = copy.NextItem - copy.FirstItem;
        switch (copy.Target)
        {
            case ICVSerializable target:
                target.Deserialize(target.VERSION, _items[copy.NextItem].Member!, copy.Value);
                target.PostObjectDeserialize();
                break;
            case IList target:
                target.Put(index, copy.Value);
                break;
            case IDictionary target when index % 2 == 1:
                target.Add(copy.Key!, copy.Value);
                break;
        }
        return copy with { NextItem = copy.NextItem + 1, HasValue = false, Key = copy.Value };
    }

    /// <summary>The copy of a value, which may have to be filled yet.</summary>
    private object? GetClone(object? value)
    {
        if (value is null or string or LocalizedString { CanBeStored: false } or IStorable { CanBeStored: false }) return value;
        if (value is not ValueType && _clones.TryGetValue(value, out object? known)) return known;
        if (_replace is not null && _replace(value, out object? replacement)) return replacement;
        if (value is ValueType) return value;

        StoredType type = StoredType.Of(value.GetType());
        if (type.Kind == StoredKind.None)
            throw new InvalidOperationException("Unexpected reference type: " + type.Type.DeclarationName(false));

        object clone = _clones[value] = CreateClone(value, type);
        int first = _items.Count;
        switch (type.Kind)
        {
            case StoredKind.Members:
                var source = (ICVSerializable)value;
                source.PreObjectSerialize();
                source.Serialize(this);
                break;
            case StoredKind.OwnBytes:
                using (var stream = new MemoryStream())
                {
                    ((ICVSerializableValue)value).Serialize(new BinaryWriter(stream));
                    stream.Position = 0;
                    ((ICVSerializableValue)clone).Deserialize(new BinaryReader(stream));
                }
                break;
            case StoredKind.List:
                foreach (object? element in (IList)value) _items.Add((null, element));
                break;
            case StoredKind.Dictionary:
                foreach (DictionaryEntry entry in (IDictionary)value)
                {
                    _items.Add((null, entry.Key));
                    _items.Add((null, entry.Value));
                }
                break;
        }
        _copies.Add(new Copy(clone, first, first));
        return clone;
    }

    private object CreateClone(object value, StoredType type) => value switch
    {
        byte[] bytes => bytes.Clone(),
        Array array => _typeRegistry.CreateArrayInstance(type.Type, array.GetLengths()),
        IList list when type.IsPlainList => _typeRegistry.CreateCollectionInstance(type.Type, list.Count),
        _ => _typeRegistry.CreateInstance(type.Type)!,
    };

    /// <summary>A copy that is still being filled, with the value that it gets next.</summary>
    private readonly record struct Copy(
        object Target, int FirstItem, int NextItem, bool HasValue = false, object? Value = null, object? Key = null);
}

/// <summary>Gives what a copied object refers to in place of a copy of this. False for what is to be copied.</summary>
public delegate bool CloneReplacement(object original, out object? replacement);
