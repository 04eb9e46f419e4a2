namespace Tovari;

/// <summary>A message for the player has arrived.</summary>
[WireType]
public class AddDirectMessageNotify
{
    public DirectMessage? DirectMessage { get; set; }
}
