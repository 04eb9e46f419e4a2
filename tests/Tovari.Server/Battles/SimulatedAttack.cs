namespace Tovari.Server;

/// <summary>Creates the inputs of a simulated attacker: a camp at the middle of one edge, and the cards in a row in front of it.</summary>
internal static class SimulatedAttack
{
    private const int CampDistanceFromEdge = 2;
    private const int CardDistanceFromEdge = 5;
    private const int DistanceBetweenCards = 4;

    /// <param name="maxCards">Maximum number of cards that take part.</param>
    public static BattlePlayer Fight(Match match, int maxCards = int.MaxValue)
        => BattleSimulator.Fight(match, match.Attacker.Player.SelectedTeamIndex, (field, attacker) => CreateInputs(field, attacker.SelectedTeam.CardList.Take(maxCards)));

    /// <summary>Returns the inputs for an attack with the whole team.</summary>
    public static EventRecorder CreateInputs(Field field, Player attacker) => CreateInputs(field, attacker.SelectedTeam.CardList);

    private static EventRecorder CreateInputs(Field field, IEnumerable<Card> cards)
    {
        const int Middle = Field.EXPECTED_WIDTH / 2;
        var inputs = new EventRecorder(field, new Scheduler());
        var rooms = HQ.GetBaseRooms();
        // Frame −1 is before the battle.
        inputs.Add(new HQCreationEvent(field.FindEmptySpace(rooms.GetLength(1), rooms.GetLength(0), field.Map.GetPosFromXY(CampDistanceFromEdge, Middle), field.CheckEmptySpaceHQ), -1));
        inputs.Add(new AssaultEvent(-1));
        var place = 0;
        foreach (var card in cards)
        {
            // The first card stands in the middle, the others alternately on both sides of it. Each one is placed a frame after the previous one.
            var cell = new VectorFixedPoint2(CardDistanceFromEdge, Middle + (place % 2 == 0 ? -1 : 1) * (place + 1) / 2 * DistanceBetweenCards) + VectorFixedPoint2.HALF;
            inputs.Add(new SummonEvent(card.Id, cell, cell, false, ++place));
        }
        return inputs;
    }
}
