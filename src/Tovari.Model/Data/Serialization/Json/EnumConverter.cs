namespace Tovari;

/// <summary>Converts integers to T, including numbers for which T has no member.</summary>
public static class EnumConverter<T> where T : struct, Enum
{
    public static T Convert(long value) => (T)Enum.ToObject(typeof(T), value);
}
