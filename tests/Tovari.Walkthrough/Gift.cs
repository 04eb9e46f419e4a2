/*
 * Turns the words of a give step into an action that runs later on a stage. Read picks the action
 * by the thing's name and rejects unknown names at once, while a missing town or player shows only
 * when the action runs. Each action goes through Change, which hands one and the same delegate to
 * the game's player and to the server's record.
 */
using Velmora;

namespace Tovari.Walkthrough;

/// <summary>What a walk gives the player as a quest would, so that it needn't play for hours first.</summary>
internal static class Gift
{
    public const string Usage = "give AMOUNT THING [ID]";

    private const string Experience = "Experience";
    private const string Stars = "Stars";
    private const string Member = "Member";
    private const string Town = "Town";
    private const string Castle = "Castle";

    public static Action<Stage> Read(StepWords words)
    {
        var (amount, thing) = (words.Whole("The amount"), words.Next("The thing"));
        if (thing == Experience)
            return stage => Change(stage, player => player.SelectedTeam.CardList.ForEach(card => card.AddExp(amount, ResourceChangeReason.CHEAT, "")));
        // Resources and the things above need no id, so they return before one is read.
        if (Enum.TryParse<ResourceType>(thing, out var resource))
            return Give(new ItemSet.ResourceData(ResourcePlatformType.ANY, resource, 0, 0), amount);
        // The amount counts from 1 but the map element from 0: "give 5 Castle" passes 4.
        if (thing == Castle)
            return stage => Change(stage, player => player.Field.OverwriteMapElement(
                player.Field.Castle!, amount - 1, player.Field.Castle!.MapPosition, BuildingState.Normal, DateTime.UnixEpoch));
        var isItem = Enum.TryParse<ItemBox.CategoryType>(thing, out var category);
        // Comes before the id is read, so that a misspelt thing is reported as such and the last
        // case below has a parsed category.
        if (!isItem && thing is not (Stars or Member or Town))
            throw new StepException($"\"{thing}\" is no resource, no kind of item, and not {Experience}, {Castle}, {Stars}, {Member} or {Town}");
        var id = words.Whole("An id");
        return thing switch
        {
            Stars => stage => Change(stage, player => player.StageResults.UpdateResult(id, new(amount, null), TimeService.UtcNow)),
            Member => stage => Change(stage, player =>
            {
                new ItemSet.CardData(id, 0, 0, null).Give(player, amount, ResourceChangeReason.CHEAT, "", -1);
                // Relies on the new card being the last in Cards; one card joins the team,
                // whatever the amount.
                player.SelectedTeam.CardList.Add(player.Cards[^1]);
            }),
            Town => stage => Change(stage, player => player.Field = LoadTown(FreeBattleTown.FromId(id)).Field),
            _ => Give(new ItemSet.ItemData(category, id), amount),
        };
    }

    private static Action<Stage> Give(ItemSet.ContentData content, int amount)
        => stage => Change(stage, player => content.Give(player, amount, ResourceChangeReason.CHEAT, "", -1));

    /// <summary>
    /// Reads the town anew on each call, so two players changed by one delegate don't share a
    /// Field.
    /// </summary>
    private static Player LoadTown(FreeBattleTown town)
        => FileUtils.LoadTextMasterBytes(town.Filename, out var data) && SerializeUtils.DeserializeObject<Player>(new MemoryStream(data!), out var lord)
            ? lord!
            : throw new StepException($"There is no town {town.Id}");

    private static void Change(Stage stage, Action<Player> change)
    {
        var session = GameEnvironment.GetGameLogicComponent();
        if (session == null || Player.Instance is not { } player)
            throw new StepException("Nobody plays yet");
        // If this throws, neither the server's record nor the save is reached.
        change(player);
        stage.ChangeServerRecord(change);
        session.SaveSoon();
    }
}
