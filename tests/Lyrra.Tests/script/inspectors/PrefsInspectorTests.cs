using CV.Core;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Script;

public class PrefsInspectorTests : EngineTest
{
    [Fact]
    public void Scripts_read_and_set_preferences_by_type_and_key()
    {
        IPrefs prefs = CVPlayerPrefs.Instance;
        IScriptInspectable view = ((object)prefs).AsScriptInspectable()!, numbers = view.ScriptInspect<IScriptInspectable>("int")!;
        Rows.AreEqual(
            (0, numbers.ScriptGet("x").UnwrapGettable()), (null, view.ScriptInspect("string", "x").UnwrapGettable()),
            (false, prefs.Has("x")), (false, view.ScriptTryGet("Int", out _)),
            (true, numbers.ScriptSet("x", "5")), (5, prefs.Get("x", 0)));

        object? value = numbers.ScriptGet("x");
        Assert.Same(value, numbers.ScriptGet("x"));
        prefs.Delete(["x"]);
        Assert.Equal(0, numbers.ScriptGetAs<int>("x"));
    }
}
