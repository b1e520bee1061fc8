using System;
using System.IO;
using System.Runtime.CompilerServices;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// The folder of a story, <c>stories/NAME</c>. The address of an asset is the story's name and the place of its file below <c>assets</c>. Files
/// there that begin with the name, like <c>NAME_square.json</c>, have no folder in their address. Those in <c>sounds</c> ship among the program's
/// own, with addresses as theirs.
/// </summary>
internal static class StoryFolder
{
    public static string Root { get; } = Path.GetFullPath(Path.Combine(Path.GetDirectoryName(ThisFile())!, "../.."));

    /// <summary>The program's own assets.</summary>
    public static string Content { get; } = Path.Combine(Root, "content");

    public static string Of(string story) => Path.Combine(Root, "stories", story);

    /// <summary>Puts the story's assets where their addresses say.</summary>
    public static void Collect(string story, string target)
    {
        string assets = Path.Combine(Of(story), "assets");
        Copy(assets, target, file => IsNamedAfter(story, file) ? file : Path.Combine(story, file));
        Copy(Path.Combine(Of(story), "sounds"), target, static file => Path.Combine("sounds", file));
    }

    /// <summary>Keeps what is made for the story. It is written as its addresses say.</summary>
    public static void Fill(string story, Action<string> make)
    {
        string draft = Directory.CreateTempSubdirectory().FullName;
        make(draft);
        Copy(draft, Path.Combine(Of(story), "assets"), file => IsNamedAfter(story, file) ? file : Path.GetRelativePath(story, file));
        Directory.Delete(draft, recursive: true);
    }

    private static bool IsNamedAfter(string story, string file) => file.StartsWith(story) && file[story.Length] is '_' or '.';

    private static void Copy(string source, string target, Func<string, string> placeOf)
    {
        if (!Directory.Exists(source)) return;
        foreach (string file in Directory.GetFiles(source, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(target, placeOf(Path.GetRelativePath(source, file)));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
    }

    private static string ThisFile([CallerFilePath] string path = "") => path;
}
