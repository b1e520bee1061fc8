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
    /// <param name="replace_">Asked about everything else but texts, before it is copied.</param>
    public CVCloner(
        CVSerializableTypeRegistry types_, IReadOnlyDictionary<object, object?> clones_, CloneReplacement? replace_ = null)
    {
        ArgumentNullException.ThrowIfNull(clones_);
        ArgumentNullException.ThrowIfNull(types_);
        _clones = new Dictionary<object, object?>(clones_);
        _typeRegistry = types_;
        _replace = replace_;
    }

    public static T? Clone<T>(
        T? object_, CVSerializableTypeRegistry types_, IReadOnlyDictionary<object, object?> clones_, CloneReplacement? replace_ = null) =>
        (T?)new CVCloner(types_, clones_, replace_).Clone(object_);

    /// <summary>The copy shares the objects listed.</summary>
    public static T? Clone<T>(T? object_, CVSerializableTypeRegistry types_, IEnumerable<object> excludes_) =>
        Clone(object_, types_, excludes_.ToDictionary(exclude => exclude, exclude => (object?)exclude));

    /// <summary>Takes one member from an object that is being asked for its members.</summary>
    public void SerializeMember(string member_, object? object_) => _items.Add((member_, object_));

    private object? Clone(object? root_)
    {
        object? clone = GetClone(root_);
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
    private Copy GiveValue(Copy copy_)
    {
        int index = copy_.NextItem - copy_.FirstItem;
        switch (copy_.Target)
        {
            case ICVSerializable target:
                target.Deserialize(target.VERSION, _items[copy_.NextItem].Member!, copy_.Value);
                target.PostObjectDeserialize();
                break;
            case IList target:
                target.Put(index, copy_.Value);
                break;
            case IDictionary target when index % 2 == 1:
                target.Add(copy_.Key!, copy_.Value);
                break;
        }
        return copy_ with { NextItem = copy_.NextItem + 1, HasValue = false, Key = copy_.Value };
    }

    /// <summary>The copy of a value, which may have to be filled yet.</summary>
    private object? GetClone(object? value_)
    {
        if (value_ is null or string or LocalizedString { CanBeStored: false } or IStorable { CanBeStored: false }) return value_;
        if (value_ is not ValueType && _clones.TryGetValue(value_, out object? known)) return known;
        if (_replace is not null && _replace(value_, out object? replacement)) return replacement;
        if (value_ is ValueType) return value_;

        StoredType type = StoredType.Of(value_.GetType());
        if (type.Kind == StoredKind.None)
            throw new InvalidOperationException("Unexpected reference type: " + type.Type.DeclarationName(false));

        object clone = _clones[value_] = CreateClone(value_, type);
        int first = _items.Count;
        switch (type.Kind)
        {
            case StoredKind.Members:
                var source = (ICVSerializable)value_;
                source.PreObjectSerialize();
                source.Serialize(this);
                break;
            case StoredKind.OwnBytes:
                using (var stream = new MemoryStream())
                {
                    ((ICVSerializableValue)value_).Serialize(new BinaryWriter(stream));
                    stream.Position = 0;
                    ((ICVSerializableValue)clone).Deserialize(new BinaryReader(stream));
                }
                break;
            case StoredKind.List:
                foreach (object? element in (IList)value_) _items.Add((null, element));
                break;
            case StoredKind.Dictionary:
                foreach (DictionaryEntry entry in (IDictionary)value_)
                {
                    _items.Add((null, entry.Key));
                    _items.Add((null, entry.Value));
                }
                break;
        }
        _copies.Add(new Copy(clone, first, first));
        return clone;
    }

    private object CreateClone(object value_, StoredType type_) => value_ switch
    {
        byte[] bytes => bytes.Clone(),
        Array array => _typeRegistry.CreateArrayInstance(type_.Type, array.GetLengths()),
        IList list when type_.IsPlainList => _typeRegistry.CreateCollectionInstance(type_.Type, list.Count),
        _ => _typeRegistry.CreateInstance(type_.Type)!,
    };

    /// <summary>A copy that is still being filled, with the value that it gets next.</summary>
    private readonly record struct Copy(
        object Target, int FirstItem, int NextItem, bool HasValue = false, object? Value = null, object? Key = null);
}

/// <summary>Gives what a copied object refers to in place of a copy of this. False for what is to be copied.</summary>
public delegate bool CloneReplacement(object original_, out object? replacement_);
