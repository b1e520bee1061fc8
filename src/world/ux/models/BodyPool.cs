using System.Collections.Generic;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>Bodies of former objects, inactive, for later objects of the same model. The first to come back is the first to be used.</summary>
internal sealed class BodyPool
{
    private static readonly PerEngine<BodyPool> _current = new(static () => new BodyPool());

    private readonly Dictionary<string, Queue<PooledBody>> _idle = [];
    private SceneObject? _holder;

    // Another story can have another model under the same address.
    static BodyPool() => GameProtoData.ProtoDataChanged += static () =>
    {
        if (Stage.Engine.Running is not null) Current.Clear();
    };

    public static BodyPool Current => _current.Current;

    /// <summary>Holds all pooled bodies, also those that are in use.</summary>
    public Transform Holder => (_holder is { IsAlive: true } ? _holder : _holder = new SceneObject("POOL:ScriptableUXObject")).Transform;

    public bool TryTake(string model, out PooledBody taken)
    {
        if (_idle.TryGetValue(model, out Queue<PooledBody>? idle))
        {
            while (idle.TryDequeue(out taken))
            {
                if (taken.Object.IsAlive) return true;
            }
        }
        taken = default;
        return false;
    }

    /// <summary>Takes a body back, which is inactive from here on.</summary>
    public void Give(string model, PooledBody body)
    {
        if (!body.Object.IsAlive) return;
        body.Object.SetActive(false);
        body.Object.Transform.SetParent(Holder, keepWorld: false);
        if (!_idle.TryGetValue(model, out Queue<PooledBody>? idle)) _idle.Add(model, idle = []);
        idle.Enqueue(body);
    }

    private void Clear()
    {
        foreach (Queue<PooledBody> idle in _idle.Values)
        {
            foreach (PooledBody body in idle) body.Object.Destroy();
        }
        _idle.Clear();
    }
}

/// <param name="CarriesScale">Whether the root has the model's scale, and not a part below it.</param>
internal readonly record struct PooledBody(SceneObject Object, bool CarriesScale);
