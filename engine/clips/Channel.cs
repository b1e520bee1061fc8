using System.Numerics;
using Stage.Tweens;

namespace Stage.Animation;

/// <summary>
/// Mixes what clips say of one property of one object, number by number: an upper layer covers what it speaks of as far as its weight
/// goes, and what it leaves open shows the layers below.
/// </summary>
internal sealed class Channel
{
    private readonly EngineObject _target;
    private readonly Property _property;

    /// <summary>
    /// The value that the first clip found, in Euler degrees for a rotation. Parts of it that a clip doesn't move stay like this.
    /// </summary>
    private readonly Vector4 _rest;

    private Vector4 _layer;
    private Vector4 _layerWeight;
    private Vector4 _sum;
    private Vector4 _covered;
    private Vector4 _addition;

    public Channel(EngineObject target, Property property)
    {
        (_target, _property) = (target, property);
        _rest = property.Read(target);
        if (property.IsRotation) _rest = new Vector4(Rotation.ToEuler(_rest.AsQuaternion()), 0);
    }

    public bool IsAlive => _target.IsAlive;

    public bool Moves(EngineObject target, Property property) => ReferenceEquals(_target, target) && _property == property;

    public void Add(Track track, float time, float weight)
    {
        Vector4 value = ToValue(track.At(time, _rest)), share = track.Parts * weight;
        _layer += Align(value, _layer) * share;
        _layerWeight += share;
    }

    /// <summary>Puts on top of everything what the track has changed since its beginning.</summary>
    public void AddOn(Track track, float time, float weight) =>
        _addition += (track.At(time, _rest) - track.At(0, _rest)) * weight;

    /// <summary>Ends a layer: clips that are added after this lie below it.</summary>
    public void EndLayer(float weight)
    {
        if (_layerWeight == Vector4.Zero) return;
        Vector4 share = Vector4.Min(_layerWeight, Vector4.One) * weight * (Vector4.One - _covered);
        _sum += Align(Mean(_layer, _layerWeight, default), _sum) * share;
        _covered += share;
        (_layer, _layerWeight) = (default, default);
    }

    /// <summary>Writes the result; numbers that no clip has moved stay as they are.</summary>
    public void Apply()
    {
        if (_covered == Vector4.Zero && _addition == Vector4.Zero) return;
        Vector4 open = _addition == Vector4.Zero ? _property.Read(_target) : ToValue(_rest);
        Vector4 value = Mean(_sum, _covered, open);
        if (_property.IsRotation) value = Vector4.Normalize(value);
        _property.Write(_target, _addition == Vector4.Zero ? value : _property.Add(value, _addition));
        (_sum, _covered, _addition) = (default, default, default);
    }

    private Vector4 ToValue(Vector4 written) =>
        _property.IsRotation ? Rotation.FromEuler(written.AsVector3()).AsVector4() : written;

    /// <summary>A rotation has two quaternions: only those on one side can be mixed.</summary>
    private Vector4 Align(Vector4 value, Vector4 with) => _property.IsRotation && Vector4.Dot(value, with) < 0 ? -value : value;

    private static Vector4 Mean(Vector4 sum, Vector4 weight, Vector4 otherwise)
    {
        for (int i = 0; i < 4; i++) sum[i] = weight[i] > 0 ? sum[i] / weight[i] : otherwise[i];
        return sum;
    }
}
