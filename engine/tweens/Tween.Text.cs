using System;
using System.Text;
using Stage.Text;

namespace Stage.Tweens;

/// <summary>Texts that are written letter by letter.</summary>
public readonly partial record struct Tween
{
    private const string Capitals = "ABCDEFGHIJKLMNOPQRSTUVWXYZ", Digits = "0123456789";

    /// <summary>Writes a text over the one that is there.</summary>
    /// <param name="richText">Whether tags come as a whole.</param>
    /// <param name="filling">Characters that stand for the letters still to come, in place of the old text.</param>
    /// <param name="characters">For a filling of one's own.</param>
    public static Tween Write(TextGraphic? target, string end, float duration, bool richText = true,
        TextFilling filling = TextFilling.None, string? characters = null)
    {
        if (target is not { IsAlive: true }) return To(target, Properties.GraphicColour, default, duration);
        string? before = null;
        string letters = filling switch
        {
            TextFilling.All => Capitals + Capitals.ToLowerInvariant() + Digits,
            TextFilling.Uppercase => Capitals,
            TextFilling.Lowercase => Capitals.ToLowerInvariant(),
            TextFilling.Numerals => Digits,
            TextFilling.Custom => characters ?? "",
            _ => "",
        };
        var text = new Property<TextGraphic, float>(
            label =>
            {
                before = label.Text;
                return 0;
            },
            (label, share) => label.Text = share <= 0 ? before! : share >= 1 ? end : Mix(share),
            nameof(TextGraphic.Text));
        return To(target, text, 1, duration);

        string Mix(float share)
        {
            int written = Cut(end, share, richText);
            if (letters.Length == 0) return string.Concat(end.AsSpan(0, written), before.AsSpan(Cut(before!, share, richText)));
            var mixed = new StringBuilder(end, 0, written, end.Length);
            for (int at = written; at < end.Length; at++)
            {
                int next = richText ? SkipTag(end, at) : at;
                if (next > at) mixed.Append(end, at, next - at);
                if (next >= end.Length) break;
                at = next;
                mixed.Append(char.IsWhiteSpace(end[at]) ? end[at] : letters[SharedRandom.Next(0, letters.Length)]);
            }

            return mixed.ToString();
        }
    }

    /// <summary>The index at which a share of the letters ends. No pair of UTF-16 units and no tag is cut in two.</summary>
    private static int Cut(string text, float share, bool richText)
    {
        int count = 0;
        for (int at = 0; at < text.Length; at = Next(at)) count++;
        int end = 0;
        for (int left = (int)(share * count); left > 0; left--) end = Next(end);
        return end;

        int Next(int at)
        {
            if (richText) at = SkipTag(text, at);
            return Math.Min(at + (at + 1 < text.Length && char.IsSurrogatePair(text, at) ? 2 : 1), text.Length);
        }
    }

    /// <summary>The end of all tags that begin there.</summary>
    private static int SkipTag(string text, int at)
    {
        while (at < text.Length && text[at] == '<' && text.IndexOf('>', at) is var end and > 0) at = end + 1;
        return at;
    }
}

/// <summary>The letters that stand in for those of a text that is still being written.</summary>
public enum TextFilling
{
    None,
    All,
    Uppercase,
    Lowercase,
    Numerals,
    Custom,
}
