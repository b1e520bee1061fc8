using System;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Microsoft.Win32.SafeHandles;

namespace Stage.Device;

/// <summary>Whole files, for any thread. A file that is missing is an answer; one that can't be read or written is an error.</summary>
public static partial class Files
{
    private static readonly ConcurrentDictionary<string, Lock> _writers = new();

    /// <summary>
    /// How long another program may have a file open that is to be replaced: on Windows virus scanners, indexers and backups are in the way.
    /// A frame doesn't wait for them as long.
    /// </summary>
    private static TimeSpan Patience => TimeSpan.FromSeconds(MainThread.IsCurrent ? 0.2 : 2);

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
    /// meanwhile and after a power cut. Folders that are missing are made. On Windows a file can't be replaced while another program has it
    /// open: that one gets a moment to close it.
    /// </summary>
    /// <param name="isPrivate">Only the user may read the file.</param>
    /// <exception cref="IOException">There is no room, or another program doesn't let go of the file.</exception>
    /// <exception cref="UnauthorizedAccessException">The file or its folder can't be changed.</exception>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string draft = DraftOf(path);
        lock (_writers.GetOrAdd(path, static _ => new Lock()))
        {
            try
            {
                // A draft that an earlier attempt left behind would keep its own permissions.
                File.Delete(draft);
                using (var file = new FileStream(draft, DraftOptions(isPrivate)))
                {
                    file.Write(content);
                    Flush(file);
                }

                Replace(path, draft);
            }
            catch (Exception error)
            {
                File.Delete(draft);
                // This is how the runtime reports a limit on the size of files.
                if (error is ArgumentOutOfRangeException) throw new IOException($"'{path}' is longer than the system allows.", error);
                throw;
            }
        }
    }

    /// <summary>What a write leaves that a power cut has ended. The name is always the same, so that there is one at most.</summary>
    public static string DraftOf(string path) => path + ".new";

    /// <inheritdoc cref="Write"/>
    public static Task WriteAsync(string path, ReadOnlyMemory<byte> content, bool isPrivate = false) =>
        Task.Run(() => Write(path, content.Span, isPrivate));

    /// <summary>Gives a finished file its name, in place of the one that has it. Another program that has that one open gets a moment to close it.</summary>
    public static void Replace(string path, string finished) =>
        WhenFree(path, Patience, () => File.Move(finished, path, overwrite: true));

    /// <summary>
    /// Waits until the disk has the file. A network share may tell only then that there is no room, and the runtime's own flush keeps that to
    /// itself but on Windows.
    /// </summary>
    /// <exception cref="IOException">The disk doesn't have all of it.</exception>
    internal static void Flush(FileStream file)
    {
        file.Flush();
        // The system tells it only once: it has to be asked before the runtime does.
        while (!OperatingSystem.IsWindows() && Sync(file.SafeFileHandle) != 0)
        {
            const int interrupted = 4, invalid = 22, unsupported = 95, unsupportedOnMac = 45;
            int error = Marshal.GetLastPInvokeError();
            // Some file systems have nothing to wait for.
            if (error is invalid or unsupported or unsupportedOnMac) break;
            if (error != interrupted) throw new IOException($"'{file.Name}' can't be written. {Marshal.GetPInvokeErrorMessage(error)}");
        }

        // On macOS this empties the drive's own memory, too.
        if (!OperatingSystem.IsLinux()) file.Flush(flushToDisk: true);
    }

    /// <summary>Does what fails on Windows while another program has the file open, and tries it again for so long.</summary>
    internal static void WhenFree(string path, TimeSpan patience, Action work)
    {
        long start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                work();
                return;
            }
            catch (Exception error) when (IsInUse(error) && !Directory.Exists(path) && Stopwatch.GetElapsedTime(start) < patience)
            {
                Thread.Sleep(10);
            }
        }
    }

    /// <summary>Windows says that access is denied where a file is open that is to be replaced, and has errors for files that are shared or locked.</summary>
    private static bool IsInUse(Exception error) =>
        error is UnauthorizedAccessException || error is IOException && error.HResult is unchecked((int)0x80070020) or unchecked((int)0x80070021);

    private static FileStreamOptions DraftOptions(bool isPrivate)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, BufferSize = 0 };
        if (isPrivate && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }

    [LibraryImport("libc", EntryPoint = "fsync", SetLastError = true)]
    private static partial int Sync(SafeFileHandle file);
}
