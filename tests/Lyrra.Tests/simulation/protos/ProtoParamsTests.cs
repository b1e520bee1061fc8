/*
 * Checks how a ProtoParams schema turns given arguments into a validated map: required ones are
 * demanded, defaults filled in, values converted, and unlisted ones dropped or gathered in a wild
 * parameter. A table of rows feeds Validate in one loop, with Schema building the schema and Show
 * printing the outcome as text. A second test covers the clash of names that throws instead.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ProtoParamsTests
{
    /// <summary>
    /// The a here shows only when a default asks for a before the schema has completed its own: 10
    /// + 1 gives the 11 in the table, where the completed a gives 2.
    /// </summary>
    private static readonly Context _scope = Context.Create(ScriptFunctions.Context).Set("a", 10L).Set("town", "Ulm");

    [Fact]
    public void Parameters_are_checked_completed_and_converted()
    {
        // The rows share these instances and Schema writes a name into them, so an instance must
        // keep one name throughout.
        ProtoParameterInfo required = new() { Required = true }, plain = new(), wild = new();
        (string Expected, ProtoParams Schema, Dictionary<string, object?>? Given)[] rows =
        [
            ("True", Schema(), null),
            ("True action=1 action_stack=2", Schema(), new() { ["action"] = 1, ["other"] = 5, ["action_stack"] = 2 }),
            ("True a=1", Schema(("a", plain)), new() { ["a"] = 1, ["b"] = 2 }),
            ("True", Schema(("a", plain)), null),
            // a default sees what is completed before it, and else the caller's scope
            ("True a=1 b=2", Schema(("a", Default(1)), ("b", Default(Name("a") + 1))), null),
            ("True b=11 a=1", Schema(("b", Default(Name("a") + 1)), ("a", Default(1))), null),
            // conversions also run without a value
            ("True a=6", Schema(("a", new() { As = Name("initial_value") * 2, Exp = Value(0) })), new() { ["a"] = 3L }),
            ("True a=", Schema(("a", new() { Exp = Name("initial_value") })), null),
            ("True a=2", Schema(("a", new() { Default = Value(1), Exp = Name("initial_value") * 2 })), null),
            // the first that is missing ends it, but for the wild parameter
            ("False extra=Ulm", Schema(Default(Name("town")), ("a", required), ("b", Default(1))), null),
            ("True extra=[a: 1, b: 2]", Schema(wild), new() { ["a"] = 1, ["extra"] = new Dictionary<string, object?> { ["b"] = 2 } }),
            ("True extra=[a: 1]", Schema(wild), new() { ["a"] = 1, ["extra"] = new Dictionary<string, object?> { ["a"] = 2 } }),
        ];
        for (int i = 0; i < rows.Length; i++)
        {
            bool isValid = rows[i].Schema.Validate(_scope, rows[i].Given, out Dictionary<string, object?> validated);
            // The index stands on both sides so that a failure tells which row broke. A null value
            // prints as nothing, hence the bare "a=".
            Assert.Equal((i, rows[i].Expected), (i, string.Join(' ', [isValid.ToString(), .. validated.Select(Show)])));
        }
    }

    [Fact]
    public void A_parameter_that_the_wild_map_brought_already_is_an_error()
    {
        // The order matters: extra stands first, so its a is already in the wild map when the
        // other a arrives. In the table a comes first, and there the one from extra is passed over
        // without an error.
        var given = new Dictionary<string, object?> { ["extra"] = new Dictionary<string, object?> { ["a"] = 5 }, ["a"] = 1 };
        Assert.Throws<ArgumentException>(() => Schema(new ProtoParameterInfo()).Validate(_scope, given, out _));
    }

    private static string Show(KeyValuePair<string, object?> parameter) => parameter.Value is Dictionary<string, object?> map
        ? $"{parameter.Key}=[{string.Join(", ", map.Select(entry => $"{entry.Key}: {entry.Value}"))}]"
        : $"{parameter.Key}={parameter.Value}";

    private static ProtoParameterInfo Default(Term value) => new() { Default = value };

    private static ProtoParams Schema(params (string Name, ProtoParameterInfo Info)[] parameters) => Schema(null, parameters);

    private static ProtoParams Schema(ProtoParameterInfo? wild, params (string Name, ProtoParameterInfo Info)[] parameters)
    {
        // A null wild leaves the schema without a place for unlisted arguments.
        if (wild is not null) wild.Name = "extra";
        foreach ((string name, ProtoParameterInfo info) in parameters) info.Name = name;
        return new ProtoParams { WildParam = wild, Params = parameters.ToDictionary(entry => entry.Name, entry => entry.Info) };
    }
}
