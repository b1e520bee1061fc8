using System.Collections.Generic;
using CV.Hub.Behaviours.ActionPaths;
using CV.Praxel;
using Stage;

namespace CV.Hub.UI;

/// <summary>The base of the hub's dialogs: buttons with an action path work by themselves.</summary>
public class HubGenericDialog : DialogBase
{
    private HubActionPathButtonHandler? _buttonHandler;

    /// <summary>What the paths of all buttons are about.</summary>
    [Authored]
    public List<EngineObject> initActionData = [];

    public override void Cleanup()
    {
        _buttonHandler?.Cleanup();
        base.Cleanup();
    }

    protected override void WhenWoken()
    {
        base.WhenWoken();
        _buttonHandler = new HubActionPathButtonHandler(SceneObject, initActionData);
    }
}
