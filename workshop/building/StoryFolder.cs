using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Lyrra.Workshop.Scenes;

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

    /// <summary>Those that players can choose.</summary>
    public static KnownNames Languages => field ??= new("language",
    [
        .. Directory.GetFiles(Content, "HubStringTable_*.json")
            .Select(static file => Path.GetFileNameWithoutExtension(file).Split('_')[^1]).Order(),
    ]);

    public static string Of(string story) => Path.Combine(Root, "stories", story);

    /// <summary>The story to which a file belongs, and the file's name in its folder. Elsewhere, the folder and the name.</summary>
    public static (string Story, string Name) Split(string file)
    {
        string[] parts = Path.GetRelativePath(Path.Combine(Root, "stories"), file).Split(Path.DirectorySeparatorChar);
        return parts is [not "..", _, ..] ? (parts[0], string.Join('/', parts[1..])) : (Path.GetFileName(Path.GetDirectoryName(file)!), parts[^1]);
    }

    /// <summary>Puts the story's assets where their addresses say.</summary>
    public static void Collect(string story, string target)
    {
        CopyAssets(story, target);
        Copy(Path.Combine(Of(story), "sounds"), target, static file => Path.Combine("sounds", file));
    }

    /// <summary>Keeps what is made for the story. It is written as its addresses say, over copies of the files that are there.</summary>
    public static void Fill(string story, Action<string> make)
    {
        string assets = Path.Combine(Of(story), "assets"), draft = Directory.CreateTempSubdirectory().FullName;
        CopyAssets(story, draft);
        Dictionary<string, DateTime> copies = Directory.GetFiles(draft, "*", SearchOption.AllDirectories).ToDictionary(file => file, File.GetLastWriteTimeUtc);
        make(draft);
        // An author can have changed the files meanwhile.
        foreach ((string file, DateTime time) in copies)
        {
            if (File.GetLastWriteTimeUtc(file) == time) File.Delete(file);
        }

        Copy(draft, assets, file => IsNamedAfter(story, file) ? file : Path.GetRelativePath(story, file));
        Directory.Delete(draft, recursive: true);
    }

    /// <summary>The file of an address, in the folder of the story; null for the address of another one's.</summary>
    /// <param name="ending">Of a file that isn't there.</param>
    public static string? FileOf(string story, string address, string ending = ".json")
    {
        if (address.StartsWith($"{story}_") && address[(story.Length + 1)..] is [_, _, '-', _, _] language) return $"texts_{language}.json";
        string? file = IsNamedAfter(story, address) ? $"assets/{address}"
            : address.StartsWith($"{story}/") ? $"assets/{address[(story.Length + 1)..]}"
            : null;
        return file is null || File.Exists(Path.Combine(Of(story), file)) ? file : file + ending;
    }

    /// <summary>Mistakes in assets name these by their addresses. Authors look for files.</summary>
    public static string NameFiles(string story, string mistake)
    {
        string own = $"{Regex.Escape(story)}[/_.]";
        // Why a file that is there can't be read, the engine says itself.
        mistake = Regex.Replace(mistake, $"There is no asset '({own}[^']+)'(?!:)", missing =>
            $"{missing.Value}: {Absence(Of(story), FileOf(story, missing.Groups[1].Value, ".*")!)}");
        return Regex.Replace(mistake, $@"(?<![\w'/.-]){own}[\w/.-]*\w", place => FileOf(story, place.Value)!);
    }

    /// <summary>Why there is no such file.</summary>
    /// <param name="file">In the folder of the story, with ".*" for an ending that isn't known.</param>
    internal static string Absence(string folder, string file)
    {
        string name = Path.GetFileNameWithoutExtension(file), place = Path.GetDirectoryName(file)!;
        string? other = Directory.Exists(Path.Combine(folder, place))
            ? Directory.GetFiles(Path.Combine(folder, place)).Select(Path.GetFileName).Order()
                .FirstOrDefault(one => name.Equals(Path.GetFileNameWithoutExtension(one), StringComparison.OrdinalIgnoreCase))
            : null;
        return other is null ? $"the file {file} is missing" : $"the file is called {other}, and capital letters count";
    }

    private static bool IsNamedAfter(string story, string file) => file.Length > story.Length && file.StartsWith(story) && file[story.Length] is '_' or '.';

    private static void CopyAssets(string story, string target) =>
        Copy(Path.Combine(Of(story), "assets"), target, file => IsNamedAfter(story, file) ? file : Path.Combine(story, file));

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
