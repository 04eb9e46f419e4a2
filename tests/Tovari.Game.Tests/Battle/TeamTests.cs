/*
 * Loads a team from serialized card ids and checks that it drops an id for which its owner has no
 * card.
 */
using Google.FlatBuffers;

namespace Tovari;

public class TeamTests
{
    [Fact]
    public void A_team_goes_on_without_a_card_that_its_owner_lost()
    {
        var builder = new FlatBufferBuilder(32);
        TeamData.FinishTeamDataBuffer(builder, TeamData.CreateTeamData(builder, TeamData.CreateCardIdsVector(builder, [12, 99, 14])));
        var team = (Team)FlatBuffersIndex.Instantiate(new ByteBuffer(builder.SizedByteArray()), null)!;

        // The saved order 12, 14 wins over the order of the owner's cards, and the unused card 13
        // isn't added.
        team.GuaranteeSane([CreateCard(14), CreateCard(12), CreateCard(13)]);

        Assert.Equal([12, 14], team.CardList.Select(card => card.Id));
    }

    private static Card CreateCard(long id)
    {
        var card = new Card();
        card.ForceSetId(id);
        return card;
    }
}
