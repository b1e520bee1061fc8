/*
 * Checks that the mock SDK reports profile changes inside the call itself and answers a slot read
 * with empty data.
 */
using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.CVOrmelle;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class MockSdkTests : EngineTest
{
    [Fact]
    public async Task The_mock_tells_at_once_who_it_is_made_to_play()
    {
        var game = new RecordedGame();
        var mock = new NoAuthMock();
        mock.Initialize(game);
        mock.CheckUserAuth();
        mock.ChangeProfile(new() { playerId = "A" });
        mock.ChangeProfile(new() { playerId = "B" });
        // When B takes over, A becomes the previous player; no frame is run before this.
        Assert.Equal("state - -; state A -; state B A", game.Take());
        Assert.Empty((await mock.ReadSlot("a")).slotInfo!.data!);
    }
}
