using System;
using System.Globalization;
using System.IO;
using CV.Core;
using Lyrra.Content.Demo;
using Lyrra.Content.Stories;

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
            StoredText.Write(CVDeserializer.Deserialize(File.ReadAllBytes(file), SerializableTypes.Instance).Object, Console.Out);
            break;
        default:
            string folder = args.Length > 0 ? args[0] : "content";
            byte[]? script = CVSerializer.Serialize(ScriptedPlay.Write(), SerializableTypes.Instance);
            File.WriteAllBytes(Path.Combine(folder, "demo/play.script"), script!);
            break;
    }
    return 0;
}
catch (StoryException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
