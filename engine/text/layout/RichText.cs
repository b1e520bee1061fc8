/*
 * Turns marked-up text into plain text and a list of styles, each with the index at which it
 * starts. ReadTags goes from one '<' to the next, copies what lies between through Append, and
 * lets TryTag decide whether a tag is taken out or stays as text. Opened tags put the style before
 * them on a stack, from which TryClose brings it back. The builder, the current style and the
 * pieces move on together: Begin marks a style change at the builder's present length, so it has
 * to run before the text it is for is appended. ShapedText reads the result.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Text;

namespace Stage.Text;

/// <summary>A text without its tags, and the styles that they gave to its pieces. Unknown tags stay in the text.</summary>
public sealed class RichText
{
    /// <summary>Stands in the text for a picture.</summary>
    public const char SpriteMark = '\ufffc';

    /// <summary>
    /// Counts both brackets. The search for '&gt;' stops there, so a '&lt;' with no near end costs
    /// little and stays text.
    /// </summary>
    private const int LongestTag = 128;

    /// <summary>Tags inside more others than this change nothing.</summary>
    private const int DeepestTag = 256;

    private static readonly Dictionary<string, Colour32> _colours = new()
    {
        ["black"] = new(0, 0, 0), ["blue"] = new(0, 0, 255), ["green"] = new(0, 255, 0), ["grey"] = new(128, 128, 128),
        ["orange"] = new(255, 128, 0), ["purple"] = new(160, 32, 240), ["red"] = new(255, 0, 0), ["white"] = new(255, 255, 255),
        ["yellow"] = new(255, 235, 4),
    };

    private readonly List<(int Start, TextStyle Style)> _pieces = [];

    /// <summary>The open tags, each with the style before it.</summary>
    private readonly Stack<(string Tag, TextStyle Before)> _open = new();

    private readonly StringBuilder _plain = new();
    private TextStyle _style = TextStyle.Plain;

    private RichText()
    {
    }

    public string Plain { get; private set; } = "";

    /// <summary>The beginnings of all styles, in order; the first one begins at 0.</summary>
    public IReadOnlyList<(int Start, TextStyle Style)> Pieces => _pieces;

    public static RichText Read(string text, bool hasTags)
    {
        var read = new RichText();
        // Begin looks at the last piece without a check, so one has to exist before any tag is
        // read.
        read._pieces.Add((0, TextStyle.Plain));
        // Text that needs no change is handed back as the same string, and the builder stays
        // empty.
        if (IsPlain(text) && !(hasTags && text.Contains('<')))
        {
            read.Plain = text;
            return read;
        }

        if (hasTags) read.ReadTags(text);
        else read.Append(text);
        read.Plain = read._plain.ToString();
        return read;
    }

    /// <summary>A text in one style. A picture that this has stays where it is.</summary>
    internal static RichText Read(string text, TextStyle style)
    {
        RichText read = Read(text, hasTags: false);
        // Reading without tags leaves just the piece at 0, so this styles the whole text. With a
        // sprite in its style, ShapedText would shape no letters for it.
        read._pieces[0] = (0, style with { Sprite = null });
        return read;
    }

    private void ReadTags(ReadOnlySpan<char> text)
    {
        while (text.IndexOf('<') is >= 0 and int start)
        {
            Append(text[..start]);
            text = text[start..];
            // 0 if there is no '>', else the tag's length with its brackets: "<b>" gives 3, and
            // 1..2 is its name.
            int length = text[..Math.Min(text.Length, LongestTag)].IndexOf('>') + 1;
            // Handled here because it needs the text behind the tag. Without a closing tag, all
            // the rest is taken as text.
            if (length > 0 && text[1..(length - 1)] is "noparse")
            {
                text = text[length..];
                int end = text.IndexOf("</noparse>");
                Append(end < 0 ? text : text[..end]);
                text = end < 0 ? [] : text[(end + "</noparse>".Length)..];
            }
            else if (length > 0 && TryTag(text[1..(length - 1)]))
            {
                text = text[length..];
            }
            else
            {
                // Only the '<' is taken over, so a tag right behind it is still found: "<<b>x"
                // gives "<x" with both characters after the first tag in bold, and the first one
                // plain.
                Append(text[..1]);
                text = text[1..];
            }
        }

        Append(text);
    }

    private bool TryTag(ReadOnlySpan<char> tag)
    {
        if (tag is ['/', ..]) return TryClose(tag[1..]);
        // Opened as "color", so that </color> ends it. A new colour also drops the alpha set
        // around it; an alpha tag has to stand inside the colour to count.
        if (tag is ['#', ..]) return TryColour(tag, out Colour32 hex) && Open("color", _style with { Colour = hex, Alpha = null });

        int equals = tag.IndexOf('=');
        ReadOnlySpan<char> name = equals < 0 ? tag : tag[..equals];
        ReadOnlySpan<char> value = equals < 0 ? default : tag[(equals + 1)..].Trim('"');
        switch (name)
        {
            case "b": return Open("b", _style with { Bold = true });
            case "i": return Open("i", _style with { Italic = true });
            case "u": return Open("u", _style with { Underlined = true });
            case "s": return Open("s", _style with { Struck = true });
            case "nobr": return Open("nobr", _style with { IsUnbroken = true });
            case "br":
                Append("\n");
                return true;
            case "color": return TryColour(value, out Colour32 colour) && Open("color", _style with { Colour = colour, Alpha = null });
            case "alpha":
                return value is ['#', _, _] && byte.TryParse(value[1..], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out byte alpha)
                    && Open("alpha", _style with { Alpha = alpha });
            case "size": return TrySize(value);
            case "align":
                // Enum.TryParse takes numbers too, so "4" is refused by its first digit. That is
                // read only after a successful parse, which an empty value can't give. The result
                // has no vertical part; Align in TextLayout reads only the low bits.
                return Enum.TryParse(value, ignoreCase: true, out HorizontalAlignment side) && !char.IsAsciiDigit(value[0])
                    && Open("align", _style with { Alignment = (TextAlignment)side });
            // Null sends ShapedText back to the family of the whole text.
            case "font": return value.Length > 0 && Open("font", _style with { Font = value is "default" ? null : value.ToString() });
            case "sprite": return TrySprite(tag);
            default: return false;
        }
    }

    private bool Open(string tag, TextStyle style)
    {
        // True hides the tag although it has no effect; false would show it as text.
        if (_open.Count == DeepestTag) return true;
        _open.Push((tag, _style));
        Begin(style);
        return true;
    }

    /// <summary>Ends the tag that was opened last. One that is closed out of turn takes those inside it along.</summary>
    private bool TryClose(ReadOnlySpan<char> tag)
    {
        // Runs from the innermost tag outwards and changes nothing until a match is found. The
        // pops below are allowed during the loop because it returns before it takes another step.
        foreach ((string open, _) in _open)
        {
            if (!tag.SequenceEqual(open)) continue;
            // This condition holds for every entry; the match found above ends the loop. In
            // "<b><i>x</b>", i is popped first, then b, and the style is plain again.
            while (_open.Pop() is var (closed, before))
            {
                Begin(before);
                if (tag.SequenceEqual(closed)) return true;
            }
        }

        // A closing tag without an opening one is as invisible as any other, where it is one of ours.
        return tag is "b" or "i" or "u" or "s" or "nobr" or "color" or "alpha" or "size" or "align" or "font";
    }

    private void Begin(TextStyle style)
    {
        _style = style;
        // With no text since the last start, the style is replaced. Starts therefore strictly
        // rise, and "<b><i>x" has one piece, not three.
        if (_pieces[^1].Start == _plain.Length) _pieces[^1] = (_plain.Length, style);
        else _pieces.Add((_plain.Length, style));
    }

    /// <summary>20, +4, -4 or 150%.</summary>
    private bool TrySize(ReadOnlySpan<char> value)
    {
        bool isShare = value is [.., '%'], isStep = value is ['+' or '-', ..];
        // Parsing can yield NaN or infinity, which would spoil every length computed from the
        // size.
        if (!float.TryParse(isShare ? value[..^1] : value, NumberStyles.Float, CultureInfo.InvariantCulture, out float size)
            || !float.IsFinite(size)) return false;
        if (isShare) return Open("size", _style with { Size = size / 100, IsSizeShare = true, SizeStep = 0 });
        if (!isStep) return Open("size", _style with { Size = size, IsSizeShare = false, SizeStep = 0 });
        // Steps add up and keep the size they build on: +4 inside +4 is 8. A plain size or a share
        // sets them back to 0.
        return Open("size", _style with { SizeStep = _style.SizeStep + size });
    }

    /// <summary>sprite="sheet" name="x"</summary>
    private bool TrySprite(ReadOnlySpan<char> tag)
    {
        ReadOnlySpan<char> rest = tag["sprite".Length..];
        string sheet = Quoted(rest, "="), name = Quoted(rest, "name=");
        if (name.Length == 0) return false;
        TextStyle around = _style;
        // The picture's style covers just its mark, then the style around it goes on. Nothing is
        // pushed, as a sprite has no closing tag.
        Begin(around with { Sprite = new TextSprite(sheet, name) });
        _plain.Append(SpriteMark);
        Begin(around);
        return true;
    }

    private static string Quoted(ReadOnlySpan<char> text, string before)
    {
        int start = text.IndexOf($"{before}\"");
        // The sheet counts only directly behind "sprite"; otherwise the quote after name= would be
        // taken for it.
        if (start < 0 || before == "=" && start > 0) return "";
        text = text[(start + before.Length + 1)..];
        return text.IndexOf('"') is >= 0 and int end ? text[..end].ToString() : "";
    }

    private static bool TryColour(ReadOnlySpan<char> value, out Colour32 colour)
    {
        // Names are looked up by exact case, so "Red" fails and its tag stays visible.
        if (value is not ['#', ..]) return _colours.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(value, out colour);
        colour = default;
        if (value.Length is not (7 or 9) || !uint.TryParse(value[1..], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out uint hex)) return false;
        // Six digits get a fourth byte of 255: #ff8000 becomes ff8000ff, or 255, 128, 0, 255.
        if (value.Length == 7) hex = hex << 8 | 255;
        colour = new Colour32((byte)(hex >> 24), (byte)(hex >> 16), (byte)(hex >> 8), (byte)hex);
        return true;
    }

    /// <summary>Whether text can be shown as it is.</summary>
    private static bool IsPlain(ReadOnlySpan<char> text) => !text.Contains('\r') && !text.ContainsAnyInRange('\ud800', '\udfff');

    /// <summary>Takes text over as it can be shown: one kind of line end, and no half characters.</summary>
    private void Append(ReadOnlySpan<char> text)
    {
        if (IsPlain(text))
        {
            _plain.Append(text);
            return;
        }

        for (int i = 0; i < text.Length; i++)
        {
            char unit = text[i];
            // "\r\n" and a lone '\r' both become one '\n', the only line end at which ShapedText
            // cuts paragraphs.
            if (unit == '\r') unit = i + 1 < text.Length && text[i + 1] == '\n' ? text[++i] : '\n';
            if (char.IsHighSurrogate(unit) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1]))
            {
                _plain.Append(unit).Append(text[++i]);
                continue;
            }

            // Half a surrogate pair becomes one replacement character; whole pairs were copied
            // above.
            _plain.Append(char.IsSurrogate(unit) ? '\ufffd' : unit);
        }
    }
}
