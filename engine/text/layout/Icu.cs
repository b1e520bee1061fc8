using System.Runtime.InteropServices;

namespace Stage.Text;

/// <summary>
/// The system's own Unicode library, which .NET already uses for cultures. Where it can't be found, simpler rules take its place.
/// </summary>
internal static unsafe class Icu
{
    private const int NewestVersion = 99, OldestVersion = 50;

    public static readonly delegate* unmanaged<int, byte*, char*, int, int*, nint> OpenBreaks;
    public static readonly delegate* unmanaged<nint, char*, int, int*, void> SetBreaksText;
    public static readonly delegate* unmanaged<nint, int> NextBreak;
    public static readonly delegate* unmanaged<nint> OpenBidi;
    public static readonly delegate* unmanaged<nint, char*, int, byte, byte*, int*, void> SetParagraph;
    public static readonly delegate* unmanaged<nint, int*, byte*> GetLevels;
    public static readonly delegate* unmanaged<nint, byte> GetParagraphLevel;

    static Icu()
    {
        if (!TryOpen(out nint library, out string suffix)) return;
        OpenBreaks = (delegate* unmanaged<int, byte*, char*, int, int*, nint>)Find("ubrk_open");
        SetBreaksText = (delegate* unmanaged<nint, char*, int, int*, void>)Find("ubrk_setText");
        NextBreak = (delegate* unmanaged<nint, int>)Find("ubrk_next");
        OpenBidi = (delegate* unmanaged<nint>)Find("ubidi_open");
        SetParagraph = (delegate* unmanaged<nint, char*, int, byte, byte*, int*, void>)Find("ubidi_setPara");
        GetLevels = (delegate* unmanaged<nint, int*, byte*>)Find("ubidi_getLevels");
        GetParagraphLevel = (delegate* unmanaged<nint, byte>)Find("ubidi_getParaLevel");
        IsThere = true;

        void* Find(string name) => (void*)NativeLibrary.GetExport(library, name + suffix);
    }

    public static bool IsThere { get; }

    /// <summary>On Linux every name ends with the library's version.</summary>
    private static bool TryOpen(out nint library, out string suffix)
    {
        foreach (string name in (string[])["icu.dll", "libicucore.dylib"])
        {
            if (NativeLibrary.TryLoad(name, out library) && NativeLibrary.TryGetExport(library, "ubrk_open", out _))
            {
                suffix = "";
                return true;
            }
        }

        for (int version = NewestVersion; version >= OldestVersion; version--)
        {
            suffix = $"_{version}";
            if (NativeLibrary.TryLoad($"libicuuc.so.{version}", out library) && NativeLibrary.TryGetExport(library, "ubrk_open" + suffix, out _))
                return true;
        }

        (library, suffix) = (0, "");
        return false;
    }
}
