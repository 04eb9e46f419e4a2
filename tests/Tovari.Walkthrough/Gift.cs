using Velmora;

namespace Tovari.Walkthrough;

/// <summary>What a walk gives the player as a quest would, so that it needn't play for hours first.</summary>
internal static class Gift
{
    public const string Usage = "give AMOUNT THING [ID]";

    private const string Experience = "Experience";

    public static Action<Stage> Read(StepWords words)
    {
        var (amount, thing) = (words.Whole("The amount"), words.Next("The thing"));
        if (thing == Experience)
            return _ => Change(player => player.SelectedTeam.CardList.ForEach(card => card.AddExp(amount, ResourceChangeReason.CHEAT, "")));
        ItemSet.ContentData content = Enum.TryParse<ResourceType>(thing, out var resource)
            ? new ItemSet.ResourceData(ResourcePlatformType.ANY, resource, 0, 1)
            : Enum.TryParse<ItemBox.CategoryType>(thing, out var category)
                ? new ItemSet.ItemData(category, words.Whole("The item's id"))
                : throw new StepException($"\"{thing}\" is no resource, no kind of item and not \"{Experience}\"");
        return _ => Change(player => content.Give(player, amount, ResourceChangeReason.CHEAT, "", -1));
    }

    private static void Change(Action<Player> change)
    {
        var session = GameEnvironment.GetGameLogicComponent();
        if (session == null || Player.Instance is not { } player)
            throw new StepException("Nobody plays yet");
        change(player);
        session.SaveSoon();
    }
}
