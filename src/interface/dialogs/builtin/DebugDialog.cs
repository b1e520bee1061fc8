namespace CV.Praxel;

/// <summary>The developers' dialog.</summary>
public class DebugDialog : DialogBase
{
    public override void Close() => UIManager.Instance?.PopDialog<DebugDialog>();
}
