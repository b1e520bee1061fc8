using CV.Core;

namespace CV.Hub.Core.Managers.Player;

/// <summary>The player's record was read, or made.</summary>
public class PlayerLoadedEvent(Player player) : NamedEvent("playerLoadedEvent")
{
    public Player Player { get; } = player;
}

public class PlayerSavedEvent() : NamedEvent("playerSavedEvent");
