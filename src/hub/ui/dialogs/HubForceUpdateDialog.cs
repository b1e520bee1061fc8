using CV.Praxel;

namespace CV.Hub.UI;

/// <summary>Tells the player that this version of the program is too old for its servers.</summary>
public class HubForceUpdateDialog : HubGenericDialog
{
    public void GoToStore() => GameManager.OpenAppStoreURL();
}
