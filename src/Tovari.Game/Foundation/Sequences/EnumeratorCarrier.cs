namespace Tovari;

/// <summary>Lets a range loop walk a copy of a cursor value without allocating.</summary>
public readonly struct EnumeratorCarrier<T, U>(T e) where T : IEnumerator<U>
{
    public T GetEnumerator() => e;
}
