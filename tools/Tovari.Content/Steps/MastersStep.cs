using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari.Content;

/// <summary>Converts CSV files to master files, and .base files to towns that players attack.</summary>
public sealed class MastersStep : IContentStep
{
    private const string Folder = MasterAppearance.Folder;

    // A build fills the game's static stores, so only one thread can do it at a time.
    private static readonly Lock StoresLock = new();

    private static readonly MasterReader[] Readers =
    [
        new JsonMasterReader<MasterParams>(),
        new TableMasterReader<TierType>(),
        new TableMasterReader<EvolutionMaterialType>(),
        new TableMasterReader<LimitBreakingMaterialType>(),
        new TableMasterReader<ConstructionTimeTicketType>(),
        new TableMasterReader<BoostBattleTicketType>(),
        new TableMasterReader<BoostResourceCostMaster>(),
        new TableMasterReader<ActivateStoryMaterialType>(),
        new TableMasterReader<ResourceRecoveryItemType>(),
        new TableMasterReader<EventItemType>(),
        new TableMasterReader<StrategyPlanningItemType>(),
        new TableMasterReader<CardAbilityMaterialType>(),
        new TableMasterReader<Stamp>(),
        new TableMasterReader<EventStoryMaster>(),
        new SkillMasters(),
        new SpellMasters(),
        new TableMasterReader<CardType>(),
        new JsonMasterReader<CardAbilityParamaterType>(),
        new JsonMasterReader<GeneralType>(),
        new GeneralAbilityMasters(),
        new MapElementMasters(),
        new HardMapElementMasters(),
        new QuestConditionMasters(),
        new TableMasterReader<QuestMaster>(),
        new JsonMasterReader<CampaignChapter>(),
        new JsonMasterReader<SideStoryChapter>(),
        new JsonMasterReader<LimitedStoryChapter>(),
        // From here on, the order matters: most of these readers need masters that earlier ones have read, such as the chapters to which stages are
        // added.
        new StageMasters<Campaign, CampaignChapter>(static chapter => chapter.Campaigns),
        new StageMasters<SideStory, SideStoryChapter>(static chapter => chapter.SideStries),
        new StageMasters<LimitedStory, LimitedStoryChapter>(static chapter => chapter.LimitedStories),
        new ScoreEventMasters(),
        new ScoreEventCourses(),
        new ScoreEventStages(),
        new ScoreEventBonusBuildings(),
        new ScoreEventSpecialCards(),
        new ScoreEventPrizes(),
        new JsonMasterReader<RaidBossEventMaster>(),
        new JsonMasterReader<RaidBossEventMapType>(),
        new RaidBossForts(),
        new RaidBossSpecialCards(),
        new RaidBossPrizes(),
        new RaidBossDropItems(),
        new KeptIds(),
    ];

    /// <summary>Includes the version of the model, which contains the classes and the file format of the masters.</summary>
    public string Version => $"{typeof(CardType).Module.ModuleVersionId} {GameCode.Version}";

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var files = pool.TakeFiles(f => f.Path.StartsWith(Folder, StringComparison.Ordinal) && f.Extension == ".csv");
        var bases = pool.TakeFiles(StageTownReader.FileExtension);
        if (files.Count > 0)
        {
            yield return new ContentJob(
                [Folder + "Master.bytes", Folder + "ExtraMapElementMaster.bytes", Folder + "SpellType.bytes", .. bases.Select(GetTownAssetName)],
                [.. files, .. bases],
                output => Build(files, bases, output));
        }
    }

    private static void Build(List<ContentFile> files, List<ContentFile> bases, ContentOutput output)
    {
        lock (StoresLock)
        {
            var registry = Read(files);
            // Skipped if records couldn't be read, because the checks would report further mistakes that don't exist.
            if (registry.Mistakes.Count == 0)
                MasterChecks.Run(registry);
            ThrowIfAnyMistake(registry);
            // Towns consist of buildings, whose masters must be valid.
            var towns = bases.ConvertAll(static town => (Name: GetTownAssetName(town), Owner: StageTownReader.Read(town)));
            ItemSourceChecks.Run(registry, towns.Select(static town => town.Owner));
            ThrowIfAnyMistake(registry);
            MapElementMasters.SortByCastleLevel();
            output.Add(Folder + "Master.bytes", Save(Tovari.Masters.SaveAll));
            output.Add(Folder + "ExtraMapElementMaster.bytes", Save(registry.ExtraMasters.SaveAll));
            output.Add(Folder + "SpellType.bytes", Save(Tovari.Masters.SaveSpells));
            foreach (var (name, owner) in towns)
                output.Add(name, SerializeUtils.GetByteArray(owner));
        }
    }

    private static void ThrowIfAnyMistake(MasterRegistry registry)
    {
        if (registry.Mistakes.Count > 0)
            throw new ContentException(registry.Mistakes);
    }

    private static string GetTownAssetName(ContentFile file) => file.PathWithoutExtension + ".bytes";

    private static MasterRegistry Read(List<ContentFile> files)
    {
        var registry = new MasterRegistry(files);
        foreach (var reader in Readers)
        {
            reader.Clear();
            foreach (var file in files.Where(f => GetMasterTypeName(f) == reader.Name))
                reader.Read(file, IsSheet(file), registry);
        }
        foreach (var file in files.Where(f => !Array.Exists(Readers, k => k.Name == GetMasterTypeName(f))))
        {
            var suggestion = Spelling.FormatSuggestion(GetMasterTypeName(file), Array.ConvertAll(Readers, k => k.Name));
            registry.Mistakes.Add(new ContentMistake(new SourcePlace(file.Path, 1, 1), "MST07", $"There is no master type {GetMasterTypeName(file)}{suggestion}"));
        }
        return registry;
    }

    /// <summary>Returns the type of the masters in a file: "Stamp" for "Masters/Stamp.csv", "CardType" for "Masters/CardType/Ram.csv".</summary>
    private static string GetMasterTypeName(ContentFile file) => file.PathWithoutExtension.Split('/')[1];

    /// <summary>
    /// Returns whether a file is in a subfolder of Masters. These are sheets, the others tables: see <see cref="MasterFile"/>. The folder of a table
    /// is "Masters", which is shorter than the constant "Masters/".
    /// </summary>
    private static bool IsSheet(ContentFile file) => file.Folder.Length >= Folder.Length;

    private static byte[] Save(Action<Stream> save)
    {
        var file = new MemoryStream();
        save(file);
        return file.ToArray();
    }
}
