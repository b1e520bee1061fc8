using System;
using System.IO;
using System.Reflection;
using System.Reflection.PortableExecutable;

namespace CV.Core;

public static class BuildInfo
{
    public static DateTime GetBuildDateTime() => GetBuildDateTime(typeof(BuildInfo).Assembly);

    /// <summary>The local time at which a library was linked, as its file says; the empty date when the file can't tell.</summary>
    public static DateTime GetBuildDateTime(Assembly assembly)
    {
        if (!File.Exists(assembly.Location)) return default;
        try
        {
            using var reader = new PEReader(File.OpenRead(assembly.Location));
            return DateTimeOffset.FromUnixTimeSeconds((uint)reader.PEHeaders.CoffHeader.TimeDateStamp).LocalDateTime;
        }
        catch (Exception error)
        {
            Console.WriteLine($"BuildHelper.GetBuildDateTime failed {error}");
            return default;
        }
    }
}
