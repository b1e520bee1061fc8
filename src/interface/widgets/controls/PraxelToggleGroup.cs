using System.Collections.Generic;
using System.Linq;
using Stage;

namespace CV.Praxel;

/// <summary>A group of toggles, of which one is on at the most.</summary>
public class PraxelToggleGroup : ScriptBehaviour
{
    private readonly List<IToggle> _toggleList = [];

    public void RegisterToggle(IToggle toggle_) => _toggleList.Add(toggle_);

    public void UnregisterToggle(IToggle toggle_) => _toggleList.Remove(toggle_);

    /// <summary>Switches the others off.</summary>
    public void NotifyTogglePressed(IToggle toggle_)
    {
        foreach (IToggle other in _toggleList)
        {
            if (other != toggle_) other.SetValue(false);
        }
    }

    public bool AnyTogglesOn() => _toggleList.Any(static toggle => toggle.GetValue());
}
