namespace Tovari;

/// <summary>How far the player is in the tutorial.</summary>
public partial class TutorialData
{
    public bool IsNotOver { get; set; }
}
