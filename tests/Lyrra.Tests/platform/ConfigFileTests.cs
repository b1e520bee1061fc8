using System;
using System.IO;
using CV.Config;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Platform;

public sealed class ConfigFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName.Replace('\\', '/');

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_file_adds_to_its_parent()
    {
        Write("base.json", """{"list": ["a", "b"], "name": "base", "x": 1, "lang": "$(LocalConfigName)", "label": "$(ConfigName)"}""");
        Write("child.json", """{"__parent__": "base.json", "list": ["$(inherited)", "c"], "name": "child"}""");
        Assert.Equal(
            $$"""{"list":["a","b","c"],"name":"child","x":1,"lang":"base","label":"child","_parent_":{{Json.Write($"{_folder}/base.json")}}}""",
            Load("child.json"));
    }

    [Fact]
    public void Files_take_in_others()
    {
        Write("other.json", """{"paths": {"bin": "b"}}""");
        Write("main.json", """
            {"tools": "@{other.json:paths.bin}", "all": ["@{other.json}"], "none": "@{missing.json}",
             "flags": "$(inherited), -x", "l": ["$(inherited)", "a"]}
            """);
        Assert.Equal("""{"tools":"b","all":[{"paths":{"bin":"b"}}],"none":null,"flags":"-x","l":["a"]}""", Load("main.json"));

        Write("one.json", """{"two": "@{two.json}"}""");
        Write("two.json", """{"one": "@{one.json}"}""");
        Assert.Contains("one.json", Assert.Throws<InvalidOperationException>(() => Load("one.json")).Message);
    }

    [Fact]
    public void An_extension_can_be_left_out_and_paths_begin_beside_the_file()
    {
        Write("settings.cvconfig", """{"out": "../x", "all": ["a", "/b"]}""");
        PraxelBuildConfig config = PraxelBuildConfig.CreateFromFile($"{_folder}/settings", null);
        Assert.Equal($"{_folder}/settings.cvconfig", config.Path);
        Assert.Equal([$"{_folder[.._folder.LastIndexOf('/')]}/x", $"{_folder}/a", Path.GetFullPath("/b").Replace('\\', '/')],
            [config.GetPath("out"), .. config.GetPathArray("all")!]);
        Assert.Null(BuildConfig.CreateFromFile($"{_folder}/settings", null));
        Assert.True(PraxelBuildConfig.CreateFromFile($"{_folder}/missing", null).IsEmpty);
    }

    private void Write(string name, string text) => File.WriteAllText($"{_folder}/{name}", text);

    private string Load(string name) => BuildConfig.CreateFromFile($"{_folder}/{name}", null)!.ToString();
}
