/*
 * Holds downloaded bytes; each read of text decodes them anew.
 */
using System.Text;

namespace Tovari;

public sealed class ResponseBody(byte[] data)
{
    public byte[] data { get; } = data;

    public string text => Encoding.UTF8.GetString(data);
}
