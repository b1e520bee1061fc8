using System;
using System.Runtime.InteropServices;

namespace Stage.Platform;

/// <summary>The memory that native libraries take: pictures, above all.</summary>
internal static partial class NativeHeap
{
    private const int MappedSize = -3;

    /// <summary>
    /// On Linux, blocks of 1 MB and more go back to the system as soon as they are freed. The C library would begin to keep them, with small ones
    /// in between: after ten minutes of play 300 MB would be held for nothing.
    /// </summary>
    public static void ReturnLargeBlocks() => Ask(static () => SetOption(MappedSize, 1 << 20));

    /// <summary>All that is free goes back to the system, also between blocks in use. It takes about a millisecond.</summary>
    public static void ReturnFreeBlocks() => Ask(static () => Trim(0));

    private static void Ask(Action act)
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            act();
        }
        catch (EntryPointNotFoundException)
        {
            // Not every C library can do this.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
