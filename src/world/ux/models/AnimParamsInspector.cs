/*
 * Lets scripts reach an animator's parameters in two steps: a first key picks the kind, a second
 * the parameter's name. The first gives a ParamsIndex bound to the parent's setter and getter for
 * that kind, the second a GetterSetter, but only if the animator's present controller has such a
 * parameter. The parent is asked for its animator at each lookup by name, so a controller that is
 * swapped later is taken into account.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Stage.Animation;

namespace CV.Praxel;

public partial class ScriptableUXObject
{
    /// <summary>The parameters of an object's animator as values, by their kinds and names. What scripts write goes through the object.</summary>
    public class AnimParamsInspector(ScriptableUXObject parent) : IScriptInspectable
    {
        /// <summary>
        /// Triggers alone pass false for strict, so that setting one takes effect even if it
        /// already reads as set.
        /// </summary>
        private static readonly ScriptMembers<AnimParamsInspector> _members = new ScriptMembers<AnimParamsInspector>()
            .Kept("bools", it => it.Index(ParameterKind.Bool, it._parent.SetBool, it._parent.GetBool))
            .Kept("floats", it => it.Index(ParameterKind.Float, it._parent.SetFloat, it._parent.GetFloat))
            .Kept("ints", it => it.Index(ParameterKind.Int, it._parent.SetInteger, it._parent.GetInteger))
            .Kept("triggers", it => it.Index(ParameterKind.Trigger, it._parent.SetTrigger, it._parent.GetTrigger, false));

        private readonly ScriptableUXObject _parent = parent;

        /// <summary>The parameters of each controller, by its number.</summary>
        private readonly Dictionary<int, HashSet<(ParameterKind Kind, string Name)>> _known = [];

        private object?[]? _kept;

        public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, ref _kept, key, out result);

        private ParamsIndex<T> Index<T>(ParameterKind kind, Action<string, T> set, Func<string, T> get, bool strict = true) =>
            new(name => Exists(kind, name), set, get, strict);

        private bool Exists(ParameterKind kind, string name)
        {
            // Without an animator no name exists. Nothing is stored then, so an animator that
            // comes later is still looked at.
            if (_parent.Animator is not { } animator) return false;
            int controller = animator.Controller?.Id ?? 0;
            // Parameters are listed once per controller number, with 0 for no controller; going
            // back to an earlier controller reuses its set.
            if (!_known.TryGetValue(controller, out HashSet<(ParameterKind, string)>? names))
                _known.Add(controller, names = [.. animator.Parameters.Select(static parameter => (parameter.Type, parameter.Name))]);
            // Kind and name must both fit: a float called "speed" isn't found among the bools.
            return names.Contains((kind, name));
        }

        /// <summary>The parameters of one kind.</summary>
        /// <param name="strictSet">Whether a value that is there already changes nothing.</param>
        public class ParamsIndex<T>(Func<string, bool> exists_, Action<string, T> set_, Func<string, T> get_, bool strictSet) : IScriptInspectable
        {
            private readonly Func<string, bool> _exists = exists_ ?? throw new ArgumentNullException(nameof(exists_));
            private readonly Action<string, T> _set = set_ ?? throw new ArgumentNullException(nameof(set_));
            private readonly Func<string, T> _get = get_ ?? throw new ArgumentNullException(nameof(get_));
            private readonly Dictionary<string, GetterSetter<T>> _cache = [];

            public bool ScriptTryGet(object? key, out object? result)
            {
                result = null;
                // Existence is checked before the cache, since a name cached under one controller
                // may be missing in the next.
                if (!ScriptConvert.TryConvert(key, out string? name) || name is null || !_exists(name)) return false;
                if (!_cache.TryGetValue(name, out GetterSetter<T>? value))
                    _cache.Add(name, value = new GetterSetter<T>(() => _get(name), v => _set(name, v), "UX", strictSet));
                result = value;
                return true;
            }
        }
    }
}
