using System.Collections;
using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Changes the language, and lets a visitor come and go.</summary>
internal sealed class DemoDirector : ScriptBehaviour
{
    [Authored] private string _visitor = "";
    [Authored] private string _secondLanguage = "";

    protected override void WhenStarted() => StartRoutine(Direct());

    private IEnumerator Direct()
    {
        var printer = SceneObject.Get<DemoPrinter>()!;
        Engine engine = Engine.Current;
        yield return Wait.Seconds(0.75f);
        Operation<Scene> visit = engine.Scenes.Load(_visitor, additive: true);
        yield return visit;
        yield return Wait.Seconds(0.25f);
        if (engine.Localizer.Find(_secondLanguage) is { } language) engine.Localizer.Selected = language;
        yield return Wait.Seconds(0.25f);
        if (visit.Result is { } scene) yield return engine.Scenes.Unload(scene);
        printer.Print($"{engine.Scenes.Loaded.Count} scene is left");
    }
}
