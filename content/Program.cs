using System.IO;
using CV.Core;
using Lyrra.Content.Demo;

// Writes the scripts that ship with the program into its content folder: dotnet run --project content -- content
string folder = args.Length > 0 ? args[0] : "content";
byte[]? script = CVSerializer.Serialize(ScriptedPlay.Write(), SerializableTypes.Instance);
File.WriteAllBytes(Path.Combine(folder, "demo/play.script"), script!);
