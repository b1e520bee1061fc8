using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Stored data as text for people: a line for each part, expressions in the notation of messages. An object that several others refer to
/// has a number, and is written where it comes first.
/// </summary>
internal static class StoredText
{
    public static void Write(object root, TextWriter writer)
    {
        Dictionary<object, int> numbers = NumberShared(root);
        var written = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<(int Depth, string Label, object? Value)>([(0, "", root)]);
        while (open.TryPop(out (int Depth, string Label, object? Value) line))
        {
            (int depth, string label, object? value) = line;
            bool isRepeated = !IsPlain(value) && !written.Add(value!);
            string number = value is not null && numbers.TryGetValue(value, out int count) ? $" #{count}" : "";
            string text = isRepeated ? $"see{number} {Place.NameOf(value)}" : TextOf(value) + number;
            writer.WriteLine(new string(' ', 2 * depth) + $"{label} {text}".Trim());
            if (isRepeated || IsPlain(value)) continue;
            foreach ((Step step, object? part) in Place.PartsOf(value).AsEnumerable().Reverse())
                open.Push((depth + 1, value is IList ? "-" : $"{step.Text}:", part));
        }
    }

    private static Dictionary<object, int> NumberShared(object root) => Place.AllOf(root)
        .Select(place => place.Value)
        .Where(value => !IsPlain(value))
        .GroupBy(value => value, ReferenceEqualityComparer.Instance)
        .Where(places => places.Count() > 1)
        .Select((places, index) => (places.Key, Number: index + 1))
        .ToDictionary(shared => shared.Key!, shared => shared.Number, (IEqualityComparer<object>)ReferenceEqualityComparer.Instance);

    private static bool IsPlain(object? value) => value is null or string or ValueType or Expression;

    private static string TextOf(object? value) => value switch
    {
        Expression expression => ((Term)expression).ToString(),
        _ when IsPlain(value) => Notation.LiteralText(value),
        byte[] bytes => $"{bytes.Length} bytes",
        IDictionary map => map.Count == 0 ? "{}" : "",
        IList list => list.Count == 0 ? "[]" : "",
        _ => value!.GetTypeDeclarationName(false),
    };
}
