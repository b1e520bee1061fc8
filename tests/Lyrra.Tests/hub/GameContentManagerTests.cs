using System.IO;
using CV.Hub.Core;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

public class GameContentManagerTests : EngineTest
{
    [Theory]
    [InlineData("https://stories", "a/b", "https://stories/a/b")]
    [InlineData("/stories", "a/b", "/stories/a/b")]
    [InlineData("/stories/", "a/b", "/stories/a/b")]
    [InlineData("/stories", "../secret", "/stories/secret")]
    [InlineData("/stories", "/etc/hosts", "/stories/etc/hosts")]
    public void A_file_lies_below_the_root(string root, string name, string uri)
    {
        GameContentManager.AssetsRoot = root;
        Assert.Equal(uri, GameContentManager.GetURI(name));
        GameContentManager.AssetsRoot = null;
    }

    [Fact]
    public void Only_a_program_that_is_online_looks_into_the_cache()
    {
        ProtoDataCache.WriteVersion("v1", new MemoryStream([1]));
        GameContentManager.AssetsRoot = "https://stories";
        Assert.Equal($"file://{ProtoDataCache.PathFromVersion("v1")}", GameContentManager.GetProtoDataURI("v1"));
        GameContentManager.AssetsRoot = "/stories";
        Assert.Equal("/stories/v1", GameContentManager.GetProtoDataURI("v1"));
        GameContentManager.AssetsRoot = null;
    }
}
