namespace Tovari;

/// <summary>
/// How long the peer takes to answer, in milliseconds. It follows what is measured in steps, however far away that is: where answers
/// get lost, some of the measures belong to what came in their place.
/// </summary>
internal struct AnswerTime(int guess)
{
    private const int MAX = 2000;

    public int Value { get; private set; } = guess;

    public void Measure(long time)
    {
        if (time > Value)
            Lengthen();
        else
            Value -= Value / (time < Value / 2 ? 4 : 8);
    }

    public void Lengthen() => Value = Math.Min(Value + Value / 4 + 1, MAX);
}
