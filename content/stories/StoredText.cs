using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;

namespace Lyrra.Content.Stories;

/// <summary>
/// Stored data as text for people: a line for each part, expressions in the notation of messages. An object that several others refer to
/// has a number, and is written where it comes first.
/// </summary>
internal static class StoredText
{
    public static void Write(object? root_, TextWriter writer_)
    {
        var numbers = new Dictionary<object, int>(ReferenceEqualityComparer.Instance);
        if (root_ is not null)
        {
            IEnumerable<Place> objects = Place.AllOf(root_).Where(place => !IsPlain(place.Value));
            foreach (IGrouping<object, Place> places in objects.GroupBy(place => place.Value, (IEqualityComparer<object>)ReferenceEqualityComparer.Instance))
            {
                if (places.Count() > 1) numbers.Add(places.Key, numbers.Count + 1);
            }
        }

        var written = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<(int Depth, string Label, object? Value)>([(0, "", root_)]);
        while (open.TryPop(out (int Depth, string Label, object? Value) line))
        {
            writer_.Write($"{new string(' ', line.Depth * 2)}{line.Label}");
            if (IsPlain(line.Value))
            {
                writer_.WriteLine(line.Value is Expression expression ? ((Term)expression).ToString() : Notation.LiteralText(line.Value));
                continue;
            }

            string number = numbers.TryGetValue(line.Value!, out int count) ? $" #{count}" : "";
            if (!written.Add(line.Value!))
            {
                writer_.WriteLine($"see{number} {Place.NameOf(line.Value)}".TrimEnd());
                continue;
            }
            writer_.WriteLine(KindOf(line.Value!) + number);
            bool isList = line.Value is IList;
            foreach ((Step step, object? part) in Place.PartsOf(line.Value).AsEnumerable().Reverse())
                open.Push((line.Depth + 1, isList ? "- " : $"{step.Text}: ", part));
        }
    }

    private static bool IsPlain(object? value) => value is null or string or ValueType or Expression;

    private static string KindOf(object value) => value switch
    {
        byte[] bytes => $"{bytes.Length} bytes",
        IDictionary map => $"{{{map.Count}}}",
        IList list => $"[{list.Count}]",
        _ => value.GetTypeDeclarationName(false),
    };
}
