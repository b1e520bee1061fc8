namespace CV.Praxel;

/// <summary>The latest values of a measurement, in a fixed number of slots.</summary>
public class ProfilingSamples<T>(int historySize)
{
    private readonly T[] _sampleHistory = new T[historySize];
    private int _sampleIndex;
    private int _storedValueCount;

    /// <summary>The value in a slot. Slots aren't in the order of age.</summary>
    public T this[int slot] { get => _sampleHistory[slot]; set => _sampleHistory[slot] = value; }

    /// <summary>Takes the place of the oldest value once all slots are filled.</summary>
    public void AddValue(T value)
    {
        _sampleHistory[_sampleIndex] = value;
        _sampleIndex = (_sampleIndex + 1) % _sampleHistory.Length;
        if (_storedValueCount < _sampleHistory.Length) _storedValueCount++;
    }

    /// <summary>All slots. The first ones are filled first.</summary>
    public T[] GetSamples() => _sampleHistory;

    public int GetStoredValueCount() => _storedValueCount;
}
