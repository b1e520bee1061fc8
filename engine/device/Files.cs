using System;
using System.Collections.Concurrent;
using System.IO;
using System.Threading;
using System.Threading.Tasks;

namespace Stage.Device;

/// <summary>Whole files, for any thread. A file that is missing is an answer; one that can't be read or written is an error.</summary>
public static class Files
{
    private static readonly ConcurrentDictionary<string, Lock> s_writers = new();

    /// <summary>The whole file, or null where there is none.</summary>
    public static byte[]? Read(string path)
    {
        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
            byte[] content = new byte[file.Length];
            file.ReadExactly(content);
            return content;
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
    }

    public static Task<byte[]?> ReadAsync(string path) => Task.Run(() => Read(path));

    /// <summary>
    /// Replaces the whole file or, when anything goes wrong, nothing: a reader finds the old content or the new one, also
    /// meanwhile and after a power cut. Folders that are missing are made.
    /// </summary>
    /// <param name="isPrivate">Only the user may read the file.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // The name is always the same, so that a write that was cut off leaves one file at most.
        string draft = path + ".new";
        lock (s_writers.GetOrAdd(path, static _ => new Lock()))
        {
            try
            {
                // What is left of an earlier draft would keep its permissions.
                File.Delete(draft);
                using (var file = new FileStream(draft, DraftOptions(isPrivate)))
                {
                    file.Write(content);
                    file.Flush(flushToDisk: true);
                }

                File.Move(draft, path, overwrite: true);
            }
            catch
            {
                File.Delete(draft);
                throw;
            }
        }
    }

    /// <inheritdoc cref="Write"/>
    public static Task WriteAsync(string path, ReadOnlyMemory<byte> content, bool isPrivate = false) =>
        Task.Run(() => Write(path, content.Span, isPrivate));

    private static FileStreamOptions DraftOptions(bool isPrivate)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, BufferSize = 0 };
        if (isPrivate && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
