/*
 * Runs the named effects with which stories report app reviews and open the store, against a
 * GameManager that has a session but never goes through the login. Root opens up the protected
 * steps for this and counts ratings instead of storing them. Dispose clears the static state that
 * would otherwise reach the next test.
 */
using System;
using System.Linq;
using CV.Config;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Shell;

public sealed class GameManagerLinkTests : EngineTest
{
    [Fact]
    public void Stories_tell_what_players_think_of_the_program()
    {
        // The root isn't woken, or it would log in.
        SceneObject body = new("root");
        // Has to come before Add, since a component added to an active object would be woken.
        body.SetActive(false);
        var root = body.Add<Root>();
        root.Begin();
        foreach (string answer in new[] { "shown", "positive", "neutral", "negative" })
            GameManager.UX!.Execute(answer == "shown" ? "on_app_review_shown" : $"on_{answer}_app_review");
        GameManager.UX!.Execute("on_skip_review_platform_app");
        GameManager.UX.Execute("on_open_app_store_url");
        // Six effects have run by now; together they count three ratings and open the store link
        // twice.
        Assert.Equal(3, root.Ratings);
        Assert.Equal(["https://store.test/lyrra", "https://store.test/lyrra"], Platform.OpenedLinks.Select(link => link.AbsoluteUri));
        Assert.Equal(false, GameManager.UX.Context.ScriptGet("is_player_at_max_ratings").UnwrapGettable());

        // Without a root that is awake, the link waits.
        GameManager.ProcessNotificationLink("https://store.test/news");
        // The link is kept in NotificationLink, and the number of opened links stays at 2.
        Assert.Equal(("https://store.test/news", 2), (GameManager.NotificationLink, Platform.OpenedLinks.Count));
        GameManager.NotificationLink = null;
    }

    public override void Dispose()
    {
        (GameManager.UX, GameManager.Session) = (null, null);
        Root.Forget();
        base.Dispose();
    }

    private sealed class Root : GameManager
    {
        public int Ratings { get; private set; }

        public void Begin()
        {
            // The config comes first, so that the store address is there when the session is
            // created and started.
            CurrentConfig = new PraxelBuildConfig();
            CurrentConfig.LoadFromJson("""{ "appStoreURL": "https://store.test/lyrra" }""");
            Session = CreateSession();
            StartSession();
        }

        /// <summary>
        /// Puts an empty config in place of the one with the store address, as CurrentConfig is
        /// static.
        /// </summary>
        public static void Forget() => CurrentConfig = new PraxelBuildConfig();

        protected override void PreloadAssets(Action callback) => callback();

        protected override void IncrementAnnualPlatformRatings() => Ratings++;
    }
}
