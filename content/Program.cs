using System;
using System.Globalization;
using System.IO;
using CV.Core;
using Lyrra.Content.Demo;
using Lyrra.Content.Stories;
using Stage.Assets;

// Writes what people author in C# as the data that the program reads:
//   dotnet run --project content -- content          the scripts that ship in the content folder
//   dotnet run --project content -- build [FOLDER]   the stories, which building the program does by itself
//   dotnet run --project content -- show FILE        prints any such data
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
try
{
    switch (args)
    {
        case ["build", .. string[] rest]:
            StoryBuilder.Build(Story.All, rest is [string target] ? target : "artifacts/stories");
            break;
        case ["show", string file]:
            object? data = CVDeserializer.Deserialize(File.ReadAllBytes(file), SerializableTypes.Instance).Object;
            StoredText.Write(data ?? throw new InvalidDataException($"{file} holds no data of this version."), Console.Out);
            break;
        default:
            string folder = args.Length > 0 ? args[0] : "content";
            byte[]? script = CVSerializer.Serialize(ScriptedPlay.Write(), SerializableTypes.Instance);
            File.WriteAllBytes(Path.Combine(folder, "demo/play.script"), script!);
            break;
    }
    return 0;
}
catch (Exception error)
{
    // What an author has to mend is told in a line each. Anything else is a fault of the program, and needs its place there.
    bool isPlain = error is StoryException or AssetException or IOException or InvalidDataException;
    Console.Error.WriteLine(isPlain ? error.Message : error);
    return 1;
}
