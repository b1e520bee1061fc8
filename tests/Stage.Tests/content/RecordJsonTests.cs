using System.Text.Json;
using Stage.Content;
using Xunit;

namespace Stage.Tests.Content;

public class RecordJsonTests
{
    [Fact]
    public void Records_are_written_by_their_fields_and_read_as_far_as_they_go()
    {
        var state = new State { currentProfile = new Profile { playerId = "A", level = 3 } };
        string json = RecordJson.Write(state);
        Assert.Equal("""{"currentProfile":{"playerId":"A","level":3},"previousProfile":null}""", json);
        Assert.Equal("A", RecordJson.Read<State>(json)!.currentProfile!.playerId);

        State sparse = RecordJson.Read<State>("""{ "new": [1], "previousProfile": { "level": 2, "IsKnown": true } }""")!;
        Assert.Equal((null, "", 2), (sparse.currentProfile, sparse.previousProfile!.playerId, sparse.previousProfile.level));
        Assert.Throws<JsonException>(() => RecordJson.Read<State>("""{ "currentProfile": 5 }"""));
    }

    private sealed class State
    {
        public Profile? currentProfile;
        public Profile? previousProfile;
    }

    private sealed class Profile
    {
        public string playerId = "";
        public int level;

        public bool IsKnown => playerId.Length > 0;
    }
}
