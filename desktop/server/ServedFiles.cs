using System;
using System.Buffers;
using System.IO;
using System.Linq;
using System.Net.Http.Headers;
using Microsoft.Win32.SafeHandles;
using Stage.Web;

namespace Lyrra.Desktop;

/// <summary>Hands out the files of a folder, and nothing outside of it. Downloads that broke off can go on where they were.</summary>
internal sealed class ServedFiles(string folder)
{
    private const int MostLinks = 20;

    private readonly string _folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));

    /// <param name="name">The path below the folder, as it came in the address.</param>
    public void Answer(LocalRequest request, string name)
    {
        if (Find(Uri.UnescapeDataString(name)) is not { } path)
        {
            request.Answer(404);
            return;
        }

        using SafeFileHandle file = File.OpenHandle(path, options: FileOptions.SequentialScan);
        long length = RandomAccess.GetLength(file);
        string tag = $"\"{length:x}-{File.GetLastWriteTimeUtc(file).Ticks:x}\"", headers = $"ETag: {tag}\r\nAccept-Ranges: bytes\r\n";
        bool isSame = request.Header("If-Range") is not { } known || known == tag;
        if (!isSame || ReadRange(request.Header("Range")) is not { } range)
        {
            request.AnswerHead(200, length, headers);
            Send(request, file, 0, length);
            return;
        }

        // Without a beginning it is so many bytes from the end.
        long from = range.From ?? Math.Max(0, length - range.To!.Value), to = range.From is null ? length : Math.Min(length, (range.To ?? length) + 1);
        if (from >= to)
        {
            request.Answer(416, headers: $"{headers}Content-Range: bytes */{length}\r\n");
            return;
        }

        request.AnswerHead(206, to - from, $"{headers}Content-Range: bytes {from}-{to - 1}/{length}\r\n");
        Send(request, file, from, to);
    }

    /// <summary>The path of a file; null for a name that leads anywhere else.</summary>
    internal string? Find(string name)
    {
        for (int links = 0; links < MostLinks; links++)
        {
            string[] parts = name.Split('/');
            if (parts.Any(static part => part is "" or "." or ".." || part.Any(static letter => letter is '\\' or ':' || char.IsControl(letter)))) return null;
            if (FindLink(parts) is not { } target)
            {
                string path = Path.Join(_folder, name);
                return File.Exists(path) ? path : null;
            }

            if (!target.StartsWith(_folder + Path.DirectorySeparatorChar)) return null;
            name = target[(_folder.Length + 1)..].Replace(Path.DirectorySeparatorChar, '/');
        }

        return null;
    }

    /// <summary>Where the first link on the way leads, with what follows it; null where there is none.</summary>
    private string? FindLink(string[] parts)
    {
        string path = _folder;
        for (int i = 0; i < parts.Length; i++)
        {
            path = Path.Join(path, parts[i]);
            // Drives of Windows that know no links, like most USB sticks, fail when they are asked where one leads.
            if (Path.Exists(path) && File.GetAttributes(path).HasFlag(FileAttributes.ReparsePoint)
                && new FileInfo(path).ResolveLinkTarget(returnFinalTarget: false) is { } target)
                return Path.GetFullPath(Path.Join([target.FullName, .. parts[(i + 1)..]]));
        }

        return null;
    }

    /// <summary>Null where the whole file is wanted, or several pieces of it.</summary>
    private static RangeItemHeaderValue? ReadRange(string? text) =>
        RangeHeaderValue.TryParse(text, out RangeHeaderValue? value) && value is { Unit: "bytes", Ranges.Count: 1 } ? value.Ranges.First() : null;

    private static void Send(LocalRequest request, SafeFileHandle file, long from, long to)
    {
        byte[] part = ArrayPool<byte>.Shared.Rent(1 << 18);
        try
        {
            while (from < to)
            {
                int length = RandomAccess.Read(file, part.AsSpan(0, (int)Math.Min(part.Length, to - from)), from);
                // The file has become shorter: the connection ends before what was promised.
                if (length == 0) throw new EndOfStreamException();
                request.Send(part.AsSpan(0, length));
                from += length;
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(part);
        }
    }
}
