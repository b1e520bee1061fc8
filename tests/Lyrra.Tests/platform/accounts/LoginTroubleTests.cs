/*
 * Tests the account layer where logins overlap, are ended, fail, or find damaged files. Most steps
 * go through the LogIn and Wait of the base class; where calls overlap, Hear collects their
 * callbacks in _heard, and the tests compare their number and order. Server.Next queues the
 * answers to the coming requests, and Server.TakeAsked names the requests since it was last
 * called. The server numbers new accounts from 101 on, so the same number twice means the same
 * account, and a higher one means that another was made.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using CV.Auth;
using CV.Core;
using CV.Praxel;
using CV.Server;
using Stage.Device;
using Xunit;

namespace Lyrra.Tests.Platform.Accounts;

public sealed class LoginTroubleTests : LoginTest
{
    /// <summary>
    /// Unknown to CVAuth until a test registers it.
    /// </summary>
    private readonly TestProvider _google = new("google");
    private readonly List<string> _heard = [];

    [Fact]
    public void Two_logins_at_once_make_one_account()
    {
        CVAuth.RegisterAuthProvider(_google);
        _google.User = new() { provider = "google", token = "ticket-of-u1", uuid = "u1" };
        CVAuth.Authenticate(Hear);
        // No frame has run since the call before, so this one finds the first login still under
        // way.
        CVAuth.Authenticate(Hear);
        RunUntil(() => _heard.Count == 2);
        CVAuth.Authenticate("google", null, Hear);
        CVAuth.Authenticate("google", null, Hear);
        RunUntil(() => _heard.Count == 4);
        Assert.Equal(["101", "101", "101", "101"], _heard);
        // The new google user got the guest's account 101 instead of another one, and google has
        // taken the guest's place in the file.
        Assert.Equal("google:101", Stored);
    }

    [Fact]
    public void What_is_under_way_ends_with_the_logins()
    {
        LogIn();
        CVAuth.Authenticate(Hear);
        CVAuth.Authenticate(Hear);
        CVAuth.Logout();
        // No frame runs between Logout and this line, so both callbacks came within Logout.
        Assert.Equal(["OperationCanceledException", "OperationCanceledException"], _heard);
        CVAuth.Authenticate(Hear);
        CVAuth.NewAccount(error => Hear(null, error));
        RunUntil(() => _heard.Count == 4);
        // NewAccount ends the login that is under way, and then reports its own success: no login
        // and no error make "none".
        Assert.Equal(["OperationCanceledException", "none"], _heard.Skip(2));
        CVAuth.Logout();
        // Empties the list, so that the check further down sees just what follows.
        Server.TakeAsked();
        CVAuth.Authenticate(Hear);
        // Unlike Logout, neither Reset here nor Cleanup below calls back the login it ends: _heard
        // still has four entries at the end.
        CVAuth.Reset();
        Assert.NotEqual("none", LogIn());
        // Of what was ended, the server hears some late, and some never.
        Assert.Contains("create_guest_account", Server.TakeAsked());
        string stored = Stored;

        CVAuth.Authenticate(Hear);
        CVAuth.Cleanup();
        Assert.Null(CVAuth.GetAuthProvider("cvguest"));
        // Cleanup leaves the file alone, so after this the same account is read from it again.
        CVAuth.Initialize(Config, this);
        Assert.NotEqual("none", LogIn());
        Assert.Equal(4, _heard.Count);
        Assert.Equal(stored, Stored);
    }

    [Fact]
    public void A_login_after_a_reset_has_nothing_to_do_with_those_before()
    {
        // The server hangs.
        Server.Next.Enqueue("|");
        CVAuth.Authenticate(Hear);
        // The hanging answer must be used up by the first login before the reset, or the next
        // login would get it.
        RunUntil(() => Server.Requests.Length == 1);
        CVAuth.Reset();
        Assert.Equal("101", LogIn());

        // A late answer brings another user.
        CVAuth.RegisterAuthProvider(_google);
        _google.IsSilent = true;
        CVAuth.Authenticate("google", null, Hear);
        CVAuth.Reset();
        (_google.IsSilent, _google.User) = (false, new() { provider = "google", token = "ticket-of-u1", uuid = "u1" });
        Assert.Equal("101", LogIn("google"));
        Server.TakeAsked();
        // The provider answers the login from before the reset, with u2, after u1 has logged in.
        _google.Waiting!(new() { provider = "google", token = "ticket-of-u2", uuid = "u2" }, null);
        // Gives a wrong request or callback the time to show itself.
        Engine.Run(frames: 10);
        // The late user is neither stored nor sent to the server, and the callbacks of both logins
        // that were reset stay silent.
        Assert.Equal(("google:101", "", 0), (Stored, Server.TakeAsked(), _heard.Count));
        Assert.Equal("101", CVAuth.GetCachedAuthData("google", "u1")?.cvid);
    }

    [Fact]
    public void A_login_that_is_ended_after_a_reset_holds_no_guest()
    {
        CVAuth.RegisterAuthProvider(_google);
        _google.IsSilent = true;
        CVAuth.Authenticate("google", null, Hear);
        CVAuth.Reset();
        (_google.IsSilent, _google.User) = (false, new() { provider = "google", token = "ticket-of-u1", uuid = "u1" });
        // The server doesn't know the user, and then hangs.
        Server.Next.Enqueue("""{ "error": "UnboundProviderUUID" }""");
        Server.Next.Enqueue("|");
        // No login has begun since the reset, so here the late answer still leads to requests: the
        // first is told that the user is unknown, the second hangs.
        _google.Waiting!(new() { provider = "google", token = "ticket-of-u2", uuid = "u2" }, null);
        RunUntil(() => Server.Requests.Length == 2);
        Server.Next.Enqueue("""{ "cvid": "7", "token": "t" }""");
        // Account 7 comes from the queued answer, so the new login went its own way past the
        // hanging one.
        Assert.Equal("7", LogIn("google"));
        // The guest gets 101, the first number that the server gives out itself. Neither account 7
        // nor the request that hangs has been taken for the guest.
        Assert.Equal("101", LogIn());
    }

    [Fact]
    public void Without_a_network_the_account_stays()
    {
        string account = LogIn();
        Application.IsReachable = false;
        Assert.NotNull(Wait(CVAuth.NewAccount));
        Application.IsReachable = true;
        Assert.Equal(account, LogIn());
        // Just the two calls of LogIn reached the server: the first made the guest, the second
        // checked the stored login. NewAccount sent nothing without a network.
        Assert.Equal("create_guest_account authenticate", Server.TakeAsked());

        // A known user gets the login that the device has, and hears that it couldn't be checked.
        CVAuth.RegisterAuthProvider(_google);
        _google.User = new() { provider = "google", token = "ticket-of-u1", uuid = "u1" };
        LogIn("google");
        // A number is answered as a bare HTTP status, which leaves the stored login valid. The
        // error in a JSON answer further down is what takes it back.
        Server.Next.Enqueue(401);
        (CVLocalAuthData? login, Exception? error) = Wait<CVLocalAuthData>(answer => CVAuth.Authenticate("google", null, answer));
        // Login and error come together here, which LogIn couldn't show.
        Assert.Equal((account, "401 Unauthorized"), (login?.cvid, error?.Message));
        // The server takes back a login: the user is asked for another one.
        Server.TakeAsked();
        Server.Next.Enqueue("""{ "error": "Unauthorized" }""");
        Assert.Equal(account, LogIn("google"));
        // The second request is the one with the login that the provider was asked for anew.
        Assert.Equal("authenticate authenticate", Server.TakeAsked());
    }

    [Fact]
    public void What_is_missing_is_named()
    {
        // These rows have to come before the first login, as two of them need a player without an
        // account.
        Rows.AreEqual(
            ("ArgumentNullException", LogIn("")),
            ("ArgumentException", LogIn("nobody")),
            ("There is no account that the player has logged in to.", Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer)).Error?.Message),
            ("There is no login that was held back.", Wait(CVAuth.ResolveConflictAssignBindingToCurrentAccount)?.Message));
        LogIn();
        string stored = Stored;
        // A name that no provider has is accepted, and from then on no provider is chosen.
        Assert.True(CVAuth.SetAuthProvider("none"));
        const string missing = "There is no login provider.";
        Rows.AreEqual(
            (missing, Wait(CVAuth.NewAccount)?.Message),
            (missing, Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer)).Error?.Message),
            (missing, Wait(answer => CVAuth.ResolveConflictSwitchAccounts(null, answer))?.Message),
            (stored, Stored));
        // With no provider chosen, a login answers with neither an account nor an error, while the
        // calls above name what is missing.
        Assert.Equal((null, null), Wait<CVLocalAuthData>(CVAuth.Authenticate));

        CVAuth.RegisterAuthProvider(_google);
        CVAuth.SetAuthProvider("google");
        LogIn("cvguest");
        // CanBind is false and BindingError null, so the provider fails without a reason; the
        // caller still has to get an error, not a null that looks like success.
        Assert.IsType<InvalidOperationException>(Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer)).Error);
        _google.CanBind = true;
        Assert.Equal((false, null), Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer)));
        _google.Error = new CVAuthProviderDisabledException();
        // A chosen provider that is disabled doesn't fail the login: the player gets the account
        // 101 that is known already.
        Assert.Equal("101", LogIn());
        _google.Error = null;
        // This user has no token, and that makes the login fail.
        _google.User = new() { provider = "google", uuid = "u1" };
        Assert.Equal("InvalidOperationException", LogIn());

        Config["serverUrl"] = "";
        Restart();
        // An empty address still passes this check; the login is where it is reported.
        Assert.True(CVAuth.IsConfigValid());
        Assert.Equal("CVAuth config is missing a server url", Wait<CVLocalAuthData>(answer => CVAuth.Authenticate("cvguest", null, answer)).Error?.Message);
    }

    [Fact]
    public void Damaged_logins_are_kept_beside_the_new_ones()
    {
        string path = CVAuth.CachedAuthDataPath, kept = path + ".damaged";
        byte[] noise = [0xff, 0, 1, 0x7b, 0xfe];
        File.WriteAllBytes(path, noise);
        Restart();
        // Exactly one line may be logged for each trouble, and TakeLog is called after each step
        // to keep them apart.
        Assert.Contains("start anew", Assert.Single(TakeLog()));
        Assert.Equal("101", LogIn());
        Assert.Equal(noise, File.ReadAllBytes(kept));

        byte[] stored = File.ReadAllBytes(path);
        // Without its key the stored file can't be read any more, so it is treated like a damaged
        // one.
        File.Delete(KeyFile);
        Restart();
        Assert.Contains("key", Assert.Single(TakeLog()));
        Assert.Equal("102", LogIn());
        // The name ending in ".damaged" is taken by the noise, so the second file gets a 2 at its
        // end and neither is lost.
        Assert.Equal(stored, File.ReadAllBytes(kept + "2"));
        Assert.Equal("cvguest:102", Stored);

        // A file that can't be opened isn't written over, and without a key nothing is written in plain.
        File.Delete(path);
        // A folder in the file's place makes opening it fail.
        Directory.CreateDirectory(path);
        Restart();
        Assert.Equal("103", LogIn());
        Assert.Contains("can't be read", Assert.Single(TakeLog()));
        Directory.Delete(path);
        File.Delete(KeyFile);
        Directory.CreateDirectory(KeyFile);
        Restart();
        // Nothing could be stored, and yet the second login finds 104: the account is held in
        // memory.
        Assert.Equal("104 104", $"{LogIn()} {LogIn()}");
        Assert.Contains("can't be written", Assert.Single(TakeLog()));
        Assert.False(File.Exists(path));

        // The next login finds room for the one that is known already.
        Directory.Delete(KeyFile);
        Assert.Equal("104", LogIn());
        Assert.Equal("cvguest:104", Stored);
    }

    [Fact]
    public void Only_whole_logins_are_read()
    {
        static string Login(string id, string token) => $$"""{ "cvid": "{{id}}", "token": "{{token}}", "provider": "p", "uuid": "u" }""";
        // Of the three entries just the last is whole: the first has an empty token, and the
        // second is a number instead of an object.
        File.WriteAllText(CVAuth.CachedAuthDataPath, $$"""{ "google": {{Login("2", "")}}, "x": 1, "cvguest": {{Login("1", "t")}} }""");
        Restart();
        // An empty object names neither an error nor an account, and the stored login holds.
        Server.Next.Enqueue("{}");
        Assert.Equal("1", LogIn());
        File.WriteAllText(CVAuth.CachedAuthDataPath, "[1]");
        Restart();
        // Valid JSON, but not an object. The restart alone doesn't write over it.
        Assert.Equal("[1]", File.ReadAllText(CVAuth.CachedAuthDataPath));
        // The token is shown as dots, so a login can be logged without giving it away.
        Assert.Equal("cvid: 1 token: ... provider: p providerUUID: u", CVLocalAuthData.FromJson(Login("1", "t2345678901234567890")).ToString());
        // Text that isn't JSON gives an empty object instead of an exception.
        Assert.Equal(new CVProviderAuthData().ToJson(), CVProviderAuthData.FromJson("no").ToJson());
    }

    [Fact]
    public void A_session_begins_with_a_login()
    {
        // Answers the requests of the game, while the logins still go to Server.
        var server = new Shell.CannedServer();
        GameSession.CurrentConfig = CV.Config.PraxelBuildConfig.CreateFromFile("none", null);
        RequestManager.Initialize();
        RequestManager.ResponseProvider = server;
        // The game's Error isn't an exception, so it travels as the value; null means that the
        // session was made.
        Assert.Null(Wait<Error>(answer => new GameSession().CreateSession(error => answer(error, null))).Value);
        // The token of the first game request is one that the login server gave out, so the login
        // came before it.
        Assert.Contains(server.Requests[0].FormFields!["access_token"], Server.Secrets);

        // Answers each request from here on, so a repeated login can't succeed either, and its
        // error has to reach the caller of CreateSession.
        Server.Always = """{ "error": "Unauthorized" }""";
        Assert.Equal("Unauthorized", Wait<Error>(answer => new GameSession().CreateSession(error => answer(error, null))).Value?.Message);
    }

    /// <summary>
    /// One entry for each callback: the error's type before the account, and "none" if there is
    /// neither.
    /// </summary>
    private void Hear(CVLocalAuthData? login, Exception? error) => _heard.Add(error?.GetType().Name ?? login?.cvid ?? "none");
}
