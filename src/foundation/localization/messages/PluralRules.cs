using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text.Json;

namespace CV.ICU;

/// <summary>Which form of a noun goes with a number in a language, by the rules of the Unicode CLDR.</summary>
internal sealed class PluralRules
{
    private static readonly Lazy<Dictionary<string, PluralRules>> _cardinals = new(() => Read("plurals.json"));
    private static readonly Lazy<Dictionary<string, PluralRules>> _ordinals = new(() => Read("ordinals.json"));
    private static readonly PluralRules _none = new([]);

    private readonly (string Keyword, Relation[][] Any)[] _rules;

    private PluralRules((string, Relation[][])[] rules) => _rules = rules;

    /// <summary>All that the language tells apart.</summary>
    public IEnumerable<string> Keywords => _rules.Select(static rule => rule.Keyword).Append("other").Distinct();

    public static void Load() => _ = (_cardinals.Value, _ordinals.Value);

    /// <summary>The rules of the culture or of the nearest parent that has some.</summary>
    public static PluralRules For(CultureInfo culture, bool ordinal)
    {
        Dictionary<string, PluralRules> languages = (ordinal ? _ordinals : _cardinals).Value;
        for (; culture.Name.Length > 0; culture = culture.Parent)
        {
            if (languages.TryGetValue(culture.Name, out PluralRules? rules)) return rules;
        }
        return _none;
    }

    /// <summary>The keyword for a number as it is written, with a point and without sign or grouping: "1" and "1.0" may differ.</summary>
    public string Select(string digits)
    {
        foreach ((string keyword, Relation[][] any) in _rules)
        {
            if (Array.Exists(any, all => Array.TrueForAll(all, relation => relation.Holds(digits)))) return keyword;
        }
        return "other";
    }

    private static Dictionary<string, PluralRules> Read(string file)
    {
        using Stream stream = typeof(PluralRules).Assembly.GetManifestResourceStream(file)!;
        using JsonDocument data = JsonDocument.Parse(stream);
        JsonElement languages = data.RootElement.GetProperty("supplemental").EnumerateObject()
            .First(section => section.Name.StartsWith("plurals-type-", StringComparison.Ordinal)).Value;
        return languages.EnumerateObject().ToDictionary(
            language => language.Name,
            language => new PluralRules([.. language.Value.EnumerateObject().Select(rule => Rule(rule.Name, rule.Value.GetString()!))]));
    }

    /// <summary>Reads "pluralRule-count-one": "i = 1 and v = 0 or … @integer 1". Samples follow the rule.</summary>
    private static (string, Relation[][]) Rule(string name, string text)
    {
        string condition = text.Split('@')[0].Trim();
        return (name[(name.LastIndexOf('-') + 1)..], condition.Length == 0
            ? [[]]
            : condition.Split(" or ").Select(all => all.Split(" and ").Select(Relation.Parse).ToArray()).ToArray());
    }

    /// <summary>One comparison, such as <c>n % 100 != 12..14,20</c>.</summary>
    private sealed record Relation(string Operand, double Modulus, bool Equal, (double From, double To)[] Ranges)
    {
        public static Relation Parse(string text)
        {
            string[] words = text.Split(' ');
            return new Relation(
                words[0],
                words[1] == "%" ? Number(words[2]) : double.PositiveInfinity,
                words[^2] == "=",
                words[^1].Split(',').Select(range => range.Split("..")).Select(ends => (Number(ends[0]), Number(ends[^1]))).ToArray());
        }

        public bool Holds(string digits)
        {
            double value = Value(digits) % Modulus;
            return Array.Exists(Ranges, range => value >= range.From && value <= range.To && double.IsInteger(value)) == Equal;
        }

        private double Value(string digits)
        {
            int point = digits.IndexOf('.');
            ReadOnlySpan<char> fraction = point < 0 ? "" : digits.AsSpan(point + 1);
            return Operand switch
            {
                "n" => Number(digits),
                "i" => Number(point < 0 ? digits : digits.AsSpan(0, point)),
                "v" => fraction.Length,
                "w" => fraction.TrimEnd('0').Length,
                "f" => Number(fraction),
                "t" => Number(fraction.TrimEnd('0')),
                _ => 0, // the exponent of numbers shown in a short form, which messages don't offer
            };
        }

        private static double Number(ReadOnlySpan<char> digits) =>
            digits.IsEmpty ? 0 : double.Parse(digits, NumberStyles.Float, CultureInfo.InvariantCulture);
    }
}
