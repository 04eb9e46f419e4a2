using Tovari.Server;
using Velmora;

namespace Tovari.Walkthrough;

/// <summary>Resources, cards or other rewards that a step gives to the player, so that the walk needn't play for hours to get them.</summary>
/// <param name="StepText">The text of the step.</param>
internal sealed record Gift(string StepText, Action<Player> Apply)
{
    public const string Usage = "give AMOUNT KIND [ID]";

    public const string Experience = "Experience";
    public const string Stars = "Stars";
    public const string Card = "Card";
    public const string Statue = "Statue";

    private const string Member = "Member";
    private const string Town = "Town";
    private const string Castle = "Castle";
    private const string Works = "Works";

    public static Action<WalkGame> ParseStep(StepWords words)
    {
        var gift = new Gift(words.Line, ParseGift(words));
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
        return new Gift(line, ParseGift(words));
    }

    private static Action<Player> ParseGift(StepWords words)
    {
        var (amount, kind) = (words.ReadInteger("The amount"), words.ReadWord("The kind of gift"));
        if (kind == Experience)
            return player => player.SelectedTeam.CardList.ForEach(card => card.AddExp(amount, ResourceChangeReason.CHEAT, ""));
        if (Enum.TryParse<ResourceType>(kind, out var resource))
            return CreateChange(new ItemSet.ResourceData(ResourcePlatformType.ANY, resource, 0, 0), amount);
        if (kind == Works && amount > 0)
            return player => TownUpgrades.Start(player.Field, amount);
        if (kind == Castle)
        {
            return player =>
            {
                var castle = player.Field.Castle!;
                player.Field.OverwriteMapElement(castle, amount - 1, castle.MapPosition, BuildingState.Normal, DateTime.UnixEpoch);
                // Otherwise the old castle would stay on the field after the next upgrade.
                player.Field.Castle!.InitializeCommonContext();
                player.OnChangeCastleLevel();
            };
        }
        var isItem = Enum.TryParse<ItemBox.CategoryType>(kind, out var category);
        if (!isItem && kind is not (Stars or Card or Member or Statue or Town))
            throw new StepException($"There is no gift \"{kind}\". Use a resource, a kind of item, {Experience}, {Castle}, {Works}, {Stars}, {Card}, {Member}, {Statue} or {Town}");
        var id = words.ReadInteger("The ID");
        return kind switch
        {
            Stars => player => player.StageResults.UpdateResult(id, new(amount, null), TimeService.UtcNow),
            Card => CreateChange(new ItemSet.CardData(id, 0, 0, null), amount),
            Statue => CreateChange(new ItemSet.StorableData(id), amount),
            Member => player =>
            {
                CreateChange(new ItemSet.CardData(id, 0, 0, null), amount)(player);
                player.SelectedTeam.CardList.Add(player.Cards[^1]);
            },
            Town => player =>
            {
                player.Field = LoadTown(FreeBattleTown.FromId(id)).Field;
                // Towns from the free battles produce nothing until this call has repaired their buildings.
                player.Field.FixBrokenResourceProduceBuildingData();
                player.Field.InitializeCommonContext(player, false, player.MapElementMasterType);
            },
            _ => CreateChange(new ItemSet.ItemData(category, id), amount),
        };
    }

    private static Action<Player> CreateChange(ItemSet.ContentData content, int amount)
        => player => content.Give(player, amount, ResourceChangeReason.CHEAT, "", -1);

    private static Player LoadTown(FreeBattleTown town)
        => FileUtils.LoadTextMasterBytes(town.Filename, out var data) && SerializeUtils.DeserializeObject<Player>(new MemoryStream(data!), out var lord)
            ? lord!
            : throw new StepException($"There is no town {town.Id}");
}
