using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Text.RegularExpressions;
using CV.Core;
using CV.Hub.Core.Util;

namespace CV.Hub.UI;

/// <summary>Fills texts with words like {{episode_number}}.</summary>
public static partial class HubDynamicLocStringUtil
{
    /// <summary>A word without a value stays as it is, with a line in the log.</summary>
    public static string? ReplaceTokens(string? text, IReadOnlyDictionary<string, object?> data)
    {
        if (string.IsNullOrEmpty(text)) return text;
        string result = text;
        foreach (string token in Tokens.Matches(text).Select(static match => match.Groups["token"].Value).Distinct())
        {
            if (ReplaceToken(token, data) is { Length: > 0 } value) result = result.Replace($"{{{{{token}}}}}", value).ReplaceUnicodeBulletString()!;
            else HubDebug.LogWarning($"unable to replace {token} in text {text}");
        }

        return result;
    }

    /// <summary>The value of a word. In "player.name" it is that of "name" among those of "player".</summary>
    public static string? ReplaceToken(string fullToken, object? data)
    {
        foreach (string step in fullToken.Split('.'))
        {
            if (step.Length == 0 || data is not IReadOnlyDictionary<string, object?> values || !values.TryGetValue(step, out data)) return null;
        }

        return Convert.ToString(data, CultureInfo.InvariantCulture);
    }

    [GeneratedRegex(@"\{\{(?<token>[\w|\.]+)\}\}")]
    private static partial Regex Tokens { get; }
}
