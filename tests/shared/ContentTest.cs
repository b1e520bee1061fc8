using System.IO;
using Stage.Device;

namespace Stage.Tests;

/// <summary>A test with content of its own, which it writes before the first load.</summary>
public abstract class ContentTest : EngineTest
{
    /// <param name="settings">Gets the test's folder.</param>
    protected ContentTest(ApplicationSettings? settings = null) : this(Directory.CreateTempSubdirectory("stage-").FullName, settings ?? new())
    {
    }

    private ContentTest(string folder, ApplicationSettings settings) : base(settings with { DataFolder = folder }) => Folder = folder;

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
        UsedFolder.Delete(Folder);
    }
}
