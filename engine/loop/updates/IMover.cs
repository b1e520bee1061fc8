namespace Stage;

/// <summary>Something that moves objects once a frame.</summary>
internal interface IMover
{
    void Move();
}
