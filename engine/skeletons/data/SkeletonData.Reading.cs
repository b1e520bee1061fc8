/*
 * Turns the names in a skeleton's plans into numbers, setup values and finished attachments. The
 * steps depend on each other: ConnectBones makes Setup and the places of bones, ConnectSkins then
 * numbers slots and attachments and builds the skins through Make and Bend, and ConnectSlots comes
 * last because it looks up both kinds of numbers. The Find methods and Reorder use the same tables
 * to translate what else refers to a name. A wrong name is logged through Report and answered with
 * -1, null or an empty list, so that the rest can still be read.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Stage.Skeletons;

/// <summary>How the names in a file find each other.</summary>
public sealed partial class SkeletonData
{
    /// <summary>
    /// The position in the list is the number: that of a bone value is cast to BoneValue, that of a
    /// colour is added to the slot's first colour index. The order therefore has to match both.
    /// </summary>
    private static readonly string[] s_boneValues = ["rotation", "x", "y", "scaleX", "scaleY"], s_colourValues = ["r", "g", "b", "a"];

    private readonly Dictionary<string, int> _boneNames = [];
    private readonly Dictionary<string, int> _slotNames = [];
    /// <summary>
    /// The number belongs to slot and name, not to a skin: attachments of the same name in several
    /// skins share it.
    /// </summary>
    private readonly Dictionary<(string Slot, string Name), int> _numbers = [];

    /// <summary>Bones that slots hang on; -1 where the file is wrong: such a slot stays empty.</summary>
    private int[] _slotBones = [];

    /// <summary>Where bones stand in the setup, in pixels of the whole.</summary>
    private Matrix3x2[] _places = [];

    /// <summary>The numbers that "arm:rotation", "arm:scale" or "mouth:a" stands for; none where that means nothing.</summary>
    internal IEnumerable<ValuePlace> FindValues(string target, string place)
    {
        // The last colon divides, so an owner's name may contain colons itself: "a:b:x" is x of
        // "a:b". Without a colon the owner is empty and the whole text is taken as the value.
        int colon = target.LastIndexOf(':');
        (string owner, string value) = (target[..Math.Max(colon, 0)], target[(colon + 1)..]);
        int part = Array.IndexOf(s_boneValues, value), colour = Array.IndexOf(s_colourValues, value), bone = FindBone(owner);
        if (bone >= 0 && value == "scale") return [PlaceOf(BoneValue.ScaleX, bone), PlaceOf(BoneValue.ScaleY, bone)];
        if (bone >= 0 && part >= 0) return [PlaceOf((BoneValue)part, bone)];
        if (colour >= 0 && _slotNames.TryGetValue(owner, out int slot)) return [new ValuePlace(Setup.ColourIndex(slot) + colour, 0, 1)];
        Report(place, $"there is no '{target}' to be moved");
        return [];
    }

    /// <summary>-1 where there is none: that has been said.</summary>
    internal int FindSlot(string name, string place)
    {
        if (_slotNames.TryGetValue(name, out int slot)) return slot;
        Report(place, $"there is no slot '{name}'");
        return -1;
    }

    /// <inheritdoc cref="FindSlot"/>
    internal int FindAttachment(string slot, string? name, string place)
    {
        if (string.IsNullOrEmpty(name)) return -1;
        if (_numbers.TryGetValue((slot, name), out int number)) return number;
        // An unknown slot isn't reported here, only a missing attachment on a slot that exists.
        if (_slotNames.ContainsKey(slot)) Report(place, $"the slot '{slot}' has no attachment '{name}'");
        return -1;
    }

    /// <summary>The order of the file, but for some slots.</summary>
    internal int[] Reorder(Dictionary<string, int> moves, string place)
    {
        List<int> order = [.. Enumerable.Range(0, _slots.Count)];
        foreach ((string name, int way) in moves)
        {
            if (FindSlot(name, place) is not (>= 0 and var slot)) continue;
            int from = order.IndexOf(slot);
            order.RemoveAt(from);
            // The slot is already taken out, so from + way is its final position. With slots 0, 1,
            // 2, 3, moving slot 1 by 2 leaves 0, 2, 3 and inserts at 3: 0, 2, 3, 1. Later moves
            // count from the order that earlier ones left. The sum is a long so that a huge way is
            // clamped to an end instead of overflowing.
            order.Insert((int)Math.Clamp((long)from + way, 0, order.Count), slot);
        }

        return [.. order];
    }

    private void ConnectBones()
    {
        Setup = new SkeletonPose(_bones.Count, _slots.Count);
        (Parents, _places) = (new int[_bones.Count], new Matrix3x2[_bones.Count]);
        foreach ((string name, BonePlan plan) in _bones)
        {
            // The bone gets its own name only after this search, and parents must come earlier in
            // the file. So a parent's number is smaller than its child's, and its place below is
            // finished when it is needed. A bone whose parent isn't found is treated as one that
            // hangs on nothing.
            int bone = _boneNames.Count, parent = plan.Parent is null ? -1 : FindBone(plan.Parent);
            if (plan.Parent is not null && parent < 0) Report(name, $"no bone '{plan.Parent}' comes before it");
            _boneNames.Add(name, bone);
            (Setup[BoneValue.Rotation, bone], Setup[BoneValue.X, bone], Setup[BoneValue.Y, bone]) = (plan.Rotation, plan.At.X, plan.At.Y);
            (Setup[BoneValue.ScaleX, bone], Setup[BoneValue.ScaleY, bone]) = (plan.Scale.X, plan.Scale.Y);
            Parents[bone] = parent;
            _places[bone] = Setup.PlaceOf(bone) * (parent < 0 ? Matrix3x2.Identity : _places[parent]);
        }
    }

    private void ConnectSlots()
    {
        foreach ((string name, SlotPlan plan) in _slots)
        {
            int slot = _slotNames[name];
            Setup.SetColour(slot, plan.Colour);
            // Without a wanted attachment the slot wears the one of its own name, if there is one,
            // and a lack of it is no mistake. An empty name means that it wears nothing.
            Setup.Worn[slot] = plan.Attachment is { } wanted ? FindAttachment(name, wanted, name) : _numbers.GetValueOrDefault((name, name), -1);
        }
    }

    private void ConnectSkins()
    {
        // All slots are numbered before any skin is read, because skins name their slots and Make
        // needs the bone of each.
        _slotBones = new int[_slots.Count];
        foreach ((string name, SlotPlan plan) in _slots)
        {
            (plan.Name, _slotNames[name]) = (name, _slotNames.Count);
            int bone = _slotBones[_slotNames[name]] = FindBone(plan.Bone);
            if (bone < 0) Report(name, $"there is no bone '{plan.Bone}'");
        }

        var skins = new List<Skin>();
        foreach ((string name, var slots) in _skins)
        {
            var skin = new Skin(name);
            skins.Add(skin);
            foreach ((string slot, var attachments) in slots)
            {
                if (FindSlot(slot, name) is not (>= 0 and var index)) continue;
                foreach ((string attachment, AttachmentPlan plan) in attachments)
                {
                    if (Make(slot, attachment, plan, _slotBones[index]) is { } made) skin.Add(made);
                }
            }
        }

        Skins = skins;
    }

    /// <summary>None where the file is wrong.</summary>
    private Attachment? Make(string slot, string name, AttachmentPlan plan, int bone)
    {
        // The number is given before anything can fail. An attachment that can't be made still has
        // one, so later references to it don't report it a second time as missing.
        if (!_numbers.TryGetValue((slot, name), out int number)) _numbers.Add((slot, name), number = _numbers.Count);
        if (bone < 0) return null;
        string region = plan.Region ?? name, place = $"{slot}/{name}";
        AtlasPage? page = _pages.Values.FirstOrDefault(page => page.Regions.ContainsKey(region));
        // Texture coordinates are divided by this size below. The negated form also turns away
        // NaN.
        if (page is null || !(page.Size.X > 0 && page.Size.Y > 0))
        {
            Report(place, page is null ? $"no page has a region '{region}'" : $"the page of '{region}' has no size");
            return null;
        }

        Rect picture = page.Regions[region];
        bool isMesh = plan.Points.Count > 0;
        List<MeshPoint> points = isMesh
            ? plan.Points
            : [new(0, 0), new(0, picture.Height), new(picture.Width, picture.Height), new(picture.Width, 0)];
        int[] triangles = isMesh ? [.. plan.Triangles] : [0, 1, 2, 0, 2, 3];
        // Each corner must be a valid index into the points, as the mesh later uses it unchecked
        // but for an offset. Four corners fail as well, since they don't make whole triangles.
        if (triangles.Length % 3 != 0 || Array.Exists(triangles, corner => corner < 0 || corner >= points.Count))
        {
            Report(place, "its triangles need three of its points each");
            return null;
        }

        // The middle of the picture is moved to the origin first, so that it turns and scales
        // around its middle. For a picture of 100 by 40, the corner (0, 0) starts from (-50, -20).
        // If a single point names bones, all points go through Bend.
        Matrix3x2 hanging = Matrix3x2.CreateTranslation(-picture.Size / 2) * SkeletonPose.Place(plan.At, plan.Rotation, plan.Scale);
        (Vector2[] places, Attachment.Pull[] pulls) = points.Exists(point => point.Bones is not null)
            ? Bend(points, hanging, bone, place)
            : ([.. points.Select(point => Vector2.Transform(point.Place, hanging))], []);
        return new Attachment(this, slot, name, page)
        {
            Number = number,
            Bone = bone,
            Points = places,
            Pulls = pulls,
            UVs = [.. points.Select(point => (picture.Min + point.Place) / page.Size)],
            Triangles = triangles,
        };
    }

    /// <summary>Hangs points on all bones that move them, so that in the setup each is where its picture is.</summary>
    private (Vector2[], Attachment.Pull[]) Bend(List<MeshPoint> points, Matrix3x2 hanging, int ownBone, string place)
    {
        var places = new List<Vector2>();
        var pulls = new List<Attachment.Pull>();
        for (int i = 0; i < points.Count; i++)
        {
            // Where the point is in the whole skeleton's setup. This needs a valid ownBone, which
            // Make has checked.
            Vector2 whole = Vector2.Transform(points[i].Place, hanging * _places[ownBone]);
            List<(int Bone, float Weight)> bones = [];
            foreach ((string name, float weight) in points[i].Bones ?? [])
            {
                if (FindBone(name) is >= 0 and var bone) bones.Add((bone, weight));
                else Report(place, $"there is no bone '{name}'");
            }

            float sum = bones.Sum(item => item.Weight);
            // Covers points without bones, with unknown ones only, or with weights that add up to
            // nothing: the slot's own bone moves them alone.
            if (!(sum > 0)) (bones, sum) = ([(ownBone, 1)], 1);
            foreach ((int bone, float weight) in bones)
            {
                // Places and pulls grow together, one for each bone of a point, so their indices
                // match each other and not the points. Weights of 1 and 3 become 0.25 and 0.75. A
                // bone scaled to 0 can't be inverted, and the point then sits at its origin.
                places.Add(Matrix3x2.Invert(_places[bone], out Matrix3x2 back) ? Vector2.Transform(whole, back) : default);
                pulls.Add(new Attachment.Pull(i, bone, weight / sum));
            }
        }

        return ([.. places], [.. pulls]);
    }

    /// <summary>Curves of bones say how far they are from the setup.</summary>
    private ValuePlace PlaceOf(BoneValue value, int bone)
    {
        float rest = Setup[value, bone];
        int index = Setup.IndexOf(value, bone);
        // A scale is a factor on the setup and the others are added to it: a setup scale of 2
        // gives (index, 0, 2), a setup rotation of 30 gives (index, 30, 1).
        return value is BoneValue.ScaleX or BoneValue.ScaleY ? new ValuePlace(index, 0, rest) : new ValuePlace(index, rest, 1);
    }

    private void Report(string place, string problem) => Log.Error($"Skeleton '{Name}', {place}: {problem}.");
}
