using System;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.ICU;

namespace Lyrra.Benchmarks;

/// <summary>
/// Showing a text. Looking one up without arguments allocates nothing; a message takes at most ten times as long as the same sentence
/// by string.Format.
/// </summary>
[MemoryDiagnoser]
public class TextBenchmarks
{
    private static readonly CultureInfo _culture = CultureInfo.GetCultureInfo("en-US");
    private readonly LocalizedString _text = new("title");
    private readonly string[] _names = ["name", "count"];

    [GlobalSetup]
    public void Load()
    {
        StringTableManager.Instance.Tables = new Title();
        StringTableManager.Instance.LoadStringTable("texts", null);
    }

    [Benchmark]
    public string TextWithoutArguments() => _text.ToString();

    [Benchmark(Baseline = true)]
    public string CompositeFormat() => string.Format(_culture, "{0} has {1:N0} gems", "Ann", 1234);

    [Benchmark]
    public string Message() => new MessageFormat("{name} has {count, plural, one {# gem} other {# gems}}", _culture)
        .Format(_names, [new Formattable("Ann"), new Formattable(1234)]);

    private sealed class Title : IStringTables
    {
        public CultureInfo Culture => _culture;

        public void Load(string table, Action<bool> loaded) => loaded(true);

        public void Release(string table)
        {
        }

        public bool TryGetText(string table, string id, object?[]? arguments, [NotNullWhen(true)] out string? text)
        {
            text = "The Tower";
            return true;
        }
    }
}
