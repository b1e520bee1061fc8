using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <remarks>The objects that are shown, and what they show of the simulation.</remarks>
public partial class UXManager
{
    /// <summary>Gives the object the next number. None is given twice.</summary>
    public int AddUXObject(UXObject object_)
    {
        ArgumentNullException.ThrowIfNull(object_);
        _uxObjectsByID.Add(_nextUXObjectID, object_);
        return _nextUXObjectID++;
    }

    public void RemoveUXObject(UXObject object_)
    {
        ArgumentNullException.ThrowIfNull(object_);
        if (_uxObjectsByID.GetValueOrDefault(object_.InstanceID) != object_ || !_uxObjectsByID.Remove(object_.InstanceID))
            throw new InvalidOperationException("Removing a UXObject that isn't in the Manager");
    }

    public IEnumerable<UXObject> GetRootUXObjects() => _uxObjectsByID.Values.Where(static shown => shown.Parent is null);

    /// <summary>Without a view, the object loses the one that it had.</summary>
    public virtual void SetUXForSim(SimObject simObject_, UXObject? uxObject)
    {
        ArgumentNullException.ThrowIfNull(simObject_);
        if (uxObject is null) _simToUXMap.Remove(simObject_);
        else if (!_simToUXMap.TryAdd(simObject_, uxObject))
            throw new InvalidOperationException($"UXObject ({_simToUXMap[simObject_]}) already exists for SimObject {simObject_}");
    }

    public UXObject? GetUXForSim(SimObject? simObject) => simObject is null ? null : _simToUXMap.GetValueOrDefault(simObject);

    /// <summary>The view of the nearest of its parents that has one.</summary>
    public UXObject? FindClosestUXAncestor(SimObject? simObject)
    {
        for (SimObject? at = simObject?.Parent; at is not null; at = at.Parent)
        {
            if (_simToUXMap.TryGetValue(at, out UXObject? shown)) return shown;
        }
        return null;
    }

    /// <summary>Gives an object its view, where its definition wants one without being asked. Others pass the parent on to their children.</summary>
    public void ConditionallySpawnUX(SimObject? simObject, UXObject? preferred, bool andChildren)
    {
        if (simObject is SimAction or not ScriptedObject) return;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var scripted = (ScriptedObject)simObject;
        if (scripted.ProtoScripted?.UX is not { AutoCreate: { } condition } proto
            || !Try(() => ScriptConvert.Convert<bool>(condition.Evaluate(scripted.Context))))
        {
            if (andChildren) SpawnChildren(preferred);
            return;
        }

        EpisodeScope? episode = EpisodeOf(scripted.Sim);
        SimObject? home = scripted.Parent;
        SequenceAction(() =>
        {
            if (episode is { IsOver: true }) return;
            // The view of its parent may have come meanwhile.
            UXObject? parent = preferred is { Destroyed: false } ? preferred : FindClosestUXAncestor(scripted);
            // Who has gone before his turn is still seen, where he was. There was no view to end when he went.
            bool isLate = scripted.HasGone;
            if (isLate) parent ??= GetUXForSim(home) ?? FindClosestUXAncestor(home);
            UXObject? shown = GetUXForSim(scripted) ?? Try(() => proto.Instantiate(scripted, parent, this, null));
            if (isLate && shown is not null && Try(() => proto.AutoDestroy.EvaluateAs<bool>(scripted.Context)))
                RunAfterRecording?.Invoke(() => DestroyWhenDone(shown));
            if (andChildren) SpawnChildren(shown ?? parent);
        });

        void SpawnChildren(UXObject? parent) => scripted.Children.ForEach(child => ConditionallySpawnUX(child, parent, true));

        // Children come along when a chapter opens. After a load, what a view reads may have gone: the chapter opens without that view. Who has
        // gone himself has lost his simulation, which his view may read.
        T? Try<T>(Func<T> make)
        {
            try
            {
                return make();
            }
            catch (Exception error) when (andChildren || scripted.HasGone)
            {
                Log.Exception(error);
                return default;
            }
        }
    }

    /// <summary>Takes the object's view away, where its definition says that both end together.</summary>
    public void ConditionallyDestroyUX(SimObject? simObject)
    {
        if (simObject is SimAction or not ScriptedObject) return;
        var scripted = (ScriptedObject)simObject;
        if (scripted.ProtoScripted?.UX?.AutoDestroy is { } condition && ScriptConvert.Convert<bool>(condition.Evaluate(scripted.Context)))
            SequenceAction(() => GetUXForSim(scripted)?.Destroy());
    }

    /// <summary>Destroys all objects, also those that come meanwhile.</summary>
    public void DestroyAllUXObjects() => DestroyUntilGone(static _ => true);

    /// <summary>The oldest first. An error ends it.</summary>
    public void DestroyUXObjects(Func<UXObject, bool> predicate)
    {
        using Pool<List<UXObject>>.Returner _ = ListPool<UXObject>.Use(out List<UXObject> snapshot);
        snapshot.AddRange(_uxObjectsByID.Values);
        snapshot.Sort(static (a, b) => a.InstanceID.CompareTo(b.InstanceID));
        foreach (UXObject shown in snapshot)
        {
            if (!shown.Destroyed && predicate(shown)) shown.Destroy();
        }
    }

    /// <summary>
    /// Makes something for a script. Also what gets no parent goes with the episode that the script belongs to. Null where the script has ended
    /// that itself.
    /// </summary>
    internal T? MakeFor<T>(IScriptInspectable? scope, Func<T> make) where T : UXObject
    {
        UXObject? outer = Maker, maker = scope.ScriptGet("this") as UXObject;
        if (maker is { Episode.IsOver: true }) return null;
        Maker = maker;
        try
        {
            return make();
        }
        finally
        {
            Maker = outer;
        }
    }

    /// <summary>The episode that a script belongs to, whether it acts on what is shown or in the simulation. Null for the session's own.</summary>
    internal static EpisodeScope? EpisodeOf(IScriptInspectable? scope) => scope.ScriptGet("this") is UXObject shown
        ? shown.Episode
        : GameManager.UX?.Manager.EpisodeOf(scope.ScriptGetOrDefault<Simulation>("sim"));

    /// <summary>Null for a simulation that no episode plays.</summary>
    internal EpisodeScope? EpisodeOf(Simulation? simulation) => simulation is null ? null : _episodes.GetValueOrDefault(simulation);

    /// <summary>Without an episode, the simulation has ended.</summary>
    internal void SetEpisode(Simulation simulation, EpisodeScope? episode)
    {
        if (episode is null) _episodes.Remove(simulation);
        else _episodes[simulation] = episode;
    }

    /// <summary>
    /// Destroys all views of what the simulation held when they were made, and those of its actions. What scripts did to the pictures of
    /// cameras ends with them.
    /// </summary>
    public void DestroyUXFor(Simulation simulation_)
    {
        ArgumentNullException.ThrowIfNull(simulation_);
        DestroyUntilGone(shown => shown.ShownSimulation == simulation_);
        EpisodePicture.Restore();
    }

    private void DestroyUntilGone(Func<UXObject, bool> predicate) => Teardown.Run(() =>
    {
        for (int pass = 0; _uxObjectsByID.Values.Any(shown => !shown.Destroyed && predicate(shown)); pass++)
        {
            if (pass == MaxPasses)
            {
                Log.Error($"Objects that are destroyed keep bringing new ones: {string.Join(", ", _uxObjectsByID.Values.Take(4))}");
                return;
            }
            DestroyUXObjects(predicate);
        }
    });

    /// <summary>Ends a view when it has said and done what it had to, and those below it have, too.</summary>
    private void DestroyWhenDone(UXObject shown) =>
        DelayedCall(() => !IsPlaying(shown), () => shown.QueueAction(shown.Destroy, shown.Destroy));

    /// <summary>Whether a view, or one below it, waits for its body or has tasks of its own to do.</summary>
    private static bool IsPlaying(UXObject shown) => !shown.Destroyed
        && (shown is ScriptableUXObject { Started: false } || shown.SerialTasks is { Count: > 0 } || shown.Children.Any(IsPlaying));

    private void CreateActionUX(IEventScope?[] scopes, Event happened)
    {
        if ((happened as NamedEvent)?.Param<SimAction>("action") is not { ProtoScripted.UX: not null } action) return;
        new ActionUX(action, FindClosestUXAncestor(action) ?? DefaultActionUXParent, this).Begin(scopes, happened);
    }
}
