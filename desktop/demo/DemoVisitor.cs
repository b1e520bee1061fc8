using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Greets when it comes, and is heard when it goes.</summary>
internal sealed class DemoVisitor : ScriptBehaviour
{
    private DemoPrinter? _printer;

    protected override void WhenStarted()
    {
        _printer = Engine.Current.Scenes.Find("Stage")?.Get<DemoPrinter>();
        _printer?.Print(Engine.Current.Localizer.GetText("demo/texts", "visitor", 3));
    }

    protected override void WhenDestroyed() => _printer?.Print($"{Name} has gone");
}
