using System.Collections.Generic;
using CV.Ivra;
using CV.Praxel;
using CV.Spine;

namespace Lyrra.Workshop;

/// <remarks>Pictures and sounds.</remarks>
public static partial class Effects
{
    /// <summary>Shows an object, and waits until it is there. The statements that follow it know it as "spawned".</summary>
    /// <param name="proto">May be left out for an object of the simulation whose definition says how it looks.</param>
    /// <param name="prefab">The address of a template, where there is no definition.</param>
    public static Effect SpawnUX(
        Term? proto = null, Term? scriptedObject = null, Term? prefab = null, Term? position = null, Term? rotation = null, Term? scale = null,
        List<Effect>? then = null)
    {
        return new SpawnUXEffect
        {
            Proto = proto, ScriptedObject = scriptedObject, Prefab = prefab, Position = position, Rotation = rotation, Scale = scale, Effects = then,
        };
    }

    /// <summary>Removes what is shown, or an object from the simulation; without a target, the script's own object.</summary>
    public static Effect Remove(Term? target = null) => new RemoveEffect { Target = target };

    /// <summary>Plays an animation to its end.</summary>
    /// <param name="target">The script's own object, where it isn't said.</param>
    /// <param name="on">Effects for the events of the animation: <c>on: new() { ["hit"] = [PlaySound("bell")] }</c></param>
    /// <param name="blockUntil">The event at which the story goes on already.</param>
    public static Effect Animation(
        Term name, Term? target = null, Dictionary<string, List<Effect>>? on = null, Term? blockUntil = null, Term? blend = null) =>
        new AnimationEffect { Name = name, Target = target, EventHandlers = on, BlockUntil = blockUntil, Blend = blend };

    /// <summary>Plays an animation of a skeletal actor, over and over if nothing else is said; "" stops the track.</summary>
    /// <param name="actor">The scene object with the actor: <c>ux.game_object</c>.</param>
    /// <param name="track">Higher tracks cover lower ones, bone by bone.</param>
    /// <param name="loop">False for one that ends by itself.</param>
    /// <param name="blend">How far it covers what lies below, 0 to 1.</param>
    /// <param name="queue">Plays after what is on the track; <paramref name="delay"/> says when, in seconds.</param>
    public static Effect PlaySpineAnimation(
        Term actor, Term animation, Term? track = null, Term? loop = null, Term? blend = null, Term? delay = null, Term? queue = null) =>
        new PlaySpineAnimation { Controller = actor, Animation = animation, Track = track, Loop = loop, Blend = blend, Delay = delay, Queue = queue };

    /// <summary>Moves a value to another one. Without a duration it is there at once.</summary>
    /// <param name="loop">The number of passes, or true for one that goes on until <see cref="CancelTask"/> ends it by the id.</param>
    /// <param name="bounce">Each second pass runs backwards.</param>
    public static Effect Tween(
        Term value, Term to, Term? over = null, Term? ease = null, Term? from = null, Term? loop = null, Term? bounce = null, Term? id = null) =>
        new TweenEffect { Value = value, To = to, Duration = over, Ease = ease, From = from, Loop = loop, Bounce = bounce, TweenID = id };

    /// <summary>Moves an object along a path of places, at a speed in units a second.</summary>
    public static Effect Navigate(Term uxObject, Term path, Term? speed = null, Term? over = null, Term? id = null) =>
        new NavigateEffect { UXObject = uxObject, Path = path, Speed = speed, Duration = over, NavID = id };

    /// <summary>Starts particles, and waits until they are gone.</summary>
    /// <param name="path">Of the template, below FX.</param>
    /// <param name="target">The object that the particles belong to; the script's own one if it isn't given.</param>
    /// <param name="attach">The part of the target where they start.</param>
    /// <param name="duration">After that time they die out. Without it they end by themselves, or with a <see cref="StopFXEffect"/>.</param>
    /// <param name="wait">False: the story goes on meanwhile.</param>
    public static Effect StartFX(
        Term path, Term? target = null, Term? attach = null, Term? position = null, Term? duration = null, bool wait = true, Term? id = null) =>
        new StartFXEffect
        {
            Path = path, Target = target, Attach = attach, Position = position, Duration = duration, Wait = wait, ID = id,
        };

    /// <summary>The story goes on meanwhile, unless it is to wait.</summary>
    public static Effect PlaySound(Term name, bool wait = false, Term? id = null) => new PlaySoundEffect { Name = name, Wait = wait, ID = id };

    /// <summary>Takes the place of the music that plays.</summary>
    public static Effect PlayMusic(Term name) => new PlayMusicEffect { Name = name };
}

/// <summary>How a <see cref="Effects.Tween"/> begins and ends: <c>ease: Ease.Sine.Out</c></summary>
public static class Ease
{
    public static Term Linear => Terms.Name("linear");

    public static Family Quadratic => new("quadratic");

    public static Family Cubic => new("cubic");

    public static Family Quartic => new("quartic");

    public static Family Quintic => new("quintic");

    public static Family Exponential => new("exponential");

    public static Family Circle => new("circle");

    public static Family Sine => new("sine");

    /// <summary>Swings about the target.</summary>
    public static Family Elastic => new("elastic");

    /// <summary>Falls on the target like a ball.</summary>
    public static Family Bounce => new("bounce");

    /// <summary>Goes a little too far.</summary>
    public static Family Back => new("back");

    public readonly record struct Family(string Name)
    {
        /// <summary>Begins slowly.</summary>
        public Term In => Terms.Name(Name)["in"];

        /// <summary>Ends slowly.</summary>
        public Term Out => Terms.Name(Name)["out"];

        public Term InOut => Terms.Name(Name)["inout"];
    }
}
