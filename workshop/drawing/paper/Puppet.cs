using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// A jointed character of cut paper, drawn once and whole: sheets from back to front, in the setup pose. It looks to the right and stands at
/// (0, 0); 100 are a unit of the world, and what is up is negative, as in every outline. <see cref="Write"/> cuts the drawing into regions.
/// </summary>
internal sealed class Puppet(string address)
{
    public const float Unit = 100;

    /// <summary>Texels for each unit of the drawing.</summary>
    public const int Scale = 4;

    /// <summary>The longest side of a page, in texels.</summary>
    private const int Longest = 2048;

    private const string Body = "default", BodyPage = "body", ClothesPage = "clothes";

    private readonly List<Joint> _joints = [];
    private readonly List<Slot> _slots = [];
    private readonly List<Piece> _pieces = [];
    private readonly List<Movement> _movements = [];

    /// <summary>The colour of grey clothes until another one is chosen.</summary>
    public string? Dye { get; init; }

    /// <summary>By the side of the puppet, with the side of the eye on which the nose is.</summary>
    public List<(string Side, int Nose)> Eyes { get; } = [];

    /// <param name="isLimb">True for limbs: moods and gestures replace the movement below. They add to that of all other joints.</param>
    public void Joint(string name, string? parent, float x, float y, bool isLimb = false) => _joints.Add(new Joint(name, parent, new SKPoint(x, y), isLimb));

    /// <summary>The next sheet to the front. The slot is called like it.</summary>
    public void Sheet(string name, string joint, string colour, string outline, Action<SKCanvas>? paint = null)
    {
        _slots.Add(new Slot(name, joint, name));
        _pieces.Add(new Piece(name, name, Body, name, colour, outline, paint));
    }

    /// <summary>Adds a sheet that bends with a chain of joints.</summary>
    /// <param name="line">The strip's middle line, as for <see cref="Outline.Ribbon"/>.</param>
    public void Strip(string name, string[] joints, string colour, (float X, float Y, float Width)[] line, Action<SKCanvas>? paint = null)
    {
        _slots.Add(new Slot(name, joints[0], name));
        _pieces.Add(new Piece(name, name, Body, name, colour, Outline.Ribbon(line), paint) { Chain = joints, Line = line });
    }

    /// <summary>Something else that a slot can show. Movements choose it.</summary>
    /// <param name="region">If another slot has something of the same name.</param>
    public void Other(string slot, string name, string colour, string outline, Action<SKCanvas>? paint = null, string? region = null) =>
        _pieces.Add(new Piece(slot, name, Body, region ?? name, colour, outline, paint));

    /// <summary>A place that shows nothing until something there is worn.</summary>
    /// <param name="shown">The piece that the place shows in the setup pose.</param>
    public void Place(string slot, string joint, string? shown = null) => _slots.Add(new Slot(slot, joint, shown ?? slot));

    /// <summary>Clothes: the slot shows them in place of its own sheet.</summary>
    /// <param name="over">Of several that the slot has, the one that they take the place of.</param>
    public void Wear(string skin, string slot, string colour, string outline, Action<SKCanvas>? paint = null, string? over = null) =>
        _pieces.Add(new Piece(slot, over ?? _slots.First(one => one.Name == slot).Shown!, skin, $"{skin}: {over ?? slot}", colour, outline, paint));

    /// <summary>Another outfit with something that is drawn already.</summary>
    public void WearToo(string skin, string slot, string from) =>
        _pieces.Add(_pieces.First(piece => piece.Slot == slot && piece.Skin == from) with { Skin = skin });

    public Movement Move(string name, Layer layer, float length)
    {
        var movement = new Movement(this, name, layer, length);
        _movements.Add(movement);
        return movement;
    }

    internal SKPoint At(string joint) => Find(joint).At;

    /// <summary>The bone that a layer moves. Each layer has its own, or the higher one would undo what the lower does.</summary>
    internal string BoneOf(string joint, Layer layer)
    {
        Joint found = Find(joint);
        if (layer == Layer.Base || found.IsLimb && layer != Layer.Talk) return joint;
        found.Layers.Add(layer);
        return NameOf(joint, layer);
    }

    public void Write(string content)
    {
        var rects = new Dictionary<string, (string Page, SKRectI Rect)>();
        var sizes = new Dictionary<string, SKSizeI>();
        foreach (IGrouping<string, Piece> page in _pieces.DistinctBy(piece => piece.Region).GroupBy(piece => piece.Skin == Body ? BodyPage : ClothesPage))
            sizes[page.Key] = WritePage(content, page.Key, [.. page.OrderByDescending(piece => piece.Box.Height)], rects);

        var text = new StringBuilder();
        text.Append("// Drawn by dotnet run --project workshop -- draw.\n{ \"data\": \"SkeletonData\", \"fields\": {\n");
        text.Append(Invariant($"  \"pixelsPerUnit\": {Unit * Scale}, \"defaultMix\": 0.25,\n"));
        Section("pages", sizes.Select(page => Invariant(
            $"\"{page.Key}\": {{ \"material\": \"{address}/{page.Key}\", \"size\": [{page.Value.Width}, {page.Value.Height}] }}")));
        Section("regions", rects.Select(region =>
        {
            (string page, SKRectI rect) = region.Value;
            string area = $"[{rect.Left}, {sizes[page].Height - rect.Bottom}, {rect.Width}, {rect.Height}]";
            return $"\"{region.Key}\": {{ \"page\": \"{page}\", \"rect\": {area} }}";
        }));
        Section("bones", _joints.SelectMany(BonesOf), isList: true);
        Section("slots", _slots.Select(slot =>
        {
            string shown = slot.Shown is null ? "" : $", \"attachment\": \"{slot.Shown}\"";
            return $"{{ \"name\": \"{slot.Name}\", \"bone\": \"{TopOf(slot.Joint)}\"{shown} }}";
        }), isList: true);
        Section("skins", _pieces.GroupBy(piece => piece.Skin).Select(skin =>
        {
            IEnumerable<string> slots = skin.GroupBy(piece => piece.Slot)
                .Select(slot => $"\"{slot.Key}\": {{ {string.Join(", ", slot.Select(WritePiece))} }}");
            return $"\"{skin.Key}\": {{\n      {string.Join(",\n      ", slots)} }}";
        }));
        Section("animations", _movements.Select(movement => movement.ToString()), isLast: true);
        text.Append("} }\n");
        File.WriteAllText(Path.Combine(content, $"{address}/skeleton.json"), text.ToString());

        void Section(string name, IEnumerable<string> lines, bool isList = false, bool isLast = false) =>
            text.Append($"  \"{name}\": {(isList ? '[' : '{')}\n    {string.Join(",\n    ", lines)} {(isList ? ']' : '}')}{(isLast ? "" : ",")}\n");
    }

    private SKSizeI WritePage(string content, string name, Piece[] pieces, Dictionary<string, (string Page, SKRectI Rect)> rects)
    {
        // The width that wastes least. Small copies of the picture, from which the shadows come, need whole blocks.
        int widest = (pieces.Max(piece => piece.Size.Width) + 15) / 16;
        (int width, int height) = Enumerable.Range(widest, Longest / 16 - widest + 1).Select(blocks => (Width: blocks * 16, Pack(pieces, blocks * 16).Height))
            .Where(size => size.Height <= Longest).MinBy(size => size.Width * size.Height);
        SKPointI[] places = Pack(pieces, width).Places;
        for (int i = 0; i < pieces.Length; i++) rects.Add(pieces[i].Region, (name, SKRectI.Create(places[i], pieces[i].Size)));

        using SKBitmap page = Paper.Page(width, height, canvas =>
        {
            foreach (Piece piece in pieces)
            {
                SKRectI rect = rects[piece.Region].Rect;
                canvas.Save();
                canvas.ClipRect(rect);
                canvas.Translate(rect.Left, rect.Top);
                canvas.Scale(Scale);
                canvas.Translate(-piece.Box.Left, -piece.Box.Top);
                Paper.Cut(canvas, piece.Colour, piece.Outline, piece.Paint);
                canvas.Restore();
            }
        });
        Paper.Write(content, $"{address}/{name}", page, hasTexture: name == BodyPage, name == ClothesPage ? Dye : null);
        return new SKSizeI(width, height);
    }

    /// <summary>In rows, the highest first.</summary>
    private static (SKPointI[] Places, int Height) Pack(Piece[] pieces, int width)
    {
        var places = new SKPointI[pieces.Length];
        (int x, int y, int row) = (0, 0, 0);
        for (int i = 0; i < pieces.Length; i++)
        {
            SKSizeI size = pieces[i].Size;
            if (x + size.Width > width) (x, y, row) = (0, y + row, 0);
            places[i] = new SKPointI(x, y);
            (x, row) = (x + size.Width, Math.Max(row, size.Height));
        }

        return (places, (y + row + 15) / 16 * 16);
    }

    private IEnumerable<string> BonesOf(Joint joint)
    {
        SKPoint place = joint.Parent is null ? joint.At : joint.At - At(joint.Parent);
        string parent = joint.Parent is null ? "" : $", \"parent\": \"{TopOf(joint.Parent)}\"";
        yield return Invariant($"{{ \"name\": \"{joint.Name}\"{parent}, \"position\": [{Round(place.X / Unit)}, {Round(-place.Y / Unit)}] }}");
        string below = joint.Name;
        foreach (Layer layer in joint.Layers)
        {
            string bone = NameOf(joint.Name, layer);
            yield return $"{{ \"name\": \"{bone}\", \"parent\": \"{below}\" }}";
            below = bone;
        }
    }

    /// <summary>The bone that has all that happens to a joint.</summary>
    private string TopOf(string joint) => Find(joint).Layers is { Count: > 0 } layers ? NameOf(joint, layers.Max) : joint;

    private static string NameOf(string joint, Layer layer) => $"{joint}, {layer.ToString().ToLowerInvariant()}";

    private string WritePiece(Piece piece)
    {
        string region = piece.Region == piece.Name ? "" : $"\"region\": \"{piece.Region}\", ";
        if (piece.Chain is { } chain) return $"\"{piece.Name}\": {{ {region}{Bend(piece, chain)} }}";
        SKPoint joint = At(_slots.First(slot => slot.Name == piece.Slot).Joint);
        (float x, float y) = (Round((piece.Box.MidX - joint.X) / Unit), Round((joint.Y - piece.Box.MidY) / Unit));
        return Invariant($"\"{piece.Name}\": {{ {region}\"position\": [{x}, {y}] }}");
    }

    /// <summary>A band along the line, whose points go with the joints they lie at.</summary>
    private string Bend(Piece piece, string[] chain)
    {
        // Wide enough for nearly all of the shadow, and narrow enough not to fold where the line bends.
        const float margin = 5;
        SKPoint[] line = [.. chain.Select(At)];
        List<(SKPoint At, SKPoint Side)> way = Outline.Follow(piece.Line, steps: 4);
        // The strip goes on beyond the round ends of the line.
        way.Insert(0, Beyond(way[0], 1));
        way.Add(Beyond(way[^1], -1));
        var points = new List<string>();
        var triangles = new List<int>();
        for (int i = 0; i < way.Count; i++)
        {
            (SKPoint middle, SKPoint side) = way[i];
            string weights = WeightsAt(middle);
            foreach (int edge in (ReadOnlySpan<int>)[-1, 0, 1])
            {
                float reach = edge * (1 + margin / side.Length);
                var at = new SKPoint(middle.X + side.X * reach, middle.Y + side.Y * reach);
                (float u, float v) = ((at.X - piece.Box.Left) / piece.Box.Width, (piece.Box.Bottom - at.Y) / piece.Box.Height);
                string place = Invariant($"\"at\": [{Round(at.X / Unit)}, {Round(-at.Y / Unit)}], \"uv\": [{Round(u)}, {Round(v)}]");
                points.Add($"{{ {place}, \"weights\": {{ {weights} }} }}");
            }

            int last = i * 3;
            if (i == 0) continue;
            triangles.AddRange([last - 3, last, last + 1, last + 1, last - 2, last - 3]);
            triangles.AddRange([last - 2, last + 1, last + 2, last + 2, last - 1, last - 2]);
        }

        return $"\"points\": [\n        {string.Join(",\n        ", points)} ],\n        \"triangles\": [{string.Join(", ", triangles)}]";

        static (SKPoint, SKPoint) Beyond((SKPoint At, SKPoint Side) end, int back)
        {
            float share = back * (1 + margin / end.Side.Length);
            return (new SKPoint(end.At.X + end.Side.Y * share, end.At.Y - end.Side.X * share), end.Side);
        }

        string WeightsAt(SKPoint at)
        {
            // How far along the chain: 1.5 is half-way between the second joint and the third.
            (float nearest, float along) = (float.MaxValue, 0);
            for (int i = 0; i + 1 < line.Length; i++)
            {
                SKPoint way = line[i + 1] - line[i];
                float share = ((at.X - line[i].X) * way.X + (at.Y - line[i].Y) * way.Y) / way.LengthSquared;
                float inside = Math.Clamp(share, 0, 1);
                float distance = SKPoint.Distance(at, new SKPoint(line[i].X + way.X * inside, line[i].Y + way.Y * inside));
                if (distance < nearest) (nearest, along) = (distance, i + inside);
            }

            // A joint moves what lies behind it, and bends half of what is before it.
            var weights = new List<string>();
            for (int i = 0; i < chain.Length; i++)
            {
                float weight = (i == 0 ? 1 : Ease(along - i + 0.5f)) - (i + 1 == chain.Length ? 0 : Ease(along - i - 0.5f));
                if (weight > 0.001f) weights.Add(Invariant($"\"{TopOf(chain[i])}\": {Round(weight)}"));
            }

            return string.Join(", ", weights);
        }

        static float Ease(float share)
        {
            share = Math.Clamp(share, 0, 1);
            return share * share * (3 - 2 * share);
        }
    }

    private Joint Find(string joint) => _joints.Find(one => one.Name == joint) ?? throw new InvalidDataException($"{address} has no joint '{joint}'.");

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);

    private static float Round(float value) => MathF.Round(value, 4) + 0f;
}

/// <summary>Movements that play at the same time, each on a track of its own.</summary>
internal enum Layer { Base, Mood, Talk, Gesture }

/// <summary>A joint, around which sheets turn.</summary>
internal sealed record Joint(string Name, string? Parent, SKPoint At, bool IsLimb)
{
    /// <summary>The layers that move the joint on top of the lowest.</summary>
    public SortedSet<Layer> Layers { get; } = [];
}

/// <summary>A place in the order of the sheets.</summary>
internal sealed record Slot(string Name, string Joint, string? Shown);

/// <summary>A picture that a slot shows.</summary>
internal sealed record Piece(string Slot, string Name, string Skin, string Region, string Colour, string Outline, Action<SKCanvas>? Paint)
{
    private const float Margin = (float)Paper.Margin / Puppet.Scale;

    /// <summary>The joints of a sheet that bends.</summary>
    public string[]? Chain { get; init; }

    public (float X, float Y, float Width)[] Line { get; init; } = [];

    /// <summary>In the drawing, with the room for its shadow.</summary>
    public SKRect Box { get; } = BoxOf(Outline);

    public SKSizeI Size => new((int)Box.Width * Puppet.Scale, (int)Box.Height * Puppet.Scale);

    private static SKRect BoxOf(string outline)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline) ?? throw new InvalidDataException($"No outline: {outline}");
        SKRect bounds = path.TightBounds;
        // Arcs differ in their last digits from one system to the next: what ends on a whole number must not need another one there.
        bounds.Inflate(-0.001f, -0.001f);
        return new SKRect(
            MathF.Floor(bounds.Left - Margin), MathF.Floor(bounds.Top - Margin),
            MathF.Ceiling(bounds.Right + Margin), MathF.Ceiling(bounds.Bottom + Margin));
    }
}
