using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>
/// Notes all pieces that the next picture is made of, and finds out where it differs from the last one: at the former and at the new place of each piece
/// that isn't as it was. There all is drawn anew, and nothing elsewhere.
/// </summary>
internal sealed class PictureChanges
{
    /// <summary>How far around its corners a piece may change something, in pixels: it is rounded to pixels, and those may be enlarged.</summary>
    private const float Margin = 2;

    private readonly record struct Piece(ulong Look, Rect Place);

    private List<Piece> _pieces = [], _formerPieces = [];
    private Fingerprint _surroundings, _formerSurroundings, _paint;
    private bool _isKnown, _wasKnown;
    private Matrix4x4 _viewProjection;
    private Rect _area;
    private Vector2 _margin;

    /// <summary>What all pieces depend on, such as views and lights: a change there changes the whole picture.</summary>
    public ref Fingerprint Surroundings => ref _surroundings;

    /// <summary>False once there is something of which only drawing tells what it looks like.</summary>
    public bool IsKnown => _isKnown;

    /// <summary>Begins the next picture. The one before is the last.</summary>
    public void Begin()
    {
        (_formerPieces, _pieces) = (_pieces, _formerPieces);
        _pieces.Clear();
        (_formerSurroundings, _surroundings, _wasKnown, _isKnown) = (_surroundings, default, _isKnown, true);
    }

    /// <summary>Nobody can tell what this picture looks like: it is drawn whole, and so is the next one.</summary>
    public void GiveUp() => _isKnown = false;

    /// <summary>The next pieces are seen by a camera, or lie above all of them.</summary>
    /// <param name="area">The part of the screen that it fills, in pixels.</param>
    /// <param name="pixelSize">How many pixels of the screen are one of the camera's.</param>
    public void Enter(Rect area, Vector2 pixelSize)
    {
        (_area, _margin) = (area, pixelSize * Margin);
        _surroundings.Add(area);
        _surroundings.Add(pixelSize);
    }

    public void Look(Viewpoint viewpoint)
    {
        _viewProjection = viewpoint.ViewProjection;
        _surroundings.Add(viewpoint.ViewProjection);
        _surroundings.Add(viewpoint.Position);
    }

    public void Use(in Paint paint)
    {
        if (paint.Material.Shader?.Text.FollowsTime == true) GiveUp();
        _paint = default;
        _paint.Add(paint);
    }

    /// <summary>All that is seen of the mesh lies within its bounds.</summary>
    public void Add(Mesh mesh, int part, in Matrix4x4 objectToWorld)
    {
        Fingerprint look = _paint;
        look.Add((long)mesh.Id << 32 | (uint)mesh.Version);
        look.Add((long)part);
        look.Add(objectToWorld);
        (Vector3 min, Vector3 max) = (mesh.Bounds.Min, mesh.Bounds.Max);
        Add(look, objectToWorld * _viewProjection,
        [
            min, new(min.X, min.Y, max.Z), new(min.X, max.Y, min.Z), new(min.X, max.Y, max.Z),
            new(max.X, min.Y, min.Z), new(max.X, min.Y, max.Z), new(max.X, max.Y, min.Z), max,
        ]);
    }

    /// <summary>Adds quads, by their corners in the world.</summary>
    public void Add(ReadOnlySpan<Vertex> corners)
    {
        for (; corners.Length >= 4; corners = corners[4..])
        {
            Fingerprint look = _paint;
            look.Add(corners[..4]);
            Add(look, _viewProjection, [corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position]);
        }
    }

    /// <summary>The part of the screen to draw, in pixels: empty where the picture is the same, null for all of it.</summary>
    public Rect? Find()
    {
        if (!_isKnown || !_wasKnown || _surroundings.Value != _formerSurroundings.Value) return null;
        ReadOnlySpan<Piece> former = CollectionsMarshal.AsSpan(_formerPieces), pieces = CollectionsMarshal.AsSpan(_pieces);
        // Where something has come or gone, the others are those from the first one on up to there, and from the last one back.
        int same = former.CommonPrefixLength(pieces);
        (Vector2 min, Vector2 max) = (new(float.PositiveInfinity), new(float.NegativeInfinity));
        for (int back = 1; back <= Math.Max(former.Length, pieces.Length) - same; back++)
        {
            (bool wasThere, bool isThere) = (back <= former.Length - same, back <= pieces.Length - same);
            if (wasThere && isThere && former[^back] == pieces[^back]) continue;
            if (wasThere) Take(former[^back].Place);
            if (isThere) Take(pieces[^back].Place);
        }

        return min.X < max.X ? Rect.FromCorners(min, max) : default(Rect);

        void Take(Rect place)
        {
            if (place.Width > 0 && place.Height > 0) (min, max) = (Vector2.Min(min, place.Min), Vector2.Max(max, place.Max));
        }
    }

    private void Add(Fingerprint look, in Matrix4x4 toPicture, ReadOnlySpan<Vector3> corners) =>
        _pieces.Add(new Piece(look.Value, PlaceOf(corners, toPicture)));

    /// <summary>Where these points lie on the screen; anywhere in the camera's part of it where one lies behind the camera.</summary>
    private Rect PlaceOf(ReadOnlySpan<Vector3> corners, in Matrix4x4 toPicture)
    {
        Vector2 min = new(float.PositiveInfinity), max = new(float.NegativeInfinity);
        foreach (Vector3 corner in corners)
        {
            var seen = Vector4.Transform(new Vector4(corner, 1), toPicture);
            Vector2 place = new Vector2(seen.X, seen.Y) / seen.W;
            if (!(seen.W > 0) || !float.IsFinite(place.X + place.Y)) return _area;
            (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
        }

        Vector2 toPixels = _area.Size / 2;
        min = Vector2.Max(_area.Min + (min + Vector2.One) * toPixels - _margin, _area.Min);
        max = Vector2.Min(_area.Min + (max + Vector2.One) * toPixels + _margin, _area.Max);
        return Rect.FromCorners(min, max);
    }
}
