using Tovari.Engine;

namespace Tovari;

/// <summary>Tells the player on his return who attacked his base meanwhile.</summary>
public class DefenceReport
{
    public static DefenceReport Instance => World.Current.State<DefenceReport>();

    public void Check()
    {
        // The server counts attacks as told once it is asked for them: not before there is a window that tells them.
    }
}
