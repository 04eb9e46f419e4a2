namespace Tovari;

/// <summary>Turns the integers of messages into members of T; a number without a member is kept as it is.</summary>
public static class EnumConverter<T> where T : struct, Enum
{
    public static T Convert(long value) => (T)Enum.ToObject(typeof(T), value);
}
