using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Input;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Shows the player where he has tapped. Content says what each kind of tap looks like, or leaves it without a look.</summary>
public class TapFXManager : InspectableBehaviour, IEventHandler
{
    private const string Event = "tap_fx";

    private static readonly ScriptMembers<TapFXManager> _members = new ScriptMembers<TapFXManager>()
        .Function("clear_tap_quality_map", it => it.ClearTapQualityMap)
        .Settable("tap_quality_map", it => it.TapQualityMap, (it, map) => it.TapQualityMap = map);

    private static readonly PerEngine<Latest> _latest = new(static () => new Latest());

    private readonly Dictionary<TapQuality, string> _tapQualityMap = [];
    private readonly Dictionary<TapQuality, SceneObject> _effects = [];
    private IEventDispatcher? _events;

    /// <summary>The one that woke last. Before the first one there is one that belongs to no object and shows nothing.</summary>
    public static TapFXManager Instance => _latest.Current.Manager ??= new TapFXManager();

    /// <summary>The address of each effect's template. Setting it keeps the qualities that it doesn't name.</summary>
    [Authored(false)]
    public Dictionary<TapQuality, string> TapQualityMap { get => _tapQualityMap; set => FillQualityMap(value); }

    public void FillQualityMap(Dictionary<TapQuality, string>? newMap)
    {
        foreach ((TapQuality quality, string path) in newMap ?? [])
        {
            if (_tapQualityMap.TryGetValue(quality, out string? known) && known == path) continue;
            DropEffect(quality);
            _tapQualityMap[quality] = path;
            EffectAssets.Load<SceneObject>(path, quality.ToString(), template =>
            {
                // The quality may have got another look meanwhile, or the manager its end.
                if (template is not { IsAlive: true } || !IsAlive || _tapQualityMap.GetValueOrDefault(quality) != path || _effects.ContainsKey(quality)) return;
                SceneObject effect = template.Copy();
                ConfigSpawned(effect);
                _effects[quality] = effect;
            });
        }
    }

    public void ClearTapQualityMap()
    {
        foreach (TapQuality quality in _tapQualityMap.Keys) DropEffect(quality);
        _tapQualityMap.Clear();
    }

    /// <summary>Makes an effect ready to be shown: it lies in the manager's plane, and waits.</summary>
    public void ConfigSpawned(SceneObject spawned)
    {
        spawned.SetActive(false);
        spawned.Transform.SetParent(Transform);
        (spawned.Transform.LocalPosition, spawned.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
    }

    /// <param name="pressPosition">In pixels of the screen; by default where the first finger is, or the mouse.</param>
    public void PlayTapClickFX(TapQuality quality, Vector2? pressPosition = null)
    {
        if (quality == TapQuality.None) return;
        Vector2? position = pressPosition ?? FindPointer();
        if (position is null) Log.Warning("Cannot find input position for touch fx");
        if (position is { } point && _effects.GetValueOrDefault(quality) is { IsAlive: true } effect)
        {
            // Switching it on again starts it anew.
            effect.SetActive(false);
            UIHelpers.PlaceOnScreen(effect.Transform, point);
            effect.SetActive(true);
            return;
        }
        Log.Info("Quality to game object for TapFXManager couldn't find a tapFX object.");
    }

    /// <summary>Listens to the session's events, and to no others from then on.</summary>
    public void SetEventDispatcher(IEventDispatcher? eventDispatcher)
    {
        if (_events == eventDispatcher) return;
        _events?.RemoveHandler(this);
        _events = eventDispatcher;
        _events?.AddSubscriber(Event, this);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is not NamedEvent named || !named.Names.Contains(Event)) return;
        PlayTapClickFX(named.ScriptGetOrDefault("quality", TapQuality.Default), named.ScriptGetOrDefault<Vector2?>("position"));
    }

    protected override ScriptMembers Members => _members;

    protected override void WhenWoken()
    {
        _latest.Current.Manager?.SetEventDispatcher(null);
        _latest.Current.Manager = this;
        SetEventDispatcher(GameManager.UX?.Manager);
    }

    protected override void WhenDestroyed() => SetEventDispatcher(null);

    /// <summary>A finger that was just lifted counts: clicks come then.</summary>
    private static Vector2? FindPointer() =>
        Touches.All is [var touch, ..] ? touch.Position : Mouse.IsPresent ? Mouse.Position : null;

    private void DropEffect(TapQuality quality)
    {
        if (_effects.Remove(quality, out SceneObject? effect)) effect.Destroy();
    }

    /// <summary>How good the choice was.</summary>
    public enum TapQuality
    {
        Default = 0,
        Good = 1,
        Best = 2,
        Bad = 3,
        Worst = 4,
        /// <summary>Nothing is shown.</summary>
        None = 5,
    }

    private sealed class Latest
    {
        public TapFXManager? Manager { get => field is null or { IsAlive: true } ? field : null; set; }
    }
}
