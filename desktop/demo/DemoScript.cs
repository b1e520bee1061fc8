using System.Collections.Generic;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;

namespace Lyrra.Desktop.Demo;

/// <summary>
/// Plays a script: an expression that is evaluated in each frame. It finds the objects below this one by their names, and sets what it
/// finds there.
/// </summary>
internal class DemoScript : ScriptBehaviour
{
    [Authored] private string _script = "";

    private readonly List<string> _errors = [];
    private Expression? _play;
    private Context? _scope;

    protected override void WhenStarted()
    {
        _play = CVDeserializer.Deserialize<Expression>(Engine.Current.Assets.ReadBuiltIn(_script), SerializableTypes.Instance);
        _scope = CreateScope()
            .SetGetter("time", () => Time.Now)
            .Set("render_settings", new RenderSettingsInspector(Camera.Main))
            .SetFunction("set", Assign, evaluateArgs: false);
    }

    protected override void EachFrame()
    {
        if (_play is null || _play.TryEvaluateAs<object>(_scope, out _, _errors)) return;
        Log.Error(string.Join('\n', _errors));
        _play = null;
    }

    protected virtual Context CreateScope() => Context.Create(ScriptFunctions.Context, SceneObject);

    private static void Assign(IScriptInspectable? scope, Expression target, Expression value) =>
        ((ISettable)target.Evaluate(scope)!).Set(value.Evaluate(scope));
}
