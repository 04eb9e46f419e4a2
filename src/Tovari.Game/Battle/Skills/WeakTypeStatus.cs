namespace Tovari;

/// <summary>A kind of attack that does much more damage to some units.</summary>
public enum WeakType
{
    Fire = 1,
}

/// <summary>While a unit has it, it isn't weak to the kind. Two of them count apart, though they look alike.</summary>
public class WeakTypeStatus
{
    public WeakType WeakType { get; set; }
}
