namespace Tovari;

/// <summary>The attack that kept the player from his base is over.</summary>
[WireType]
public class EndLoginWaitNotify;
