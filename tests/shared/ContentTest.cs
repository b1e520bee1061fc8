using System.IO;
using Stage.Device;

namespace Stage.Tests;

/// <summary>A test with content of its own, which it writes before the first load.</summary>
public abstract class ContentTest : EngineTest
{
    protected ContentTest() : this(Directory.CreateTempSubdirectory("stage-").FullName)
    {
    }

    private ContentTest(string folder) : base(new ApplicationSettings { DataFolder = folder }) => Folder = folder;

    protected string Folder { get; }

    protected void Write(string file, string text)
    {
        string path = Path.Combine(Folder, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
