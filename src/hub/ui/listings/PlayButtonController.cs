/*
 * Chooses one of several buttons for a catalog entry by the player's state, and gives the buttons
 * their action path and handler. The entry and the handler arrive through separate setters in
 * either order, and the buttons are set up when the second of them is there. Which button shows is
 * settled apart from that, as soon as the entry comes, so it doesn't wait for the handler.
 */
using System.Collections.Generic;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using Stage;
using Stage.UI;
using static CV.Hub.Core.ActionPaths.ActionPathConstants;

namespace CV.Hub.UI;

public enum PlayButtonType
{
    None = 0,
    Play = 1,
    Resume = 2,
    Replay = 3,
    ComingSoon = 4,
}

public interface IPlayButtonController : IDisplayCatalogEntry, IButtonController
{
    bool IsInitialized { get; }

    void UpdateEntryType(PlayButtonType type);

    void Cleanup();
}

public static class PlayButtonUtil
{
    /// <summary>
    /// The order counts: an entry that is in progress and also coming soon gives Resume. Null, or
    /// an entry with neither state, gives Play. Replay and None never come from here.
    /// </summary>
    public static PlayButtonType GetPlayButtonType(ICatalogProviderEntry? entry) => entry switch
    {
        IPlayerState { InProgress: true } => PlayButtonType.Resume,
        IComingSoon { IsComingSoon: true } => PlayButtonType.ComingSoon,
        _ => PlayButtonType.Play,
    };
}

/// <summary>Shows the one of several buttons that fits an entry: each lets the player play it.</summary>
public class PlayButtonController : ScriptBehaviour, IPlayButtonController
{
    private PlayButtonEntry? currentEntry;
    private ICatalogProviderEntry? currentProviderEntry;
    private HubActionPathButtonHandler? currentButtonHandler;

    [Authored] public List<PlayButtonEntry> ButtonEntries = [];

    public bool IsInitialized { get; private set; }

    public static void SetEntryActive(PlayButtonEntry? entry, bool active) => entry?.SetButtonActive(active);

    public void SetCatalogEntry(ICatalogProviderEntry? entry)
    {
        currentProviderEntry = entry;
        UpdateEntryType(PlayButtonUtil.GetPlayButtonType(entry));
        Init();
    }

    public void SetButtonHandler(HubActionPathButtonHandler handler)
    {
        currentButtonHandler = handler;
        Init();
    }

    /// <summary>Shows the button of a type. Without one, the button that is shown stays.</summary>
    public void UpdateEntryType(PlayButtonType type)
    {
        // Before the first choice currentEntry is null, so any type that has a button passes. Only
        // the button chosen before is hidden below; others that are active in the template stay
        // so.
        if (GetEntry(type) is not { } next || next.buttonType == currentEntry?.buttonType) return;
        SetEntryActive(currentEntry, false);
        currentEntry = next;
        SetEntryActive(next, true);
    }

    /// <summary>
    /// With two buttons of one type, the first in the list counts.
    /// </summary>
    public PlayButtonEntry? GetEntry(PlayButtonType type) => ButtonEntries.Find(entry => entry.buttonType == type);

    public void Cleanup() => (currentEntry, currentProviderEntry, currentButtonHandler) = (null, null, null);

    private void Init()
    {
        // Both setters call this, and the flag keeps a later call from adding the buttons to the
        // handler again.
        if (IsInitialized || currentProviderEntry is null || currentButtonHandler is null) return;
        foreach (PlayButtonEntry entry in ButtonEntries) entry.Initialize(currentProviderEntry, currentButtonHandler);
        IsInitialized = true;
    }
}

[Authored]
public sealed class PlayButtonEntry
{
    private ICatalogProviderEntry? _catalogProviderEntry;

    public SceneObject? targetGameObject;

    public PlayButtonType buttonType;

    /// <summary>
    /// Looked up at each read. Inactive ones count, because buttons that aren't shown are set up
    /// too.
    /// </summary>
    public Button? TargetButton => targetGameObject is { IsAlive: true } target ? target.GetBelow<Button>(includeInactive: true) : null;

    public void Initialize(ICatalogProviderEntry entry, HubActionPathButtonHandler handler)
    {
        _catalogProviderEntry = entry;
        if (TargetButton is not { } button) return;
        // A ComingSoon button gets no path to an episode, but the handler still receives it.
        if (buttonType is PlayButtonType.Play or PlayButtonType.Resume or PlayButtonType.Replay)
            DisplayEntryUtil.PathOf(button)?.Initialize(CreatePath(Navigate, NavigatePaths.PlayEpisode), _catalogProviderEntry);
        handler.AddButton(button);
    }

    public void SetButtonActive(bool active)
    {
        if (targetGameObject is { IsAlive: true } target) target.SetActive(active);
    }
}
