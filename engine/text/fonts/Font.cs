using System;
using System.Buffers.Binary;
using System.IO;
using System.Threading.Tasks;
using SkiaSharp;
using Stage.Assets;
using HarfBuzz = HarfBuzzSharp;

namespace Stage.Text;

/// <summary>A font file. All its measures are shares of the font size, upwards from the baseline.</summary>
public sealed class Font : EngineObject, IDisposable
{
    private readonly SKData _file;
    private readonly SKTypeface _typeface;

    /// <summary>Which of the most common characters there are: 0 where none has asked yet. All threads may fill it.</summary>
    private readonly byte[] _common = new byte[0x600];

    private Font(SKData file, SKTypeface typeface)
    {
        (_file, _typeface) = (file, typeface);
        Name = typeface.FamilyName;
        using var blob = new HarfBuzz.Blob(file.Data, (int)file.Size, HarfBuzz.MemoryMode.ReadOnly);
        using var face = new HarfBuzz.Face(blob, 0);
        Shaping = new HarfBuzz.Font(face);
        Shaping.SetScale(typeface.UnitsPerEm, typeface.UnitsPerEm);
        Shaping.SetFunctionsOpenType();

        using SKFont measured = Sized(typeface.UnitsPerEm);
        SKFontMetrics metrics = measured.Metrics;
        Ascent = -metrics.Ascent / typeface.UnitsPerEm;
        Descent = -metrics.Descent / typeface.UnitsPerEm;
        CapHeight = metrics.CapHeight / typeface.UnitsPerEm;
        LineHeight = Ascent - Descent + metrics.Leading / typeface.UnitsPerEm;
    }

    /// <summary>How far lines reach up.</summary>
    public float Ascent { get; }

    /// <summary>How far lines reach down: below zero.</summary>
    public float Descent { get; }

    public float CapHeight { get; }

    /// <summary>From one baseline to the next.</summary>
    public float LineHeight { get; }

    internal HarfBuzz.Font Shaping { get; }

    internal int UnitsPerEm => _typeface.UnitsPerEm;

    public static Font Load(string path)
    {
        if (!File.Exists(path)) throw new FileNotFoundException($"The font {path} is missing.", path);
        return Read(SKData.CreateCopy(File.ReadAllBytes(path)), path);
    }

    /// <summary>Fonts as assets.</summary>
    internal static void AddTo(AssetLoaders loaders) =>
        loaders.Add(load => Task.FromResult(Read(Open(load), "it")), ".ttf", ".otf");

    /// <summary>
    /// Opens the file of a font where it lies, if it can: of 20,000 letters, only those are read from the disk that a text needs.
    /// </summary>
    private static SKData Open(AssetLoad load) =>
        load.OwnFile is { } path && SKData.Create(path) is { } mapped ? mapped : SKData.CreateCopy(load.ReadBytes());

    private static Font Read(SKData file, string name) => IsWhole(file.AsSpan()) && SKTypeface.FromData(file) is { } typeface
        ? new Font(file, typeface)
        : throw new InvalidDataException($"{name} is no font that can be read.");

    /// <summary>Whether the file goes as far as its table of contents says. One that was cut off would open, but lack the shapes of its letters.</summary>
    private static bool IsWhole(ReadOnlySpan<byte> file)
    {
        const int header = 12, entry = 16;
        if (file.StartsWith("ttcf"u8)) return true;
        if (file.Length < header) return false;
        int count = BinaryPrimitives.ReadUInt16BigEndian(file[4..]);
        if (file.Length < header + count * entry) return false;
        for (int i = 0; i < count; i++)
        {
            ReadOnlySpan<byte> place = file[(header + i * entry + 8)..];
            if ((long)BinaryPrimitives.ReadUInt32BigEndian(place) + BinaryPrimitives.ReadUInt32BigEndian(place[4..]) > file.Length) return false;
        }

        return true;
    }

    /// <summary>Whether the font can show a character; another one may.</summary>
    public bool Has(int character)
    {
        const byte missing = 1, there = 2;
        if ((uint)character >= (uint)_common.Length) return Shaping.TryGetNominalGlyph(character, out _);
        if (_common[character] == 0) _common[character] = Shaping.TryGetNominalGlyph(character, out _) ? there : missing;
        return _common[character] == there;
    }

    /// <summary>The shape of a glyph in pixels, y pointing down; none where nothing is to be seen.</summary>
    internal SKPath? Outline(ushort glyph, float size)
    {
        using SKFont font = Sized(size);
        return font.GetGlyphPath(glyph);
    }

    public void Dispose() => DestroyNow();

    protected override void WhenDestroyed()
    {
        Shaping.Dispose();
        _typeface.Dispose();
        _file.Dispose();
    }

    private SKFont Sized(float size) => new(_typeface, size) { Hinting = SKFontHinting.None, LinearMetrics = true, Subpixel = true };
}
