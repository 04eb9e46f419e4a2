using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tovari;

public static partial class SerializeUtils
{
    /// <summary>
    /// Converts a deserialized value to the type that the caller expects. Returns false and the default if the value is null or there is no
    /// conversion between the types, and throws if the conversion fails.
    /// </summary>
    public static bool TryCleanup<T>(object? obj, out T? output)
    {
        switch (obj)
        {
            case T value:
                output = value;
                return true;
            case JToken tree:
                output = GetObject<T>(tree);
                return true;
            case string name when typeof(T).IsEnum:
                output = (T)Enum.Parse(typeof(T), name);
                return true;
            case string date when (Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T)) == typeof(DateTime):
                output = GetObject<T>(date);
                return true;
            case long number when CanConvertFromLong(typeof(T)):
                output = (T)Convert.ChangeType(number, typeof(T));
                return true;
            case Table:
                LogService.LogWarning("Maybe TableIndex setting miss...");
                break;
        }
        output = default;
        return false;
    }

    public static T? SafeTryCleanup<T>(object? obj)
    {
        try
        {
            TryCleanup<T>(obj, out var output);
            return output;
        }
        catch (Exception error)
        {
            LogService.LogWarning($"{obj?.GetType().Name} as {typeof(T).Name}");
            // Doesn't log the error message, because it may contain the value.
            LogService.LogWarning("SafeTryCleanup::Result: " + error.GetType().Name);
            return default;
        }
    }

    public static T? GetObject<T>(JToken token) => token.ToObject<T>(JsonSerializer.Create(deserializeSettings));

    /// <summary>Integers are deserialized as long if their type is unknown.</summary>
    private static bool CanConvertFromLong(Type type) => Type.GetTypeCode(type)
        is TypeCode.Int16 or TypeCode.UInt16 or TypeCode.Int32 or TypeCode.UInt32 or TypeCode.UInt64;
}
