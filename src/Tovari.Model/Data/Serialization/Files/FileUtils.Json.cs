/*
 * Stores objects as JSON text through the stream overloads with a checksum, and reports JSON
 * errors on loading as a warning and false.
 */
using System.Text;

namespace Tovari;

public static partial class FileUtils
{
    /// <summary>Saves the object's public fields as JSON; see <see cref="PlainJson"/>.</summary>
    public static bool SaveWithMD5(string fileName, object obj)
        => SaveWithMD5(fileName, new MemoryStream(Encoding.ASCII.GetBytes(PlainJson.Write(obj))));

    public static bool LoadWithMD5<T>(string fileName, out T? obj)
    {
        obj = default;
        if (!LoadWithMD5(fileName, false, out MemoryStream? data))
            return false;
        try
        {
            obj = PlainJson.Read<T>(Encoding.ASCII.GetString(data!.ToArray()));
            return true;
        }
        catch (Exception error)
        {
            LogService.LogWarning("Error deserializing JSON: " + error.Message);
            return false;
        }
    }
}
