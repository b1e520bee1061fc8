using System;
using System.IO;
using System.Linq;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage.Text;
using HarfBuzz = HarfBuzzSharp;

namespace Lyrra.Benchmarks;

/// <summary>
/// Breaks, order, shaping and places of letters, in a text that takes the room of the one before, beside HarfBuzz alone. Target: at most
/// twice as long.
/// </summary>
[MemoryDiagnoser]
public class TextLayoutBenchmarks
{
    private readonly HarfBuzz.Buffer _buffer = new();
    private Font _font = null!;
    private FontFamily _family = null!;
    private string _text = "";

    [Params(200, 100_000)]
    public int Letters { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        _font = Font.Load(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans-Regular.ttf"));
        _family = new FontFamily { Fonts = [_font] };
        _text = string.Concat(Enumerable.Repeat("Every story waits for your answer, and remembers it. ", Letters / 50 + 1))[..Letters];
    }

    [Benchmark(Baseline = true)]
    public int ShapingAlone()
    {
        _buffer.ClearContents();
        _buffer.AddUtf16(_text);
        _buffer.GuessSegmentProperties();
        _font.Shaping.Shape(_buffer);
        return _buffer.Length;
    }

    [Benchmark]
    public int Layout()
    {
        using var shaped = new ShapedText(_text, _family);
        using var layout = new TextLayout(shaped, new TextFormat { Size = 20 }, new Vector2(600, 0));
        return layout.Characters.Count;
    }
}
