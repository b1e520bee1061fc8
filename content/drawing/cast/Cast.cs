using System;

namespace Lyrra.Content.Drawing;

/// <summary>The company of the paper theatre.</summary>
internal static class Cast
{
    public static readonly Func<Puppet>[] All = [Brack.Draw, Pim.Draw, Ferrant.Draw, Glass.Draw];

    public static void Write(string content)
    {
        foreach (Func<Puppet> draw in All) draw().Write(content);
        Glass.WriteDial(content);
    }
}
