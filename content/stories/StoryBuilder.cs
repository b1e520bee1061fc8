using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Security.Cryptography;
using System.Text.Json;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Assets;
using Stage.Device;
using Stage.Platform;

namespace Lyrra.Content.Stories;

/// <summary>
/// Writes stories as the program loads them: a data set each, in a file named after its version, and a catalog of the story's assets with
/// these beside it.
/// </summary>
internal static class StoryBuilder
{
    private const int HashLength = 16;

    /// <summary>Writes an index, too. Mistakes in the definitions leave the folder as it was.</summary>
    public static void Build(IReadOnlyList<Story> stories_, string folder_)
    {
        (Story Story, string Version, byte[] Data)[] built = [.. stories_.Select(story => (story, Write(story, out byte[] data), data))];
        Directory.CreateDirectory(folder_);
        WriteAssets(stories_, folder_);
        foreach ((Story story, string version, byte[] data) in built)
        {
            WriteFile(Path.Combine(folder_, version), data);
            foreach (string file in Directory.GetFiles(folder_, $"{story.Project}-{new string('?', HashLength)}"))
            {
                if (Path.GetFileName(file) != version) File.Delete(file);
            }
        }
        var index = built.ToDictionary(entry => entry.Story.Project, entry => new
        {
            version = entry.Version, catalog = CatalogOf(entry.Story), strings = entry.Story.StringTables,
        });
        var format = new JsonSerializerOptions { WriteIndented = true };
        WriteFile(Path.Combine(folder_, "index.json"), JsonSerializer.SerializeToUtf8Bytes(index, format));
    }

    /// <returns>The version: the same for the same definitions, and another for any others.</returns>
    /// <exception cref="StoryException">The definitions have mistakes.</exception>
    public static string Write(Story story_, out byte[] data_)
    {
        GameProtoData definitions = story_.Write();
        IReadOnlyList<string> mistakes = Definitions.Complete(definitions);
        if (mistakes.Count > 0) throw new StoryException(story_, mistakes);
        data_ = CVSerializer.Serialize(definitions, SerializableTypes.Instance)!;
        return $"{story_.Project}-{Convert.ToHexStringLower(SHA256.HashData(data_))[..HashLength]}";
    }

    private static string CatalogOf(Story story) => $"{story.Project}/assets.json";

    /// <summary>Assets can refer to those of the program, which lie in the content folder of the source.</summary>
    private static void WriteAssets(IReadOnlyList<Story> stories, string folder)
    {
        string source = Path.GetDirectoryName(ThisFile())!;
        using var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(),
            Components = [typeof(SerializableTypes).Assembly],
            Application = new ApplicationSettings { DataFolder = Path.GetFullPath(Path.Combine(source, "../..")) },
        });
        foreach (Story story in stories)
            new CatalogBuilder(engine.Assets).Build(Path.Combine(source, story.Project), Path.Combine(folder, CatalogOf(story)));
    }

    private static string ThisFile([CallerFilePath] string path = "") => path;

    /// <summary>A reader finds the old file or the new one, never a part.</summary>
    private static void WriteFile(string path, byte[] bytes)
    {
        string draft = Path.Combine(Path.GetDirectoryName(path)!, Path.GetRandomFileName());
        File.WriteAllBytes(draft, bytes);
        File.Move(draft, path, overwrite: true);
    }
}

/// <summary>What is wrong with a story: a line for each mistake, as build tools show them.</summary>
internal sealed class StoryException(Story story_, IEnumerable<string> mistakes_)
    : Exception(mistakes_.Select(mistake => $"{story_.Project}: error: {mistake}").Join("\n"));
