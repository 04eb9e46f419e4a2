namespace Tovari;

/// <summary>Converts integers to members of T. A number without a member is kept as it is.</summary>
public static class EnumConverter<T> where T : struct, Enum
{
    public static T Convert(long value) => (T)Enum.ToObject(typeof(T), value);
}
