using System.Text;

namespace Tovari;

public static class ByteBufferExtensions
{
    /// <summary>Returns the four letters that identify the type of the root table in the record at the buffer's position.</summary>
    public static string GetIdentifier(this ByteBuffer buffer)
    {
        if (buffer.Length - buffer.Position < 8)
            throw new InvalidDataException("The record is too short to contain an identifier.");
        return Encoding.ASCII.GetString(buffer.ToArraySegment(buffer.Position + 4, 4));
    }
}
