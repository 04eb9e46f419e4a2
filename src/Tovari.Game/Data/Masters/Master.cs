namespace Tovari;

/// <summary>All master records of type T by id.</summary>
public static partial class Master<T> where T : class
{
    public static T? GetOrDefault(int id) => throw new NotImplementedException();
}
