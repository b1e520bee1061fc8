using System.Collections.Generic;
using CV.Core;

namespace Lyrra.Tests.Simulation;

/// <summary>Notes the argument of each notification; null where there is none.</summary>
internal sealed class Ear : List<object?>
{
    public Ear(IBindable bindable) : this(bindable.OnChange!)
    {
    }

    public Ear(WeakEvent change) => change.Add<object?>(Add);
}
