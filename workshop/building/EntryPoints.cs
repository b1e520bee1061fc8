using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Hub.Core;
using Lyrra.Workshop.Scenes;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Writes the entry point of each chapter, at its address: all that the chapter shows and plays. The program fetches that before the chapter
/// begins, and loads it behind the loading screen and the first lines, so that no change of place waits for pictures.
/// </summary>
internal static class EntryPoints
{
    /// <param name="folder">Has the story's assets and string tables, as their addresses say.</param>
    public static void Write(Story story, string folder)
    {
        if (story.Chapters.Count == 0) return;
        string[] assets = [.. Directory.GetFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/')).Order()];
        // The definitions don't name string tables and banks of sounds.
        string[] common =
        [
            .. TextTables.Of(story).Keys.Select(locale => $"{story.Project}_{locale}"),
            .. assets.Where(address => address.StartsWith($"{story.Project}.")),
        ];
        string[] texts = [.. Place.AllOf(story.Write()).Select(static place => place.Value).OfType<string>()
            .Except(story.Chapters.SelectMany(static chapter => chapter.Sets.Append(chapter.Address)))];
        foreach (Chapter chapter in story.Chapters)
        {
            HashSet<string> own = [.. texts, .. chapter.Sets];
            string file = Path.Combine(folder, $"{chapter.Address}.json");
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, Json.Write(new Dictionary<string, object?>
            {
                ["data"] = nameof(EpisodeAssets),
                ["fields"] = new Dictionary<string, object?> { ["assets"] = common.Concat(assets.Where(address => IsNamed(address, own))).ToList<object?>() },
            }));
        }
    }

    /// <summary>In one piece, or in two like "sets/" and "kitchen", which the running story puts together.</summary>
    private static bool IsNamed(string address, HashSet<string> texts) =>
        texts.Contains(address) || Enumerable.Range(1, address.Length - 1).Any(i => texts.Contains(address[..i]) && texts.Contains(address[i..]));
}
