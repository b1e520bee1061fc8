using System.Collections.Generic;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.Core;
using CV.Hub.Core.Util;
using CV.Hub.Core.Util.Mocks;
using CV.Lyrra.Hub.Core.Util;
using Lyrra.Source.Hub.Util;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

public class HubToolTests : EngineTest
{
    [Theory]
    [InlineData(null, false)]
    [InlineData("   ", false)]
    [InlineData("[a-z]+", true)]
    [InlineData("[a-z", false)]
    public void Regular_expressions_are_known(string? pattern, bool isOne) => Assert.Equal(isOne, ValidateRegexUtil.VerifyRegEx(pattern));

    [Fact]
    public void Callbacks_hear_events_by_subscription()
    {
        var events = new EventDispatcher();
        List<string> heard = [];
        var all = new EventHandlerObj(events, callback: (_, happened) => heard.Add($"all {happened.GetType().Name}"));
        var hub = new EventHandlerObj(events, HubScopedSubscription.Instance, (_, happened) => heard.Add($"hub {happened.GetType().Name}"));
        Publish();
        Assert.Equal(["all SaveErrorEvent", "all HubNavigateRelativeEvent", "hub HubNavigateRelativeEvent"], heard);
        all.Cleanup();
        hub.Cleanup();
        Publish();
        Assert.Equal(3, heard.Count);

        void Publish()
        {
            events.Publish(new SaveErrorEvent(StatusCode.ErrorIO, "full", "player"));
            events.Publish(new HubNavigateRelativeEvent("test", NavigateRelativeType.Back), HubEventScope.Instance);
        }
    }

    [Fact]
    public void A_link_is_followed_once()
    {
        MockDeepLinkService.ActionPath = "navigate.settings";
        Assert.Equal(("navigate.settings", null), (MockDeepLinkService.GetActionPathAndClear(), MockDeepLinkService.GetActionPathAndClear()));
    }

    [Fact]
    public void The_log_says_that_it_is_the_hub()
    {
        HubDebug.LogWarning("It works.", true);
        Assert.Equal(["HUB: It works."], TakeLog());
    }
}
