namespace Tovari;

/// <summary>A screen shake that is defined only by its name.</summary>
public class ShakeOwnerBasic(string shakeName) : IScreenShakeOwner
{
    public string ShakeName => shakeName;
}
