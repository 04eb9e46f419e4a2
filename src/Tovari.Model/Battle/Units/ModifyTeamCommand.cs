namespace Tovari;

/// <summary>
/// Puts a card into a slot of a team, or removes the card in the slot. A card for an empty slot goes into the first empty one, and the cards after a
/// removed one move up.
/// </summary>
[WireType]
public class ModifyTeamCommand(int teamId, int slotId, long cardId) : PlayerCommand
{
    private const long NO_CARD = -1;

    public DateTime CommandTime { get; set; }

    public int TeamId { get; set; } = teamId;

    public int SlotId { get; set; } = slotId;

    /// <summary>Id of the card to put into the slot; −1 to remove the card in the slot.</summary>
    public long CardId { get; set; } = cardId;

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        if (TeamId < 0 || TeamId >= player.Teams.Count)
            throw new InvalidOperationException("Tried to use non-existent team!");
        var team = player.Teams[TeamId];
        if (SlotId < 0 || SlotId > team.MaxCards)
            throw new InvalidOperationException("Tried to use non-existent slot ID!");
        if (CardId != NO_CARD)
            PutCard(player, team);
        else if (TeamId == 0 && team.CardList.Count < 2)
            throw new InvalidOperationException("Main team can not empty!");
        else if (SlotId < team.CardList.Count)
            team.CardList.RemoveAt(SlotId);
    }

    private void PutCard(Player player, Team team)
    {
        var card = player.Cards.FirstOrDefault(card => card.Id == CardId)
            ?? throw new InvalidOperationException("Tried to use non-existent card!");
        if (team.CardList.Where((member, slot) => slot != SlotId && Card.AreEqual(member, card)).Any())
            throw new InvalidOperationException("Tried to use the same card twice in a single team!");

        if (SlotId < team.CardList.Count)
            team.CardList[SlotId] = card;
        else if (!team.IsMax)
            team.CardList.Add(card);
        else
        {
            LogService.LogWarning("Tried to add card out of bounds!");
            return;
        }
        foreach (var rarity in team.CardList.GroupBy(static member => member.Type.Rarity))
            player.QuestData.Update(QuestConditionType.TeamCard, QuestConditionUtils.GetTeamCard((int)rarity.Key, rarity.Count()));
    }
}
