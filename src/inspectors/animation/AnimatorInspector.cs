using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>An animator as scripts see it: layers by the script form of their names, and the parameters that steer it.</summary>
public sealed class AnimatorInspector(Animator? animator) : BehaviourInspector(animator)
{
    private static readonly ScriptMembers<AnimatorInspector> _members = new ScriptMembers<AnimatorInspector>(CommonMembers)
        .Value("layers", it => it.Layers)
        .Kept("params", it => new AnimParamsInspector(it.Animator))
        .Kept("runtime_animator_controller", it => it.Animator.Expose(a => a.Controller, (a, controller) => a.Controller = controller))
        .Kept("speed", it => it.Animator.Expose(animator => animator.Speed, (animator, speed) => animator.Speed = speed));

    private (AnimatorController? Controller, Dictionary<string, LayerInspector> Map) _layers = (null, []);

    protected override ScriptMembers Members => _members;

    private Animator? Animator => (Animator?)Value;

    private Dictionary<string, LayerInspector> Layers
    {
        get
        {
            if (Animator?.Controller is { } controller && controller != _layers.Controller) _layers = (controller, MapLayers(Animator));
            return _layers.Map;
        }
    }

    /// <summary>Finds a layer.</summary>
    public bool TryGet(object? key, out LayerInspector? result)
    {
        result = null;
        return ScriptConvert.TryConvert(key, out string? name) && name is not null && Layers.TryGetValue(name, out result);
    }

    private static Dictionary<string, LayerInspector> MapLayers(Animator animator)
    {
        var map = new Dictionary<string, LayerInspector>(animator.Layers.Count);
        for (int i = 0; i < animator.Layers.Count; i++)
        {
            string name = animator.Layers[i].Name, key = new string([.. name.Where(IsWordCharacter)]).Scriptify();
            if (!map.TryAdd(key, new LayerInspector(animator, i)))
                Log.Warning($"Scripts can't reach the layer '{name}' of '{animator.Name}': another one is called {key} already.");
        }

        return map;

        static bool IsWordCharacter(char character) =>
            char.IsLetterOrDigit(character) || char.GetUnicodeCategory(character) == System.Globalization.UnicodeCategory.ConnectorPunctuation;
    }

    /// <summary>A layer of an animator.</summary>
    public sealed class LayerInspector(Animator animator, int index) : Inspector<Animator>(animator)
    {
        private static readonly ScriptMembers<LayerInspector> _members = new ScriptMembers<LayerInspector>()
            .Kept("weight", it => it.Value.Expose(_ => it.Layer?.Weight ?? 0, (_, weight) => it.SetWeight(weight)))
            .Value("transitioning", it => it.Layer?.IsInTransition ?? false)
            .Function("is_in_state", it => it.IsInState);

        protected override ScriptMembers Members => _members;

        /// <summary>The layer at that index; null where another controller has fewer of them.</summary>
        private AnimatorLayer? Layer => Value.IsAlive && index < Value.Layers.Count ? Value.Layers[index] : null;

        /// <summary>By the short name of the state, or its full path.</summary>
        public bool IsInState(string name) => Layer?.State.Is(name) ?? false;

        private void SetWeight(float weight)
        {
            if (Layer is { } layer) layer.Weight = weight;
        }
    }

    /// <summary>The parameters of an animator by their kinds and names.</summary>
    public sealed class AnimParamsInspector : Inspector<Animator>
    {
        private static readonly ScriptMembers<AnimParamsInspector> _members = new ScriptMembers<AnimParamsInspector>()
            .Kept("bools", it => it.Index(ParameterKind.Bool, it.Value.GetBool, it.Value.SetBool))
            .Kept("floats", it => it.Index(ParameterKind.Float, it.Value.GetFloat, it.Value.SetFloat))
            .Kept("ints", it => it.Index(ParameterKind.Int, it.Value.GetInt, it.Value.SetInt))
            // Firing a trigger that is set already counts, too.
            .Kept("triggers", it => it.Index(ParameterKind.Trigger, static _ => false, it.Value.SetBool, strict: false));

        private (AnimatorController? Controller, HashSet<(ParameterKind, string)> Names) _known = (null, []);

        public AnimParamsInspector(Animator? animator_) : base(animator_!) => ArgumentNullException.ThrowIfNull(animator_);

        protected override ScriptMembers Members => _members;

        public bool Exists(ParameterKind type, string name)
        {
            if (Value.Controller is not { } controller) return false;
            if (_known.Controller != controller) _known = (controller, [.. controller.Parameters.Select(p => (p.Type, p.Name))]);
            return _known.Names.Contains((type, name));
        }

        private ValueIndex<T> Index<T>(ParameterKind type, Func<ParameterKey, T> get, Action<ParameterKey, T> set, bool strict = true) =>
            new(name => Exists(type, name), name => get(name), (name, value) => set(name, value), strict);
    }
}

/// <summary>A parameter that an animator's controller declares, as scripts see it.</summary>
public sealed class AnimatorControllerParameterInspector(AnimatorParameter parameter) : Inspector<AnimatorParameter>(parameter)
{
    private static readonly ScriptMembers<AnimatorControllerParameterInspector> _members =
        new ScriptMembers<AnimatorControllerParameterInspector>()
            .Value("name", it => it.Value.Name)
            .Value("type", it => it.Value.Type);

    protected override ScriptMembers Members => _members;
}
