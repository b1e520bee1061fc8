using System;
using System.Collections.Concurrent;
using System.Globalization;
using CV.Core;
using Stage;

namespace CV.ICU;

/// <summary>
/// A message for the player with named arguments, plurals and choices, as in <c>{count, plural, one {# gem} other {# gems}}</c>.
/// </summary>
public sealed class MessageFormat
{
    private const int KeptPatterns = 1000;

    /// <summary>The parts of recent patterns: most messages are shown again and again.</summary>
    private static readonly ConcurrentDictionary<string, MessagePart[]> _parsed = new();

    private readonly string _pattern;
    private readonly CultureInfo _culture;

    /// <summary>For the selected locale.</summary>
    public MessageFormat(string pattern) : this(pattern, StringTableManager.Instance.Culture)
    {
    }

    public MessageFormat(string pattern, CultureInfo culture)
    {
        _pattern = pattern;
        _culture = culture;
    }

    /// <summary>The text; the empty text, and a line in the log, when the pattern or an argument doesn't fit.</summary>
    public string Format(string[] argNames, Formattable[] args)
    {
        if (argNames.Length != args.Length)
        {
            Log.Warning("Mismatched arg lengths in ICU FormatWithNames");
            return "";
        }
        if (argNames.Length == 0) return "";
        try
        {
            return new MessageWriter(argNames, args, _culture).Write(Parse(_pattern));
        }
        catch (MessageException error)
        {
            Log.Error($"Format method returned {error.Code}");
            return "";
        }
    }

    private static MessagePart[] Parse(string pattern)
    {
        if (_parsed.TryGetValue(pattern, out MessagePart[]? parts)) return parts;
        parts = MessageParser.Parse(pattern);
        if (_parsed.Count >= KeptPatterns) _parsed.Clear();
        return _parsed[pattern] = parts;
    }
}

public static class BootstrapICU
{
    /// <summary>Reads the plural rules now, so that the first text doesn't wait for them.</summary>
    public static void Init() => PluralRules.Load();
}

/// <summary>The names under which failures are known to those who write messages.</summary>
internal enum MessageError
{
    /// <summary>A text where a plural asks for a number, or an unknown kind of argument.</summary>
    U_ILLEGAL_ARGUMENT_ERROR,

    /// <summary>A text for a number, or a number for a select.</summary>
    U_INVALID_FORMAT_ERROR,
    U_UNSUPPORTED_ERROR,
    U_PATTERN_SYNTAX_ERROR,
    U_UNMATCHED_BRACES,

    /// <summary>A choice without "other".</summary>
    U_DEFAULT_KEYWORD_MISSING,
}

internal sealed class MessageException(MessageError code) : Exception(code.ToString())
{
    public MessageError Code => code;
}
