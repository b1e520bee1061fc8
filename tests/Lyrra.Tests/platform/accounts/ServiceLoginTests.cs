/*
 * Tests CVAuthDod and CVAuthUmbrella, alone and behind CVAuth. SignIn asks a provider directly,
 * while LogIn goes through CVAuth and its accounts. Begin restarts the account layer with the same
 * two providers, to show which logins outlast it. A sign-in in the browser takes two steps in a
 * fixed order: Redirected reads the state from the page that was opened, and Open sends the app
 * the link that leads back, which has to carry that state and a code. Server.Requests and
 * Server.TakeAsked show what the services were asked.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Auth;
using CV.Core;
using Stage.Device;
using Stage.Platform;
using Xunit;

namespace Lyrra.Tests.Platform.Accounts;

/// <summary>The services outside of the studio, and what they do with each other.</summary>
public sealed class ServiceLoginTests : LoginTest
{
    private readonly CVAuthDod _uno = new();
    private readonly CVAuthUmbrella _umbrella = new();

    /// <summary>
    /// The base constructor has initialized CVAuth without these two providers; this begins again
    /// with them.
    /// </summary>
    public ServiceLoginTests() => Begin();

    [Fact]
    public void An_anonymous_player_is_found_again()
    {
        // An email and a password alone don't sign in: without "relogin" the provider just tries
        // the login it has kept, and there is none yet.
        Assert.Equal("CVAuthUnableToAutoLoginException", SignIn(_uno, ("email", "a"), ("password", "b")));
        Assert.Equal("""Must provide both "email" and "password" fields""", Wait<CVProviderAuthData>(answer =>
            _uno.Authenticate(new() { ["relogin"] = true, ["email"] = "a" }, answer)).Error?.Message);
        string player = SignIn(_uno, ("anonymous", true));
        // The two attempts before failed without a request, so the new user is all that the server
        // was asked for.
        Assert.Equal("POST /uno/v1.0/users/", Server.TakeAsked());
        // The client id "a b" from the settings has to be escaped in the address.
        Assert.Contains("/uno/v1.0/users/?client=a%20b ", Server.Requests[^1]);
        Assert.EndsWith("""{"accountType":"anonymous","autogenerateUsername":true,"autogeneratePassword":true}""", Server.Requests[^1]);

        Begin();
        Server.Expire();
        Assert.Equal(player, SignIn(_uno));
        // The first request is told that the token has expired, the second gets a new one, and the
        // third repeats the first. The player notices nothing.
        Assert.Equal($"GET /uno/v1.0/users/{player}/ POST /uno/v1.0/tokens/ GET /uno/v1.0/users/{player}/", Server.TakeAsked());
        Assert.True(_uno.IsAnonymous());

        // A service that has nothing else to say isn't asked for ever.
        object[] answers = [LoginServer.Expired, """{ "accessToken": "another-token" }""", LoginServer.Expired, LoginServer.Expired, LoginServer.Expired];
        // The second answer renews the token, and yet the third calls it expired again. The
        // sign-in then has to end with an error instead of renewing without end.
        Array.ForEach(answers, Server.Next.Enqueue);
        Assert.Equal(["CVAuthExpiredTokenException", "CVAuthExpiredTokenException"], [SignIn(_uno), SignIn(_uno)]);
        // An object without the wanted fields and a text that isn't JSON count as the same trouble
        // with the server; a bare status and a problem that the service names each have an error
        // of their own.
        foreach ((object answer, string error) in new (object, string)[]
        {
            ("{}", "CVAuthServerConnectionException"), ("<html>", "CVAuthServerConnectionException"), (500, "Exception"),
            (LoginServer.Problem(225000), "CVAuthVerifyEmailException"),
        })
        {
            Server.Next.Enqueue(answer);
            Assert.Equal(error, SignIn(_uno, ("relogin", true), ("email", "a"), ("password", Server.NewSecret())));
        }

        Begin();
        Server.Expire();
        // The failed sign-ins above have left the kept login alone: it is still the anonymous
        // player. The one that succeeds below replaces it.
        Assert.Equal(player, SignIn(_uno));
        Assert.NotEqual(player, SignIn(_uno, ("relogin", true), ("email", "a"), ("password", Server.NewSecret())));
        Assert.False(_uno.IsAnonymous());
    }

    [Fact]
    public void The_next_login_ends_the_one_before()
    {
        var heard = new List<string>();
        void Hear(CVProviderAuthData? user, Exception? error) => heard.Add(error?.GetType().Name ?? user!.provider!);
        _uno.Authenticate(new() { ["anonymous"] = true }, Hear);
        // Ends the sign-in before it, which hears of that by an OperationCanceledException.
        _uno.Authenticate(new() { ["anonymous"] = true }, Hear);
        RunUntil(() => heard.Count == 2);
        _uno.Authenticate(null, Hear);
        // Reset ends the sign-in without a callback, so heard keeps its two entries.
        _uno.Reset();
        Assert.Equal("dod", Wait<CVProviderAuthData>(answer => _uno.Authenticate(null, answer)).Value?.provider);
        Assert.Equal(["OperationCanceledException", "dod"], heard);
    }

    [Fact]
    public void An_anonymous_player_gets_an_id_by_the_first_binding()
    {
        CVAuth.SetAuthProvider("umbrella");
        string account = LogIn();
        Assert.True(_umbrella.IsAnonymous());
        // The file may name either service for the anonymous player; the replacement lets both
        // pass.
        Assert.Equal($"umbrella:{account}", Stored.Replace("dod", "umbrella"));

        (bool IsUpgraded, Exception? Error)? bound = null;
        // Signing in with "xbl" opens a page in the browser, and the binding waits for the link
        // that leads back.
        CVAuth.AddBindingToAccount(new() { ["subprovider"] = "xbl", ["relogin"] = true }, (isUpgraded, error) => bound = (isUpgraded, error));
        string state = Redirected(), code = Server.NewSecret();
        Server.TakeAsked();
        // None of these may end the sign-in: in the first four the state is missing or wrong, and
        // the last has the right state but no code.
        foreach (string link in new[] { "no link", "lyrra://home?x", "lyrra://auth?x", "com.corvane.kelvar://auth?state=1&code=2", $"com.corvane.kelvar://auth?state={state}" }) Open(link);
        Open($"com.corvane.kelvar://auth?state={state}&code={code}");
        // The same link a second time. The list of requests below shows that the code is sent just
        // once.
        Open($"com.corvane.kelvar://auth?state={state}&code={code}");
        RunUntil(() => bound is not null);
        // True means that the anonymous player was upgraded.
        Assert.Equal((true, null), bound);
        Assert.Equal("POST /umbrella/v1.0/tokens/authorizationcode/xbl/ create_auth_binding", Server.TakeAsked());
        // A link that somebody else has made brings another code, and the player would end up in that one's account.
        Assert.Contains($"\"code\":\"{code}\"", Server.Requests[^2]);
        Assert.False(_umbrella.IsAnonymous());
        string id = _umbrella.GetProviderAuthData().uuid!;
        // The body is an escaped form: the text reads "uuid":"..." with the id that the service
        // has just given, so the account is bound to the new user.
        Assert.Contains($"%22uuid%22%3A%22{id}%22", Server.LastBody);
        Assert.Equal(3, Told.Count(line => line == "Error State mismatch."));

        Begin();
        // Both the account and the service's user have been kept over the restart.
        Assert.Equal((account, id), (LogIn(), _umbrella.GetProviderAuthData().uuid));

        // From now on further users are added at the service.
        Exception? failure = null;
        bool isLinked = false;
        _umbrella.AddSubproviderBinding(new() { ["subprovider"] = "psn" }, () => isLinked = true, error => failure = error);
        // The page's state is new, while the code may be the one from before.
        Open($"com.corvane.kelvar://auth?state={Redirected()}&code={code}");
        RunUntil(() => isLinked);
        // The player has an id by now, so the request adds to that user instead of making another,
        // and the id stays the same below.
        Assert.Contains($"PUT /umbrella/v1.0/users/{id}/dod/psn/tokens/?client=a%20b ", Server.Requests[^1]);
        Assert.Equal(id, _umbrella.GetProviderAuthData().uuid);
        // The user of one service is added to the other: _uno signs in with the email first, and
        // its tokens are then sent along. Success sets isLinked back to false, so the wait below
        // can't end on the binding before.
        _umbrella.AddSubproviderBinding(
            new() { ["subprovider"] = "dod", ["relogin"] = true, ["email"] = "a", ["password"] = Server.NewSecret() }, () => isLinked = false, error => failure = error);
        RunUntil(() => !isLinked);
        Assert.Contains($"PUT /umbrella/v1.0/users/{id}/dod/{_uno.GetProviderAuthData().uuid}/tokens/", Server.Requests[^1]);
        var sent = (Dictionary<string, object?>)Json.Read(Server.LastBody)!;
        Assert.Equal(_uno.GetRefreshToken(), sent["refreshToken"]);
        // The token of _uno holds more than the access token, hence the search within it.
        Assert.Contains((string)sent["accessToken"]!, _uno.GetProviderAuthData().token);
        Assert.Null(failure);
    }

    [Fact]
    public void A_binding_that_breaks_off_is_made_up_for()
    {
        CVAuth.SetAuthProvider("umbrella");
        string account = LogIn();
        Exception? failure = null;
        CVAuth.AddBindingToAccount(new() { ["subprovider"] = "xbl" }, (_, error) => failure = error);
        // Answers the exchange of the code, so the service now knows the player as "u". The next
        // answer spoils the binding of the account, and the two sides no longer agree.
        Server.Next.Enqueue($$"""{ "umbrellaID": "u", "accessToken": "{{Server.NewSecret()}}", "refreshToken": "{{Server.NewSecret()}}" }""");
        Server.Next.Enqueue("<html>");
        Open($"com.corvane.kelvar://auth?state={Redirected()}&code={Server.NewSecret()}");
        RunUntil(() => failure is not null);

        Begin();
        CVAuth.SetAuthProvider("umbrella");
        Server.TakeAsked();
        // Answers the question for the user "u", which is the first request after the restart.
        Server.Next.Enqueue("{}");
        Assert.Equal(account, LogIn());
        // The login makes the missing binding itself and arrives at the old account, so the player
        // loses nothing.
        Assert.Equal("GET /umbrella/v1.0/users/u/ authenticate authenticate create_auth_binding", Server.TakeAsked());
    }

    [Fact]
    public void A_sign_in_in_the_browser_ends_some_time()
    {
        var heard = new List<string>();
        void Hear(CVProviderAuthData? user, Exception? error) => heard.Add(error!.GetType().Name);
        _umbrella.Authenticate(new() { ["subprovider"] = "psn" }, Hear);
        // The state is 32 hexadecimal digits; the link that leads back is checked against it.
        Assert.Matches("/umbrella/v1.0/accounts/psn/auth/\\?client=a%20b&returnURL=com.corvane.kelvar://auth&state=[0-9a-f]{32}$", Platform.OpenedLinks[^1].AbsoluteUri);
        // Lets the wait begin before the clock is moved.
        Engine.Run(frames: 2);
        // Moves the clock past the time that a sign-in may take.
        Platform.Skip(601);
        Engine.Run(frames: 3);
        _umbrella.Authenticate(new() { ["subprovider"] = "xbl" }, Hear);
        // Ends the one for "xbl" before it, and is itself refused, as "anonymous" can't be asked
        // for by that name.
        _umbrella.Authenticate(new() { ["subprovider"] = "anonymous" }, Hear);
        // A sign-in that has ended mustn't time out later: heard still has three entries after
        // this.
        Platform.Skip(601);
        Engine.Run(frames: 3);
        Assert.Equal(["TimeoutException", "OperationCanceledException", "CVAuthInvalidActionException"], heard);
    }

    [Fact]
    public void Other_providers_sign_in_for_the_service()
    {
        // No provider named "google" is registered yet. Once it is, its own error comes through
        // unchanged.
        Assert.Equal("CVAuthInvalidActionException", SignIn(_umbrella, ("subprovider", "google")));
        var google = new TestProvider("google") { Error = new TimeoutException() };
        var center = new TestProvider("gamecenter")
        {
            User = new()
            {
                provider = "gamecenter", uuid = "G:1", authname = "Ann",
                token = Convert.ToBase64String("""{ "publicKeyUrl": "k", "signature": "s", "salt": "t", "timestamp": "ffffffffffffffff", "bundleId": "b" }"""u8),
            },
        };
        CVAuth.RegisterAuthProvider(google);
        CVAuth.RegisterAuthProvider(center);
        Assert.Equal("TimeoutException", SignIn(_umbrella, ("subprovider", "google")));
        string anonymous = SignIn(_umbrella);
        Assert.StartsWith("uno-", anonymous);

        string known = SignIn(_umbrella, ("subprovider", "gamecenter"));
        Assert.StartsWith("umbrella-", known);
        // The timestamp comes as hexadecimal text and is sent as a decimal number. Sixteen digits
        // f are 18446744073709551615, the largest unsigned 64-bit value, which a signed type
        // couldn't hold.
        Assert.EndsWith(
            """{"tokens":{"playerID":"G:1","publicKeyURL":"k","signature":"s","salt":"t","timestamp":18446744073709551615,"bundleID":"b"}}""", Server.Requests[^1]);
        // The alias is the authname that the other provider gave.
        Assert.Equal((false, "Ann"), (_umbrella.IsAnonymous(), _umbrella.LastAlias));
        Server.Expire();
        // The expired token is renewed without asking the player.
        Assert.Equal(known, SignIn(_umbrella));
        google.Error = null;
        google.User = new() { provider = "google" };
        // No subprovider is named, and the request still goes to the path for google. "relogin"
        // keeps the umbrella from going on with the player it knows.
        SignIn(_umbrella, ("relogin", true));
        Assert.Contains("POST /umbrella/v1.0/tokens/googleplay/", Server.Requests[^1]);
        // Such a login isn't kept, and neither is the one before it.
        Begin();
        Assert.Equal("", _umbrella.GetProviderAuthData().uuid);
    }

    [Fact]
    public void Settings_that_endanger_logins_are_told_once()
    {
        Section("dod", "http://uno.test");
        Section("umbrella", "");
        Begin();
        // The second start has the same settings, and the warning must not come again.
        Begin();
        Assert.Contains("http://uno.test", Assert.Single(TakeLog()));
        Assert.Equal("InvalidOperationException", SignIn(_umbrella, ("subprovider", "xbl")));
        // Values of a repeated name are joined by a comma, a part is split at its first equals
        // sign, a name without one gets an empty value, and an empty part is left out.
        Assert.Equal("a=1,2 b=x=y c= d=e==", string.Join(' ', CVAuthUmbrella.DecodeQueryParameters(new Uri("https://y?a=1&a=2;b=x=y&c&&d=e==")).Select(pair => $"{pair.Key}={pair.Value}")));
    }

    /// <summary>
    /// Gives the error's type or the id at the service, which isn't the number of the account.
    /// </summary>
    private static string SignIn(ICVAuthProvider provider, params (string Key, object? Value)[] settings)
    {
        (CVProviderAuthData? user, Exception? error) = Wait<CVProviderAuthData>(answer =>
            provider.Authenticate(settings.ToDictionary(setting => setting.Key, setting => setting.Value), answer));
        return error?.GetType().Name ?? user!.uuid!;
    }

    private void Begin() => Restart(_uno, _umbrella);

    private void Open(string link)
    {
        Platform.Send(new PlatformEvent(PlatformEventKind.LinkOpened, Text: link));
        // The link is an event, and the engine has to run for it to arrive.
        Engine.Run(frames: 2);
    }

    /// <summary>The state of the browser's page.</summary>
    private string Redirected()
    {
        // Earlier links end this wait at once, so a later sign-in must have opened its page before
        // the call, or the state of an older page is returned.
        RunUntil(() => Platform.OpenedLinks.Count > 0);
        string state = Platform.OpenedLinks[^1].AbsoluteUri.Split("state=")[1];
        // Has Dispose look for the state in logs and files as well.
        Server.Secrets.Add(state);
        return state;
    }
}
