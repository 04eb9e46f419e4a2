/*
 * Groups two or three values with equality by value; the explicit mutable fields take the place of
 * the records' generated properties.
 */
namespace Tovari;

public record struct Pair<T1, T2>(T1 t1, T2 t2)
{
    public T1 t1 = t1;
    public T2 t2 = t2;

    public override readonly string ToString() => $"[{t1}, {t2}]";
}

public record struct Pair3<T1, T2, T3>(T1 t1, T2 t2, T3 t3)
{
    public T1 t1 = t1;
    public T2 t2 = t2;
    public T3 t3 = t3;

    public override readonly string ToString() => $"[{t1}, {t2}, {t3}]";
}
