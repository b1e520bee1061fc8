using System;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading.Tasks;
using Microsoft.Win32.SafeHandles;
using Stage.Device;
using Stage.Platform;
using Xunit;

namespace Stage.Tests.Device;

public class FilesTests : DeviceTest
{
    [Fact]
    public void A_missing_file_is_an_answer_and_an_unreadable_one_an_error()
    {
        string path = Path.Combine(Folder, "Saves", "player.cvsave");
        Assert.Null(Files.Read(path));
        Files.Write(path, "old and long"u8);
        Files.Write(path, "new"u8);
        Assert.Equal("new"u8, Files.Read(path)!);
        Assert.Equal([path], Directory.GetFiles(Path.GetDirectoryName(path)!));
        Assert.ThrowsAny<UnauthorizedAccessException>(() => Files.Read(Folder));
    }

    /// <summary>On Windows a file that is open can't be replaced.</summary>
    [Theory]
    [InlineData(typeof(UnauthorizedAccessException), 0, 3)]
    [InlineData(typeof(IOException), unchecked((int)0x80070020), 3)]
    [InlineData(typeof(IOException), 28, 1)]
    public void A_file_that_someone_has_open_is_replaced_a_moment_later(Type kind, int code, int tries)
    {
        int count = 0;
        var error = (Exception)Activator.CreateInstance(kind)!;
        if (code != 0) error.HResult = code;
        Exception? result = Record.Exception(() => Files.WhenFree(Path.Combine(Folder, "a"), TimeSpan.FromMinutes(1), () =>
        {
            if (++count < 3) throw error;
        }));
        Assert.Equal((tries, tries == 3 ? null : error), (count, result));
        Assert.Same(error, Record.Exception(() => Files.WhenFree(Path.Combine(Folder, "a"), TimeSpan.Zero, () => throw error)));
    }

    /// <summary>As a network share does where there is no room. The runtime's own flush says nothing.</summary>
    [Fact]
    public void A_file_that_is_refused_at_the_end_is_an_error()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There the runtime's own flush tells it.");
        using var unknown = new SafeFileHandle(1_000_000, ownsHandle: false);
        using var file = new FileStream(unknown, FileAccess.Write, bufferSize: 0);
        Assert.Throws<IOException>(() => Files.Flush(file));
    }

    [Fact]
    public async Task Writers_of_one_file_take_turns()
    {
        string path = Path.Combine(Folder, "shared");
        byte[][] contents = [.. Enumerable.Range(0, 20).Select(i => Encoding.UTF8.GetBytes(new string((char)('a' + i), 1000 * i)))];
        await Task.WhenAll(contents.Select(content => Files.WriteAsync(path, content)));
        Assert.Contains(Files.Read(path)!, contents);
    }

    [Fact]
    public void The_persistent_folder_belongs_to_one_program()
    {
        Begin();
        Assert.Equal(Folder, Application.PersistentFolder);
        Engine.Current.Dispose();
        using (new FileStream(Path.Combine(Folder, ".lock"), FileMode.Open, FileAccess.Write, FileShare.None))
        {
            Assert.Equal("The program is running already.", Assert.Throws<PlatformException>(Begin).Message);
        }

        Directory.Delete(Folder, recursive: true);
        File.WriteAllText(Folder, "in the way");
        Assert.StartsWith($"The program can't use its folder {Folder}. ", Assert.Throws<PlatformException>(Begin).Message);
        File.Delete(Folder);

        Begin();
    }

    [Fact]
    public void A_folder_that_nobody_asked_for_goes_with_the_engine()
    {
        using var engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        string folder = Application.PersistentFolder;
        Files.Write(Path.Combine(folder, "a", "b"), [1]);
        engine.Dispose();
        Assert.False(Directory.Exists(folder));
    }

    [Fact]
    public void Secrets_are_read_by_their_key_alone()
    {
        Begin();
        string stored = Secrets.Protect("token é");
        Assert.DoesNotContain("token", stored);
        Assert.NotEqual(stored, Secrets.Protect("token é"));
        Begin();
        Assert.Equal("token é", Secrets.Reveal(stored));
        Assert.Equal("plain", Secrets.Reveal("plain"));
        Assert.Null(Secrets.Reveal(stored[..^8]));
        Assert.Equal("", Secrets.Protect(""));

        string key = Path.Combine(KeyFolder, "secrets.key"), former = Path.Combine(Folder, "secrets.key");
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(key));
        File.Move(key, former);
        Assert.Equal("token é", Secrets.Reveal(stored));
        Assert.Equal((true, false), (File.Exists(key), File.Exists(former)));

        File.Delete(key);
        Assert.Null(Secrets.Reveal(stored));
        Directory.CreateDirectory(key);
        Assert.Null(Secrets.Reveal(stored));
        Assert.ThrowsAny<SystemException>(() => Secrets.Protect("token"));
    }

    [Fact]
    public void The_key_lies_apart_from_what_it_protects()
    {
        using var engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Application = new ApplicationSettings { PersistentFolder = Folder } });
        Assert.True(Path.IsPathFullyQualified(Application.KeyFolder));
        Assert.Equal(Path.GetFileName(Folder), Path.GetFileName(Application.KeyFolder));
        Assert.NotEqual(Path.GetDirectoryName(Folder), Path.GetDirectoryName(Application.KeyFolder));
    }
}
