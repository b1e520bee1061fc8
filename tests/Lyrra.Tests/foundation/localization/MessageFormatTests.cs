using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text.Json;
using CV.ICU;
using Xunit;

namespace Lyrra.Tests;

public class MessageFormatTests
{
    private const string Gems = "{name} has {count, plural, one {# gem} other {# gems}}";
    private const string Invited =
        "{n, plural, offset:1 =0 {nobody} =1 {you} one {you and # other} other {you and # others}}";
    private const string Place = "{n, selectordinal, one {#st} two {#nd} few {#rd} other {#th}}";
    private const string Days = "{n, plural, one {# dia} many {# de dias} other {# dias}}";

    [Theory]
    // Numbers and plurals of the languages that the hub offers
    [InlineData("en-US", Gems, "Ann has 1,234 gems", "Ann", 1234)]
    [InlineData("en-US", "{n, plural, one {# day} other {# days}}, {n}", "1,234.5 days, 1,234.5", 1234.5)]
    [InlineData("es-ES", Days, "1.000.000 de dias", 1000000)]
    [InlineData("es-ES", "{n}", "12.345,679", 12345.6789)]
    [InlineData("es-MX", "{n}", "12,345.679", 12345.6789)]
    [InlineData("fr-FR", "{n, plural, one {# jour} other {# jours}}", "0 jour", 0)]
    [InlineData("fr-FR", "{n, plural, one {# jour} other {# jours}}", "1,5 jour", 1.5)]
    [InlineData("fr-FR", "{n}, {n, number, percent}", "12\u202f345,679, 1\u202f234\u202f568\u00a0%", 12345.6789)]
    [InlineData("de-DE", "{n, plural, one {# Tag} other {# Tage}}", "1,5 Tage", 1.5)]
    [InlineData("de-DE", "{n}, {n, number, percent}", "0,25, 25\u00a0%", 0.25)]
    [InlineData("it-IT", "{n, selectordinal, many {l’#°} other {il #°}}", "l’8°", 8)]
    [InlineData("it-IT", "{n, number, percent}", "1.250%", 12.5)]
    [InlineData("pt-BR", Days, "0 dia", 0)]
    [InlineData("pt-BR", Days, "2.000.000 de dias", 2000000)]
    [InlineData("pt-PT", Days, "0 dias", 0)]
    [InlineData("ru-RU", "{n, plural, one {# камень} few {# камня} many {# камней} other {# камня}}", "22 камня", 22)]
    [InlineData("ar-EG", "{n}", "١٬٢٣٤٫٥", 1234.5)]
    [InlineData("hi-IN", "{n}", "12,34,567", 1234567)]
    // Which case is taken
    [InlineData("en-US", Invited, "nobody", 0)]
    [InlineData("en-US", Invited, "you", 1)]
    [InlineData("en-US", Invited, "you and 1 other", 2)]
    [InlineData("en-US", Invited, "you and 2 others", 3)]
    [InlineData("en-US", Place, "23rd", 23)]
    [InlineData("en-US", Place, "112th", 112)]
    [InlineData("en-US", "{n, plural, one {one} other {{n, number, 0.0}} =1.5 {half more}}", "1.0", 1)]
    [InlineData("en-US", "{n, plural, one {one} other {{n, number, 0.0}} =1.5 {half more}}", "half more", 1.5)]
    [InlineData("en-US", "{who, select, she {Her} other {Their}} {n, plural, one {gem} other {gems}}", "Her gems", "she", 2)]
    [InlineData("en-US", "{n, plural, other {{who, select, other {#{n}}}#}}", "#22", 2, "x")]
    // Numbers
    [InlineData("en-US", "{n}", "0.002", 0.0025)]
    [InlineData("en-US", "{n}", "9,007,199,254,740,993", 9007199254740993)]
    [InlineData("en-US", "{n}", "-1,200,000,000,000,000,000,000,000,000,000", -1.2e30)]
    [InlineData("en-US", "{n, plural, one {# gem} other {# gems}}", "∞ gems", double.PositiveInfinity)]
    [InlineData("en-US", "{n, plural, one {# gem} other {# gems}}", "NaN gems", double.NaN)]
    [InlineData("en-US", "{n, number, integer}", "2", 2.5)]
    [InlineData("en-US", "{n, number, #,##0.00}", "1,234.50", 1234.5)]
    [InlineData("en-US", "{n, number, 000.#'%'}", "-007%", -7)]
    [InlineData("de-DE", "{n, number, +0.0%;(0)}", "+12,5%", 0.125)]
    [InlineData("en-US", "{n, number, +0.0%;(0)}", "(12.5)", -0.125)]
    // Text that stands for itself
    [InlineData("en-US", "It''s {name}''s, '{'quoted'}' and don't", "It's Al's, {quoted} and don't", "Al")]
    [InlineData("en-US", "{n, plural, other {'#' is '{it''s #}' #}}", "# is {it's #} 2", 2)]
    [InlineData("en-US", "{missing} {missing, plural, other {#}} } # {0}", "{missing} {missing} } # 5", 5)]
    public void Messages_read_as_in_the_language(string culture, string pattern, string text, params object[] arguments)
    {
        using var log = new LogLines();
        Assert.Equal(text, Format(culture, pattern, arguments));
        Assert.Empty(log);
    }

    [Theory]
    [InlineData("{n", "U_UNMATCHED_BRACES")]
    [InlineData("{n, plural, other {", "U_UNMATCHED_BRACES")]
    [InlineData("{n, number, 0", "U_UNMATCHED_BRACES")]
    [InlineData("{}", "U_PATTERN_SYNTAX_ERROR")]
    [InlineData("{n m}", "U_PATTERN_SYNTAX_ERROR")]
    [InlineData("{n, plural}", "U_PATTERN_SYNTAX_ERROR")]
    [InlineData("{n, plural, one {x} offset:1 other {y}}", "U_PATTERN_SYNTAX_ERROR")]
    [InlineData("{n, plural, =x {x} other {y}}", "U_PATTERN_SYNTAX_ERROR")]
    [InlineData("{n, number, 0#}", "U_PATTERN_SYNTAX_ERROR")]
    [InlineData("{n, plural, one {x}}", "U_DEFAULT_KEYWORD_MISSING")]
    [InlineData("{name, plural, other {x}}", "U_ILLEGAL_ARGUMENT_ERROR")]
    [InlineData("{n, colour}", "U_ILLEGAL_ARGUMENT_ERROR")]
    [InlineData("{name, number}", "U_INVALID_FORMAT_ERROR")]
    [InlineData("{n, select, other {x}}", "U_INVALID_FORMAT_ERROR")]
    [InlineData("{n, date, short}", "U_UNSUPPORTED_ERROR")]
    [InlineData("{n, number, 0.00E0}", "U_UNSUPPORTED_ERROR")]
    public void A_message_that_does_not_fit_is_empty_and_one_line_in_the_log(string pattern, string code)
    {
        using var log = new LogLines();
        Assert.Equal("", Format("en-US", pattern, [1, "text"]));
        Assert.Equal([$"Format method returned {code}"], log);
    }

    [Fact]
    public void A_message_nested_without_end_is_a_syntax_error()
    {
        using var log = new LogLines();
        Assert.Equal("", Format("en-US", string.Concat(Enumerable.Repeat("{n, plural, other {", 200_000)), [1]));
        Assert.Equal(["Format method returned U_PATTERN_SYNTAX_ERROR"], log);
    }

    [Fact]
    public void Names_and_values_go_in_pairs()
    {
        using var log = new LogLines();
        var message = new MessageFormat("text", CultureInfo.InvariantCulture);
        Assert.Equal("", message.Format([], []));
        Assert.Empty(log);
        Assert.Equal("", message.Format(["a", "b"], [new Formattable(1)]));
        Assert.Equal(["Mismatched arg lengths in ICU FormatWithNames"], log);
    }

    /// <summary>The data name samples for each rule: numbers such as 1.50, and ranges such as 0.0~1.5.</summary>
    [Theory]
    [InlineData("plurals.json", false)]
    [InlineData("ordinals.json", true)]
    public void Every_language_chooses_the_samples_of_its_own_rules(string file, bool ordinal)
    {
        using Stream stream = typeof(MessageFormat).Assembly.GetManifestResourceStream(file)!;
        using JsonDocument data = JsonDocument.Parse(stream);
        var wrong = new List<string>();
        int count = 0;
        foreach (JsonProperty language in data.RootElement.GetProperty("supplemental").EnumerateObject().Last().Value.EnumerateObject())
        {
            PluralRules rules = PluralRules.For(CultureInfo.GetCultureInfo(language.Name), ordinal);
            foreach (JsonProperty rule in language.Value.EnumerateObject())
            {
                string keyword = rule.Name.Split('-')[^1];
                IEnumerable<string> samples = rule.Value.GetString()!.Split('@').Skip(1)
                    .SelectMany(kind => kind.Split([' ', ',', '~'], StringSplitOptions.RemoveEmptyEntries).Skip(1))
                    .Where(sample => sample.All(c => char.IsAsciiDigit(c) || c == '.'));
                foreach (string sample in samples)
                {
                    count++;
                    if (rules.Select(sample) != keyword) wrong.Add($"{language.Name} {sample} {keyword}");
                }
            }
        }
        Assert.Empty(wrong);
        Assert.True(count > 1000);
    }

    /// <summary>Texts go to "name" and "who", numbers to "n" and "count"; all have their positions as names too.</summary>
    private static string Format(string culture, string pattern, object[] arguments)
    {
        Formattable[] values = arguments.Select(value => value switch
        {
            int number => new Formattable(number),
            long number => new Formattable(number),
            double number => new Formattable(number),
            _ => new Formattable((string)value),
        }).ToArray();
        var named = new Dictionary<string, Formattable>();
        for (int i = 0; i < values.Length; i++)
        {
            named[i.ToString(CultureInfo.InvariantCulture)] = values[i];
            foreach (string name in (string[])(arguments[i] is string ? ["name", "who"] : ["n", "count"])) named[name] = values[i];
        }
        return new MessageFormat(pattern, CultureInfo.GetCultureInfo(culture)).Format([.. named.Keys], [.. named.Values]);
    }
}
