using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>What lanterns burn.</summary>
internal sealed class DemoOil : DataAsset
{
    public int Amount;
}
