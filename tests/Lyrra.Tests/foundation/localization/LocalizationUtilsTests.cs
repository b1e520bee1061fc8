using System;
using System.IO;
using System.Linq;
using CV.Config;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class LocalizationUtilsTests
{
    [Theory]
    [InlineData("loc/[language]/[id]/x", "abc", "loc/en/abc/x")]
    [InlineData("loc/[language]/[id]/x", null, "loc/en//x")]
    [InlineData("[id][_id][id_][_id_]", "a", "a_aa__a_")]
    public void A_template_takes_the_language_and_the_game(string path, string? id, string expected) =>
        Assert.Equal(expected, LocalizationUtils.GetPath(path, "en", id));

    [Fact]
    public void Source_paths_are_given_for_each_game()
    {
        string file = Path.GetTempFileName();
        try
        {
            File.WriteAllText(file, """{ "builtinOutputPath": "built/in", "downloadOutputPath": "down[_id]/[id]" /* later */ }""");
            BuildConfig config = BuildConfig.CreateFromFile(file, null)!;
            string folder = Path.GetDirectoryName(file)!.Replace('\\', '/');
            string Found() => string.Join(' ', LocalizationUtils.GetAllSourcePaths(config).Select(path => path[(folder.Length + 1)..]));

            Assert.Equal("built/in down/", Found());
            LocalizationUtils.GetAllGameIDs = () => ["a", "b", "a"];
            Assert.Equal("built/in down/ down_a/a down_b/b", Found());
        }
        finally
        {
            LocalizationUtils.GetAllGameIDs = null;
            File.Delete(file);
        }
        Assert.Null(LocalizationUtils.GetConfig());
    }
}
