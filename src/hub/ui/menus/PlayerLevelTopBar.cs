using System;
using Stage;

namespace CV.Hub.UI;

/// <summary>The player's level, and how far the next one is.</summary>
public class PlayerLevelTopBar : ScriptBehaviour
{
    public void UpdatePlayerLevelInfo() => throw new NotImplementedException("PlayerLevelTopBar.UpdatePlayerLevelInfo is missing");
}
