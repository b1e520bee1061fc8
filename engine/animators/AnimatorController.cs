using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>The states of an animated object, and the ways between them.</summary>
public sealed class AnimatorController : DataAsset, IReadFromData
{
    public List<AnimatorParameter> Parameters = [];

    /// <summary>From the bottom up.</summary>
    public List<LayerPlan> Layers = [];

    /// <summary>The place of a parameter by the hash of its name.</summary>
    internal Dictionary<int, int> Places => field ??= Parameters.Index().ToDictionary(item => item.Item.Hash, item => item.Index);

    /// <summary>What is wrong in the file is left out, and the rest plays.</summary>
    void IReadFromData.WhenRead()
    {
        foreach (LayerPlan layer in Layers) layer.Connect(this);
    }

    /// <summary>Its place in the list, or -1.</summary>
    internal int FindParameter(string name, string place)
    {
        int index = Parameters.FindIndex(parameter => parameter.Name == name);
        if (index < 0) Report(place, $"there is no parameter '{name}'");
        return index;
    }

    internal StatePlan? FindState(string name, LayerPlan layer, string place)
    {
        if (layer.States.TryGetValue(name, out StatePlan? state)) return state;
        Report(place, $"there is no state '{name}'");
        return null;
    }

    internal void Report(string place, string problem) => Log.Error($"Animator controller '{Name}', {place}: {problem}.");
}
