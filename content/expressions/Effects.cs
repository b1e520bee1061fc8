using CV.Core;
using CV.Ivra;

namespace Lyrra.Content;

/// <summary>The statements of stories, for <c>using static</c> beside <see cref="Terms"/>.</summary>
public static class Effects
{
    /// <summary>Gives a value another content.</summary>
    public static Effect Set(Term value_, Term content_) => Notation.Fill<ModifyEffect>(("Value", value_), ("Set", content_));

    /// <summary>Adds to a number, or appends to a list.</summary>
    public static Effect Add(Term value_, Term amount_) => Notation.Fill<ModifyEffect>(("Value", value_), ("Add", amount_));
}
