using System.Runtime.Serialization;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>
/// Serializes and deserializes objects. A serialized object consists of the length of its body and the body: a binary record if the class
/// supports it, otherwise JSON with type names (<see cref="WireTypeAttribute"/>).
/// </summary>
public static partial class SerializeUtils
{
    /// <summary>Maximum length that readers accept, in bytes. Prevents a damaged or malicious length from filling the memory.</summary>
    public const int MaxBodyLength = 64 * 1024 * 1024;

    private const string ReadFailureMessage = "Deserialize::Failed to read data!";

    public static void Serialize(Stream stream, object? obj)
    {
        var body = SerializeBody(obj);
        WriteVarInt(stream, body.Length);
        stream.Write(body);
    }

    public static bool SerializeObject(Stream stream, object? obj)
    {
        try
        {
            Serialize(stream, obj);
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning("Failed to serialize. Reason: " + error.Message);
            return false;
        }
    }

    /// <summary>Returns null if null was serialized, and for a record with an unknown identifier.</summary>
    public static object? Deserialize(Stream stream)
    {
        byte[] body;
        try
        {
            body = stream.ReadBytes(ReadVarInt(stream), MaxBodyLength);
        }
        catch (EndOfStreamException error)
        {
            throw new EndOfStreamException(ReadFailureMessage, error);
        }
        try
        {
            return IsRecord(body) ? ReadRecord(body) : ReadJson(body);
        }
        catch (Exception error)
        {
            // Doesn't log the body, because it may contain a credential.
            LogService.LogWarning($"Failed to deserialize big json! Length = {body.Length}, exception: {error.Message}");
            throw;
        }
    }

    public static bool DeserializeObject<T>(Stream stream, out T? obj)
    {
        try
        {
            var value = Deserialize(stream);
            // Lists are serialized without a type name.
            obj = value is T result ? result
                : value is JArray list && typeof(T).IsArray ? GetObject<T>(list)
                : throw new InvalidDataException($"Expected {typeof(T).Name}, got {value?.GetType().Name ?? "null"}");
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning("Failed to deserialize. Reason: " + error.Message);
            obj = default;
            return false;
        }
    }

    public static byte[] GetByteArray(object? obj)
    {
        using var stream = new MemoryStream();
        Serialize(stream, obj);
        return stream.ToArray();
    }

    public static T? GetObject<T>(byte[] array) => SafeTryCleanup<T>(GetObjectInternal(array));

    public static object? GetObjectInternal(byte[] array) => Deserialize(new MemoryStream(array));

    private static ReadOnlySpan<byte> SerializeBody(object? obj)
    {
        if (obj is not (IBaseFlatSerializable or Table))
            return Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(obj, serializeSettings));
        var record = obj is IBaseFlatSerializable serializable ? serializable.SerializeRoot().AsSpan() : ((Table)obj).GetRecord();
        return IsRecord(record) ? record : throw new InvalidDataException($"{obj.GetType().Name} is too large for a record");
    }

    /// <summary>
    /// Returns whether the body is a record. A record begins with an offset below 2^24, so its fourth byte is 0, followed by its identifier,
    /// which begins with a capital letter. JSON contains no byte with the value 0.
    /// </summary>
    private static bool IsRecord(ReadOnlySpan<byte> body) => body.Length >= 5 && body[3] == 0 && body[4] >= 'A';

    private static object? ReadRecord(byte[] body)
    {
        var buffer = new ByteBuffer(body);
        var identifier = buffer.GetIdentifier();
        object? value;
        try
        {
            value = TableIndex.Instantiate(buffer, identifier) ?? FlatBuffersIndex.Instantiate(buffer, identifier);
        }
        catch (Exception error) when (error is not (InvalidDataException or SerializationException))
        {
            // A record with a valid structure can still contain invalid values, such as a date out of range.
            throw new InvalidDataException($"The record {identifier} can't be read: {error.Message}", error);
        }
        if (value == null)
            LogService.LogWarning("Failed to instantiate with identifier " + identifier);
        return value;
    }

    private static object? ReadJson(byte[] body)
    {
        try
        {
            using var reader = new LimitedJsonReader(new StreamReader(new MemoryStream(body)));
            var value = JsonSerializer.Create(deserializeSettings).Deserialize(reader);
            return reader.Read() ? throw new InvalidDataException("The JSON contains more than one object") : value;
        }
        catch (Exception error) when (error is not SerializationException)
        {
            // The messages of JSON and format exceptions contain values, which must not be logged.
            throw new InvalidDataException(GetLoggableMessage(error), error is JsonException or FormatException ? null : error);
        }
    }

    private static string GetLoggableMessage(Exception error) => error switch
    {
        { InnerException: UnknownWireTypeException unknown } => unknown.Message,
        JsonReaderException reader => $"Invalid JSON at character {reader.LinePosition}",
        JsonSerializationException binding => $"The JSON doesn't match the type of the object: mistake at character {binding.LinePosition}",
        _ => "The JSON can't be read: " + error.GetType().Name,
    };

    /// <summary>
    /// Limits the number of objects and lists: a short compressed message can contain millions of empty lists, which take about 100 bytes of memory
    /// each.
    /// </summary>
    private sealed class LimitedJsonReader(TextReader text) : JsonTextReader(text)
    {
        private const int MaxTokens = 1_000_000;

        private int tokens;

        public override bool Read() =>
            ++tokens <= MaxTokens ? base.Read() : throw new InvalidDataException($"The JSON contains more than {MaxTokens} tokens");
    }
}
