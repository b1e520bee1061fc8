namespace CV.Core;

public static class GettableHelperExtensions
{
    /// <summary>Follows gettables to the plain value behind them.</summary>
    public static object? UnwrapGettable(this object? this_)
    {
        while (this_ is IGettable gettable) this_ = gettable.Get();
        return this_;
    }
}
