using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Text;
using System.Text.RegularExpressions;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Finds the piece of a story that contains itself, such as a question that leads back to itself. The code that makes it calls itself until the
/// stack is full, which no program survives: so the workshop works in a second process, and the first one reads what that leaves behind.
/// </summary>
internal static class EndlessPiece
{
    private const string Second = "LYRRA_WORKSHOP_IS_WATCHED";

    /// <returns>What the second process returned; null in that one, and where a debugger or a test looks on.</returns>
    public static int? Watch(string[] args)
    {
        if (Debugger.IsAttached || Assembly.GetEntryAssembly() != typeof(EndlessPiece).Assembly) return null;
        if (Environment.GetEnvironmentVariable(Second) is not null || Environment.ProcessPath is not { } program) return null;
        // The program is either this assembly's own, or runs any assembly that it is given.
        string[] assembly = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        var start = new ProcessStartInfo(program, [.. assembly, .. args]) { RedirectStandardError = true, StandardErrorEncoding = Encoding.UTF8 };
        // Windows can take an empty value for none, and then each process would start another.
        start.Environment[Second] = "1";
        using Process second = Process.Start(start)!;
        string errors = second.StandardError.ReadToEnd();
        second.WaitForExit();
        Console.Error.Write(Find(errors) is { } place
            ? $"{place}: error: this piece contains itself. Scenes only go forwards: what can come again needs a line for each time\n"
            : errors);
        return second.ExitCode == 0 ? 0 : 1;
    }

    /// <param name="errors">What .NET writes when the stack is full: all calls, or those that repeat once with their number.</param>
    /// <returns>The file and line where the first of these begins that belongs to a story.</returns>
    internal static string? Find(string errors)
    {
        if (!errors.Contains("Stack overflow")) return null;
        Match circle = Regex.Match(errors, @"Repeated \d+ times:\s+-+(.*?)---", RegexOptions.Singleline);
        IEnumerable<string> calls = circle.Success
            ? circle.Groups[1].Value.Split('\n')
            : errors.Split('\n').CountBy(static line => line).Where(static line => line.Value > 1).Select(static line => line.Key);
        string stories = Path.Combine(StoryFolder.Root, "stories");
        return calls.Select(static line => Regex.Match(line, @"^\s*at (.+?)\.(\.?(<[^>]*>)?[^.(]+)\("))
            .Where(static call => call.Success)
            .Select(static call => PlaceOf(call.Groups[1].Value, call.Groups[2].Value))
            .FirstOrDefault(place => place?.StartsWith(stories) == true);
    }

    private static string? PlaceOf(string type, string method)
    {
        Assembly workshop = typeof(EndlessPiece).Assembly;
        const BindingFlags Own = BindingFlags.Static | BindingFlags.Instance
            | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        string lines = Path.ChangeExtension(workshop.Location, ".pdb");
        if (workshop.GetType(type)?.GetMember(method, Own).FirstOrDefault() is not MethodBase found || !File.Exists(lines)) return null;
        using MetadataReaderProvider symbols = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(lines));
        MetadataReader reader = symbols.GetMetadataReader();
        var handle = (MethodDefinitionHandle)MetadataTokens.Handle(found.MetadataToken);
        return reader.GetMethodDebugInformation(handle).GetSequencePoints().Where(static point => !point.IsHidden)
            .Select(point => $"{reader.GetString(reader.GetDocument(point.Document).Name)}({point.StartLine})").FirstOrDefault();
    }
}
