using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>The oil that lanterns burn.</summary>
internal sealed class DemoOil : DataAsset
{
    public int Amount;
}
