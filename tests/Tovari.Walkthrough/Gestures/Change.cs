namespace Tovari.Walkthrough;

/// <summary>The kinds of changes to what the player owns and sees.</summary>
[Flags]
internal enum Change
{
    None = 0,

    /// <summary>Position and zoom of the view.</summary>
    View = 1,
    Window = 1 << 1,

    /// <summary>The selected objects on the field with their positions, and the selected card or spell.</summary>
    Selection = 1 << 2,

    /// <summary>The player has more of a resource.</summary>
    Gain = 1 << 3,

    /// <summary>The player has less of a resource.</summary>
    Payment = 1 << 4,

    /// <summary>The player's saved record, which includes his resources. Only compared while he is in his town.</summary>
    Record = 1 << 5,
    Possessions = Gain | Payment | Record,

    /// <summary>Positions of the headquarters and platoons before the assault, and whether they have been sent into the battle.</summary>
    Platoon = 1 << 6,
    Skill = 1 << 7,

    /// <summary>The player uses the general's ability (the horn).</summary>
    AbilityUse = 1 << 8,
    Spell = 1 << 9,
    Assault = 1 << 10,

    /// <summary>A state that no gesture may cause, such as negative skill power or a selected building that no longer exists.</summary>
    Fault = 1 << 11,

    /// <summary>
    /// All changes except <see cref="Fault"/>. Allowed for most gestures on buttons, because other tests check what each button does.
    /// </summary>
    Anything = Fault - 1,
}
