namespace Tovari;

/// <summary>The gains of a card that uses up others, and the price.</summary>
public readonly struct CombineForecast
{
    public CombineForecast(Card baseCard, IEnumerable<Card> materials)
    {
        foreach (var card in materials)
        {
            Exp += card.GetCombinationExp(baseCard);
            MilkCost += card.GetCombinationMilkCost();
        }
        Level = baseCard.GetNextLevel(Exp);
        var (start, end) = (baseCard.GetNeedExpByLevel(baseCard.Level), baseCard.GetNextLevelExp());
        Rate = end > start ? Math.Min((float)(baseCard.Exp + Exp - start) / (end - start), 1) : 1;
    }

    public int Exp { get; }

    /// <summary>Price in wine (Milk).</summary>
    public int MilkCost { get; }

    /// <summary>The card's new level, at most its current maximum level.</summary>
    public int Level { get; }

    /// <summary>How full the experience bar of the current level would be, from 0 to 1.</summary>
    public float Rate { get; }
}
