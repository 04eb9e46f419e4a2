namespace Tovari;

/// <summary>One entry of the client log. The priority is "!!E!!" for errors, "!W!" for warnings, and empty for other messages.</summary>
[WireType]
public class ClientLog
{
    public DateTime DateTime;
    public string Message = "";
    public string Priority = "";
}
