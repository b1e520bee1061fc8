namespace CV.Core;

public interface IWeak
{
    bool IsAlive { get; }
}
