using System;
using System.Globalization;
using System.Linq;
using System.Text;
using System.Text.RegularExpressions;
using static CV.ICU.MessageError;

namespace CV.ICU;

/// <summary>
/// How a number is shown, with the separators and digits of the culture. Halves go to the even neighbour, by the number's shortest
/// decimal digits: 0.0025 is 0.002.
/// </summary>
internal sealed partial record NumberPattern
{
    public static readonly NumberPattern Standard = new();
    private static readonly NumberPattern _integer = new() { Digits = "0." };
    private static readonly NumberPattern _percent = new() { Digits = "0.", Scale = 100, Affixes = null };

    /// <summary>Text around the digits: quoted, or without characters that mean something.</summary>
    private const string Affix = "(?>('[^']*'|[^#0-9.,;@*\u00a4'])*)";

    /// <summary>The signs around percentages, in the order in which cultures number their ways to write them.</summary>
    private static readonly (string, string)[] _percentAffixes = [("", "\u00a0%"), ("", "%"), ("%", ""), ("%\u00a0", "")];

    /// <summary>At least so many digits as zeros, and at most so many decimals as digits after the point.</summary>
    private string Digits { get; init; } = "0.###";

    private int Scale { get; init; } = 1;

    /// <summary>The size of the last group and of those before it. Null leaves both to the culture.</summary>
    private int[]? Groups { get; init; }

    /// <summary>Still quoted, since signs outside of quotes are the culture's. Null leaves them to the culture.</summary>
    private (string Before, string After)? Affixes { get; init; } = ("", "");

    /// <summary>Null puts a minus sign before the others.</summary>
    private (string Before, string After)? NegativeAffixes { get; init; }

    /// <summary>The pattern of a style: none, a name, or a decimal pattern such as <c>#,##0.00</c>.</summary>
    public static NumberPattern For(string style) => style.Trim().ToLowerInvariant() switch
    {
        "" => Standard,
        "integer" => _integer,
        "percent" => _percent,
        "currency" or [':', ':', ..] => throw new MessageException(U_UNSUPPORTED_ERROR),
        _ => Parse(style.TrimStart()),
    };

    /// <summary>The digits that are shown, with a point and without sign or grouping.</summary>
    public string Round(Formattable value)
    {
        int decimals = Digits.Length - 1 - Digits.IndexOf('.');
        double size = Math.Abs(value.Number);
        if (size < 1e25)
        {
            return Math.Round(Math.Abs(value.Exact) * Scale, Math.Min(decimals, 28), MidpointRounding.ToEven)
                .ToString(Digits, CultureInfo.InvariantCulture);
        }
        string[] shortest = (size * Scale).ToString("R", CultureInfo.InvariantCulture).Split("E+");
        return shortest[0].Replace(".", "").PadRight(int.Parse(shortest[1], CultureInfo.InvariantCulture) + 1, '0')
            + Digits[Digits.IndexOf('.')..].TrimEnd('#', '.');
    }

    public void Write(StringBuilder text, Formattable value, CultureInfo culture)
    {
        NumberFormatInfo symbols = culture.NumberFormat;
        if (double.IsNaN(value.Number))
        {
            text.Append(symbols.NaNSymbol);
            return;
        }
        (string before, string after) = Affixes ?? _percentAffixes[symbols.PercentPositivePattern];
        if (double.IsNegative(value.Number)) (before, after) = NegativeAffixes ?? ("-" + before, after);
        WriteAffix(text, before, symbols);
        if (double.IsInfinity(value.Number)) text.Append(symbols.PositiveInfinitySymbol);
        else WriteDigits(text, Round(value), symbols);
        WriteAffix(text, after, symbols);
    }

    private void WriteDigits(StringBuilder text, string digits, NumberFormatInfo symbols)
    {
        string[] native = symbols.NativeDigits;
        int[] groups = Groups ?? symbols.NumberGroupSizes;
        int last = groups.FirstOrDefault(), others = groups.LastOrDefault();
        int left = digits.IndexOf('.') is >= 0 and var point ? point : digits.Length;
        foreach (char digit in digits)
        {
            if (digit == '.') text.Append(symbols.NumberDecimalSeparator);
            else text.Append(native[digit - '0']);
            left--;
            if (last > 0 && (left == last || (left > last && others > 0 && (left - last) % others == 0)))
            {
                text.Append(symbols.NumberGroupSeparator);
            }
        }
    }

    private static void WriteAffix(StringBuilder text, string affix, NumberFormatInfo symbols)
    {
        bool quoted = false;
        for (int i = 0; i < affix.Length; i++)
        {
            if (affix[i] != '\'')
            {
                text.Append(affix[i] switch
                {
                    '%' when !quoted => symbols.PercentSymbol,
                    '\u2030' when !quoted => symbols.PerMilleSymbol,
                    '-' when !quoted => symbols.NegativeSign,
                    '+' when !quoted => symbols.PositiveSign,
                    var c => c.ToString(),
                });
            }
            else if (affix.AsSpan(i + 1).StartsWith("'")) text.Append(affix[i++]);
            else quoted = !quoted;
        }
    }

    private static NumberPattern Parse(string pattern)
    {
        GroupCollection parts = Syntax().Match(pattern).Groups;
        if (!parts[0].Success)
        {
            throw new MessageException(pattern.AsSpan().ContainsAny("@*\u00a4E123456789") ? U_UNSUPPORTED_ERROR : U_PATTERN_SYNTAX_ERROR);
        }
        string whole = parts["whole"].Value, fraction = parts["fraction"].Value;
        int zeros = whole.Count(c => c == '0');
        if (whole.Length == 0 && fraction.Length > 0) fraction = "0" + fraction[1..];
        else if (zeros == 0 && !fraction.Contains('0')) zeros = 1;
        return new NumberPattern
        {
            Digits = $"{(zeros == 0 ? "#" : new string('0', zeros))}.{fraction}",
            Groups = whole.Split(',').Skip(1).Reverse().Take(2).Select(group => group.Length).ToArray(),
            Affixes = (parts["before"].Value, parts["after"].Value),
            NegativeAffixes = parts["negative"].Success ? (parts["negativeBefore"].Value, parts["negativeAfter"].Value) : null,
            Scale = HasSign('%') ? 100 : HasSign('\u2030') ? 1000 : 1,
        };

        bool HasSign(char sign) => Quoted().Replace(parts["before"].Value + parts["after"].Value, "").Contains(sign);
    }

    [GeneratedRegex(
        $"^(?<before>{Affix})(?<whole>(?>[#,]*(0[0,]*)?))(?<!,)(\\.(?<fraction>0*#*))?(?<after>{Affix})"
        + $"(?<negative>;(?<negativeBefore>{Affix})[#,0.]+(?<negativeAfter>{Affix}))?$",
        RegexOptions.ExplicitCapture)]
    private static partial Regex Syntax();

    [GeneratedRegex("'[^']*'")]
    private static partial Regex Quoted();
}
