using System.Collections.Generic;
using CV.Hub.Behaviours.ActionPaths;
using CV.Praxel;
using Stage;

namespace CV.Hub.UI;

/// <summary>The base of the hub's dialogs: buttons with an action path work by themselves.</summary>
public class HubGenericDialog : DialogBase
{
    /// <summary>The objects that the paths of all buttons are about.</summary>
    [Authored]
    public List<EngineObject> initActionData = [];

    /// <summary>Null before the dialog is woken.</summary>
    protected HubActionPathButtonHandler? ButtonHandler { get; private set; }

    public override void Cleanup()
    {
        ButtonHandler?.Cleanup();
        base.Cleanup();
    }

    protected override void WhenWoken()
    {
        base.WhenWoken();
        ButtonHandler = new HubActionPathButtonHandler(SceneObject, initActionData);
    }
}
