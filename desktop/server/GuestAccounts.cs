using System.Collections.Generic;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using CV.Auth;
using CV.Core;
using Stage.Device;

namespace Lyrra.Desktop;

/// <summary>
/// Accounts for players of this machine. A token is the account's number, sealed with the user's key, so that there is nothing to keep.
/// </summary>
internal static class GuestAccounts
{
    private const string Provider = "cvguest";

    /// <summary>The answer with a new account.</summary>
    public static byte[] Create()
    {
        string id = RandomNumberGenerator.GetInt32(1, int.MaxValue).ToString(CultureInfo.InvariantCulture);
        return Answer(("cvid", id), ("token", Secrets.Protect($"{Provider} {id}")));
    }

    /// <param name="login">As it was given out, in JSON.</param>
    public static byte[] Authenticate(string? login)
    {
        CVLocalAuthData account = CVLocalAuthData.FromJson(login);
        // A plain text would reveal itself.
        string? text = Secrets.Reveal(account.token ?? "");
        bool isKnown = text != account.token && text == $"{Provider} {account.cvid}";
        return isKnown ? Answer(("cvid", account.cvid), ("token", account.token)) : Answer(("error", "Unauthorized"));
    }

    private static byte[] Answer(params (string Key, string? Value)[] values)
    {
        var answer = new Dictionary<string, object?>();
        foreach ((string key, string? value) in values) answer[key] = value;
        return Encoding.ASCII.GetBytes(Json.Write(answer));
    }
}
