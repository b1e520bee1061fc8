using System;
using System.Collections.Generic;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Util;
using CV.Lyrra.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

/// <summary>An entry that is read after the one before it: a season of a series, or an episode of a season.</summary>
internal interface IReadInTurn : ICatalogProviderEntry, ISort, IReleaseState, IReleaseDate, IPlayerState, IPlayThroughActions;

/// <summary>A series or a season.</summary>
/// <param name="texts">The log tells with them where the player goes.</param>
internal abstract class GroupProviderModel<T>(GroupTexts texts) : PlayableProviderModel,
    IFullyReleased, INewEpisodes, IReleaseDate, IReleasePreview, IChildActions, IUpdateReleaseState
    where T : class, IReadInTurn
{
    protected List<T> Entries { get; } = [];

    public bool IsFullyReleased { get; protected set; }

    public bool HasNewEpisodes { get; protected set; }

    public abstract bool IsReleasePreview { get; }

    public DateTime ReleaseDate => Current?.ReleaseDate ?? DateTime.MinValue;

    public override bool HasCompleted => IsFullyReleased && base.HasCompleted;

    /// <summary>The identifier of the entry that the player is at, in the player's record.</summary>
    protected abstract string? CurrentId { get; set; }

    /// <summary>Where the player is, or will begin.</summary>
    protected abstract T? Current { get; }

    public abstract void TryUpdateReleaseStates();

    public override bool AddChild(ICatalogProviderEntry? entry)
    {
        if (!base.AddChild(entry)) return false;
        if (entry is T next and not ICatalogEntryInternal { IsInitialized: false })
        {
            Entries.Add(next);
            OrderBySort(Entries);
        }
        return true;
    }

    public void OnChildStarted(ICatalogProviderEntry entry, bool restarting)
    {
        if (!IsDirectChild(entry)) return;
        HubDebug.Log($"{Identifier}'s child {entry.Identifier} started.");
        GoTo(entry);
        StartNewPlayThrough(restarting, false);
    }

    public void OnChildCompleted(ICatalogProviderEntry entry, bool restarting)
    {
        if (!IsDirectChild(entry) || !InProgress) return;
        HubDebug.Log($"{Identifier}'s child {entry.Identifier} completed.");
        if (restarting || IsFullyReleased && entry == Entries[^1])
        {
            EndCurrentPlayThrough(restarting, false);
            return;
        }
        CurrentId = FindNext(entry)?.Identifier;
        HubDebug.Log($"{Identifier}{texts.Next}{CurrentId}");
    }

    /// <summary>
    /// The player may have read the last entry before the catalog said that it is the last. Then this is the first chance to end what it
    /// belongs to.
    /// </summary>
    public void EndWhenAllIsRead()
    {
        if (!IsFullyReleased || Entries.Count == 0 || !InProgress) return;
        foreach (T entry in Entries)
        {
            if (!entry.HasCompleted) return;
        }
        HubContentProgress.Play(() => End(false, false), follows: true);
    }

    protected T? GetFirst()
    {
        if (Entries.Count > 0) return Entries[0];
        HubDebug.LogError($"No {texts.Child.ToLowerInvariant()} entries for {texts.Kind} {Identifier}.", true);
        return null;
    }

    /// <summary>The first one that the player hasn't completed, from that place on.</summary>
    protected T? FindUnread(int first = 0)
    {
        for (int i = first; i < Entries.Count; i++)
        {
            if (!Entries[i].HasCompleted) return Entries[i];
        }
        return null;
    }

    /// <summary>The first unread one behind the source.</summary>
    /// <param name="source">By default the one that the player is at.</param>
    protected T? FindNext(ICatalogProviderEntry? source) => FindUnread(IndexOf(source?.Identifier ?? CurrentId) + 1);

    /// <summary>The last one that the player has begun, up to that place.</summary>
    protected T? FindBegun(int last)
    {
        for (int i = last; i >= 0; i--)
        {
            if (Entries[i].HasCompleted || Entries[i].InProgress) return Entries[i];
        }
        return null;
    }

    protected T? Find(string? id) => IndexOf(id) is >= 0 and int index ? Entries[index] : null;

    /// <summary>-1 for one that isn't here.</summary>
    protected int IndexOf(string? id)
    {
        for (int i = 0; i < Entries.Count && id is not null; i++)
        {
            if (Entries[i].Identifier == id) return i;
        }
        return -1;
    }

    protected override void InitializeChildren(List<object?> children)
    {
        CatalogDataModelFactory.CreateChildren<T>(children, this);
        if (Entries.Count == 0) HubDebug.LogError($"{Identifier} has no {texts.Child.ToLowerInvariant()}s.", true);
    }

    protected override void GoToFirst()
    {
        if (GetFirst() is { } first) GoTo(first);
    }

    protected override void GoNowhere()
    {
        CurrentId = null;
        HubDebug.Log($"{Identifier}{texts.Cleared}");
    }

    protected override void OnStarted(bool restarting, bool children)
    {
        if (children) Current?.StartNewPlayThrough(restarting, true);
        TryUpdateReleaseStates();
    }

    protected override void OnEnded(bool restarting, bool children)
    {
        for (int i = 0; i < Entries.Count && children; i++) Entries[i].EndCurrentPlayThrough(restarting, true);
        TryUpdateReleaseStates();
    }

    private void GoTo(ICatalogProviderEntry entry)
    {
        CurrentId = entry.Identifier;
        HubDebug.Log($"{Identifier}'s Current {texts.Child} Id set to {entry.Identifier}.");
    }

    private bool IsDirectChild(ICatalogProviderEntry entry)
    {
        if (entry is T) return true;
        HubDebug.LogWarning($"{entry.Identifier} is not direct child.");
        return false;
    }
}

internal sealed record GroupTexts(string Kind, string Child, string Cleared, string Next);
