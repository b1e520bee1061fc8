using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Lights its flame after a while, where there is oil left.</summary>
internal sealed class DemoLantern : ScriptBehaviour
{
    [Authored] private SceneObject? _flame = null;
    [Authored] private DemoOil? _oil = null;
    [Authored] private float _delay = 0;

    public SceneEvent<string> OnLit = new();

    protected override void WhenStarted() => CallAfter(nameof(Light), _delay);

    private void Light()
    {
        if (_oil is not { Amount: > 0 } || _flame is null) return;
        _oil.Amount--;
        _flame.SetActive(true);
        OnLit.Raise($"{Name} is lit by its {_flame.Name}; there is oil for {_oil.Amount} more");
    }
}
