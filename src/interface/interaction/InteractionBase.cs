using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>
/// Gives one kind of interaction its meaning: sets parameters of the animator that are named after the feature's flags, and publishes
/// events or calls what its records say.
/// </summary>
[Requires(typeof(InteractionHandler))]
public abstract class InteractionBase : ScriptBehaviour
{
    private readonly List<(Interactions Interaction, InteractionPhase Phase, Action<InteractionHandler> Callback)> _registered = [];

    [Authored]
    public InteractionHandler? InteractionHandler { get; set; }

    public List<InteractionEventBase> LocalInteractions { get; } = [];

    /// <summary>The animator's parameters that begin anew whenever the feature is enabled.</summary>
    public List<AnimatorBinding> ActiveBindings { get; } = [];

    /// <summary>The flags that are set.</summary>
    protected abstract Enum Animations { get; }

    public void RegisterEvents()
    {
        foreach (InteractionEventBase record in LocalInteractions)
        {
            Register(record.Interaction, record.IPhase, record.Invoke);
            record.Owner = this;
        }
    }

    public void PublishEvent(string? e, params object?[]? parameters) => InteractionHandler?.PublishEvent(e, parameters);

    /// <summary>Flags that aren't set have no binding.</summary>
    public void SetAnimator(AnimatorBinding? binding, object? value) => binding?.Set(InteractionHandler?.Animator, value);

    /// <summary>
    /// Sets the parameter that is named after a flag whenever one of the phases comes. Nothing happens where the flag isn't set, or the
    /// animator has no such parameter.
    /// </summary>
    /// <param name="getValue">None leaves the parameter as it is.</param>
    /// <param name="when">Without a phase for all of them. Only parameters that wait for a single phase begin anew on enabling.</param>
    protected AnimatorBinding? BindAnimation(
        Enum property, Func<InteractionHandler, object?> getValue, params ReadOnlySpan<(Interactions Interaction, InteractionPhase? Phase)> when)
    {
        if (!Animations.HasFlag(property)) return null;
        if (InteractionHandler?.Animator is not { IsAlive: true } animator)
        {
            Log.Warning($"Attempting to bind to null animator on {Name}, please remove all animation features or assign an animator.");
            return null;
        }

        var binding = new AnimatorBinding(animator, property.ToString());
        if (!binding.Valid) return binding;
        foreach ((Interactions interaction, InteractionPhase? phase) in when)
        {
            if (phase is not null && !ActiveBindings.Contains(binding)) ActiveBindings.Add(binding);
            for (InteractionPhase each = phase ?? 0; each <= (phase ?? InteractionPhase.End); each++) Register(interaction, each, Write);
        }

        return binding;

        void Write(InteractionHandler handler)
        {
            if (getValue(handler) is { } value) SetAnimator(binding, value);
        }
    }

    /// <summary>For values that are only ever switched on.</summary>
    protected static object On(InteractionHandler handler) => Boxed.True;

    /// <summary>Registers until the feature's end.</summary>
    protected void Register(Interactions interaction, InteractionPhase phase, Action<InteractionHandler> callback)
    {
        InteractionHandler!.Register(interaction, phase, callback);
        _registered.Add((interaction, phase, callback));
    }

    protected override void WhenStarted() => RegisterEvents();

    protected override void WhenEnabled()
    {
        foreach (AnimatorBinding binding in ActiveBindings) binding.Reset(InteractionHandler?.Animator);
    }

    protected override void WhenDestroyed()
    {
        foreach ((Interactions interaction, InteractionPhase phase, Action<InteractionHandler> callback) in _registered)
            InteractionHandler?.Unregister(interaction, phase, callback);
        _registered.Clear();
        foreach (InteractionEventBase record in LocalInteractions) record.Owner = null;
    }

    /// <summary>Something that happens in one phase of an interaction.</summary>
    [Authored]
    public abstract class InteractionEventBase
    {
        [Authored(false)]
        public Interactions Interaction;

        public InteractionPhase IPhase;

        /// <summary>The feature, as long as it lives.</summary>
        [Authored(false)]
        public InteractionBase? Owner;

        public abstract void Invoke(InteractionHandler handler);
    }

    /// <summary>A parameter of an animator by its name. It is valid where the animator has it.</summary>
    public sealed class AnimatorBinding
    {
        private readonly ParameterKind _type;

        public AnimatorBinding(Animator animator, string name)
        {
            (Name, Hash) = (name, Animator.Hash(name));
            if (animator.Parameters.Count == 0) return;
            if (animator.Parameters.FirstOrDefault(parameter => parameter.Hash == Hash) is not { } found)
            {
                Log.Warning($"Attempted to bind to property {Name} for {animator.Name} but the property was not found.");
                return;
            }

            (Valid, _type) = (true, found.Type);
            InitialValue = found.Type switch
            {
                ParameterKind.Float => found.Default,
                ParameterKind.Int => (int)found.Default,
                _ => found.Default != 0,
            };
        }

        public string Name { get; }

        public int Hash { get; }

        public bool Valid { get; }

        /// <summary>The value that the animator begins with.</summary>
        public object? InitialValue { get; }

        /// <summary>Converts the value to the parameter's kind. A trigger is fired by true.</summary>
        public void Set(Animator? animator, object? value)
        {
            if (animator is not { IsAlive: true } || !Valid) return;
            if (_type == ParameterKind.Float) animator.SetFloat(Hash, ScriptConvert.Convert<float>(value));
            else if (_type == ParameterKind.Int) animator.SetInt(Hash, ScriptConvert.Convert<int>(value));
            else animator.SetBool(Hash, ScriptConvert.Convert<bool>(value));
        }

        public void Reset(Animator? animator) => Set(animator, InitialValue);
    }
}

/// <summary>A feature with its own flags for animations, and its own records of what happens.</summary>
/// <typeparam name="TAnimations">The names of its flags are those of the animator's parameters.</typeparam>
public abstract class InteractionFeature<TAnimations, TEvent, TPair> : InteractionBase
    where TAnimations : struct, Enum
    where TEvent : InteractionBase.InteractionEventBase, new()
    where TPair : InteractionBase.InteractionEventBase
{
    [Authored]
    private TAnimations animationFeatures;

    [Authored]
    public TEvent[] UXEvents { get; set; } = [new()];

    [Authored]
    public TPair[] OnEngineEvents { get; set; } = [];

    protected override Enum Animations => animationFeatures;

    /// <summary>Works out what the records don't say, before anything else.</summary>
    protected void TakeRecords(Interactions interaction)
    {
        if (InteractionHandler is not { IsAlive: true } handler || handler.SceneObject != SceneObject)
            InteractionHandler = SceneObject.Get<InteractionHandler>();
        LocalInteractions.AddRange([.. UXEvents, .. OnEngineEvents]);
        foreach (InteractionEventBase record in LocalInteractions) record.Interaction = interaction;
    }
}
