using System.IO;
using System.Threading;

namespace Stage.Tests;

/// <summary>A folder in which a program has run.</summary>
internal static class UsedFolder
{
    /// <summary>What was on its way when the program ended may still read or write there for a moment.</summary>
    public static void Delete(string folder)
    {
        for (int tries = 0; ; tries++)
        {
            try
            {
                Directory.Delete(folder, recursive: true);
                return;
            }
            catch (IOException) when (tries < 200)
            {
                Thread.Sleep(50);
            }
        }
    }
}
