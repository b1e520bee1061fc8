using System;
using System.IO;
using CV.Auth;
using CV.Config;
using CV.Engine;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

public sealed class GuestAccountTests : EngineTest
{
    [Fact]
    public void The_programs_own_server_knows_its_guests()
    {
        Engine.Scenes.Create("Root").Add<CVEngineInterconnectComponent>();
        Engine.Run(frames: 1);
        using var server = new ContentServer(Engine.Assets.Folder, port: 0);
        Begin();
        Assert.Null(LogIn().Login);

        server.OfferAccounts();
        Begin();
        string account = LogIn().Login!.cvid!;
        CVAuth.Cleanup();
        Begin();
        Assert.Equal(account, LogIn().Login!.cvid);

        // Neither another account's number nor a token that the player has made up leads anywhere.
        foreach (string token in new[] { "cvguest 5", "secret:AAAA" })
        {
            File.WriteAllText(CVAuth.CachedAuthDataPath, $$"""{ "cvguest": { "cvid": "5", "token": "{{token}}", "provider": "cvguest", "uuid": "5" } }""");
            Begin();
            Assert.NotEqual("5", LogIn().Login!.cvid);
        }

        TakeLog();

        void Begin() => CVAuth.Initialize(PraxelBuildConfig.LoadBuiltIn(Engine.Assets).GetValueAsDictionary<object?>("cvauth"), null);
    }

    private static (CVLocalAuthData? Login, Exception? Error) LogIn()
    {
        (CVLocalAuthData?, Exception?)? answer = null;
        CVAuth.Authenticate((login, error) => answer = (login, error));
        RunUntil(() => answer is not null);
        return answer!.Value;
    }
}
