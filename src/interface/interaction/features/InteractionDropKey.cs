using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>Says which dragged objects a target takes, and which it refuses. All others pass it by.</summary>
public class InteractionDropKey : DataAsset
{
    private readonly List<InteractionDropKey> _flatInclude = [], _flatInvalid = [];

    /// <summary>Keys that fit as this one does, with all that they include.</summary>
    [Authored]
    public List<InteractionDropKey> Include { get; set; } = [];

    /// <summary>Keys that are refused, with all that they include.</summary>
    [Authored]
    public List<InteractionDropKey> Invalid { get; set; } = [];

    /// <summary>Two absent keys fit.</summary>
    /// <param name="key">The dragged object's key.</param>
    /// <param name="slot">The target's key.</param>
    public static bool CompareMatch(InteractionDropKey? key, InteractionDropKey? slot) =>
        key == slot || slot is not null && key is not null && slot.IsMatch(key);

    /// <inheritdoc cref="CompareMatch"/>
    public static bool CompareInvalid(InteractionDropKey? key, InteractionDropKey? slot) =>
        key != slot && key is not null && slot is not null && slot.IsInvalid(key);

    /// <summary>Gathers the keys before each answer, so that changes of the lists count at once.</summary>
    public void Init()
    {
        _flatInclude.Clear();
        _flatInvalid.Clear();
        Gather(Include, _flatInclude);
        Gather(Invalid, _flatInvalid);
    }

    public bool IsMatch(InteractionDropKey dropKey)
    {
        Init();
        return dropKey == this || _flatInclude.Contains(dropKey);
    }

    public bool IsInvalid(InteractionDropKey dropKey)
    {
        Init();
        return _flatInvalid.Contains(dropKey);
    }

    /// <summary>Keys may include each other in circles. None says anything about itself.</summary>
    private void Gather(List<InteractionDropKey> keys, List<InteractionDropKey> flat)
    {
        foreach (InteractionDropKey key in keys)
        {
            if (key == this || flat.Contains(key)) continue;
            flat.Add(key);
            Gather(key.Include, flat);
        }
    }
}
