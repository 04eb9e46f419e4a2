namespace Tovari;

/// <summary>What a card can do on one level, and what it gains up to another. The player's own general counts.</summary>
internal static class GrowthTexts
{
    private static Player Owner => Player.Instance!;

    /// <summary>What a card on its highest level can still do. Empty when that was all.</summary>
    public static string AfterMaxLevel(Card card)
    {
        var breaks = card is { IsEnableLimitBreak: true, IsMaxLimitBreak: false };
        if (card is { IsFinalEvolution: false, IsEnoughEvolutionLevel: true })
            return breaks ? "\n鍛錬か上限突破で、さらに強くなれます。" : "\n鍛錬で、さらに強くなれます。";
        return breaks ? "\n上限突破すると、さらに強化できます。" : "";
    }

    public static string Gain(int difference) => $"(+{UIUtils.ToAmount(difference)})";

    public static string HpGain(Card card, int level, int next) => Gain(card.Hp(Owner, null, next) - card.Hp(Owner, null, level));

    public static string Ability(Card card, int level) => UIUtils.ToAbilityAmount(card.Type, card.AbilityValue(Owner, null, level));

    /// <summary>Seconds, cells and the like don't grow with their bare numbers: of those the new value shows.</summary>
    public static string AbilityGain(Card card, int level, int next)
    {
        var (old, value) = (card.AbilityValue(Owner, null, level), card.AbilityValue(Owner, null, next));
        return UIUtils.ToAbilityValueStringInternal(card.Type, value) is var text && text == value.ToString() ? Gain(value - old) : $"(→{text})";
    }
}
