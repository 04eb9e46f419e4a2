namespace Tovari.Walkthrough;

/// <summary>What a gesture can change of all that a player owns and sees.</summary>
[Flags]
internal enum Change
{
    None = 0,

    /// <summary>Where the view is, and how near.</summary>
    View = 1,
    Window = 1 << 1,

    /// <summary>A building, a card of the bar or a spell, and where the hand holds it.</summary>
    Chosen = 1 << 2,

    /// <summary>There is more of something in the wallet.</summary>
    Gain = 1 << 3,

    /// <summary>There is less of it.</summary>
    Payment = 1 << 4,

    /// <summary>All else that is saved of the player.</summary>
    Record = 1 << 5,
    Owned = Gain | Payment | Record,

    /// <summary>Where the camp or a platoon stands, or that it is sent.</summary>
    Platoon = 1 << 6,
    Skill = 1 << 7,
    Call = 1 << 8,
    Spell = 1 << 9,
    Assault = 1 << 10,

    /// <summary>What no gesture may do, such as to spend more morale than there is or to leave chosen what is gone.</summary>
    Fault = 1 << 11,

    /// <summary>All that buttons do. Their own tests know better.</summary>
    Anything = Fault - 1,
}
