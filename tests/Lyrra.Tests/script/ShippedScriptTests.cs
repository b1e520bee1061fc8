/*
 * Runs the entry point of the assembly that holds Terms on a temporary folder and compares what it
 * writes, byte by byte, with the files at the same relative paths in the content folder.
 */
using System;
using System.IO;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Text;
using Lyrra.Workshop;
using Xunit;

namespace Lyrra.Tests.Script;

public class ShippedScriptTests
{
    [Fact]
    public void The_written_scripts_are_those_that_ship()
    {
        string written = Directory.CreateTempSubdirectory("scripts-").FullName;
        try
        {
            Directory.CreateDirectory(Path.Combine(written, "demo"));
            Encoding spoken = Console.OutputEncoding;
            // The outer array is the parameter list for Invoke, the inner one the string array
            // that the entry point takes.
            typeof(Terms).Assembly.EntryPoint!.Invoke(null, [new[] { written }]);
            // Other tests write meanwhile.
            Assert.Same(spoken, Console.OutputEncoding);
            string[] files = Directory.GetFiles(written, "*", SearchOption.AllDirectories);
            Assert.NotEmpty(files);
            foreach (string file in files)
            {
                string name = Path.GetRelativePath(written, file);
                bool isShipped = File.ReadAllBytes(file).SequenceEqual(File.ReadAllBytes(Path.Combine(Shipped(), name)));
                Assert.True(isShipped, $"{name} is old. Write it again: dotnet run --project workshop -- content");
            }
        }
        finally
        {
            Directory.Delete(written, recursive: true);
        }
    }

    /// <summary>
    /// The compiler fills in the path of this source file because the caller leaves the argument
    /// out. The source tree must therefore still be where it was built.
    /// </summary>
    private static string Shipped([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "../../../content");
}
