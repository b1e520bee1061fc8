using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Text;
using CV.Core;
using Lyrra.Workshop.Composing;
using Lyrra.Workshop.Demo;
using Lyrra.Workshop.Drawing;
using Lyrra.Workshop.Scenes;
using Lyrra.Workshop.Stories;
using SkiaSharp;
using Stage.Assets;

// Writes what people author in C# as the data that the program reads:
//   dotnet run --project workshop -- content          the scripts that ship in the content folder
//   dotnet run --project workshop -- build [FOLDER]   the stories and their catalog, which building the program does by itself
//   dotnet run --project workshop -- series TARGET FOLDER...  the pictures and words of all series in some folders, as loose assets
//   dotnet run --project workshop -- texts STORY LANGUAGE [FILE]
//       the texts of a story's script for translators, with what is translated already
//   dotnet run --project workshop -- list FOLDER PROGRAM
//       a catalog of the content of a release in this folder; publishing does it by itself
//   dotnet run --project workshop -- licences FILE FOLDER PACKAGE/VERSION...
//       the notice of a release, from the packages restored to this folder; publishing does this by itself, too
//   dotnet run --project workshop -- show FILE        prints any such data
//   dotnet run --project workshop -- draw [STORY]     the pictures of a story, or those of all stories and the user interface
//   dotnet run --project workshop -- compose          the music and sounds of stories, and the music of the catalog; needs oggenc
//   dotnet run --project workshop -- run [STORY] [--seed N] [--reload] [COMMAND...]
//       plays a story's simulation in text: "unlock 5 pack:thing=bread" unlocks, waits 5 seconds, and packs. With --reload it also saves and
//       loads after each step, and prints the same.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
// Translators and build tools get texts as they are written, also on Windows. A program that calls this one keeps its console as it is:
// setting the encoding while other threads write can lock up all of them.
if (Assembly.GetEntryAssembly() == Assembly.GetExecutingAssembly()) Console.OutputEncoding = Encoding.UTF8;
if (EndlessPiece.Watch(args) is { } result) return result;
try
{
    switch (args)
    {
        case ["build", .. string[] rest]:
            string target = rest is [string given] ? given : "artifacts/stories";
            StoryBuilder.Build(Story.All, target);
            StoryCatalog.Build(StoryCatalog.Source, target);
            foreach (Story written in Story.All)
            {
                foreach (string gap in TextTables.FindGaps(written)) Console.WriteLine($"{written.Project}: warning: {gap}");
            }
            break;
        case ["series", string assets, .. string[] sources]:
            foreach (string series in sources.SelectMany(Directory.GetDirectories))
                SeriesFiles.Write(series, Path.GetFileName(series), [], assets);
            break;
        case ["list", string release, string program]:
            foreach (Story shipped in Story.All)
            {
                if (TextTables.FindGaps(shipped) is { Count: > 0 } gaps) throw new StoryException(shipped.Project, gaps);
            }
            StoryBuilder.ListContent(release, program);
            break;
        case ["licences", string notice, string restored, .. string[] packages]:
            File.WriteAllText(notice, Licences.Collect(restored, packages));
            break;
        case ["texts", string name, string language]:
            TextTables.Print(Find(name), language, Console.Out);
            break;
        case ["texts", string name, string language, string table]:
            TextTables.Print(Find(name), language, table);
            break;
        case ["show", string file]:
            object? data = CVDeserializer.Deserialize(File.ReadAllBytes(file), SerializableTypes.Instance).Object;
            StoredText.Write(data ?? throw new InvalidDataException($"{file} holds no data of this version."), Console.Out);
            break;
        case ["draw", string name]:
            Draw(Find(name));
            break;
        case ["draw"]:
            string content = StoryFolder.Content;
            Shapes.Write(content);
            Landscape.Write(content);
            Guide.Write(content);
            Launch.Write(content);
            Icon.Write(content, Path.Combine(StoryFolder.Root, "desktop"));
            PaperStage.Write(content);
            Figure.Write(content);
            foreach (Story drawn in Story.All) Draw(drawn);
            Views.Write(Path.Combine(StoryFolder.Root, "tests/gallery/series"));
            break;
        case ["compose"]:
            CatalogTheme.Write(StoryFolder.Content);
            foreach (Story heard in Story.All) StoryFolder.Fill(heard.Project, heard.Compose);
            break;
        case ["run", .. string[] rest]:
            List<string> words = [.. rest];
            Story story = Story.All.FirstOrDefault(one => one.Project == words.FirstOrDefault()) ?? Story.All[0];
            words.Remove(story.Project);
            bool isReloading = words.Remove("--reload");
            long? seed = null;
            if (words.IndexOf("--seed") is >= 0 and int place)
            {
                if (!long.TryParse(words.ElementAtOrDefault(place + 1), out long number))
                    throw new InvalidDataException("--seed needs a number.");
                seed = number;
                words.RemoveRange(place, 2);
            }
            StoryRun.Run(story, seed, isReloading, words, Console.Out);
            break;
        case [string folder] when Directory.Exists(folder):
            (string, Expression)[] scripts = [("play", ScriptedPlay.Write()), ("village-play", StagePlay.Write())];
            foreach ((string name, Expression script) in scripts)
            {
                byte[] bytes = CVSerializer.Serialize(script, SerializableTypes.Instance)!;
                File.WriteAllBytes(Path.Combine(folder, $"demo/{name}.script"), bytes);
            }
            StoryBuilder.Write(new CastPlay(), out byte[] play);
            File.WriteAllBytes(Path.Combine(folder, "demo/cast-play.script"), play);
            break;
        default:
            throw new InvalidDataException(
                "Takes the content folder, or: build [FOLDER], series TARGET FOLDER..., list FOLDER PROGRAM, "
                + "licences FILE FOLDER PACKAGE/VERSION..., texts STORY LANGUAGE [FILE], show FILE, draw [STORY], compose, "
                + "run [STORY] [--seed N] [--reload] [COMMAND...]");
    }
    return 0;
}
catch (Exception error)
{
    // Mistakes that an author has to mend take a line each, in the form that build tools show. Any other error is a fault of the program,
    // and needs its stack trace.
    Console.Error.WriteLine(error switch
    {
        // Stories that write their scenes as they are made throw it within others.
        _ when error.GetBaseException() is StoryException mistakes => mistakes.Message,
        AssetException or IOException or UnauthorizedAccessException or InvalidDataException =>
            new StoryException("workshop", error.Message.Split('\n')).Message,
        _ => error,
    });
    return 1;
}

static Story Find(string name) =>
    Story.All.FirstOrDefault(one => one.Project == name) ?? throw new InvalidDataException($"There is no story {name}.");

static void Draw(Story story)
{
    StoryFolder.Fill(story.Project, story.Draw);
    using SKBitmap? view = story.PaintSeries();
    view?.Store(Path.Combine(StoryFolder.Of(story.Project), "picture.webp"), Painting.Quality);
}
