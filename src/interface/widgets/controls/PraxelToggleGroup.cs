using System.Collections.Generic;
using System.Linq;
using Stage;

namespace CV.Praxel;

/// <summary>A group of toggles, of which one is on at the most.</summary>
public class PraxelToggleGroup : ScriptBehaviour
{
    private readonly List<IToggle> _toggleList = [];

    public void RegisterToggle(IToggle toggle) => _toggleList.Add(toggle);

    public void UnregisterToggle(IToggle toggle) => _toggleList.Remove(toggle);

    /// <summary>Switches the others off.</summary>
    public void NotifyTogglePressed(IToggle toggle)
    {
        foreach (IToggle other in _toggleList)
        {
            if (other != toggle) other.SetValue(false);
        }
    }

    public bool AnyTogglesOn() => _toggleList.Any(static toggle => toggle.GetValue());
}
