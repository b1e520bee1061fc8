using System.Collections.Generic;
using System.Linq;
using Stage;

namespace CV.Praxel;

/// <summary>A group of toggles, of which one is on at the most.</summary>
public class PraxelToggleGroup : ScriptBehaviour
{
    public void RegisterToggle(IToggle toggle) => Toggles.Add(toggle);

    public void UnregisterToggle(IToggle toggle) => Toggles.Remove(toggle);

    /// <summary>Switches the others off.</summary>
    public void NotifyTogglePressed(IToggle toggle)
    {
        foreach (IToggle other in Toggles.ToArray())
        {
            if (other != toggle) other.SetValue(false);
        }
    }

    public bool AnyTogglesOn() => Toggles.Any(static toggle => toggle.GetValue());

    /// <summary>Those that were destroyed don't count any more.</summary>
    private List<IToggle> Toggles
    {
        get
        {
            field.RemoveAll(static toggle => toggle is EngineObject { IsAlive: false });
            return field;
        }
    } = [];
}
