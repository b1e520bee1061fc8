using System.Text;

namespace CV.Core;

public static class StringBuilderExtensions
{
    /// <summary>Appends a text several times.</summary>
    public static StringBuilder Append(this StringBuilder builder_, string? string_, int count_)
    {
        for (; count_ > 0; count_--) builder_.Append(string_);
        return builder_;
    }
}
