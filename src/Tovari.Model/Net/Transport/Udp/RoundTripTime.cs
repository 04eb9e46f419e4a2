namespace Tovari;

/// <summary>
/// An estimate of how long the peer takes to answer, in milliseconds. A single measurement changes it by about a quarter at most, because some
/// measurements are too long: if an answer gets lost, they include the wait for its repetition.
/// </summary>
internal struct RoundTripTime(int initialValue)
{
    private const int MAX_VALUE = 2000;

    public int Value { get; private set; } = initialValue;

    public void AddMeasurement(long time)
    {
        if (time > Value)
            Increase();
        else
            Value -= Value / (time < Value / 2 ? 4 : 8);
    }

    public void Increase() => Value = Math.Min(Value + Value / 4 + 1, MAX_VALUE);
}
