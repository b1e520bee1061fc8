/*
 * Compares a full TextLayout of a long text with TextShaper alone on the same text and font. SetUp
 * loads the font once, so neither benchmark pays for reading it.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage.Text;

namespace Lyrra.Benchmarks;

/// <summary>
/// Breaks, order, shaping and places of 100,000 letters beside shaping alone. Target: at most four times as long.
/// </summary>
[MemoryDiagnoser]
public class TextLayoutBenchmarks
{
    /// <summary>
    /// The sentence has 53 characters, so 1900 copies make 100,700, cut to exactly 100,000.
    /// </summary>
    private static readonly string _text = string.Concat(Enumerable.Repeat("Every story waits for your answer, and remembers it. ", 1900))[..100_000];

    private readonly List<ShapedGlyph> _glyphs = [];
    private Font _font = null!;
    private FontFamily _family = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _font = Font.Load(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans-Regular.ttf"));
        _family = new FontFamily { Fonts = [_font] };
    }

    [Benchmark(Baseline = true)]
    public int ShapingAlone()
    {
        // Without this the glyphs of earlier runs would pile up in the reused list.
        _glyphs.Clear();
        TextShaper.Shape(_text, _font, _glyphs);
        return _glyphs.Count;
    }

    /// <summary>
    /// ShapedText is made anew each time, so shaping is part of this measurement too.
    /// </summary>
    [Benchmark]
    public int Layout() => new TextLayout(new ShapedText(_text, _family), new TextFormat { Size = 20 }, new Vector2(600, 0)).Characters.Count;
}
