/*
 * Keeps track of how often an entry was begun and finished, and of which play-through that belongs
 * to. The state is worked out from two counts and two identifiers in the player's record. Starting
 * and ending go through HubContentProgress.Play, change the record, tell the parent, and then let
 * subclasses carry on to their children.
 */
using System;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.SaveState;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

/// <summary>A series, a season or an episode: what a player begins and finishes. All progress lies in the player's record.</summary>
internal abstract class PlayableProviderModel : BaseProviderModel,
    IProjectName, IHubMetaAssetId, IReleaseState, IComingSoon, INewRelease, IPlayerState, IPlayThroughActions
{
    public string? ProjectName { get; protected set; }

    public string? HubMetaAssetId { get; protected set; }

    public ReleaseStates ReleaseState { get; protected set; }

    public bool IsComingSoon => ReleaseState == ReleaseStates.coming_soon;

    public bool IsNewRelease => ReleaseState == ReleaseStates.new_release;

    /// <summary>
    /// With 2 starts and 1 complete it is in progress, with 2 and 2 completed, with 0 and 0
    /// neither.
    /// </summary>
    public bool InProgress => Summary is { starts: > 0 } summary && summary.completes < summary.starts && IsOfThisPlayThrough;

    public virtual bool HasCompleted => Summary is { starts: > 0 } summary && summary.completes >= summary.starts && IsOfThisPlayThrough;

    public string? PlayThroughId => Summary.playThroughId;

    public int PlayThroughCount => Summary.starts;

    public int StartsCount => Summary.starts;

    public int CompletesCount => Summary.completes;

    /// <summary>
    /// Start and End write into what this returns, so it has to be the record's own object.
    /// </summary>
    protected abstract ContentHubSummary Summary { get; }

    protected static IHubProgressionState Progress => HubContentProgress.Instance.State;

    /// <summary>Once a season or a series is begun anew, what was read of it before doesn't count any more.</summary>
    private bool IsOfThisPlayThrough => Parent is not PlayableProviderModel parent
        || Summary.parentPlayThroughId is { Length: > 0 } id && id == parent.PlayThroughId && parent.IsOfThisPlayThrough;

    public void StartNewPlayThrough(bool restarting, bool children) => HubContentProgress.Play(() => Start(restarting, children));

    public void EndCurrentPlayThrough(bool restarting, bool children) => HubContentProgress.Play(() => End(restarting, children));

    protected void End(bool restarting, bool children)
    {
        if (!InProgress && !restarting)
        {
            HubDebug.Log($"{Identifier} is not in progress.");
            return;
        }
        ContentHubSummary summary = Summary;
        // Closed before anyone is told: when a group then ends its children, their reports find it
        // no longer in progress and can't move it or end it twice.
        summary.completes = summary.starts;
        if (restarting) GoToFirst();
        else GoNowhere();
        (Parent as IChildActions)?.OnChildCompleted(this, restarting);
        OnEnded(restarting, children);
        HubContentProgress.Instance.LogSummary(this);
    }

    protected virtual void GoToFirst() { }

    protected virtual void GoNowhere() { }

    protected virtual void TellParentOfStart(IChildActions parent, bool restarting) => parent.OnChildStarted(this, restarting);

    protected virtual void OnStarted(bool restarting, bool children) { }

    protected virtual void OnEnded(bool restarting, bool children) { }

    private void Start(bool restarting, bool children)
    {
        if (InProgress && !restarting)
        {
            HubDebug.Log($"{Identifier} is already in progress.");
            return;
        }
        ContentHubSummary summary = Summary;
        summary.playThroughId = Guid.NewGuid().ToString();
        // Counts 2 and 2 become 3 starts. Restarting at 3 starts and 2 completes leaves 3, so an
        // unfinished run isn't counted twice.
        if (summary.completes >= summary.starts) summary.starts = summary.completes + 1;
        if (restarting) GoToFirst();
        if (Parent is PlayableProviderModel parent)
        {
            TellParentOfStart((IChildActions)parent, restarting);
            // Read after the parent is told, because that may give the parent a new identifier.
            // With the old one this entry wouldn't count as part of the run.
            summary.parentPlayThroughId = parent.PlayThroughId;
        }
        // Comes last, so that a child which reports its start without restarting finds this entry
        // already in progress.
        OnStarted(restarting, children);
        HubContentProgress.Instance.LogSummary(this);
    }
}
