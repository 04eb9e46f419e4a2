/*
 * Reads the six tables whose sounds belong to an owner, each into a dictionary with the owner and
 * the event type as its key. Read calls LoadOwnerSounds, which passes each table through an
 * OwnerSoundReader with its own rules for parsing keys, naming events, choosing folders and
 * reporting unknown types. The results replace the six dictionaries, and Add later hands them to
 * the catalogue in use. The enums below define which event names the tables may contain.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Contains the sounds of units, branches, generals, buildings, spells and skills, by owner and event.</summary>
public partial class SoundCatalogue
{
    private const string UnitSEPath = "Sounds/UnitSE.csv";
    private const string GeneralSEPath = "Sounds/GeneralSE.csv";
    private const string BuildingSEPath = "Sounds/BuildingSE.csv";
    private const string SpellSEPath = "Sounds/SpellSE.csv";
    private const string BranchSEPath = "Sounds/BranchSE.csv";
    private const string SkillSEPath = "Sounds/SkillSE.csv";

    /// <summary>The key contains the id of the card type.</summary>
    public Dictionary<(int, UnitSEType), List<SEInfo>> Units { get; private set; } = [];

    public Dictionary<(int, GeneralSEType), List<SEInfo>> Generals { get; private set; } = [];

    /// <summary>The key contains the name that <see cref="SoundManager.GetMapElementPrefabName"/> returns for the building or obstacle.</summary>
    public Dictionary<(string, BuildingSEType), List<SEInfo>> Buildings { get; private set; } = [];

    public Dictionary<(int, SpellSEType), List<SEInfo>> Spells { get; private set; } = [];

    public Dictionary<(CardBranch, BranchSEType), List<SEInfo>> Branches { get; private set; } = [];

    public Dictionary<(string, SkillSEType), List<SEInfo>> Skills { get; private set; } = [];

    /// <summary>
    /// Expects files to come from OpenFiles, which lists the same six paths. A table added here
    /// needs its path there and its dictionary in Add, or its sounds don't reach the catalogue in
    /// use.
    /// </summary>
    private void LoadOwnerSounds(SoundFiles files)
    {
        // An id that isn't an integer makes int.Parse throw and ends the loading, while an unknown
        // event type only costs its row. An event whose rows are all _mute gets no key at all, not
        // an empty list.
        Units = new OwnerSoundReader<int, UnitSEType>(int.Parse)
        {
            GetName = GetName,
            VoiceTypes = [UnitSEType.SummonVoice, UnitSEType.WinVoice, UnitSEType.DetailsVoice, UnitSEType.Select, UnitSEType.Skill, UnitSEType.Get,
                UnitSEType.Up, UnitSEType.EventChallenge],
            SkipsSilentRows = true,
            OnUnknownType = static type => LogService.LogWarning($"UnitSoundInfo : UnknownType ({type})"),
        }.Read(files, UnitSEPath, "Id", "UnitSoundInfo");
        // No GetName is set, so the table must use the exact names of the enum. The listed types
        // get the folder Sounds/Voice/, the others Sounds/SE/.
        Generals = new OwnerSoundReader<int, GeneralSEType>(int.Parse)
        {
            VoiceTypes = [GeneralSEType.Assault, GeneralSEType.AbilityReinforce, GeneralSEType.Unlock],
            SkipsSilentRows = true,
            OnUnknownType = static type => LogService.LogWarning($"GeneralSoundInfo : UnknownType ({type})"),
        }.Read(files, GeneralSEPath, "Id", "GeneralSoundInfo");
        // If a building has two rows for Show, first a and then b, the reader collects [a, b] and
        // KeepLastSounds leaves [b]. The list type stays the same as for other owners.
        Buildings = KeepLastSounds(new OwnerSoundReader<string, BuildingSEType>(static key => key)
        {
            OnUnknownType = static type => DebugLog.LogWarning("BuildingSoundInfo : UnknownType ... " + type),
        }.Read(files, BuildingSEPath, "Key", "BuildingSoundInfo"));
        Spells = KeepLastSounds(new OwnerSoundReader<int, SpellSEType>(int.Parse)
        {
            OnUnknownType = static type => DebugLog.LogWarning("SpellSoundInfo : UnknownType ... " + type),
        }.Read(files, SpellSEPath, "Id", "SpellSoundInfo"));
        // Enum.Parse is case-sensitive and throws for an unknown branch. Several rows for one
        // event all stay in the list, in table order.
        Branches = new OwnerSoundReader<CardBranch, BranchSEType>(Enum.Parse<CardBranch>)
        {
            OnUnknownType = static type => DebugLog.LogWarning("BranchSoundInfo : UnknownType type = " + type),
        }.Read(files, BranchSEPath, "Branch", "BranchSoundInfo");
        // An unknown type is logged as an error here, but the reader still just skips the row and
        // goes on.
        Skills = new OwnerSoundReader<string, SkillSEType>(static key => key)
        {
            OnUnknownType = static type => DebugLog.LogError("SkillSoundInfo : UnknownType " + type),
        }.Read(files, SkillSEPath, "Id", "SkillSoundInfo");
    }

    /// <summary>
    /// Returns the name of an event type in the table of units; null for <c>SummonUnit</c>, whose sound is in the table of branches.
    /// </summary>
    private static string? GetName(UnitSEType type) => type switch
    {
        UnitSEType.SummonVoice => "BattleThumnail",
        UnitSEType.WinVoice => "Win",
        UnitSEType.DetailsVoice => "Details",
        UnitSEType.SummonUnit => null,
        _ => type.ToString(),
    };

    /// <summary>Keeps only the last sound of each event. Used for buildings and spells.</summary>
    private static Dictionary<TKey, List<SEInfo>> KeepLastSounds<TKey>(Dictionary<TKey, List<SEInfo>> sounds) where TKey : notnull
        => sounds.ToDictionary(static entry => entry.Key, static entry => entry.Value[^1..]);
}

/// <summary>
/// Apart from the exceptions in GetName, the member names are also the names in the table. Renaming
/// a member without changing the table turns its rows into unknown types, which are skipped.
/// </summary>
public enum UnitSEType
{
    Attack,
    ShellHit,
    /// <summary>
    /// Rows must call this event BattleThumnail, in that spelling. A row with SummonVoice counts as
    /// unknown.
    /// </summary>
    SummonVoice,
    WinVoice,
    DetailsVoice,
    SummonUnit,
    AddDamage,
    Select,
    Skill,
    SkillSE,
    Get,
    Up,
    EventChallenge,
    ShellLaunch,
}

public enum GeneralSEType
{
    Assault,
    AbilityReinforce,
    AbilityReinforceSE,
    Unlock,
}

public enum BuildingSEType
{
    Show,
    Attack,
    Impact,
    /// <summary>
    /// The only event type for which OwnerSoundReader sets IsLoop on the sound.
    /// </summary>
    Loop,
    Touch,
    Get,
    Rob,
    Damage,
    Annul,
}

public enum SpellSEType
{
    Invoke,
}

public enum BranchSEType
{
    SummonUnit,
    DeployPlatoon,
    Attack,
    AddDamage,
    AddDamageStone,
    AddDamageWood,
    AddDamageStoneAndWood,
    ShellHit,
    DamagedUnit,
    DestroyUnit,
    SummonSkillVoiceS,
    SummonSkillVoiceM,
    SummonSkillVoiceL,
    SummonSkillMoveS,
    SummonSkillMoveM,
    SummonSkillMoveL,
    StatusPoison,
    PowerUp,
    /// <summary>
    /// The lookup of names is case-sensitive, so a row must contain Revival_first with a small f.
    /// </summary>
    Revival_first,
    Revival_second,
    HeavyAttack,
    ShellLaunch,
}

public enum SkillSEType
{
    Start,
    Charge,
    Impact,
}
