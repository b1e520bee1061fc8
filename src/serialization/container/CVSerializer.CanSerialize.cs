using System;
using System.Buffers;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace CV.Core;

public sealed partial class CVSerializer
{
    /// <summary>
    /// Whether an object could be written, as far as that shows without asking it for its members. What can't be written makes the
    /// whole container fail, so ask this of values that come from outside.
    /// </summary>
    /// <param name="refuse">Says of an object, or of a part of it, that it isn't to be written although it could be.</param>
    public static bool CanSerialize(object? instance, SerializationSettings settings, Predicate<object>? refuse = null)
    {
        CVSerializableTypeRegistry types = settings.TypeRegistry ?? throw new ArgumentNullException("TypeRegistry");
        if (settings.TryGetSerializeReplacement(instance, out object? replacement)) instance = replacement;

        // Most of what is asked about is a number or a text, and needs neither of these.
        HashSet<object>? judged = null;
        Stack<object?>? open = null;
        object? value = instance;
        do
        {
            if (value == null) continue;
            if (refuse?.Invoke(value) == true) return false;
            if (value is IStorable { CanBeStored: false }) return false;
            if (value is string text && !IsWellFormed(text) || value is char letter && char.IsSurrogate(letter)) return false;
            if (value is LocalizedString localized)
            {
                if (!localized.CanBeStored) return false;
                open ??= [];
                open.Push(localized.Params);
                open.Push(localized.NamedParams);
            }

            StoredType type = StoredType.Of(value.GetType());
            if (type.ReservedID != null) continue;
            if (type.Kind == StoredKind.None || !IsRegistered(type.Type)) return false;
            if (type.Kind is not (StoredKind.List or StoredKind.Dictionary) || !(judged ??= new(ReferenceEqualityComparer.Instance)).Add(value)) continue;

            var entries = (ICollection)value;
            if (entries.Count == 0) continue;
            if (entries.Count > ushort.MaxValue || type.EntryTypes.Any(entry => IsOptional(entry) || !IsRegistered(entry))) return false;
            if (value is IDictionary dictionary) entries = (object?[])[.. dictionary.Keys, .. dictionary.Values];
            open ??= [];
            foreach (object? entry in entries) open.Push(entry);
        }
        while (open?.TryPop(out value) == true);
        return true;

        bool IsRegistered(Type valueType) => IDs.ReservedTypeID(valueType) != null || types.GetHash(valueType) != null;
    }

    private static bool IsOptional(Type type) => Nullable.GetUnderlyingType(type) != null;

    private static bool IsWellFormed(ReadOnlySpan<char> text)
    {
        while (text.IndexOfAnyInRange('\uD800', '\uDFFF') is >= 0 and int index)
        {
            if (Rune.DecodeFromUtf16(text[index..], out _, out int length) != OperationStatus.Done) return false;
            text = text[(index + length)..];
        }
        return true;
    }
}
