namespace Tovari;

/// <summary>A message was taken back.</summary>
[WireType]
public class RemoveDirectMessageNotify
{
    public long Id { get; set; }
}
