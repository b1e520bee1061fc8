using Quorrel.UI;
using Stage;
using Stage.Text;

namespace CV.Hub.UI;

/// <summary>A tool on one of the panels.</summary>
public interface IDebugElement
{
    /// <param name="label">Takes the place of the authored one.</param>
    void Initialize(IDebugDialog debugDialog, string? label);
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
