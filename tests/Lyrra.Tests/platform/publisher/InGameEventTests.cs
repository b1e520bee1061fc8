/*
 * Checks the JSON text written for in-game events: properties equal to their default are left out,
 * quotes and backslashes are escaped, and a custom event's own text passes through unchanged.
 */
using System;
using System.Collections.Generic;
using Ormelle;
using Xunit;

namespace Lyrra.Tests.Platform;

public class InGameEventTests
{
    [Fact]
    public void Events_tell_their_properties_on_one_line() => Rows.AreEqual(
        ("{}", new NewGameStart().ToJson()),
        ("""{"stepNumber":1,"stepName":"TestStep"}""", new FirstTimeUserExperienceStepComplete(1, "TestStep", "").ToJson()),
        ("""{"checkpointNumber":2.5,"checkpointName":"a\"b\\c","checkpointDesc":"Ende, schön"}""",
            new ProgressCheckpointComplete(2.5, "a\"b\\c", null, "Ende, schön").ToJson()),
        ("""{"list":["a",null,true,"Friday"],"table":{"k\n":"1"}}""", new Everything().ToJson()),
        ("{ \"a\":\n 1 }", new Custom("x", "{ \"a\":\n 1 }").ToJson()));

    private sealed class Everything() : InGameEvent("all")
    {
        /// <summary>
        /// The last two rows have values equal to their defaults and must be missing from the
        /// result, while the null inside the list stays and the enum value comes out as its name.
        /// </summary>
        protected override IEnumerable<(string Name, object? Value, object? Default)> Properties =>
        [
            ("list", new List<object?> { "a", null, true, DayOfWeek.Friday }, null), ("table", new Dictionary<string, string?> { ["k\n"] = "1" }, null),
            ("none", null, null), ("same", 3.0, 3.0),
        ];
    }
}
