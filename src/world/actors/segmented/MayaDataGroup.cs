using CV.Engine;
using Stage;

namespace CV.MayaSkinData;

/// <summary>Records for modelled characters. The name of the asset begins their keys.</summary>
public abstract class MayaDataGroup : DataAsset, IStringOptions
{
    public virtual string[]? GetDropdownOptions(string key) => null;
}
