using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

public interface IDebugDialog
{
    void CloseDialog();
}

/// <summary>A tool on one of the panels.</summary>
public interface IDebugElement
{
    /// <param name="label">Takes the place of the authored one.</param>
    void Initialize(IDebugDialog debugDialog, string? label);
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

    public void OnEvent(IEventScope?[] scopes_, Event event_)
    {
        if (event_ is HubFlowStateExitEvent) CloseDialog();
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
        if (PanelTarget is not { IsAlive: true } target) return;
        foreach (SceneObject panel in PanelPrefabs) panel.Copy(target);
        List<IDebugElement> tools = [];
        target.SceneObject.GetAllBelow(tools);
        foreach (IDebugElement tool in tools) Guarded.Run(() => tool.Initialize(this, null));
    }
}

public class DebugElement : ScriptBehaviour, IDebugElement
{
    public MeshText? Label;

    protected IDebugDialog? _debugDialog;

    public virtual void Initialize(IDebugDialog debugDialog, string? label)
    {
        _debugDialog = debugDialog;
        if (label is not null && Label is { IsAlive: true } text) text.Text = label;
    }
}

/// <summary>A button with a label. What it does is authored on its object.</summary>
public class DebugButton : DebugElement
{
    public CVButton? ButtonRef => SceneObject.Get<CVButton>();
}

/// <summary>A tool that is nothing but the button on its object.</summary>
public abstract class DebugButtonTool : DebugElement
{
    public override void Initialize(IDebugDialog debugDialog, string? label)
    {
        base.Initialize(debugDialog, label);
        SceneObject.Get<CVButton>()?.OnClick.Add(Run);
    }

    protected abstract void Run();
}
