using Tovari.Server;
using Velmora;

namespace Tovari.Walkthrough;

/// <summary>A change that a "give" step makes to the player's data, such as a new card or town, so that the walk needn't play for hours.</summary>
internal sealed record Gift(string StepText, Action<Player> Apply)
{
    public const string Usage = "give AMOUNT KIND [ID]";

    public const string ExperienceKind = "Experience";
    public const string StarsKind = "Stars";
    public const string CardKind = "Card";
    public const string StatueKind = "Statue";

    private const string TeamMemberKind = "Member";

    /// <summary>Replaces the player's town with one from the free battles.</summary>
    private const string TownKind = "Town";

    /// <summary>Changes the level of the castle. The amount is the new level, counted from 1.</summary>
    private const string CastleKind = "Castle";

    /// <summary>Starts upgrades of buildings. The amount is 1 for all buildings, 2 for every second one.</summary>
    private const string UpgradesKind = "Works";

    public static Action<WalkGame> ParseStep(StepWords words)
    {
        var gift = new Gift(words.Line, ParseAction(words));
        return game =>
        {
            var session = GameEnvironment.GetGameLogicComponent();
            if (session == null || Player.Instance is not { } player)
                throw new StepException("The game has no player yet");
            gift.Apply(player);
            game.AddGiftOnServer(gift);
            session.SaveSoon();
        };
    }

    public static Gift Parse(string line)
    {
        var words = new StepWords(line);
        words.ReadWord("The step");
        return new Gift(line, ParseAction(words));
    }

    private static Action<Player> ParseAction(StepWords words)
    {
        var (amount, kind) = (words.ReadInteger("The amount"), words.ReadWord("The kind of gift"));
        if (kind == ExperienceKind)
            return player => player.SelectedTeam.CardList.ForEach(card => card.AddExp(amount, ResourceChangeReason.CHEAT));
        if (Enum.TryParse<ResourceType>(kind, out var resource))
            return CreateGiveAction(new ItemSet.ResourceData(ResourcePlatformType.ANY, resource, 0, 0), amount);
        if (kind == UpgradesKind && amount > 0)
            return player => TownUpgrades.Start(player.Field, amount);
        if (kind == CastleKind)
        {
            return player =>
            {
                var castle = player.Field.Castle!;
                // The level in the step counts from 1, the level in the game from 0.
                player.Field.OverwriteMapElement(castle, amount - 1, castle.MapPosition, BuildingState.Normal, DateTime.UnixEpoch);
                // Otherwise the castle would stay on the field when the next upgrade replaces it.
                player.Field.Castle!.InitializeCommonContext();
                player.OnChangeCastleLevel();
            };
        }
        var isItem = Enum.TryParse<ItemBox.CategoryType>(kind, out var category);
        if (!isItem && kind is not (StarsKind or CardKind or TeamMemberKind or StatueKind or TownKind))
            throw new StepException($"There is no gift \"{kind}\". Use a resource, a kind of item, {ExperienceKind}, {CastleKind}, {UpgradesKind}, {StarsKind}, {CardKind}, {TeamMemberKind}, {StatueKind} or {TownKind}");
        var id = words.ReadInteger("The ID");
        return kind switch
        {
            StarsKind => player => player.StageResults.UpdateResult(id, new(amount, null), TimeService.UtcNow),
            CardKind => CreateGiveAction(new ItemSet.CardData(id, 0, 0, null), amount),
            StatueKind => CreateGiveAction(new ItemSet.StorableData(id), amount),
            TeamMemberKind => player =>
            {
                CreateGiveAction(new ItemSet.CardData(id, 0, 0, null), amount)(player);
                player.SelectedTeam.CardList.Add(player.Cards[^1]);
            },
            TownKind => player =>
            {
                player.Field = LoadTown(FreeBattleTown.FromId(id)).Field;
                // Towns from the free battles produce nothing until this call has repaired their buildings.
                player.Field.FixBrokenResourceProduceBuildingData();
                player.Field.InitializeCommonContext(player, false, player.MapElementMasterType);
            },
            _ => CreateGiveAction(new ItemSet.ItemData(category, id), amount),
        };
    }

    private static Action<Player> CreateGiveAction(ItemSet.ContentData content, int amount)
        => player => content.Give(player, amount, ResourceChangeReason.CHEAT);

    private static Player LoadTown(FreeBattleTown town)
        => FileUtils.LoadTextMasterBytes(town.Filename, out var data) && SerializeUtils.DeserializeObject<Player>(new MemoryStream(data!), out var owner)
            ? owner!
            : throw new StepException($"There is no town {town.Id}");
}
