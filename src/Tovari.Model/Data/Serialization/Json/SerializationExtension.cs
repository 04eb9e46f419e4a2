using System.Runtime.Serialization;
using Newtonsoft.Json.Linq;

namespace Tovari;

public static class SerializationExtension
{
    /// <summary>Returns the integer with this name. Logs a warning and returns the default value if it is missing or invalid.</summary>
    public static int GetIntSafe(this SerializationInfo info, string name, int defValue)
    {
        try
        {
            return info.GetValue(name, typeof(object)) switch
            {
                int number => number,
                JValue { Value: long number } => checked((int)number),
                _ => throw new SerializationException($"{name} isn't an integer"),
            };
        }
        catch (Exception error) when (error is SerializationException or OverflowException)
        {
            LogService.LogWarning($"Problem when deserializing int {error.Message} -- defaulting to {defValue}");
            return defValue;
        }
    }
}
