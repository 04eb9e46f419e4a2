using System.Security.Cryptography;
using ExtraMaster;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>
/// Loads and saves the master file, which contains constant game data. If loading fails, the previous records stay. Spells and the extra sets of
/// buildings have separate files.
/// </summary>
public static class Masters
{
    private static readonly List<Func<ObjectStream, Action>> loadActions = [];
    private static readonly List<Action<ObjectStream>> saveActions = [];
    private static bool addedActions;
    private static bool isLoaded;

    public static bool IsLoaded
    {
        get => isLoaded;
        set
        {
            isLoaded = value;
            if (!value)
                ExtraMapElementMasters.Instance.RequireReload();
        }
    }

    /// <summary>Must be the same on client and server. Replays need the version with which they were recorded.</summary>
    public static int VERSION => Master<MasterParams>.Get(0).Version;

    /// <summary>The MD5 checksum of the master file, not a CRC.</summary>
    public static string CRC => Master<MasterParams>.Get(0).Checksum;

    public static void RegisterType<T>() where T : class
    {
        loadActions.Add(Master<T>.ReadDictionary);
        saveActions.Add(Master<T>.SaveDictionary);
    }

    /// <summary>The order of the calls is part of the file format.</summary>
    public static void AddAllActions()
    {
        RegisterType<CardType>();
        RegisterType<MapElementMaster>();
        RegisterType<SkillType>();
        RegisterType<EvolutionMaterialType>();
        RegisterType<QuestConditionMaster>();
        RegisterType<QuestMaster>();
        RegisterType<CampaignChapter>();
        RegisterType<MasterParams>();
        RegisterType<SideStoryChapter>();
        RegisterType<GeneralType>();
        RegisterType<GeneralAbilityType>();
        RegisterType<LimitBreakingMaterialType>();
        RegisterType<TierType>();
        RegisterType<BoostResourceCostMaster>();
        RegisterType<ConstructionTimeTicketType>();
        RegisterType<LimitedStoryChapter>();
        RegisterType<BoostBattleTicketType>();
        RegisterType<ScoreEventStoryChapter>();
        RegisterType<EventStoryMaster>();
        RegisterType<ActivateStoryMaterialType>();
        RegisterType<ResourceRecoveryItemType>();
        RegisterType<EventItemType>();
        RegisterType<CardAbilityParamaterType>();
        RegisterType<CardAbilityMaterialType>();
        RegisterType<RaidBossEventMaster>();
        RegisterType<RaidBossEventMapType>();
        RegisterType<RaidBossEventStageType>();
        RegisterType<StrategyPlanningItemType>();
        RegisterType<Stamp>();
        addedActions = true;
    }

    /// <exception cref="InvalidDataException">The file is damaged. The masters haven't changed.</exception>
    public static void LoadAll(Stream stream)
    {
        RegisterTypesOnce();
        IsLoaded = false;
        Load(stream, loadActions);
        IsLoaded = true;
    }

    /// <summary>Writes the master file, including its own checksum.</summary>
    public static void SaveAll(Stream stream)
    {
        RegisterTypesOnce();
        var parameters = Master<MasterParams>.Get(0);
        parameters.Checksum = "";
        var draft = new MemoryStream();
        Save(draft);
        parameters.Checksum = ToHexString(GetChecksum(draft.ToArray()));
        Save(stream);
    }

    /// <summary>Loads the spells. They have a separate file, because adding them to the master file would change its format.</summary>
    public static void LoadSpells(Stream stream) => Load(stream, [Master<SpellType>.ReadDictionary]);

    public static void SaveSpells(Stream stream) => Master<SpellType>.SaveDictionary(new ObjectStream(stream, false));

    public static byte[] GetChecksum(byte[] data) => MD5.HashData(data);

    public static string ToHexString(byte[] data) => Convert.ToHexStringLower(data);

    /// <summary>Reads all messages before it replaces any records, so an error while reading changes nothing.</summary>
    internal static void Load(Stream stream, IEnumerable<Func<ObjectStream, Action>> messages)
    {
        var file = new ObjectStream(stream, false) { IgnoreCount = true };
        try
        {
            var replacements = messages.Select(read => read(file)).ToList();
            replacements.ForEach(replace => replace());
        }
        catch (InvalidDataException error)
        {
            LogService.LogError(error.Message);
            throw;
        }
    }

    private static void RegisterTypesOnce()
    {
        if (!addedActions)
            AddAllActions();
    }

    private static void Save(Stream stream)
    {
        var file = new ObjectStream(stream, false);
        saveActions.ForEach(save => save(file));
    }
}
