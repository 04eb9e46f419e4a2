/*
 * Holds two mutable public fields, which the record's generated equality and hashing both use.
 */
namespace Tovari;

public record struct Pair<T1, T2>
{
    public T1 t1;
    public T2 t2;

    public Pair(T1 t1, T2 t2)
    {
        this.t1 = t1;
        this.t2 = t2;
    }

    public override readonly string ToString() => "[" + t1 + ", " + t2 + "]";
}
