namespace Tovari;

/// <summary>Two values, equal member by member.</summary>
public record struct Pair<T1, T2>(T1 t1, T2 t2)
{
    public T1 t1 = t1;
    public T2 t2 = t2;

    public override readonly string ToString() => $"[{t1}, {t2}]";
}
