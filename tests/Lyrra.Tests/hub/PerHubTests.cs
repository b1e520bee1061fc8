using System;
using System.Collections.Generic;
using CV.Hub.Core;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Config;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

using Task = System.Threading.Tasks.Task;

public class PerHubTests : EngineTest
{
    /// <summary>All that the hub makes on demand, and that remembers a player or a hub.</summary>
    private static readonly Dictionary<string, Func<object>> _parts = new()
    {
        ["flow"] = static () => HubFlow.Instance,
        ["screens"] = static () => HubLoadingScreenCoordinator.Instance,
        ["catalog"] = static () => CatalogProvider.Instance,
        ["config"] = static () => ConfigProvider.Instance,
        ["paths"] = static () => ActionPathManager.Instance,
        ["progress"] = static () => HubContentProgress.Instance,
        ["pages"] = static () => HubMetaCatalogAssetManager.Instance,
        ["languages"] = static () => LangLocMappingCollection.Load(),
        ["waits"] = static () => HubAsyncUtil.CurrentHub,
    };

    public static TheoryData<string> Parts => [.. _parts.Keys];

    public override void Dispose()
    {
        GameManager.UX = null;
        TakeLog();
        base.Dispose();
    }

    [Theory, MemberData(nameof(Parts))]
    public void What_was_made_between_two_hubs_is_not_used_by_the_next(string name)
    {
        Func<object> use = _parts[name];
        object between = use();
        Assert.Same(between, use());
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        object first = use();
        Assert.NotSame(between, first);
        Assert.Same(first, use());
        GameManager.UX = null;
        Assert.NotSame(first, use());
    }

    [Fact]
    public void What_began_to_wait_between_two_hubs_never_goes_on()
    {
        Task late = HubAsyncUtil.NextFrame();
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        Task own = HubAsyncUtil.NextFrame();
        Engine.Run(frames: 3);
        Assert.Equal((false, true), (late.IsCompleted, own.IsCompleted));
    }
}
