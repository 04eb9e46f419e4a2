using System.Runtime.Serialization;
using Newtonsoft.Json.Linq;

namespace Tovari;

public static class SerializationExtension
{
    /// <summary>One of the values that a type has named itself. A missing or unfitting one gives the default and a warning.</summary>
    public static int GetIntSafe(this SerializationInfo info, string name, int defValue)
    {
        try
        {
            return info.GetValue(name, typeof(object)) switch
            {
                int number => number,
                JValue { Value: long number } => checked((int)number),
                _ => throw new SerializationException($"{name} is no integer"),
            };
        }
        catch (Exception error) when (error is SerializationException or OverflowException)
        {
            LogService.LogWarning($"Problem when deserializing int {error.Message} -- defaulting to {defValue}");
            return defValue;
        }
    }
}
