namespace Tovari;

/// <summary>Texts about the growth of a card. Its values include the bonuses that the player's generals give to all teams.</summary>
internal static class GrowthTexts
{
    private static Player Owner => Player.Instance!;

    /// <summary>Returns a hint that a card at its highest level can still evolve or break its limit; empty if it can do neither.</summary>
    public static string GetHintAfterMaxLevel(Card card)
    {
        var canBreakLimit = card is { IsEnableLimitBreak: true, IsMaxLimitBreak: false };
        if (card is { IsFinalEvolution: false, IsEnoughEvolutionLevel: true })
            return canBreakLimit ? "\n鍛錬か上限突破で、さらに強くなれます。" : "\n鍛錬で、さらに強くなれます。";
        return canBreakLimit ? "\n上限突破すると、さらに強化できます。" : "";
    }

    public static string FormatGain(int difference) => $"(+{UIUtils.ToAmount(difference)})";

    public static string FormatHpGain(Card card, int level, int newLevel) => FormatGain(card.Hp(Owner, null, newLevel) - card.Hp(Owner, null, level));

    public static string FormatAbilityValue(Card card, int level) => UIUtils.ToAbilityAmount(card.Type, card.AbilityValue(Owner, null, level));

    /// <summary>Returns the gain or, for values that are shown with a unit such as seconds or cells, the new value.</summary>
    public static string FormatAbilityGain(Card card, int level, int newLevel)
    {
        var (old, value) = (card.AbilityValue(Owner, null, level), card.AbilityValue(Owner, null, newLevel));
        return UIUtils.ToAbilityValueStringInternal(card.Type, value) is var text && text == value.ToString() ? FormatGain(value - old) : $"(→{text})";
    }
}
