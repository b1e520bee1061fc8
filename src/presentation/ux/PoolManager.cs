namespace CV.Praxel;

/// <summary>Wants to be as new when its object goes back to a pool.</summary>
public interface IResetOnPool
{
    void Reset();
}
