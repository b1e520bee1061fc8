using System;
using Lyrra.Workshop.Drawing;

namespace Lyrra.Workshop.Making.Marrowfen;

/// <summary>All that is painted of the weather office, and who works there.</summary>
internal static class Pictures
{
    public static void Write(string content)
    {
        foreach (Func<Puppet> draw in (ReadOnlySpan<Func<Puppet>>)[Brack.Draw, Pim.Draw, Ferrant.Draw, Glass.Draw]) draw().Write(content);
        Glass.WriteDial(content);
        Desk.Write(content);
        Sky.Write(content);
        Landing.Write(content);
        MixingRoom.Write(content);
        Cellar.Write(content);
        Festive.Write(content);
    }
}
