using System.Collections;

namespace Tovari;

/// <summary>Lets a range loop walk a copy of a cursor over units without allocating.</summary>
public readonly struct UnitEnumeratorCarrier<T>(T e) : IEnumerable<Unit> where T : IEnumerator<Unit>
{
    public T GetEnumerator() => e;

    IEnumerator<Unit> IEnumerable<Unit>.GetEnumerator() => e;

    IEnumerator IEnumerable.GetEnumerator() => e;
}
