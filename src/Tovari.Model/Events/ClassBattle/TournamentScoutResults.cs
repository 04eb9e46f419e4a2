/*
 * Converts a scouted base to and from a FlatBuffers table, in which the player is a nested table
 * of its own.
 */
namespace Tovari;

/// <summary>The base of the current tournament opponent.</summary>
public class TournamentScoutResults : IFlatSerializable<TournamentScoutData>, IBaseFlatSerializable
{
    public Player? Player { get; set; }

    /// <summary>Time at which the state of the base was recorded.</summary>
    public DateTime FreezeDate { get; set; }

    public Offset<TournamentScoutData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // Without a player the offset is 0, which FlatBuffers treats as an absent field.
        var scout = TournamentScoutData.CreateTournamentScoutData(fbb, Player?.Serialize(fbb, false) ?? default, FreezeDate.ToBinary());
        if (finalize)
            TournamentScoutData.FinishTournamentScoutDataBuffer(fbb, scout);
        return scout;
    }

    public void Deserialize(TournamentScoutData data)
    {
        // Cleared first, so that data without a player doesn't leave the previous one in a reused
        // object.
        Player = null;
        if (data.PlayerData is { } opponent)
            (Player = new()).Deserialize(opponent);
        FreezeDate = DateTime.FromBinary(data.FreezeDate);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
