using System.Collections.Generic;
using System.IO;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Progression;
using Stage.Tests;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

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
        Assert.Equal(uri[0] == '/' ? Path.GetFullPath(uri) : uri, GameContentManager.GetURI(name));
        GameContentManager.AssetsRoot = null;
    }

    [Fact]
    public void Only_a_program_that_is_online_looks_into_the_cache()
    {
        ProtoDataCache.WriteVersion("v1", new MemoryStream([1]));
        GameContentManager.AssetsRoot = "https://stories";
        Assert.Equal($"file://{ProtoDataCache.PathFromVersion("v1")}", GameContentManager.GetProtoDataURI("v1"));
        GameContentManager.AssetsRoot = "/stories";
        Assert.Equal(Path.GetFullPath("/stories/v1"), GameContentManager.GetProtoDataURI("v1"));
        GameContentManager.AssetsRoot = null;
    }

    /// <summary>A mistake in one episode keeps nobody from the others.</summary>
    [Fact]
    public void Bad_episodes_are_left_out()
    {
        Dictionary<string, object?> empty = Episode("empty", 2), twice = Episode("good", 3);
        ((Dictionary<string, object?>)((Dictionary<string, object?>)empty["platform"]!)["android"]!)["protodata"] = new Dictionary<string, object?>();
        GameContentManager.GamesCatalogUpdated(Build(Root(Series("a", true, Season("s", 1, true, Episode("good", 1), empty, twice))))!, 0, null);
        Assert.Equal(["HUB: The episode empty has no version of its data.", "HUB: There is more than one episode good."], TakeLog());
        GameContentManager.Cleanup();
        HubContentProgress.Cleanup();
    }
}
