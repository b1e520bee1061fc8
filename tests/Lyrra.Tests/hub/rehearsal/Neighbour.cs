using System;
using System.IO;
using System.Threading.Tasks;
using Stage;

namespace Lyrra.Tests.Hub;

internal enum Answering
{
    AtOnce,
    Late,
    Failing,

    /// <summary>Far beyond any limit.</summary>
    Never,
}

/// <summary>Something that the hub depends on. It answers as a test says.</summary>
internal sealed class Neighbour
{
    private const int Second = 60;

    public Answering Answering { get; set; }

    public async Task<T> Answer<T>(Func<T> answer)
    {
        Answering how = Answering;
        if (how is Answering.Late) await Frame.Count(2 * Second);
        else if (how is Answering.Never) await Frame.Count(400 * Second);
        return how is Answering.Failing ? throw new IOException("The neighbour fails.") : answer();
    }
}
