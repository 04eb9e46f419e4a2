namespace Tovari;

/// <summary>One entry of the client log. The priority is "!!E!!" for errors, "!W!" for warnings, empty for notes.</summary>
[WireType]
public class ClientLog
{
    public DateTime DateTime;
    public string Message = "";
    public string Priority = "";
}
