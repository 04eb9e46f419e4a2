using Tovari.Engine;

namespace Tovari;

/// <summary>Tells the player on his return who attacked his base meanwhile.</summary>
public class DefenceReport
{
    public static DefenceReport Instance => World.Current.State<DefenceReport>();

    public void Check() => throw new NotImplementedException();
}
