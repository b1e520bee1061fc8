using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.RegularExpressions;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using Stage;
using Stage.Assets;
using Stage.Device;
using Stage.Platform;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Writes stories as the program loads them: a data set each, in a file named after its version, and a catalog of the story's assets with
/// these beside it.
/// </summary>
internal static class StoryBuilder
{
    private const int HashLength = 16;

    /// <summary>Writes an index, too. Mistakes in the definitions leave the folder as it was.</summary>
    public static void Build(IReadOnlyList<Story> stories, string folder)
    {
        (Story Story, string Version, byte[] Data)[] built = [.. stories.Select(story => (story, Write(story, out byte[] data), data))];
        Directory.CreateDirectory(folder);
        WriteAssets(stories, folder);
        foreach ((Story story, string version, byte[] data) in built)
        {
            WriteFile(Path.Combine(folder, version), data);
            foreach (string file in Directory.GetFiles(folder, $"{story.Project}-{new string('?', HashLength)}"))
            {
                if (Path.GetFileName(file) != version) File.Delete(file);
            }
        }
        var index = built.ToDictionary(entry => entry.Story.Project, entry => new
        {
            version = entry.Version, catalog = CatalogOf(entry.Story), strings = entry.Story.StringTables,
        });
        var format = new JsonSerializerOptions { WriteIndented = true };
        WriteFile(Path.Combine(folder, "index.json"), JsonSerializer.SerializeToUtf8Bytes(index, format));
    }

    /// <returns>The version: the same for the same definitions, and another for any others.</returns>
    /// <exception cref="StoryException">The definitions have mistakes.</exception>
    public static string Write(Story story, out byte[] data)
    {
        if (story.Chapters.CountBy(static chapter => chapter.Name).FirstOrDefault(static name => name.Value > 1).Key is { } twin)
            throw new StoryException(story.Project, [$"several chapters have the name {twin}"]);
        GameProtoData definitions = story.Write();
        SingleChapter.Add(definitions, story.Project);
        IReadOnlyList<string> faults = Definitions.Complete(definitions, story.Texts);
        ProtoSimulation? sim = definitions.ProtosByID!.Values.OfType<ProtoSimulation>().FirstOrDefault();
        string[] mistakes =
        [
            .. faults,
            .. story.Chapters.SelectMany(chapter =>
                chapter.FindCrowded(story.MostAnswers).Concat(NameChecks.FindMistakes(chapter, sim, story.NamesFor(chapter.Company)))),
            // All chapters have the same sounds.
            .. story.Chapters.Take(1).SelectMany(chapter => NameChecks.FindMistakes(definitions, story.NamesFor(chapter.Company))),
        ];
        if (mistakes.Length > 0) throw new StoryException(story.Project, mistakes);
        TextTables.Of(story);
        data = CVSerializer.Serialize(definitions, SerializableTypes.Instance)!;
        return $"{story.Project}-{Convert.ToHexStringLower(SHA256.HashData(data))[..HashLength]}";
    }

    /// <summary>Attribution takes the folder for the name of the project, without its underscores.</summary>
    private static string CatalogOf(Story story) => $"{story.Project.Replace("_", "")}/assets.json";

    private static void WriteAssets(IReadOnlyList<Story> stories, string folder)
    {
        using Engine engine = NewEngine();
        foreach (Story story in stories) TextTables.CheckRoom(engine, story);
        foreach (Story story in stories)
        {
            WriteAssets(engine, story.Project, mistake => StoryFolder.NameFiles(story.Project, mistake), Path.Combine(folder, CatalogOf(story)), draft =>
            {
                StoryFolder.Collect(story.Project, draft);
                TextTables.Write(story, draft);
                EntryPoints.Write(story, draft);
            });
        }
    }

    /// <param name="nameFiles">Gives the files in a mistake the names that authors know.</param>
    /// <param name="collect">Brings the assets into a folder, each to the place that its address says.</param>
    internal static void WriteAssets(
        Engine engine, string story, Func<string, string> nameFiles, string catalog, Action<string> collect, Func<string, string?>? bundleOf = null)
    {
        string draft = Directory.CreateTempSubdirectory().FullName;
        try
        {
            collect(draft);
            WriteAssets(engine, draft, catalog, bundleOf);
        }
        catch (ContentException error)
        {
            // The same mistake is found once for the file and once for each that needs it. What is wrong with a file isn't a mistake of
            // those.
            throw new StoryException(story, error.Mistakes
                .Select(static mistake => Regex.Replace(mistake.Split(" It is needed by ")[0], "^.*(?=There is no asset '[^']+': )", ""))
                .Select(nameFiles).Distinct());
        }
        finally
        {
            Directory.Delete(draft, recursive: true);
        }
    }

    /// <summary>Makes a catalog of what lies in a folder, and a bundle of each folder in it.</summary>
    internal static void WriteAssets(Engine engine, string source, string catalog, Func<string, string?>? bundleOf = null)
    {
        // The log has each mistake too, and some of them several times.
        TextWriter? output = Log.Output;
        var lines = new StringWriter();
        Log.Output = TextWriter.Synchronized(lines);
        try
        {
            new CatalogBuilder(engine.Assets)
            {
                BundleOf = bundleOf ?? (static address => $"{(address.Contains('/') ? address.Split('/')[0] : "assets")}.zip"),
                IsElsewhere = static address => address.StartsWith("sounds/"),
            }.Build(source, catalog);
            output?.Write(lines);
        }
        finally
        {
            Log.Output = output;
        }
    }

    /// <summary>Writes what a release has in its content folder, so that the program needn't look through the files at each start.</summary>
    /// <param name="program">As it was before it was compiled for the release's system: this machine can have another processor.</param>
    public static void ListContent(string release, string program)
    {
        string content = Path.GetFullPath(Path.Combine(release, "content")), catalog = Path.Combine(content, AssetLibrary.OwnCatalog);
        File.Delete(catalog);
        using Engine engine = NewEngine(Path.GetFullPath(release), Assembly.LoadFrom(Path.GetFullPath(program)));
        new CatalogBuilder(engine.Assets).Build(content, catalog);
    }

    /// <summary>Assets can refer to those of the program, which lie in the content folder of the source.</summary>
    internal static Engine NewEngine() => NewEngine(StoryFolder.Root);

    private static Engine NewEngine(string dataFolder, params Assembly[] components)
    {
        Engine engine = new(new EngineSettings
        {
            Platform = new NullPlatform(),
            Components = [typeof(SerializableTypes).Assembly, .. components],
            Application = new ApplicationSettings { DataFolder = dataFolder },
        });
        SceneLayers.SetNames();
        return engine;
    }

    /// <summary>A reader finds the old file or the new one, never a part.</summary>
    internal static void WriteFile(string path, byte[] bytes)
    {
        string draft = Path.Combine(Path.GetDirectoryName(path)!, Path.GetRandomFileName());
        File.WriteAllBytes(draft, bytes);
        File.Move(draft, path, overwrite: true);
    }
}

/// <summary>The mistakes in a story, or in the catalog: a line for each, as build tools show them.</summary>
internal sealed class StoryException(string source, IEnumerable<string> mistakes)
    : Exception(mistakes.Select(mistake => $"{source}: error: {mistake}").Join("\n"));
