/*
 * Builds a script context with a lamp and its guests, and generates the menu below this object
 * from it and from a layout file. The lamp's values live in fields that are also put into the
 * context, so the menu, Pour and the computed entries all work on the same state.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Praxel;
using Stage;

namespace Gallery;

/// <summary>A small world for the developer menu on the same object.</summary>
internal sealed class MenuShow : ScriptBehaviour
{
    private readonly GetterSetter<int> _oil = Value(12);
    private readonly GetterSetter<float> _brightness = Value(1f);
    private readonly GetterSetter<bool> _isLit = Value(true);
    private readonly List<string> _log = ["The lamp was lit as soon as it was dark, and burned all night while the guests came and went."];

    /// <summary>
    /// Passing false for lights leaves the lamp as it is; it never puts it out.
    /// </summary>
    public void Pour(int amount, bool lights)
    {
        _oil.Set(_oil.Get() + amount);
        if (lights) _isLit.Set(true);
        _log.Add($"{amount} more oil.");
    }

    protected override void WhenStarted()
    {
        var reader = new JSONReader(path => Engine.Current.Assets.ReadBuiltInText(path)!);
        object? data = reader.GetDataFromFile("gallery/parts/menu-widgets");
        SceneObject.GetBelow<MenuWidget>()!.GenerateDebugMenu(new SetupMenuData(data, new ScriptAPI(BuildWorld()), reader));
    }

    /// <summary>
    /// Both lambdas capture the parameter, which thereby becomes the storage: each call makes a
    /// separate variable.
    /// </summary>
    private static GetterSetter<T> Value<T>(T value) => new(() => value, next => value = next, "UX", strictSet: true);

    private Context BuildWorld()
    {
        // The reach is computed at each reading: 12 oil at brightness 1 gives 12 while lit,
        // otherwise 0.
        Context lamp = Context.Create().Set("oil", _oil).Set("brightness", _brightness).Set("is_lit", _isLit).Set("owner", Value("Ada"))
            .SetGetter("reach", () => _isLit ? _oil * _brightness : 0).SetFunction("pour", Pour);
        string[] names = ["Ada", "Bela", "Chris"];
        // Coins come from the name's length, so Ada has 3 and Chris 5. Seats are true where row
        // and seat are equal, so row 1 is false, true, false.
        return Context.Create().Set("lamp", lamp).Set("names", names)
            .Set("guests", names.Select(name => new Dictionary<string, object?> { ["name"] = Value(name), ["coins"] = Value(name.Length) }).ToArray())
            .Set("rows", new[] { 0, 1, 2 })
            .Set("seats", Enumerable.Range(0, 3).Select(row => Enumerable.Range(0, 3).Select(seat => Value(row == seat)).ToArray()).ToArray())
            .SetGetter("log", () => string.Join('\n', _log))
            .SetGetter("about", () => new Dictionary<string, string> { ["Oil"] = $"{_oil.Get()}", ["Lit"] = _isLit ? "yes" : "no" });
    }
}
