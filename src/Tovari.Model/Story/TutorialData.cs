namespace Tovari;

/// <summary>How far the player is in the tutorial, and whether he was rewarded for it.</summary>
public class TutorialData(TutorialStep currentStep, bool gotGems)
{
    public const int PRESENT_GEMS_AMOUNT = 270;

    public static int[] PRESENT_CARD_ID_LIST => [5000101, 5000201];

    public TutorialStep CurrentStep { get; set; } = currentStep;

    public bool HasGotRewords { get; private set; } = gotGems;

    /// <summary>Many screens and rules are simpler until then.</summary>
    public bool IsNotOver => CurrentStep != TutorialStep.END;

    /// <summary>True when the tutorial is over. A step that doesn't exist ends it.</summary>
    public bool Next(Player player)
    {
        if (IsNotOver)
        {
            CurrentStep = Enum.IsDefined(CurrentStep)
                ? Enum.GetValues<TutorialStep>().First(step => step > CurrentStep)
                : TutorialStep.END;
        }
        return !IsNotOver;
    }

    /// <summary>Gives all or nothing: the card box is asked first.</summary>
    public void GiveReward(Player player)
    {
        if (HasGotRewords)
            throw new VokCommonException($"すでに{NameUtils.GetDisplayName(ResourceType.Gems)}を受け取り済みです。");
        var cards = PRESENT_CARD_ID_LIST.Select(Master<CardType>.GetOrDefault).OfType<CardType>().ToList();
        player.CheckCardBox(cards.Count);

        HasGotRewords = true;
        foreach (var type in cards)
            player.AddCard(Card.CreateByLevel(player.Id, 0, type, 1, 0), ResourceChangeReason.TUTORIAL, "::チュートリアルの報酬", -1);
        player.ClearAndFillSelectedTeam();
        player.Resources.Gems!.AddForFree(PRESENT_GEMS_AMOUNT, ResourceChangeReason.TUTORIAL, "::チュートリアルの報酬", true, -1);
    }
}

[WireType]
public class AdvanceTutorialStepCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.TutorialData.Next(player);
}

[WireType]
public class AddRewordsOfTutorialCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.TutorialData.GiveReward(player);
}

/// <summary>Ends the tutorial at once, without its reward, for trying things out.</summary>
[WireType]
public class TestTutorialSkipCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public long CardId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        while (!player.TutorialData.Next(player))
        {
        }
    }
}
