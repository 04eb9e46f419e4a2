using System.Text;

namespace Tovari;

/// <summary>The body of a response.</summary>
public sealed class ResponseBody(byte[] data)
{
    public byte[] data { get; } = data;

    public string text => Encoding.UTF8.GetString(data);
}
