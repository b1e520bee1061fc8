/*
 * Tests the Google login with a fake Java class in place of the device's play services.
 * Games.Begin resets the fake and registers it under the Java name; the test that skips this sees
 * a device without the services. A sign-in calls FetchToken, which records its arguments in Calls
 * and returns a Pending, whose callback gets a Result on another thread. The static Status,
 * FailsAt and Tokens steer that answer.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Auth;
using Stage.Bridge;
using Stage.Device;
using Xunit;

namespace Lyrra.Tests.Platform.Accounts;

public sealed class GoogleLoginTests : LoginTest
{
    private readonly CVAuthGoogle _google = new();

    [Fact]
    public void A_device_without_it_plays_as_a_guest()
    {
        CVAuth.RegisterAuthProvider(_google);
        CVAuth.SetAuthProvider("google");
        Assert.False(_google.GooglePlayServicesPresent());
        // Starts as null, so the check also fails if no answer has come by the time SignIn
        // returns.
        bool? isSignedIn = null;
        _google.SignIn(answer => isSignedIn = answer);
        Assert.False(isSignedIn);
        Assert.Equal("CVAuthProviderDisabledException", SignIn());
        // The login falls back to a guest, and 101 is the first number the test server gives out.
        Assert.Equal("101", LogIn());
    }

    [Fact]
    public void The_device_signs_the_player_in()
    {
        Games.Begin(Server.NewSecret);
        Section("google", "", ("enableAutoLogin", true));
        Restart(_google);
        // Auto login is enabled, but nobody has signed in yet, so the start asks for no token.
        Assert.Empty(Games.Calls);
        Assert.Equal($"id {Games.Tokens[1]}", SignIn());
        Assert.Equal("True False False True False 0 False ", Games.Calls.Single());
        Assert.Equal((Games.Tokens[0], 1), (_google.GetServerAuthCode(), Preferences.GetInt("shouldAutoLogin")));
        Restart(_google);
        // The stored 1 makes the restart sign in by itself, which brings the second line about the
        // server code.
        RunUntil(() => Told.Count(static line => line.Contains("_serverAuthCode")) == 2);

        Games.Status = 4;
        Assert.Equal("ResultCode: 4", SignIn());
        Assert.Equal(0, Preferences.GetInt("shouldAutoLogin"));
        // Launch throws from FetchToken itself, Result later on the callback's thread. Both must
        // come back through the answer as its error.
        foreach (Games.Failure failure in new[] { Games.Failure.Launch, Games.Failure.Result })
        {
            Games.FailsAt = failure;
            Assert.Equal($"{failure}", SignIn());
        }

        // A player who can't be signed out doesn't come back at the next start.
        _google.SetAutoLogin(true);
        Assert.Throws<JavaException>(_google.SignOut);
        Assert.Equal(0, Preferences.GetInt("shouldAutoLogin"));
    }

    /// <summary>
    /// Puts the outcome into one string: the type name for a disabled provider, the message for
    /// another error, otherwise the user's id and token.
    /// </summary>
    private string SignIn()
    {
        (CVProviderAuthData? user, Exception? error) = Wait<CVProviderAuthData>(answer => _google.Authenticate(null, answer));
        return error is CVAuthProviderDisabledException ? error.GetType().Name : error?.Message ?? $"{user!.uuid} {user.token}";
    }
}

/// <summary>The Java class of the games, which answers on a thread of its own.</summary>
public static class Games
{
    public static int Status { get; set; }

    public static Failure FailsAt { get; set; }

    public static List<string> Calls { get; } = [];

    /// <summary>The code and the token of the player.</summary>
    public static string[] Tokens { get; private set; } = [];

    public static void Begin(Func<string> newSecret)
    {
        (Status, FailsAt, Tokens) = (0, Failure.None, [newSecret(), newSecret()]);
        Calls.Clear();
        JavaClasses.Register("com.google.games.bridge.TokenFragment", typeof(Games));
    }

    public static Pending FetchToken(
        object activity, bool authCode, bool email, bool idToken, bool id, bool forceRefresh, string[] scopes, bool hidePopups, string accountName)
    {
        // Recorded before the possible throw, so a failed launch counts as a call too.
        Calls.Add($"{authCode} {email} {idToken} {id} {forceRefresh} {scopes.Length} {hidePopups} {accountName}");
        return FailsAt == Failure.Launch ? throw new InvalidOperationException($"{FailsAt}") : new Pending();
    }

    public enum Failure
    {
        None,
        Launch,
        Result,
    }

    public sealed class Pending
    {
        public void SetResultCallback(JavaObject callback) => new Thread(() => callback.Call("onResult", new Result())).Start();
    }

    public sealed class Result
    {
        public int GetStatusCode() => FailsAt == Failure.Result ? throw new InvalidOperationException($"{FailsAt}") : Status;

        public string GetAuthCode() => Tokens[0];

        public string GetEmail() => "ann@test";

        public string GetIdToken() => Tokens[1];

        public string GetId() => "id";
    }
}
