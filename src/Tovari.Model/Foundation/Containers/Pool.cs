namespace Tovari;

/// <summary>A pool of reusable objects of one type. <see cref="Initialize"/> must be called first.</summary>
public static class Pool<T> where T : new()
{
    public static Queue<T>? Data { get; private set; }

    public static void Initialize(int amount)
    {
        Data = new Queue<T>();
        for (var i = 0; i < amount; i++)
            Data.Enqueue(new T());
    }

    public static T Get() => Data!.TryDequeue(out var free) ? free : new T();

    public static void Free(T elem) => Data!.Enqueue(elem);
}
