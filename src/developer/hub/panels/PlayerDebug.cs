using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.Core.Util;
using Stage.UI;

namespace CV.Hub.UI;

public class PlayerDebug : DebugElement
{
    public Button? LevelDownButton, LevelUpButton, DeletePlayerButton;

    public override void Initialize(IDebugDialog debugDialog, string? label)
    {
        base.Initialize(debugDialog, label);
        LevelDownButton?.OnClick.Add(static () => Change("LEVEL DOWN PLAYER", -1));
        LevelUpButton?.OnClick.Add(static () => Change("LEVEL UP PLAYER", 1));
        DeletePlayerButton?.OnClick.Add(static () =>
        {
            HubDebug.LogWarning("DELETE PLAYER");
            PlayerManager.Instance?.DeletePlayer();
            HubDebug.LogWarning("Application will close now.");
            Stage.Engine.Current.Quit();
        });
    }

    private static void Change(string text, int levels)
    {
        HubDebug.LogWarning(text);
        PlayerLevelManager.Instance?.DebugUpdateLevel(levels);
    }
}
