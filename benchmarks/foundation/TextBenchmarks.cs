/*
 * Measures looking up a localized text and formatting a plural message, with string.Format as the
 * baseline. Load writes a string table to a temporary folder, starts an engine on it and connects
 * the engine's localizer to StringTableManager, from which the text comes. The two formatting
 * benchmarks need none of that, but share the culture.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.ICU;
using Stage;
using Stage.Device;
using Stage.Platform;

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

    private readonly string _folder = Directory.CreateTempSubdirectory("texts-").FullName;
    private Engine _engine = null!;

    [GlobalSetup]
    public void Load()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "content"));
        // 1,000 filler entries and the one that is looked up, so the lookup happens in a table of
        // some size.
        IEnumerable<string> entries = Enumerable.Range(0, 1000).Select(i => $"\"text_{i}\": \"Text {i}\"").Append("\"title\": \"The Tower\"");
        File.WriteAllText(
            Path.Combine(_folder, "content", "texts_en-US.json"),
            $"{{ \"data\": \"StringTable\", \"fields\": {{ \"entries\": {{ {string.Join(", ", entries)} }} }} }}");
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(),
            Application = new ApplicationSettings { DataFolder = _folder, PersistentFolder = Path.Combine(_folder, "kept") },
        });
        _engine.Assets.WaitsForLoads = true;
        // Has to come before LoadStringTable, which works through these tables.
        StringTableManager.Instance.Tables = new EngineStringTables(_engine.Localizer);
        bool isLoaded = false;
        StringTableManager.Instance.LoadStringTable("texts", () => isLoaded = true);
        _engine.Run(frames: 2);
        // Stops the run if the callback hasn't come after two frames or the text is wrong, as the
        // lookup would then be timed without its table.
        if (!isLoaded || TextWithoutArguments() != "The Tower") throw new InvalidOperationException("The texts don't load.");
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    public string TextWithoutArguments() => _text.ToString();

    [Benchmark(Baseline = true)]
    public string CompositeFormat() => string.Format(_culture, "{0} has {1:N0} gems", "Ann", 1234);

    /// <summary>
    /// The pattern is built anew in each call, so its cost counts. Names and values pair up by
    /// position, and 1234 takes the "other" branch in English.
    /// </summary>
    [Benchmark]
    public string Message() => new MessageFormat("{name} has {count, plural, one {# gem} other {# gems}}", _culture)
        .Format(_names, [new Formattable("Ann"), new Formattable(1234)]);
}
