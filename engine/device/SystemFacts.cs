using System;
using System.IO;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using System.Text;
using Microsoft.Win32;

namespace Stage.Device;

/// <summary>Asks each system in its own way what it runs on.</summary>
internal static unsafe partial class SystemFacts
{
    /// <param name="linux">A file; with a line's name behind a colon, that line of it.</param>
    /// <param name="windows">A value below the registry's description of the hardware.</param>
    /// <param name="mac">A name of the kernel's table of texts.</param>
    /// <returns>Null where the system doesn't tell.</returns>
    public static string? Find(string linux, string windows, string? mac)
    {
        string? found = OperatingSystem.IsLinux() ? ReadLinux(linux)
            : OperatingSystem.IsWindows() ? ReadWindows(windows)
            : OperatingSystem.IsMacOS() && mac is not null ? ReadMac(mac) : null;
        return found?.Trim('\0', ' ', '\n') is { Length: > 0 } text ? text : null;
    }

    private static string? ReadLinux(string source)
    {
        string[] parts = source.Split(':');
        try
        {
            if (parts.Length == 1) return File.ReadAllText(source);
            foreach (string line in File.ReadLines(parts[0]))
            {
                if (line.StartsWith(parts[1], StringComparison.Ordinal)) return line[(line.IndexOf(':') + 1)..];
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
        }

        return null;
    }

    [SupportedOSPlatform("windows")]
    private static string? ReadWindows(string value)
    {
        string key = $@"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\{Path.GetDirectoryName(value)}";
        return Registry.GetValue(key, Path.GetFileName(value), null)?.ToString();
    }

    private static string? ReadMac(string name)
    {
        byte* text = stackalloc byte[256];
        nint length = 256;
        return ReadKernel(name, text, &length, 0, 0) == 0 ? Encoding.UTF8.GetString(text, (int)length) : null;
    }

    [LibraryImport("libc", EntryPoint = "sysctlbyname", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int ReadKernel(string name, byte* value, nint* length, nint newValue, nint newLength);
}
