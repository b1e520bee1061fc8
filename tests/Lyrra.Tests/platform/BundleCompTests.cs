using System;
using System.IO;
using System.IO.Compression;
using CV.Engine;
using Stage.Tests;
using Xunit;
using static CV.Engine.BundleComp;

namespace Lyrra.Tests.Platform;

public class BundleCompTests : EngineTest
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    [Fact]
    public void Archives_are_unpacked_in_order_and_only_into_their_folder()
    {
        AutoStartUnpackThread = false;
        UnpackRequest good = Unpack("good", "a.txt", "sub/", "sub/b.txt");
        UnpackRequest bad = Unpack("bad", "c.txt", "../good/a.txt");
        UnpackRequest beside = Unpack("go", "../good2/x");
        UnpackRequest missing = UnpackArchiveAsync(Path.Combine(_folder, "none.zip"), _folder);
        Assert.Equal((4, false), (NumUnpackRequests, IsUnpacking));
        AutoStartUnpackThread = true;
        StartUnpackThread();
        RunUntil(() => missing.status > UnpackResult.Unpacking);
        Assert.Equal([UnpackResult.Succeeded, UnpackResult.Failed, UnpackResult.Failed], [good.status, bad.status, beside.status]);
        Assert.Equal(["a.txt", "sub/b.txt"], good.outputFilenames);
        Assert.Equal("good", File.ReadAllText(Path.Combine(_folder, "good", "a.txt")));
        Assert.Equal(["good"], Array.ConvertAll(Directory.GetDirectories(_folder), path => Path.GetFileName(path)!));
        Engine.Run(frames: 1);
        Assert.Equal(3, TakeLog().Count);

        StopUnpackThread();
        Assert.False(IsUnpacking);
        UnpackRequest later = Unpack("later", "d.txt");
        RunUntil(() => later.status == UnpackResult.Succeeded);
        CancelAllUnpackRequests();
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private UnpackRequest Unpack(string name, params string[] entries)
    {
        string path = Path.Combine(_folder, name + ".zip");
        using (ZipArchive archive = ZipFile.Open(path, ZipArchiveMode.Create))
        {
            foreach (string entry in entries)
            {
                using var writer = new StreamWriter(archive.CreateEntry(entry).Open());
                if (!entry.EndsWith('/')) writer.Write(name);
            }
        }
        return UnpackArchiveAsync(path, Path.Combine(_folder, name));
    }
}
