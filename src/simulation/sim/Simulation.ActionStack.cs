using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

public partial class Simulation
{
    /// <summary>The actions that are under way, each within the one before it.</summary>
    public class SimActionStack : IScriptInspectable
    {
        private readonly List<SimAction> _actions;
        private string? _text;

        public SimActionStack() : this([])
        {
        }

        private SimActionStack(List<SimAction> actions) => _actions = actions;

        public int Count => _actions.Count;

        /// <summary>Below zero it counts from the end. Null out of range.</summary>
        public SimAction? this[int index] => _actions.ElementAtOrDefault(index < 0 ? index + Count : index);

        /// <summary>The last one of that name. Null when there is none.</summary>
        public SimAction? this[string name] => _actions.FindLast(action => action.Name == name);

        public void Push(SimAction action)
        {
            _actions.Add(action);
            _text = null;
        }

        public void Pop()
        {
            _actions.RemoveAt(Count - 1);
            _text = null;
        }

        public SimActionStack Snapshot() => new([.. _actions]);

        public bool ScriptTryGet(object? key, out object? result)
        {
            result = null;
            if (key.IsNumeric() && ScriptConvert.TryConvert(key, out int index))
            {
                result = this[index];
                return true;
            }
            if (ScriptConvert.TryConvert(key, out string? name) && name is not null) result = this[name];
            return result is not null;
        }

        public override string ToString() => _text ??= string.Join(" -> ", _actions.Select(Describe));

        /// <summary>The action's owner and its name, with a star if that isn't the name of its definition.</summary>
        private static string Describe(SimAction action)
        {
            string? name = action.Proto is { } proto && proto.Name != action.Name ? "*" + action.Name : action.Name;
            Context? context = action.Context;
            string? owner = context.ScriptGetOrDefault<object>("this").ScriptGetOrDefault<string>("script_name")
                ?? context.ScriptGetOrDefault<object>("sim").ScriptGetOrDefault<object>("context").ScriptGetOrDefault<string>("context_name");
            return owner is null ? name ?? "" : $"{owner}.{name}";
        }
    }
}
