using System.Globalization;
using System.Runtime.CompilerServices;

namespace Stage.Tests;

/// <summary>Tests run alike on every machine, also where people write "0,5" and speak German.</summary>
internal static class NeutralCulture
{
    [ModuleInitializer]
    internal static void Choose() =>
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
}
