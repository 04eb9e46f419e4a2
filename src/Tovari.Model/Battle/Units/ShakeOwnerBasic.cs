namespace Tovari;

/// <summary>A shake of the screen that has nothing but its name.</summary>
public class ShakeOwnerBasic(string shakeName) : IScreenShakeOwner
{
    public string ShakeName => shakeName;
}
