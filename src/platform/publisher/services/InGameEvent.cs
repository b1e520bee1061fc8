using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Text.Encodings.Web;

namespace Ormelle;

/// <summary>Something that happened in a story and that the publisher wants to know.</summary>
public abstract class InGameEvent(string name)
{
    /// <summary>The kind of event. It goes beside the JSON, not into it.</summary>
    public readonly string name = name;

    /// <summary>The event's properties, in the order of the JSON. A value that is null or the declared default is left out.</summary>
    protected virtual IEnumerable<(string Name, object? Value, object? Default)> Properties => [];

    /// <summary>The event's present properties as JSON, on one line.</summary>
    public virtual string ToJson() => "{" + string.Join(',', Properties
        .Select(static property => (property.Name, Text: Write(property.Value, property.Default)))
        .Where(static property => property.Text is not null)
        .Select(static property => $"\"{property.Name}\":{property.Text}")) + "}";

    /// <summary>The text of a single value; null for the declared default.</summary>
    protected static string? GetJsonKey(object? value, object? declaredDefault = null) => value switch
    {
        _ when declaredDefault is not null && declaredDefault.Equals(value) => null,
        null => "null",
        bool isTrue => isTrue ? "true" : "false",
        string or Enum => Quote(value.ToString()!),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture),
    };

    protected static string EscapeJsonString(string text) => JavaScriptEncoder.UnsafeRelaxedJsonEscaping.Encode(text);

    private static string? Write(object? value, object? declaredDefault) => value switch
    {
        null => null,
        IDictionary<string, string?> entries =>
            "{" + string.Join(',', entries.Select(static entry => $"{Quote(entry.Key)}:{GetJsonKey(entry.Value)}")) + "}",
        IList values => "[" + string.Join(',', values.Cast<object?>().Select(static element => GetJsonKey(element))) + "]",
        _ => GetJsonKey(value, declaredDefault),
    };

    private static string Quote(string text) => $"\"{EscapeJsonString(text)}\"";
}

public sealed class NewGameStart() : InGameEvent("game.inGame.NewGameStart");

public sealed class FirstTimeUserExperienceStart() : InGameEvent("game.inGame.FTUEStart");

public sealed class FirstTimeUserExperienceStepComplete(double stepNumber, string? stepName, string? stepDesc = "")
    : InGameEvent("game.inGame.FTUEStepComplete")
{
    public double stepNumber { get; } = stepNumber;

    public string? stepName { get; } = stepName;

    public string? stepDesc { get; set; } = stepDesc;

    protected override IEnumerable<(string Name, object? Value, object? Default)> Properties =>
        [(nameof(stepNumber), stepNumber, null), (nameof(stepName), stepName, null), (nameof(stepDesc), stepDesc, "")];
}

public sealed class FirstTimeUserExperienceComplete() : InGameEvent("game.inGame.FTUEComplete");

public sealed class ProgressCheckpointComplete(double checkpointNumber, string? checkpointName, string? checkpointType, string? checkpointDesc = "")
    : InGameEvent("game.inGame.ProgressCheckpointComplete")
{
    public double checkpointNumber { get; } = checkpointNumber;

    public string? checkpointName { get; } = checkpointName;

    public string? checkpointType { get; } = checkpointType;

    public string? checkpointDesc { get; set; } = checkpointDesc;

    protected override IEnumerable<(string Name, object? Value, object? Default)> Properties =>
    [
        (nameof(checkpointNumber), checkpointNumber, null), (nameof(checkpointName), checkpointName, null),
        (nameof(checkpointType), checkpointType, null), (nameof(checkpointDesc), checkpointDesc, ""),
    ];
}

public sealed class GameComplete() : InGameEvent("game.inGame.GameComplete");

/// <summary>An event of the caller's own.</summary>
/// <param name="json">Sent as it is, unread.</param>
public sealed class Custom(string name, string json) : InGameEvent(name)
{
    public string json { get; } = json;

    public override string ToJson() => json;
}
