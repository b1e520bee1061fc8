using System;
using System.Collections;
using CV.Auth;
using CV.Praxel;
using CV.Server;

namespace Lyrra.Tests.Shell;

/// <summary>The smallest application.</summary>
internal sealed class TestRoot : GameManager
{
    /// <summary>Takes the place of the network.</summary>
    public static CannedServer Server { get; set; } = new();

    /// <summary>In each frame, before what the session shows.</summary>
    public static Action? InFrame { get; set; }

    public static int Starts { get; set; }

    /// <summary>Calls back at once where it is null.</summary>
    public static Action<Action>? Preload { get; set; }

    public new void ShowSessionWarning(Action callback) => base.ShowSessionWarning(callback);

    public new bool OnSessionRequestError(string? message) => base.OnSessionRequestError(message);

    protected override void WhenWoken()
    {
        base.WhenWoken();
        RequestManager.ResponseProvider = Server;
    }

    protected override GameSession CreateSession() => new TestSession();

    protected override IEnumerator Login()
    {
        Starts++;
        return base.Login();
    }

    protected override void PreloadAssets(Action callback)
    {
        if (Preload is null) callback();
        else Preload(callback);
    }

    protected override void GameSpecificPreUXUpdate() => InFrame?.Invoke();
}

/// <summary>The player is known already.</summary>
internal sealed class TestSession : GameSession
{
    public override void CreateSession(Action<Error?> callback) => CallServerCreateSession(new CVLocalAuthData { cvid = "1", token = "guest" }, callback);
}
