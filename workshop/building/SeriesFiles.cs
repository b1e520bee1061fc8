using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;
using CV.Core;
using Lyrra.Workshop.Scenes;
using SkiaSharp;
using Stage;
using Stage.Drawing;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Makes of a series' folder what the hub's screens ask for. In there lie <c>picture.webp</c> and <c>series.json</c>, with title, line and
/// text in each language, and the genres; <c>reminders_en-US.json</c> and its like have what calls players back.
/// </summary>
internal static class SeriesFiles
{
    private const string GenreKey = "shared_genre_";

    private static readonly string[] _words = ["title", "line", "text"];

    /// <summary>The string table that calls players back.</summary>
    public static string RemindersOf(string id) => $"{id}_local_notification_strings";

    /// <param name="entries">The ids of the series' seasons and episodes: each has a page, and the series' loading screen.</param>
    /// <param name="target">A folder whose files become assets.</param>
    public static void Write(string source, string id, IEnumerable<string> entries, string target)
    {
        string own = $"series/{id}", folder = Path.Combine(target, own);
        Directory.CreateDirectory(folder);
        foreach (string file in Directory.GetFiles(source, "reminders_*.json"))
            File.Copy(file, Path.Combine(target, Path.GetFileName(file).Replace("reminders", RemindersOf(id))), overwrite: true);

        var addresses = new Dictionary<string, string>();
        if (File.Exists(Path.Combine(source, "picture.webp")))
        {
            byte[] whole = File.ReadAllBytes(Path.Combine(source, "picture.webp"));
            AddPicture("picture", whole, "hub/ui/Parts/SeriesPicture");
            // Sixty whole ones would fill the memory of a graphics card.
            AddPicture("tile", Halve(whole, $"{Path.GetFileName(source)}/picture.webp"), "hub/ui/Parts/TilePicture");
        }

        if (File.Exists(Path.Combine(source, "series.json")))
        {
            JsonFile words = JsonFile.Read(Path.Combine(source, "series.json"));
            WriteTables(words, folder);
            foreach (string entry in (string[])[.. _words, "genres"])
            {
                if (!words.Root.ContainsKey(entry)) continue;
                Add(entry, new Node { ["SeriesWords"] = new Node { ["table"] = $"{own}/words", ["entry"] = entry } });
            }
        }

        if (addresses.ContainsKey("picture")) AddLoadingScreen();
        foreach (string entry in entries) addresses.Add($"details_dialog_{entry}", "hub/ui/Dialogs/Listings/Details/EpisodeDetailsDialogTemplate.prefab");
        WriteJson($"Assets/GameData/HUB_assets/{id}_hub_meta_catalog_asset.asset", new Node
        {
            ["data"] = "HubMetaAssetsCatalogEntry",
            ["fields"] = new Node { ["entries"] = addresses.Select(object? (entry) => new Node { ["id"] = entry.Key, ["address"] = entry.Value }).ToList() },
        });

        void AddPicture(string name, byte[] data, string part)
        {
            File.WriteAllBytes(Path.Combine(folder, $"{name}-file.webp"), data);
            File.WriteAllText(Path.Combine(folder, $"{name}-texture.texture"), $$"""{ "picture": "{{own}}/{{name}}-file", "filter": "Mipmapped" }""");
            Add(name, new Node { ["RawImage"] = new Node { ["texture"] = $"{own}/{name}-texture" } }, part);
        }

        // The name of the loading screen has "loading_dialog" in it, so that it outlives the episode. Its picture is there at once.
        void AddLoadingScreen()
        {
            var parts = new Node();
            foreach (string shape in (string[])["wide", "tall"])
            {
                parts[$"{shape} picture"] = new Node
                {
                    ["components"] = new Node { ["RawImage"] = new Node { ["texture"] = $"{own}/picture-texture", ["fit"] = "Cover", ["takesHits"] = false } },
                };
                foreach (string word in (string[])["title", "text"])
                {
                    if (addresses.TryGetValue(word, out string? address))
                        parts[$"{shape} words/{word}"] = new Node { ["children"] = new List<object?> { new Node { ["use"] = address } } };
                }
            }

            WriteJson($"{own}/loading_dialog", new Node
            {
                ["object"] = new Node { ["name"] = "loading_dialog", ["use"] = "hub/ui/Dialogs/Episode/StoryLoadingDialog.prefab", ["with"] = parts },
            });
            foreach (string owner in entries.Prepend(id)) addresses[$"episode_loading_dialog_{owner}"] = $"{own}/loading_dialog";
        }

        void Add(string name, Node components, string? use = null)
        {
            var template = new Node { ["name"] = name, ["components"] = components };
            if (use is null) template["rect"] = new Node();
            else template["use"] = use;
            WriteJson($"{own}/{name}", new Node { ["object"] = template });
            addresses.Add(name, $"{own}/{name}");
        }

        void WriteJson(string address, Node content)
        {
            string file = Path.Combine(target, $"{address}.json");
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, Json.Write(content, indent: true));
        }
    }

    /// <summary>
    /// Writes a table of the series' words for each language that has some. What it lacks is read in English, as in languages without a
    /// table.
    /// </summary>
    private static void WriteTables(JsonFile words, string folder)
    {
        Dictionary<string, Node> texts = _words.Where(word => word == "title" || words.Root.ContainsKey(word))
            .ToDictionary(static word => word, word => words.Get<Node>(word));
        List<object?> genres = words.Root.ContainsKey("genres") ? words.Get<List<object?>>("genres") : [];
        string[] languages = [.. texts.Values.SelectMany(static text => text.Keys).Distinct()];
        foreach (string mistake in StoryFolder.Languages.Without(languages)) throw words.Mistake(mistake);
        foreach (string locale in languages)
        {
            JsonFile table = JsonFile.Read(Path.Combine(StoryFolder.Content, $"HubStringTable_{locale}.json"));
            Node known = table.Get<Node>("fields", "entries"), entries = [];
            var names = new KnownNames(
                "genre", [.. known.Keys.Where(static key => key.StartsWith(GenreKey)).Select(static key => key[GenreKey.Length..])]);
            foreach (string mistake in names.Without(genres.Select(static genre => $"{genre}"))) throw words.Mistake(mistake);
            foreach (string word in _words)
            {
                Node? text = texts.GetValueOrDefault(word);
                entries[word] = text?.GetValueOrDefault(locale) ?? text?.GetValueOrDefault("en-US") ?? "";
            }

            entries["genres"] = genres.Select(genre => $"{known[GenreKey + genre]}").Join(" • ");
            File.WriteAllText(Path.Combine(folder, $"words_{locale}.json"),
                Json.Write(new Node { ["data"] = "StringTable", ["fields"] = new Node { ["entries"] = entries } }, indent: true));
        }
    }

    /// <param name="file">The name for the error of one that can't be read.</param>
    private static byte[] Halve(byte[] picture, string file)
    {
        // As the program shows the whole one: a photo can lie on its side, and have other colours.
        Picture whole = Picture.Decode(picture, file);
        using var bitmap = new SKBitmap(new SKImageInfo(whole.Width, whole.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        Span<Colour32> pixels = MemoryMarshal.Cast<byte, Colour32>(bitmap.GetPixelSpan());
        for (int row = 0; row < whole.Height; row++)
        {
            Span<Colour32> mirrored = pixels[((whole.Height - 1 - row) * whole.Width)..];
            whole.Pixels.AsSpan(row * whole.Width, whole.Width).CopyTo(mirrored);
        }

        var size = new SKImageInfo(Math.Max(1, whole.Width / 2), Math.Max(1, whole.Height / 2));
        using SKBitmap half = bitmap.Resize(size, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using SKData data = half.Encode(SKEncodedImageFormat.Webp, 92);
        return data.ToArray();
    }
}
