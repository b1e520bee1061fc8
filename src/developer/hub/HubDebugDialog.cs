using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

public interface IDebugDialog
{
    void CloseDialog();
}

/// <summary>Small tools for testers, panel by panel. It ends with the page that it was opened on.</summary>
public class HubDebugDialog : HubGenericDialog, IDebugDialog, IEventHandler
{
    public MeshText? DialogLabel;
    public Button? closeButton;
    public List<SceneObject> PanelPrefabs = [];
    public Transform? PanelTarget;

    private IEventDispatcher? _events;

    public void CloseDialog() => HubUIManager.Instance?.ReleaseDialog(this);

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubFlowStateExitEvent) CloseDialog();
    }

    public override void Cleanup()
    {
        closeButton?.OnClick.Remove(CloseDialog);
        _events?.RemoveHandler(this);
        base.Cleanup();
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        closeButton?.OnClick.Add(CloseDialog);
        _events = GameManager.UX?.Manager;
        _events?.AddSubscription(this, HubScopedSubscription.Instance);
        if (!HubDeveloperTools.AreThere || PanelTarget is not { IsAlive: true } target) return;
        foreach (SceneObject panel in PanelPrefabs) panel.Copy(target);
        List<IDebugElement> tools = [];
        target.SceneObject.GetAllBelow(tools);
        foreach (IDebugElement tool in tools) Guarded.Run(() => tool.Initialize(this, null));
    }
}
