using CV.Praxel;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Shows something of the player that testers need elsewhere: a click into the field copies it.</summary>
public abstract class CopiedField : ScriptBehaviour
{
    protected abstract InputField? Field { get; }

    protected abstract string Content { get; }

    /// <summary>Called by the field, once the player selects it.</summary>
    public void Copy() => Field?.Text.CopyToClipboard();

    protected override void WhenStarted()
    {
        if (HubDeveloperTools.AreThere && Field is { IsAlive: true } field) field.Text = Content;
    }
}
