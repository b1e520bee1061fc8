using System.IO;
using CV.Hub.Core;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

public class ProtoDataCacheTests : EngineTest
{
    private static string Text => File.ReadAllText(ProtoDataCache.ManifestPath);

    [Fact]
    public void A_version_stays_until_its_last_alias_goes()
    {
        Write("v1");
        ProtoDataCache.AddAlias("v1", "a");
        ProtoDataCache.AddAlias("v1", "b");
        Assert.Equal("""{"_aliasToVersion":{"a":"v1","b":"v1"},"_versionToAliases":{"v1":["a","b"]}}""", Text);

        ProtoDataCache.DeleteAlias("a");
        Assert.Equal((true, false, true), (ProtoDataCache.VersionExists("v1"), ProtoDataCache.AliasExists("a"), ProtoDataCache.AliasExists("b")));
        ProtoDataCache.DeleteAlias("b");
        Assert.False(ProtoDataCache.VersionExists("v1"));
        Assert.Equal("""{"_aliasToVersion":{},"_versionToAliases":{}}""", Text);
    }

    [Fact]
    public void An_alias_moves_and_leaves_the_old_file()
    {
        Write("v1");
        ProtoDataCache.AddAlias("v1", "a");
        ProtoDataCache.AddAlias("v2", "a");
        Assert.True(ProtoDataCache.AliasMatchesVersion("a", "v2"));
        Assert.Empty(ProtoDataCache.Manifest.AliasesFromVersion("v1")!);
        Assert.True(ProtoDataCache.VersionExists("v1"));
    }

    [Fact]
    public void A_stream_is_stored_whole_and_stays_where_it_is()
    {
        using var stream = new MemoryStream([1, 2, 3]) { Position = 2 };
        Write("v1", length: 9);
        File.SetAttributes(ProtoDataCache.PathFromVersion("v1")!, FileAttributes.ReadOnly);
        ProtoDataCache.WriteVersion("v1", stream);
        Assert.Equal((3, 2), (new FileInfo(ProtoDataCache.PathFromVersion("v1")!).Length, stream.Position));
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(ProtoDataCache.ManifestPath)!));
    }

    [Theory]
    [InlineData("")]
    [InlineData("..")]
    [InlineData("a/b")]
    [InlineData("a\\b")]
    [InlineData("manifest.json")]
    [InlineData("Manifest.JSON")]
    public void Nothing_is_written_under_a_name_that_is_no_version(string version)
    {
        Write(version);
        Assert.Null(ProtoDataCache.PathFromVersion(version));
        Assert.False(ProtoDataCache.VersionExists(version));
        Assert.False(File.Exists(ProtoDataCache.ManifestPath));
    }

    [Theory]
    [InlineData("no json", false)]
    [InlineData("[1]", false)]
    [InlineData("""{"_aliasToVersion":null,"_versionToAliases":[1]}""", true)]
    [InlineData("""{"_aliasToVersion":{"a":1},"_versionToAliases":{"1":["a"]}}""", true, "1")]
    public void A_manifest_is_read_as_far_as_it_makes_sense(string text, bool isRead, string? version = null)
    {
        var manifest = CacheManifest.FromJson(text);
        Assert.Equal((isRead, version), (manifest is not null, manifest?.VersionFromAlias("a")));
        Assert.Equal(version is null ? null : ["a"], manifest?.AliasesFromVersion("1"));
    }

    private static void Write(string version, int length = 1) => ProtoDataCache.WriteVersion(version, new MemoryStream(new byte[length]));
}
