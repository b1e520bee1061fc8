using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace Lyrra.Workshop.Stories;

/// <summary>Where an object stands in stored data. One that several others refer to stands in several places.</summary>
internal sealed record Place(Place? Holder, Step Step, object Value)
{
    /// <summary>The place itself, then its holders up to the root.</summary>
    public IEnumerable<Place> Upwards
    {
        get
        {
            for (Place? place = this; place is not null; place = place.Holder) yield return place;
        }
    }

    /// <summary>All places in the order in which they are written. The parts of an object are listed below its first place alone.</summary>
    public static List<Place> AllOf(object root)
    {
        var places = new List<Place>();
        var known = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<Place>([new Place(null, default, root)]);
        while (open.TryPop(out Place? place))
        {
            places.Add(place);
            if (!known.Add(place.Value)) continue;
            foreach ((Step step, object? part) in PartsOf(place.Value).AsEnumerable().Reverse())
            {
                if (part is not null) open.Push(new Place(place, step, part));
            }
        }
        return places;
    }

    /// <summary>The parts of an object that are written: its members, entries or items. Plain values have none.</summary>
    public static List<(Step Step, object? Part)> PartsOf(object? instance)
    {
        var parts = new List<(Step Step, object? Part)>();
        switch (instance)
        {
            case ICVSerializable stored:
                stored.PreObjectSerialize();
                stored.Serialize(new Members(parts));
                break;
            case byte[]: break;
            case IDictionary map:
                foreach (DictionaryEntry entry in map)
                {
                    // The cases of a switch are expressions, with parts of their own.
                    if (entry.Key is Expression) parts.Add((new Step($"case {entry.Key}", StepKind.Member), entry.Key));
                    parts.Add((new Step($"{entry.Key}", entry.Key is string ? StepKind.Key : StepKind.Member), entry.Value));
                }
                break;
            case IList list:
                foreach (object? item in list)
                {
                    string? name = NameOf(item);
                    parts.Add((new Step(name ?? $"{parts.Count}", name is null ? StepKind.Position : StepKind.Name), item));
                }
                break;
        }
        return parts;
    }

    public static string? NameOf(object? instance) =>
        instance is ICVSerializable ? PartsOf(instance).Find(part => part.Step.Text == "Name").Part as string : null;

    public override string ToString() => Upwards.Reverse().Skip(1).Select(place => place.Step.Text).Join(".");

    private sealed class Members(List<(Step, object?)> parts) : ICVMemberSerializer
    {
        public void SerializeMember(string member, object? instance) => parts.Add((new Step(member, StepKind.Member), instance));
    }
}

/// <summary>The way from an object to one of its parts.</summary>
internal readonly record struct Step(string Text, StepKind Kind);

internal enum StepKind
{
    Member,

    /// <summary>The key of an entry.</summary>
    Key,

    /// <summary>An item in a list that has a name.</summary>
    Name,

    /// <summary>An item in a list without a name: its place changes with each item before it.</summary>
    Position,
}
