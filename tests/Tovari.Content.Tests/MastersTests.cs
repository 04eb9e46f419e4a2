/*
 * Builds game data from a private copy of the real master tables and checks either the loaded
 * values or the reported mistakes. The constructor copies the tables into a temporary content
 * folder, and a test then overwrites or edits some of them there. Build turns the content folder
 * into packs and returns the mistakes it found; an empty list means success. Load then reads those
 * packs into the static master classes, so it has to follow a successful Build. xUnit creates a
 * new instance for each test case, so edits in one case don't reach the tables of another.
 */
using System.Text.RegularExpressions;
using ExtraMaster;
using Tovari.Engine;

namespace Tovari.Content.Tests;

/// <summary>Builds the game's own master data, with and without deliberate mistakes.</summary>
public sealed class MastersTests : IDisposable
{
    /// <summary>
    /// Holds the subfolders content (input), packs (output) and cache. The name is unique, so test
    /// classes and parallel runs don't share files.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-masters").FullName;

    /// <summary>
    /// Tests change the copy and leave the tables next to the test assembly as they are, because
    /// later cases read those again.
    /// </summary>
    public MastersTests()
    {
        var source = Path.Combine(AppContext.BaseDirectory, "Masters");
        foreach (var file in Directory.GetFiles(source, "*", SearchOption.AllDirectories))
        {
            // The relative path keeps subfolders such as MapElementMaster, which the builder's
            // messages also contain.
            var copy = GetPath(Path.GetRelativePath(source, file));
            // File.Copy doesn't create folders. Creating one that already exists does nothing, so
            // this can run for every file.
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// <summary>
    /// xUnit calls this after a failed test too.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Built_masters_can_be_loaded_with_their_values()
    {
        // Replaces the whole cannon table. The columns after the first are levels 0 and 1. A row
        // with a single value, such as MaxRange, applies to both levels: the level 1 cannon read
        // below has the range 12.
        Write("MapElementMaster/Cannon.csv", """
            # Two levels
            Level,                0,     1
            Price,               10,  4500
            BuildDurationSpan,  30s, 1d12h
            ReleaseDateTime,    2020-01-02 03:04

            MaxRange,            12
            AttackDamage,        20,    35
            """);
        Assert.Empty(Build());
        Load();

        // The id combines the building type with the level in the low bits, so this is level 1 and
        // has the values of the second column: price 4500 and 1d12h, which is 36 hours.
        var cannon = MapElementMasterGetter.Get((int)VKBuildingType.Cannon | 1, MapElementMasterType.Normal);
        Assert.Equal((4500, TimeSpan.FromHours(36)), (cannon.Price, MapElementExtensions.GetTotalBuildTime(cannon)));
        var defence = DefenceBuildingMaster.Extract(cannon)!;
        // The table above has no FireTime row, so 150 shows that a missing row gets a default
        // instead of 0.
        Assert.Equal((35, 12, 150), (defence.AttackDamage, defence.MaxRange, defence.FireTime));
        Assert.Equal(new DateTime(2020, 1, 2, 3, 4, 0).Ticks, cannon.ReleaseDateTime);
        // Level 1 is the last column of the table, so it must count as the maximum.
        Assert.True(MapElementExtensions.IsMaxLevel(cannon, MapElementMasterType.Normal));
        // The shift binds tighter than the bitwise or, so only the obstacle type moves to bit 16
        // and above. The building type stays in the low bits.
        var obstacle = Master<MapElementMaster>.Get((int)VKBuildingType.ObstacleType | (int)ObstacleType.MediumTree1 << 16);
        Assert.Equal((int)VKBuildingType.ObstacleType, obstacle.BuildingType);
        Assert.IsType<SkillTargetFinderConditionAll>(Master<GeneralType>.Get(101).HqAbilityType!.TargetFinder!.Condition);
        Assert.All(Master<SkillType>.GetList(), skill => Assert.Equal(2, skill.EffectConditions.Count));
        Assert.All(Master<CampaignChapter>.GetList(), chapter => Assert.NotEmpty(chapter.Campaigns));
        Assert.Equal(32, Masters.CRC.Length);
    }

    [Fact]
    public void Skills_have_no_parts_and_no_projectile_height_unless_the_table_gives_them()
    {
        var skills = File.ReadAllText(GetPath("SkillType.csv"));
        // The line break before 1031 ties the match to the start of that row, and the dot doesn't
        // match line breaks, so row 1032 stays as it was and serves as the comparison below.
        Write("SkillType.csv", new Regex(@"(\n1031,.*) HealHp,(.*) 300 \+12,").Replace(skills, "$1 MultipleLogic,$2 1001,"));
        Assert.Empty(Build());
        Load();
        // Only the first of the seven effects was given. The others must stay empty for this
        // logic, whereas skill 1032 gets zeros in all but the last.
        Assert.Equal(["1001", "", "", "", "", "", ""], Master<SkillType>.Get(1031).Effects);
        Assert.Equal(["500", "0", "0", "0", "0", "0", ""], Master<SkillType>.Get(1032).Effects);
    }

    [Fact]
    public void Semicolons_separate_the_values_of_a_list()
        => Assert.Equal([1, 3, 5], Assert.IsType<List<int>>(MasterValues.Parse("1; 3; 5", typeof(List<int>))));

    [Fact]
    public void Buildings_of_the_starting_base_do_not_overlap()
    {
        Assert.Empty(Build());
        Load();
        // Contains each map cell that a building checked so far covers.
        var taken = new HashSet<(int, int)>();
        for (var i = 0; i < Map.InitialData.Length; i++)
        {
            // A zero marks a place without a building.
            if (Map.InitialData[i] == 0)
                continue;
            var master = Master<MapElementMaster>.Get(InitialDataCodes.GetMasterId(Map.InitialData[i]));
            // One entry of the initial data stands for 2 x 2 map cells, so column and row are
            // doubled. For example, the entry at column 5 of row 3 gives x 10 and y 6.
            var (x, y, size) = (i % Map.INITIAL_DATA_WIDTH * 2, i / Map.INITIAL_DATA_WIDTH * 2, MapElement.CreateFromMaster(master).Width);
            // Buildings must lie within cells 6 to 77. One of size 3 may start at 75, because 75 +
            // 3 is 78, but not at 76.
            Assert.True(x >= 6 && y >= 6 && x + size <= 78 && y + size <= 78, $"Building type {master.BuildingType} at {x} {y} is too close to the border");
            // Visits the square row by row: with size 3, cell 5 is at offset (2, 1). Add returns
            // false for a cell that is already taken, which fails the test.
            for (var cell = 0; cell < size * size; cell++)
                Assert.True(taken.Add((x + cell % size, y + cell / size)), $"Building type {master.BuildingType} at {x} {y} overlaps another one");
        }
    }

    [Theory]
    [InlineData("Id, Name\n1, a\nx, b", "(3,1): error MST03: Id: 'x' isn't a whole number")]
    [InlineData("# Notes\n\nId, Title\n1, a", "(3,5): error MST04: There is no field Title; available are Id, Path, DisplayOrder, ParentId, Name")]
    [InlineData("Id, Pth\n1, a", "(1,5): error MST04: There is no field Pth; did you mean Path?")]
    [InlineData("Id, ParentId\n1, 3000000000", "(2,4): error MST03: ParentId: 3000000000 is out of range. The field can contain -2147483648 to 2147483647.")]
    [InlineData("Id, ParentId\n1, -3", "(2,4): error MST03: ParentId: Must not be negative")]
    [InlineData("Id, Name\n1, a, b", "(2,7): error MST05: 3 cells for 2 columns. Texts can't contain commas, because these separate cells.")]
    [InlineData("Id, Name\n1, a\n 1, b", "(3,2): error MST03: Id: Masters/Stamp.csv(2,1) already defines Stamp 1")]
    public void Invalid_cells_of_master_tables_are_reported_with_their_position(string table, string expected)
    {
        // The table replaces the whole file. Single also requires that the mistake has no
        // follow-up messages.
        Write("Stamp.csv", table);
        Assert.Equal("Masters/Stamp.csv" + expected, Assert.Single(Build()).ToString());
    }

    /// <summary>
    /// Each case has a file, a pattern, its replacement and a part of the expected message. Braces
    /// as in ${1}99 are necessary where a digit follows, because $199 would mean group 199.
    /// </summary>
    [Theory]
    [InlineData("MapElementMaster/Cannon.csv", @"(Level,.*) 5,", "$1 15,", "Level: Level 14 is missing")]
    [InlineData("MapElementMaster/Cannon.csv", @"(MaxRange, .*)", "$1, 13", "MaxRange has 2 values. Write ")]
    [InlineData("MapElementMaster/Mortar.csv", @"(FireTime, *).*", "$1 0", "FireTime: The time between two shots must be at least 1")]
    [InlineData("MapElementMaster/TeslaTower.csv", @"(SkillPowerValue, *)\d+", "${1}70", "SkillPowerValue: Must be 0, because only buildings that exist")]
    [InlineData("MapElementMaster/Wall.csv", @"(BuildDurationSpan, *).*", "$1 5s", "BuildDurationSpan: Must be 0 for walls")]
    [InlineData("MapElementMaster/Wall.csv", @"(Price,.*) \d+", "$1 1", "Price: Must not be less than")]
    [InlineData("MapElementMaster/Barrack.csv", @"(Price, *)", "${1}99", "Price: Players can't pay this")]
    [InlineData("MapElementMaster/Castle.csv", @"BuildingStatus.Wall", "BuildingStatus.Hall", "There is no field BuildingStatus.Hall")]
    [InlineData("MapElementMaster/Castle.csv", @"(BuildingStatus.Cannon,.*) \d+", "$1 1", "BuildingStatus.Cannon: Must be at least")]
    [InlineData("MapElementMaster/Castle.csv", @"(BuildingStatus.GoldMine, *)\d+", "${1}0", "BuildingStatus.GoldMine: Must be at least 1, the number in the base of new players")]
    [InlineData("MapElementMaster/Castle.csv", @"BuildingStatus.StatueTomrelGold.*", "", "No castle level allows this building. Add BuildingStatus.StatueTomrelGold")]
    [InlineData("CardType/Tomrel.csv", "4000603", "4000613", "Id: Evolution stage 12 of this card is missing")]
    [InlineData("CardType/Tomrel.csv", @"(EvolutionMilkValue, *\d+, *)\d+", "${1}20", "EvolutionMilkValue: Must not be less than 300")]
    [InlineData("CardType/Tomrel.csv", "EvolutionMaterials.*", "", "EvolutionMaterials: Add the materials that the evolution to the card 4000602 consumes")]
    [InlineData("CardAbilityParamaterType.csv", @"(40006, *1, *)3,", "${1}2,", "SheetPosIndex: Must be from 0 to 8, and different for each ability")]
    [InlineData("CardAbilityParamaterType.csv", @"(40006, *)1,", "${1}3,", "SheetNum: Sheet 2 is missing")]
    [InlineData("QuestMaster.csv", " 9100201", " 9200201", "Id: Players can't get this card anywhere")]
    [InlineData("CardType/Tomrel.csv", "EvolutionQuestId.*", "", "EvolutionQuestId: Must be the id of a quest, or -1 for none")]
    [InlineData("CardType/Tomrel.csv", @"(SkillId, *)\d+", "$1 7", "SkillId: There is no skill 7")]
    [InlineData("CardType/Tomrel.csv", @"(ExtendedMaxHpArray, *)\d+;", "$1", "ExtendedMaxHpArray: Must contain 4 values")]
    [InlineData("CardType/Vastor.csv", "InitialSubAbility.*", "", "InitialSubAbility: Must be at least 1 for berserkers")]
    [InlineData("SkillType.csv", " Assault,", " HealHp,", "Battles need a skill with the logic Assault")]
    [InlineData("SkillType.csv", " RangeAttackUp,", " AttackUp,", "EffectTarget: Must not be OwnAndOwnAround, because skills with the logic AttackUp")]
    [InlineData("GeneralAbilityType.csv", " 101,", " 998,", "UnlockableGeneralTypeId: There is no general 998")]
    [InlineData("GeneralType/Erna.csv", @"(LevelUpCostCoefficient, *)\d+", "${1}12", "LevelUpCostSeed: The calculation of the price overflows: level 24 costs 91, but level 23 costs 1728")]
    [InlineData("BoostResourceCostMaster.csv", "2100-01-01", "2020-01-01", "No price for boosting the production of Gold is valid today")]
    [InlineData("QuestMaster.csv", "6000101", "6000109", "CardTypeId: There is no card 6000109")]
    [InlineData("QuestConditionMaster.csv", @"(\n108,.*) no,", "$1 yes,", "Requirements: Set Local to no for the condition of the required quest")]
    [InlineData("QuestConditionMaster.csv", @"\{0\}", "{2}", "FlavorText: The only valid placeholders are {0}")]
    [InlineData("Campaign.csv", "; Gem [0-9]+", "", "MedalRewards: Must contain 3 rewards")]
    [InlineData("Campaign.csv", "; 80 Gem 2", "; 110 Gem 2", "ClearTimeRewards: Each time must be shorter")]
    [InlineData("SideStory.csv", "4000602", "4000609", "CardId: There is no card 4000609")]
    [InlineData("LimitedStory.csv", "20012", "10011", "Id: Must be at least 1, less than 134217728 and different from the ids of all other stages")]
    [InlineData("ScoreEventPrize.csv", "EvolutionMaterial 80000104", "LimitBreakingMaterial 81000004", "Prize: Players can't use or see items of the category LimitBreakingMaterial")]
    [InlineData("ScoreEventPrize.csv", "(EvolutionMaterial 80000104) x", "$1 ", "Prize: 'EvolutionMaterial 80000104 2' isn't a prize.")]
    [InlineData("KeptIds.csv", "Masters, Ids", "Masters, Ids\nCardType, 4000601; 4000609", "Ids: CardType 4000609 was removed, but players can have it")]
    public void Inconsistent_master_data_is_reported(string file, string pattern, string replacement, string expected)
    {
        var source = File.ReadAllText(GetPath(file));
        // Replaces only the first match. If a pattern no longer matches after a change to the
        // tables, the file stays unchanged and the case fails, because the expected message is
        // missing.
        Write(file, new Regex(pattern).Replace(source, replacement, 1));
        // Looks for one message among possibly several, because a single edit can make other
        // tables inconsistent too. The place must be in a source table.
        Assert.Contains(Build(), m => m.ToString().Contains(expected) && m.Place.File.StartsWith("Masters/"));
    }

    [Theory]
    [InlineData("K Castle 2\nc Cannon 1\nGold 500", "KKKK\n....\n....\n....\n....c", "")]
    [InlineData("K Castle 2\nc Canon 1", "K", "(2,1): error BAS04: There is no building Canon; did you mean Cannon?")]
    [InlineData("K Castle 20", "K", "(1,1): error BAS05: Castle has no level 20")]
    [InlineData("K Castle 2", "K....c", "(3,6): error BAS06: The letter c isn't defined. Add a line such as \"c Cannon 2\" above the map.")]
    [InlineData("K Castle 2\nc Cannon 1", "Kc", "(4,2): error BAS07: The building c has no room here")]
    [InlineData("K Castle 2\nEvolutionMaterial 80000101 7", "K", "(2,1): error BAS09: There is no EvolutionMaterial 7")]
    [InlineData("c Cannon 1", "c", "(2,1): error BAS02: A town needs a castle")]
    [InlineData("K Castle 2\n| Wall 1\ns TrapSpring 1", "KKKK.|||||\nKKKK.|...|\nKKKK.|.s.|\nKKKK.|...|\n.....|||||",
        "(7,8): error BAS10: Players would see this trap, because the ground of the town has a gap here. Place a building next to it.")]
    public void Stage_towns_are_built_from_letter_maps_and_mistakes_are_reported(string letters, string town, string mistake)
    {
        // Write doesn't create folders, so this must come first.
        Directory.CreateDirectory(GetPath("SinglePlayer"));
        Write("SinglePlayer/s101.base", $"{letters}\nmap\n{town}");
        // An empty text marks the case whose town is valid. It goes on to load the town, while the
        // others end with the comparison of the message.
        if (mistake.Length > 0)
        {
            Assert.Equal("Masters/SinglePlayer/s101.base" + mistake, Assert.Single(Build()).ToString());
            return;
        }
        Assert.Empty(Build());
        Load();
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(Path.Combine(folder, "packs"));
        // The asset's name has no extension, although the source is s101.base.
        var owner = SerializeUtils.GetObject<Player>(store.Load<TextAsset>("Masters/SinglePlayer/s101")!.Bytes)!;
        // Four adjacent K give one castle, so with the cannon there are two elements.
        Assert.Equal((500, 2), (owner.Resources.Gold.Amount, owner.Field.MapElements.Count));
    }

    [Fact]
    public void Rebuilding_a_stage_town_gives_identical_data_and_empty_mines()
    {
        Directory.CreateDirectory(GetPath("SinglePlayer"));
        Write("SinglePlayer/s101.base", "K Castle 2\no GoldMine 1\nt SmallTree 1\nGold 500\nmap\nKKKK.ooo.tt");
        Assert.Empty(Build());
        // Keeps the bytes of the first build in memory, because the second build writes to the
        // same packs folder.
        var town = ReadTown();
        // Without the cache, the second build has to create the town again. Otherwise the
        // comparison could pass with a stored result.
        Directory.Delete(Path.Combine(folder, "cache"), recursive: true);
        Assert.Empty(Build());
        Assert.Equal(town, ReadTown());

        Load();
        var mine = SerializeUtils.GetObject<Player>(town)!.Field.MapElements.OfType<ResourceProduceBuilding>().Single();
        // The stored amount is read after this call, in the state that a battle would see.
        mine.InitializeMinimalBattleContext();
        Assert.Equal(0, mine.StoredResource.Amount);

        // Opens a new world for each call, so the second call reads the packs of the second build.
        byte[] ReadTown()
        {
            using var world = new World();
            var store = world.Module<AssetStore>();
            store.AddPacksFromFolder(Path.Combine(folder, "packs"));
            return store.Load<TextAsset>("Masters/SinglePlayer/s101")!.Bytes;
        }
    }

    [Fact]
    public void A_misspelt_file_name_is_reported_only_once()
    {
        File.Move(GetPath("MapElementMaster/TrapBomb.csv"), GetPath("MapElementMaster/TrapBomp.csv"));
        File.Move(GetPath("Stamp.csv"), GetPath("Stamps.csv"));
        // Compares the complete list: each renamed file gives one message, and the tables that are
        // now missing under their right names must not add any.
        Assert.Equal(
            ["Masters/MapElementMaster/TrapBomp.csv(1,1): error MST06: There is no kind of building TrapBomp; did you mean TrapBomb?", "Masters/Stamps.csv(1,1): error MST07: There is no master type Stamps; did you mean Stamp?"],
            Build().Select(m => m.ToString()));
    }

    private IReadOnlyList<ContentMistake> Build() =>
        new ContentBuilder(Path.Combine(folder, "content"), Path.Combine(folder, "packs"), Path.Combine(folder, "cache")).Build();

    /// <summary>
    /// Requires packs from a Build without mistakes. The masters are static, so they remain usable
    /// after the world is disposed, and a later call replaces what tests see.
    /// </summary>
    private void Load()
    {
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(Path.Combine(folder, "packs"));
        Masters.LoadAll(new MemoryStream(store.Load<TextAsset>("Masters/Master")!.Bytes));
        // Must come before LoadAll of the same instance, and after the normal masters are loaded.
        ExtraMapElementMasters.Instance.Initialize();
        ExtraMapElementMasters.Instance.LoadAll(new MemoryStream(store.Load<TextAsset>("Masters/ExtraMapElementMaster")!.Bytes));
    }

    /// <summary>
    /// Overwrites an existing file, but its folder must exist.
    /// </summary>
    private void Write(string file, string text) => File.WriteAllText(GetPath(file), text);

    private string GetPath(string file) => Path.Combine(folder, "content", "Masters", file);
}
