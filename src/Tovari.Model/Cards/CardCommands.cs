namespace Tovari;

/// <summary>Removes the "new" mark from cards that the player has seen.</summary>
[WireType]
public class LookCardCommand : PlayerCommand
{
    private readonly long[] lookedCards;

    public LookCardCommand(long[] lookedCards) => this.lookedCards = lookedCards;

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        if (lookedCards is { Length: > 0 })
            player.DisableNewBatches(lookedCards);
    }
}

/// <summary>Locks a card, so that it can't be used up, or unlocks it.</summary>
[WireType]
public class ChangeCardLockCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public long TargetLockCardId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => GetOwnedCard(player, TargetLockCardId).ChangeLock();

    /// <summary>
    /// Returns the player's card. Throws if the player doesn't have it or if the id is −1, which means "no card" in other commands.
    /// </summary>
    internal static Card GetOwnedCard(Player player, long id) => CommandUtils.GetCard(player, id) ?? throw new VokCommonException("キャラが存在しません。");
}

/// <summary>Unlocks an ability of a card in exchange for materials.</summary>
[WireType]
public class UnlockCardAbilityCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public long BaseCardId { get; set; }

    public int CardAbilityParamaterTypeId { get; set; }

    public bool IsModifiedPlayer => true;

    /// <summary>If the ability can't be unlocked, only logs a warning. The caller has to check the card afterwards.</summary>
    public void Execute(Player player)
    {
        var status = ChangeCardLockCommand.GetOwnedCard(player, BaseCardId).CardAbility.TryAndUnlockCardAbility(player, CardAbilityParamaterTypeId);
        if (status != CardAbilityUnlockStatus.OK)
            LogService.LogWarning("将兵アビリティの開放に失敗しました。 " + status);
    }
}

/// <summary>Removes a card from the player, for testing.</summary>
[WireType]
public class TestDeleteCardCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public long CardId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
        => player.RemoveCard(ChangeCardLockCommand.GetOwnedCard(player, CardId), ResourceChangeReason.CHEAT, "::TestDeleteCardCommand");
}
