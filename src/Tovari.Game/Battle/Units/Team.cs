namespace Tovari;

/// <summary>Cards and a general that go into battle together.</summary>
public partial class Team : IFlatSerializable<TeamData>, IBaseFlatSerializable
{
    private List<Card> cardList = [];
    private int generalId;

    // What a record names, until the owner's cards are known.
    private long[]? cardIdList;

    /// <summary>In the order of their slots; the first one leads.</summary>
    public List<Card> CardList => cardList;

    public General? General => throw new NotImplementedException();

    /// <summary>Finds the cards that the team's record names among those of its owner.</summary>
    public void GuaranteeSane(IEnumerable<Card> playerCards)
    {
        if (cardIdList == null)
            return;
        var cards = playerCards.ToList();
        cardList = [];
        foreach (var id in cardIdList)
        {
            if (cards.Find(card => card.Id == id) is { } card)
                cardList.Add(card);
            else
                LogService.LogWarning($"Found no match for card id {id} in team!");
        }
        cardIdList = null;
    }

    public Offset<TeamData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var ids = cardIdList ?? [.. cardList.Select(card => card.Id)];
        var team = TeamData.CreateTeamData(fbb, TeamData.CreateCardIdsVector(fbb, ids), generalId);
        if (finalize)
            TeamData.FinishTeamDataBuffer(fbb, team);
        return team;
    }

    public void Deserialize(TeamData data) => (cardIdList, generalId) = (FlatArray.ReadNumbers<long>(data.GetCardIdsBytes()), data.GeneralId);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
