using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Engine;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>A character that an animator moves: its animations are the triggers of that.</summary>
public class ActorControllerAnimator : ActorController, IStringOptions
{
    public static readonly int TalkingProperty = Animator.Hash("talking");
    public static readonly Vector3 FlipX = new(-1, 1, 1);

    public bool is2D = true;

    /// <summary>Carries the mirror scale. Without one, the child "Axis" does.</summary>
    public Transform? axis;

    /// <summary>The first one below, if the scene doesn't say it.</summary>
    public Animator? animator;

    public string? defaultAnimation;

    /// <summary>All triggers of the animator, if the scene doesn't name them.</summary>
    public string[] animations = [];

    public override bool Is2D => is2D;

    public override string[] GetAllAnimations => animations;

    public override void PlayAnimation(string? name)
    {
        if (animator is not { IsAlive: true }) Log.Warning($"No animator set {Name} could not play animation {name}");
        else if (!string.IsNullOrEmpty(name)) animator.SetTrigger(name);
    }

    public virtual string[]? GetDropdownOptions(string key) => animations;

    protected override void PlayTalkingAnimation() => animator?.SetBool(TalkingProperty, true);

    protected override void EndTalkingAnimation() => animator?.SetBool(TalkingProperty, false);

    protected override void SetFlip(bool flip)
    {
        if (axis is not null) axis.LocalScale = flip ? FlipX : Vector3.One;
    }

    protected override void WhenWoken()
    {
        animator ??= SceneObject.GetBelow<Animator>(includeInactive: true);
        axis ??= Transform.Children.FirstOrDefault(static child => child.Name == "Axis");
        if (animations.Length == 0 && animator is not null)
            animations = [.. animator.Parameters.Where(static parameter => parameter.Type == ParameterKind.Trigger).Select(static parameter => parameter.Name)];
        base.WhenWoken();
    }

    protected override void WhenStarted()
    {
        if (animator is not { IsAlive: true }) return;
        animator.KeepsStateWhileDisabled = true;
        PlayAnimation(defaultAnimation);
    }
}
