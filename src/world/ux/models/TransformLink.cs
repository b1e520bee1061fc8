using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>Keeps a body where its values say, and the values where the engine moved the body.</summary>
internal sealed class TransformLink(ScriptTransform values)
{
    private static readonly Action<TransformLink> _push = static link => link.Push();

    private Transform? _body;
    private float _modelScale = 1;
    private FVector3 _angles;
    private Quaternion _rotation = Quaternion.Identity;
    private bool _isHeld;
    private bool _isDue;

    /// <param name="modelScale">The model's own scale, which multiplies that of the values.</param>
    public void Connect(Transform body, float modelScale)
    {
        (_body, _modelScale) = (body, modelScale);
        values.OnChange.Remove(this, _push).Add(this, _push);
        Push();
    }

    public void Disconnect()
    {
        values.OnChange.Remove(this, _push);
        _body = null;
    }

    /// <summary>Follows clips, physics and others that moved the body since the last call.</summary>
    public void Pull()
    {
        if (_body is not { HasChanged: true } body) return;
        FVector3 scale = _modelScale == 0 ? values.Scale.Get() : (body.LocalScale / _modelScale).ToFVector3();
        var place = new FTransform(body.Position.ToFVector3(), body.EulerAngles.ToFVector3(), scale);
        _isHeld = true;
        try
        {
            values.Set(place);
        }
        finally
        {
            _isHeld = _isDue = false;
            body.HasChanged = false;
        }
        // A listener to one part of the place may have set another part.
        if (values.Get() != place) Push();
    }

    /// <summary>Moves the values on by their change per second, and the body once.</summary>
    public void Move(ScriptTransform velocity, FixedPointNumber seconds)
    {
        FVector3 move = velocity.Position.Get(), turn = velocity.Rotation.Get(), growth = velocity.Scale.Get();
        if (move == FVector3.Zero && turn == FVector3.Zero && growth == FVector3.Zero) return;
        _isHeld = true;
        try
        {
            if (move != FVector3.Zero) values.Position.Set(values.Position.Get() + move * seconds);
            if (turn != FVector3.Zero) values.Rotation.Set(values.Rotation.Get() + turn * seconds);
            if (growth != FVector3.Zero) values.Scale.Set(values.Scale.Get() + growth * seconds);
        }
        finally
        {
            _isHeld = false;
            if (_isDue) Push();
        }
    }

    private void Push()
    {
        _isDue = _isHeld;
        if (_isHeld || _body is not { IsAlive: true } body) return;
        FTransform place = values.Get();
        if (place.Rotation != _angles) (_angles, _rotation) = (place.Rotation, Rotation.FromEuler(place.Rotation.ToVector3()));
        body.Position = place.Position.ToVector3();
        body.Rotation = _rotation;
        body.LocalScale = place.Scale.ToVector3() * _modelScale;
        body.HasChanged = false;
    }
}
