using System;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>An entry that a group of tabs shows as a tab.</summary>
public interface ITabGroupEntry
{
    string? TabLabel { get; }

    /// <summary>Shown as a badge on the tab; empty for none.</summary>
    string? PipLabel { get; }

    /// <summary>Seen while the tab is chosen.</summary>
    SceneObject? Content { get; }

    /// <summary>Anything that the maker of the tabs keeps with it.</summary>
    object? ExternalData { get; }

    void OnSelected();

    void VisibilityChanged(bool visible);
}

/// <summary>A tab that does something when it is chosen.</summary>
public class TabGroupEntry(string? tabLabel, Action<TabGroupEntry>? onSelectedAction) : ITabGroupEntry
{
    public virtual string? TabLabel => tabLabel;

    public virtual string? PipLabel { get; set; }

    public virtual SceneObject? Content => null;

    public virtual object? ExternalData { get; set; }

    public virtual void OnSelected() => onSelectedAction?.Invoke(this);

    public virtual void VisibilityChanged(bool visible)
    {
    }
}

/// <summary>A tab whose content is the object that this is on.</summary>
public abstract class TabPage : ScriptBehaviour, ITabGroupEntry
{
    public virtual string? TabLabel => TabName?.ToString();

    public virtual string? PipLabel => null;

    public virtual SceneObject? Content => SceneObject;

    [Authored(false)] public virtual object? ExternalData { get; set; }

    /// <summary>The group of tabs that shows it.</summary>
    [Authored(false)] public virtual Component? Parent { get; set; }

    public abstract LocalizedString? TabName { get; }

    public virtual void OnSelected() => OnShow();

    public virtual void OnShow()
    {
    }

    public virtual void VisibilityChanged(bool visible)
    {
    }
}
