using System.Collections.Generic;
using CV.Core;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>The player's input, and what keeps it off.</remarks>
public partial class UIManager
{
    private readonly HashSet<object> _suppressors = new(ReferenceEqualityComparer.Instance);
    private readonly HashSet<object> _suppressorsToAdd = new(ReferenceEqualityComparer.Instance);
    private readonly HashSet<object> _suppressorsToRemove = new(ReferenceEqualityComparer.Instance);
    private EventSystem? _eventSystem;

    /// <summary>The one that is switched off and on.</summary>
    public EventSystem? CurrentEventSystem => _eventSystem is { IsAlive: true } system ? system : _eventSystem = EventSystem.Current;

    /// <summary>Keeps the player's input off until the same object is removed, or destroyed.</summary>
    public void AddEventSystemSuppressor(object obj)
    {
        _suppressors.Add(obj);
        SwitchInput();
    }

    public void RemoveEventSystemSuppressor(object obj)
    {
        if (_suppressors.Remove(obj)) SwitchInput();
    }

    public void AddEventSuppressorOnNextFrame(object? obj)
    {
        if (obj is null) return;
        _suppressorsToRemove.Remove(obj);
        _suppressorsToAdd.Add(obj);
    }

    public void RemoveEventSuppressorOnNextFrame(object? obj)
    {
        if (obj is null) return;
        _suppressorsToAdd.Remove(obj);
        _suppressorsToRemove.Add(obj);
    }

    /// <summary>Called when a dialog comes or goes: before it is woken, as it begins to be seen, and as it begins to hide.</summary>
    internal virtual void WhenTurned(DialogBase dialog)
    {
    }

    /// <summary>Clicks on what the target is, or has. Anything else is ignored.</summary>
    public void Click(object? target)
    {
        if (ScriptConvert.TryConvert(target, out IClickHandler? handler)) handler?.OnPointerClick(new PointerData());
    }

    public void OnPointerDown(object? target, PointerData data)
    {
        if (ScriptConvert.TryConvert(target, out IDownHandler? handler)) handler?.OnPointerDown(data);
    }

    public void OnPointerUp(object? target, PointerData data)
    {
        if (ScriptConvert.TryConvert(target, out IUpHandler? handler)) handler?.OnPointerUp(data);
    }

    public void OnDrag(object? target, PointerData data)
    {
        if (ScriptConvert.TryConvert(target, out IDragHandler? handler)) handler?.OnDrag(data);
    }

    private void UpdateSuppressors()
    {
        if (_suppressorsToAdd.Count > 0 || _suppressorsToRemove.Count > 0)
        {
            _suppressors.UnionWith(_suppressorsToAdd);
            _suppressors.ExceptWith(_suppressorsToRemove);
            _suppressorsToAdd.Clear();
            _suppressorsToRemove.Clear();
            SwitchInput();
        }
        else if (_suppressors.Count > 0) SwitchInput();
    }

    /// <summary>
    /// Switches the player's input on or off. A scene may have brought another event system, or taken away an object that kept it off.
    /// </summary>
    private void SwitchInput()
    {
        _suppressors.RemoveWhere(static suppressor => suppressor is EngineObject { IsAlive: false });
        if (CurrentEventSystem is { } system) system.Enabled = _suppressors.Count == 0;
    }
}
