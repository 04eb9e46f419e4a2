namespace Tovari;

/// <summary>The player's progress in the tutorial, and whether he has got its reward.</summary>
public class TutorialData(TutorialStep currentStep, bool gotGems)
{
    public const int PRESENT_GEMS_AMOUNT = 270;

    public static int[] PRESENT_CARD_ID_LIST => [5000101, 5000201];

    public TutorialStep CurrentStep { get; set; } = currentStep;

    public bool HasGotRewords { get; private set; } = gotGems;

    /// <summary>Whether the tutorial is still running. Many screens and rules are simpler during that time.</summary>
    public bool IsNotOver => CurrentStep != TutorialStep.END;

    /// <summary>Advances to the next step. Returns true if the tutorial is over. An invalid step ends it.</summary>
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

    /// <summary>Gives the reward. The room in the card box is checked first, so that the player gets either everything or nothing.</summary>
    public void GiveReward(Player player)
    {
        if (HasGotRewords)
            throw new VokCommonException($"すでに{NameUtils.GetDisplayName(ResourceType.Gems)}を受け取り済みです。");
        var cards = PRESENT_CARD_ID_LIST.Select(Master<CardType>.GetOrDefault).OfType<CardType>().ToList();
        player.CheckCardBoxSpace(cards.Count);

        HasGotRewords = true;
        foreach (var type in cards)
            player.AddCard(Card.CreateByLevel(player.Id, 0, type, 1, 0), ResourceChangeReason.TUTORIAL, "::チュートリアルの報酬");
        player.ClearAndFillSelectedTeam();
        player.Resources.Gems!.AddForFree(PRESENT_GEMS_AMOUNT, ResourceChangeReason.TUTORIAL, "::チュートリアルの報酬");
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

/// <summary>Ends the tutorial immediately and without its reward, for testing.</summary>
[WireType]
public class TestTutorialSkipCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    /// <summary>Not used.</summary>
    public long CardId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        while (!player.TutorialData.Next(player))
        {
        }
    }
}
