using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Tweens;

/// <summary>Moves one property of one object.</summary>
internal sealed class ValueMotion : Motion
{
    private static readonly Stack<ValueMotion> _spare = [];

    private object _target = null!;
    private Property _property = null!;
    private Manner _manner;
    private Vector4 _end;
    private Course? _course;
    private bool _snaps;

    private Vector4 _start;
    private Vector4 _earlier;

    /// <summary>Gives the way from a start at a share of the time.</summary>
    public delegate Vector4 Course(Vector4 start, float share);

    /// <summary>The meaning of a motion's end or course.</summary>
    public enum Manner
    {
        /// <summary>The value itself.</summary>
        To,
        /// <summary>A change of the value that it starts from.</summary>
        Around,
        /// <summary>A change of the value as it is at the time, so that several motions add up.</summary>
        By,
        /// <summary>As <see cref="By"/>, with the change that leads from the start to the end.</summary>
        Blend,
    }

    public static ValueMotion Get(object target, Property property, Manner manner, Vector4 end, Course? course, bool snaps)
    {
        ValueMotion motion = _spare.TryPop(out ValueMotion? spare) ? spare : new ValueMotion();
        (motion._target, motion._property, motion._manner) = (target, property, manner);
        (motion._end, motion._course, motion._snaps) = (end, course, snaps);
        return motion;
    }

    public override void CountTargets(ref int living, ref int dead)
    {
        if (_target is EngineObject { IsAlive: false }) dead++;
        else living++;
    }

    public override bool Moves(EngineObject target) => ReferenceEquals(_target, target)
        || target is SceneObject && _target is Component component && ReferenceEquals(component.SceneObject, target);

    public override void Recycle()
    {
        base.Recycle();
        (_target, _property, _course) = (null!, null!, null);
        _spare.Push(this);
    }

    protected override void ReadStart()
    {
        _start = _property.Read(_target);
        _earlier = default;
        if (_manner == Manner.Blend) (_manner, _end) = (Manner.By, _end - _start);
    }

    protected override void Show(double pass, double time, bool calls)
    {
        Ease ease = Ease ?? (IsShaped ? Tweens.Ease.Linear : Tweens.Ease.OutQuad);
        Go((float)ease.At(Length > 0 ? time / Length : 1, Amplitude, Period));
    }

    protected override void GoBack()
    {
        if (_manner == Manner.By) Go(0);
        else _property.Write(_target, _start);
    }

    private void Go(float share)
    {
        Vector4 way = _course is not null ? _course(_start, share)
            : _manner == Manner.To ? _property.Mix(_start, _end, share)
            : _end * share;
        if (_snaps) way = Vector4.Round(way);
        if (_manner == Manner.Around) way = _property.Add(_start, way);
        if (_manner == Manner.By) (way, _earlier) = (_property.Add(_property.Read(_target), way, _earlier), way);
        _property.Write(_target, way);
    }
}
