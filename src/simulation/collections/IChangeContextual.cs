using CV.Core;

namespace CV.Ivra;

/// <summary>Holds values whose change effects run in a scope that the owner gives.</summary>
public interface IChangeContextual
{
    void SetOnChangeContext(IScriptInspectable? context_);
}
