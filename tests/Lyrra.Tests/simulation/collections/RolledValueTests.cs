/*
 * Checks that a random initial content is drawn once, only while the simulation is processing, and
 * not again after saving and loading. Make attaches a definition to a new or deserialized
 * collection, Read forces its content, and Seed shows whether the generator has moved. The theory
 * runs over several kinds of definition, both lazy and not.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;
using Sim = CV.Ivra.Simulation;

namespace Lyrra.Tests.Simulation;

/// <summary>Values whose initial content is drawn from the generator of a simulation.</summary>
public class RolledValueTests
{
    private static readonly Expression _roll = Call("irange", 1, 1_000_000);

    private readonly Sim _sim = new();
    private readonly IScriptInspectable _scope;

    /// <summary>
    /// The context takes the generator from Rand, so the seed is set up before it is built.
    /// </summary>
    public RolledValueTests()
    {
        _sim.SetupRandomSeed(5);
        _scope = Context.Create(new RandContext(_sim.Rand!), ScriptFunctions.Context);
    }

    private long Seed => _sim.Rand!.CurrentSeed;

    public static TheoryData<IProtoValue> Kinds(bool lazy) =>
    [
        new ProtoIntValue { Value = _roll, LazyDefault = lazy },
        new ProtoIntValue { Value = _roll, MinAttrib = Call("irange", 0, 1), LazyDefault = lazy },
        new ProtoVarValue { Value = _roll, LazyDefault = lazy },
        new ProtoListValue { Value = List(_roll, _roll), LazyDefault = lazy },
        new ProtoValueCollection { Values = new() { ["x"] = new ProtoIntValue { Value = _roll, LazyDefault = lazy } } },
    ];

    [Theory]
    [MemberData(nameof(Kinds), true)]
    [MemberData(nameof(Kinds), false)]
    public void They_roll_once_and_only_inside_the_simulation(IProtoValue proto)
    {
        ValueCollection values = Make(proto);
        // Reading outside Process has to fail, and the same collection must still be able to roll
        // inside it afterwards.
        Assert.Throws<InvalidOperationException>(() => Read(values));
        long seed = Seed;
        string content = "";
        _sim.Process(() => content = Read(values));
        // Arguments are evaluated from left to right: the old seed is passed first, then the
        // variable takes the new one, which the loop below expects to stay.
        Assert.NotEqual(seed, seed = Seed);
        Assert.NotEqual("0", content);

        byte[] saved = CVSerializer.Serialize(values, SerializableTypes.Instance)!;
        // The saved content must come back without a draw, whether it is read outside the
        // simulation or inside it.
        foreach (bool processing in new[] { false, true })
        {
            string again = "";
            Action read = () => again = Read(Make(proto, CVDeserializer.Deserialize<ValueCollection>(saved, SerializableTypes.Instance)));
            if (processing) _sim.Process(read);
            else read();
            Assert.Equal((content, seed), (again, Seed));
        }
    }

    private ValueCollection Make(IProtoValue proto, ValueCollection? values = null)
    {
        values ??= new ValueCollection();
        values.Initialize(new Dictionary<string, IProtoValue> { ["roll"] = proto }, _scope);
        return values;
    }

    private static string Read(ValueCollection values)
    {
        object? content = values["roll"].Get();
        if (content is ValueCollection inner) content = inner["x"].Get();
        // A list is joined with spaces, so both of its rolls take part in the comparison.
        return content is IList<object?> items ? string.Join(' ', items) : content!.ToString()!;
    }
}
