/*
 * Repeats a text in a builder by counting down, so a count of 0 or less adds nothing.
 */
using System.Text;

namespace CV.Core;

public static class StringBuilderExtensions
{
    /// <summary>Appends a text several times.</summary>
    public static StringBuilder Append(this StringBuilder builder, string? text, int count)
    {
        for (; count > 0; count--) builder.Append(text);
        return builder;
    }
}
