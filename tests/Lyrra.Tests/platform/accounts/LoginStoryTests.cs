/*
 * Follows accounts through guest play, binding to a provider, conflicts, logout and restarts,
 * against the fake login server. The constructor registers a test provider named google with the
 * user u1, and the tests then change that user or set BindingError, whose exception carries the
 * user to bind. Server.TakeAsked shows which commands the steps caused, and Stored lists the
 * accounts on the device as provider:account. The order of the steps matters, since later ones
 * build on the accounts left by earlier ones.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Auth;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Platform.Accounts;

public sealed class LoginStoryTests : LoginTest
{
    private readonly TestProvider _google = new("google");

    public LoginStoryTests()
    {
        CVAuth.RegisterAuthProvider(_google);
        _google.User = User("u1");
    }

    [Fact]
    public void An_account_lives_through_all_that_can_happen()
    {
        string account = LogIn();
        Restart(_google);
        Assert.Equal(account, LogIn());
        Assert.Equal("create_guest_account authenticate", Server.TakeAsked());

        CVAuth.SetAuthProvider("google");
        _google.BindingError = new CVAuthUpgradeFromAnonymousException(User("u1"));
        // Binding moves the guest's account to google: its number stays the same, and the guest's
        // entry is gone from the device.
        Assert.Equal((true, null), Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer)));
        Assert.Equal($"google:{account}", Stored);
        Assert.Equal(account, LogIn());
        Restart(_google);
        Assert.Equal((account, "google"), (LogIn(), CVAuth.GetCurrentAuthProvider()?.Name));
        Assert.Equal("create_auth_binding authenticate authenticate", Server.TakeAsked());

        // The server already has an account for u2, so binding that user is refused as a conflict.
        // Merging then gives u2 to the current account, which is why the login as u2 returns
        // account and not other.
        string other = Server.Bind("google", "u2");
        _google.BindingError = new CVAuthUpgradeFromAnonymousException(User("u2"));
        (bool isBound, Exception? error) = Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer));
        Assert.False(isBound);
        Assert.IsType<CVAuthExistingBindingException>(error);
        Assert.Equal(other, CVAuth.GetConflictData()!["cvid"]);
        Assert.Null(Wait(CVAuth.ResolveConflictAssignBindingToCurrentAccount));
        Assert.Contains("&merge=true", Server.LastBody);
        // The accounts are merged, and mustn't be once more.
        Assert.IsType<InvalidOperationException>(Wait(CVAuth.ResolveConflictAssignBindingToCurrentAccount));
        _google.User = User("u2");
        Assert.Equal(account, LogIn());

        // Logout empties the device, but the server still knows u2, so the next login brings the
        // same account back. The provider is told of the relogin, after which the flag is false.
        CVAuth.Logout();
        Assert.Equal("", Stored);
        Assert.Equal(account, LogIn());
        Assert.Equal("""{"relogin":true}""", _google.Settings[^1]);
        Assert.False(CVAuth.Relogin);
        CVAuth.SetAuthProvider("cvguest");
        Assert.Null(Wait(CVAuth.NewAccount));
        Assert.DoesNotContain(account, Stored);
        Assert.StartsWith("cvguest:", Stored);
    }

    [Fact]
    public void A_user_without_an_account_gets_the_guests()
    {
        Assert.Equal("101", LogIn("google"));
        // The server doesn't know u1, so the refused login is followed by a new guest account,
        // which is then bound to u1.
        Assert.Equal("authenticate create_guest_account create_auth_binding", Server.TakeAsked());
        Assert.Equal("google:101", Stored);
        // A guest's account that the player doesn't use stays on the device.
        string guest = LogIn("cvguest");
        Assert.Equal("101", LogIn("google"));
        _google.BindingError = new CVAuthUpgradeFromAnonymousException(User("u3"));
        CVAuth.SetAuthProvider("google");
        Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer));
        Assert.Equal($"google:101 cvguest:{guest}", Stored);
    }

    [Fact]
    public void The_server_is_asked_letter_by_letter()
    {
        // The + in the token must reach the server as %2B, since a bare + in a form body stands
        // for a space.
        File.WriteAllText(CVAuth.CachedAuthDataPath, """{ "cvguest": { "cvid": "7", "token": "t+1", "provider": "cvguest", "uuid": "7" } }""");
        Restart(_google);
        // An answer without an account or token leaves the cached ones in use: 7 and t+1 are still
        // sent afterwards.
        Server.Next.Enqueue("{}");
        Assert.Equal("7", LogIn());
        CVAuth.SetAuthProvider("google");
        _google.BindingError = new CVAuthUpgradeFromAnonymousException(new() { provider = "google", token = "g", uuid = "u1" });
        Server.Next.Enqueue("""{ "error": "ExistingAuthBinding" }""");
        Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer));
        Server.Next.Enqueue("""{ "token": "" }""");
        Assert.Null(Wait(CVAuth.ResolveConflictAssignBindingToCurrentAccount));
        Assert.Equal(
            "version=1.0 beta&platform=android&auth=%7B%22cvid%22%3A%227%22%2C%22token%22%3A%22t%2B1%22%2C%22provider%22%3A%22cvguest%22%2C%22uuid%22%3A%227%22%7D"
            + "&binding=%7B%22provider%22%3A%22google%22%2C%22token%22%3A%22g%22%2C%22uuid%22%3A%22u1%22%2C%22authname%22%3Anull%7D&merge=true",
            Server.LastBody);
        Assert.StartsWith("POST /account/create_auth_binding ", Server.Requests[^1]);
        Assert.Contains("cv-client: lyrra", Server.Requests[^1]);
        Assert.DoesNotContain("t+1", File.ReadAllText(CVAuth.CachedAuthDataPath));
    }

    [Fact]
    public void A_network_that_answers_with_its_own_page_changes_nothing()
    {
        string account = LogIn();
        LogIn("google");
        string guest = LogIn();
        string stored = Stored;
        CVAuth.SetAuthProvider("google");
        Server.Always = "<html>Welcome to our hotel!</html>";
        Assert.Equal("CVAuthServerConnectionException", LogIn("cvguest"));
        Assert.Equal("CVAuthServerConnectionException", LogIn("google"));
        // The server has no account for u9, but the foreign page must not be mistaken for that
        // answer and lead to a new account.
        _google.User = User("u9");
        Assert.Equal("CVAuthServerConnectionException", LogIn("google"));
        _google.BindingError = new CVAuthUpgradeFromAnonymousException(User("u3"));
        // The last two are valid JSON but no object, and have to count as a failed connection as
        // well.
        foreach (string answer in new[] { Server.Always, "[]", "null" })
        {
            Server.Always = answer;
            Assert.IsType<CVAuthServerConnectionException>(Wait<bool>(answer => CVAuth.AddBindingToAccount(null, answer)).Error);
        }

        CVAuth.SetAuthProvider("cvguest");
        Server.Always = "<html>";
        Assert.IsType<CVAuthServerConnectionException>(Wait(CVAuth.NewAccount));
        // Nothing stored has changed, so both accounts can log in again once the server gives its
        // own answers.
        Assert.Equal(stored, Stored);
        Server.Always = null;
        Assert.Equal(guest, LogIn("cvguest"));
        _google.User = User("u1");
        Assert.Equal(account, LogIn("google"));
    }

    /// <summary>
    /// Each call makes a new token, so the server recognises a returning player by the provider and
    /// uuid.
    /// </summary>
    private CVProviderAuthData User(string id) => new() { provider = "google", token = Server.NewSecret(), uuid = id };
}
